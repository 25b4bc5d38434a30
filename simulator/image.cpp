/*
 * Simulates the picture settings of the cameras on a device. putImages builds a record for each
 * channel, with a profile for each image mode and part of the day, and keeps them together under
 * one code. The set commands come from the table in sections(), which says which fields a command
 * may change; they and the restore command go through one shared function that loads the records,
 * edits one, notes its new look and stores them again. The looks are passed on to the camera view,
 * so an edit can be seen in the test picture.
 */
#include "simulator/contents.h"

#include "platform/config/image.h"
#include "platform/device/cameraview.h"
#include "platform/device/context.h"

namespace {

using Info = CJTImageInfo;
using Channel = CJTCameraImageChnCfg;

// Copies one setting from a request. For a Ranged setting just the value is taken, so the device
// keeps its own limits: a stored {50, 0, 100} that is sent a value of 70 becomes {70, 0, 100}.
template <class T>
void takeValue(T& stored, const T& sent)
{
    if constexpr (std::is_same_v<T, Ranged>)
        stored.value = sent.value;
    else
        stored = sent;
}

using Take = std::function<void(Channel& stored, const Channel& sent)>;

// The fields that belong to a section, out of each profile.
template <class... Field>
Take profileFields(Field... field)
{
    // The member pointers are captured by value, so the step can be kept after this call. Each
    // stored profile is matched with the sent one for the same mode and part of the day; where the
    // request has none, the stored profile stays unchanged.
    return [=](Channel& stored, const Channel& sent) {
        for (auto& [place, info] : stored.profiles) {
            if (const Info* from = sent.GetImageInfo(place.first, place.second))
                (takeValue(info.*field, from->*field), ...);
        }
    };
}

// The counterpart for fields that sit on the channel itself and not in a profile.
template <class... Field>
Take channelFields(Field... field)
{
    return [=](Channel& stored, const Channel& sent) { (takeValue(stored.*field, sent.*field), ...); };
}

// A set command and the steps it runs, in order.
struct Section {
    quint32 code;
    std::vector<Take> take;
};

// A field that is missing from a command's row is ignored when that command arrives, so a new
// setting has to be added here before it can be saved. The masks that say what the device supports
// are left out on purpose of the table: a request cannot change them.
std::vector<Section> sections()
{
    // Used by two commands, the plain colour one and the one by period, so both save the same
    // basic values.
    const Take colors = profileFields(&Info::brightness, &Info::contrast, &Info::saturation, &Info::sharpness,
                                      &Info::hue);
    return {
        {JTDeviceIoCode::SetImageColor, {colors}},
        {JTDeviceIoCode::SetImageColorByPeriod,
         {colors, channelFields(&Channel::dayStart, &Channel::dayEnd),
          profileFields(&Info::color, &Info::colorSection, &Info::noiseSetting, &Info::periodStart, &Info::periodEnd)}},
        {JTDeviceIoCode::SetImageIris, {profileFields(&Info::irisMode, &Info::iris)}},
        {JTDeviceIoCode::SetImageExposure,
         {profileFields(&Info::exposureMode, &Info::expTimeManual, &Info::expTimeAuto, &Info::expTimeLprDay,
                        &Info::expTimeLprNight, &Info::gain, &Info::gainLprDay, &Info::gainLprNight,
                        &Info::antiFlicker, &Info::lprMode, &Info::exposureCompensation)}},
        {JTDeviceIoCode::SetImageNoiseReduction, {profileFields(&Info::nrLevel)}},
        {JTDeviceIoCode::SetImageBacklight,
         {profileFields(&Info::backlightMode, &Info::backlightLevel, &Info::backlightArea,
                        &Info::customBacklightArea)}},
        {JTDeviceIoCode::SetImageMirror, {profileFields(&Info::mirrorMode, &Info::rotateMode)}},
        {JTDeviceIoCode::SetImageWDR, {profileFields(&Info::wdrMode, &Info::wdrLevel, &Info::wdrLevelD)}},
        {JTDeviceIoCode::SetImageDayNight,
         {profileFields(&Info::dayNightMode, &Info::switchingMode, &Info::sensitivity, &Info::sensitivityAlt,
                        &Info::filterTime, &Info::fillLightType, &Info::preventExposure)}},
        {JTDeviceIoCode::SetImageDefog, {profileFields(&Info::defogMode, &Info::defogLevel)}},
        {JTDeviceIoCode::SetImageFillLight,
         {profileFields(&Info::fillLightMode, &Info::fillLightHighBeam, &Info::fillLightShortBeam)}},
        {JTDeviceIoCode::SetImageSmartLight, {profileFields(&Info::smartLightMode, &Info::smartLightLevel)}},
        {JTDeviceIoCode::SetImageWhiteBalance, {profileFields(&Info::wbMode, &Info::wbRedGain, &Info::wbBlueGain)}},
        {JTDeviceIoCode::SetImageMode, {channelFields(&Channel::imageMode, &Channel::dayStart, &Channel::dayEnd)}},
        {JTDeviceIoCode::SetImageInputMode, {profileFields(&Info::inputMode)}},
        {JTDeviceIoCode::SetImageFillLight2,
         {profileFields(&Info::warmLightMode, &Info::warmLevelLeft, &Info::warmLevelRight, &Info::warmLimitLeft,
                        &Info::warmLimitRight, &Info::warmDelay)}},
        {JTDeviceIoCode::SetImageEIS, {profileFields(&Info::eis)}},
        {JTDeviceIoCode::SetImageIlluminatorDelay,
         {profileFields(&Info::smartIllumMode, &Info::smartIllumLevel, &Info::illumDelay)}},
        {JTDeviceIoCode::SetImageIllSchedule, {profileFields(&Info::illumSchedule)}},
    };
}

template <class... Ability>
quint32 bits(Ability... ability)
{
    // The enumerators are bit positions, not ready masks: positions 0 and 3 would give 0b1001. At
    // least one argument is needed, since an empty fold over | does not compile.
    return ((quint32(1) << int(ability)) | ...);
}

// Builds one profile with its limits and starting values. A camera gets the full set of lamps; the
// channels of another device differ by their number modulo 4, so that four neighbouring channels
// cover different sets of abilities. Remainder 0 keeps the common set as it is.
Info profile(bool camera, int channel, int dayPart)
{
    using A = ImageAbility;
    using B = ImageAbility2;
    Info info;
    info.abilityMask = bits(A::Exposure, A::Backlight, A::WideDynamicRange, A::Iris, A::DayNight, A::Mirror,
                            A::NoiseReduction, A::Defog, A::SmartLight, A::InfraredLamp, A::Rotation, A::WhiteBalance,
                            A::CameraDelay);
    info.abilityMask2 = bits(B::InputMode, B::NoiseList);
    // The general profile counts as day here and so gets brightness 50 and gain 30, against 60 and
    // 60 at night.
    const bool isNight = dayPart == DayPart::Night;
    info.brightness = isNight ? 60 : 50;
    info.noiseSetting = 2;
    // Differs from the basic brightness of 50 or 60, so switching to this colour section makes a
    // visible change.
    info.color[1].brightness = 65;
    info.periodStart = CJTTime::ofDay(7);
    info.periodEnd = CJTTime::ofDay(19);

    info.exposureModeMask = 0b10011;
    info.perModeValues = true;
    info.expTimes = {25, 50, 100, 250, 500, 1000, 2000, 10000};
    info.expTimeFirst = 1;
    info.expTimeManual = info.expTimeAuto = info.expTimeLprNight = 2;
    info.expTimeLprDay = 5;
    info.gain = {isNight ? 60 : 30, 0, 100};
    info.gainLprDay = 20;
    info.gainLprNight = 40;
    info.antiFlickerMask = 0b111;
    info.exposureCompensation = 50;
    info.irisMask = 0b111;
    info.iris = {40, 0, 100};
    info.irisLevelInAuto = true;

    info.backlightMask = 0b111;
    info.backlightLevel = {30, 0, 100};
    info.wdrMask = 0b110001;
    info.wdrLevel = {50, 0, 100};
    info.wdrLevelD = 40;
    info.wdrConfirm = camera;
    info.wbMask = 0b111;
    info.wbRedGain = {55, 0, 100};
    info.wbBlueGain = {45, 0, 100};

    info.dayNightModeMask = info.switchingModeMask = 0b111;
    info.sensitivity = {50, 1, 100};
    info.sensitivityAltUsed = true;
    info.sensitivityAlt = 50;
    info.filterTime = {5, 1, 120};
    info.fillLightMode = info.warmLightMode = info.smartIllumMode = LampMode::Auto;
    info.fillLightModeMask = info.warmLightModeMask = info.smartIllumModeMask = 0b111;
    info.fillLightLevelMask = 0b110;
    info.fillLightLevelRange = info.warmLevelRange = info.warmLimitRange = {0, 100};
    info.fillLightHighBeam = info.warmLevelLeft = 60;
    info.fillLightShortBeam = info.warmLevelRight = 40;
    // The beams set above add up to 60 + 40 = 100, which stays below this total.
    info.fillLightBeamTotal = info.warmBeamTotal = 120;
    info.warmLimitLeft = info.warmLimitRight = 80;
    info.warmDelay = info.illumDelay = {30, 10, 300};
    info.smartIllumLevel = {70, 0, 100};

    info.mirrorMask = info.rotateMask = 0b1111;
    info.inputModeMask = 0b111;
    info.inputMode = InputMode::Normal;
    info.nrLevels = {1, 2, 3, 4, 5};
    info.nrLevel = 3;
    info.defogMask = info.smartLightMask = 0b111;
    info.defogLevel = 50;
    info.smartLightLevel = {50, 0, 100};

    if (camera) {
        info.fillLightTypeSelectable = true;
        info.fillLightTypeMask = 0b1111;
        info.fillLightType = FillLight::Smart;
        // Adds to the abilities set at the top; the last branch below replaces them instead.
        info.abilityMask2 |= bits(B::InfraredBeams, B::WarmLimit, B::WarmSides, B::Schedule, B::CameraDelay);
        using Schedule = CJTCameraIllScheduleCfg;
        // Three periods that fill the whole day. Each ends one second before the next begins, so
        // they neither overlap nor leave a gap.
        for (auto& day : info.illumSchedule.days) {
            day = {{Schedule::Infrared, CJTTime::ofDay(0), CJTTime::ofDay(5, 59, 59), true},
                   {Schedule::Smart, CJTTime::ofDay(6), CJTTime::ofDay(17, 59, 59), true},
                   {Schedule::Warm, CJTTime::ofDay(18), CJTTime::ofDay(23, 59, 59), true}};
        }
    } else if (channel % 4 == 1) {
        info.fillLightTypeSelectable = true;
        info.fillLightTypeMask = 0b111;
        info.abilityMask2 |= bits(B::InfraredBeams, B::WarmLimit, B::WarmBeams);
    } else if (channel % 4 == 2) {
        info.abilityMask |= bits(A::ColorByPeriod);
    } else if (channel % 4 == 3) {
        // Plain assignment drops the common abilities and leaves mirror and day/night. The values
        // filled in above stay in the profile, but are no longer announced.
        info.abilityMask = bits(A::Mirror, A::DayNight);
        info.abilityMask2 = 0;
    }
    return info;
}

Channel image(bool camera, int channel)
{
    Channel image;
    image.channel = channel;
    image.modeMask = 0b111;
    // Decides whether the fifth profile is added below. On a device that is not a camera, channel
    // 2 has it and channel 1 makes do with the four for automatic and regular mode.
    image.generalProfileOffered = camera || channel % 4 == 2;
    image.eisOffered = image.antiFlickerOffered = camera || channel % 2 == 0;
    image.dayStart = CJTTime::ofDay(6, 30);
    image.dayEnd = CJTTime::ofDay(18, 30);
    for (const int mode : {ImageMode::Auto, ImageMode::Regular}) {
        for (const int part : {DayPart::Day, DayPart::Night})
            image.profiles[{mode, part}] = profile(camera, channel, part);
    }
    if (image.generalProfileOffered)
        image.profiles[{ImageMode::General, DayPart::General}] = profile(camera, channel, DayPart::General);
    return image;
}

// The current look by channel, shared by the handlers that write it and the callback that reads
// it. It is global to the file and not part of a device, so putImages has to empty it.
std::map<int, CameraLook> looks;

// The test picture knows no night.
CameraLook lookOf(const Channel& image)
{
    // General mode has a profile of its own; for the other modes the day profile stands in,
    // whatever the time.
    const int part = image.imageMode == ImageMode::General ? DayPart::General : DayPart::Day;
    const Info* info = image.GetImageInfo(image.imageMode, part);
    if (!info)
        return {};
    const bool byPeriod = image.imageMode == ImageMode::Auto && info->offers(ImageAbility::ColorByPeriod);
    // Colours by period count just in automatic mode and where the profile offers them. If the
    // section has no entry, the pointer is null and the profile's basic colours are used. With
    // section 1 on channel 2 the brightness is 65 and not 50.
    const CJTCameraEffectCfg* period = byPeriod ? elementAt(info->color, info->colorSection) : nullptr;
    const CJTCameraEffectCfg& colors = period ? *period : *info;
    // The lowest two bits of the mirror mode become two separate flags, so mode 3 sets both and
    // mode 2 just the second.
    return {colors.brightness, colors.contrast, colors.saturation, testBit(info->mirrorMode, 0),
            testBit(info->mirrorMode, 1), info->rotateMode};
}

IlluminationScheduleBlock lightSchedule()
{
    IlluminationScheduleBlock block;
    for (auto& day : block.week.days) {
        day = {{IlluminationScheduleBlock::Infrared, CJTTime::ofDay(0), CJTTime::ofDay(6, 59, 59), true},
               {IlluminationScheduleBlock::Smart, CJTTime::ofDay(7), CJTTime::ofDay(23, 59, 59), true}};
    }
    // One light with two adjustable values and one with a single value, so both layouts occur.
    block.fillLights[0] = {1, 0b111, {{60, 0, 100}, {40, 0, 100}}, 120};
    block.fillLights[1] = {2, 0b111, {{50, 0, 100}}, 0};
    block.preventExposureOffered = true;
    return block;
}

}

