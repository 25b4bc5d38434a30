#pragma once

#include "pages/heatmap/levelpage.h"

// People that cross a line, with a counter on the picture.
class peopleflowcounting : public LevelPage {
    Q_OBJECT

public:
    explicit peopleflowcounting(QWidget* parent = nullptr);

protected:
    int readRule(int channel, LevelRule& levels, CJTSmartEventBase& rule) override;
    int writeRule(int channel, const LevelRule& levels, const CJTSmartEventBase& rule) override;
    void drawFigure() override;
    void clearFigure() override { clearRegion(0); }
    void fill() override;
    bool check(CJTSmartEventBase& edited) override;

private:
    // The counter's box is on the picture even without a line.
    void takeFigure(CJTSmartEventBase& rule);
    void showFigure();
    void setDirection();
    void updateCountingType();
    int writeOsd(int channel, const CJTSmartEventBase& rule, bool clearCounters);
    void clearCounters();

    PeopleCountingConfig config_;
    PeopleCountingOsd osd_;
    Bindings<PeopleCountingConfig> countingFields_;
    Bindings<PeopleCountingOsd> osdFields_;
};
