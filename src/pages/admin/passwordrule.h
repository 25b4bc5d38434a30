#pragma once

#include "platform/config/account.h"

inline namespace brindle { class DeviceHandle; }
class QLabel;

// What the device asks of new names and passwords. The client's settings say it for a device that has no such rule.
CJTPasswordRule passwordRule(const DeviceHandle& device);

// What may be typed as a new password.
const char* const passwordCharacters = "^[0-9a-zA-Z_!?@#$%^&*+=;<>/:,\\-.|]+$";

// Empty without a rule.
QString passwordRuleText(const CJTPasswordRule& rule);
// Hides the label without one.
void showPasswordRule(QLabel* label, const DeviceHandle& device);
bool isTooWeak(const QString& password, const CJTPasswordRule& rule);
