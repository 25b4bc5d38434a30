#include "pages/alarm/freeports.h"

NetAlarmPortTable buildPortTable(const NetAlarminPortNum& offered, const NetAlarminBaseAll& bound, int input)
{
    constexpr int MostPorts = 4;
    NetAlarmPortTable table;
    for (const NetAlarminPorts& each : offered.channels) {
        FreeAlarmPorts free{each.channel, {}};
        for (int port = 1; port <= std::min(each.ports, MostPorts); ++port) {
            const auto takes = [&](const NetAlarminBase& other) {
                return other.inputNumber != input + 1 && other.channel == each.channel && other.port == port;
            };
            if (std::none_of(bound.inputs.begin(), bound.inputs.end(), takes))
                free.ports.push_back(port);
        }
        if (!free.ports.empty())
            table.push_back(free);
    }
    return table;
}
