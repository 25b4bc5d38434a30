#include "pages/system/systeminfo.h"

#include "page/texts.h"
#include "platform/config/network.h"

#include <QHeaderView>

systemInfo::systemInfo(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    QTableWidget* table = ui_.tableWidget_SystemInfo;
    table->setColumnCount(2);
    for (const auto& [column, key] : {std::pair(0, "K6002_Item"), std::pair(1, "K6003_Information")}) {
        auto* header = new QTableWidgetItem;
        setTextKey(header, key);
        table->setHorizontalHeaderItem(column, header);
    }
    table->setColumnWidth(0, 200);
    table->horizontalHeader()->setStretchLastSection(true);
    table->horizontalHeader()->setSectionsClickable(false);
    table->verticalHeader()->hide();
    table->verticalHeader()->setDefaultSectionSize(31);
    table->setShowGrid(false);
    table->setEditTriggers(QAbstractItemView::NoEditTriggers);
    translateForm(this);
    connect(ui_.pushButton_Reflush, &QPushButton::clicked, this, [this] { refreshData(); });
}

QTableWidgetItem* systemInfo::addRow(const QString& key, const QString& value)
{
    QTableWidget* table = ui_.tableWidget_SystemInfo;
    const int row = table->rowCount();
    table->insertRow(row);
    auto* label = new QTableWidgetItem;
    setTextKey(label, key);
    table->setItem(row, 0, label);
    auto* item = new QTableWidgetItem(value);
    table->setItem(row, 1, item);
    return item;
}

void systemInfo::refreshData()
{
    if (!deviceHandle)
        return;
    ui_.tableWidget_SystemInfo->setRowCount(0);
    // The rows come from the device context; the read tells whether the device answers.
    CJTDeviceInfo answer;
    CJTNetCfg net;
    if (read(JTDeviceIoCode::GetDeviceInfo, answer) || read(JTDeviceIoCode::GetNetCfg, net))
        return;

    addRow("K6000_MACAddress", net.lans.empty() ? QString() : net.lans.front().mac);
    const DeviceContext& device = deviceContext();
    if (device.deviceInfoValid) {
        const CJTDeviceInfo& info = device.deviceInfo;
        if (info.bIsUvr()) {
            addRow("K6005_AnalogChannels", QString::number(info.analogChannelCount));
            addRow("K6006_DigitalChannel", QString::number(info.digitalChannelCount));
        } else {
            addRow("K6001_Channels", QString::number(info.channelCount()));
        }
        addRow("K0509_DevAudio", QString("%1/%2").arg(info.audioInCount).arg(info.audioOutCount));
        addRow("K0510_DevAlarm", QString("%1/%2").arg(info.alarmInCount).arg(info.alarmOutCount));

        const QString marker = "Build:";
        const int build = info.systemVersion.indexOf(marker);
        addRow("K6007_SystemVersion", info.systemVersion.left(build));
        if (device.offers(SmartOption::FaceVersions)) {
            if (info.faceRecognitionVersion != "0")
                addRow("K6022_FaceRecognitionVersion", info.faceRecognitionVersion);
            if (info.faceCaptureVersion != "0")
                addRow("K6023_FaceCaptureVersion", info.faceCaptureVersion);
        }
        addRow("K6008_ReleaseDate", build < 0 ? QString() : info.systemVersion.mid(build + marker.size()));
        if (info.hasModelInfo && !info.model.isEmpty())
            addRow("K0425_DevMode", info.model);
        if (info.hasModelInfo && !info.serial.isEmpty())
            addRow("S/N", info.serial);
    }
}
