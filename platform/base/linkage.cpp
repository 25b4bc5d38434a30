#include "platform/base/linkage.h"

#include <map>

inline namespace brindle {

static quint64 maskForChannel(quint64 mask, int from, int to, int channelCount)
{
    const quint64 shown = channelCount >= 64 ? ~quint64(0) : (quint64(1) << std::max(channelCount, 0)) - 1;
    quint64 itself = 0;
    setBit(itself, from, true);
    if (itself == 0 || (mask & shown) != itself)
        return mask;
    mask &= ~shown;
    if (to < channelCount)
        setBit(mask, to, true);
    return mask;
}

std::vector<CJTPTZLink> cgiPtzLinks(const std::vector<CJTPTZLink>& links)
{
    std::map<int, CJTPTZLink> byChannel;
    for (const CJTPTZLink& link : links) {
        if (link.action != CJTPTZLink::None && link.channel >= 1 && link.channel <= 64)
            byChannel[link.channel] = link;
    }
    std::vector<CJTPTZLink> result;
    for (const auto& [channel, link] : byChannel)
        result.push_back(link);
    if (result.empty())
        result.emplace_back();
    return result;
}

void copyAlarmLinkToChannel(const CJTAlarmLinkCfg& source, CJTAlarmLinkCfg& target, int fromChannel, int toChannel,
                            int channelCount)
{
    target = source;
    for (quint64 CJTAlarmLinkCfg::*mask :
         {&CJTAlarmLinkCfg::recordMask, &CJTAlarmLinkCfg::tourMask, &CJTAlarmLinkCfg::snapMask})
        target.*mask = maskForChannel(source.*mask, fromChannel, toChannel, channelCount);
}

}
