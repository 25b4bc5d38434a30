#include "simulator/contents.h"

#include "platform/config/smart.h"

void putSmart(SimulatedDevice& device, bool camera)
{
    using F = SmartFunction;
    SmartReject running;
    running.rejectClasses = SmartReject::FaceClass | SmartReject::ClassA;
    running.activeFunctions = SmartReject::SmartRules;
    running.linkageSupport = SmartReject::SmartFill | SmartReject::WarningLight | SmartReject::Whistle
        | SmartReject::WhiteLightDeterrence;
    running.smartFillKinds = running.warningLightKinds = running.whistleKinds = ~quint32(0);

    SmartPlan plan;
    for (int function = 0; function <= int(F::AudioException); ++function)
        plan.functions[F(function)].supported = true;
    plan.functions[F::LineCrossing].enable = true;

    SmartExclude exclude;
    const SmartExclude::Entry perimeter{1, SmartExclude::Group, false};
    exclude.functions[F::FaceDetection] = exclude.functions[F::PeopleFlowCounting] = perimeter;
    exclude.functions[F::CrowdDensity] = {1, SmartExclude::Group, true};
    exclude.functions[F::HeatMap] = {0, 0, true};
    for (const F rule : {F::LineCrossing, F::AreaIntrusion, F::RegionEntrance, F::RegionExiting})
        exclude.functions[rule] = {2, SmartExclude::Group, false};

    for (int channel = 0; channel < (camera ? 1 : 16); ++channel) {
        device.put(CgiItem::SmartReject, channel, running);
        // Network cameras tell targets apart without a plan.
        plan.functions[F::SmartMotionDetection].supported = camera || channel < 8;
        device.put(CgiItem::SmartPlan, channel, plan);
        device.put(CgiItem::SmartExclude, channel, exclude);
    }
}
