/*
 * Fetches the people counts of one channel for a day, week, month or year and shows them as a
 * table and a chart. The constructor fills the boxes from two lists whose order matters, because
 * showReport() uses the selected positions as report type and as index into the counts. Nothing is
 * read until the button is clicked.
 */
#include "pages/smart/passlinereport.h"

#include "dialogs/scheduleedit.h"
#include "page/channels.h"
#include "page/emptylist.h"
#include "page/fieldnames.h"
#include "page/form.h"
#include "page/readonlytable.h"

#include <QCalendarWidget>
#include <QToolButton>

namespace {

constexpr int PassLineFunction = 13; // as devices with fish-eye cameras number it

// The position of a row is the report type sent to the device, so the order must match the types
// of CJTPassLineReportCfg. The second text heads the table's first column and names the chart's
// axis.
const struct {
    const char* name;
    const char* entries;
} reports[] = {
    {"K6673_DailyReport", "K6681_StatisticsTime(Hour)"},
    {"K6674_WeeklyReport", "K6682_StatisticsTime(Day)"},
    {"K6675_MonthlyReport", "K6683_StatisticsTime(Week)"},
    {"K6676_AnnualReport", "K6684_StatisticsTime(Month)"},
};

// showReport() picks the counts by position in this list, not by the value beside the text.
const std::vector<Choice> directions = {{"K6678_EnterTheNumberOfPeople", int(JTEmPassLineType::Entering)},
                                        {"K6679_LeaveTheNumberOfPeople", int(JTEmPassLineType::Leaving)}};

TableCell entryName(int reportType, int entry)
{
    // Entries beyond Saturday are called Saturday rather than read past the weekday names.
    if (reportType == CJTPassLineReportCfg::Week)
        return TableCell::key(dayKeys[std::min(entry, int(Saturday))]);
    if (reportType != CJTPassLineReportCfg::Day)
        return entry + 1;
    // Entry 8 becomes 08:00-09:00. QTime wraps at midnight, so entry 23 becomes 23:00-00:00.
    const QTime begin = QTime(0, 0).addSecs(entry * 3600);
    return begin.toString("HH:mm") + "-" + begin.addSecs(3600).toString("HH:mm");
}

}

SmartPassLineReport::SmartPassLineReport(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    finishForm(this);
    setNameKey(ui_.tabWidget->tabBar(), "K6680_StatisticsResult");
    sayWhenEmpty(ui_.tableWidget, EmptyList::NotSearched);
    fillChannels(ui_.channelComboBox);
    std::vector<Choice> types;
    for (const auto& report : reports)
        types.push_back({report.name, int(types.size())});
    setChoices(ui_.reportTypeCombox, types);
    setChoices(ui_.statisticsTypeCombox, directions);
    // showReport() indexes arrays with both selections, so neither may stay at -1.
    for (QComboBox* box : {ui_.reportTypeCombox, ui_.statisticsTypeCombox})
        box->setCurrentIndex(0);
    ui_.dateEdit->setDate(QDate::currentDate());
    // Without its menu, the month button of Qt's calendar no longer drops down a list of months.
    // The calendar exists only if the form gives the date edit a popup.
    ui_.dateEdit->calendarWidget()->findChild<QToolButton*>("qt_calendar_monthbutton")->setMenu(nullptr);

    connect(ui_.channelComboBox, qOverload<int>(&QComboBox::currentIndexChanged), this, [this](int channel) {
        ui_.statisticsPushButton->setEnabled(isFishEyeChannelShown(deviceHandle, channel, PassLineFunction));
    });
    connect(ui_.statisticsPushButton, &QPushButton::clicked, this, &SmartPassLineReport::showReport);
}

void SmartPassLineReport::showReport()
{
    const int direction = ui_.statisticsTypeCombox->currentIndex();
    CJTPassLineReportCfg report;
    report.channel = ui_.channelComboBox->currentData().toInt();
    report.reportType = ui_.reportTypeCombox->currentIndex();
    report.date = CJTTime::at(ui_.dateEdit->date());
    // Kept apart, as read() fills the same record and may change the type in it.
    const int reportType = report.reportType;
    if (read(JTDeviceIoCode::GetPassLineReportCfg, report) != DeviceResult::Ok) {
        warn("K4705_Message", "K6404_OperationFail"); // else the report before would pass for this one
        return;
    }

    std::vector<int> counts = report.data[std::size_t(direction)];
    // The count comes from the device and is held within the data: of 31 slots, an entryCount of
    // 24 keeps the first 24, and a negative one keeps none.
    counts.resize(std::size_t(std::clamp(report.entryCount, 0, int(counts.size()))));
    setUpReadOnlyTable(ui_.tableWidget, {reports[reportType].entries, directions[std::size_t(direction)].text});
    std::vector<std::vector<TableCell>> rows;
    std::vector<QString> names;
    for (const int count : counts) {
        const int entry = int(rows.size());
        rows.push_back({entryName(reportType, entry), count});
        // Except for weekdays the chart gets plain numbers, so the hour 00:00-01:00 of the table
        // is 1 there.
        names.push_back(reportType == CJTPassLineReportCfg::Week ? rows.back()[0].text : QString::number(entry + 1));
    }
    showRows(ui_.tableWidget, rows);
    // An empty table now means that a search found nothing, no longer that there was none.
    sayWhenEmpty(ui_.tableWidget, EmptyList::NothingFound);
    ui_.widget->show(counts, names, directions[std::size_t(direction)].text, reports[reportType].entries);
}
