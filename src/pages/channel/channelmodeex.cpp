#include "pages/channel/channelmodeex.h"

#include "page/readonlytable.h"
#include "page/resolutions.h"
#include "page/widgetvalue.h"
#include "pages/channel/ticks.h"

namespace {

constexpr int TypeColumns = 2; // before the choices
constexpr int ProtocolColumns = 1;

constexpr const char* signalNames[] = {"",        "AHD",     "CVI",     "TVI",         "SDI",  "TVI/AHD",
                                       "TVI/CVI", "CVI/AHD", "TVI/CVI/AHD", "CVBS", "AHD/CVBS", "AUTO(AHD/TVI)"};
constexpr int AutoSignal = 11;
constexpr int AutoProtocol = 15;

QString signalName(int signal)
{
    const auto* name = elementAt(signalNames, signal);
    return name ? *name : "";
}

QString protocolName(int protocol)
{
    return protocol == AutoProtocol ? signalName(AutoSignal) : protocol < AutoSignal ? signalName(protocol) : "";
}

QString resolutionTitle(const CJTResolutionInfo& resolution)
{
    const CJTSize& size = resolution.size;
    return size == CJTSize() ? resolutionText(resolution.type) : resolutionLabel(size.width, size.height, 0, false);
}

QString channelName(int channel, bool analog)
{
    return (analog ? "A" : "D") + QString::number(channel + 1);
}

void setUpTickTable(CheckBoxHeaderTableWidget* table, const std::vector<QString>& titles, int firstTick)
{
    table->setRowCount(0);
    setUpReadOnlyTable(table, titles);
    for (int column = 0; column < table->columnCount(); ++column)
        table->setShowHeaderCheckbox(column, column >= firstTick);
}

}

ChannelModeCfgEx::ChannelModeCfgEx(QWidget* parent)
    : SettingsPage(parent)
    , smartSets_(deviceContext().deviceInfo)
{
    autoFitPushButton* refreshesAll = nullptr;
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, refreshesAll);
    connect(ui_.pushButton_Refresh, &QPushButton::clicked, this, &ChannelModeCfgEx::refreshTab);

    modes_.addButton(ui_.chkPlaybackFirst, CJTDeviceModeCfg::PlaybackFirst);
    modes_.addButton(ui_.chkRecordFirst, CJTDeviceModeCfg::RecordingFirst);
    ui_.tabWidget->setTabVisible(DeviceModeTab, deviceContext().offers(FunctionOption::DeviceMode));
    ui_.tabWidget->setTabEnabled(ProtocolTab, !deviceContext().offers(FunctionOption::ProtocolTabLocked));
    ui_.tabWidget->setCurrentIndex(ProtocolTab);

    onTick(ui_.tableWidget_Channel, [this](int row, int column, bool on) {
        types_->tick(row, column - TypeColumns, on);
        showTypes();
    });
    connect(ui_.tableWidget_Channel, &CheckBoxHeaderTableWidget::headerViewCheckboxChangetSignal, this,
            [this](int column, Qt::CheckState state) {
                if (state != Qt::Checked || !types_)
                    return;
                types_->tickAll(column - TypeColumns);
                showTypes();
            });
    onTick(ui_.tableWidget_Protocol, [this](int row, int column, bool on) {
        if (on)
            protocols_[std::size_t(row)] = column - ProtocolColumns;
        showTypes();
    });
    connect(ui_.tableWidget_Protocol, &CheckBoxHeaderTableWidget::headerViewCheckboxChangetSignal, this,
            [this](int column, Qt::CheckState state) {
                if (state != Qt::Checked || !types_)
                    return;
                std::fill(protocols_.begin(), protocols_.end(), column - ProtocolColumns);
                showTypes();
            });

    smartRows_ = {{SmartSets::Smart, JTDeviceIoCode::GetSmartChannel, ui_.label_channels, ui_.btn_selectall,
                   ui_.widget_channels},
                  {SmartSets::Face, JTDeviceIoCode::GetFaceSmartChannel, ui_.label_channels_Face,
                   ui_.btn_selectall_Face, ui_.widget_channels_Face},
                  {SmartSets::Body, JTDeviceIoCode::GetBodySmartChannel, ui_.label_channels_HumanShape,
                   ui_.btn_selectall_HumanShape, ui_.widget_channels_HumanShape}};
    for (const SmartRow& row : smartRows_) {
        row.panel->setShowChannels(deviceContext().deviceInfo.channelCount());
        connect(row.panel, &channelsPanel::btnClicked, this, [this, row] {
            smartSets_.choose(row.kind, widgetValue(row.panel).toULongLong());
            showSmartSets();
        });
        connect(row.all, &QAbstractButton::clicked, this, [this, row](bool on) {
            smartSets_.chooseAll(row.kind, on);
            showSmartSets();
        });
    }
}

