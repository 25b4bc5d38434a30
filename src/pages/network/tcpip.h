#pragma once

#include "pages/network/addresspage.h"
#include "ui_tcpip.h"

// The addresses of each LAN, and the device's ports.
class TcpIp : public AddressPage {
    Q_OBJECT

public:
    explicit TcpIp(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool check(CJTNetCfg& edited) override;
    void saved() override;

private:
    struct Port {
        QLineEdit* edit;
        int CJTNetCfg::*number;
    };

    void showLan(int index);
    void shareCommon(CJTNetCfg& net, CJTNetCfg before) const;
    void keepInnerIp();
    void showLanWith(const std::function<bool(const LanEntry&)>& field);
    void updateEnabled();
    void testForConflict();
    void showConflict(int result);

    std::vector<Port> ports() const;
    bool portsAreValid();
    bool sharedAddressesAreValid(const CJTNetCfg& edited);
    bool addressesAreValid(const CJTNetCfg& edited);
    bool confirmPorts(const CJTNetCfg& edited);
    bool confirmAddresses(const CJTNetCfg& edited);
    bool confirmPoeMode(const CJTNetCfg& edited);

    Ui::TcpIp ui_;
    PartBindings<CJTNetCfg, LanEntry> lanFields_{fields};
    std::optional<QString> unfinishedInnerIp_;
    bool restarts_ = false; // the save that is under way needs it
};
