/*
 * Shows and saves one channel's smart rule. load() reads all rules into rules_ and copies the
 * channel's own to rule_, and fill() puts that on the page. Whenever another region is chosen, the
 * edits of the one before go into rule_. To save, prepare() builds edited_ from rule_ and the
 * widgets and checks it, then send() writes it in place of the channel's rule. copy() takes its
 * own path and writes to other channels directly.
 */
#include "pages/smart/rulepage.h"

#include "dialogs/copychannels.h"
#include "dialogs/formparts.h"
#include "page/smartchecks.h"
#include "platform/kit/edits.h"

namespace {

constexpr int MostPreset = 255; // that a rule can name

TargetFilter offeredFilter(const RuleKind& kind, const TargetFilter& rule, const DeviceContext& device)
{
    const bool isCamera = device.deviceInfo.isCamera();
    const bool hasTargets = kind.has(RuleKind::Targets);
    TargetFilter offered;
    // A camera needs only the device option; with other devices the rule itself has to offer the
    // filter as well.
    offered.humanOffered = hasTargets && device.offers(FunctionOption::RulePersonFilter)
        && (isCamera || rule.humanOffered);
    offered.vehicleOffered = hasTargets && device.offers(FunctionOption::RuleVehicleFilter)
        && (isCamera || rule.vehicleOffered);
    offered.required = isCamera ? device.offers(FunctionOption::FilterRequired)
                                : rule.required && !device.deviceInfo.bIsUvr();
    return offered;
}

}

RulePage::RulePage(const RuleKind& kind, QWidget* parent)
    : smartEventBase(kind.figure, parent)
    , kind_(kind)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.cb_enable, ui_.cb_preset, ui_.cb_peds, ui_.cb_vehc, ui_.groupBox, ui_.groupBox_link,
                    ui_.btn_draw, ui_.btn_clear, ui_.btn_save, ui_.btn_copy});
    // The enable box stays hidden but still carries the rule's state: fields_ fills and stores it,
    // and updateFilters() and lacksTarget() go by it.
    showAll({ui_.groupBox_2, ui_.cb_enable, ui_.cb_peds, ui_.cb_vehc, ui_.btn_copy}, false);
    setTextKey(findChild<QPushButton*>("btn_period"), "K6458_TimePeriods");
    addRegionRows();
    createVideoPanel(ui_.labelPreview);

    fields_.bind(ui_.cb_enable, &CJTSmartEventBase::enable);
    // The flags lie one level down in filter, out of reach of a plain member pointer. Returning a
    // reference lets one binding both show and store them.
    fields_.bind(ui_.cb_peds, [](auto& rule) -> auto& { return rule.filter.human; });
    fields_.bind(ui_.cb_vehc, [](auto& rule) -> auto& { return rule.filter.vehicle; });

    connect(ui_.cb_warnning, qOverload<int>(&QComboBox::currentIndexChanged), this, [this](int i) { showRegion(i); });
    connect(ui_.btn_draw, &QPushButton::clicked, this, [this] { drawDefaultRegion(rule_, region.regionIndex); });
    connect(ui_.btn_clear, &QPushButton::clicked, this, [this] { clearRegion(rule_, region.regionIndex); });
    connect(ui_.btn_copy, &QPushButton::clicked, this, &RulePage::copy);
    connect(ui_.cb_enable, &QCheckBox::toggled, this, &RulePage::updateFilters);
    for (QCheckBox* box : {ui_.cb_peds, ui_.cb_vehc})
        connect(box, &QCheckBox::toggled, this, &RulePage::filterChanged);
    connect(ui_.cb_preset, qOverload<int>(&QComboBox::currentIndexChanged), this, [this] {
        const QVariant number = ui_.cb_preset->currentData();
        // Only a choice by the user may move the camera; filling the box changes its index, too.
        if (!filling() && number.isValid())
            JTDevicePTZControl(deviceHandle, JTPtzCommand::GotoPreset, channel, 0, number.toInt());
    });
}

