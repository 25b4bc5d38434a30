#include "dialogs/linkageblock.h"

#include "dialogs/formparts.h"
#include "dialogs/ptzlinkage.h"
#include "dialogs/weekschedule.h"
#include "platform/device/context.h"
#include "platform/kit/buttons.h"
#include "platform/kit/edits.h"

#include <QComboBox>
#include <QGridLayout>
#include <QLabel>
#include <QTextDocument>

namespace {

using Link = CJTAlarmLinkCfg;
using Ability = LinkageAbility;

constexpr int titleWidth = 180;
constexpr int choiceWidth = 240;
constexpr int numberWidth = 80;
constexpr int indentation = 26; // to the text of a check box

const std::vector<Choice> lightModes = {
    {"K7060_NormallyOn", 0}, {"K7061_LowFlicker", 1}, {"K7062_MidFlicker", 2}, {"K7063_HighFlicker", 3}};
const std::vector<Choice> flickers(lightModes.begin() + 1, lightModes.end());

template <class Value>
auto in(Value Link::*field)
{
    return [field](auto& linkage) -> auto& { return linkage.link.*field; };
}

auto has(bool Ability::*action)
{
    return [action](const Linkage& linkage) { return linkage.ability.*action; };
}

// For values of which the device says by 0 that it has none.
auto has(bool Ability::*action, int Link::*value)
{
    return [action, value](const Linkage& linkage) { return linkage.ability.*action && linkage.link.*value != 0; };
}

bool hasWarningLightSchedule(const Linkage& linkage)
{
    return linkage.ability.warningLight && linkage.ability.warningLightSchedule;
}

bool hasSnapChannels(const Linkage& linkage)
{
    return linkage.ability.snap && linkage.ability.maxSnapChannels > 0;
}

}

LinkageBlock::LinkageBlock(QWidget* parent)
    : QGroupBox(parent)
{
    grid_ = new QGridLayout(this);
    grid_->setColumnMinimumWidth(0, titleWidth);
    grid_->setColumnStretch(1, 1);
    buildRows();
    // What is offered is not known yet.
    Linkage nothing;
    nothing.ability.snapIntervalRange = {};
    fields_.show(nothing);
}

