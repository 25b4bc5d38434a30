/*
 * Gives each channel of a simulated device its area covers, regions of interest and on-screen
 * titles, with values that vary by channel. The device info must be stored beforehand, since
 * channel count, names and digital channels come from it. The crop record gathers its channels and
 * is stored once after the loop; the others are stored per channel.
 */
#include "simulator/contents.h"

#include "platform/config/picture.h"
#include "platform/device/context.h"

void putPicture(SimulatedDevice& device, bool)
{
    const auto info = device.stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
    CJTCropCfg crop;
    for (int channel = 0; channel < info.channelCount(); ++channel) {
        CJTChannelAreaCover masks;
        masks.channel = channel;
        masks.enable = channel % 2 == 0;
        masks.slots.resize(4);
        // Gives 0 to 2 covers, which fit the 4 slots. Channel 1 has one cover but is disabled;
        // channel 2 has two and is enabled.
        masks.coverCount = channel % 3;
        for (int i = 0; i < masks.coverCount; ++i) {
            const int left = 700 + 3200 * i;
            masks.slots[std::size_t(i)] = {{left, 900, left + 2100, 2600 + 300 * channel}, true, true};
        }
        device.put(JTDeviceIoCode::GetChannelAreaCover, masks);

        CJTChannelROICfg roi;
        roi.channel = channel;
        roi.thirdStreamOffered = !info.IsDigitChannel(channel);
        for (auto& areas : roi.streams)
            areas.resize(4);
        roi.streams[0][0] = {true, 5, {2400, 3000, 5600, 7600}, "Entrance"};
        roi.streams[0][1] = {false, 3, {600, 600, 2200, 2400}, "Clock"};
        device.put(JTDeviceIoCode::GetChannelROICfg, roi);

        if (!info.IsDigitChannel(channel))
            crop.records[channel] = {channel, 2 * channel};

        CJTChnOSDCfg osd;
        osd.channel = channel;
        // The info must hold a name for each channel it counts.
        osd.channelName = info.channelNames.at(std::size_t(channel));
        osd.channelTitle = {{300, 7500, 1900, 7900}, true, true};
        osd.timeTitle = {{4600, 250, 7900, 650}, true, channel % 4 != 3};
        osd.channelNameOffered = osd.channelTitleOffered = osd.timeTitleOffered = true;
        osd.channelTitleMovable = osd.timeTitleMovable = true;
        device.put(JTDeviceIoCode::GetChnOSDCfg, osd);
    }
    device.put(JTDeviceIoCode::GetCropCfg, crop);
}
