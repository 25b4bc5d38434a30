/*
 * Fills a simulated device with its network settings and answers the requests that need more than
 * a stored record. putNetwork is the way in: it stores its own records first and then has the
 * helpers add name services, cloud accounts and the address filter. The checks for address and
 * port conflicts read the device's records when a call arrives, so they judge by what is stored
 * then, not by the values set up here. The camera flag decides how many LANs a device gets and
 * whether its filter knows IPv6.
 */
#include "simulator/contents.h"

#include "platform/base/address.h"
#include "platform/config/network.h"

static LanEntry lan(int number, bool poe)
{
    LanEntry entry;
    // The number becomes the last byte in two hex digits, so LAN 1 ends in :01 and LAN 10 would
    // end in :0a.
    entry.mac = QString("00:16:3e:5a:10:%1").arg(number, 2, 16, QChar('0'));
    entry.ip = QString("192.168.%1.108").arg(number);
    entry.mask = "255.255.255.0";
    entry.gateway = QString("192.168.%1.1").arg(number);
    entry.dhcpOffered = true;
    // Bit 4 is the one gap; the chosen ethType 6 has its bit set.
    entry.ethTypeMask = 0b1101111;
    entry.ethType = 6;
    entry.autoDns = 1;
    if (poe) {
        entry.innerIpOffered = true;
        entry.innerIp = 0x0a000001;
        entry.poeModeMask = 0b111;
    }
    return entry;
}

static void putDdns(SimulatedDevice& device)
{
    CJTDDNSCfg ddns;
    ddns.entries = {{0, "", false, "", "", ""},
                    {3, "", true, "warehouse.dyndns.example", "warehouse", "k7-Tulip"},
                    {5, "", false, "", "", ""}};
    device.put(JTDeviceIoCode::GetDDNSCfg, ddns);

    // A test takes a few polls, and finds only names that could exist.
    const auto test = std::make_shared<CJTDDNSTESTInfo>();
    // Both handlers share one test. A start overwrites it, so the count begins again at -2 even if
    // the last test was still being polled.
    device.handle(JTDeviceIoCode::StartDDNSTest, [test](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        *test = call.sent<CJTDDNSTESTInfo>();
        test->state = -2;
        return DeviceResult::Ok;
    });
    device.handle(JTDeviceIoCode::PollDDNSTest, [test](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        auto& answer = dynamic_cast<CJTDDNSTESTInfo&>(*out);
        answer = *test;
        // The count goes up on each poll: -2 becomes -1 and then 0, both answered with 1. The
        // third poll reaches 1 and gives the verdict, 2 for a name with a dot and 3 for one
        // without. Later polls repeat it, as the count stays above 0.
        answer.state = ++test->state <= 0 ? 1 : test->domainName.contains('.') ? 2 : 3;
        return DeviceResult::Ok;
    });
}

static void putCloud(SimulatedDevice& device)
{
    CJTCloudCfg cloud;
    cloud.enable = true;
    cloud.status = 2;
    cloud.webAddress.main = "https://cloud.example.com";
    cloud.cloudId.main = "7K2M9QX4RT81 VF3H8A";
    cloud.iphoneAddress.main = "https://cloud.example.com/app/iphone";
    cloud.androidAddress.main = "https://cloud.example.com/app/android";
    cloud.unbindOffered = true;
    device.put(JTDeviceIoCode::GetCloudCfg, cloud);

    CloudAccountList list;
    list.accounts = {{1, "anna.berg@example.com", "Owner", "2026-03-02 09:14:55", -1, false},
                     {2, "night.shift@example.com", "Shared", "2026-06-18 21:40:07", 3, false},
                     {3, "service@example.com", "Shared", "2026-08-30 11:02:31", -1, false}};
    device.put(CgiItem::CloudAccount, -1, list);
    device.handle(CgiItem::UnbindCloudAccount, [&device](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        // The caller sends the whole list with the accounts to drop marked as selected. What is
        // left of that list replaces the stored one, so an account missing from the request is
        // gone as well.
        CloudAccountList left = call.sent<CloudAccountList>();
        left.accounts.erase(std::remove_if(left.accounts.begin(), left.accounts.end(),
                                           [](const CloudAccountRecord& each) { return each.selected; }),
                            left.accounts.end());
        device.put(CgiItem::CloudAccount, -1, left);
        return DeviceResult::Ok;
    });
}

