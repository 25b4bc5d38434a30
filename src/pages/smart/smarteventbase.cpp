/*
 * Keeps the figure on the picture in step with the regions of a rule. The member region holds the
 * shown figure and its index, -1 for none; whatever changes the figure stores the old one first.
 */
#include "pages/smart/smarteventbase.h"

#include "pages/smart/rulefigure.h"

smartEventBase::smartEventBase(int drawMode, QWidget* parent)
    : SettingsPage(parent)
    , region(drawMode)
{
    region.regionIndex = -1;
}

void smartEventBase::forgetRegion()
{
    region.regionIndex = -1;
    drawRegion(nullptr);
}

void smartEventBase::storeRegion(CJTSmartEventBase& rule)
{
    // A region that isn't drawn has no figure to read back.
    const CJTSmartEventSub* shown = rule.sub(region.regionIndex);
    if (!shown || !shown->exist)
        return;
    readRegion(&region);
    storeFigure(rule, region);
}

void smartEventBase::switchRegion(CJTSmartEventBase& rule, int index)
{
    storeRegion(rule);
    region = figureOf(rule, region.type, index);
    drawRegion(rule.sub(index)->exist ? &region : nullptr);
}

void smartEventBase::drawDefaultRegion(CJTSmartEventBase& rule, int index)
{
    storeRegion(rule);
    // Without this, switchRegion() would read the old figure back from the picture and store it
    // over the default.
    forgetRegion();
    setDefaultFigure(rule, region.type, index);
    switchRegion(rule, index);
}

void smartEventBase::clearRegion(CJTSmartEventBase& rule, int index, int part, bool exist)
{
    CJTSmartEventSub& sub = *rule.sub(index);
    // Part 0 is the figure itself; clearing another part leaves the region in existence.
    if (part == 0)
        sub.exist = exist;
    if (region.type == DrawRegion::CountingLine) {
        showDrawItem(region.type, part, exist, false);
        return;
    }
    if (region.type == DrawRegion::MultiLine)
        sub.lineExPoints.clear();
    drawRegion(nullptr);
}
