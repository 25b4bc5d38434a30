#pragma once

#include "page/background.h"
#include "page/itemtable.h"
#include "platform/config/storage.h"
#include "ui_raid.h"

// The arrays of a recorder and the disks that they are made of.
class RAID : public CommonWidget {
    Q_OBJECT

public:
    explicit RAID(QWidget* parent = nullptr);

    void refreshData() override;

private:
    struct Action;
    static const Action createArray;
    static const Action createAutomatically;
    static const Action deleteArrays;
    static const Action changeSpareDisk;

    void bindTables();
    void showDisks();

    // Names what is about to happen, and to what.
    bool isSure(const QString& action);
    void create();
    // The key says which array or disk; -1 for all.
    void start(const Action& action, int key = -1, const IJTConfig* request = nullptr);
    bool follow(const Action& action, const Answer<RaidStatus>& status);
    void setControlsEnabled(bool on);

    Ui::RAID ui_;
    RaidDiskList disks_;
    ItemTable<RaidArrayInfo> arrays_;
    ItemTable<RaidDiskInfo> bays_;
    Poller poller_{this, 1000};
};
