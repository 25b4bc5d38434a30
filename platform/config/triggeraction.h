#pragma once

#include "platform/base/linkage.h"

// What an alarm level of a counting rule sets off, as records that speak CGI hold it.
struct TriggerAction : ConfigRecord<TriggerAction> {
    Linkage linkage;
    bool levelEnabled = false;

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

    // For the editors of a linkage.
    Linkage shown() const
    {
        Linkage result = action.linkage;
        result.schedule = scheduleFromCgi(schedule);
        result.ability.schedule = result.ability.interval = true;
        return result;
    }
    void store(const AlarmActions& edited)
    {
        action.store(edited.link, action.linkage.ability.ptz);
        scheduleToCgi(edited.schedule, schedule);
    }
};
