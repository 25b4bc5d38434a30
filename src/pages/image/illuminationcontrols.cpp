/*
 * Builds the form rows for a camera's infrared and warm lamps. Each row carries functions that
 * work out from the ImageView, whenever they are called, whether it is shown, its range and its
 * value, so no state is kept here. The light mode row comes first, since the mode and the
 * profile's masks decide which later rows appear; the infrared group follows, then the warm one.
 * The small tests at the top are shared by several rows, so a change to one of them moves more
 * than one row. Writing a level goes through the lamp helpers where two beams share a total.
 */
#include "pages/image/lamps.h"

#include "platform/device/context.h"

namespace {

using Info = CJTImageInfo;
using Ability2 = ImageAbility2;

// Where a camera has several lights, the light mode says which of them it uses.
bool hasLights(const Info& info)
{
    return info.fillLightTypeSelectable && info.fillLightTypeMask != 0;
}

// With the schedule in the recorder, the camera's own mask is replaced by one that has only the
// Scheduled bit, so the list is cut down to that single entry whatever the camera supports.
std::vector<Choice> lightModes(const Info& info)
{
    const std::vector<Choice> modes = {{"K8710_IRMode", FillLight::Infrared}, {"K8711_WarmLightMode", FillLight::Warm},
                                       {"K8606_SmartIllumination", FillLight::Smart},
                                       {"K8603_Illumination", FillLight::Scheduled}};
    return offered(modes, hasScheduleInRecorder(info) ? 1 << FillLight::Scheduled : info.fillLightTypeMask);
}

// A schedule in the recorder overrides the stored type. Tests on the mode must call this rather
// than read fillLightType, or they would disagree with what the list displays.
int lightMode(const ImageView& view)
{
    return hasScheduleInRecorder(view.info()) ? int(FillLight::Scheduled) : view.info().fillLightType;
}

bool hasInfrared(const ImageView& view)
{
    const Info& info = view.info();
    // A camera without selectable types has one fixed kind of light, taken as infrared unless its
    // type is Warm. The masks are consulted only for selectable types, where the lamp must also
    // have at least one mode to offer.
    if (!info.fillLightTypeSelectable)
        return info.fillLightType != FillLight::Warm;
    return testBit(info.fillLightTypeMask, FillLight::Infrared) && info.offers(ImageAbility::InfraredLamp)
        && !offered(lampModes(), info.fillLightModeMask).empty();
}

// Because of hasLights(), a camera with a fixed type gets no warm rows, even if that type is Warm.
bool hasWarm(const ImageView& view)
{
    const Info& info = view.info();
    return hasLights(info) && testBit(info.fillLightTypeMask, FillLight::Warm)
        && !offered(lampModes(), info.warmLightModeMask).empty();
}

// Smart and scheduled light need both lamps.
bool needsLamps(const ImageView& view)
{
    // Scheduled counts only while lightModes() has another entry to choose. With the schedule in
    // the recorder it has no second one, so no lamp is demanded then; Smart counts regardless.
    const int mode = lightMode(view);
    return hasLights(view.info())
        && (mode == FillLight::Smart || (mode == FillLight::Scheduled && lightModes(view.info()).size() > 1));
}

template <class Field>
ImageControl::Of<QString> noteWhenOff(Field mode)
{
    // The field pointer is captured by value, so the same test serves the infrared and the warm
    // mode row.
    return [mode](const ImageView& view) {
        return QString(needsLamps(view) && view.info().*mode == LampMode::Off ? "K8653_Note" : "");
    };
}

ImageControl lightModeRow()
{
    ImageControl control = row(ImageControl::List, {"comboBox_FillLightType_2"},
                               {"label_FillLightType_2", "K8049_FillLightMode"}, JTDeviceIoCode::SetImageDayNight);
    control.get = [](const ImageView& view) { return view.info().fillLightType; };
    control.set = [](ImageView& view, int mode) { view.info().fillLightType = mode; };
    control.choices = [](const ImageView& view) { return lightModes(view.info()); };
    // The list displays lightMode() instead of the stored type. A recorder schedule therefore
    // appears as Scheduled, while fillLightType keeps its value until the user chooses something.
    return control.leading()
        .displays(lightMode)
        .showWhen([](const ImageView& view) { return hasLights(view.info()); })
        .notes([](const ImageView& view) {
            // One lamp that is present but off is enough for the note. The comparison below
            // depends on the order of the FillLight values: Smart and whatever ranks above it
            // count.
            const Info& info = view.info();
            const bool isDark = (hasInfrared(view) && info.fillLightMode == LampMode::Off)
                || (hasWarm(view) && info.warmLightMode == LampMode::Off);
            return QString(lightMode(view) >= FillLight::Smart && isDark ? "K8653_Note" : "");
        });
}

bool infraredHasBeams(const ImageView& view)
{
    const Info& info = view.info();
    return hasLights(info) && hasInfrared(view) && info.fillLightMode == LampMode::Manual
        && info.offers(Ability2::InfraredBeams);
}

ImageControl infraredLevelRow()
{
    // The empty range is a placeholder that the next statement replaces with the profile's own.
    // The setter is replaced too, so that raising this beam can lower the short one.
    ImageControl control = slider("horizontalSlider_Highbeam", "lineEdit_Highbeam",
                                  {"label_Highbeam_2", "K8050_Highbeambrightness"}, JTDeviceIoCode::SetImageFillLight,
                                  &Info::fillLightHighBeam, {});
    control.range = [](const ImageView& view) { return view.info().fillLightLevelRange; };
    control.set = [](ImageView& view, int value) { setInfraredLevel(view.info(), value); };
    return control.needs(ImageAbility::InfraredLamp)
        .showWhen([](const ImageView& view) { return hasInfrared(view) && hasInfraredLevel(view.info()); })
        .labelled([](const ImageView& view) { return QString(infraredLevel(view.info()).text); });
}

bool hasWarmSides(const ImageView& view)
{
    return hasWarm(view) && view.info().warmLightMode != LampMode::Off && view.info().offers(Ability2::WarmSides);
}

// Sides and beams use the same two fields: warmLevelLeft and warmLevelRight are either two lamps
// or the high and low beam of one. A camera that offers both is treated as having sides, so the
// low beam row stays hidden.
bool warmHasBeams(const ImageView& view)
{
    const Info& info = view.info();
    return hasWarm(view) && info.warmLightMode == LampMode::Manual && info.offers(Ability2::WarmBeams)
        && !info.offers(Ability2::WarmSides);
}

LampLevel shownWarmLevel(const ImageView& view)
{
    // rightLamp is a choice of the form and may still be set when the profile has no sides, so it
    // counts only together with hasWarmSides(). In manual mode with sides, the level's text is
    // replaced, as each slider position then means a whole lamp and not a beam.
    LampLevel level = warmLevel(view.info(), view.rightLamp && hasWarmSides(view));
    if (hasWarmSides(view) && view.info().warmLightMode == LampMode::Manual)
        level.text = "K6428_Brightness";
    return level;
}

ImageControl warmLevelRow()
{
    ImageControl control = row(ImageControl::Slider, {"horizontalSlider_Highbeam_2", "lineEdit_Highbeam_2"},
                               {"label_Highbeam_3", "K8616_BrightnessUpperLimit"}, JTDeviceIoCode::SetImageFillLight2);
    control.range = [](const ImageView& view) { return shownWarmLevel(view).range; };
    control.get = [](const ImageView& view) { return shownWarmLevel(view).value; };
    // This must pick the same field that warmLevel() reads, or the slider would change a value it
    // doesn't show. In Auto it writes a limit, otherwise a level. For example, manual mode with
    // sides and rightLamp set writes warmLevelRight and leaves the left lamp alone.
    control.set = [](ImageView& view, int value) {
        Info& info = view.info();
        const bool isRight = view.rightLamp && hasWarmSides(view);
        if (info.warmLightMode == LampMode::Auto)
            (isRight ? info.warmLimitRight : info.warmLimitLeft) = value;
        else if (warmHasBeams(view))
            setBeam(info.warmLevelLeft, value, info.warmLevelRight, info.warmBeamTotal, info.warmLevelRange);
        else
            (isRight ? info.warmLevelRight : info.warmLevelLeft) = value;
    };
    return control
        .showWhen([](const ImageView& view) { return hasWarm(view) && view.info().warmLightMode != LampMode::Off; })
        .labelled([](const ImageView& view) { return QString(shownWarmLevel(view).text); });
}

ImageControl delay()
{
    ImageControl control = row(ImageControl::Number, {"lineEdit_IlluminatorDelay_2", "label_Unit", "label_Range"},
                               {"label_IlluminatorDelay_2", "K8615_IlluminatorDelay"},
                               JTDeviceIoCode::SetImageFillLight2);
    control.get = [](const ImageView& view) { return view.info().warmDelay.value; };
    control.set = [](ImageView& view, int value) { view.info().warmDelay.value = value; };
    control.range = [](const ImageView& view) { return view.info().warmDelay.range(); };
    return control.showWhen([](const ImageView& view) {
        const Info& info = view.info();
        // A camera opened directly has to offer two abilities, any other device just one. Either
        // way the row also needs the schedule to be with the profile.
        const bool isOffered = deviceContext().deviceInfo.isCamera()
            ? info.offers(Ability2::CameraDelay) && info.offers(ImageAbility::CameraDelay)
            : info.offers(Ability2::Delay);
        return hasScheduleInProfile(info) && isOffered;
    });
}

}

