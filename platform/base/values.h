#pragma once

#include <QByteArray>
#include <QDateTime>
#include <QPoint>
#include <QString>
#include <QUrl>

#include <algorithm>
#include <cstddef>
#include <tuple>
#include <type_traits>
#include <vector>

inline namespace brindle {

// Values that tie their members compare by them.
template <class T>
auto operator==(const T& a, const T& b) -> decltype(a.tie() == b.tie())
{
    return a.tie() == b.tie();
}

template <class T>
auto operator!=(const T& a, const T& b) -> decltype(a.tie() == b.tie())
{
    return !(a == b);
}

struct Range {
    int min = 0;
    int max = 0;

    bool contains(int value) const { return value >= min && value <= max; }
    int clamp(int value) const { return std::clamp(value, min, std::max(min, max)); }
    auto tie() const { return std::tie(min, max); }
};

struct Ranged {
    int value = 0;
    int min = 0;
    int max = 0;

    // Within a billion, so that sliders can count from one end to the other.
    Range range() const { return {std::clamp(min, -Most, Most), std::clamp(max, -Most, Most)}; }
    auto tie() const { return std::tie(value, min, max); }

private:
    static constexpr int Most = 1'000'000'000;
};

// A moment as the device's menus hold it: no time zone, and the hour may be 24.
struct CJTTime {
    int year = 0;
    int month = 0;
    int day = 0;
    int hour = 0;
    int minute = 0;
    int second = 0;

    static CJTTime now();
    static CJTTime fromUnix(qint64 seconds);
    static CJTTime at(const QDate& date, const QTime& time = {0, 0});
    static CJTTime ofDay(int hour, int minute = 0, int second = 0) { return {0, 0, 0, hour, minute, second}; }

    qint64 toUnix() const;
    // Within the day, whatever a device sends.
    int minutesOfDay() const { return secondsOfDay() / 60; }
    int secondsOfDay() const
    {
        return int(std::clamp<qint64>((hour * qint64(60) + minute) * 60 + second, 0, 24 * 60 * 60));
    }
    QString text() const;
    QString isoText() const;

    auto tie() const { return std::tie(year, month, day, hour, minute, second); }
};

inline bool operator<(const CJTTime& a, const CJTTime& b) { return a.tie() < b.tie(); }

class CJTUrl {
public:
    CJTUrl() = default;
    explicit CJTUrl(const QString& text);

    const QString& text() const { return text_; }
    QString protocol() const { return url_.scheme(); }
    QString user() const { return url_.userName(); }
    QString host() const { return url_.host(); }
    int port() const { return url_.port(); } // -1 when it names none
    void SetUser(const QString& user, const QString& password);

private:
    QString text_;
    QUrl url_;
};

struct CJTSize {
    int width = 0;
    int height = 0;

    bool isValid() const { return width > 0 && height > 0; }
    auto tie() const { return std::tie(width, height); }
};

struct CJTResolutionInfo {
    int type = 0;
    int videoFormat = 0;
    bool valid = false;
    CJTSize size;
    int group = 0;
};

bool operator==(const CJTResolutionInfo& a, const CJTResolutionInfo& b);

// A rectangle by its edges, in picture units.
struct CJTPosition {
    int left = 0;
    int top = 0;
    int right = 0;
    int bottom = 0;

    auto tie() const { return std::tie(left, top, right, bottom); }
};

// Something shown over a picture, and where.
struct CJTOSDWidget {
    CJTPosition position;
    bool valid = false;
    bool shown = false;
};

// Each rectangle as its top left and its bottom right corner, and back.
std::vector<QPoint> toCorners(const std::vector<CJTPosition>& rects);
std::vector<CJTPosition> toRects(const std::vector<QPoint>& corners);

// The text of a fixed field, which may fill it to the last byte.
QString boundedText(const char* field, std::size_t size);

template <std::size_t Size>
QString boundedText(const char (&field)[Size])
{
    return boundedText(field, Size);
}

// The longest start of the text that fits into maxBytes of UTF-8, cut between characters.
QString fitUtf8(const QString& text, int maxBytes);

// The text as the name of a file, without its ending: it stays in its folder, isn't hidden, and leaves room for more.
QString toFileName(const QString& text);

// Only ASCII letters and digits; true for an empty text.
bool isAlphaNumeric(const QString& text);

// The form in which devices keep a password: eight letters and digits. As secret as the password.
QString passwordDigest(const QString& password);

// Bits outside the mask read as unset and are not written.
template <class Mask>
bool testBit(Mask mask, int bit)
{
    return bit >= 0 && bit < int(sizeof(Mask) * 8) && (std::make_unsigned_t<Mask>(mask) >> bit & 1) != 0;
}

template <class Mask>
void setBit(Mask& mask, int bit, bool on)
{
    if (bit < 0 || bit >= int(sizeof(Mask) * 8))
        return;
    using Unsigned = std::make_unsigned_t<Mask>;
    const Unsigned one = Unsigned(Unsigned(1) << bit);
    mask = Mask(on ? Unsigned(mask) | one : Unsigned(mask) & Unsigned(~one));
}

// The element at an index that may be outside, then null.
template <class List>
auto elementAt(List& list, int index) -> decltype(&list[0])
{
    return index >= 0 && index < int(std::size(list)) ? &list[std::size_t(index)] : nullptr;
}

// The first element whose member has the value, or null.
template <class List, class Member, class Value>
auto findBy(List& list, Member member, const Value& value) -> decltype(&*std::begin(list))
{
    const auto found =
        std::find_if(std::begin(list), std::end(list), [&](const auto& each) { return each.*member == value; });
    return found == std::end(list) ? nullptr : &*found;
}

}
