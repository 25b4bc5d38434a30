/*
 * Simulates pan, tilt and zoom, and fills in the PTZ settings of each channel. No timer moves a
 * camera: an order notes the time, and the position is worked out from the time elapsed whenever
 * it is asked for. steerCamera passes orders to a map of cameras, and the function handed to
 * setCameraViews reads positions out of it. The map is shared by the whole process and emptied by
 * putPtz, so a new setup starts from the default view.
 */
#include "simulator/contents.h"

#include "platform/config/ptz.h"
#include "platform/device/cameraview.h"
#include "platform/device/context.h"

#include <QElapsedTimer>

#include <cmath>

using namespace JTDeviceIoCode;

namespace {

// A camera that moves for as long as it is told to.
class SteeredCamera {
public:
    // The first order asks for view() before it starts the clock itself, and a QElapsedTimer that
    // was not started gives no defined time.
    SteeredCamera() { since_.start(); }

    void steer(const PtzOrder& order)
    {
        // Must come first: it settles the way covered under the old command, whose time, direction
        // and speed the next lines replace.
        view_ = view();
        since_.start();
        // view() has no case for GotoPreset, so it stands for no movement.
        command_ = order.stop ? JTPtzCommand::GotoPreset : order.command;
        speed_ = double(order.p2) / 8;
    }

    CameraView view() const
    {
        // With p2 at 4 the speed is 0.5 per second, so 2000 ms give a way of 1.
        const double way = speed_ * double(since_.elapsed()) / 1000;
        CameraView view = view_;
        switch (command_) {
        // At zoom 2 the same time covers half the way.
        case JTPtzCommand::Left: view.pan -= way / view.zoom; break;
        case JTPtzCommand::Right: view.pan += way / view.zoom; break;
        case JTPtzCommand::Up: view.tilt += way / view.zoom; break;
        case JTPtzCommand::Down: view.tilt -= way / view.zoom; break;
        // Zoom changes by a steady factor: a way of 1 multiplies it by e, about 2.72.
        case JTPtzCommand::ZoomIn: view.zoom *= std::exp(way); break;
        case JTPtzCommand::ZoomOut: view.zoom /= std::exp(way); break;
        default: break;
        }
        // Wraps the pan into -2 to 2, so 2.5 becomes -1.5.
        view.pan = std::remainder(view.pan, 4);
        view.tilt = std::clamp(view.tilt, -0.4, 0.4);
        // steer() stores the limited view, so turning back from a limit takes effect at once. The
        // lower limit also keeps zoom away from 0, by which the moves divide.
        view.zoom = std::clamp(view.zoom, 1.0, 8.0);
        return view;
    }

private:
    CameraView view_;
    QElapsedTimer since_;
    JTPtzCommand command_ = JTPtzCommand::GotoPreset; // stands still
    double speed_ = 0;
};

std::map<int, SteeredCamera> cameras;

CJTPTZWatchCfg parkAction(int channel, int channels)
{
    CJTPTZWatchCfg park;
    park.channelCount = channels;
    park.channel = channel;
    park.info.enable = channel % 2 == 0;
    park.info.action = channel % 3 == 0 ? CJTPTZWatchInfo::Preset : CJTPTZWatchInfo::HorizontalRotation;
    park.info.actionMask = 0x1ff;
    park.info.number = 2;
    park.info.waitTime = {30, 5, 720};
    park.info.maxNumber[CJTPTZWatchInfo::Tour] = 8;
    park.info.maxNumber[CJTPTZWatchInfo::Pattern] = 4;
    park.info.maxNumber[CJTPTZWatchInfo::Preset] = 255;
    return park;
}

CJTChannelPTZCfg serialLine(int channel, bool digital, bool camera)
{
    CJTChannelPTZCfg line;
    line.channel = channel;
    line.protocols = {{"PELCO-D"}, {"PELCO-P"}, {"Coaxitron"}};
    // A camera offers no type at all, a digital channel only bit 1, other channels bits 2 to 4.
    line.typeMask = camera ? 0 : digital ? 0b00010 : 0b11100;
    line.type = digital ? CJTChannelPTZCfg::Network : CJTChannelPTZCfg::Rs485;
    line.address = channel + 1;
    return line;
}

PtzTimingTaskRecord timedTasks(int channel)
{
    using Task = PtzTimingTask;
    PtzTimingTaskRecord tasks;
    tasks.enable = channel == 0;
    tasks.waitTime = 30;
    tasks.presetRange = {1, 255};
    tasks.patrolRange = {1, 8};
    tasks.patternRange = {1, 4};
    tasks.days.fill({{0, Task::Tour, 1, CJTTime::ofDay(7), CJTTime::ofDay(18, 30)},
                     {1, Task::Preset, 2, CJTTime::ofDay(18, 30), CJTTime::ofDay(23)}});
    // Saturday and Sunday must be set after fill(), which gives all days the same two tasks.
    tasks.days[Saturday] = {{0, Task::PanoramaScan, 0, CJTTime::ofDay(0), CJTTime::ofDay(23, 59)}};
    tasks.days[Sunday].clear();
    return tasks;
}

}

void steerCamera(const PtzOrder& order)
{
    cameras[order.channel].steer(order);
}

void putPtz(SimulatedDevice& device, bool camera)
{
    cameras.clear();
    setCameraViews([](int channel) {
        // Uses find() instead of [], so that looking at a channel does not add a camera to the
        // map.
        const auto steered = cameras.find(channel);
        return steered == cameras.end() ? CameraView() : steered->second.view();
    });
    // With the camera flag set the name stays free for the handler of putPresets, which also
    // handles turning to a preset.
    if (!camera) {
        device.handle("PTZ", [](const DeviceCall&, IJTConfig* in, IJTConfig*) {
            steerCamera(dynamic_cast<const PtzOrder&>(*in));
            return DeviceResult::Ok;
        });
    }

    CJTPTZCfgClearAbility items;
    items.itemMask = 0b1110111;
    device.put(GetPTZCfgClearAbility, items);
    device.handle(ClearPTZCfg, [](const DeviceCall&, IJTConfig*, IJTConfig*) { return DeviceResult::Ok; });

    CJTPTZOSDCfg osd;
    osd.lensTimeMask = osd.azimuthTimeMask = 0b11111;
    osd.presetTitleTimeMask = 0b11011;
    osd.lensTime = 1;
    osd.azimuthTime = 3;
    osd.presetTitleTime = 4;
    device.put(GetPTZOSDCfg, osd);

    const auto info = device.stored<CJTDeviceInfo>(GetDeviceInfo);
    for (int channel = 0; channel < info.channelCount(); ++channel) {
        device.put(GetPTZWatchCfg, parkAction(channel, info.channelCount()));
        device.put(GetChannelPTZCfg, serialLine(channel, info.IsDigitChannel(channel), camera));
        device.put(CgiItem::TimingTask, channel, timedTasks(channel));

        CJTPtzSmartObjectTrack track;
        track.channel = channel;
        track.enable = channel == 0;
        track.trackTime = {60, 10, 300};
        device.put(GetPtzSmartObjectTrack, track);

        PtzPowerLostMemory memory;
        memory.values = {30, 60, 180, 300};
        memory.current = 60;
        device.put(CgiItem::PowerLostMemory, channel, memory);
    }
}
