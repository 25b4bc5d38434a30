#pragma once

#include "page/settingspage.h"
#include "platform/config/network.h"
#include "ui_multicast.h"

// The group address to which the device streams.
class MulticatCfg : public RecordPage<CJTMulticastCfg> {
    Q_OBJECT

public:
    explicit MulticatCfg(QWidget* parent = nullptr);

protected:
    bool check(CJTMulticastCfg& edited) override;
    void sendFailed(int result) override;

private:
    Ui::MulticatCfg ui_;
};
