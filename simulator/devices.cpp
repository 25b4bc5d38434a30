#include "simulator/contents.h"

std::shared_ptr<SimulatedDevice> SimulatedDevice::ready(bool camera)
{
    auto device = std::make_shared<SimulatedDevice>();
    for (const auto put : {putAccount, putNetwork, putAdvancedNetwork, putSystem, putSmart, putAlarms, putTour, putUpgrade,
                           putDisks, putRaid, putRecording, putCloudStorage, putEncoding, putLog,
                           putMaintenance, putPicture, putPassLines, putSounds})
        put(*device, camera);
    device->builtIn_ = device->handlers_.size();
    return device;
}

std::shared_ptr<SimulatedDevice> SimulatedDevice::recorder()
{
    return ready(false);
}

std::shared_ptr<SimulatedDevice> SimulatedDevice::camera()
{
    return ready(true);
}
