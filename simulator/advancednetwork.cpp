/*
 * Fills a simulated device with connection, service, email, FTP and HTTPS settings and answers the
 * calls that test them or work on the certificate. The helpers build a configuration locally and
 * put it into the device under the code that reads it; the handlers they register run later, when
 * a call arrives. State that must outlive a helper, such as the poll counter and the certificate
 * record, sits behind shared pointers held by the handlers.
 */
#include "simulator/contents.h"

#include "platform/base/address.h"
#include "platform/config/advancednetwork.h"

#include <QDateTime>
#include <QFile>

static void putConnections(SimulatedDevice& device)
{
    CJTPPPoECfg pppoe;
    pppoe.userName = "office@provider.example";
    pppoe.password = "m4-Cedar";
    device.put(JTDeviceIoCode::GetPPPoECfg, pppoe);

    CJTMobileNetCfg mobile;
    mobile.mobileEnable = mobile.apnEditable = true;
    mobile.netState = AdapterState::Connected;
    mobile.networks = {{1, "internet", "*99#", "", "", 0}, {6, "m2m.example", "*99#", "site-12", "q8-Maple", 0}};
    mobile.networks[1].ipAddress = stringToIp("10.64.3.17");
    // The address has to be filled in before this assignment, or current would lack it while the
    // list entry has it.
    mobile.current = mobile.networks[1];
    device.put(JTDeviceIoCode::GetMobileNetCfg, mobile);

    CJTWifiCfg wifi;
    wifi.enable = true;
    wifi.ssid = "Warehouse";
    wifi.password = "c9-Juniper";
    wifi.ipAddress = stringToIp("192.168.3.108");
    wifi.subnetMask = stringToIp("255.255.255.0");
    wifi.gateway = stringToIp("192.168.3.1");
    wifi.state = AdapterState::Connected;
    wifi.networks = {{"Warehouse", 4, 1}, {"Office", 4, 2}, {"Guests", 1, 3}, {"Old printer", 2, 4}};
    device.put(JTDeviceIoCode::GetWifiCfg, wifi);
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
        // The mask has one bit, at the position of the type: type 2 gives 1u << 2, which is 4. On
        // Saturday and Sunday it is 0, so the period is still added but carries no type.
        week.AddPeriod(day, {CJTTime::ofDay(8), CJTTime::ofDay(18), works ? 1u << type : 0});
        week.AddPeriod(day, {CJTTime::ofDay(18), CJTTime::ofDay(24), 1u << type});
    }
    return week;
}

static void putEmail(SimulatedDevice& device)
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
    for (int channel = 0; channel < device.channelCount(); ++channel)
        email.schedules[channel] = uploadWeek(TimerPeriod);
    device.put(JTDeviceIoCode::GetEmailCfg, email);

    // A test takes a few polls.
    const auto polls = std::make_shared<int>(0);
    // The counter runs on from one test to the next. Calls 1 and 2 leave a remainder and report
    // Testing, call 3 leaves 0 and reports the result, and call 4 begins the next round.
    device.handle(JTDeviceIoCode::TestEmail, [polls](const DeviceCall& call, IJTConfig*, IJTConfig* out) {
        const auto& sent = call.sent<CJTEmailCfg>();
        const bool goesOn = ++*polls % 3 != 0;
        // The first condition that holds decides: a server name without a dot gives NoConnection
        // even when the receivers are missing too.
        dynamic_cast<CJTEmailCfg&>(*out).testState = goesOn   ? CJTEmailCfg::Testing
            : !sent.serverName.contains('.') ? CJTEmailCfg::NoConnection
            : sent.receivers.empty()         ? CJTEmailCfg::MailError
                                             : CJTEmailCfg::Sent;
        return DeviceResult::Ok;
    });
}

static void putFtp(SimulatedDevice& device)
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
    for (int channel = 0; channel < device.channelCount(); ++channel)
        records.guards[channel] = uploadWeek(MotionPeriod);
    // Copied only after the channel loop, so that the pictures get the same server, account, file
    // length and guards as the records.
    CJTFtpInfo pictures = records;
    pictures.type = CJTFtpInfo::Pictures;
    pictures.enable = false;
    pictures.directory = "snapshots";
    CJTFtpCfg ftp;
    ftp.entries = {records, pictures};
    device.put(JTDeviceIoCode::GetFtpCfg, ftp);

    device.handle(JTDeviceIoCode::TestFtp, [](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        // The result is the return value itself: 1 for a server name without a dot, 2 for a
        // missing user name on a login that is not anonymous, 0 for success. A request with both
        // mistakes returns 1.
        const auto& server = call.sent<CJTFtpInfo>();
        return !server.serverName.contains('.') ? 1 : server.userName.isEmpty() && !server.anonymous ? 2 : 0;
    });
}

