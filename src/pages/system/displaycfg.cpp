#include "pages/system/displaycfg.h"

#include "pages/system/displayoutputs.h"

namespace {


using Display = CJTDisplayCfg;
using Screen = CJTScreenSetting;

constexpr struct {
    int Display::*ofDisplay;
    int Screen::*ofScreen;
} margins[] = {
    {&Display::marginTop, &Screen::marginTop},
    {&Display::marginBottom, &Screen::marginBottom},
    {&Display::marginLeft, &Screen::marginLeft},
    {&Display::marginRight, &Screen::marginRight},
};

}

DisplayCfg::DisplayCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetDisplayCfg, parent)
    , hasScreens_(deviceContext().offers(FunctionOption::DisplayMode))
{
    setUp(ui_, ui_.labelNote, ui_.btnSave, ui_.btnRefresh);
    const CJTDeviceInfo& device = deviceContext().deviceInfo;
    ui_.cbTimeTitle->setVisible(device.isCamera() || device.bIsUvr());
    showAll({ui_.boxOutputs, ui_.boxPicture}, hasScreens_);
    ui_.groupBoxVideoMode->setHidden(deviceContext().offers(FunctionOption::HidePictureMargins));

    fields.bind(ui_.cbTimeTitle, &Display::timeTitle);
    fields.bind(ui_.cbChannelTile, &Display::channelTitle);
    fields.bind(ui_.cbAlarmStatus, &Display::alarmStatus);
    fields.bind(ui_.cbRecordStatus, &Display::recordStatus);
    fields.bind(ui_.cbWatermark, &Display::watermark);
    fields.bind(ui_.comboBoxResolution, &Display::resolution);
    fields.showWhen(&Display::watermarkOffered, {ui_.cbWatermark});
    fields.showWhen([this](const Display& display) { return display.resolutionOffered && !hasScreens_; },
                    {ui_.boxResolution});
    modeFields_.bind(ui_.cbDisplayMode, &CJTDisplayMode::screenMode);
    screenFields_.bind(ui_.cbResolution_new, &Screen::resolution);

    const std::pair<JTSliderWithEdit*, LineEditByLimit*> marginEdits[] = {
        {ui_.hsTopMargin, ui_.lineEditTopMargin},
        {ui_.hsBottomMargin, ui_.lineEditBottomMargin},
        {ui_.hsLeftMargin, ui_.lineEditLeftMargin},
        {ui_.hsRightMargin, ui_.lineEditRightMargin},
    };
    for (std::size_t i = 0; i < std::size(margins); ++i) {
        const auto& [slider, edit] = marginEdits[i];
        slider->setRange(0, 100);
        slider->setBoundEdit(edit);
        if (hasScreens_)
            screenFields_.bind(slider, margins[i].ofScreen);
        else
            fields.bind(slider, margins[i].ofDisplay);
    }

    const struct {
        QSlider* slider;
        QLabel* number;
        int Screen::*ofScreen;
    } pictures[] = {
        {ui_.horizontalSliderBrightness, ui_.labelBrightnessNum, &Screen::brightness},
        {ui_.horizontalSliderContrast, ui_.labelContrastNum, &Screen::contrast},
        {ui_.horizontalSliderSaturation, ui_.labelSaturationNum, &Screen::saturation},
        {ui_.horizontalSliderHue, ui_.labelHueNum, &Screen::hue},
    };
    for (const auto& picture : pictures) {
        picture.slider->setRange(0, 100);
        picture.number->setNum(picture.slider->value());
        connect(picture.slider, &QSlider::valueChanged, picture.number, qOverload<int>(&QLabel::setNum));
        screenFields_.bind(picture.slider, picture.ofScreen);
    }

    connect(ui_.cbVideoOutput, qOverload<int>(&QComboBox::currentIndexChanged), this, &DisplayCfg::showScreen);
}

bool DisplayCfg::load()
{
    if (!RecordPage::load())
        return false;
    screensRead_ = hasScreens_ && read(JTDeviceIoCode::GetDisplayMode, mode_) == DeviceResult::Ok;
    return true;
}

void DisplayCfg::fill()
{
    setChoices(ui_.comboBoxResolution, outputResolutions(record().resolutions));
    RecordPage::fill();
    if (!hasScreens_)
        return;

    ui_.boxOutputs->setEnabled(screensRead_);
    followed_ = editedMode_ = screensRead_ ? mode_ : CJTDisplayMode();
    if (!screensRead_)
        return showScreen(0);
    setChoices(ui_.cbDisplayMode, screenModes(mode_));
    modeFields_.show(mode_);

    const std::vector<Choice> outputs = screenOutputs(mode_);
    showAll({ui_.labelVideoOutput, ui_.cbVideoOutput}, !outputs.empty());
    setChoices(ui_.cbVideoOutput, outputs);
    const QSignalBlocker quiet(ui_.cbVideoOutput);
    ui_.cbVideoOutput->setCurrentIndex(0);
    showScreen(0);
}

void DisplayCfg::showScreen(int index)
{
    shownScreen_ = index;
    const bool exists = screenFields_.showPart(
        editedMode_, [index](CJTDisplayMode& mode) { return elementAt(mode.screens, index); },
        [this](const CJTScreenSetting& screen) {
            setChoices(ui_.cbResolution_new, screenResolutions(screen.resolutionMask));
        });
    for (QWidget* each : std::initializer_list<QWidget*>{ui_.cbResolution_new, ui_.groupBoxVideoMode, ui_.boxPicture})
        each->setEnabled(exists);
}

bool DisplayCfg::prepare()
{
    restarts_ = false;
    if (screensRead_) {
        modeFields_.store(editedMode_);
        restarts_ = needsRestart(mode_, editedMode_);
        if (restarts_ && !confirm("", "K6113_NeedRestartDevice"))
            return false;
    }
    return RecordPage::prepare();
}

bool DisplayCfg::check(CJTDisplayCfg& edited)
{
    // The general settings follow the margins that the user gives the screen shown.
    const Screen* before = elementAt(followed_.screens, shownScreen_);
    if (const Screen* screen = elementAt(editedMode_.screens, shownScreen_)) {
        for (const auto& margin : margins) {
            const int value = screen->*margin.ofScreen;
            if (value != before->*margin.ofScreen)
                edited.*margin.ofDisplay = value;
        }
    }
    if (edited.resolution == record().resolution)
        return true;
    return restarts_ = confirm("", "K6797_ModifyImageRestartTip");
}

int DisplayCfg::send()
{
    modeResult_ = DeviceResult::Ok;
    // The screens come last, since a change of theirs restarts the device.
    const int result = RecordPage::send();
    if (result != DeviceResult::Ok)
        return result;
    followed_ = editedMode_;
    if (screensRead_)
        modeResult_ = write(JTDeviceIoCode::SetDisplayMode, editedMode_);
    if (modeResult_ == DeviceResult::Ok)
        mode_ = editedMode_;
    return modeResult_;
}

void DisplayCfg::saved()
{
    if (!hasScreens_ || !restarts_)
        noteSuccess("K6140_SynSuccess");
    if (restarts_)
        Q_EMIT noteReboot();
    else
        refreshData();
}

void DisplayCfg::sendFailed(int)
{
    if (modeResult_ == DeviceResult::Ok)
        noteError("K6141_SynFailed");
}
