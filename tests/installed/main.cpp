/*
 * Uses the installed library as a client would: it logs in to a simulated recorder, opens the
 * panel when the login reports, and exits with 0 only if the device's information is visible and
 * the style sheet is among the resources.
 */
#include <remoteconfigsimulator.h>

#include <QApplication>
#include <QFile>
#include <QTableWidget>

#include <memory>

static bool showsDevice(const QWidget& panel)
{
    const auto* information = panel.findChild<QTableWidget*>("tableWidget_SystemInfo");
    return information && information->isVisible() && !information->findItems("HVR-1608", Qt::MatchExactly).isEmpty();
}

int main(int argc, char** argv)
{
    QApplication client(argc, argv);
    const std::unique_ptr<remoteConfigWidget> panel(CreateRemoteConfigWidget());
    panel->show();
    RemoteConfigSetCallback([](quint64 user, int, int, qint64, qint64) {
        const auto* panel = reinterpret_cast<const QWidget*>(user);
        // The callback runs on another thread, but widgets belong to this one. Here
        // RemoteConfigShow opens the page directly, so its table can be examined at once.
        QMetaObject::invokeMethod(qApp, [panel] {
            QApplication::exit(RemoteConfigShow() == 0 && showsDevice(*panel) ? 0 : 1);
        });
    }, quint64(panel.get()));
    const LoginRecord login = RemoteConfigSimulate(RemoteConfigSimulation::Recorder);
    initRemoteConfig(&login);
    return QApplication::exec() || !QFile::exists(":/theme/panel.qss");
}
