#include "simulator/contents.h"

#include "platform/base/address.h"
#include "platform/config/network.h"

static LanEntry lan(int number, bool poe)
{
    LanEntry entry;
    entry.mac = QString("00:16:3e:5a:10:%1").arg(number, 2, 16, QChar('0'));
    entry.ip = QString("192.168.%1.108").arg(number);
    entry.mask = "255.255.255.0";
    entry.gateway = QString("192.168.%1.1").arg(number);
    entry.dhcpOffered = true;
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

void putNetwork(SimulatedDevice& device, bool camera)
{
    CJTNetCfg net;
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
    ipv6.lans[0].ip = "2001:db8:1::108";
    ipv6.lans[0].gateway = "2001:db8:1::1";
    ipv6.lans[0].ipv6PrefixLength = 64;
    ipv6.ipv6Dns = "2001:db8:1::1";
    device.put(JTDeviceIoCode::GetIPv6Cfg, ipv6);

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
        const std::set<int> taken = {net.httpPort, net.tcpPort, net.httpsPort, net.rtspPort};
        if (taken.count(dynamic_cast<const CJTMulticastCfg&>(*in).port))
            return -4;
        device.put(JTDeviceIoCode::GetMulticastCfg, *in);
        return int(DeviceResult::Ok);
    });
}
