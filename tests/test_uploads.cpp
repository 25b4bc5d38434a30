// What a device sends by itself: mail and FTP uploads, with their schedules.

#include "dialogs/copychannels.h"
#include "platform/config/advancednetwork.h"
#include "platform/kit/buttons.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QClipboard>
#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>
#include <QTimeEdit>

namespace {

// These numbers tell OpenPage which page to open. The tests that run on both pages also compare
// against them to pick the matching device code.
constexpr int emailPage = 14;
constexpr int ftpPage = 57;
// The value choose() looks up for the entry that stands for all channels or all days. It is below
// 0, so it cannot clash with a channel number or a day, which count from 0.
constexpr int All = -1;

// setText replaces the whole text in one step and is not held back by a validator. A test about
// what can be typed or pasted has to send keys or use paste() instead.
void type(const OpenPage& open, const char* edit, const QString& text)
{
    open.find<QLineEdit>(edit)->setText(text);
}

// Looks the entry up by its data, not by its row or its translated text. findData gives -1 for a
// value the box lacks, and setCurrentIndex(-1) then leaves nothing selected, so a wrong value
// shows up in later checks and not here.
void choose(const OpenPage& open, const char* box, const QVariant& value)
{
    auto* choices = open.find<QComboBox>(box);
    choices->setCurrentIndex(choices->findData(value));
}

QTime time(const OpenPage& open, const char* edit)
{
    return open.find<QTimeEdit>(edit)->time();
}

// Sets the time in one step, without passing through the values that typing would produce. With
// the defaults, an hour of 5 means 05:00:00.
void setTime(const OpenPage& open, const char* edit, int hour, int minute = 0, int second = 0)
{
    open.find<QTimeEdit>(edit)->setTime({hour, minute, second});
}

// Reads what the device holds, not what the page shows. The result is a copy, so a test that
// changes it has to put() it back before opening the page.
CJTEmailCfg email(const SimulatedDevice& device)
{
    return device.stored<CJTEmailCfg>(JTDeviceIoCode::GetEmailCfg);
}

CJTFtpCfg ftp(const SimulatedDevice& device)
{
    return device.stored<CJTFtpCfg>(JTDeviceIoCode::GetFtpCfg);
}

// Channels are given as the user reads them, counted from 1, while clickBtn counts from 0: "2"
// clicks button 1, which is channel 1 in the schedules.
void copyTo(const OpenPage& open, const QStringList& channels)
{
    // This has to be set up before the click below, because that click is what opens the dialog.
    // The list is captured by value, so the handler does not depend on the caller's argument.
    whenOpen<selectCopyChannelDlg>([channels](selectCopyChannelDlg* dialog) {
        auto* panel = dialog->findChild<channelsPanel*>();
        for (const QString& channel : channels)
            panel->clickBtn(channel.toInt() - 1);
        dialog->accept();
    });
    open.find<QPushButton>("pushButton_Copy")->click();
}

// The hour at which the first period of a day begins. at() throws if the channel has no schedule,
// and the period is used without a check, so the day must have at least one.
int beginHour(const CJTFtpInfo& entry, int channel, int day)
{
    return entry.guards.at(channel).GetPeriod(day, 0)->begin.hour;
}

}

// QTest::addColumn and QFETCH carry values as QVariant, which needs these types declared. The
// macro has to stand outside any namespace and before the first use.
Q_DECLARE_METATYPE(CJTTime)
Q_DECLARE_METATYPE(std::vector<int>)

