/*
 * Steps an upgrade by hand against scripted device answers and checks the status text, the
 * progress and which buttons are allowed. watch() makes no call itself; each advance() then takes
 * the step that nextStep() names, and start() asks the device once more before it begins. Progress
 * is followed until the device reports the end or a failure, or the download takes too many steps.
 */
#include "pages/system/cloudupgrade.h"
#include "platform/device/device.h"

#include <QtTest>

namespace {

constexpr quint32 Query = JTDeviceIoCode::QueryCloudUpgrade;
constexpr quint32 Progress = JTDeviceIoCode::GetCloudUpgradeProgress;
constexpr quint32 Start = JTDeviceIoCode::StartCloudUpgrade;
constexpr int Refused = 1000; // instead of a state: the call fails

using Step = CloudUpgrade::Step;

// Answers each operation with the states given for it in turn; the last one stays.
struct Script {
    std::map<quint32, std::vector<int>> states;
    std::vector<quint32> calls;

    // An operation without states counts as refused, since states[code] adds an empty list. {1, 4}
    // answers 1 first and then 4 for good, as the last entry is not erased.
    int operator()(quint32 code, CJTCloudUpgradeInfo& info)
    {
        calls.push_back(code);
        std::vector<int>& left = states[code];
        const int state = left.empty() ? Refused : left.front();
        if (left.size() > 1)
            left.erase(left.begin());
        if (state == Refused)
            return -1;
        // A start has no state to report: info stays as it was, and an entry other than Refused
        // means accepted.
        if (code != Start)
            info.state = state;
        return DeviceResult::Ok;
    }
};

}

