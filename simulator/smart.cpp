#include "simulator/contents.h"

#include "platform/config/smart.h"
#include "platform/device/context.h"

static CJTSmartEventSub region(int channel, int index)
{
    const int left = 600 + 300 * (channel % 8);
    const int top = 1200 + 1400 * index;
    const QPoint corners[] = {
        {left, top}, {left + 3600, top - 500}, {left + 4200, top + 1900}, {left + 400, top + 2300}};
    CJTSmartEventSub region;
    region.exist = index <= channel % 3;
    region.areaPoints.assign(std::begin(corners), std::end(corners));
    region.lineExPoints.assign(std::begin(corners), std::end(corners) - 1);
    region.startPoint = corners[0];
    region.endPoint = corners[2];
    region.direction = index % 3;
    region.directionMask = index == 3 ? 0b001 : 0b111;
    region.sensitivity = {5 + index, 1, 10};
    region.timeThreshold = {10 + 5 * index, 5, 120};
    region.percent = {40 + 10 * index, 1, 100};
    region.journey = index == 0;
    return region;
}

static CJTSmartEventSub pictureValues()
{
    CJTSmartEventSub values;
    values.sensitivity = {5, 1, 10};
    return values;
}

static CJTSmartEventBase rule(int channel, bool camera)
{
    CJTSmartEventBase rule;
    static_cast<AlarmActions&>(rule) = alarmActions(channel, camera);
    rule.ruleSupport = true;
    for (int index = 0; index < 4; ++index)
        rule.subs.push_back(region(channel, index));
    rule.filter.human = rule.filter.humanOffered = rule.filter.vehicleOffered = true;
    rule.filterSensitivity = 6;
    rule.smartPresetSupport = rule.autoTrackSupport = camera;
    rule.smartPreset = camera ? 2 : 0;
    rule.multiPointLine = channel % 4 == 3;
    return rule;
}

static void putRules(SimulatedDevice& device, bool camera)
{
    using namespace JTDeviceIoCode;
    const std::set<quint32> objects = {GetSmartAreaLeft, GetSmartAreaLose, GetSmartParkingDetect};
    const std::set<quint32> pictures = {GetSmartVirtualFocal, GetSmartSceneChange};
    std::set<quint32> codes = pictures;
    codes.insert(GetSmartFaceDetect);
    for (quint32 code = GetSmartCrossLine; code <= GetSmartAreaIntrusion; code += 2)
        codes.insert(code);
    for (const quint32 code : codes) {
        device.putCommon(code, 0, [&] {
            auto rules = std::make_unique<CJTSmartEvent>();
            rules->linkAbility = linkageAbility(camera, device.channelCount());
            for (int channel = 0; channel < device.channelCount(); ++channel) {
                CJTSmartEventBase& record = rules->records[channel] = rule(channel, camera);
                record.enable = !objects.count(code) && !pictures.count(code);
                if (pictures.count(code))
                    record.subs = {pictureValues()};
                else if (code == GetSmartFaceDetect)
                    record.threshold = {60, 0, 100};
                else if (code != GetSmartCrossLine && code != GetSmartAreaIntrusion)
                    record.ruleKind = CJTSmartEventBase::AreaRule;
            }
            return rules;
        });
    }

    device.handle(GetFishEyeChnShow, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        dynamic_cast<CJTFishEyeChnShow&>(*out).show = true;
        return DeviceResult::Ok;
    });
}

static bool excludes(const SmartExclude::Entry& entry, SmartFunction other)
{
    using F = SmartFunction;
    if (entry.conflictKind == 0 || entry.conflictFunction != SmartExclude::Group)
        return entry.conflictKind != 0 && entry.conflictFunction == int(other);
    const int group = other <= F::SmartMotionDetection ? 1 : other == F::FaceDetection ? 2 : other <= F::CrowdDensity ? 3 : 4;
    return entry.conflictKind == group;
}

void putSmart(SimulatedDevice& device, bool camera)
{
    using F = SmartFunction;
    SmartReject running;
    running.rejectClasses = SmartReject::FaceClass | SmartReject::ClassA;
    running.activeFunctions = SmartReject::PassLine;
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

    for (int channel = 0; channel < device.channelCount(); ++channel) {
        device.put(CgiItem::SmartReject, channel, running);
        const bool isAnalog = !camera && channel < 8;
        // Network cameras tell targets apart without a plan, and find by themselves what a recorder doesn't.
        plan.functions[F::SmartMotionDetection].supported = camera || isAnalog;
        for (const F found : {F::RegionEntrance, F::RegionExiting, F::FastMoving, F::UnattendedObject, F::ObjectMissing,
                              F::Loitering, F::Parking, F::PeopleGathering})
            plan.functions[found].supported = !isAnalog;
        device.put(CgiItem::SmartPlan, channel, plan);
        device.put(CgiItem::SmartExclude, channel, exclude);
    }
    device.handle(CgiItem::SmartExclude, [&device](const DeviceCall& call, IJTConfig* in, IJTConfig* out) {
        const int channel = call.cgi->key;
        const auto exclude = device.stored<SmartExclude>(CgiItem::SmartExclude, channel);
        if (call.cgi->verb == CgiVerb::Get) {
            dynamic_cast<SmartExclude&>(*out) = exclude;
            return int(DeviceResult::Ok);
        }
        const auto& request = dynamic_cast<const SmartExcludeRequest&>(*in);
        auto plan = device.stored<SmartPlan>(CgiItem::SmartPlan, channel);
        for (int i = 0; i <= int(F::AudioException); ++i) {
            if (request.on && excludes(exclude.functions[request.function], F(i)))
                plan.functions[F(i)].enable = false;
        }
        plan.functions[request.function].enable = request.on;
        device.put(CgiItem::SmartPlan, channel, plan);
        return int(DeviceResult::Ok);
    });
    putRules(device, camera);
    if (camera)
        putPresets(device);
}
