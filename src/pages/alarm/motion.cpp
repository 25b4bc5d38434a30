#include "pages/alarm/motion.h"

#include "page/customini.h"
#include "platform/kit/notifier.h"

using DARED::NotifyType;

namespace {

QString failureText(int result)
{
    return result == CAlarmBase::FiltersExhausted ? "K8607_ExceedSmartFilterAbility" : "K0645_SaveFailed";
}

QString chooseTargetText()
{
    return translated("K8627_PedsVehiAtLeastOnce")
        .arg(translated("K8500_HumanBodyFilter"), translated("K8501_VehcFilter"));
}

}

motionDetectEvent::motionDetectEvent(QWidget* parent, bool embedded)
    : VideoAlarmPage({JTEmAlarmType::Motion, 0, 0}, parent)
    , embedded_(embedded)
{
    showAll({ui_.btn_all, ui_.btn_clear, ui_.label_enable, ui_.label_enableClor}, true);
    showAll({ui_.label_channel, ui_.cb_channel, ui_.cb_enable}, !embedded);
    QPixmap legend(ui_.label_enableClor->maximumSize());
    legend.fill(customValue("Color/ColorAlarm", "#7D0000").toString());
    ui_.label_enableClor->setPixmap(legend);

    connect(ui_.cb_enable, &QCheckBox::clicked, this, &motionDetectEvent::enableClicked);
    for (QCheckBox* box : {ui_.checkBoxPeds, ui_.checkBoxVehc})
        connect(box, &QCheckBox::clicked, this, [this, box] { filterClicked(box); });
}

motionDetectEvent::Plan motionDetectEvent::readPlan()
{
    if (!deviceContext().offers(FunctionOption::SmartPlan))
        return Plan::None;
    if (!cgi().isOpen())
        return Plan::NoConnection;
    SmartPlan plan;
    if (cgi().get(CgiItem::SmartPlan, channel, plan) != DeviceResult::Ok)
        return Plan::NoAnswer;
    const SmartPlan::Entry& motion = plan.functions[SmartFunction::SmartMotionDetection];
    return !motion.supported ? Plan::None : motion.enable ? Plan::Runs : Plan::Offers;
}

bool motionDetectEvent::load()
{
    // Refreshing may leave the switch as it is, but not as it was for another channel.
    if (!isLoaded())
        ui_.cb_enable->setChecked(false);
    if (!VideoAlarmPage::load())
        return false;
    plan_ = readPlan();
    if (plan_ == Plan::NoConnection || plan_ == Plan::NoAnswer)
        notify("K4603_LbInfo", "K8657_OperateFailed", NotifyType::Warning);

    const DeviceContext& device = deviceContext();
    motion_.reset();
    if (device.offers(SmartOption::SmartMotionDetection) || device.deviceInfo.bIsUvr()
        || device.offers(FunctionOption::MotionHumanFilter) || device.offers(FunctionOption::MotionVehicleFilter)
        || device.offers(FunctionOption::MotionOtherFilter)) {
        CAlarmBase motion;
        motion.channel = channel;
        if (read(JTDeviceIoCode::GetSmartMotionCfg, motion) == DeviceResult::Ok && motion.channel == channel)
            motion_ = motion;
    }
    filter_ = motionFilter(motion_ ? &*motion_ : nullptr, device);
    return true;
}

void motionDetectEvent::fill()
{
    VideoAlarmPage::fill();
    if (plan_ != Plan::Runs)
        ui_.cb_enable->setChecked(record().enable);
    enableEdited_ = false;

    showAll({ui_.checkBoxPeds}, filter_.humanOffered && choosesTargets());
    showAll({ui_.checkBoxVehc}, filter_.vehicleOffered && choosesTargets());
    showAll({ui_.checkBoxMotion}, filter_.otherOffered);
    ui_.checkBoxPeds->setChecked(filter_.human);
    ui_.checkBoxVehc->setChecked(filter_.vehicle);
    ui_.checkBoxMotion->setChecked(filter_.other);
    ui_.checkBoxMotion->setEnabled(motion_.has_value());
    rememberChoice();
    updateFilters();

    using Ability = LinkageAbility;
    const Ability ability = linkage().ability;
    const auto actions = {&Ability::alarmOut, &Ability::screenTip, &Ability::email, &Ability::record, &Ability::ptz,
                          &Ability::tour, &Ability::snap, &Ability::schedule, &Ability::interval};
    linkageBlock->setVisible(std::any_of(actions.begin(), actions.end(), [&](auto action) { return ability.*action; }));
    linkageBlock->setWhiteLightMinInterval(motion_ ? motion_->whiteLightMinInterval : 0);
}

Linkage motionDetectEvent::linkage() const
{
    Linkage linkage = VideoAlarmPage::linkage();
    const LinkageAbility& device = alarms().linkAbility;
    linkage.ability.schedule = device.schedule;
    linkage.ability.interval = device.interval;
    linkage.ability.whiteLight = device.whiteLight || linkage.link.whiteLightMode != 0;
    linkage.ability.whistleSchedule = linkage.ability.whistle;

    // A sound that is gone gives way to the first there is.
    const std::vector<AudioFile>& files = linkage.audioFiles;
    const auto chosen = std::size_t(linkage.audioFileId);
    if (linkage.ability.whistle && !(chosen < files.size() && files[chosen].listed)) {
        const auto first = std::find_if(files.begin(), files.end(), [](const AudioFile& file) { return file.listed; });
        if (first != files.end())
            linkage.audioFileId = int(first - files.begin());
    }
    return linkage;
}

