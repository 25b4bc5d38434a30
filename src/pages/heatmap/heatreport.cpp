#include "pages/heatmap/heatreport.h"

HeatmapSearchCondition heatReport(int reportType, const QDate& date)
{
    const QDate firstOfYear(date.year(), 1, 1);
    const QDate lastOfYear(date.year(), 12, 31);
    QDate first = date;
    QDate last = date;
    switch (reportType) {
    case HeatmapSearchCondition::Weekly:
        first = date.addDays(1 - date.dayOfWeek());
        last = std::min(first.addDays(6), lastOfYear);
        first = std::max(first, firstOfYear);
        break;
    case HeatmapSearchCondition::Monthly:
        first = QDate(date.year(), date.month(), 1);
        last = QDate(date.year(), date.month(), date.daysInMonth());
        break;
    case HeatmapSearchCondition::Annual:
        first = firstOfYear;
        last = lastOfYear;
        break;
    }
    HeatmapSearchCondition condition;
    condition.reportType = reportType;
    condition.begin = CJTTime::at(first);
    condition.end = CJTTime::at(last, {23, 59, 59});
    return condition;
}

QString durationText(quint32 seconds)
{
    const quint32 days = seconds / 86400;
    const QString time = QString("%1 {K6799_Hour} %2 {K6262_Min} %3 {K3554_Second}")
                             .arg(seconds / 3600 % 24)
                             .arg(seconds / 60 % 60)
                             .arg(seconds % 60);
    return days > 0 ? QString::number(days) + " {K6590_Day} " + time : time;
}

QImage densityImage(const HeatmapSearchResult& result)
{
    constexpr int columns = HeatmapSearchResult::Columns;
    constexpr int rows = HeatmapSearchResult::Rows;
    if (result.maxValue == 0 || result.grid.size() < columns * rows)
        return {};
    QImage image(columns, rows, QImage::Format_ARGB32);
    for (int row = 0; row < rows; ++row) {
        for (int column = 0; column < columns; ++column) {
            const auto level = std::size_t(quint8(result.grid[row * columns + column]));
            image.setPixel(column, row, level < result.colors.size() ? result.colors[level] : 0);
        }
    }
    return image;
}
