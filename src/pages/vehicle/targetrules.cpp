#include "pages/vehicle/targetrules.h"

#include "dialogs/copychannels.h"
#include "pages/vehicle/rulealarm.h"

namespace {

RuleKind ruleKind(bool hasThreshold)
{
    RuleKind kind = {0, RuleKind::None, RuleKind::None, RuleKind::None, RuleKind::Always, RuleKind::Standalone,
                     {{"sensitive", "K6249_Sensitivity", &CJTSmartEventSub::sensitivity}}};
    if (hasThreshold)
        kind.rows.push_back({"sensitive_threshold", "K6976_Threshold", &CJTSmartEventBase::threshold});
    return kind;
}

// A device wants each area with a certain number of corners. It gets more along the sides, or loses the last.
void fitCorners(std::vector<QPoint>& points, const DetectArea& area)
{
    const bool isKnown = Range{3, DetectArea::MostPoints}.contains(area.pointCount);
    const std::size_t count = isKnown ? std::size_t(area.pointCount) : 4;
    points.resize(std::min(points.size(), count));
    for (std::size_t side = 0; !points.empty() && points.size() < count; side = (side + 2) % points.size()) {
        const QPoint a = points[side];
        const QPoint b = points[(side + 1) % points.size()];
        const auto middle = [](qint64 from, qint64 to) { return int((from + to) / 2); }; // of any numbers
        points.insert(points.begin() + int(side) + 1, {middle(a.x(), b.x()), middle(a.y(), b.y())});
    }
}

CJTSmartEventSub regionOf(const DetectArea& area)
{
    CJTSmartEventSub region;
    std::vector<QPoint>& points = region.areaPoints;
    points = area.points;
    fitCorners(points, area);
    region.exist = area.valid && hasExtent(points);
    region.sensitivity = {area.sensitivity, 1, 5};
    return region;
}

// An area whose figure was not touched stays as it was read, and one that was cleared keeps its points.
void storeArea(const CJTSmartEventSub& region, DetectArea& area)
{
    const CJTSmartEventSub shown = regionOf(area);
    area.sensitivity = region.sensitivity.value;
    if (region.exist == shown.exist && region.areaPoints == shown.areaPoints)
        return;
    area.valid = region.exist;
    if (area.valid)
        area.points = region.areaPoints;
}

}

TargetRulePage::TargetRulePage(const Target& target, QWidget* parent)
    : RulePage(ruleKind(target.hasThreshold), parent)
    , target_(target)
{
    setTextKey(ui_.label_warnning, "K6546_RegionOfInterest");
    ui_.label_warnning->setObjectName("label_interestarea");
    ui_.cb_warnning->setObjectName("cb_interestarea");
}

int TargetRulePage::readRecord(int channel, CJTSmartEventBase& rule)
{
    AreaRuleBase base;
    if (const int result = cgi().get(target_.base, channel, base))
        return result;
    RuleAlarm alarm;
    const bool hasAlarm = cgi().get(target_.alarm, channel, alarm) == DeviceResult::Ok;
    base_ = base;
    alarm_ = hasAlarm ? std::optional<RuleAlarm>(alarm) : std::nullopt;

    rule.ruleSupport = true;
    rule.enable = base.enable;
    rule.threshold = {base.threshold, 1, 20};
    for (std::size_t i = 0; i < std::min<std::size_t>(base.areas.size(), AreaRuleBase::MostAreas); ++i)
        rule.subs.push_back(regionOf(base.areas[i]));
    static_cast<AlarmActions&>(rule) = hasAlarm ? alarm.shown() : AlarmActions();
    return DeviceResult::Ok;
}

AreaRuleBase TargetRulePage::baseOf(const CJTSmartEventBase& rule) const
{
    AreaRuleBase base = base_;
    base.enable = rule.enable;
    base.threshold = rule.threshold.value;
    for (std::size_t i = 0; i < rule.subs.size(); ++i)
        storeArea(rule.subs[i], base.areas[i]);
    return base;
}

void TargetRulePage::fill()
{
    RulePage::fill();
    ui_.cb_warnning->setCurrentIndex(record().subs.empty() ? -1 : 0);
    ui_.groupBox_link->setEnabled(alarm_.has_value());
}

Linkage TargetRulePage::linkage() const
{
    return shownLinkage(alarm_);
}

void TargetRulePage::drawDefaultRegion(int index)
{
    RulePage::drawDefaultRegion(index);
    forgetRegion();
    fitCorners(draft().sub(index)->areaPoints, base_.areas[std::size_t(index)]);
    switchRegion(index);
}

// The areas go to the device first, so nothing may be refused after them.
bool TargetRulePage::confirmConflicts(const CJTSmartEventBase& rule)
{
    const LinkageBlock& actions = *ui_.groupBox_link;
    const bool isSwitchedOn = rule.enable && !record().enable;
    if (!checkFaceSmartReject(isSwitchedOn ? target_.face : Target::None, channel)
        || !checkSmartMutex(isSwitchedOn ? target_.smart : Target::None, channel)
        || refuse(actions.refusedOutputs()) || refuse(actions.refusedChannels())
        || refusePeriods(periodsWithoutPlace(alarm_, actions.linkage())))
        return false;
    const AreaRuleBase base = baseOf(rule);
    if (cgi().set(target_.base, channel, base) != DeviceResult::Ok) {
        noteError("K0645_SaveFailed");
        return false;
    }
    base_ = base;
    return true;
}

int TargetRulePage::writeRecord(int channel, CJTSmartEventBase& rule)
{
    if (!alarm_)
        return DeviceResult::Ok;
    RuleAlarm alarm = *alarm_;
    alarm.store(rule);
    return cgi().set(target_.alarm, channel, alarm);
}

void TargetRulePage::copy()
{
    if (!isLoaded())
        return noteError("K0645_SaveFailed");
    CJTSmartEventBase rule = draft();
    fields.store(rule);
    storeRegion(rule);
    rule.enable = ui_.cb_enable->isChecked();
    const LinkageBlock& actions = *ui_.groupBox_link;
    if (refuse(actions.refusedOutputs()) || refuse(actions.refusedChannels()))
        return;
    static_cast<AlarmActions&>(rule) = actions.linkage();
    if (refusePeriods(periodsWithoutPlace(alarm_, rule)))
        return;
    const AreaRuleBase base = baseOf(rule);
    copyToChannels(this, channel, sameKindAs(channel), [&](int to) {
        if (cgi().set(target_.base, to, base) != DeviceResult::Ok) {
            noteError("K0645_SaveFailed");
            return false;
        }
        if (writeRecord(to, rule) != DeviceResult::Ok) {
            noteError(copyFailure(to));
            return false;
        }
        noteSuccess("K0646_SaveSuccess");
        return true;
    });
}

bodydetect::bodydetect(QWidget* parent)
    : TargetRulePage({CgiItem::BodyDetectBase, CgiItem::BodyDetectAlarm, 2, 2}, parent)
{
}

vehicledetect::vehicledetect(QWidget* parent)
    : TargetRulePage({CgiItem::VehicleDetectBase, CgiItem::VehicleDetectAlarm, 1}, parent)
{
}

licenceplate::licenceplate(QWidget* parent)
    : TargetRulePage({CgiItem::LicencePlateBase, CgiItem::LicencePlateAlarm, Target::None, Target::None, true}, parent)
{
    findChild<QWidget*>("label_sensitive_threshold")->setObjectName("label_threshold");
}
