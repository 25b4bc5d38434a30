#pragma once

#include "platform/config/triggeraction.h"
#include "simulator/simulateddevice.h"

class QDateTime;

// What an alarm or rule may set off, and what it does.
LinkageAbility linkageAbility(bool camera, int channelCount);
AlarmActions alarmActions(int channel, bool camera);
// Moves what the live view of the channel shows.
void steerCamera(const PtzOrder& order);
// The same as records that speak CGI hold it.
RuleAlarm ruleAlarm(int channel, bool camera, int channelCount);

// When the simulation began. Devices that are set up one after the other tell the same.
const QDateTime& startTime();

// What the ready devices hold, by area.
void putAccount(SimulatedDevice& device, bool camera);
void putAdvancedNetwork(SimulatedDevice& device, bool camera);
void putAlarms(SimulatedDevice& device, bool camera);
void putChannels(SimulatedDevice& device, bool camera);
void putCloudStorage(SimulatedDevice& device, bool camera);
void putDefaults(SimulatedDevice& device, bool camera);
void putDisks(SimulatedDevice& device, bool camera);
void putEncoding(SimulatedDevice& device, bool camera);
void putFaceDatabases(SimulatedDevice& device, bool camera);
void putFaces(SimulatedDevice& device, bool camera);
void putHeatmap(SimulatedDevice& device, bool camera);
void putImages(SimulatedDevice& device, bool camera);
void putLog(SimulatedDevice& device, bool camera);
void putMaintenance(SimulatedDevice& device, bool camera);
void putNetwork(SimulatedDevice& device, bool camera);
void putPassLines(SimulatedDevice& device, bool camera);
void putPicture(SimulatedDevice& device, bool camera);
void putPlates(SimulatedDevice& device, bool camera);
void putPresets(SimulatedDevice& device);
void putPtz(SimulatedDevice& device, bool camera);
void putRaid(SimulatedDevice& device, bool camera);
void putRecording(SimulatedDevice& device, bool camera);
void putSounds(SimulatedDevice& device, bool camera);
void putSmart(SimulatedDevice& device, bool camera);
void putSystem(SimulatedDevice& device, bool camera);
void putTour(SimulatedDevice& device, bool camera);
void putUpgrade(SimulatedDevice& device, bool camera);
