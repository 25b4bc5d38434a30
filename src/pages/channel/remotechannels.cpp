#include "pages/channel/remotechannels.h"

#include "dialogs/copychannels.h"
#include "page/emptylist.h"
#include "page/readonlytable.h"
#include "page/widgetvalue.h"
#include "pages/channel/connection.h"

#include <QHeaderView>

namespace {

using Setting = CJTSingleChnSetting;

const std::vector<Choice> timeSyncs = {
    {"K6204_Disable", 0}, {"K6297_UTC", 1}, {"K3511_Local", 2}, {"K6298_UTCZone", 3}};

std::vector<Choice> timeSyncChoices(int mode)
{
    switch (mode) {
    case CJTChannelSetting::AllTimeSyncs: return timeSyncs;
    case CJTChannelSetting::UtcOnly: return {timeSyncs[0], timeSyncs[1]};
    default: return {};
    }
}

bool isNetwork(int channel)
{
    return deviceContext().deviceInfo.IsDigitChannel(channel);
}

}

ChannelSetting::ChannelSetting(QWidget* parent)
    : ChannelRecordPage(JTDeviceIoCode::GetChannelSetting, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, ui_.pushButton_Refresh);
    const DeviceContext& device = deviceContext();
    const bool quick = device.offers(FunctionOption::QuickSet);
    const bool longIds = device.offers(FunctionOption::LongChannelId);
    const bool fishEyes = device.offers(FunctionOption::FishEye);
    ui_.pushButton_AutoIp->setVisible(device.offers(FunctionOption::AutoIp));
    showAll({ui_.pushButton_QuickSet, ui_.pushButton_ClearAll}, quick);
    showAll({ui_.labelChannelID, ui_.lineEditChannelID}, longIds || fishEyes);
    ui_.lineEditChannelID->setRange(1, longIds ? 128 : 6);
    ui_.lineEdit_Port->setRange(0, 65535);
    for (LineEditByLimit* edit : {ui_.lineEdit_UserName, ui_.lineEdit_Password})
        edit->setCharLength(CameraLogin::MaxLength);
    for (LineEditByLimit* edit : {ui_.lineEdit_MainStream, ui_.lineEdit_SubStream})
        edit->setCharLength(127);
    bindFields();

    setUpReadOnlyTable(ui_.tableView_DeviceList, {"K0400_DeviceName", "K6219_Protocol", "K6274_IPAddress",
                                                  "K4512_LbPort", "-", "K6730_FishEye", "K6568_Connection"});
    ui_.tableView_DeviceList->setSelectionMode(QAbstractItemView::ExtendedSelection);
    ui_.tableView_DeviceList->setColumnHidden(FishEyeColumn, !fishEyes);
    ui_.tableView_DeviceList->setColumnHidden(ConnectionColumn, !quick);
    // Room beside the link would open a camera, too.
    ui_.tableView_DeviceList->horizontalHeader()->setSectionResizeMode(0, QHeaderView::Stretch);
    ui_.tableView_DeviceList->horizontalHeader()->setStretchLastSection(false);

    listCameras();
    sayWhenEmpty(ui_.tableView_DeviceList, EmptyList::NotSearched);

    const std::vector<Choice> choices = channelChoices(isNetwork);
    for (const Choice& choice : choices)
        channels_.push_back(choice.value.toInt());
    selectWith(ui_.comboBox_Channel, choices);

    connect(ui_.comboBox_Type, qOverload<int>(&QComboBox::currentIndexChanged), this, &ChannelSetting::showType);
    connect(ui_.comboBox_Protocol, qOverload<int>(&QComboBox::currentIndexChanged), this,
            &ChannelSetting::showStreams);
    connect(ui_.pushButton_Copy, &QPushButton::clicked, this, &ChannelSetting::copy);
    connect(ui_.pushButton_Delete, &QPushButton::clicked, this, &ChannelSetting::deleteCamera);
    connect(ui_.pushButton_ClearAll, &QPushButton::clicked, this, &ChannelSetting::clearAll);

    connect(ui_.pushButton_Search, &QPushButton::clicked, this, &ChannelSetting::search);
    connect(ui_.comboBox_Protocol_2, qOverload<int>(&QComboBox::currentIndexChanged), this,
            &ChannelSetting::listCameras);
    connect(ui_.tableView_DeviceList, &QTableWidget::itemSelectionChanged, this, [this] {
        const bool several = ui_.tableView_DeviceList->selectionModel()->selectedRows().size() > 1;
        enableAll({ui_.pushButton_Add, ui_.pushButton_Delete}, !several);
    });
    setLinkColumn(ui_.tableView_DeviceList, ConnectionColumn, [this](int row) { openCamera(row); });
    connect(ui_.pushButton_Add, &QPushButton::clicked, this, &ChannelSetting::addCamera);
    connect(ui_.pushButton_AutoIp, &QPushButton::clicked, this, &ChannelSetting::assignAddresses);
    connect(ui_.pushButton_QuickSet, &QPushButton::clicked, this, &ChannelSetting::quickAdd);
}

