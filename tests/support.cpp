#include "tests/support.h"

#include "page/settingspage.h"
#include "platform/kit/labels.h"
#include "shell/pagetable.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QLineEdit>
#include <QSlider>

BoxAnswers::BoxAnswers(QMessageBox::StandardButton answer)
    : answer(answer)
{
    setBoxResponder([this](const BoxRequest& request) {
        texts << request.text;
        return this->answer;
    });
}

LoginRecord loginRecord(const char* url)
{
    LoginRecord record{};
    qstrncpy(record.url, url, sizeof record.url);
    qstrncpy(record.cgiConnection, "192.168.1.108:80", sizeof record.cgiConnection);
    return record;
}

OpenPage::OpenPage(std::shared_ptr<SimulatedDevice> simulated, int id, const char* url)
    : device(std::move(simulated))
{
    setDeviceBackend(device);
    DeviceContext& context = deviceContext();
    context.ability = device->stored<CJTAbilityFunctionOption>(JTDeviceIoCode::GetAbilityFunctionOption);
    context.deviceInfo = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
    context.userAuth = device->stored<CJTUserAuth>(JTDeviceIoCode::GetUserAuth);
    context.abilityValid = context.deviceInfoValid = context.userAuthValid = true;

    page = createPage(id);
    page->loginRecord = loginRecord(url);
    JTDeviceOpen(&page->deviceHandle, CJTUrl(url), {}, {});
    page->refreshData();
    page->show();
}

OpenPage::~OpenPage()
{
    if (page)
        page->retire();
    setDeviceBackend(nullptr);
    deviceContext() = {};
}

void OpenPage::save() const
{
    qobject_cast<SettingsPage*>(page)->saveButton()->click();
}

QString OpenPage::note() const
{
    return page->findChild<autoHideLabel*>()->lastText();
}

bool OpenPage::notesError() const
{
    return page->findChild<autoHideLabel*>()->property("error").toBool();
}

QMap<QString, QString> shownValues(const QWidget* page)
{
    QMap<QString, QString> values;
    for (const QWidget* widget : page->findChildren<QWidget*>()) {
        const bool shows = qobject_cast<const QLineEdit*>(widget) || qobject_cast<const QComboBox*>(widget)
            || qobject_cast<const QAbstractSlider*>(widget) || qobject_cast<const QAbstractButton*>(widget);
        if (shows && !widget->objectName().isEmpty() && !widget->objectName().startsWith("qt_"))
            values[widget->objectName()] = widgetValue(widget).toString();
    }
    return values;
}

void hurryPolls(const QWidget* page)
{
    for (QTimer* timer : page->findChildren<QTimer*>())
        timer->setInterval(1);
}