class TestCloudUpgrade : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void queryShowsTheAnswer_data()
    {
        QTest::addColumn<int>("state");
        QTest::addColumn<QString>("status");
        QTest::addColumn<bool>("canStart");
        QTest::addColumn<bool>("canRefresh");
        QTest::addColumn<int>("next");
        const auto row = [](int state, const char* status, bool canStart, bool canRefresh, Step next) {
            QTest::addRow("%d", state) << state << QString(status) << canStart << canRefresh << int(next);
        };
        row(1, "K6011_Querying", false, false, Step::Query);
        row(2, "K6012_Downloading", false, false, Step::Progress);
        row(3, "K6014_NetAbnormity", false, true, Step::None);
        row(4, "K6015_FindNewVersion", true, true, Step::None);
        row(5, "K6016_CurrentVersionNew", false, true, Step::None);
        row(6, "K6017_OtherErrors", false, true, Step::None);
        row(7, "", false, true, Step::None);
        row(8, "K0804_Error", false, true, Step::None);
        row(9, "", false, true, Step::None);
        row(Refused, "K6010_QueryVersionFailed", false, true, Step::None);
    }
    void queryShowsTheAnswer()
    {
        QFETCH(int, state);
        // The first step gets 1, which keeps the query going, and the second gets the state of the
        // row.
        Script script{{{Query, {1, state}}}, {}};
        // By reference, so that the calls are recorded in this script and not in a copy.
        CloudUpgrade upgrade(std::ref(script));
        upgrade.watch();
        upgrade.advance();
        QVERIFY(!upgrade.canRefresh);
        upgrade.advance();
        QTEST(upgrade.status, "status");
        QTEST(upgrade.canStart, "canStart");
        QTEST(upgrade.canRefresh, "canRefresh");
        QTEST(int(upgrade.nextStep()), "next");
        QCOMPARE(upgrade.progress.has_value(), state == 2);
    }

    void followsAnUpgradeToItsEnd()
    {
        // The download counts up to 50 and the upgrade from 51 on; -2 is not a failure but the
        // end, with success and no percentage.
        Script script{{{Query, {4}}, {Start, {0}}, {Progress, {0, 49, 50, 51, 100, -2}}}, {}};
        CloudUpgrade upgrade(std::ref(script));
        upgrade.watch();
        upgrade.advance();
        upgrade.start();
        // One query comes from advance(), the second from start().
        QCOMPARE(script.calls, (std::vector<quint32>{Query, Query, Start}));
        QCOMPARE(upgrade.status, QString("K6012_Downloading"));
        // 0% is shown straight after the start, before any progress has been asked for.
        QCOMPARE(upgrade.progress.value_or("none"), QString("0%"));

        const std::pair<const char*, const char*> shown[] = {
            {"0%", "K6012_Downloading"}, {"49%", "K6012_Downloading"}, {"50%", "K6013_Downloaded"},
            {"51%", "K6019_Upgrading"},  {"100%", "K6019_Upgrading"},  {"none", "K6018_UpdateSuccess"},
        };
        for (const auto& [progress, status] : shown) {
            upgrade.advance();
            QCOMPARE(upgrade.progress.value_or("none"), QString(progress));
            QCOMPARE(upgrade.status, QString(status));
            QVERIFY(!upgrade.canStart && !upgrade.canRefresh);
        }
        script.calls.clear();
        upgrade.advance();
        QVERIFY(script.calls.empty());
    }

    void startAsksAgainFirst_data()
    {
        QTest::addColumn<int>("state");
        QTest::addColumn<int>("startResult");
        QTest::addColumn<bool>("started");
        QTest::addColumn<QString>("status");
        QTest::addColumn<int>("next");
        // The first query finds a version, and the state of the row answers the one made by
        // start(). 1 still lets the start go ahead, while 2 makes it follow the upgrade already
        // under way.
        QTest::newRow("still querying") << 1 << 0 << true << "K6012_Downloading" << int(Step::Progress);
        QTest::newRow("already running") << 2 << 0 << false << "K6012_Downloading" << int(Step::Progress);
        QTest::newRow("not now") << 7 << 0 << false << "" << int(Step::None);
        QTest::newRow("no answer") << Refused << 0 << false << "K6010_QueryVersionFailed" << int(Step::None);
        QTest::newRow("start refused") << 4 << Refused << true << "K4723_UpFail" << int(Step::Query);
    }
    void startAsksAgainFirst()
    {
        QFETCH(int, state);
        QFETCH(int, startResult);
        QFETCH(bool, started);
        Script script{{{Query, {4, state}}, {Start, {startResult}}}, {}};
        CloudUpgrade upgrade(std::ref(script));
        upgrade.watch();
        upgrade.advance();
        upgrade.start();
        QCOMPARE(script.calls.back() == Start, started);
        QTEST(upgrade.status, "status");
        QTEST(int(upgrade.nextStep()), "next");
        QCOMPARE(upgrade.progress.has_value(), upgrade.nextStep() == Step::Progress);
    }

    void downloadHasSixteenSteps_data()
    {
        QTest::addColumn<std::vector<int>>("progress");
        QTest::addColumn<int>("failsAt"); // 0: never
        // Sixteen progress steps below 50 end the attempt. A lost answer uses up one of them, and
        // the query after it does not: 1 + 1 + 14 progress steps and 1 query make 17. An answer of
        // -1 starts the count again: 2 progress steps, 1 query and 16 more make 19.
        QTest::newRow("stuck after a start") << std::vector<int>{10, 20, 30, 40} << 16;
        QTest::newRow("just through") << std::vector<int>{10, 20, 30, 40, 50} << 0;
        QTest::newRow("counts on over a lost answer") << std::vector<int>{10, Refused, 20} << 17;
        QTest::newRow("counts anew after a failure") << std::vector<int>{10, -1, 20} << 19;
    }
    void downloadHasSixteenSteps()
    {
        QFETCH(std::vector<int>, progress);
        QFETCH(int, failsAt);
        Script script{{{Query, {2}}, {Progress, progress}}, {}};
        CloudUpgrade upgrade(std::ref(script));
        upgrade.watch();
        upgrade.advance();
        int steps = 0;
        // At 50 the limit no longer applies and the steps would not end, so the loop stops at 40.
        while (upgrade.nextStep() != Step::None && steps < 40) {
            upgrade.advance();
            ++steps;
        }
        QCOMPARE(steps, failsAt ? failsAt : 40);
        QCOMPARE(upgrade.canRefresh, failsAt != 0);
        QCOMPARE(upgrade.status, QString(failsAt ? "K4723_UpFail" : "K6013_Downloaded"));
    }

    void failureLeadsBackToAQuery()
    {
        for (const int answer : {-1, -3, Refused}) {
            // The advances get 2, 60 and the answer under test in turn; the fourth is a query
            // again, refused this time, which allows a refresh.
            Script script{{{Query, {2, Refused}}, {Progress, {60, answer}}}, {}};
            CloudUpgrade upgrade(std::ref(script));
            upgrade.watch();
            for (int i = 0; i < 3; ++i)
                upgrade.advance();
            QCOMPARE(upgrade.status, QString("K4723_UpFail"));
            QVERIFY(!upgrade.progress);
            upgrade.advance();
            QCOMPARE(script.calls.back(), Query);
            QVERIFY(upgrade.canRefresh);
        }
    }
};

QTEST_GUILESS_MAIN(TestCloudUpgrade)
#include "test_cloudupgrade.moc"
