#include "pages/smart/linecrossing.h"

#include "dialogs/formparts.h"

smartEventCrossLine::smartEventCrossLine(QWidget* parent)
    : RulePage({JTDeviceIoCode::GetSmartCrossLine, 2, 1, 0, RuleKind::Listed,
                RuleKind::WarningLightSchedule | RuleKind::Targets | RuleKind::FilterLimits | RuleKind::OutputsFirst,
                {{"sensitive", "K6249_Sensitivity", &CJTSmartEventSub::sensitivity}}, DrawRegion::Line},
               parent)
    , directions_(makeWidget<QComboBox>(ui_.groupBox, "cb_direct"))
{
    directions_->setFixedSize(ui_.cb_warnning->minimumSize());
    ui_.grid_groupBox->addWidget(makeWidget<QLabel>(ui_.groupBox, "label_direct", "K6493_Direction"), 1, 0);
    ui_.grid_groupBox->addWidget(directions_, 1, 1);
    setTabOrder(ui_.cb_warnning, directions_);
    connect(directions_, qOverload<int>(&QComboBox::currentIndexChanged), this, &smartEventCrossLine::setDirection);
}

void smartEventCrossLine::showRegion(int index)
{
    static const std::vector<Choice> all = {{"A<->B", 0}, {"A->B", 1}, {"A<-B", 2}};
    region.type = draft().multiPointLine ? DrawRegion::MultiLine : DrawRegion::Line;
    RulePage::showRegion(index);
    const CJTSmartEventSub& line = *draft().sub(index);
    setChoices(directions_, offered(all, line.directionMask));
    setWidgetValue(directions_, line.direction);
}

void smartEventCrossLine::setDirection()
{
    const QVariant direction = directions_->currentData();
    CJTSmartEventSub* line = draft().sub(region.regionIndex);
    if (!line || !direction.isValid())
        return;
    line->direction = direction.toInt();
    switchRegion(region.regionIndex);
}
