/*
 * Answers the request to restore defaults by putting back the contents that the device had when
 * the handler was registered. The request carries a mask of groups, a table turns a group into the
 * calls whose stored objects belong to it, and the device restores those one after another.
 * putDefaults therefore has to run after everything that should be restorable has been put.
 */
#include "simulator/contents.h"

#include "platform/config/alarm.h"
#include "platform/config/system.h"

namespace {

struct Settings {
    RestoreGroup group;
    std::vector<CallMatch> objects;
};

// Several alarm settings share one call and differ only in their kind, so the kind is part of the
// match. Without it, the Alarm, Detect and Exception groups could not be restored apart from each
// other.
CallMatch alarms(JTEmAlarmType kind)
{
    return {JTDeviceIoCode::GetAlarmCfg, int(kind)};
}

std::vector<Settings> settingsByGroup()
{
    using namespace JTDeviceIoCode;
    using G = RestoreGroup;
    using A = JTEmAlarmType;
    // GetNetCfg stands under both Network and Ip, so either bit alone resets it.
    return {
        {G::General, {GetGeneralCfg, GetTimeCfg, GetSystemMaintain, GetLogCfg}},
        {G::Encode, {GetCodeCfg, GetHDSmartCfg, GetChannelAudioCfg, GetChannelROICfg, GetCropCfg, GetChannelZeroCfg}},
        {G::Record, {GetRecordCfg, GetRecordCtrl}},
        {G::Network,
         {GetNetCfg, GetIPv6Cfg, GetPPPoECfg, GetMobileNetCfg, GetWifiCfg, GetDDNSCfg, GetNtpCfg, GetEmailCfg, GetFtpCfg,
          GetUpnpCfg, GetUpnpTmCfg, GetSNMPCfg, GetHttpsCfg, GetMulticastCfg, GetBonjourCfg, GetAccessControlCfg,
          GetCloudCfg}},
        {G::Alarm, {alarms(A::AlarmInput), alarms(A::AlarmOutput), alarms(A::VideoLoss), alarms(A::Occlusion)}},
        {G::Detect, {alarms(A::Motion), GetSmartMotionCfg}},
        {G::Ptz, {GetChannelPTZCfg, GetPTZWatchCfg, GetPTZOSDCfg, GetPtzSmartObjectTrack}},
        {G::OutputMode, {GetDisplayCfg, GetDisplayMode, GetCVBSCfg, GetPatrolCfg}},
        {G::ChannelName, {GetChnOSDCfg}},
        {G::Exception, {alarms(A::Exception)}},
        {G::Image, {GetCameraImageCfg, GetChannelAreaCover}},
        {G::DigitChannel, {GetChannelSetting}},
        {G::SnapShot, {GetSnapCfg}},
        {G::Smart,
         {GetSmartCrossLine, GetSmartAreaIntrusion, GetSmartAreaIn, GetSmartAreaOut, GetSmartAreaMove, GetSmartAreaLeft,
          GetSmartAreaLose, GetSmartWanderDetect, GetSmartPersonGether, GetSmartParkingDetect, GetSmartFaceDetect,
          GetSmartPassLine, GetSmartVirtualFocal, GetSmartAudioException, GetSmartSceneChange}},
        {G::Storage, {GetNasCfg, GetCloudStorageCfg}},
        {G::ChannelMode, {GetChnModeCfg, GetChnModeCfgEx}},
        {G::Ip, {GetNetCfg}},
        {G::CloudPassword, {CgiItem::CloudAccount}},
        {G::Factory, {GetUserAccount}},
    };
}

}

void putDefaults(SimulatedDevice& device, bool)
{
    device.handle(JTDeviceIoCode::RestoreDefaults,
                  [&device, defaults = device.contents()](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        const quint32 mask = call.sent<CJTSystemMaintain>().restoreMask;
        const auto has = [mask](RestoreGroup group) { return (mask & quint32(group)) != 0; };
        for (const Settings& settings : settingsByGroup()) {
            // Factory chooses the whole table, while All leaves out the Factory group and with it
            // the user accounts. An empty mask restores nothing and is still answered with Ok.
            const bool isChosen = has(settings.group) || has(RestoreGroup::Factory)
                || (has(RestoreGroup::All) && settings.group != RestoreGroup::Factory);
            for (const CallMatch& objects : settings.objects) {
                if (isChosen)
                    device.restore(defaults, objects);
            }
        }
        return DeviceResult::Ok;
    });
}
