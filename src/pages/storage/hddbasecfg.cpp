#include "pages/storage/hddbasecfg.h"

#include "page/background.h"
#include "pages/storage/dialoghddcfg.h"
#include "pages/storage/diskwords.h"
#include "pages/storage/formatprogress.h"

#include <QApplication>
#include <QHeaderView>
#include <QIntValidator>
#include <QTextDocument>

#include <numeric>

namespace {

constexpr int WriteTimeout = 7500;
constexpr int QuotaChannel = 0;

template <class Value>
QString sum(const std::vector<CJTHDDInfo>& disks, Value value)
{
    return capacityText(std::accumulate(disks.begin(), disks.end(), qint64(0), [&](qint64 before, const auto& disk) {
        return before + std::invoke(value, disk);
    }));
}

// A place may get another disk while the page is open.
bool isSameDisk(const CJTHDDInfo& one, const CJTHDDInfo& other)
{
    return one.hddNo == other.hddNo && one.isPresent() == other.isPresent() && one.model == other.model
        && one.capacity == other.capacity;
}

// Takes over what the user changed in the properties of each disk, but for a disk that has come into the place of another.
void takeEdits(std::vector<CJTHDDInfo>& disks, const std::vector<CJTHDDInfo>& before,
               const std::vector<CJTHDDInfo>& edited)
{
    const auto attribute = [](auto& disk) {
        return std::tie(disk.usable, disk.writable, disk.redundancy, disk.backup);
    };
    for (CJTHDDInfo& disk : disks) {
        const CJTHDDInfo* old = findBy(before, &CJTHDDInfo::hddNo, disk.hddNo);
        const CJTHDDInfo* set = findBy(edited, &CJTHDDInfo::hddNo, disk.hddNo);
        if (!old || !set || !isSameDisk(*old, disk))
            continue;
        keepEdit(disk, *old, *set, attribute);
        keepEdit(disk, *old, *set, &CJTHDDInfo::group);
    }
}

// For what can only be said of a disk that is there.
template <class Text>
auto ifPresent(Text text)
{
    return [text](const CJTHDDInfo& disk) { return disk.isPresent() ? text(disk) : QString("--"); };
}

}

HDDBaseCfg::HDDBaseCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetHDDCfg, parent)
    , isCamera_(deviceContext().deviceInfo.isCamera())
    , readCode_(isCamera_ ? JTDeviceIoCode::GetHDDAdvancedCfg : JTDeviceIoCode::GetHDDCfg)
{
    setUp(ui_, ui_.label_changeResult, ui_.button_save, ui_.button_refresh);
    disks_.bind(ui_.tableWidget_hddCfg, &CJTHDDInfo::hddNo, {
        {"K6339_Disk", diskName},
        {"K6208_Status", asKey(diskState)},
        {"K6500_ATTR", asKey(attributeText)},
        {"K2211_HvType", asKey(diskKind)},
        {"K6501_Total", ifPresent([](const CJTHDDInfo& disk) { return capacityText(disk.capacity); })},
        {"K6502_Free", ifPresent([](const CJTHDDInfo& disk) { return capacityText(freeSpace(disk)); })},
        {"K6503_Group", ifPresent([](const CJTHDDInfo& disk) { return QString::number(qint64(disk.group) + 1); })},
    });
    disks_.bindButton(ui_.button_format, std::mem_fn(&CJTHDDInfo::isPresent));
    disks_.bindButton(ui_.button_addOrDel, [](const CJTHDDInfo&) { return true; });
    fields.showWhen(&CJTHDDCfg::dayCountsOffered, {ui_.label_totalRecordDays, ui_.label_totalRecordDaysNum,
                                                   ui_.label_totalRemainderRecordDays,
                                                   ui_.label_totalRemainderRecordDaysNum});
    ui_.button_HDDCfg->setVisible(!isCamera_);
    ui_.gBox_currencyCfg->setVisible(!isCamera_);
    ui_.groupBox_IPC->setVisible(isCamera_);
    if (isCamera_)
        bindCameraSettings();
    else
        bindRecorderSettings();
    ui_.button_HDDCfg->setEnabled(false);
    updateAddOrDelete();

    connect(ui_.tableWidget_hddCfg, &QTableWidget::itemSelectionChanged, this, &HDDBaseCfg::updateAddOrDelete);
    connect(ui_.button_addOrDel, &QPushButton::clicked, this, &HDDBaseCfg::addOrDelete);
    connect(ui_.button_format, &QPushButton::clicked, this, &HDDBaseCfg::format);
    connect(ui_.button_HDDCfg, &QPushButton::clicked, this, &HDDBaseCfg::editProperties);
}

