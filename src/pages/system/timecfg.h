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
    bool isClockInHand() const;
    QDateTime shownClock() const;
    int secondsBehind() const;
    void moveClock(int seconds);
    void syncWithPc();

    Ui::timeCfg ui_;
    QTimer clock_;
    qint64 shownAt_ = 0; // when the clock shown was right, in milliseconds
    bool isSet_ = false; // by the user, who is still there
};
