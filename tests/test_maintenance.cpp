/*
 * Opens two settings pages against a simulated device, works their widgets by object name, and
 * compares what the device stored, which calls it received and what the page reported. A page
 * reads its settings on opening, so a test that needs special settings puts them on the device
 * first. Failures are arranged on the device ahead of the step that should meet them. Message
 * boxes and file dialogs are answered by helper objects, which must exist before the click that
 * needs them. The upgrade dialog is also driven directly, without its button.
 */
#include "pages/admin/firmwareupgrade.h"
#include "platform/config/account.h"
#include "platform/config/storage.h"
#include "platform/kit/labels.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QTableWidget>
#include <QTemporaryDir>
#include <QTimeEdit>

#include <thread>

namespace {

constexpr int MaintenancePage = 147;
constexpr int OnlineUsersPage = 165;

// The name is the widget's object name. QAbstractButton::click() does nothing on a disabled
// button, so a button that is wrongly disabled shows up as a missing call or text further on.
void click(const OpenPage& open, const char* name)
{
    open.find<QAbstractButton>(name)->click();
}

// A file as the user chooses it in the next dialog.
class ChosenFile {
public:
    // With contents, the file exists before the dialog is answered, as an import needs. Without
    // them only a path in an existing folder is handed out, as for saving.
    explicit ChosenFile(const QByteArray& contents = {})
        : name_(folder_.filePath("file"))
    {
        if (!contents.isEmpty()) {
            QFile file(name_);
            // A short write would leave a different file than the test believes in, so it ends the
            // run like a failed open.
            if (!file.open(QFile::WriteOnly) || file.write(contents) != contents.size())
                qFatal("no file");
        }
        // The responder keeps a pointer to this object, so it must not outlive it. A second
        // ChosenFile takes over from the first.
        setFileResponder([this](const FileRequest&) { return QStringList(name_); });
    }
    // Clears whichever responder is set, even one that belongs to a newer ChosenFile, so objects
    // that overlap have to end in reverse order.
    ~ChosenFile() { setFileResponder(nullptr); }

    const QString& name() const { return name_; }

private:
    // Must stay declared before name_, which is built from its path. Its destructor removes the
    // folder with the file.
    QTemporaryDir folder_;
    QString name_;
};

}

