// Alarm inputs, alarm outputs and faults of the device.

#include "page/settingspage.h"
#include "platform/config/alarm.h"
#include "platform/config/smart.h"
#include "platform/kit/buttons.h"
#include "tests/support.h"

#include <QComboBox>
#include <QLabel>
#include <QLineEdit>

namespace {

constexpr int Inputs = 163;
constexpr int Outputs = 164;
constexpr int Exceptions = 35;

using Kind = JTEmAlarmType;
using Device = std::shared_ptr<SimulatedDevice>;

// The device keeps one set of records for each kind of alarm, found by the kind as sub key.
CJTAlarmCfg alarms(const Device& device, Kind kind)
{
    return device->stored<CJTAlarmCfg>(JTDeviceIoCode::GetAlarmCfg, int(kind));
}

// Reads the records of one kind, lets the caller alter them and puts them back. The pointer is
// shared, so the device passed in is itself altered; returning it allows the call to stand inside
// the construction of a page, before the first reading.
template <class Change>
Device changed(Device device, Kind kind, Change change)
{
    CJTAlarmCfg all = alarms(device, kind);
    change(all);
    device->put(JTDeviceIoCode::GetAlarmCfg, all);
    return device;
}

Device makeDevice(bool camera)
{
    return camera ? SimulatedDevice::camera() : SimulatedDevice::recorder();
}

// Selects by the data of the entry, not by its position, as a list may leave entries out. A failed
// QVERIFY returns only from this helper, so the calling test runs on after it.
void choose(const OpenPage& open, const char* box, int value)
{
    auto* choice = open.find<QComboBox>(box);
    const int index = choice->findData(value);
    QVERIFY(index >= 0);
    choice->setCurrentIndex(index);
}

QStringList texts(const QComboBox* box)
{
    QStringList texts;
    for (int i = 0; i < box->count(); ++i)
        texts << box->itemText(i);
    return texts;
}

}

