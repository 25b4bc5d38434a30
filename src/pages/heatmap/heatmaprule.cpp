#include "pages/heatmap/heatmaprule.h"

#include "dialogs/copychannels.h"
#include "dialogs/formparts.h"
#include "platform/kit/edits.h"

namespace {

CJTSmartEventSub shownRegion(const HeatmapRegion& region)
{
    CJTSmartEventSub sub;
    if (region.exists)
        sub.areaPoints.assign(region.points.begin(), region.points.end());
    sub.exist = hasExtent(sub.areaPoints);
    return sub;
}

}

heatmapsetting::heatmapsetting(QWidget* parent)
    : RulePage({0, RuleKind::None, RuleKind::None, RuleKind::None, RuleKind::Always, RuleKind::OnlySchedule, {}}, parent)
{
    setTextKey(ui_.label_warnning, "{K6648_Regional}");
    ui_.label_warnning->setObjectName("label_region");
    ui_.cb_warnning->setObjectName("comb_Index");

    addSlider("label_ObjTrackSen", "ObjTrackSen", "K8558_ObjectTrackSensitivity", &HeatmapConfig::trackSensitivity);
    addSlider("label_background", "background", "K8559_BackgroundUpdateSpeed", &HeatmapConfig::backgroundSpeed);
    addSlider("label_Scenechange", "scenechange", "K8560_SceneChangeLevel", &HeatmapConfig::sceneChange);
    addSlider("label_ObjMin", "ObjMin", "K8561_ObjectMinSize", &HeatmapConfig::objectMinSize);
    auto* tracking = makeWidget<QComboBox>(ui_.groupBox, "comb_ObjTracking");
    tracking->setFixedSize(ui_.cb_warnning->minimumSize());
    setChoices(tracking, {{"K4507_Close", 0}, {"K7019_Open", 1}});
    const int row = ui_.grid_groupBox->rowCount();
    ui_.grid_groupBox->addWidget(makeWidget<QLabel>(ui_.groupBox, "label_ObjTracking", "K8562_ObjectTracking"), row, 0);
    ui_.grid_groupBox->addWidget(tracking, row, 1);
    tuning_.bind(tracking, &HeatmapConfig::objectTracking);
}

void heatmapsetting::addSlider(const QString& label, const QString& name, const QString& text,
                               Ranged HeatmapConfig::*value)
{
    auto* slider = makeWidget<JTSliderWithEdit>(ui_.groupBox, "horizontalSlider_" + name);
    auto* edit = makeWidget<LineEditByLimit>(ui_.groupBox, "lineEdit_" + name);
    slider->setFixedWidth(160);
    edit->setFixedWidth(50);
    slider->setBoundEdit(edit);
    const int row = ui_.grid_groupBox->rowCount();
    ui_.grid_groupBox->addWidget(makeWidget<QLabel>(ui_.groupBox, label, text), row, 0);
    ui_.grid_groupBox->addWidget(slider, row, 1);
    ui_.grid_groupBox->addWidget(edit, row, 2);
    tuning_.bind(slider, value);
}

int heatmapsetting::readRecord(int channel, CJTSmartEventBase& rule)
{
    HeatmapConfig config;
    if (const int result = cgi().get(CgiItem::Heatmap, channel, config))
        return result;
    config_ = config;
    rule.ruleSupport = true;
    std::transform(config.regions.begin(), config.regions.end(), std::back_inserter(rule.subs), shownRegion);
    rule.schedule = scheduleFromCgi(config.schedule);
    return DeviceResult::Ok;
}

void heatmapsetting::fill()
{
    RulePage::fill();
    tuning_.show(config_);
}

bool heatmapsetting::check(CJTSmartEventBase& edited)
{
    CgiWeekSchedule schedule = config_.schedule;
    return RulePage::check(edited) && !refusePeriods(scheduleToCgi(edited.schedule, schedule));
}

int heatmapsetting::writeRecord(int channel, CJTSmartEventBase& rule)
{
    HeatmapConfig config = config_;
    tuning_.store(config);
    scheduleToCgi(rule.schedule, config.schedule);
    for (std::size_t i = 0; i < config.regions.size(); ++i) {
        const CJTSmartEventSub& sub = rule.subs[i];
        HeatmapRegion& region = config.regions[i];
        if (sub == shownRegion(region))
            continue;
        region = {};
        region.exists = sub.exist;
        std::copy_n(sub.areaPoints.begin(), std::min(sub.areaPoints.size(), region.points.size()),
                    region.points.begin());
    }
    const int result = cgi().set(CgiItem::Heatmap, channel, config);
    if (result == DeviceResult::Ok)
        config_ = config;
    return result;
}

void heatmapsetting::copy()
{
    copySaved(*this, channel, sameKindAs(channel), [this](int to) {
        const bool isWritten = cgi().set(CgiItem::Heatmap, to, config_) == DeviceResult::Ok;
        if (!isWritten)
            noteError("K0645_SaveFailed");
        return isWritten;
    });
}
