#pragma once

#include "page/settingspage.h"
#include "platform/config/network.h"
#include "ui_upnptm.h"

// The name under which the device announces itself by UPnP-TM.
class UpnpTm : public RecordPage<CJTUpnpTmCfg> {
    Q_OBJECT

public:
    explicit UpnpTm(QWidget* parent = nullptr);

private:
    Ui::UpnpTm ui_;
};