std::vector<ImageControl> illuminationControls()
{
    // For rows that make sense only beside other lights. The operating mode list uses plain
    // hasInfrared instead, so it also appears for a single fixed lamp.
    const auto hasInfraredOfSeveral = [](const ImageView& view) { return hasLights(view.info()) && hasInfrared(view); };
    return {
        lightModeRow(),
        row(ImageControl::Button, {"btn_Setting"}, {"label_Schedule", "K8603_Illumination"})
            .showWhen([](const ImageView& view) {
                // A recorder schedule shows the button without any lamp test. Otherwise Scheduled
                // must be both the current mode and a bit of the mask, so a stored type the camera
                // doesn't support brings up no button.
                return hasScheduleInRecorder(view.info())
                    || (hasLights(view.info()) && lightMode(view) == FillLight::Scheduled
                        && testBit(view.info().fillLightTypeMask, FillLight::Scheduled));
            }),
        row(ImageControl::Heading, {"label_InfraredLamp"}, {"label_InfraredLamp", "K8646_IRSetting"})
            .showWhen(hasInfraredOfSeveral),
        list("comboBox_FillLightMode", {"label_FillLightMode", "K8709_OperatingMode"},
             JTDeviceIoCode::SetImageFillLight, &Info::fillLightMode, &Info::fillLightModeMask, lampModes())
            .leading()
            .needs(ImageAbility::InfraredLamp)
            .showWhen(hasInfrared)
            .labelled([](const ImageView& view) {
                return QString(view.info().fillLightTypeSelectable ? "K8709_OperatingMode" : "SmartIR");
            })
            .notes(noteWhenOff(&Info::fillLightMode)),
        infraredLevelRow(),
        infraredShortBeam("horizontalSlider_Shortbeam", "lineEdit_Shortbeam_2", "label_Shortbeam_2")
            .showWhen(infraredHasBeams),
        overexposure("comboBox_PreventExp_2", {"label_PreventExp_2", "K8645_SmartIR"},
                     [](const ImageView& view) { return view.info().offers(Ability2::InfraredBeams); })
            .showWhen([=](const ImageView& view) {
                // The capture by value matters: this runs long after illuminationControls() has
                // returned and its local test is gone.
                return hasInfraredOfSeveral(view) && view.info().fillLightMode != LampMode::Off;
            }),
        row(ImageControl::Heading, {"label_WarmLight"}, {"label_WarmLight", "K8647_WarmLightSetting"})
            .showWhen(hasWarm),
        list("comboBox_FillLightMode_2", {"label_FillLightMode_2", "K8709_OperatingMode"},
             JTDeviceIoCode::SetImageFillLight2, &Info::warmLightMode, &Info::warmLightModeMask, lampModes())
            .leading()
            .showWhen(hasWarm)
            .notes(noteWhenOff(&Info::warmLightMode)),
        lampSide({"radioBtn_Left_2", "radioBtn_Right_2"}, "label_FillLightPos_2").showWhen(hasWarmSides),
        warmLevelRow(),
        warmLowBeam("horizontalSlider_Shortbeam_2", "lineEdit_Shortbeam_3", "label_Shortbeam_3")
            .showWhen(warmHasBeams),
        delay(),
    };
}
