/*
 * Builds the rows for exposure, gain and iris, and in a second list those for white balance. The
 * exposure mode steers most of the first list: it picks the field behind the time and the gain,
 * and decides which rows can be edited. Manual exposure also takes the iris out of the user's
 * hands, by way of isManual() and irisMode(). In the second list the white balance mode does the
 * same for the two colour gains.
 */
#include "pages/image/imagecontrols.h"

#include "platform/device/context.h"

namespace {

using Info = CJTImageInfo;
using Ability = ImageAbility;

// Without the ability a stored manual mode doesn't count, so it can't lock the iris of a camera
// that has no exposure setting.
bool isManual(const ImageView& view)
{
    return view.info().offers(Ability::Exposure) && view.info().exposureMode == ExposureMode::Manual;
}

// Some cameras keep a time for each mode. Null for a mode without one.
int Info::*timeField(const Info& info)
{
    // Without values for each mode, the manual time serves all modes.
    if (!info.perModeValues || info.exposureMode == ExposureMode::Manual)
        return &Info::expTimeManual;
    if (info.exposureMode == ExposureMode::Auto)
        return &Info::expTimeAuto;
    // Licence plates have a time by day (lprMode 0) and one by night (1). With lprMode 2, or in
    // Range mode, the result is null.
    if (info.exposureMode == ExposureMode::Plates && info.lprMode <= 1)
        return info.lprMode == 0 ? &Info::expTimeLprDay : &Info::expTimeLprNight;
    return nullptr;
}

// Manual is left out on purpose of this test; the exposure time row adds it with isManual(), while
// the gain row doesn't.
bool hasOwnValues(const ImageView& view)
{
    const Info& info = view.info();
    return info.perModeValues
        && (info.exposureMode == ExposureMode::Auto || info.exposureMode == ExposureMode::Plates);
}

ImageControl exposureTime()
{
    ImageControl control = row(ImageControl::List, {"comboBox_ExposureTime"},
                               {"label_ExposureTime", "K6463_ExposureTime"}, JTDeviceIoCode::SetImageExposure);
    control.get = [](const ImageView& view) {
        const auto field = timeField(view.info());
        // Choices are numbered from 0, so -1 matches none of them.
        return field ? view.info().*field : -1;
    };
    control.set = [](ImageView& view, int value) {
        // In a mode without a time of its own the edit is dropped, rather than changing the time
        // of another mode.
        if (const auto field = timeField(view.info()))
            view.info().*field = value;
    };
    control.choices = [](const ImageView& view) {
        const std::vector<int>& times = view.info().expTimes;
        std::vector<Choice> choices;
        // The value is the index in the full table, not the position in the list. With
        // expTimeFirst 3 and times[3] equal to 100, the first entry reads 1/100 and stores 3. A
        // negative start counts as 0, and one past the end gives an empty list.
        for (int i = std::max(view.info().expTimeFirst, 0); i < int(times.size()); ++i)
            choices.push_back({QString("1/%1").arg(times[std::size_t(i)]), i});
        return choices;
    };
    return control.needs(Ability::Exposure).enableWhen([](const ImageView& view) {
        return isManual(view) || hasOwnValues(view);
    });
}

ImageControl gain()
{
    ImageControl control = slider("horizontalSlider_GAIN", "lineEdit_GAIN", {"label_GAIN", "K6319_Gain"},
                                  JTDeviceIoCode::SetImageExposure, &Info::gain);
    // For licence plates there are two more, by day and by night.
    const auto plateField = [](const Info& info) -> int Info::* {
        // Null means the common gain, which also serves licence plates when lprMode is above 1.
        if (!info.perModeValues || info.exposureMode != ExposureMode::Plates || info.lprMode > 1)
            return nullptr;
        return info.lprMode == 0 ? &Info::gainLprDay : &Info::gainLprNight;
    };
    control.get = [plateField](const ImageView& view) {
        const auto field = plateField(view.info());
        return field ? view.info().*field : view.info().gain.value;
    };
    control.set = [plateField](ImageView& view, int value) {
        // Picks the field itself and not a copy, so the assignment lands in the profile. get must
        // use the same choice, or an edit would seem to have no effect.
        const auto field = plateField(view.info());
        (field ? view.info().*field : view.info().gain.value) = value;
    };
    return control.needs(Ability::Exposure).enableWhen(hasOwnValues);
}

// The offer comes from the channel and not from the profile. It governs both the anti-flicker list
// and the exposure compensation.
bool hasCompensation(const ImageView& view)
{
    return view.info().offers(Ability::Exposure) && view.channel.antiFlickerOffered;
}

// The device's NoIris option overrides what the profile claims.
bool hasIris(const ImageView& view)
{
    return view.info().offers(Ability::Iris) && !deviceContext().offers(FunctionOption::NoIris);
}

// Manual exposure holds the iris.
int irisMode(const ImageView& view)
{
    // Fixed is reported only if the iris mask has it; otherwise the stored mode stays visible. The
    // stored mode isn't touched, so the earlier choice is back once exposure leaves Manual.
    const bool isHeld = isManual(view) && testBit(view.info().irisMask, IrisMode::Fixed);
    return isHeld ? int(IrisMode::Fixed) : view.info().irisMode;
}

}

