/*
 * Builds the rows for switching between day and night and for the lamp that goes with it. The lamp
 * rows ask lampOf() which lamp is meant and take mode, level, range, caption and section from it,
 * so one list and one slider serve several lamps. Choosing another light type or mode therefore
 * changes what the same rows read and write. Where a schedule governs the light, lampOf() gives
 * None and these rows are hidden.
 */
#include "pages/image/lamps.h"

#include "platform/device/context.h"

namespace {

using Info = CJTImageInfo;
using Ability = ImageAbility;
using Ability2 = ImageAbility2;

// The lamp that the section sets: the only one, or the one that the light mode chooses.
enum class Lamp { None, Only, Infrared, Warm, Smart };

// The order of the tests matters: a missing ability or a schedule rules out a lamp before the
// light type is looked at. Without a choice of type, a warm light gives None and any other type
// gives Only. With a choice, the type decides, provided that the mask allows it.
Lamp lampOf(const ImageView& view)
{
    const Info& info = view.info();
    if (!info.offers(Ability::DayNight) || hasScheduleInProfile(info) || hasScheduleInRecorder(info))
        return Lamp::None; // or set in the illumination section
    if (!info.fillLightTypeSelectable)
        return info.fillLightType == FillLight::Warm ? Lamp::None : Lamp::Only;
    // The stored type may be one that the camera doesn't offer. It then counts as no lamp, rather
    // than showing rows for it.
    if (!testBit(info.fillLightTypeMask, info.fillLightType))
        return Lamp::None;
    switch (info.fillLightType) {
    case FillLight::Infrared: return Lamp::Infrared;
    case FillLight::Warm: return Lamp::Warm;
    case FillLight::Smart: return Lamp::Smart;
    default: return Lamp::None;
    }
}

// Ties the mode of a lamp to its mask and to the operation that stores it, so that a change can't
// be sent with the section of another lamp.
struct LampFields {
    int Info::*mode;
    quint32 Info::*mask;
    quint32 section;
};

// Only and None get the infrared fields too. The result is thus valid for any lamp, but it doesn't
// tell whether there is one; callers have to check for None themselves. The entries are static
// because a reference to them is returned.
const LampFields& fieldsOf(Lamp lamp)
{
    static const LampFields infrared{&Info::fillLightMode, &Info::fillLightModeMask,
                                     JTDeviceIoCode::SetImageFillLight};
    static const LampFields warm{&Info::warmLightMode, &Info::warmLightModeMask, JTDeviceIoCode::SetImageFillLight2};
    static const LampFields smart{&Info::smartIllumMode, &Info::smartIllumModeMask,
                                  JTDeviceIoCode::SetImageIlluminatorDelay};
    return lamp == Lamp::Warm ? warm : lamp == Lamp::Smart ? smart : infrared;
}

// For None this is the infrared mode, so a caller that cares must test the lamp as well, as
// whenLamp() does.
int modeOf(const ImageView& view)
{
    return view.info().*fieldsOf(lampOf(view)).mode;
}

ImageControl::Test whenLamp(Lamp lamp, int mode, Ability2 ability)
{
    // Captures by value, since the test is called long after the parameters are gone.
    return [=](const ImageView& view) {
        return lampOf(view) == lamp && modeOf(view) == mode && view.info().offers(ability);
    };
}

// Either source is enough: the profile's ability or the function option of the device.
bool hasWarmLimit(const Info& info)
{
    return info.offers(Ability2::WarmLimit) || deviceContext().offers(FunctionOption::WarmLightLimit);
}

// Left and right are chosen separately only in manual mode. Beams take precedence: a camera that
// offers both sides and beams gets the low beam slider instead of the side buttons.
bool hasSides(const ImageView& view)
{
    return lampOf(view) == Lamp::Warm && modeOf(view) == LampMode::Manual && view.info().offers(Ability2::WarmSides)
        && !view.info().offers(Ability2::WarmBeams);
}

// Warm and smart light count as offered once lampOf() has chosen them; the remaining cases need
// the infrared ability.
bool isLampOffered(const ImageView& view)
{
    return lampOf(view) == Lamp::Warm || lampOf(view) == Lamp::Smart || view.info().offers(Ability::InfraredLamp);
}

ImageControl lampMode()
{
    ImageControl control = row(ImageControl::List, {"comboBox_SmartIR"}, {"label_SmartIR", "SmartIR"});
    // Worked out for each view and not fixed when the row is built, because the lamp changes with
    // the light type.
    control.section = [](const ImageView& view) { return fieldsOf(lampOf(view)).section; };
    control.get = modeOf;
    control.set = [](ImageView& view, int mode) { view.info().*fieldsOf(lampOf(view)).mode = mode; };
    control.choices = [](const ImageView& view) {
        return offered(lampModes(), view.info().*fieldsOf(lampOf(view)).mask);
    };
    control.offered = isLampOffered;
    return control.leading()
        .showWhen([](const ImageView& view) { return lampOf(view) != Lamp::None; })
        .labelled([](const ImageView& view) {
            // A sole lamp has no list of light types above it, so the caption has to name the
            // lamp; otherwise it names the operating mode.
            return QString(lampOf(view) == Lamp::Only ? "SmartIR" : "K8709_OperatingMode");
        });
}

// Whether the lamp has a brightness to set in its present mode. Smart light has one only in
// automatic mode, as an upper limit; warm light has one in manual mode, and in automatic mode only
// where a limit is supported.
bool hasLevel(const ImageView& view)
{
    const Info& info = view.info();
    switch (lampOf(view)) {
    case Lamp::None: return false;
    // The mask has a bit for each mode, so the slider comes and goes as the user changes the mode.
    case Lamp::Only: return testBit(info.fillLightLevelMask, info.fillLightMode);
    case Lamp::Infrared: return hasInfraredLevel(info);
    case Lamp::Warm:
        return info.warmLightMode == LampMode::Manual
            || (info.warmLightMode == LampMode::Auto && hasWarmLimit(info));
    case Lamp::Smart: return info.smartIllumMode == LampMode::Auto;
    }
    return false;
}

// Gives value, range and caption together, so that the slider can't mix those of two lamps.
// setLevel() must branch in step with it, or the slider would show one field and store another.
LampLevel levelOf(const ImageView& view)
{
    const Info& info = view.info();
    if (lampOf(view) == Lamp::Smart)
        return {info.smartIllumLevel.value, info.smartIllumLevel.range(), "K8616_BrightnessUpperLimit"};
    if (lampOf(view) != Lamp::Warm)
        return infraredLevel(info);
    // Here the right lamp is only there to be set by hand.
    return warmLevel(info, view.rightLamp && hasSides(view));
}

// Counterpart of levelOf(). With no lamp nothing is written.
void setLevel(ImageView& view, int value)
{
    Info& info = view.info();
    switch (lampOf(view)) {
    case Lamp::None:
        break;
    case Lamp::Only:
        info.fillLightHighBeam = value;
        break;
    case Lamp::Infrared:
        setInfraredLevel(info, value);
        break;
    case Lamp::Warm:
        // Automatic mode comes first, as the slider then holds the limit and must leave the manual
        // levels alone. The flag for the right lamp counts only while the sides are shown, because
        // it may still be set from an earlier state of the page.
        if (info.warmLightMode == LampMode::Auto)
            info.warmLimitLeft = value;
        else if (view.rightLamp && hasSides(view))
            info.warmLevelRight = value;
        else if (info.offers(Ability2::WarmSides) || info.offers(Ability2::WarmBeams))
            setBeam(info.warmLevelLeft, value, info.warmLevelRight, info.warmBeamTotal, info.warmLevelRange);
        else
            info.warmLevelLeft = value;
        break;
    case Lamp::Smart:
        info.smartIllumLevel.value = value;
        break;
    }
}

ImageControl level()
{
    ImageControl control = row(ImageControl::Slider, {"horizontalSlider_SmartIR", "lineEdit_SmartIR"},
                               {"label_Highbeam", "K8050_Highbeambrightness"});
    control.section = [](const ImageView& view) { return fieldsOf(lampOf(view)).section; };
    control.get = [](const ImageView& view) { return levelOf(view).value; };
    control.set = setLevel;
    control.range = [](const ImageView& view) { return levelOf(view).range; };
    control.offered = isLampOffered;
    return control.showWhen(hasLevel).labelled([](const ImageView& view) { return QString(levelOf(view).text); });
}

// The user may choose the day and night mode unless the channel is in Auto mode and that mode
// already decides it.
bool modeIsFree(const ImageView& view)
{
    return view.channel.imageMode != ImageMode::Auto || !view.channel.dayNightFollowsMode;
}

// Mode 0 is the automatic entry of the day and night list. With colour forced on or off there is
// no switching to tune.
bool switchesItself(const ImageView& view)
{
    return view.info().dayNightMode == 0;
}

ImageControl sensitivity()
{
    ImageControl control = slider("horizontalSlider_Sensitivity", "lineEdit_Sensitivity",
                                  {"label_Sensitivity", "K6249_Sensitivity"}, JTDeviceIoCode::SetImageDayNight,
                                  &Info::sensitivity);
    // Reads the alternative value but writes both, so the two agree after an edit. The range stays
    // as slider() set it up from the sensitivity field.
    control.get = [](const ImageView& view) { return view.info().sensitivityAlt; };
    control.set = [](ImageView& view, int value) {
        view.info().sensitivity.value = view.info().sensitivityAlt = value;
    };
    return control.needs(Ability::DayNight).enableWhen(switchesItself).showWhen([](const ImageView& view) {
        return view.info().sensitivityAltUsed;
    });
}

ImageControl filterTime()
{
    ImageControl control = slider("horizontalSlider_FilterTime", "lineEdit_FilterTime",
                                  {"label_FilterTime", "K6467_FilterTime"}, JTDeviceIoCode::SetImageDayNight,
                                  &Info::filterTime);
    control.range = [](const ImageView& view) {
        const Range range = view.info().filterTime.range();
        // An empty range means that the device gave none; 1 to 120 then stands in, as the slider
        // couldn't move otherwise.
        return range == Range() ? Range{1, 120} : range;
    };
    return control.needs(Ability::DayNight).enableWhen([](const ImageView& view) {
        // In Auto mode only modeIsFree() counts: if day and night follow the mode, the row is
        // disabled even with dayNightMode 0. In the other modes the camera must switch by itself.
        return view.channel.imageMode == ImageMode::Auto ? modeIsFree(view) : switchesItself(view);
    });
}

}

