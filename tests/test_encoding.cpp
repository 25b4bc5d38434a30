/*
 * Opens the encoding page on a simulated recorder, operates its widgets as a user would, and then
 * compares what the device holds or which calls it got. Most tests prepare the device first, since
 * the page reads it on opening, then choose values in the lists, save, and read the configuration
 * back. Scripted failures and timeouts show what a later save does after the page and the device
 * have come to disagree. The page writes the audio source before the encoding, and several tests
 * depend on that order.
 */
#include "dialogs/copychannels.h"
#include "pages/channel/encodingoptions.h"
#include "platform/config/channels.h"
#include "platform/config/encode.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>

namespace {

constexpr int encodingPage = 9;
// Channels below this one are analog. Tests use it to reach the behaviour that differs for network
// channels, such as an alarm stream that follows the main stream.
constexpr int firstNetworkChannel = 8;

using Encoding = CJTChnCodeCfg;

// Reads the configuration from the device, not from the page, so it shows only what has really
// been written. The channel must exist, as the result of find is dereferenced unchecked.
Encoding stored(const SimulatedDevice& device, int channel = 0)
{
    return *device.stored<CJTCodeCfg>(JTDeviceIoCode::GetCodeCfg).find(channel);
}

// Changes one channel on the device before a page is opened on it, so that the page takes the
// change for what was stored all along and not for an edit.
std::shared_ptr<SimulatedDevice> recorderWith(int channel, const std::function<void(Encoding&)>& change)
{
    auto device = SimulatedDevice::recorder();
    auto all = device->stored<CJTCodeCfg>(JTDeviceIoCode::GetCodeCfg);
    change(*all.find(channel));
    device->put(JTDeviceIoCode::GetCodeCfg, all);
    return device;
}

// As a user does it in the opened list.
void choose(const OpenPage& open, const char* name, const QVariant& value)
{
    auto* box = open.find<QComboBox>(name);
    // findData gives -1 for a value that isn't offered, and the check then fails under the name of
    // the box.
    const int index = box->findData(value);
    QVERIFY2(index >= 0, name);
    box->setCurrentIndex(index);
    // Qt emits activated only when a user picks an entry, not for setCurrentIndex, so it is
    // emitted by hand. It comes after the index is set, so a slot that reads the box sees the new
    // value.
    Q_EMIT box->activated(index);
}

using Choices = std::vector<std::pair<const char*, QVariant>>;

}

// The macro has to stand at global scope, outside the unnamed namespace. Without it the type
// couldn't be the column of a test table.
Q_DECLARE_METATYPE(Choices)

