/*
 * Edits how the disks are shared among the channels: by groups, by space or by days of recording.
 * The chosen mode decides which of three boxes is visible. Edits go straight into the draft as
 * they are made, each followed by showing the draft again, so that the page displays what was
 * really taken. The mode itself stays in its combo box until check, which also finds out whether
 * saving it restarts the device.
 */
#include "pages/storage/hddadvancecfg.h"

#include "page/channels.h"
#include "page/numberchoices.h"
#include "pages/storage/quotas.h"

namespace {

constexpr int MBperGB = 1024;
constexpr int MostDays = 60;
constexpr int ReadTimeout = 10000;

QString gigabytes(qint64 megabytes)
{
    // Unrounded to whole gigabytes: 1536 gives "1.5GB". Unassigned space can be negative, and -512
    // gives "-0.5GB".
    return QString::number(double(megabytes) / MBperGB) + "GB";
}

}

HDDAdvanceCfg::HDDAdvanceCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetHDDAdvancedCfg, parent)
    , channelCount_(deviceContext().deviceInfo.channelCount())
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.btn_save});
    ui_.widget_channel->setShowChannels(channelCount_);
    ui_.lineEdit_rec_2->setRange(0, MostDays);
    fillChannels(ui_.cb_channel);
    fillChannels(ui_.cb_channel_2);
    showMode();

    const auto chosen = qOverload<int>(&QComboBox::currentIndexChanged);
    connect(ui_.cb_mode, chosen, this, &HDDAdvanceCfg::showMode);
    connect(ui_.cb_diskpack, chosen, this, &HDDAdvanceCfg::showGroup);
    connect(ui_.cb_channel, chosen, this, &HDDAdvanceCfg::showSpaceQuota);
    connect(ui_.cb_channel_2, chosen, this, &HDDAdvanceCfg::showTimeQuota);
    // Storing comes first, as it may uncheck channels without a share, and limitGroup counts what
    // is left checked.
    connect(ui_.widget_channel, &channelsPanel::btnClicked, this, [this] {
        storeGroup();
        limitGroup();
    });
    connect(ui_.cb_all, &QCheckBox::clicked, this, [this](bool all) {
        const int group = ui_.cb_diskpack->currentData().toInt();
        setWidgetValue(ui_.widget_channel, all ? allGroupChannels(group, channelCount_) : 0);
        storeGroup();
        // Passing the state on locks the unchecked channels even if fewer were set than make a
        // full group. Unchecking empties the group, and the count then opens it again.
        limitGroup(all);
    });
    connect(ui_.lineEdit_rec, &QLineEdit::editingFinished, this, &HDDAdvanceCfg::storeSpaceQuota);
    connect(ui_.lineEdit_pic, &QLineEdit::editingFinished, this, &HDDAdvanceCfg::storeSpaceQuota);
    connect(ui_.lineEdit_rec_2, &QLineEdit::editingFinished, this, &HDDAdvanceCfg::storeTimeQuota);
}

int HDDAdvanceCfg::readRecord(int, CJTHDDCfg& disks)
{
    return read(JTDeviceIoCode::GetHDDAdvancedCfg, disks, ReadTimeout);
}

int HDDAdvanceCfg::writeRecord(int, CJTHDDCfg& disks)
{
    return write(JTDeviceIoCode::SetHDDAdvancedCfg, disks);
}

void HDDAdvanceCfg::fill()
{
    const CJTHDDCfg& disks = record();
    const struct {
        bool offered;
        const char* text;
        StorageMode mode;
    } modes[] = {
        {disks.groupsOffered, "K6503_Group", StorageMode::Groups},
        {disks.capacityQuotaOffered, "K6530_Quota(Capacity)", StorageMode::CapacityQuota},
        {disks.timeQuotaOffered, "K6531_Quota(Time)", StorageMode::TimeQuota},
    };
    std::vector<Choice> choices;
    for (const auto& each : modes) {
        if (each.offered)
            choices.push_back({each.text, int(each.mode)});
    }
    setChoices(ui_.cb_mode, choices);

    // The group that was shown is kept over a refresh. The first one takes its place if it is gone
    // or none was chosen yet.
    const QVariant group = ui_.cb_diskpack->currentData();
    setChoices(ui_.cb_diskpack, countedChoices(disks.diskGrpCount));
    setWidgetValue(ui_.cb_diskpack, group);
    if (ui_.cb_diskpack->currentIndex() < 0)
        ui_.cb_diskpack->setCurrentIndex(0);

    // Whole gigabytes, rounded down: 1500 MB allow a quota of 1. This limits each field alone; the
    // sum is tested in storeSpaceQuota.
    const int capacity = disks.totalCapacity / MBperGB;
    ui_.lineEdit_rec->setRange(0, capacity);
    ui_.lineEdit_pic->setRange(0, capacity);
    setWidgetValue(ui_.cb_mode, int(disks.mode));
    // Called in any case, since the box sends no signal when the mode is the same as before, while
    // the values may be new.
    showMode();
}

// Points into the draft, so writing through it is the edit itself. Null when the channel has no
// share.
CJTHDDChannelInfo* HDDAdvanceCfg::chosenShare(const QComboBox* channels)
{
    return draft().GetHddChannelInfo(channels->currentData().toInt());
}

void HDDAdvanceCfg::showMode()
{
    const QVariant mode = ui_.cb_mode->currentData();
    // With no mode selected, none matches and all three boxes are hidden.
    const auto isChosen = [&](StorageMode each) { return mode.isValid() && mode.toInt() == int(each); };
    ui_.groupBox->setVisible(isChosen(StorageMode::Groups));
    ui_.groupBox_2->setVisible(isChosen(StorageMode::CapacityQuota));
    ui_.groupBox_3->setVisible(isChosen(StorageMode::TimeQuota));
    showGroup();
    showSpaceQuota();
    showTimeQuota();
}

