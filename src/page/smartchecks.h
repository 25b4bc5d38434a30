#pragma once

#include "platform/base/linkage.h"
#include "platform/config/smart.h"
#include "platform/device/context.h"

#include <QStringList>

#include <optional>

// Some smart functions of a channel exclude each other. These functions decide what a page has
// to say before it enables one.

// Keys of the texts that say why a function can't be enabled; none when it can. The kinds are those
// of CommonWidget's checks.
QStringList faceConflicts(int kind, const SmartReject& channel, const DeviceContext& device);
QStringList mutexConflicts(int kind, const SmartReject& channel, const DeviceContext& device);

// The key of the text for the device's refusal of a plan or exclusion call; empty for one without its own.
QString smartRefusal(int result);

// Whether smartPlanQuestion() looks at the plan of the channel.
bool needsPlan(const SmartExclude::Entry& entry);
// What to ask the user before the device switches off what a function excludes, in the user's
// language; empty when there is nothing to ask.
QString smartPlanQuestion(const SmartExclude::Entry& entry, const SmartPlan& plan, const QString& functionName,
                          bool withMotionDetection);

// What an alarm or a rule offers. Their records say of some values by 0 that the device has none.
Linkage offeredLinkage(const AlarmActions& actions, const LinkageAbility& ability, const DeviceContext& device);

// Leaves of the lights and sounds what the alarm kind may use; none for a negative kind. Cameras say it
// with the alarm itself, other devices with what the channel runs.
void limitDeterrence(LinkageAbility& ability, int kind, const std::optional<SmartReject>& channel);
