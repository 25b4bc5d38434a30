/*
 * Keeps a weekly schedule in step with the device's record and renames the intervals when the
 * language changes.
 */
#pragma once

#include "page/settingspage.h"
#include "platform/config/system.h"
#include "ui_patrol.h"

// The device's patrol: its weekly hours and its interval.
class Patrol : public RecordPage<CJTPatrol> {
    Q_OBJECT

public:
    explicit Patrol(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTPatrol& edited) override;
    // Shows the same error whatever the result was.
    void sendFailed(int) override { noteError("K2357_SaveFailed"); }
    void changeEvent(QEvent* event) override;

private:
    void nameIntervals();

    Ui::Patrol ui_;
};
