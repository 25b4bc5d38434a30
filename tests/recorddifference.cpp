/*
 * Finds the first place where two records differ and writes it as a path with both values, such as
 * .list[2]: 5, then 7. recordDifference picks a comparison by the records' type at run time; the
 * comparison casts both to that type and enters difference. That template calls itself for
 * members, entries and optional values until it comes to a plain value, which describe puts into
 * words. An empty string means equal at each level.
 */
#include "tests/recorddifference.h"

#include "recordmembers.h" // made by recordmembers.py

#include <functional>
#include <optional>
#include <typeindex>
#include <unordered_map>

namespace {

template <class T>
constexpr bool isFunction = false;
template <class T>
constexpr bool isFunction<std::function<T>> = true;
template <class T>
constexpr bool isOptional = false;
template <class T>
constexpr bool isOptional<std::optional<T>> = true;
template <class T>
constexpr bool isPair = false;
template <class A, class B>
constexpr bool isPair<std::pair<A, B>> = true;

template <class T, class = void>
constexpr bool isList = false;
// Whatever std::begin accepts is a list, arrays included. QString has a begin too, but is compared
// as one text.
template <class T>
constexpr bool isList<T, std::void_t<decltype(std::begin(std::declval<const T&>()))>> = !std::is_same_v<T, QString>;

template <class T>
QString describe(const T& before, const T& after)
{
    // QString::arg does not take a scoped enumeration, so its number is written.
    if constexpr (std::is_enum_v<T>)
        return describe(qint64(before), qint64(after));
    else if constexpr (std::is_arithmetic_v<T>)
        return QString(": %1, then %2").arg(before).arg(after);
    else if constexpr (std::is_same_v<T, QString>)
        return QString(": \"%1\", then \"%2\"").arg(before, after);
    else
        return ": another value";
}

template <class T>
QString difference(const T& before, const T& after)
{
    // Two std::function objects cannot be compared, so they count as equal.
    if constexpr (isFunction<T>) {
        return {};
    } else if constexpr (Members<T>::known) {
        QString found;
        // visit goes on after a find, so the check inside keeps the first one from being
        // overwritten.
        Members<T>::visit(before, after, [&](const char* name, const auto& a, const auto& b) {
            if (!found.isEmpty())
                return;
            found = difference(a, b);
            if (!found.isEmpty() && *name)
                found.prepend(QString(".") + name);
        });
        return found;
    } else if constexpr (isOptional<T>) {
        if (before && after)
            return difference(*before, *after);
        // At most one of the two holds a value here; with neither they are equal.
        return bool(before) == bool(after) ? "" : after ? ": set" : ": unset";
    } else if constexpr (isPair<T>) {
        const QString key = difference(before.first, after.first);
        return key.isEmpty() ? difference(before.second, after.second) : key;
    } else if constexpr (isList<T>) {
        // Equal sizes let the second iterator keep step with the loop without a check for its end.
        if (std::size(before) != std::size(after))
            return QString(": %1 entries, then %2").arg(std::size(before)).arg(std::size(after));
        auto other = std::begin(after);
        int index = 0;
        for (const auto& each : before) {
            const QString found = difference(each, *other++);
            if (!found.isEmpty())
                return QString("[%1]").arg(index) + found;
            ++index;
        }
        return {};
    } else {
        return before == after ? QString() : describe(before, after);
    }
}

using Compare = QString (*)(const IJTConfig&, const IJTConfig&);

std::unordered_map<std::type_index, Compare> comparisons()
{
    std::unordered_map<std::type_index, Compare> table;
    // The pointer only carries the type: decltype does not evaluate *type, so nothing is read
    // through it.
    eachRecordType([&](auto* type) {
        using Record = std::decay_t<decltype(*type)>;
        table[typeid(Record)] = [](const IJTConfig& before, const IJTConfig& after) {
            return difference(static_cast<const Record&>(before), static_cast<const Record&>(after));
        };
    });
    return table;
}

}

QString recordDifference(const IJTConfig& before, const IJTConfig& after)
{
    static const auto table = comparisons();
    // The comparison is chosen by the type of before and casts both records to it, so after must
    // have exactly the same type.
    if (typeid(before) != typeid(after))
        return ": another type";
    const auto found = table.find(typeid(before));
    return found == table.end() ? QString(": a type that no header in platform/ has") : found->second(before, after);
}
