/*
 * Builds the colour rows of the picture settings as ImageControl entries whose functions read and
 * write the ImageView they are given. Where the camera offers colour by period and the channel is
 * in Auto mode, the sliders work on the period chosen in the general profile, and a change goes
 * into all profiles. Otherwise they work on the shown profile's own fields. The chosen period is
 * itself a setting, colorSection, so picking another one redirects both the sliders and the pair
 * of times.
 */
#include "pages/image/imagecontrols.h"

namespace {

using Info = CJTImageInfo;
using Effect = CJTCameraEffectCfg;

constexpr int LastNoiseSetting = 6; // where the device doesn't say

// Both conditions count: outside Auto mode a camera with periods still shows the profile's own
// colour values.
bool showsPeriods(const ImageView& view)
{
    return view.info().offers(ImageAbility::ColorByPeriod) && view.channel.imageMode == ImageMode::Auto;
}

// The periods are the channel's: its general profile tells them, and all profiles get them.
const Info& periods(const ImageView& view)
{
    // A channel without a general profile falls back to the shown one, so callers get a valid
    // reference either way.
    const Info* general = view.channel.GetImageInfo(ImageMode::General, DayPart::General);
    return general ? *general : view.info();
}

// Keeps the copies in all profiles alike. Writing only the shown profile would leave the general
// one, which periods() reads, with the old value.
template <class Change>
void changePeriods(ImageView& view, Change change)
{
    for (auto& [place, info] : view.channel.profiles)
        change(info);
}

// Null when colorSection points to no entry of the colour list. Without periods the profile itself
// serves, since Info is also an Effect.
const Effect* shownEffect(const ImageView& view)
{
    return showsPeriods(view) ? elementAt(periods(view).color, periods(view).colorSection) : &view.info();
}

ImageControl color(const char* name, const char* edit, const Caption& label, int Effect::*field)
{
    ImageControl control = slider(name, edit, label, 0, field, {0, 100});
    // Depends on the ability alone, not on the mode, so it can be the section for periods while
    // the value goes to the profile's own field.
    control.section = [](const ImageView& view) {
        return quint32(view.info().offers(ImageAbility::ColorByPeriod) ? JTDeviceIoCode::SetImageColorByPeriod
                                                                       : JTDeviceIoCode::SetImageColor);
    };
    control.get = [field](const ImageView& view) {
        const Effect* effect = shownEffect(view);
        return effect ? effect->*field : 0;
    };
    control.set = [field](ImageView& view, int value) {
        if (!showsPeriods(view)) {
            view.info().*field = value;
            return;
        }
        // Read once from the general profile, so that all profiles change at the same index. With
        // colorSection 1 and brightness 60, entry 1 gets 60 in each profile that has such an
        // entry; the others are skipped.
        const int period = periods(view).colorSection;
        changePeriods(view, [&](Info& info) {
            if (Effect* effect = elementAt(info.color, period))
                effect->*field = value;
        });
    };
    return control.enableWhen([](const ImageView& view) { return shownEffect(view) != nullptr; });
}

ImageControl period()
{
    ImageControl control = row(ImageControl::List, {"comboBox_TimePeriod"}, {"label_TimePeriod", "K6444_Period"},
                               JTDeviceIoCode::SetImageColorByPeriod);
    control.get = [](const ImageView& view) { return periods(view).colorSection; };
    control.set = [](ImageView& view, int value) {
        changePeriods(view, [value](Info& info) { info.colorSection = value; });
    };
    control.choices = [](const ImageView&) {
        return std::vector<Choice>{{"K6438_Period1", 0}, {"K6439_Period2", 1}};
    };
    return control.leading().showWhen(showsPeriods);
}

ImageControl periodTimes()
{
    ImageControl control = row(ImageControl::Times, {"timeEdit_Start", "timeEdit_End"}, {"label_Tilde", ""});
    control.times = [](const ImageView& view) {
        // One pair of times describes both periods. With 08:00 and 20:00 stored, the first shows
        // 08:00 to 20:00 and the second 20:00 to 08:00.
        const Info& info = periods(view);
        // The second period is the rest of the day.
        return info.colorSection == 0 ? std::make_pair(info.periodStart, info.periodEnd)
                                      : std::make_pair(info.periodEnd, info.periodStart);
    };
    return control.showWhen(showsPeriods);
}

std::vector<Choice> noiseSettings(const ImageView& view)
{
    const int most = view.info().noiseSettingMax;
    std::vector<Choice> settings;
    // The upper end is included: a maximum of 16 gives 17 choices, 0 or less gives 0 to 6, and 500
    // is cut to 100.
    for (int i = 0; i <= (most < 1 ? LastNoiseSetting : std::min(most, 100)); ++i)
        settings.push_back({QString::number(i), i});
    return settings;
}

}

std::vector<ImageControl> colorControls()
{
    return {
        period(),
        periodTimes(),
        color("horizontalSlider_Brightness", "lineEdit_Brightness", {"label_Brightness", "K6428_Brightness"},
              &Effect::brightness),
        color("horizontalSlider_Contrast", "lineEdit_Contrast", {"label_Contrast", "K6429_Contrast"},
              &Effect::contrast),
        color("horizontalSlider_Saturability", "lineEdit_Saturability", {"label_Saturability", "K6430_Saturation"},
              &Effect::saturation),
        color("horizontalSlider_Tonality", "lineEdit_Tonality", {"label_Tonality", "K6431_Hue"}, &Effect::hue),
        color("horizontalSlider_Acutance", "lineEdit_Acutance", {"label_Acutance", "K6418_Sharpness"},
              &Effect::sharpness),
        list("m_comboBoxNoise", {"m_labelNoise", "info_log.camera_nr"}, JTDeviceIoCode::SetImageColorByPeriod,
             &Info::noiseSetting, noiseSettings)
            .showWhen([](const ImageView& view) { return view.info().offers(ImageAbility2::NoiseList); }),
    };
}
