/*
 * Simulates the disks of a recorder or the memory card of a camera, along with their health tests
 * and network disks. The disk list is stored first, and the handlers then work on that stored
 * copy: they take it out, change it and put it back. Formatting and tests take no real time but
 * advance with the number of reads. The health records are made once from the initial list, so
 * later actions on a disk do not reach them.
 */
#include "simulator/contents.h"

#include "platform/config/storage.h"

// Gives a disk with nothing wrong; recorderDisks then changes single flags to make the special
// cases.
static CJTHDDInfo disk(int number, const QString& model, int capacity, int used)
{
    CJTHDDInfo disk;
    disk.hddNo = number;
    disk.model = model;
    disk.present = disk.formatted = disk.usable = disk.writable = true;
    disk.capacity = quint32(capacity);
    disk.usedSpace = quint32(used);
    return disk;
}

// A healthy disk, a full one, an empty place, and what else can be the matter with a disk.
static std::vector<CJTHDDInfo> recorderDisks()
{
    constexpr int TB = 953869;
    std::vector<CJTHDDInfo> disks = {
        disk(0, "SV4000VX", 4 * TB, 3 * TB), disk(1, "SV2000VX", 2 * TB, 2 * TB),
        disk(2, "", 0, 0),                               disk(3, "AX1000", TB, TB / 2),
        disk(4, "AX1000", TB, TB / 3),                  disk(5, "Array 1", 4 * TB, TB),
        disk(6, "SV4000VX", 4 * TB, 0),      disk(7, "Portable", TB / 2, TB / 5),
    };
    // Place 2 also has a capacity of 0, which is what the disk actions go by when they refuse it.
    disks[2].present = false;
    disks[2].status = CJTHDDInfo::NoDisk;
    disks[3].error = true;
    disks[4].writable = false;
    disks[4].sleeping = true;
    disks[5].hddType = DiskKind::Other;
    disks[5].redundancy = true;
    disks[5].group = 1;
    disks[6].formatted = false;
    disks[6].group = 1;
    disks[7].hddType = DiskKind::eSata;
    disks[7].usable = disks[7].writable = false;
    disks[7].backup = disks[7].backupInUse = disks[7].backupFlag = true;
    return disks;
}

static CJTHDDCfg diskSettings(bool camera, int channels)
{
    CJTHDDCfg settings;
    settings.dayCountsOffered = true;
    settings.totalRecordDays = 23;
    settings.remainingRecordDays = 9;
    settings.quotaSupported = camera;
    settings.groupsOffered = true;
    settings.diskGrpCount = camera ? 1 : 4;
    if (camera)
        settings.disks = {disk(0, "Memory card", 121942, 60211)};
    else
        settings.disks = recorderDisks();
    // An empty place adds 0, and the array and the portable disk count too: a recorder's disks add
    // 16 * 953869 + 476934 = 15738838, a camera's card 121942.
    for (const CJTHDDInfo& each : settings.disks)
        settings.totalCapacity += int(each.capacity);

    for (int channel = 0; channel < channels; ++channel) {
        CJTHDDChannelInfo share;
        // The camera's figures belong together. Its quotas split the card 80 to 20, so 121942
        // becomes 97554 and 24388, and the used 58113 and 2098 add up to the card's 60211. Whoever
        // changes the card has to change these as well.
        share.recQuota = camera ? 80 : 800 * 1024;
        share.picQuota = camera ? 20 : 20 * 1024;
        share.recCapacity = camera ? 97554 : 800 * 1024;
        share.picCapacity = camera ? 24388 : 20 * 1024;
        share.recUsed = camera ? 58113 : quint32(120 + 35 * channel) * 1024;
        share.picUsed = camera ? 2098 : quint32(200 + 90 * channel);
        share.recDays = 14;
        share.recHours = 200 + 7 * channel;
        // The first eight channels get group 0 and the others group 1, the group that disks 5 and
        // 6 are put in.
        share.groups = {channel < 8 ? 0 : 1};
        settings.channels.push_back(share);
    }
    // A camera keeps the initial values of everything below, so none of these features is switched
    // on for it here.
    if (camera)
        return settings;

    settings.sleepOffered = settings.sleepEnabled = true;
    settings.autoDeleteOffered = settings.alarmReserveOffered = true;
    settings.autoDeleteDays = 30;
    settings.alarmRecordKeepDays = 7;
    settings.readWriteOffered = settings.readOnlyOffered = settings.redundancyOffered = settings.backupOffered = true;
    settings.capacityQuotaOffered = settings.timeQuotaOffered = true;
    return settings;
}

