#include "pages/storage/raid.h"

#include "page/form.h"
#include "pages/storage/createraid.h"

#include <QPushButton>

#include <array>

constexpr int MostDisks = 32; // as many as a mask holds

static QString memberText(const RaidArrayInfo& array)
{
    QStringList members;
    for (int disk = 0; disk < MostDisks; ++disk) {
        if (testBit(array.diskMask, disk))
            members << QString::number(disk + 1);
    }
    return members.join(",");
}

static bool isSpare(const RaidDiskInfo& disk)
{
    return disk.status == "Spare Disk";
}

struct RAID::Action {
    CgiItem item;
    std::array<const char*, 4> failures; // for the results -11 to -14

    const char* outcome(int result) const
    {
        if (result == 0)
            return "K6779_Finish";
        const auto* failure = elementAt(failures, -11 - result);
        return failure ? *failure : "K6345_Except";
    }
};

const RAID::Action RAID::createArray = {CgiItem::RaidCreate, {"K6771_CreateRAIDFailed", "K6772_InvalidDiskID",
                                                              "K6769_NoHardDiskIsSelected", "K6770_NoEnoughDisk"}};
const RAID::Action RAID::createAutomatically = {
    CgiItem::RaidQuickCreate,
    {"K6771_CreateRAIDFailed", "K6773_RAIDAlreadyExist", "K6345_Except", "K6345_Except"}};
const RAID::Action RAID::deleteArrays = {CgiItem::RaidDelete,
                                         {"K6345_Except", "K6345_Except", "K6345_Except", "K6345_Except"}};
const RAID::Action RAID::changeSpareDisk = {CgiItem::HDDSpare, {"K6774_AddRAIDFailed", "K6456_FailedToDelete",
                                                                "K6775_NotSpareDisk", "K6776_NotPureDisk"}};

RAID::RAID(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    bindTables();
    finishForm(this);
    // Nobody changes arrays that he can't see.
    setControlsEnabled(false);
    ui_.btn_refresh->setEnabled(true);
    connect(ui_.btn_refresh, &QPushButton::clicked, this, [this] { refreshData(); });
    connect(ui_.btn_createRaid, &QPushButton::clicked, this, &RAID::create);
    connect(ui_.btn_set, &QPushButton::clicked, this, [this] {
        if (isSure("{K6766_QuickSet}"))
            start(createAutomatically);
    });
    connect(ui_.btn_deleteall, &QPushButton::clicked, this, [this] {
        if (isSure("{K6767_DeleteAll}"))
            start(deleteArrays);
    });
}

void RAID::bindTables()
{
    const auto arrayName = [](const RaidArrayInfo& array) { return QString::number(qint64(array.id) + 1); };
    arrays_.bind(ui_.tableWidget_RAID, &RaidArrayInfo::id, {
        {"ID", arrayName},
        {"K6501_Total", &RaidArrayInfo::total},
        {"HDD", memberText},
        {"K6765_SpareDisk", &RaidArrayInfo::spareDisk},
        {"K6208_Status", &RaidArrayInfo::status},
        {"K6405_Model", &RaidArrayInfo::model},
        {"--", [](const RaidArrayInfo&) { return QString("K0008_Delete"); }, [=](const RaidArrayInfo& array) {
            if (isSure("{K0008_Delete}: RAID " + arrayName(array)))
                start(deleteArrays, array.id);
        }},
    });
    bays_.bind(ui_.tableWidget_HDD, &RaidDiskInfo::position, {
        {"K6764_DiskPosition", [](const RaidDiskInfo& disk) { return disk.position + 1; }},
        {"K6501_Total", &RaidDiskInfo::total},
        {"K2211_HvType", &RaidDiskInfo::type},
        {"K6208_Status", &RaidDiskInfo::status},
        {"K6405_Model", &RaidDiskInfo::model},
        {"K6765_SpareDisk", [](const RaidDiskInfo& disk) {
            return QString(isSpare(disk) ? "K0008_Delete" : disk.type == "Hard Disk" ? "K0007_Add" : "");
        }, [this](const RaidDiskInfo& disk) {
            SpareRequest request;
            request.remove = isSpare(disk);
            if (isSure("{K6765_SpareDisk}: HDD " + QString::number(disk.position + 1)))
                start(changeSpareDisk, disk.position, &request);
        }},
    });
}

void RAID::refreshData()
{
    RaidVersionInfo raids;
    if (cgi().get(CgiItem::HDDVersionRaid, -1, raids) != DeviceResult::Ok)
        return;
    ui_.label_versionvalue->setText(raids.version);
    arrays_.show(raids.arrays);
    disks_ = {};
    cgi().get(CgiItem::HDD, -1, disks_);
    showDisks();
    if (!poller_.isRunning())
        setControlsEnabled(true);
}

void RAID::showDisks()
{
    std::vector<RaidDiskInfo> bays;
    for (int position = 0; position < std::clamp(disks_.slotCount, 0, MostDisks); ++position) {
        const RaidDiskInfo* disk = findBy(disks_.disks, &RaidDiskInfo::position, position);
        bays.push_back(disk ? *disk : RaidDiskInfo{position, "--", "--", "--", "--"});
    }
    bays_.show(bays);
}

bool RAID::isSure(const QString& action)
{
    return confirm("K4705_Message", action + "\n{K6768_CreatingRAIDTip}");
}

void RAID::create()
{
    if (!isSure("{K6763_CreateRAID}"))
        return;
    CreateRAID dialog(std::clamp(disks_.slotCount, 0, MostDisks), disks_.selectableMask, this);
    if (!run(dialog))
        return;
    const RaidCreateRequest request = dialog.request();
    start(createArray, -1, &request);
}

void RAID::start(const Action& action, int key, const IJTConfig* request)
{
    if (cgi().run(action.item, key, request) != DeviceResult::Ok) {
        warn("K4705_Message", "K6404_OperationFail");
        return;
    }
    setControlsEnabled(false);
    poller_.start(reading<RaidStatus>(this, CgiItem::RaidStatus, -1),
                  [this, &action](const auto& status) { return follow(action, status); });
}

// True while the device is busy with it.
bool RAID::follow(const Action& action, const Answer<RaidStatus>& status)
{
    enum { Finished, Busy };
    if (status.isOk() && status.record.busy == Busy)
        return true;
    setControlsEnabled(true);
    if (!status.isOk() || status.record.busy != Finished) {
        warn("K4705_Message", "K6404_OperationFail");
        return false;
    }
    if (status.record.result == 0)
        refreshData();
    inform("K4705_Message", action.outcome(status.record.result));
    return false;
}

void RAID::setControlsEnabled(bool on)
{
    for (QWidget* each : std::initializer_list<QWidget*>{ui_.tableWidget_HDD, ui_.tableWidget_RAID,
                                                         ui_.btn_createRaid, ui_.btn_deleteall, ui_.btn_refresh,
                                                         ui_.btn_set})
        each->setEnabled(on);
}
