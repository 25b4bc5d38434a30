#pragma once

#include "platform/config/encode.h"

#include <functional>
#include <map>

// What the user has chosen for the streams of a channel. A choice brings along what depends on it, also in other
// streams. So all are made anew on the encoding as it was read: what was only tried leaves no trace.
class EncodingChoices {
public:
    // Each after those that it depends on.
    enum Field { Control, Compression, Profile, Plus, Video, Audio, Resolution, FrameRate, Quality, Bitrate, Gop };
    using Choice = std::function<void(CJTChnCodeCfg& channel)>;

    // In place of what was chosen there before.
    void choose(Field field, int stream, const Choice& choice);
    void forget() { choices_.clear(); }

    CJTChnCodeCfg madeOn(const CJTChnCodeCfg& read, bool isNetwork) const;

private:
    std::map<std::pair<Field, int>, Choice> choices_;
};
