// The pages about disks, where a wrong click costs recordings.

#include "page/widgetvalue.h"
#include "pages/storage/dialoghddcfg.h"
#include "pages/storage/formatprogress.h"
#include "pages/storage/nasinfodlg.h"
#include "platform/config/storage.h"
#include "platform/config/system.h"
#include "platform/kit/buttons.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>
#include <QTableWidget>

namespace {

constexpr int disksPage = 138;
constexpr int quotasPage = 139;
constexpr int healthPage = 140;
constexpr int networkDisksPage = 19;
constexpr int raidPage = 184;

// What the device holds, as opposed to what the page shows. The tests compare the two to tell a
// pending edit from a saved one.
CJTHDDCfg disks(const OpenPage& open)
{
    return open.device->stored<CJTHDDCfg>(JTDeviceIoCode::GetHDDCfg);
}

QString cell(const OpenPage& open, const char* table, int row, int column)
{
    // The cell must exist, as QTableWidget gives a null item for one that was not filled.
    return open.find<QTableWidget>(table)->item(row, column)->text();
}

template <class Change>
std::shared_ptr<SimulatedDevice> recorderWith(Change change)
{
    // The change is made before a page is opened, because the page takes its first reading then.
    const auto device = SimulatedDevice::recorder();
    auto disks = device->stored<CJTHDDCfg>(JTDeviceIoCode::GetHDDCfg);
    change(disks);
    device->put(JTDeviceIoCode::GetHDDCfg, disks);
    return device;
}

void click(const OpenPage& open, const char* button)
{
    open.find<QPushButton>(button)->click();
}

// Confirms the properties of a disk, with another attribute or as they are.
void confirmProperties(const OpenPage& open, int disk, int attribute = -1, const std::function<void()>& meanwhile = {})
{
    // Set up before the click, since the dialog is worked while that click is still being handled.
    // The values are copied into the function, so it does not depend on this call's variables.
    whenOpen<DialogHddCfg>([=](DialogHddCfg* dialog) {
        auto* list = dialog->findChild<QComboBox*>("coBox_hddList");
        list->setCurrentIndex(disk);
        // QComboBox sends activated only for a user's choice, not for setCurrentIndex, so it is
        // sent by hand.
        Q_EMIT list->activated(disk);
        // A negative attribute leaves the box as the dialog filled it, which is how a user merely
        // looks at the properties.
        if (attribute >= 0)
            setWidgetValue(dialog->findChild<QComboBox*>("coBox_property"), attribute);
        // Runs after the choice and before the confirmation, the moment at which a change on the
        // device could mix up the disks.
        if (meanwhile)
            meanwhile();
        dialog->findChild<QPushButton*>("pushButton_ok")->click();
    });
    click(open, "button_HDDCfg");
}

}

