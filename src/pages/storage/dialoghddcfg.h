#pragma once

#include "pages/storage/diskwords.h"
#include "platform/kit/dialogs.h"
#include "ui_dialoghddcfg.h"

// Edits what each disk is used for, and its group.
class DialogHddCfg : public CustomFrame {
    Q_OBJECT

public:
    DialogHddCfg(const CJTHDDCfg& disks, QWidget* parent);

    // With what was applied, however the dialog ended.
    const std::vector<CJTHDDInfo>& disks() const { return settings_.disks; }

private:
    CJTHDDInfo* shownDisk();
    void showDisk();
    void attributeChosen();
    void apply();

    Ui::DialogHddCfg ui_;
    CJTHDDCfg settings_;
};
