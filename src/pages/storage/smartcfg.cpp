#include "pages/storage/smartcfg.h"

namespace {

using Disk = CJTHDSmartInfo;

QString testTypeText(int type)
{
    return type == Disk::Short ? "{K6515_Short}" : type == Disk::Extended ? "{K6516_Extended}" : "";
}

QString stateText(const Disk& disk)
{
    switch (disk.testState) {
    case Disk::NoTest:
        return "--";
    case Disk::Testing:
        return QString("%1%(%2)").arg(QString::number(disk.testProgress), testTypeText(disk.testType));
    case Disk::Stopped:
        return "K6518_StopSelftest";
    case Disk::Passed:
        return "K6520_Passed";
    case Disk::Failed:
        return "K6521_Failed";
    }
    return {};
}

bool isTesting(const Disk& disk)
{
    return disk.testState == Disk::Testing;
}

QString lastTestText(const Disk& disk)
{
    const CJTTime& tested = disk.lastTestTime;
    return tested.month && tested.day ? tested.text() : "--";
}

void markTested(Disk& disk, int testType)
{
    disk.testState = Disk::Testing;
    disk.testType = testType;
    disk.testProgress = 0;
}

}

smartCfg::smartCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetHDSmartCfg, parent)
{
    setUp(ui_, ui_.label_note);
    enableWhenRead({ui_.tabWidget_smartinfo, ui_.tabWidget_smartAttr, ui_.label_starttype, ui_.cb_smarttype,
                    ui_.btn_start, ui_.btn_stop});
    disks_.bind(ui_.tabWidget_smartinfo, &Disk::diskNo, {
        {"K3526_SerialNumber",
         [](const Disk& disk) { return QString("[%1]").arg(qint64(disk.diskNo) + 1) + disk.serialNo; }},
        {"K6208_Status", asKey(stateText)},
        {"K6800_LastTestTime", lastTestText},
        {"K6801_Temperature", [](const Disk& disk) { return QString::number(disk.temperature) + "℃"; }},
        {"K6802_LifeTime",
         [](const Disk& disk) { return disk.lifeTime > 0 ? QString::number(disk.lifeTime) : "--"; }},
    });
    disks_.bindButton(ui_.btn_start, std::not_fn(isTesting));
    disks_.bindButton(ui_.btn_stop, isTesting);
    attributes_.bind(ui_.tabWidget_smartAttr, &CJTHDSmartAttr::id, {
        {"K4779_ID", &CJTHDSmartAttr::id},
        {"K6803_AttributeName", &CJTHDSmartAttr::name},
        {"K6804_Value", &CJTHDSmartAttr::value},
        {"K6805_Worst", &CJTHDSmartAttr::worst},
        {"K6806_Threshold", &CJTHDSmartAttr::threshold},
        {"K6807_RawValue", &CJTHDSmartAttr::rawValue},
    });
    setChoices(ui_.cb_smarttype, {{"K6515_Short", Disk::Short}, {"K6516_Extended", Disk::Extended}});
    ui_.cb_smarttype->setCurrentIndex(0);

    connect(ui_.tabWidget_smartinfo, &QTableWidget::itemSelectionChanged, this, &smartCfg::showChosenDisk);
    connect(ui_.btn_start, &QPushButton::clicked, this, [this] { startOrStop(true); });
    connect(ui_.btn_stop, &QPushButton::clicked, this, [this] { startOrStop(false); });
    connect(ui_.btn_refresh, &QPushButton::clicked, this, [this] { refreshData(); });
}

int smartCfg::readRecord(int channel, CJTHDSmartCfg& health)
{
    const int result = RecordPage::readRecord(channel, health);
    if (result == DeviceResult::Ok)
        addStarts(health);
    return result;
}

// The device may need a moment before it says that a disk is being tested.
void smartCfg::addStarts(CJTHDSmartCfg& health)
{
    for (Disk& disk : health.disks) {
        const auto start = starts_.find(disk.diskNo);
        if (start == starts_.end())
            continue;
        const bool isUnchanged =
            disk.testState == start->second.stateBefore && disk.lastTestTime == start->second.lastTestBefore;
        if (isUnchanged && start->second.answersLeft-- > 0)
            markTested(disk, start->second.testType);
        else
            starts_.erase(start);
    }
}

bool smartCfg::load()
{
    poller_.stop();
    return RecordPage::load() && !record().disks.empty();
}

void smartCfg::fill()
{
    disks_.show(record().disks);
    if (disks_.chosen())
        showChosenDisk();
    else
        ui_.tabWidget_smartinfo->selectRow(0);
    watchTests();
}

void smartCfg::showChosenDisk()
{
    // Without an answer the table is empty, not another disk's.
    Disk disk;
    if (const Disk* chosen = disks_.chosen()) {
        disk.diskNo = chosen->diskNo;
        read(JTDeviceIoCode::GetHDSmartInfo, disk);
    }
    attributes_.show(disk.attributes);
}

void smartCfg::startOrStop(bool start)
{
    CJTHDSmartCfg request = record();
    const int number = disks_.chosen()->diskNo;
    Disk* disk = findBy(request.disks, &Disk::diskNo, number);
    request.testAction = start;
    request.currentDisk = number;
    const int testType = ui_.cb_smarttype->currentData().toInt();
    if (start)
        disk->testType = testType;
    if (write(JTDeviceIoCode::SetHDSmartCfg, request) != DeviceResult::Ok)
        return noteError("K6404_OperationFail");
    starts_.erase(number);
    if (!start)
        return refreshData();
    starts_[number] = {disk->testState, disk->lastTestTime, testType};
    markTested(*disk, testType);
    setRecord(request);
    disks_.show(record().disks);
    watchTests();
}

void smartCfg::watchTests()
{
    const auto anyTesting = [this] {
        return std::any_of(record().disks.begin(), record().disks.end(), isTesting);
    };
    if (!anyTesting())
        return poller_.stop();
    poller_.start(reading<CJTHDSmartCfg>(this, JTDeviceIoCode::GetHDSmartCfg), [=](const auto& answer) {
        if (!answer.isOk())
            return true;
        CJTHDSmartCfg health = answer.record;
        addStarts(health);
        setRecord(health);
        disks_.show(health.disks);
        updateAttributes();
        return anyTesting();
    });
}

void smartCfg::updateAttributes()
{
    const Disk* chosen = disks_.chosen();
    if (!chosen)
        return;
    const int number = chosen->diskNo;
    Disk request;
    request.diskNo = number;
    runBeside(this, reading(this, JTDeviceIoCode::GetHDSmartInfo, request), [this, number](const auto& answer) {
        const Disk* chosen = disks_.chosen();
        if (answer.isOk() && chosen && chosen->diskNo == number)
            attributes_.show(answer.record.attributes);
    });
}
