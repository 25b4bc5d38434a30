/*
 * Drives four configuration pages against a simulated device and checks what they write back. A
 * test puts a configuration into the device, opens a page on it, works the widgets by their object
 * names, and then compares the stored configuration, the recorded calls or the page's note. Stored
 * values have to be in place before OpenPage is built, while a later change of the device's
 * answers reaches the page through refreshData or a change of channel. The audio page writes at
 * each edit, whereas the others write on save.
 */
#include "platform/config/encode.h"
#include "platform/kit/buttons.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>
#include <QSlider>

namespace {

constexpr int channelZeroPage = 118;
constexpr int auxOutputPage = 166;
constexpr int stitchingPage = 76;
constexpr int audioPage = 142;

// Sets the digital count to 0 so that the total is exactly count, whatever the stock recorder has.
std::shared_ptr<SimulatedDevice> recorderWithChannels(int count)
{
    auto device = SimulatedDevice::recorder();
    auto info = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
    info.analogChannelCount = count;
    info.digitalChannelCount = 0;
    device->put(JTDeviceIoCode::GetDeviceInfo, info);
    return device;
}

// Reads from the device, not from the page, so it shows a change only after a save that succeeded.
// Outputs are indexed by position, not by type.
std::vector<CJTAAuxoutInfo> savedOutputs(const OpenPage& open)
{
    return open.device->stored<CJTCVBSCfg>(JTDeviceIoCode::GetCVBSCfg).outputs;
}

CJTChannelAudioCfg savedAudio(const OpenPage& open)
{
    return open.device->stored<CJTChannelAudioCfg>(JTDeviceIoCode::GetChannelAudioCfg, 0);
}

// Replaces the text by key events, as a user would, so that the field's validation and the end of
// editing by Return take part. Setting the text directly would bypass both.
void type(const OpenPage& open, const char* edit, const QString& text)
{
    auto* field = open.find<QLineEdit>(edit);
    field->setFocus();
    field->selectAll();
    // Typing an empty string sends no keys, so the selected text would survive without this
    // Delete.
    if (text.isEmpty())
        QTest::keyClick(field, Qt::Key_Delete);
    QTest::keyClicks(field, text);
    QTest::keyClick(field, Qt::Key_Return);
}

}

