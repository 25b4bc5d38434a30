#pragma once

#include "platform/config/channels.h"

// How a channel's connection to its camera reads.
QString connectionKey(int state);
// The main and the sub stream: "1080P/D1".
QString streamSizes(const CJTChannelState& channel);
