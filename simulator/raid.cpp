/*
 * Simulates a RAID controller that creates and deletes arrays and changes spare disks. A request
 * only hands an action to the RaidController, and its return value says whether it was accepted.
 * The action itself runs inside a later status question, on copies of the stored arrays and disks
 * that are then written back, so a caller has to keep asking to see the outcome. selectableMask
 * marks the disks free for a new array or as a spare, and the actions keep it in step with the
 * disks.
 */
#include "simulator/contents.h"

#include "platform/config/storage.h"

namespace {

enum Failure { CreateFailed = -11, InvalidDisk = -12, NoDisk = -13, NotEnough = -14 };
// Both numbers also occur in Failure with other meanings, so a result can be read only together
// with the action that gave it.
enum SpareFailure { NotSpare = -13, NotFree = -14 };

struct RaidType {
    const char* name;
    int leastDisks;
};
// The place in the table is the type number of a request, and quick create uses place 5, so the
// order must stay.
constexpr RaidType raidTypes[] = {{"RAID_0", 2}, {"RAID_1", 2}, {"RAID_10", 4},
                                  {"JBOD", 1},   {"RAID_3", 3}, {"RAID_5", 3}};

const char* const plainDisk = "Hard Disk";
const char* const spareDisk = "Spare Disk";
const char* const arrayDisk = "RAID Disk";

// One action at a time, whose outcome shows only after some questions for it.
class RaidController {
public:
    explicit RaidController(SimulatedDevice& device)
        : device_(device)
    {
    }

    int start(const std::function<int(RaidVersionInfo&, RaidDiskList&)>& action)
    {
        if (busyReads_ > 0)
            return -1;
        // Three questions are answered with busy; the fourth brings the count to 0 and runs the
        // action.
        busyReads_ = 4;
        action_ = action;
        return DeviceResult::Ok;
    }

    RaidStatus status()
    {
        RaidStatus status;
        // The first test keeps the count from going below 0 when nothing is running.
        status.busy = busyReads_ > 0 && --busyReads_ > 0;
        if (!status.busy && action_) {
            auto raids = device_.stored<RaidVersionInfo>(CgiItem::HDDVersionRaid, -1);
            auto disks = device_.stored<RaidDiskList>(CgiItem::HDD, -1);
            // The copies are stored whatever the result, so an action must finish its checks
            // before it changes anything.
            result_ = action_(raids, disks);
            // Cleared so that the action runs once. result_ stays, and later answers repeat it.
            action_ = nullptr;
            device_.put(CgiItem::HDDVersionRaid, -1, raids);
            device_.put(CgiItem::HDD, -1, disks);
        }
        // While busy this is still the result of the action before, or 0 if there was none.
        status.result = result_;
        return status;
    }

private:
    SimulatedDevice& device_;
    std::function<int(RaidVersionInfo&, RaidDiskList&)> action_;
    int busyReads_ = 0;
    int result_ = 0;
};

int createRaid(RaidVersionInfo& raids, RaidDiskList& disks, const RaidType& type, quint32 mask)
{
    if (mask == 0)
        return NoDisk;
    // One bit outside the free disks is enough to refuse. At first disks 0, 1 and 4 are free, so a
    // mask with disk 5 fails here.
    if (mask & ~disks.selectableMask)
        return InvalidDisk;
    int count = 0;
    for (RaidDiskInfo& disk : disks.disks)
        count += testBit(mask, disk.position);
    // Disks 0 and 1 are enough for RAID_1 but not for RAID_5, which needs 3.
    if (count < type.leastDisks)
        return NotEnough;
    for (RaidDiskInfo& disk : disks.disks) {
        if (testBit(mask, disk.position))
            disk.type = arrayDisk;
    }
    disks.selectableMask &= ~mask;
    // New arrays go to the end, so the last one has the highest id and adding one keeps ids
    // unique.
    const int id = raids.arrays.empty() ? 0 : raids.arrays.back().id + 1;
    raids.arrays.push_back({id, QString("%1TB").arg(4 * count), type.name, "Normal", "", mask});
    return DeviceResult::Ok;
}

int deleteRaids(RaidVersionInfo& raids, RaidDiskList& disks, int id)
{
    // Goes backwards, so that erasing does not shift the arrays still to be visited. A negative id
    // deletes them all.
    for (std::size_t i = raids.arrays.size(); i-- > 0;) {
        if (id >= 0 && raids.arrays[i].id != id)
            continue;
        for (RaidDiskInfo& disk : disks.disks) {
            if (testBit(raids.arrays[i].diskMask, disk.position))
                disk.type = plainDisk;
        }
        disks.selectableMask |= raids.arrays[i].diskMask;
        raids.arrays.erase(raids.arrays.begin() + int(i));
    }
    return DeviceResult::Ok;
}

int changeSpare(RaidDiskList& disks, int position, bool remove)
{
    RaidDiskInfo* disk = findBy(disks.disks, &RaidDiskInfo::position, position);
    // A position without a disk, such as 2, also ends here, whether a spare is added or removed.
    if (!disk || (remove && disk->status != spareDisk))
        return NotSpare;
    if (!remove && !testBit(disks.selectableMask, position))
        return NotFree;
    disk->status = remove ? "Normal" : spareDisk;
    // A former spare becomes selectable again and a new one stops being so. Removing spare 5 turns
    // 0b00010011 into 0b00110011.
    setBit(disks.selectableMask, position, remove);
    return DeviceResult::Ok;
}

}

