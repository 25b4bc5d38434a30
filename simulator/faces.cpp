/*
 * Fills a simulated device with sample face data: detection settings, comparison lists, the alarm
 * overlay and the streams. putFaces goes through the channels and stores what the small builder
 * functions return, then putStreams adds what belongs to the device as a whole, under key -1. The
 * stream settings alone get a handler, which reads and rewrites the stored copy, so a change shows
 * up in the next read.
 */
#include "simulator/contents.h"

#include "platform/config/face.h"

static CJTFaceDetectAdvance advanced(int channel)
{
    CJTFaceDetectAdvance advanced;
    advanced.channel = channel;
    using P = CJTFaceDetectAdvance;
    // Each entry is a value followed by its lowest and highest limit, so a new default has to lie
    // between the other two numbers.
    advanced.params[0] = {1, 0, 4};
    advanced.params[P::CaptureTimes] = {3, 1, 10};
    advanced.params[P::IntervalFrames] = {25, 1, 250};
    advanced.params[3] = {2, 0, 9};
    advanced.params[P::SnapshotThreshold] = {50, 1, 100};
    advanced.params[P::ReferenceBrightness] = {40, 0, 100};
    advanced.params[P::MinDuration] = {5, 1, 60};
    advanced.params[P::FilterTime] = {10, 0, 120};
    advanced.params[P::MinFacePixels] = {40, 30, 600};
    advanced.params[P::MaxFacePixels] = {480, 30, 1080};
    advanced.params[P::ExtendedArea] = {20, 0, 100};
    advanced.params[P::IntervalSeconds] = {2, 1, 30};
    advanced.snapAlgorithmVersion = "3.2.1";
    advanced.compareAlgorithmVersion = "5.0.4";
    advanced.snapModeMask = 0b1111111;
    // Even channels offer face exposure and have it switched on, odd ones do neither, so two
    // channels are enough to meet both cases.
    advanced.faceExposureOffered = advanced.faceExposure = channel % 2 == 0;
    return advanced;
}

static FaceCompareRecord comparing(int channel, bool camera, int channelCount)
{
    FaceCompareRecord compare;
    compare.enable = true;
    compare.similarity = 80;
    compare.compareOptionsOffered = true;
    compare.databases = {{"Staff", 64, 12, true}, {"Visitors", 180, 31, false}, {"Banned", 9, 2, true}};
    // A reference into compare, not a copy: taking the schedule out through it below changes the
    // record that is returned.
    AlarmActions& actions = compare.actions = {alarmActions(channel, camera), linkageAbility(camera, channelCount)};
    compare.actions.whiteLightOnOff = true;
    compare.schedule.periodsPerDay = 6;
    // Moves the week into the comparison's own schedule and leaves an empty one in the actions, so
    // the periods are held in one place.
    compare.schedule.week = std::exchange(actions.schedule, {});
    // Stretches the first period to the end of the day. front() relies on every day having at
    // least one period.
    for (auto& day : compare.schedule.week.days)
        day.front().end = CJTTime::ofDay(24);
    return compare;
}

static FaceDetectionOverlay overlay()
{
    FaceDetectionOverlay overlay;
    overlay.extendedOptions = overlay.imageOsdGroupShown = overlay.alarmSnapGroupShown = overlay.ftpShown = true;
    overlay.qualityMask = 0b111111;
    overlay.quality = 3;
    overlay.uploadModeMask = 0b1111111;
    overlay.uploadMode = 2;
    overlay.prefixMask = 0b11;
    overlay.customPrefix = "gate";
    overlay.resolutionMask = 0b11111;
    overlay.resolution = 1;
    overlay.deviceNumber = "0017";
    overlay.monitorInfo = "North gate";
    overlay.itemMask = 0b111;
    overlay.itemsOn = 0b101;
    overlay.itemOrder = {FaceDetectionOverlay::SnapshotTime, FaceDetectionOverlay::DeviceNumber, 0};
    overlay.osdPosition = {512, 512};
    overlay.statisticsOn = overlay.faceDetectionCount = true;
    return overlay;
}

static void putStreams(SimulatedDevice& device)
{
    FaceDetectionStream streams;
    streams.channelCount = device.channelCount();
    streams.maxStreams = 4;
    streams.videoMask = 0b1;
    streams.pictureMask = 0b1;
    device.put(CgiItem::FaceDetectionStream, -1, streams);
    // A null input means a read, anything else a write. The handler holds the device by reference,
    // so the device must outlive it.
    device.handle(CgiItem::FaceDetectionStream, [&device](const DeviceCall&, IJTConfig* in, IJTConfig* out) {
        auto stored = device.stored<FaceDetectionStream>(CgiItem::FaceDetectionStream, -1);
        if (!in)
            return out->take(stored, *out) ? DeviceResult::Ok : DeviceResult::WrongObject;
        // Takes just the two masks from the caller; channelCount and maxStreams stay as the device
        // set them.
        copyMembers(stored, dynamic_cast<const FaceDetectionStream&>(*in), &FaceDetectionStream::videoMask,
                    &FaceDetectionStream::pictureMask);
        device.put(CgiItem::FaceDetectionStream, -1, stored);
        return DeviceResult::Ok;
    });

    FaceDetectionStreamState state;
    state.useRatio = 37.5f;
    state.videoOk = 0b1;
    state.pictureFail = 0b1;
    device.put(CgiItem::FaceDetectionStreamState, -1, state);
}

void putFaces(SimulatedDevice& device, bool camera)
{
    for (int channel = 0; channel < device.channelCount(); ++channel) {
        device.put(JTDeviceIoCode::GetFaceDetectAdvance, advanced(channel));
        device.put(CgiItem::FaceCompare, channel, comparing(channel, camera, device.channelCount()));
        device.put(CgiItem::FaceBaseInterval, channel, FaceBaseInterval());
        device.put(CgiItem::FaceDetectionOverlay, channel, overlay());
    }
    putStreams(device);
}
