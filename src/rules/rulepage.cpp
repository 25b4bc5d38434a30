/*
 * Runs the settings page for one smart rule of a channel, shaped by a RuleKind that decides which
 * widgets, bindings and checks apply. load() reads the rule and its presets, fill() shows them,
 * and check() gathers the edits and may refuse them before they are saved. Where a rule goes by
 * presets, the device answers with the rule of the camera's current view. So turn_ waits for a
 * turn to end, readRuleOf() compares the rule then in force with the one shown, and saving and
 * drawing are off meanwhile.
 */
#include "rules/rulepage.h"

#include "dialogs/copychannels.h"
#include "dialogs/formparts.h"
#include "page/channels.h"
#include "page/numberchoices.h"
#include "page/smartchecks.h"
#include "platform/kit/edits.h"

#include <QScopedValueRollback>

namespace {

constexpr int MostPreset = 255; // that a rule can name

// A camera offers a filter by its functions alone. With other devices the rule must offer it too,
// so a recorder that knows the person filter still hides the box when rule.humanOffered is false.
TargetFilter offeredFilter(const RuleKind& kind, const TargetFilter& rule, const DeviceContext& device)
{
    const bool isCamera = device.deviceInfo.isCamera();
    const bool hasTargets = kind.has(RuleKind::Targets);
    TargetFilter offered;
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
    : smartEventBase(kind.readCode, kind.figure, parent)
    , kind_(kind)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    if (!kind_.has(RuleKind::OnlySchedule))
        setTextKey(ui_.groupBox_link, "K6326_Action");
    // Must be set before addRows(), which appends the widgets of the region's own values.
    ofRegion_ = {ui_.label_warnning, ui_.cb_warnning, ui_.btn_draw, ui_.btn_clear};
    enableWhenRead({ui_.cb_enable, ui_.cb_preset, ui_.cb_peds, ui_.cb_vehc, ui_.groupBox, ui_.groupBox_link,
                    ui_.btn_draw, ui_.btn_clear, ui_.btn_save, ui_.btn_copy});
    showAll({ui_.groupBox_2, ui_.cb_peds, ui_.cb_vehc}, false);
    const bool standsAlone = kind_.has(RuleKind::Standalone);
    showAll({ui_.label_channel, ui_.cb_channels, ui_.cb_enable}, standsAlone);
    ui_.btn_copy->setVisible(standsAlone && deviceContext().deviceInfo.channelCount() > 1);
    if (standsAlone)
        selectWith(ui_.cb_channels, channelChoices());
    showAll({ui_.label_warnning, ui_.cb_warnning, ui_.btn_draw, ui_.btn_clear}, kind_.figure != RuleKind::None);
    ui_.groupBox_link->setScheduleText("{K6458_TimePeriods}");
    addRows();
    createVideoPanel(ui_.labelPreview);

    // Kept apart from fields, so that filterChanged() can store the other values into the draft
    // without the switches.
    switches_.bind(ui_.cb_enable, &CJTSmartEventBase::enable);
    switches_.bind(ui_.cb_peds, [](auto& rule) -> auto& { return rule.filter.human; });
    switches_.bind(ui_.cb_vehc, [](auto& rule) -> auto& { return rule.filter.vehicle; });

    connect(ui_.cb_warnning, qOverload<int>(&QComboBox::currentIndexChanged), this, [this](int i) { showRegion(i); });
    connect(ui_.btn_draw, &QPushButton::clicked, this, [this] {
        drawDefaultRegion(region.regionIndex);
        noteSuccess("{K6491_PlotArea}"); // says what to do with it
    });
    connect(ui_.btn_clear, &QPushButton::clicked, this, [this] { clearRegion(region.regionIndex); });
    connect(ui_.btn_copy, &QPushButton::clicked, this, &RulePage::copy);
    connect(ui_.cb_enable, &QCheckBox::toggled, this, &RulePage::updateFilters);
    for (QCheckBox* box : {ui_.cb_peds, ui_.cb_vehc})
        connect(box, &QCheckBox::toggled, this, &RulePage::filterChanged);
    connect(ui_.cb_preset, qOverload<int>(&QComboBox::currentIndexChanged), this, [this] {
        const QVariant number = ui_.cb_preset->currentData();
        // Filling the page must not turn the camera. The entry that says there are no presets has
        // no number.
        if (filling() || !number.isValid())
            return;
        // The turn is recorded by now, so readRuleOf() takes the chosen preset from target(), even
        // while the camera still reports the old view.
        if (turn_.start(number.toInt()))
            readRuleOf(turn_.view());
        else
            choosePreset(); // that of the view that the camera keeps
    });
}

void RulePage::addRows()
{
    // Raised before the first widget is placed, so the rows made here begin at 2.
    int row = 1; // of the region comes what a page adds to it
    int column = 0;
    bool isOfRegion = false;
    const auto place = [&](QWidget* widget, int columns) {
        ui_.grid_groupBox->addWidget(widget, row, column, 1, columns);
        column += columns;
        if (isOfRegion)
            ofRegion_.push_back(widget);
    };
    bool isSwitchOfArea = false;
    for (const RuleKind::Row& each : kind_.rows) {
        // Switches of an area share a row.
        const bool joins = isSwitchOfArea;
        isSwitchOfArea = std::holds_alternative<bool CJTSmartEventSub::*>(each.field);
        isOfRegion = isSwitchOfArea || std::holds_alternative<Ranged CJTSmartEventSub::*>(each.field);
        // A new row starts unless this switch and the one before are both of an area. Two such
        // switches and then a slider give row 2 with columns 0 and 1, and row 3 for the slider.
        if (!joins || !isSwitchOfArea) {
            ++row;
            column = 0;
        }
        // The type of the member pointer picks the instance of addRow(), and with it the widgets
        // and the binding.
        std::visit([&](auto field) { addRow(each, field, place); }, each.field);
    }
}

template <class Value, class Owner>
void RulePage::addRow(const RuleKind::Row& row, Value Owner::*field, const std::function<void(QWidget*, int)>& place)
{
    const QString name = row.name;
    const auto bind = [&](QWidget* widget) {
        // Values of an area are shown anew whenever another region is chosen; those of the whole
        // rule are shown once with the record.
        if constexpr (std::is_same_v<Owner, CJTSmartEventSub>)
            regionFields_.bind(widget, field);
        else
            fields.bind(widget, field);
    };
    if constexpr (std::is_same_v<Value, bool>) {
        auto* box = makeWidget<autoFitCheckBox>(ui_.groupBox, name, row.text);
        place(box, std::is_same_v<Owner, CJTSmartEventBase> ? 3 : 1); // which has the row to itself
        bind(box);
    } else {
        auto* slider = makeWidget<JTSliderWithEdit>(ui_.groupBox, "hs_" + name);
        auto* edit = makeWidget<LineEditByLimit>(ui_.groupBox, "lineEdit_" + name);
        slider->setMaximumWidth(140);
        edit->setFixedWidth(50);
        slider->setBoundEdit(edit);
        place(makeWidget<QLabel>(ui_.groupBox, "label_" + name, row.text), 1);
        place(slider, 1);
        place(edit, 1);
        // The slider alone is bound, since the edit is tied to it.
        bind(slider);
    }
}

bool RulePage::load()
{
    // Comes first, so that a turn of the channel shown now is followed even when the readings
    // below fail.
    turn_.follow();
    if (!isLoaded())
        forgetRegion(); // another channel's
    if (!runsOnChannel())
        return false;
    CJTSmartEventBase rule;
    if (readRecord(channel, rule) != DeviceResult::Ok || !isUsable(rule))
        return false;
    const PresetTurn::View view = rule.smartPresetSupport ? turn_.view() : PresetTurn::View();
    // The presets are read before setRecord(), so a failure here leaves the record in place.
    if (!loadPresets(rule, view))
        return false;
    if (kind_.deterrence != RuleKind::None && !deviceContext().deviceInfo.isCamera())
        running_ = getSmartReject(channel);
    forgetRegion();
    setRecord(rule);
    view_ = view;
    return true;
}

int RulePage::writeRecord(int channel, CJTSmartEventBase& rule)
{
    if (kind_.has(RuleKind::NamesAreas))
        rule.ruleKind = CJTSmartEventBase::AreaRule;
    return smartEventBase::writeRecord(channel, rule);
}

bool RulePage::runsOnChannel()
{
    if (kind_.function != RuleKind::None && !isFishEyeChannelShown(deviceHandle, channel, kind_.function))
        return false;
    const DeviceContext& device = deviceContext();
    // The kind limits just the analog channels of recorders. Cameras, digital channels and devices
    // without valid information pass.
    if (kind_.analog == RuleKind::Always || !device.deviceInfoValid || device.deviceInfo.isCamera()
        || device.deviceInfo.IsDigitChannel(channel))
        return true;
    CJTSmartChannel analog;
    // When the device doesn't answer, the channel counts as not listed.
    return kind_.analog == RuleKind::Listed && read(JTDeviceIoCode::GetSmartChannel, analog) == DeviceResult::Ok
        && analog.IsSmartChannel(channel);
}

// A rule that goes by presets needs one.
bool RulePage::loadPresets(const CJTSmartEventBase& rule, const PresetTurn::View& view)
{
    // Left empty when presets don't count, which makes fill() hide the list. That case returns
    // true; false means that the rule can't be shown.
    presets_.clear();
    if (!kind_.has(RuleKind::Targets) || !rule.smartPresetSupport
        || !deviceContext().offers(FunctionOption::SmartPreset))
        return true;

    CJTPtzAdvCfg camera;
    camera.channel = channel;
    if (read(JTDeviceIoCode::GetPtzAdvCfg, camera) != DeviceResult::Ok)
        return false;
    CJTPtzPresetPointCfg points;
    points.channel = channel;
    // The presets are asked for with the selector from the camera's configuration, so that has to
    // be read first.
    points.tourSelector = camera.tour.selector;
    if (read(JTDeviceIoCode::GetPtzPresetPointCfg, points) != DeviceResult::Ok)
        return false;
    if (points.presets.empty()) {
        setChoices(ui_.cb_preset, {{"K8634_SmartPresetEmpty", {}}});
        ui_.cb_preset->setCurrentIndex(0);
        // load() fails after this, so the hint is made visible here and not left to fill().
        showAll({ui_.groupBox_2, ui_.label_preset, ui_.cb_preset}, true);
        return false;
    }
    presets_ = points.presets;
    const int first = presets_.front().number;
    const int shown = keepsPreset_ ? preset_ : 0;
    // A turn under way counts more than the view reported, and that more than the preset shown
    // before. With a turn to 3 awaited while the camera still reports 1, this is 3.
    preset_ = turn_.target().value_or(view.value_or(shown));
    // A camera that stands at none of its presets is sent to the first: with presets 2 and 5 and
    // view 0, it turns to 2. This is left out when the view is unknown or the page reads by
    // itself, and preset_ stays when the camera refuses.
    if (view && !keepsPreset_ && !findBy(presets_, &CJTPtzPresetPoint::number, preset_) && turn_.start(first))
        preset_ = first;
    return true;
}

// Another rule takes the place of the one shown, with its edits. Otherwise they stay.
void RulePage::readRuleOf(const PresetTurn::View& view)
{
    const bool isShown = ui_.groupBox->isEnabledTo(this); // the last reading may have failed
    CJTSmartEventBase rule;
    // Compared with the record and not with the draft, so the user's own edits don't count as
    // another rule.
    if (!isShown || readRecord(channel, rule) != DeviceResult::Ok || rule != record())
        return saved();
    view_ = view;
    // An unknown view leaves the chosen preset as it is.
    preset_ = turn_.target().value_or(view.value_or(preset_));
    choosePreset();
    updateWaiting();
}

// Whether the rule shown is still the one that the device would change. Another one takes its place, but the edits stay
// when the device doesn't say.
bool RulePage::isOfView()
{
    // A rule that doesn't go by presets is the same in any view, and an unchanged view spares the
    // second reading.
    if (!record().smartPresetSupport || turn_.view() == view_)
        return true;
    CJTSmartEventBase rule;
    if (readRecord(channel, rule) != DeviceResult::Ok)
        return false;
    // Two views may have equal rules, so a changed view alone is no reason to refuse.
    const bool isSame = rule == record();
    if (!isSame)
        saved();
    return isSame;
}

void RulePage::saved()
{
    // Lasts for the reading below: loadPresets() then falls back on preset_ instead of 0 and
    // doesn't send the camera to the first preset.
    const QScopedValueRollback<bool> keeping(keepsPreset_, true);
    refreshData();
}

void RulePage::fill()
{
    // updateFilters(), lacksTarget() and confirmConflicts() go by this, so it is set before the
    // boxes are shown.
    filter_ = offeredFilter(kind_, record().filter, deviceContext());
    showAll({ui_.cb_peds}, filter_.humanOffered);
    showAll({ui_.cb_vehc}, filter_.vehicleOffered);
    showAll({ui_.label_preset, ui_.cb_preset}, !presets_.empty());
    showAll({ui_.groupBox_2}, kind_.has(RuleKind::Standalone) || filter_.humanOffered || filter_.vehicleOffered
                                  || !presets_.empty());
    // These values belong to the areas of the record shown before.
    unfiltered_.clear();
    switches_.show(record());
    fields.show(record());
    showPresets();
    showRegions();
    ui_.groupBox_link->showLinkage(linkage());
    updateFilters();
    // Has to follow showRegions(), which enables the buttons for drawing without regard to a turn.
    updateWaiting();
}

void RulePage::showPresets()
{
    ui_.cb_preset->clear();
    // The number goes along as the entry's data, which check() stores. A preset 3 without a name
    // is listed as "Preset3".
    for (const CJTPtzPresetPoint& preset : presets_)
        ui_.cb_preset->addItem(preset.name.isEmpty() ? QString("Preset%1").arg(preset.number) : preset.name,
                               preset.number);
    choosePreset();
}

void RulePage::choosePreset()
{
    // Without this, showing the preset would count as the user's choice and turn the camera again.
    const QSignalBlocker quiet(ui_.cb_preset);
    setWidgetValue(ui_.cb_preset, preset_);
}

// While the camera turns, nothing is drawn on its picture and nothing saved.
void RulePage::updateWaiting()
{
    const bool isReady = !turn_.isAwaited();
    for (QWidget* button : {ui_.btn_save, ui_.btn_copy})
        button->setEnabled(isReady);
    // Drawing also needs a region to draw into.
    for (QWidget* button : {ui_.btn_draw, ui_.btn_clear})
        button->setEnabled(isReady && !record().subs.empty());
    drawGraph->setEnabled(isReady);
}

void RulePage::showRegions()
{
    const int count = int(record().subs.size());
    // Taken before the choices are replaced. The chosen region stays while it exists: index 1 of 4
    // remains, but index 3 falls back to 0 when 2 are left.
    const int before = ui_.cb_warnning->currentIndex();
    setChoices(ui_.cb_warnning, countedChoices(count));
    // A rule about the whole picture has no regions, yet its widgets must work.
    for (QWidget* widget : ofRegion_)
        widget->setEnabled(count > 0 || kind_.figure == RuleKind::None);
    if (count > 0)
        ui_.cb_warnning->setCurrentIndex(before >= 0 && before < count ? before : 0);
}

void RulePage::showRegion(int index)
{
    switchRegion(index);
    // Reads the draft and not the record, since filterChanged() puts its sensitivities there.
    regionFields_.showPart(draft(), [index](CJTSmartEventBase& rule) { return rule.sub(index); });
}

void RulePage::filterChanged()
{
    // Needed for every change, also while the page is being filled, so it stands before the
    // return.
    updateFilters();
    const int sensitivity = record().filterSensitivity;
    if (filling() || !kind_.has(RuleKind::FilterLimits) || sensitivity <= 0)
        return;
    // A filter that was on before suits its areas as they are.
    const TargetFilter& before = record().filter;
    const bool isNew = (ui_.cb_peds->isChecked() && !before.human) || (ui_.cb_vehc->isChecked() && !before.vehicle);
    // Nothing to do when a second filter joins one that has already set the areas, or when there
    // is nothing to take back.
    if (isNew == !unfiltered_.empty())
        return;
    // Brings the sliders' values into the draft first; otherwise the copy below would miss the
    // latest edits.
    fields.store(draft());
    std::vector<CJTSmartEventSub>& subs = draft().subs;
    if (isNew)
        unfiltered_ = subs;
    // With a filter sensitivity of 60, areas at 40 and 50 go to 60 and return to 40 and 50 when
    // the filter goes off. An area that the user has set to 70 meanwhile keeps it, and one whose
    // range lacks 60 isn't raised. Both lists are matched by index, so the areas must keep their
    // number and order in between.
    for (std::size_t i = 0; i < subs.size(); ++i) {
        Ranged& ofSub = subs[i].sensitivity;
        if (!isNew && ofSub.value == sensitivity)
            ofSub.value = unfiltered_[i].sensitivity.value;
        else if (isNew && ofSub.range().contains(sensitivity))
            ofSub.value = sensitivity;
    }
    if (!isNew)
        unfiltered_.clear();
    fields.show(draft(), record());
    if (draft().sub(region.regionIndex))
        showRegion(region.regionIndex);
}

void RulePage::updateFilters()
{
    const bool isOn = ui_.cb_enable->isChecked();
    ui_.cb_peds->setEnabled(isOn);
    ui_.cb_vehc->setEnabled(isOn);
    // Where filters are offered and the rule is on, one of them must be ticked for smart fill. A
    // rule that is off, or has no filter to offer, sets no such condition.
    const bool canFilter = isOn && (filter_.humanOffered || filter_.vehicleOffered);
    ui_.groupBox_link->setSmartFillEnabled(!canFilter || ui_.cb_peds->isChecked() || ui_.cb_vehc->isChecked());
}

Linkage RulePage::linkage() const
{
    if (kind_.has(RuleKind::OnlySchedule)) {
        // Starts from an empty ability and grants the schedule alone.
        Linkage linkage{record(), {}};
        linkage.ability.schedule = true;
        linkage.ability.snapIntervalRange = {};
        return linkage;
    }
    Linkage linkage = offeredLinkage(record(), common().linkAbility, deviceContext());
    LinkageAbility& ability = linkage.ability;
    ability.schedule = ability.interval = true;
    limitDeterrence(ability, kind_.deterrence, running_);
    ability.warningLightSchedule = kind_.has(RuleKind::WarningLightSchedule);
    const bool hasTargets = kind_.has(RuleKind::Targets);
    // Reads ability.whistle after limitDeterrence() has worked on the ability, so this order
    // matters.
    ability.whistleSchedule = hasTargets && ability.whistle;
    ability.autoTrack = hasTargets && record().autoTrackSupport && deviceContext().offers(FunctionOption::AutoTrack);
    return linkage;
}

bool RulePage::lacksTarget()
{
    // A choice is demanded just where both filters are offered. With one of them, or with the rule
    // off, the user may leave it unticked.
    if (!filter_.required || !filter_.humanOffered || !filter_.vehicleOffered || !ui_.cb_enable->isChecked()
        || ui_.cb_peds->isChecked() || ui_.cb_vehc->isChecked())
        return false;
    noteError(translated("K8627_PedsVehiAtLeastOnce").arg(ui_.cb_peds->text(), ui_.cb_vehc->text()));
    return true;
}

bool RulePage::confirmConflicts(const CJTSmartEventBase& rule)
{
    // A filter that isn't in force conflicts with nothing.
    const bool human = rule.enable && filter_.humanOffered && rule.filter.human;
    const bool vehicle = rule.enable && filter_.vehicleOffered && rule.filter.vehicle;
    // The first refusal ends the chain, so later questions aren't asked. The -1 for a part that
    // doesn't apply equals RuleKind::None.
    return checkFaceSmartReject(human ? 1 : -1, channel) && checkFaceSmartReject(vehicle ? 2 : -1, channel)
        && checkSmartMutex(rule.enable ? kind_.conflict : -1, channel);
}

bool RulePage::check(CJTSmartEventBase& edited)
{
    // The rule may be that of another view by now, and saving would then put the edits into the
    // wrong one.
    if (turn_.isAwaited() || !isOfView()) {
        noteError("K0645_SaveFailed");
        return false;
    }
    if (lacksTarget())
        return false;
    storeRegion(edited);
    switches_.store(edited);
    const QVariant preset = ui_.cb_preset->currentData();
    // Without a list of presets the rule keeps the number it was read with.
    if (preset.isValid())
        edited.smartPreset = preset.toInt();
    // A camera may list preset 256, but the rule can't name it.
    if (edited.smartPreset > MostPreset) {
        noteError("K0645_SaveFailed");
        return false;
    }
    const QScopedValueRollback<bool> keeping(keepsPreset_, true); // a conflict reads the page again
    const LinkageBlock& actions = *ui_.groupBox_link;
    // These kinds refuse outputs before the questions about conflicts; the others do so after
    // them.
    if (kind_.has(RuleKind::OutputsFirst) && refuse(actions.refusedOutputs()))
        return false;
    if (!confirmConflicts(edited) || refuse(actions.refusedOutputs()) || refuse(actions.refusedChannels()))
        return false;
    // Copies just the part of the rule that holds its actions, and comes last, so a refusal leaves
    // the linkage in the rule unchanged.
    static_cast<AlarmActions&>(edited) = actions.linkage();
    return true;
}

void RulePage::sendFailed(int result)
{
    // Other failures get no message of their own here.
    if (result == CAlarmBase::FiltersExhausted && kind_.has(RuleKind::FilterLimits))
        noteError("K8607_ExceedSmartFilterAbility");
}

void RulePage::copy()
{
    if (lacksTarget())
        return;
    copySaved(*this, channel, sameKindAs(channel), copyRecord(*this, [this](CJTSmartEventBase& target, int to) {
        // Copies the rule as it was read, without unsaved edits. This overwrites the target's link
        // too, so the link for the other channel has to be worked out afterwards.
        target = record();
        copyAlarmLinkToChannel(record().link, target.link, channel, to, deviceContext().deviceInfo.channelCount());
    }));
}
