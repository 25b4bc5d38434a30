#pragma once

#include "page/settingspage.h"
#include "platform/config/system.h"
#include "ui_tourcfg.h"

// The tour of the recorder's own live view: how long each step lasts, and what it shows.
class TourCfg : public RecordPage<CJTPatrolCfg> {
    Q_OBJECT

public:
    explicit TourCfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTPatrolCfg& edited) override;

private:
    std::optional<CJTSplitInfo> chosenSplit(const QComboBox* box) const;
    void showGroup(const CJTChannelGroup* group);
    void showCurrentGroup();
    void showTourGroups();
    void updateEnabled();
    bool storeView(CJTPatrolCfg& edited) const;

    void selectGroup();
    void showSplits();
    void addGroup();
    void deleteGroup();

    Ui::TourCfg ui_;
    std::optional<int> group_; // the id of the one chosen for the split view
    std::vector<CJTChannelGroup> tourGroups_; // with the edits made so far
};
