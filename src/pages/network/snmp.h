#pragma once

#include "page/settingspage.h"
#include "platform/config/advancednetwork.h"
#include "ui_snmp.h"

class snmpCfg : public RecordPage<CJTSNMPCfg> {
    Q_OBJECT

public:
    explicit snmpCfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTSNMPCfg& edited) override;

private:
    void updateEnabled();
    bool passwordsAreLongEnough(const CJTSNMPCfg& edited);

    Ui::snmpCfg ui_;
};