class TestEncoding : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void restartIsAskedForFirst_data()
    {
        QTest::addColumn<int>("answer");
        QTest::addColumn<bool>("fails");
        QTest::addColumn<QStringList>("written");
        QTest::addColumn<int>("reboots");
        // The order counts: the audio source goes out first, and the list of written calls is
        // compared as a whole.
        const QStringList both = {"CoaxAudio", "SetCodeCfg"};
        QTest::newRow("yes") << int(QMessageBox::Yes) << false << both << 1;
        QTest::newRow("no") << int(QMessageBox::No) << false << QStringList() << 0;
        // A refused write is still among the calls, so both names are expected here too. Only the
        // reboot is left out.
        QTest::newRow("refused by the device") << int(QMessageBox::Yes) << true << both << 0;
    }
    void restartIsAskedForFirst()
    {
        QFETCH(int, answer);
        QFETCH(bool, fails);
        // Answers the message boxes with the button of this row and keeps their texts, which shows
        // below that the question was asked exactly once.
        const BoxAnswers boxes{QMessageBox::StandardButton(answer)};
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        if (fails)
            open.device->fail(JTDeviceIoCode::SetCodeCfg);
        QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        choose(open, "comboBox_Resolution", QSize(2560, 1440));
        choose(open, "comboBox_audiosource", int(CoaxAudioInfo::Coaxial));
        open.save();
        QCOMPARE(boxes.texts, QStringList("K8546_ResRestart"));
        QStringList written;
        // Only writes count, since the page also reads from the device. After "no" the list must
        // be empty: even the audio source, which needs no restart of its own, waits for the
        // answer.
        for (const DeviceCall& call : open.device->calls()) {
            if (call.writes)
                written << call.name;
        }
        QTEST(written, "written");
        QTEST(reboots.size(), "reboots");
        QCOMPARE(open.notesError(), fails);
    }

    // The audio source is already written when the encoding is refused, so the device has Coaxial
    // although the save failed. Choosing Local again must lead to a write, even if it is what the
    // page had read at first.
    void audioSourceGoesBackAfterARefusal()
    {
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        open.device->fail(JTDeviceIoCode::SetCodeCfg);
        choose(open, "comboBox_audiosource", int(CoaxAudioInfo::Coaxial));
        open.save();
        QVERIFY(open.notesError());
        choose(open, "comboBox_audiosource", int(CoaxAudioInfo::Local));
        open.save();
        QCOMPARE(open.device->stored<CoaxAudioInfo>(CgiItem::CoaxAudio, 0).source, int(CoaxAudioInfo::Local));
    }

    // Here the write itself takes effect but its answer is lost. The page can't tell which source
    // the device has now, so the next save has to write Local again.
    void audioSourceGoesBackAfterALostAnswer()
    {
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        const auto before = open.device->contents();
        CallMatch write(CgiItem::CoaxAudio);
        // Limits the script to writes, so that reading the audio source still gets its normal
        // answer.
        write.writes = true;
        open.device->handle(write, [&](const DeviceCall& call, IJTConfig*, IJTConfig*) {
            // Takes over only the source from what was sent and keeps the rest of the stored
            // record, then reports a timeout as if nothing had been heard.
            auto audio = open.device->stored<CoaxAudioInfo>(CgiItem::CoaxAudio, 0);
            audio.source = call.sent<CoaxAudioInfo>().source;
            open.device->put(CgiItem::CoaxAudio, 0, audio);
            return int(DeviceResult::TimedOut);
        });
        choose(open, "comboBox_audiosource", int(CoaxAudioInfo::Coaxial));
        open.save();
        QVERIFY(open.notesError());
        // Without this the second save would run into the same timeout.
        open.device->clearScripts();
        choose(open, "comboBox_audiosource", int(CoaxAudioInfo::Local));
        open.save();
        QVERIFY(!open.notesError());
        // An empty text means that the device as a whole is as it was before the first save, not
        // only its audio source.
        QCOMPARE(changes(before, open.device->contents()), QString());
    }

    void editsBothStreams()
    {
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        choose(open, "comboBox_FrameRate", 12);
        choose(open, "comboBox_BitRateControl", int(BitRateControl::Variable));
        choose(open, "comboBox_ImageQual", 5);
        // Read after the frame rate, control and quality have been chosen, as each may move the
        // bit rate. What the form shows at this point is what has to be stored.
        const int shownRate = open.find<QComboBox>("comboBox_BitRateValue")->currentData().toInt();
        choose(open, "comboBox_Resolution_2", QSize(352, 288));
        open.find<QLineEdit>("lineEdit_IFramGap_2")->setText("33");
        // The same boxes now show the alarm stream. The 12 frames chosen for the main stream must
        // be kept while 7 is chosen here, and one save writes both.
        choose(open, "comboBox_StreamType", int(AlarmStream));
        choose(open, "comboBox_FrameRate", 7);
        open.save();
        QVERIFY(!open.notesError());
        const Encoding saved = stored(*open.device);
        QCOMPARE(saved.stream(MainStream).fps, 12);
        QCOMPARE(saved.stream(MainStream).quality, 5);
        QCOMPARE(saved.stream(MainStream).bitrate, shownRate);
        QCOMPARE(saved.stream(AlarmStream).fps, 7);
        QCOMPARE(saved.stream(SubStream).size(), (CJTSize{352, 288}));
        QCOMPARE(saved.stream(SubStream).gop, 33);
        // Saving must not throw the user back to the main stream.
        QCOMPARE(open.find<QComboBox>("comboBox_StreamType")->currentData().toInt(), int(AlarmStream));
    }

    void whatWasOnlyTriedLeavesNoTrace_data()
    {
        QTest::addColumn<int>("channel");
        QTest::addColumn<Choices>("tried");
        const std::pair<const char*, QVariant> small = {"comboBox_Resolution", QSize(1280, 720)};
        const std::pair<const char*, QVariant> large = {"comboBox_Resolution", QSize(3840, 2160)};
        QTest::newRow("resolution") << 0 << Choices{small};
        // Takes two analog channels and a network one, whose streams don't share the same rules.
        for (const int channel : {0, 1, firstNetworkChannel}) {
            QTest::addRow("resolution and what it leaves, channel %d", channel)
                << channel << Choices{large, {"comboBox_FrameRate", 5}, {"comboBox_ImageQual", 5}};
            QTest::addRow("both resolutions, channel %d", channel)
                << channel << Choices{large, {"comboBox_Resolution_2", QSize(704, 576)}};
        }
        QTest::newRow("beside another stream") << firstNetworkChannel
                                               << Choices{large, {"comboBox_StreamType_2", int(ThirdStream)}};
        QTest::newRow("compression") << 0 << Choices{{"comboBox_EncodeMode", int(Compression::Mjpeg)}};
        QTest::newRow("compression, profile") << 0 << Choices{{"comboBox_EncodeMode_2", int(Compression::H265)}};
        QTest::newRow("typed bit rate") << 1 << Choices{{"comboBox_RateUpMode", true}, {"comboBox_FrameRate", 9}};
    }
    // Tries some values, chooses the former ones again and saves. The device must then be exactly
    // as before, including whatever the page had adjusted by itself in between.
    void whatWasOnlyTriedLeavesNoTrace()
    {
        QFETCH(int, channel);
        QFETCH(Choices, tried);
        const BoxAnswers boxes;
        const auto device = recorderWith(channel, [](Encoding& encoding) {
            // The streams get values that the page would hardly arrive at by itself. If it
            // recalculates a stream instead of returning to what was read, the difference shows.
            encoding.stream(MainStream).brc = BitRateControl::Variable;
            CJTStreamCfg& sub = encoding.stream(SubStream);
            sub.resolution->size = {1280, 720}; // not offered beside others than 1080P
            sub.profile = 2;
            sub.fps = 5;
            // Comes after the size and frame rate, since the bit rate that belongs to a quality
            // depends on them.
            chooseQuality(encoding, SubStream, 3);
        });
        auto info = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
        info.uvr = false; // else no third stream is offered
        device->put(JTDeviceIoCode::GetDeviceInfo, info);
        const OpenPage open(device, encodingPage);
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(channel);
        const auto before = device->contents();

        Choices read;
        // All the former values are read before the first one is tried, because a new resolution
        // can change the frame rate and quality shown in the other boxes.
        for (const auto& [name, value] : tried)
            read.push_back({name, open.find<QComboBox>(name)->currentData()});
        for (const auto& [name, value] : tried)
            choose(open, name, value);
        // The values go back in the order in which they were tried, so the resolution comes first
        // and the frame rate is chosen again in a list that has room for it.
        for (const auto& [name, value] : read)
            choose(open, name, value);
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QCOMPARE(changes(before, device->contents()), QString());
    }

    // A frame rate chosen beside a small picture, which another choice doesn't take back.
    void choicesStandWhileOthersAreTried()
    {
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        choose(open, "comboBox_Resolution", QSize(704, 576));
        choose(open, "comboBox_Resolution_2", QSize(640, 480));
        choose(open, "comboBox_FrameRate_2", 22);
        // The sub stream has to give way here. Going back to the small picture must bring back 640
        // x 480 and 22 frames, the user's choices, and not what was read from the device.
        choose(open, "comboBox_Resolution", QSize(3840, 2160)); // has no room for them
        choose(open, "comboBox_Resolution", QSize(704, 576));
        open.save();
        const CJTStreamCfg sub = stored(*open.device).stream(SubStream);
        QCOMPARE(sub.size(), (CJTSize{640, 480}));
        QCOMPARE(sub.fps, 22);
    }

    // A small sub stream at 2 frames leaves room that the large main picture can use. Main is
    // raised to 10, and the sub stream must neither be lowered for it nor rise by itself.
    void oneRateTakesTheRoomThatAnotherLeaves()
    {
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(1);
        choose(open, "comboBox_Resolution_2", QSize(352, 288));
        choose(open, "comboBox_FrameRate_2", 2);
        choose(open, "comboBox_Resolution", QSize(3840, 2160));
        choose(open, "comboBox_FrameRate", 10);
        QCOMPARE(open.find<QComboBox>("comboBox_FrameRate")->currentData().toInt(), 10);
        QCOMPARE(open.find<QComboBox>("comboBox_FrameRate_2")->currentData().toInt(), 2);
    }

    // The lists can't show each stored value exactly: 3601 appears as 3648 and H264High as plain
    // H.264. Saving another edit must write the values as read, not as shown.
    void whatIsNotEditedStaysAsRead()
    {
        const OpenPage open(recorderWith(0, [](Encoding& encoding) {
            encoding.stream(MainStream).bitrate = 3601;
            encoding.stream(MainStream).compression = Compression::H264High;
        }), encodingPage);
        QCOMPARE(open.find<QComboBox>("comboBox_BitRateValue")->currentText(), QString("3648"));
        QCOMPARE(open.find<QComboBox>("comboBox_EncodeMode")->currentText(), QString("H.264"));
        // An emptied interval is no number and counts as no edit, so the stored 20 remains.
        open.find<QLineEdit>("lineEdit_IFramGap")->clear();
        open.find<QCheckBox>("checkBox_Audio")->click();
        open.save();
        const CJTStreamCfg main = stored(*open.device).stream(MainStream);
        QVERIFY(!main.audioEnable);
        QCOMPARE(main.bitrate, 3601);
        QCOMPARE(main.compression, int(Compression::H264High));
        QCOMPARE(main.gop, 20);
    }

    void typedBitRate_data()
    {
        QTest::addColumn<QString>("typed");
        QTest::addColumn<bool>("taken");
        QTest::newRow("number") << "1234" << true;
        QTest::newRow("nothing") << "" << false;
        QTest::newRow("too small") << "3" << false;
    }
    // A typed bit rate is taken if it is valid. Otherwise the stored one stays, even though the
    // frame rate is changed in the same save.
    void typedBitRate()
    {
        QFETCH(QString, typed);
        QFETCH(bool, taken);
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        open.page->findChild<QComboBox*>("comboBox_Channel")->setCurrentIndex(1);
        const int before = stored(*open.device, 1).stream(MainStream).bitrate;
        choose(open, "comboBox_RateUpMode", true);
        open.find<QLineEdit>("lineEdit")->setText(typed);
        // In the list mode a new frame rate would bring a new bit rate. In the typed mode it must
        // not, so the result is either 1234 or the rate from before.
        choose(open, "comboBox_FrameRate", 10);
        open.save();
        QCOMPARE(stored(*open.device, 1).stream(MainStream).bitrate, taken ? 1234 : before);
        // The mode outlasts the save, also when the text was not taken.
        QCOMPARE(open.find<QComboBox>("comboBox_RateUpMode")->currentData().toBool(), true);
        // Back in the list mode, the bit rate on show is stored in place of the typed one.
        choose(open, "comboBox_RateUpMode", false);
        const QString listed = open.find<QComboBox>("comboBox_BitRateValue")->currentText();
        open.save();
        QCOMPARE(stored(*open.device, 1).stream(MainStream).bitrate, listed.toInt());
    }

    void typedBitRateNamesItsQuality()
    {
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(firstNetworkChannel + 1);
        choose(open, "comboBox_FrameRate_2", 5);
        // Fixes the bit rate reached at 5 frames. At 8 frames it is still 112, but the quality has
        // to be worked out anew and is saved as 2.
        choose(open, "comboBox_RateUpMode_2", true);
        choose(open, "comboBox_FrameRate_2", 8); // with the same bit rate, there is less for each picture
        open.save();
        const CJTStreamCfg sub = stored(*open.device, firstNetworkChannel + 1).stream(SubStream);
        QCOMPARE(sub.bitrate, 112);
        QCOMPARE(sub.quality, 2);
    }

    void streamsThatAChannelHas_data()
    {
        QTest::addColumn<bool>("sub");
        QTest::addColumn<bool>("third");
        QTest::addColumn<int>("shown");
        QTest::newRow("sub and third") << true << true << int(SubStream);
        QTest::newRow("third") << false << true << int(ThirdStream);
        // With no streams the box is empty, and the invalid value it returns converts to 0.
        QTest::newRow("none") << false << false << 0;
    }
    // The second group of boxes shows the sub stream if there is one and else the third stream.
    // Edits must reach only the stream on show.
    void streamsThatAChannelHas()
    {
        QFETCH(bool, sub);
        QFETCH(bool, third);
        const auto device = recorderWith(firstNetworkChannel, [&](Encoding& encoding) {
            encoding.stream(SubStream).exists = sub;
            encoding.stream(ThirdStream).exists = third;
        });
        auto info = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
        // Otherwise the third stream would not be offered and the counts below would be one too
        // small.
        info.uvr = false;
        device->put(JTDeviceIoCode::GetDeviceInfo, info);
        const OpenPage open(device, encodingPage);
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(firstNetworkChannel);
        const auto* streams = open.find<QComboBox>("comboBox_StreamType_2");
        QCOMPARE(streams->count(), int(sub) + int(third));
        QTEST(streams->currentData().toInt(), "shown");
        QCOMPARE(open.find<QComboBox>("comboBox_FrameRate_2")->isEnabled(), sub || third);

        choose(open, "comboBox_FrameRate", 9);
        if (sub || third)
            choose(open, "comboBox_FrameRate_2", 3);
        open.save();
        const Encoding saved = stored(*device, firstNetworkChannel);
        QCOMPARE(saved.stream(MainStream).fps, 9);
        // The rate of 3 marks the stream that was edited. With both present it is found in the sub
        // stream alone, with only the third in that one, and with none nowhere.
        QCOMPARE(saved.stream(SubStream).fps == 3, sub);
        QCOMPARE(saved.stream(ThirdStream).fps == 3, third && !sub);
    }

    // Switching plus on sets a variable bit rate and locks the control and the interval. Switching
    // it off unlocks them, except where the device itself doesn't let the control be changed.
    void plusLocksWhatItDecides()
    {
        const OpenPage open(recorderWith(0, [](Encoding& encoding) {
            encoding.stream(AlarmStream).brcEditable = false;
        }), encodingPage);
        const auto* control = open.find<QComboBox>("comboBox_BitRateControl");
        auto* plus = open.find<QCheckBox>("cb_h264plus");
        plus->click();
        QCOMPARE(control->currentData().toInt(), int(BitRateControl::Variable));
        QVERIFY(!control->isEnabled() && !open.find<QLineEdit>("lineEdit_IFramGap")->isEnabled());
        plus->click();
        QVERIFY(control->isEnabled() && open.find<QLineEdit>("lineEdit_IFramGap")->isEnabled());
        choose(open, "comboBox_StreamType", int(AlarmStream));
        // Two clicks end with plus as it was. The control must still be locked, because
        // brcEditable is false for this stream.
        plus->click();
        plus->click();
        QVERIFY(!control->isEnabled());
    }

    void networkAlarmStreamFollowsTheMainStream()
    {
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(firstNetworkChannel);
        choose(open, "comboBox_Resolution", QSize(1280, 720));
        choose(open, "comboBox_EncodeMode", int(Compression::H264));
        choose(open, "comboBox_StreamType", int(AlarmStream));
        // The alarm stream shows the size chosen for main before anything has been saved.
        QCOMPARE(open.find<QComboBox>("comboBox_Resolution")->currentData().toSize(), QSize(1280, 720));
        open.save();
        const CJTStreamCfg alarm = stored(*open.device, firstNetworkChannel).stream(AlarmStream);
        QCOMPARE(alarm.size(), (CJTSize{1280, 720}));
        QCOMPARE(alarm.compression, int(Compression::H264));
        // What is taken from the main stream can't be chosen here, while the frame rate stays the
        // alarm stream's own.
        for (const char* locked : {"comboBox_Resolution", "comboBox_EncodeMode", "comboBox_complexity"})
            QVERIFY2(!open.find<QWidget>(locked)->isEnabled(), locked);
        QVERIFY(open.find<QWidget>("comboBox_FrameRate")->isEnabled());
    }

    // The alarm stream is stored with a size of its own. Main is changed and set back, so there is
    // nothing to follow, and the stored size must be shown and kept.
    void networkAlarmStreamIsShownAsStored()
    {
        const BoxAnswers boxes(QMessageBox::Yes);
        const OpenPage open(recorderWith(firstNetworkChannel, [](Encoding& encoding) {
            chooseResolution(encoding, AlarmStream, {2560, 1440}); // needs a restart
        }), encodingPage);
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(firstNetworkChannel);
        choose(open, "comboBox_Resolution", QSize(1280, 720));
        choose(open, "comboBox_Resolution", QSize(1920, 1080));
        choose(open, "comboBox_StreamType", int(AlarmStream));
        QCOMPARE(open.find<QComboBox>("comboBox_Resolution")->currentData().toSize(), QSize(2560, 1440));
        open.save();
        // No question about a restart may appear, since nothing has changed in the end.
        QCOMPARE(boxes.texts, QStringList());
        QCOMPARE(stored(*open.device, firstNetworkChannel).stream(AlarmStream).size(), (CJTSize{2560, 1440}));
    }

    void copiesToChannelsOfItsKind_data()
    {
        QTest::addColumn<int>("source");
        QTest::addColumn<QList<int>>("offered");
        QTest::newRow("analog") << 0 << QList<int>{1, 2, 3, 4, 5, 6, 7};
        QTest::newRow("network") << firstNetworkChannel << QList<int>{9, 11}; // connected
    }
    // Copying also saves the edit on the source channel. The frame rate of 11 serves as a mark:
    // each channel that has it afterwards was a target.
    void copiesToChannelsOfItsKind()
    {
        QFETCH(int, source);
        QFETCH(QList<int>, offered);
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(source);
        choose(open, "comboBox_FrameRate", 11); // saved with the rest
        // Set up before the click, because the click opens the dialog and the next line already
        // expects the copying to be done.
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            dialog->findChild<QPushButton*>("btn_all")->click();
            dialog->accept();
        });
        open.find<QPushButton>("pushButton_Copy")->click();
        QList<int> copied;
        for (int channel = 0; channel < 16; ++channel) {
            // The source has 11 as well and is left out here; it gets a check of its own below.
            if (channel != source && stored(*open.device, channel).stream(MainStream).fps == 11)
                copied << channel;
        }
        QCOMPARE(copied, offered);
        QCOMPARE(stored(*open.device, source).stream(MainStream).fps, 11);
    }

    void copyStopsAtAFailure_data()
    {
        QTest::addColumn<quint32>("failing");
        QTest::newRow("read") << quint32(JTDeviceIoCode::GetCodeCfg);
        QTest::newRow("write") << quint32(JTDeviceIoCode::SetCodeCfg);
    }
    // Copying goes from channel to channel. With a failure at 2, channel 1 has been written and 3
    // must not be touched.
    void copyStopsAtAFailure()
    {
        QFETCH(quint32, failing);
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        open.device->fail({failing, 2});
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            dialog->findChild<QPushButton*>("btn_all")->click();
            dialog->accept();
        });
        open.find<QPushButton>("pushButton_Copy")->click();
        QVERIFY(open.notesError());
        // The note counts channels from one, so index 2 is named as channel 3.
        QCOMPARE(open.note(), QString("K0478_Channel:3 K0645_SaveFailed"));
        QCOMPARE(open.device->calls({JTDeviceIoCode::SetCodeCfg, 1}).size(), std::size_t(1));
        QCOMPARE(open.device->calls({JTDeviceIoCode::SetCodeCfg, 3}).size(), std::size_t(0));
    }

    void restoresTheDefaults()
    {
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        choose(open, "comboBox_FrameRate", 3);
        open.save();
        auto* restore = open.find<QPushButton>("pushButton_Default");
        open.device->fail(JTDeviceIoCode::RestoreDefaults);
        restore->click();
        QVERIFY(open.notesError());
        // The scripted failure is used up by the first click, so the second one reaches the
        // device.
        restore->click();
        QVERIFY(!open.notesError());
        QCOMPARE(open.find<QComboBox>("comboBox_FrameRate")->currentData().toInt(), 25);
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(firstNetworkChannel);
        // The defaults can't be restored from a network channel.
        QVERIFY(!restore->isEnabled());
    }

    // Else the next save would write back what was there before.
    void showsTheDefaultsOfADeviceThatSaysNothing()
    {
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        const auto before = open.device->contents();
        choose(open, "comboBox_FrameRate", 3);
        open.save();
        // The device does go back to its first configuration, but the answer is a timeout. The
        // page has to read it again despite the error, or the save below would write 3 frames
        // instead of 25.
        open.device->handle(JTDeviceIoCode::RestoreDefaults, [&](const DeviceCall&, IJTConfig*, IJTConfig*) {
            open.device->restore(before, JTDeviceIoCode::GetCodeCfg);
            return int(DeviceResult::TimedOut);
        });
        open.find<QPushButton>("pushButton_Default")->click();
        QVERIFY(open.notesError());
        open.save();
        QCOMPARE(stored(*open.device).stream(MainStream).fps, 25);
    }

    void audioSourceIsCopiedToo()
    {
        const OpenPage open(SimulatedDevice::recorder(), encodingPage);
        choose(open, "comboBox_audiosource", int(CoaxAudioInfo::Coaxial));
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            dialog->findChild<QPushButton*>("btn_all")->click();
            dialog->accept();
        });
        open.find<QPushButton>("pushButton_Copy")->click();
        // Channel 7 is the last analog one, so the copy has reached the end of the targets.
        // Channel 0, the source, must have been saved with its new source too.
        QCOMPARE(open.device->stored<CoaxAudioInfo>(CgiItem::CoaxAudio, 7).source, int(CoaxAudioInfo::Coaxial));
        QCOMPARE(open.device->stored<CoaxAudioInfo>(CgiItem::CoaxAudio, 0).source, int(CoaxAudioInfo::Coaxial));
    }
};

// The page is made of widgets, so the tests need the application object and event loop that this
// macro sets up.
QTEST_MAIN(TestEncoding)
#include "test_encoding.moc"
