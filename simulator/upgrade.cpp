#include "simulator/contents.h"

#include "platform/config/system.h"
#include "platform/device/context.h"

// A newer firmware waits in the cloud. Each look at its progress moves it on; installed, it is the device's version.
void putUpgrade(SimulatedDevice& device, bool)
{
    struct Upgrade {
        bool asked = false;
        bool installed = false;
        int progress = -1;
    };
    const auto upgrade = std::make_shared<Upgrade>();
    device.handle(JTDeviceIoCode::QueryCloudUpgrade, [upgrade](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        auto& info = dynamic_cast<CJTCloudUpgradeInfo&>(*in);
        const bool answered = std::exchange(upgrade->asked, true);
        info.state = upgrade->progress >= 0 ? 2 : !answered ? 1 : upgrade->installed ? 5 : 4;
        info.newVersion = "V6.2.0";
        info.releaseTime = "2026-11-20";
        return DeviceResult::Ok;
    });
    device.handle(JTDeviceIoCode::StartCloudUpgrade, [upgrade](const DeviceCall&, IJTConfig*, IJTConfig*) {
        if (upgrade->installed || upgrade->progress >= 0)
            return -1;
        upgrade->progress = 0;
        return int(DeviceResult::Ok);
    });
    device.handle(JTDeviceIoCode::GetCloudUpgradeProgress,
                  [upgrade, &device](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        if (upgrade->progress < 0)
            return -1;
        auto& info = dynamic_cast<CJTCloudUpgradeInfo&>(*out);
        upgrade->progress += 5;
        info.state = upgrade->progress;
        if (upgrade->progress > 100) {
            info.state = -2;
            upgrade->progress = -1;
            upgrade->installed = true;
            auto own = device.stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
            own.systemVersion = "V6.2.0 Build:2026-11-20";
            device.put(JTDeviceIoCode::GetDeviceInfo, own);
        }
        return int(DeviceResult::Ok);
    });
}