// What a tab could not read, it doesn't save either. A device that is silent about its channel types is asked no
// further, since each question would block the client.
bool ChannelModeCfgEx::load()
{
    if (!deviceHandle || refreshTypes() == DeviceResult::TimedOut)
        return false;
    refreshDeviceMode();
    refreshSmartSets();
    return true;
}

void ChannelModeCfgEx::fill()
{
    if (!ui_.tabWidget->isTabVisible(DeviceModeTab))
        ui_.tabWidget->setCurrentIndex(ChannelTab);
}

void ChannelModeCfgEx::refreshTab()
{
    switch (ui_.tabWidget->currentIndex()) {
    case DeviceModeTab: return refreshDeviceMode();
    case SmartTab: return refreshSmartSets();
    default: refreshTypes();
    }
}

bool ChannelModeCfgEx::prepare()
{
    restarts_ = false;
    switch (ui_.tabWidget->currentIndex()) {
    case DeviceModeTab: return prepareDeviceMode();
    case SmartTab: return prepareSmartSets();
    default: return prepareTypes();
    }
}

void ChannelModeCfgEx::saved()
{
    const int tab = ui_.tabWidget->currentIndex();
    if (restarts_) {
        Q_EMIT noteReboot();
    } else if (tab == ChannelTab || tab == ProtocolTab) {
        // The other tabs keep what the user has not saved yet.
        refreshTypes();
        fill();
    }
}

// Of several sets, some may have been written.
void ChannelModeCfgEx::sendFailed(int)
{
    if (restarts_)
        Q_EMIT noteReboot();
}

void ChannelModeCfgEx::refreshDeviceMode()
{
    CJTDeviceModeCfg fresh;
    if (!ui_.tabWidget->isTabVisible(DeviceModeTab)
        || read(JTDeviceIoCode::GetDeviceModeCfg, fresh) != DeviceResult::Ok)
        return;
    deviceMode_ = fresh;
    for (QAbstractButton* mode : modes_.buttons())
        mode->setVisible(testBit(fresh.supportedModes, modes_.id(mode)));
    checkButton(modes_, fresh.deviceMode);
}

bool ChannelModeCfgEx::prepareDeviceMode()
{
    const int mode = modes_.checkedId();
    if (!deviceMode_ || mode < 0) {
        noteError("K0645_SaveFailed");
        return false;
    }
    if (mode == deviceMode_->deviceMode
        || !confirm("", "K6815_changeDevModeTip", QMessageBox::Yes | QMessageBox::No))
        return false;
    send_ = [this, mode] {
        CJTDeviceModeCfg edited = *deviceMode_;
        edited.deviceMode = mode;
        const int result = write(JTDeviceIoCode::SetDeviceModeCfg, edited);
        if (result == DeviceResult::Ok) {
            deviceMode_ = edited;
            restarts_ = true;
        }
        return result;
    };
    return true;
}

int ChannelModeCfgEx::refreshTypes()
{
    types_.reset();
    protocols_.clear();
    for (QTableWidget* table : {ui_.tableWidget_Channel, ui_.tableWidget_Protocol})
        table->setRowCount(0);
    CJTChnModeCfgEx fresh;
    if (const int result = read(JTDeviceIoCode::GetChnModeCfgEx, fresh))
        return result;
    const DeviceContext& device = deviceContext();
    types_.emplace(fresh, ChannelTypes::Rules{device.deviceInfo.channelCount(),
                                              device.offers(FunctionOption::IpGroupOfFour),
                                              device.offers(FunctionOption::DigitalSwitchable)});
    for (const CJTChannelMode& mode : fresh.modes)
        protocols_.push_back(mode.settingIndex);
    ui_.tableWidget_Protocol->setEnabled(fresh.protocolMode != CJTChnModeCfgEx::NoChoice);
    showTypeColumns();
    showTypes();
    return DeviceResult::Ok;
}

void ChannelModeCfgEx::showTypeColumns()
{
    const CJTChnModeCfgEx& cfg = types_->stored();
    std::vector<QString> titles = {"K0478_Channel", "K2211_HvType"};
    for (const CJTResolutionInfo& resolution : cfg.analogResolutions)
        titles.push_back(resolutionTitle(resolution));
    if (types_->network() >= 0)
        titles.push_back("IP");
    setUpTickTable(ui_.tableWidget_Channel, titles, TypeColumns);

    titles = {"K0478_Channel"};
    for (const int protocol : cfg.protocols)
        titles.push_back(protocolName(protocol));
    setUpTickTable(ui_.tableWidget_Protocol, titles, ProtocolColumns);

    const bool knowsSignal =
        cfg.protocolMode == CJTChnModeCfgEx::NoChoice || cfg.protocolMode == CJTChnModeCfgEx::WithSignal;
    for (int channel = 0; channel < types_->channelCount(); ++channel) {
        const bool analog = types_->isAnalog(channel);
        const QString signal =
            analog && knowsSignal ? signalName(cfg.modes[std::size_t(channel)].hvType) : QString();
        showRow(ui_.tableWidget_Channel, channel, {channelName(channel, analog), signal});
        showRow(ui_.tableWidget_Protocol, channel, {channelName(channel, analog)});
    }
}

