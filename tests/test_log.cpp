/*
 * Tests the log page: the wording of records, and the query, backup, clearing and filter settings
 * behind its buttons. Wording is checked by calling logRecordText(), mostly under a Marked
 * translator whose known places show which values are filled in. The other tests open the page on
 * a simulated device, click buttons by object name and compare the rows, the texts of message
 * boxes, the calls received or the file written. The file responder is shared state, so a test
 * that sets it has to take it back.
 */
#include "pages/admin/logfilter.h"
#include "pages/admin/logtexts.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QDateTimeEdit>
#include <QTableWidget>
#include <QTemporaryDir>
#include <QTranslator>

namespace {

constexpr int LogPage = 6;

// Every text is the key with these places, or what the key stands for.
class Marked : public QTranslator {
public:
    // Installs itself, and QTranslator's destructor takes it out again, so the texts hold for the
    // scope of the object. The translator installed last is asked first.
    explicit Marked(const QString& places)
        : places_(places)
    {
        QCoreApplication::installTranslator(this);
    }
    // With no file loaded the base class would report true, and installTranslator() sends no
    // LanguageChange event for an empty translator.
    bool isEmpty() const override { return false; }
    QString translate(const char*, const char* key, const char*, int) const override
    {
        return qstrcmp(key, "info_log.logConfSaveformat") == 0 ? "%s saved" : places_;
    }

private:
    QString places_;
};

CJTLogInfo record(quint32 type, std::optional<QByteArray> memo = {})
{
    CJTLogInfo record;
    record.type = type;
    record.number = 3;
    // The largest 32-bit value would show as -1 if it were taken for signed. The %1 in the text
    // would be filled by mistake if the text served as a pattern for QString::arg.
    record.data = 4294967295;
    record.text = "text %1";
    record.memo = std::move(memo);
    return record;
}

std::shared_ptr<SimulatedDevice> deviceWith(int records)
{
    const auto device = SimulatedDevice::recorder();
    CJTLog log;
    for (int i = 0; i < records; ++i) {
        log.records.push_back(record(0x40001));
        log.records.back().time = CJTTime::now();
        log.records.back().text = QString("a\r\nb%1").arg(i);
    }
    device->put(JTDeviceIoCode::QueryLog, log);
    return device;
}

int rows(const OpenPage& open)
{
    return open.find<QTableWidget>("tableViewInfo")->rowCount();
}

void click(const OpenPage& open, const char* name)
{
    open.find<QAbstractButton>(name)->click();
}

}

Q_DECLARE_METATYPE(std::optional<QByteArray>)

