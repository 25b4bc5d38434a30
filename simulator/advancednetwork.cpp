#include "simulator/contents.h"

#include "platform/base/address.h"
#include "platform/config/advancednetwork.h"

static void putConnections(SimulatedDevice& device)
{
    CJTPPPoECfg pppoe;
    pppoe.userName = "office@provider.example";
    pppoe.password = "m4-Cedar";
    device.put(JTDeviceIoCode::GetPPPoECfg, pppoe);

    CJTMobileNetCfg mobile;
    mobile.mobileEnable = mobile.apnEditable = true;
    mobile.netState = AdapterState::Connected;
    mobile.networks = {{1, "internet", "99", "", "", 0}, {6, "m2m.example", "99", "site-12", "q8-Maple", 0}};
    mobile.current = mobile.networks[1];
    mobile.current->ipAddress = stringToIp("10.64.3.17");
    device.put(JTDeviceIoCode::GetMobileNetCfg, mobile);
}

static void putServices(SimulatedDevice& device, bool camera)
{
    CJTNtpCfg ntp;
    ntp.ntpEnable = true;
    ntp.port = 123;
    ntp.updateInterval = 60;
    ntp.curNtpId = 1;
    ntp.servers = {{1, "time.example.com"}};
    if (!camera)
        ntp.servers.insert(ntp.servers.end(), {{2, "time.example.net"}, {CJTNtpInfo::Custom, "192.168.1.1"}});
    device.put(JTDeviceIoCode::GetNtpCfg, ntp);

    CJTSNMPCfg snmp;
    snmp.versionMask = 0b110;
    snmp.readCommunity = "public";
    snmp.writeCommunity = "private";
    snmp.trapAddress = stringToIp("192.168.1.40");
    snmp.trapPort = 162;
    snmp.trapCommunity = "public";
    snmp.readUser = {"monitor", SnmpUser::Authentication, 1, "lantern-52", 0, ""};
    snmp.writeUser = {"operator", SnmpUser::AuthenticationAndPrivacy, 1, "harbour-17", 1, "granite-88"};
    snmp.snmpPort = 161;
    device.put(JTDeviceIoCode::GetSNMPCfg, snmp);
}

void putAdvancedNetwork(SimulatedDevice& device, bool camera)
{
    putConnections(device);
    putServices(device, camera);
}
