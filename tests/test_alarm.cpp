/*
 * Checks how alarm settings are shown, switched and saved, using a simulated device in place of a
 * real one. A page reads its records as it opens, so a test first shapes them with change,
 * changeAlarms or setPlan, then works the widgets and reads the outcome back from the device. The
 * tests of LinkageBlock do without a device: they fill the shared deviceContext(), hand the block
 * a Linkage and compare what it returns. That context is cleared after each test row, while the
 * NotifierManager and its notices are shared by the whole run.
 */
#include "dialogs/linkageblock.h"
#include "page/smartchecks.h"
#include "pages/alarm/motion.h"
#include "platform/kit/buttons.h"
#include "platform/kit/drawgraph.h"
#include "platform/kit/edits.h"
#include "platform/kit/notifier.h"
#include "tests/support.h"

namespace {

using F = FunctionOption;
using Ability = LinkageAbility;

// Page numbers for OpenPage. The rows about deterrence spell them out again as text.
constexpr int Motion = 160;
constexpr int VideoLoss = 161;
constexpr int Occlusion = 162;

// Reads a record, lets the caller change it and puts it back. The record is a copy, so the device
// knows nothing of the change before put. The cast lets alarm kinds and plain channel numbers
// serve as keys alike.
template <class Record, class Key, class Change>
void change(SimulatedDevice& device, JTDeviceIoCode::Code code, Key key, Change change)
{
    auto record = device.stored<Record>(code, qint64(key));
    change(record);
    device.put(code, record);
}

// One alarm record covers a single kind of alarm and holds the settings of its channels in
// records, along with the abilities they share.
template <class Change>
void changeAlarms(SimulatedDevice& device, JTEmAlarmType kind, Change action)
{
    change<CJTAlarmCfg>(device, JTDeviceIoCode::GetAlarmCfg, kind, action);
}

// The channel must be in the record, because the result of find is dereferenced directly.
CJTAlarmChannelInfo storedAlarm(const SimulatedDevice& device, JTEmAlarmType kind, int channel = 0)
{
    return *device.stored<CJTAlarmCfg>(JTDeviceIoCode::GetAlarmCfg, int(kind)).find(channel);
}

// Unlike the alarm settings, the filters have a record for each channel, so here the channel is
// the key.
CAlarmBase storedMotion(const SimulatedDevice& device, int channel = 0)
{
    return device.stored<CAlarmBase>(JTDeviceIoCode::GetSmartMotionCfg, channel);
}

// Replaces the whole plan of channel 0: functions other than smart motion detection fall back to
// an empty entry.
void setPlan(SimulatedDevice& device, bool supported, bool enable)
{
    SmartPlan plan;
    plan.functions[SmartFunction::SmartMotionDetection] = {supported, enable};
    device.put(CgiItem::SmartPlan, 0, plan);
}

// The names of the writes since the calls were cleared.
QString writes(const SimulatedDevice& device)
{
    // Attempts count too. A write that the device refuses is in the list, which lets tests tell
    // "not tried" from "tried and refused".
    QStringList names;
    for (const DeviceCall& call : device.calls()) {
        if (call.writes)
            names << call.name;
    }
    return names.join(' ');
}

// Empty when no notice is on display. The manager is shared, so a test sees notices whatever page
// raised them.
QString lastNotice()
{
    const auto notices = DARED::NotifierManager::instance().shown();
    return notices.empty() ? QString() : notices.back().text;
}

// A linkage that offers all the actions listed here, with none switched on. Tests take away from
// it what they need to be missing.
Linkage everything()
{
    Linkage linkage;
    Ability& ability = linkage.ability;
    // Goes through pointers to members, so an action is added to the set by naming it once.
    for (const auto action :
         {&Ability::record, &Ability::ptz, &Ability::email, &Ability::tour, &Ability::screenTip, &Ability::alarmOut,
          &Ability::buzzer, &Ability::snap, &Ability::schedule, &Ability::interval, &Ability::smartFill,
          &Ability::warningLight, &Ability::whistle, &Ability::whiteLightDeterrence, &Ability::whiteLight})
        ability.*action = true;
    ability.maxRecordChannels = ability.maxSnapChannels = 16;
    ability.intervalRange = {10, 600};
    return linkage;
}

}

