/*
 * Holds the lamp logic and rows that don't depend on how a page arranges them. The level functions
 * pick value, range and label for the current lamp mode, and the row makers take widget names from
 * the caller. Beam rows write through setBeam(), which keeps the two beams of a lamp in balance.
 */
#include "pages/image/lamps.h"

using Info = CJTImageInfo;

void setBeam(int& beam, int value, int& other, int total, const Range& range)
{
    beam = value;
    // The other beam only ever goes down, and not below range.min on account of the total. With a
    // total of 100 and a minimum of 0, setting 70 cuts an other beam of 50 to 30 but leaves one of
    // 20 alone. The 64-bit subtraction can't overflow.
    other = int(std::min<qint64>(other, std::max<qint64>(qint64(total) - value, range.min)));
}

void setInfraredLevel(Info& info, int value)
{
    if (info.offers(ImageAbility2::InfraredBeams))
        setBeam(info.fillLightHighBeam, value, info.fillLightShortBeam, info.fillLightBeamTotal,
                info.fillLightLevelRange);
    else
        info.fillLightHighBeam = value;
}

LampLevel infraredLevel(const Info& info)
{
    const bool hasBeams = info.fillLightMode == LampMode::Manual && info.offers(ImageAbility2::InfraredBeams);
    return {info.fillLightHighBeam, info.fillLightLevelRange,
            hasBeams ? "K8050_Highbeambrightness" : "K6428_Brightness"};
}

bool hasInfraredLevel(const Info& info)
{
    // The mask has one bit per lamp mode, telling whether a level can be set in that mode.
    return info.fillLightMode != LampMode::Off && testBit(info.fillLightLevelMask, info.fillLightMode);
}

LampLevel warmLevel(const Info& info, bool isRightLamp)
{
    // Auto has its own pair of fields and its own range; every other mode, Off included, gets the
    // plain levels.
    if (info.warmLightMode == LampMode::Auto)
        return {isRightLamp ? info.warmLimitRight : info.warmLimitLeft, info.warmLimitRange,
                "K8616_BrightnessUpperLimit"};
    return {isRightLamp ? info.warmLevelRight : info.warmLevelLeft, info.warmLevelRange,
            info.offers(ImageAbility2::WarmBeams) ? "K8050_Highbeambrightness" : "K6428_Brightness"};
}

ImageControl infraredShortBeam(const char* name, const char* edit, const char* label)
{
    ImageControl control = slider(name, edit, {label, "K8051_Shortlight brig"}, JTDeviceIoCode::SetImageFillLight,
                                  &Info::fillLightShortBeam, {});
    control.range = [](const ImageView& view) { return view.info().fillLightLevelRange; };
    control.set = [](ImageView& view, int value) {
        Info& info = view.info();
        setBeam(info.fillLightShortBeam, value, info.fillLightHighBeam, info.fillLightBeamTotal,
                info.fillLightLevelRange);
    };
    return control;
}

ImageControl warmLowBeam(const char* name, const char* edit, const char* label)
{
    // The low beam is kept in warmLevelRight and the high beam in warmLevelLeft, so this row suits
    // only lamps with beams, not those with sides.
    ImageControl control = slider(name, edit, {label, "K8051_Shortlight brig"}, JTDeviceIoCode::SetImageFillLight2,
                                  &Info::warmLevelRight, {});
    control.range = [](const ImageView& view) { return view.info().warmLevelRange; };
    control.set = [](ImageView& view, int value) {
        Info& info = view.info();
        setBeam(info.warmLevelRight, value, info.warmLevelLeft, info.warmBeamTotal, info.warmLevelRange);
    };
    return control;
}

ImageControl lampSide(const QStringList& names, const char* label)
{
    // No section is given, so it is 0: the choice changes only which lamp the view shows and isn't
    // stored in the profile.
    ImageControl control = row(ImageControl::Pair, names, {label, "K8648_FillLightPos"});
    control.choices = [](const ImageView&) { return std::vector<Choice>{{"K8649_Left", 0}, {"K8650_Right", 1}}; };
    control.get = [](const ImageView& view) { return int(view.rightLamp); };
    control.set = [](ImageView& view, int right) { view.rightLamp = right != 0; };
    return control;
}

ImageControl overexposure(const char* name, const Caption& label, const ImageControl::Test& byUser)
{
    // These are list values, not truth values: On is 0, so both functions below must translate to
    // and from the bool.
    constexpr int On = 0;
    constexpr int Off = 1;
    ImageControl control = row(ImageControl::List, {name}, label, JTDeviceIoCode::SetImageDayNight);
    control.choices = [](const ImageView&) { return std::vector<Choice>{{"K7019_Open", On}, {"K0070_Close", Off}}; };
    control.get = [](const ImageView& view) { return view.info().preventExposure ? On : Off; };
    control.set = [](ImageView& view, int value) { view.info().preventExposure = value == On; };
    // When the user can't decide, the list shows what follows from the lamp mode and leaves the
    // stored setting alone: manual mode shows Off even if preventExposure is true. get is copied
    // because control is a local.
    return control.enableWhen(byUser).displays([byUser, get = control.get](const ImageView& view) {
        return byUser(view) ? get(view) : view.info().fillLightMode == LampMode::Auto ? On : Off;
    });
}
