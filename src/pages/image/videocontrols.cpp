#include "pages/image/imagecontrols.h"

using Info = CJTImageInfo;
using Ability = ImageAbility;

static std::vector<Choice> inputModes(const ImageView& view)
{
    const bool is30 = view.info().inputIs30;
    return offered({{"K0070_Close", InputMode::Off}, {is30 ? "30" : "25", InputMode::Normal},
                    {is30 ? "60" : "50", InputMode::Fast}},
                   view.info().inputModeMask);
}

static std::vector<Choice> noiseLevels(const ImageView& view)
{
    std::vector<Choice> levels;
    for (int level : view.info().nrLevels)
        levels.push_back({QString::number(level), level});
    return levels;
}

std::vector<ImageControl> videoControls()
{
    return {
        list("comboBox_Mirror", {"label_Mirror", "K6412_Image"}, JTDeviceIoCode::SetImageMirror, &Info::mirrorMode,
             &Info::mirrorMask,
             {{"K0070_Close", 0}, {"K6468_UpDown", 1}, {"K6469_LeftRight", 2}, {"K6470_Centre", 3}})
            .needs(Ability::Mirror),
        list("comboBox_Rotate", {"label_Rotate", "K6466_Rotate"}, JTDeviceIoCode::SetImageMirror, &Info::rotateMode,
             &Info::rotateMask,
             {{"K0070_Close", 0}, {QString::fromUtf8("90°"), 1}, {QString::fromUtf8("180°"), 2},
              {QString::fromUtf8("270°"), 3}})
            .needs(Ability::Rotation),
        list("comboBox_inputMode", {"label_inputMode", "K6735_VideoInputMode"}, JTDeviceIoCode::SetImageInputMode,
             &Info::inputMode, inputModes)
            .showWhen([](const ImageView& view) { return view.info().offers(ImageAbility2::InputMode); })
            .refuses([](const ImageView& view, int mode) {
                const bool isTooFast = mode == InputMode::Fast && view.info().offers(Ability::WideDynamicRange)
                    && view.info().wdrMode == WdrMode::Wide;
                return QString(isTooFast ? "K6737_PleaseTurnOffWideDynamics" : "");
            }),
    };
}

std::vector<ImageControl> enhancementControls()
{
    constexpr int ManualDefog = 2;
    constexpr int ManualLight = 1;

    return {
        list("comboBox_NoiseLevel", {"label_NoiseLevel", "K6464_NRLevel"}, JTDeviceIoCode::SetImageNoiseReduction,
             &Info::nrLevel, noiseLevels)
            .needs(Ability::NoiseReduction),
        list("comboBox_AntiFog", {"label_AntiFog", "K6483_Defog"}, JTDeviceIoCode::SetImageDefog, &Info::defogMode,
             &Info::defogMask, {{"K0070_Close", 0}, {"K6337_Auto", 1}, {"K6233_Manual", ManualDefog}})
            .leading()
            .needs(Ability::Defog)
            .enableWhen([](const ImageView& view) { return view.info().defogMode != 0 || view.info().defogMask != 1; }),
        slider("horizontalSlider_AntiFog", "lineEdit_AntiFog", {"label_AntiFogLevel", ""},
               JTDeviceIoCode::SetImageDefog, &Info::defogLevel, {1, 100})
            .needs(Ability::Defog)
            .showWhen([](const ImageView& view) { return view.info().defogMode == ManualDefog; }),
        list("comboBox_SmartLight", {"label_SmartLight", "K8652_WhiteLight"}, JTDeviceIoCode::SetImageSmartLight,
             &Info::smartLightMode, &Info::smartLightMask, lampModes())
            .leading()
            .showWhen([](const ImageView& view) {
                return view.info().offers(Ability::SmartLight) && !view.info().smartLightModeHidden;
            }),
        slider("horizontalSlider_SmartLight", "lineEdit_SmartLight", {"label_SmartLightLevel", ""},
               JTDeviceIoCode::SetImageSmartLight, &Info::smartLightLevel)
            .showWhen([](const ImageView& view) {
                return view.info().offers(Ability::SmartLight) && !view.info().smartLightLevelHidden
                    && view.info().smartLightMode == ManualLight;
            }),
        list("comboBox_EIS", {"label_EIS", "K8571_EIS"}, JTDeviceIoCode::SetImageEIS, &Info::eis,
             [](const ImageView&) { return std::vector<Choice>{{"K4507_Close", 0}, {"K7019_Open", 1}}; })
            .showWhen([](const ImageView& view) { return view.channel.eisOffered; }),
    };
}
