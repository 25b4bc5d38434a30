#include "pages/admin/maintenance.h"

#include "page/notes.h"
#include "pages/admin/firmwareupgrade.h"
#include "pages/admin/savename.h"
#include "platform/kit/dialogs.h"

#include <QDir>
#include <QTimer>

namespace {

constexpr int GroupColumns = 3;
const char* const settingsFiles = "coi Files (*.coi)";

}

SystemMaintain::SystemMaintain(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetSystemMaintain, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, ui_.pushButton_Refresh);
    ui_.groupBox_cfg_AutoMaintain->setVisible(!deviceContext().offers(FunctionOption::NoAutoMaintenance));
    setChoices(ui_.comboBox_Week, {{"K6333_Never", 0}, {"K6334_Everyday", 1}, {"K3748_Sunday", 2},
                                   {"K3749_Monday", 3}, {"K3750_Tuesday", 4}, {"K3751_Wednesday", 5},
                                   {"K3752_Thursday", 6}, {"K3753_Friday", 7}, {"K3754_Saturday", 8}});
    ui_.comboBox_Week->setCurrentIndex(1);
    fields.bind(ui_.comboBox_Week, &CJTSystemMaintain::rebootDay);
    fields.bindValue(ui_.timeEdit, [](const CJTSystemMaintain& settings) {
        return QTime(settings.rebootHour, settings.rebootMinute);
    }, [](CJTSystemMaintain& settings, const QVariant& time) {
        settings.rebootHour = time.toTime().hour();
        settings.rebootMinute = time.toTime().minute();
    });
    connect(ui_.comboBox_Week, qOverload<int>(&QComboBox::currentIndexChanged), this,
            [this](int day) { showAll({ui_.label_Time, ui_.timeEdit}, day != 0); });
    connect(ui_.timeEdit, &QTimeEdit::editingFinished, this, [this] {
        if (!record().minuteOffered && ui_.timeEdit->time() != QTime(record().rebootHour, record().rebootMinute))
            ui_.timeEdit->setTime({ui_.timeEdit->time().hour(), 0});
    });

    groups_ = {
        {ui_.checkBox_General, RestoreGroup::General, true},
        {ui_.checkBox_Encode, RestoreGroup::Encode, true},
        {ui_.checkBox_Record, RestoreGroup::Record, false},
        {ui_.checkBox_Network, RestoreGroup::Network, true},
        {ui_.checkBox_Alarm, RestoreGroup::Alarm, false},
        {ui_.checkBox_Detect, RestoreGroup::Detect, false},
        {ui_.checkBox_PTZ, RestoreGroup::Ptz, false},
        {ui_.checkBox_OutputMode, RestoreGroup::OutputMode, true},
        {ui_.checkBox_channelName, RestoreGroup::ChannelName, false},
        {ui_.checkBox_Exception, RestoreGroup::Exception, false},
        {ui_.checkBox_SnapShot, RestoreGroup::SnapShot, false},
        {ui_.checkBox_DigitChannel, RestoreGroup::DigitChannel, false},
        {ui_.checkBox_Image, RestoreGroup::Image, false},
        {ui_.checkBox_Smart, RestoreGroup::Smart, false},
        {ui_.checkBox_DeviceActivate, RestoreGroup::DeviceActivate, false},
        {ui_.checkBox_Storage, RestoreGroup::Storage, false},
        {ui_.checkBox_ChannelMode, RestoreGroup::ChannelMode, true},
        {ui_.checkBox_Ip, RestoreGroup::Ip, false},
        {ui_.checkBox_cloudpassword, RestoreGroup::CloudPassword, false},
    };
    for (const GroupBox& each : groups_)
        connect(each.box, &QCheckBox::toggled, this, &SystemMaintain::updateChosen);
    connect(ui_.checkBox_ALL, &QCheckBox::clicked, this, [this](bool on) {
        for (const GroupBox& each : groups_) {
            if (!each.box->isHidden())
                each.box->setChecked(on);
        }
        ui_.pushButton_Execute->setEnabled(on); // also where the device names no groups
    });

    ui_.pushButton_Execute->setEnabled(false);

    connect(ui_.pushButton_Reboot, &QPushButton::clicked, this, &SystemMaintain::reboot);
    connect(ui_.pushButton_Execute, &QPushButton::clicked, this, &SystemMaintain::restoreChosen);
    connect(ui_.pushButton_Restore, &QPushButton::clicked, this, &SystemMaintain::restoreFactory);
    connect(ui_.pushButton_Export, &QPushButton::clicked, this, &SystemMaintain::exportSettings);
    connect(ui_.pushButton_Import, &QPushButton::clicked, this, &SystemMaintain::importSettings);
    connect(ui_.pushButton_Select, &QPushButton::clicked, this, &SystemMaintain::chooseFirmware);
    connect(ui_.pushButton_Upgrade, &QPushButton::clicked, this, &SystemMaintain::upgrade);
    ui_.pushButton_Upgrade->setEnabled(false);
    connect(ui_.lineEdit_UpgradeFile, &QLineEdit::textChanged, this,
            [this](const QString& file) { ui_.pushButton_Upgrade->setEnabled(!file.isEmpty()); });
}

