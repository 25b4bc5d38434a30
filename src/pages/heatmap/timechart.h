#pragma once

#include "platform/config/heatmap.h"

#include <QWidget>

class QCustomPlot;

// The time that people spent on the picture, by hours, weekdays, days or months.
class TimeChart : public QWidget {
    Q_OBJECT

public:
    explicit TimeChart(QWidget* parent = nullptr);

    void showTimes(const HeatmapSearchResult& result);

protected:
    void changeEvent(QEvent* event) override;

private:
    void draw();

    QCustomPlot* plot_;
    HeatmapSearchResult times_;
};