class TestEncodingOutputs : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void channelZeroKeepsWhatIsNotListed()
    {
        const auto device = SimulatedDevice::recorder();
        auto zero = device->stored<CJTChannelZeroCfg>(JTDeviceIoCode::GetChannelZeroCfg);
        zero.maxBitRate = 999;
        zero.frameRate = {50, INT_MIN, INT_MAX}; // no end of numbers
        device->put(JTDeviceIoCode::GetChannelZeroCfg, zero);
        const OpenPage open(device, channelZeroPage);
        // 999 matches no entry, so nothing is selected. On save, -1 has to mean that the loaded
        // rate is kept, because the data of no entry would convert to 0.
        QCOMPARE(open.find<QComboBox>("comboBox_kbps")->currentIndex(), -1);
        open.find<QCheckBox>("checkBox_enable")->click();
        open.save();
        const auto saved = device->stored<CJTChannelZeroCfg>(JTDeviceIoCode::GetChannelZeroCfg);
        QCOMPARE(saved.enable, !zero.enable);
        QCOMPARE(saved.maxBitRate, 999);
        QCOMPARE(saved.frameRate.value, 50);
    }

    // Failures must leave the page as it was: 256 is still shown after the refused restore, and
    // 1024 appears only once the device has really restored its defaults.
    void channelZeroRestoresItsDefaults()
    {
        const OpenPage open(SimulatedDevice::recorder(), channelZeroPage);
        auto* rates = open.find<QComboBox>("comboBox_kbps");
        rates->setCurrentIndex(0);
        // Covers one call only: the first save fails and the second goes through without anything
        // being reset.
        open.device->fail(JTDeviceIoCode::SetChannelZeroCfg);
        open.save();
        QCOMPARE(open.note(), QString("K2357_SaveFailed"));
        QVERIFY(open.notesError());
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));

        auto* restore = open.find<QPushButton>("pushButton_default");
        open.device->fail(JTDeviceIoCode::RestoreChannelZeroDefault);
        restore->click();
        QCOMPARE(open.note(), QString("K6404_OperationFail"));
        QCOMPARE(rates->currentData().toInt(), 256);
        restore->click();
        QCOMPARE(open.note(), QString("K6403_OperationSuccess"));
        QCOMPARE(rates->currentData().toInt(), 1024);
    }

    // The type and the position of an output differ here on purpose. Type 3 stands at position 1,
    // so a page that took currentOutType for an index would show the wrong output or none.
    void auxOutputIsChosenByItsType()
    {
        const auto device = SimulatedDevice::recorder();
        CJTCVBSCfg cvbs;
        cvbs.currentOutType = 3;
        // The last two members are bit masks with the first channel in bit 0: the channels
        // selected, then the channels available. "Five" alone has false before its interval, and
        // its channel widgets are hidden further down.
        cvbs.outputs = {{7, "Seven", true, 10, 0b100011, 0b001111}, {3, "Three", true, 20, 0b1, 0b11},
                        {5, "Five", false, 30, 0b1, 0b1}};
        device->put(JTDeviceIoCode::GetCVBSCfg, cvbs);
        const OpenPage open(device, auxOutputPage);
        auto* outputs = open.find<QComboBox>("cb_outpt");
        auto* panel = open.find<channelsPanel>("widget_channel");
        auto* all = open.find<QCheckBox>("cb_all");
        QCOMPARE(outputs->currentText(), QString("Three"));
        // Buttons count from 0, so the mask 0b11 of "Three" shows buttons 0 and 1 but not 2.
        QVERIFY(panel->isBtnVisible(1) && !panel->isBtnVisible(2));
        QVERIFY(!all->isChecked());

        outputs->setCurrentIndex(0);
        // Of the available 0b001111, the selection 0b100011 lacks bits 2 and 3. Bit 5 lies outside
        // the available channels and must not count towards "all".
        QVERIFY(!all->isChecked());
        all->click();
        type(open, "lineEdit_interval", "");
        open.save();
        // Ticking "all" adds the available bits to the selection: 0b100011 | 0b001111 = 0b101111.
        QCOMPARE(savedOutputs(open)[0].selectMask, 0b101111u); // channel 6 is not available, and stays
        // The interval was emptied before the save, and an empty field keeps the loaded 10.
        QCOMPARE(savedOutputs(open)[0].interval, 10);
        QCOMPARE(savedOutputs(open)[1].selectMask, 0b1u);
        QCOMPARE(outputs->currentText(), QString("Seven"));
        QVERIFY(all->isChecked());

        outputs->setCurrentIndex(2);
        QVERIFY(!panel->isVisible() && !all->isVisible());
        open.save();
        // Position 2 is chosen, and its type 5 is what gets stored.
        QCOMPARE(device->stored<CJTCVBSCfg>(JTDeviceIoCode::GetCVBSCfg).currentOutType, 5);
    }

    // The mask has 32 bits but the recorder 40 channels. Button 31 is the last one that has a bit;
    // a shift by 32 or more would be undefined, so the channels beyond must stay hidden and out of
    // the saved mask.
    void auxOutputOffersOnlyChannelsOfItsMask()
    {
        const auto device = recorderWithChannels(40);
        CJTCVBSCfg cvbs;
        cvbs.outputs = {{0, "All", true, 10, 0, ~0u}};
        device->put(JTDeviceIoCode::GetCVBSCfg, cvbs);
        const OpenPage open(device, auxOutputPage);
        const auto* panel = open.find<channelsPanel>("widget_channel");
        QVERIFY(panel->isBtnVisible(31) && !panel->isBtnVisible(32));
        open.find<QCheckBox>("cb_all")->click();
        open.save();
        QCOMPARE(savedOutputs(open)[0].selectMask, ~0u);
    }

    // With nothing chosen the page itself has to refuse: the note tells of a failure although no
    // write was sent.
    void auxOutputWithoutChoiceIsNotSaved()
    {
        const auto device = SimulatedDevice::recorder();
        device->put(JTDeviceIoCode::GetCVBSCfg, CJTCVBSCfg());
        const OpenPage open(device, auxOutputPage);
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed"));
        QCOMPARE(device->calls(JTDeviceIoCode::SetCVBSCfg).size(), std::size_t(0));
    }

    void stitchingSendsTheDistanceAlone()
    {
        const OpenPage open(SimulatedDevice::recorder(), stitchingPage);
        // Writes are accepted but not stored, so a refresh gives 12 again, with the limits 2 and
        // 150. Only key 1 reports no stitching.
        open.device->handle(CgiItem::ImageStitchingConfig, [](const DeviceCall& call, IJTConfig*, IJTConfig* out) {
            if (!call.writes) {
                auto& stitching = dynamic_cast<ImageStitchingConfig&>(*out);
                stitching.supported = call.cgi->key != 1;
                stitching.distance = {12, 2, 150};
            }
            return int(DeviceResult::Ok);
        });
        // What is typed and what must be sent: 40 is in range, 1 is raised to the lower limit 2,
        // and an empty field falls back to the loaded 12. Refreshing first makes each pass start
        // from 12 rather than from the previous entry.
        for (const auto& [typed, distance] : {std::pair{"40", 40}, {"1", 2}, {"", 12}}) {
            open.page->refreshData();
            type(open, "lineEdit", typed);
            open.save();
            std::vector<DeviceCall> calls = open.device->calls();
            // Searched from the end, because the writes of earlier passes are still in the log and
            // reads may follow the save.
            const auto write = std::find_if(calls.rbegin(), calls.rend(), [](const DeviceCall& c) { return c.writes; });
            QVERIFY(write != calls.rend());
            const auto& stitching = write->sent<ImageStitchingConfig>();
            QCOMPARE(stitching.distance.value, distance);
            // The device reported true and 150. Default values here show that the write was built
            // anew instead of returning what was read.
            QVERIFY(!stitching.supported && stitching.distance.max == 0);
        }

        // Neither a channel without stitching nor one that no longer answers is written to.
        const auto refusesToSave = [&] {
            // With the log cleared first, an empty log afterwards proves that the save sent
            // nothing at all.
            open.device->clearCalls();
            open.save();
            return !open.find<QWidget>("groupBox")->isEnabled() && open.notesError() && open.device->calls().empty();
        };
        // The refresh uses up this failure, so channel 1 is then refused for its answer, which is
        // that stitching is not supported.
        open.device->fail(CgiItem::ImageStitchingConfig);
        open.page->refreshData();
        QVERIFY(refusesToSave());
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(1);
        QVERIFY(refusesToSave());
    }

    // There is no save here: the device must hold each change at once, and the running count of
    // writes shows that none is sent twice.
    void audioAppliesEachEditOnce()
    {
        const OpenPage open(SimulatedDevice::recorder(), audioPage);
        const auto writes = [&] { return int(open.device->calls(JTDeviceIoCode::SetChannelAudioCfg).size()); };
        type(open, "lineEdit_audioinvolume", "75");
        QCOMPARE(savedAudio(open).encodings[0].volume, 75);
        QCOMPARE(writes(), 1);
        open.find<QCheckBox>("cb_decreasenoise")->click();
        QVERIFY(savedAudio(open).encodings[0].noiseReduction);
        QCOMPARE(writes(), 2);

        // The third offers neither volume nor noise reduction, and keeps its own.
        auto* encodings = open.find<QComboBox>("cb_audioencode");
        const int volume = savedAudio(open).encodings[2].volume;
        encodings->setCurrentIndex(2);
        // setCurrentIndex does not emit activated, which Qt keeps for choices by the user, so the
        // test emits it itself.
        Q_EMIT encodings->activated(2);
        QCOMPARE(writes(), 3);
        QCOMPARE(savedAudio(open).currentEncode, 2);
        QCOMPARE(savedAudio(open).encodings[2].volume, volume);
        // Noise reduction was switched on for the first encoding and must not be carried over to
        // this one.
        QVERIFY(!savedAudio(open).encodings[2].noiseReduction);
        QVERIFY(!open.find<QSlider>("hs_audioinvolume")->isEnabled());

        open.device->fail(JTDeviceIoCode::SetChannelAudioCfg);
        auto* inputs = open.find<QComboBox>("cb_audioinput");
        inputs->setCurrentIndex(1);
        Q_EMIT inputs->activated(1);
        QVERIFY(open.notesError());
        // After a refused write the choice stays on show, and the note alone tells that it was not
        // applied.
        QCOMPARE(inputs->currentIndex(), 1);
    }

    void audioGoesToTheChannelWhereItWasChosen()
    {
        const OpenPage open(SimulatedDevice::recorder(), audioPage);
        const auto source = [&](int channel) {
            return open.device->stored<CJTChannelAudioCfg>(JTDeviceIoCode::GetChannelAudioCfg, channel)
                .encodings[0].inputSource;
        };
        const int before = source(1);
        // A key press counts as a choice by the user. The channel changes right after it, so a
        // write that looked up the channel too late would land in channel 1.
        QTest::keyClick(open.find<QComboBox>("cb_audioinput"), Qt::Key_Down);
        open.find<QComboBox>("comboBoxChannel")->setCurrentIndex(1);
        QCOMPARE(source(0), int(CJTAudioEncode::MicIn));
        QCOMPARE(source(1), before);
        QVERIFY(!open.notesError());
    }

    void audioWithoutAnswerLeavesTheChannels()
    {
        const auto device = SimulatedDevice::recorder();
        // Fails the read of channel 1 only, so the page still opens normally on channel 0.
        device->fail({JTDeviceIoCode::GetChannelAudioCfg, 1});
        const OpenPage open(device, audioPage);
        auto* channels = open.find<QComboBox>("comboBoxChannel");
        channels->setCurrentIndex(1);
        QVERIFY(!open.find<QComboBox>("cb_audioencode")->isEnabled());
        QVERIFY(!open.find<QCheckBox>("cb_decreasenoise")->isEnabled());
        // If the channel box were disabled with the rest, the user could not leave the channel
        // that gives no answer.
        QVERIFY(channels->isEnabled());
        channels->setCurrentIndex(2);
        QVERIFY(open.find<QComboBox>("cb_audioencode")->isEnabled());
    }
};

// Provides main with the application object that widgets need. The .moc include has to follow
// because the Q_OBJECT class is defined in a source file.
QTEST_MAIN(TestEncodingOutputs)
#include "test_encodingoutputs.moc"
