#include "pages/image/channelimage.h"

#include "page/channels.h"
#include "page/fieldsizes.h"
#include "page/liveview.h"
#include "pages/image/imageform.h"
#include "pages/image/scheduledialog.h"

namespace {

constexpr int ImageFunction = 31; // by which fish-eye channels say whether they have it

enum Section { Colors, Exposure, Backlight, WhiteBalance, DayNight, Video, Enhancement, Illumination, SectionCount };

std::vector<Choice> imageModes(const CJTCameraImageChnCfg& channel)
{
    const quint32 withoutGeneral = ~quint32(1 << ImageMode::General);
    return offered({{"K6337_Auto", ImageMode::Auto}, {"K6437_Regular", ImageMode::Regular},
                    {"K8532_GeneralDayNight", ImageMode::General}},
                   channel.generalProfileOffered ? channel.modeMask : channel.modeMask & withoutGeneral);
}

// Whether the user chooses between day and night.
bool hasDayParts(const CJTCameraImageChnCfg& channel)
{
    return channel.generalProfileOffered || channel.imageMode == ImageMode::Regular;
}

}

ChannelImageCfg::ChannelImageCfg(QWidget* parent)
    : ChannelRecordPage(JTDeviceIoCode::GetCameraImageCfg, parent)
{
    setUp(ui_, ui_.labelNote);
    createVideoPanel(ui_.labelPreview);
    setDrawSlotObj();

    forms_.resize(SectionCount);
    addSection(Colors, ui_.btn_image, colorControls());
    addSection(Exposure, ui_.btn_Exposure, exposureControls());
    addSection(Backlight, ui_.btn_backlight, backlightControls());
    addSection(WhiteBalance, ui_.btn_wb, whiteBalanceControls());
    addSection(DayNight, ui_.btn_daynightmode, dayNightControls());
    addSection(Video, ui_.btn_videoadjust, videoControls());
    addSection(Enhancement, ui_.btn_Enhancement, enhancementControls());
    addSection(Illumination, ui_.btn_Illumination, illuminationControls());
    openSection(Colors);
    connect(&sections_, &QButtonGroup::idClicked, this, [this](int id) {
        openSection(id);
        // What the camera has set by itself meanwhile.
        if (id == Exposure || id == Backlight)
            refreshData();
    });

    dayParts_.addButton(ui_.btn_day, DayPart::Day);
    dayParts_.addButton(ui_.btn_night, DayPart::Night);
    connect(&dayParts_, &QButtonGroup::idClicked, this, &ChannelImageCfg::dayPartChosen);
    onUserEdit(ui_.comboBox_DayNight, [this] { modeChosen(); });
    for (QTimeEdit* edit : {ui_.timeEdit_dayStartTime, ui_.timeEdit_dayEndTime})
        connect(edit, &QTimeEdit::editingFinished, this, [this, edit] { dayTimeEdited(edit); });

    const DeviceContext& device = deviceContext();
    ui_.pushButton_Default->setVisible(device.deviceInfo.isCamera() || device.offers(FunctionOption::ImageDefaults));
    connect(ui_.pushButton_Default, &QPushButton::clicked, this, &ChannelImageCfg::restoreDefaults);
    connect(ui_.pushButton_Refresh, &QPushButton::clicked, this, [this] { refreshData(); });
    enableWhenRead({ui_.comboBox_DayNight, ui_.timeEdit_dayStartTime, ui_.timeEdit_dayEndTime, ui_.btn_day,
                    ui_.btn_night, ui_.stackedWidget, ui_.pushButton_Default});
    selectWith(ui_.comboBox_Channel, channelChoices());
}

void ChannelImageCfg::addSection(int id, QAbstractButton* button, const std::vector<ImageControl>& controls)
{
    sections_.addButton(button, id);
    auto* form = new ImageForm(controls, ui_.stackedWidget);
    form->hide();
    forms_[std::size_t(id)] = form;
    connect(form, &ImageForm::edited, this, &ChannelImageCfg::controlEdited);
    connect(form, &ImageForm::emptied, this, &ChannelImageCfg::showSettings);
}

void ChannelImageCfg::openSection(int id)
{
    sections_.button(id)->setChecked(true);
    // Alone in the stack, a section takes no more room than it needs.
    if (QWidget* open = ui_.stackedWidget->currentWidget()) {
        ui_.stackedWidget->removeWidget(open);
        open->hide();
    }
    ImageForm* form = forms_[std::size_t(id)];
    ui_.stackedWidget->addWidget(form);
    form->open(view_);
    fitFieldsToFont(form); // which may be new
    showArea();
}

bool ChannelImageCfg::load()
{
    finishUserEdits(this); // on the channel shown before
    view_.channel = {};
    showArea();
    return isFishEyeChannelShown(deviceHandle, channel, ImageFunction) && ChannelRecordPage::load()
        && !imageModes(record()).empty();
}

