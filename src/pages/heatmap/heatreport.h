#pragma once

#include "platform/config/heatmap.h"

#include <QDate>
#include <QImage>

// The days of a report that includes the date. A week's report stays within the year of the date.
HeatmapSearchCondition heatReport(int reportType, const QDate& date);

// A key for a time such as 1 day, 2 hours, 3 minutes and 4 seconds; days only when there are any.
QString durationText(quint32 seconds);

// One pixel for each cell; where nothing was measured, the scene shows through.
QImage densityImage(const HeatmapSearchResult& result);