class TestUploads : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // The first of five receivers is emptied and the third replaced. The empty one is dropped
    // instead of being stored as a blank, the later ones move up, and those behind the edited
    // fields keep their order.
    void receiversThatAreNotShownStay()
    {
        const auto device = SimulatedDevice::recorder();
        CJTEmailCfg stored = email(*device);
        stored.receivers = {"a@x.org", "b@x.org", "c@x.org", "d@x.org", "e@x.org"};
        device->put(JTDeviceIoCode::GetEmailCfg, stored);
        const OpenPage open(device, emailPage);
        type(open, "lineEdit_Receiver1", "");
        type(open, "lineEdit_Receiver3", "new@x.org");
        // A letter outside ASCII shows that the password survives the way to the device and back.
        // fromUtf8 decodes the bytes of the literal explicitly, here and in the comparison.
        type(open, "lineEdit_Password", QString::fromUtf8("pässword"));
        open.save();
        QCOMPARE(email(*device).receivers, (std::vector<QString>{"b@x.org", "new@x.org", "d@x.org", "e@x.org"}));
        QCOMPARE(email(*device).password, QString::fromUtf8("pässword"));
    }

    // After the first save the device holds just b, while the fields still show an empty first
    // line and b in the second. If the second save cut out the first stored receiver again, b
    // would be lost.
    void anEmptiedReceiverTakesNoOtherWithIt()
    {
        const auto device = SimulatedDevice::recorder();
        CJTEmailCfg stored = email(*device);
        stored.receivers = {"a@x.org", "b@x.org"};
        device->put(JTDeviceIoCode::GetEmailCfg, stored);
        const OpenPage open(device, emailPage);
        open.find<QLineEdit>("lineEdit_Receiver1")->clear();
        device->fail(JTDeviceIoCode::GetEmailCfg); // so the fields stay as they are
        open.save();
        open.save();
        QCOMPARE(email(*device).receivers, std::vector<QString>{"b@x.org"});
    }

    // What was typed into the mail fields before the switch went off is dropped: the old server
    // name stays, and the malformed sender does not stop the save. The schedule is still saved,
    // for channel 2 alone; channel 1 keeps its 8 o'clock.
    void mailSwitchedOffKeepsItsSettings()
    {
        const OpenPage open(SimulatedDevice::recorder(), emailPage);
        type(open, "lineEdit_SMTP", "typed");
        type(open, "lineEdit_Sender", "no address");
        open.find<QCheckBox>("checkBox_SMTP")->click();
        QVERIFY(!open.find<QLineEdit>("lineEdit_SMTP")->isEnabled());
        choose(open, "comboBox_Channel", 2);
        choose(open, "comboBox_Week", Monday);
        setTime(open, "timeEdit_Start1", 9);
        open.save();
        CJTEmailCfg after = email(*open.device);
        QVERIFY(!after.smtpEnable);
        QCOMPARE(after.serverName, QString("smtp.example.com"));
        QCOMPARE(after.editChannel, 2);
        QCOMPARE(after.schedules[2].GetPeriod(Monday, 0)->begin.hour, 9);
        QCOMPARE(after.schedules[1].GetPeriod(Monday, 0)->begin.hour, 8);
    }

    // It has no switch for it.
    void aCameraSendsMailWhateverItsSwitchSays()
    {
        const auto device = SimulatedDevice::camera();
        CJTEmailCfg stored = email(*device);
        stored.smtpEnable = false;
        device->put(JTDeviceIoCode::GetEmailCfg, stored);
        const OpenPage open(device, emailPage);
        QVERIFY(open.find<QLineEdit>("lineEdit_SMTP")->isEnabled());
        type(open, "lineEdit_SMTP", "new.example");
        open.save();
        // The new server name is stored although the switch says off, and the switch itself is
        // left as the device had it. Saving must not turn it on as a side effect.
        QCOMPARE(email(*device).serverName, QString("new.example"));
        QVERIFY(!email(*device).smtpEnable);
    }

    void mailAddressesAreChecked_data()
    {
        QTest::addColumn<QString>("address");
        QTest::addColumn<bool>("passes");
        // An empty field is no wrong address; it means that there is no such receiver.
        QTest::newRow("none") << "" << true;
        for (const char* address : {"night.shift@mail.example.com", "info@praxis.berlin", "anna+camera@example.com",
                                    "anna_b_@my-firm.co.uk", "o'neil@example.xn--p1ai"})
            QTest::newRow(address) << address << true;
        // These fail for different reasons: a last part of one letter, no @ at all, no dot after
        // it, two of them, an empty part between dots, two addresses in one field, and a name
        // around the address.
        for (const char* address : {"anna@example.c", "anna", "anna@example", "anna@@example.com", "anna@example..com",
                                    "a@x.org,b@x.org", "Anna <anna@example.com>"})
            QTest::newRow(address) << address << false;
    }
    void mailAddressesAreChecked()
    {
        QFETCH(QString, address);
        QFETCH(bool, passes);
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), emailPage);
        type(open, "lineEdit_Receiver2", address);
        open.save();
        QCOMPARE(boxes.texts, passes ? QStringList() : QStringList("K8542_EmailAddressInvalid"));
        // The bool becomes the expected number of writes: 1 for a good address, 0 for a wrong one.
        // A message alone would not prove that nothing was sent.
        QCOMPARE(open.device->calls(JTDeviceIoCode::SetEmailCfg).size(), std::size_t(passes));
    }

    // They were entered elsewhere, and are no reason to refuse a new password.
    void storedValuesBlockNoOtherEdit()
    {
        const BoxAnswers boxes;
        const auto device = SimulatedDevice::recorder();
        CJTEmailCfg mail = email(*device);
        mail.sender = "recorder";
        mail.receivers = {"anna@mailserver"};
        // Qt counts days from Monday as 1 to Sunday as 7. The remainder turns 7 into 0 and leaves
        // the rest alone, which gives the numbering of the schedules, with Sunday first.
        const int today = QDate::currentDate().dayOfWeek() % 7;
        *mail.schedules[0].GetPeriod(today, 0) = {CJTTime::ofDay(9), CJTTime::ofDay(8), 0};
        device->put(JTDeviceIoCode::GetEmailCfg, mail);
        CJTFtpCfg uploads = ftp(*device);
        // The FTP entry gets the same schedules, so its page also meets a period from 9 to 8 that
        // nobody touched there.
        uploads.entries[0].guards = mail.schedules;
        device->put(JTDeviceIoCode::GetFtpCfg, uploads);
        for (const int page : {emailPage, ftpPage}) {
            const OpenPage open(device, page);
            type(open, "lineEdit_Password", "new");
            open.save();
            QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        }
        QCOMPARE(boxes.texts, QStringList());
        // Joining the two passwords checks both pages in one comparison; if either save had not
        // arrived, the text would differ.
        QCOMPARE(email(*device).password + ftp(*device).entries[0].password, QString("newnew"));
    }

    // Removing the nine characters of "anna.berg" leaves "@example.com" for a moment, which is no
    // valid address. The field has to allow such states while typing and leave the judgement to
    // the save, or the keys for "bob" would have nothing to build on.
    void mailAddressesAreRetypedFromTheMiddle()
    {
        const OpenPage open(SimulatedDevice::recorder(), emailPage);
        auto* edit = open.find<QLineEdit>("lineEdit_Receiver1");
        edit->setText("anna.berg@example.com");
        edit->setCursorPosition(9);
        for (int i = 0; i < 9; ++i)
            QTest::keyClick(edit, Qt::Key_Backspace);
        QTest::keyClicks(edit, "bob");
        open.save();
        QCOMPARE(email(*open.device).receivers[0], QString("bob@example.com"));
    }

    void mailWorksWithoutSchedules()
    {
        const BoxAnswers boxes;
        const auto device = SimulatedDevice::recorder();
        CJTEmailCfg stored = email(*device);
        stored.schedules.clear();
        device->put(JTDeviceIoCode::GetEmailCfg, stored);
        const OpenPage open(device, emailPage);
        QVERIFY(!open.find<QTimeEdit>("timeEdit_Start1")->isEnabled());
        type(open, "lineEdit_SMTP", "new.example");
        open.save();
        QCOMPARE(email(*device).serverName, QString("new.example"));
        QVERIFY(email(*device).schedules.empty());

        // Nor does the order of times count where none are shown.
        auto ability = device->stored<CJTAbilityFunctionOption>(JTDeviceIoCode::GetAbilityFunctionOption);
        // With the schedule function off, a stored period from 9 to 8 cannot be corrected on the
        // page, so it must not block the save either.
        ability.functions.set(FunctionOption::EmailSchedule, false);
        device->put(JTDeviceIoCode::GetAbilityFunctionOption, ability);
        // The schedules were cleared above, so the index creates the one for channel 0 before its
        // day is filled.
        stored.schedules[0].days[std::size_t(QDate::currentDate().dayOfWeek() % 7)] = {
            {CJTTime::ofDay(9), CJTTime::ofDay(8), 0}};
        device->put(JTDeviceIoCode::GetEmailCfg, stored);
        const OpenPage without(device, emailPage);
        without.save();
        QVERIFY(!without.notesError());
        QCOMPARE(boxes.texts, QStringList());
    }

    // The device takes the schedules of channels one by one, and may refuse one in between.
    void mailScheduleIsTakenBackAfterHalfASave()
    {
        const auto device = SimulatedDevice::recorder();
        // Replaces the device's usual write: from what is sent it stores just the schedule of
        // editChannel. That makes a state possible in which one channel has been taken and the
        // next has not.
        device->takeOver<CJTEmailCfg, CJTEmailCfg>(JTDeviceIoCode::SetEmailCfg, [](CJTEmailCfg& stored, const auto& sent) {
            stored.schedules.at(sent.editChannel) = sent.schedules.at(sent.editChannel);
            return DeviceResult::Ok;
        });
        const SimulatedDevice::Store before = device->contents();
        const OpenPage open(device, emailPage);
        // Changes the start on channel 1 and goes back to channel 0, so that the edit is hidden
        // when the save runs. It returns the hour that was shown before, which is needed later to
        // undo the edit.
        const auto setStart = [&](int hour) {
            choose(open, "comboBox_Channel", 1);
            const int old = time(open, "timeEdit_Start1").hour();
            setTime(open, "timeEdit_Start1", hour);
            choose(open, "comboBox_Channel", 0);
            return old;
        };
        const int hour = setStart(5);
        // One write gets through before the failure. The checks after the save confirm it: an
        // error is noted, and yet the contents of the device have changed.
        device->fail(JTDeviceIoCode::SetEmailCfg, -1, 1, 1);
        open.save();
        QVERIFY(open.notesError());
        QVERIFY(!changes(before, device->contents()).isEmpty());
        // The page now shows again what it read at the start, but the device still has 5 o'clock
        // on channel 1. A save that compared with the first reading would find nothing to do and
        // leave the 5 there.
        setStart(hour);
        open.save();
        QCOMPARE(changes(before, device->contents()), QString());
    }

    void storedTimesAreShownAndKept_data()
    {
        QTest::addColumn<CJTTime>("stored");
        QTest::addColumn<QTime>("asBegin");
        QTest::addColumn<QTime>("asEnd");
        QTest::newRow("usual") << CJTTime::ofDay(7, 8, 9) << QTime(7, 8, 9) << QTime(7, 8, 9);
        // QTime ends at 23:59:59, so 24:00 can be stored but not shown as it is.
        QTest::newRow("end of the day") << CJTTime::ofDay(24) << QTime(23, 59, 59) << QTime(23, 59, 59);
        // 61 minutes are no time. Such a value is shown as the start of the day in the begin field
        // and as its end in the end field, so the two together span the whole day.
        QTest::newRow("no time") << CJTTime::ofDay(12, 61) << QTime(0, 0) << QTime(23, 59, 59);
    }
    void storedTimesAreShownAndKept()
    {
        QFETCH(CJTTime, stored);
        const auto device = SimulatedDevice::recorder();
        CJTEmailCfg settings = email(*device);
        settings.schedules[0].days[Monday][0] = {stored, stored, 0};
        device->put(JTDeviceIoCode::GetEmailCfg, settings);
        const OpenPage open(device, emailPage);
        choose(open, "comboBox_Week", Monday);
        QTEST(time(open, "timeEdit_Start1"), "asBegin");
        QTEST(time(open, "timeEdit_End1"), "asEnd");
        // The click edits the period without touching its times. The period is written, and the
        // times must go back as stored: 24:00 may not turn into the 23:59:59 on the screen.
        open.find<QCheckBox>("checkBox_enable_0")->click();
        open.save();
        const CJTTimePeriod after = *email(*device).schedules[0].GetPeriod(Monday, 0);
        QVERIFY(after.begin == stored && after.end == stored && after.IsEnabled(TimerPeriod));
    }

    void periodsBeginBeforeTheyEnd()
    {
        const BoxAnswers boxes;
        for (const int page : {emailPage, ftpPage}) {
            const OpenPage open(SimulatedDevice::recorder(), page);
            const auto code = page == emailPage ? JTDeviceIoCode::SetEmailCfg : JTDeviceIoCode::SetFtpCfg;
            const auto writes = [&] { return open.device->calls(code).size(); };
            // The limit is tested to the second: 8:00:01 to 8:00:00 is refused, while 8:00:00 to
            // 8:00:00 passes further down. Begin and end may be equal.
            setTime(open, "timeEdit_Start2", 8, 0, 1);
            setTime(open, "timeEdit_End2", 8);
            open.save();
            QCOMPARE(writes(), std::size_t(0));
            // The boxes are collected across both pages of the loop, so the latest text is the one
            // that belongs to this save.
            QCOMPARE(boxes.texts.last(), QString("K4754_ErrMsgAboutTime"));
            setTime(open, "timeEdit_Start2", 8);
            open.save();
            QCOMPARE(writes(), std::size_t(1));
        }
    }

    // Edits of a day that is no longer shown count like those on the screen.
    void hiddenPeriodsBeginBeforeTheyEnd()
    {
        const BoxAnswers boxes;
        for (const int page : {emailPage, ftpPage}) {
            const OpenPage open(SimulatedDevice::recorder(), page);
            choose(open, "comboBox_Week", Monday);
            setTime(open, "timeEdit_Start1", 9);
            setTime(open, "timeEdit_End1", 8);
            choose(open, "comboBox_Week", Tuesday);
            // On the FTP page the wrong period is hidden twice, behind another day and behind
            // another type.
            if (page == ftpPage)
                choose(open, "comboBox_Type", 1);
            open.save();
            QCOMPARE(boxes.texts.last(), QString("K4754_ErrMsgAboutTime"));
            QVERIFY(open.device->calls(page == emailPage ? JTDeviceIoCode::SetEmailCfg : JTDeviceIoCode::SetFtpCfg)
                        .empty());
            // Nothing was chosen since the refused save, so the page itself has gone back to the
            // period at fault. The next line relies on that and corrects the end right there.
            QCOMPARE(time(open, "timeEdit_Start1"), QTime(9, 0));
            setTime(open, "timeEdit_End1", 10);
            open.save();
            QVERIFY(!open.note().isEmpty() && !open.notesError());
        }
    }

    // Channels 3 and 1 are edited in that order, but written in ascending order. The channel on
    // the screen, 0, comes last and is written although it was not edited.
    void mailSchedulesAreWrittenChannelByChannel()
    {
        const OpenPage open(SimulatedDevice::recorder(), emailPage);
        for (const int channel : {3, 1, 0}) {
            choose(open, "comboBox_Channel", channel);
            if (channel)
                setTime(open, "timeEdit_Start1", 5);
        }
        open.save();
        std::vector<int> written;
        for (const DeviceCall& call : open.device->calls(JTDeviceIoCode::SetEmailCfg))
            written.push_back(call.sent<CJTEmailCfg>().editChannel);
        QCOMPARE(written, (std::vector<int>{1, 3, 0}));
    }

    void mailTestReportsItsOutcome_data()
    {
        QTest::addColumn<std::vector<int>>("states"); // as polled; below 0 the poll fails
        QTest::addColumn<QString>("message");
        // State 1 means that the test is still running, so the page has to ask again until another
        // state arrives.
        QTest::newRow("sent") << std::vector<int>{1, 2} << "K6306_TestMessageSentSuccessfully";
        QTest::newRow("no connection") << std::vector<int>{3} << "K6258_MailConnectFailed";
        QTest::newRow("refused") << std::vector<int>{4} << "K6308_E-mailError!";
        QTest::newRow("another user") << std::vector<int>{5} << "K6554_OtherUserTesting";
        QTest::newRow("unknown") << std::vector<int>{0} << "K6307_FailedToSendTestMessage";
        // A single failed poll does not end the test; after three in a row, as in the next row,
        // the page gives up.
        QTest::newRow("recovers") << std::vector<int>{-1, 2} << "K6306_TestMessageSentSuccessfully";
        QTest::newRow("no answer") << std::vector<int>{-1, -1, -1} << "K6307_FailedToSendTestMessage";
    }
    void mailTestReportsItsOutcome()
    {
        QFETCH(std::vector<int>, states);
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), emailPage);
        // The counter is atomic so that the handler may run on another thread than the checks. It
        // also picks the state for the next poll, and at() throws if the page asks more often than
        // the row provides for.
        std::atomic<std::size_t> polls{0};
        open.device->handle(JTDeviceIoCode::TestEmail, [&](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            const int state = states.at(polls++);
            dynamic_cast<CJTEmailCfg&>(*out).testState = state;
            // The state doubles as the result of the call: -1 stays -1 and makes the poll fail,
            // while 1 to 5 become 0, a success whose meaning lies in testState.
            return std::min(state, 0);
        });
        type(open, "lineEdit_SMTP", "typed.example");
        type(open, "lineEdit_Receiver1", "");
        open.find<QPushButton>("pushButton_EmailTest")->click();
        // Checked straight after the click: the fields are locked while the outcome is still to
        // come, and they have to be free again once the message has appeared.
        QVERIFY(!open.find<QWidget>("groupBox_Email")->isEnabled());
        QVERIFY(open.find<QWidget>("label_TestEmail")->isVisible());
        QTRY_COMPARE(boxes.texts.size(), 1);
        QTEST(boxes.texts[0], "message");
        QVERIFY(open.find<QWidget>("groupBox_Email")->isEnabled());
        QVERIFY(!open.find<QWidget>("label_TestEmail")->isVisible());
        QCOMPARE(polls.load(), states.size());
        // The test uses what is typed, without a save: the new server goes out, and the emptied
        // receiver is left out of the list. The stored server name stays as it was.
        const CJTEmailCfg tried = open.device->calls(JTDeviceIoCode::TestEmail)[0].sent<CJTEmailCfg>();
        QCOMPARE(tried.serverName, QString("typed.example"));
        QCOMPARE(tried.receivers, std::vector<QString>{"night.shift@example.com"});
        QCOMPARE(email(*open.device).serverName, QString("smtp.example.com"));
    }

    void ftpEditsEachEntryInItsPlace()
    {
        const auto device = SimulatedDevice::recorder();
        CJTFtpCfg stored = ftp(*device);
        CJTFtpInfo unknown = stored.entries[0];
        unknown.type = 7;
        // An entry of a type the page does not offer goes to the front, so rows and entries no
        // longer match: row 0 of the box is entry 1, row 1 is entry 2. Using the row as an index
        // would overwrite the unknown entry.
        stored.entries.insert(stored.entries.begin(), unknown);
        device->put(JTDeviceIoCode::GetFtpCfg, stored);
        const OpenPage open(device, ftpPage);
        auto* types = open.find<QComboBox>("comboBox_Type");
        QCOMPARE(types->count(), 2);
        type(open, "lineEdit_Host", "records.example");
        choose(open, "comboBox_Week", Monday);
        setTime(open, "timeEdit_Start1", 3);
        types->setCurrentIndex(1);
        QVERIFY(!open.find<QLineEdit>("lineEdit_Size")->isEnabled());
        // The 3 o'clock typed before belongs to the first type; the second shows its own schedule,
        // still at 8.
        QCOMPARE(time(open, "timeEdit_Start1"), QTime(8, 0));
        open.find<QCheckBox>("checkBox_FTP")->click();
        type(open, "lineEdit_Host", "pictures.example");
        open.save();

        CJTFtpCfg after = ftp(*device);
        QCOMPARE(after.entries[0].serverName, unknown.serverName);
        QCOMPARE(after.entries[1].serverName, QString("records.example"));
        QCOMPARE(after.entries[2].serverName, QString("pictures.example"));
        QCOMPARE(beginHour(after.entries[1], 0, Monday), 3);
        QCOMPARE(beginHour(after.entries[2], 0, Monday), 8);
    }

    void ftpScheduleGoesToAllThatAreChosen_data()
    {
        QTest::addColumn<int>("channel");
        QTest::addColumn<int>("day");
        QTest::newRow("one day") << 1 << int(Tuesday);
        QTest::newRow("all days") << 1 << All;
        QTest::newRow("all channels") << All << int(Tuesday);
        QTest::newRow("everything") << All << All;
    }
    void ftpScheduleGoesToAllThatAreChosen()
    {
        QFETCH(int, channel);
        QFETCH(int, day);
        const OpenPage open(SimulatedDevice::recorder(), ftpPage);
        choose(open, "comboBox_Channel", channel);
        choose(open, "comboBox_Week", day);
        setTime(open, "timeEdit_Start1", 5);
        open.save();
        CJTFtpInfo entry = ftp(*open.device).entries[0];
        for (int c = 0; c < 16; ++c) {
            // Both directions are checked: chosen days must begin at 5, and the others must not.
            // For "one day" that is channel 1 on Tuesday and none of the other 111 combinations.
            for (int d = Sunday; d <= Saturday; ++d)
                QCOMPARE(beginHour(entry, c, d) == 5, (channel == All || channel == c) && (day == All || day == d));
        }
    }

    // Monday is right, and all are to be like it.
    void ftpAllGetWhatIsShown_data()
    {
        QTest::addColumn<bool>("typed"); // beside what the device has
        QTest::newRow("as stored") << false;
        QTest::newRow("edited before") << true;
    }
    void ftpAllGetWhatIsShown()
    {
        QFETCH(bool, typed);
        const auto device = SimulatedDevice::recorder();
        CJTFtpCfg stored = ftp(*device);
        // Either the device already has 5 o'clock, or it has 6 and the 5 is typed later. The page
        // shows the same in both cases, and the outcome has to be the same too.
        stored.entries[0].guards.at(2).GetPeriod(Monday, 0)->begin = CJTTime::ofDay(typed ? 6 : 5);
        device->put(JTDeviceIoCode::GetFtpCfg, stored);
        const OpenPage open(device, ftpPage);
        choose(open, "comboBox_Channel", 2);
        choose(open, "comboBox_Week", Monday);
        if (typed)
            setTime(open, "timeEdit_Start1", 5);
        // Going from Monday to all days keeps Monday's times on the screen. Saving in this state
        // gives them to all days, and after the next choice to all channels as well, without a
        // further edit.
        choose(open, "comboBox_Week", All);
        choose(open, "comboBox_Channel", All);
        QCOMPARE(time(open, "timeEdit_Start1"), QTime(5, 0));
        open.save();
        const CJTFtpInfo entry = ftp(*device).entries[0];
        for (const int channel : {0, 2, 15}) {
            for (int day = Sunday; day <= Saturday; ++day)
                QCOMPARE(beginHour(entry, channel, day), 5);
        }
    }

    // The counterpart of ftpAllGetWhatIsShown: what is shown for all counts if it is still on the
    // screen at the save. Going on to a single day or channel, or reading again, leaves the
    // schedules alone.
    void ftpLookingAtAllSpreadsNothing_data()
    {
        QTest::addColumn<QByteArray>("box");
        QTest::addColumn<int>("next");
        QTest::newRow("then a day") << QByteArray("comboBox_Week") << int(Tuesday);
        QTest::newRow("then a channel") << QByteArray("comboBox_Channel") << 3;
        QTest::newRow("then a refresh") << QByteArray() << 0;
    }
    void ftpLookingAtAllSpreadsNothing()
    {
        QFETCH(QByteArray, box);
        QFETCH(int, next);
        const OpenPage open(SimulatedDevice::recorder(), ftpPage);
        const auto before = open.device->contents();
        choose(open, "comboBox_Week", Sunday); // unlike the other days
        choose(open, box == "comboBox_Channel" ? "comboBox_Channel" : "comboBox_Week", All);
        if (box.isEmpty())
            open.find<QPushButton>("pushButton_Refresh")->click();
        else
            choose(open, box.constData(), next);
        open.save();
        QVERIFY(!open.notesError());
        QCOMPARE(changes(before, open.device->contents()), QString());
    }

    // An actual edit made for all days is kept when a single day is chosen next. The later edit of
    // Tuesday wins for that day: 6 there, 5 on Friday.
    void ftpAnEditOfAllStaysWhenOneIsShown()
    {
        const OpenPage open(SimulatedDevice::recorder(), ftpPage);
        choose(open, "comboBox_Week", All);
        setTime(open, "timeEdit_Start1", 5);
        choose(open, "comboBox_Week", Tuesday);
        setTime(open, "timeEdit_Start1", 6);
        open.save();
        const CJTFtpInfo entry = ftp(*open.device).entries[0];
        QCOMPARE(beginHour(entry, 0, Friday), 5);
        QCOMPARE(beginHour(entry, 0, Tuesday), 6);
    }

    // A day may have fewer periods than the others.
    void ftpAllKeepPeriodsThatAreNotShown()
    {
        const auto device = SimulatedDevice::recorder();
        CJTFtpCfg stored = ftp(*device);
        // Monday is left with one period, and all days are then shown as Monday is. The second
        // period of the others has no counterpart on the screen and must not be cut off or
        // cleared.
        stored.entries[0].guards.at(0).days[Monday].resize(1);
        device->put(JTDeviceIoCode::GetFtpCfg, stored);
        const OpenPage open(device, ftpPage);
        choose(open, "comboBox_Week", Monday);
        choose(open, "comboBox_Week", All);
        open.save();
        // Returns the period as a copy, because the settings passed in may be a temporary that is
        // gone after the comparison.
        const auto evening = [](const CJTFtpCfg& ftp) { return *ftp.entries[0].guards.at(0).GetPeriod(Friday, 1); };
        QVERIFY(evening(ftp(*device)) == evening(stored));
    }

    void ftpAnotherTypeStartsWithASingleDay()
    {
        const OpenPage open(SimulatedDevice::recorder(), ftpPage);
        choose(open, "comboBox_Channel", 3);
        choose(open, "comboBox_Week", Tuesday);
        choose(open, "comboBox_Channel", All);
        choose(open, "comboBox_Week", All);
        choose(open, "comboBox_Type", 1);
        // Changing the type goes back to the last single channel and day. Otherwise the choice of
        // all would carry over, and a save would level the schedules of the second entry, which
        // the last check rules out.
        QCOMPARE(open.find<QComboBox>("comboBox_Channel")->currentData().toInt(), 3);
        QCOMPARE(open.find<QComboBox>("comboBox_Week")->currentData().toInt(), int(Tuesday));
        const auto before = ftp(*open.device).entries[1].guards;
        type(open, "lineEdit_Host", "pictures.example");
        open.save();
        QCOMPARE(ftp(*open.device).entries[1].serverName, QString("pictures.example"));
        QVERIFY(ftp(*open.device).entries[1].guards == before);
    }

    // Here all days are left by changing the type, after Monday was edited. The first entry still
    // gets 5 o'clock on all days, while the second keeps its 8.
    void ftpKeepsWhatAllAreToGetBesideTheOtherEntry()
    {
        const OpenPage open(SimulatedDevice::recorder(), ftpPage);
        choose(open, "comboBox_Week", Monday);
        setTime(open, "timeEdit_Start1", 5);
        choose(open, "comboBox_Week", All);
        choose(open, "comboBox_Type", 1);
        open.save();
        const CJTFtpCfg after = ftp(*open.device);
        QCOMPARE(beginHour(after.entries[0], 0, Friday), 5);
        QCOMPARE(beginHour(after.entries[1], 0, Friday), 8);
    }

    void ftpEditTakenBackIsNone()
    {
        const OpenPage open(SimulatedDevice::recorder(), ftpPage);
        const auto before = open.device->contents();
        choose(open, "comboBox_Week", Sunday);
        auto* box = open.find<QCheckBox>("checkBox_Event1");
        // Two clicks cancel each other out, so the save has to leave the device as it was.
        box->click();
        box->click();
        open.save();
        QCOMPARE(changes(before, open.device->contents()), QString());

        // Unless it was saved.
        const bool wasOn = box->isChecked();
        box->click();
        open.device->fail(JTDeviceIoCode::GetFtpCfg); // so the page is not read again
        open.save();
        // The box is back to what the page first read, but the device now has the opposite from
        // the save before. The page has to compare with what it saved last, or it would take this
        // click for no edit.
        box->click();
        open.save();
        QCOMPARE(ftp(*open.device).entries[0].guards.at(0).GetPeriod(Sunday, 0)->IsEnabled(MotionPeriod), wasOn);
    }

    void ftpChannelGetsAScheduleWithItsFirstEdit()
    {
        const auto device = SimulatedDevice::recorder();
        CJTFtpCfg stored = ftp(*device);
        stored.entries[0].guards.erase(4);
        device->put(JTDeviceIoCode::GetFtpCfg, stored);
        const OpenPage open(device, ftpPage);
        choose(open, "comboBox_Channel", 4);
        QCOMPARE(time(open, "timeEdit_End2"), QTime(23, 59, 59));
        // Looking at a channel without a schedule, and saving, must not create one. The times
        // shown for it are defaults and not stored values.
        open.save();
        QCOMPARE(ftp(*device).entries[0].guards.count(4), std::size_t(0));
        choose(open, "comboBox_Week", Friday);
        // The first edit creates the schedule, with just this flag set on this day. The other days
        // are filled in with nothing enabled.
        open.find<QCheckBox>("checkBox_Alarm2")->click();
        open.save();
        const CJTAlarmScheduleCfg added = ftp(*device).entries[0].guards.at(4);
        QVERIFY(added.GetPeriod(Friday, 1)->IsEnableJustType(AlarmPeriod));
        QVERIFY(!added.GetPeriod(Monday, 1)->IsHaveAnyEnable());
    }

    void ftpDirectoriesHaveNoSpecialCharacters()
    {
        const auto device = SimulatedDevice::recorder();
        CJTFtpCfg stored = ftp(*device);
        stored.entries[0].directory = "site/a";
        device->put(JTDeviceIoCode::GetFtpCfg, stored);
        const OpenPage open(device, ftpPage);
        auto* edit = open.find<QLineEdit>("lineEdit_Dir");
        edit->setCursorPosition(5);
        // Typed characters are judged one by one: x and y arrive, * and / do not. The slash that
        // was stored stays, although it could not be typed.
        QTest::keyClicks(edit, "x*/y");
        QCOMPARE(edit->text(), QString("site/xya"));
        QCOMPARE(open.note(), QString("K6477_FilenameContainTip\\ / : * ? \" < > |"));
        // Pasted text is taken or refused as a whole; b and c are not let in without the character
        // between them.
        QGuiApplication::clipboard()->setText("b|c");
        edit->paste();
        QCOMPARE(edit->text(), QString("site/xya"));
        edit->selectAll();
        QGuiApplication::clipboard()->setText("other");
        edit->paste();
        QCOMPARE(edit->text(), QString("other"));
    }

    void ftpCopyStopsAtTheFirstFailure()
    {
        const OpenPage open(SimulatedDevice::recorder(), ftpPage);
        choose(open, "comboBox_Week", Monday);
        setTime(open, "timeEdit_Start1", 6);
        // Two writes succeed, one for the channel on the screen and one for the first target. The
        // third, for channel 2, fails and is reported as 3, as the user counts. Channel 3 is then
        // not tried and stays at 8.
        open.device->fail(JTDeviceIoCode::SetFtpCfg, -1, 1, 2);
        copyTo(open, {"2", "3", "4"});
        QCOMPARE(open.note(), QString("K0478_Channel:3 K0645_SaveFailed"));
        const CJTFtpInfo entry = ftp(*open.device).entries[0];
        QCOMPARE(beginHour(entry, 0, Monday), 6);
        QCOMPARE(beginHour(entry, 1, Monday), 6);
        QCOMPARE(beginHour(entry, 2, Monday), 8);
        QCOMPARE(beginHour(entry, 3, Monday), 8);
    }

    void ftpCopyTakesAllEdits()
    {
        const OpenPage open(SimulatedDevice::recorder(), ftpPage);
        type(open, "lineEdit_Host", "records.example");
        choose(open, "comboBox_Week", Monday);
        setTime(open, "timeEdit_Start1", 6);
        // Moves away from the edited day, so that the copy has to include an edit that is no
        // longer shown. The host name has nothing to do with channels, yet it is saved along with
        // them.
        choose(open, "comboBox_Week", Tuesday);
        copyTo(open, {"2"});
        const CJTFtpCfg after = ftp(*open.device);
        QCOMPARE(after.entries[0].serverName, QString("records.example"));
        QCOMPARE(beginHour(after.entries[0], 0, Monday), 6);
        QCOMPARE(beginHour(after.entries[0], 1, Monday), 6);
    }

    void ftpTestReportsItsOutcome_data()
    {
        QTest::addColumn<int>("result");
        QTest::addColumn<QString>("message");
        QTest::newRow("works") << 0 << "K6309_FTPServerAvailable";
        QTest::newRow("no connection") << 1 << "K6259_ServerConnectionFails";
        QTest::newRow("wrong login") << 2 << "K6311_UserPwderror!";
        // A result without a message of its own is treated like a call that failed: both say that
        // the server is unavailable.
        QTest::newRow("other") << 7 << "K6310_FTPServerUnavailable";
        QTest::newRow("no answer") << -1 << "K6310_FTPServerUnavailable";
    }
    void ftpTestReportsItsOutcome()
    {
        QFETCH(int, result);
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), ftpPage);
        open.device->handle(JTDeviceIoCode::TestFtp, [=](auto&&...) { return result; });
        type(open, "lineEdit_Host", "typed.example");
        open.find<QPushButton>("pushButton_Test")->click();
        QTRY_COMPARE(boxes.texts.size(), 1);
        QTEST(boxes.texts[0], "message");
        const DeviceCall tried = open.device->calls(JTDeviceIoCode::TestFtp)[0];
        // The test sends the single entry on the screen, not the whole list, and with the typed
        // host. The device keeps its stored host name.
        QCOMPARE(tried.sent<CJTFtpInfo>().serverName, QString("typed.example"));
        QCOMPARE(ftp(*open.device).entries[0].serverName, QString("ftp.example.com"));
    }

    // What was wrong while mail was off comes into force.
    void mailIsNotSwitchedOnWithAWrongAddress()
    {
        const BoxAnswers boxes;
        const auto device = SimulatedDevice::recorder();
        auto mail = device->stored<CJTEmailCfg>(JTDeviceIoCode::GetEmailCfg);
        mail.smtpEnable = false;
        mail.sender = "recorder";
        device->put(JTDeviceIoCode::GetEmailCfg, mail);
        const ReadPage open(device, 14);
        // In storedValuesBlockNoOtherEdit mail is on already, and a wrong stored sender does not
        // matter. Here the click is what would put it to use, so the save is refused although the
        // address was not edited.
        open.find<QCheckBox>("checkBox_SMTP")->click();
        open.save();
        QCOMPARE(boxes.texts, QStringList("K8542_EmailAddressInvalid"));
    }
};

// Creates the QApplication that the widgets need and runs the slots. As the class is declared in a
// .cpp file, its moc output has to be included below.
QTEST_MAIN(TestUploads)
#include "test_uploads.moc"
