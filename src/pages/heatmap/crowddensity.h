#pragma once

#include "pages/heatmap/levelpage.h"

// People that gather in an area.
class CrowdDensityMonitoring : public LevelPage {
    Q_OBJECT

public:
    explicit CrowdDensityMonitoring(QWidget* parent = nullptr);

protected:
    int readRule(int channel, LevelRule& levels, CJTSmartEventBase& rule) override;
    int writeRule(int channel, const LevelRule& levels, const CJTSmartEventBase& rule) override;
    void drawFigure() override { drawDefaultRegion(0); }
    void clearFigure() override;
    void fill() override;
    bool check(CJTSmartEventBase& edited) override;

private:
    GatheringDetectConfig config_;
};
