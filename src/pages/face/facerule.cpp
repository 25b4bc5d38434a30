#include "pages/face/facerule.h"

#include "platform/config/face.h"

smartEventFaceDetect::smartEventFaceDetect(QWidget* parent)
    : RulePage({JTDeviceIoCode::GetSmartFaceDetect, 9, RuleKind::None, RuleKind::None, RuleKind::Always,
                RuleKind::OutputsFirst, {{"sensitive", "K6249_Sensitivity", &CJTSmartEventBase::threshold}}},
               parent)
{
    setTextKey(ui_.label_warnning, "K6546_RegionOfInterest");
}

bool smartEventFaceDetect::load()
{
    if (!RulePage::load())
        return false;
    FaceBaseInterval interval;
    if (cgi().get(CgiItem::FaceBaseInterval, channel, interval) == DeviceResult::Ok)
        hasInterval_ = interval.value != FaceBaseInterval::NoInterval;
    return true;
}

void smartEventFaceDetect::fill()
{
    RulePage::fill();
    const Range range = record().threshold.range();
    for (const char* name : {"label_sensitive", "hs_sensitive", "lineEdit_sensitive"})
        findChild<QWidget*>(name)->setVisible(range.min < range.max);
}

bool smartEventFaceDetect::confirmConflicts(const CJTSmartEventBase& rule)
{
    return checkFaceSmartReject(rule.enable ? 0 : -1, channel);
}

Linkage smartEventFaceDetect::linkage() const
{
    Linkage linkage = RulePage::linkage();
    LinkageAbility& ability = linkage.ability;
    ability.interval = hasInterval_;
    ability.snapIntervalRange = {};
    // Only cameras say with the rule what may deter.
    ability.whiteLightDeterrence = deviceContext().deviceInfo.isCamera()
        ? common().linkAbility.whiteLightDeterrence
        : (getSmartReject(channel).linkageSupport & SmartReject::WhiteLightDeterrence) != 0;
    return linkage;
}

// The live view is 256 points wide and high.
void smartEventFaceDetect::drawDefaultRegion(int index)
{
    RulePage::drawDefaultRegion(index);
    region.points = {{2048, 960}, {2048, 7232}, {6144, 7232}, {6144, 960}};
    drawRegion(&region);
}