void HDDBaseCfg::bindRecorderSettings()
{
    setChoices(ui_.coBox_autoDeleteFile, {{"K6333_Never", false}, {"K6316_Custom", true}});
    // Not a field that brings 0 up to 1: that would delete nearly everything.
    ui_.lineEdit_keepDaysValue->setValidator(new QIntValidator(1, 31, this));
    ui_.lineEdit_keeprecdays->setRange(0, 31);

    fields.bind(ui_.cBox_dormant, &CJTHDDCfg::sleepEnabled);
    fields.bind(ui_.lineEdit_keeprecdays, &CJTHDDCfg::alarmRecordKeepDays);
    const auto storeDays = [this](CJTHDDCfg& disks, const QVariant&) {
        const bool deletes = ui_.coBox_autoDeleteFile->currentData().toBool();
        disks.autoDeleteDays = deletes ? ui_.lineEdit_keepDaysValue->text().toInt() : 0;
    };
    fields.bindValue(ui_.coBox_autoDeleteFile, [](const CJTHDDCfg& disks) { return disks.autoDeleteDays != 0; },
                     storeDays);
    fields.bindValue(ui_.lineEdit_keepDaysValue, [](const CJTHDDCfg& disks) {
        return disks.autoDeleteDays ? QString::number(disks.autoDeleteDays) : QString();
    }, storeDays);
    fields.showWhen(&CJTHDDCfg::sleepOffered, {ui_.cBox_dormant});
    fields.showWhen(&CJTHDDCfg::autoDeleteOffered, {ui_.label_autoDeleteFile, ui_.coBox_autoDeleteFile});
    fields.showWhen(&CJTHDDCfg::alarmReserveOffered,
                    {ui_.label_keeprecdays, ui_.lineEdit_keeprecdays, ui_.label_keeprecdaysUint});
    connect(ui_.coBox_autoDeleteFile, qOverload<int>(&QComboBox::currentIndexChanged), this,
            &HDDBaseCfg::showKeepDays);
}

void HDDBaseCfg::bindCameraSettings()
{
    setChoices(ui_.cb_hddFull, {{"K3534_Stop", 0}, {"K6107_Overwrite", 1}});
    generalFields_.bind(ui_.cb_hddFull, &CJTGeneralCfg::overwriteWhenFull);

    fields.showWhen(&CJTHDDCfg::quotaSupported, {ui_.label_RecSpaceQuota, ui_.lineEdit_RecSpaceQuota,
                                                 ui_.label_PicSpaceQuota, ui_.lineEdit_PicSpaceQuota});
    // The two make up the whole: what one takes, the other loses. So each edit is one of both.
    const auto bindQuota = [this](LineEditByLimit* edit, LineEditByLimit* rest, bool ofPictures) {
        edit->setRange(0, 100);
        fields.bindValue(edit, [ofPictures](const CJTHDDCfg& disks) {
            const CJTHDDChannelInfo* share = disks.GetHddChannelInfo(QuotaChannel);
            return share ? QVariant(ofPictures ? 100 - share->recQuota : share->recQuota) : QVariant();
        }, [ofPictures](CJTHDDCfg& disks, const QVariant& value) {
            if (CJTHDDChannelInfo* share = disks.GetHddChannelInfo(QuotaChannel)) {
                share->recQuota = ofPictures ? 100 - value.toInt() : value.toInt();
                share->picQuota = 100 - share->recQuota;
            }
        });
        connect(edit, &QLineEdit::textEdited, rest,
                [rest](const QString& text) { rest->setText(QString::number(100 - text.toInt())); });
    };
    bindQuota(ui_.lineEdit_RecSpaceQuota, ui_.lineEdit_PicSpaceQuota, false);
    bindQuota(ui_.lineEdit_PicSpaceQuota, ui_.lineEdit_RecSpaceQuota, true);
}

