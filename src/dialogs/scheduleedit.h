#pragma once

#include "platform/base/schedule.h"

#include <QTime>

#include <climits>

constexpr const char* dayKeys[] = {"K3748_Sunday",   "K3749_Monday", "K3750_Tuesday", "K3751_Wednesday",
                                   "K3752_Thursday", "K3753_Friday", "K3754_Saturday"};

// The types of periods, in the order in which editors show them.
struct PeriodType {
    int type;
    const char* text;
    const char* colorKey; // in custom.ini
    const char* color;
};
constexpr PeriodType periodTypes[] = {
    {TimerPeriod, "K6240_Standard", "Color/ColorNormal", "#22AC38"},
    {MotionPeriod, "K6202_MD", "Color/ColorMD", "#0CBFC2"},
    {AlarmPeriod, "K0631_Alarm", "Color/ColorAlarm", "#7D0000"},
};

// The times of a period as time fields show them. 24:00, the end of a day, is its last second there, and a time that no
// clock has leaves the period open on its side.
QTime shownBegin(const CJTTimePeriod& period);
QTime shownEnd(const CJTTimePeriod& period);
// Takes back what they show. Times that they can't show stay, unless they were changed.
void storeTimes(CJTTimePeriod& period, const QTime& begin, const QTime& end);

// What the editors do to the periods of one day. A day has as many places as it has periods: one without any type is
// free. Some devices use only the first places, however many the day holds: these functions take that number.
using DayPeriods = std::vector<CJTTimePeriod>;

// Adds the span for the type. Returns false, with the day unchanged, when no place can take it.
bool insertPeriod(DayPeriods& day, int type, CJTTimePeriod span, int places = INT_MAX);

// Joins periods that touch and have the same types, and types that have the same span. One pass: of a chain of touching
// periods the later ones may be left to the next.
void mergePeriods(DayPeriods& day);

// Takes the hour that starts at hour:minute from the type. Returns false, with the day unchanged, when what remains on
// either side needs a place and there is none.
bool cutHour(DayPeriods& day, int type, int hour, int minute, int places = INT_MAX);

bool isOn(const DayPeriods& day, int type, int hour, int minute);

// Takes the whole hour from the type if the type is on at hour:minute, and adds it otherwise.
bool toggleHour(DayPeriods& day, int type, int hour, int minute, int places = INT_MAX);
