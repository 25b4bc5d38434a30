#pragma once

#include "platform/config/alarm.h"
#include "platform/device/context.h"

// Motion detection can tell people and vehicles from other motion. Where the device plans its smart
// functions, that is one of them, and the plan decides on it.

// What the device does at once when motion detection is switched.
struct MotionSwitch {
    bool asks = false; // the plan's function ends
    bool clearsFilters = false;
    bool writesAlarm = false;
};

MotionSwitch motionSwitch(bool on, bool planRuns, bool filters);

// Which targets can be told apart, and whether they must be. Locked while the device has not said so: null.
TargetFilter motionFilter(const CAlarmBase* motion, const DeviceContext& device);
