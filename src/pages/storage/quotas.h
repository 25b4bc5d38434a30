#pragma once

#include "platform/config/storage.h"

// How channels share the disks.

// What the quotas of the device's channels leave of the capacity, in MB; negative when they exceed it.
qint64 unassignedSpace(const CJTHDDCfg& disks, int channelCount);

// As many channels as one disk group can take.
constexpr int MaxGroupChannels = 32;

// Channels as a mask: bit n for the channel n.
quint64 groupChannels(const CJTHDDCfg& disks, int group);
void setGroupChannels(CJTHDDCfg& disks, int group, quint64 channels, int channelCount);

// What 'all channels' means for a group. Where they don't fit into one, every other group takes those beyond.
quint64 allGroupChannels(int group, int channelCount);
