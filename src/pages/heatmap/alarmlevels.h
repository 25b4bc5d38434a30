#pragma once

#include "platform/config/heatmap.h"

// From how many people on each level gives an alarm.
using Thresholds = std::array<int, 3>;

constexpr Thresholds HighestThresholds = {38, 39, 40};

// After one of them was edited: each level needs more people than the one below. The minor one gives way to the major,
// the major one to both others, and the critical one to the major.
Thresholds corrected(Thresholds thresholds, LevelRule::Level edited);
