// The panel as its clients have it: what they include comes first here.
#include "remoteconfigsimulator.h"

#include <QTreeWidget>
#include <QtTest>

#include <atomic>

class TestClient : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void logsInAndShowsThePanel()
    {
        const std::unique_ptr<remoteConfigWidget> panel(CreateRemoteConfigWidget());
        // The callback captures nothing, so the address of this variable travels as its user
        // value; -1 stands until a result arrives.
        std::atomic<int> outcome{-1};
        RemoteConfigSetCallback([](quint64 user, int message, int result, qint64, qint64) {
            if (message == RemoteConfigInitFinished)
                *reinterpret_cast<std::atomic<int>*>(user) = result;
        }, quint64(&outcome));
        const LoginRecord login = RemoteConfigSimulate(RemoteConfigSimulation::Recorder);
        QVERIFY(initRemoteConfig(&login));
        // Waits, as the result comes through the callback and not from the call above.
        QTRY_COMPARE(outcome.load(), 1);
        QCOMPARE(RemoteConfigShow(), 0);
        const auto* tree = panel->findChild<QTreeWidget*>("treeWidgetCfg");
        QVERIFY(tree->topLevelItemCount() > 0);
        // Closing the device empties the tree but leaves the panel itself to its owner here.
        RemoteConfigDeviceClose();
        QCOMPARE(tree->topLevelItemCount(), 0);
    }
};

QTEST_MAIN(TestClient)
#include "test_client.moc"
