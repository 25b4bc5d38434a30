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

inline int periodsWithoutPlace(const std::optional<RuleAlarm>& alarm, const AlarmActions& edited)
{
    return alarm ? RuleAlarm(*alarm).store(edited) : 0;
}
