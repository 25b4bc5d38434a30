#include "simulator/contents.h"

#include "platform/config/heatmap.h"
#include "platform/device/context.h"

#include <mutex>

namespace {

LevelRule levelRule()
{
    LevelRule rule;
    rule.enable = true;
    rule.levels = {{{true, 10}, {true, 20}, {false, 30}}};
    rule.reportInterval = 15;
    return rule;
}

// The actions of three levels under one item.
void putLevels(SimulatedDevice& device, CgiItem item, int channelCount, const TriggerAction& action)
{
    struct Actions {
        std::map<std::pair<int, int>, TriggerAction> byLevel;
        std::mutex mutex;
    };
    const auto actions = std::make_shared<Actions>();
    for (int channel = 0; channel < channelCount; ++channel) {
        for (int level = 0; level < 3; ++level)
            actions->byLevel[{channel, level}] = action;
    }
    device.handle(item, [actions](const DeviceCall& call, IJTConfig* in, IJTConfig* out) {
        const std::lock_guard<std::mutex> lock(actions->mutex);
        const auto found = actions->byLevel.find({call.cgi->key, call.cgi->subKey});
        if (found == actions->byLevel.end())
            return DeviceResult::NoRecord;
        if (in)
            found->second = dynamic_cast<TriggerAction&>(*in);
        else
            dynamic_cast<TriggerAction&>(*out) = found->second;
        return DeviceResult::Ok;
    });
}

}

void putHeatmap(SimulatedDevice& device, bool camera)
{
    CgiAbility ability;
    ability.ptz = ability.alarmOut = ability.email = true;
    ability.screenTip = ability.buzzer = ability.tour = !camera;
    device.put(CgiItem::Ability, -1, ability);

    const int channelCount = device.stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo).channelCount();
    const RuleAlarm alarm = ruleAlarm(0, camera, channelCount);
    TriggerAction action = alarm.action;
    action.levelEnabled = true;
    for (const CgiItem item : {CgiItem::PeopleCountingLink, CgiItem::GatheringDetectLink})
        putLevels(device, item, channelCount, action);

    PeopleCountingConfig counting;
    static_cast<LevelRule&>(counting) = levelRule();
    counting.countingType = PeopleCountingConfig::Total;
    counting.lineHead = {1500, 5200};
    counting.lineTail = {6900, 4300};
    counting.lineExists = true;
    PeopleCountingOsd osd;
    osd.osdEnable = osd.resetEnable = true;
    osd.osdPosition = {400, 600};
    GatheringDetectConfig gathering;
    static_cast<LevelRule&>(gathering) = levelRule();
    gathering.areaExists = true;
    gathering.areaPoints = {{{1200, 2400}, {900, 6800}, {7100, 7000}, {6600, 2600}}};
    for (int channel = 0; channel < channelCount; ++channel) {
        device.put(CgiItem::PeopleCountingConfig, channel, counting);
        device.put(CgiItem::PeopleCountingOsd, channel, osd);
        device.put(CgiItem::GatheringDetectConfig, channel, gathering);
        for (const CgiItem item : {CgiItem::PeopleCountingSchedule, CgiItem::GatheringDetectSchedule})
            device.put(item, channel, alarm.schedule);
        for (const CgiItem item : {CgiItem::PeopleCountingEventHandler, CgiItem::GatheringDetectEventHandler})
            device.put(item, channel, action);
    }
}
