#include "pages/network/certificatetexts.h"

QString subjectText(const CJTHttpsCtfInfo& subject, bool withEmail)
{
    const std::pair<const char*, QString> parts[] = {
        {",ST=", subject.province}, {",L=", subject.region},        {",O=", subject.organization},
        {",OU=", subject.company},  {",H/IP=", subject.domainName}, {",EM=", withEmail ? subject.email : QString()},
    };
    QString text = subject.countryAbbr.isEmpty() ? QString() : "C=" + subject.countryAbbr;
    for (const auto& [tag, value] : parts) {
        if (!value.isEmpty())
            text += tag + value;
    }
    return text;
}

QString certificateTime(const QString& digits)
{
    QString text = digits;
    if (digits.size() == 14) {
        for (const auto& [position, separator] : {std::pair(4, '-'), {7, '-'}, {10, ' '}, {13, ':'}, {16, ':'}})
            text.insert(position, separator);
    }
    return text;
}
