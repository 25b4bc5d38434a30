// Recording, snapshots and what is uploaded of them.

#include "dialogs/copychannels.h"
#include "page/widgetvalue.h"
#include "pages/storage/recordcontrol.h"
#include "pages/storage/storagecloudbind.h"
#include "platform/config/storage.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QSettings>
#include <QTemporaryDir>
#include <QToolButton>

namespace {

// Numbers by which OpenPage picks the page to show. They have to agree with the application's own
// numbering, or a test opens another page and its widget names are not found.
constexpr int recordingPage = 11;
constexpr int modesPage = 37;
constexpr int snapshotsPage = 39;
constexpr int cloudPage = 144;

// Changes the device's stored settings before a page is opened on it, so the page loads them as if
// the recorder had always had them. Config cannot be deduced and has to be the type kept under
// that Get code.
template <class Config, class Change>
std::shared_ptr<SimulatedDevice> recorderWith(quint32 code, Change change)
{
    const auto device = SimulatedDevice::recorder();
    auto config = device->stored<Config>(code);
    change(config);
    device->put(code, config);
    return device;
}

// Asks the device and not the page, so a check through this sees only what was really sent. The
// result is a temporary: callers copy the found record within the same expression, or keep the
// whole configuration in a variable before calling find.
template <class Config>
Config stored(const OpenPage& open, quint32 code)
{
    return open.device->stored<Config>(code);
}

// Counted from 0.
void copyTo(const OpenPage& open, const std::vector<int>& channels)
{
    // Set up before the click, because the click is what opens the dialog. The list is captured by
    // value, so the handler does not depend on the caller's vector.
    whenOpen<selectCopyChannelDlg>([=](selectCopyChannelDlg* dialog) {
        for (const int channel : channels)
            dialog->findChild<channelsPanel*>()->setBtnCheck(channel, true);
        dialog->accept();
    });
    open.find<QPushButton>("btn_copy")->click();
}

}