void putImages(SimulatedDevice& device, bool camera)
{
    // The device info must already be stored, because the number of channels is read from it.
    const auto info = device.stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
    CJTCameraImageCfg images;
    for (int channel = 0; channel < info.channelCount(); ++channel) {
        images.records[channel] = image(camera, channel);
        device.put(CgiItem::IlluminationSchedule, channel, lightSchedule());
    }
    device.put(JTDeviceIoCode::GetCameraImageCfg, images);

    looks.clear();
    // A channel that has not been changed yet gets a default look, which operator[] creates on the
    // first request.
    setCameraLooks([](int channel) { return looks[channel]; });

    const auto change = [&device](IJTConfig* in, const Take& take) {
        // The pointer cast gives null for a missing object as well as for one of another type, so
        // both are answered with WrongObject.
        const auto* sent = dynamic_cast<const Channel*>(in);
        if (!sent)
            return int(DeviceResult::WrongObject);
        // This is a copy of the records of all channels. The edit below touches that copy alone
        // and takes effect in the device when it is put back.
        auto images = device.stored<CJTCameraImageCfg>(JTDeviceIoCode::GetCameraImageCfg);
        Channel* stored = images.find(sent->channel);
        if (!stored)
            return int(DeviceResult::NoRecord);
        take(*stored, *sent);
        // Must come after take, since the look is worked out from the values just saved.
        looks[sent->channel] = lookOf(*stored);
        device.put(JTDeviceIoCode::GetCameraImageCfg, images);
        return int(DeviceResult::Ok);
    };
    for (const Section& section : sections()) {
        // Capturing by value copies the section and the shared function into the handler. A
        // reference would not do: the list of sections is gone once the loop ends.
        device.handle(section.code, [=](const DeviceCall&, IJTConfig* in, IJTConfig*) {
            return change(in, [&](Channel& stored, const Channel& sent) {
                for (const Take& take : section.take)
                    take(stored, sent);
            });
        });
    }
    device.handle(JTDeviceIoCode::RestoreImageDefault, [=](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        // The request supplies nothing but the channel number; the whole record is built anew,
        // limits and abilities included.
        return change(in, [=](Channel& stored, const Channel& sent) { stored = image(camera, sent.channel); });
    });
    // The light schedule is stored by channel and apart from the image records, so it is reset by
    // its own command, for the channel in the call's key.
    device.handle(CgiItem::IlluminationDefault, [&device](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        device.put(CgiItem::IlluminationSchedule, call.cgi->key, lightSchedule());
        return int(DeviceResult::Ok);
    });
}
