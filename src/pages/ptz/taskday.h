#pragma once

#include "platform/config/ptz.h"

// The tasks of one day. A day has either one task from its first minute to its last, or several with times of their
// own, each in a row of the editor's table.

using TaskRows = std::array<PtzTimingTask, PtzTimingTaskRecord::MostTasks>;

// Rows without a task have no mode. A task whose own row is taken, or doesn't exist, comes into the first free one.
TaskRows taskRows(const PtzTimingTaskDay& day);
// The tasks of the rows that have a mode.
PtzTimingTaskDay tasksIn(const TaskRows& rows);

// The task that lasts all day, with no mode for a day without any. Nothing for a day in periods.
std::optional<PtzTimingTask> allDayTask(const PtzTimingTaskDay& day);
PtzTimingTaskDay allDay(const PtzTimingTask& task);

// The key of the text that says what is wrong with the times, or nothing. Times that were so before are not judged.
QString refusedTimes(const PtzTimingTaskDay& day, const PtzTimingTaskDay& before = {});

// The tours, patterns or presets to choose from; an empty range for modes without.
Range taskNumbers(const PtzTimingTaskRecord& tasks, int mode);