bool HDDBaseCfg::check(CJTHDDCfg& edited)
{
    const bool deletes = edited.autoDeleteOffered && ui_.coBox_autoDeleteFile->currentData().toBool();
    return !(deletes && edited.autoDeleteDays == 0 && refuse("K6594_IllegalValidityPeriodTip"));
}

int HDDBaseCfg::readRecord(int, CJTHDDCfg& disks)
{
    const std::set<int> known = {0, 100, CJTDeviceInfo::Camera, 102, 103, 104};
    if (!known.count(deviceContext().deviceInfo.deviceType))
        return DeviceResult::NotSupported;
    if (const int result = read(readCode_, disks))
        return result;
    return isCamera_ ? read(JTDeviceIoCode::GetGeneralCfg, general_) : int(DeviceResult::Ok);
}

int HDDBaseCfg::writeRecord(int, CJTHDDCfg& disks)
{
    if (!isCamera_)
        return write(JTDeviceIoCode::SetHDDCfg, disks, WriteTimeout);
    if (const int result = write(JTDeviceIoCode::SetHDDAdvancedCfg, disks, WriteTimeout))
        return result;
    generalFields_.store(general_);
    return write(JTDeviceIoCode::SetGeneralCfg, general_, WriteTimeout);
}

bool HDDBaseCfg::load()
{
    CJTHDDCfg fresh;
    if (readRecord(channel, fresh) != DeviceResult::Ok)
        return false;
    takeDisks(fresh);
    return true;
}

// What the user set for a disk waits for the next save, whatever the page is read for meanwhile.
void HDDBaseCfg::takeDisks(const CJTHDDCfg& fresh)
{
    const std::vector<CJTHDDInfo> before = record().disks;
    const std::vector<CJTHDDInfo> edited = draft().disks;
    setRecord(fresh);
    takeEdits(draft().disks, before, edited);
}

// After something was done with a disk. The fields for all disks keep what the user is editing there.
bool HDDBaseCfg::readDisks()
{
    if (!load())
        return false;
    showDisks();
    return true;
}

void HDDBaseCfg::fill()
{
    RecordPage::fill();
    showDisks();
    if (isCamera_)
        generalFields_.show(general_);
    else
        showKeepDays();
}

void HDDBaseCfg::showKeepDays()
{
    showAll({ui_.lineEdit_keepDaysValue, ui_.label_keepDays},
            record().autoDeleteOffered && ui_.coBox_autoDeleteFile->currentData().toBool());
}

void HDDBaseCfg::showDisks()
{
    const std::vector<CJTHDDInfo>& disks = draft().disks;
    disks_.show(disks);
    for (int row = 0; row < int(disks.size()); ++row) {
        QTableWidgetItem* name = ui_.tableWidget_hddCfg->item(row, 0);
        name->setToolTip(Qt::convertFromPlainText(name->text()));
    }
    ui_.button_HDDCfg->setEnabled(std::any_of(disks.begin(), disks.end(), std::mem_fn(&CJTHDDInfo::isPresent)));
    updateAddOrDelete();
    showTotals();
}

