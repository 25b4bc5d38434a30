#pragma once

#include "platform/config/alarm.h"

// The alarm ports of a channel that an input may be bound to.
struct FreeAlarmPorts {
    int channel;
    std::vector<int> ports; // counted from 1, at least one
};

using NetAlarmPortTable = std::vector<FreeAlarmPorts>;

// Leaves out what other inputs use. The input is counted from 0.
NetAlarmPortTable buildPortTable(const NetAlarminPortNum& offered, const NetAlarminBaseAll& bound, int input);
