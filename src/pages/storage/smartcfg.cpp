#include "pages/storage/smartcfg.h"

#include "page/readonlytable.h"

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
    setUpReadOnlyTable(ui_.tabWidget_smartinfo, {"K3526_SerialNumber", "K6208_Status", "K6800_LastTestTime",
                                                 "K6801_Temperature", "K6802_LifeTime"});
    setUpReadOnlyTable(ui_.tabWidget_smartAttr, {"K4779_ID", "K6803_AttributeName", "K6804_Value", "K6805_Worst",
                                                 "K6806_Threshold", "K6807_RawValue"});
    setChoices(ui_.cb_smarttype, {{"K6515_Short", Disk::Short}, {"K6516_Extended", Disk::Extended}});
    ui_.cb_smarttype->setCurrentIndex(0);
    showChosenDisk();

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
    showDisks();
    if (chosenDisk())
        showChosenDisk();
    else
        ui_.tabWidget_smartinfo->selectRow(0);
    watchTests();
}

void smartCfg::showDisks()
{
    std::vector<std::vector<TableCell>> rows;
    std::vector<int> numbers;
    for (const Disk& disk : record().disks) {
        numbers.push_back(disk.diskNo);
        const CJTTime& tested = disk.lastTestTime;
        rows.push_back({QString("[%1]").arg(qint64(disk.diskNo) + 1) + disk.serialNo, TableCell::key(stateText(disk)),
                        tested.month && tested.day ? tested.text() : "--",
                        QString::number(disk.temperature) + "℃",
                        disk.lifeTime > 0 ? QString::number(disk.lifeTime) : "--"});
    }
    showRows(ui_.tabWidget_smartinfo, rows, numbers);
}

const Disk* smartCfg::chosenDisk() const
{
    const QVariant number = selectedNumber(ui_.tabWidget_smartinfo);
    return number.isValid() ? findBy(record().disks, &Disk::diskNo, number.toInt()) : nullptr;
}

void smartCfg::updateButtons()
{
    const Disk* disk = chosenDisk();
    ui_.btn_start->setEnabled(disk && !isTesting(*disk));
    ui_.btn_stop->setEnabled(disk && isTesting(*disk));
}

void smartCfg::showChosenDisk()
{
    updateButtons();
    // Without an answer the table is empty, not another disk's.
    Disk disk;
    if (const Disk* chosen = chosenDisk()) {
        disk.diskNo = chosen->diskNo;
        read(JTDeviceIoCode::GetHDSmartInfo, disk);
    }
    showAttributes(disk);
}

void smartCfg::showAttributes(const Disk& disk)
{
    std::vector<std::vector<TableCell>> rows;
    for (const CJTHDSmartAttr& each : disk.attributes)
        rows.push_back({each.id, each.name, each.value, each.worst, each.threshold, each.rawValue});
    showRows(ui_.tabWidget_smartAttr, rows);
}

void smartCfg::startOrStop(bool start)
{
    CJTHDSmartCfg request = record();
    const int number = chosenDisk()->diskNo;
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
    showDisks();
    updateButtons();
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
        showDisks();
        updateButtons();
        updateAttributes();
        return anyTesting();
    });
}

void smartCfg::updateAttributes()
{
    const Disk* chosen = chosenDisk();
    if (!chosen)
        return;
    const int number = chosen->diskNo;
    Disk request;
    request.diskNo = number;
    runBeside(this, reading(this, JTDeviceIoCode::GetHDSmartInfo, request), [this, number](const auto& answer) {
        const Disk* chosen = chosenDisk();
        if (answer.isOk() && chosen && chosen->diskNo == number)
            showAttributes(answer.record);
    });
}
