/*
 * Fills in the recording and snapshot settings of each channel and keeps two views of the
 * recording modes in agreement. The modes have a record of their own, and they are also part of
 * the recording settings. Handlers for reading and writing the settings join and split the two, so
 * that the separate record decides. A write through the settings touches one channel only.
 */
#include "simulator/contents.h"

#include "platform/config/storage.h"

static CJTTimePeriod period(int fromHour, int toHour, int type)
{
    CJTTimePeriod period;
    period.begin = CJTTime::ofDay(fromHour);
    // 24 is written as 23:59:59, so that the period stays within its day.
    period.end = toHour == 24 ? CJTTime::ofDay(23, 59, 59) : CJTTime::ofDay(toHour);
    period.setEnableJustType(type);
    return period;
}

// On working days all day long, else when something happens.
static CJTAlarmScheduleCfg recordSchedule()
{
    CJTAlarmScheduleCfg schedule;
    for (int day = Sunday; day <= Saturday; ++day) {
        const bool working = day != Sunday && day != Saturday;
        // A working day has motion until 7, timer until 19 and alarm after that. On other days
        // motion covers the whole day and overlaps the alarm periods from 7 on. Empty periods fill
        // each day up to six.
        schedule.days[std::size_t(day)] = {period(0, working ? 7 : 24, MotionPeriod),
                                           period(7, 19, working ? TimerPeriod : AlarmPeriod),
                                           period(19, 24, AlarmPeriod),
                                           {}, {}, {}};
    }
    return schedule;
}

static CJTSnapMode snapMode(int type, int unit)
{
    CJTSnapMode mode;
    mode.type = type;
    mode.enabled = type == SnapTimed;
    mode.timeUnit = unit;
    // Timed shots may use units 1 to 3, the others 0 and 1. The units passed by putSnapshots, 1, 1
    // and 0, each lie within their mask.
    mode.timeUnitMask = type == SnapTimed ? 0b01110 : 0b00011;
    mode.intervals = {{{500, 100, 999}, {5, 1, 60}, {10, 1, 60}, {1, 1, 24}, {1, 1, 7}}};
    mode.snapCount = {3, 1, 10};
    for (std::vector<CJTTimePeriod>& day : mode.schedule.days)
        day = {period(8, 18, MotionPeriod), {}, {}, {}, {}, {}};
    return mode;
}

static void putSnapshots(SimulatedDevice& device, int channels)
{
    CJTSnapCfg snapshots;
    for (int channel = 0; channel < channels; ++channel) {
        CJTSnapChannelInfo info;
        info.picFormatMask = 1;
        info.resolutionMask = 1 << 6 | 1 << 9 | 1 << 10;
        // Either value needs its bit in the mask above. Channels 0, 3 and 6 get 10, channels 1 and
        // 2 get 9.
        info.resolution = channel % 3 ? 9 : 10;
        info.qualityMask = 0b111111;
        info.quality = 3 + channel % 3;
        info.modes = {snapMode(SnapTimed, 1), snapMode(SnapOnAlarm, 1), snapMode(SnapOnEvent, 0)};
        snapshots.records[channel] = info;
    }
    device.put(JTDeviceIoCode::GetSnapCfg, snapshots);
}

void putRecording(SimulatedDevice& device, bool camera)
{
    const int channels = device.channelCount();
    CJTRecordCfg settings;
    settings.maxPreRecord = 30;
    settings.guardMask = 1 << MotionPeriod | 1 << AlarmPeriod | 1 << TimerPeriod;
    settings.packDurationOffered = settings.packDurationEditable = settings.preRecordOffered = true;
    settings.redundancyOffered = settings.copyShown = !camera;
    settings.streamChoiceOffered = true;
    settings.eventStreamShown = !camera;
    for (int channel = 0; channel < channels; ++channel) {
        CJTRecChannelInfo info;
        info.preRecord = 5;
        info.packDuration = 60;
        info.mainStream = true;
        info.anrAvailable = channel >= 8;
        info.schedule = recordSchedule();
        settings.records[channel] = info;
        // Channels 3, 8, 13 and so on never record.
        settings.recordCtrl.types[channel] = channel % 5 == 3 ? RecordNever : RecordBySchedule;
    }
    device.put(JTDeviceIoCode::GetRecordCfg, settings);
    device.put(JTDeviceIoCode::GetRecordCtrl, settings.recordCtrl);
    putSnapshots(device, channels);

    // The modes are the same in both records; through the settings only that of their channel is written.
    device.handle(JTDeviceIoCode::GetRecordCfg, [&device](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        // This relies on stored() reading the record itself; if it asked this handler again, the
        // call would not end.
        auto settings = device.stored<CJTRecordCfg>(JTDeviceIoCode::GetRecordCfg);
        // Writes store a changed mode only in its own record, so the copy inside the settings can
        // be out of date and is replaced on each read.
        settings.recordCtrl = device.stored<CJTRecordCtrl>(JTDeviceIoCode::GetRecordCtrl);
        return out->take(settings, *out) ? DeviceResult::Ok : DeviceResult::WrongObject;
    });
    device.handle(JTDeviceIoCode::SetRecordCfg, [&device](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        const auto& sent = call.sent<CJTRecordCfg>();
        auto settings = device.stored<CJTRecordCfg>(JTDeviceIoCode::GetRecordCfg);
        auto modes = device.stored<CJTRecordCtrl>(JTDeviceIoCode::GetRecordCtrl);
        const CJTRecChannelInfo* info = sent.find(sent.channel);
        const auto mode = sent.recordCtrl.types.find(sent.channel);
        // Checked before either record is written, so a request without its channel's settings or
        // mode changes nothing.
        if (!info || mode == sent.recordCtrl.types.end())
            return -1;
        // Starting from the stored settings keeps the other channels and the general limits,
        // whatever was sent for them.
        settings.records[sent.channel] = *info;
        modes.types[sent.channel] = mode->second;
        device.put(JTDeviceIoCode::GetRecordCfg, settings);
        device.put(JTDeviceIoCode::GetRecordCtrl, modes);
        return int(DeviceResult::Ok);
    });
}
