#include "simulator/contents.h"

#include "platform/config/system.h"

static CJTSplitInfo splitInto(int mode, int views, int channels)
{
    CJTSplitInfo split;
    split.mode = mode;
    for (int first = 0; first + views <= channels; first += views) {
        CJTChannelGroup group;
        group.id = int(split.groups.size()) + 1;
        group.mode = mode;
        group.keyChannel = first;
        for (int channel = first; channel < first + views; ++channel)
            group.channels.push_back(channel);
        split.groups.push_back(group);
    }
    split.currentGroup = split.groups.empty() ? 0 : split.groups.back().id;
    return split;
}

static CJTPatrolCfg tour(int channels)
{
    CJTPatrolCfg tour;
    tour.enable = true;
    tour.intervalSeconds = 10;
    tour.splits = {CJTSplitInfo()};
    tour.currentSplit = 0;
    if (channels > 1) {
        for (const auto& [mode, views] : {std::pair(1, 2), {2, 4}, {3, 8}, {4, 9}, {5, 16}})
            tour.splits.push_back(splitInto(mode, views, channels));
        tour.currentSplit = 2;
        tour.tourGroups = {tour.splits[2].groups[0], tour.splits[2].groups[1], tour.splits[3].groups[1]};
        for (int i = 0; i < int(tour.tourGroups.size()); ++i)
            tour.tourGroups[std::size_t(i)].id = i + 1;
    }
    return tour;
}

static CJTPatrol patrol()
{
    CJTPatrol patrol;
    patrol.enable = true;
    patrol.interval = 1;
    for (int day = Sunday; day <= Saturday; ++day) {
        const bool weekend = day == Sunday || day == Saturday;
        patrol.schedule.AddPeriod(day, {CJTTime::ofDay(weekend ? 0 : 18), CJTTime::ofDay(23, 59, 59),
                                        1 << MotionPeriod});
        if (!weekend)
            patrol.schedule.AddPeriod(day, {CJTTime::ofDay(0), CJTTime::ofDay(7, 30), 1 << MotionPeriod});
        while (patrol.schedule.GetPeriodCount(day) < 6)
            patrol.schedule.AddPeriod(day, {CJTTime::ofDay(0), CJTTime::ofDay(23, 59, 59)});
    }
    return patrol;
}

void putTour(SimulatedDevice& device, bool)
{
    device.put(JTDeviceIoCode::GetPatrolCfg, tour(device.channelCount()));
    device.put(JTDeviceIoCode::GetPatrol, patrol());
}
