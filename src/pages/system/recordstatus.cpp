/*
 * Shows in a table, with one row for each channel, whether and how the device records it.
 * refreshData reads the status directly and then gives the same read to a poller. Both pass good
 * answers to showStatus, which builds all the rows anew, while a failed answer leaves the table as
 * it was.
 */
#include "pages/system/recordstatus.h"

#include "page/form.h"
#include "page/readonlytable.h"
#include "page/resolutions.h"

namespace {

TableCell stateText(int state)
{
    return TableCell::key(state == 1 ? "K4523_BtnStartServer" : state == 2 ? "K6556_OFF" : "K3564_Unknown");
}

TableCell streamText(int type)
{
    return TableCell::key(type == 1 ? "K6460_VideoStreaming" : type == 2 ? "K6461_CompositeFlows" : "--");
}

QString streamSize(const CJTResolutionInfo& resolution)
{
    // An invalid size becomes "--", so a channel with only its first size valid ends in "/--".
    return resolution.valid ? resolutionLabel(resolution.size.width, resolution.size.height, 0, false) : "--";
}

}

RecordStatus::RecordStatus(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    setUpReadOnlyTable(ui_.tableWidget, {"K0478_Channel", "K6208_Status", "K4702_StreamType", "K3735_FPS",
                                         "K6245_BitRate(Kb/S)", "K6261_Resolution", "K6372_Redundance"});
    ui_.tableWidget->verticalHeader()->setDefaultSectionSize(25);
    finishForm(this);
    connect(ui_.btnRefresh, &QPushButton::clicked, this, [this] { refreshData(); });
}

void RecordStatus::refreshData()
{
    CJTRecordStatusCfg status;
    if (read(JTDeviceIoCode::GetRecordStatusCfg, status) == DeviceResult::Ok)
        showStatus(status);
    // Polling starts even if the first read failed, so the table is filled by the next good
    // answer.
    poller_.start(reading<CJTRecordStatusCfg>(this, JTDeviceIoCode::GetRecordStatusCfg), [this](const auto& answer) {
        if (answer.isOk())
            showStatus(answer.record);
        return true;
    });
}

void RecordStatus::showStatus(const CJTRecordStatusCfg& status)
{
    std::vector<std::vector<TableCell>> rows;
    for (const CJTChannelRecordStatus& channel : status.channels) {
        // The channel's number is its position in the list: the first row is built while rows is
        // still empty, which gives 0 + 1 = 1.
        rows.push_back({
            int(rows.size()) + 1,
            stateText(channel.state),
            streamText(channel.streamType),
            channel.frameRate,
            channel.bitRateKbps,
            streamSize(channel.resolutions[0]) + '/' + streamSize(channel.resolutions[1]),
            TableCell::key(channel.redundant ? "K6432_Yes" : "K8318_No"),
        });
    }
    showRows(ui_.tableWidget, rows);
}
