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

// The whole of each working day, and the evenings of all.
static CJTAlarmScheduleCfg uploadWeek(int type)
{
    CJTAlarmScheduleCfg week;
    for (int day = Sunday; day <= Saturday; ++day) {
        const bool works = day != Sunday && day != Saturday;
        week.AddPeriod(day, {CJTTime::ofDay(8), CJTTime::ofDay(18), works ? 1u << type : 0});
        week.AddPeriod(day, {CJTTime::ofDay(18), CJTTime::ofDay(24), 1u << type});
    }
    return week;
}

static void putEmail(SimulatedDevice& device, bool camera)
{
    CJTEmailCfg email;
    email.smtpEnable = email.sslEnable = true;
    email.serverName = "smtp.example.com";
    email.port = 465;
    email.userName = "recorder";
    email.password = "p2-Willow";
    email.sender = "recorder@example.com";
    email.title = "Alarm at the warehouse";
    email.receivers = {"anna.berg@example.com", "night.shift@example.com"};
    email.snapIntervalOffered = true;
    email.snapIntervals = {5, 10, 30, 60};
    email.snapInterval = 10;
    for (int channel = 0; channel < (camera ? 1 : 16); ++channel)
        email.schedules[channel] = uploadWeek(TimerPeriod);
    device.put(JTDeviceIoCode::GetEmailCfg, email);

    // A test takes a few polls.
    const auto polls = std::make_shared<int>(0);
    device.handle(JTDeviceIoCode::TestEmail, [polls](const DeviceCall& call, IJTConfig*, IJTConfig* out) {
        const auto& sent = call.sent<CJTEmailCfg>();
        const bool goesOn = ++*polls % 3 != 0;
        dynamic_cast<CJTEmailCfg&>(*out).testState = goesOn   ? CJTEmailCfg::Testing
            : !sent.serverName.contains('.') ? CJTEmailCfg::NoConnection
            : sent.receivers.empty()         ? CJTEmailCfg::MailError
                                             : CJTEmailCfg::Sent;
        return DeviceResult::Ok;
    });
}

static void putFtp(SimulatedDevice& device, bool camera)
{
    CJTFtpInfo records;
    records.type = CJTFtpInfo::Records;
    records.enable = true;
    records.serverName = "ftp.example.com";
    records.port = 21;
    records.userName = "archive";
    records.password = "t5-Poplar";
    records.directory = "warehouse";
    records.fileLength = 128;
    for (int channel = 0; channel < (camera ? 1 : 16); ++channel)
        records.guards[channel] = uploadWeek(MotionPeriod);
    CJTFtpInfo pictures = records;
    pictures.type = CJTFtpInfo::Pictures;
    pictures.enable = false;
    pictures.directory = "snapshots";
    CJTFtpCfg ftp;
    ftp.entries = {records, pictures};
    device.put(JTDeviceIoCode::GetFtpCfg, ftp);

    device.handle(JTDeviceIoCode::TestFtp, [](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        const auto& server = call.sent<CJTFtpInfo>();
        return !server.serverName.contains('.') ? 1 : server.userName.isEmpty() && !server.anonymous ? 2 : 0;
    });
}

void putAdvancedNetwork(SimulatedDevice& device, bool camera)
{
    putConnections(device);
    putServices(device, camera);
    putEmail(device, camera);
    putFtp(device, camera);
}