void HDDBaseCfg::showTotals()
{
    const CJTHDDCfg& disks = record();
    ui_.label_totalContentValue->setText(sum(disks.disks, &CJTHDDInfo::capacity));
    ui_.label_remainContentValue->setText(sum(disks.disks, freeSpace));
    setTextKey(ui_.label_totalRecordDays, disks.daysRecordedMode ? "K6788_DaysRecorded" : "K6710_TotalRecordDays");
    ui_.label_totalRecordDaysNum->setText(recordDaysText(disks.totalRecordDays));
    ui_.label_totalRemainderRecordDaysNum->setText(recordDaysText(disks.remainingRecordDays));
    const CJTHDDChannelInfo* share = disks.GetHddChannelInfo(QuotaChannel);
    const auto ofShare = [share](quint32 CJTHDDChannelInfo::*space) {
        return share ? capacityText(share->*space) : QString("--");
    };
    ui_.label_RecCapacityValue->setText(ofShare(&CJTHDDChannelInfo::recCapacity));
    ui_.label_RecSpaceUsedValue->setText(ofShare(&CJTHDDChannelInfo::recUsed));
    ui_.label_PicCapacityValue->setText(ofShare(&CJTHDDChannelInfo::picCapacity));
    ui_.label_PicSpaceUsedValue->setText(ofShare(&CJTHDDChannelInfo::picUsed));
}

void HDDBaseCfg::updateAddOrDelete()
{
    const CJTHDDInfo* disk = disks_.chosen();
    setTextKey(ui_.button_addOrDel, disk && disk->isPresent() ? "K0008_Delete" : "K0007_Add");
}

// Asks the device to do something with a disk.
int HDDBaseCfg::act(quint32 code, const CJTHDDInfo& disk, int timeoutMs)
{
    CJTHDDCfg request = record();
    request.currentHdd = disk.hddNo;
    return write(code, request, timeoutMs);
}

void HDDBaseCfg::addOrDelete()
{
    // The button turns into its opposite: a second click would take back the first.
    if (!doubleClick_.hasExpired())
        return;
    const CJTHDDInfo disk = *disks_.chosen();
    const quint32 code = disk.isPresent() ? JTDeviceIoCode::DeleteHDD : JTDeviceIoCode::AddHDD;
    if (act(code, disk, WriteTimeout) == DeviceResult::Ok) {
        amend([&disk](CJTHDDCfg& disks) {
            if (CJTHDDInfo* done = disks.FindHDD(disk.hddNo)) {
                done->present = !disk.isPresent();
                done->status = 0;
            }
        });
        load();
        showDisks();
    } else
        noteError("K6404_OperationFail");
    doubleClick_.setRemainingTime(QApplication::doubleClickInterval());
}

// True when the user agrees to lose what is on the disk that is in this place now. Another one may have been put
// there since the page was read, or while the question stood open.
bool HDDBaseCfg::confirmFormat(int place)
{
    const CJTHDDInfo* present = record().FindHDD(place);
    while (present && present->isPresent()) {
        const CJTHDDInfo named = *present;
        if (!confirm("", "K6522_OperationDeleteRecordingTipo", diskName(named)))
            return false;
        present = readDisks() ? record().FindHDD(place) : nullptr;
        if (present && isSameDisk(*present, named))
            return true;
    }
    noteError("K6404_OperationFail");
    return false;
}

void HDDBaseCfg::format()
{
    const int place = disks_.chosen()->hddNo;
    if (!confirmFormat(place))
        return;
    // A device that says nothing may have begun.
    const int result = act(JTDeviceIoCode::FormatHDD, *record().FindHDD(place), 5000);
    if (result != DeviceResult::Ok && result != DeviceResult::TimedOut)
        return noteError("K6404_OperationFail");
    DialogWithProgressBar progress(this, readCode_);
    if (run(progress)) {
        readDisks();
        return;
    }
    if (hasEnded() || progress.hasFailed())
        return;
    // Whoever doesn't want to wait for the device must not have to wait for its answer either.
    runBeside(this, reading<CJTHDDCfg>(this, readCode_), [this](const Answer<CJTHDDCfg>& answer) {
        if (!answer.isOk())
            return;
        takeDisks(answer.record);
        showDisks();
    });
}

void HDDBaseCfg::editProperties()
{
    const std::vector<CJTHDDInfo> before = draft().disks;
    DialogHddCfg dialog(draft(), this);
    run(dialog);
    if (hasEnded())
        return;
    // The page may have been read anew meanwhile.
    takeEdits(draft().disks, before, dialog.disks());
    showDisks();
}
