/*
 * Owns the single DeviceContext and decides whether a fisheye function is shown on a channel. That
 * decision goes from cheap to costly: the stored abilities come first, then up to two calls to the
 * device.
 */
#include "platform/device/context.h"

#include "platform/device/device.h"

#include <algorithm>

inline namespace brindle {

void CJTDeviceInfo::boundCounts()
{
    constexpr int Most = 1024;
    // Going through pointers changes the members themselves: -3 becomes 0 and 5000 becomes 1024.
    for (int* count : {&analogChannelCount, &digitalChannelCount, &audioInCount, &audioOutCount, &alarmInCount,
                       &alarmOutCount})
        *count = std::clamp(*count, 0, Most);
}

DeviceContext& deviceContext()
{
    static DeviceContext context;
    return context;
}

bool isFishEyeChannelShown(const DeviceHandle& device, int channel, int function)
{
    if (!device)
        return false;
    if (!deviceContext().offers(FunctionOption::FishEye))
        return true;
    // Channels may have changed their kind since the login.
    CJTDeviceInfo info;
    if (JTDeviceIoControl(device, JTDeviceIoCode::GetDeviceInfo, nullptr, &info) != DeviceResult::Ok)
        return false;
    // The new record holds the counts as the device sent them, and IsDigitChannel() adds them up.
    info.boundCounts();
    if (info.bIsUvr() && !info.IsDigitChannel(channel))
        return true;
    CJTFishEyeChnShow answer;
    answer.channel = channel;
    answer.function = function;
    return JTDeviceIoControl(device, JTDeviceIoCode::GetFishEyeChnShow, nullptr, &answer) == DeviceResult::Ok
        && answer.show;
}

}
