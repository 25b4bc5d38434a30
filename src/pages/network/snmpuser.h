#pragma once

#include "page/bindings.h"
#include "platform/config/advancednetwork.h"
#include "ui_snmpuser.h"

// How one user of SNMP v3 logs in. The second box of a page has object names of its own.
class SnmpUserBox : public QWidget {
    Q_OBJECT

public:
    explicit SnmpUserBox(QWidget* parent = nullptr);

    void bind(Bindings<CJTSNMPCfg>& fields, SnmpUser CJTSNMPCfg::*user);
    void useNamesOfWriteUser();
    // Offers what the security level chosen needs, while version 3 is on.
    void setUsed(bool on);

private:
    void updateEnabled();

    Ui::SnmpUserBox ui_;
    bool used_ = true;
};
