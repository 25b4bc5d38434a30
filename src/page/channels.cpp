#include "page/channels.h"

#include "platform/device/context.h"

std::vector<Choice> channelChoices()
{
    const CJTDeviceInfo& device = deviceContext().deviceInfo;
    std::vector<Choice> choices;
    for (int channel = 0; channel < device.channelCount(); ++channel) {
        const QString number = QString::number(channel + 1);
        choices.push_back({device.IsDigitChannel(channel) ? number + "-{K6033_Network}" : number, channel});
    }
    return choices;
}
