/*
 * Tests how channels are given a type, a protocol, a mode and a place in the smart sets. The rules
 * are first checked on ChannelTypes and SmartSets alone, with short strings and bit masks for the
 * state. Then whole pages run against a simulated recorder: a test edits the tables or buttons,
 * saves, and compares stored settings, questions asked and signals for a reboot. The prepared
 * answers are in force before the first save that asks, and failures are set up just before the
 * action they should hit.
 */
#include "pages/channel/channeltypes.h"
#include "pages/channel/smartsets.h"
#include "platform/kit/buttons.h"
#include "platform/kit/tables.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QLabel>
#include <QTabWidget>

namespace {

constexpr int modePage = 111;
constexpr int typesPage = 145;

constexpr int large = 0; // choices
constexpr int small = 1;
constexpr int network = 2;

// Puts the analog channels first, all on the large resolution, and the digital ones behind them,
// all on network. types(6, 3) therefore reads as "000000222" in choices().
CJTChnModeCfgEx types(int analog, int digital)
{
    CJTChnModeCfgEx cfg;
    cfg.analogResolutions.resize(2);
    cfg.analogResolutions[large].type = 10;
    cfg.analogResolutions[small].type = 10; // of the same name
    // Only the group tells this entry from the first, so a lookup by type alone would take one for
    // the other.
    cfg.analogResolutions[small].group = 1;
    cfg.digitResolutions.resize(1);
    cfg.digitResolutions[0].type = CJTChannelMode::Network;
    cfg.analogChannelCount = analog;
    cfg.resolutionGroupSize = 4;
    cfg.modes.resize(std::size_t(analog + digital));
    for (int channel = 0; channel < analog + digital; ++channel)
        cfg.modes[std::size_t(channel)].resolution =
            channel < analog ? cfg.analogResolutions[large] : cfg.digitResolutions[0];
    return cfg;
}

// One digit for each channel, "-" without choice.
QString choices(const ChannelTypes& types)
{
    QString text;
    for (int channel = 0; channel < types.channelCount(); ++channel)
        text += types.choice(channel) < 0 ? "-" : QString::number(types.choice(channel));
    return text;
}

// In the masks below, bits 0 to 7 are the analog channels and bits 8 and 9 the digital ones.
CJTDeviceInfo recorderInfo()
{
    CJTDeviceInfo info;
    info.analogChannelCount = 8;
    info.digitalChannelCount = 2;
    return info;
}

template <class Record>
Record stored(const OpenPage& open, quint32 code)
{
    return open.device->stored<Record>(code);
}

}

