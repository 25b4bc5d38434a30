#pragma once

#include "pages/alarm/alarmpage.h"
#include "ui_alarminevent.h"
#include "ui_alarmoutevent.h"

// A contact that raises an alarm.
class alarmInEvent : public AlarmPage {
    Q_OBJECT

public:
    explicit alarmInEvent(QWidget* parent = nullptr);

protected:
    Linkage linkage() const override;

private:
    Ui::AlarmInEvent ui_;
};

// A contact that alarms, or the user, can switch.
class alarmOutEvent : public AlarmPage {
    Q_OBJECT

public:
    explicit alarmOutEvent(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTAlarmChannelInfo& edited) override;

private:
    Ui::AlarmOutEvent ui_;
};