void LinkageBlock::buildRows()
{
    const auto editing = [this](CJTAlarmScheduleCfg Linkage::*schedule) {
        return [this, schedule] { editSchedule(this, shown_.*schedule); };
    };

    addTitle("label_period", "K3762_Time", has(&Ability::schedule));
    schedule_ = addButton("btn_period", "K3551_Set", has(&Ability::schedule), editing(&Linkage::schedule));
    addNumber({"label_interval", "lineEdit_interval", "label_intervalUint", "label_intervalRange"}, "K6253_Interval",
              &Link::alarmInterval, &Ability::intervalRange, has(&Ability::interval));

    addSwitch("cb_alarmout", "K6063_AlarmOut", &Link::alarmOutEnable, has(&Ability::alarmOut));
    addTargets("widgetAlarmout", &Link::alarmOutMask, "K6392_ActionAlarmTip", has(&Ability::alarmOut));
    addNumber({"label_outputDelay", "lineEdit_outputDelay", "label_outputDelayUint", "label_outputDelayRange"},
              "K6231_AlarmDelay", &Link::alarmOutDelay, &Ability::alarmOutDelayRange, has(&Ability::alarmOut));

    addSwitch("cb_screenTip", "K6241_ShowMessage", &Link::screenTipEnable, has(&Ability::screenTip));
    addSwitch("cb_email", "K6263_SendEmail", &Link::emailEnable, has(&Ability::email));

    addSwitch("cb_record", "K6201_RecordChannel", &Link::recordEnable, has(&Ability::record));
    recorded_ = addTargets("widget_record", &Link::recordMask, "K6389_ActionRecordTip", has(&Ability::record));
    addNumber({"label_recordDelay", "lineEdit_recordDelay", "label_recordDelayUint", "label_recordDelayRange"},
              "K6247_RecordDelay", &Link::recordDelay, &Ability::recordDelayRange, has(&Ability::record));

    addSwitch("cb_ptz", "K6211_PTZAct", &Link::ptzEnable, has(&Ability::ptz));
    addButton("btn_ptz", "K3551_Set", has(&Ability::ptz), [this] { editPtzLinkage(this, shown_.link); });

    whiteLight_ = addSwitch("cb_smartLight", "K8652_WhiteLight", has(&Ability::whiteLight));
    fields_.bindValue(whiteLight_, [](const Linkage& linkage) { return linkage.isWhiteLightOn(); },
                      [](Linkage& linkage, const QVariant& on) { linkage.setWhiteLight(on.toBool()); });
    connect(whiteLight_, &QCheckBox::toggled, this, &LinkageBlock::updateIntervalRange);
    addChoice("label_whiteLightDeterrence", "K8537_FlickerFreq", "cb_whiteLightDeterrence", lightModes,
              &Link::whiteLightDeterrence, has(&Ability::whiteLightDeterrence));
    addNumber({"label_smartlightDelay", "lineEdit_smartlightDelay", "label_smartLighttime", "label_smartlightRange"},
              "K6324_Delay", &Link::whiteLightDelay, &Ability::whiteLightDelayRange,
              has(&Ability::whiteLight, &Link::whiteLightDelay));

    addSwitch("cb_patrol", "K6445_Tour", &Link::tourEnable, has(&Ability::tour));
    addTargets("widget_patrol", &Link::tourMask, "K6391_ActionTourTip", has(&Ability::tour));

    addSwitch("cb_beep", "K6260_Buzzer", &Link::buzzerEnable, has(&Ability::buzzer));
    addNumber({"label_beepLength", "lineEdit_beepLength", "label_beepTime", "label_beepRange"},
              "K6716_BuzzerAlarmTime", &Link::buzzerTime, &Ability::buzzerTimeRange, has(&Ability::buzzer));

    addSwitch("cb_captrue", "K3540_Snapshot", &Link::snapEnable, has(&Ability::snap));
    snapped_ = addTargets("widget_captrue", &Link::snapMask, "K6390_ActionSnapTip", hasSnapChannels);
    addNumber({"labelSnapIntervalTime", "lineEdit_SnapIntervalTime", "label_second", "label_IntervarTime"},
              "K6781_SnapIntervalTime", &Link::snapInterval, &Ability::snapIntervalRange,
              [](const Linkage&) { return true; });

    smartFill_ = addSwitch("cb_SmartFill", "K8536_SmartFill", &Link::smartFillEnable, has(&Ability::smartFill));
    addChoice("label_warmlightDeterrence", "K8537_FlickerFreq", "cb_warmlightDeterrence", lightModes,
              &Link::warmLightDeterrence, has(&Ability::smartFill));
    addNumber({"label_SmartFillDelay", "lineEdit_SmartFill", "label_samrtfill", "label_samrtfill_range"},
              "K6324_Delay", &Link::smartFillDuration, &Ability::smartFillRange, has(&Ability::smartFill));

    addSwitch("cb_WarningLight", "K8539_WarningLight", &Link::warningLightEnable, has(&Ability::warningLight));
    addButton("btn_warningLightPeriod", "K3762_Time", hasWarningLightSchedule,
              editing(&Linkage::warningLightSchedule));
    addChoice("label_FlickerFreq", "K8537_FlickerFreq", "cb_FlickerFreq", flickers, &Link::flickerFreq,
              has(&Ability::warningLight, &Link::flickerFreq));
    addNumber({"label_WarningLightDelay", "lineEdit_WarningLight", "label_WarningLight", "label_WarningLight_Range"},
              "K6324_Delay", &Link::warningLightDuration, &Ability::warningLightRange, has(&Ability::warningLight));

    addSwitch("cb_Whistle", "K8538_Whistle", &Link::whistleEnable, has(&Ability::whistle));
    addButton("btn_whistlePeriod", "K3762_Time", has(&Ability::whistleSchedule), editing(&Linkage::whistleSchedule));
    addTitle("label_audioFile", "K8642_Audio_File", has(&Ability::whistle));
    audioFiles_ = add<QComboBox>("cb_audioFile", "", has(&Ability::whistle));
    audioFiles_->setFixedWidth(choiceWidth);
    fields_.bind(audioFiles_, &Linkage::audioFileId);
    connect(audioFiles_, qOverload<int>(&QComboBox::currentIndexChanged), this,
            [this] { audioFiles_->setToolTip(audioFiles_->currentData(Qt::ToolTipRole).toString()); });
    addNumber({"label_Whistle", "lineEdit_Whistle", nullptr, "label_Whistle_Range"}, "K8595_NumTimes",
              &Link::whistleTimes, &Ability::whistleRange, has(&Ability::whistle));

    addSwitch("cb_autoTrack", "K8632_SmartAutoTrack", &Link::autoTrack, has(&Ability::autoTrack));
    addNumber({"label_autoTrackTime", "lineEdit_autoTrackTime", "label_autoTrackTimeUnit", "label_autoTrackTimeRange"},
              "K8633_SmartAutoTrackTime", &Link::autoTrackTime, &Ability::autoTrackRange, has(&Ability::autoTrack));
}

