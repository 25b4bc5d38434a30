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
    for (const auto& [place, choice] : choices_) {
        choice(channel);
        if (isNetwork)
            alarmFollowsMain(channel, read);
    }
    return channel;
}
