#pragma once

#include "platform/base/config.h"
#include "platform/base/values.h"

#include <array>

// How a channel stands with its camera.
struct CJTChannelState {
    enum State { NotConfigured = 1, Disabled, Connecting, Unauthorised, Connected, NotConnected };

    struct Detection {
        bool offered = false;
        bool enable = false;
        bool raised = false;
    };

    int state = NotConfigured;
    Detection motion;
    Detection occlusion;
    Detection videoLoss;
    QString channelName;
    std::array<CJTResolutionInfo, 2> resolutions; // of the main and the sub stream
};

struct CJTChannelsState : ChannelRecords<CJTChannelsState, CJTChannelState> {};
