#include "platform/base/schedule.h"

inline namespace brindle {

namespace {

constexpr int MostPeriods = 6; // a day

CJTTime withinDay(const CJTTime& time)
{
    return time.hour < 24 ? CJTTime::ofDay(time.hour, time.minute, time.second) : CJTTime::ofDay(23, 59, 59);
}

std::vector<CJTTimePeriod> periodsWithLength(const std::vector<CJTTimePeriod>& day)
{
    std::vector<CJTTimePeriod> periods;
    for (const CJTTimePeriod& each : day) {
        CJTTimePeriod period{withinDay(each.begin), withinDay(each.end)};
        period.SetEnable(MotionPeriod, each.IsEnabled(MotionPeriod));
        if (period.begin < period.end)
            periods.push_back(period);
    }
    return periods;
}

}

CJTAlarmScheduleCfg scheduleFromCgi(const CgiWeekSchedule& stored)
{
    const auto places = std::size_t(std::clamp(stored.periodsPerDay, 0, MostPeriods));
    CJTAlarmScheduleCfg edited;
    for (std::size_t day = 0; day < edited.days.size(); ++day) {
        std::vector<CJTTimePeriod> used = stored.week.days[day];
        used.resize(places);
        edited.days[day] = periodsWithLength(used);
        edited.days[day].resize(places);
    }
    return edited;
}

int scheduleToCgi(const CJTAlarmScheduleCfg& edited, CgiWeekSchedule& stored)
{
    const auto places = std::size_t(std::clamp(stored.periodsPerDay, 0, MostPeriods));
    const CJTAlarmScheduleCfg shown = scheduleFromCgi(stored);
    std::size_t lost = 0;
    for (std::size_t day = 0; day < edited.days.size(); ++day) {
        if (edited.days[day] == shown.days[day])
            continue;
        std::vector<CJTTimePeriod> periods = periodsWithLength(edited.days[day]);
        if (periods.size() > places) {
            const auto isOff = [](const CJTTimePeriod& period) { return !period.IsHaveAnyEnable(); };
            periods.erase(std::remove_if(periods.begin(), periods.end(), isOff), periods.end());
            lost += std::max(periods.size(), places) - places;
        }
        periods.resize(places);
        stored.week.days[day] = periods;
    }
    return int(lost);
}

}
