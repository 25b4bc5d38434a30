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

    device.put(JTDeviceIoCode::GetRecordStatusCfg, recordStatus(info.channelCount()));
    for (int channel = 0; channel < info.channelCount(); ++channel) {
        SmartChoice smart;
        smart.choiceMask = channel < info.analogChannelCount ? 0b1111110 : 0b0001110;
        smart.choice = 1 + channel % 3;
        device.put(CgiItem::SmartChoice, channel, smart);
    }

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
