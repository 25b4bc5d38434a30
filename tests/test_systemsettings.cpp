// General settings with daylight saving, date and time, and the recorder's screens.

#include "pages/system/displayoutputs.h"
#include "pages/system/dstcfg.h"
#include "platform/config/storage.h"
#include "platform/kit/edits.h"
#include "tests/support.h"

#include <QApplication>
#include <QCheckBox>
#include <QPushButton>
#include <QRadioButton>
#include <QSignalSpy>
#include <QTimeEdit>
#include <QTranslator>

#include <ctime>

#include <sys/syscall.h>
#include <unistd.h>

namespace {

constexpr int GeneralPage = 2;
constexpr int TimePage = 3;
constexpr int DisplayPage = 51;

// Picks the item by its data, so the wording of the box doesn't matter. A failed QVERIFY returns
// from this helper only; the calling test is marked as failed but runs on.
void choose(const OpenPage& open, const char* box, const QVariant& value)
{
    auto* combo = open.find<QComboBox>(box);
    QVERIFY(combo->findData(value) >= 0);
    combo->setCurrentIndex(combo->findData(value));
}

QStringList items(const QComboBox* box)
{
    QStringList texts;
    for (int i = 0; i < box->count(); ++i)
        texts << box->itemText(i);
    return texts;
}

QStringList texts(const std::vector<Choice>& choices)
{
    QStringList found;
    for (const Choice& choice : choices)
        found << choice.text;
    return found;
}

// Takes the record the simulated recorder already holds, lets the test change a few fields and
// puts it back under the same code. This has to happen before the page opens, since the page shows
// what it reads then. Callers name the record type, as it can't be deduced from a lambda.
template <class Record>
std::shared_ptr<SimulatedDevice> recorderWith(quint32 code, const std::function<void(Record&)>& change)
{
    auto device = SimulatedDevice::recorder();
    auto record = device->stored<Record>(code);
    change(record);
    device->put(code, record);
    return device;
}

std::shared_ptr<SimulatedDevice> recorderWithout(FunctionOption option)
{
    return recorderWith<CJTAbilityFunctionOption>(JTDeviceIoCode::GetAbilityFunctionOption,
                                                  [=](auto& ability) { ability.functions.set(option, false); });
}

std::shared_ptr<SimulatedDevice> recorderAt(const CJTTime& time)
{
    return recorderWith<CJTTimeCfg>(JTDeviceIoCode::GetTimeCfg, [=](auto& cfg) {
        // Code 0 makes the given time count as UTC: zoneMovesTheClock starts at 18:15 and expects
        // 02:15 at eight hours east.
        cfg.zoneCode = 0;
        cfg.deviceTime = time;
    });
}

// Added to the boot clock by clock_gettime below. It is shared by all tests and never reset, so a
// test can rely only on the difference since its page opened.
qint64 secondsSlept = 0;

// The page may hear late of the time that passes.
void passSeconds(const OpenPage& open, int count)
{
    // Only direct children are searched, so that a timer inside one of the page's widgets isn't
    // taken for the page's clock.
    auto* clock = open.page->findChild<QTimer*>(QString(), Qt::FindDirectChildrenOnly);
    // Once stopped, the timer gives no ticks of its own, and the page moves on only when a test
    // says so. A count of 0 is still a tick and brings the display up to date.
    clock->stop();
    secondsSlept += count;
    // The signal is private to QTimer, so it is raised by name.
    QMetaObject::invokeMethod(clock, "timeout");
}

CJTGeneralCfg storedGeneral(const OpenPage& open)
{
    return open.device->stored<CJTGeneralCfg>(JTDeviceIoCode::GetGeneralCfg);
}

// Puts each translated key in angle brackets, which shows a test which texts went through
// translation.
class Brackets : public QTranslator {
public:
    // A translator that has loaded no file counts as empty, and Qt would install it without
    // announcing a change of language.
    bool isEmpty() const override { return false; }
    QString translate(const char*, const char* key, const char*, int) const override
    {
        return '<' + QString(key) + '>';
    }
};

}

// In place of the system's own, so that time passes as the tests say.
extern "C" Q_DECL_EXPORT int clock_gettime(clockid_t clock, timespec* time) noexcept
{
    // Goes to the kernel directly, since a call to clock_gettime would end up here again. Being
    // exported from the program, this definition is also the one that the shared libraries find.
    const long result = syscall(SYS_clock_gettime, clock, time);
    // Wall clock and monotonic clock stay true, so Qt's timers and the dates of the PC aren't
    // moved by the tests.
    if (clock == CLOCK_BOOTTIME)
        time->tv_sec += secondsSlept;
    return int(result);
}

