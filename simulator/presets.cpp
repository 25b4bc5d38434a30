/*
 * Plays a camera that takes 800 ms to turn to a preset and keeps its own smart event rules for
 * each one. Orders enter through the PTZ handler: going to a preset starts the timer of
 * TurningCamera, and other orders go on to steerCamera. The rules in force live in the device's
 * records, while views_ holds a copy per preset, saved when the camera leaves and put back when it
 * arrives.
 */
#include "simulator/contents.h"

#include "platform/config/ptz.h"
#include "platform/config/smart.h"

#include <QTimer>

using namespace JTDeviceIoCode;

namespace {

void mirror(CJTSmartEventSub& region)
{
    // On a width of 8192 an x of 1000 becomes 7192.
    const auto turn = [](QPoint& point) { point.setX(8192 - point.x()); };
    turn(region.startPoint);
    turn(region.endPoint);
    std::for_each(region.areaPoints.begin(), region.areaPoints.end(), turn);
}

// A camera takes its time to turn, and keeps its rules for each preset. Until it is there it answers with those of
// the old view.
class TurningCamera {
public:
    explicit TurningCamera(SimulatedDevice& device)
        : device_(device)
    {
        timer_.setSingleShot(true);
        timer_.setInterval(800);
        timer_.callOnTimeout([this] { arrive(); });
    }

    void turnTo(int number)
    {
        // An order during a turn only changes the target and restarts the timer. Saving again then
        // would mix rules already written for the target into the old view.
        if (!timer_.isActive()) {
            from_ = device_.stored<CJTPTZSmartCurrentPreset>(GetPTZSmartCurrentPreset).preset;
            views_[from_] = rules();
        }
        // Orders count presets from 1, views_ and the stored current preset from 0.
        target_ = number - 1;
        timer_.start();
    }

private:
    using Rules = std::map<quint32, CJTSmartEvent>;

    Rules rules() const
    {
        Rules rules;
        for (quint32 code = GetSmartCrossLine; code <= GetSmartAreaIntrusion; code += 2)
            rules[code] = device_.stored<CJTSmartEvent>(code);
        return rules;
    }

    void arrive()
    {
        // A preset reached for the first time starts from the old view, mirrored below; a known
        // one keeps its own rules.
        const auto [view, isNew] = views_.try_emplace(target_, views_.at(from_));
        const Rules now = rules();
        for (auto& [code, rules] : view->second) {
            CJTSmartEventBase& rule = rules.records.at(0);
            const CJTSmartEventBase& written = now.at(code).records.at(0);
            if (written.smartPreset == target_ + 1)
                rule = written; // sent while the camera was turning
            else if (isNew)
                mirror(rule.subs.front());
            rule.smartPreset = target_ + 1;
            device_.put(code, rules);
        }
        CJTPTZSmartCurrentPreset preset;
        preset.preset = target_;
        device_.put(GetPTZSmartCurrentPreset, preset);
    }

    SimulatedDevice& device_;
    QTimer timer_;
    std::map<int, Rules> views_; // by preset, counted from 0 like these
    int from_ = 0;
    int target_ = 0;
};

}

void putPresets(SimulatedDevice& device)
{
    CJTPtzPresetPointCfg points;
    points.presets = {{1, "Gate"}, {2, "Parking lot"}, {5, {}}};
    CJTPTZSmartCurrentPreset current;
    current.preset = 1;
    device.put(GetPtzAdvCfg, CJTPtzAdvCfg());
    device.put(GetPtzPresetPointCfg, points);
    device.put(GetPTZSmartCurrentPreset, current);
    device.handle("PTZ", [camera = std::make_shared<TurningCamera>(device)](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        const auto& order = dynamic_cast<const PtzOrder&>(*in);
        if (order.command == JTPtzCommand::GotoPreset)
            camera->turnTo(int(order.p2));
        else
            steerCamera(order);
        return DeviceResult::Ok;
    });
}