void putRaid(SimulatedDevice& device, bool camera)
{
    if (camera)
        return;
    RaidVersionInfo raids;
    raids.version = "2.1.7";
    raids.arrays = {{0, "4TB", "RAID_1", "Normal", "5", 0b11000000}};
    device.put(CgiItem::HDDVersionRaid, -1, raids);

    RaidDiskList disks;
    disks.slotCount = 8;
    disks.selectableMask = 0b00010011;
    disks.disks = {{0, "4TB", plainDisk, "Normal", "SV4000VX"},  {1, "2TB", plainDisk, "Normal", "SV2000VX"},
                   {3, "1TB", "Unknown", "Failed", "AX1000"},  {4, "1TB", plainDisk, "Normal", "AX1000"},
                   {5, "4TB", plainDisk, spareDisk, "SV4000VX"}, {6, "4TB", arrayDisk, "Normal", "SV4000VX"},
                   {7, "4TB", arrayDisk, "Normal", "SV4000VX"}};
    device.put(CgiItem::HDD, -1, disks);

    const auto controller = std::make_shared<RaidController>(device);
    device.handle(CgiItem::RaidStatus, [controller](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        const RaidStatus status = controller->status();
        return out->take(status, status) ? DeviceResult::Ok : DeviceResult::WrongObject;
    });
    device.handle(CgiItem::RaidCreate, [controller](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        const auto request = call.sent<RaidCreateRequest>();
        // Checked before start(), because the action uses the type as an index.
        if (request.type < 0 || request.type >= int(std::size(raidTypes)))
            return -1;
        // The request is copied into the action, which runs in a later call when this one is over.
        return controller->start([request](RaidVersionInfo& raids, RaidDiskList& disks) {
            return createRaid(raids, disks, raidTypes[request.type], request.diskMask);
        });
    });
    device.handle(CgiItem::RaidQuickCreate, [controller](const DeviceCall&, IJTConfig*, IJTConfig*) {
        return controller->start([](RaidVersionInfo& raids, RaidDiskList& disks) {
            if (!raids.arrays.empty())
                return int(InvalidDisk); // of this action it says that there is an array
            // At first this is not reached, as there is an array. Once that is deleted, disks 0,
            // 1, 4, 6 and 7 are free and form a RAID_5.
            return createRaid(raids, disks, raidTypes[5], disks.selectableMask) ? int(CreateFailed) : 0;
        });
    });
    device.handle(CgiItem::RaidDelete, [controller](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        return controller->start([id = call.cgi->key](RaidVersionInfo& raids, RaidDiskList& disks) {
            return deleteRaids(raids, disks, id);
        });
    });
    device.handle(CgiItem::HDDSpare, [controller](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        const bool remove = call.sent<SpareRequest>().remove;
        return controller->start([position = call.cgi->key, remove](RaidVersionInfo&, RaidDiskList& disks) {
            return changeSpare(disks, position, remove);
        });
    });
}
