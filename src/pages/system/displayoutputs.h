#pragma once

#include "page/texts.h"
#include "platform/config/system.h"

// What a recorder's video outputs can be set to, as choices for the user. Resolutions are the device's codes.

std::vector<Choice> outputResolutions(const std::vector<int>& codes);
std::vector<Choice> screenResolutions(quint32 mask);
std::vector<Choice> screenModes(const CJTDisplayMode& display);
// The outputs that are set up one by one, in the order of their screens; none while all show the same picture.
std::vector<Choice> screenOutputs(const CJTDisplayMode& display);

// The device restarts to change the screen mode or a screen's resolution.
bool needsRestart(const CJTDisplayMode& before, const CJTDisplayMode& after);
