#include "platform/base/address.h"

#include <QHostAddress>
#include <QRegularExpression>
#include <QtEndian>

#include <algorithm>

#include <arpa/inet.h>

inline namespace brindle {

QString ipToString(quint32 address, bool networkOrder)
{
    return QHostAddress(networkOrder ? qbswap(address) : address).toString();
}

quint32 stringToIp(const QString& text, bool networkOrder)
{
    const QStringList parts = text.split(u'.');
    if (parts.size() != 4)
        return 0;
    quint32 address = 0;
    for (const QString& part : parts)
        address = address << 8 | (quint32(part.toInt()) & 0xff);
    return networkOrder ? qbswap(address) : address;
}

bool isValidIpv4(const QString& text)
{
    static const QString octet = "(25[0-5]|2[0-4][0-9]|[01]?[0-9][0-9]?)";
    static const QRegularExpression octets("\\A(" + octet + "\\.){3}" + octet + "\\z");
    return octets.match(text).hasMatch();
}

bool isValidIpv6(const QString& text)
{
    in6_addr address;
    return inet_pton(AF_INET6, text.toUtf8().constData(), &address) > 0;
}

Ipv6Value ipv6FromString(const QString& text)
{
    Ipv6Value value{};
    const Q_IPV6ADDR address = QHostAddress(text).toIPv6Address();
    std::copy_n(address.c, value.size(), value.begin());
    return value;
}

QString ipv6ToString(const Ipv6Value& address)
{
    return QHostAddress(address.data()).toString();
}

}