// Formatting takes a while, in which nothing about the disks is answered.
static void putFormatting(SimulatedDevice& device)
{
    // Shared by the read handler and the format action, and kept alive by the handlers that hold
    // it. Both read calls use the same counter, so after formatting, three reads in total time
    // out, whichever call they use, and the fourth is answered.
    const auto silentReads = std::make_shared<std::atomic<int>>(0);
    const auto readDisks = [&device, silentReads](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        if (*silentReads > 0) {
            --*silentReads;
            return int(DeviceResult::TimedOut);
        }
        // This takes the stored object directly, without going through this handler again. The
        // actions below do the same, so they work even while reads are silent.
        const auto disks = device.stored<CJTHDDCfg>(JTDeviceIoCode::GetHDDCfg);
        return int(out->take(disks, disks) ? DeviceResult::Ok : DeviceResult::WrongObject);
    };
    device.handle(JTDeviceIoCode::GetHDDCfg, readDisks);
    device.handle(JTDeviceIoCode::GetHDDAdvancedCfg, readDisks);

    // An action on the disk that the request names; a place without a disk refuses it.
    const auto act = [&device](quint32 code, const std::function<void(CJTHDDInfo&)>& change) {
        device.handle(code, [&device, change](const DeviceCall& call, IJTConfig*, IJTConfig*) {
            auto disks = device.stored<CJTHDDCfg>(JTDeviceIoCode::GetHDDCfg);
            // The pointer leads into the local copy, so the change counts only once the list is
            // put back.
            CJTHDDInfo* disk = disks.FindHDD(call.sent<CJTHDDCfg>().currentHdd);
            // Goes by the capacity, not by the present flag: a deleted disk keeps its capacity and
            // can be added again, whereas place 2 refuses even AddHDD.
            if (!disk || disk->capacity == 0)
                return -1;
            change(*disk);
            device.put(JTDeviceIoCode::GetHDDCfg, disks);
            return int(DeviceResult::Ok);
        });
    };
    act(JTDeviceIoCode::AddHDD, [](CJTHDDInfo& disk) {
        disk.present = true;
        disk.status = 0;
    });
    act(JTDeviceIoCode::DeleteHDD, [](CJTHDDInfo& disk) { disk.present = false; });
    // Clears the error but leaves the usable and writable flags as they are, so a disk that was
    // read-only stays so.
    act(JTDeviceIoCode::FormatHDD, [silentReads](CJTHDDInfo& disk) {
        disk.formatted = true;
        disk.error = false;
        disk.usedSpace = 0;
        *silentReads = 3;
    });
}

static CJTHDSmartInfo health(const CJTHDDInfo& disk)
{
    // An error pulls the wear-dependent values below their limits: 200 - 180 = 20 against 51 for
    // read errors and against 140 for reallocated sectors. Without an error they stay at 200.
    const int wear = disk.error ? 180 : 0;
    CJTHDSmartInfo health;
    health.diskNo = disk.hddNo;
    health.serialNo = QString("S3X%1KA%2").arg(4711 + 313 * disk.hddNo).arg(disk.capacity % 997);
    health.temperature = disk.error ? 51 : 33 + disk.hddNo;
    // Disk 6 plays the new one: no hours, no test and therefore no time of a last test.
    health.lifeTime = disk.hddNo == 6 ? 0 : 9120 + 1100 * disk.hddNo;
    health.testState = disk.error ? CJTHDSmartInfo::Failed : disk.hddNo == 6 ? CJTHDSmartInfo::NoTest
                                                                             : CJTHDSmartInfo::Passed;
    if (health.testState != CJTHDSmartInfo::NoTest)
        health.lastTestTime = {2026, 11, 3 + disk.hddNo, 2, 30, 0};
    health.attributes = {
        {1, "Raw read error rate", 200 - wear, 200 - wear, 51, wear * 7},
        {3, "Spin up time", 178, 176, 21, 6091},
        {4, "Start/stop count", 100, 100, 0, 64 + disk.hddNo},
        {5, "Reallocated sectors", 200 - wear, 200 - wear, 140, wear * 11},
        {9, "Power-on hours", 87, 87, 0, health.lifeTime},
        {194, "Temperature", 150 - health.temperature, 99, 0, health.temperature},
        {197, "Pending sectors", 200 - wear / 2, 200 - wear / 2, 0, wear / 3},
    };
    return health;
}

