// The cameras that the device finds in its networks, and their way onto the channels.

#include "pages/channel/remotechannels.h"

#include "page/emptylist.h"
#include "page/readonlytable.h"
#include "page/widgetvalue.h"
#include "pages/channel/cameradialog.h"
#include "platform/kit/forminput.h"

constexpr int LeastListHeight = 200;

static QString interfaceName(int number)
{
    return number == CJTIPCInfo::Wireless ? "WLAN1" : QString("LAN%1").arg(number + 1);
}

void ChannelSetting::search()
{
    cameras_.replace({});
    sayWhenEmpty(ui_.tableView_DeviceList, EmptyList::NotSearched);
    listCameras();
    if (!deviceHandle)
        return;
    ui_.pushButton_Search->setEnabled(false);
    const auto answer = std::make_shared<Answer<CJTSearchIPCInfo>>();
    const auto* wait = DARED::BusyLoading::animate(
        ui_.groupBox_DeviceList, this,
        [answer, read = reading<CJTSearchIPCInfo>(this, JTDeviceIoCode::SearchIPC)] {
            *answer = read();
            return answer->result;
        });
    connect(wait, &DARED::BusyLoading::returned, this, [this, answer] {
        ui_.pushButton_Search->setEnabled(true);
        if (!answer->isOk()) {
            noteError("K6404_OperationFail");
            return;
        }
        cameras_.replace(answer->record.ipcList);
        sayWhenEmpty(ui_.tableView_DeviceList, EmptyList::NothingFound);
        listCameras();
    });
}

QString ChannelSetting::protocolName(int number) const
{
    const auto* protocol = findBy(common().protocols, &CJTChannelSetting::Protocol::number, number);
    return protocol ? protocol->name : QString();
}

void ChannelSetting::listCameras()
{
    // The device's protocols may not have been read yet.
    const QVariant protocol = ui_.comboBox_Protocol_2->currentData();
    cameras_.list(protocol.isValid() ? protocol.toInt() : FoundCameras::AllProtocols);
    std::vector<std::vector<TableCell>> rows;
    for (const CJTIPCInfo& camera : cameras_.listed())
        rows.push_back({camera.deviceName, TableCell::key(protocolName(camera.protocol)), camera.ip, camera.port,
                        interfaceName(camera.netInterface),
                        TableCell::key(camera.isFishEye() ? "K6730_FishEye" : "--"),
                        TableCell::key("K4528_BtnEditPort")});
    // Emptied first: who comes next must not take over the selection.
    ui_.tableView_DeviceList->setRowCount(0);
    showRows(ui_.tableView_DeviceList, rows);
    // The page scrolls, not the table.
    ui_.tableView_DeviceList->setMinimumHeight(std::max(LeastListHeight, ui_.tableView_DeviceList->sizeHint().height()));
}

std::vector<CJTIPCInfo> ChannelSetting::selectedCameras() const
{
    std::vector<CJTIPCInfo> cameras;
    for (int row = 0; row < ui_.tableView_DeviceList->rowCount(); ++row) {
        if (ui_.tableView_DeviceList->selectionModel()->isRowSelected(row, {}))
            cameras.push_back(cameras_.listed()[std::size_t(row)]);
    }
    return cameras;
}

std::vector<CJTIPCInfo> ChannelSetting::askForCameras()
{
    const std::vector<CJTIPCInfo> cameras = selectedCameras();
    if (cameras.empty())
        inform("K4705_Message", "K6602_PleaseSelectADevice");
    return cameras;
}

// Into the fields above, for the user to complete and save.
void ChannelSetting::addCamera()
{
    const std::vector<CJTIPCInfo> cameras = askForCameras();
    if (cameras.empty())
        return;
    const CJTIPCInfo& camera = cameras.front();
    const CameraLogin login = cameras_.login(camera);
    setWidgetValue(ui_.comboBox_Type, CJTSingleChnSetting::Manual);
    setWidgetValue(ui_.MyIpAddr_Ip, camera.ip);
    setWidgetValue(ui_.lineEdit_Port, camera.port);
    if (ui_.comboBox_Protocol->findData(camera.protocol) >= 0)
        setWidgetValue(ui_.comboBox_Protocol, camera.protocol);
    setWidgetValue(ui_.lineEdit_UserName, login.userName);
    setWidgetValue(ui_.lineEdit_Password, login.password);

    const bool needsPassword = login.password.isEmpty();
    const char* const next = needsPassword ? "K6457_PasswordIsNotEmpty" : "K0009_Save";
    noteSuccess(QString("{K0478_Channel} %1: {%2}").arg(ui_.comboBox_Channel->currentText(), next));
    scrollTo(ui_.comboBox_Channel);
    if (needsPassword)
        ui_.lineEdit_Password->setFocus(Qt::TabFocusReason);
    else
        ui_.pushButton_Save->setFocus(Qt::TabFocusReason);
}