void ChannelModeCfgEx::showTypes()
{
    const int protocolCount = int(types_->stored().protocols.size());
    for (int channel = 0; channel < types_->channelCount(); ++channel) {
        for (int choice = 0; choice < types_->choiceCount(); ++choice) {
            if (types_->isOffered(channel, choice))
                showTick(ui_.tableWidget_Channel, channel, choice + TypeColumns, types_->choice(channel) == choice,
                         types_->isChangeable(channel, choice));
        }
        for (int protocol = 0; types_->isAnalog(channel) && protocol < protocolCount; ++protocol)
            showTick(ui_.tableWidget_Protocol, channel, protocol + ProtocolColumns,
                     protocols_[std::size_t(channel)] == protocol);
    }
}

bool ChannelModeCfgEx::prepareTypes()
{
    if (!types_) {
        noteError("K0645_SaveFailed");
        return false;
    }
    const bool restarts = types_->isChanged();
    if (types_->enablesNetwork() && !inform("", "K8609_EnableExtraIPChnTip"))
        return false;
    if (restarts && !confirm("", "K6794_DeviceRebootTip", QMessageBox::Yes | QMessageBox::No))
        return false;
    send_ = [this, restarts] {
        CJTChnModeCfgEx edited = types_->stored();
        types_->store(edited);
        for (int channel = 0; channel < types_->channelCount() && types_->isAnalog(channel); ++channel)
            edited.modes[std::size_t(channel)].settingIndex = protocols_[std::size_t(channel)];
        const int result = write(JTDeviceIoCode::SetChnModeCfgEx, edited);
        if (result == DeviceResult::Ok) {
            types_->setStored(edited);
            restarts_ = restarts;
        }
        return result;
    };
    return true;
}

void ChannelModeCfgEx::refreshSmartSets()
{
    bool offered = false;
    for (const SmartRow& row : smartRows_) {
        CJTSmartChannel set;
        const bool isRead = read(row.code, set) == DeviceResult::Ok;
        smartSets_.take(row.kind, isRead ? &set : nullptr);
        showAll({row.label, row.all, row.panel}, smartSets_.isOffered(row.kind));
        offered |= smartSets_.isOffered(row.kind);
    }
    ui_.tabWidget->setTabVisible(SmartTab, offered);
    showSmartSets();
}

void ChannelModeCfgEx::showSmartSets()
{
    for (const SmartRow& row : smartRows_) {
        setWidgetValue(row.panel, smartSets_.chosen(row.kind));
        for (int channel = 0; channel < row.panel->showChannels(); ++channel)
            row.panel->setBtnEnable(channel, testBit(smartSets_.changeable(row.kind), channel));
        row.all->setChecked(smartSets_.isFull(row.kind));
    }
}

bool ChannelModeCfgEx::prepareSmartSets()
{
    // Face detection and extra network channels share what the device can do.
    const bool sharesFaces =
        smartSets_.isOffered(SmartSets::Face) && deviceContext().offers(FunctionOption::DigitalSwitchable);
    if (sharesFaces && smartSets_.hasNew(SmartSets::Face) && types_ && types_->hasNetworkOn()
        && !inform("", "K8610_EnableFaceChnTip"))
        return false;
    const bool smartChanged = smartSets_.isOffered(SmartSets::Smart) && smartSets_.isChanged(SmartSets::Smart);
    const bool faceChanged = sharesFaces && smartSets_.isChanged(SmartSets::Face);
    if ((smartChanged || faceChanged)
        && !confirm("", "K6113_NeedRestartDevice", QMessageBox::Yes | QMessageBox::No))
        return false;
    send_ = [this, smartChanged, faceChanged] {
        int outcome = DeviceResult::Ok;
        for (const SmartSets::Kind kind : {SmartSets::Face, SmartSets::Body, SmartSets::Smart}) {
            if (!smartSets_.isOffered(kind))
                continue;
            CJTSmartChannel edited = smartSets_.edited(kind);
            if (const int result = write(smartRows_[kind].code + 1, edited)) {
                outcome = result;
                continue;
            }
            smartSets_.setStored(kind);
            restarts_ |= (kind == SmartSets::Smart && smartChanged) || (kind == SmartSets::Face && faceChanged);
        }
        return outcome;
    };
    return true;
}
