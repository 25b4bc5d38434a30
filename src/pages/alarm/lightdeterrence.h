#pragma once

#include "page/settingspage.h"
#include "platform/config/alarm.h"
#include "ui_lightdeterrence.h"

// The white light with which a camera deters whoever comes near.
class lightdeter : public RecordPage<LightDeterRecord> {
    Q_OBJECT

public:
    explicit lightdeter(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(LightDeterRecord& edited) override;
    void saved() override {}

private:
    void copy();

    Ui::lightdeter ui_;
    CJTAlarmScheduleCfg schedule_;
};
