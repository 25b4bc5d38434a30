#pragma once

#include "platform/base/config.h"
#include "platform/base/values.h"

#include <array>
#include <vector>

inline namespace brindle {

enum JTEmWeekday { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

enum JTEmDefenseType { MotionPeriod = 1, AlarmPeriod = 2, TimerPeriod = 4 };

struct CJTTimePeriod {
    CJTTime begin;
    CJTTime end;
    quint32 types = 0; // bit n for the type n

    bool IsEnabled(int type) const { return testBit(types, type); }
    void SetEnable(int type, bool on) { setBit(types, type, on); }
    bool IsEnableJustType(int type) const { return types == quint32(1) << type; }
    void setEnableJustType(int type) { types = quint32(1) << type; }
    bool IsEnableEqual(const CJTTimePeriod& other) const { return types == other.types; }
    bool IsHaveAnyEnable() const { return types != 0; }

    auto tie() const { return std::tie(begin, end, types); }
};

struct CJTAlarmScheduleCfg {
    std::array<std::vector<CJTTimePeriod>, 7> days;

    int GetPeriodCount(int day) const { return day < 0 || day > Saturday ? 0 : int(days[std::size_t(day)].size()); }
    CJTTimePeriod* GetPeriod(int day, int index)
    {
        return index < 0 || index >= GetPeriodCount(day) ? nullptr : &days[std::size_t(day)][std::size_t(index)];
    }
    const CJTTimePeriod* GetPeriod(int day, int index) const
    {
        return const_cast<CJTAlarmScheduleCfg*>(this)->GetPeriod(day, index);
    }
    void AddPeriod(int day, const CJTTimePeriod& period)
    {
        if (day >= Sunday && day <= Saturday)
            days[std::size_t(day)].push_back(period);
    }

    auto tie() const { return std::tie(days); }
};

// The week of a record that speaks CGI: a period is on when it has the type MotionPeriod, and days may end at 24:00.
// Such a record holds one of these, a page edits scheduleFromCgi() of it and stores that with scheduleToCgi().
struct CgiWeekSchedule : ConfigRecord<CgiWeekSchedule> {
    int periodsPerDay = 0; // up to 6, the device's own
    CJTAlarmScheduleCfg week;
};

// As editors take it: ending at 23:59:59, with the periods first and free places after them.
CJTAlarmScheduleCfg scheduleFromCgi(const CgiWeekSchedule& stored);
// Returns how many periods found no place. Those that are switched off stay while there is room, and days that were not
// edited stay as they are.
int scheduleToCgi(const CJTAlarmScheduleCfg& edited, CgiWeekSchedule& stored);

}
