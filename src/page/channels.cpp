#include "page/channels.h"

#include "platform/device/context.h"

#include <QComboBox>
#include <QSignalBlocker>

ChannelTest sameKindAs(int channel)
{
    return [channel](int other) {
        const CJTDeviceInfo& device = deviceContext().deviceInfo;
        return device.IsDigitChannel(other) == device.IsDigitChannel(channel);
    };
}

std::vector<Choice> channelChoices(const ChannelTest& offered)
{
    const CJTDeviceInfo& device = deviceContext().deviceInfo;
    std::vector<Choice> choices;
    for (int channel = 0; channel < device.channelCount(); ++channel) {
        if (offered && !offered(channel))
            continue;
        const QString number = QString::number(channel + 1);
        choices.push_back({device.IsDigitChannel(channel) ? number + "-{K6033_Network}" : number, channel});
    }
    return choices;
}

void fillChannels(QComboBox* selector, const ChannelTest& offered)
{
    const QSignalBlocker quiet(selector);
    setChoices(selector, channelChoices(offered));
    selector->setCurrentIndex(0);
}
