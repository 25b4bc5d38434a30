#pragma once

#include "remoteconfig.h"

enum class RemoteConfigSimulation { Recorder, Camera };

// For trying the panel without a device: from now on a simulated one, fresh from the factory, answers all logins of
// this program. Returns a login for it.
extern "C" REMOTE_CONFIG_API LoginRecord RemoteConfigSimulate(RemoteConfigSimulation device);