void SystemMaintain::fill()
{
    RecordPage::fill();
    placeGroups();
}

// Those that the device can restore, in reading order.
void SystemMaintain::placeGroups()
{
    int count = 0;
    for (const GroupBox& each : groups_) {
        ui_.grid_Groups->removeWidget(each.box);
        each.box->setVisible(record().groupCapability & quint32(each.group));
        if (each.box->isHidden())
            continue;
        ui_.grid_Groups->addWidget(each.box, count / GroupColumns, count % GroupColumns);
        ++count;
    }
}

void SystemMaintain::updateChosen()
{
    ui_.pushButton_Execute->setEnabled(
        std::any_of(groups_.begin(), groups_.end(), [](const GroupBox& each) { return each.box->isChecked(); }));
    ui_.checkBox_ALL->setChecked(std::all_of(groups_.begin(), groups_.end(), [](const GroupBox& each) {
        return each.box->isChecked() || each.box->isHidden();
    }));
}

void SystemMaintain::reboot()
{
    if (!confirm("K4604_LbWarning", "K8626_TipRebootDevice"))
        return;
    // The device may go before it answers.
    JTDeviceIoControl(deviceHandle, JTDeviceIoCode::RebootDevice, nullptr, nullptr);
    Q_EMIT noteReboot();
}

// The restart schedule may be among them. A device that says nothing may have done it, and one with other network
// settings may have gone to another address.
int SystemMaintain::restore(quint32 mask)
{
    constexpr quint32 all = quint32(RestoreGroup::All) | quint32(RestoreGroup::Factory);
    constexpr quint32 withNetwork = all | quint32(RestoreGroup::Network) | quint32(RestoreGroup::Ip);
    constexpr quint32 withSchedule = all | quint32(RestoreGroup::General);
    CJTSystemMaintain order = record();
    order.restoreMask = mask;
    const int result = write(JTDeviceIoCode::RestoreDefaults, order);
    if (result != DeviceResult::Ok && result != DeviceResult::TimedOut)
        return result;
    if (mask & withNetwork)
        forgetReading();
    else if (mask & withSchedule)
        readAnew();
    return result;
}

