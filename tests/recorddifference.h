#pragma once

#include "platform/base/config.h"

#include <QString>

// Where two records first differ, and how; empty when every member of theirs is the same.
QString recordDifference(const IJTConfig& before, const IJTConfig& after);
