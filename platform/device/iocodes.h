#pragma once

#include <QtGlobal>

inline namespace brindle {

// Codes of the control call. PAIR(n, X) reads X with code n and writes it with n + 1.
// ONE(code, name, slot, store) names a call that deviates: the slot that carries its object,
// and the read code under which a device keeps the object it concerns (0 for none).
// ACT is such a call that changes the device by more than keeping its object, or by less.
// A sub-operation is (base << 16) | number.
#define JT_OPERATIONS(PAIR, ONE, ACT)                                  \
    ONE(1, GetDeviceInfo, Out, 1)                                      \
    PAIR(3, GeneralCfg)                                                \
    PAIR(5, TimeCfg)                                                   \
    PAIR(7, NetCfg)                                                    \
    ONE(0x70001, TestIPConflict, Both, 0)                              \
    PAIR(15, ChnOSDCfg)                                                \
    PAIR(17, AlarmCfg)                                                 \
    ONE(19, GetUserAccount, Out, 19)                                   \
    ACT(0x140001, AddGroup, In, 0)                                     \
    ACT(0x140002, DeleteGroup, In, 0)                                  \
    ACT(0x140003, ModifyGroup, Both, 0)                                \
    ACT(0x140004, AddUser, In, 0)                                      \
    ACT(0x140005, DeleteUser, In, 0)                                   \
    ACT(0x140006, ModifyUser, Both, 0)                                 \
    ACT(0x140007, ModifyUserPassword, Both, 0)                         \
    PAIR(21, LogCfg)                                                   \
    ONE(0x150001, QueryLog, Both, 0)                                   \
    ACT(0x160001, ClearLog, None, 0)                                   \
    PAIR(23, SystemMaintain)                                           \
    ONE(0x170001, ExportConfig, In, 0)                                 \
    ACT(0x180001, StartUpgrade, Both, 0)                               \
    ACT(0x180002, ImportConfig, In, 0)                                 \
    ACT(0x180003, RestoreDefaults, In, 0)                              \
    PAIR(25, PatrolCfg)                                                \
    PAIR(27, WifiCfg)                                                  \
    PAIR(29, PPPoECfg)                                                 \
    PAIR(31, MobileNetCfg)                                             \
    PAIR(33, DisplayCfg)                                               \
    PAIR(35, EmailCfg)                                                 \
    ONE(0x230001, TestEmail, Both, 0)                                  \
    PAIR(37, DDNSCfg)                                                  \
    ONE(0x250001, PollDDNSTest, Out, 0)                                \
    ONE(0x250002, StartDDNSTest, In, 0)                                \
    ONE(39, GetUrlInfo, Out, 0)                                        \
    PAIR(41, NtpCfg)                                                   \
    PAIR(43, UpnpCfg)                                                  \
    PAIR(45, UpnpTmCfg)                                                \
    PAIR(47, AccessControlCfg)                                         \
    ONE(49, GetAbilityFunctionOption, Out, 49)                         \
    PAIR(51, CloudCfg)                                                 \
    PAIR(53, ChnModeCfg)                                               \
    PAIR(55, FtpCfg)                                                   \
    ONE(0x370001, TestFtp, In, 0)                                      \
    PAIR(57, HDDCfg)                                                   \
    ONE(0x390001, GetHDDAdvancedCfg, Out, 57)                          \
    ACT(0x3A0001, DeleteHDD, In, 0)                                    \
    ACT(0x3A0002, AddHDD, In, 0)                                       \
    ACT(0x3A0003, FormatHDD, In, 0)                                    \
    ACT(0x3A0004, SetHDDAdvancedCfg, In, 57)                           \
    PAIR(59, SmartCrossLine)                                           \
    PAIR(61, SmartAreaLeft)                                            \
    PAIR(63, SmartAreaLose)                                            \
    PAIR(65, SmartAreaIn)                                              \
    PAIR(67, SmartAreaOut)                                             \
    PAIR(69, SmartAreaMove)                                            \
    PAIR(71, SmartWanderDetect)                                        \
    PAIR(73, SmartPersonGether)                                        \
    PAIR(75, SmartParkingDetect)                                       \
    PAIR(77, SmartAreaIntrusion)                                       \
    PAIR(79, SmartFaceDetect)                                          \
    PAIR(81, ChnModeCfgEx)                                             \
    PAIR(83, ChannelSetting)                                           \
    ONE(85, SearchIPC, Out, 0)                                         \
    ACT(86, AutoAssignIPCAddress, In, 0)                               \
    ONE(90, GetChannelsState, Out, 90)                                 \
    PAIR(91, NasCfg)                                                   \
    ONE(0x5B0001, TestNas, In, 0)                                      \
    PAIR(93, CloudStorageCfg)                                          \
    ONE(0x5D0001, GetCloudBindInfo, Out, 0x5D0001)                     \
    ONE(0x5D0002, GetCloudAuthInfo, Out, 0x5D0002)                     \
    ACT(0x5E0001, SetCloudBindInfo, In, 0x5D0001)                      \
    ACT(0x5E0002, BindCloudAccount, In, 0)                             \
    ACT(0x5E0003, SetCloudStorageChannels, In, 93)                     \
    ACT(0x5E0004, UnbindCloud, In, 0)                                  \
    PAIR(95, RecordCtrl)                                               \
    PAIR(97, SnapCfg)                                                  \
    PAIR(99, RecordCfg)                                                \
    PAIR(101, HDSmartCfg)                                              \
    ONE(0x650001, GetHDSmartInfo, Out, 0)                              \
    PAIR(103, CodeCfg)                                                 \
    ONE(105, GetCameraImageCfg, Out, 105)                              \
    ACT(0x6A0002, SetImageColor, In, 105)                              \
    ACT(0x6A0003, SetImageColorByPeriod, In, 105)                      \
    ACT(0x6A0004, SetImageIris, In, 105)                               \
    ACT(0x6A0005, SetImageExposure, In, 105)                           \
    ACT(0x6A0007, SetImageNoiseReduction, In, 105)                     \
    ACT(0x6A0008, SetImageBacklight, In, 105)                          \
    ACT(0x6A0009, SetImageMirror, In, 105)                             \
    ACT(0x6A000A, SetImageWDR, In, 105)                                \
    ACT(0x6A000B, SetImageDayNight, In, 105)                           \
    ACT(0x6A000D, SetImageDefog, In, 105)                              \
    ACT(0x6A000E, SetImageFillLight, In, 105)                          \
    ACT(0x6A000F, SetImageSmartLight, In, 105)                         \
    ACT(0x6A0010, SetImageWhiteBalance, In, 105)                       \
    ACT(0x6A0011, SetImageMode, In, 105)                               \
    ACT(0x6A0012, RestoreImageDefault, In, 105)                        \
    ACT(0x6A0013, SetImageInputMode, In, 105)                          \
    ACT(0x6A0014, SetImageFillLight2, In, 105)                         \
    ACT(0x6A0015, SetImageEIS, In, 105)                                \
    ACT(0x6A0016, SetImageIlluminatorDelay, In, 105)                   \
    ACT(0x6A0017, SetImageIllSchedule, In, 105)                        \
    PAIR(107, ChannelAreaCover)                                        \
    PAIR(109, ChannelPTZCfg)                                           \
    PAIR(111, ChannelAudioCfg)                                         \
    PAIR(113, ChannelROICfg)                                           \
    PAIR(115, CropCfg)                                                 \
    PAIR(117, SNMPCfg)                                                 \
    ONE(119, GetUserAuth, Out, 119)                                    \
    ONE(120, RebootDevice, None, 0)                                    \
    PAIR(121, HttpsCfg)                                                \
    ONE(123, HttpsCertificateOp, Out, 0)                               \
    ONE(125, GetPtzPresetPointCfg, Out, 125)                           \
    ONE(126, GetOnlineUserCfg, Out, 126)                               \
    ONE(127, SetOnlineUserCfg, WriteOut, 126)                          \
    ONE(128, GetRecordStatusCfg, Out, 128)                             \
    PAIR(129, CVBSCfg)                                                 \
    ONE(131, QueryCloudUpgrade, In, 0)                                 \
    ONE(132, GetCloudUpgradeProgress, Out, 0)                          \
    ACT(133, StartCloudUpgrade, In, 0)                                 \
    PAIR(134, MulticastCfg)                                            \
    PAIR(136, BonjourCfg)                                              \
    PAIR(138, DeviceModeCfg)                                           \
    PAIR(140, IPv6Cfg)                                                 \
    ONE(144, GetPTZCfgClearAbility, Out, 144)                          \
    ACT(145, ClearPTZCfg, WriteOut, 0)                                 \
    ONE(146, GetPTZWatchCfg, Out, 146)                                 \
    ONE(147, SetPTZWatchCfg, WriteOut, 146)                            \
    ONE(148, GetPTZOSDCfg, Out, 148)                                   \
    ONE(149, SetPTZOSDCfg, WriteOut, 148)                              \
    ONE(150, GetChannelZeroCfg, Out, 150)                              \
    ONE(151, SetChannelZeroCfg, WriteOut, 150)                         \
    PAIR(152, SmartPassLine)                                           \
    PAIR(154, SmartVirtualFocal)                                       \
    PAIR(156, SmartAudioException)                                     \
    ONE(158, GetSmartAudioSurveillance, Out, 0)                        \
    PAIR(159, SmartSceneChange)                                        \
    PAIR(161, SmartChannel)                                            \
    ACT(163, RestoreChannelZeroDefault, None, 0)                       \
    ONE(164, GetPatrol, ReadIn, 164)                                   \
    ONE(165, SetPatrol, WriteOut, 164)                                 \
    ONE(166, GetPassLineReportCfg, Out, 0)                             \
    ONE(168, GetFaceDetectAdvance, Out, 168)                           \
    ONE(169, SetFaceDetectAdvance, WriteOut, 168)                      \
    ONE(172, GetFishEye, Out, 172)                                     \
    ACT(173, SetFishEyeSingle, WriteOut, 0)                            \
    ONE(174, GetPtzAdvCfg, Out, 174)                                   \
    PAIR(176, PtzSmartObjectTrack)                                     \
    ONE(180, GetPasswordRule, Out, 180)                                \
    PAIR(181, DisplayMode)                                             \
    ONE(184, EndUpgrade, Both, 0)                                      \
    ONE(185, GetFishEyeChnShow, Out, 0)                                \
    PAIR(186, FaceSmartChannel)                                        \
    PAIR(188, BodySmartChannel)                                        \
    PAIR(190, SmartMotionCfg)                                          \
    ONE(193, GetPTZSmartCurrentPreset, Out, 193)

namespace JTDeviceIoCode {
enum Code : quint32 {
#define PAIR(code, name) Get##name = (code), Set##name = (code) + 1,
#define ONE(code, name, slot, store) name = (code),
    JT_OPERATIONS(PAIR, ONE, ONE)
#undef PAIR
#undef ONE
};
}

struct DeviceOperation {
    // ReadIn fills the object in the in slot, WriteOut sends the one in the out slot.
    enum Slot { Out, In, Both, None, ReadIn, WriteOut };

    quint32 code;
    const char* name;
    Slot slot;
    quint32 store;
    bool acts = false;

    bool usesIn() const { return slot == In || slot == Both || slot == ReadIn; }
    bool usesOut() const { return slot == Out || slot == Both || slot == WriteOut; }
    bool writes() const { return acts || (store != 0 && (slot == In || slot == WriteOut)); }
};

// Null for a code that no operation has.
const DeviceOperation* deviceOperation(quint32 code);

}
