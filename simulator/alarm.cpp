/*
 * Builds the alarm settings of a simulated device: channel alarms, smart motion, network inputs
 * and lights. Two public builders say what an alarm may set off and what it does, and the local
 * ones wrap their results into whole records. putAlarms takes its counts from the stored device
 * info, so that must be there first. Schedules come from one full-day week, which the CGI records
 * cut to fewer periods.
 */
#include "simulator/contents.h"

#include "platform/config/alarm.h"
#include "platform/device/context.h"

LinkageAbility linkageAbility(bool camera, int channelCount)
{
    LinkageAbility ability;
    for (const auto action : {&LinkageAbility::record, &LinkageAbility::ptz, &LinkageAbility::email,
                              &LinkageAbility::tour, &LinkageAbility::screenTip, &LinkageAbility::alarmOut,
                              &LinkageAbility::buzzer, &LinkageAbility::snap, &LinkageAbility::schedule,
                              &LinkageAbility::interval, &LinkageAbility::portName, &LinkageAbility::digitalOcclusion})
        ability.*action = true;
    if (camera) {
        for (const auto action : {&LinkageAbility::smartFill, &LinkageAbility::warningLight, &LinkageAbility::whistle,
                                  &LinkageAbility::whiteLightDeterrence, &LinkageAbility::whiteLight})
            ability.*action = true;
        // These three were switched on by the first loop, so they can be cleared only after it.
        ability.tour = ability.screenTip = ability.buzzer = false;
        ability.smartFillKinds = ability.warningLightKinds = ability.whistleKinds = ~0u;
    }
    ability.maxRecordChannels = ability.maxSnapChannels = channelCount;
    ability.intervalRange = {10, 600};
    return ability;
}

static CJTAlarmScheduleCfg always()
{
    CJTAlarmScheduleCfg week;
    for (int day = Sunday; day <= Saturday; ++day) {
        // This period has to come first in the day, because the CGI schedule keeps only the first
        // four.
        week.AddPeriod(day, {CJTTime::ofDay(0), CJTTime::ofDay(23, 59, 59), 1 << MotionPeriod});
        // Fillers bring the day to six periods and name no type. The loop ends only because
        // AddPeriod raises the count.
        while (week.GetPeriodCount(day) < 6)
            week.AddPeriod(day, {CJTTime::ofDay(0), CJTTime::ofDay(23, 59, 59)});
    }
    return week;
}

AlarmActions alarmActions(int number, bool camera)
{
    const int channel = camera ? 0 : number; // a camera has no other to record
    AlarmActions actions;
    actions.schedule = actions.warningLightSchedule = actions.whistleSchedule = always();
    actions.audioFiles = {{"Please leave this area.wav", true}, {"reserved", false}, {"Siren.wav", true}};
    actions.audioFileId = 0;

    CJTAlarmLinkCfg& link = actions.link;
    link.alarmInterval = 10;
    link.recordEnable = true;
    // One channel is marked in each of the three masks: alarm 5 of a recorder marks bit 5, while a
    // camera marks bit 0 whatever the number.
    setBit(link.recordMask, channel, true);
    setBit(link.snapMask, channel, true);
    setBit(link.tourMask, channel, true);
    link.recordDelay = link.alarmOutDelay = link.whiteLightDelay = link.smartFillDuration = 30;
    link.buzzerTime = 10;
    link.snapInterval = 3;
    link.whiteLightMode = camera ? 0 : 1;
    link.flickerFreq = 2;
    link.warningLightDuration = 10;
    link.whistleTimes = 3;
    link.autoTrackTime = 60;
    link.ptzLinks = {CJTPTZLink()};
    return actions;
}

static CJTAlarmChannelInfo alarm(int channel, bool camera)
{
    CJTAlarmChannelInfo alarm;
    static_cast<AlarmActions&>(alarm) = alarmActions(channel, camera);
    // Channels 0, 3, 6 and so on are switched on. The sensitivity below runs through 3, 4 and 5,
    // so channel 4 has 3 + 1 = 4.
    alarm.enable = channel % 3 == 0;
    alarm.enableEditable = alarm.sensitivityOffered = alarm.regionEditable = true;
    alarm.emailOffered = alarm.recordOffered = alarm.recordDelayOffered = true;
    alarm.general.sensitivity = 3 + channel % 3;
    alarm.general.contactType = channel % 2;
    alarm.general.outputActive = channel == 0;
    alarm.general.outputMode = channel == 0 ? 1 : 2;
    alarm.general.diskThreshold = 10;
    alarm.region.rows = 18;
    alarm.region.columns = 22;
    // Marks rows 6 to 13 and columns 4 to 15, which is 8 times 12, or 96 of the 396 cells.
    for (int row = 6; row < 14; ++row) {
        for (int column = 4; column < 16; ++column)
            alarm.region.SetRegionValue(row, column, 1);
    }
    return alarm;
}

