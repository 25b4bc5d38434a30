#include "pages/image/imagecontrols.h"

namespace {

using Info = CJTImageInfo;
using Ability = ImageAbility;

constexpr CJTPosition MiddleOfPicture{2048, 2048, 6144, 6144};

bool widensRange(const ImageView& view)
{
    const int mode = view.info().wdrMode;
    return view.info().offers(Ability::WideDynamicRange)
        && (mode == WdrMode::On || mode == WdrMode::Digital || mode == WdrMode::Wide);
}

// Wide dynamic range and backlight compensation exclude each other.
int backlightMode(const ImageView& view)
{
    return view.info().offers(Ability::Backlight) && !widensRange(view) ? view.info().backlightMode
                                                                        : int(BacklightMode::Off);
}

ImageControl wideRangeLevel()
{
    ImageControl control = slider("horizontalSlider_UpperLimit", "lineEdit_UpperLimit",
                                  {"label_UpperLimit", "K6465_Limit"}, JTDeviceIoCode::SetImageWDR, &Info::wdrLevel);
    control.get = [](const ImageView& view) {
        constexpr int Unset = 50;
        const Info& info = view.info();
        const bool isDigital = info.wdrMode == WdrMode::Digital || (!widensRange(view) && info.wdrLevel.value == Unset);
        return isDigital ? info.wdrLevelD : info.wdrLevel.value;
    };
    control.set = [](ImageView& view, int value) {
        Info& info = view.info();
        if (info.wdrMode == WdrMode::Digital)
            info.wdrLevelD = value;
        else if (widensRange(view))
            info.wdrLevel.value = value;
    };
    return control.needs(Ability::WideDynamicRange).enableWhen(widensRange);
}

ImageControl area()
{
    ImageControl control = row(ImageControl::Pair, {"radioButton_Default", "radioButton_Define"},
                               {"label_BacklightArea", ""}, JTDeviceIoCode::SetImageBacklight);
    control.choices = [](const ImageView&) { return std::vector<Choice>{{"K6321_Default", 0}, {"K6316_Custom", 1}}; };
    control.get = [](const ImageView& view) { return int(view.info().customBacklightArea); };
    control.set = [](ImageView& view, int custom) {
        Info& info = view.info();
        info.customBacklightArea = custom != 0;
        const CJTPosition& place = info.backlightArea;
        if (custom && (place.left >= place.right || place.top >= place.bottom))
            info.backlightArea = MiddleOfPicture;
    };
    return control.leading().showWhen([](const ImageView& view) {
        return backlightMode(view) == BacklightMode::Area;
    });
}

}

bool usesBacklightArea(const ImageView& view)
{
    return backlightMode(view) == BacklightMode::Area && view.info().customBacklightArea;
}

std::vector<ImageControl> backlightControls()
{
    return {
        list("comboBox_WideDynamic", {"label_WideDynamic", "K6413_WDR"}, JTDeviceIoCode::SetImageWDR, &Info::wdrMode,
             &Info::wdrMask,
             {{"K0070_Close", WdrMode::Off}, {"K4523_BtnStartServer", WdrMode::On}, {"HDR", WdrMode::Hdr},
              {"HLC", WdrMode::Highlights}, {"K6563_DWDR", WdrMode::Digital}, {"K6421_WDR", WdrMode::Wide}})
            .leading()
            .needs(Ability::WideDynamicRange)
            .enableWhen([](const ImageView& view) { return backlightMode(view) == BacklightMode::Off; })
            .refuses([](const ImageView& view, int mode) {
                const bool isTooFast = mode == WdrMode::Wide && view.info().offers(ImageAbility2::InputMode)
                    && view.info().inputMode == InputMode::Fast;
                return QString(isTooFast ? "K6738_PleaseTrunkDownVideoInputMode" : "");
            }),
        wideRangeLevel(),
        list("comboBox_Backlight", {"label_Backlight", "K6420_BacklightMode"}, JTDeviceIoCode::SetImageBacklight,
             &Info::backlightMode, &Info::backlightMask,
             {{"K0070_Close", BacklightMode::Off}, {"K6644_BLC", BacklightMode::Area},
              {"K6643_HLC", BacklightMode::Highlights}})
            .leading()
            .needs(Ability::Backlight)
            .displays(backlightMode)
            .enableWhen([](const ImageView& view) { return !widensRange(view); }),
        slider("horizontalSlider", "lineEdit", {"label_BacklightLevel", ""}, JTDeviceIoCode::SetImageBacklight,
               &Info::backlightLevel)
            .showWhen([](const ImageView& view) { return backlightMode(view) == BacklightMode::Highlights; }),
        area(),
    };
}