void ChannelSetting::assignAddresses()
{
    CJTSearchIPCInfo request;
    request.ipcList = askForCameras();
    if (request.ipcList.empty() || !deviceHandle)
        return;
    std::reverse(request.ipcList.begin(), request.ipcList.end());
    const int result = write(JTDeviceIoCode::AutoAssignIPCAddress, request);
    // A device that says nothing may have done it.
    if (result == DeviceResult::Ok || result == DeviceResult::TimedOut)
        cameras_.readdress(request.ipcList);
    if (inform("K4705_Message", result ? "K6404_OperationFail" : "K6403_OperationSuccess"))
        search(); // the list has the addresses that the cameras have left
}

// Each camera goes to the next free channel, unless a channel has it already.
void ChannelSetting::quickAdd()
{
    const std::vector<CJTIPCInfo> cameras = askForCameras();
    if (cameras.empty())
        return;
    CJTChannelSetting table;
    if (const int result = readAll(table)) {
        noteOutcome(result);
        return;
    }
    int placed = 0;
    int left = 0;
    for (CJTIPCInfo camera : cameras) {
        if (hasCamera(table, channels_, camera.ip))
            continue;
        const CameraLogin login = cameras_.login(camera);
        if (camera.protocol == CJTSingleChnSetting::CustomRtsp
            || !findBy(table.protocols, &CJTChannelSetting::Protocol::number, camera.protocol))
            camera.protocol = 0;
        CJTSingleChnSetting* free = freeChannel(table, channels_);
        if (free)
            bindCamera(*free, camera, login);
        ++(free ? placed : left);
    }
    if (placed == 0 && left > 0) {
        noteError("K0645_SaveFailed");
    } else if (noteOutcome(writeAll(table))) {
        ui_.tableView_DeviceList->clearSelection();
        refreshData();
    }
}

void ChannelSetting::openCamera(int row)
{
    const CJTIPCInfo* found = elementAt(cameras_.listed(), row);
    if (!found)
        return;
    const CJTIPCInfo camera = *found;
    // The login holds for all that are selected together.
    std::vector<CJTIPCInfo> cameras = selectedCameras();
    cameras.push_back(camera);
    NetSettingDlg dialog(camera, cameras_.login(camera), this);
    if (camera.isFishEye()) {
        CJTChannelSetting table;
        // Channels in use would seem free.
        if (const int result = readAll(table)) {
            noteOutcome(result);
            return;
        }
        dialog.offerChannels(streamChannels(table, channels_, camera), channels_);
    }
    if (!run(dialog))
        return;
    for (const CJTIPCInfo& each : cameras)
        cameras_.setLogin(each, dialog.login());
    if (dialog.newChannels())
        assignStreams(camera, dialog.newChannels());
}

void ChannelSetting::assignStreams(const CJTIPCInfo& camera, ChannelMask chosen)
{
    CJTChannelSetting table;
    int result = readAll(table);
    bool hasWritten = false;
    for (int i = 0; i < int(channels_.size()) && result == DeviceResult::Ok; ++i) {
        CJTSingleChnSetting* setting = table.find(channels_[std::size_t(i)]);
        if (!testBit(chosen, i) || !setting)
            continue;
        const std::optional<int> stream = freeStream(table, camera);
        bindCamera(*setting, camera, cameras_.login(camera));
        setting->protocol = 0;
        setting->channelId = stream.value_or(setting->channelId);
        result = writeAll(table);
        hasWritten |= result == DeviceResult::Ok;
    }
    noteOutcome(result);
    if (hasWritten)
        refreshData();
}
