#pragma once

#include "pages/image/imagecontrols.h"

// What the lamp rows of the day/night and the illumination section have in common.

// Sets one of two lights that share a total: the other one gives way.
void setBeam(int& beam, int value, int& other, int total, const Range& range);

// The infrared lamp's high or only beam.
void setInfraredLevel(CJTImageInfo& info, int value);

// A brightness as it is shown: of one or both lights, or the most that an automatic one may reach.
struct LampLevel {
    int value = 0;
    Range range;
    const char* text = "K6428_Brightness";
};

// In manual or automatic mode.
LampLevel infraredLevel(const CJTImageInfo& info);
LampLevel warmLevel(const CJTImageInfo& info, bool isRightLamp);
bool hasInfraredLevel(const CJTImageInfo& info);

// The weaker beam of each lamp; the other one gives way to it.
ImageControl infraredShortBeam(const char* name, const char* edit, const char* label);
ImageControl warmLowBeam(const char* name, const char* edit, const char* label);
// The choice between two warm lamps.
ImageControl lampSide(const QStringList& names, const char* label);
// The lamps prevent overexposure as they see fit where the user can't say.
ImageControl overexposure(const char* name, const Caption& label, const ImageControl::Test& byUser);