void RulePage::addRegionRows()
{
    int row = 2; // below the region and what a page adds to it
    QWidget* before = ui_.cb_warnning;
    // Chains the widgets made here behind the region box, so that the Tab key follows the rows
    // from top to bottom.
    const auto follow = [&before](QWidget* widget) {
        setTabOrder(before, widget);
        before = widget;
    };
    for (const RuleKind::Value& value : kind_.values) {
        const QString name = value.name;
        auto* slider = makeWidget<JTSliderWithEdit>(ui_.groupBox, "hs_" + name);
        auto* edit = makeWidget<LineEditByLimit>(ui_.groupBox, "lineEdit_" + name);
        slider->setFixedWidth(160);
        edit->setFixedWidth(50);
        slider->setBoundEdit(edit);
        ui_.grid_groupBox->addWidget(makeWidget<QLabel>(ui_.groupBox, "label_" + name, value.text), row, 0);
        ui_.grid_groupBox->addWidget(slider, row, 1);
        // The row advances only with the last of its three widgets. The first value fills row 2,
        // the second row 3.
        ui_.grid_groupBox->addWidget(edit, row++, 2);
        follow(slider);
        follow(edit);
        regionFields_.bind(slider, value.value);
    }
    // All switches share the row below the values: with one value they stand in row 3, in columns
    // 0, 1 and so on.
    int column = 0;
    for (const RuleKind::Switch& each : kind_.switches) {
        auto* box = makeWidget<autoFitCheckBox>(ui_.groupBox, each.name, each.text);
        ui_.grid_groupBox->addWidget(box, row, column++);
        follow(box);
        regionFields_.bind(box, each.on);
    }
}

bool RulePage::load()
{
    // Must come first. With the old index still set, the next showRegion() would store the figure
    // and values of the rule before into the new one.
    forgetRegion();
    if (!isFishEyeChannelShown(deviceHandle, channel, kind_.function) || !runsOnChannel())
        return false;
    CJTSmartEvent rules;
    rules.channel = channel;
    if (read(kind_.readCode, rules) != DeviceResult::Ok)
        return false;
    // The answer may hold no rule for this channel, and then the page counts as not loaded.
    CJTSmartEventBase* rule = rules.find(channel);
    if (!rule || !rule->ruleSupport || !loadPresets(*rule))
        return false;
    if (!kind_.has(RuleKind::AnalogChannels))
        rule->ruleKind = CJTSmartEventBase::AreaRule;
    if (!deviceContext().deviceInfo.isCamera())
        running_ = getSmartReject(channel);
    // The pointer leads into rules, so the copy has to be made before the move.
    rule_ = *rule;
    rules_ = std::move(rules);
    return true;
}

bool RulePage::runsOnChannel()
{
    const DeviceContext& device = deviceContext();
    // Cameras, digital channels and devices without valid information pass unasked. An analog
    // channel passes only if the kind allows it and the device lists the channel.
    if (!device.deviceInfoValid || device.deviceInfo.isCamera() || device.deviceInfo.IsDigitChannel(channel))
        return true;
    CJTSmartChannel analog;
    return kind_.has(RuleKind::AnalogChannels) && read(JTDeviceIoCode::GetSmartChannel, analog) == DeviceResult::Ok
        && analog.IsSmartChannel(channel);
}

// A rule that goes by presets needs one.
bool RulePage::loadPresets(const CJTSmartEventBase& rule)
{
    // Cleared before anything can return, so that no presets of another channel remain.
    presets_.clear();
    preset_.reset();
    // Presets don't matter here, which is no failure: the page goes on without them.
    if (!kind_.has(RuleKind::Targets) || !rule.smartPresetSupport
        || !deviceContext().offers(FunctionOption::SmartPreset))
        return true;

    // Read only for the tour selector, which the request for the presets has to carry.
    CJTPtzAdvCfg camera;
    camera.channel = channel;
    if (read(JTDeviceIoCode::GetPtzAdvCfg, camera) != DeviceResult::Ok)
        return false;
    CJTPtzPresetPointCfg points;
    points.channel = channel;
    points.tourSelector = camera.tour.selector;
    if (read(JTDeviceIoCode::GetPtzPresetPointCfg, points) != DeviceResult::Ok)
        return false;
    // Without presets the rule can't be loaded, so the box itself says why. The entry has no
    // number, and the preset handler ignores it.
    if (points.presets.empty()) {
        setChoices(ui_.cb_preset, {{"K8634_SmartPresetEmpty", {}}});
        ui_.cb_preset->setCurrentIndex(0);
        showAll({ui_.groupBox_2, ui_.label_preset, ui_.cb_preset}, true);
        return false;
    }
    presets_ = points.presets;

    CJTPTZSmartCurrentPreset current;
    current.channel = channel;
    // Not knowing where the camera looks is no reason to fail; preset_ just stays empty.
    if (read(JTDeviceIoCode::GetPTZSmartCurrentPreset, current) != DeviceResult::Ok)
        return true;
    preset_ = current.number();
    // The rule needs a position from the list. With presets 3 and 5 and a camera at 9, it is sent
    // to 3.
    if (!preset_ || !findBy(presets_, &CJTPtzPresetPoint::number, *preset_)) {
        preset_ = presets_.front().number;
        JTDevicePTZControl(deviceHandle, JTPtzCommand::GotoPreset, channel, 0, *preset_);
    }
    return true;
}

