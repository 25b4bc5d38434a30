/*
 * Settings pages for rules whose regions are lines. LineRule puts a direction box under the region
 * number; showing a line refills the box, and picking a direction writes it into the draft and
 * shows the line again. The two pages on top of it differ in the rule kind they pass, and the
 * counting page also renames its widgets and can switch an overlay.
 */
#include "pages/smart/linecrossing.h"

#include "dialogs/formparts.h"

LineRule::LineRule(const RuleKind& kind, QWidget* parent)
    : RulePage(kind, parent)
    , directions_(makeWidget<QComboBox>(ui_.groupBox, "cb_direct"))
{
    directions_->setFixedSize(ui_.cb_warnning->minimumSize());
    auto* label = makeWidget<QLabel>(ui_.groupBox, "label_direct", "K6493_Direction");
    ui_.grid_groupBox->addWidget(label, 1, 0);
    ui_.grid_groupBox->addWidget(directions_, 1, 1);
    ofRegion_.insert(ofRegion_.end(), {label, directions_});
    connect(directions_, qOverload<int>(&QComboBox::currentIndexChanged), this, &LineRule::setDirection);
}

void LineRule::showRegion(int index)
{
    static const std::vector<Choice> all = {{"A<->B", 0}, {"A->B", 1}, {"A<-B", 2}};
    RulePage::showRegion(index);
    // The index has to name a line that exists, since the result of sub() is used at once.
    const CJTSmartEventSub& line = *draft().sub(index);
    // The mask belongs to the line, so the choices are rebuilt for each one. They go in before the
    // value, which needs its entry to be there.
    setChoices(directions_, offered(all, line.directionMask));
    setWidgetValue(directions_, line.direction);
}

void LineRule::setDirection()
{
    const QVariant direction = directions_->currentData();
    CJTSmartEventSub* line = draft().sub(region.regionIndex);
    // While the box has no selection its data is invalid, and without a shown region there is no
    // line to write to.
    if (!line || !direction.isValid())
        return;
    line->direction = direction.toInt();
    switchRegion(region.regionIndex);
}

smartEventCrossLine::smartEventCrossLine(QWidget* parent)
    : LineRule({JTDeviceIoCode::GetSmartCrossLine, 2, 1, 0, RuleKind::Listed,
                RuleKind::WarningLightSchedule | RuleKind::Targets | RuleKind::FilterLimits | RuleKind::OutputsFirst,
                {{"sensitive", "K6249_Sensitivity", &CJTSmartEventSub::sensitivity}}, DrawRegion::Line},
               parent)
{
}

void smartEventCrossLine::showRegion(int index)
{
    // Set before the base shows the line, as the draft decides between the two figures whatever
    // the constructor passed.
    region.type = draft().multiPointLine ? DrawRegion::MultiLine : DrawRegion::Line;
    LineRule::showRegion(index);
}

smartEventPassLine::smartEventPassLine(QWidget* parent)
    : LineRule({JTDeviceIoCode::GetSmartPassLine, 13, RuleKind::None, 0, RuleKind::Always,
                RuleKind::Standalone | RuleKind::OnlySchedule,
                {{"checkBoxStatistics", "K6686_EnableOSDOverlay", &CJTSmartEventBase::osdOverlay}},
                DrawRegion::CountingLine},
               parent)
{
    // Style sheets know this page's widgets by names of their own.
    const std::pair<const char*, const char*> names[] = {
        {"label_channel", "labelChannel"},    {"cb_channels", "comboBoxChannel"},  {"cb_enable", "checkBoxEnable"},
        {"label_period", "labelTimePeriod"},  {"btn_period", "pushButtonTimePeriod"},
        {"label_warnning", "labelNumber"},    {"cb_warnning", "comboBoxNumber"},   {"label_direct", "labelDirection"},
        {"cb_direct", "comboBoxDirection"},   {"btn_draw", "pushButtonDraw"},      {"btn_clear", "pushButtonClean"},
        {"btn_copy", "pushButtonCopy"},       {"btn_save", "pushButtonSave"},      {"btn_refresh", "pushButtonRefresh"},
    };
    // Runs after the base constructors have made the widgets, and each old name must be found.
    // From here on a lookup by an old name fails.
    for (const auto& [name, own] : names)
        findChild<QWidget*>(name)->setObjectName(own);

    auto* showsCount = findChild<QCheckBox*>("checkBoxStatistics");
    // Qt emits clicked for the user's clicks but not for setChecked(), so filling the box doesn't
    // end up here.
    connect(showsCount, &QCheckBox::clicked, this, [this](bool on) {
        draft().osdOverlay = on;
        showDrawItem(region.type, 1, on, false);
    });
}