class TestAlarmPorts : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Edits the third input only. Its name and contact type must arrive, an emptied interval must
    // keep its former value, and the first input must stay as it was.
    void savesTheInputShown()
    {
        const OpenPage open(SimulatedDevice::recorder(), Inputs);
        const CJTAlarmCfg before = alarms(open.device, Kind::AlarmInput);
        // Ports count from 0 in the data and from 1 in their names, so 2 is "Port 3".
        choose(open, "cb_alarmin", 2);
        QCOMPARE(open.find<QLineEdit>("lineEdit_name")->text(), QString("Port 3"));
        // A letter outside ASCII shows whether the name survives the way to the device and back.
        open.find<QLineEdit>("lineEdit_name")->setText("Tür");
        choose(open, "cb_type", 1);
        open.find<QLineEdit>("lineEdit_interval")->clear();
        open.save();
        QVERIFY(!open.notesError());
        const CJTAlarmCfg after = alarms(open.device, Kind::AlarmInput);
        QCOMPARE(after.find(2)->portName, QString("Tür"));
        QCOMPARE(after.find(2)->general.contactType, 1);
        QCOMPARE(after.find(2)->link.alarmInterval, before.find(2)->link.alarmInterval);
        QCOMPARE(after.find(0)->portName, before.find(0)->portName);
    }

    void namesPortsOnlyWhereOffered_data()
    {
        QTest::addColumn<int>("page");
        QTest::addColumn<int>("kind");
        QTest::newRow("input") << Inputs << int(Kind::AlarmInput);
        QTest::newRow("output") << Outputs << int(Kind::AlarmOutput);
    }
    // Where the device offers no port names, the field is hidden and a save must leave the stored
    // name alone, not replace it with an empty one.
    void namesPortsOnlyWhereOffered()
    {
        QFETCH(int, page);
        QFETCH(int, kind);
        const OpenPage open(changed(SimulatedDevice::recorder(), Kind(kind),
                                    [](CJTAlarmCfg& all) { all.linkAbility.portName = false; }), page);
        QVERIFY(!open.find<QLineEdit>("lineEdit_name")->isVisible());
        open.save();
        QCOMPARE(alarms(open.device, Kind(kind)).find(0)->portName, QString("Port 1"));
    }

    // Cameras and recorders code the mode differently: 0 and 1 are off and on for a camera, 1 and
    // 2 for a recorder. A camera shows the box if its ability offers it, while a recorder ignores
    // that ability and hides the box when the mode is 0.
    void switchesWhiteLight_data()
    {
        QTest::addColumn<bool>("camera");
        QTest::addColumn<bool>("offered");
        QTest::addColumn<int>("mode");
        QTest::addColumn<bool>("shown");
        QTest::addColumn<bool>("on");
        QTest::addColumn<int>("switched");
        QTest::newRow("camera off") << true << true << 0 << true << false << 1;
        QTest::newRow("camera on") << true << true << 1 << true << true << 0;
        QTest::newRow("camera without") << true << false << 1 << false << true << 1;
        QTest::newRow("recorder off") << false << false << 1 << true << false << 2;
        QTest::newRow("recorder on") << false << false << 2 << true << true << 1;
        // Mode 0 counts as neither off nor on for a recorder. The hidden box is ticked, yet the
        // save must keep 0 and not turn it into 2.
        QTest::newRow("recorder without") << false << true << 0 << false << true << 0;
    }
    void switchesWhiteLight()
    {
        QFETCH(bool, camera);
        QFETCH(bool, offered);
        QFETCH(int, mode);
        QFETCH(bool, shown);
        const OpenPage open(changed(makeDevice(camera), Kind::AlarmInput, [&](CJTAlarmCfg& all) {
            all.linkAbility.whiteLight = offered;
            all.find(0)->link.whiteLightMode = mode;
        }), Inputs);
        auto* light = open.find<QCheckBox>("cb_smartLight");
        QCOMPARE(light->isVisible(), shown);
        QTEST(light->isChecked(), "on");
        // A hidden box cannot be clicked by a user, so those rows check that saving alone keeps
        // the mode.
        if (shown)
            light->click();
        open.save();
        QTEST(alarms(open.device, Kind::AlarmInput).find(0)->link.whiteLightMode, "switched");
    }

    // In each row the two sources disagree, which shows which one is asked: the alarm ability for
    // a camera, the linkage support of the channel for a recorder.
    void offersLightModes_data()
    {
        QTest::addColumn<bool>("camera");
        QTest::addColumn<bool>("offeredByAlarm");
        QTest::addColumn<bool>("offeredByChannel");
        QTest::addColumn<bool>("shown");
        QTest::newRow("camera") << true << true << false << true;
        QTest::newRow("camera without") << true << false << true << false;
        QTest::newRow("recorder") << false << false << true << true;
        QTest::newRow("recorder without") << false << true << false << false;
    }
    void offersLightModes()
    {
        QFETCH(bool, camera);
        QFETCH(bool, offeredByAlarm);
        QFETCH(bool, offeredByChannel);
        const Device device = changed(makeDevice(camera), Kind::AlarmInput, [&](CJTAlarmCfg& all) {
            all.linkAbility.whiteLightDeterrence = offeredByAlarm;
        });
        SmartReject reject;
        reject.linkageSupport = offeredByChannel ? quint32(SmartReject::WhiteLightDeterrence) : 0;
        // Stored for the first channel only. The recorder rows then choose input 2 and still have
        // to find it.
        device->put(CgiItem::SmartReject, 0, reject);
        const OpenPage open(device, Inputs);
        choose(open, "cb_alarmin", camera ? 0 : 2); // other inputs ask the first channel as well
        QTEST(open.find<QComboBox>("cb_whiteLightDeterrence")->isVisible(), "shown");
        QVERIFY(!open.find<QWidget>("cb_Whistle")->isVisible());
    }

    // Choosing a mode also sets the state of the output: by hand switches it on, while off and by
    // schedule switch it off. This holds even if the mode chosen is the one already stored.
    void drivesOutputs_data()
    {
        QTest::addColumn<int>("stored");
        QTest::addColumn<int>("chosen"); // -1: none
        QTest::addColumn<int>("mode");
        QTest::addColumn<int>("active");
        QTest::newRow("off") << 1 << 0 << 0 << 0;
        QTest::newRow("by hand") << 2 << 1 << 1 << 1;
        QTest::newRow("by schedule") << 1 << 2 << 2 << 0;
        QTest::newRow("still by hand") << 1 << 1 << 1 << 1;
        QTest::newRow("still by schedule") << 2 << 2 << 2 << 0;
        // A mode the page has no entry for must survive a save together with its state, as long as
        // nothing is chosen.
        QTest::newRow("unknown, untouched") << 7 << -1 << 7 << 1;
    }
    void drivesOutputs()
    {
        QFETCH(int, stored);
        QFETCH(int, chosen);
        QFETCH(int, active);
        const OpenPage open(changed(SimulatedDevice::recorder(), Kind::AlarmOutput, [&](CJTAlarmCfg& all) {
            all.find(1)->general.outputMode = stored;
            // Starts from the opposite of the state expected after a choice, so the check cannot
            // pass by chance. For "by hand" it starts at 0 and has to become 1.
            all.find(1)->general.outputActive = chosen != 1;
        }), Outputs);
        // The state is shown only as a colour, so one pixel of the rendered label is read.
        const auto isRed = [&] {
            return open.find<QLabel>("label_stateenable")->grab().toImage().pixelColor(10, 10) == QColor(Qt::red);
        };
        choose(open, "cb_alarmout", 1);
        // Before the save the label shows the state the device reported, whatever is chosen
        // afterwards.
        QCOMPARE(isRed(), chosen != 1);
        if (chosen >= 0)
            choose(open, "cb_type", chosen);
        open.save();
        const CJTAlarmCfg after = alarms(open.device, Kind::AlarmOutput);
        QTEST(after.find(1)->general.outputMode, "mode");
        QCOMPARE(after.find(1)->general.outputActive, active);
        QCOMPARE(isRed(), active == 1);

        // Outputs travel together.
        for (const quint32 code : {JTDeviceIoCode::GetAlarmCfg, JTDeviceIoCode::SetAlarmCfg}) {
            // Without this the comparison of sizes below would also hold for no calls at all.
            QVERIFY(!open.device->calls(code).empty());
            // Every reading and writing uses sub key -1, which stands for all outputs, and the
            // next check makes sure the write carries all the records.
            QCOMPARE(open.device->calls({code, -1}).size(), open.device->calls(code).size());
        }
        QCOMPARE(open.device->calls(JTDeviceIoCode::SetAlarmCfg)[0].sent<CJTAlarmCfg>().records.size(),
                 after.records.size());
    }

    // The list holds only what the device's ability names. Options 9 and 12 give two entries,
    // whose records are found under 2 and 5, so the numbers of options and records must not be
    // mixed up.
    void listsExceptionsOfTheDevice()
    {
        const Device device = changed(SimulatedDevice::recorder(), Kind::Exception, [](CJTAlarmCfg& all) {
            all.find(2)->general.diskThreshold = 15;
        });
        auto ability = device->stored<CJTAbilityFunctionOption>(JTDeviceIoCode::GetAbilityFunctionOption);
        ability.alarms = {};
        for (const int option : {9, 12})
            ability.alarms.set(AlarmOption(option));
        device->put(JTDeviceIoCode::GetAbilityFunctionOption, ability);

        const OpenPage open(device, Exceptions);
        QCOMPARE(texts(open.find<QComboBox>("cb_eventtype")),
                 QStringList({"K4739_DiskNoSpace", "K6082_HardDiskSmart"}));
        auto* limit = open.find<QLineEdit>("lineEdit_limit");
        QVERIFY(limit->isVisible());
        QCOMPARE(limit->text(), QString("15"));
        // Zero is a valid limit and must be stored, unlike an empty field.
        limit->setText("0");
        open.save();
        QCOMPARE(alarms(device, Kind::Exception).find(2)->general.diskThreshold, 0);

        // The limit belongs to the disk space entry alone and disappears with another one.
        choose(open, "cb_eventtype", 5);
        QVERIFY(!limit->isVisible());
        open.save();
        // Exceptions are read together under -1 but written one by one under their own number.
        QCOMPARE(device->calls({JTDeviceIoCode::SetAlarmCfg, 5}).size(), std::size_t(1));
        QCOMPARE(device->calls({JTDeviceIoCode::GetAlarmCfg, -1}).size(),
                 device->calls(JTDeviceIoCode::GetAlarmCfg).size());
    }

    void offersWhatAnExceptionCanDo_data()
    {
        QTest::addColumn<bool>("offered");
        QTest::newRow("all") << true;
        QTest::newRow("nothing") << false;
    }
    // Runs once with everything offered and once with nothing. What an exception can do comes
    // partly from its own record, partly from the common ability and, for outputs, from the number
    // of outputs.
    void offersWhatAnExceptionCanDo()
    {
        QFETCH(bool, offered);
        const Device device = changed(SimulatedDevice::recorder(), Kind::Exception, [&](CJTAlarmCfg& all) {
            CJTAlarmChannelInfo& alarm = *all.find(0);
            alarm.enableEditable = alarm.emailOffered = alarm.recordOffered = alarm.recordDelayOffered = offered;
            all.linkAbility.screenTip = all.linkAbility.buzzer = offered;
            // These say nothing of exceptions.
            all.linkAbility.email = all.linkAbility.record = all.linkAbility.alarmOut = !offered;
        });
        auto info = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
        // With no outputs on the device, the output box and its delay have to go.
        info.alarmOutCount = offered ? 2 : 0;
        device->put(JTDeviceIoCode::GetDeviceInfo, info);
        const OpenPage open(device, Exceptions);
        QCOMPARE(open.find<QWidget>("cb_enable")->isEnabled(), offered);
        for (const char* name : {"cb_alarmout", "lineEdit_outputDelay", "cb_screenTip", "cb_email", "cb_record",
                                 "lineEdit_recordDelay", "cb_beep"})
            QVERIFY2(open.find<QWidget>(name)->isVisible() == offered, name);
        // These have no meaning for an exception and stay hidden in both rows.
        for (const char* name : {"btn_period", "lineEdit_interval", "cb_ptz", "cb_patrol", "cb_captrue",
                                 "lineEdit_beepLength", "lineEdit_SnapIntervalTime", "cb_smartLight"})
            QVERIFY2(!open.find<QWidget>(name)->isVisible(), name);
    }

    // The panel has buttons for channels 0 to 7 only. Bit 9 of the mask has no button and must
    // pass through a save unharmed: 0b1000000001 becomes 0b1000000000 when the first button is
    // released.
    void keepsNetworkChannelsOfExceptions()
    {
        const quint64 digital = quint64(1) << 9;
        const OpenPage open(changed(SimulatedDevice::recorder(), Kind::Exception, [&](CJTAlarmCfg& all) {
            all.find(0)->link.recordMask = digital | 1;
        }), Exceptions);
        auto* channels = open.find<channelsPanel>("widget_record");
        QVERIFY(channels->isBtnVisible(7) && !channels->isBtnVisible(8));
        channels->setBtnCheck(0, false);
        open.save();
        QVERIFY(!open.notesError());
        const CJTAlarmLinkCfg saved = alarms(open.device, Kind::Exception).find(0)->link;
        QCOMPARE(saved.recordMask, digital);
        // The page does not show these two fields for exceptions, so they must keep the values
        // they were read with.
        QCOMPARE(saved.buzzerTime, 10);
        QCOMPARE(saved.snapInterval, 3);

        // An alarm output without any output selected is refused before the device is called, so
        // the list of calls stays empty.
        open.find<QCheckBox>("cb_alarmout")->click();
        open.device->clearCalls();
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed, K6392_ActionAlarmTip"));
        QVERIFY(open.device->calls().empty());
    }

    void showsNoRecordThatIsGone()
    {
        const Device device = SimulatedDevice::recorder();
        const OpenPage open(device, Inputs);
        // Removed behind the back of the open page, which still shows the record until it is
        // refreshed. With its record gone, saving has to be disabled.
        changed(device, Kind::AlarmInput, [](CJTAlarmCfg& all) { all.records.erase(0); });
        auto* page = qobject_cast<SettingsPage*>(open.page);
        QTest::mouseClick(page->refreshButton(), Qt::LeftButton);
        QVERIFY(!page->saveButton()->isEnabled());
    }

    void recoversFromAFailedReading_data()
    {
        QTest::addColumn<int>("id");
        for (const int id : {Inputs, Outputs, Exceptions})
            QTest::addRow("page %d", id) << id;
    }
    // The failure set up here hits the first reading only. Saving stays disabled until a refresh
    // succeeds, since there is nothing read that could be written back.
    void recoversFromAFailedReading()
    {
        QFETCH(int, id);
        const Device device = SimulatedDevice::recorder();
        device->fail(JTDeviceIoCode::GetAlarmCfg);
        const OpenPage open(device, id);
        auto* page = qobject_cast<SettingsPage*>(open.page);
        QVERIFY(!page->saveButton()->isEnabled());
        QTest::mouseClick(page->refreshButton(), Qt::LeftButton);
        QVERIFY(page->saveButton()->isEnabled());
    }
};

QTEST_MAIN(TestAlarmPorts)
#include "test_alarmports.moc"
