#pragma once

#include "page/settingspage.h"
#include "platform/config/network.h"
#include "ui_bonjour.h"

// The name under which the device announces itself by Bonjour.
class BonjourCfg : public RecordPage<CJTBonjourCfg> {
    Q_OBJECT

public:
    explicit BonjourCfg(QWidget* parent = nullptr);

protected:
    bool check(CJTBonjourCfg& edited) override;

private:
    Ui::BonjourCfg ui_;
};
