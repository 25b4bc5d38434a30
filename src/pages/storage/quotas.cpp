#include "pages/storage/quotas.h"

qint64 unassignedSpace(const CJTHDDCfg& disks, int channelCount)
{
    qint64 space = disks.totalCapacity;
    for (int channel = 0; channel < channelCount; ++channel) {
        if (const CJTHDDChannelInfo* share = disks.GetHddChannelInfo(channel))
            space -= qint64(share->recQuota) + share->picQuota;
    }
    return space;
}

quint64 groupChannels(const CJTHDDCfg& disks, int group)
{
    quint64 channels = 0;
    for (std::size_t channel = 0; channel < disks.channels.size(); ++channel)
        setBit(channels, int(channel), disks.channels[channel].groups.count(group) != 0);
    return channels;
}

void setGroupChannels(CJTHDDCfg& disks, int group, quint64 channels, int channelCount)
{
    // A mask says nothing of channels beyond it.
    constexpr int MaskChannels = 64;
    for (int channel = 0; channel < std::min(channelCount, MaskChannels); ++channel) {
        CJTHDDChannelInfo* share = disks.GetHddChannelInfo(channel);
        if (!share)
            continue;
        if (testBit(channels, channel))
            share->groups.insert(group);
        else
            share->groups.erase(group);
    }
}

quint64 allGroupChannels(int group, int channelCount)
{
    const bool takesRest = channelCount > MaxGroupChannels && group % 2 == 1;
    const int first = takesRest ? MaxGroupChannels : 0;
    quint64 channels = 0;
    for (int channel = first; channel < std::min(first + MaxGroupChannels, channelCount); ++channel)
        setBit(channels, channel, true);
    return channels;
}
