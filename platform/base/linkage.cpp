#include "platform/base/linkage.h"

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

void copyAlarmLinkToChannel(const CJTAlarmLinkCfg& source, CJTAlarmLinkCfg& target, int fromChannel, int toChannel,
                            int channelCount)
{
    target = source;
    for (quint64 CJTAlarmLinkCfg::*mask :
         {&CJTAlarmLinkCfg::recordMask, &CJTAlarmLinkCfg::tourMask, &CJTAlarmLinkCfg::snapMask})
        target.*mask = maskForChannel(source.*mask, fromChannel, toChannel, channelCount);
}
