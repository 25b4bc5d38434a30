#pragma once

#include "platform/base/schedule.h"

#include <climits>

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

// Takes the whole hour from the type if the type is on at hour:minute, and adds it otherwise.
bool toggleHour(DayPeriods& day, int type, int hour, int minute, int places = INT_MAX);