void RulePage::fill()
{
    // Worked out first, because the visibility below and updateFilters() depend on it.
    filter_ = offeredFilter(kind_, rule_.filter, deviceContext());
    showAll({ui_.cb_peds}, filter_.humanOffered);
    showAll({ui_.cb_vehc}, filter_.vehicleOffered);
    showAll({ui_.label_preset, ui_.cb_preset}, !presets_.empty());
    showAll({ui_.groupBox_2}, filter_.humanOffered || filter_.vehicleOffered || !presets_.empty());
    fields_.show(rule_);
    showPresets();
    showRegions();
    ui_.groupBox_link->showLinkage(linkage());
    // Comes last, as it reads the boxes that fields_ has just set and acts on the linkage group
    // just filled.
    updateFilters();
}

void RulePage::showPresets()
{
    ui_.cb_preset->clear();
    // A preset 7 without a name appears as Preset7. The number goes along as data for the handler
    // and prepare().
    for (const CJTPtzPresetPoint& preset : presets_)
        ui_.cb_preset->addItem(preset.name.isEmpty() ? QString("Preset%1").arg(preset.number) : preset.name,
                               preset.number);
    setWidgetValue(ui_.cb_preset, preset_ ? QVariant(*preset_) : QVariant());
}

void RulePage::showRegions()
{
    const int count = int(rule_.subs.size());
    // Taken before the choices are replaced, so that a reload stays at the same region. With index
    // 2, four regions keep it, while two fall back to index 0.
    const int before = ui_.cb_warnning->currentIndex();
    std::vector<Choice> regions;
    for (int i = 0; i < count; ++i)
        regions.push_back({QString::number(i + 1), i});
    setChoices(ui_.cb_warnning, regions);
    for (QWidget* widget : std::initializer_list<QWidget*>{ui_.groupBox, ui_.btn_draw, ui_.btn_clear})
        widget->setEnabled(count > 0);
    if (count > 0)
        ui_.cb_warnning->setCurrentIndex(before >= 0 && before < count ? before : 0);
}

void RulePage::showRegion(int index)
{
    // Stores while region still has the old index. After the switch, the widgets' old values would
    // land in the new region.
    storeShownRegion(rule_);
    switchRegion(rule_, index);
    regionFields_.show(*rule_.sub(index));
}

void RulePage::storeShownRegion(CJTSmartEventBase& rule)
{
    // The figure is stored only if the region exists, the values in any case.
    storeRegion(rule);
    if (CJTSmartEventSub* shown = rule.sub(region.regionIndex))
        regionFields_.store(*shown);
}

void RulePage::filterChanged(bool on)
{
    // Needed while the page is being filled, too; what follows is only for a user who switches a
    // filter on.
    updateFilters();
    const int sensitivity = rule_.filterSensitivity;
    if (filling() || !on || !kind_.has(RuleKind::FilterLimits) || sensitivity <= 0)
        return;
    // Saves the edits of the shown region first, since showing it again at the end would discard
    // them.
    storeShownRegion(rule_);
    for (CJTSmartEventSub& sub : rule_.subs) {
        // The device's sensitivity for filters goes to each region that allows it: 50 leaves a
        // region with a range of 1 to 40 as it is.
        if (sub.sensitivity.range().contains(sensitivity))
            sub.sensitivity.value = sensitivity;
    }
    if (const CJTSmartEventSub* shown = rule_.sub(region.regionIndex))
        regionFields_.show(*shown);
}

void RulePage::updateFilters()
{
    const bool isOn = ui_.cb_enable->isChecked();
    ui_.cb_peds->setEnabled(isOn);
    ui_.cb_vehc->setEnabled(isOn);
    // With a filter on offer and the rule on, the linkage can be filled in only once a target is
    // ticked. A rule that is off doesn't hold it back.
    const bool canFilter = isOn && (filter_.humanOffered || filter_.vehicleOffered);
    ui_.groupBox_link->setSmartFillEnabled(!canFilter || ui_.cb_peds->isChecked() || ui_.cb_vehc->isChecked());
}

