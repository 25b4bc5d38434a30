#include "dialogs/scheduleedit.h"

#include <algorithm>

namespace {

const CJTTime startOfDay = CJTTime::ofDay(0);
const CJTTime endOfDay = CJTTime::ofDay(23, 59, 59);
const QTime lastSecond(23, 59, 59);

CJTTime timeAt(int minutes) { return CJTTime::ofDay(minutes / 60, minutes % 60); }

// Keeps the seconds, so that a day whose last hour was cut and added again still ends at 23:59:59.
void moveTo(CJTTime& time, int minutes)
{
    time.hour = minutes / 60;
    time.minute = minutes % 60;
}

QTime shownTime(const CJTTime& time, const QTime& otherwise)
{
    if (time.hour == 24)
        return lastSecond;
    return QTime::isValid(time.hour, time.minute, time.second) ? QTime(time.hour, time.minute, time.second) : otherwise;
}

void storeTime(CJTTime& time, const QTime& shown)
{
    time.hour = shown.hour();
    time.minute = shown.minute();
    time.second = shown.second();
}

void widen(CJTTimePeriod& period, const CJTTimePeriod& by)
{
    if (by.begin.secondsOfDay() < period.begin.secondsOfDay())
        period.begin = by.begin;
    if (by.end.secondsOfDay() > period.end.secondsOfDay())
        period.end = by.end;
}

// A period that shares the type with others gives its part of the type to the span instead of taking the span.
bool take(CJTTimePeriod& period, int type, CJTTimePeriod& span)
{
    const int begin = period.begin.minutesOfDay();
    const int end = period.end.minutesOfDay();
    if (!period.IsHaveAnyEnable()) {
        period.begin = span.begin;
        period.end = span.end;
    } else if (span.begin.minutesOfDay() > end || span.end.minutesOfDay() < begin) {
        return false;
    } else if (period.IsEnableJustType(type)) {
        widen(period, span);
    } else if (period.IsEnabled(type)) {
        period.SetEnable(type, false);
        widen(span, period);
        return false;
    } else if (span.begin.minutesOfDay() != begin || span.end.minutesOfDay() != end) {
        return false;
    }
    period.SetEnable(type, true);
    return true;
}

} // namespace

QTime shownBegin(const CJTTimePeriod& period)
{
    return shownTime(period.begin, QTime(0, 0));
}

QTime shownEnd(const CJTTimePeriod& period)
{
    return shownTime(period.end, lastSecond);
}

void storeTimes(CJTTimePeriod& period, const QTime& begin, const QTime& end)
{
    if (begin != shownBegin(period))
        storeTime(period.begin, begin);
    if (end != shownEnd(period))
        storeTime(period.end, end);
}

bool insertPeriod(DayPeriods& day, int type, CJTTimePeriod span, int places)
{
    DayPeriods changed = day;
    for (int i = 0; i < places && i < int(day.size()); ++i) {
        if (take(changed[std::size_t(i)], type, span)) {
            day = std::move(changed);
            return true;
        }
    }
    return false;
}

void mergePeriods(DayPeriods& day)
{
    const CJTTimePeriod free{startOfDay, endOfDay, 0};
    for (auto first = day.begin(); first != day.end(); ++first) {
        if (!first->IsHaveAnyEnable())
            continue;
        const int begin = first->begin.secondsOfDay();
        const int end = first->end.secondsOfDay();
        for (auto second = first + 1; second != day.end(); ++second) {
            if (!second->IsHaveAnyEnable())
                continue;
            if (first->IsEnableEqual(*second)) {
                if (begin > second->end.secondsOfDay() || end < second->begin.secondsOfDay())
                    continue;
                widen(*first, *second);
            } else if (first->begin.secondsOfDay() == second->begin.secondsOfDay()
                       && first->end.secondsOfDay() == second->end.secondsOfDay()) {
                first->types |= second->types;
            } else {
                continue;
            }
            *second = free;
        }
    }
}

bool cutHour(DayPeriods& day, int type, int hour, int minute, int places)
{
    const int from = hour * 60 + minute;
    const int to = from + 60;
    DayPeriods changed = day;
    DayPeriods remainders;
    for (CJTTimePeriod& period : changed) {
        const int begin = period.begin.minutesOfDay();
        const int end = period.end.minutesOfDay();
        if (!period.IsEnabled(type) || from >= end || begin >= to)
            continue;
        const bool before = begin < from;
        const bool after = to < end;
        const bool alone = period.IsEnableJustType(type);
        // A period of this type alone keeps one remainder itself.
        if (before && !alone)
            remainders.push_back({period.begin, timeAt(from), 0});
        if (after && (before || !alone))
            remainders.push_back({timeAt(to), period.end, 0});
        if (!alone)
            period.SetEnable(type, false);
        else if (before)
            moveTo(period.end, from);
        else if (after)
            moveTo(period.begin, to);
        else
            period = {startOfDay, endOfDay, 0};
    }
    for (const CJTTimePeriod& remainder : remainders) {
        mergePeriods(changed);
        if (!insertPeriod(changed, type, remainder, places))
            return false;
    }
    day = std::move(changed);
    return true;
}

bool isOn(const DayPeriods& day, int type, int hour, int minute)
{
    const int time = hour * 60 + minute;
    return std::any_of(day.begin(), day.end(), [&](const CJTTimePeriod& period) {
        return period.IsEnabled(type) && period.begin.minutesOfDay() <= time && time < period.end.minutesOfDay();
    });
}

bool toggleHour(DayPeriods& day, int type, int hour, int minute, int places)
{
    const bool on = isOn(day, type, hour, minute);
    mergePeriods(day);
    if (on)
        return cutHour(day, type, hour, 0, places);
    return insertPeriod(day, type, {timeAt(hour * 60), hour == 23 ? endOfDay : timeAt((hour + 1) * 60), 0}, places);
}
