#pragma once

#include <QtGlobal>

#include <vector>

// Channel sets as devices limit them, one bit a channel.
using ChannelMask = quint64;

ChannelMask firstChannels(int count);

// Of these channels, no more than so many can be chosen.
struct ChannelLimit {
    ChannelMask channels = 0;
    int most = 0;
};

// What the user can still change: any choice back, and others while their limit has room.
ChannelMask changeable(const std::vector<ChannelLimit>& limits, ChannelMask chosen);
// The choice and, from the first channel on, as many more as the limits allow.
ChannelMask filledUp(const std::vector<ChannelLimit>& limits, ChannelMask chosen);

// The network channels, counted by themselves, over which a camera with several streams can spread.
struct StreamChannels {
    int count = 0;
    int streams = 0;
    ChannelMask used = 0; // by any camera
    ChannelMask own = 0; // by this one

    // Once all streams are given out, only the last choice can be taken back.
    ChannelMask changeable(ChannelMask chosen, int lastClicked) const;
};
