/*
 * Lists the device's data in a table and runs its cloud upgrade from the same page. refreshData
 * empties the table, reads the device and adds the rows, after which showUpgrade adds those of the
 * upgrade from updateRow_ on. While the upgrade has a next step, a poller advances a copy of it
 * and hands the result back to showUpgrade. An updateRow_ of -1 means that no upgrade is on view.
 */
#include "pages/system/systeminfo.h"

#include "page/form.h"
#include "page/readonlytable.h"
#include "pages/system/upgradenote.h"
#include "platform/config/network.h"

systemInfo::systemInfo(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    setUpReadOnlyTable(ui_.tableWidget_SystemInfo, {"K6002_Item", "K6003_Information"});
    finishForm(this);
    connect(ui_.pushButton_Reflush, &QPushButton::clicked, this, [this] { refreshData(); });
    connect(ui_.btn_Upgrade, &QPushButton::clicked, this, [this] { startUpgrade(); });
}

void systemInfo::addRow(const QString& key, const QString& value)
{
    // The row count is the index just behind the last row, so the new row is appended.
    showRow(ui_.tableWidget_SystemInfo, ui_.tableWidget_SystemInfo->rowCount(), {TableCell::key(key), value});
}

void systemInfo::refreshData()
{
    if (!deviceHandle)
        return;
    // All of this is reset before the reads. If one of them fails, the page stays empty and no old
    // upgrade goes on changing it.
    ui_.tableWidget_SystemInfo->setRowCount(0);
    updateRow_ = -1;
    poller_.stop();
    // Captures the handle by value and not the page, since upgrade_ is copied into the poller's
    // step and each copy must work without the page. Only the progress code is read; other codes
    // are written.
    upgrade_ = CloudUpgrade([device = deviceHandle](quint32 code, CJTCloudUpgradeInfo& info) {
        return code == JTDeviceIoCode::GetCloudUpgradeProgress ? readConfig(device, code, info)
                                                               : writeConfig(device, code, info);
    });
    upgrade_.watch();
    ui_.btn_Upgrade->hide();
    // An upgrade shown earlier may have disabled it.
    ui_.pushButton_Reflush->setEnabled(true);
    // The rows come from the device context; the read tells whether the device answers.
    CJTDeviceInfo answer;
    CJTNetCfg net;
    if (read(JTDeviceIoCode::GetDeviceInfo, answer) || read(JTDeviceIoCode::GetNetCfg, net))
        return;

    // Takes the first network port. Without one the row still appears, with an empty value.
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
        // Splits version and release at the marker. "V1 Build:77" has it at 3, so the version is
        // "V1 " and the release starts at 3 + 6 = 9 with "77". Without a marker build is -1:
        // left(-1) gives the whole text, and the release stays empty.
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
    if (device.offers(FunctionOption::CloudUpgrade)) {
        updateRow_ = ui_.tableWidget_SystemInfo->rowCount();
        showUpgrade();
    }
}

void systemInfo::startUpgrade()
{
    UpgradeNote note(this);
    note.showInfo(upgrade_.newVersion(), upgrade_.releaseTime());
    // The client may have shown the page anew meanwhile, without an answer from the device.
    if (!run(note) || updateRow_ < 0)
        return;
    upgrade_.start();
    showUpgrade();
}

// The last rows of the table, the buttons and the timer follow the upgrade.
void systemInfo::showUpgrade()
{
    QTableWidget* table = ui_.tableWidget_SystemInfo;
    showRow(table, updateRow_, {TableCell::key("K6009_UpdatedVersion"), TableCell::key(upgrade_.status)});
    // Cuts off the progress row of the round before. Otherwise each round would append another
    // one.
    table->setRowCount(updateRow_ + 1);
    if (upgrade_.progress)
        addRow("K6020_Progress", *upgrade_.progress);
    ui_.btn_Upgrade->setVisible(upgrade_.canStart);
    ui_.pushButton_Reflush->setEnabled(upgrade_.canRefresh);
    if (upgrade_.nextStep() == CloudUpgrade::Step::None)
        return poller_.stop();
    // The step changes its own copy and returns it, so upgrade_ changes only in the callback
    // below, together with the rows that show it.
    const auto takeStep = [upgrade = upgrade_]() mutable {
        upgrade.advance();
        return upgrade;
    };
    // showUpgrade starts the poller again with the state just received, and so on until nextStep()
    // is None.
    poller_.start(takeStep, [this](const CloudUpgrade& upgrade) {
        upgrade_ = upgrade;
        showUpgrade();
        return true;
    });
}
