#pragma once

#include "pages/heatmap/alarmlevels.h"
#include "rules/smarteventbase.h"
#include "ui_levelpage.h"

// A rule that counts people and gives an alarm on three levels. The rule, what each level sets off and the schedule
// have a tab each; what a level sets off is saved by its dialog.
class LevelPage : public smartEventBase {
    Q_OBJECT

public:
    int readRecord(int channel, CJTSmartEventBase& rule) override;
    int writeRecord(int channel, CJTSmartEventBase& rule) override;

protected:
    struct Kind {
        int event; // the page's identifier
        CgiItem schedule;
        CgiItem link;
        int figure;
    };

    LevelPage(const Kind& kind, QWidget* parent);

    // The records beside the schedule: the levels, and the figure on the live view.
    virtual int readRule(int channel, LevelRule& levels, CJTSmartEventBase& rule) = 0;
    virtual int writeRule(int channel, const LevelRule& levels, const CJTSmartEventBase& rule) = 0;
    virtual void drawFigure() = 0;
    virtual void clearFigure() = 0;

    bool load() override;
    void fill() override;
    bool check(CJTSmartEventBase& edited) override;

    Ui::LevelPage ui_;

private:
    struct LevelWidgets {
        QCheckBox* box;
        LineEditByLimit* edit;
        QPushButton* actions;
    };

    void addLevels();
    void levelSwitched(int level, bool on);
    void thresholdEdited(int level);
    void editActions(int level);

    const Kind kind_;
    std::array<LevelWidgets, 3> levelWidgets_;
    Bindings<LevelRule> levelFields_;
    LevelRule levels_;
    CgiWeekSchedule schedule_;
    CgiWeekSchedule edited_;
    std::array<bool, 3> hasActions_{};
};