void motionDetectEvent::updateFilters()
{
    enableAll({ui_.checkBoxPeds, ui_.checkBoxVehc}, isOn() && !filter_.locked);
    const bool canTellApart = (filter_.humanOffered || filter_.vehicleOffered) && !filter_.locked;
    linkageBlock->setSmartFillEnabled(!canTellApart || tellsTargetsApart());
}

void motionDetectEvent::filterClicked(QCheckBox* box)
{
    if (embedded_ && !tellsTargetsApart()) {
        box->setChecked(true);
        notify("K6003_Information", chooseTargetText(), NotifyType::Information);
        return;
    }
    const bool canAdjust = record().sensitivityOffered && ui_.cb_sensitive->isEnabled();
    if (canAdjust && tellsTargetsApart() && motion_ && ui_.cb_sensitive->findData(motion_->sensitivity) >= 0)
        setWidgetValue(ui_.cb_sensitive, motion_->sensitivity);
    updateFilters();
}

void motionDetectEvent::enableClicked(bool on)
{
    if (switchMotion(on))
        enableEdited_ = true;
    else
        ui_.cb_enable->setChecked(!on);
    updateFilters();
}

// False when the detection stays as it was.
bool motionDetectEvent::switchMotion(bool on)
{
    CAlarmBase motion;
    motion.channel = channel;
    if (read(JTDeviceIoCode::GetSmartMotionCfg, motion) != DeviceResult::Ok || motion.channel != channel)
        return true; // an edit like others, then
    const Plan plan = readPlan();
    if (plan == Plan::NoAnswer) {
        notify("K4604_LbWarning", "K8657_OperateFailed", NotifyType::Warning);
        return false;
    }

    const MotionSwitch steps = motionSwitch(on, plan == Plan::Runs, motion.filter.human || motion.filter.vehicle);
    if (steps.asks
        && !confirm("K4604_LbWarning", translated("K8658_SmartPlanTips")
                                           .arg(translated("K6062_MotionDetection"),
                                                translated("K8662_SmartMotionDetection"))))
        return false;

    int result = DeviceResult::Ok;
    if (steps.clearsFilters) {
        motion.filter.human = motion.filter.vehicle = false;
        result = write(JTDeviceIoCode::SetSmartMotionCfg, motion);
        if (result == DeviceResult::Ok) {
            ui_.checkBoxPeds->setChecked(false);
            ui_.checkBoxVehc->setChecked(false);
        }
    }
    if (steps.writesAlarm && result == DeviceResult::Ok) {
        CJTAlarmChannelInfo alarm = record();
        alarm.enable = on;
        result = writeRecord(channel, alarm);
        if (result == DeviceResult::Ok)
            amend([on](CJTAlarmChannelInfo& each) { each.enable = on; });
    }

    const bool isDone = result == DeviceResult::Ok;
    const NotifyType type = isDone ? NotifyType::Information : NotifyType::Warning;
    if (steps.clearsFilters)
        notify("K6003_Information", isDone ? "K0646_SaveSuccess" : failureText(result), type);
    else if (steps.writesAlarm)
        notify(isDone ? "K4603_LbInfo" : "K4604_LbWarning", isDone ? "K8656_OperateSucceed" : "K8657_OperateFailed",
               type);
    return isDone;
}

bool motionDetectEvent::check(CJTAlarmChannelInfo& edited)
{
    const bool mustChoose = filter_.required && filter_.humanOffered && filter_.vehicleOffered && choosesTargets();
    if (mustChoose && ui_.checkBoxPeds->isEnabled() && !tellsTargetsApart() && stored_ != false) {
        noteError(chooseTargetText());
        return false;
    }
    if (enableEdited_ && ui_.cb_enable->isChecked() != edited.enable) {
        const Plan plan = readPlan();
        if (plan == Plan::NoAnswer) {
            noteError("K0645_SaveFailed");
            return false;
        }
        if (plan != Plan::Runs)
            edited.enable = !edited.enable;
    }
    return VideoAlarmPage::check(edited);
}

bool motionDetectEvent::confirmConflicts()
{
    return checkFaceSmartReject(isOn() && choosesTargets() && tellsTargetsApart() && stored_ != true ? 1 : -1, channel);
}

int motionDetectEvent::send()
{
    if (const int result = VideoAlarmPage::send())
        return result;
    // Nothing is read again: later edits start from what has been written.
    AlarmPage::fill();
    const bool choosesHere = choosesTargets() && (filter_.humanOffered || filter_.vehicleOffered);
    int result = DeviceResult::Ok;
    if (motion_ && (choosesHere || filter_.otherOffered)) {
        motion_->filter.human = ui_.checkBoxPeds->isChecked();
        motion_->filter.vehicle = ui_.checkBoxVehc->isChecked();
        motion_->filter.other = ui_.checkBoxMotion->isChecked();
        result = write(JTDeviceIoCode::SetSmartMotionCfg, *motion_);
    }
    if (result == DeviceResult::Ok)
        rememberChoice();
    return result;
}

void motionDetectEvent::sendFailed(int result)
{
    noteError(failureText(result));
}
