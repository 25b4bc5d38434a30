#pragma once

#include "page/settingspage.h"
#include "platform/config/network.h"

// A page that may change the address by which the client came.
class AddressPage : public RecordPage<CJTNetCfg> {
protected:
    using RecordPage::RecordPage;

    bool connectedByIpv6() const { return CJTUrl(boundedText(loginRecord.url)).host().contains(':'); }

    // False when the user does not want to lose the connection to the LAN's new settings.
    bool confirmReconnect(const QString& title, bool newAddress, bool newDhcp)
    {
        if ((newAddress && !confirm(title, "K6346_ChangeIPTip")) || (newDhcp && !confirm(title, "K6347_EnableDHCPTip")))
            return false;
        reconnects_ |= newAddress || newDhcp;
        return true;
    }

    // What DHCP assigns is not the user's, whatever was typed before it was switched on.
    static void keepAssigned(LanEntry& lan, const LanEntry& before)
    {
        lan.ip = before.ip;
        lan.mask = before.mask;
        lan.gateway = before.gateway;
        lan.ipv6PrefixLength = before.ipv6PrefixLength;
    }

    bool prepare() override
    {
        reconnects_ = false;
        return RecordPage::prepare();
    }

    void saved() override
    {
        if (reconnects_)
            Q_EMIT noteReboot();
        else
            refreshData();
    }

private:
    bool reconnects_ = false;
};
