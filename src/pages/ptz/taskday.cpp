/*
 * Turns a day's list of timed tasks into the forms in which it is edited, and back: a fixed table
 * of rows, or a single task for the whole day. It also checks the times of a day against those it
 * had before, and gives the numbers to choose from for a mode. The functions keep no state between
 * calls.
 */
#include "pages/ptz/taskday.h"

namespace {

constexpr int HighestNumber = 255;
const CJTTime firstMinute = CJTTime::ofDay(0);
const CJTTime lastMinute = CJTTime::ofDay(23, 59);

// An end that is the beginning of the next doesn't count: 8:00-9:00 and 9:00-10:00 go together,
// 8:00-9:30 and 9:00-10:00 don't.
bool overlap(const PtzTimingTask& a, const PtzTimingTask& b)
{
    return a.begin.minutesOfDay() < b.end.minutesOfDay() && b.begin.minutesOfDay() < a.end.minutesOfDay();
}

}

TaskRows taskRows(const PtzTimingTaskDay& day)
{
    TaskRows rows;
    const auto isFree = [](const PtzTimingTask& row) { return row.mode == PtzTimingTask::None; };
    for (const PtzTimingTask& task : day) {
        // If two tasks both claim row 2, the first gets it and the second goes to row 0, when that
        // is free.
        PtzTimingTask* row = elementAt(rows, task.row);
        if (!row || !isFree(*row))
            row = std::find_if(rows.begin(), rows.end(), isFree);
        if (row != rows.end())
            *row = task;
    }
    // Moved tasks and empty rows take the number of their actual place, by which refusedTimes()
    // later finds the same row again.
    for (std::size_t i = 0; i < rows.size(); ++i)
        rows[i].row = int(i);
    return rows;
}

PtzTimingTaskDay tasksIn(const TaskRows& rows)
{
    PtzTimingTaskDay day;
    std::copy_if(rows.begin(), rows.end(), std::back_inserter(day),
                 [](const PtzTimingTask& task) { return task.mode != PtzTimingTask::None; });
    return day;
}

std::optional<PtzTimingTask> allDayTask(const PtzTimingTaskDay& day)
{
    if (day.empty())
        return PtzTimingTask();
    const PtzTimingTask& task = day.front();
    // One task from 00:00 to 23:59 is a whole day; the same task beside another is not.
    const bool lastsAllDay = task.begin.minutesOfDay() == firstMinute.minutesOfDay()
        && task.end.minutesOfDay() == lastMinute.minutesOfDay();
    return day.size() == 1 && lastsAllDay ? std::optional(task) : std::nullopt;
}

PtzTimingTaskDay allDay(const PtzTimingTask& task)
{
    if (task.mode == PtzTimingTask::None)
        return {};
    // Whatever times the task had are replaced by 00:00 and 23:59, by which allDayTask() knows it
    // again.
    return {{0, task.mode, task.number, firstMinute, lastMinute}};
}

QString refusedTimes(const PtzTimingTaskDay& day, const PtzTimingTaskDay& before)
{
    // A changed mode or number doesn't make a task new; only its times and its row count.
    const auto isNew = [&](const PtzTimingTask& task) {
        const PtzTimingTask* old = findBy(before, &PtzTimingTask::row, task.row);
        return !old || old->begin != task.begin || old->end != task.end;
    };
    for (auto task = day.begin(); task != day.end(); ++task) {
        const bool isTaskNew = isNew(*task);
        if (isTaskNew && !(task->begin < task->end))
            return "K4754_ErrMsgAboutTime";
        // Each task is compared with those before it, so each pair is met once. Two overlapping
        // tasks pass if neither is new.
        if (std::any_of(day.begin(), task, [&](const PtzTimingTask& earlier) {
                return (isTaskNew || isNew(earlier)) && overlap(earlier, *task);
            }))
            return "K3337_TimeIntervalCrossing";
    }
    return {};
}

Range taskNumbers(const PtzTimingTaskRecord& tasks, int mode)
{
    const auto bounded = [](const Range& range) {
        // Limits from the device of -1 to 300 become 0 to 255.
        return Range{std::max(range.min, 0), std::min(range.max, HighestNumber)};
    };
    switch (mode) {
    case PtzTimingTask::Tour:
        return bounded(tasks.patrolRange);
    case PtzTimingTask::Pattern:
        return bounded(tasks.patternRange);
    case PtzTimingTask::Preset:
        return bounded(tasks.presetRange);
    default:
        return {0, -1};
    }
}
