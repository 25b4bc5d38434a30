#pragma once

#include "page/background.h"
#include "page/itemtable.h"
#include "page/settingspage.h"
#include "platform/config/storage.h"
#include "ui_smartcfg.h"

#include <map>

// The health of the disks as they tell it themselves, and their self-tests.
class smartCfg : public RecordPage<CJTHDSmartCfg> {
    Q_OBJECT

public:
    explicit smartCfg(QWidget* parent = nullptr);

    int readRecord(int channel, CJTHDSmartCfg& health) override;

protected:
    bool load() override;
    void fill() override;

private:
    // A test that was started here and that the device doesn't report yet.
    struct Start {
        int stateBefore;
        CJTTime lastTestBefore;
        int testType;
        int answersLeft = 10;
    };

    void addStarts(CJTHDSmartCfg& health);
    void showChosenDisk();
    void startOrStop(bool start);
    void watchTests();
    void updateAttributes();

    Ui::smartCfg ui_;
    ItemTable<CJTHDSmartInfo> disks_;
    ItemTable<CJTHDSmartAttr> attributes_;
    std::map<int, Start> starts_; // by disk
    Poller poller_{this, 1000};
};