static void putAccessControl(SimulatedDevice& device, bool ipv6)
{
    using Entry = CJTIpAccessInfo;
    CJTAccessControlCfg access;
    access.ipv6Offered = ipv6;
    access.entries = {{stringToIp("203.0.113.7"), {}, Entry::IPv4, Entry::Blocked},
                      {stringToIp("192.168.1.20"), {}, Entry::IPv4, Entry::Allowed},
                      {stringToIp("198.51.100.44"), {}, Entry::IPv4, Entry::Blocked}};
    if (ipv6)
        access.entries.push_back({0, ipv6FromString("2001:db8::5"), Entry::IPv6, Entry::Blocked});
    device.put(JTDeviceIoCode::GetAccessControlCfg, access);
}

void putNetwork(SimulatedDevice& device, bool camera)
{
    CJTNetCfg net;
    // A camera has one LAN without PoE. On a recorder the first LAN has it and the second, added
    // below, does not.
    net.lans = {lan(1, !camera)};
    if (!camera)
        net.lans.push_back(lan(2, false));
    net.dnsOffered = net.secondaryDnsOffered = true;
    net.dns = "192.168.1.1";
    net.secondaryDns = "192.168.1.2";
    net.httpPortOffered = net.tcpPortOffered = true;
    net.httpPort = 80;
    net.tcpPort = 9000;
    net.httpsPort = 443;
    net.maxUsersOffered = true;
    net.maxUsers = {10, 1, 32};
    net.qosOffered = net.qosEditable = true;
    net.rtspOffered = true;
    net.rtspPort = 554;
    // Address and port are written out, so they must be kept equal to lan(1) and rtspPort by hand.
    net.rtspUrl = "rtsp://192.168.1.108:554/ch01/main";
    device.put(JTDeviceIoCode::GetNetCfg, net);

    // The router and the name servers are the other hosts of the network.
    device.handle(JTDeviceIoCode::TestIPConflict, [&device](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        auto& test = dynamic_cast<CJTTestIPConflict&>(*in);
        const auto net = device.stored<CJTNetCfg>(JTDeviceIoCode::GetNetCfg);
        const QString address = ipToString(test.address);
        test.conflict = address == net.dns || address == net.secondaryDns
            || findBy(net.lans, &LanEntry::gateway, address);
        return DeviceResult::Ok;
    });

    CJTNetCfg ipv6;
    ipv6.ipv6Available = ipv6.dnsOffered = ipv6.secondaryDnsOffered = true;
    ipv6.lans = {lan(1, false)};
    // Only the addresses are exchanged for IPv6 ones; the MAC address stays as lan() made it.
    ipv6.lans[0].ip = "2001:db8:1::108";
    ipv6.lans[0].gateway = "2001:db8:1::1";
    ipv6.lans[0].ipv6PrefixLength = 64;
    ipv6.ipv6Dns = "2001:db8:1::1";
    device.put(JTDeviceIoCode::GetIPv6Cfg, ipv6);

    // The web, TCP, RTSP and HTTPS ports repeat those of the network record. Nothing links the
    // two, so a change there has to be made here too.
    CJTUpnpCfg upnp;
    upnp.httpPort = 80;
    upnp.tcpPort = 9000;
    upnp.mobilePort = 9001;
    upnp.rtspPort = 554;
    upnp.httpsPort = 443;
    upnp.snmpPort = 161;
    device.put(JTDeviceIoCode::GetUpnpCfg, upnp);

    CJTUpnpTmCfg upnpTm;
    upnpTm.name = camera ? "Entrance camera" : "Office recorder";
    device.put(JTDeviceIoCode::GetUpnpTmCfg, upnpTm);

    CJTBonjourCfg bonjour;
    bonjour.enable = true;
    bonjour.serverName = camera ? "IPC-5340" : "HVR-1608";
    device.put(JTDeviceIoCode::GetBonjourCfg, bonjour);

    CJTMulticastCfg multicast;
    multicast.address = 0xef010203;
    multicast.port = 6000;
    device.put(JTDeviceIoCode::GetMulticastCfg, multicast);
    device.handle(JTDeviceIoCode::SetMulticastCfg, [&device](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        const auto net = device.stored<CJTNetCfg>(JTDeviceIoCode::GetNetCfg);
        // At first 80, 9000, 443 and 554 are taken. Such a port is refused with -4 before anything
        // is stored, while 6000 passes.
        const std::set<int> taken = {net.httpPort, net.tcpPort, net.httpsPort, net.rtspPort};
        if (taken.count(dynamic_cast<const CJTMulticastCfg&>(*in).port))
            return -4;
        device.put(JTDeviceIoCode::GetMulticastCfg, *in);
        // The cast makes both returns of the lambda an int, as its deduced return type requires.
        return int(DeviceResult::Ok);
    });

    putDdns(device);
    putCloud(device);
    putAccessControl(device, !camera);
}
