#include "pages/admin/log.h"

#include "page/customini.h"
#include "page/emptylist.h"
#include "page/form.h"
#include "page/readonlytable.h"
#include "page/texts.h"
#include "page/widgetvalue.h"
#include "pages/admin/logfilter.h"
#include "pages/admin/logtexts.h"
#include "pages/admin/savename.h"
#include "platform/kit/dialogs.h"

#include <QFile>
#include <QRegularExpression>
#include <QTextStream>

namespace {

constexpr int RecordsPerPage = 900;

}

logDlg::logDlg(QWidget* parent)
    : CommonWidget(parent)
    , hidesClear_(customValue("UIStyle/HideLogClear", 0).toInt() != 0)
{
    ui_.setupUi(this);
    setUpReadOnlyTable(ui_.tableViewInfo, {"K6177_LogTime", "K3504_Event"});
    finishForm(this);
    sayWhenEmpty(ui_.tableViewInfo, EmptyList::NotSearched);
    setChoices(ui_.cbType, {{"K0019_All", int(JTEmLogType::All)},
                            {"info_log.logSelSystem", int(JTEmLogType::System)},
                            {"info_log.logSelConfig", int(JTEmLogType::Config)},
                            {"info_log.logSelStorage", int(JTEmLogType::Storage)},
                            {"info_log.logSelAlarm", int(JTEmLogType::Alarm)},
                            {"info_log.logSelRecord", int(JTEmLogType::Record)},
                            {"info_log.logSelAccount", int(JTEmLogType::Account)},
                            {"info_log.logSelPlayback", int(JTEmLogType::Playback)},
                            {"info_log.logSelClear", int(JTEmLogType::Clear)}});
    ui_.cbType->setCurrentIndex(0);
    const QDate today = QDate::currentDate();
    for (QDateTimeEdit* edit : {ui_.DateTimeEdit_Begin, ui_.DateTimeEdit_End}) {
        edit->setDisplayFormat("yyyy-MM-dd HH:mm:ss");
        edit->setDateTimeRange({{2000, 1, 1}, {0, 0}}, {{2037, 12, 31}, {23, 59, 59}});
        edit->setCurrentSection(QDateTimeEdit::DaySection);
    }
    ui_.DateTimeEdit_Begin->setDateTime({today, {0, 0}});
    ui_.DateTimeEdit_End->setDateTime({today, {23, 59, 59}});
    enableAll({ui_.btnBackup, ui_.btnPre, ui_.btnNext}, false);
    ui_.btnClear->setVisible(!hidesClear_);

    connect(ui_.btnQuery, &QPushButton::clicked, this, &logDlg::search);
    connect(ui_.btnPre, &QPushButton::clicked, this, [this] { turnPage(-RecordsPerPage); });
    connect(ui_.btnNext, &QPushButton::clicked, this, [this] { turnPage(RecordsPerPage); });
    connect(ui_.btnBackup, &QPushButton::clicked, this, &logDlg::backUp);
    connect(ui_.btnClear, &QPushButton::clicked, this, &logDlg::clearLog);
    connect(ui_.btnFilter, &QPushButton::clicked, this, &logDlg::chooseTypes);
}

void logDlg::changeEvent(QEvent* event)
{
    CommonWidget::changeEvent(event);
    if (event->type() == QEvent::LanguageChange)
        showPage();
}

void logDlg::refreshData()
{
    CJTLogCfg settings;
    if (read(JTDeviceIoCode::GetLogCfg, settings) == DeviceResult::Ok)
        ui_.btnClear->setVisible(settings.clearAllowed && !hidesClear_);
}

void logDlg::search()
{
    if (!deviceHandle)
        return;
    const QDateTime begin = ui_.DateTimeEdit_Begin->dateTime();
    const QDateTime end = ui_.DateTimeEdit_End->dateTime();
    if (end < begin)
        return warn(translated("K4754_ErrMsgAboutTime"));
    CJTLogQueryConditions wanted;
    wanted.type = JTEmLogType(ui_.cbType->currentData().toInt());
    wanted.beginTime = CJTTime::at(begin.date(), begin.time());
    wanted.endTime = CJTTime::at(end.date(), end.time());
    result_ = {};
    const bool found = JTDeviceIoControl(deviceHandle, JTDeviceIoCode::QueryLog, &wanted, &result_) == DeviceResult::Ok;
    if (!found)
        result_ = {};
    ui_.btnBackup->setEnabled(found);
    pageStart_ = 0;
    showPage();
    sayWhenEmpty(ui_.tableViewInfo, found ? EmptyList::NothingFound : EmptyList::NotSearched);
    if (!found)
        warn(translated("K6404_OperationFail"));
    else if (result_.records.empty())
        warn(translated("K6179_NoLog"));
}

void logDlg::turnPage(int records)
{
    pageStart_ += records;
    showPage();
    ui_.tableViewInfo->scrollToTop();
}

void logDlg::showPage()
{
    std::vector<std::vector<TableCell>> rows;
    const int end = std::min(int(result_.records.size()), pageStart_ + RecordsPerPage);
    for (int i = pageStart_; i < end; ++i) {
        const CJTLogInfo& record = result_.records[std::size_t(i)];
        rows.push_back({record.time.text(), logRecordText(record)});
    }
    showRows(ui_.tableViewInfo, rows);
    ui_.btnPre->setEnabled(pageStart_ > 0);
    ui_.btnNext->setEnabled(end < int(result_.records.size()));
}

void logDlg::backUp()
{
    if (result_.records.empty())
        return warn(translated("K6179_NoLog"));
    const Busy busy(this);
    const QString name = chooseSaveFile(this, "Save as", proposedFileName("Build:", "log"), "Log File(*.log)");
    if (name.isEmpty() || hasEnded())
        return;
    QFile file(name);
    if (!file.open(QFile::WriteOnly | QFile::Append))
        return warn(tr("Cannot open file:\n%1").arg(name));
    warn(translated(writeTo(file) ? "K0646_SaveSuccess" : "K6404_OperationFail"));
}

// One line for each record, whatever the device's texts hold.
bool logDlg::writeTo(QFileDevice& file) const
{
    static const QRegularExpression lineBreaks("[\\r\\n]+");
    QTextStream lines(&file);
    int number = 0;
    for (const CJTLogInfo& record : result_.records)
        lines << ++number << '\t' << record.time.text() << '\t' << logRecordText(record).replace(lineBreaks, " ") << "\r\n";
    lines.flush();
    return lines.status() == QTextStream::Ok && file.flush();
}

void logDlg::clearLog()
{
    if (!confirm("K4604_LbWarning", "K6180_ClearLogTip") || !deviceHandle)
        return;
    if (JTDeviceIoControl(deviceHandle, JTDeviceIoCode::ClearLog, nullptr, nullptr) != DeviceResult::Ok)
        return warn(translated("K6404_OperationFail"));
    result_ = {};
    pageStart_ = 0;
    showPage();
}

void logDlg::chooseTypes()
{
    CJTLogCfg settings;
    if (read(JTDeviceIoCode::GetLogCfg, settings) != DeviceResult::Ok)
        return;
    LogFilterCfg dialog(settings, this);
    if (!run(dialog))
        return;
    settings = dialog.settings();
    if (write(JTDeviceIoCode::SetLogCfg, settings) != DeviceResult::Ok)
        warn(translated("K0645_SaveFailed"));
}

void logDlg::warn(const QString& text)
{
    const Busy busy(this);
    DARED::MessageBox::Warning(this, translated("K4705_Message"), text);
}
