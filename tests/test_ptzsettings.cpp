// The serial line, park action, captions and stored data of cameras that move.

#include "dialogs/copychannels.h"
#include "platform/config/ptz.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>

using namespace JTDeviceIoCode;

namespace {

// These numbers go to OpenPage as the page to open, so they have to agree with the numbering that
// the program uses for its settings pages.
constexpr int Serial = 26;
constexpr int ParkAction = 27;
constexpr int Clear = 28;
constexpr int Captions = 29;

using Device = std::shared_ptr<SimulatedDevice>;

// Starts from the record that the simulated recorder already holds, so a test names just the
// fields it cares about and the rest keep their usual values. The record has to be put back,
// because the change is made to a local copy.
template <class Record, class Change>
Device recorderWith(quint32 code, Change change)
{
    const Device device = SimulatedDevice::recorder();
    auto record = device->stored<Record>(code);
    change(record);
    device->put(code, record);
    return device;
}

// Picks an entry by its data, so neither the order nor the wording of the list matters. A missing
// entry gives index -1 and fails the test, but QVERIFY2 returns from this helper alone: the
// calling test runs on to its next line.
void choose(const OpenPage& open, const char* box, int value)
{
    auto* choice = open.find<QComboBox>(box);
    const int index = choice->findData(value);
    QVERIFY2(index >= 0, box);
    choice->setCurrentIndex(index);
}

}

