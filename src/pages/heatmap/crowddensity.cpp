#include "pages/heatmap/crowddensity.h"

CrowdDensityMonitoring::CrowdDensityMonitoring(QWidget* parent)
    : LevelPage({136, CgiItem::GatheringDetectSchedule, CgiItem::GatheringDetectLink, DrawRegion::Polygon}, parent)
{
    showAll({ui_.groupBox_counting, ui_.m_btnClearData}, false);
}

int CrowdDensityMonitoring::readRule(int channel, LevelRule& levels, CJTSmartEventBase& rule)
{
    GatheringDetectConfig config;
    if (const int result = cgi().get(CgiItem::GatheringDetectConfig, channel, config))
        return result;
    config_ = config;
    levels = config;
    CJTSmartEventSub area;
    area.areaPoints.assign(config.areaPoints.begin(), config.areaPoints.end());
    // The device doesn't say it reliably.
    area.exist = hasExtent(area.areaPoints);
    rule.subs = {area};
    return DeviceResult::Ok;
}

void CrowdDensityMonitoring::fill()
{
    LevelPage::fill();
    const int interval = config_.reportInterval;
    showAll({ui_.m_labReportInterval, ui_.m_edReportInterval, ui_.label_4}, interval >= 1 && interval <= 60);
    switchRegion(0);
}

void CrowdDensityMonitoring::clearFigure()
{
    clearRegion(0);
    draft().subs[0].areaPoints.clear();
}

bool CrowdDensityMonitoring::check(CJTSmartEventBase& edited)
{
    storeRegion(edited);
    return LevelPage::check(edited);
}

int CrowdDensityMonitoring::writeRule(int channel, const LevelRule& levels, const CJTSmartEventBase& rule)
{
    GatheringDetectConfig config = config_;
    static_cast<LevelRule&>(config) = levels;
    const CJTSmartEventSub& area = rule.subs[0];
    config.areaExists = area.exist;
    config.pointCount = int(config.areaPoints.size());
    config.areaPoints = {};
    std::copy_n(area.areaPoints.begin(), std::min(area.areaPoints.size(), config.areaPoints.size()),
                config.areaPoints.begin());
    return cgi().set(CgiItem::GatheringDetectConfig, channel, config);
}