void ChannelSetting::bindFields()
{
    fields.bind(ui_.checkBox_Enabel, &Setting::enable);
    fields.bindValue(ui_.comboBox_Type,
                     [this](const Setting& setting) { return offersUpnp(channel) ? setting.addType : int(Setting::Manual); },
                     [](Setting& setting, const QVariant& type) { setting.addType = type.toInt(); });
    fields.bindValue(ui_.MyIpAddr_Ip,
                     [](const Setting& setting) { return setting.isFree() ? "0.0.0.0" : setting.ip; },
                     [](Setting& setting, const QVariant& address) { setting.ip = address.toString(); });
    fields.bind(ui_.lineEdit_Port, &Setting::port);
    fields.bind(ui_.lineEdit_UserName, &Setting::userName);
    fields.bind(ui_.lineEdit_Password, &Setting::password);
    fields.bind(ui_.comboBox_Protocol, &Setting::protocol);
    fields.bind(ui_.comboBox_SyncTime, &Setting::timeSync);
    fields.bindValue(ui_.lineEditChannelID, [](const Setting& setting) { return qint64(setting.channelId) + 1; },
                     [](Setting& setting, const QVariant& number) { setting.channelId = number.toInt() - 1; });
    // Other protocols leave the stream addresses alone.
    for (const auto& [edit, address] : {std::pair(ui_.lineEdit_MainStream, &Setting::rtspMain),
                                        std::pair(ui_.lineEdit_SubStream, &Setting::rtspSub)}) {
        fields.bindValue(edit,
                         [this, address = address](const Setting& setting) {
                             return isCustomRtsp() ? setting.*address : QString();
                         },
                         [this, address = address](Setting& setting, const QVariant& text) {
                             if (isCustomRtsp())
                                 setting.*address = text.toString();
                         });
    }
}

void ChannelSetting::refreshData()
{
    ChannelRecordPage::refreshData();
    CJTChannelsState request;
    request.channel = channel;
    setTextKey(ui_.label_StatusInfo, deviceHandle ? "" : "K3564_Unknown");
    statePoller_.startNow(reading(this, JTDeviceIoCode::GetChannelsState, request), [this](const auto& answer) {
        showState(answer);
        return true;
    });
    bandwidthPoller_.startNow(reading<BandwidthInfo>(this, CgiItem::Bandwidth, -1), [this](const auto& answer) {
        showBandwidth(answer);
        return true;
    });
}

void ChannelSetting::fill()
{
    std::vector<Choice> protocols;
    for (const CJTChannelSetting::Protocol& protocol : common().protocols)
        protocols.push_back({protocol.name, protocol.number});
    setChoices(ui_.comboBox_Protocol, protocols);
    setChoices(ui_.comboBox_SyncTime, timeSyncChoices(common().timeSyncMode));
    setChoices(ui_.comboBox_Type, {{"K6499_UPNP", Setting::Upnp}, {"K6233_Manual", Setting::Manual}});
    ui_.comboBox_Type->setEnabled(offersUpnp(channel));
    ui_.checkBox_Enabel->setEnabled(common().enableEditable);
    ChannelRecordPage::fill();
    showType();
    showStreams();

    protocols.erase(std::remove_if(protocols.begin(), protocols.end(),
                                   [](const Choice& each) { return each.value == Setting::CustomRtsp; }),
                    protocols.end());
    protocols.push_back({"K0019_All", FoundCameras::AllProtocols});
    const bool wasFiltered = ui_.comboBox_Protocol_2->currentData() != FoundCameras::AllProtocols;
    setChoices(ui_.comboBox_Protocol_2, protocols);
    {
        const QSignalBlocker quiet(ui_.comboBox_Protocol_2);
        setWidgetValue(ui_.comboBox_Protocol_2, FoundCameras::AllProtocols);
    }
    // A camera that the user has selected stays so for the next channel.
    if (wasFiltered)
        listCameras();
}

