#pragma once

#include "platform/config/storage.h"

// Switches one of a channel's uploads. Of the general and the event recordings one stays on at least. So it is
// with the two streams, unless the device uploads only one of them: then switching one off switches the other on.
void chooseUpload(CJTCloudChannelInfo& channel, bool CJTCloudChannelInfo::*upload, bool on, bool dualStream);
