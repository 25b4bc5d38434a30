/*
 * Decides which smart functions may run together, words the question to ask before one displaces
 * others, and narrows the alarm actions that a page offers. The conflict checks compare a
 * channel's active functions with masks chosen by kind and return text keys, where an empty list
 * means no conflict. smartPlanQuestion() instead works from an entry of the device's exclusion
 * plan and returns translated text. The last two functions work on abilities: one builds a
 * narrowed copy, the other changes the caller's object in place.
 */
#include "page/smartchecks.h"

#include "page/texts.h"

#include <map>

namespace {

using Reject = SmartReject;

// By kind: what must not run beside it.
constexpr quint32 faceExcludes[] = {Reject::Body | Reject::Vehicle, Reject::Face, Reject::Face};
// Kind 0 conflicts with smart rules and body detection, kind 1 with pass line and body, kind 2
// with pass line and smart rules. The kind is the index, so it must lie between 0 and 2 once
// negative ones are turned away.
constexpr quint32 classAExcludes[] = {Reject::SmartRules | Reject::Body, Reject::PassLine | Reject::Body,
                                      Reject::PassLine | Reject::SmartRules};
constexpr quint32 classBExcludes[] = {Reject::SmartRules, Reject::PassLine, 0};

bool applies(Reject::Class check, FunctionOption option, const SmartReject& channel, const DeviceContext& device)
{
    // A camera is judged by the options of the device alone, anything else by the classes that its
    // channel reports.
    return device.deviceInfo.isCamera() ? device.offers(option) : (channel.rejectClasses & check) != 0;
}

constexpr int Perimeter = 1;

QStringList excludedNames(const SmartExclude::Entry& entry, const SmartPlan& plan)
{
    static const char* const functions[] = {
        "K3565_LineCrossing", "K4749_AreaSmartEvent", "K6069_RegionEntrance", "K6070_RegionExiting",
        "K6062_MotionDetection", "K6072_FaceRecognition", "K8622_PeopleFlowCounting", "K8623_CrowdDensityMonitoring",
        "K6071_FastMoving", "K6067_UnattendedObject", "K6068_ObjectMissing", "K6073_LoiteringDetection",
        "K6075_ParkingDetection", "K6078_BlurredDetection", "K6076_SceneChangeDetection", "K8569_Heatmap",
        "K6074_PeopleGatheringDetection", "K6079_AudioExceptionDetection"};
    static const std::map<int, const char*> groups = {{Perimeter, "K8654_Perimeter"},
                                                      {2, "K8655_ObjectDetection"},
                                                      {3, "K8621_PeopleCounting"},
                                                      {4, "K8663_ExceptDetectwidthStatis"}};
    if (entry.conflictKind == 0)
        return {};
    // Has to come before the plain group lookup, which would match the same entry and name the
    // perimeter group alone.
    if (needsPlan(entry) && plan.functions[SmartFunction::SmartMotionDetection].supported)
        return {groups.at(Perimeter), "K8662_SmartMotionDetection"};
    if (entry.conflictFunction == SmartExclude::Group && groups.count(entry.conflictKind))
        return {groups.at(entry.conflictKind)};
    if (entry.conflictFunction >= 0 && entry.conflictFunction < int(std::size(functions)))
        return {functions[entry.conflictFunction]};
    // Something is excluded but neither table knows it, so a general name stands in; an empty list
    // would mean that nothing is.
    return {"K6066_SmartEvent"};
}

}

QStringList faceConflicts(int kind, const SmartReject& channel, const DeviceContext& device)
{
    if (kind < 0 || !applies(Reject::FaceClass, FunctionOption::CameraFaceCheck, channel, device)
        || !(channel.activeFunctions & faceExcludes[kind]))
        return {};
    return {kind == 0 ? "K8555_CheckFace" : "K8556_CheckPedsVehi"};
}

QStringList mutexConflicts(int kind, const SmartReject& channel, const DeviceContext& device)
{
    if (kind < 0)
        return {};
    const bool a = applies(Reject::ClassA, FunctionOption::CameraExclusionA, channel, device)
        && (channel.activeFunctions & classAExcludes[kind]);
    // A conflict of class A counts for class B as well, where the device applies B. With kind 0
    // and body detection active, B's own mask holds only smart rules, yet both reasons are given.
    // Kind 2 has an empty mask and gets B's reason only this way.
    const bool b = applies(Reject::ClassB, FunctionOption::CameraExclusionB, channel, device)
        && (a || (channel.activeFunctions & classBExcludes[kind]));
    QStringList reasons;
    if (a)
        reasons << "K8540_SmartMutex";
    if (b)
        reasons << "K8557_SmartReject2";
    return reasons;
}