template <class Widget>
Widget* LinkageBlock::add(const char* name, const char* text, const Offered& offered)
{
    auto* widget = makeWidget<Widget>(this, name, text);
    line_->insertWidget(line_->count() - 1, widget);
    fields_.showWhen(offered, {widget});
    if (action_)
        details_.push_back({action_, widget});
    return widget;
}

void LinkageBlock::startRow(QWidget* title, const Offered& offered)
{
    ++row_;
    line_ = new QHBoxLayout;
    line_->addStretch();
    grid_->addWidget(title, row_, 0);
    grid_->addLayout(line_, row_, 1);
    fields_.showWhen(offered, {title});
}

void LinkageBlock::addTitle(const char* name, const char* text, const Offered& offered)
{
    auto* title = makeWidget<QLabel>(this, name, text);
    startRow(title, offered);
    if (!action_)
        return;
    title->setIndent(indentation);
    details_.push_back({action_, title});
}

QCheckBox* LinkageBlock::addSwitch(const char* name, const char* text, const Offered& offered)
{
    action_ = makeWidget<autoFitCheckBox>(this, name, text);
    action_->setMinimumHeight(28); // as that of the buttons beside some of them
    startRow(action_, offered);
    connect(action_, &QCheckBox::toggled, this, &LinkageBlock::updateDetails);
    return action_;
}

QCheckBox* LinkageBlock::addSwitch(const char* name, const char* text, bool Link::*enable, const Offered& offered)
{
    fields_.bind(addSwitch(name, text, offered), in(enable));
    return action_;
}

template <class Mask>
channelsPanel* LinkageBlock::addTargets(const char* name, Mask Link::*mask, const char* refusal,
                                        const Offered& offered)
{
    auto* panel = add<channelsPanel>(name, "", offered);
    fields_.bind(panel, in(mask));
    targets_.push_back({action_, panel, refusal, {}});
    return panel;
}

void LinkageBlock::addNumber(const NumberNames& names, const char* text, int Link::*number, Range Ability::*range,
                             const Offered& action)
{
    const Offered offered = [action, range](const Linkage& linkage) {
        return action(linkage) && !(linkage.ability.*range == Range());
    };
    addTitle(names.label, text, offered);
    auto* edit = add<LineEditByLimit>(names.edit, "", offered);
    edit->setFixedWidth(numberWidth);
    if (names.unit)
        add<QLabel>(names.unit, "K3554_Second", offered);
    numbers_.push_back({edit, add<QLabel>(names.range, "", offered), range});
    fields_.bind(edit, in(number));
}

void LinkageBlock::addChoice(const char* label, const char* text, const char* box, const std::vector<Choice>& choices,
                             int Link::*choice, const Offered& offered)
{
    addTitle(label, text, offered);
    auto* combo = add<QComboBox>(box, "", offered);
    combo->setFixedWidth(choiceWidth);
    setChoices(combo, choices);
    fields_.bind(combo, in(choice));
}

QPushButton* LinkageBlock::addButton(const char* name, const char* text, const Offered& offered,
                                     const std::function<void()>& edit)
{
    auto* button = add<autoFitPushButton>(name, text, offered);
    connect(button, &QPushButton::clicked, this, edit);
    return button;
}