// Qt Test runs each private slot as a test, and one with a _data twin once per row. Every test
// builds its own simulated device, so settings put on one never reach the next.
class TestStorageRecording : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Runs after every test and every data row, also after a failed one, so that answers to
    // message boxes set by one test are not given in the next.
    void cleanup() { setBoxResponder(nullptr); }

    // With independent streams, main stays checked and locked while event and sub are both added.
    // Otherwise the last click wins: event replaces main, then sub replaces event, and only sub is
    // left to be saved.
    void streamsExcludeEachOther()
    {
        for (const bool independent : {false, true}) {
            const OpenPage open(recorderWith<CJTRecordCfg>(JTDeviceIoCode::GetRecordCfg, [=](auto& settings) {
                settings.streamsIndependent = independent;
            }), recordingPage);
            const auto* main = open.find<QCheckBox>("cb_mainstream");
            open.find<QCheckBox>("cb_eventstreamtype")->click();
            open.find<QCheckBox>("cb_substrream")->click();
            QCOMPARE(main->isChecked(), independent);
            QCOMPARE(main->isEnabled(), !independent);
            QCOMPARE(open.find<QCheckBox>("cb_eventstreamtype")->isChecked(), independent);
            open.save();
            const auto info = *stored<CJTRecordCfg>(open, JTDeviceIoCode::GetRecordCfg).find(0);
            QVERIFY(info.subStream);
            QCOMPARE(info.mainStream, independent);
        }
    }

    void choosingAStreamLeavesThoseNotOffered_data()
    {
        QTest::addColumn<bool>("isEventOffered"); // or else the other two
        QTest::addColumn<QByteArray>("chosen");
        QTest::newRow("all but the event stream") << false << QByteArray("cb_substrream");
        QTest::newRow("only the event stream") << true << QByteArray("cb_eventstreamtype");
    }
    // A stream without a visible box must keep its stored value. In the first row, choosing sub
    // clears main but leaves the hidden event stream on. In the second, choosing event leaves the
    // hidden main stream on.
    void choosingAStreamLeavesThoseNotOffered()
    {
        QFETCH(bool, isEventOffered);
        QFETCH(QByteArray, chosen);
        const OpenPage open(recorderWith<CJTRecordCfg>(JTDeviceIoCode::GetRecordCfg, [=](auto& settings) {
            settings.eventStreamShown = isEventOffered;
            settings.streamChoiceOffered = !isEventOffered;
            settings.records[0].mainStream = true;
            // On where its box is hidden, to show that it survives; off where it is offered, so
            // that the click turns it on.
            settings.records[0].eventStream = !isEventOffered;
        }), recordingPage);
        open.find<QCheckBox>(chosen.constData())->click();
        open.save();
        const auto saved = *stored<CJTRecordCfg>(open, JTDeviceIoCode::GetRecordCfg).find(0);
        QCOMPARE(saved.mainStream, isEventOffered);
        QVERIFY(saved.eventStream);
    }

    // Copies channel 0 to 3, 5 and 7 with one target failing, then checks three things: what is
    // carried over, what stays behind, and that a later save does not undo the copy.
    void onlyWhatIsOfferedIsCopied()
    {
        const OpenPage open(recorderWith<CJTRecordCfg>(JTDeviceIoCode::GetRecordCfg, [](auto& settings) {
            settings.packDurationOffered = false;
            settings.records[0].packDuration = 10;
            settings.records[0].preRecord = 11;
            settings.records[0].schedule = {};
            settings.records[0].anrEnabled = settings.records[0].anrAvailable = true;
            // Differs from channel 0 on purpose: the copy has to bring the availability along with
            // the enabled flag.
            settings.records[3].anrAvailable = false;
        }), recordingPage);
        open.find<QLineEdit>("lineEdit_prerecord")->setText("12"); // saved with the rest
        // Fails only the write to channel 5, the middle target, so there is one channel before the
        // failure and one after it to look at.
        open.device->fail({JTDeviceIoCode::SetRecordCfg, 5});
        copyTo(open, {3, 5, 7});
        QVERIFY(open.notesError());
        auto settings = stored<CJTRecordCfg>(open, JTDeviceIoCode::GetRecordCfg);
        // Channel 3 keeps its own 60. The 10 of channel 0 stays behind because the pack duration
        // is not offered.
        QCOMPARE(settings.find(3)->packDuration, 60);
        // 12 is the typed number, not the 11 the page was opened with: the copy takes pending
        // edits along.
        QCOMPARE(settings.find(3)->preRecord, 12);
        QVERIFY(settings.find(3)->schedule.days[1].empty() && settings.find(3)->anrEnabled);
        QVERIFY(settings.find(3)->anrAvailable); // goes along with what was set
        QCOMPARE(settings.find(7)->preRecord, 5); // comes after the one that failed
        // The modes are kept in a configuration of their own, so the copy has to update that as
        // well. Channel 8 was not chosen and must remain as it was.
        const auto modes = stored<CJTRecordCtrl>(open, JTDeviceIoCode::GetRecordCtrl).types;
        QCOMPARE(modes.at(3), int(RecordBySchedule));
        QCOMPARE(modes.at(8), int(RecordNever));
        // The modes of all channels are sent with each.
        open.device->clearCalls();
        open.save();
        const auto saved = open.device->calls(JTDeviceIoCode::SetRecordCfg);
        // Sending the modes as they were when the page opened would put channel 3 back to its mode
        // before the copy.
        QVERIFY(saved.at(0).sent<CJTRecordCfg>().recordCtrl.types == modes);
    }

    // Channel 3 reports a limit of 4 for the pre-record time. If reading it during the copy
    // replaced the limits of the channel on show, the 9 typed afterwards for channel 0 would be
    // refused.
    void channelOffersTheSameAfterItWasCopied()
    {
        const auto device = SimulatedDevice::recorder();
        device->handle({JTDeviceIoCode::GetRecordCfg, 3}, [&](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            auto& settings = dynamic_cast<CJTRecordCfg&>(*out);
            settings = device->stored<CJTRecordCfg>(JTDeviceIoCode::GetRecordCfg);
            // The assignment above replaces the whole object, its channel included, so the number
            // asked for has to be set again.
            settings.channel = 3;
            settings.maxPreRecord = 4;
            return int(DeviceResult::Ok);
        });
        const OpenPage open(device, recordingPage);
        copyTo(open, {3});
        open.find<QLineEdit>("lineEdit_prerecord")->setText("9");
        open.save();
        QCOMPARE(stored<CJTRecordCfg>(open, JTDeviceIoCode::GetRecordCfg).find(0)->preRecord, 9);
    }

    void onlyPeriodsThatShowAreEdited()
    {
        const OpenPage open(recorderWith<CJTRecordCfg>(JTDeviceIoCode::GetRecordCfg, [](auto& settings) {
            // A mask with a single bit, so motion is the only kind of period on offer.
            settings.guardMask = 1 << MotionPeriod;
        }), recordingPage);
        // Clearing Monday may remove only the motion period. The timer period of the same day is
        // hidden here, and wiping it would lose a schedule the user never saw.
        open.find<QToolButton>("btn_mondayclear")->click();
        open.save();
        auto settings = stored<CJTRecordCfg>(open, JTDeviceIoCode::GetRecordCfg);
        const auto monday = settings.find(0)->schedule.days[Monday];
        QVERIFY(!monday[0].IsEnabled(MotionPeriod));
        QVERIFY(monday[1].IsEnabled(TimerPeriod));
    }

    void unknownModesStay()
    {
        const auto device = recorderWith<CJTRecordCtrl>(JTDeviceIoCode::GetRecordCtrl, [](auto& modes) {
            // Channel 0 gets a mode that no button stands for; the others get one that rd_manual
            // shows.
            for (auto& [channel, mode] : modes.types)
                mode = channel == 0 ? 3 : int(RecordAlways);
        });
        const auto mode = [&](int channel) {
            return device->stored<CJTRecordCtrl>(JTDeviceIoCode::GetRecordCtrl).types[channel];
        };
        {
            const OpenPage open(device, recordingPage);
            // Channel 1 comes first so that a button is checked when channel 0 is shown. Qt does
            // not let the checked button of an exclusive group be unchecked directly, so the
            // earlier choice could easily remain and be saved for channel 0.
            open.find<QComboBox>("cb_channel")->setCurrentIndex(1);
            QVERIFY(open.find<QRadioButton>("rd_manual")->isChecked());
            open.find<QComboBox>("cb_channel")->setCurrentIndex(0);
            QVERIFY(!open.find<QRadioButton>("rd_manual")->isChecked());
            open.save();
            QCOMPARE(mode(0), 3);
        }
        // The same device on the page that shows all channels together. Saving there must neither
        // reject the unknown mode nor replace it.
        const OpenPage open(device, modesPage);
        open.save();
        QVERIFY(!open.notesError());
        QCOMPARE(mode(0), 3);
        QCOMPARE(mode(1), int(RecordAlways));
    }

    void allFollowsTheChannels()
    {
        const OpenPage open(SimulatedDevice::recorder(), modesPage);
        // Column 0 stands for all channels and columns 1 to 16 for one each, which makes 17. The
        // indexes rely on the order in which the page created its children.
        const auto columns = open.page->findChildren<ChannelRecordControl*>();
        QCOMPARE(columns.size(), 17);
        const auto click = [&](int column, int row) { columns[column]->findChildren<QRadioButton*>()[row]->click(); };
        QCOMPARE(columns[0]->type(), int(NoRecordMode));
        // Row 2 is "never". Chosen in column 0, it reaches every channel, down to the last.
        click(0, 2);
        QCOMPARE(columns[16]->type(), int(RecordNever));
        // One channel that differs leaves column 0 without a mode but must not touch the others.
        // Once channel column 5 agrees again, column 0 shows the common mode by itself.
        click(5, 0);
        QCOMPARE(columns[0]->type(), int(NoRecordMode));
        QCOMPARE(columns[16]->type(), int(RecordNever));
        click(5, 2);
        QCOMPARE(columns[0]->type(), int(RecordNever));
        open.save();
        for (const auto& [channel, mode] : stored<CJTRecordCtrl>(open, JTDeviceIoCode::GetRecordCtrl).types)
            QCOMPARE(mode, int(RecordNever));
    }

    void intervalsHaveUnits()
    {
        const OpenPage open(SimulatedDevice::recorder(), snapshotsPage);
        auto* interval = open.find<QLineEdit>("lineEdit_timeInterval");
        // Reads the device anew on each call, so it shows the saved state and not what is being
        // edited.
        const auto mode = [&] { return stored<CJTSnapCfg>(open, JTDeviceIoCode::GetSnapCfg).find(0)->modes[0]; };
        setWidgetValue(open.find<QComboBox>("cb_timeIntervalUnit"), 3);
        QCOMPARE(interval->text(), QString("1"));
        QCOMPARE(open.find<QLabel>("label_timeIntervalrange")->text(), QString("1~24"));
        // Picking a unit changes the number and range on show, but the device keeps unit 1 until a
        // save.
        QCOMPARE(mode().timeUnit, 1);
        // One above the upper end of 1~24, so the save must report an error; 24 is the highest
        // that passes.
        interval->setText("25");
        open.save();
        QVERIFY(open.notesError());
        interval->setText("24");
        open.save();
        QVERIFY(!open.notesError());
        QCOMPARE(mode().timeUnit, 3);
        QCOMPARE(mode().intervals[3].value, 24);
        // Each unit has its own number. Saving 24 under unit 3 leaves the 5 under unit 1 alone.
        QCOMPARE(mode().intervals[1].value, 5);

        // A number that stood there in another unit is an edit all the same.
        setWidgetValue(open.find<QComboBox>("cb_timeIntervalUnit"), 2);
        interval->setText("24");
        open.save();
        QCOMPARE(mode().timeUnit, 2);
        QCOMPARE(mode().intervals[2].value, 24);
        // Back to unit 3 and saved, so that clearing the field is the only edit the next save has
        // to deal with.
        setWidgetValue(open.find<QComboBox>("cb_timeIntervalUnit"), 3);
        open.save();
        interval->clear(); // no number, so the old one stays
        open.save();
        QVERIFY(!open.notesError());
        QCOMPARE(interval->text(), QString("24"));
        QCOMPARE(mode().intervals[3].value, 24);
    }

    void aModeWithoutUnitsKeepsItsOwn()
    {
        const OpenPage open(recorderWith<CJTSnapCfg>(JTDeviceIoCode::GetSnapCfg, [](CJTSnapCfg& snapshots) {
            CJTSnapMode& onAlarm = snapshots.records[0].modes[1];
            // An empty mask offers no unit to choose, yet the mode still has unit 3. That unit
            // must go on deciding the range, 1~24, and the place where the number is stored.
            onAlarm.timeUnitMask = 0;
            onAlarm.timeUnit = 3;
        }), snapshotsPage);
        setWidgetValue(open.find<QComboBox>("cb_snapmode"), SnapOnAlarm);
        QCOMPARE(open.find<QLabel>("label_timeIntervalrange")->text(), QString("1~24"));
        open.find<QLineEdit>("lineEdit_timeInterval")->setText("12");
        open.save();
        const CJTSnapMode saved = stored<CJTSnapCfg>(open, JTDeviceIoCode::GetSnapCfg).find(0)->modes[1];
        QCOMPARE(saved.timeUnit, 3);
        QCOMPARE(saved.intervals[3].value, 12);
    }

    // The quality 0 chosen on the page goes to channels 1 and 3. Channel 2 cannot be read and
    // keeps its 5, and channel 0 keeps its stored 3 because copying does not save the page itself.
    void snapshotsAreCopiedToAllThatAnswer()
    {
        const OpenPage open(SimulatedDevice::recorder(), snapshotsPage);
        setWidgetValue(open.find<QComboBox>("cb_picqty"), 0);
        open.device->fail({JTDeviceIoCode::GetSnapCfg, 2});
        copyTo(open, {1, 2, 3});
        QVERIFY(open.notesError());
        auto snapshots = stored<CJTSnapCfg>(open, JTDeviceIoCode::GetSnapCfg);
        const QList<int> qualities = {snapshots.find(0)->quality, snapshots.find(1)->quality,
                                      snapshots.find(2)->quality, snapshots.find(3)->quality};
        QCOMPARE(qualities, QList<int>({3, 0, 5, 0}));

        // Each further channel would block the client as long.
        open.device->clearCalls();
        open.device->fail({JTDeviceIoCode::GetSnapCfg, 2}, DeviceResult::TimedOut);
        copyTo(open, {1, 2, 3});
        QVERIFY(open.notesError());
        // Channel 1 answers and channel 2 times out, which makes two reads; channel 3 is no longer
        // asked. An ordinary failure, as above, does not end the copying.
        QCOMPARE(open.device->calls(JTDeviceIoCode::GetSnapCfg).size(), std::size_t(2));
    }

    // Follows one binding from editing through a refused and a successful removal to binding
    // again, while the page keeps polling the device.
    void bindingIsFollowedWhileTheUserEdits()
    {
        BoxAnswers boxes(QMessageBox::Yes);
        const OpenPage open(SimulatedDevice::recorder(), cloudPage);
        auto* folder = open.find<QLineEdit>("lineEdit_uploadDir");
        const auto* status = open.find<QLabel>("label_status");
        const auto polls = [&] { return open.device->calls(JTDeviceIoCode::GetCloudBindInfo).size(); };
        folder->setText("/edited");
        hurryPolls(open.page);
        const std::size_t before = polls();
        // At least three more polls have to come in, so the check below shows that their answers
        // do not overwrite the typed folder.
        QTRY_VERIFY(polls() > before + 2);
        QCOMPARE(folder->text(), QString("/edited"));
        open.save();
        QCOMPARE(stored<CJTCloudBindInfo>(open, JTDeviceIoCode::GetCloudBindInfo).uploadDirectory, QString("/edited"));

        auto* services = open.find<QComboBox>("cb_cloudType");
        auto* link = open.find<QPushButton>("btn_operator");
        // Another service than the bound one is selected, so the button asks about removing that
        // other binding first. The list holds this text alone, so no box came up earlier either.
        services->setCurrentIndex(1);
        link->click();
        QCOMPARE(boxes.texts, QStringList("K6571_RemoveAnotherCloudTip"));
        services->setCurrentIndex(0);
        // Only the next removal fails. The page must then still show the account as bound, and the
        // second click goes through.
        open.device->fail(JTDeviceIoCode::UnbindCloud);
        link->click();
        QCOMPARE(open.note(), QString("K6404_OperationFail"));
        QCOMPARE(status->text(), QString("K6551_Bind front-office"));
        link->click();
        QCOMPARE(boxes.texts.last(), QString("K6552_AreYouSureRemoveTheCloud"));
        QCOMPARE(status->text(), QString("K6541_Unbind"));
        QVERIFY(!folder->isEnabled());

        // The dialog comes filled in with the bucket of the earlier binding, so saving it
        // unchanged is enough to bind again.
        whenOpen<StorageCloudBind>([](StorageCloudBind* dialog) {
            QCOMPARE(dialog->findChild<QLineEdit*>("lineEdit_bucket")->text(), QString("recordings"));
            dialog->findChild<QPushButton*>("btn_save")->click();
        });
        link->click();
        hurryPolls(open.page);
        // The new state is learned by polling, hence the wait instead of a direct comparison.
        QTRY_COMPARE(status->text(), QString("K6551_Bind front-office"));
        QVERIFY(folder->isEnabled());
    }

    // As while the device has lost its connection to the service.
    void aLostAccountKeepsTheEdits()
    {
        const OpenPage open(SimulatedDevice::recorder(), cloudPage);
        auto* folder = open.find<QLineEdit>("lineEdit_uploadDir");
        const auto binding = stored<CJTCloudBindInfo>(open, JTDeviceIoCode::GetCloudBindInfo);
        // Starts from the original binding each time, so only state and account vary, then waits
        // until the label proves that the page has taken the report in.
        const auto report = [&](int state, const QString& account) {
            CJTCloudBindInfo changed = binding;
            changed.bindState = state;
            changed.account = account;
            open.device->put(JTDeviceIoCode::GetCloudBindInfo, changed);
            hurryPolls(open.page);
            const QString shown = state == CJTCloudBindInfo::Bound ? "K6551_Bind " + account : "K6547_Binding";
            QTRY_COMPARE(open.find<QLabel>("label_status")->text(), shown);
        };
        folder->setText("/edited");
        // An empty account while binding does not count as a change of account, and neither does
        // the old one coming back, so the edit survives both.
        report(CJTCloudBindInfo::Binding, "");
        report(CJTCloudBindInfo::Bound, binding.account);
        QCOMPARE(folder->text(), QString("/edited"));
        // A different account does count: the typed folder belonged to the old one and gives way
        // to what the device reports.
        report(CJTCloudBindInfo::Bound, "another");
        QCOMPARE(folder->text(), binding.uploadDirectory);
    }

    void thePartnersBuildBindsWithoutAsking()
    {
        const QTemporaryDir folder;
        const QString before = QDir::currentPath();
        // The file name below is relative, so the working directory decides where it is written
        // and found. It has to be in place before the page opens.
        QDir::setCurrent(folder.path());
        // The temporary QSettings writes the file when it is destroyed at the end of this
        // statement.
        QSettings("custom.ini", QSettings::IniFormat).setValue("Name/CustomType", "511JT116");
        const OpenPage open(SimulatedDevice::recorder(), cloudPage);
        setWidgetValue(open.find<QComboBox>("cb_cloudType"), 5);
        QVERIFY(!open.find<QCheckBox>("cb_picture")->isEnabled() && !open.find<QCheckBox>("cb_record")->isEnabled());
        open.find<QPushButton>("btn_operator")->click(); // a dialog would stay open here
        const auto bindings = open.device->calls(JTDeviceIoCode::BindCloudAccount);
        QCOMPARE(bindings.size(), std::size_t(1));
        // With no dialog to fill in, the bucket has to come from the binding the device already
        // has.
        QCOMPARE(bindings[0].sent<CJTPwdAuthInfo>().bucket, QString("recordings"));
        // Has to happen before the temporary folder is destroyed and removed, and keeps later
        // tests from finding its custom.ini.
        QDir::setCurrent(before);
    }

    void addressesAreLinksOnlyForBrowsers_data()
    {
        QTest::addColumn<QString>("address");
        QTest::addColumn<bool>("isLink");
        QTest::newRow("web") << "https://drive.example.com/?a=1&b=2" << true;
        QTest::newRow("file") << "file:///etc/passwd" << false;
        // Contains a link of its own. Put into the rich text unescaped, it would be found by the
        // search for an opening anchor tag and fail the row.
        QTest::newRow("markup") << "<a href='http://x.example'>Click</a>" << false;
    }
    void addressesAreLinksOnlyForBrowsers()
    {
        QFETCH(QString, address);
        QFETCH(bool, isLink);
        const OpenPage open(SimulatedDevice::recorder(), cloudPage);
        // Installed before the dialog is built, since its label is read right after construction.
        open.device->handle(JTDeviceIoCode::GetCloudAuthInfo, [=](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            dynamic_cast<CJTCodeAuthInfo&>(*out).webAddress = address;
            return DeviceResult::Ok;
        });
        CJTCloudTypeInfo service;
        service.authKind = CJTCloudTypeInfo::AccessCode;
        const StorageCloudBind dialog(service, open.page);
        const auto* label = dialog.findChild<QLabel*>("label_url");
        QCOMPARE(label->textFormat(), Qt::RichText); // so that what is escaped reads as it was
        const QString shown = label->text();
        QCOMPARE(shown.contains("<a "), isLink);
        // The address has to be readable in every row, link or not. In the web row this also
        // covers the ampersand between the two parameters, which must appear escaped.
        QVERIFY(shown.contains(address.toHtmlEscaped()));
    }

    void copiedUploadsStayCopiedWhenNobodyCanReadThemBack()
    {
        const OpenPage open(SimulatedDevice::recorder(), cloudPage);
        // Set after the page has loaded, so it is a later read that fails. The save that follows
        // must still not send channel 1 as it was before the copy.
        open.device->fail(JTDeviceIoCode::GetCloudStorageCfg);
        copyTo(open, {1});
        open.save();
        QVERIFY(stored<CJTCloudStorageCfg>(open, JTDeviceIoCode::GetCloudStorageCfg).channels.at(1).picUpload);
    }

    void uploadsAreCopiedWithoutTheRest()
    {
        const OpenPage open(SimulatedDevice::recorder(), cloudPage);
        open.find<QCheckBox>("cb_enable")->click();
        open.find<QCheckBox>("cb_rec_mainstream")->click();
        // Main and sub exclude each other here too, so checking main has cleared sub. Channel 9
        // must receive that same pair.
        QVERIFY(!open.find<QCheckBox>("cb_rec_substream")->isChecked());
        copyTo(open, {9});
        const auto storage = stored<CJTCloudStorageCfg>(open, JTDeviceIoCode::GetCloudStorageCfg);
        QVERIFY(storage.enable);
        QVERIFY(storage.channels.at(9).recMain && storage.channels.at(9).recUpload && !storage.channels.at(9).recSub);
        // Channel 8 was not among the targets and stays untouched.
        QVERIFY(!storage.channels.at(8).recMain);
    }
};

// The class with Q_OBJECT is defined in a .cpp file, so its generated code has to be included
// after it; without that the program does not link.
QTEST_MAIN(TestStorageRecording)
#include "test_storagerecording.moc"
