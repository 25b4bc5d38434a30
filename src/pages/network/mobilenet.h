#pragma once

#include "page/settingspage.h"
#include "platform/config/advancednetwork.h"
#include "ui_mobilenet.h"

// Dial-up over 3G or 4G. The device keeps settings for each type of network, and those in use apart from them.
class MobileNetCfg : public RecordPage<CJTMobileNetCfg> {
    Q_OBJECT

public:
    explicit MobileNetCfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTMobileNetCfg& edited) override;

private:
    void showNetwork();

    Ui::MobileNetCfg ui_;
    PartBindings<CJTMobileNetCfg, CJTMobileNet> networkFields_{fields};
};