// The results -2 to -5 map to the same keys that the conflict checks above return. Any other
// result, zero included, gives an empty string, so the caller has to report other failures itself.
QString smartRefusal(int result)
{
    static const std::map<int, QString> texts = {{-2, "K8555_CheckFace"},
                                                 {-3, "K8556_CheckPedsVehi"},
                                                 {-4, "K8540_SmartMutex"},
                                                 {-5, "K8557_SmartReject2"}};
    const auto found = texts.find(result);
    return found == texts.end() ? QString() : found->second;
}

bool needsPlan(const SmartExclude::Entry& entry)
{
    return entry.conflictKind == Perimeter && entry.conflictFunction == SmartExclude::Group;
}

// An empty result means that there is nothing to ask. The function name goes into the text
// untranslated, so it must already be in the user's language.
QString smartPlanQuestion(const SmartExclude::Entry& entry, const SmartPlan& plan, const QString& functionName,
                          bool withMotionDetection)
{
    QStringList excluded = excludedNames(entry, plan);
    if (withMotionDetection)
        excluded << "K6062_MotionDetection";
    // The entry may name motion detection itself, for instance by conflictFunction 4 when that
    // isn't the group value. This compares keys, so it comes before the translation.
    excluded.removeDuplicates();
    if (excluded.isEmpty())
        return entry.needsRestart ? translated("K8702_SmartPlanTips3").arg(functionName) : QString();
    for (QString& name : excluded)
        name = translated(name);
    const QString question = translated(entry.needsRestart ? "K8698_SmartPlanTips2" : "K8658_SmartPlanTips");
    // Both arguments are filled in at once, so a percent sign with a digit in the first can't be
    // taken for a place of the second.
    return question.arg(functionName, excluded.join(','));
}

Linkage offeredLinkage(const AlarmActions& actions, const LinkageAbility& ability, const DeviceContext& device)
{
    Linkage linkage{actions, ability, device.deviceInfo.isCamera()};
    // Refers into the result, so the changes below reach what is returned and leave the caller's
    // ability as it was.
    LinkageAbility& offered = linkage.ability;
    if (!linkage.whiteLightOnOff)
        offered.whiteLight = linkage.link.whiteLightMode != 0;
    // A time of zero in the current actions takes the range away, whatever the ability said; the
    // snapshot interval is treated alike.
    if (linkage.link.buzzerTime == 0)
        offered.buzzerTimeRange = {};
    if (linkage.link.snapInterval == 0)
        offered.snapIntervalRange = {};
    // Can only take the screen tip away, never add one that the ability lacks.
    offered.screenTip &= !device.offers(FunctionOption::NoScreenTip);
    return linkage;
}

void limitDeterrence(LinkageAbility& ability, int kind, const std::optional<SmartReject>& channel)
{
    // What the channel reports replaces the flags and kinds of the ability, even where the ability
    // had less. Without a channel they stay and are only narrowed below.
    if (channel) {
        const auto offers = [&](Reject::Linkage action) { return (channel->linkageSupport & action) != 0; };
        ability.smartFill = offers(Reject::SmartFill);
        ability.warningLight = offers(Reject::WarningLight);
        ability.whistle = offers(Reject::Whistle);
        ability.whiteLightDeterrence = offers(Reject::WhiteLightDeterrence);
        ability.smartFillKinds = channel->smartFillKinds;
        ability.warningLightKinds = channel->warningLightKinds;
        ability.whistleKinds = channel->whistleKinds;
    }
    // Runs after the masks were replaced, since it must test the channel's own. For kind 2 an
    // action stays only if it was offered and its mask has the bit for 2.
    ability.smartFill &= testBit(ability.smartFillKinds, kind);
    ability.warningLight &= testBit(ability.warningLightKinds, kind);
    ability.whistle &= testBit(ability.whistleKinds, kind);
    // There is no mask of kinds for this one, so any kind that isn't negative keeps it.
    ability.whiteLightDeterrence &= kind >= 0;
}