class TestPtzSettings : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void clearsOnlyWhatIsOffered()
    {
        const OpenPage open(SimulatedDevice::recorder(), Clear);
        auto* all = open.find<QCheckBox>("checkBox_selectAll");
        auto* presets = open.find<QCheckBox>("checkBox_clearAllPreSet");
        auto* masks = open.find<QCheckBox>("checkBox_clearAllPrivacyBlock"); // not offered
        all->click();
        QVERIFY(presets->isChecked() && !masks->isChecked());
        // Taking the mark from one offered box clears "select all", and giving it back restores
        // it. The privacy box stays unmarked throughout, so a box that is not offered must not
        // count.
        presets->click();
        QVERIFY(!all->isChecked());
        presets->click();
        QVERIFY(all->isChecked());
        choose(open, "comboBox_channel", 2);

        // What the device can't clear any more is not sent, though its box keeps its mark.
        CJTPTZCfgClearAbility ability;
        // Bits 0 and 2, together 5, are what the device still offers. The request further down has
        // to carry exactly this mask.
        ability.itemMask = 0b0000101;
        open.device->put(GetPTZCfgClearAbility, ability);
        open.page->refreshData();
        QVERIFY(presets->isChecked() && open.find<QCheckBox>("checkBox_clearAllTour")->isChecked());
        // The question is first answered with No, which must send nothing, and then with Yes.
        // Channel data counts from 0 and texts from 1, so channel 2 is asked about as "Channel 3".
        BoxAnswers boxes(QMessageBox::No);
        open.save();
        QCOMPARE(boxes.texts, QStringList("K0478_Channel 3\nK6156_ConfirmDelete"));
        QVERIFY(open.device->calls(ClearPTZCfg).empty());
        boxes.answer = QMessageBox::Yes;
        open.save();
        QVERIFY(!open.notesError());
        const auto sent = open.device->calls(ClearPTZCfg);
        QCOMPARE(sent.size(), std::size_t(1));
        // The cast to a reference throws if the request has another type, so a wrong record can't
        // slip through.
        const auto& clear = dynamic_cast<const CJTPTZCfgClear&>(*sent[0].out);
        QCOMPARE(clear.itemMask, 0b0000101u);
        QCOMPARE(clear.channel, 2);
    }

    // Each row gives the stored action and number, the action the user picks, and the number
    // expected after saving. Without a pick, even 99 or an unknown action 12 must survive the
    // save.
    void numbersBelongToTheParkAction_data()
    {
        QTest::addColumn<int>("stored");
        QTest::addColumn<int>("number");
        QTest::addColumn<int>("chosen"); // -1: none
        QTest::addColumn<int>("saved");
        using Info = CJTPTZWatchInfo;
        QTest::newRow("untouched") << int(Info::Preset) << 7 << -1 << 7;
        QTest::newRow("beyond the list") << int(Info::Tour) << 99 << -1 << 99;
        QTest::newRow("unknown action") << 12 << 5 << -1 << 5;
        QTest::newRow("another action starts with 1") << int(Info::Preset) << 7 << int(Info::Tour) << 1;
        QTest::newRow("an action without number keeps it") << int(Info::Preset) << 7 << int(Info::FrameScan) << 7;
        QTest::newRow("nothing to choose") << int(Info::Preset) << 7 << int(Info::Pattern) << 0;
    }
    void numbersBelongToTheParkAction()
    {
        QFETCH(int, stored);
        QFETCH(int, number);
        QFETCH(int, chosen);
        const OpenPage open(recorderWith<CJTPTZWatchCfg>(GetPTZWatchCfg, [&](CJTPTZWatchCfg& park) {
            park.info.action = stored;
            park.info.number = number;
            // Set in every row, though just the last one picks Pattern: with a maximum of 0 there
            // is no number 1 to start with, so 0 is saved.
            park.info.maxNumber[CJTPTZWatchInfo::Pattern] = 0;
        }), ParkAction);
        if (chosen >= 0)
            choose(open, "comboBox_watchMode", chosen);
        open.save();
        QVERIFY(!open.notesError());
        const auto park = open.device->stored<CJTPTZWatchCfg>(GetPTZWatchCfg);
        QTEST(park.info.number, "saved");
        QCOMPARE(park.info.action, chosen < 0 ? stored : chosen);
    }

    // Channel 0 starts with its park action on and channel 1 with it off, so the time field has to
    // change with the channel as well as with the switch. Saving 45 on channel 1 must leave the 30
    // of channel 0 alone, and the page must stay on channel 1.
    void parkActionFollowsItsSwitchAndChannel()
    {
        const OpenPage open(SimulatedDevice::recorder(), ParkAction);
        auto* time = open.find<QLineEdit>("lineEdit_watchWaitTime");
        QVERIFY(time->isEnabled());
        choose(open, "comboBox_channel", 1);
        QVERIFY(!time->isEnabled());
        open.find<QCheckBox>("checkBox_beginWatch")->click();
        QVERIFY(time->isEnabled());
        time->setText("45");
        open.save();
        QCOMPARE(open.device->stored<CJTPTZWatchCfg>(GetPTZWatchCfg, 1).info.waitTime.value, 45);
        QCOMPARE(open.device->stored<CJTPTZWatchCfg>(GetPTZWatchCfg, 0).info.waitTime.value, 30);
        QCOMPARE(open.find<QComboBox>("comboBox_channel")->currentData().toInt(), 1);
    }

    void captionsKeepWhatIsNotOffered()
    {
        const Device device = recorderWith<CJTPTZOSDCfg>(GetPTZOSDCfg, [](CJTPTZOSDCfg& osd) {
            osd.presetTitleTime = 2; // not in its mask
        });
        auto ability = device->stored<CJTAbilityFunctionOption>(GetAbilityFunctionOption);
        // Stored before the page is opened, so that the page finds the option when it first reads
        // the device. The lens time must still be 1 after the save.
        ability.functions.set(FunctionOption::NoLensAzimuthOsd);
        device->put(GetAbilityFunctionOption, ability);
        const OpenPage open(device, Captions);
        QVERIFY(!open.find<QWidget>("comboBox_shot")->isVisible());
        QVERIFY(open.find<QWidget>("comboBox_presetCaption")->isVisible());
        open.save();
        const auto saved = device->stored<CJTPTZOSDCfg>(GetPTZOSDCfg);
        QCOMPARE(saved.presetTitleTime, 2);
        QCOMPARE(saved.lensTime, 1);
    }

    // The last column tells whether the baud rate can be edited. With an empty mask it can, even
    // though the stored type is Network; the same type with its bit offered locks it.
    void serialLineDependsOnTheType_data()
    {
        QTest::addColumn<quint32>("mask");
        QTest::addColumn<int>("type");
        QTest::addColumn<bool>("line");
        QTest::newRow("none offered") << 0u << int(CJTChannelPTZCfg::Network) << true;
        QTest::newRow("second port only") << 0b10000u << int(CJTChannelPTZCfg::SecondRs485) << true;
        QTest::newRow("coaxial") << 0b11100u << int(CJTChannelPTZCfg::Coaxial) << false;
        QTest::newRow("network") << 0b00010u << int(CJTChannelPTZCfg::Network) << false;
    }
    void serialLineDependsOnTheType()
    {
        QFETCH(quint32, mask);
        QFETCH(int, type);
        const OpenPage open(recorderWith<CJTChannelPTZCfg>(GetChannelPTZCfg, [&](CJTChannelPTZCfg& line) {
            line.typeMask = mask;
            line.type = type;
            line.baudRate = 14400;
        }), Serial);
        // The type box and the copy button exclude each other: a device that offers types shows
        // the box, one that offers none shows the button. Type and baud rate must outlast a save
        // either way, also where the field is disabled.
        QCOMPARE(open.find<QWidget>("cb_ptztype")->isVisible(), mask != 0);
        QCOMPARE(open.find<QWidget>("btn_copy")->isVisible(), mask == 0);
        QTEST(open.find<QWidget>("cb_baudrate")->isEnabled(), "line");
        open.save();
        const auto saved = open.device->stored<CJTChannelPTZCfg>(GetChannelPTZCfg);
        QCOMPARE(saved.type, type);
        QCOMPARE(saved.baudRate, 14400);
    }

    void serialLineNeedsAnAddress()
    {
        const OpenPage open(SimulatedDevice::recorder(), Serial);
        open.find<QLineEdit>("lineEdit_address")->clear();
        // Opening the page has already called the device. Those calls are dropped, so the empty
        // list at the end speaks for the save alone.
        open.device->clearCalls();
        open.save();
        QVERIFY(open.notesError());
        QVERIFY(open.device->calls().empty());
    }

    void copiesTheSerialLineUntilAChannelRefuses()
    {
        const Device device = recorderWith<CJTChannelPTZCfg>(GetChannelPTZCfg, [](CJTChannelPTZCfg& line) {
            // An empty mask is what makes the copy button visible.
            line.typeMask = 0;
            line.baudRate = 2400;
        });
        const OpenPage open(device, Serial);
        device->fail({SetChannelPTZCfg, 5});
        // Arranged before the click, because the results are checked as soon as click() returns:
        // the dialog has to be answered while that call is running.
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            dialog->findChild<QAbstractButton*>("btn_all")->click();
            dialog->accept();
        });
        open.find<QAbstractButton>("btn_copy")->click();
        // Channels are written in ascending order and the first refusal ends the copy. Channel 4
        // has the new 2400, channel 5 refuses and is named as 6, and channel 6 is not reached, so
        // it keeps 9600.
        QCOMPARE(open.note(), QString("K0478_Channel:6 K0645_SaveFailed"));
        const auto rate = [&](int channel) { return device->stored<CJTChannelPTZCfg>(GetChannelPTZCfg, channel).baudRate; };
        QCOMPARE(rate(4), 2400);
        QCOMPARE(rate(5), 9600);
        QCOMPARE(rate(6), 9600);
        // The mask describes what a channel can do, so the copy must not carry over the source's
        // 0.
        QCOMPARE(device->stored<CJTChannelPTZCfg>(GetChannelPTZCfg, 1).typeMask, 0b11100u);
    }
};

QTEST_MAIN(TestPtzSettings)
#include "test_ptzsettings.moc"
