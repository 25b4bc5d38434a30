// The simulated device answers as the pages' tests rely on.

#include "platform/config/alarm.h"
#include "platform/config/system.h"
#include "tests/recorddifference.h"
#include "tests/support.h"

#include <QComboBox>

// QTest runs each private slot as a test of its own and calls init before it, so no test sees
// records that another one stored. A slot ending in _data fills the table for the slot of the same
// name.
class TestSimulator : public QObject {
    Q_OBJECT

    std::shared_ptr<SimulatedDevice> device;
    // Filled by open() in init; the calls made straight to the device below have to carry it.
    quint64 handle = 0;

private Q_SLOTS:
    void init()
    {
        device = std::make_shared<SimulatedDevice>();
        device->open({}, {}, {}, &handle);
    }

    void subKeysNameRecordsOfTheirOwn()
    {
        SmartChoice sent;
        // Storing comes before changing, so sub-key 0 gets the default choice and sub-key 1 gets
        // 5. The first Set then brings sub-key 0 to 5 and the second brings sub-key 1 to 7.
        // Reading 5 from sub-key 0 shows that the second Set left it alone. Sub-key 2 was not put,
        // so asking for it gives NotSupported.
        for (const int level : {0, 1}) {
            device->put(CgiItem::PeopleCountingLink, 3, sent, level);
            sent.choice = 5;
        }
        device->call(handle, {CgiVerb::Set, CgiItem::PeopleCountingLink, 3, 0}, &sent, nullptr);
        sent.choice = 7;
        device->call(handle, {CgiVerb::Set, CgiItem::PeopleCountingLink, 3, 1}, &sent, nullptr);
        SmartChoice read;
        QCOMPARE(device->call(handle, {CgiVerb::Get, CgiItem::PeopleCountingLink, 3, 0}, nullptr, &read), 0);
        QCOMPARE(read.choice, 5);
        QCOMPARE(device->call(handle, {CgiVerb::Get, CgiItem::PeopleCountingLink, 3, 2}, nullptr, &read),
                 int(DeviceResult::NotSupported));
    }

    void aSectionTakesOverOnlyItsMembers()
    {
        // The section order below has no record of its own here: what it takes over shows up in
        // this stored one.
        device->put(JTDeviceIoCode::GetCameraImageCfg, CJTDisplayMode());
        device->takeOver<CJTDisplayMode, CJTDisplayMode>(
            JTDeviceIoCode::SetImageIris, [](CJTDisplayMode& stored, const CJTDisplayMode& sent) {
                // Of the three members sent, arrangement is not listed here, so its 3 must not
                // reach the record and the stored 0 stays.
                copyMembers(stored, sent, &CJTDisplayMode::screenMode, &CJTDisplayMode::modeMask);
                return int(DeviceResult::Ok);
            });
        CJTDisplayMode sent;
        sent.screenMode = sent.arrangement = 3;
        sent.modeMask = 5;
        QCOMPARE(device->control(handle, JTDeviceIoCode::SetImageIris, &sent, nullptr, 5000), 0);
        const auto stored = device->stored<CJTDisplayMode>(JTDeviceIoCode::GetCameraImageCfg);
        QCOMPARE(stored.screenMode, 3);
        QCOMPARE(stored.modeMask, 5u);
        QCOMPARE(stored.arrangement, 0);
    }

    void recordsAreComparedToTheLastMember()
    {
        const auto recorder = SimulatedDevice::recorder();
        const auto before = recorder->stored<CJTAlarmCfg>(JTDeviceIoCode::GetAlarmCfg, int(JTEmAlarmType::Motion));
        CJTAlarmCfg after = before;
        QCOMPARE(recordDifference(before, after), QString());
        // A change deep inside nested lists must be reported with its full path and both values.
        after.records[2].region.cells.values[17][3] = 9;
        QCOMPARE(recordDifference(before, after), QString(".records[2].region.cells.values[17][3]: 0, then 9"));
        after = before;
        after.records[2].schedule.days[1].pop_back();
        // Lists of different length are reported by their sizes, 6 and then 5.
        QCOMPARE(recordDifference(before, after), QString(".records[2].schedule.days[1]: 6 entries, then 5"));

        auto ability = recorder->stored<CJTAbilityFunctionOption>(JTDeviceIoCode::GetAbilityFunctionOption);
        const CJTAbilityFunctionOption other = ability;
        ability.functions.set(FunctionOption::Nas, false);
        // For a set of bits the text names the member but gives no values.
        QCOMPARE(recordDifference(other, ability), QString(".functions.bits_: another value"));
        // The two records are of different types, which must count as a difference too.
        QVERIFY(!recordDifference(before, ability).isEmpty());
    }

    void acceptsItsOwnSettings_data()
    {
        QTest::addColumn<int>("id");
        QTest::addColumn<QString>("list");
        QTest::newRow("exceptions") << 35 << "cb_eventtype";
        QTest::newRow("plate libraries") << 191 << "comboBox_LP";
    }
    void acceptsItsOwnSettings()
    {
        QFETCH(int, id);
        QFETCH(QString, list);
        const ReadPage open(SimulatedDevice::camera(), id);
        auto* parts = open.find<QComboBox>(qPrintable(list));
        // With a single entry the loop would not show that switching between parts still leaves
        // settings that can be saved.
        QVERIFY(parts->count() > 1);
        for (int part = 0; part < parts->count(); ++part) {
            parts->setCurrentIndex(part);
            open.save();
            QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        }
    }
};

QTEST_MAIN(TestSimulator)
#include "test_simulator.moc"
