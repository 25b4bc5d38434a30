#pragma once

#include "platform/base/config.h"
#include "platform/base/values.h"

#include <array>
#include <vector>

inline namespace brindle {

// IPv4 numbers are in host order: the first octet in bits 24 to 31.

struct LanEntry {
    QString mac;
    QString ip;
    QString mask;
    QString gateway;
    bool dhcpEnable = false;
    bool dhcpOffered = false;
    bool innerIpOffered = false;
    quint32 innerIp = 0;
    quint32 ethTypeMask = 0;
    int ethType = 0;
    int ipv6PrefixLength = 0;
    quint8 poeModeMask = 0;
    int poeMode = 0; // 0 VLAN, 1 switch, 2 hub
    int autoDns = 0; // 0 not offered, 1 off, 2 on
};

// Serves the IPv4 settings and, with IPv6 texts in its entries, the IPv6 settings.
struct CJTNetCfg : ConfigRecord<CJTNetCfg> {
    int defaultRouteLan = 0;
    std::vector<LanEntry> lans;
    QString dns;
    QString secondaryDns;
    int httpPort = 0;
    int tcpPort = 0;
    int httpsPort = 0;
    Ranged maxUsers;
    bool qosEnable = false;
    int qosMode = 0;
    bool rtspOffered = false;
    int rtspPort = 0;
    QString rtspUrl;
    bool dnsOffered = false;
    bool secondaryDnsOffered = false;
    bool httpPortOffered = false;
    bool tcpPortOffered = false;
    bool maxUsersOffered = false;
    bool qosOffered = false;
    bool qosEditable = false;
    QString ipv6Dns;
    QString ipv6SecondaryDns;
    bool ipv6Available = false;
};

struct CJTTestIPConflict : ConfigRecord<CJTTestIPConflict> {
    quint32 address = 0;
    bool conflict = false;
};

struct CJTDDNSInfo {
    int type = 0;
    QString name;
    bool enable = false;
    QString domainName;
    QString userName;
    QString password;
};

struct CJTDDNSCfg : ConfigRecord<CJTDDNSCfg> {
    std::vector<CJTDDNSInfo> entries;
};

struct CJTDDNSTESTInfo : ConfigRecord<CJTDDNSTESTInfo>, CJTDDNSInfo {
    int state = 0; // 0 and 1 running, 2 succeeded, 3 failed
};

struct CJTUpnpCfg : ConfigRecord<CJTUpnpCfg> {
    bool enable = false;
    int httpPort = 0;
    int tcpPort = 0;
    int mobilePort = 0;
    int rtspPort = 0;
    int httpsPort = 0;
    int snmpPort = 0;
};

struct CJTUpnpTmCfg : ConfigRecord<CJTUpnpTmCfg> {
    bool enable = false;
    QString name;
};

struct CloudText {
    QString main;
    QString continuation;
};

struct CJTCloudCfg : ConfigRecord<CJTCloudCfg> {
    bool enable = false;
    int status = 0;
    int failureReason = 0;
    CloudText webAddress;
    CloudText cloudId;
    CloudText iphoneAddress;
    CloudText androidAddress;
    bool unbindOffered = false;
};

struct CloudAccountRecord {
    int relatedNumber = 0;
    QString accountName;
    QString relatedType;
    QString createdAt;
    int relatedChannel = -1; // -1 for all
    bool selected = false;
};

struct CloudAccountList : ConfigRecord<CloudAccountList> {
    std::vector<CloudAccountRecord> accounts;
};

struct CJTBonjourCfg : ConfigRecord<CJTBonjourCfg> {
    bool enable = false;
    QString serverName;
};

struct CJTMulticastCfg : ConfigRecord<CJTMulticastCfg> {
    bool enable = false;
    quint32 address = 0;
    int port = 0;
};

struct CJTIpAccessInfo {
    enum Kind { IPv4, IPv6 };
    enum ListType { Blocked, Allowed };

    quint32 ipv4 = 0;
    std::array<quint8, 16> ipv6{};
    int kind = IPv4;
    int listType = Blocked;
};

struct CJTAccessControlCfg : ConfigRecord<CJTAccessControlCfg> {
    std::vector<CJTIpAccessInfo> entries;
    bool ipv6Offered = false;

    int count(int kind, int listType) const
    {
        return int(std::count_if(entries.begin(), entries.end(), [&](const CJTIpAccessInfo& each) {
            return each.kind == kind && each.listType == listType;
        }));
    }
};

}