void SystemMaintain::restoreChosen()
{
    quint32 mask = ui_.checkBox_ALL->isChecked() ? quint32(RestoreGroup::All) : 0;
    bool asks = mask != 0;
    for (const GroupBox& each : groups_) {
        if (each.box->isChecked()) {
            mask |= quint32(each.group);
            asks |= each.asks;
        }
    }
    if (asks && !confirm("", "K6798_RestoreDefaultConfigTip"))
        return;

    const auto restores = [mask](RestoreGroup group) { return (mask & quint32(group)) != 0; };
    if (restore(mask) != DeviceResult::Ok) {
        // Other encoding can make the device restart before it answers.
        if (restores(RestoreGroup::Encode))
            Q_EMIT noteReboot();
        else
            showNote(ui_.label_Note2, "K6404_OperationFail", true);
        return;
    }
    showNote(ui_.label_Note2, "K6403_OperationSuccess", false);
    CJTSystemMaintain answer;
    if (asks
        && (restores(RestoreGroup::Network) || restores(RestoreGroup::ChannelMode)
            || !isLoaded() || read(JTDeviceIoCode::GetSystemMaintain, answer) != DeviceResult::Ok))
        Q_EMIT noteReboot();
}

void SystemMaintain::restoreFactory()
{
    if (!confirm("", "K6814_RestoreFactoryTip"))
        return;
    // Once before, since the device may take the connection along, and once when it is done.
    Q_EMIT noteReboot();
    if (restore(quint32(RestoreGroup::Factory)) == DeviceResult::Ok)
        Q_EMIT noteReboot();
    else
        showNote(ui_.label_Note2, "K6404_OperationFail", true);
}

void SystemMaintain::exportSettings()
{
    const Busy busy(this);
    const QString file = chooseSaveFile(this, "Export File", proposedFileName("Build", "coi"), settingsFiles);
    if (file.isEmpty() || hasEnded())
        return;
    CJTSystemMaintain order = record();
    order.exportFile = QDir::toNativeSeparators(file);
    const bool succeeded = write(JTDeviceIoCode::ExportConfig, order) == DeviceResult::Ok;
    inform("K4705_Message", succeeded ? "K6403_OperationSuccess" : "K6404_OperationFail");
}

void SystemMaintain::importSettings()
{
    const Busy busy(this);
    const QString file = chooseOpenFile(this, "Import File", ".", settingsFiles);
    if (file.isEmpty() || hasEnded() || !confirm("", "K6793_ImportRebootTip"))
        return;
    CJTSystemMaintain order = record();
    order.importFile = QDir::toNativeSeparators(file);
    const int result = write(JTDeviceIoCode::ImportConfig, order);
    const bool succeeded = result == DeviceResult::Ok;
    if (succeeded || result == DeviceResult::TimedOut)
        forgetReading(); // the device restarts with them
    if (succeeded)
        Q_EMIT noteReboot();
    showImported(succeeded);
}

// The client may close the page meanwhile, so the box stands for itself, and goes by itself.
void SystemMaintain::showImported(bool succeeded)
{
    QMessageBox box(QMessageBox::Information, translated("K4705_Message"),
                    translated(succeeded ? "K6403_OperationSuccess" : "K6404_OperationFail"), QMessageBox::Yes, nullptr,
                    Qt::Dialog | Qt::MSWindowsFixedSizeDialogHint);
    box.button(QMessageBox::Yes)->setText(translated("K0420_Confirm"));
    QTimer::singleShot(10000, &box, &QDialog::accept);
    run(box);
}

void SystemMaintain::chooseFirmware()
{
    const Busy busy(this);
    const QString file = chooseOpenFile(this, "Open", ".", "upf Files (*.upf)");
    if (!file.isEmpty())
        ui_.lineEdit_UpgradeFile->setText(QDir::toNativeSeparators(file));
}

void SystemMaintain::upgrade()
{
    CJTSystemMaintain order = record();
    order.upgradeFile = ui_.lineEdit_UpgradeFile->text();
    if (!confirm("", "K6792_BeSureUpdate"))
        return;
    upgradeDlg dialog(order, deviceHandle, this);
    if (run(dialog))
        Q_EMIT noteReboot();
    else if (!hasEnded())
        noteError("K4723_UpFail");
}
