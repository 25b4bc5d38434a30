/*
 * Holds, as plain data with defaults, what a device reports and accepts about its disks, quotas,
 * recording, snapshots, network disks, S.M.A.R.T., RAID and cloud storage. Structs built on
 * ConfigRecord can be passed whole to readConfig and writeConfig, while the plain ones are parts
 * of such records. The flags named Offered start false, so a record that hasn't been filled offers
 * nothing. What little logic there is finds a disk by its number or a channel by its position, and
 * tells the request for one disk from that for another.
 */
#pragma once

#include "platform/base/config.h"
#include "platform/base/schedule.h"
#include "platform/base/values.h"

#include <array>
#include <set>
#include <vector>

inline namespace brindle {

// Disks. Capacities are in MB.
enum class DiskKind { Local = 1, Network = 2, eSata = 3, Other = 4 };

struct CJTHDDInfo {
    // A value of status, not of hddNo.
    static constexpr int NoDisk = -17;

    int hddNo = 0; // from 0
    QString model;
    int status = 0;
    bool present = false;
    bool formatted = false;
    bool prepared = false;
    bool sleeping = false;
    bool error = false;
    bool versionTooLow = false;
    bool backupInUse = false;
    bool backupFlag = false;
    bool usable = false;
    bool writable = false;
    bool redundancy = false;
    bool backup = false;
    DiskKind hddType = DiskKind::Local;
    quint32 capacity = 0;
    quint32 usedSpace = 0;
    int group = 0; // from 0

    // Both must agree: a status of -17 rules the disk out even when present is true. A default
    // record is absent because present starts false, although its status of 0 isn't NoDisk.
    bool isPresent() const { return status != NoDisk && present; }
};

// What a channel may use of the disks.
struct CJTHDDChannelInfo {
    int recQuota = 0; // in percent on cameras
    int picQuota = 0;
    quint32 recUsed = 0;
    quint32 picUsed = 0;
    quint32 recCapacity = 0;
    quint32 picCapacity = 0;
    int recDays = 0;
    int recHours = 0;
    std::set<int> groups;
};

enum class StorageMode { Groups = 0, CapacityQuota = 1, TimeQuota = 2 };

struct CJTHDDCfg : ConfigRecord<CJTHDDCfg> {
    static constexpr int UnknownDays = 65535;

    bool sleepOffered = false;
    bool sleepEnabled = false;
    bool autoDeleteOffered = false;
    int autoDeleteDays = 0; // 0 for never
    bool alarmReserveOffered = false;
    int alarmRecordKeepDays = 0;
    bool dayCountsOffered = false;
    int totalRecordDays = 0;
    int remainingRecordDays = 0;
    bool daysRecordedMode = false;
    bool readWriteOffered = false;
    bool readOnlyOffered = false;
    bool redundancyOffered = false;
    bool backupOffered = false;
    std::vector<CJTHDDInfo> disks;
    // The default 0 is a real disk number, so it can't mean that no disk is chosen.
    int currentHdd = 0; // the number of the disk that an action concerns

    bool groupsOffered = false;
    bool capacityQuotaOffered = false;
    bool timeQuotaOffered = false;
    int diskGrpCount = 0;
    // One mode holds at a time, whereas the three flags above are independent and may be true
    // together.
    StorageMode mode = StorageMode::Groups;
    bool quotaSupported = false;
    int totalCapacity = 0;
    std::vector<CJTHDDChannelInfo> channels;

    // Matches hddNo, not the position in disks, so the order of the vector doesn't matter. The
    // result points into disks and must not be kept while entries are added or removed.
    CJTHDDInfo* FindHDD(int number) { return findBy(disks, &CJTHDDInfo::hddNo, number); }
    const CJTHDDInfo* FindHDD(int number) const { return findBy(disks, &CJTHDDInfo::hddNo, number); }
    CJTHDDChannelInfo* GetHddChannelInfo(int channel)
    {
        // Here the argument is the position itself. With four channels, 3 gives the last entry,
        // while -1 and 4 give null, so callers must check. The size becomes an int because a
        // negative channel compared with an unsigned size would turn into a huge number.
        return channel < 0 || channel >= int(channels.size()) ? nullptr : &channels[std::size_t(channel)];
    }
    const CJTHDDChannelInfo* GetHddChannelInfo(int channel) const
    {
        // Shares the bounds check with the overload above. Casting const away is allowed here
        // because that overload changes nothing, and the result becomes const again on return.
        return const_cast<CJTHDDCfg*>(this)->GetHddChannelInfo(channel);
    }
};

// Recording
enum JTEmRecCtrlType { NoRecordMode = -1, RecordNever = 0, RecordAlways = 1, RecordBySchedule = 2 };

// Part of CJTRecordCfg, but also a record in its own right, so it can be passed to a device call
// without the other recording settings.
struct CJTRecordCtrl : ConfigRecord<CJTRecordCtrl> {
    std::map<int, int> types; // by channel; a device may know others
};

struct CJTRecChannelInfo {
    int preRecord = 0;
    int packDuration = 0; // in minutes
    bool redundancy = false;
    bool mainStream = false;
    bool subStream = false;
    bool eventStream = false;
    CJTAlarmScheduleCfg schedule;
    bool anrAvailable = false;
    bool anrEnabled = false;
    int anrAbility = 0;
};

struct CJTRecordCfg : ChannelRecords<CJTRecordCfg, CJTRecChannelInfo> {
    int maxPreRecord = 0;
    CJTRecordCtrl recordCtrl;
    quint32 guardMask = 0; // the types of periods offered
    bool redundancyOffered = false;
    bool packDurationOffered = false;
    bool packDurationEditable = false;
    bool streamChoiceOffered = false;
    bool streamsIndependent = false;
    bool preRecordOffered = false;
    bool eventStreamShown = false;
    bool copyShown = false;
};

// Snapshots
enum JTEmSnapMode { SnapInitializing, SnapTimed, SnapOnAlarm, SnapOnEvent, SnapPeriodically, SnapManually };

struct CJTSnapMode {
    // An int rather than a JTEmSnapMode, so it can also hold a number that the enumeration lacks.
    int type = SnapTimed;
    bool enabled = false;
    int timeUnit = 1; // 0 ms, 1 s, 2 minutes, 3 hours, 4 days
    quint32 timeUnitMask = 0;
    // timeUnit is the index, so it must be from 0 to 4: its default 1 selects intervals[1], the
    // range in seconds. Another unit would need a sixth element.
    std::array<Ranged, 5> intervals; // by unit
    Ranged snapCount;
    CJTAlarmScheduleCfg schedule;
};

struct CJTSnapChannelInfo {
    int picFormat = 0;
    quint32 picFormatMask = 0;
    int resolution = 0;
    quint64 resolutionMask = 0;
    int quality = 0;
    quint32 qualityMask = 0;
    std::vector<CJTSnapMode> modes;
};

struct CJTSnapCfg : ChannelRecords<CJTSnapCfg, CJTSnapChannelInfo> {};

// Network disks
struct CJTNasInfo : ConfigRecord<CJTNasInfo> {
    enum MountType { Nfs, Smb, Ftp, Http };

    int nasNo = 0; // from 0
    int mountType = Nfs;
    quint32 mountTypeMask = 0;
    QString serverAddr;
    // The limit counts bytes, but QString::size() counts UTF-16 units. In UTF-8, for instance, 100
    // Chinese characters already take 300 bytes, so a check has to measure the encoded text.
    QString filePath; // at most 255 bytes, as the user name
    QString userName;
    QString password;
    Ranged capacity; // in GB
};

struct CJTNasCfg : ConfigRecord<CJTNasCfg> {
    std::vector<CJTNasInfo> entries;
};

// S.M.A.R.T.
struct CJTHDSmartAttr {
    int id = 0;
    QString name;
    int value = 0;
    int worst = 0;
    int threshold = 0;
    int rawValue = 0;
};

struct CJTHDSmartInfo : ConfigRecord<CJTHDSmartInfo> {
    enum TestState { NoTest, Testing, Stopped, Passed, Failed };
    enum TestType { Short, Extended };

    int diskNo = 0; // from 0
    QString serialNo;
    int temperature = 0;
    int lifeTime = 0;
    int testState = NoTest;
    int testProgress = 0;
    int testType = Short;
    CJTTime lastTestTime;
    std::vector<CJTHDSmartAttr> attributes;

    // Keeps requests for different disks apart: records with diskNo 0 and 1 have the same type but
    // different scopes.
    qint64 requestScope() const override { return diskNo; }
};

struct CJTHDSmartCfg : ConfigRecord<CJTHDSmartCfg> {
    std::vector<CJTHDSmartInfo> disks;
    // What a write starts or stops.
    bool testAction = false;
    // To be matched with the entries of disks, not used as an index. The default 0 is again a real
    // number.
    int currentDisk = 0; // its diskNo
};

// RAID, over the newer configuration interface. Positions count from 0.
struct RaidArrayInfo {
    int id = 0;
    QString total;
    QString model;
    QString status;
    QString spareDisk;
    quint32 diskMask = 0;
};

struct RaidVersionInfo : ConfigRecord<RaidVersionInfo> {
    QString version;
    std::vector<RaidArrayInfo> arrays;
};

struct RaidDiskInfo {
    int position = 0;
    QString total;
    QString type;   // "Hard Disk" can become a spare disk
    QString status; // "Spare Disk" is one
    QString model;
};

struct RaidDiskList : ConfigRecord<RaidDiskList> {
    int slotCount = 0;
    // With one bit for a disk there is room for 32 at most, whatever slotCount says.
    quint32 selectableMask = 0; // the disks that may join an array
    std::vector<RaidDiskInfo> disks;
};

struct RaidCreateRequest : ConfigRecord<RaidCreateRequest> {
    // The default isn't neutral: 0 already asks for RAID_0, so the type has to be set on purpose
    // before the record is written.
    int type = 0; // 0 RAID_0, 1 RAID_1, 2 RAID_10, 3 JBOD, 4 RAID_3, 5 RAID_5
    quint32 diskMask = 0;
};

struct SpareRequest : ConfigRecord<SpareRequest> {
    bool remove = false;
};

// A record that was never filled looks like an action that has finished with result 0. Check that
// the read itself succeeded before trusting these values.
struct RaidStatus : ConfigRecord<RaidStatus> {
    int busy = 0;   // 1 while an action runs, 0 when it has finished
    int result = 0; // 0, or -11 to -14
};

// Cloud storage
struct CJTCloudTypeInfo {
    enum AuthKind { Key, AccessCode };

    int typeId = 0;
    QString name;
    int authKind = Key;
    bool operatorRowShown = false;
    bool fileLengthEditable = false;
    bool recordUpload = false;
    bool pictureUpload = false;
};

struct CJTCloudChannelInfo {
    bool picUpload = false;
    bool picGeneral = false;
    bool picEvent = false;
    bool recUpload = false;
    bool recGeneral = false;
    bool recEvent = false;
    bool recMain = false;
    bool recSub = false;
    bool streamChoiceOffered = false;
};

struct CJTCloudStorageCfg : ConfigRecord<CJTCloudStorageCfg> {
    bool enable = false;
    bool dualStream = false; // both streams may be uploaded
    int cloudType = 0;
    std::vector<CJTCloudTypeInfo> cloudTypes;
    // A channel may be missing. Looking it up with operator[] would add an entry with everything
    // off, so use find() where the record must stay as it is.
    std::map<int, CJTCloudChannelInfo> channels;
};

struct CJTCloudBindInfo : ConfigRecord<CJTCloudBindInfo> {
    // Both values are negative, so the default status 0 means neither of them.
    enum Status { NetworkAbnormal = -1, SpaceFull = -2 };
    enum BindState { Unbound, Binding, Bound, BindFailed };

    int cloudType = 0;
    int status = 0;
    int bindState = Unbound;
    QString uploadDirectory;
    int fileLength = 0; // in MB
    QString account;
    bool requestByte = false;
};

struct CJTPwdAuthInfo : ConfigRecord<CJTPwdAuthInfo> {
    QString keyId;
    QString secret;
    QString region;
    QString bucket;
};

struct CJTCodeAuthInfo : ConfigRecord<CJTCodeAuthInfo> {
    enum CodeState { UserEntersCode, DeviceShowsCode };

    int cloudType = 0;
    QString webAddress;
    QString code;
    int codeState = UserEntersCode;
};

}
