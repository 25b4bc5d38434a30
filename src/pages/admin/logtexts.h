#pragma once

#include "platform/config/log.h"

// What a record of the device's log says, in the language of the client.
QString logRecordText(const CJTLogInfo& record);