namespace {

// What a device keeps beside its settings.
struct Certificates {
    CJTHttpsCtfInfo owner;
    CJTHttpsCtfInfo issuer;
    // Filled by CreateRequest, turned into the owner by Install, and emptied by Install and
    // DeleteRequest.
    CJTHttpsCtfInfo request;

    // The validity dates are written to the issuer alone; the owner stays as passed in. Both dates
    // count from the start of the simulation, not from the call.
    void install(const CJTHttpsCtfInfo& subject, const CJTHttpsCtfInfo& signedBy, int days)
    {
        owner = subject;
        issuer = signedBy;
        issuer.validFrom = startTime().toString("yyyyMMddhhmmss");
        issuer.validTo = startTime().addDays(days).toString("yyyyMMddhhmmss");
    }
};

CJTHttpsCtfInfo subject(const char* country, const char* organization, const char* domain)
{
    CJTHttpsCtfInfo subject;
    subject.countryAbbr = country;
    subject.organization = organization;
    subject.domainName = domain;
    return subject;
}

// WriteOnly empties a file that already exists. A failed open, a failed write and an empty text
// give false, since write returns the number of bytes or -1.
bool save(const QString& path, const char* contents)
{
    QFile file(path);
    return file.open(QFile::WriteOnly) && file.write(contents) > 0;
}

}

static void putHttps(SimulatedDevice& device, bool camera)
{
    using Info = CJTHttpsCtfInfo;
    const Info authority = subject("GB", "Example Certificates", "ca.example.com");
    const auto kept = std::make_shared<Certificates>();
    CJTHttpsCfg https;
    if (!camera) {
        kept->install(subject("GB", "Example Storage", "recorder.example.com"), authority, 365);
        https.certificate.certState = Info::Installed;
        https.certificate.httpsEnable = true;
    }
    device.put(JTDeviceIoCode::GetHttpsCfg, https);

    device.handle(JTDeviceIoCode::HttpsCertificateOp, [&device, kept, authority](const DeviceCall&, IJTConfig*,
                                                                                 IJTConfig* out) {
        auto& info = dynamic_cast<Info&>(*out);
        auto https = device.stored<CJTHttpsCfg>(JTDeviceIoCode::GetHttpsCfg);
        // A reference into the local copy of the configuration: a new state reaches the device
        // only through the put after the switch.
        int& state = https.certificate.certState;
        // out carries the question as well as the answer, so the question is copied before the
        // cases overwrite info.
        const Info asked = info;
        bool done = true;
        switch (asked.operation) {
        case Info::CreatePrivate:
            // The same subject serves as owner and issuer, so the certificate is self-signed.
            kept->install(asked, asked, asked.validDays);
            state = Info::Installed;
            info.opResult = 0;
            break;
        case Info::CreateRequest:
            kept->request = asked;
            state = Info::Requested;
            break;
        case Info::DeleteCertificate:
            state = 0;
            https.certificate.httpsEnable = false;
            break;
        case Info::DeleteRequest:
            kept->request = {};
            state = 0;
            break;
        case Info::ReadOwner:
            info = kept->owner;
            break;
        case Info::ReadIssuer:
            info = kept->issuer;
            break;
        case Info::ReadRequest:
            info = kept->request;
            break;
        case Info::SaveCertificate:
            done = save(asked.filePath, "The certificate of a simulated device\n");
            break;
        case Info::SaveRequest:
            done = save(asked.filePath, "The certificate request of a simulated device\n");
            break;
        case Info::Install:
            // A request must be pending and the named file must exist, though its contents are not
            // read. Otherwise the state stays and the call returns -1.
            done = state == Info::Requested && QFile::exists(asked.filePath);
            if (done) {
                // install copies the request into the owner, so the request may be emptied only
                // afterwards.
                kept->install(kept->request, authority, 365);
                kept->request = {};
                state = Info::Installed;
            }
            break;
        default:
            done = false;
        }
        // The read cases replace info as a whole with a kept record, whose state may be old, so
        // the present state is written after them.
        info.certState = state;
        device.put(JTDeviceIoCode::GetHttpsCfg, https);
        return done ? 0 : -1;
    });
}

void putAdvancedNetwork(SimulatedDevice& device, bool camera)
{
    putConnections(device);
    putServices(device, camera);
    putEmail(device);
    putFtp(device);
    putHttps(device, camera);
}
