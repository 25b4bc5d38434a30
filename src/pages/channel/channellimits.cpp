#include "pages/channel/channellimits.h"

#include "platform/base/values.h"

#include <QtAlgorithms>

ChannelMask firstChannels(int count)
{
    return count >= 64 ? ~ChannelMask(0) : (ChannelMask(1) << std::max(count, 0)) - 1;
}

static bool hasRoom(const ChannelLimit& limit, ChannelMask chosen)
{
    return int(qPopulationCount(chosen & limit.channels)) < limit.most;
}

ChannelMask changeable(const std::vector<ChannelLimit>& limits, ChannelMask chosen)
{
    ChannelMask result = 0;
    for (const ChannelLimit& limit : limits)
        result |= hasRoom(limit, chosen) ? limit.channels : limit.channels & chosen;
    return result;
}

ChannelMask filledUp(const std::vector<ChannelLimit>& limits, ChannelMask chosen)
{
    for (int channel = 0; channel < 64; ++channel) {
        if (testBit(changeable(limits, chosen), channel))
            setBit(chosen, channel, true);
    }
    return chosen;
}

ChannelMask StreamChannels::changeable(ChannelMask chosen, int lastClicked) const
{
    const ChannelMask free = firstChannels(count) & ~used;
    if (int(qPopulationCount(chosen | own)) < streams)
        return free;
    ChannelMask last = 0;
    setBit(last, lastClicked, true);
    return free & chosen & last;
}
