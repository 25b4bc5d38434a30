#pragma once

#include "platform/config/advancednetwork.h"

// The key of its name; empty for states that we don't know.
inline const char* adapterStateKey(AdapterState state)
{
    switch (state) {
    case AdapterState::None:
        return "K6237_DeviceDoesNotExist";
    case AdapterState::Disabled:
        return "K6284_Disable";
    case AdapterState::NotConnected:
        return "K6303_NotConnected";
    case AdapterState::Connected:
        return "K6217_Connected";
    }
    return "";
}