class TestAlarm : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Qt Test calls this after each row as well as after each test. The context is global, and
    // channel counts left in it would change the buttons that the next block shows.
    void cleanup() { deviceContext() = {}; }

    // Letters name actions: o outputs, r record, t tour, s snapshot.
    void refusesActionsWithoutTarget_data()
    {
        // The letters in "on" are ticked, those in "withTarget" have an output or channel among
        // the buttons, and those in "missing" are not offered. The letter c stands apart: it takes
        // away the choice of channels for snapshots.
        QTest::addColumn<QString>("on");
        QTest::addColumn<QString>("withTarget");
        QTest::addColumn<QString>("missing"); // not offered
        QTest::addColumn<QString>("outputs");
        QTest::addColumn<QString>("channels");
        const char* const output = "K6392_ActionAlarmTip";
        const char* const record = "K6389_ActionRecordTip";
        QTest::newRow("all off") << "" << "" << "" << "" << "";
        // Outputs and channels are reported separately, so two messages can be due at once. Among
        // the channel actions only the first lack is named, in the order record, tour, snapshot.
        QTest::newRow("all without") << "orts" << "" << "" << output << record;
        QTest::newRow("all with") << "orts" << "orts" << "" << "" << "";
        QTest::newRow("tour before snapshot") << "orts" << "or" << "" << "" << "K6391_ActionTourTip";
        QTest::newRow("snapshot") << "rs" << "r" << "" << "" << "K6390_ActionSnapTip";
        // With no channels to choose from, a snapshot needs no target and is not refused.
        QTest::newRow("snapshot without a choice of channels") << "s" << "" << "c" << "" << "";
        QTest::newRow("not offered") << "or" << "" << "or" << "" << "";
    }
    void refusesActionsWithoutTarget()
    {
        QFETCH(QString, on);
        QFETCH(QString, withTarget);
        QFETCH(QString, missing);
        // Gives the block four channel buttons and two output buttons, that is bits 0 to 3 and
        // bits 0 and 1 of the masks.
        deviceContext().deviceInfo.analogChannelCount = 4;
        deviceContext().deviceInfo.alarmOutCount = 2;
        Linkage linkage = everything();
        // Beyond the buttons shown there is always something.
        linkage.link.alarmOutMask = 0x100 | withTarget.contains('o');
        linkage.link.recordMask = 0x100 | withTarget.contains('r');
        linkage.link.tourMask = 0x100 | withTarget.contains('t');
        linkage.link.snapMask = 0x100 | withTarget.contains('s');
        linkage.ability.alarmOut = !missing.contains('o');
        linkage.ability.record = !missing.contains('r');
        if (missing.contains('c'))
            linkage.ability.maxSnapChannels = 0;

        LinkageBlock block;
        block.showLinkage(linkage);
        // The first pair is written out to give the list its type; the braces after it follow that
        // type.
        for (const auto& [letter, box] : {std::pair('o', "cb_alarmout"), {'r', "cb_record"}, {'t', "cb_patrol"},
                                          {'s', "cb_captrue"}})
            block.findChild<QCheckBox*>(box)->setChecked(on.contains(letter));
        QTEST(block.refusedOutputs(), "outputs");
        QTEST(block.refusedChannels(), "channels");

        // What the device has stored so, for instance for a channel that is gone, keeps nobody from other edits.
        block.showLinkage(block.linkage());
        // Mail needs no target. Clicking it makes an edit beside the lacking targets, which now
        // count as stored and no longer as the user's doing.
        block.findChild<QCheckBox*>("cb_email")->click();
        QCOMPARE(block.refusedOutputs() + block.refusedChannels(), QString());
    }

    // Another output would be switched on without a target, and reported as saved.
    void offersOutputsThatThereAreAndThatItCanName_data()
    {
        // What is offered is the smallest of three numbers: the outputs of the device, the count
        // in the record and the 32 bits of a mask. So 40 outputs give 32, 8 with a record for 4
        // give 4, and 2 give 2.
        QTest::addColumn<int>("device");
        QTest::addColumn<int>("record");
        QTest::addColumn<int>("offered");
        QTest::newRow("more than a mask names") << 40 << Ability().alarmOutCount << 32;
        QTest::newRow("record names fewer") << 8 << 4 << 4;
        QTest::newRow("device has fewer") << 2 << 4 << 2;
    }
    void offersOutputsThatThereAreAndThatItCanName()
    {
        QFETCH(int, device);
        deviceContext().deviceInfo.alarmOutCount = device;
        Linkage linkage = everything();
        QFETCH(int, record);
        linkage.ability.alarmOutCount = record;
        LinkageBlock block;
        block.showLinkage(linkage);
        QTEST(block.findChild<channelsPanel*>("widgetAlarmout")->showChannels(), "offered");
    }

    // A page whose first reading fails must not list what it never offers.
    void listsNothingUntilItKnowsWhatIsOffered()
    {
        // No linkage has been shown to the block yet. Only direct children are asked, since hiding
        // them takes along what is inside.
        const LinkageBlock block;
        for (const QWidget* widget : block.findChildren<QWidget*>(QString(), Qt::FindDirectChildrenOnly))
            QVERIFY2(widget->isHidden(), qPrintable(widget->objectName()));
    }

    // Alarm records say by 0 that the device has no such value. Others say it with their limits.
    void offersWhatTheRecordSays()
    {
        AlarmActions actions;
        actions.link.whiteLightMode = 1;
        const LinkageAbility ability = everything().ability;
        // Makes a new block for each linkage, so nothing carries over from the one before. Names
        // are shortened at the underscore: lineEdit_beepLength becomes beepLength.
        const auto shown = [](const Linkage& linkage) {
            LinkageBlock block;
            block.showLinkage(linkage);
            QStringList names;
            for (const char* name : {"lineEdit_beepLength", "lineEdit_SnapIntervalTime", "lineEdit_smartlightDelay",
                                     "cb_screenTip", "cb_smartLight"}) {
                if (!block.findChild<QWidget*>(name)->isHidden())
                    names << QString(name).section('_', 1);
            }
            return names.join(' ');
        };
        // Taken as it stands, the linkage shows the fields for buzzer and snapshot interval
        // although both values are 0.
        QCOMPARE(shown({actions, ability}), QString("beepLength SnapIntervalTime screenTip smartLight"));
        DeviceContext& device = deviceContext();
        // offeredLinkage reads those zeros as "no such value" and drops the two fields. The white
        // light stays, because its mode is 1.
        QCOMPARE(shown(offeredLinkage(actions, ability, device)), QString("screenTip smartLight"));
        device.abilityValid = true;
        device.ability.functions.set(F::NoScreenTip);
        // Now the other way round: the values are there, but the mode is 0. The light is dropped,
        // and its delay of 5 goes with it.
        actions.link.whiteLightMode = 0;
        actions.link.whiteLightDelay = actions.link.buzzerTime = actions.link.snapInterval = 5;
        QCOMPARE(shown({actions, ability}),
                 QString("beepLength SnapIntervalTime smartlightDelay screenTip smartLight"));
        // The screen tip is missing as well, since the ability of the device denies it. The plain
        // linkage just above still showed it.
        QCOMPARE(shown(offeredLinkage(actions, ability, device)), QString("beepLength SnapIntervalTime"));
    }

    void keepsWhatIsNotShown()
    {
        deviceContext().deviceInfo.analogChannelCount = 4;
        LinkageBlock block;
        // Shown first so that the block has held other values. Those two fields are hidden for the
        // second linkage, and the 3 and the 20 must not come back from them.
        Linkage before = everything();
        before.link.flickerFreq = 3;
        before.link.whiteLightDelay = 20;
        block.showLinkage(before);

        Linkage linkage = everything();
        // Bit 63 belongs to a channel far beyond the four buttons. Ticking button 2 adds the value
        // 4 to bit 0, so the low end becomes 5 while bit 63 has to survive.
        linkage.link.recordMask = quint64(1) << 63 | 1;
        linkage.link.recordDelay = 700;
        linkage.link.alarmInterval = -1;
        linkage.link.alarmOutDelay = 30;
        // A file whose flag is false is not listed. The stored number 1 points to just such a
        // file, so the box cannot show it, yet the number must be returned unchanged.
        linkage.audioFiles = {{"a.wav", true}, {"b.wav", false}, {"c.wav", true}};
        linkage.audioFileId = 1;
        block.showLinkage(linkage);
        for (const char* name : {"cb_FlickerFreq", "lineEdit_smartlightDelay"})
            QVERIFY2(block.findChild<QWidget*>(name)->isHidden(), name);
        block.findChild<channelsPanel*>("widget_record")->setBtnCheck(2, true);
        // An emptied field stands for no new value, so the 30 that was shown comes back.
        block.findChild<QLineEdit*>("lineEdit_outputDelay")->clear();
        const Linkage after = block.linkage();
        QCOMPARE(after.link.recordMask, quint64(1) << 63 | 5);
        QCOMPARE(after.link.recordDelay, 700);
        QCOMPARE(after.link.alarmInterval, -1);
        QCOMPARE(after.link.alarmOutDelay, 30);
        QCOMPARE(after.link.flickerFreq, 0);
        QCOMPARE(after.link.whiteLightDelay, 0);
        QCOMPARE(after.audioFileId, 1);

        auto* files = block.findChild<QComboBox*>("cb_audioFile");
        QCOMPARE(files->count(), 2);
        // The second entry is c.wav, whose number is 2. Numbers count positions in the full list,
        // not in the shortened one of the box.
        files->setCurrentIndex(1);
        QCOMPARE(block.linkage().audioFileId, 2);
    }

    // Two codings of one switch. With onOff, 0 is off and 1 is on; otherwise 1 is off and 2 is on.
    // In the second coding a 0 is shown as on, and a click turns it into 1.
    void codesTheWhiteLight_data()
    {
        QTest::addColumn<bool>("onOff");
        QTest::addColumn<int>("mode");
        QTest::addColumn<bool>("shownOn");
        QTest::addColumn<int>("switched");
        QTest::newRow("camera, off") << true << 0 << false << 1;
        QTest::newRow("camera, on") << true << 1 << true << 0;
        QTest::newRow("other, off") << false << 1 << false << 2;
        QTest::newRow("other, on") << false << 2 << true << 1;
        QTest::newRow("other, unsaid") << false << 0 << true << 1;
    }
    void codesTheWhiteLight()
    {
        QFETCH(bool, onOff);
        QFETCH(int, mode);
        Linkage linkage = everything();
        linkage.whiteLightOnOff = onOff;
        linkage.link.whiteLightMode = mode;
        LinkageBlock block;
        block.showLinkage(linkage);
        auto* light = block.findChild<QCheckBox*>("cb_smartLight");
        QTEST(light->isChecked(), "shownOn");
        // Without a click the mode is returned as read, so the 0 of the last row does not become a
        // 2 by mere saving.
        QCOMPARE(block.linkage().link.whiteLightMode, mode);
        light->click();
        QTEST(block.linkage().link.whiteLightMode, "switched");
    }

    void keepsItsDistanceUnderWhiteLight()
    {
        Linkage linkage = everything();
        linkage.link.alarmInterval = 12;
        LinkageBlock block;
        // Given before the linkage, and without effect until the light is on: the distance of 12
        // and the range from 10 both stand.
        block.setWhiteLightMinInterval(30);
        block.showLinkage(linkage);
        QCOMPARE(block.linkage().link.alarmInterval, 12);
        const auto* range = block.findChild<QLabel*>("label_intervalRange");
        auto* light = block.findChild<QCheckBox*>("cb_smartLight");
        QCOMPARE(range->text(), QString("10~600"));
        light->click();
        QCOMPARE(range->text(), QString("30~600"));
        // Switching on the light raises the lower limit to 30, and the 12, now too small, moves up
        // with it.
        QCOMPARE(block.linkage().link.alarmInterval, 30);
        // Zero removes the special limit, and the range of the linkage applies again at once.
        block.setWhiteLightMinInterval(0);
        QCOMPARE(range->text(), QString("10~600"));
    }

    void mutesWhatBelongsToAnActionThatIsOff()
    {
        Linkage linkage = everything();
        linkage.link.smartFillEnable = true;
        // Without the snapshot action there is no box that could switch its fields on. Its
        // interval must therefore stay usable further down.
        linkage.ability.snap = false;
        LinkageBlock block;
        block.showLinkage(linkage);
        const auto works = [&](const char* name) { return block.findChild<QWidget*>(name)->isEnabled(); };
        // The distance between alarms belongs to no single action and works from the start, while
        // the fields of recording wait for their box.
        QVERIFY(works("lineEdit_interval") && !works("lineEdit_recordDelay") && !works("widget_record"));
        block.findChild<QCheckBox*>("cb_record")->click();
        QVERIFY(works("lineEdit_recordDelay") && works("widget_record"));
        QVERIFY2(works("lineEdit_SnapIntervalTime"), "there is no action to switch on");
        block.setSmartFillEnabled(false);
        QVERIFY(!works("cb_SmartFill") && !works("lineEdit_SmartFill"));
        block.setSmartFillEnabled(true);
        QVERIFY(works("cb_SmartFill") && works("lineEdit_SmartFill"));
        block.findChild<QCheckBox*>("cb_Whistle")->click();
        QVERIFY2(works("lineEdit_Whistle") && !works("cb_audioFile"), "there are no files to choose from");
    }

    // The kinds are a bit mask: 1 is motion, 0x20000 is occlusion, 0x20001 is both, and 2 matches
    // neither. The last column lists the pages on which the warning light is expected; video loss,
    // 161, is in no row.
    void offersDeterrenceByDeviceAndAlarm_data()
    {
        QTest::addColumn<bool>("camera");
        QTest::addColumn<bool>("capable");
        QTest::addColumn<int>("kinds");
        QTest::addColumn<QString>("pages"); // that offer the warning light
        for (const bool camera : {true, false}) {
            const char* const device = camera ? "camera" : "recorder";
            QTest::addRow("%s, motion", device) << camera << true << 1 << "160";
            QTest::addRow("%s, occlusion", device) << camera << true << 0x20000 << "162";
            QTest::addRow("%s, both", device) << camera << true << 0x20001 << "160 162";
            QTest::addRow("%s, none", device) << camera << true << 2 << "";
            QTest::addRow("%s, incapable", device) << camera << false << 0x20001 << "";
        }
    }
    void offersDeterrenceByDeviceAndAlarm()
    {
        QFETCH(bool, camera);
        QFETCH(bool, capable);
        QFETCH(int, kinds);
        const auto device = camera ? SimulatedDevice::camera() : SimulatedDevice::recorder();
        // What a device of the other kind would say must not count.
        for (const JTEmAlarmType kind : {JTEmAlarmType::Motion, JTEmAlarmType::VideoLoss, JTEmAlarmType::Occlusion}) {
            // A camera answers through the alarm record and a recorder through SmartReject. The
            // source that should not count is given the opposite answer, with the mask inverted,
            // so a page that asks the wrong one fails.
            changeAlarms(*device, kind, [&](CJTAlarmCfg& alarms) {
                alarms.linkAbility.warningLight = camera ? capable : !capable;
                alarms.linkAbility.warningLightKinds = camera ? quint32(kinds) : ~quint32(kinds);
            });
        }
        SmartReject running;
        // The mirror image of the line above: for a capable recorder the flag is set, for a
        // capable camera it is not.
        running.linkageSupport = camera != capable ? quint32(SmartReject::WarningLight) : 0;
        running.warningLightKinds = camera ? ~quint32(kinds) : quint32(kinds);
        device->put(CgiItem::SmartReject, 0, running);

        QStringList pages;
        for (const int id : {Motion, VideoLoss, Occlusion}) {
            const OpenPage open(device, id);
            // Asks whether the widget would be seen with its page, whatever is in front of the
            // window.
            if (open.find<QWidget>("cb_WarningLight")->isVisibleTo(open.page))
                pages << QString::number(id);
        }
        QTEST(pages.join(' '), "pages");
    }

    // Edits the box, the list and the drawing of one channel, saves them together and checks that
    // the channel beside it kept its values.
    void savesAnAlarm()
    {
        const OpenPage open(SimulatedDevice::recorder(), Occlusion);
        const auto stored = [&](int channel) { return storedAlarm(*open.device, JTEmAlarmType::Occlusion, channel); };
        open.find<QComboBox>("cb_channel")->setCurrentIndex(4);
        auto* sensitivity = open.find<QComboBox>("cb_sensitive");
        QCOMPARE(sensitivity->currentText(), QString("K6290_High"));
        // Entries count from 0 and sensitivities from 1, so the first entry is stored as 1.
        sensitivity->setCurrentIndex(0);
        open.find<QCheckBox>("cb_enable")->click();
        // A click this close to the corner falls into the cell of row 0, column 0.
        QTest::mouseClick(open.page->drawGraph, Qt::LeftButton, {}, {3, 3});
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QCOMPARE(stored(4).general.sensitivity, 1);
        QVERIFY(stored(4).enable);
        QCOMPARE(int(stored(4).region.cells.values[0][0]), 1);
        QCOMPARE(stored(3).general.sensitivity, 3);
        QCOMPARE(int(stored(3).region.cells.values[0][0]), 0);
    }

    void leavesAloneWhatMayNotBeEdited()
    {
        const auto device = SimulatedDevice::recorder();
        changeAlarms(*device, JTEmAlarmType::Occlusion, [](CJTAlarmCfg& alarms) {
            CJTAlarmChannelInfo& alarm = alarms.records[0];
            // Switch and region are both fixed. The save must still succeed and leave the
            // sensitivity at 9 and the region as they were.
            alarm.enableEditable = alarm.regionEditable = false;
            alarm.general.sensitivity = 9;
        });
        const auto before = storedAlarm(*device, JTEmAlarmType::Occlusion);
        const OpenPage open(device, Occlusion);
        QVERIFY(!open.find<QWidget>("cb_enable")->isEnabled());
        QVERIFY(!open.find<QWidget>("cb_sensitive")->isEnabled());
        open.save();
        QVERIFY(!open.notesError());
        const auto after = storedAlarm(*device, JTEmAlarmType::Occlusion);
        QCOMPARE(after.general.sensitivity, 9);
        QVERIFY(after.region.cells == before.region.cells);
    }

    // Channel 0 is analog and works without digital occlusion. Channel 9 is a network channel and
    // needs both the ability and the answer about fish-eye channels; either one missing disables
    // the group of actions.
    void watchesForOcclusionWhereTheDeviceCan_data()
    {
        QTest::addColumn<int>("channel");
        QTest::addColumn<bool>("digital");
        QTest::addColumn<bool>("fishEye");
        QTest::addColumn<bool>("works");
        QTest::newRow("analog") << 0 << false << true << true;
        QTest::newRow("network") << 9 << true << true << true;
        QTest::newRow("network, by itself") << 9 << false << true << false;
        QTest::newRow("fish-eye") << 9 << true << false << false;
    }
    void watchesForOcclusionWhereTheDeviceCan()
    {
        QFETCH(int, channel);
        QFETCH(bool, digital);
        QFETCH(bool, fishEye);
        const auto device = SimulatedDevice::recorder();
        changeAlarms(*device, JTEmAlarmType::Occlusion,
                     [&](CJTAlarmCfg& alarms) { alarms.linkAbility.digitalOcclusion = digital; });
        // Replaces the device's own answer. The cast to a reference throws when the page passes a
        // different type, so a mistaken call cannot go unnoticed.
        device->handle(JTDeviceIoCode::GetFishEyeChnShow, [fishEye](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            dynamic_cast<CJTFishEyeChnShow&>(*out).show = fishEye;
            return 0;
        });
        const OpenPage open(device, Occlusion);
        open.page->showChannel(channel);
        QTEST(open.find<QWidget>("groupBox_link")->isEnabled(), "works");
    }

    // A refused edit must not travel with what another control writes.
    void forgetsRefusedEdits()
    {
        const auto device = SimulatedDevice::recorder();
        const OpenPage open(device, Motion);
        // From here on, only what the edits below cause is listed.
        device->clearCalls();
        open.find<QCheckBox>("cb_email")->click();
        open.find<QCheckBox>("cb_alarmout")->click();
        open.find<QCheckBox>("cb_patrol")->click();
        // Takes away the only target of the tour. Two actions now lack one, and the note names the
        // outputs first.
        open.find<channelsPanel>("widget_patrol")->setBtnCheck(0, false);
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed, K6392_ActionAlarmTip"));
        QCOMPARE(writes(*device), QString());
        // The first click switches off and writes nothing by itself; the second switches on, which
        // writes at once. That write must be built from the stored record, or the refused mail
        // would be saved with it.
        open.find<QCheckBox>("cb_enable")->click();
        open.find<QCheckBox>("cb_enable")->click();
        QCOMPARE(writes(*device), QString("SetSmartMotionCfg SetAlarmCfg"));
        QVERIFY(!storedAlarm(*device, JTEmAlarmType::Motion).link.emailEnable);

        // With an output chosen the first complaint is settled and the tour comes up. So the
        // refused edits were never written, but they are still on the page.
        open.find<channelsPanel>("widgetAlarmout")->setBtnCheck(1, true);
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed, K6391_ActionTourTip"));
    }

    // The steps decided for each combination of the new state, a running plan and filters that are
    // on. Switching off mostly writes nothing and waits for the save, and clearing filters is
    // confirmed only while the plan runs.
    void decidesWhatSwitchingWrites_data()
    {
        QTest::addColumn<bool>("on");
        QTest::addColumn<bool>("planRuns");
        QTest::addColumn<bool>("filters");
        QTest::addColumn<QString>("steps");
        QTest::newRow("on") << true << false << true << "clear alarm";
        QTest::newRow("on, without filters") << true << false << false << "clear alarm";
        QTest::newRow("off") << false << false << true << "";
        QTest::newRow("off, without filters") << false << false << false << "";
        QTest::newRow("planned, on") << true << true << true << "ask clear";
        QTest::newRow("planned, on, without filters") << true << true << false << "";
        QTest::newRow("planned, off") << false << true << true << "";
        QTest::newRow("planned, off, without filters") << false << true << false << "alarm";
    }
    void decidesWhatSwitchingWrites()
    {
        QFETCH(bool, on);
        QFETCH(bool, planRuns);
        QFETCH(bool, filters);
        // The decision is a function of three flags and needs neither page nor device, so the
        // whole table of eight cases can be checked.
        const MotionSwitch steps = motionSwitch(on, planRuns, filters);
        QStringList names;
        if (steps.asks)
            names << "ask";
        if (steps.clearsFilters)
            names << "clear";
        if (steps.writesAlarm)
            names << "alarm";
        QTEST(names.join(' '), "steps");
    }

    // "failing" names the call that the device refuses; the word user stands for a question
    // answered with Cancel. "human" says whether a filter is on in the device beforehand.
    void switchesAtOnce_data()
    {
        QTest::addColumn<bool>("wasOn"); // and whether the box shows it
        QTest::addColumn<bool>("planRuns");
        QTest::addColumn<bool>("human");
        QTest::addColumn<QString>("failing");
        QTest::addColumn<QString>("written");
        QTest::addColumn<QString>("notice");
        QTest::addColumn<bool>("boxAfter");
        const char* const both = "SetSmartMotionCfg SetAlarmCfg";
        const char* const saved = "K0646_SaveSuccess";
        const char* const failed = "K0645_SaveFailed";
        const char* const refused = "K8657_OperateFailed";
        QTest::newRow("on") << false << false << true << "" << both << saved << true;
        // The filters are cleared first. If that is refused, the alarm is not even tried, and the
        // box goes back to off.
        QTest::newRow("on, filters refused")
            << false << false << true << "SetSmartMotionCfg" << "SetSmartMotionCfg" << failed << false;
        QTest::newRow("on, alarm refused") << false << false << true << "SetAlarmCfg" << both << failed << false;
        // Filters that cannot be read end the switching at once without a word. The box stays on,
        // and nothing has been written yet.
        QTest::newRow("on, device without filters")
            << false << false << true << "GetSmartMotionCfg" << "" << "" << true;
        // Whether the plan runs decides what may be written, so without that answer nothing is,
        // and the box goes back.
        QTest::newRow("on, plan unknown") << false << true << true << "SmartPlan" << "" << refused << false;
        QTest::newRow("off") << true << false << true << "" << "" << "" << false;
        // The running plan already watches for motion, so only the filters are cleared and the
        // alarm record stays off.
        QTest::newRow("planned, on") << false << true << true << "" << "SetSmartMotionCfg" << saved << true;
        QTest::newRow("planned, on, cancelled") << false << true << true << "user" << "" << "" << false;
        QTest::newRow("planned, on, without filters") << false << true << false << "" << "" << "" << true;
    }
    void switchesAtOnce()
    {
        QFETCH(bool, wasOn);
        QFETCH(bool, planRuns);
        QFETCH(bool, human);
        QFETCH(QString, failing);
        const auto device = SimulatedDevice::recorder();
        setPlan(*device, true, planRuns);
        changeAlarms(*device, JTEmAlarmType::Motion, [&](CJTAlarmCfg& alarms) { alarms.records[0].enable = wasOn; });
        change<CAlarmBase>(*device, JTDeviceIoCode::GetSmartMotionCfg, 0,
                           [&](CAlarmBase& motion) { motion.filter.human = human; });
        const BoxAnswers boxes(failing == "user" ? QMessageBox::Cancel : QMessageBox::Yes);
        const OpenPage open(device, Motion);
        device->clearCalls();
        // Set after the page has opened with good readings. Only the click should meet the
        // failure.
        if (!failing.isEmpty())
            device->fail(failing.toLatin1().constData());
        auto* enable = open.find<QCheckBox>("cb_enable");
        QCOMPARE(enable->isChecked(), wasOn);
        enable->click();
        QTEST(writes(*device), "written");
        QTEST(lastNotice(), "notice");
        QTEST(enable->isChecked(), "boxAfter");
        // The question comes only while the plan runs, a filter is on and the plan could be read.
        QCOMPARE(boxes.texts.size(), planRuns && human && failing != "SmartPlan" ? 1 : 0);
        QFETCH(QString, notice);
        // In the rows that were saved, the alarm record is on only if no plan took its place; the
        // filters are gone either way.
        if (notice == "K0646_SaveSuccess") {
            QCOMPARE(storedAlarm(*device, JTEmAlarmType::Motion).enable, !planRuns);
            QVERIFY(!storedMotion(*device).filter.human);
        }
    }

    // A device that cannot be connected to over the newer interface is treated as having no plan,
    // and switching off works. If it connects but gives no answer about the plan, the switch must
    // not be changed.
    void showsTheRecordWhileThePlanIsUnknown_data()
    {
        QTest::addColumn<QString>("failing");
        QTest::addColumn<bool>("canSwitchOff");
        QTest::newRow("no connection") << "OpenSession" << true;
        QTest::newRow("no answer") << "SmartPlan" << false;
    }
    void showsTheRecordWhileThePlanIsUnknown()
    {
        QFETCH(QString, failing);
        const auto device = SimulatedDevice::recorder();
        setPlan(*device, true, false);
        // The count is high enough for the failure to last through opening, clicking and saving.
        device->fail(failing.toLatin1().constData(), -1, 100);
        const OpenPage open(device, Motion);
        auto* enable = open.find<QCheckBox>("cb_enable");
        QVERIFY(enable->isChecked());
        enable->click();
        open.save();
        // In both rows the save itself reports no error. Without an answer it leaves the switch
        // alone, and the box shows the stored state again.
        QVERIFY(!open.notesError());
        QFETCH(bool, canSwitchOff);
        QCOMPARE(storedAlarm(*device, JTEmAlarmType::Motion).enable, !canSwitchOff);
        QCOMPARE(enable->isChecked(), !canSwitchOff);
    }

    // What was switched on at once can be switched off with the next save.
    void savesTheSwitch()
    {
        const auto device = SimulatedDevice::recorder();
        setPlan(*device, true, false);
        const OpenPage open(device, Motion);
        open.find<QComboBox>("cb_channel")->setCurrentIndex(0);
        auto* enable = open.find<QCheckBox>("cb_enable");
        const auto isOn = [&] { return storedAlarm(*device, JTEmAlarmType::Motion).enable; };
        // Switches off, which waits for the save: the device still has the alarm on.
        enable->click();
        QVERIFY(isOn());
        open.save();
        QVERIFY(!isOn());
        // Switching on is written at once, unlike the click before.
        enable->click();
        QVERIFY(isOn());
        enable->click();
        // A save that changes the switch has to know the plan. This one failure refuses it and
        // keeps the edit, so saving once more completes it.
        device->fail(CgiItem::SmartPlan);
        open.save();
        QVERIFY(open.notesError());
        QVERIFY(isOn());
        open.save();
        QVERIFY(!open.notesError());
        QVERIFY(!isOn());

        // Now the plan runs. The box can be ticked, but neither the click nor the save may switch
        // on the alarm record.
        setPlan(*device, true, true);
        enable->click();
        open.save();
        QVERIFY(!isOn());
    }

    // A save writes the alarm before the filters. If the alarm is refused, both stay as they were;
    // if the filters are refused, the new sensitivity is already stored. The same result gives the
    // same message, whichever write it came from.
    void savesFilters_data()
    {
        QTest::addColumn<QString>("failing");
        QTest::addColumn<int>("result");
        QTest::addColumn<QString>("note");
        QTest::newRow("saved") << "" << 0 << "K0646_SaveSuccess";
        QTest::newRow("alarm refused") << "SetAlarmCfg" << -48 << "K8607_ExceedSmartFilterAbility";
        QTest::newRow("too many") << "SetSmartMotionCfg" << -48 << "K8607_ExceedSmartFilterAbility";
        QTest::newRow("refused") << "SetSmartMotionCfg" << -1 << "K0645_SaveFailed";
    }
    void savesFilters()
    {
        QFETCH(QString, failing);
        QFETCH(int, result);
        const auto device = SimulatedDevice::recorder();
        setPlan(*device, false, false);
        const OpenPage open(device, Motion);
        auto* sensitivity = open.find<QComboBox>("cb_sensitive");
        QCOMPARE(sensitivity->currentData().toInt(), 3);
        open.find<QCheckBox>("checkBoxPeds")->click();
        // Ticking the first filter raises the sensitivity from 3 to 4 by itself.
        QCOMPARE(sensitivity->currentData().toInt(), 4);
        device->clearCalls();
        if (result)
            device->fail(failing.toLatin1().constData(), result);
        open.save();
        QTEST(open.note(), "note");
        QCOMPARE(storedMotion(*device).filter.human, result == 0);
        // Only a refused alarm write leaves the old 3; in the other rows the 4 has arrived, even
        // where the filters failed.
        QCOMPARE(storedAlarm(*device, JTEmAlarmType::Motion).general.sensitivity, failing == "SetAlarmCfg" ? 3 : 4);
        // The save works from what was read when the page opened and does not fetch the alarm
        // again.
        QVERIFY(device->calls(JTDeviceIoCode::GetAlarmCfg).empty());

        // Back to what was shown at first.
        open.find<QCheckBox>("checkBoxPeds")->click();
        // The third entry is sensitivity 3. These values equal the first reading but not what has
        // been stored since, so a page that compared with its first reading would skip the write.
        sensitivity->setCurrentIndex(2);
        open.save();
        QVERIFY(!open.notesError());
        QVERIFY(!storedMotion(*device).filter.human);
        QCOMPARE(storedAlarm(*device, JTEmAlarmType::Motion).general.sensitivity, 3);
    }

    // The device's filter names people, and face detection runs, which excludes that.
    void onlyAFilterThatIsSwitchedOnConflicts_data()
    {
        // Whether the alarm was on before and whether it is on when saving. Only the step from off
        // to on makes the stored filter a new conflict.
        QTest::addColumn<bool>("wasOn");
        QTest::addColumn<bool>("isOn");
        QTest::newRow("stays off") << false << false;
        QTest::newRow("switched off") << true << false;
        QTest::newRow("switched on") << false << true;
        QTest::newRow("stays on") << true << true;
    }
    void onlyAFilterThatIsSwitchedOnConflicts()
    {
        QFETCH(bool, wasOn);
        QFETCH(bool, isOn);
        const BoxAnswers boxes;
        const auto device = SimulatedDevice::recorder();
        setPlan(*device, false, false);
        auto reject = device->stored<SmartReject>(CgiItem::SmartReject, 0);
        // Makes people a conflict: the class of faces excludes them, and face detection is
        // reported as running.
        reject.rejectClasses |= SmartReject::FaceClass;
        reject.activeFunctions = SmartReject::Face;
        device->put(CgiItem::SmartReject, 0, reject);
        CAlarmBase motion = storedMotion(*device);
        motion.filter.human = true;
        device->put(JTDeviceIoCode::GetSmartMotionCfg, motion);
        changeAlarms(*device, JTEmAlarmType::Motion, [=](CJTAlarmCfg& alarms) { alarms.records[0].enable = wasOn; });

        const OpenPage open(device, Motion);
        if (isOn != wasOn)
            open.find<QCheckBox>("cb_enable")->click();
        if (isOn && !wasOn)
            open.find<QCheckBox>("checkBoxPeds")->click(); // which switching on has cleared
        // An edit that has nothing to do with the conflict, the sixth entry for sensitivity 6. It
        // shows whether the save as a whole went through.
        open.find<QComboBox>("cb_sensitive")->setCurrentIndex(5);
        open.save();
        const bool isNew = isOn && !wasOn;
        QCOMPARE(boxes.texts, isNew ? QStringList("K8556_CheckPedsVehi") : QStringList());
        QCOMPARE(storedAlarm(*device, JTEmAlarmType::Motion).enable, isOn);
        // In the row with the conflict the save is refused and the 3 remains. The alarm is on
        // there all the same, because the click had already written it.
        QCOMPARE(storedAlarm(*device, JTEmAlarmType::Motion).general.sensitivity, isNew ? 3 : 6);
    }

    // Two ways to keep the user from the sensitivity: the record does not offer it, or the alarm
    // may not be edited. Each row uses one of them.
    void filtersLeaveAFixedSensitivityAlone_data()
    {
        QTest::addColumn<bool>("offered");
        QTest::newRow("fixed") << true;
        QTest::newRow("not offered") << false;
    }
    void filtersLeaveAFixedSensitivityAlone()
    {
        QFETCH(bool, offered);
        const auto device = SimulatedDevice::recorder();
        setPlan(*device, false, false);
        changeAlarms(*device, JTEmAlarmType::Motion, [&](CJTAlarmCfg& alarms) {
            alarms.records[0].sensitivityOffered = offered;
            alarms.records[0].enableEditable = !offered;
        });
        const OpenPage open(device, Motion);
        // On an editable record this tick would raise the sensitivity to 4. Here the filter must
        // be saved and the 3 must stay.
        open.find<QCheckBox>("checkBoxPeds")->click();
        open.save();
        QVERIFY(storedMotion(*device).filter.human);
        QCOMPARE(storedAlarm(*device, JTEmAlarmType::Motion).general.sensitivity, 3);
    }

    // The chosen file is flagged as gone. The page selects the next one that exists, and the save
    // stores its number, 1, although the user changed nothing.
    void replacesASoundThatIsGone()
    {
        const auto device = SimulatedDevice::camera();
        changeAlarms(*device, JTEmAlarmType::Motion, [](CJTAlarmCfg& alarms) {
            alarms.records[0].audioFiles = {{"gone.wav", false}, {"siren.wav", true}};
            alarms.records[0].audioFileId = 0;
        });
        const OpenPage open(device, Motion);
        QCOMPARE(open.find<QComboBox>("cb_audioFile")->currentText(), QString("siren.wav"));
        open.save();
        QCOMPARE(storedAlarm(*device, JTEmAlarmType::Motion).audioFileId, 1);
    }

    void writesNoFiltersThatWereNotRead()
    {
        const auto device = SimulatedDevice::recorder();
        setPlan(*device, false, false);
        // The reading of the filters keeps failing. Writing them would replace unknown values with
        // empty ones, so the save is limited to the alarm and still succeeds.
        device->fail(JTDeviceIoCode::GetSmartMotionCfg, -1, 100);
        const OpenPage open(device, Motion);
        QVERIFY(!open.find<QWidget>("checkBoxPeds")->isEnabled());
        open.save();
        QCOMPARE(writes(*device), QString("SetAlarmCfg"));
        QVERIFY(!open.notesError());
    }

    // Which filters are offered depends on the kind of device and on the plan. Saving with none
    // ticked is refused in one row only: a recorder without a plan whose record requires a filter.
    void offersFilters_data()
    {
        QTest::addColumn<bool>("camera");
        QTest::addColumn<bool>("planned");
        QTest::addColumn<bool>("required"); // by the record
        QTest::addColumn<QString>("shown");
        QTest::addColumn<bool>("refused"); // with none of them on
        QTest::newRow("recorder") << false << false << false << "Peds Vehc" << false;
        QTest::newRow("recorder, required") << false << false << true << "Peds Vehc" << true;
        QTest::newRow("recorder, planned") << false << true << true << "" << false;
        QTest::newRow("camera") << true << false << true << "Peds Vehc Motion" << false;
        QTest::newRow("camera, planned") << true << true << false << "Motion" << false;
    }
    void offersFilters()
    {
        QFETCH(bool, camera);
        QFETCH(bool, planned);
        QFETCH(bool, required);
        const auto device = camera ? SimulatedDevice::camera() : SimulatedDevice::recorder();
        setPlan(*device, planned, false);
        change<CJTDeviceInfo>(*device, JTDeviceIoCode::GetDeviceInfo, 0, [](CJTDeviceInfo& info) { info.uvr = false; });
        // The right side runs first: a record that requires a filter also has people switched on,
        // so the page opens in a valid state and the test can then untick it.
        change<CAlarmBase>(*device, JTDeviceIoCode::GetSmartMotionCfg, 0,
                           [&](CAlarmBase& motion) { motion.filter.required = motion.filter.human = required; });
        const OpenPage open(device, Motion);
        QStringList shown;
        for (const QString name : {"Peds", "Vehc", "Motion"}) {
            if (!open.find<QWidget>(("checkBox" + name).toLatin1().constData())->isHidden())
                shown << name;
        }
        QTEST(shown.join(' '), "shown");
        if (open.find<QCheckBox>("checkBoxPeds")->isChecked())
            open.find<QCheckBox>("checkBoxPeds")->click();
        open.save();
        QTEST(open.notesError(), "refused");
        // A refused save must not write anything, and an accepted one must write something.
        QCOMPARE(writes(*device).isEmpty(), open.notesError());
        if (open.notesError())
            QCOMPARE(open.note(), QString("K8627_PedsVehiAtLeastOnce"));
    }

    void aFilterThatLacksKeepsNobodyFromOtherEdits()
    {
        const auto device = SimulatedDevice::recorder();
        setPlan(*device, false, false);
        change<CJTDeviceInfo>(*device, JTDeviceIoCode::GetDeviceInfo, 0, [](CJTDeviceInfo& info) { info.uvr = false; });
        // Required, but none is on in the stored record. The lack comes from the device and not
        // from the user, so an edit of the sensitivity must pass.
        change<CAlarmBase>(*device, JTDeviceIoCode::GetSmartMotionCfg, 0,
                           [](CAlarmBase& motion) { motion.filter.required = true; });
        const OpenPage open(device, Motion);
        open.find<QComboBox>("cb_sensitive")->setCurrentIndex(5);
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QCOMPARE(storedAlarm(*device, JTEmAlarmType::Motion).general.sensitivity, 6);
    }

    void smartFillFollowsTheFilters()
    {
        const auto device = SimulatedDevice::recorder();
        setPlan(*device, false, false);
        const OpenPage open(device, Motion);
        const auto* fill = open.find<QCheckBox>("cb_SmartFill");
        // No filter is on at first. The action can be used only while at least one is, and it
        // follows each click without a save.
        QVERIFY(!fill->isEnabled());
        open.find<QCheckBox>("checkBoxVehc")->click();
        QVERIFY(fill->isEnabled());
        open.find<QCheckBox>("checkBoxVehc")->click();
        QVERIFY(!fill->isEnabled());
    }

    // The video loss page serves as host and creates the motion page for channel 4. In this form
    // the page hides its own channel list and switch, since the host decides on both.
    void worksInsideAnotherPage()
    {
        const auto device = SimulatedDevice::recorder();
        const OpenPage host(device, VideoLoss);
        auto& page = *qobject_cast<SettingsPage*>(host.page->hostPage(HostedMotionPage, 4));
        page.showChannel(4);
        // Needed for the checks with isVisible, which fail for any page that is not on the screen.
        page.show();
        for (const char* name : {"cb_channel", "cb_enable"})
            QVERIFY(page.findChild<QWidget*>(name)->isHidden());
        auto* people = page.findChild<QCheckBox*>("checkBoxPeds");
        auto* vehicles = page.findChild<QCheckBox*>("checkBoxVehc");
        QVERIFY(people->isVisible() && people->isEnabled());
        // Turns people on, then vehicles, then people off again. That is allowed because vehicles
        // remain.
        people->click();
        vehicles->click();
        people->click();
        QVERIFY(!people->isChecked());
        auto* sensitivity = page.findChild<QComboBox*>("cb_sensitive");
        sensitivity->setCurrentIndex(0);
        // Tries to remove the last filter. The tick comes back with a notice, and putting it back
        // must not raise the sensitivity that was just set to the first entry.
        vehicles->click();
        QVERIFY(vehicles->isChecked());
        QCOMPARE(sensitivity->currentIndex(), 0);
        QCOMPARE(lastNotice(), QString("K8627_PedsVehiAtLeastOnce"));
        page.saveButton()->click();
        // Saved for the channel of the host, with channel 0 left as it was.
        QVERIFY(storedMotion(*device, 4).filter.vehicle);
        QVERIFY(!storedMotion(*device, 0).filter.vehicle);
    }

    void fillsTheGrid_data()
    {
        QTest::addColumn<bool>("editable");
        QTest::newRow("editable") << true;
        QTest::newRow("fixed") << false;
    }
    void fillsTheGrid()
    {
        QFETCH(bool, editable);
        const auto device = SimulatedDevice::recorder();
        changeAlarms(*device, JTEmAlarmType::Motion,
                     [&](CJTAlarmCfg& alarms) { alarms.records[0].regionEditable = editable; });
        const OpenPage open(device, Motion);
        const auto cell = [&](int row, int column) {
            return int(storedAlarm(*device, JTEmAlarmType::Motion).region.cells.values[row][column]);
        };
        open.find<QPushButton>("btn_all")->click();
        open.save();
        // The stored region has cell (0, 0) empty and cell (8, 8) set. Filling is therefore
        // visible in the one and clearing in the other, and a fixed region shows its old values in
        // both.
        QCOMPARE(cell(0, 0), editable ? 1 : 0);
        open.find<QPushButton>("btn_clear")->click();
        open.save();
        QCOMPARE(cell(8, 8), editable ? 0 : 1);
    }

    void noticesGoByThemselves()
    {
        QWidget window;
        // Large enough for two notices to stand clear of each other inside the window.
        window.resize(600, 400);
        window.show();
        auto& notifier = DARED::NotifierManager::instance();
        // Short, so that the wait at the end is brief. The manager is shared by the tests, hence
        // the longer time set again afterwards.
        notifier.setDisplayTime(300);
        // Earlier tests may have left notices on display, so the new ones are counted on top of
        // them.
        const std::size_t before = notifier.shown().size();
        notifier.notify("Title", "<b>text</b>", DARED::NotifyType::Warning);
        notifier.notify("Title", "second", DARED::NotifyType::Information);
        QCOMPARE(notifier.shown().size(), before + 2);
        const auto notices = window.findChildren<QFrame*>("notification");
        QCOMPARE(notices.size(), 2);
        QVERIFY(!notices[0]->geometry().intersects(notices[1]->geometry()));
        QVERIFY(window.rect().contains(notices[0]->geometry()) && window.rect().contains(notices[1]->geometry()));
        // A click dismisses a notice before its time; the other one must be unaffected.
        QTest::mouseClick(notices[0], Qt::LeftButton);
        QCOMPARE(notifier.shown().back().text, QString("second"));
        // Polls until the time on display has run out, instead of waiting for a fixed period.
        QTRY_VERIFY(notifier.shown().empty());
        notifier.setDisplayTime(3000);
    }

    // Else the next save would overwrite the settings of the kind that the device named.
    void savesTheKindThatThePageIsAbout()
    {
        const OpenPage open(SimulatedDevice::recorder(), 164);
        const auto kind = JTEmAlarmType::AlarmOutput;
        auto answer = open.device->stored<CJTAlarmCfg>(JTDeviceIoCode::GetAlarmCfg, int(kind));
        answer.kind = JTEmAlarmType::Motion;
        // The device now answers with settings that name motion as their kind, whatever was asked
        // for. The answer is captured by value, so the handler has its own copy.
        open.device->handle(JTDeviceIoCode::GetAlarmCfg, [answer](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            return out->take(answer, *out) ? DeviceResult::Ok : DeviceResult::WrongObject;
        });
        // Needed because the page had read the proper answer when it opened.
        open.page->refreshData();
        open.save();
        const std::vector<DeviceCall> writes = open.device->calls(JTDeviceIoCode::SetAlarmCfg);
        QCOMPARE(writes.size(), std::size_t(1));
        // The record that is sent must carry the kind of this page, not the one that came with the
        // answer.
        QVERIFY(writes[0].sent<CJTAlarmCfg>().kind == kind);
    }
};

// Provides main for this test program; the moc code is included after the class that it belongs
// to.
QTEST_MAIN(TestAlarm)
#include "test_alarm.moc"
