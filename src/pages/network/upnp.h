#pragma once

#include "page/settingspage.h"
#include "platform/config/network.h"
#include "ui_upnp.h"

// Switches the device's port mapping on, and shows the ports that it maps.
class UpnpCfg : public RecordPage<CJTUpnpCfg> {
    Q_OBJECT

public:
    explicit UpnpCfg(QWidget* parent = nullptr);

private:
    Ui::UpnpCfg ui_;
};
