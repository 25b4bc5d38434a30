#pragma once

#include "page/texts.h"
#include "platform/config/system.h"

// What the tour of the live view shows: a way to split the screen, and a group of channels for its views.
// All texts are keys.

constexpr int SingleView = 0;

QString splitModeText(int mode);

// The channels as users count them; a star marks the key channel of a split view.
QString groupText(const CJTChannelGroup& group);
QString groupTextWithMode(const CJTChannelGroup& group);
// All modes with their groups.
QString splitsText(const std::vector<CJTSplitInfo>& splits);

// The group that the device shows when it splits the screen so. Null when the mode has no groups.
const CJTChannelGroup* currentGroup(const CJTSplitInfo& split);

// What can be shown with this mode: channels for the single view, ids of groups for the others.
std::vector<Choice> viewChoices(const CJTSplitInfo& split, int channelCount);
// Adds what was chosen of these to the tour.
void addToTour(std::vector<CJTChannelGroup>& tour, const CJTSplitInfo& split, int choice);

// The groups that show something, in the order of their modes.
std::vector<CJTChannelGroup> inModeOrder(const std::vector<CJTChannelGroup>& groups);