void ChannelImageCfg::fill()
{
    view_.channel = record();
    setChoices(ui_.comboBox_DayNight, imageModes(record()));
    setWidgetValue(ui_.comboBox_DayNight, record().imageMode);
    // A mode that is not offered has no profile.
    view_.mode = ui_.comboBox_DayNight->currentIndex() < 0 ? -1 : record().imageMode;
    view_.dayPart = view_.mode == ImageMode::General ? int(DayPart::General)
        : hasDayParts(record())                      ? dayParts_.checkedId()
                                                     : int(DayPart::Day);
    showDayTimes();
    showSettings();
}

void ChannelImageCfg::showDayTimes()
{
    const DeviceContext& device = deviceContext();
    showAll({ui_.label_DayNight, ui_.comboBox_DayNight},
            !device.deviceInfo.bIsUvr() || device.deviceInfo.IsDigitChannel(channel));

    const CJTCameraImageChnCfg& settings = view_.channel;
    const std::initializer_list<QWidget*> times = {ui_.label_DayStartTime, ui_.timeEdit_dayStartTime,
                                                   ui_.label_DayEndTime, ui_.timeEdit_dayEndTime};
    const std::initializer_list<QWidget*> parts = {ui_.btn_day, ui_.btn_night};
    const bool isRegular = settings.imageMode == ImageMode::Regular;
    showAll(times, hasDayParts(settings));
    showAll(parts, hasDayParts(settings));
    enableAll(times, isRegular);
    enableAll(parts, settings.imageMode != ImageMode::General);
    ui_.timeEdit_dayStartTime->setTime(clockTime(settings.dayStart));
    ui_.timeEdit_dayEndTime->setTime(clockTime(settings.dayEnd));
}

void ChannelImageCfg::showSettings()
{
    finishUserEdits(this);
    const bool hasProfile = view_.hasProfile();
    ui_.stackedWidget->setEnabled(hasProfile);
    showArea();
    if (!hasProfile)
        return;
    for (int id = 0; id < SectionCount; ++id) {
        ImageForm* form = forms_[std::size_t(id)];
        form->showSettings(view_);
        sections_.button(id)->setEnabled(id == Colors || form->isUsable(view_));
    }
    const CJTImageInfo& info = view_.info();
    ui_.btn_Illumination->setVisible(deviceContext().offers(FunctionOption::IlluminationInImagePage)
                                     && (hasScheduleInProfile(info) || hasScheduleInRecorder(info)));
    if (sections_.checkedId() == Illumination && ui_.btn_Illumination->isHidden())
        openSection(Colors);
    arrangeSections();
}

// In pairs where their texts fit below the picture, closing up where one is not there.
void ChannelImageCfg::arrangeSections()
{
    int widest = 0;
    for (const QAbstractButton* button : sections_.buttons())
        widest = std::max(widest, button->sizeHint().width());
    const int columns = 2 * widest + ui_.grid_sections->horizontalSpacing() > ui_.labelPreview->width() ? 1 : 2;
    int place = 0;
    for (int id : {Colors, Exposure, Backlight, WhiteBalance, DayNight, Illumination, Video, Enhancement}) {
        QAbstractButton* button = sections_.button(id);
        if (button->isHidden())
            continue;
        ui_.grid_sections->addWidget(button, place / columns, place % columns);
        ++place;
    }
}

void ChannelImageCfg::showArea()
{
    const bool isUsed = sections_.checkedId() == Backlight && view_.hasProfile() && usesBacklightArea(view_);
    if (!isUsed) {
        if (std::exchange(isAreaShown_, false))
            drawRegion(nullptr);
        return;
    }
    // The user may still hold the one drawn.
    if (std::exchange(isAreaShown_, true) && area_ == view_.info().backlightArea)
        return;
    area_ = view_.info().backlightArea;
    DrawRegion region(DrawRegion::Rectangle);
    region.points = toCorners({area_});
    drawRegion(&region);
}

void ChannelImageCfg::slotLButtonUp()
{
    DrawRegion region(DrawRegion::Rectangle);
    readRegion(&region);
    if (!isAreaShown_ || region.points.size() < 2)
        return;
    area_ = toRects(region.points)[0];
    apply(JTDeviceIoCode::SetImageBacklight, [this](ImageView& view) { view.info().backlightArea = area_; });
}

bool ChannelImageCfg::apply(quint32 section, const std::function<void(ImageView&)>& change)
{
    if (!view_.hasProfile())
        return noteOutcome(DeviceResult::NoRecord);
    ImageView changed = view_;
    change(changed);
    const int result = write(section, changed.channel);
    if (!noteOutcome(result)) {
        if (result == DeviceResult::TimedOut)
            readAnew(); // the device may have done it
        return false;
    }
    view_ = changed;
    showSettings();
    return true;
}

