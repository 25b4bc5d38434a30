#include "pages/alarm/motionrules.h"

MotionSwitch motionSwitch(bool on, bool planRuns, bool filters)
{
    MotionSwitch steps;
    if (!planRuns) {
        // Switching off waits until the page is saved.
        steps.clearsFilters = steps.writesAlarm = on;
    } else if (on) {
        steps.asks = steps.clearsFilters = filters;
    } else {
        steps.writesAlarm = !filters;
    }
    return steps;
}

TargetFilter motionFilter(const CAlarmBase* motion, const DeviceContext& device)
{
    TargetFilter filter = motion ? motion->filter : TargetFilter();
    const bool isCamera = device.deviceInfo.isCamera();
    if (!motion || isCamera) {
        filter.humanOffered = filter.vehicleOffered = filter.otherOffered = true;
        filter.locked = !motion;
    }
    if (isCamera)
        filter.required = device.offers(FunctionOption::FilterRequired);
    else if (device.deviceInfo.bIsUvr())
        filter.required = false;
    filter.humanOffered &= device.offers(FunctionOption::MotionHumanFilter);
    filter.vehicleOffered &= device.offers(FunctionOption::MotionVehicleFilter);
    filter.otherOffered &= device.offers(FunctionOption::MotionOtherFilter);
    return filter;
}
