#pragma once

#include "page/settingspage.h"
#include "platform/config/storage.h"
#include "platform/config/system.h"
#include "ui_generalinfo.h"

// The device's name, language, formats and daylight saving.
class generalInfo : public RecordPage<CJTGeneralCfg> {
    Q_OBJECT

public:
    explicit generalInfo(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool check(CJTGeneralCfg& edited) override;
    void saved() override;

private:
    Ui::generalInfo ui_;
    CJTHDDCfg disks_;
    CJTDSTCfg dst_; // with the edits made so far
    bool restarts_ = false;
};