Q_DECLARE_METATYPE(CJTDSTCfg)

class TestSystemSettings : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void hostNameIsCutBetweenCharacters_data()
    {
        QTest::addColumn<QString>("name");
        QTest::addColumn<int>("shown");
        QTest::addColumn<int>("beside"); // two bytes more
        // The field holds 63 bytes, so 63 of 70 letters are shown; after two more bytes are typed,
        // 61 of them still fit.
        QTest::newRow("one byte each") << QString(70, 'a') << 63 << 61;
        // In UTF-8 this letter takes two bytes, so 31 fit into 63. With two bytes typed before
        // them 30 remain, since 31 * 2 + 2 = 64 is too many.
        QTest::newRow("two bytes each") << QString(40, QChar(0xe9)) << 31 << 30;
    }
    void hostNameIsCutBetweenCharacters()
    {
        QFETCH(QString, name);
        QFETCH(int, shown);
        QFETCH(int, beside);
        const OpenPage open(recorderWith<CJTGeneralCfg>(JTDeviceIoCode::GetGeneralCfg,
                                                        [&](auto& general) { general.hostName = name; }),
                            GeneralPage);
        auto* edit = open.find<QLineEdit>("lineEditHostName");
        QCOMPARE(edit->text(), name.left(shown));
        open.save();
        // The page shows a shortened name but must not write it back unless it was edited.
        QCOMPARE(storedGeneral(open).hostName, name);

        // Typing at the front of a full field has to push characters off the end instead of being
        // refused.
        edit->setCursorPosition(0);
        QTest::keyClicks(edit, "bc");
        open.save();
        QCOMPARE(storedGeneral(open).hostName, "bc" + name.left(beside));
        edit->clear();
        open.save();
        // An empty field is not taken as a name, and the device keeps the one it had.
        QCOMPARE(storedGeneral(open).hostName, "bc" + name.left(beside));
    }

    void valuesWithoutItemStayAsRead()
    {
        const OpenPage open(recorderWith<CJTGeneralCfg>(JTDeviceIoCode::GetGeneralCfg, [](auto& general) {
            general.language = 77;
            general.languages = {8, 77, 0};
            general.dateFormat = 9;
            general.videoStandard = 2;
            general.videoStandardMask = 0b110;
        }), GeneralPage);
        // 77 is offered by the device but has no name here, so it gets no item.
        QCOMPARE(items(open.find<QComboBox>("cbLanguage")), QStringList({"Deutscher", "English"}));
        // Bit n of the mask offers standard n: 0b110 leaves out 0 and keeps 1, NTSC, and 2, SECAM.
        QCOMPARE(items(open.find<QComboBox>("cbVideoFormat")), QStringList({"NTSC", "SECAM"}));
        QCOMPARE(open.find<QComboBox>("cbVideoFormat")->currentText(), QString("SECAM"));

        auto* number = open.find<QLineEdit>("lineEditLoackNum");
        number->clear();
        // The leading zero disappears from the field as well as from the stored number.
        QTest::keyClicks(number, "05");
        QCOMPARE(number->text(), QString("5"));
        open.save();
        const CJTGeneralCfg stored = storedGeneral(open);
        QCOMPARE(stored.deviceNumber, 5);
        // Language and date format have no matching item to save from. Writing the new device
        // number must carry the values along as read, not replace them with those of some other
        // item.
        QCOMPARE(stored.language, 77);
        QCOMPARE(stored.dateFormat, 9);
    }

    void languagesNameThemselves()
    {
        // Made before the page, so it outlives it; its destructor removes it from the application,
        // which keeps later tests free of brackets.
        Brackets translator;
        QCoreApplication::installTranslator(&translator);
        const OpenPage open(recorderWith<CJTGeneralCfg>(JTDeviceIoCode::GetGeneralCfg,
                                                        [](auto& general) { general.languages = {16, 9, 0}; }),
                            GeneralPage);
        // Korean and English appear as they are whatever translator is installed, while the
        // Portuguese name is looked up.
        QCOMPARE(items(open.find<QComboBox>("cbLanguage")), QStringList({"Korean", "<Português>", "English"}));
    }

    void changesThatRestartTheDeviceAsk_data()
    {
        QTest::addColumn<QString>("box");
        QTest::addColumn<int>("value");
        QTest::addColumn<QString>("question");
        QTest::addColumn<bool>("reboots");
        QTest::newRow("language") << "cbLanguage" << 8 << "K6112_ChangeVideoFormatTip" << true;
        QTest::newRow("video standard") << "cbVideoFormat" << 1 << "K6112_ChangeVideoFormatTip" << true;
        // This change asks another question and doesn't count as a reboot, so the page reads the
        // settings again after saving.
        QTest::newRow("compression") << "m_cbEncode" << 0 << "K6113_NeedRestartDevice" << false;
    }
    void changesThatRestartTheDeviceAsk()
    {
        QFETCH(QString, box);
        QFETCH(int, value);
        QFETCH(QString, question);
        QFETCH(bool, reboots);
        BoxAnswers boxes(QMessageBox::No);
        const OpenPage open(SimulatedDevice::recorder(), GeneralPage);
        const QSignalSpy reboot(open.page, &CommonWidget::noteReboot);
        choose(open, qUtf8Printable(box), value);
        // Drops the calls made while opening and choosing, so that the check below sees only what
        // the save sends.
        open.device->clearCalls();
        open.save();
        QCOMPARE(boxes.texts, QStringList(question));
        // The question has to come before anything is written, or a refusal would be too late.
        QVERIFY(open.device->calls().empty());

        // The refused edit is still in the box, so a second save sends it without choosing again.
        boxes.answer = QMessageBox::Yes;
        open.save();
        QCOMPARE(open.device->calls(JTDeviceIoCode::SetGeneralCfg).size(), std::size_t(1));
        // A rebooting device can't be read, so in that case no reading may follow the write. The
        // signal is then expected exactly once, otherwise not at all.
        QCOMPARE(open.device->calls(JTDeviceIoCode::GetGeneralCfg).empty(), reboots);
        QCOMPARE(reboot.size(), int(reboots));
    }

    // The device takes the change, but can't be read after it.
    void editIsTakenBackAfterASave()
    {
        const OpenPage open(SimulatedDevice::recorder(), GeneralPage);
        choose(open, "cbDateFormat", 2);
        open.device->fail(JTDeviceIoCode::GetHDDCfg);
        open.save();
        QCOMPARE(storedGeneral(open).dateFormat, 2);
        // The page has to compare with what the device last took, not with what it last read.
        // Otherwise going back could pass for no change, and the device would keep 2.
        choose(open, "cbDateFormat", 0);
        open.save();
        QCOMPARE(storedGeneral(open).dateFormat, 0);
    }

    void withoutDiskNothingHappensWhenFull()
    {
        const OpenPage open(recorderWith<CJTHDDCfg>(JTDeviceIoCode::GetHDDCfg, [](auto& disks) {
            for (CJTHDDInfo& disk : disks.disks)
                disk.status = CJTHDDInfo::NoDisk;
        }), GeneralPage);
        QVERIFY(!open.find<QComboBox>("cbFullDisk")->isEnabled());
    }

    void daylightSavingHasABeginAndAnEnd_data()
    {
        QTest::addColumn<CJTDSTCfg>("rule");
        QTest::addColumn<bool>("valid");
        // A rule lists both times, then both weeks, then both weekdays. Week -1 is the last of the
        // month, and weekday 0 is Sunday.
        const auto byWeek = [](CJTTime begin, int beginWeek, CJTTime end, int endWeek) {
            return CJTDSTCfg{true, CJTDSTCfg::ByWeek, begin, end, beginWeek, endWeek, 0, 0};
        };
        const auto byDate = [](CJTTime begin, CJTTime end) {
            return CJTDSTCfg{true, CJTDSTCfg::ByDate, begin, end, 1, 1, 0, 0};
        };
        const CJTTime march{2024, 3, 31, 2, 0, 0};
        const CJTTime october{2024, 10, 27, 3, 0, 0};
        QTest::newRow("last Sundays") << byWeek(march, -1, october, -1) << true;
        // Rules by week repeat each year, so October to March is possible even though March comes
        // first in the calendar.
        QTest::newRow("over new year") << byWeek(october, -1, march, -1) << true;
        QTest::newRow("the same") << byWeek(march, 2, march, 2) << false;
        // -1 has to be ranked behind 4, not before 1 as its number suggests.
        QTest::newRow("last week after the fourth") << byWeek(march, 4, march, -1) << true;
        QTest::newRow("dates") << byDate(march, october) << true;
        // Dates count with their year: the end lies seven months before the begin. In the next row
        // 2025 puts it after the begin again.
        QTest::newRow("dates, turned round") << byDate(october, march) << false;
        QTest::newRow("dates over new year") << byDate(october, {2025, 3, 30, 2, 0, 0}) << true;
        // The times are in order, so it is the mode alone that makes the rule impossible.
        QTest::newRow("unknown mode") << CJTDSTCfg{true, 7, march, october, 1, 1, 0, 0} << false;
    }
    void daylightSavingHasABeginAndAnEnd()
    {
        QFETCH(CJTDSTCfg, rule);
        QFETCH(bool, valid);
        QCOMPARE(isPossible(rule), valid);
    }

    void daylightSavingRuleIsSavedWithThePage()
    {
        const BoxAnswers boxes;
        const OpenPage open(recorderWith<CJTGeneralCfg>(JTDeviceIoCode::GetGeneralCfg, [](auto& general) {
            general.dst = {true, CJTDSTCfg::ByDate, {2024, 3, 31, 2, 30, 0}, {2024, 10, 27, 3, 0, 0}, 4, -1, 3, 5};
        }), GeneralPage);
        // Has to be queued before the click below, because that click doesn't return while the
        // modal dialog is open. The timer then fires inside the dialog's own event loop.
        QTimer::singleShot(0, [&] {
            auto* dialog = qobject_cast<DSTCfg*>(QApplication::activeModalWidget());
            QVERIFY(dialog);
            dialog->findChild<QRadioButton*>("rb_week")->click();
            // Both rows now show the first Sunday of January, the second half an hour later.
            dialog->findChild<QPushButton*>("btn_save")->click();
            QVERIFY(!dialog->isVisible());
        });
        open.find<QPushButton>("btnDaylightSetting")->click();
        // No complaint came up: 2:30 and 3:00 on the same Sunday are far enough apart to be a
        // begin and an end.
        QCOMPARE(boxes.texts, QStringList());
        // Saving the dialog changes the rule held by the page only. The device gets it when the
        // page is saved, together with the check box.
        QCOMPARE(storedGeneral(open).dst.mode, int(CJTDSTCfg::ByDate));
        open.find<QCheckBox>("checkBoxDaylight")->click();
        open.save();

        const CJTDSTCfg stored = storedGeneral(open).dst;
        QCOMPARE(stored.enable, false);
        QCOMPARE(stored.mode, int(CJTDSTCfg::ByWeek));
        // Just the month went from 3 to 1. The day, which a rule by week doesn't use, and the
        // minute, which the dialog must not lose, are as before.
        QVERIFY(stored.begin == (CJTTime{2024, 1, 31, 2, 30, 0}));
        QVERIFY(stored.end == (CJTTime{2024, 1, 27, 3, 0, 0}));
        // Weeks 4 and -1 and weekdays 3 and 5 belonged to the rule by date and give way to what
        // the dialog showed.
        QCOMPARE(std::tuple(stored.beginWeek, stored.endWeek, stored.beginWeekday, stored.endWeekday),
                 std::tuple(1, 1, 0, 0));
    }

    void refusedDaylightSavingRuleChangesNothing()
    {
        const BoxAnswers boxes;
        const CJTDSTCfg before{true, CJTDSTCfg::ByWeek, {2024, 3, 1, 2, 0, 0}, {2024, 10, 1, 3, 0, 0}, -1, -1, 0, 0};
        CJTDSTCfg rule = before;
        DSTCfg dialog(rule, nullptr);
        const auto choose = [&](const char* name, int value) {
            auto* box = dialog.findChild<QComboBox*>(name);
            box->setCurrentIndex(box->findData(value));
        };
        // With March and 2 o'clock the end falls on the last Sunday of March at 2:00, the very
        // moment of the begin, which is refused.
        choose("cb_endMonth", 3);
        choose("cb_endHour", 2);
        // Without this the later check that the dialog stayed open would fail even if the refusal
        // worked.
        dialog.show();
        dialog.findChild<QPushButton*>("btn_save")->click();
        QCOMPARE(boxes.texts, QStringList("K4754_ErrMsgAboutTime"));
        QVERIFY(dialog.isVisible());
        // The dialog works on the caller's rule, so it may write to it only after the check has
        // passed.
        QVERIFY(rule.end == before.end);
    }

    void clockRunsOverMidnightUnlessItIsEdited()
    {
        // 2024 is a leap year, so three seconds lead to 29 February and not to 1 March.
        const OpenPage open(recorderAt({2024, 2, 28, 23, 59, 58}), TimePage);
        auto* time = open.find<QTimeEdit>("timeEdit");
        passSeconds(open, 0);
        const QTime shown = time->time(); // the device's clock may have run on before it was read
        passSeconds(open, 3);
        QCOMPARE(open.find<QDateEdit>("dateEdit")->date(), QDate(2024, 2, 29));
        // addSecs wraps at midnight just as the display must: 23:59:58 plus 3 is 00:00:01.
        QCOMPARE(time->time(), shown.addSecs(3));

        // With the focus in the field and a time entered, the display stands still, so the clock
        // can't overwrite what is being typed.
        time->setFocus();
        time->setTime({8, 0, 0});
        passSeconds(open, 2);
        QCOMPARE(time->time(), QTime(8, 0, 0));
        open.find<QPushButton>("btnRefresh")->setFocus();
        passSeconds(open, 1);
        // The edited time starts to run when the focus leaves. The two seconds spent in the field
        // aren't added, so one more second gives 8:00:01 and not 8:00:03.
        QCOMPARE(time->time(), QTime(8, 0, 1));
    }

    void aLookAtTheTimeLeavesTheClock()
    {
        const OpenPage open(recorderAt({2024, 2, 28, 12, 0, 0}), TimePage);
        auto* time = open.find<QTimeEdit>("timeEdit");
        // Focus without an edit also stops the display, but there is no new time to save.
        time->setFocus();
        const QTime shown = time->time();
        passSeconds(open, 2);
        QCOMPARE(time->time(), shown);
        open.save();
        const auto sent = open.device->calls(JTDeviceIoCode::SetTimeCfg).at(0).sent<CJTTimeCfg>().deviceTime;
        // What is sent is the running clock, at least two seconds past the shown text. Sending the
        // text would set the device back.
        QVERIFY2(sent.secondsOfDay() > shown.msecsSinceStartOfDay() / 1000, qPrintable(sent.text()));
    }

    // Silent devices and sleeping computers stop the page, but not the device's clock.
    void clockIsNotSetBack()
    {
        const OpenPage open(recorderAt({2024, 2, 28, 12, 0, 0}), TimePage);
        const QTime shown = open.find<QTimeEdit>("timeEdit")->time();
        // Time passes here without a tick, unlike in passSeconds. The page therefore has to read
        // the clock when it saves and can't count its own ticks. Noon plus an hour stays within
        // the day, so seconds of the day can be compared.
        secondsSlept += 3600;
        open.save();
        const auto sent = open.device->calls(JTDeviceIoCode::SetTimeCfg).at(0).sent<CJTTimeCfg>().deviceTime;
        QVERIFY2(sent.secondsOfDay() >= shown.msecsSinceStartOfDay() / 1000 + 3600, qPrintable(sent.text()));
    }

    void zoneMovesTheClock()
    {
        const OpenPage open(recorderAt({2024, 12, 31, 18, 15, 0}), TimePage);
        passSeconds(open, 0);
        auto* zones = open.find<QComboBox>("cb_TimeZone");
        const auto shown = [&] {
            return open.find<QDateEdit>("dateEdit")->date().toString(Qt::ISODate)
                + open.find<QTimeEdit>("timeEdit")->time().toString(" HH:mm");
        };
        // 18:15 plus eight hours is 02:15 on the next day, which moves the year as well.
        zones->setCurrentIndex(zones->findText("(UTC+08:00) conf_net.gmt+08"));
        QCOMPARE(shown(), QString("2025-01-01 02:15"));
        // Moves from the zone chosen before, not from the text as UTC: 02:15 less 11:30 is 14:45
        // on the day before.
        zones->setCurrentIndex(zones->findText("(UTC-03:30) conf_net.gmt-03:30"));
        QCOMPARE(shown(), QString("2024-12-31 14:45"));
        open.save();
        const auto stored = open.device->stored<CJTTimeCfg>(JTDeviceIoCode::GetTimeCfg);
        // The first 16 characters end with the minutes, as seconds may have run on.
        QCOMPARE(stored.deviceTime.text().left(16), QString("2024-12-31 14:45"));
        // -(3 * 3600 + 30 * 60) = -12600.
        QCOMPARE(findBy(timeZones(), &CJTTimeZone::id, stored.zoneCode)->utcOffsetSeconds, -12600);
        // The page shows the saved time unchanged; applying the offset once more would give 11:15.
        QCOMPARE(shown(), QString("2024-12-31 14:45"));
    }

    void deviceTakesTheTimeOfThePc_data()
    {
        QTest::addColumn<QByteArray>("zone");
        QTest::addColumn<int>("offset");
        // In a TZ rule a minus sign means east of Greenwich: 5 * 3600 + 45 * 60 = 20700.
        QTest::newRow("known offset") << QByteArray("XST-5:45") << 20700;
        // No entry of the zone table fits this offset, so one with offset 0 is stored.
        QTest::newRow("offset that no zone has") << QByteArray("XST-8:45") << 0;
    }
    void deviceTakesTheTimeOfThePc()
    {
        QFETCH(QByteArray, zone);
        QFETCH(int, offset);
        // The zone belongs to the whole process and has to be put back for later tests. tzset
        // makes the C library notice each change.
        const QByteArray before = qgetenv("TZ");
        qputenv("TZ", zone);
        tzset();
        {
            const OpenPage open(recorderAt({2001, 1, 1, 0, 0, 0}), TimePage);
            const qint64 earliest = QDateTime::currentSecsSinceEpoch();
            open.find<QPushButton>("btnSyncPCTime")->click();
            QCOMPARE(open.note(), QString("K6140_SynSuccess"));
            const auto stored = open.device->stored<CJTTimeCfg>(JTDeviceIoCode::GetTimeCfg);
            // The PC's clock runs on during the test, so the stored moment is held between a
            // reading before the click and one after it.
            QVERIFY(stored.deviceTime.toUnix() >= earliest);
            QVERIFY(stored.deviceTime.toUnix() <= QDateTime::currentSecsSinceEpoch());
            QCOMPARE(findBy(timeZones(), &CJTTimeZone::id, stored.zoneCode)->utcOffsetSeconds, offset);
        }
        // A null value means that the variable wasn't set at all, which differs from being set to
        // nothing.
        before.isNull() ? qunsetenv("TZ") : qputenv("TZ", before);
        tzset();
    }

    void screenModes_data()
    {
        QTest::addColumn<int>("arrangement");
        QTest::addColumn<quint32>("mask");
        QTest::addColumn<quint32>("extendedMask");
        QTest::addColumn<QStringList>("offered");
        const QString same = "K6741_SameSource";
        // An empty mask sets no limit. Otherwise bit 0 offers the common picture, bit 1 VGA first
        // and bit 2 HDMI first, as the next rows show.
        QTest::newRow("VGA, all") << 1 << 0u << 0u << QStringList({same, "VGA, HDMI", "HDMI, VGA"});
        QTest::newRow("VGA, two") << 1 << 0b011u << 0u << QStringList({same, "VGA, HDMI"});
        QTest::newRow("VGA, no common picture") << 1 << 0b100u << 0u << QStringList({"HDMI, VGA"});
        // The extended mask decides about the separate pictures and counts differently: its bit 1
        // is HDMI first, which the plain mask doesn't allow here.
        QTest::newRow("VGA, extended") << 1 << 0b011u << 0b10u << QStringList({same, "HDMI, VGA"});
        // For this arrangement the plain mask doesn't limit the modes: 0b010 still offers all
        // three.
        QTest::newRow("two HDMI, all") << 2 << 0b010u << 0u
                                       << QStringList({same, "VGA/HDMI1, HDMI2", "HDMI1, VGA/HDMI2"});
        QTest::newRow("two HDMI, extended") << 2 << 0u << 0b01u << QStringList({same, "VGA/HDMI1, HDMI2"});
        QTest::newRow("other outputs") << 3 << 0b010u << 0u << QStringList({same});
    }
    void screenModes()
    {
        QFETCH(int, arrangement);
        QFETCH(quint32, mask);
        QFETCH(quint32, extendedMask);
        QFETCH(QStringList, offered);
        CJTDisplayMode display;
        display.arrangement = arrangement;
        display.modeMask = mask;
        display.extendedModeMask = extendedMask;
        // The colons are needed, since the test method of the same name hides the function.
        QCOMPARE(texts(::screenModes(display)), offered);
    }

    void outputResolution()
    {
        BoxAnswers boxes(QMessageBox::No);
        auto device = recorderWithout(FunctionOption::DisplayMode);
        auto display = device->stored<CJTDisplayCfg>(JTDeviceIoCode::GetDisplayCfg);
        // Five codes lead to four items, sorted by size and not by code: 4 is 800*600 and comes
        // first, 7 is 2560*1440 and comes third.
        display.resolutions = {6, 0, 4, 42, 7};
        display.resolution = 7;
        device->put(JTDeviceIoCode::GetDisplayCfg, display);
        const OpenPage open(device, DisplayPage);
        const QSignalSpy reboot(open.page, &CommonWidget::noteReboot);
        auto* box = open.find<QComboBox>("comboBoxResolution");
        QCOMPARE(items(box), QStringList({"800*600", "1920*1080", "2560*1440", "3840*2160"}));
        QCOMPARE(box->currentText(), QString("2560*1440"));
        QVERIFY(!open.find<QComboBox>("cbDisplayMode")->isVisible());

        box->setCurrentText("800*600");
        open.save();
        QCOMPARE(boxes.texts, QStringList("K6797_ModifyImageRestartTip"));
        // The refusal leaves the old resolution on the device, but the new one in the box for the
        // next save.
        QCOMPARE(device->stored<CJTDisplayCfg>(JTDeviceIoCode::GetDisplayCfg).resolution, 7);
        boxes.answer = QMessageBox::Yes;
        open.save();
        QCOMPARE(device->stored<CJTDisplayCfg>(JTDeviceIoCode::GetDisplayCfg).resolution, 4);
        QCOMPARE(reboot.size(), 1);
        // Without the function the page must not even ask for the screen modes.
        QVERIFY(device->calls(JTDeviceIoCode::GetDisplayMode).empty());
    }

    void screensAreEditedOneByOne()
    {
        const BoxAnswers boxes(QMessageBox::Yes);
        const OpenPage open(SimulatedDevice::recorder(), DisplayPage);
        auto* brightness = open.find<QSlider>("horizontalSliderBrightness");
        auto* left = open.find<QSlider>("hsLeftMargin");
        brightness->setValue(61);
        open.find<QComboBox>("cbVideoOutput")->setCurrentIndex(1);
        // The sliders now show the second screen's own values. The 61 set before has to be kept
        // for the first screen, as it isn't saved yet.
        QCOMPARE(brightness->value(), 50);
        QCOMPARE(left->value(), 3);
        left->setValue(9);
        open.save();
        // Picture and margins change without a restart, so nothing is asked.
        QCOMPARE(boxes.texts, QStringList());
        QCOMPARE(open.note(), QString("K6140_SynSuccess"));
        const auto screens = open.device->stored<CJTDisplayMode>(JTDeviceIoCode::GetDisplayMode).screens;
        // One save writes the edits of both screens, and neither takes over a value of the other.
        QCOMPARE(std::tuple(screens[0].brightness, screens[0].marginLeft), std::tuple(61, 0));
        QCOMPARE(std::tuple(screens[1].brightness, screens[1].marginLeft), std::tuple(50, 9));
        const auto display = open.device->stored<CJTDisplayCfg>(JTDeviceIoCode::GetDisplayCfg);
        // The display record has margins of its own, and here they end up as those of the second
        // screen.
        QCOMPARE(std::tuple(display.marginLeft, display.marginRight), std::tuple(9, 2));
    }

    void marginIsTakenBackAfterASave_data()
    {
        QTest::addColumn<quint32>("failing");
        QTest::newRow("not read after it") << quint32(JTDeviceIoCode::GetDisplayCfg);
        QTest::newRow("screens not written") << quint32(JTDeviceIoCode::SetDisplayMode);
    }
    void marginIsTakenBackAfterASave()
    {
        QFETCH(quint32, failing);
        const OpenPage open(SimulatedDevice::recorder(), DisplayPage);
        auto* left = open.find<QSlider>("hsLeftMargin");
        const int before = left->value();
        // The second round goes back to the first margin. It is written only if the page remembers
        // what the device took in the first round, even though the save as a whole didn't succeed.
        for (const int margin : {before + 7, before}) {
            left->setValue(margin);
            // Set anew for each save, so both rounds meet the failure.
            open.device->fail(failing);
            open.save();
            QCOMPARE(open.device->stored<CJTDisplayCfg>(JTDeviceIoCode::GetDisplayCfg).marginLeft, margin);
        }
    }

    void screenThatTheDeviceLacksIsNotEdited()
    {
        const OpenPage open(recorderWith<CJTDisplayMode>(JTDeviceIoCode::GetDisplayMode,
                                                         [](auto& mode) { mode.screens.resize(1); }),
                            DisplayPage);
        auto* outputs = open.find<QComboBox>("cbVideoOutput");
        // Screen 0 comes second to show that the controls are enabled again, not just disabled
        // once.
        for (const int screen : {1, 0}) {
            outputs->setCurrentIndex(screen);
            for (const char* name : {"cbResolution_new", "hsLeftMargin", "horizontalSliderHue"})
                QCOMPARE(open.find<QWidget>(name)->isEnabled(), screen == 0);
        }
    }

    void changesOfTheScreensRestartTheDevice_data()
    {
        QTest::addColumn<QString>("box");
        QTest::addColumn<int>("value");
        QTest::newRow("mode") << "cbDisplayMode" << 2;
        QTest::newRow("resolution") << "cbResolution_new" << 3;
    }
    void changesOfTheScreensRestartTheDevice()
    {
        QFETCH(QString, box);
        QFETCH(int, value);
        BoxAnswers boxes(QMessageBox::No);
        const OpenPage open(SimulatedDevice::recorder(), DisplayPage);
        const QSignalSpy reboot(open.page, &CommonWidget::noteReboot);
        const QVariant before = open.find<QComboBox>(qUtf8Printable(box))->currentData();
        choose(open, qUtf8Printable(box), value);
        open.device->clearCalls();
        open.save();
        QCOMPARE(boxes.texts, QStringList("K6113_NeedRestartDevice"));
        QVERIFY(open.device->calls().empty());
        // With the old value back there is nothing to restart for, so this save asks no second
        // question.
        choose(open, qUtf8Printable(box), before);
        open.save();
        QCOMPARE(boxes.texts.size(), 1);

        boxes.answer = QMessageBox::Yes;
        choose(open, qUtf8Printable(box), value);
        const bool alarmStatus = open.find<QCheckBox>("cbAlarmStatus")->isChecked();
        // A change that belongs to the other record, so that both have to be written in one save.
        open.find<QCheckBox>("cbAlarmStatus")->click();
        open.device->clearCalls();
        open.save();
        // The restart comes last, and takes nothing along.
        QCOMPARE(open.device->calls().size(), std::size_t(2));
        QCOMPARE(open.device->calls(JTDeviceIoCode::SetDisplayMode).size(), std::size_t(1));
        // If the mode went first, the device could restart before it had taken the alarm setting.
        // Just two calls also mean that nothing is read afterwards.
        QCOMPARE(open.device->calls().back().name, QString("SetDisplayMode"));
        QCOMPARE(open.device->stored<CJTDisplayCfg>(JTDeviceIoCode::GetDisplayCfg).alarmStatus, !alarmStatus);
        QCOMPARE(reboot.size(), 1);
    }

    void screensThatFailLeaveTheRest_data()
    {
        QTest::addColumn<quint32>("failing");
        QTest::addColumn<QString>("note");
        QTest::addColumn<int>("modeWrites");
        // Screens that couldn't be read are left alone: their box is disabled, they aren't
        // written, and the save still counts as a success.
        QTest::newRow("read") << quint32(JTDeviceIoCode::GetDisplayMode) << "K6140_SynSuccess" << 0;
        // One attempt is made although just the check box was clicked. Its failure shows in the
        // note, but the display record is stored all the same.
        QTest::newRow("write") << quint32(JTDeviceIoCode::SetDisplayMode) << "K0645_SaveFailed" << 1;
    }
    void screensThatFailLeaveTheRest()
    {
        QFETCH(quint32, failing);
        QFETCH(QString, note);
        QFETCH(int, modeWrites);
        const auto device = SimulatedDevice::recorder();
        // Set before the page opens, because the reading that has to fail happens then.
        device->fail(failing, -1, 100);
        const OpenPage open(device, DisplayPage);
        // The box can be used only if the modes were read, which is the same case in which a write
        // is expected.
        QCOMPARE(open.find<QComboBox>("cbDisplayMode")->isEnabled(), modeWrites > 0);
        open.find<QCheckBox>("cbAlarmStatus")->click();
        open.save();
        QCOMPARE(open.note(), note);
        QCOMPARE(int(device->calls(JTDeviceIoCode::SetDisplayMode).size()), modeWrites);
        QVERIFY(device->stored<CJTDisplayCfg>(JTDeviceIoCode::GetDisplayCfg).alarmStatus);
    }
};

// Makes a QApplication first, without which no widget can be created.
QTEST_MAIN(TestSystemSettings)
#include "test_systemsettings.moc"
