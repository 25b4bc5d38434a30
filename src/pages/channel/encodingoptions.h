#pragma once

#include "page/texts.h"
#include "platform/config/encode.h"

#include <array>

// What a channel's streams can be set to, and what follows from each choice. The alarm stream is encoded by the
// tables of the main stream and runs in its place.

std::vector<Choice> compressionChoices(const CJTChnCodeCfg& channel, int stream);
// A stream's compression as it is offered: the profiles of H.264 have codes of their own.
int offeredCompression(int compression);
std::vector<Choice> profileChoices(const CJTChnCodeCfg& channel, int stream);

// By area. Those of the sub and the third stream fit beside both the main and the alarm stream.
std::vector<CJTResolutionInfo> resolutionOptions(const CJTChnCodeCfg& channel, int stream);
// The option for a size, or for one that goes by the same name; null when there is none.
const CJTResolutionInfo* findResolution(const std::vector<CJTResolutionInfo>& options, const CJTSize& size);
const CJTResolutionInfo* nearestResolution(const std::vector<CJTResolutionInfo>& options, const CJTSize& size);

// The sub and the third stream run beside the main stream and beside the alarm stream.
int frameRateLimit(const CJTChnCodeCfg& channel, int stream);
// The stream's frame rate as far as it is offered.
int frameRate(const CJTChnCodeCfg& channel, int stream);

// The control that a compression or H.264+ leaves no choice about, if any.
std::optional<int> forcedControl(const CJTStreamCfg& stream);
Range gopRange(const CJTStreamCfg& stream);

// By quality. The two are one choice, seen in two ways.
using Bitrates = std::array<int, CJTChnCodeCfg::Qualities>;
Bitrates bitrates(const CJTChnCodeCfg& channel, int stream);
int nearestQuality(const Bitrates& offered, int bitrate);
// Of the bit rate that the stream has, whatever quality the device names for it.
int currentQuality(const CJTChnCodeCfg& channel, int stream);
Range qualityRange(const CJTChnCodeCfg& channel, int stream, int quality);
// What may be typed where the channel allows it.
Range freeBitrates(const CJTChnCodeCfg& channel, int stream);
// The stream's bit rate was typed, and is none of those offered.
bool isTypedBitrate(const CJTChnCodeCfg& channel, int stream);

// The user's choices. Each brings along what depends on it.
void chooseCompression(CJTChnCodeCfg& channel, int stream, int compression);
void chooseProfile(CJTStreamCfg& stream, int profile);
void chooseResolution(CJTChnCodeCfg& channel, int stream, const CJTSize& size);
void chooseFrameRate(CJTChnCodeCfg& channel, int stream, int fps);
void chooseQuality(CJTChnCodeCfg& channel, int stream, int quality);
void chooseBitrate(CJTChnCodeCfg& channel, int stream, int bitrate);
void switchPlus(CJTStreamCfg& stream, bool on);

// The alarm stream of a network camera has no compression, sound and resolution of its own to edit: it takes those of
// the main stream that are others than before.
void alarmFollowsMain(CJTChnCodeCfg& channel, const CJTChnCodeCfg& before);

// A device restarts when a stream's resolution moves into another group.
bool needsRestart(const CJTChnCodeCfg& before, const CJTChnCodeCfg& after);

// Copies to another channel as far as that one can do it.
void takeEncoding(CJTChnCodeCfg& target, const CJTChnCodeCfg& source, bool isAnalog);
