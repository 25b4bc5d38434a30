#pragma once

#include "page/settingspage.h"
#include "platform/config/system.h"
#include "ui_timecfg.h"

#include <QTimer>

// The device's time zone and its clock, which runs on while it is shown.
class timeCfg : public RecordPage<CJTTimeCfg> {
    Q_OBJECT

public:
    explicit timeCfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTTimeCfg& edited) override;

private:
    void moveClock(int seconds);
    void syncWithPc();

    Ui::timeCfg ui_;
    QTimer clock_;
};
