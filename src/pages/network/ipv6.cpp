/*
 * Shows and checks the IPv6 settings of the last adapter in the record, along with the name
 * servers. fill() and check() both work on lans.back(), so they must agree on that entry. check()
 * needs the list to have one; fill() disables saving when it's empty or IPv6 isn't available.
 */
#include "pages/network/ipv6.h"

#include "platform/base/address.h"

IPv6cfg::IPv6cfg(QWidget* parent)
    : AddressPage(JTDeviceIoCode::GetIPv6Cfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    // An IPv6 address has 128 bits, so a prefix can't be longer.
    ui_.lied_SubnetLength->setRange(0, 128);

    fields.bind(ui_.lied_DNS, &CJTNetCfg::ipv6Dns);
    fields.bind(ui_.lied_StandbyDNS, &CJTNetCfg::ipv6SecondaryDns);
    fields.showWhen(&CJTNetCfg::dnsOffered, {ui_.lab_DNS, ui_.lied_DNS});
    fields.showWhen(&CJTNetCfg::secondaryDnsOffered, {ui_.lab_StandbyDNS, ui_.lied_StandbyDNS});

    lanFields_.bind(ui_.ch_DHCP, &LanEntry::dhcpEnable);
    lanFields_.bind(ui_.lied_IPv6Address, &LanEntry::ip);
    lanFields_.bind(ui_.lied_SubnetLength, &LanEntry::ipv6PrefixLength);
    lanFields_.bind(ui_.lied_strWangguan, &LanEntry::gateway);
    lanFields_.showWhen(&LanEntry::dhcpOffered, {ui_.ch_DHCP});

    connect(ui_.ch_DHCP, &QCheckBox::toggled, this, &IPv6cfg::setAutomatic);
}

void IPv6cfg::fill()
{
    const bool available = record().ipv6Available && !record().lans.empty();
    ui_.grBox_ipv6->setEnabled(available);
    ui_.btn_save->setEnabled(available);
    if (!available)
        return;
    AddressPage::fill();
    const LanEntry& lan = record().lans.back();
    lanFields_.show(lan);
    // Called directly too, since toggled doesn't come when the box already had the right state.
    setAutomatic(lan.dhcpOffered && lan.dhcpEnable);
}

void IPv6cfg::setAutomatic(bool on)
{
    enableAll({ui_.lied_IPv6Address, ui_.lied_SubnetLength, ui_.lied_strWangguan}, !on);
}

bool IPv6cfg::check(CJTNetCfg& edited)
{
    const LanEntry& before = record().lans.back();
    LanEntry& lan = edited.lans.back();
    lanFields_.store(lan);

    const auto isAutomatic = [](const LanEntry& entry) { return entry.dhcpOffered && entry.dhcpEnable; };
    if (isAutomatic(lan))
        keepAssigned(lan, before);
    // What was in force before may stay.
    const auto isKept = [&](QString LanEntry::*address) {
        // With DHCP on, anything passes. Otherwise only an unchanged value that was set by hand
        // does: an address left over from DHCP is checked like a new one.
        return isAutomatic(lan) || (lan.*address == before.*address && !isAutomatic(before));
    };
    // An unchanged server passes even if it isn't valid, and an empty one means none.
    const auto isServer = [&](QString CJTNetCfg::*server) {
        return edited.*server == record().*server || (edited.*server).isEmpty() || isValidIpv6(edited.*server);
    };
    const struct {
        bool isValid;
        const char* complaint;
    } rules[] = {
        {isKept(&LanEntry::ip) || isValidIpv6(lan.ip), "K6424_IPAddressIllegal"},
        {isKept(&LanEntry::gateway) || lan.gateway.isEmpty() || isValidIpv6(lan.gateway),
         "K6425_GatewayAddressIllegal"},
        {isServer(&CJTNetCfg::ipv6Dns), "K6426_DNSAddressIllegal"},
        {isServer(&CJTNetCfg::ipv6SecondaryDns), "K6427_StandbyDNSAddressIllegal"},
    };
    // The first broken rule is the only one reported: with a bad address and a bad gateway the
    // user hears of the address.
    for (const auto& rule : rules) {
        if (!rule.isValid) {
            inform("K0804_Error", rule.complaint);
            return false;
        }
    }
    // Only a connection over IPv6 can be cut by this change, so only then is the user asked.
    return !connectedByIpv6()
        || confirmReconnect("K4705_Message", lan.ip != before.ip, lan.dhcpEnable && !before.dhcpEnable);
}
