#pragma once

#include "page/settingspage.h"
#include "platform/config/storage.h"
#include "ui_snapcfg.h"

// When a channel takes snapshots, and what they are like.
class SnapCfg : public ChannelRecordPage<CJTSnapCfg> {
    Q_OBJECT

public:
    explicit SnapCfg(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool check(CJTSnapChannelInfo& edited) override;

private:
    void showMode();
    int shownUnit(const CJTSnapMode& mode) const;
    void showInterval();
    void editSchedule();
    void copy();

    Ui::SnapCfg ui_;
    PartBindings<CJTSnapChannelInfo, CJTSnapMode> modeFields_{fields};
};