void LinkageBlock::showLinkage(const Linkage& linkage)
{
    shown_ = linkage;
    for (const Number& number : numbers_)
        showRange(number, linkage.ability.*number.range);
    showAudioFiles();
    fields_.show(linkage);
    for (Target& target : targets_)
        target.shown = target.values();
    showTargets();
    updateDetails();
    updateIntervalRange();
}

void LinkageBlock::showTargets()
{
    const CJTDeviceInfo& device = deviceContext().deviceInfo;
    for (const Target& target : targets_) {
        const bool areOutputs = &target == &targets_.front();
        target.panel->setShowChannels(areOutputs ? std::min(shown_.ability.alarmOutCount, device.alarmOutCount)
                                                 : device.channelCount());
    }
    recorded_->setMaxBtnCheckNum(shown_.ability.maxRecordChannels);
    for (int channel = device.analogChannelCount; channel < device.channelCount(); ++channel)
        recorded_->setBtnVisible(channel, shown_.ability.digitalRecord);
    snapped_->setMaxBtnCheckNum(shown_.ability.maxSnapChannels);
}

Linkage LinkageBlock::linkage() const
{
    Linkage edited = shown_;
    fields_.store(edited);
    const int least = leastUnderWhiteLight();
    if (edited.ability.interval && least > 0)
        edited.link.alarmInterval = std::max(edited.link.alarmInterval, least);
    return edited;
}

void LinkageBlock::showAudioFiles()
{
    const QSignalBlocker quiet(audioFiles_);
    constexpr int widest = choiceWidth - 40;
    audioFiles_->ensurePolished();
    audioFiles_->clear();
    audioFiles_->setToolTip({});
    for (int i = 0; i < int(shown_.audioFiles.size()); ++i) {
        const AudioFile& file = shown_.audioFiles[std::size_t(i)];
        if (!file.listed)
            continue;
        const QString shown = audioFiles_->fontMetrics().elidedText(file.name, Qt::ElideMiddle, widest);
        audioFiles_->addItem(shown, i);
        if (shown != file.name)
            audioFiles_->setItemData(audioFiles_->count() - 1, Qt::convertFromPlainText(file.name), Qt::ToolTipRole);
    }
    audioFiles_->setCurrentIndex(-1);
}

void LinkageBlock::showRange(const Number& number, const Range& range)
{
    number.edit->setRange(range.min, range.max);
    number.rangeLabel->setText(QString("%1~%2").arg(range.min).arg(range.max));
}

int LinkageBlock::leastUnderWhiteLight() const
{
    return shown_.ability.whiteLight && whiteLight_->isChecked() ? whiteLightMinInterval_ : 0;
}

void LinkageBlock::updateIntervalRange()
{
    Range range = shown_.ability.intervalRange;
    if (const int least = leastUnderWhiteLight())
        range.min = least;
    showRange(numbers_[0], range);
}

void LinkageBlock::updateDetails()
{
    for (const Detail& each : details_) {
        const bool isOn = each.action->isEnabledTo(this) && each.action->isChecked();
        const bool hasChoice = each.widget != audioFiles_ || audioFiles_->count() > 0;
        // Some values are there without the action that they belong to.
        each.widget->setEnabled(hasChoice && (isOn || each.action->isHidden()));
    }
}

void LinkageBlock::setScheduleText(const char* key)
{
    setTextKey(schedule_, key);
}

void LinkageBlock::setWhiteLightMinInterval(int seconds)
{
    whiteLightMinInterval_ = seconds;
    updateIntervalRange();
}

void LinkageBlock::setSmartFillEnabled(bool enabled)
{
    smartFill_->setEnabled(enabled);
    updateDetails();
}

QVariantList LinkageBlock::Target::values() const
{
    return {widgetValue(action), widgetValue(panel)};
}

QString LinkageBlock::firstRefusal(std::size_t from, std::size_t to) const
{
    for (std::size_t i = from; i < to; ++i) {
        const Target& target = targets_[i];
        if (target.panel->isHidden() || !widgetValue(target.action).toBool() || target.values() == target.shown)
            continue;
        bool chosen = false;
        for (int button = 0; button < target.panel->showChannels(); ++button)
            chosen = chosen || target.panel->getBtnCheck(button);
        if (!chosen)
            return target.refusal;
    }
    return {};
}