// A camera that UPnP adds brings its own settings.
void ChannelSetting::showType()
{
    enableAll({ui_.MyIpAddr_Ip, ui_.lineEdit_Port, ui_.lineEdit_UserName, ui_.lineEdit_Password,
               ui_.comboBox_Protocol, ui_.comboBox_SyncTime},
              ui_.comboBox_Type->currentData().toInt() != Setting::Upnp);
}

bool ChannelSetting::isCustomRtsp() const
{
    return ui_.comboBox_Protocol->currentData() == Setting::CustomRtsp;
}

void ChannelSetting::showStreams()
{
    enableAll({ui_.lineEdit_MainStream, ui_.lineEdit_SubStream}, isCustomRtsp());
    fields.showOther(ui_.lineEdit_MainStream, draft());
    fields.showOther(ui_.lineEdit_SubStream, draft());
}

void ChannelSetting::showState(const Answer<CJTChannelsState>& answer)
{
    const CJTChannelState* state = answer.isOk() ? answer.record.find(channel) : nullptr;
    QString text = "K3564_Unknown";
    if (state && state->state == CJTChannelState::Connected)
        text = "{K6217_Connected}(" + streamSizes(*state) + ")";
    else if (state && state->state != CJTChannelState::NotConnected)
        text = connectionKey(state->state);
    setTextKey(ui_.label_StatusInfo, text);
}

void ChannelSetting::showBandwidth(const Answer<BandwidthInfo>& answer)
{
    showAll({ui_.label_bandwidth_in, ui_.label_bandwidth_out, ui_.label_bandwidth_Proportion_in,
             ui_.label_bandwidth_Proportion_out},
            answer.isOk());
    const BandwidthInfo& info = answer.record;
    setTextKey(ui_.label_bandwidth_in, info.showFree ? "K8659_FreeBandwidthIn" : "K6777_BandwidthInUsed");
    setTextKey(ui_.label_bandwidth_out, info.showFree ? "K8660_FreeBandwidthOut" : "K6778_BandwidthOutUsed");
    setTextKey(ui_.label_bandwidth_Proportion_in,
               info.showFree ? info.inFree + "bps" : info.inUsed + "bps / " + info.inTotal + "bps");
    setTextKey(ui_.label_bandwidth_Proportion_out,
               info.showFree ? info.outFree + "bps" : info.outUsed + "bps / " + info.outTotal + "bps");
}

bool ChannelSetting::check(Setting&)
{
    for (const auto& [edit, name] : {std::pair(ui_.lineEdit_Port, "K4512_LbPort"),
                                     std::pair(ui_.lineEditChannelID, "K6451_ChannelID")}) {
        if (edit->isEnabled() && edit->text().isEmpty())
            return !refuse(name);
    }
    return true;
}

int ChannelSetting::readAll(CJTChannelSetting& table) const
{
    table.channel = -1;
    return read(JTDeviceIoCode::GetChannelSetting, table);
}

int ChannelSetting::writeAll(CJTChannelSetting& table)
{
    const int result = write(JTDeviceIoCode::SetChannelSetting, table);
    // The channel shown may have changed, and saving it as it was would undo that.
    const Setting* shown = table.find(channel);
    if (result == DeviceResult::Ok && shown)
        setRecord(*shown);
    return result;
}

void ChannelSetting::deleteCamera()
{
    Setting setting = record();
    setting.ip.clear();
    if (!noteDone(isLoaded() ? writeRecord(channel, setting) : int(DeviceResult::NoRecord)))
        return;
    setRecord(setting);
    refreshData();
}

void ChannelSetting::clearAll()
{
    if (!confirm("K6498_ClearAll", "K6156_ConfirmDelete"))
        return;
    CJTChannelSetting table;
    int result = readAll(table);
    for (const int each : channels_) {
        if (Setting* setting = table.find(each))
            setting->ip.clear();
        else if (result == DeviceResult::Ok)
            result = DeviceResult::NoRecord;
    }
    if (noteDone(result ? result : writeAll(table)))
        refreshData();
}

void ChannelSetting::copy()
{
    copySaved(*this, channel, isNetwork, copyRecord(*this, [this](Setting& target, int number) {
        const Setting before = std::exchange(target, record());
        if (!offersUpnp(channel) || !offersUpnp(number))
            target.addType = before.addType;
        if (target.protocol != Setting::CustomRtsp) {
            target.rtspMain = before.rtspMain;
            target.rtspSub = before.rtspSub;
        }
    }));
}
