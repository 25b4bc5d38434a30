#pragma once

#include <QString>

// Video resolutions by the names that users know. The variant tells apart two kinds of 4M.

// "1920x1080(1080P)", or empty for a size without a name.
QString resolutionName(int width, int height, int variant);
// Never empty: a size without a name is looked up turned by 90 degrees, and else shown as it is.
// Without size only the name remains: "1080P".
QString resolutionLabel(int width, int height, int variant, bool withSize);
// The name for a resolution code of the device.
QString resolutionText(int code);
// The name for a resolution code of the snapshot settings; empty for an unknown one.
QString resolutionCodeName(int code);
