#pragma once

#include "platform/base/linkage.h"

inline namespace brindle {

// What an alarm level of a counting rule sets off, as records that speak CGI hold it.
struct TriggerAction : ConfigRecord<TriggerAction> {
    Linkage linkage;
    bool levelEnabled = false;

    // For the editors of a linkage. These records have no other actions, whatever else the device can do.
    Linkage shown() const
    {
        Linkage result = linkage;
        for (const auto action : {&LinkageAbility::smartFill, &LinkageAbility::warningLight, &LinkageAbility::whistle,
                                  &LinkageAbility::whistleSchedule, &LinkageAbility::autoTrack,
                                  &LinkageAbility::schedule})
            result.ability.*action = false;
        result.ability.interval = true;
        return result;
    }
    // Cameras do nothing where the user can't see what.
    void store(const CJTAlarmLinkCfg& edited, bool showsPtz)
    {
        linkage.link = edited;
        linkage.link.ptzLinks = cgiPtzLinks(showsPtz ? edited.ptzLinks : std::vector<CJTPTZLink>());
    }
};

// What a rule sets off, and when.
struct RuleAlarm : ConfigRecord<RuleAlarm> {
    TriggerAction action;
    CgiWeekSchedule schedule;

    Linkage shown() const
    {
        Linkage result = action.shown();
        result.schedule = scheduleFromCgi(schedule);
        result.ability.schedule = true;
        return result;
    }
    // Returns how many periods found no place.
    int store(const AlarmActions& edited)
    {
        action.store(edited.link, action.linkage.ability.ptz);
        return scheduleToCgi(edited.schedule, schedule);
    }
};

}
