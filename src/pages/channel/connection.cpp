/*
 * Turns a channel's connection state into a text key and its stream sizes into one short text.
 */
#include "pages/channel/connection.h"

#include "page/resolutions.h"

QString connectionKey(int state)
{
    switch (state) {
    case CJTChannelState::NotConfigured: return "K6287_NoConfig";
    case CJTChannelState::Disabled: return "K6284_Disable";
    case CJTChannelState::Connecting: return "K6285_Connecting";
    case CJTChannelState::Unauthorised: return "K6286_Unauthorized";
    case CJTChannelState::Connected: return "K6217_Connected";
    case CJTChannelState::NotConnected: return "K6303_NotConnected";
    default: return "K3564_Unknown";
    }
}

QString streamSizes(const CJTChannelState& channel)
{
    QStringList sizes;
    for (const CJTResolutionInfo& stream : channel.resolutions) {
        // A size counts only while the channel is connected: with a valid main stream and no valid
        // sub stream it reads like "1080P/--", and without a connection "--/--".
        const bool known = stream.valid && channel.state == CJTChannelState::Connected;
        sizes << (known ? resolutionLabel(stream.size.width, stream.size.height, 0, false) : "--");
    }
    return sizes.join('/');
}