static CgiWeekSchedule alwaysOverCgi()
{
    CgiWeekSchedule schedule;
    schedule.periodsPerDay = 4;
    schedule.week = always();
    // Shortening drops periods from the end, so the full day at the front, the one with a type,
    // survives.
    for (std::vector<CJTTimePeriod>& day : schedule.week.days)
        day.resize(std::size_t(schedule.periodsPerDay));
    return schedule;
}

static NetAlarminRecord networkInput(int input, const CJTDeviceInfo& info)
{
    NetAlarminRecord alarm;
    // The first three inputs get ports 1 to 3, on channel 0 of a camera or on the channel whose
    // number equals the analog count. Later inputs keep the default channel and port.
    if (input < 3) {
        alarm.channel = info.isCamera() ? 0 : info.analogChannelCount;
        alarm.port = input + 1;
    }
    alarm.name = QString("Network input %1").arg(input + 1);
    alarm.enable = input == 0;
    alarm.contactType = 1;
    static_cast<AlarmActions&>(alarm.linkage) = alarmActions(input, false);
    // A reference, so the two changes below land in the alarm itself. The interval range has to be
    // replaced after this call, which sets 10 to 600.
    LinkageAbility& ability = alarm.linkage.ability = linkageAbility(false, info.channelCount());
    ability.intervalRange = {0, 600};
    ability.alarmOutCount = info.alarmOutCount;
    alarm.schedule = alwaysOverCgi();
    return alarm;
}

static void putNetworkInputs(SimulatedDevice& device, const CJTDeviceInfo& info)
{
    // Filled in the loop with 4 - channel % 4: channel 8 gets 4 and channel 11 gets 1. A recorder
    // lists only its network channels.
    NetAlarminPortNum ports;
    for (int channel = 0; channel < info.channelCount(); ++channel) {
        device.put(CgiItem::NetAlarmin, channel, networkInput(channel, info));
        NetAlarminStatus status;
        status.open = channel % 2 == 0;
        device.put(CgiItem::NetAlarminStatus, channel, status);
        if (info.isCamera() || info.IsDigitChannel(channel))
            ports.channels.push_back({channel, 4 - channel % 4});
    }
    device.put(CgiItem::NetAlarminPortNum, -1, ports);
    // The device info is captured by value, since the reference passed in need not last as long as
    // the handler.
    device.handle(CgiItem::NetAlarminBaseAll, [&device, info](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        auto& all = dynamic_cast<NetAlarminBaseAll&>(*out);
        for (int input = 0; input < info.channelCount(); ++input) {
            // Read at the time of the call, so an input changed since the setup is reported with
            // its new channel and port.
            const auto alarm = device.stored<NetAlarminRecord>(CgiItem::NetAlarmin, input);
            all.inputs.push_back({input + 1, alarm.channel, alarm.port});
        }
        return DeviceResult::Ok;
    });
}

void putAlarms(SimulatedDevice& device, bool camera)
{
    const auto info = device.stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
    const auto put = [&](JTEmAlarmType kind, int count) {
        // The builder captures by reference, kind and count included, and these end with this
        // call, so it has to run before putCommon returns.
        device.putCommon(JTDeviceIoCode::GetAlarmCfg, int(kind), [&] {
            auto alarms = std::make_unique<CJTAlarmCfg>(kind);
            alarms->linkAbility = linkageAbility(camera, device.channelCount());
            for (int channel = 0; channel < count; ++channel) {
                CJTAlarmChannelInfo& record = alarms->records[channel] = alarm(channel, camera);
                record.portName = QString("Port %1").arg(channel + 1);
                // A missing picture has no degrees and no place.
                if (kind == JTEmAlarmType::VideoLoss)
                    record.sensitivityOffered = record.regionEditable = false;
            }
            return alarms;
        });
    };
    for (const JTEmAlarmType kind : {JTEmAlarmType::Motion, JTEmAlarmType::VideoLoss, JTEmAlarmType::Occlusion})
        put(kind, info.channelCount());
    put(JTEmAlarmType::AlarmInput, info.alarmInCount);
    put(JTEmAlarmType::AlarmOutput, info.alarmOutCount);
    put(JTEmAlarmType::Exception, 6);

    for (int channel = 0; channel < info.channelCount(); ++channel) {
        CAlarmBase motion;
        motion.channel = channel;
        motion.filter.humanOffered = motion.filter.vehicleOffered = true;
        motion.sensitivity = 4;
        device.put(JTDeviceIoCode::GetSmartMotionCfg, motion);
    }

    putNetworkInputs(device, info);
    for (int channel = 0; channel < info.channelCount(); ++channel) {
        LightDeterRecord light;
        light.enable = channel == 0;
        light.interval = 10;
        light.lightType = channel % 4;
        light.schedule = alwaysOverCgi();
        device.put(CgiItem::LightDeter, channel, light);
    }
}
