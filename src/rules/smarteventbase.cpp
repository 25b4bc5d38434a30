#include "rules/smarteventbase.h"

#include "rules/rulefigure.h"

smartEventBase::smartEventBase(quint32 readCode, int drawMode, QWidget* parent)
    : ChannelRecordPage(readCode, parent)
    , region(drawMode)
    , given_(drawMode)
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
    const CJTSmartEventSub* shown = rule.sub(region.regionIndex);
    // A counter's box is there without its line, too.
    if (!shown || (!shown->exist && region.type != DrawRegion::CountingLine))
        return;
    readRegion(&region);
    // The view may not have room for all points. A figure moved back replaces one that was saved meanwhile.
    storeFigure(rule, region.points == drawn_ ? given_ : region);
}

void smartEventBase::draw()
{
    given_ = region;
    drawRegion(&region);
    DrawRegion shown = region;
    readRegion(&shown);
    drawn_ = shown.points;
}

void smartEventBase::switchRegion(int index)
{
    storeRegion(draft());
    region = figureOf(draft(), region.type, index);
    const bool exists = draft().sub(index)->exist;
    if (region.type != DrawRegion::CountingLine)
        return exists ? draw() : void(drawRegion(nullptr));
    draw();
    showDrawItem(region.type, 0, exists, false);
    showDrawItem(region.type, 1, draft().osdOverlay, false);
}

void smartEventBase::drawDefaultRegion(int index)
{
    storeRegion(draft());
    region.regionIndex = -1; // the new figure isn't the one in view
    setDefaultFigure(draft(), region.type, index);
    switchRegion(index);
}

void smartEventBase::clearRegion(int index, int part, bool exist)
{
    CJTSmartEventSub& sub = *draft().sub(index);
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
