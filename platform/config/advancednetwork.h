#pragma once

#include "platform/base/config.h"
#include "platform/base/schedule.h"

#include <array>
#include <map>
#include <optional>
#include <vector>

inline namespace brindle {

// IPv4 numbers are in host order: the first octet in bits 24 to 31.

// Of adapters for mobile and wireless networks.
enum class AdapterState { None = 0, Disabled = 1, NotConnected = 2, Connected = 3 };

struct CJTPPPoECfg : ConfigRecord<CJTPPPoECfg> {
    bool pppoeEnable = false;
    QString userName;
    QString password;
    quint32 ipAddress = 0; // what the device has got
};

struct CJTNtpInfo {
    static constexpr int Custom = 255;

    int ntpId = 0;
    QString domainName;
};

struct CJTNtpCfg : ConfigRecord<CJTNtpCfg> {
    bool ntpEnable = false;
    int curNtpId = 0;
    int port = 0;
    int updateInterval = 0; // in minutes
    std::vector<CJTNtpInfo> servers;
};

struct CJTMobileNet {
    int netType = 0; // 1 WCDMA, 2 CDMA2000, 3 TD-SCDMA, 4 WiMAX, 5 TD-LTE, 6 FDD-LTE
    QString apn;
    QString dialNumber;
    QString userName;
    QString password;
    quint32 ipAddress = 0; // what the device has got
};

struct CJTMobileNetCfg : ConfigRecord<CJTMobileNetCfg> {
    bool mobileEnable = false;
    bool apnEditable = false;
    AdapterState netState = AdapterState::None;
    std::vector<CJTMobileNet> networks;  // one of each type
    std::optional<CJTMobileNet> current; // the settings in use
};

struct CJTWifi {
    QString ssid;
    int auth = 0;   // 1 open, 2 WEP, 3 WPA, 4 WPA2
    int signal = 0; // 1 to 4, the strongest first
};

struct CJTWifiCfg : ConfigRecord<CJTWifiCfg> {
    bool enable = false;
    bool dhcp = false;
    QString ssid;
    QString password;
    quint32 ipAddress = 0;
    quint32 subnetMask = 0;
    quint32 gateway = 0;
    AdapterState state = AdapterState::None;
    std::vector<CJTWifi> networks; // in reach
};

struct SnmpUser {
    enum Level { NoSecurity, Authentication, AuthenticationAndPrivacy };

    QString name;
    int level = NoSecurity;
    int authAlgorithm = 0; // 0 MD5, else SHA
    QString authPassword;
    int privAlgorithm = 0; // 0 DES, else AES
    QString privPassword;
};

struct CJTSNMPCfg : ConfigRecord<CJTSNMPCfg> {
    quint32 versionMask = 0; // bits 0 to 2 for the versions 1 to 3
    QString readCommunity;
    QString writeCommunity;
    quint32 trapAddress = 0;
    int trapPort = 0;
    QString trapCommunity;
    SnmpUser readUser;
    SnmpUser writeUser;
    int snmpPort = 0;
};

struct CJTEmailCfg : ConfigRecord<CJTEmailCfg> {
    enum TestState { Testing = 1, Sent = 2, NoConnection = 3, MailError = 4, OtherUserTesting = 5 };

    bool smtpEnable = false;
    bool sslEnable = false;
    QString serverName;
    int port = 0;
    QString userName;
    QString password;
    QString sender;
    QString title;
    std::vector<QString> receivers;
    int testState = 0;
    bool snapIntervalOffered = false;
    int snapInterval = 0;
    std::vector<int> snapIntervals;
    int editChannel = 0; // the one whose schedule a write changes
    std::map<int, CJTAlarmScheduleCfg> schedules; // by channel, in periods of the type TimerPeriod
};

// One server for uploads. Its schedules have two periods a day.
struct CJTFtpInfo : ConfigRecord<CJTFtpInfo> {
    enum Type { Records, Pictures };

    int type = Records;
    bool enable = false;
    QString serverName;
    int port = 0;
    bool anonymous = false;
    QString userName;
    QString password;
    QString directory;
    int fileLength = 0; // in MB
    std::map<int, CJTAlarmScheduleCfg> guards; // by channel
};

struct CJTFtpCfg : ConfigRecord<CJTFtpCfg> {
    std::vector<CJTFtpInfo> entries;
};

// A certificate, a request for one, or what to do with them.
struct CJTHttpsCtfInfo : ConfigRecord<CJTHttpsCtfInfo> {
    enum Operation {
        CreatePrivate = 1, CreateRequest, DeleteCertificate, DeleteRequest, ReadOwner, ReadIssuer, ReadRequest,
        SaveCertificate, SaveRequest, Install,
    };
    enum State { Installed = 1, Requested = 2 };

    int operation = 0;
    int opResult = 0; // of CreatePrivate: 0 created, -1 and -2 failed
    int validDays = 0;
    QString countryAbbr;
    QString domainName;
    QString password;
    QString province;
    QString region;
    QString organization;
    QString company;
    QString email;
    QString filePath;
    QString validFrom; // YYYYMMDDhhmmss
    QString validTo;
    bool httpsEnable = false;
    int certState = 0;
};

struct CJTHttpsCfg : ConfigRecord<CJTHttpsCfg> {
    CJTHttpsCtfInfo certificate;
};

}
