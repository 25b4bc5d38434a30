#include "platform/base/values.h"

#include <QCryptographicHash>
#include <QRegularExpression>

inline namespace brindle {

CJTTime CJTTime::fromUnix(qint64 seconds)
{
    const QDateTime moment = QDateTime::fromSecsSinceEpoch(seconds);
    return at(moment.date(), moment.time());
}

CJTTime CJTTime::at(const QDate& date, const QTime& time)
{
    return {date.year(), date.month(), date.day(), time.hour(), time.minute(), time.second()};
}

CJTTime CJTTime::now()
{
    return fromUnix(QDateTime::currentSecsSinceEpoch());
}

qint64 CJTTime::toUnix() const
{
    // Counted from midnight, so that an hour of 24 is the next day's first.
    return QDateTime(QDate(year, month, day), QTime(0, 0)).addSecs(secondsOfDay()).toSecsSinceEpoch();
}

QString CJTTime::text() const
{
    return QString::asprintf("%04d-%02d-%02d %02d:%02d:%02d", year, month, day, hour, minute, second);
}

QString CJTTime::isoText() const
{
    return text().replace(u' ', u'T');
}

// Clients also write IPv6 addresses without their brackets.
static QString withBrackets(QString url)
{
    static const QRegularExpression bare("^([^:]+://(?:[^/@]*@)?+)([0-9A-Fa-f]*:[0-9A-Fa-f]*:[0-9A-Fa-f:.]*)");
    return url.replace(bare, "\\1[\\2]");
}

CJTUrl::CJTUrl(const QString& text)
    : text_(text)
    , url_(withBrackets(text))
{
}

void CJTUrl::SetUser(const QString& user, const QString& password)
{
    // The URL may hold another login in its path, which must not count any more.
    static const QRegularExpression login("((?<!/)/)?authen=.*?(?=/cloudid=|$)");
    url_ = QUrl(withBrackets(text_.remove(login)));
    url_.setUserName(user);
    url_.setPassword(password);
    text_ = url_.toString();
}

bool operator==(const CJTResolutionInfo& a, const CJTResolutionInfo& b)
{
    return std::tie(a.type, a.videoFormat, a.valid, a.size.width, a.size.height, a.group)
        == std::tie(b.type, b.videoFormat, b.valid, b.size.width, b.size.height, b.group);
}

QString boundedText(const char* field, std::size_t size)
{
    return QString::fromUtf8(field, int(std::find(field, field + size, '\0') - field));
}

QString fitUtf8(const QString& text, int maxBytes)
{
    int bytes = 0;
    int length = 0;
    while (length < text.size()) {
        const bool pair = text[length].isHighSurrogate() && length + 1 < text.size();
        const uint code = pair ? 0x10000u : text[length].unicode();
        bytes += code < 0x80 ? 1 : code < 0x800 ? 2 : code < 0x10000 ? 3 : 4;
        if (bytes > maxBytes)
            break;
        length += pair ? 2 : 1;
    }
    return text.left(length);
}

QString toFileName(const QString& text)
{
    static const QRegularExpression forbidden("[\\x00-\\x1f\\x7f/\\\\:*?\"<>|]");
    const QString name = QString(text).replace(forbidden, "_");
    return fitUtf8(name.isEmpty() || name.startsWith('.') ? '_' + name : name, 200);
}

bool isAlphaNumeric(const QString& text)
{
    return std::all_of(text.begin(), text.end(),
                       [](QChar each) { return each.unicode() < 0x80 && each.isLetterOrNumber(); });
}

QString passwordDigest(const QString& password)
{
    const char digits[] = "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    const QByteArray hash = QCryptographicHash::hash(password.toLatin1(), QCryptographicHash::Md5);
    QString digest;
    for (int i = 0; i < hash.size(); i += 2)
        digest += QLatin1Char(digits[(quint8(hash[i]) + quint8(hash[i + 1])) % 62]);
    return digest;
}

std::vector<QPoint> toCorners(const std::vector<CJTPosition>& rects)
{
    std::vector<QPoint> corners;
    for (const CJTPosition& rect : rects) {
        corners.emplace_back(rect.left, rect.top);
        corners.emplace_back(rect.right, rect.bottom);
    }
    return corners;
}

std::vector<CJTPosition> toRects(const std::vector<QPoint>& corners)
{
    std::vector<CJTPosition> rects;
    for (std::size_t i = 1; i < corners.size(); i += 2)
        rects.push_back({corners[i - 1].x(), corners[i - 1].y(), corners[i].x(), corners[i].y()});
    return rects;
}

}