bool hasScheduleInProfile(const Info& info)
{
    return info.offers(Ability2::Schedule);
}

// At most one of the two schedule tests is true, as the profile's schedule wins. A device that is
// itself a camera never has one in a recorder.
bool hasScheduleInRecorder(const Info& info)
{
    return info.offers(Ability2::CgiSchedule) && !hasScheduleInProfile(info) && !deviceContext().deviceInfo.isCamera();
}

std::vector<ImageControl> dayNightControls()
{
    // Tests the mode but not the lamp. The row that uses it is shown for the infrared lamp only,
    // where modeOf() reads the infrared mode.
    const auto hasAutomaticInfrared = [](const ImageView& view) {
        return modeOf(view) == LampMode::Auto && view.info().offers(Ability2::InfraredBeams);
    };
    // The same condition under which hasLevel() accepts smart light, so the delay and the
    // brightness limit appear together.
    const auto isSmart = [](const ImageView& view) {
        return lampOf(view) == Lamp::Smart && modeOf(view) == LampMode::Auto;
    };
    return {
        list("comboBox_DayNightMode", {"label_DayNightMode", "info_log.camera_icr"}, JTDeviceIoCode::SetImageDayNight,
             &Info::dayNightMode, &Info::dayNightModeMask,
             {{"K6337_Auto", 0}, {"K6454_ColorON", 1}, {"K6455_ColorOFF", 2}})
            .leading()
            .needs(Ability::DayNight)
            .enableWhen(modeIsFree),
        list("comboBox_SwitchingMode", {"label_SwitchingMode", "K6474_SwitchType"}, JTDeviceIoCode::SetImageDayNight,
             &Info::switchingMode, &Info::switchingModeMask,
             {{"K6471_AutomaticallySwitch", 0}, {"K6472_IRSynchronousSwitch", 1}, {"K0070_Close", 2}})
            .needs(Ability::DayNight)
            .enableWhen([](const ImageView& view) {
                const Info& info = view.info();
                // Disabled when the user can select a light type and no schedule applies.
                return !info.fillLightTypeSelectable || hasScheduleInProfile(info) || hasScheduleInRecorder(info);
            })
            .showWhen([](const ImageView& view) {
                // Hidden only when both hold: the profile has a schedule and the device puts
                // illumination on the image page.
                return !hasScheduleInProfile(view.info())
                    || !deviceContext().offers(FunctionOption::IlluminationInImagePage);
            }),
        filterTime(),
        sensitivity(),
        list("comboBox_FillLightType", {"label_FillLightType", "K8049_FillLightMode"},
             JTDeviceIoCode::SetImageDayNight, &Info::fillLightType, &Info::fillLightTypeMask,
             {{"K8710_IRMode", FillLight::Infrared}, {"K8711_WarmLightMode", FillLight::Warm},
              {"K8606_SmartIllumination", FillLight::Smart}})
            .leading()
            .showWhen([](const ImageView& view) {
                const Info& info = view.info();
                // Matches the path in lampOf() that leads to a selectable type. An empty mask
                // would leave a list without entries.
                return info.offers(Ability::DayNight) && info.fillLightTypeSelectable && info.fillLightTypeMask != 0
                    && !hasScheduleInProfile(info) && !hasScheduleInRecorder(info);
            }),
        lampMode(),
        lampSide({"radioBtn_Left", "radioBtn_Right"}, "label_FillLightPos").showWhen(hasSides),
        level(),
        infraredShortBeam("hSlider_Shortbeam", "lineEdit_Shortbeam", "label_Shortbeam")
            .showWhen(whenLamp(Lamp::Infrared, LampMode::Manual, Ability2::InfraredBeams)),
        warmLowBeam("horizontalSlider_LowBeam", "lineEdit_LowBeam", "label_LowBeam")
            .showWhen(whenLamp(Lamp::Warm, LampMode::Manual, Ability2::WarmBeams)),
        overexposure("comboBox_PreventExp", {"label_PreventExp", "K8052_PreventExcessiveLightFilling"},
                     hasAutomaticInfrared)
            .showWhen([](const ImageView& view) { return lampOf(view) == Lamp::Infrared; }),
        slider("hSlider_IlluminatorDelay", "lineEdit_IlluminatorDelay",
               {"label_IlluminatorDelay", "K8615_IlluminatorDelay"}, JTDeviceIoCode::SetImageIlluminatorDelay,
               &Info::illumDelay)
            .showWhen(isSmart),
    };
}
