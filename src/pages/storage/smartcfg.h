#pragma once

#include "page/background.h"
#include "page/settingspage.h"
#include "platform/config/storage.h"
#include "ui_smartcfg.h"

// The health of the disks as they tell it themselves, and their self-tests.
class smartCfg : public RecordPage<CJTHDSmartCfg> {
    Q_OBJECT

public:
    explicit smartCfg(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;

private:
    const CJTHDSmartInfo* chosenDisk() const;
    void showDisks();
    void updateButtons();
    void showChosenDisk();
    void showAttributes(const CJTHDSmartInfo& disk);
    void startOrStop(bool start);
    void watchTests();
    void updateAttributes();

    Ui::smartCfg ui_;
    Poller poller_{this, 1000};
};
