#pragma once

#include "page/liveview.h"
#include "platform/config/smart.h"

// A rule keeps one figure for each of its lines or areas; the figure's type says where.

// The region must exist in the rule.
DrawRegion figureOf(const CJTSmartEventBase& rule, int type, int index);
// Puts the figure into the region that it was made for.
void storeFigure(CJTSmartEventBase& rule, const DrawRegion& figure);
// Gives the region a figure that the user can start from. Lines with any number of points start as they are.
void setDefaultFigure(CJTSmartEventBase& rule, int type, int index);
