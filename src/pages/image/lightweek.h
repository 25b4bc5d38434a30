#pragma once

#include "platform/config/image.h"

#include <QPoint>

// A part of a day with one light, in seconds since midnight. The end belongs to the next one.
struct LightPeriod {
    int begin = 0;
    int end = 0;
    int light = 0;

    auto tie() const { return std::tie(begin, end, light); }
};

using LightDay = std::vector<LightPeriod>;
using LightWeek = std::array<LightDay, 7>; // from Sunday

// The lights of a LightWeek.
using WeekLight = IlluminationScheduleBlock::Light;

// The period at a minute of the day, or null. Between two, it is the earlier one.
const LightPeriod* periodAt(const LightDay& day, int minute);

// Gives a part of the day, in minutes, another light. False when the day stays as it was: it has no periods, has that
// light there already, or would have more periods than a device keeps.
bool paint(LightDay& day, Range minutes, int light);

// The half hours that a drag between two places of a row covers.
Range draggedMinutes(int from, int to, int width);

LightWeek fromDevice(const IlluminationScheduleBlock& block);
LightWeek fromDevice(const CJTCameraIllScheduleCfg& schedule);
// Days that were not edited stay as they are.
void toDevice(const LightWeek& week, IlluminationScheduleBlock& block);
void toDevice(const LightWeek& week, CJTCameraIllScheduleCfg& schedule);
