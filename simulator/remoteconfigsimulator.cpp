#include "simulator/remoteconfigsimulator.h"

#include "platform/device/context.h"
#include "simulator/simulateddevice.h"

LoginRecord RemoteConfigSimulate(RemoteConfigSimulation device)
{
    setDeviceBackend(device == RemoteConfigSimulation::Camera ? SimulatedDevice::camera() : SimulatedDevice::recorder());
    LoginRecord login{};
    qstrncpy(login.url, "bavo://admin:admin@192.168.1.108:9000", sizeof login.url);
    qstrncpy(login.cgiConnection, "192.168.1.108:80", sizeof login.cgiConnection);
    for (const CgiOption option : {CgiOption::Raid, CgiOption::Body, CgiOption::Vehicle, CgiOption::PlateLibrary,
                                   CgiOption::PlateCompare, CgiOption::PlateSnapshot, CgiOption::LightDeterrence})
        login.cgiAbilities[int(option)] = 1;
    return login;
}
