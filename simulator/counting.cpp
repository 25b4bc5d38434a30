/*
 * Sets up pass lines with their reports, and the detection of sounds. The rules are stored by
 * channel and build on alarmActions, while the two handlers compute their answers on each call:
 * the counts from a bell curve, the sound level from the time since the setup.
 */
#include "simulator/contents.h"

#include "platform/config/smart.h"
#include "platform/device/context.h"

#include <QElapsedTimer>

#include <cmath>

static CJTSmartEventBase passLine(int channel, bool camera)
{
    CJTSmartEventBase rule;
    static_cast<AlarmActions&>(rule) = alarmActions(channel, camera);
    rule.ruleSupport = rule.enable = rule.osdOverlay = true;
    rule.osdPosition = {400, 600};
    for (int i = 0; i < 4; ++i) {
        CJTSmartEventSub line;
        line.exist = i == 0;
        line.startPoint = {1200 + 1500 * i, 7000};
        line.endPoint = {2600 + 1500 * i, 1800};
        line.directionMask = 0b111;
        line.direction = i % 3;
        rule.subs.push_back(line);
    }
    return rule;
}

void putPassLines(SimulatedDevice& device, bool camera)
{
    CJTSmartEvent rules;
    for (int channel = 0; channel < device.channelCount(); ++channel)
        rules.records[channel] = passLine(channel, camera);
    device.put(JTDeviceIoCode::GetSmartPassLine, rules);

    // People come in the morning and go in the evening, few of them on Sundays.
    device.handle(JTDeviceIoCode::GetPassLineReportCfg, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        auto& report = dynamic_cast<CJTPassLineReportCfg&>(*out);
        const int entries[] = {24, 7, 5, 12};
        // The clamp keeps the index inside the array: type 9 is read as 3 and gives 12 entries.
        report.entryCount = entries[std::clamp(report.reportType, 0, 3)];
        for (std::size_t leaving = 0; leaving < 2; ++leaving) {
            report.data[leaving].clear();
            for (int i = 0; i < report.entryCount; ++i) {
                // With 24 entries the peak lies at 9.6 for the first list and at 16.8 for the
                // second.
                const double busiest = report.entryCount * (leaving ? 0.7 : 0.4);
                // Measured in quarters of the report: with 24 entries, six entries away from the
                // peak is a distance of 1, where 180 has fallen to about 66.
                const double distance = (i - busiest) / (report.entryCount / 4.0);
                report.data[leaving].push_back(int(180 * std::exp(-distance * distance)) + report.date.day % 7);
            }
        }
        return DeviceResult::Ok;
    });
}

void putSounds(SimulatedDevice& device, bool camera)
{
    CJTSmartEvent rules;
    rules.linkAbility = linkageAbility(camera, device.channelCount());
    for (int channel = 0; channel < device.channelCount(); ++channel) {
        CJTSmartEventBase& rule = rules.records[channel];
        static_cast<AlarmActions&>(rule) = alarmActions(channel, camera);
        rule.ruleSupport = rule.levelDisplay = true;
        rule.suddenRise = channel == 9;
        rule.riseSensitivity = {60, 1, 100};
        rule.dropSensitivity = {40, 1, 100};
        rule.threshold = {50, 1, 100};
    }
    device.put(JTDeviceIoCode::GetSmartAudioException, rules);

    const auto clock = std::make_shared<QElapsedTimer>();
    clock->start();
    device.handle(JTDeviceIoCode::GetSmartAudioSurveillance, [clock](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        const double seconds = clock->elapsed() / 1000.0;
        // The two waves add at most 35 either way, so the level stays between 5 and 75.
        dynamic_cast<CJTSmartAudioSurveillance&>(*out).level = int(40 + 25 * std::sin(seconds) + 10 * std::sin(3.7 * seconds));
        return DeviceResult::Ok;
    });
}
