#include "pages/heatmap/heatmapapply.h"

#include "page/channels.h"
#include "page/fieldnames.h"
#include "page/form.h"
#include "page/images.h"
#include "page/texts.h"
#include "pages/heatmap/heatreport.h"

heatmapapply::heatmapapply(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    finishForm(this);
    setNameKey(ui_.tabWidget->tabBar(), "K8569_Heatmap");
    fillChannels(ui_.cb_channels);
    setChoices(ui_.comboBox, {{"K6673_DailyReport", HeatmapSearchCondition::Daily},
                              {"K6674_WeeklyReport", HeatmapSearchCondition::Weekly},
                              {"K6675_MonthlyReport", HeatmapSearchCondition::Monthly},
                              {"K6676_AnnualReport", HeatmapSearchCondition::Annual}});
    ui_.comboBox->setCurrentIndex(0);
    ui_.dateEdit->setDate(QDate::currentDate());
    setTextKey(ui_.label_tip, "{K8566_SpatialDensityLegend}: {K8592_High}(0 {K3554_Second})");
    setTextKey(ui_.label_low, "{K8593_Low}(0 {K3554_Second})");
    ui_.label_color->setStyleSheet("background: qlineargradient(x1:0, y1:0, x2:1, y2:0, stop:0 #FF0000, stop:0.16 #FF7F00, "
                                   "stop:0.32 #FFFF00, stop:0.5 #00FF00, stop:0.66 #00FFFF, stop:0.82 #0000FF, "
                                   "stop:1 #8B00FF);");
    ui_.widget->hide();
    connect(ui_.btn_statis, &QPushButton::clicked, this, &heatmapapply::search);
}

void heatmapapply::search()
{
    HeatmapSearchCondition condition = heatReport(ui_.comboBox->currentData().toInt(), ui_.dateEdit->date());
    const int channel = ui_.cb_channels->currentData().toInt();
    HeatmapSearchResult places;
    const int result = cgi().run(CgiItem::HeatmapSearch, channel, &condition, &places);
    condition.kind = HeatmapSearchCondition::Time;
    HeatmapSearchResult times;
    // After a time-out, the next question would block the client as long.
    const bool hasTimes = result != DeviceResult::TimedOut
        && cgi().run(CgiItem::HeatmapSearch, channel, &condition, &times) == DeviceResult::Ok;
    if (hasTimes)
        ui_.widget->showTimes(times);
    if (!hasTimes && result != DeviceResult::Ok) {
        warn("K4705_Message", "K6404_OperationFail"); // else the report before would pass for this one
        return;
    }
    // Neither the places nor the times of another day belong to this report.
    if (result != DeviceResult::Ok)
        places = {};
    showPlaces(places);
    ui_.widget->setVisible(hasTimes);
}

void heatmapapply::showPlaces(const HeatmapSearchResult& result)
{
    const QSize shown = ui_.label->size() * ui_.label->devicePixelRatio();
    ui_.label->showMap(smallImage(result.picture, shown, Qt::IgnoreAspectRatio), densityImage(result));
    setTextKey(ui_.label_tip, "{K8566_SpatialDensityLegend}: {K8592_High}(" + durationText(result.maxValue) + ')');
}
