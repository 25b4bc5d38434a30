#pragma once

#include "platform/config/system.h"
#include "platform/device/device.h"
#include "platform/kit/dialogs.h"
#include "ui_firmwareupgrade.h"

// Upgrades the device while it is open, and shows how far that is. Accepted when the device has its new firmware.
class upgradeDlg : public CustomFrame {
    Q_OBJECT

public:
    // The order names the file.
    upgradeDlg(const CJTSystemMaintain& order, const DeviceHandle& device, QWidget* parent);
    ~upgradeDlg() override;

    // What the device reports, see CJTSystemMaintain::progress.
    void receiveValueChanged(int sent, int total);

private:
    void start();
    void finish(bool succeeded);
    void end();

    Ui::upgradeDlg ui_;
    CJTSystemMaintain order_;
    const DeviceHandle device_;
    bool finished_ = false;
};
