#include "pages/image/lightweek.h"

#include <QTime>

namespace {

constexpr int HalfHour = 30;
constexpr int MinutesPerDay = 24 * 60;

CJTTime timeOfDay(int seconds)
{
    return CJTTime::ofDay(seconds / 3600, seconds / 60 % 60, seconds % 60);
}

// Within the day, whatever the device says.
int secondsOf(const CJTTime& time)
{
    if (time.hour == 24)
        return MinutesPerDay * 60;
    return QTime::isValid(time.hour, time.minute, time.second) ? time.secondsOfDay() : 0;
}

// Devices keep the last second of a period, 07:59:59, and leave free places at 0.
template <class LightOf>
LightWeek readWeek(const IllumWeek& stored, LightOf lightOf)
{
    LightWeek week;
    for (std::size_t day = 0; day < week.size(); ++day) {
        for (const IllumWeek::Period& period : stored.days[day]) {
            const int begin = secondsOf(period.begin);
            const int end = secondsOf(period.end);
            if (end != 0)
                week[day].push_back({begin, period.end.second == 59 ? end + 1 : end, lightOf(period.light)});
        }
    }
    return week;
}

template <class LightOf>
void writeWeek(const LightWeek& week, IllumWeek& stored, LightOf lightOf)
{
    const LightWeek shown = readWeek(stored, lightOf); // the lights are numbered the same both ways
    for (std::size_t day = 0; day < week.size(); ++day) {
        if (week[day] == shown[day])
            continue;
        stored.days[day].clear();
        for (const LightPeriod& period : week[day]) {
            const CJTTime last = timeOfDay(period.end - 1);
            stored.days[day].push_back({lightOf(period.light), timeOfDay(period.begin), last, true});
        }
    }
}

int swapWarmAndInfrared(int light)
{
    static_assert(int(CJTCameraIllScheduleCfg::Infrared) == WeekLight::Warm
                  && int(CJTCameraIllScheduleCfg::Warm) == WeekLight::Infrared);
    switch (light) {
    case WeekLight::Warm: return WeekLight::Infrared;
    case WeekLight::Infrared: return WeekLight::Warm;
    default: return WeekLight::Smart;
    }
}

int sameLight(int light)
{
    return light;
}

}

const LightPeriod* periodAt(const LightDay& day, int minute)
{
    const auto found = std::find_if(day.begin(), day.end(), [minute](const LightPeriod& period) {
        return period.begin / 60 <= minute && minute <= period.end / 60;
    });
    return found == day.end() ? nullptr : &*found;
}

bool paint(LightDay& day, Range minutes, int light)
{
    const LightPeriod* first = periodAt(day, minutes.min);
    if (day.empty() || minutes.min >= minutes.max
        || (first && first == periodAt(day, minutes.max) && first->light == light))
        return false;

    const LightPeriod painted{minutes.min * 60, minutes.max * 60, light};
    LightDay cut;
    for (const LightPeriod& period : day) {
        if (period.begin < painted.begin)
            cut.push_back({period.begin, std::min(period.end, painted.begin), period.light});
    }
    cut.push_back(painted);
    for (const LightPeriod& period : day) {
        if (period.end > painted.end)
            cut.push_back({std::max(period.begin, painted.end), period.end, period.light});
    }

    LightDay merged;
    for (const LightPeriod& period : cut) {
        if (!merged.empty() && merged.back().light == period.light && merged.back().end == period.begin)
            merged.back().end = period.end;
        else
            merged.push_back(period);
    }
    if (merged.size() > IllumWeek::PeriodsPerDay)
        return false;
    day = merged;
    return true;
}

Range draggedMinutes(int from, int to, int width)
{
    if (width <= 0)
        return {};
    const auto minuteAt = [width](int x) { return int(qBound(0, x, width) * double(MinutesPerDay) / width); };
    const auto [low, high] = std::minmax({minuteAt(from), minuteAt(to)});
    if (low == high)
        return {};
    return {(low - 1) / HalfHour * HalfHour, ((high - 1) / HalfHour + 1) * HalfHour};
}

LightWeek fromDevice(const IlluminationScheduleBlock& block)
{
    return readWeek(block.week, sameLight);
}

LightWeek fromDevice(const CJTCameraIllScheduleCfg& schedule)
{
    return readWeek(schedule, swapWarmAndInfrared);
}

void toDevice(const LightWeek& week, IlluminationScheduleBlock& block)
{
    writeWeek(week, block.week, sameLight);
}

void toDevice(const LightWeek& week, CJTCameraIllScheduleCfg& schedule)
{
    writeWeek(week, schedule, swapWarmAndInfrared);
}
