/*
 * Builds simulated devices that are ready for use: recorders with 16 or 64 channels and a camera
 * with one. A list of area functions fills the new device in a fixed order.
 */
#include "simulator/contents.h"

#include <QDateTime>

const QDateTime& startTime()
{
    // Set by the first call and kept from then on, so this is the moment of first use, not of the
    // program's start.
    static const QDateTime time = QDateTime::currentDateTime();
    return time;
}

std::shared_ptr<SimulatedDevice> SimulatedDevice::ready(bool camera, int channelCount)
{
    auto device = std::make_shared<SimulatedDevice>(camera, channelCount);
    // putEncoding reads the stored device info, which must be there by its turn.
    const auto areas = {
        putAccount,
        putNetwork,
        putAdvancedNetwork,
        putSystem,
        putSmart,
        putAlarms,
        putTour,
        putUpgrade,
        putDisks,
        putRaid,
        putRecording,
        putCloudStorage,
        putEncoding,
        putChannels,
        putImages,
        putLog,
        putMaintenance,
        putPicture,
        putPtz,
        putPassLines,
        putSounds,
        putFaces,
        putFaceDatabases,
        putPlates,
        putHeatmap,
        putDefaults, // takes what the others have put
    };
    for (const auto put : areas)
        put(*device, camera);
    // Taken after the last area, so handlers added later are not in this count.
    device->builtIn_ = device->handlers_.size();
    return device;
}

std::shared_ptr<SimulatedDevice> SimulatedDevice::recorder()
{
    return ready(false, 16);
}

std::shared_ptr<SimulatedDevice> SimulatedDevice::largeRecorder()
{
    return ready(false, 64);
}

std::shared_ptr<SimulatedDevice> SimulatedDevice::camera()
{
    return ready(true, 1);
}
