#pragma once

#include "platform/base/config.h"
#include "platform/base/schedule.h"
#include "platform/base/values.h"

#include <array>
#include <functional>
#include <optional>
#include <vector>

inline namespace brindle {

struct CJTDSTCfg {
    enum Mode { ByWeek, ByDate };

    bool enable = false;
    int mode = ByWeek;
    CJTTime begin;
    CJTTime end;
    int beginWeek = 1; // 1 to 4, or -1 for the last
    int endWeek = 1;
    int beginWeekday = 0;
    int endWeekday = 0;
};

struct CJTGeneralCfg : ConfigRecord<CJTGeneralCfg> {
    QString hostName; // at most 63 bytes
    bool hostNameOffered = false;
    int overwriteWhenFull = 0;
    int deviceNumber = 0;
    int autoLogoutMinutes = 0;
    int dateFormat = 0;
    int dateSeparator = 0;
    int timeFormat = 0;
    int videoStandard = 0; // 0 PAL, 1 NTSC, 2 SECAM
    quint32 videoStandardMask = 0;
    bool smartDisplayOffered = false;
    bool smartDisplayEnable = false;
    bool smartTrackOffered = false;
    bool smartTrackEnable = false;
    std::vector<int> languages;
    int language = 0;
    CJTDSTCfg dst;
    int previewStrategy = 0;
    bool h264Offered = false;
    bool h265Offered = false;
    int compression = 0; // 0 H.264, 1 H.265
};

struct CJTTimeZone {
    int id;
    int utcOffsetSeconds;
    QString name; // ends so that the name of a place can follow
};

const std::vector<CJTTimeZone>& timeZones();

struct CJTTimeCfg : ConfigRecord<CJTTimeCfg> {
    int zoneCode = 0; // the id of a time zone
    CJTTime deviceTime;
    bool pcSyncOffered = false;
    bool pcSyncEnable = false;
};

struct CJTDisplayCfg : ConfigRecord<CJTDisplayCfg> {
    int marginLeft = 0;
    int marginTop = 0;
    int marginRight = 0;
    int marginBottom = 0;
    bool timeTitle = false;
    bool channelTitle = false;
    bool alarmStatus = false;
    bool recordStatus = false;
    bool watermark = false;
    bool watermarkOffered = false;
    bool resolutionOffered = false;
    std::vector<int> resolutions;
    int resolution = 0;
};

struct CJTScreenSetting {
    int brightness = 0;
    int contrast = 0;
    int saturation = 0;
    int hue = 0;
    int marginLeft = 0;
    int marginRight = 0;
    int marginTop = 0;
    int marginBottom = 0;
    int resolution = 0;
    quint32 resolutionMask = 0;
};

struct CJTDisplayMode : ConfigRecord<CJTDisplayMode> {
    int screenMode = 0;
    int arrangement = 0; // 1 VGA+HDMI, 2 VGA/HDMI1+HDMI2
    quint32 modeMask = 0;
    quint32 extendedModeMask = 0;
    std::vector<CJTScreenSetting> screens;
};

// Live-view tour. Channel groups are named by their id.
struct CJTChannelGroup {
    int id = 0;
    int mode = 0;
    int keyChannel = 0;
    std::vector<int> channels;
};

struct CJTSplitInfo {
    int mode = 0;
    std::vector<CJTChannelGroup> groups;
    int currentGroup = 0; // its id
};

struct CJTPatrolCfg : ConfigRecord<CJTPatrolCfg> {
    bool enable = false;
    int intervalSeconds = 5;
    int singleChannel = 0;
    std::optional<int> currentSplit; // its mode
    std::vector<CJTSplitInfo> splits;
    std::vector<CJTChannelGroup> tourGroups;
};

struct CJTPatrol : ConfigRecord<CJTPatrol> {
    bool enable = false;
    int interval = 0;
    CJTAlarmScheduleCfg schedule;
};

struct CJTChannelRecordStatus {
    int state = 0;      // 1 on, 2 off
    int streamType = 0; // 1 video, 2 composite
    int frameRate = 0;
    int bitRateKbps = 0;
    bool redundant = false;
    std::array<CJTResolutionInfo, 2> resolutions;
};

struct CJTRecordStatusCfg : ConfigRecord<CJTRecordStatusCfg> {
    std::vector<CJTChannelRecordStatus> channels;
};

struct CJTCloudUpgradeInfo : ConfigRecord<CJTCloudUpgradeInfo> {
    int state = 0; // of the query 1 to 8; of the progress 0 to 100, -1 and -3 failed, -2 done
    QString newVersion;
    QString releaseTime;
};

struct SmartChoice : ConfigRecord<SmartChoice> {
    int choice = 0;
    quint32 choiceMask = 0;
};

// Groups of settings that a device can restore, as bits.
enum class RestoreGroup : quint32 {
    General = 0x1,
    Encode = 0x2,
    Record = 0x4,
    Network = 0x10,
    Alarm = 0x20,
    Detect = 0x40,
    Ptz = 0x80,
    OutputMode = 0x100,
    ChannelName = 0x200,
    Exception = 0x400,
    Image = 0x1000,
    DigitChannel = 0x2000,
    SnapShot = 0x4000,
    Smart = 0x8000,
    DeviceActivate = 0x10000,
    Storage = 0x20000,
    ChannelMode = 0x40000,
    Ip = 0x80000,
    Factory = 0x100000,
    CloudPassword = 0x200000,
    All = 0x80000000,
};

struct CJTSystemMaintain : ConfigRecord<CJTSystemMaintain> {
    // Paths on this computer.
    QString exportFile;
    QString importFile;
    QString upgradeFile;
    quint32 groupCapability = 0;
    quint32 restoreMask = 0;
    int rebootDay = 0; // 0 never, 1 every day, 2 Sunday to 8 Saturday
    int rebootHour = 0;
    int rebootMinute = 0;
    bool minuteOffered = false;
    // Hears of an upgrade, on any thread. Total > 0: so much of the file is sent. -1: the device is at so many
    // percent. 0: the end, with success when sent is -1.
    std::function<void(int total, int sent)> progress;
};

}
