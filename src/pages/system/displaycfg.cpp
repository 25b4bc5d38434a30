#include "pages/system/displaycfg.h"

#include "pages/system/displayoutputs.h"

namespace {

constexpr auto yesOrNo = QMessageBox::Yes | QMessageBox::No;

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

    using Display = CJTDisplayCfg;
    using Screen = CJTScreenSetting;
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

    const struct {
        JTSliderWithEdit* slider;
        LineEditByLimit* edit;
        int Display::*ofDisplay;
        int Screen::*ofScreen;
    } margins[] = {
        {ui_.hsTopMargin, ui_.lineEditTopMargin, &Display::marginTop, &Screen::marginTop},
        {ui_.hsBottomMargin, ui_.lineEditBottomMargin, &Display::marginBottom, &Screen::marginBottom},
        {ui_.hsLeftMargin, ui_.lineEditLeftMargin, &Display::marginLeft, &Screen::marginLeft},
        {ui_.hsRightMargin, ui_.lineEditRightMargin, &Display::marginRight, &Screen::marginRight},
    };
    for (const auto& margin : margins) {
        margin.slider->setRange(0, 100);
        margin.slider->setBoundEdit(margin.edit);
        if (hasScreens_)
            screenFields_.bind(margin.slider, margin.ofScreen);
        else
            fields.bind(margin.slider, margin.ofDisplay);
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

    connect(ui_.cbVideoOutput, qOverload<int>(&QComboBox::currentIndexChanged), this, [this](int index) {
        storeScreen();
        showScreen(index);
    });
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

    for (QWidget* each : {ui_.boxOutputs, static_cast<QWidget*>(ui_.groupBoxVideoMode), ui_.boxPicture})
        each->setEnabled(screensRead_);
    if (!screensRead_)
        return;
    editedMode_ = mode_;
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
    shownScreen_ = std::size_t(index);
    if (shownScreen_ >= editedMode_.screens.size())
        return;
    const CJTScreenSetting& screen = editedMode_.screens[shownScreen_];
    setChoices(ui_.cbResolution_new, screenResolutions(screen.resolutionMask));
    screenFields_.show(screen);
}

void DisplayCfg::storeScreen()
{
    if (shownScreen_ < editedMode_.screens.size())
        screenFields_.store(editedMode_.screens[shownScreen_]);
}

bool DisplayCfg::prepare()
{
    restarts_ = false;
    if (screensRead_) {
        storeScreen();
        modeFields_.store(editedMode_);
        restarts_ = needsRestart(mode_, editedMode_);
        if (restarts_ && !confirm("", "K6113_NeedRestartDevice", yesOrNo))
            return false;
    }
    return RecordPage::prepare();
}

bool DisplayCfg::check(CJTDisplayCfg& edited)
{
    if (edited.resolution == record().resolution)
        return true;
    return restarts_ = confirm("", "K6797_ModifyImageRestartTip", yesOrNo);
}

int DisplayCfg::send()
{
    modeResult_ = DeviceResult::Ok;
    if (screensRead_) {
        modeResult_ = write(JTDeviceIoCode::SetDisplayMode, editedMode_);
        if (modeResult_ == DeviceResult::Ok) {
            mode_ = editedMode_;
            // The device is about to restart, and would lose what else it is sent.
            if (restarts_)
                return DeviceResult::Ok;
        }
    }
    const int result = RecordPage::send();
    return modeResult_ ? modeResult_ : result;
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
