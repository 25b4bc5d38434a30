/*
 * Two rule pages with a sensitivity as their only value, and the places where they depart from
 * RulePage: one lets the record decide whether a schedule is offered, the other judges by the
 * sensitivity whether the rule is usable.
 */
#include "pages/smart/picturerules.h"

namespace {

using namespace JTDeviceIoCode;
using K = RuleKind;

const K::Row sensitivity = {"sensitive", "K6249_Sensitivity", &CJTSmartEventSub::sensitivity};

}

SmartEventVirtualFocal::SmartEventVirtualFocal(QWidget* parent)
    : ScheduledRule({GetSmartVirtualFocal, 14, 14, 1, K::Listed, 0, {sensitivity}, K::None}, parent)
{
}

Linkage ScheduledRule::linkage() const
{
    Linkage linkage = RulePage::linkage();
    linkage.ability.schedule = record().scheduleOffered;
    return linkage;
}

SmartEventSceneChange::SmartEventSceneChange(QWidget* parent)
    : RulePage({GetSmartSceneChange, 15, 15, 1, K::Listed, 0, {sensitivity}, K::None}, parent)
{
}

bool SmartEventSceneChange::isUsable(const CJTSmartEventBase& rule) const
{
    return rule.sub(0) && rule.sub(0)->sensitivity.value > 0;
}
