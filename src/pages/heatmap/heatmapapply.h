#pragma once

#include "page/commonwidget.h"
#include "platform/config/heatmap.h"
#include "ui_heatmapapply.h"

// Where on a channel's picture people spent their time, and when.
class heatmapapply : public CommonWidget {
    Q_OBJECT

public:
    explicit heatmapapply(QWidget* parent = nullptr);

    void refreshData() override { cgi(); } // the user asks for each report

private:
    void search();
    void showPlaces(const HeatmapSearchResult& result);

    Ui::heatmapapply ui_;
};