// A test gets on with each reading of the disks' health.
static void putHealth(SimulatedDevice& device, const std::vector<CJTHDDInfo>& disks)
{
    CJTHDSmartCfg smart;
    for (const CJTHDDInfo& each : disks) {
        // Absent places and disks that are not local, such as the array and the portable one, get
        // no health record, so a test of them is refused.
        if (each.isPresent() && each.hddType == DiskKind::Local)
            smart.disks.push_back(health(each));
    }
    device.put(JTDeviceIoCode::GetHDSmartCfg, smart);

    device.handle(JTDeviceIoCode::GetHDSmartCfg, [&device](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        auto smart = device.stored<CJTHDSmartCfg>(JTDeviceIoCode::GetHDSmartCfg);
        for (CJTHDSmartInfo& disk : smart.disks) {
            if (disk.testState != CJTHDSmartInfo::Testing)
                continue;
            // A short test ends with the ninth read, as 9 * 12 = 108 passes 100; another kind
            // needs 34 reads, as 34 * 3 = 102.
            disk.testProgress += disk.testType == CJTHDSmartInfo::Short ? 12 : 3;
            if (disk.testProgress < 100)
                continue;
            // The temperature decides the result. The disk with an error was given 51 and fails;
            // the others have 33 plus their number and pass. As formatting does not change the
            // temperature, the faulty disk fails even afterwards.
            disk.testState = disk.temperature > 50 ? CJTHDSmartInfo::Failed : CJTHDSmartInfo::Passed;
            disk.lastTestTime = CJTTime::now();
        }
        device.put(JTDeviceIoCode::GetHDSmartCfg, smart);
        return out->take(smart, smart) ? DeviceResult::Ok : DeviceResult::WrongObject;
    });
    device.handle(JTDeviceIoCode::SetHDSmartCfg, [&device](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        const auto& request = call.sent<CJTHDSmartCfg>();
        auto smart = device.stored<CJTHDSmartCfg>(JTDeviceIoCode::GetHDSmartCfg);
        CJTHDSmartInfo* disk = findBy(smart.disks, &CJTHDSmartInfo::diskNo, request.currentDisk);
        const CJTHDSmartInfo* asked = findBy(request.disks, &CJTHDSmartInfo::diskNo, request.currentDisk);
        // Refuses to start a test that is already running and to stop one that is not. The disk
        // must also be found both in the store and in the request, since the kind of test comes
        // from the request's own entry.
        if (!disk || !asked || request.testAction == (disk->testState == CJTHDSmartInfo::Testing))
            return -1;
        disk->testState = request.testAction ? CJTHDSmartInfo::Testing : CJTHDSmartInfo::Stopped;
        disk->testType = asked->testType;
        disk->testProgress = 0;
        device.put(JTDeviceIoCode::GetHDSmartCfg, smart);
        return int(DeviceResult::Ok);
    });
    device.handle(JTDeviceIoCode::GetHDSmartInfo, [&device](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        const auto smart = device.stored<CJTHDSmartCfg>(JTDeviceIoCode::GetHDSmartCfg);
        // The caller names the disk in the object that is to be filled, so its number has to be
        // read before take overwrites it. Unlike the read of the whole list, this one does not
        // move a test on.
        const auto* disk =
            findBy(smart.disks, &CJTHDSmartInfo::diskNo, dynamic_cast<const CJTHDSmartInfo&>(*out).diskNo);
        return disk && out->take(*disk, *disk) ? int(DeviceResult::Ok) : -1;
    });
}

static void putNetworkDisks(SimulatedDevice& device)
{
    CJTNasCfg nas;
    for (int number = 0; number < 8; ++number) {
        CJTNasInfo entry;
        entry.nasNo = number;
        entry.mountTypeMask = 0b0011;
        entry.capacity = {2, 2, 8000};
        nas.entries.push_back(entry);
    }
    nas.entries[0].serverAddr = "192.168.1.40";
    nas.entries[0].filePath = "/volume1/recordings";
    nas.entries[0].capacity.value = 4000;
    nas.entries[1].serverAddr = "192.168.1.41";
    nas.entries[1].filePath = "archive/front office";
    nas.entries[1].mountType = CJTNasInfo::Smb;
    nas.entries[1].userName = "recorder";
    nas.entries[1].password = "Tulip-19";
    nas.entries[1].capacity.value = 1000;
    device.put(JTDeviceIoCode::GetNasCfg, nas);

    // Reaches the two servers above.
    device.handle(JTDeviceIoCode::TestNas, [](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        const auto& disk = call.sent<CJTNasInfo>();
        // The server and a path that is not empty are enough; neither the user name nor the
        // password is compared, and the path need not be the stored one.
        const bool known = disk.serverAddr == "192.168.1.40" || disk.serverAddr == "192.168.1.41";
        return known && !disk.filePath.isEmpty() ? int(DeviceResult::Ok) : -1;
    });
}

void putDisks(SimulatedDevice& device, bool camera)
{
    // The list must be stored before the handlers can be asked for it; putHealth gets the same
    // list directly.
    const CJTHDDCfg disks = diskSettings(camera, device.channelCount());
    device.put(JTDeviceIoCode::GetHDDCfg, disks);
    putFormatting(device);
    putHealth(device, disks.disks);
    putNetworkDisks(device);
}
