/*
 * Shows one table row per channel with what it receives, how it is connected and what its
 * detections report. refreshData() reads the states of all channels in one request and rebuilds
 * the rows from them, with detectionKey() and connectionKey() choosing the texts.
 */
#include "pages/channel/channelstatus.h"

#include "page/form.h"
#include "page/readonlytable.h"
#include "pages/channel/connection.h"

static QString detectionKey(const CJTChannelState::Detection& detection)
{
    // Tested before enable, so that a detection the device lacks doesn't read as one that is
    // switched off.
    if (!detection.offered)
        return "--  --";
    if (!detection.enable)
        return "K6284_Disable";
    return detection.raised ? "K6526_Occur" : "K4523_BtnStartServer";
}

channelStatus::channelStatus(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    setUpReadOnlyTable(ui_.tableWidgetStatus,
                       {"K0478_Channel", "K6791_ChannelName", "K6789_MainSub", "K6054_ChannelStatus",
                        "K6062_MotionDetection", "K3560_VideoShelter", "K3561_VideoLost"});
    finishForm(this);
    connect(ui_.btnRefresh, &QPushButton::clicked, this, [this] { refreshData(); });
}

void channelStatus::refreshData()
{
    CJTChannelsState states;
    states.channel = -1;
    // After a failed read the table keeps its former rows.
    if (read(JTDeviceIoCode::GetChannelsState, states) != DeviceResult::Ok)
        return;
    std::vector<std::vector<TableCell>> rows;
    // Channels count from 0 in the record and from 1 in the table.
    for (const auto& [number, state] : states.records)
        rows.push_back({number + 1, state.channelName.isEmpty() ? "--" : state.channelName, streamSizes(state),
                        TableCell::key(connectionKey(state.state)), TableCell::key(detectionKey(state.motion)),
                        TableCell::key(detectionKey(state.occlusion)), TableCell::key(detectionKey(state.videoLoss))});
    showRows(ui_.tableWidgetStatus, rows);
}