void HDDAdvanceCfg::showGroup()
{
    setWidgetValue(ui_.widget_channel, groupChannels(draft(), ui_.cb_diskpack->currentData().toInt()));
    limitGroup();
}

// A full group takes no more channels.
void HDDAdvanceCfg::limitGroup(bool isFull)
{
    int checked = 0;
    for (int channel = 0; channel < channelCount_; ++channel)
        checked += ui_.widget_channel->getBtnCheck(channel);
    // A device with fewer channels than a group may hold is full when all of them are checked.
    isFull |= checked >= std::min(MaxGroupChannels, channelCount_);
    ui_.cb_all->setChecked(isFull);
    // In a full group the checked channels stay enabled, so that they can be taken out again.
    for (int channel = 0; channel < channelCount_; ++channel)
        ui_.widget_channel->setBtnEnable(channel, !isFull || ui_.widget_channel->getBtnCheck(channel));
}

void HDDAdvanceCfg::storeGroup()
{
    const int group = ui_.cb_diskpack->currentData().toInt();
    setGroupChannels(draft(), group, widgetValue(ui_.widget_channel).toULongLong(), channelCount_);
    // A channel without a share joins none.
    setWidgetValue(ui_.widget_channel, groupChannels(draft(), group));
}

void HDDAdvanceCfg::showSpaceQuota()
{
    ui_.lineEdit_hddcapacity->setText(gigabytes(draft().totalCapacity));
    ui_.lineEdit_space->setText(gigabytes(unassignedSpace(draft(), channelCount_)));
    const CJTHDDChannelInfo* share = chosenShare(ui_.cb_channel);
    // A channel without a share gets empty, disabled fields, which keeps them from looking like
    // quotas of 0.
    enableAll({ui_.lineEdit_rec, ui_.lineEdit_pic}, share);
    ui_.lineEdit_recused->setText(share ? gigabytes(share->recUsed) : QString());
    ui_.lineEdit_picused->setText(share ? gigabytes(share->picUsed) : QString());
    ui_.lineEdit_rec->setText(share ? QString::number(share->recQuota / MBperGB) : QString());
    ui_.lineEdit_pic->setText(share ? QString::number(share->picQuota / MBperGB) : QString());
}

// False when the quotas don't fit on the disks; the former ones then stay.
bool HDDAdvanceCfg::storeSpaceQuota()
{
    CJTHDDChannelInfo* share = chosenShare(ui_.cb_channel);
    // Nothing to store is no failure, so saving may go on.
    if (!share)
        return true;
    const CJTHDDChannelInfo before = *share;
    const qint64 spaceBefore = unassignedSpace(draft(), channelCount_);
    const auto take = [&](const QLineEdit* edit, int& quota) {
        const int typed = edit->text().toInt();
        // A quota that was not touched keeps its part below a gigabyte. There is none of 0.
        if (typed > 0 && typed != quota / MBperGB)
            quota = typed * MBperGB;
    };
    take(ui_.lineEdit_rec, share->recQuota);
    take(ui_.lineEdit_pic, share->picQuota);
    // With a disk less, the channels may have more than there is. They must be able to give some back.
    const bool fits = unassignedSpace(draft(), channelCount_) >= std::min<qint64>(spaceBefore, 0);
    if (!fits)
        *share = before;
    // Before the box opens: it ends the editing once more.
    showSpaceQuota();
    if (!fits)
        inform("K4705_Message", "K6519_TotalQuotaLargerTip");
    return fits;
}

void HDDAdvanceCfg::showTimeQuota()
{
    ui_.lineEdit_hddcapatity->setText(gigabytes(draft().totalCapacity));
    const CJTHDDChannelInfo* share = chosenShare(ui_.cb_channel_2);
    ui_.lineEdit_rec_2->setEnabled(share);
    setTextKey(ui_.lineEdit_recused_2, share ? QString::number(share->recHours) + " {K3552_Hour}" : QString());
    ui_.lineEdit_rec_2->setText(share ? QString::number(share->recDays) : QString());
}

void HDDAdvanceCfg::storeTimeQuota()
{
    CJTHDDChannelInfo* share = chosenShare(ui_.cb_channel_2);
    const int days = ui_.lineEdit_rec_2->text().toInt();
    // An empty field or 0 is not taken, and showing the share again brings back the former number.
    if (share && days > 0)
        share->recDays = days;
    showTimeQuota();
}

bool HDDAdvanceCfg::check(CJTHDDCfg& edited)
{
    const QVariant mode = ui_.cb_mode->currentData();
    if (!mode.isValid()) {
        noteError("K0645_SaveFailed");
        return false;
    }
    // The fields store themselves when their editing ends, which may not have happened yet when
    // saving begins. So both are stored once more before the draft is taken.
    if (!storeSpaceQuota())
        return false;
    storeTimeQuota();
    // Groups and quotas were edited in the draft, so it replaces what was passed in. The mode is
    // added after that, or the draft's own would overwrite it.
    edited = draft();
    edited.mode = StorageMode(mode.toInt());
    // Compared with the record as it was last read. The result is kept for saved and sendFailed,
    // which run after the user has agreed.
    restarts_ = edited.mode != record().mode;
    return !restarts_ || confirm("", "K6808_SettingRestartTip");
}

void HDDAdvanceCfg::saved()
{
    // After a change of mode the device restarts, so there is no point in reading it again now.
    // Otherwise a refresh brings in the values that the device holds.
    if (restarts_)
        Q_EMIT noteReboot();
    else
        refreshData();
}

void HDDAdvanceCfg::sendFailed(int)
{
    // The device may restart all the same.
    if (restarts_)
        Q_EMIT noteReboot();
}
