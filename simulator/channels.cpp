/*
 * Sets up the channels of a simulated device: the cameras they connect to, the camera search,
 * resolutions and modes, smart functions and fisheye views. The handlers for channel and fisheye
 * changes read the stored object, alter it and put it back, so that later reads show the change,
 * while the search works on a shared list of its own. putChannels needs the device info stored
 * beforehand, and the channel states must be stored before a call changes the channel settings.
 */
#include "simulator/contents.h"

#include "platform/config/channels.h"
#include "platform/config/smart.h"
#include "platform/device/context.h"

namespace {

using Setting = CJTSingleChnSetting;

// The starting list, which stays as it is: putSearch copies it, so addresses assigned on one
// device do not show on another.
const std::vector<CJTIPCInfo> camerasInReach = {
    {"Entrance", "192.168.1.101", 9000, 0, 0, 0},        {"Loading dock", "192.168.1.102", 9000, 0, 0, 0},
    {"Parking north", "192.168.1.121", 80, 1, 0, 0},     {"Parking south", "192.168.1.122", 80, 1, 0, 0},
    {"Sales floor", "192.168.1.130", 9000, 0, 0, 4},     {"Canteen", "192.168.1.131", 9000, 0, 0, 6},
    {"IPC-5340", "192.168.1.108", 9000, 0, 1, 0},        {"IPC-5340", "192.168.1.108", 80, 1, 1, 0},
    {"Workshop", "192.168.1.140", 9000, 0, 0, 0},        {"Stairs", "192.168.1.141", 554, 2, 0, 0},
    {"Garden gate", "192.168.1.150", 9000, 0, 5, 0},     {"Roof", "192.168.1.151", 80, 1, 5, 0},
    {"Server room", "192.168.1.160", 9000, 0, 1, 0},
};

// Which cameras the network channels of a new recorder show.
Setting setting(int channel, bool camera)
{
    Setting setting;
    setting.enable = true;
    setting.addType = Setting::Manual;
    // Numbers 5 and 7 of each eight, such as 5, 7, 13 and 15, are enabled but get no address here,
    // and neither do the channels of a camera.
    if (camera || channel % 8 == 5 || channel % 8 == 7)
        return setting;
    // The host repeats after eight channels: channel 2 gets 101 + 2 = 103, and so does channel 10.
    setting.ip = channel % 8 == 6 ? "0.0.0.0" : QString("192.168.1.%1").arg(101 + channel % 8);
    setting.port = 9000;
    setting.userName = "admin";
    setting.password = "admin";
    setting.timeSync = 1;
    return setting;
}

void putRemoteChannels(SimulatedDevice& device, bool camera, const CJTDeviceInfo& info)
{
    CJTChannelSetting settings;
    settings.protocols = {{0, "Private"}, {1, "ONVIF"}, {2, "RTSP"}, {Setting::CustomRtsp, "Custom RTSP"}};
    settings.enableEditable = true;
    settings.typeChannelCount = info.analogChannelCount + 4;
    for (int channel = 0; channel < info.channelCount(); ++channel)
        settings.records[channel] = setting(channel, camera);
    device.put(JTDeviceIoCode::GetChannelSetting, settings);

    // A channel connects to its new camera when it has a password for it.
    device.handle(JTDeviceIoCode::SetChannelSetting, [&device](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        const auto& sent = dynamic_cast<const CJTChannelSetting&>(*in);
        auto settings = device.stored<CJTChannelSetting>(JTDeviceIoCode::GetChannelSetting);
        // Taken before the new settings go in, because the loop needs the old address and password
        // to see what changed.
        const auto before = settings;
        settings.take(sent, sent);
        device.put(JTDeviceIoCode::GetChannelSetting, settings);
        auto states = device.stored<CJTChannelsState>(JTDeviceIoCode::GetChannelsState);
        for (const auto& [channel, setting] : settings.records) {
            // A null pointer means that the channel had no setting before, and it is skipped. A
            // new port or user name by itself does not alter the state either.
            const Setting* old = before.find(channel);
            if (!old || (old->ip == setting.ip && old->password == setting.password))
                continue;
            CJTChannelState& state = states.records[channel];
            // A free channel counts as not configured even when it also lacks a password, as that
            // test comes first.
            state.state = setting.isFree()       ? CJTChannelState::NotConfigured
                : setting.password.isEmpty() ? CJTChannelState::Unauthorised
                                             : CJTChannelState::Connected;
        }
        device.put(JTDeviceIoCode::GetChannelsState, states);
        return int(DeviceResult::Ok);
    });

    // The free figures are texts and must be kept in step by hand: 80 - 24 = 56 coming in and 60 -
    // 8 = 52 going out.
    BandwidthInfo bandwidth;
    bandwidth.inUsed = "24M";
    bandwidth.inTotal = "80M";
    bandwidth.outUsed = "8M";
    bandwidth.outTotal = "60M";
    bandwidth.inFree = "56M";
    bandwidth.outFree = "52M";
    device.put(CgiItem::Bandwidth, -1, bandwidth);
}

void putSearch(SimulatedDevice& device)
{
    // Both handlers hold this one list, so a search after an assignment shows the new addresses.
    const auto cameras = std::make_shared<std::vector<CJTIPCInfo>>(camerasInReach);
    device.handle(JTDeviceIoCode::SearchIPC, [cameras](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        dynamic_cast<CJTSearchIPCInfo&>(*out).ipcList = *cameras;
        return int(DeviceResult::Ok);
    });
    device.handle(JTDeviceIoCode::AutoAssignIPCAddress, [cameras](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        int host = 200;
        for (const CJTIPCInfo& chosen : dynamic_cast<const CJTSearchIPCInfo&>(*in).ipcList) {
            for (CJTIPCInfo& camera : *cameras) {
                // Address and port together mark a camera, since two entries share an address and
                // differ in the port. The number goes up only on a match: the first two found get
                // 200 and 201.
                if (camera.ip == chosen.ip && camera.port == chosen.port)
                    camera.ip = QString("192.168.1.%1").arg(host++);
            }
        }
        return int(DeviceResult::Ok);
    });
}

CJTResolutionInfo resolutionType(int type, const CJTSize& size = {})
{
    CJTResolutionInfo info;
    info.type = type;
    info.valid = true;
    info.size = size;
    return info;
}

void putChannelTypes(SimulatedDevice& device, const CJTDeviceInfo& info)
{
    CJTDeviceModeCfg deviceMode;
    deviceMode.deviceMode = CJTDeviceModeCfg::RecordingFirst;
    deviceMode.supportedModes = 0b11;
    device.put(JTDeviceIoCode::GetDeviceModeCfg, deviceMode);

    CJTChnModeCfgEx types;
    types.analogResolutions = {resolutionType(22, {2560, 1440}), resolutionType(10, {1920, 1080}), resolutionType(9)};
    types.digitResolutions = {resolutionType(CJTChannelMode::Network)};
    types.analogChannelCount = info.analogChannelCount;
    types.resolutionGroupSize = 2;
    types.lockedChannelMask = 1 << 7;
    types.protocolMode = CJTChnModeCfgEx::WithSignal;
    types.protocols = {8, 1, 2, 3, 9};
    for (int channel = 0; channel < info.channelCount(); ++channel) {
        CJTChannelMode mode;
        mode.hvType = 1 + channel % 3;
        // Channels 0 to 3 take the first analog resolution, 4 to 7 the second and 8 to 11 the
        // first again: channel 6 gives 6 / 4 = 1 and 1 % 2 = 1. Network channels have it replaced
        // just below.
        mode.resolution = types.analogResolutions[std::size_t(channel / 4 % 2)];
        if (info.IsDigitChannel(channel))
            mode.resolution = types.digitResolutions[0];
        types.modes.push_back(mode);
    }
    device.put(JTDeviceIoCode::GetChnModeCfgEx, types);

    CJTChnModeCfg modes;
    modes.localResolutions = {10, 9, 19};
    modes.networkResolutions = {10, 9};
    modes.modes = {{3, {{10, 8}}, {{10, 8}}, {{10, 8}}},
                   {5, {{10, 4}, {9, 4}}, {{10, 4}, {9, 4}}, {{10, 4}, {9, 8}}},
                   {8, {{19, 16}}, {}, {{19, 16}}},
                   {9, {}, {{10, 16}}, {{10, 4}}}};
    // The number of an entry, not its place: 5 is the second of the four modes.
    modes.currentMode = 5;
    device.put(JTDeviceIoCode::GetChnModeCfg, modes);
}

void putSmartSets(SimulatedDevice& device, const CJTDeviceInfo& info)
{
    CJTSmartChannel set;
    set.maxAnalog = 4;
    set.channels = 0b1111;
    device.put(JTDeviceIoCode::GetSmartChannel, set);

    // Emptied first, so that nothing from the set stored before, such as its channel bits, carries
    // over.
    set = {};
    set.maxAnalog = 2;
    // Only network channels get a bit: if these are 8 to 11, the mask is 0xF00.
    for (int channel = 0; channel < info.channelCount(); ++channel)
        setBit(set.channels, channel, info.IsDigitChannel(channel));
    setBit(set.exclusionFlags, CJTSmartChannel::FaceOrBody, true);
    device.put(JTDeviceIoCode::GetFaceSmartChannel, set);

    // The last inputs have a chip of their own.
    set = {};
    set.maxAnalog = 3;
    set.channels = 0b11;
    set.classMask = 0b11110000;
    set.bodyUnmaskedLimit = 2;
    set.bodyMaskedLimit = 1;
    device.put(JTDeviceIoCode::GetBodySmartChannel, set);
}

void putFishEyes(SimulatedDevice& device)
{
    CJTFishEyeSingle ceiling;
    ceiling.channel = 8;
    ceiling.mountMask = 0b111;
    ceiling.mountMode = 1;
    ceiling.displayMask = 0b111111;
    ceiling.displayMaskByMount = {0b011101, 0b011101, 0b101111};
    ceiling.ipAddress = "192.168.1.130";
    ceiling.restartOnModeChange = true;
    CJTFishEyeSingle wall = ceiling;
    wall.channel = 12;
    wall.mountMode = 2;
    wall.displayMode = 5;
    wall.ipAddress = "192.168.1.131";
    wall.restartOnModeChange = false;
    CJTFishEye list;
    list.cameras = {ceiling, wall};
    device.put(JTDeviceIoCode::GetFishEye, list);
    device.handle(JTDeviceIoCode::SetFishEyeSingle, [&device](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        // The settings to store arrive in out, unlike those of SetChannelSetting, which arrive in
        // in.
        const auto& sent = dynamic_cast<const CJTFishEyeSingle&>(*out);
        auto list = device.stored<CJTFishEye>(JTDeviceIoCode::GetFishEye);
        // The pointer leads into the local list, so the change counts only after the put. A
        // channel that is not in the list ends with NoRecord, and nothing is stored.
        CJTFishEyeSingle* camera = findBy(list.cameras, &CJTFishEyeSingle::channel, sent.channel);
        if (!camera)
            return int(DeviceResult::NoRecord);
        *camera = sent;
        device.put(JTDeviceIoCode::GetFishEye, list);
        return int(DeviceResult::Ok);
    });
}

}

void putChannels(SimulatedDevice& device, bool camera)
{
    const auto info = device.stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
    putRemoteChannels(device, camera, info);
    putSearch(device);
    putChannelTypes(device, info);
    putSmartSets(device, info);
    putFishEyes(device);
}
