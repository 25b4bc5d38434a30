#pragma once

#include "page/settingspage.h"
#include "platform/config/storage.h"
#include "ui_nascfg.h"

// The network disks that the device records to.
class NasCfg : public RecordPage<CJTNasCfg> {
    Q_OBJECT

public:
    explicit NasCfg(QWidget* parent = nullptr);

protected:
    void fill() override { showDisks(); }

private:
    void showDisks();
    void editDisk(int row);
    void emptyDisks();

    Ui::NasCfg ui_;
};
