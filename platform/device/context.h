/*
 * Describes what the connected device can do and what the user may do, so that pages can decide
 * what to show. Abilities and rights arrive as numbers, are kept as bits in a NumberSet for each
 * enumeration, and are asked for through offers() and may() of the shared DeviceContext. Those
 * answer no until the matching valid flag is set, so whoever fills a record must set its flag too.
 * The device information sits beside them and tells analog from digital channels.
 */
#pragma once

#include "platform/base/config.h"
#include "platform/base/values.h"

#include <QDeadlineTimer>

#include <bitset>
#include <map>
#include <vector>

inline namespace brindle {

class DeviceHandle;

// The values are bit positions in a NumberSet, so they matter and the order of the lines doesn't.
// A new one must be unique and below 256: two names with the same number would share one bit, and
// a higher number would never be a member.
enum class FunctionOption {
    Mobile3G = 0, Wifi = 1, PPPoE = 2, Email = 4, Ntp = 6, Roi = 11, Nas = 12, Disks = 14,
    FtpWithoutAlarm = 16, Audio = 17, UpnpTm = 19, NatName = 20, Mobile4G = 22, CloudStorage = 24,
    ChannelTypeEx = 25, RecordStatus = 28, OnlineUsers = 29, Https = 30, Cvbs = 31, Exceptions = 34,
    Cloud = 40, TourCombine = 41, IpConflictTest = 64, AutoIp = 65, ImageDefaults = 66, RtspPort = 67,
    QuickSet = 68, EthernetType = 71, Snmp = 72, Bonjour = 74, DeviceMode = 75, Multicast = 76,
    CloudUpgrade = 77, DdnsTest = 84, IpGroupOfFour = 92, ZeroChannel = 94, LongEmail = 95, Patrol = 96,
    EmailSchedule = 97, FishEye = 99, Anr = 100, PreviewStrategy = 108, PasswordRule = 110,
    DisplayMode = 111, PtzSmartTrack = 113, TwoPeriodsADay = 115, FaceStream = 125, FaceDatabase = 126,
    PreviewSnapshot = 127, NetAlarm = 130, LongChannelId = 134, SmartEncode = 136, PoeMode = 138,
    HideAppCodes = 141, CameraExclusionA = 142, CameraFaceCheck = 144, MotionHumanFilter = 151,
    RulePersonFilter = 152, MotionVehicleFilter = 153, RuleVehicleFilter = 154, CameraExclusionB = 161,
    DigitalSwitchable = 168, MotionOtherFilter = 170, Illumination = 171, WarmLightLimit = 177,
    PeopleCounting = 178, SmartPlan = 181, NoAutoMaintenance = 182, NoScreenTip = 183,
    NoAccessControl = 184, HidePictureMargins = 185, FilterRequired = 187, IlluminationInImagePage = 188,
    SmartPreset = 189, AutoTrack = 190, NoLensAzimuthOsd = 192, NoCrop = 193, NoIris = 194,
    NoChannelStatus = 196, ProtocolTabLocked = 202, HttpsByHttp = 206,
};

enum class AlarmOption { AlarmInput = 0, Motion = 1, VideoLoss = 2, Occlusion = 3, FirstException = 7 };

enum class CustomOption {
    DiskSmart = 0, Ftp = 1, IPv6 = 2, PtzSerial = 3, PtzClear = 4, PtzWatch = 5, PtzOsd = 6,
    PtzPowerOffMemory = 8, PtzTimedTasks = 9,
};

// The same number means different things in different enumerations: 14 is SceneChange here but
// Disks in FunctionOption. As they are enum classes, the compiler picks the right overload of
// offers() and rejects a bare number.
enum class SmartOption {
    LineCrossing = 0, AreaIntrusion = 1, RegionEntrance = 3, RegionExiting = 4, FastMoving = 5, UnattendedObject = 6,
    ObjectMissing = 7, FaceDetection = 8, Loitering = 9, Parking = 10, PeopleGathering = 11, Blurred = 13,
    SceneChange = 14, AudioException = 15, FaceVersions = 16, FaceCompare = 17, SmartMotionDetection = 23, HeatMap = 29,
};

enum class CgiOption {
    Raid = 0, Body = 1, Vehicle = 2, PlateLibrary = 3, PlateCompare = 4, PlateSnapshot = 5,
    LightDeterrence = 7, HideBody = 8, HideVehicle = 9,
};

enum class UserRight {
    RecordMode = 2, Disks = 4, Accounts = 6, SystemInfo = 7, AlarmPorts = 8, Log = 9, General = 13,
    Encoding = 14, Recording = 15, Network = 17, Events = 18, Ptz = 19, DisplayOutput = 20,
    Maintenance = 21, ChannelType = 22, RemoteChannels = 23, Image = 24, Snapshot = 25, Ai = 26,
};

// A set of the numbers of one enumeration; numbers beyond it are never members.
template <class Number>
class NumberSet {
public:
    // The range is checked first because bitset::test() throws for a position outside the set. An
    // unknown number thus simply isn't contained.
    bool contains(Number number) const { return inside(number) && bits_.test(std::size_t(number)); }
    // Numbers from 256 up, or below 0, are dropped without a sign, so a list from a newer device
    // can be passed in as it is.
    void set(Number number, bool on = true)
    {
        if (inside(number))
            bits_.set(std::size_t(number), on);
    }

private:
    // The bound must equal the size of bits_. If only one of them changes, positions are lost or
    // the bitset throws.
    static bool inside(Number number) { return int(number) >= 0 && int(number) < 256; }
    std::bitset<256> bits_;
};

struct CJTAbilityFunctionOption : ConfigRecord<CJTAbilityFunctionOption> {
    NumberSet<FunctionOption> functions;
    NumberSet<SmartOption> smartFunctions;
    NumberSet<AlarmOption> alarms;
    NumberSet<CustomOption> customAbilities;
    NumberSet<CgiOption> cgiAbilities;

    bool IsSupportFunctionOpt(FunctionOption n) const { return functions.contains(n); }
    bool IsSupportSmartFunctionOpt(SmartOption n) const { return smartFunctions.contains(n); }
    bool IsSupportAlarmFunctionOpt(AlarmOption n) const { return alarms.contains(n); }
    bool IsSupportCustomAbilityOpt(CustomOption n) const { return customAbilities.contains(n); }
    bool IsSupportCGIAbilityOpt(CgiOption n) const { return cgiAbilities.contains(n); }
};

struct CJTDeviceInfo : ConfigRecord<CJTDeviceInfo> {
    static constexpr int Camera = 101;

    int deviceType = 0;
    bool uvr = false;
    int analogChannelCount = 0;
    int digitalChannelCount = 0;
    int audioInCount = 0;
    int audioOutCount = 0;
    int alarmInCount = 0;
    int alarmOutCount = 0;
    QString systemVersion; // "...Build:date"
    bool hasModelInfo = false;
    QString model;
    QString serial;
    QString faceRecognitionVersion; // "0" for none
    QString faceCaptureVersion;
    std::vector<QString> channelNames;

    bool isCamera() const { return deviceType == Camera; }
    bool bIsUvr() const { return uvr; }
    // Pages have an entry or a row for each of these, and can't have one for each that a broken device claims.
    void boundCounts();
    // With 4 analog and 8 digital channels there are 12: 0 to 3 are analog, 4 to 11 are digital,
    // and 12 is neither. After boundCounts() the sum is at most 2048.
    int channelCount() const { return analogChannelCount + digitalChannelCount; }
    // The analog channels come first.
    bool IsDigitChannel(int channel) const { return channel >= analogChannelCount && channel < channelCount(); }
};

struct CJTUserAuth : ConfigRecord<CJTUserAuth> {
    NumberSet<UserRight> rights;

    bool GetIsHaveUserAuth(UserRight n) const { return rights.contains(n); }
    // Can only grant a right. To withdraw one, call rights.set() with false or start with a new
    // record.
    void SetUserAuth(UserRight n) { rights.set(n); }
};

// A camera on its way to a preset. Until it is there, it answers with what belongs to the view before.
struct CameraTurn {
    int preset = 0;
    // A timer made by default has already expired, so an entry without a deadline of its own
    // doesn't count as waiting.
    QDeadlineTimer patience;
};

// What the connected device can do and the logged-in user may do, for the user-interface thread.
struct DeviceContext {
    // Each valid flag belongs to the record below it. Clearing the flag is enough to make offers()
    // say no, even while the old bits are still there.
    bool abilityValid = false;
    CJTAbilityFunctionOption ability;
    bool deviceInfoValid = false;
    CJTDeviceInfo deviceInfo;
    bool userAuthValid = false;
    CJTUserAuth userAuth;
    std::map<int, CameraTurn> cameraTurns; // by channel

    bool offers(FunctionOption n) const { return abilityValid && ability.IsSupportFunctionOpt(n); }
    bool offers(SmartOption n) const { return abilityValid && ability.IsSupportSmartFunctionOpt(n); }
    bool offers(AlarmOption n) const { return abilityValid && ability.IsSupportAlarmFunctionOpt(n); }
    bool offers(CustomOption n) const { return abilityValid && ability.IsSupportCustomAbilityOpt(n); }
    bool offers(CgiOption n) const { return abilityValid && ability.IsSupportCGIAbilityOpt(n); }
    // Depends on userAuthValid alone, not on the abilities. Something that needs both a device
    // function and a right has to ask offers() as well.
    bool may(UserRight n) const { return userAuthValid && userAuth.GetIsHaveUserAuth(n); }
};

// Returns the same object each time, so changes made through the reference are seen by all
// callers.
DeviceContext& deviceContext();

struct CJTFishEyeChnShow : ConfigRecord<CJTFishEyeChnShow> {
    int channel = 0;
    int function = 0;
    bool show = false;

    // Requests for different channels get different scopes. The function isn't part of it, so two
    // functions on one channel share a scope.
    qint64 requestScope() const override { return channel; }
};

// Devices with fisheye cameras offer some functions on some channels only. False as well when
// the device does not answer.
bool isFishEyeChannelShown(const DeviceHandle& device, int channel, int function);

struct CJTUrlInfo : ConfigRecord<CJTUrlInfo> {
    int request1 = 0;
    int request2 = 0;
    int request4 = 0;
    QString address;
};

}
