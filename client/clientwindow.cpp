#include "client/clientwindow.h"

#include <QLabel>
#include <QListWidget>
#include <QTime>
#include <QTimer>
#include <QUrl>
#include <QVBoxLayout>

static QString hostOf(const LoginRecord& login)
{
    return QUrl(QString::fromUtf8(login.url)).host();
}

ClientWindow::ClientWindow(const LoginRecord& login)
    : login_(login)
    , panel_(CreateRemoteConfigWidget())
    , state_(new QLabel)
    , notices_(new QListWidget)
{
    setWindowTitle("Sample client");
    setAttribute(Qt::WA_StyledBackground);
    state_->setObjectName("clientState");
    notices_->setObjectName("clientNotices");
    notices_->setFixedHeight(74);
    notices_->setFocusPolicy(Qt::NoFocus);
    auto* column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->setSpacing(0);
    column->addWidget(state_);
    column->addWidget(panel_, 1);
    column->addWidget(notices_);
    resize(1180, 860);

    connect(panel_, &remoteConfigWidget::configReboot, this, &ClientWindow::deviceRestarts);
    // The outcome arrives on a thread of the panel.
    RemoteConfigSetCallback([](quint64 user, int message, int result, qint64, qint64) {
        auto* window = reinterpret_cast<ClientWindow*>(user);
        if (message == RemoteConfigInitFinished)
            QMetaObject::invokeMethod(window, [window, result] { window->started(result == 1); });
    }, quint64(this));
    start();
}

ClientWindow::~ClientWindow()
{
    RemoteConfigSetCallback(nullptr, 0);
    RemoteConfigDeviceClose();
}

void ClientWindow::start()
{
    state_->setText("Connecting to " + hostOf(login_) + " …");
    initRemoteConfig(&login_);
}

void ClientWindow::started(bool success)
{
    state_->setText((success ? "Connected to " : "Could not connect to ") + hostOf(login_));
    tell(success ? "Start-up finished: the device is ready." : "Start-up failed.");
    if (success)
        RemoteConfigShow();
    Q_EMIT ready(success);
}

void ClientWindow::deviceRestarts()
{
    tell("Reboot notice: the device applies its settings. Connecting again in 3 seconds.");
    QTimer::singleShot(3000, this, &ClientWindow::start);
}

void ClientWindow::tell(const QString& notice)
{
    notices_->addItem(QTime::currentTime().toString("HH:mm:ss  ") + notice);
    notices_->scrollToBottom();
}

void ClientWindow::openPage(int id)
{
    bool opened = false;
    QMetaObject::invokeMethod(panel_, "showPage", Q_RETURN_ARG(bool, opened), Q_ARG(int, id));
    if (!opened)
        tell(QString("There is no page %1.").arg(id));
}