class TestChannelTypes : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void neighboursChangeTogether_data()
    {
        QTest::addColumn<bool>("groupsOfFour");
        QTest::addColumn<int>("channel");
        QTest::addColumn<int>("choice");
        QTest::addColumn<QString>("expected");
        // Channels 0 to 3 form a block, so a tick at channel 2 changes all four.
        QTest::newRow("resolution") << true << 2 << small << "111100222";
        // Only channels 4 and 5 of the second block are analog. An incomplete block does not move
        // together, so channel 5 changes alone.
        QTest::newRow("last block is incomplete") << true << 5 << small << "000001222";
        QTest::newRow("network by four") << true << 0 << network << "222200222";
        // Without groups of four, network is chosen for one channel and its neighbours keep their
        // resolution.
        QTest::newRow("network alone") << false << 1 << network << "020000222";
    }
    void neighboursChangeTogether()
    {
        QFETCH(bool, groupsOfFour);
        QFETCH(int, channel);
        QFETCH(int, choice);
        QFETCH(QString, expected);
        ChannelTypes edited(types(6, 3), {9, groupsOfFour, false});
        edited.tick(channel, choice, true);
        QCOMPARE(choices(edited), expected);
        // A channel must have exactly one choice, so taking the tick away changes nothing.
        edited.tick(channel, choice, false); // one remains
        QCOMPARE(choices(edited), expected);
    }

    // Without groups of four, the last choice is each channel's own, whatever the device says of groups.
    void lastChoiceMayBeExempt_data()
    {
        QTest::addColumn<bool>("groupsOfFour");
        QTest::addColumn<bool>("hasNetwork");
        QTest::addColumn<QString>("expected");
        QTest::newRow("network") << false << true << "0200";
        // With groups of four the network choice follows the group size the device gives for it,
        // here 2, so channels 0 and 1 change.
        QTest::newRow("network by two") << true << true << "2200";
        // Without a network entry the last choice is the small resolution, and it is now the one
        // free of grouping, although the device reports groups of four.
        QTest::newRow("resolution") << false << false << "0100";
        QTest::newRow("resolution by four") << true << false << "1111";
    }
    void lastChoiceMayBeExempt()
    {
        QFETCH(bool, groupsOfFour);
        QFETCH(bool, hasNetwork);
        CJTChnModeCfgEx cfg = types(4, 0);
        cfg.ipGroupSize = 2;
        if (!hasNetwork)
            cfg.digitResolutions.clear();
        ChannelTypes edited(cfg, {4, groupsOfFour, false});
        // The last choice is 2 with the network entry and 1 without it.
        edited.tick(1, edited.choiceCount() - 1, true);
        QTEST(choices(edited), "expected");
    }

    // A locked channel may change its resolution but not move between analog and network. Channels
    // 0 and 1 are locked, the first analog and the second on network.
    void lockedChannelsStayWhatTheyAre()
    {
        CJTChnModeCfgEx cfg = types(4, 0);
        cfg.lockedChannelMask = 0b0011;
        cfg.modes[1].resolution = cfg.digitResolutions[0];
        ChannelTypes edited(cfg, {4, true, false});
        edited.tickAll(network);
        // Network for all reaches only the free channels 2 and 3; channel 0 stays analog.
        QCOMPARE(choices(edited), QString("0222"));
        edited.tick(3, small, true);
        // The block of channel 3 takes the small resolution, including the locked channel 0, while
        // channel 1 remains on network.
        QCOMPARE(choices(edited), QString("1211"));
        // With a single resolution left, the locked channel 0 has nothing to change to.
        cfg.analogResolutions.pop_back();
        QVERIFY(!ChannelTypes(cfg, {4, true, false}).isChangeable(0, large));
    }

    void networkChannelsSwitchTogether()
    {
        // The last flag tells whether network channels can be switched off at all. Without it,
        // taking the tick away has no effect.
        ChannelTypes fixed(types(1, 3), {4, true, false});
        fixed.tick(2, network, false);
        QCOMPARE(choices(fixed), QString("0222"));

        CJTChnModeCfgEx cfg = types(1, 3);
        ChannelTypes edited(cfg, {4, true, true});
        edited.tick(2, network, false);
        // Taking the tick from channel 2 switches off all three network channels at once, and they
        // are left without a choice.
        QCOMPARE(choices(edited), QString("0---"));
        QVERIFY(edited.isChanged() && !edited.enablesNetwork());
        edited.store(cfg);
        QCOMPARE(cfg.modes[3].resolution.type, int(CJTChannelMode::Off));
        // Starts again from the stored state, in which the network channels are off, so that
        // switching them on counts as enabling them.
        ChannelTypes again(cfg, {4, true, true});
        again.tick(1, network, true);
        QVERIFY(again.enablesNetwork());
    }

    // Follows the limits through two sets. The first has one limit for the analog channels, and
    // the digital ones are chosen on their own and cannot be changed. The second counts two
    // classes of channels separately.
    void setsHaveLimits()
    {
        SmartSets sets(recorderInfo());
        CJTSmartChannel set;
        set.maxAnalog = 2;
        set.channels = 0b1;
        sets.take(SmartSets::Smart, &set);
        QCOMPARE(sets.chosen(SmartSets::Smart), ChannelMask(0b1100000001));
        sets.chooseAll(SmartSets::Smart, true);
        // The limit of 2 is filled from the lowest channel up: channel 0 was chosen already and
        // channel 1 joins it.
        QCOMPARE(sets.chosen(SmartSets::Smart), ChannelMask(0b1100000011));
        QVERIFY(sets.isFull(SmartSets::Smart));
        // Once the set is full, only chosen channels can still be changed, as another one would
        // exceed the limit.
        QCOMPARE(sets.changeable(SmartSets::Smart), ChannelMask(0b11));
        // The mask replaces the former choice. One channel of two is then chosen, so all eight can
        // be changed again.
        sets.choose(SmartSets::Smart, 0b10);
        QCOMPARE(sets.changeable(SmartSets::Smart), ChannelMask(0b11111111));

        set.classMask = 0b11110000;
        set.bodyUnmaskedLimit = 2;
        set.bodyMaskedLimit = 1;
        set.channels = 0b100;
        sets.take(SmartSets::Body, &set);
        sets.chooseAll(SmartSets::Body, true);
        // Channels 4 to 7 are in the class mask and may have one, channels 0 to 3 may have two.
        // Channel 2 was chosen before, so 0 and 4 are added. The limit of 2 from above does not
        // count here.
        QCOMPARE(sets.chosen(SmartSets::Body), ChannelMask(0b10101));
        sets.chooseAll(SmartSets::Body, false);
        QCOMPARE(sets.chosen(SmartSets::Body), ChannelMask(0));
    }

    // Each bit of the flags names one pair that cannot be used together: bit 0 smart and face, bit
    // 1 body and smart, bit 2 face and body.
    void someSetsExcludeEachOther_data()
    {
        QTest::addColumn<int>("flag");
        QTest::addColumn<int>("chosen");
        QTest::addColumn<int>("emptied");
        QTest::newRow("smart, face") << 0 << int(SmartSets::Smart) << int(SmartSets::Face);
        QTest::newRow("body, smart") << 1 << int(SmartSets::Body) << int(SmartSets::Smart);
        QTest::newRow("face, body") << 2 << int(SmartSets::Face) << int(SmartSets::Body);
    }
    void someSetsExcludeEachOther()
    {
        QFETCH(int, flag);
        QFETCH(int, chosen);
        QFETCH(int, emptied);
        SmartSets sets(recorderInfo());
        CJTSmartChannel set;
        set.maxAnalog = 3;
        set.channels = 0b11;
        setBit(set.exclusionFlags, flag, true);
        for (const SmartSets::Kind kind : SmartSets::all)
            sets.take(kind, &set);
        // All sets start with channels 0 and 1. Choosing in one empties its partner, and the third
        // keeps both.
        sets.choose(SmartSets::Kind(chosen), 0b1);
        for (const SmartSets::Kind kind : SmartSets::all) {
            const ChannelMask expected = kind == chosen ? 0b1 : kind == emptied ? 0 : 0b11;
            // Digital channels are masked out, since a set may hold them regardless of what is
            // chosen.
            QCOMPARE(sets.chosen(kind) & 0xff, expected);
        }
    }

    // A new protocol is saved without a question, whereas a new resolution asks first and then
    // signals a reboot. Both live in the same configuration, so the page has to tell which part
    // was changed.
    void protocolsNeedNoRestart()
    {
        BoxAnswers boxes(QMessageBox::No);
        const OpenPage open(SimulatedDevice::recorder(), typesPage);
        QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        auto* protocols = open.find<QTableWidget>("tableWidget_Protocol");
        // Column 1 stands for setting 0, so column 3 is stored as 2. The tick moves there from
        // column 1.
        protocols->item(2, 3)->setCheckState(Qt::Checked);
        QCOMPARE(protocols->item(2, 1)->checkState(), Qt::Unchecked);
        // The only tick of a row cannot be taken away; it comes back at once.
        protocols->item(3, 1)->setCheckState(Qt::Unchecked);
        QCOMPARE(protocols->item(3, 1)->checkState(), Qt::Checked);
        open.save();
        QCOMPARE(boxes.texts, QStringList());
        const auto cfg = stored<CJTChnModeCfgEx>(open, JTDeviceIoCode::GetChnModeCfgEx);
        QCOMPARE(cfg.modes[2].settingIndex, 2);
        QCOMPARE(cfg.modes[3].settingIndex, 0);

        open.find<QTabWidget>("tabWidget")->setCurrentIndex(1);
        auto* table = open.find<QTableWidget>("tableWidget_Channel");
        table->item(0, 3)->setCheckState(Qt::Checked);
        open.save();
        QCOMPARE(boxes.texts, QStringList("K6794_DeviceRebootTip"));
        boxes.answer = QMessageBox::Yes;
        // Answered with Yes, but the write fails. No reboot may be signalled, and the edit has to
        // stay so that the next save can try again.
        open.device->fail(JTDeviceIoCode::SetChnModeCfgEx);
        open.save();
        QVERIFY(open.notesError());
        QCOMPARE(reboots.size(), 0);
        open.save(); // asks again
        QCOMPARE(boxes.texts.size(), 3);
        QCOMPARE(reboots.size(), 1);
        // One row of this table covers a group of channels, so the tick in row 0 has also changed
        // channel 1.
        QVERIFY(stored<CJTChnModeCfgEx>(open, JTDeviceIoCode::GetChnModeCfgEx).modes[1].resolution
                == cfg.analogResolutions[1]);
        // Going back is a change against what was saved last, not against what the page first
        // read, and so asks and restarts once more.
        table->item(0, 2)->setCheckState(Qt::Checked); // back again
        open.save();
        QCOMPARE(boxes.texts.size(), 4);
        QCOMPARE(reboots.size(), 2);
    }

    // Saving writes only the tab in front. The device mode clicked on another tab is neither lost
    // nor asked about.
    void tabsKeepTheirEdits()
    {
        const OpenPage open(SimulatedDevice::recorder(), typesPage);
        auto* playbackFirst = open.find<QCheckBox>("chkPlaybackFirst");
        playbackFirst->click();
        open.find<QTableWidget>("tableWidget_Protocol")->item(2, 3)->setCheckState(Qt::Checked);
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QVERIFY(playbackFirst->isChecked());
    }

    // After the time-out there is nothing to save and the attempt reports failure. A refresh must
    // read the configuration again and make the table usable.
    void refreshingMakesUpForATimeOut()
    {
        const auto device = SimulatedDevice::recorder();
        device->fail(JTDeviceIoCode::GetChnModeCfgEx, DeviceResult::TimedOut);
        const OpenPage open(device, typesPage);
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed"));
        open.find<QPushButton>("pushButton_Refresh")->click();
        open.find<QTableWidget>("tableWidget_Protocol")->item(2, 3)->setCheckState(Qt::Checked);
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QCOMPARE(stored<CJTChnModeCfgEx>(open, JTDeviceIoCode::GetChnModeCfgEx).modes[2].settingIndex, 2);
    }

    void headersOfEmptyTablesDoNothing()
    {
        const auto device = SimulatedDevice::recorder();
        const OpenPage open(device, typesPage);
        // Set after the page has opened, so the refresh meets tables that were filled before and
        // has to empty them.
        device->fail(JTDeviceIoCode::GetChnModeCfgEx);
        open.find<QPushButton>("pushButton_Refresh")->click();
        for (const char* name : {"tableWidget_Channel", "tableWidget_Protocol"}) {
            auto* table = open.find<CheckBoxHeaderTableWidget>(name);
            QCOMPARE(table->rowCount(), 0);
            // A click on a header normally acts on a whole column. With no rows it must neither
            // add any nor fail.
            Q_EMIT table->horizontalHeader()->sectionClicked(2);
            QCOMPARE(table->rowCount(), 0);
        }
    }

    // Saving the unchanged mode asks nothing. A failed write signals no reboot, and the repeated
    // save asks again and succeeds, which makes two questions and one signal.
    void deviceModeRestarts()
    {
        BoxAnswers boxes(QMessageBox::Yes);
        const OpenPage open(SimulatedDevice::recorder(), typesPage);
        QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        open.find<QTabWidget>("tabWidget")->setCurrentIndex(0);
        open.save(); // nothing to do
        QCOMPARE(boxes.texts.size(), 0);
        open.find<QCheckBox>("chkPlaybackFirst")->click();
        open.device->fail(JTDeviceIoCode::SetDeviceModeCfg);
        open.save();
        QCOMPARE(reboots.size(), 0);
        open.save();
        QCOMPARE(boxes.texts.size(), 2);
        QCOMPARE(reboots.size(), 1);
        QCOMPARE(stored<CJTDeviceModeCfg>(open, JTDeviceIoCode::GetDeviceModeCfg).deviceMode,
                 int(CJTDeviceModeCfg::PlaybackFirst));
    }

    // The device takes the new mode but its answer is lost. The page cannot rely on the mode it
    // read first, so choosing that one again must still be written.
    void deviceModeGoesBackAfterALostAnswer()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), typesPage);
        const auto before = open.device->contents();
        open.find<QTabWidget>("tabWidget")->setCurrentIndex(0);
        open.find<QCheckBox>("chkPlaybackFirst")->click();
        // Stores what was sent and then reports a time-out, as if only the answer had been lost.
        open.device->handle(JTDeviceIoCode::SetDeviceModeCfg, [&](const DeviceCall& call, IJTConfig*, IJTConfig*) {
            open.device->put(JTDeviceIoCode::GetDeviceModeCfg, call.sent<CJTDeviceModeCfg>());
            return int(DeviceResult::TimedOut);
        });
        open.save();
        QVERIFY(open.notesError());
        open.device->clearScripts();
        open.find<QCheckBox>("chkRecordFirst")->click();
        open.save();
        QVERIFY(!open.notesError());
        // The whole contents are compared, so nothing else may have changed on the way either.
        QCOMPARE(changes(before, open.device->contents()), QString());
    }

    // The first set cannot be read, so its panel is hidden and it must not be written by any save.
    // The face set fails once and is written by the second save, and only that one signals a
    // reboot.
    void onlySetsThatWereReadAreWritten()
    {
        const BoxAnswers boxes(QMessageBox::Yes);
        const auto device = SimulatedDevice::recorder();
        device->fail(JTDeviceIoCode::GetSmartChannel);
        const OpenPage open(device, typesPage);
        QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        open.find<QTabWidget>("tabWidget")->setCurrentIndex(3);
        QVERIFY(open.find<QWidget>("widget_channels")->isHidden());
        open.find<channelsPanel>("widget_channels_Face")->clickBtn(4);
        device->fail(JTDeviceIoCode::SetFaceSmartChannel);
        open.save();
        QVERIFY(open.notesError()); // though the last write went well
        QCOMPARE(reboots.size(), 0);
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QCOMPARE(reboots.size(), 1);
        // Both questions come up again with the second save, since the first one did not succeed.
        QCOMPARE(boxes.texts, QStringList({"K8610_EnableFaceChnTip", "K6113_NeedRestartDevice",
                                           "K8610_EnableFaceChnTip", "K6113_NeedRestartDevice"}));
        QVERIFY(device->calls(JTDeviceIoCode::SetSmartChannel).empty());
        QVERIFY(stored<CJTSmartChannel>(open, JTDeviceIoCode::GetFaceSmartChannel).IsSmartChannel(4));
        // The human body set excludes it.
        QCOMPARE(stored<CJTSmartChannel>(open, JTDeviceIoCode::GetBodySmartChannel).channels, quint64(0));
    }

    void aTimeOutEndsTheReadingOfSets()
    {
        const auto device = SimulatedDevice::recorder();
        const OpenPage open(device, typesPage);
        open.find<QTabWidget>("tabWidget")->setCurrentIndex(3);
        // An empty code matches every call, and the count keeps all of them failing for the rest
        // of the test.
        device->fail({}, DeviceResult::TimedOut, INT_MAX);
        device->clearCalls();
        open.find<QPushButton>("pushButton_Refresh")->click();
        // Each further set would mean another wait for the time-out, so reading ends after the
        // first.
        QCOMPARE(device->calls().size(), std::size_t(1));
        QVERIFY(open.find<QTabWidget>("tabWidget")->isTabVisible(3)); // to refresh it again
    }

    // Selecting a row only previews its counts, while the tick decides which mode is saved. The
    // modes have their own numbers: row 1 is mode 5 and row 2 is mode 8.
    void oneChannelModeIsChosen()
    {
        BoxAnswers boxes(QMessageBox::No);
        const OpenPage open(SimulatedDevice::recorder(), modePage);
        QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        auto* table = open.find<QTableWidget>("tableWidgetLocal");
        auto* preview = open.find<QLabel>("labelpreviewCount");
        auto* playback = open.find<QLabel>("labelplaybackCount");
        QCOMPARE(table->columnCount(), 7);
        QCOMPARE(table->item(1, 0)->checkState(), Qt::Checked);
        QCOMPARE(table->item(1, 5)->text(), QString("4")); // of the network, though its name comes twice
        QCOMPARE(preview->text(), QString("16"));
        QCOMPARE(playback->text(), QString("12"));
        // Makes row 3 current without ticking it. The playback count follows, but the save keeps
        // mode 5 and signals no reboot.
        table->setCurrentCell(3, 0);
        QCOMPARE(playback->text(), QString("4"));
        open.save();
        QCOMPARE(stored<CJTChnModeCfg>(open, JTDeviceIoCode::GetChnModeCfg).currentMode, 5);
        QCOMPARE(reboots.size(), 0);

        table->item(2, 0)->setCheckState(Qt::Checked);
        QCOMPARE(table->item(1, 0)->checkState(), Qt::Unchecked);
        // Ticks behave like radio buttons: a new one clears the old, and the only one left cannot
        // be removed.
        table->item(2, 0)->setCheckState(Qt::Unchecked);
        QCOMPARE(table->item(2, 0)->checkState(), Qt::Checked);
        boxes.answer = QMessageBox::Yes;
        open.save();
        QCOMPARE(stored<CJTChnModeCfg>(open, JTDeviceIoCode::GetChnModeCfg).currentMode, 8);
        QCOMPARE(reboots.size(), 1);
    }
};

QTEST_MAIN(TestChannelTypes)
#include "test_channeltypes.moc"
