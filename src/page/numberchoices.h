#pragma once

#include "page/texts.h"
#include "platform/base/values.h"

// Each number of the range, to be chosen as it is.
std::vector<Choice> numberChoices(const Range& range);
// What users count from 1 and devices from 0.
std::vector<Choice> countedChoices(int count);
