#pragma once

#include "platform/config/heatmap.h"
#include "rules/rulepage.h"

// In which regions of the picture the device collects a heat map, and how it tells what moves there.
class heatmapsetting : public RulePage {
    Q_OBJECT

public:
    explicit heatmapsetting(QWidget* parent = nullptr);

    void copy() override;
    int readRecord(int channel, CJTSmartEventBase& rule) override;
    int writeRecord(int channel, CJTSmartEventBase& rule) override;

protected:
    void fill() override;
    bool check(CJTSmartEventBase& edited) override;
    void saved() override {}

private:
    void addSlider(const QString& label, const QString& name, const QString& text, Ranged HeatmapConfig::*value);

    HeatmapConfig config_;
    Bindings<HeatmapConfig> tuning_;
};
