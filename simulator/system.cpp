#include "simulator/contents.h"

#include "platform/config/system.h"
#include "platform/device/context.h"

#include <QElapsedTimer>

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
    // Recorders have a page of its own for that.
    ability.functions.set(F::IlluminationInImagePage, camera);
    for (int n = 0; n < 32; ++n)
        ability.smartFunctions.set(SmartOption(n));
    for (int n = 0; n < 13; ++n)
        ability.alarms.set(AlarmOption(n));
    for (int n = 0; n < 10; ++n)
        ability.customAbilities.set(CustomOption(n));
    return ability;
}

static CJTRecordStatusCfg recordStatus(int channels)
{
    const CJTSize mainSizes[] = {{1920, 1080}, {2560, 1440}, {3840, 2160}, {1280, 720}};
    CJTRecordStatusCfg status;
    for (int i = 0; i < channels; ++i) {
        CJTChannelRecordStatus channel;
        channel.state = i % 5 == 3 ? 2 : 1;
        channel.streamType = 1 + i % 2;
        channel.frameRate = i % 4 == 2 ? 15 : 25;
        channel.bitRateKbps = 2048 << i % 3;
        channel.redundant = i == 0;
        channel.resolutions[0].valid = true;
        channel.resolutions[0].size = mainSizes[i % 4];
        channel.resolutions[1].valid = i % 4 != 3;
        channel.resolutions[1].size = {704, 576};
        status.channels.push_back(channel);
    }
    return status;
}

static CJTGeneralCfg general(bool camera)
{
    CJTGeneralCfg general;
    general.hostNameOffered = true;
    general.hostName = camera ? "Gate camera" : "Front office";
    general.overwriteWhenFull = 1;
    general.deviceNumber = 8;
    general.autoLogoutMinutes = 10;
    general.dateSeparator = 1;
    general.videoStandardMask = 0b011;
    general.smartDisplayOffered = general.smartDisplayEnable = true;
    general.smartTrackOffered = camera;
    general.languages = {0, 1, 2, 7, 8, 3, 11, 9, 6, 10};
    general.h264Offered = general.h265Offered = true;
    general.compression = 1;
    general.dst.enable = true;
    general.dst.begin = {2026, 3, 29, 2, 0, 0};
    general.dst.end = {2026, 10, 25, 3, 0, 0};
    general.dst.beginWeek = general.dst.endWeek = -1;
    return general;
}

static void putClock(SimulatedDevice& device)
{
    CJTTimeCfg time;
    time.deviceTime = CJTTime::now();
    time.zoneCode = 1;
    time.pcSyncOffered = true;
    device.put(JTDeviceIoCode::GetTimeCfg, time);

    // The clock runs on between the calls.
    const auto sinceSet = std::make_shared<QElapsedTimer>();
    sinceSet->start();
    const auto now = [&device, sinceSet] {
        const auto set = device.stored<CJTTimeCfg>(JTDeviceIoCode::GetTimeCfg).deviceTime;
        return CJTTime::fromUnix(set.toUnix() + sinceSet->elapsed() / 1000);
    };
    device.handle(JTDeviceIoCode::GetTimeCfg, [&device, now](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        auto time = device.stored<CJTTimeCfg>(JTDeviceIoCode::GetTimeCfg);
        time.deviceTime = now();
        return out->take(time, time) ? DeviceResult::Ok : DeviceResult::WrongObject;
    });
    device.handle(JTDeviceIoCode::SetTimeCfg, [&device, now, sinceSet](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        auto time = call.sent<CJTTimeCfg>();
        // What the clock shows anyhow doesn't set it.
        if (std::abs(time.deviceTime.toUnix() - now().toUnix()) < 5)
            time.deviceTime = device.stored<CJTTimeCfg>(JTDeviceIoCode::GetTimeCfg).deviceTime;
        else
            sinceSet->restart();
        device.put(JTDeviceIoCode::GetTimeCfg, time);
        return DeviceResult::Ok;
    });
}

static void putScreens(SimulatedDevice& device)
{
    CJTDisplayCfg display;
    display.marginLeft = display.marginTop = display.marginRight = display.marginBottom = 2;
    display.timeTitle = display.channelTitle = display.recordStatus = true;
    display.watermarkOffered = display.resolutionOffered = true;
    display.resolutions = {0, 1, 2, 3, 6, 7};
    device.put(JTDeviceIoCode::GetDisplayCfg, display);

    CJTScreenSetting screen;
    screen.brightness = screen.contrast = screen.saturation = screen.hue = 50;
    screen.resolutionMask = 0b1001111;
    CJTDisplayMode mode;
    mode.arrangement = mode.screenMode = 1;
    mode.screens = {screen, screen};
    mode.screens[1].resolution = 6;
    mode.screens[1].marginLeft = mode.screens[1].marginRight = 3;
    device.put(JTDeviceIoCode::GetDisplayMode, mode);
}

void putSystem(SimulatedDevice& device, bool camera)
{
    device.put(JTDeviceIoCode::GetAbilityFunctionOption, abilities(camera));

    CJTDeviceInfo info;
    info.deviceType = camera ? CJTDeviceInfo::Camera : 100;
    info.uvr = !camera;
    info.analogChannelCount = (device.channelCount() + 1) / 2;
    info.digitalChannelCount = device.channelCount() / 2;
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

    device.put(JTDeviceIoCode::GetRecordStatusCfg, recordStatus(info.channelCount()));
    for (int channel = 0; channel < info.channelCount(); ++channel) {
        SmartChoice smart;
        smart.choiceMask = channel < info.analogChannelCount ? 0b1111110 : 0b0001110;
        smart.choice = 1 + channel % 3;
        device.put(CgiItem::SmartChoice, channel, smart);
    }
    device.put(JTDeviceIoCode::GetGeneralCfg, general(camera));
    putClock(device);
    putScreens(device);

    device.handle(JTDeviceIoCode::RebootDevice, [&device](const DeviceCall&, IJTConfig*, IJTConfig*) {
        device.disconnectAll();
        return DeviceResult::Ok;
    });

    device.handle(JTDeviceIoCode::GetUrlInfo, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        static_cast<CJTUrlInfo*>(out)->address = "http://192.168.1.110/live/1";
        return DeviceResult::Ok;
    });
    device.handle(JTDeviceIoCode::GetFishEyeChnShow, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        static_cast<CJTFishEyeChnShow*>(out)->show = true;
        return DeviceResult::Ok;
    });
}
