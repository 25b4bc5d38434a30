// The panel as its clients have it: one header, which comes first here, and one library.
#include "remoteconfig.h"

#include "simulator/simulateddevice.h"

#include <QTreeWidget>
#include <QtTest>

#include <atomic>

class TestClient : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void logsInAndShowsThePanel()
    {
        setDeviceBackend(SimulatedDevice::recorder());
        const std::unique_ptr<remoteConfigWidget> panel(CreateRemoteConfigWidget());
        std::atomic<int> outcome{-1};
        RemoteConfigSetCallback([](quint64 user, int message, int result, qint64, qint64) {
            if (message == RemoteConfigInitFinished)
                *reinterpret_cast<std::atomic<int>*>(user) = result;
        }, quint64(&outcome));
        LoginRecord login{};
        qstrncpy(login.url, "bavo://admin:admin@192.168.1.108:9000", sizeof login.url);
        QVERIFY(initRemoteConfig(&login));
        QTRY_COMPARE(outcome.load(), 1);
        QCOMPARE(RemoteConfigShow(), 0);
        const auto* tree = panel->findChild<QTreeWidget*>("treeWidgetCfg");
        QVERIFY(tree->topLevelItemCount() > 0);
        RemoteConfigDeviceClose();
        QCOMPARE(tree->topLevelItemCount(), 0);
    }
};

QTEST_MAIN(TestClient)
#include "test_client.moc"