// QtTest runs each private slot as a test and feeds it the rows of the slot with the same name
// plus _data, so such pairs must be renamed together. QTEST compares with the column it names.
class TestMaintenance : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void keepsTheRestartSchedule()
    {
        const OpenPage open(SimulatedDevice::camera(), MaintenancePage); // takes whole hours only
        auto* time = open.find<QTimeEdit>("timeEdit");
        time->setTime({10, 45});
        // setTime() doesn't emit editingFinished(), so the end of typing is played here. That
        // signal makes the page cut 10:45 down to 10:00.
        Q_EMIT time->editingFinished();
        QCOMPARE(time->time(), QTime(10, 0));
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        const auto stored = [&] { return open.device->stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain); };
        QCOMPARE(stored().rebootHour, 10);

        // The first entry stands for rebootDay 0 and hides the time. The hour stored before must
        // still go along with the save, so it stays 10.
        open.find<QComboBox>("comboBox_Week")->setCurrentIndex(0);
        QVERIFY(time->isHidden());
        open.save();
        QCOMPARE(stored().rebootDay, 0);
        QCOMPARE(stored().rebootHour, 10);
    }

    void savesARestartTimeTakenBack()
    {
        const OpenPage open(SimulatedDevice::recorder(), MaintenancePage);
        auto* time = open.find<QTimeEdit>("timeEdit");
        const QTime before = time->time();
        time->setTime({5, 0});
        open.device->fail(JTDeviceIoCode::GetSystemMaintain); // the page is not read again after the save
        open.save();
        // The page has to compare with what it saved last, 5:00, and not with what it read on
        // opening. Otherwise the old time would look unchanged, nothing would be sent and the
        // device would stay at 5.
        time->setTime(before);
        open.save();
        QCOMPARE(open.device->stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain).rebootHour, before.hour());
    }

    void aLookAtTheRestartTimeKeepsItsMinute()
    {
        const auto device = SimulatedDevice::camera(); // takes whole hours only
        auto stored = device->stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain);
        stored.rebootMinute = 30;
        device->put(JTDeviceIoCode::GetSystemMaintain, stored);
        const OpenPage open(device, MaintenancePage);
        // The signal also comes when the field merely loses focus. Without an edit the time must
        // not be cut to the whole hour, or 30 would be saved as 0.
        Q_EMIT open.find<QTimeEdit>("timeEdit")->editingFinished();
        open.save();
        QCOMPARE(device->stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain).rebootMinute, 30);
    }

    void placesWhatTheDeviceCanRestore()
    {
        const auto device = SimulatedDevice::recorder();
        auto settings = device->stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain);
        settings.groupCapability = 0x1 | 0x4 | 0x10 | 0x20 | 0x40 | 0x80;
        device->put(JTDeviceIoCode::GetSystemMaintain, settings);
        const OpenPage open(device, MaintenancePage);
        click(open, "pushButton_Refresh");
        // Qt lays widgets out on a posted event, so positions are final only after the events have
        // run.
        QCoreApplication::processEvents();
        const auto place = [&](const char* name) { return open.find<QWidget>(name)->pos(); };
        // Encode and Smart together make up 0x8002 in restoresChosenGroups_data. Neither of those
        // two bits is in the capability set above, so there is no box to offer.
        QVERIFY(open.find<QWidget>("checkBox_Encode")->isHidden());
        QVERIFY(place("checkBox_Record").x() > place("checkBox_General").x());
        QCOMPARE(place("checkBox_Network").y(), place("checkBox_General").y());
        // Alarm starts a new row: it stands at the left edge under General, while Network still
        // shares General's row.
        QCOMPARE(place("checkBox_Alarm").x(), place("checkBox_General").x());
        QVERIFY(place("checkBox_Alarm").y() > place("checkBox_General").y());

        auto* all = open.find<QCheckBox>("checkBox_ALL");
        // ALL ticks the boxes on offer and leaves the hidden one alone, so a group the device
        // can't restore is not asked for.
        all->click();
        QVERIFY(open.find<QCheckBox>("checkBox_PTZ")->isChecked());
        QVERIFY(!open.find<QCheckBox>("checkBox_Encode")->isChecked());
        // ALL also follows the single boxes: it goes out when one of them does and comes back when
        // the last gap is closed.
        click(open, "checkBox_PTZ");
        QVERIFY(!all->isChecked());
        click(open, "checkBox_PTZ");
        QVERIFY(all->isChecked());
    }

    // "fails" names the device call that goes wrong, empty for none. "asks" tells whether a
    // confirmation comes first, "notices" counts the reboot signals, and "note" is the last text
    // in the page's label.
    void restoresChosenGroups_data()
    {
        QTest::addColumn<QStringList>("boxes");
        QTest::addColumn<QString>("fails");
        QTest::addColumn<quint32>("mask");
        QTest::addColumn<bool>("asks");
        QTest::addColumn<int>("notices");
        QTest::addColumn<QString>("note");
        const QString success = "K6403_OperationSuccess";
        const QString failure = "K6404_OperationFail";
        QTest::newRow("record") << QStringList("Record") << "" << 0x4u << false << 0 << success;
        QTest::newRow("general") << QStringList("General") << "" << 0x1u << true << 0 << success;
        // The restore succeeds but the reading after it fails. The page takes that silence for a
        // restart, hence one notice where plain "general" has none.
        QTest::newRow("general, then silence") << QStringList("General") << "GetSystemMaintain" << 0x1u << true << 1
                                               << success;
        QTest::newRow("network") << QStringList("Network") << "" << 0x10u << true << 1 << success;
        QTest::newRow("refused") << QStringList("General") << "RestoreDefaults" << 0x1u << true << 0 << failure;
        // 0x8002 is 0x8000 | 0x2, one bit for each box. The same failing call is an error for
        // General but counts as a restart here, so there is a notice and no failure text.
        QTest::newRow("encoding without answer")
            << QStringList({"Encode", "Smart"}) << "RestoreDefaults" << 0x8002u << true << 1 << "";
        // The top bit 0x80000000 goes along with the single groups, 0x2ff7f7. Bit 0x100000 is not
        // among them: that one belongs to the factory button, see factoryDefaultsComeAlone().
        QTest::newRow("all") << QStringList("ALL") << "" << 0x802ff7f7u << true << 1 << success;
    }
    void restoresChosenGroups()
    {
        QFETCH(QStringList, boxes);
        QFETCH(QString, fails);
        QFETCH(bool, asks);
        const BoxAnswers answers(QMessageBox::Yes);
        const OpenPage open(SimulatedDevice::recorder(), MaintenancePage);
        const QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        QVERIFY(!open.find<QWidget>("pushButton_Execute")->isEnabled());
        for (const QString& box : boxes)
            click(open, qPrintable("checkBox_" + box));
        // Set only after the page is open, so that its first reading still succeeds and the
        // failure hits the restore or the reading that follows it.
        if (!fails.isEmpty())
            open.device->fail(qPrintable(fails));
        click(open, "pushButton_Execute");
        QCOMPARE(answers.texts.size(), int(asks));
        QTEST(open.device->calls("RestoreDefaults").at(0).sent<CJTSystemMaintain>().restoreMask, "mask");
        QTEST(reboots.count(), "notices");
        QTEST(open.find<autoHideLabel>("label_Note2")->lastText(), "note");
    }

    // With a capability of 0 there are no group bits to add, so ALL sends the top bit by itself.
    // Ticking it off again leaves nothing chosen, and Execute is disabled.
    void restoresAllWhereNoGroupsAreNamed()
    {
        const BoxAnswers answers(QMessageBox::Yes);
        const auto device = SimulatedDevice::recorder();
        auto settings = device->stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain);
        settings.groupCapability = 0;
        device->put(JTDeviceIoCode::GetSystemMaintain, settings);
        const OpenPage open(device, MaintenancePage);
        click(open, "checkBox_ALL");
        click(open, "pushButton_Execute");
        QCOMPARE(answers.texts, QStringList("K6798_RestoreDefaultConfigTip"));
        QCOMPARE(device->calls("RestoreDefaults").at(0).sent<CJTSystemMaintain>().restoreMask, 0x80000000u);
        click(open, "checkBox_ALL");
        QVERIFY(!open.find<QWidget>("pushButton_Execute")->isEnabled());
    }

    void showsTheScheduleThatWasRestored()
    {
        const BoxAnswers answers(QMessageBox::Yes);
        const OpenPage open(SimulatedDevice::recorder(), MaintenancePage);
        auto* time = open.find<QTimeEdit>("timeEdit");
        const QTime factory = time->time();
        // QTime wraps at midnight, so an hour more differs from the factory time whatever that is.
        time->setTime(factory.addSecs(3600));
        open.save();
        click(open, "checkBox_General");
        click(open, "pushButton_Execute");
        QCOMPARE(time->time(), factory);
    }

    // The device restarts, and the page can't be read any more.
    void noOldScheduleIsSavedAfterARestore_data()
    {
        QTest::addColumn<QStringList>("buttons");
        QTest::newRow("all groups") << QStringList({"checkBox_ALL", "pushButton_Execute"});
        QTest::newRow("factory") << QStringList("pushButton_Restore");
    }
    void noOldScheduleIsSavedAfterARestore()
    {
        QFETCH(QStringList, buttons);
        const BoxAnswers answers(QMessageBox::Yes);
        const OpenPage open(SimulatedDevice::recorder(), MaintenancePage);
        // Meets the reading after the restore, so the widgets still show the schedule from before.
        // Saving that would overwrite the restored one, which is why save() has to report an error
        // and send nothing.
        open.device->fail("GetSystemMaintain");
        for (const QString& button : buttons)
            click(open, qPrintable(button));
        open.save();
        QVERIFY(open.notesError());
        QVERIFY(open.device->calls("SetSystemMaintain").empty());
    }

    void factoryDefaultsComeAlone()
    {
        BoxAnswers answers(QMessageBox::No);
        const OpenPage open(SimulatedDevice::recorder(), MaintenancePage);
        const QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        click(open, "checkBox_Record");
        click(open, "pushButton_Execute");
        // Refused with No, so no signal follows. The restore of Record before it gives none
        // either, which keeps the count at 0.
        click(open, "pushButton_Restore");
        QCOMPARE(reboots.count(), 0);
        answers.answer = QMessageBox::Yes;
        click(open, "pushButton_Restore");
        // One confirmed factory restore signals twice. A failing one still signals once, which
        // takes the count from 2 to 3 below, along with the failure text.
        QCOMPARE(reboots.count(), 2);
        QCOMPARE(open.device->calls("RestoreDefaults").back().sent<CJTSystemMaintain>().restoreMask, 0x100000u);
        open.device->fail("RestoreDefaults");
        click(open, "pushButton_Restore");
        QCOMPARE(reboots.count(), 3);
        QCOMPARE(open.find<autoHideLabel>("label_Note2")->lastText(), QString("K6404_OperationFail"));
    }

    // Checks the simulated device as much as the page, since other tests rely on its restore.
    // General leaves recording alone, ALL brings recording back but not the accounts, and the
    // factory button brings the accounts back too.
    void theDeviceRestoresWhatItIsTold()
    {
        const BoxAnswers answers(QMessageBox::Yes);
        const OpenPage open(SimulatedDevice::recorder(), MaintenancePage);
        const auto recording = [&] { return open.device->stored<CJTRecordCfg>(JTDeviceIoCode::GetRecordCfg); };
        const auto users = [&] { return open.device->stored<CJTUserAccount>(JTDeviceIoCode::GetUserAccount).groups.size(); };
        const CJTRecordCfg before = recording();
        // Empties both settings, so that whatever is there later can only have come from a
        // restore.
        const auto change = [&] {
            open.device->put(JTDeviceIoCode::GetRecordCfg, CJTRecordCfg());
            open.device->put(JTDeviceIoCode::GetUserAccount, CJTUserAccount());
        };
        change();
        click(open, "checkBox_General");
        click(open, "pushButton_Execute");
        QVERIFY(recording().records.empty());
        click(open, "checkBox_ALL");
        click(open, "pushButton_Execute");
        QCOMPARE(recording().records.size(), before.records.size());
        QCOMPARE(users(), std::size_t(0));
        click(open, "pushButton_Restore");
        QCOMPARE(users(), std::size_t(3));
    }

    void settingsGoIntoAFileAndBack()
    {
        const BoxAnswers answers(QMessageBox::Yes);
        const ChosenFile file;
        const OpenPage open(SimulatedDevice::recorder(), MaintenancePage);
        const QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        click(open, "pushButton_Export");
        QCOMPARE(answers.texts, QStringList("K6403_OperationSuccess"));
        const auto before = open.device->stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain);
        // Moves the schedule away from the exported one, so that the import has something to bring
        // back.
        open.find<QComboBox>("comboBox_Week")->setCurrentIndex(7);
        open.find<QTimeEdit>("timeEdit")->setTime({1, 2});
        open.save();

        const auto importShows = [&](const char* outcome) {
            // Registered before the click because the click opens the box. A wrong text makes
            // QCOMPARE return from this inner function before accept(), and the box is not closed
            // here.
            whenOpen<QMessageBox>([outcome](QMessageBox* box) {
                QCOMPARE(box->text(), QString(outcome));
                box->accept();
            });
            click(open, "pushButton_Import");
        };
        importShows("K6403_OperationSuccess");
        QCOMPARE(reboots.count(), 1);
        const auto after = open.device->stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain);
        QCOMPARE(after.rebootDay, before.rebootDay);
        QCOMPARE(after.rebootMinute, before.rebootMinute);
        // The page must have taken over the imported schedule. If it still held day 7 and 1:02,
        // this save would undo the import.
        open.save(); // the device may not have gone yet
        QCOMPARE(open.device->stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain).rebootDay, before.rebootDay);
        // Replaces the responder of the first file, so the next import gets contents that are no
        // export. It has to fail without another reboot signal.
        const ChosenFile other("something else");
        importShows("K6404_OperationFail");
        QCOMPARE(reboots.count(), 1);
    }

    void upgradesTheDevice()
    {
        BoxAnswers answers(QMessageBox::Yes);
        const OpenPage open(SimulatedDevice::recorder(), MaintenancePage);
        const QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        QVERIFY(!open.find<QWidget>("pushButton_Upgrade")->isEnabled());
        const ChosenFile firmware("firmware");
        click(open, "pushButton_Select");
        click(open, "pushButton_Upgrade");
        QCOMPARE(answers.texts, QStringList({"K6792_BeSureUpdate", "K6018_UpdateSuccess"}));
        QCOMPARE(reboots.count(), 1);
        QCOMPARE(open.device->calls("EndUpgrade").size(), std::size_t(1));

        open.save();
        // The chosen file stays selected, so Upgrade can be clicked again at once. The failed
        // start must show in the box and in the note, and the reboot count stays at 1.
        open.device->fail("StartUpgrade");
        click(open, "pushButton_Upgrade");
        QCOMPARE(answers.texts.last(), QString("K4723_UpFail"));
        QCOMPARE(open.note(), QString("K4723_UpFail"));
        QCOMPARE(reboots.count(), 1);
    }

    void showsHowFarTheUpgradeIs_data()
    {
        QTest::addColumn<int>("sent");
        QTest::addColumn<int>("total");
        QTest::addColumn<int>("shown"); // from 30 on
        // With a total the bar covers its first half: 37 of 100 gives 37 * 50 / 100 = 18. A total
        // of -1 means the second half: 7 gives 50 + 7 / 2 = 53. Results outside 0 to 100, such as
        // 50 + 250 / 2 = 175, leave the bar at 30. The two billion rows exceed a 32-bit int once
        // multiplied by 50.
        const std::tuple<int, int, int> rows[] = {
            {37, 100, 18}, {1, 3, 16}, {100, 100, 50}, {150, 100, 75}, {0, -1, 50}, {7, -1, 53}, {100, -1, 100},
            {-1, -1, 50},  {250, -1, 30}, {2000000000, 1, 30}, {-2000000000, 1, 30},
        };
        for (const auto& [sent, total, shown] : rows)
            QTest::addRow("%d of %d", sent, total) << sent << total << shown;
    }
    void showsHowFarTheUpgradeIs()
    {
        QFETCH(int, sent);
        QFETCH(int, total);
        upgradeDlg dialog({}, 0, nullptr);
        auto* bar = dialog.findChild<QProgressBar*>();
        // QProgressBar ignores a value outside its range, so a start value is needed to tell
        // "ignored" from "set to 0".
        bar->setValue(30);
        dialog.receiveValueChanged(sent, total);
        QTEST(bar->value(), "shown");
    }

    // Reports come during the start, more than once, and when all is over.
    void lateReportsAreHarmless()
    {
        const BoxAnswers answers;
        const OpenPage open(SimulatedDevice::recorder(), MaintenancePage);
        std::function<void(int, int)> report;
        open.device->handle("StartUpgrade", [&](const DeviceCall&, IJTConfig* in, IJTConfig*) {
            // A copy of the callback, kept so that it can still be called when the dialog and the
            // request are gone.
            report = dynamic_cast<const CJTSystemMaintain&>(*in).progress;
            // Reports from a foreign thread while StartUpgrade is still running. The join would
            // never return if a report waited for the thread that makes this call.
            std::thread([&] {
                report(0, 5);
                report(0, -1);
            }).join();
            return int(DeviceResult::Ok);
        });
        {
            // The inner block destroys the dialog before the last report, which must then reach
            // nobody.
            upgradeDlg dialog({}, open.page->deviceHandle, nullptr);
            QCOMPARE(dialog.exec(), int(QDialog::Rejected));
        }
        report(0, -1);
        // Delivers whatever that report may have queued. One box and one EndUpgrade prove that
        // neither the repeated nor the late report ended the upgrade again.
        QCoreApplication::processEvents();
        QCOMPARE(answers.texts, QStringList("K4723_UpFail"));
        QCOMPARE(open.device->calls("EndUpgrade").size(), std::size_t(1));
    }

    void sendsOnlineUsersAway_data()
    {
        QTest::addColumn<bool>("usesLong");
        QTest::addColumn<QString>("button");
        QTest::addColumn<int>("seconds");
        QTest::addColumn<int>("longSeconds");
        // All rows enter 300 seconds. Only a block for a user with usesLongSeconds carries it
        // whole, in longSeconds with seconds at 0. Disconnecting, or a user without the long
        // field, gets 255 in seconds, and longSeconds is 60.
        QTest::newRow("disconnect") << true << "btn_disconnect" << 255 << 60;
        QTest::newRow("block") << true << "btn_mask" << 0 << 300;
        QTest::newRow("block, short field") << false << "btn_mask" << 255 << 60;
    }
    void sendsOnlineUsersAway()
    {
        QFETCH(bool, usesLong);
        QFETCH(QString, button);
        const auto device = SimulatedDevice::recorder();
        auto online = device->stored<CJTOnlineUserCfg>(JTDeviceIoCode::GetOnlineUserCfg);
        online.users[1].usesLongSeconds = usesLong;
        device->put(JTDeviceIoCode::GetOnlineUserCfg, online);
        const OpenPage open(device, OnlineUsersPage);
        auto* table = open.find<QTableWidget>("tableWidget");
        QCOMPARE(open.find<QLineEdit>("lineEdit_time")->text(), QString("60"));
        // No row is selected yet, so nothing may be sent.
        click(open, qPrintable(button));
        QVERIFY(device->calls("SetOnlineUserCfg").empty());

        // What failed must not go along with the next.
        const BoxAnswers boxes;
        device->fail("SetOnlineUserCfg");
        table->selectRow(0);
        click(open, qPrintable(button));
        QCOMPARE(boxes.texts, QStringList("K6404_OperationFail"));
        open.find<QLineEdit>("lineEdit_time")->setText("300");
        table->selectRow(1);
        click(open, qPrintable(button));
        // The failed call was recorded as number 0, so this is the second. It carries the whole
        // list, and an action of 0 for the first user shows that the failed order was dropped.
        const auto& sent = dynamic_cast<const CJTOnlineUserCfg&>(*device->calls("SetOnlineUserCfg").at(1).out);
        QCOMPARE(sent.users[0].action, 0);
        QTEST(sent.users[1].seconds, "seconds");
        QTEST(sent.users[1].longSeconds, "longSeconds");
        QCOMPARE(table->rowCount(), 2);
        QVERIFY(table->selectedItems().isEmpty());
    }

    // One user without a login time is enough to drop the column. It stays away when the times
    // return, so the table doesn't change shape between refreshes, and the rows are still filled.
    void loginTimesStayAwayOnceMissing()
    {
        const auto device = SimulatedDevice::recorder();
        const auto online = device->stored<CJTOnlineUserCfg>(JTDeviceIoCode::GetOnlineUserCfg);
        const OpenPage open(device, OnlineUsersPage);
        auto* table = open.find<QTableWidget>("tableWidget");
        QCOMPARE(table->columnCount(), 4);
        auto without = online;
        without.users[1].loginTime = {};
        device->put(JTDeviceIoCode::GetOnlineUserCfg, without);
        click(open, "btn_refresh");
        QCOMPARE(table->columnCount(), 3);
        device->put(JTDeviceIoCode::GetOnlineUserCfg, online);
        click(open, "btn_refresh");
        QCOMPARE(table->columnCount(), 3);
        QCOMPARE(table->item(2, 0)->text(), QString("lisa"));
    }
};

QTEST_MAIN(TestMaintenance)
#include "test_maintenance.moc"
