#include "simulator/contents.h"

std::shared_ptr<SimulatedDevice> SimulatedDevice::ready(bool camera)
{
    auto device = std::make_shared<SimulatedDevice>();
    putSystem(*device, camera);
    putAccount(*device, camera);
    putNetwork(*device, camera);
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
