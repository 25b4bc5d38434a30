#pragma once

#include "page/texts.h"

#include <functional>

// Says which channels something is about; an empty one means all.
using ChannelTest = std::function<bool(int channel)>;

// The channels that are analog, or network, like this one.
ChannelTest sameKindAs(int channel);

// The device's channels as users choose among them: "1", and "9-Network" for a network channel.
// The value is the channel, counted from 0.
std::vector<Choice> channelChoices(const ChannelTest& offered = {});

// Lists them in a selector and selects the first, without a signal.
void fillChannels(QComboBox* selector, const ChannelTest& offered = {});
