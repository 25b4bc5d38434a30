#pragma once

#include "platform/config/triggeraction.h"

#include <optional>

// What a page shows of the actions: nothing while they could not be read.
inline Linkage shownLinkage(const std::optional<RuleAlarm>& alarm)
{
    Linkage linkage;
    if (alarm)
        linkage = alarm->shown();
    else
        linkage.ability.snapIntervalRange = {}; // offered by default
    linkage.ability.whiteLightDeterrence = false;
    return linkage;
}

// Whether the device has a place for each period.
inline bool hasRoom(std::optional<RuleAlarm> alarm, const Linkage& edited)
{
    return !alarm || alarm->store(edited) == 0;
}