Linkage RulePage::linkage() const
{
    Linkage linkage = offeredLinkage(rule_, rules_.linkAbility, deviceContext());
    LinkageAbility& ability = linkage.ability;
    ability.schedule = ability.interval = true;
    // Where lights and sounds are concerned, devices count the functions from 0.
    limitDeterrence(ability, kind_.function - 1, running_);
    ability.warningLightSchedule = kind_.has(RuleKind::WarningLightSchedule);
    const bool hasTargets = kind_.has(RuleKind::Targets);
    // Set after limitDeterrence(), so that a whistle ruled out there gets no schedule either.
    ability.whistleSchedule = hasTargets && ability.whistle;
    ability.autoTrack = hasTargets && rule_.autoTrackSupport && deviceContext().offers(FunctionOption::AutoTrack);
    return linkage;
}

bool RulePage::lacksTarget()
{
    // Concerns only devices that insist on a target and offer both. Where just one is offered,
    // leaving it unticked is accepted.
    if (!filter_.required || !filter_.humanOffered || !filter_.vehicleOffered || !ui_.cb_enable->isChecked()
        || ui_.cb_peds->isChecked() || ui_.cb_vehc->isChecked())
        return false;
    noteError(translated("K8627_PedsVehiAtLeastOnce").arg(ui_.cb_peds->text(), ui_.cb_vehc->text()));
    return true;
}

bool RulePage::hasConflicts()
{
    // Looks at edited_, so prepare() must have stored the boxes before. The checks get 1 for
    // people and 2 for vehicles, or -1 for what isn't wanted, and the first that objects ends the
    // search.
    const bool human = filter_.humanOffered && edited_.filter.human;
    const bool vehicle = filter_.vehicleOffered && edited_.filter.vehicle;
    return !checkFaceSmartReject(human ? 1 : -1, channel) || !checkFaceSmartReject(vehicle ? 2 : -1, channel)
        || !checkSmartMutex(edited_.enable ? kind_.conflict : -1, channel);
}

bool RulePage::prepare()
{
    if (lacksTarget())
        return false;
    // All edits go into a copy, so a refused save leaves rule_ as it was.
    edited_ = rule_;
    storeShownRegion(edited_);
    fields_.store(edited_);
    const QVariant preset = ui_.cb_preset->currentData();
    // Without a valid choice the preset stays as the device sent it.
    if (preset.isValid())
        edited_.smartPreset = preset.toInt();
    const LinkageBlock& actions = *ui_.groupBox_link;
    // 255 still passes, 256 is refused.
    if (edited_.smartPreset > MostPreset) {
        noteError("K0645_SaveFailed");
        return false;
    }
    // Only these rules look at the outputs before they ask.
    if (kind_.has(RuleKind::Targets) && refuse(actions.refusedOutputs()))
        return false;
    if (hasConflicts() || refuse(actions.refusedOutputs()) || refuse(actions.refusedChannels()))
        return false;
    // Assigns only the AlarmActions part; regions, filter and preset keep what was stored above.
    static_cast<AlarmActions&>(edited_) = actions.linkage();
    return true;
}

int RulePage::send()
{
    // Works on a copy, so rules_ stays as read if writing fails. The channel's rule is sure to be
    // found, because load() gives up without it.
    CJTSmartEvent sent = rules_;
    *sent.find(channel) = edited_;
    // The code for writing is the one after the code for reading.
    return write(kind_.readCode + 1, sent);
}

void RulePage::sendFailed(int result)
{
    if (result == CAlarmBase::FiltersExhausted && kind_.has(RuleKind::FilterLimits))
        noteError("K8607_ExceedSmartFilterAbility");
}

void RulePage::copy()
{
    if (!isLoaded() || lacksTarget())
        return;
    // What has been set in dialogs goes with it; other actions go as they were read.
    CJTSmartEventBase source = rule_;
    // The shown region's edits are otherwise not yet in rule_; the source is a copy, so copying
    // changes nothing on this page.
    storeShownRegion(source);
    static_cast<AlarmActions&>(source) = ui_.groupBox_link->shownLinkage();

    copyToChannels(this, channel, sameKindAs(channel), [&](int target) {
        CJTSmartEvent rules;
        rules.channel = target;
        // The target's own rules are read first, so that only its rule is replaced and the rest is
        // written back unchanged.
        if (read(kind_.readCode, rules) == DeviceResult::Ok && rules.find(target)) {
            CJTSmartEventBase& rule = *rules.find(target);
            rule = source;
            // Has to follow the assignment, which would overwrite the links adapted to the target.
            copyAlarmLinkToChannel(source.link, rule.link, channel, target, deviceContext().deviceInfo.channelCount());
            if (write(kind_.readCode + 1, rules) == DeviceResult::Ok) {
                noteSuccess("K0646_SaveSuccess");
                return true;
            }
        }
        // Reached when reading or writing fails and when the target has no such rule.
        noteError(copyFailure(target));
        return false;
    });
}
