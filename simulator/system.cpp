#include "simulator/contents.h"

#include "platform/config/system.h"
#include "platform/device/context.h"

static CJTAbilityFunctionOption abilities(bool camera)
{
    CJTAbilityFunctionOption ability;
    // Options that take something away, or that this kind of device has no use for.
    using F = FunctionOption;
    const std::set<F> never = {F::NoAutoMaintenance, F::NoScreenTip, F::NoAccessControl, F::HidePictureMargins,
                               F::IlluminationInImagePage, F::NoLensAzimuthOsd, F::NoCrop, F::NoIris,
                               F::NoChannelStatus, F::ProtocolTabLocked, F::TwoPeriodsADay, F::NatName,
                               F::HideAppCodes, F::FilterRequired, F::FtpWithoutAlarm, F::HttpsByHttp};
    const std::set<F> recorderOnly = {F::ChannelTypeEx, F::DeviceMode, F::ZeroChannel, F::Cvbs, F::PoeMode,
                                      F::DisplayMode, F::FishEye, F::TourCombine, F::IpGroupOfFour, F::Patrol,
                                      F::RecordStatus, F::FaceStream, F::PreviewSnapshot, F::Nas};
    for (int n = 0; n < 256; ++n)
        ability.functions.set(F(n), !never.count(F(n)) && !(camera && recorderOnly.count(F(n))));
    for (int n = 0; n < 32; ++n)
        ability.smartFunctions.set(SmartOption(n));
    for (int n = 0; n < 13; ++n)
        ability.alarms.set(AlarmOption(n));
    for (int n = 0; n < 10; ++n)
        ability.customAbilities.set(CustomOption(n));
    return ability;
}

static CJTSplitInfo splitInto(int mode, int views, int channels)
{
    CJTSplitInfo split;
    split.mode = mode;
    for (int first = 0; first + views <= channels; first += views) {
        CJTChannelGroup group;
        group.id = int(split.groups.size()) + 1;
        group.mode = mode;
        group.keyChannel = first;
        for (int channel = first; channel < first + views; ++channel)
            group.channels.push_back(channel);
        split.groups.push_back(group);
    }
    split.currentGroup = split.groups.empty() ? 0 : split.groups.back().id;
    return split;
}

static CJTPatrolCfg tour(int channels)
{
    CJTPatrolCfg tour;
    tour.enable = true;
    tour.intervalSeconds = 10;
    tour.splits = {CJTSplitInfo()};
    tour.currentSplit = 0;
    if (channels > 1) {
        for (const auto& [mode, views] : {std::pair(1, 2), {2, 4}, {3, 8}, {4, 9}, {5, 16}})
            tour.splits.push_back(splitInto(mode, views, channels));
        tour.currentSplit = 2;
        tour.tourGroups = {tour.splits[2].groups[0], tour.splits[2].groups[1], tour.splits[3].groups[1]};
        for (int i = 0; i < int(tour.tourGroups.size()); ++i)
            tour.tourGroups[std::size_t(i)].id = i + 1;
    }
    return tour;
}

static CJTPatrol patrol()
{
    CJTPatrol patrol;
    patrol.enable = true;
    patrol.interval = 1;
    for (int day = Sunday; day <= Saturday; ++day) {
        const bool weekend = day == Sunday || day == Saturday;
        patrol.schedule.AddPeriod(day, {CJTTime::ofDay(weekend ? 0 : 18), CJTTime::ofDay(23, 59, 59),
                                        1 << MotionPeriod});
        if (!weekend)
            patrol.schedule.AddPeriod(day, {CJTTime::ofDay(0), CJTTime::ofDay(7, 30), 1 << MotionPeriod});
        while (patrol.schedule.GetPeriodCount(day) < 6)
            patrol.schedule.AddPeriod(day, {CJTTime::ofDay(0), CJTTime::ofDay(23, 59, 59)});
    }
    return patrol;
}

void putSystem(SimulatedDevice& device, bool camera)
{
    device.put(JTDeviceIoCode::GetAbilityFunctionOption, abilities(camera));

    CJTDeviceInfo info;
    info.deviceType = camera ? CJTDeviceInfo::Camera : 100;
    info.uvr = !camera;
    info.analogChannelCount = camera ? 1 : 8;
    info.digitalChannelCount = camera ? 0 : 8;
    info.audioInCount = camera ? 1 : 4;
    info.audioOutCount = 1;
    info.alarmInCount = camera ? 1 : 8;
    info.alarmOutCount = camera ? 1 : 4;
    info.systemVersion = camera ? "V4.2.0 Build:2026-05-18" : "V6.1.3 Build:2026-09-02";
    info.hasModelInfo = true;
    info.model = camera ? "IPC-5340" : "HVR-1608";
    info.serial = camera ? "5340A26051800317" : "1608B26090200042";
    info.faceRecognitionVersion = camera ? "0" : "2.4.1";
    info.faceCaptureVersion = "1.8.0";
    for (int channel = 0; channel < info.channelCount(); ++channel)
        info.channelNames.push_back(QString("Camera %1").arg(channel + 1, 2, 10, QChar('0')));
    device.put(JTDeviceIoCode::GetDeviceInfo, info);

    device.put(JTDeviceIoCode::GetPatrolCfg, tour(info.channelCount()));
    device.put(JTDeviceIoCode::GetPatrol, patrol());

    device.handle(JTDeviceIoCode::RebootDevice, [&device](const DeviceCall&, IJTConfig*, IJTConfig*) {
        device.disconnectAll();
        return DeviceResult::Ok;
    });

    device.handle(JTDeviceIoCode::GetUrlInfo, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        static_cast<CJTUrlInfo*>(out)->address = "http://192.168.1.110/live/1";
        return DeviceResult::Ok;
    });
}