std::vector<ImageControl> exposureControls()
{
    // Shared by the rows that manual exposure locks: compensation, iris mode and iris sensitivity.
    const auto byUser = [](const ImageView& view) { return !isManual(view); };
    return {
        list("comboBox_AntiFlicker", {"label_antiflicker", "info_log.camera_anf"}, JTDeviceIoCode::SetImageExposure,
             &Info::antiFlicker, &Info::antiFlickerMask, {{"50HZ", 0}, {"60HZ", 1}, {"K8600_Outdoor", 2}})
            .showWhen(hasCompensation),
        list("comboBox_ExposureMode", {"label_ExposureMode", "K6414_ExposureMode"}, JTDeviceIoCode::SetImageExposure,
             &Info::exposureMode, &Info::exposureModeMask,
             {{"K6406_Auto", ExposureMode::Auto}, {"K6407_Manual", ExposureMode::Manual},
              {"RANGE", ExposureMode::Range}, {"ANS", ExposureMode::Ans}, {"LPR", ExposureMode::Plates}})
            .leading()
            .needs(Ability::Exposure),
        exposureTime(),
        gain(),
        slider("horizontalSlider_ExposureCompensation", "lineEdit_ExposureCompensation",
               {"label_ExposureCompenSation", "K8599_ExposureCompensation"}, JTDeviceIoCode::SetImageExposure,
               &Info::exposureCompensation, {1, 100})
            .showWhen(hasCompensation)
            .enableWhen(byUser),
        list("comboBox_IRIS", {"label_IRIS", "K0812_PTZAperture"}, JTDeviceIoCode::SetImageIris, &Info::irisMode,
             &Info::irisMask,
             {{"K6337_Auto", IrisMode::Auto}, {"K6233_Manual", IrisMode::Manual}, {"K8641_Fixed", IrisMode::Fixed}})
            .leading()
            .displays(irisMode)
            .showWhen(hasIris)
            .enableWhen(byUser),
        slider("horizontalSlider_IRIS", "lineEdit_IRIS", {"label_IRIS_Sensitivity", "K6249_Sensitivity"},
               JTDeviceIoCode::SetImageIris, &Info::iris)
            .showWhen([](const ImageView& view) {
                // Asks for the mode as displayed, not as stored. An iris stored as Auto but held
                // by manual exposure thus hides its sensitivity.
                return hasIris(view) && irisMode(view) == IrisMode::Auto && view.info().irisLevelInAuto;
            })
            .enableWhen(byUser),
        row(ImageControl::Note, {"labelTip"},
            {"labelTip", "Note: Exposure Mode select Manual, Iris Mode will be Fixed!"})
            .showWhen([](const ImageView& view) {
                return isManual(view) && !deviceContext().offers(FunctionOption::NoIris);
            }),
    };
}

std::vector<ImageControl> whiteBalanceControls()
{
    // Used for the list entry and for the test below, which have to agree.
    constexpr int Manual = 1;
    // In Auto and Lock the gains remain visible but can't be changed, since visibility depends
    // only on the ability.
    const auto byHand = [](const ImageView& view) { return view.info().wbMode == Manual; };
    return {
        list("comboBox_wb", {"label_WB", "info_log.camera_wb"}, JTDeviceIoCode::SetImageWhiteBalance, &Info::wbMode,
             &Info::wbMask, {{"K6337_Auto", 0}, {"K6233_Manual", Manual}, {"K6736_Lock", 2}})
            .leading()
            .needs(Ability::WhiteBalance),
        slider("hs_wbr", "lineEdit_wbr", {"label_WBR", "K6657_WhiteBalanceRGain"},
               JTDeviceIoCode::SetImageWhiteBalance, &Info::wbRedGain)
            .needs(Ability::WhiteBalance)
            .enableWhen(byHand),
        slider("hs_wbb", "lineEdit_wbb", {"label_WBB", "K6658_WhiteBalanceBGain"},
               JTDeviceIoCode::SetImageWhiteBalance, &Info::wbBlueGain)
            .needs(Ability::WhiteBalance)
            .enableWhen(byHand),
    };
}
