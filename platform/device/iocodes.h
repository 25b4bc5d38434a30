#pragma once

#include <QtGlobal>

// Codes of the control call. PAIR(n, X) reads X with code n and writes it with n + 1.
// ONE(code, name, slot, store) names a call that deviates: the slot that carries its object,
// and the read code under which a device keeps the object it concerns (0 for none).
// A sub-operation is (base << 16) | number.
#define JT_OPERATIONS(PAIR, ONE)                                       \
    ONE(1, GetDeviceInfo, Out, 1)                                      \
    PAIR(3, GeneralCfg)                                                \
    PAIR(5, TimeCfg)                                                   \
    PAIR(7, NetCfg)                                                    \
    PAIR(17, AlarmCfg)                                                 \
    ONE(0x70001, TestIPConflict, Both, 0)                              \
    ONE(19, GetUserAccount, Out, 19)                                   \
    PAIR(25, PatrolCfg)                                                \
    PAIR(33, DisplayCfg)                                               \
    PAIR(37, DDNSCfg)                                                  \
    ONE(0x250001, PollDDNSTest, Out, 0)                                \
    ONE(0x250002, StartDDNSTest, In, 0)                                \
    ONE(39, GetUrlInfo, Out, 0)                                        \
    PAIR(43, UpnpCfg)                                                  \
    PAIR(45, UpnpTmCfg)                                                \
    PAIR(47, AccessControlCfg)                                         \
    ONE(49, GetAbilityFunctionOption, Out, 49)                         \
    PAIR(51, CloudCfg)                                                 \
    PAIR(57, HDDCfg)                                                   \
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
    ONE(119, GetUserAuth, Out, 119)                                    \
    ONE(120, RebootDevice, None, 0)                                    \
    ONE(125, GetPtzPresetPointCfg, Out, 125)                           \
    ONE(128, GetRecordStatusCfg, Out, 128)                             \
    ONE(131, QueryCloudUpgrade, In, 0)                                 \
    ONE(132, GetCloudUpgradeProgress, Out, 0)                          \
    ONE(133, StartCloudUpgrade, In, 0)                                 \
    PAIR(134, MulticastCfg)                                            \
    PAIR(136, BonjourCfg)                                              \
    PAIR(140, IPv6Cfg)                                                 \
    PAIR(161, SmartChannel)                                            \
    ONE(164, GetPatrol, ReadIn, 164)                                   \
    ONE(165, SetPatrol, WriteOut, 164)                                 \
    ONE(174, GetPtzAdvCfg, Out, 174)                                   \
    PAIR(181, DisplayMode)                                             \
    ONE(185, GetFishEyeChnShow, Out, 0)                                \
    PAIR(190, SmartMotionCfg)                                          \
    ONE(193, GetPTZSmartCurrentPreset, Out, 193)

namespace JTDeviceIoCode {
enum Code : quint32 {
#define PAIR(code, name) Get##name = (code), Set##name = (code) + 1,
#define ONE(code, name, slot, store) name = (code),
    JT_OPERATIONS(PAIR, ONE)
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

    bool usesIn() const { return slot == In || slot == Both || slot == ReadIn; }
    bool usesOut() const { return slot == Out || slot == Both || slot == WriteOut; }
    bool writes() const { return store != 0 && (slot == In || slot == WriteOut); }
};

// Null for a code that no operation has.
const DeviceOperation* deviceOperation(quint32 code);
