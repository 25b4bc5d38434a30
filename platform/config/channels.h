#pragma once

#include "platform/base/config.h"
#include "platform/base/values.h"

#include <array>
#include <vector>

inline namespace brindle {

// How a channel stands with its camera.
struct CJTChannelState {
    enum State { NotConfigured = 1, Disabled, Connecting, Unauthorised, Connected, NotConnected };

    struct Detection {
        bool offered = false;
        bool enable = false;
        bool raised = false;
    };

    int state = NotConfigured;
    Detection motion;
    Detection occlusion;
    Detection videoLoss;
    QString channelName;
    std::array<CJTResolutionInfo, 2> resolutions; // of the main and the sub stream
};

struct CJTChannelsState : ChannelRecords<CJTChannelsState, CJTChannelState> {};

// The camera that a network channel shows.
struct CJTSingleChnSetting {
    enum Protocol { CustomRtsp = 3 };
    enum AddType { Upnp, Manual };

    QString ip; // empty when the channel has no camera
    int port = 0;
    QString userName;
    QString password;
    int protocol = 0;
    int channelId = 0; // inside the camera, from 0
    int timeSync = 0;
    int addType = Upnp;
    bool enable = false;
    QString rtspMain;
    QString rtspSub;

    bool isFree() const { return ip.isEmpty() || ip == "0.0.0.0"; }
};

struct CJTChannelSetting : ChannelRecords<CJTChannelSetting, CJTSingleChnSetting> {
    struct Protocol {
        int number = 0;
        QString name;
    };
    enum TimeSyncMode { AllTimeSyncs, UtcOnly };

    std::vector<Protocol> protocols;
    bool enableEditable = false;
    int timeSyncMode = AllTimeSyncs;
    int typeChannelCount = 0; // the channels before this one can also be set up by UPnP
};

// A camera that the device found in its networks.
struct CJTIPCInfo {
    static constexpr int Wireless = 5;

    QString deviceName;
    QString ip;
    int port = 0;
    int protocol = 0;
    int netInterface = 0; // wired ones count from 0
    int fishEyeStreams = 0;

    bool isFishEye() const { return fishEyeStreams > 1; }
};

struct CJTSearchIPCInfo : ConfigRecord<CJTSearchIPCInfo> {
    int searchScope = -1;
    std::vector<CJTIPCInfo> ipcList;
};

struct BandwidthInfo : ConfigRecord<BandwidthInfo> {
    QString inUsed;
    QString outUsed;
    QString inTotal;
    QString outTotal;
    QString inFree;
    QString outFree;
    bool showFree = false;
};

// Combinations of channels that a recorder can work with. Resolutions are numbers.
struct CJTChnModeCfg : ConfigRecord<CJTChnModeCfg> {
    struct Count {
        int resolution = 0;
        int count = 0;
    };
    struct Mode {
        int modeId = 0;
        std::vector<Count> localCounts;
        std::vector<Count> networkCounts;
        std::vector<Count> playbackCounts;
    };

    std::vector<int> localResolutions;
    std::vector<int> networkResolutions;
    std::vector<Mode> modes;
    int currentMode = 0;
};

struct CJTChannelMode {
    // Resolution types that stand for something else.
    enum { Network = 254, Off = 255 };

    int settingIndex = 0; // of the signal protocol
    int hvType = 0; // the signal that the channel reports
    CJTResolutionInfo resolution;
};

// What a hybrid recorder takes on each of its channels.
struct CJTChnModeCfgEx : ConfigRecord<CJTChnModeCfgEx> {
    enum ProtocolMode { NoChoice, WithSignal };

    std::vector<CJTResolutionInfo> analogResolutions; // named by their type when they have no size
    std::vector<CJTResolutionInfo> digitResolutions;
    int analogChannelCount = 0;
    int resolutionGroupSize = 0; // so many channels change their resolution together
    int ipGroupSize = 0; // 0 when not given
    quint32 lockedChannelMask = 0;
    int protocolMode = NoChoice;
    std::vector<int> protocols;
    std::vector<CJTChannelMode> modes; // by channel
};

struct CJTDeviceModeCfg : ConfigRecord<CJTDeviceModeCfg> {
    enum Mode { PlaybackFirst, RecordingFirst };

    int deviceMode = PlaybackFirst;
    quint32 supportedModes = 0;
};

struct CJTFishEyeSingle : ConfigRecord<CJTFishEyeSingle> {
    int channel = 0;
    quint32 mountMask = 0;
    int mountMode = 0;
    quint32 displayMask = 0;
    int displayMode = 0;
    std::array<quint32, 3> displayMaskByMount{};
    QString ipAddress;
    int deviceKind = 0;
    bool restartOnModeChange = false;
};

struct CJTFishEye : ConfigRecord<CJTFishEye> {
    enum DeviceKind { OtherDevice = -1, CameraItself };

    int deviceKind = OtherDevice;
    std::vector<CJTFishEyeSingle> cameras;
};

}