class TestLog : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void textsTakeTheirValues_data()
    {
        QTest::addColumn<quint32>("type");
        QTest::addColumn<std::optional<QByteArray>>("memo");
        QTest::addColumn<QString>("places");
        QTest::addColumn<QString>("text");
        using Memo = std::optional<QByteArray>;
        const auto row = [](const char* name, quint32 type, const Memo& memo, const char* places, const char* text) {
            QTest::newRow(name) << type << memo << QString(places) << QString(text);
        };
        row("key", 0x10000, {}, "%d %s", "%d %s");
        row("saved", 0x28003, {}, "A %1", "A %1 saved");
        row("number", 0x30001, {}, "%d, %D, %d", "3, %D, 3");
        row("number without place", 0x30001, {}, "A", "A");
        row("data", 0x40005, {}, "<%d>", "<4294967295>");
        // The first byte of the memo follows the slash as a signed number: 2 gives /2, 0xff gives
        // /-1. An empty memo counts as 0 and a missing one adds nothing, so the two must stay
        // apart.
        row("area", 0x40011, QByteArray(1, 2), "<%1>", "<4294967295>/2");
        row("high area", 0x40011, QByteArray("\xff"), "A", "A/-1");
        row("area 0", 0x40011, QByteArray(), "A", "A/0");
        row("no area", 0x40011, {}, "A", "A");
        // The memo is UTF-8, and its own %s must survive: what is filled in is not searched for
        // places again. Without a memo the place becomes empty.
        row("memo", 0x60001, QByteArray("J\xc3\xb6 %s"), "%s left", "J\xc3\xb6 %s left");
        row("no memo", 0x60001, {}, "%s left", " left");
        row("text", 0x20001, {}, "<%s>", "<text %1>");
        row("number and text", 0x40001, {}, "%s: %d", "text %1: 3");
        row("unknown", 0x4004c, {}, "%d", "%d");
        row("unknown type", 0x90000, {}, "%d", "%d");
    }
    void textsTakeTheirValues()
    {
        QFETCH(quint32, type);
        QFETCH(std::optional<QByteArray>, memo);
        QFETCH(QString, places);
        const Marked texts(places);
        QTEST(logRecordText(record(type, memo)), "text");
    }

    void loginsNameTheirOrigin()
    {
        const Marked texts("%s in");
        CJTLogInfo login = record(0x60000, QByteArray("joe"));
        QCOMPARE(logRecordText(login), QString("joe in"));
        login.description = "10.0.0.5";
        QCOMPARE(logRecordText(login), QString("joe in-10.0.0.5"));
    }

    void codesHaveTheirOwnTexts()
    {
        // No translator is installed here, so the key itself comes back and shows which text was
        // chosen.
        QCOMPARE(logRecordText(record(0x10000)), QString("info_log.logReboot"));
        QCOMPARE(logRecordText(record(0x4005c)), QString("K8527_PPAreaInVehcEnd"));
        QCOMPARE(logRecordText(record(0x80001)), QString("LOG_SEARCHLOG"));
        for (const quint32 other : {0u, 0x20000u, 0x28000u, 0x280c9u, 0x80002u, 0xffffffffu})
            QCOMPARE(logRecordText(record(other)), QString("info_log.cfg_comm"));
    }

    void turnsPages()
    {
        const BoxAnswers boxes;
        const OpenPage open(deviceWith(901), LogPage);
        const auto ways = [&] {
            return std::pair(open.find<QWidget>("btnPre")->isEnabled(), open.find<QWidget>("btnNext")->isEnabled());
        };
        QCOMPARE(ways(), std::pair(false, false));
        click(open, "btnQuery");
        // 901 records are one more than the 900 of a page, so the second page holds a single row
        // and is the last.
        QCOMPARE(rows(open), 900);
        QCOMPARE(ways(), std::pair(false, true));
        click(open, "btnNext");
        QCOMPARE(rows(open), 1);
        QCOMPARE(ways(), std::pair(true, false));

        // It breaks off in the middle.
        open.device->handle("QueryLog", [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            // Three records arrive before the failure. They must not pass for a result: backup
            // goes off, and so do both ways, though the query before had two pages.
            dynamic_cast<CJTLog&>(*out).records.resize(3);
            return -1;
        });
        click(open, "btnQuery");
        QCOMPARE(boxes.texts, QStringList("K6404_OperationFail"));
        QVERIFY(!open.find<QWidget>("btnBackup")->isEnabled());
        QCOMPARE(ways(), std::pair(false, false));
    }

    void asksForTheTimeChosen()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), LogPage);
        const QDateTime moment({2026, 3, 4}, {5, 6, 7});
        open.find<QDateTimeEdit>("DateTimeEdit_Begin")->setDateTime(moment);
        // An end one second before the beginning is refused on the page, so no call reaches the
        // device. Equal times are allowed, as the second query shows.
        open.find<QDateTimeEdit>("DateTimeEdit_End")->setDateTime(moment.addSecs(-1));
        click(open, "btnQuery");
        QCOMPARE(boxes.texts, QStringList("K4754_ErrMsgAboutTime"));
        QVERIFY(open.device->calls("QueryLog").empty());
        open.find<QDateTimeEdit>("DateTimeEdit_End")->setDateTime(moment);
        open.find<QComboBox>("cbType")->setCurrentIndex(4);
        click(open, "btnQuery");
        const auto wanted = open.device->calls("QueryLog").at(0).sent<CJTLogQueryConditions>();
        QCOMPARE(wanted.type, JTEmLogType::Alarm);
        QCOMPARE(wanted.beginTime.text(), QString("2026-03-04 05:06:07"));
        QVERIFY(wanted.beginTime == wanted.endTime);
    }

    void backsUpTheWholeResult()
    {
        const BoxAnswers boxes;
        const QTemporaryDir folder;
        const QString name = folder.filePath("x.log");
        QString proposed;
        setFileResponder([&](const FileRequest& request) {
            proposed = request.path;
            return QStringList(name);
        });
        const OpenPage open(deviceWith(901), LogPage);
        deviceContext().deviceInfo.systemVersion = "../V6.1.3 Build:2026-09-02"; // no folder, whatever it says
        click(open, "btnQuery");
        click(open, "btnBackup");
        click(open, "btnBackup");
        QCOMPARE(boxes.texts, QStringList({"K0646_SaveSuccess", "K0646_SaveSuccess"}));
        // The slash has become an underscore and the part from Build on is gone. What remains is
        // followed by a dot, 14 digits and .log.
        QVERIFY2(QRegularExpression("^_\\.\\._V6\\.1\\.3 \\.\\d{14}\\.log$").match(proposed).hasMatch(), qPrintable(proposed));

        QFile file(name);
        QVERIFY(file.open(QFile::ReadOnly));
        const QList<QByteArray> lines = file.readAll().split('\n');
        // The second backup is appended to the first: 2 * 901 line ends split the file into 1803
        // pieces, the last one empty. Index 900 is thus record 901 of the first run, and index 901
        // is record 1 of the second.
        QCOMPARE(lines.size(), 2 * 901 + 1);
        QVERIFY(lines[901].startsWith("1\t"));
        QVERIFY(lines[900].startsWith("901\t20"));
        QVERIFY(lines[900].endsWith("\tinfo_log.logNetAlarm\r"));

        // /dev/full can be opened, but writing to it fails for want of space, so the error shows
        // up after opening. A folder fails already when opened and gets a message of its own.
        setFileResponder([&](const FileRequest&) { return QStringList("/dev/full"); });
        click(open, "btnBackup");
        QCOMPARE(boxes.texts.last(), QString("K6404_OperationFail"));
        setFileResponder([&](const FileRequest&) { return QStringList(folder.path()); });
        click(open, "btnBackup");
        QCOMPARE(boxes.texts.last(), "Cannot open file:\n" + folder.path());
        // The responder refers to locals of this test and would outlive them.
        setFileResponder(nullptr);
    }

    void aRecordIsOneLine()
    {
        const BoxAnswers boxes;
        const Marked texts("%d from %s");
        const QTemporaryDir folder;
        setFileResponder([&](const FileRequest&) { return QStringList(folder.filePath("x.log")); });
        const OpenPage open(deviceWith(1), LogPage);
        click(open, "btnQuery");
        click(open, "btnBackup");
        setFileResponder(nullptr);
        QFile file(folder.filePath("x.log"));
        QVERIFY(file.open(QFile::ReadOnly));
        // The number 3 fills %d, and the line break inside the text has become one space, so the
        // record stays on one line.
        QVERIFY(file.readAll().endsWith("\t3 from a b0\r\n"));
    }

    void clearsOnlyWhatTheDeviceCleared()
    {
        BoxAnswers boxes(QMessageBox::Yes);
        const OpenPage open(deviceWith(5), LogPage);
        click(open, "btnQuery");
        // Nothing below takes the failure back, yet the last click must clear the rows, so it
        // holds for one call.
        open.device->fail("ClearLog");
        click(open, "btnClear");
        QCOMPARE(boxes.texts, QStringList({"K6180_ClearLogTip", "K6404_OperationFail"}));
        QCOMPARE(rows(open), 5);
        boxes.answer = QMessageBox::No;
        click(open, "btnClear");
        QCOMPARE(rows(open), 5);
        boxes.answer = QMessageBox::Yes;
        click(open, "btnClear");
        QCOMPARE(rows(open), 0);
        click(open, "btnBackup");
        QCOMPARE(boxes.texts.last(), QString("K6179_NoLog"));
    }

    void choosesWhatTheDeviceKeeps()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), LogPage);
        CJTLogCfg settings;
        settings.overwrite = 2;
        settings.savedMask = 1 << int(JTEmLogType::All) | 1 << int(JTEmLogType::System);
        open.device->put(JTDeviceIoCode::GetLogCfg, settings);
        open.page->refreshData();
        QVERIFY(open.find<QWidget>("btnClear")->isHidden());

        const auto stored = [&] { return open.device->stored<CJTLogCfg>(JTDeviceIoCode::GetLogCfg); };
        whenOpen<LogFilterCfg>([](LogFilterCfg* dialog) {
            const auto box = [&](const char* name) { return dialog->findChild<QCheckBox*>(name); };
            QVERIFY(box("CheckBox_LogClear")->isHidden());
            QVERIFY(!box("CheckBox_LogCover")->isChecked());
            QVERIFY(box("CheckBox_AllType")->isChecked());
            box("CheckBox_Alarm")->click();
            QVERIFY(!box("CheckBox_AllType")->isChecked());
            dialog->accept();
        });
        click(open, "btnFilter");
        // The 2 loaded before leaves the box unchecked, and saving writes it back as 0. Choosing a
        // single type also drops the bit for all types from the mask.
        QCOMPARE(stored().overwrite, 0);
        QCOMPARE(stored().savedMask, quint32(1 << int(JTEmLogType::System) | 1 << int(JTEmLogType::Alarm)));

        open.device->fail("SetLogCfg");
        whenOpen<LogFilterCfg>([](LogFilterCfg* dialog) {
            dialog->findChild<QCheckBox*>("CheckBox_AllType")->click();
            QCOMPARE(dialog->settings().savedMask, quint32(0x1ff));
            dialog->accept();
        });
        click(open, "btnFilter");
        QCOMPARE(boxes.texts, QStringList("K0645_SaveFailed"));
    }
};

QTEST_MAIN(TestLog)
#include "test_log.moc"
