#pragma once

#include <QString>

#include <array>

inline namespace brindle {

using Ipv6Value = std::array<quint8, 16>;

// IPv4 numbers are in host order (first octet in bits 24 to 31) unless the flag says network
// order (first octet in bits 0 to 7).
QString ipToString(quint32 address, bool networkOrder = false);
// 0 for a text that has not four parts. A part is taken modulo 256, one without a number as 0:
// where it matters, ask isValidIpv4 first.
quint32 stringToIp(const QString& text, bool networkOrder = false);
bool isValidIpv4(const QString& text);
bool isValidIpv6(const QString& text);
// All zero for a text that is no address.
Ipv6Value ipv6FromString(const QString& text);
QString ipv6ToString(const Ipv6Value& address);

}
