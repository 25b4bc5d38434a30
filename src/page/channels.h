#pragma once

#include "page/texts.h"

// The device's channels as users choose among them: "1", and "9-Network" for a network channel.
// The value is the channel, counted from 0.
std::vector<Choice> channelChoices();