void ChannelImageCfg::modeChosen()
{
    const int mode = ui_.comboBox_DayNight->currentData().toInt();
    if (imageModes(view_.channel).empty() || mode == view_.channel.imageMode) // read in vain, or nothing new
        return;
    CJTCameraImageChnCfg changed = view_.channel;
    changed.imageMode = mode;
    noteOutcome(write(JTDeviceIoCode::SetImageMode, changed));
    refreshData();
}

void ChannelImageCfg::dayPartChosen(int part)
{
    finishUserEdits(this);
    view_.mode = ImageMode::Regular; // the mode that tells day from night
    view_.dayPart = part;
    showSettings();
}

void ChannelImageCfg::dayTimeEdited(QTimeEdit* edit)
{
    const bool isEnd = edit == ui_.timeEdit_dayEndTime;
    const QTime time = edit->time();
    const CJTTime& stored = isEnd ? view_.channel.dayEnd : view_.channel.dayStart;
    if (!view_.hasProfile() || time == clockTime(stored))
        return;
    const bool byPeriod = view_.info().offers(ImageAbility::ColorByPeriod);
    const quint32 section = byPeriod ? JTDeviceIoCode::SetImageColorByPeriod : JTDeviceIoCode::SetImageMode;
    const bool isStored = apply(section, [&](ImageView& view) {
        CJTTime& changed = isEnd ? view.channel.dayEnd : view.channel.dayStart;
        changed.hour = time.hour();
        changed.minute = time.minute();
        changed.second = time.second();
    });
    // Else it would be sent again whenever the user passes through the field.
    if (!isStored && view_.hasProfile())
        showDayTimes();
}

void ChannelImageCfg::controlEdited(const ImageControl& control, int value)
{
    // It may have gone while the device was busy with the choice before.
    if (!view_.hasProfile() || !control.isUsable(view_) || !control.enabled(view_))
        return;
    if (control.kind == ImageControl::Button)
        return editSchedule();
    const bool isChoice = control.kind == ImageControl::List || control.kind == ImageControl::Pair;
    if (isChoice && value == control.get(view_))
        return;

    const QString refusal = control.refusal ? control.refusal(view_, value) : QString();
    if (!refusal.isEmpty()) {
        if (warn("K0804_Error", refusal))
            showSettings();
        return;
    }
    const quint32 section = control.section(view_);
    if (section == JTDeviceIoCode::SetImageWDR && isChoice && value == WdrMode::Wide && !confirmWideRange()) {
        showSettings();
        return;
    }
    const auto change = [&](ImageView& view) { control.set(view, value); };
    if (section == 0) {
        change(view_);
        showSettings();
        return;
    }
    if (!apply(section, change)) {
        // A number is reported only once. Put back, it can be set again.
        if (!isChoice || control.leads)
            showSettings();
        return;
    }
    const QString notice = control.notice ? control.notice(view_) : QString();
    if (!notice.isEmpty())
        inform("K4705_Message", notice);
}

// What the camera does at the moment decides, not what was read before.
bool ChannelImageCfg::confirmWideRange()
{
    if (view_.info().wdrConfirm && !confirm("K4604_LbWarning", "K8594_WDRTip"))
        return false;
    CJTCameraImageChnCfg now;
    if (readRecord(view_.channel.channel, now) != DeviceResult::Ok)
        return true;
    const CJTImageInfo* info = now.GetImageInfo(view_.mode, view_.dayPart);
    if (!info || !info->backlightActive)
        return true;
    warn("K4604_LbWarning", "K8601_ExpTip");
    return false;
}

bool ChannelImageCfg::editWeek(LightWeek& week)
{
    LightScheduleDialog dialog(week, this);
    if (!run(dialog))
        return false;
    week = dialog.week();
    return true;
}

void ChannelImageCfg::editSchedule()
{
    if (hasScheduleInProfile(view_.info())) {
        LightWeek week = fromDevice(view_.info().illumSchedule);
        if (editWeek(week))
            apply(JTDeviceIoCode::SetImageIllSchedule,
                  [&](ImageView& view) { toDevice(week, view.info().illumSchedule); });
        return;
    }
    IlluminationScheduleBlock block;
    if (cgi().get(CgiItem::IlluminationSchedule, channel, block) != DeviceResult::Ok) {
        noteError("K8657_OperateFailed");
        return;
    }
    LightWeek week = fromDevice(block);
    if (!editWeek(week))
        return;
    toDevice(week, block);
    noteOutcome(cgi().set(CgiItem::IlluminationSchedule, channel, block));
}

void ChannelImageCfg::restoreDefaults()
{
    CJTCameraImageChnCfg settings = view_.channel;
    if (noteDone(write(JTDeviceIoCode::RestoreImageDefault, settings)))
        refreshData();
}