class TestStorageDisks : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Responders set by the tests hold references to their local variables and must not stay for
    // the next test.
    void cleanup() { setBoxResponder(nullptr); }

    // Follows one edit through its life: shown in the table but not yet on the device, kept across
    // a refresh, written by the save, and then forgotten.
    void propertiesGoToTheDeviceOnce()
    {
        const OpenPage open(SimulatedDevice::recorder(), disksPage);
        confirmProperties(open, 0, 0);
        QCOMPARE(cell(open, "tableWidget_hddCfg", 0, 2), QString("K6371_R"));
        QVERIFY(disks(open).disks[0].writable);
        // The device still says writable, so the table keeps its text only because the page lays
        // the pending edit over what it reads.
        open.page->refreshData();
        QCOMPARE(cell(open, "tableWidget_hddCfg", 0, 2), QString("K6371_R"));
        open.save();
        QVERIFY(!disks(open).disks[0].writable);

        // What somebody else changes afterwards is not changed back.
        CJTHDDCfg changed = disks(open);
        changed.disks[0].writable = true;
        open.device->put(JTDeviceIoCode::GetHDDCfg, changed);
        open.page->refreshData();
        open.save();
        QVERIFY(disks(open).disks[0].writable);
    }

    void anotherAttributeLeavesTheGroup()
    {
        const OpenPage open(SimulatedDevice::recorder(), disksPage);
        confirmProperties(open, 0, 0);
        CJTHDDCfg changed = disks(open);
        // Somebody else moves the disk to group 3 after the edit. The save must add the attribute
        // to the current record; writing back the whole disk as the dialog saw it would undo the
        // group.
        changed.disks[0].group = 3;
        open.device->put(JTDeviceIoCode::GetHDDCfg, changed);
        open.page->refreshData();
        open.save();
        QVERIFY(!disks(open).disks[0].writable);
        QCOMPARE(disks(open).disks[0].group, 3);
    }

    void lookingAtPropertiesChangesNoDisk()
    {
        const OpenPage open(recorderWith([](CJTHDDCfg& disks) {
            disks.disks[0].usable = disks.disks[0].writable = false; // no attribute at all
            disks.disks[1].redundancy = true;
            // Disk 1 has redundancy and a group that the device does not offer to choose. The
            // dialog cannot show either properly, so confirming it must leave both as they are.
            disks.redundancyOffered = disks.groupsOffered = false;
            disks.disks[1].group = 9;
        }), disksPage);
        // No attribute is passed, so the dialogs are opened and confirmed without an edit. Even so
        // a careless confirmation could give disk 0 an attribute it did not have.
        for (const int disk : {0, 1})
            confirmProperties(open, disk);
        open.save();
        const CJTHDDCfg after = disks(open);
        QVERIFY(!after.disks[0].usable && !after.disks[0].writable && !after.disks[0].backup);
        QVERIFY(after.disks[1].redundancy);
        QCOMPARE(after.disks[1].group, 9);
    }

    void propertiesStayWithTheirDisk()
    {
        const OpenPage open(SimulatedDevice::recorder(), disksPage);
        // Changes a fresh copy of the device's list, stores it and has the page read it again, as
        // when another client made the change.
        const auto change = [&](const std::function<void(std::vector<CJTHDDInfo>&)>& change) {
            CJTHDDCfg changed = disks(open);
            change(changed.disks);
            open.device->put(JTDeviceIoCode::GetHDDCfg, changed);
            open.page->refreshData();
        };
        confirmProperties(open, 0, 0);
        // Another model in the same place is another disk, so the pending edit for the old one is
        // dropped and disk 0 stays writable at the end.
        change([](auto& disks) { disks[0].model = "Another"; });
        // The list gets shorter while the dialog is open.
        confirmProperties(open, 1, 0, [&] { change([](auto& disks) { disks.erase(disks.begin() + 2); }); });
        QCOMPARE(open.find<QTableWidget>("tableWidget_hddCfg")->rowCount(), 7);
        open.save();
        // The save must not bring back the disk that was removed, although the dialog was opened
        // when the list still had 8 entries.
        QCOMPARE(disks(open).disks.size(), std::size_t(7));
        QVERIFY(disks(open).disks[0].writable);
        QVERIFY(!disks(open).disks[1].writable);
    }

    // A choice belongs to the disk and not to the row. The disk chosen in row 1 moves up to row 0
    // when the first one goes, and it must still be the one that is deleted.
    void theChoiceStaysWithItsDisk()
    {
        const OpenPage open(SimulatedDevice::recorder(), disksPage);
        const auto removeFirst = [&] {
            CJTHDDCfg changed = disks(open);
            changed.disks.erase(changed.disks.begin());
            open.device->put(JTDeviceIoCode::GetHDDCfg, changed);
            open.page->refreshData();
        };
        open.find<QTableWidget>("tableWidget_hddCfg")->selectRow(1);
        removeFirst();
        // Left pending on purpose: deleting a disk must neither send this change along nor lose
        // it. It reaches the device with the save further down.
        open.find<QCheckBox>("cBox_dormant")->click();
        QApplication::setDoubleClickInterval(60000); // however slow the machine is
        // The same button deletes a disk that is present and adds one that is not. A second click
        // taken seriously would therefore add the disk again, which the empty list of AddHDD calls
        // rules out.
        click(open, "button_addOrDel");
        click(open, "button_addOrDel"); // as a double click does
        const auto deleted = open.device->calls(JTDeviceIoCode::DeleteHDD);
        QCOMPARE(deleted.size(), std::size_t(1));
        // The disk now stands in row 0 but is still number 1, and the order has to carry the
        // number.
        QCOMPARE(deleted[0].sent<CJTHDDCfg>().currentHdd, 1);
        QVERIFY(open.device->calls(JTDeviceIoCode::AddHDD).empty());
        QVERIFY(!open.find<QCheckBox>("cBox_dormant")->isChecked()); // waits for its save
        open.save();
        QVERIFY(!disks(open).sleepEnabled);
        QVERIFY(!disks(open).disks[0].present);
        // This time the chosen disk itself disappears. Nothing is chosen any more, so neither
        // button may act on the disk that moved into its row.
        removeFirst();
        QVERIFY(!open.find<QPushButton>("button_addOrDel")->isEnabled());
        QVERIFY(!open.find<QPushButton>("button_format")->isEnabled());
    }

    void refusedActionsAreReported_data()
    {
        QTest::addColumn<quint32>("code");
        QTest::addColumn<int>("disk");
        QTest::addColumn<QByteArray>("button");
        // Disk 2 is one that the button adds, disk 0 one that it deletes, so the two rows need
        // different disks for the same button.
        QTest::newRow("add") << quint32(JTDeviceIoCode::AddHDD) << 2 << QByteArray("button_addOrDel");
        QTest::newRow("delete") << quint32(JTDeviceIoCode::DeleteHDD) << 0 << QByteArray("button_addOrDel");
        QTest::newRow("format") << quint32(JTDeviceIoCode::FormatHDD) << 0 << QByteArray("button_format");
    }
    void refusedActionsAreReported()
    {
        QFETCH(quint32, code);
        QFETCH(int, disk);
        QFETCH(QByteArray, button);
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), disksPage);
        open.device->fail(code);
        open.find<QTableWidget>("tableWidget_hddCfg")->selectRow(disk);
        click(open, button.constData()); // a dialog would stay open here
        QCOMPARE(open.device->calls(code).size(), std::size_t(1));
        // Refused orders are recorded too, so it can be checked that the right disk was named.
        QCOMPARE(open.device->calls(code)[0].sent<CJTHDDCfg>().currentHdd, disk);
        QCOMPARE(open.note(), QString("K6404_OperationFail"));
        QVERIFY(open.notesError());
    }

    // Another disk may be put into the place while the page or the question stands open.
    void onlyTheDiskAgreedToIsFormatted()
    {
        // The question goes round until the disk that was agreed to is still in its place. The
        // page first asks about "SV4000VX", finds "Second" on the device and asks again, then
        // finds "Third". The third question is cancelled, so nothing may be formatted.
        const OpenPage open(SimulatedDevice::recorder(), disksPage);
        open.find<QTableWidget>("tableWidget_hddCfg")->selectRow(0);
        // Changes the device alone; the page is not refreshed and still shows the model it read
        // before.
        const auto swap = [&](const QString& model) {
            CJTHDDCfg changed = disks(open);
            changed.disks[0].model = model;
            open.device->put(JTDeviceIoCode::GetHDDCfg, changed);
        };
        swap("Second");
        QStringList named;
        setBoxResponder([&](const BoxRequest& request) {
            named << request.text.section('\n', 0, 0);
            // Swaps while the second question is open, so the Yes that follows is for a disk that
            // is already gone.
            if (named.size() == 2)
                swap("Third");
            return named.size() < 3 ? QMessageBox::Yes : QMessageBox::Cancel;
        });
        click(open, "button_format");
        QCOMPARE(named, QStringList({"[1] SV4000VX", "[1] Second", "[1] Third"}));

        const BoxAnswers boxes;
        // If the page cannot read which disk is in place, it must report an error and not format
        // on the strength of old data.
        open.device->fail(JTDeviceIoCode::GetHDDCfg);
        click(open, "button_format");
        QVERIFY(open.notesError());
        // Covers both halves of the test: neither the swapped disks nor the failed reading led to
        // an order.
        QVERIFY(open.device->calls(JTDeviceIoCode::FormatHDD).empty());
    }

    // The device may have begun to format although it said nothing.
    void silentFormatIsWatched_data()
    {
        QTest::addColumn<bool>("isLeft");
        QTest::addColumn<int>("questions");
        // One question comes from the dialog and makes the user leave; the other is the page
        // reading the disks afterwards.
        QTest::newRow("until the user leaves") << true << 2; // the page wants to know how it is
        QTest::newRow("until it has failed") << false << 10;
    }
    void silentFormatIsWatched()
    {
        QFETCH(bool, isLeft);
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), disksPage);
        // A timeout is not a refusal: the page opens the progress dialog and goes on asking for
        // the disks.
        open.device->fail(JTDeviceIoCode::FormatHDD, DeviceResult::TimedOut);
        open.find<QTableWidget>("tableWidget_hddCfg")->selectRow(0);
        whenOpen<DialogWithProgressBar>([&](DialogWithProgressBar* opened) {
            // Opening the page has read the disks already, and those calls must not be counted as
            // questions.
            open.device->clearCalls();
            // The queued call may come when the dialog is closed and deleted, hence the guarded
            // pointer.
            const auto leave = [dialog = QPointer<QDialog>(opened)] {
                if (dialog)
                    dialog->reject();
            };
            // The handler stays on the device after this function has returned, so it holds copies
            // of what it needs.
            open.device->handle(JTDeviceIoCode::GetHDDCfg, [=](const DeviceCall&, IJTConfig*, IJTConfig*) {
                // The device is asked on another thread, as the end of the test checks. A dialog
                // may be touched only on the thread of the application object, so leaving it is
                // queued there.
                if (isLeft)
                    QMetaObject::invokeMethod(qApp, leave, Qt::QueuedConnection);
                return DeviceResult::TimedOut;
            });
            hurryPolls(open.page);
        });
        click(open, "button_format");
        open.settle();
        const auto questions = open.device->calls(JTDeviceIoCode::GetHDDCfg);
        QTEST(int(questions.size()), "questions");
        // The answers may take long to time out, and asking on this thread would freeze the window
        // meanwhile.
        for (const DeviceCall& each : questions)
            QVERIFY(each.thread != std::this_thread::get_id()); // no waiting for the device
    }

    void firstAnswerEndsTheFormat_data()
    {
        QTest::addColumn<int>("silences");
        QTest::addColumn<bool>("succeeds");
        QTest::newRow("soon") << 3 << true;
        // Ten questions are the limit: after 9 silences the tenth is answered and the format
        // counts as done, while 10 silences end it as failed.
        QTest::newRow("at the last moment") << 9 << true;
        QTest::newRow("never") << 10 << false;
    }
    void firstAnswerEndsTheFormat()
    {
        QFETCH(int, silences);
        QFETCH(bool, succeeds);
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), disksPage);
        // The readings made when the page opened would otherwise spoil the count at the end.
        open.device->clearCalls();
        open.device->fail(JTDeviceIoCode::GetHDDCfg, DeviceResult::TimedOut, silences);
        DialogWithProgressBar dialog(open.page, JTDeviceIoCode::GetHDDCfg, 1);
        QCOMPARE(dialog.exec() == QDialog::Accepted, succeeds);
        QCOMPARE(boxes.texts, QStringList(succeeds ? "K2354_Success" : "K2356_Fail"));
        // The answer that ends the format is one more question, so true adds 1: 3 + 1 = 4, 9 + 1 =
        // 10, and 10 + 0 = 10 where it fails.
        QCOMPARE(open.device->calls(JTDeviceIoCode::GetHDDCfg).size(), std::size_t(silences + succeeds));
    }

    void oldFilesAreDeletedOnlyAfterDays()
    {
        const OpenPage open(SimulatedDevice::recorder(), disksPage);
        auto* days = open.find<QLineEdit>("lineEdit_keepDaysValue");
        QCOMPARE(days->text(), QString("30"));
        days->setText("7");
        open.save();
        QCOMPARE(disks(open).autoDeleteDays, 7);
        // Neither 0 nor an empty field is a number of days that can be saved. Either one is
        // refused with a note, and the stored 7 stays.
        for (const char* none : {"0", ""}) {
            days->clear();
            // Typed key by key, as setText would go past the checks that a field makes on a user's
            // input.
            QTest::keyClicks(days, none);
            open.save();
            QCOMPARE(open.note(), QString("K0645_SaveFailed, K6594_IllegalValidityPeriodTip"));
            QCOMPARE(disks(open).autoDeleteDays, 7);
        }
        // Switches the deleting off. The days are still empty here, yet the save must work now and
        // store 0, as the field no longer counts.
        open.find<QComboBox>("coBox_autoDeleteFile")->setCurrentIndex(0);
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QCOMPARE(disks(open).autoDeleteDays, 0);
    }

    // Long periods must come through unshortened: if a field showed less than the record holds,
    // saving without an edit would make the device delete recordings earlier.
    void daysAreShownAsStored()
    {
        const OpenPage open(recorderWith([](CJTHDDCfg& disks) {
            disks.autoDeleteDays = 120;
            disks.alarmRecordKeepDays = 365;
        }), disksPage);
        QCOMPARE(open.find<QLineEdit>("lineEdit_keepDaysValue")->text(), QString("120"));
        QCOMPARE(open.find<QLineEdit>("lineEdit_keeprecdays")->text(), QString("365"));
        open.save();
        QCOMPARE(disks(open).autoDeleteDays, 120);
        QCOMPARE(disks(open).alarmRecordKeepDays, 365);
    }

    void cameraQuotasMakeUpTheWhole()
    {
        const OpenPage open(SimulatedDevice::camera(), disksPage);
        auto* recordings = open.find<QLineEdit>("lineEdit_RecSpaceQuota");
        // The text is selected so that typing replaces it instead of adding to it.
        recordings->selectAll();
        QTest::keyClicks(recordings, "30");
        // The two shares are parts of 100, so 30 for recordings leaves 70 for pictures at once,
        // before the save.
        QCOMPARE(open.find<QLineEdit>("lineEdit_PicSpaceQuota")->text(), QString("70"));
        setWidgetValue(open.find<QComboBox>("cb_hddFull"), 0);
        open.save();
        QCOMPARE(disks(open).channels[0].recQuota, 30);
        QCOMPARE(disks(open).channels[0].picQuota, 70);
        // What happens when the disk is full is kept in the general record, so one save of this
        // page has to write to both.
        QCOMPARE(open.device->stored<CJTGeneralCfg>(JTDeviceIoCode::GetGeneralCfg).overwriteWhenFull, 0);
    }

    void cameraQuotasGoBackAfterASaveThatIsNotReadBack()
    {
        const OpenPage open(SimulatedDevice::camera(), disksPage);
        // The state to return to: after the first share is typed in again and saved, the device
        // must hold exactly this.
        const auto before = open.device->contents();
        for (const char* name : {"lineEdit_RecSpaceQuota", "lineEdit_PicSpaceQuota"}) {
            auto* share = open.find<QLineEdit>(name);
            const QString first = share->text();
            // Saves 60 and then the old number, for each field in turn. The page must compare the
            // second edit with what it wrote last. Taking the old number for no change, because
            // the reading in between failed, would leave the 60 on the device.
            for (const QString& text : {QString("60"), first}) {
                share->selectAll();
                QTest::keyClicks(share, text);
                // Set again for each round, because one failure is used up by one reading. The
                // save itself succeeds, and just reading the record back fails.
                open.device->fail(JTDeviceIoCode::GetHDDAdvancedCfg);
                open.save();
                QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
                QCOMPARE(disks(open).channels[0].recQuota + disks(open).channels[0].picQuota, 100);
            }
            // Checked for each field by itself, so a mistake in one of them is not covered by the
            // other.
            QCOMPARE(changes(before, open.device->contents()), QString());
        }
    }

    void quotasFitOnTheDisks()
    {
        const BoxAnswers boxes;
        const OpenPage open(recorderWith([](CJTHDDCfg& disks) {
            disks.mode = StorageMode::CapacityQuota;
            // The record counts in units of which 1024 make one GB on the page. Channel 0 has 50
            // for pictures and 10 for recordings, channel 1 has 900, so 960 of 1000 GB are given
            // away and 40 are free.
            disks.totalCapacity = 1000 * 1024;
            disks.channels = {{}, {}};
            disks.channels[0].picQuota = 50 * 1024;
            disks.channels[1].recQuota = 900 * 1024;
            disks.channels[0].recQuota = 10 * 1024;
        }), quotasPage);
        auto* recordings = open.find<QLineEdit>("lineEdit_rec");
        const auto* space = open.find<QLabel>("lineEdit_space");
        const auto type = [&](const char* number) {
            recordings->setText(number);
            // Setting the text in code does not send editingFinished, on which the page checks the
            // number.
            Q_EMIT recordings->editingFinished();
        };
        // 60 + 50 + 900 = 1010 is more than the 1000 there are, so the tip appears and the field
        // goes back to 10.
        type("60");
        QCOMPARE(boxes.texts, QStringList("K6519_TotalQuotaLargerTip"));
        QCOMPARE(recordings->text(), QString("10"));
        QCOMPARE(space->text(), QString("40GB"));
        // 50 + 50 + 900 = 1000 fits exactly; the limit itself is allowed and leaves 0GB.
        type("50");
        QCOMPARE(space->text(), QString("0GB"));
        // No share at all is not accepted either. The last good number comes back, this time
        // without a box, so the count of boxes stays at 1.
        type("0");
        QCOMPARE(recordings->text(), QString("50"));
        open.save();
        QCOMPARE(disks(open).channels[0].recQuota, 50 * 1024);
        QCOMPARE(boxes.texts.size(), 1);
    }

    // As after a disk was taken out.
    void quotasBeyondTheDisksCanBeLowered()
    {
        const BoxAnswers boxes;
        const OpenPage open(recorderWith([](CJTHDDCfg& disks) {
            disks.mode = StorageMode::CapacityQuota;
            disks.totalCapacity = 100 * 1024;
            // Two channels with 200 GB each claim 400 on disks that hold 100.
            disks.channels.assign(2, {});
            for (CJTHDDChannelInfo& share : disks.channels)
                share.recQuota = 200 * 1024;
        }), quotasPage);
        auto* recordings = open.find<QLineEdit>("lineEdit_rec");
        // 50 lowers the sum to 250. That is still too much, but better than before, so it is
        // accepted; otherwise the user could not get out of this state one channel at a time. 60
        // would raise it again, is refused with the one tip, and 50 is what gets saved.
        for (const char* number : {"50", "60"}) {
            recordings->setText(number);
            Q_EMIT recordings->editingFinished();
        }
        QCOMPARE(boxes.texts.size(), 1);
        open.save();
        QCOMPARE(disks(open).channels[0].recQuota, 50 * 1024);
    }

    void aChannelWithoutAShareHasNoNumbers()
    {
        // Just one share is left, although the device has more channels. The second channel then
        // has no entry to read, and the page must show empty, disabled fields and not reach beyond
        // the end of the list.
        const OpenPage open(recorderWith([](CJTHDDCfg& disks) { disks.channels.resize(1); }), quotasPage);
        for (const char* channels : {"cb_channel", "cb_channel_2"})
            open.find<QComboBox>(channels)->setCurrentIndex(1);
        for (const char* edit : {"lineEdit_rec", "lineEdit_pic", "lineEdit_rec_2"}) {
            QCOMPARE(open.find<QLineEdit>(edit)->text(), QString());
            QVERIFY(!open.find<QLineEdit>(edit)->isEnabled());
        }
        for (const char* label : {"lineEdit_recused", "lineEdit_picused", "lineEdit_recused_2"})
            QCOMPARE(open.find<QLabel>(label)->text(), QString());
        auto* channels = open.find<channelsPanel>("widget_channel");
        // A channel without a share has no place to store its groups either, so a click must not
        // check it.
        channels->clickBtn(1);
        QVERIFY(!channels->getBtnCheck(1));
    }

    void anotherStorageModeRestartsTheDevice()
    {
        // Changed to Yes further down, which is why this one is not const.
        BoxAnswers boxes(QMessageBox::No);
        const OpenPage open(SimulatedDevice::recorder(), quotasPage);
        const QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        setWidgetValue(open.find<QComboBox>("cb_mode"), int(StorageMode::TimeQuota));
        open.save();
        // Refusing the restart refuses the change of mode as well: the device keeps its old mode
        // and no reboot is announced.
        QCOMPARE(disks(open).mode, StorageMode::Groups);
        QCOMPARE(reboots.size(), 0);
        boxes.answer = QMessageBox::Yes;
        // Makes one of the records fail in a save that also changes the mode. The error must be
        // shown, and the reboot is announced all the same, once.
        open.device->fail(JTDeviceIoCode::SetHDDAdvancedCfg);
        open.save();
        QVERIFY(open.notesError());
        QCOMPARE(reboots.size(), 1);
        // The same save without a failure writes the mode and announces its own reboot.
        open.save();
        QCOMPARE(disks(open).mode, StorageMode::TimeQuota);
        QCOMPARE(reboots.size(), 2);
    }

    void aGroupTakesNoMoreThanItCan()
    {
        // 40 shares are more than one group can take, so the box for all channels cannot simply
        // check everything.
        const auto device = recorderWith([](CJTHDDCfg& disks) { disks.channels.assign(40, {}); });
        auto info = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
        // The device's count has to match the longer list of shares, and it must be stored before
        // the page opens.
        info.digitalChannelCount = 32;
        device->put(JTDeviceIoCode::GetDeviceInfo, info);
        const OpenPage open(device, quotasPage);
        auto* channels = open.find<channelsPanel>("widget_channel");
        auto* all = open.find<QCheckBox>("cb_all");
        all->click();
        // Channels count from 0, so a full group holds 0 to 31, and channel 32 can no longer be
        // chosen.
        QVERIFY(channels->getBtnCheck(31) && !channels->getBtnCheck(32) && !channels->getBtnEnable(32));
        open.find<QComboBox>("cb_diskpack")->setCurrentIndex(1);
        // The new group is not full yet, so channels can be chosen again, even one that already
        // belongs to the other group.
        QVERIFY(!all->isChecked() && channels->getBtnEnable(0));
        all->click();
        // In the second group the box takes the channels left over, such as 39, and does not pull
        // 31 out of the first group.
        QVERIFY(channels->getBtnCheck(39) && !channels->getBtnCheck(31));
        open.save();
        // Each of these channels ends in exactly one group, and switching groups before the save
        // has not lost the first selection.
        QCOMPARE(disks(open).channels[0].groups, std::set<int>{0});
        QCOMPARE(disks(open).channels[39].groups, std::set<int>{1});
    }

    void aGroupThatIsGoneIsNotEdited()
    {
        const OpenPage open(SimulatedDevice::recorder(), quotasPage);
        auto* groups = open.find<QComboBox>("cb_diskpack");
        groups->setCurrentIndex(3);
        CJTHDDCfg changed = disks(open);
        // The index chosen, 3, lies beyond the two groups that remain. The page must go back to a
        // group that exists, or edits would be stored for one that is gone.
        changed.diskGrpCount = 2;
        open.device->put(JTDeviceIoCode::GetHDDCfg, changed);
        open.page->refreshData();
        QCOMPARE(groups->currentText(), QString("1"));
    }

    void selfTestsAreFollowed()
    {
        const OpenPage open(SimulatedDevice::recorder(), healthPage);
        const auto status = [&](int row) { return cell(open, "tabWidget_smartinfo", row, 1); };
        auto* start = open.find<QPushButton>("btn_start");
        // A refused start is reported, and the button must stay usable, as the loop below clicks
        // it again.
        open.device->fail(JTDeviceIoCode::SetHDSmartCfg);
        start->click();
        QCOMPARE(open.note(), QString("K6404_OperationFail"));

        hurryPolls(open.page);
        // The second test is started while the first may still be running. The button is locked
        // for the chosen disk, so choosing another row has to free it again.
        for (const int row : {0, 2}) {
            open.find<QTableWidget>("tabWidget_smartinfo")->selectRow(row);
            start->click();
            QCOMPARE(status(row), QString("0%(K6515_Short)"));
            QVERIFY(!start->isEnabled());
        }
        // Both results must arrive although only the second disk is chosen by now, so the page has
        // to follow each running test.
        QTRY_COMPARE(status(0), QString("K6520_Passed"));
        QTRY_COMPARE(status(2), QString("K6521_Failed")); // chosen
        QVERIFY(start->isEnabled());
    }

    // The device may need a moment before it says that it tests.
    void selfTestsThatStartLateAreFollowed()
    {
        const OpenPage open(SimulatedDevice::recorder(), healthPage);
        auto health = open.device->stored<CJTHDSmartCfg>(JTDeviceIoCode::GetHDSmartCfg);
        // Accepts the order but starts nothing, which leaves the answers entirely to the handler
        // below.
        open.device->handle(JTDeviceIoCode::SetHDSmartCfg,
                            [](const DeviceCall&, IJTConfig*, IJTConfig*) { return DeviceResult::Ok; });
        // Atomic, because the device may be asked from a thread other than the one that runs the
        // test.
        std::atomic<int> questions{0};
        open.device->handle(JTDeviceIoCode::GetHDSmartCfg, [&](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            auto answer = health;
            // The counter is raised after the comparison, so the first three questions get the
            // unchanged record. The fourth and fifth say Testing, as 4 and 5 are below 6, and from
            // the sixth on the answer is Failed.
            if (questions++ > 2)
                answer.disks[0].testState = questions < 6 ? CJTHDSmartInfo::Testing : CJTHDSmartInfo::Failed;
            return out->take(answer, answer) ? DeviceResult::Ok : DeviceResult::WrongObject;
        });
        click(open, "btn_start");
        // The device does not report a test yet. The page must go on showing the start it ordered
        // and not take this answer for the end.
        open.page->refreshData();
        QCOMPARE(cell(open, "tabWidget_smartinfo", 0, 1), QString("0%(K6515_Short)"));
        hurryPolls(open.page);
        QTRY_COMPARE(cell(open, "tabWidget_smartinfo", 0, 1), QString("K6521_Failed"));
    }

    void aTestIsOfTheDiskChosen()
    {
        const OpenPage open(SimulatedDevice::recorder(), healthPage);
        open.find<QTableWidget>("tabWidget_smartinfo")->selectRow(1);
        auto fewer = open.device->stored<CJTHDSmartCfg>(JTDeviceIoCode::GetHDSmartCfg);
        // The chosen disk moves from row 1 to row 0. The order must name it by its own number,
        // which is not its place in the list.
        fewer.disks.erase(fewer.disks.begin());
        open.device->put(JTDeviceIoCode::GetHDSmartCfg, fewer);
        open.page->refreshData();
        click(open, "btn_start");
        const auto started = open.device->calls(JTDeviceIoCode::SetHDSmartCfg);
        QCOMPARE(started.at(0).sent<CJTHDSmartCfg>().currentDisk, fewer.disks[0].diskNo);
    }

    void refusedDeleteKeepsNetworkDisks()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), networkDisksPage);
        // Reads the device anew at each use, so the same expression serves before and after the
        // deletion.
        const auto first = [&] { return open.device->stored<CJTNasCfg>(JTDeviceIoCode::GetNasCfg).entries[0]; };
        open.find<QTableWidget>("twNasInfo")->selectRow(0);
        // The refused deletion must leave the page's own list alone too. Saving right after it
        // would otherwise carry out the deletion that the device had just refused.
        open.device->fail(JTDeviceIoCode::SetNasCfg);
        click(open, "btnDelete");
        QCOMPARE(open.note(), QString("K6404_OperationFail"));
        click(open, "btnSave");
        QCOMPARE(first().serverAddr, QString("192.168.1.40"));
        click(open, "btnDelete");
        QCOMPARE(open.note(), QString("K6403_OperationSuccess"));
        // Deleting empties address and path but keeps the entry, as the capacity that is still
        // there shows. Joined, the two texts are empty only if both are.
        QCOMPARE(first().serverAddr + first().filePath, QString());
        QCOMPARE(first().capacity.value, 2);
    }

    void serversWithNamesCanBeEdited()
    {
        const auto device = SimulatedDevice::recorder();
        auto disks = device->stored<CJTNasCfg>(JTDeviceIoCode::GetNasCfg);
        // A host name does not fit a field made for four numbers. Testing and saving must both
        // pass it on unharmed when the user changes something else.
        disks.entries[0].serverAddr = "nas.local";
        device->put(JTDeviceIoCode::GetNasCfg, disks);
        const OpenPage open(device, networkDisksPage);
        open.find<QTableWidget>("twNasInfo")->selectRow(0);
        whenOpen<NasInfoDlg>([](NasInfoDlg* dialog) {
            dialog->findChild<QLineEdit*>("edtFilePath")->setText("/new");
            dialog->findChild<QPushButton*>("btnTest")->click();
            dialog->findChild<QPushButton*>("btnSave")->click();
            // A save that the dialog refuses would leave it open and the test waiting; closing it
            // lets the comparisons below report the failure.
            if (dialog->isVisible())
                dialog->reject();
        });
        click(open, "btnEdit");
        // The connection test may still be under way when the dialog closes, so its call is looked
        // up only afterwards.
        open.settle();
        const auto tests = device->calls(JTDeviceIoCode::TestNas);
        QCOMPARE(tests.at(0).sent<CJTNasInfo>().serverAddr, QString("nas.local"));
        // The dialog changes the page's list, and this button is what brings the list to the
        // device.
        click(open, "btnSave");
        const CJTNasInfo saved = device->stored<CJTNasCfg>(JTDeviceIoCode::GetNasCfg).entries[0];
        QCOMPARE(saved.serverAddr + saved.filePath, QString("nas.local/new"));
    }

    void aNewNetworkDiskGetsTheLeastSpace()
    {
        const auto device = SimulatedDevice::recorder();
        auto disks = device->stored<CJTNasCfg>(JTDeviceIoCode::GetNasCfg);
        // The capacity of 2 lies below the least allowed, 10. The dialog must offer 10 from the
        // start, or the user would have to correct a number he did not enter.
        disks.entries[2].capacity = {2, 10, 8000}; // as emptied
        device->put(JTDeviceIoCode::GetNasCfg, disks);
        const OpenPage open(device, networkDisksPage);
        open.find<QTableWidget>("twNasInfo")->selectRow(2);
        whenOpen<NasInfoDlg>([](NasInfoDlg* dialog) {
            dialog->findChild<QLineEdit*>("ipServerAddr")->setText("192.168.1.41");
            QCOMPARE(dialog->findChild<QLineEdit*>("edtCap")->text(), QString("10"));
            dialog->findChild<QPushButton*>("btnSave")->click();
        });
        click(open, "btnEdit");
        click(open, "btnSave");
        QCOMPARE(device->stored<CJTNasCfg>(JTDeviceIoCode::GetNasCfg).entries[2].capacity.value, 10);
    }

    // The client may have the page read again while a question or dialog is open.
    void editsStayWithTheirNetworkDisk()
    {
        const OpenPage open(SimulatedDevice::recorder(), networkDisksPage);
        const auto stored = [&] { return open.device->stored<CJTNasCfg>(JTDeviceIoCode::GetNasCfg); };
        // Shortens the list on the device and has the page read it, so all later disks move up by
        // one row.
        const auto removeFirst = [&] {
            CJTNasCfg fewer = stored();
            fewer.entries.erase(fewer.entries.begin());
            open.device->put(JTDeviceIoCode::GetNasCfg, fewer);
            open.page->refreshData();
        };
        auto* table = open.find<QTableWidget>("twNasInfo");
        // Row 7 is the last of eight. When the first entry goes during the dialog, row 7 no longer
        // exists, and the new path must land in row 6.
        table->selectRow(7);
        whenOpen<NasInfoDlg>([&](NasInfoDlg* dialog) {
            dialog->findChild<QLineEdit*>("edtFilePath")->setText("/attic");
            removeFirst();
            dialog->accept();
        });
        click(open, "btnEdit");
        QCOMPARE(cell(open, "twNasInfo", 6, 3), QString("/attic"));
        click(open, "btnSave");
        QCOMPARE(stored().entries[6].filePath, QString("/attic"));

        // Now the list shrinks from 7 to 6 while the question is open. The disk agreed to moves
        // from row 6 to row 5 and must be emptied there; deleting by the old row would reach
        // beyond the end.
        table->selectRow(6);
        setBoxResponder([&](const BoxRequest&) {
            removeFirst();
            return QMessageBox::Yes;
        });
        click(open, "btnDelete");
        // Six entries are left because of the two removals alone, as deleting merely empties an
        // entry.
        QCOMPARE(stored().entries.size(), std::size_t(6));
        QCOMPARE(stored().entries[5].filePath, QString());
    }

    void allBaysCanJoinAnArray()
    {
        const BoxAnswers boxes(QMessageBox::Yes);
        const auto device = SimulatedDevice::recorder();
        auto disks = device->stored<RaidDiskList>(CgiItem::HDD, -1);
        disks.slotCount = 32;
        // Bits 0 and 31, the first and the last of 32 bays. The last one sits in the sign bit of a
        // 32-bit int, where signed shifts or comparisons would go wrong.
        disks.selectableMask = 0x80000001;
        device->put(CgiItem::HDD, -1, disks);
        auto raids = device->stored<RaidVersionInfo>(CgiItem::HDDVersionRaid, -1);
        // Bits 1 and 30, shown to the user counted from 1 as "2,31".
        raids.arrays[0].diskMask = 0x40000002;
        device->put(CgiItem::HDDVersionRaid, -1, raids);
        const OpenPage open(device, raidPage);
        QCOMPARE(open.find<QTableWidget>("tableWidget_HDD")->rowCount(), 32);
        QCOMPARE(cell(open, "tableWidget_RAID", 0, 2), QString("2,31"));
        whenOpen<QDialog>([](QDialog* dialog) {
            // Button 31 is the last bay and has to arrive in the request as the single bit
            // 0x80000000.
            dialog->findChild<channelsPanel*>()->setBtnCheck(31, true);
            dialog->accept();
        });
        click(open, "btn_createRaid");
        QCOMPARE(device->calls(CgiItem::RaidCreate).at(0).sent<RaidCreateRequest>().diskMask, 0x80000000u);
    }

    void raidActionsTellTheirOutcome_data()
    {
        QTest::addColumn<QByteArray>("button");
        QTest::addColumn<int>("result");
        QTest::addColumn<QString>("text");
        const auto row = [](const char* button, int result, const char* text) {
            // Builds the row's name from button and result, for example "btn_set -12", so that
            // rows for the same button stay apart.
            QTest::addRow("%s %d", button, result) << QByteArray(button) << result << QString(text);
        };
        row("btn_set", 0, "K6779_Finish");
        row("btn_set", -12, "K6773_RAIDAlreadyExist");
        row("btn_set", -13, "K6345_Except");
        row("btn_set", 7, "K6345_Except");
        row("btn_deleteall", -11, "K6345_Except");
        // The same code means different things: -13 after creating says that no disk was selected,
        // while after btn_set it is just an exception.
        row("btn_createRaid", -13, "K6769_NoHardDiskIsSelected");
    }
    void raidActionsTellTheirOutcome()
    {
        QFETCH(QByteArray, button);
        QFETCH(int, result);
        QFETCH(QString, text);
        const BoxAnswers boxes(QMessageBox::Yes);
        const OpenPage open(SimulatedDevice::recorder(), raidPage);
        int questions = 0;
        open.device->handle(CgiItem::RaidStatus, [&, result](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            RaidStatus status;
            // Busy for two questions and done with the third. The result is held back until then,
            // so a page that read it too early would report the wrong outcome.
            status.busy = ++questions < 3;
            status.result = status.busy ? 0 : result;
            return out->take(status, status) ? 0 : -1;
        });
        hurryPolls(open.page);
        // Creating asks for the disks in a dialog first, which has to be confirmed before the
        // action starts; the other buttons have none.
        if (button == "btn_createRaid")
            whenOpen<QDialog>([](QDialog* dialog) { dialog->accept(); });
        click(open, button.constData());
        auto* refresh = open.find<QPushButton>("btn_refresh");
        // While the action runs the page may not be refreshed by hand, and the button must come
        // back once the outcome was told.
        QVERIFY(!refresh->isEnabled());
        const QString action = open.find<QPushButton>(button.constData())->text();
        // Two boxes in this order: the question, which begins with the button's own text, and the
        // outcome.
        QTRY_COMPARE(boxes.texts, QStringList({action + "\nK6768_CreatingRAIDTip", text}));
        QVERIFY(refresh->isEnabled());
        // Once the device is done the page must stop asking; a fourth question would show here.
        QCOMPARE(questions, 3);
    }

    void raidPageIsNeverLocked()
    {
        const BoxAnswers boxes(QMessageBox::Yes);
        const auto device = SimulatedDevice::recorder();
        // Set before the page opens, so its first reading fails and there are no arrays to delete.
        device->fail(CgiItem::HDDVersionRaid);
        const OpenPage open(device, raidPage);
        QVERIFY(!open.find<QPushButton>("btn_deleteall")->isEnabled());
        // The failure is used up, so this reading succeeds and makes the delete button usable.
        click(open, "btn_refresh");
        hurryPolls(open.page);
        // Here the order itself is refused, and the message follows at once.
        open.device->fail(CgiItem::RaidDelete);
        click(open, "btn_deleteall");
        QCOMPARE(boxes.texts.last(), QString("K6404_OperationFail"));
        // This time the order is accepted, but asking for its progress fails. The page has to give
        // up with a message and not wait for an end it cannot see.
        open.device->fail(CgiItem::RaidStatus);
        click(open, "btn_deleteall");
        // Two clicks with a question and a failure each make four boxes. The last one comes from
        // the later asking, so it has to be waited for.
        QTRY_COMPARE(boxes.texts.size(), 4);
        QCOMPARE(boxes.texts.last(), QString("K6404_OperationFail"));
        // After both kinds of failure the user can try again.
        QVERIFY(open.find<QPushButton>("btn_deleteall")->isEnabled());
    }
};

QTEST_MAIN(TestStorageDisks)
#include "test_storagedisks.moc"
