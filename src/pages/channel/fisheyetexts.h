#pragma once

#include "page/texts.h"

// How a fish-eye camera hangs, and which views of its picture the device shows as channels.
const std::vector<Choice>& fishEyeMounts();
const std::vector<Choice>& fishEyeModes();
// One bit for each view: the whole picture, the panorama, four movable ones.
quint32 fishEyeViews(int mode);
