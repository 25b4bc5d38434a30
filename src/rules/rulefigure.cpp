/*
 * Translates between the coordinates that a rule stores and the figure that is drawn, and gives a
 * region its first figure. Reading and storing must agree on the order of points for each type.
 */
#include "rules/rulefigure.h"

DrawRegion figureOf(const CJTSmartEventBase& rule, int type, int index)
{
    const CJTSmartEventSub& sub = *rule.sub(index);
    DrawRegion figure(type);
    figure.regionIndex = index;
    figure.direction = sub.direction;
    figure.multiLineValue = sub.multiLineValue;
    switch (type) {
    case DrawRegion::Line: figure.points = {sub.startPoint, sub.endPoint}; break;
    case DrawRegion::Polygon: figure.points = sub.areaPoints; break;
    // The text position comes first and belongs to the whole rule, so its counting lines share it.
    case DrawRegion::CountingLine: figure.points = {rule.osdPosition, sub.startPoint, sub.endPoint}; break;
    case DrawRegion::MultiLine: figure.points = sub.lineExPoints; break;
    }
    return figure;
}

void storeFigure(CJTSmartEventBase& rule, const DrawRegion& figure)
{
    CJTSmartEventSub* sub = rule.sub(figure.regionIndex);
    if (!sub)
        return;
    const std::vector<QPoint>& points = figure.points;
    // An unfinished line is not stored, and the old ends stay.
    if (figure.type == DrawRegion::Line && points.size() == 2) {
        sub->startPoint = points[0];
        sub->endPoint = points[1];
    } else if (figure.type == DrawRegion::Polygon) {
        sub->areaPoints = points;
    } else if (figure.type == DrawRegion::CountingLine && !points.empty()) {
        rule.osdPosition = points[0];
        // With fewer points than three, just the text position moves.
        if (points.size() == 3) {
            sub->startPoint = points[1];
            sub->endPoint = points[2];
        }
    } else if (figure.type == DrawRegion::MultiLine) {
        sub->lineExPoints = points;
    }
}

void setDefaultFigure(CJTSmartEventBase& rule, int type, int index)
{
    constexpr int top = 938;
    constexpr int bottom = 7253;
    CJTSmartEventSub& sub = *rule.sub(index);
    // Set for every type, also where no points are given. A counting line keeps its text position.
    sub.exist = true;
    if (type == DrawRegion::Polygon) {
        sub.areaPoints = {{2032, top}, {2032, bottom}, {6128, bottom}, {6128, top}};
    } else if (type != DrawRegion::MultiLine) {
        sub.startPoint = {4096, top};
        sub.endPoint = {4096, bottom};
    }
}
