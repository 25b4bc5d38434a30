#pragma once

#include "page/itemtable.h"
#include "page/settingspage.h"
#include "platform/config/storage.h"
#include "ui_nascfg.h"

// The network disks that the device records to.
class NasCfg : public RecordPage<CJTNasCfg> {
    Q_OBJECT

public:
    explicit NasCfg(QWidget* parent = nullptr);

protected:
    void fill() override { disks_.show(draft().entries); }

private:
    void editDisk(const CJTNasInfo* disk);
    void emptyDisks();

    Ui::NasCfg ui_;
    ItemTable<CJTNasInfo> disks_;
};
