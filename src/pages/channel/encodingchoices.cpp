#include "pages/channel/encodingchoices.h"

#include "pages/channel/encodingoptions.h"

void EncodingChoices::choose(Field field, int stream, const Choice& choice)
{
    // The sub and the third stream have to fit beside the alarm stream.
    choices_[{field, stream == AlarmStream ? 0 : stream}] = choice;
}

CJTChnCodeCfg EncodingChoices::madeOn(const CJTChnCodeCfg& read, bool isNetwork) const
{
    CJTChnCodeCfg channel = read;
    const auto make = [&](Field first, Field last) {
        for (const auto& [place, choice] : choices_) {
            if (place.first < first || place.first > last)
                continue;
            choice(channel);
            if (isNetwork)
                alarmFollowsMain(channel, read);
        }
    };
    make(Control, FrameRate);
    make(FrameRate, Gop); // once more, since one rate may need the room that another one leaves
    return channel;
}
