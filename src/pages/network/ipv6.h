/*
 * Adds the IPv6 fields to AddressPage; lanFields_ is bound to one adapter's entry, not to the
 * record.
 */
#pragma once

#include "pages/network/addresspage.h"
#include "ui_ipv6.h"

// The device's IPv6 address and name servers.
class IPv6cfg : public AddressPage {
    Q_OBJECT

public:
    explicit IPv6cfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTNetCfg& edited) override;

private:
    void setAutomatic(bool on);

    Ui::IPv6cfg ui_;
    Bindings<LanEntry> lanFields_;
};
