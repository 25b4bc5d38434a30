/*
 * Lets the user draw, move and reshape figures over a picture by mouse or keyboard, in units from
 * 0 to PictureExtent on both axes. For figures made of points, press() keeps the grip that
 * gripAt() finds and lets begin() add what is new, then drag() and nudge() hand a distance to
 * shift(), and RectsFigure settles or undoes the result in release(). GridFigure works on cells
 * instead and marks a rectangle of them from a saved copy. Stored points may lie outside the
 * picture, so hit tests use positions brought to its edge.
 */
#include "platform/kit/figures.h"

#include <QLineF>
#include <QPolygon>
#include <QVector2D>

#include <algorithm>
#include <cstdlib>

namespace DARED {

namespace {

constexpr int SmallestSide = 128;
// Between the points that are added without a mouse.
constexpr int NewStep = PictureExtent / 8;

int intoPicture(int value)
{
    return std::clamp(value, 0, PictureExtent);
}

// Moves the points together and keeps them in the picture. An axis without movement stays as it is, also outside.
void move(QPoint* first, QPoint* last, QPoint by)
{
    const auto moveAxis = [&](auto axis, int distance) {
        const auto [low, high] =
            std::minmax_element(first, last, [&](QPoint a, QPoint b) { return axis(a) < axis(b); });
        const qint64 from = axis(*low); // of a device, and so any number
        // How far the lowest value can go with the highest still inside. It is negative for a
        // group wider than the picture, which then stays put.
        const qint64 room = PictureExtent - (axis(*high) - from);
        if (distance == 0 || room < 0)
            return;
        // The inner clamp brings an outside group to the edge first, so that the movement counts
        // from there: from -50 by 10 ends at 10, an offset of 60. The outer one stops at the far
        // edge: 8000 and 8192 leave a room of 8000, so moving by 100 gives an offset of 0.
        const qint64 offset = std::clamp<qint64>(std::clamp<qint64>(from, 0, room) + distance, 0, room) - from;
        std::for_each(first, last, [&](QPoint& point) { axis(point) = int(axis(point) + offset); });
    };
    moveAxis([](QPoint& point) -> int& { return point.rx(); }, by.x());
    moveAxis([](QPoint& point) -> int& { return point.ry(); }, by.y());
}

QPoint intoPicture(QPoint point)
{
    return {intoPicture(point.x()), intoPicture(point.y())};
}

double distanceToLine(QPoint at, QPoint from, QPoint to)
{
    const QVector2D direction(to - from);
    const float length = direction.lengthSquared();
    // This is 0 when both ends coincide, which avoids dividing by zero. The clamp below makes the
    // distance beyond an end count to that end: for a line from (0, 0) to (100, 0), the position
    // (130, 40) gives 1.3, cut to 1, and a distance of 50.
    const float along = length > 0 ? QVector2D::dotProduct(QVector2D(at - from), direction) / length : 0;
    return (QVector2D(at - from) - std::clamp(along, 0.0f, 1.0f) * direction).length();
}

} // namespace

void PointFigure::press(QPoint at, int reach)
{
    held_ = gripAt(at, reach);
    // The order matters: before_ lacks what begin() adds, so that a failed drawing can be taken
    // back, while start_ includes it, so that the drag can move a new point.
    before_ = points_;
    begin(held_, intoPicture(at));
    start_ = points_;
    pressedAt_ = at;
}

void PointFigure::drag(QPoint to)
{
    points_ = start_;
    shift(to - pressedAt_);
}

bool PointFigure::nudge(QPoint by)
{
    before_ = points_;
    shift(by);
    return true;
}

PathFigure::PathFigure(const PathKind& kind, std::vector<QPoint> points, int label, int direction)
    : PointFigure(points)
    , kind_(kind)
    , given_(std::move(points))
    , label_(label)
    , direction_(direction)
    , drawing_(std::all_of(given_.begin(), given_.end(), [this](QPoint point) { return point == given_.front(); }))
{
    if (drawing_)
        points_.clear();
}

void PathFigure::goOnWith(const PathFigure& before)
{
    // While too few points are drawn, points() returns the given ones. A figure rebuilt from what
    // the earlier one reported therefore compares equal here, and the points drawn so far aren't
    // lost.
    if (!before.drawing_ || before.label_ != label_ || before.points() != given_)
        return;
    points_ = before.points_;
    drawing_ = true;
}

std::vector<QPoint> PathFigure::points() const
{
    return points_.size() < kind_.least && drawing_ ? given_ : points_;
}

Grip PathFigure::gripAt(QPoint at, int reach) const
{
    int nearest = -1;
    double distance = reach;
    for (int i = 0; i < int(points_.size()); ++i) {
        const double length = QLineF(at, intoPicture(points_[i])).length();
        if (length <= distance) {
            distance = length;
            nearest = i;
        }
    }
    // Pressing the first point again closes the path once it has enough points. begin() knows this
    // case by the cursor.
    if (drawing_ && kind_.closed && nearest == 0 && points_.size() >= kind_.least)
        return {Qt::PointingHandCursor, nearest};
    if (nearest >= 0)
        return {Qt::SizeAllCursor, nearest};
    // The index one past the last tells begin() to append a point, which the drag then moves.
    if (drawing_)
        return {Qt::CrossCursor, int(points_.size())};

    QPolygon shape;
    for (const QPoint point : points_)
        shape << intoPicture(point);
    if (kind_.closed && shape.containsPoint(at, Qt::OddEvenFill))
        return {Qt::OpenHandCursor};
    for (int i = kind_.closed ? 0 : 1; i < shape.size(); ++i) {
        if (distanceToLine(at, shape[i], shape[i > 0 ? i - 1 : shape.size() - 1]) <= reach / 2)
            return {Qt::OpenHandCursor};
    }
    return {};
}

void PathFigure::begin(const Grip& grip, QPoint at)
{
    if (!drawing_)
        return;
    if (grip.corner == int(points_.size()))
        points_.push_back(at);
    // Closing adds no point. A Line ends by itself at its second point, since its most is 2.
    drawing_ = grip.cursor != Qt::PointingHandCursor && points_.size() < kind_.most;
}

bool PathFigure::finish()
{
    if (!drawing_ || points_.size() < kind_.least)
        return false;
    drawing_ = false;
    return true;
}

bool PathFigure::hold(int part)
{
    if (points_.empty() || part > int(points_.size()))
        return false;
    held_ = {part == 0 ? Qt::OpenHandCursor : Qt::SizeAllCursor, part - 1};
    return true;
}

// One point after the other, until the path is finished.
bool PathFigure::add()
{
    if (!drawing_)
        return false;
    const QPoint at = points_.empty() ? QPoint(PictureExtent, PictureExtent) / 2 : points_.back() + QPoint(NewStep, 0);
    held_ = {Qt::SizeAllCursor, int(points_.size())};
    begin({Qt::CrossCursor, held_.corner}, intoPicture(at));
    return true;
}

void PathFigure::shift(QPoint by)
{
    if (held_.corner >= 0)
        move(&points_[held_.corner], &points_[held_.corner] + 1, by);
    else if (!points_.empty())
        move(points_.data(), points_.data() + points_.size(), by);
}

RectsFigure::RectsFigure(std::vector<QPoint> corners, int limit, QString label, QColor fill)
    : PointFigure(std::move(corners))
    , limit_(limit)
    , label_(std::move(label))
    , fill_(fill)
{
}

bool RectsFigure::hasExtent(int item) const
{
    const QPoint a = points_[2 * item];
    const QPoint b = points_[2 * item + 1];
    return a.x() != b.x() && a.y() != b.y();
}

int RectsFigure::freeItem() const
{
    const int count = int(points_.size() / 2);
    int used = 0;
    int free = count;
    // Going down leaves the lowest empty pair in free; without one it stays at count, and begin()
    // appends. Of three pairs with the middle one empty, 1 is returned if the limit is above 2.
    for (int i = count - 1; i >= 0; --i) {
        if (hasExtent(i))
            ++used;
        else
            free = i;
    }
    return used < limit_ ? free : -1;
}

Grip RectsFigure::gripAt(QPoint at, int reach) const
{
    for (int item = int(points_.size() / 2) - 1; item >= 0; --item) {
        if (!hasExtent(item))
            continue;
        const QPoint a = intoPicture(points_[2 * item]);
        const QPoint b = intoPicture(points_[2 * item + 1]);
        const QRect area = QRect(a, b).normalized();
        const bool inside = area.contains(at);
        // A small rectangle keeps a middle to move it by.
        const int reachX = inside ? std::min(reach, area.width() / 4) : reach;
        const int reachY = inside ? std::min(reach, area.height() / 4) : reach;
        const bool right = std::abs(at.x() - b.x()) < std::abs(at.x() - a.x());
        const bool bottom = std::abs(at.y() - b.y()) < std::abs(at.y() - a.y());
        if (std::abs(at.x() - (right ? b : a).x()) <= reachX && std::abs(at.y() - (bottom ? b : a).y()) <= reachY) {
            const bool falling = right == bottom;
            // Bit 0 of the corner chooses the second point's x, bit 1 its y: 0 is top left, 1 top
            // right, 2 bottom left and 3 bottom right.
            return {falling ? Qt::SizeFDiagCursor : Qt::SizeBDiagCursor, right + 2 * bottom, item};
        }
        if (inside)
            return {Qt::OpenHandCursor, -1, item};
    }
    const int item = freeItem();
    return item < 0 ? Grip{} : Grip{Qt::CrossCursor, 3, item};
}

void RectsFigure::begin(const Grip& grip, QPoint at)
{
    if (grip.cursor != Qt::CrossCursor)
        return;
    points_.resize(std::max(points_.size(), std::size_t(2 * grip.item + 2)));
    points_[2 * grip.item] = points_[2 * grip.item + 1] = at;
}

void RectsFigure::shift(QPoint by)
{
    QPoint* corners = &points_[2 * held_.item];
    if (held_.corner < 0) {
        move(corners, corners + 2, by);
        return;
    }
    // Two of the corners aren't stored as points, so the corner is put together, moved and taken
    // apart again. Corner 1 has the x of the second point and the y of the first.
    QPoint corner(corners[held_.corner & 1].x(), corners[held_.corner >> 1].y());
    move(&corner, &corner + 1, by);
    corners[held_.corner & 1].setX(corner.x());
    corners[held_.corner >> 1].setY(corner.y());
}

void RectsFigure::release()
{
    if (points_ == before_ || held_.corner < 0)
        return;
    QPoint& a = points_[2 * held_.item];
    QPoint& b = points_[2 * held_.item + 1];
    const QPoint side = intoPicture(a) - intoPicture(b);
    if (std::abs(side.x()) < SmallestSide || std::abs(side.y()) < SmallestSide) {
        // A mere click on a free spot ends here too, as its new rectangle has sides of 0. The grip
        // is dropped if it would then name a pair that is gone or empty.
        points_ = before_;
        if (2 * held_.item >= int(points_.size()) || !hasExtent(held_.item))
            held_ = {};
        return;
    }
    // A corner may have been dragged past the opposite one.
    if (a.x() > b.x()) {
        std::swap(a.rx(), b.rx());
        // The grip stays on the same corner: if a.x is 1000 and b.x 500, corner 3 becomes 2, and
        // the next nudge() goes on from there.
        held_.corner ^= 1;
    }
    if (a.y() > b.y()) {
        std::swap(a.ry(), b.ry());
        held_.corner ^= 2;
    }
}

bool RectsFigure::hold(int part)
{
    constexpr int parts = 5;
    before_ = points_;
    for (int item = 0; item < int(points_.size() / 2); ++item) {
        if (!hasExtent(item))
            continue;
        // A rectangle takes five numbers, the whole and then its corners; empty pairs take none.
        // With two rectangles, part 7 becomes 2 in the second, which is corner 1.
        if (part < parts) {
            held_ = {part == 0 ? Qt::OpenHandCursor : Qt::SizeAllCursor, part - 1, item};
            return true;
        }
        part -= parts;
    }
    return false;
}

bool RectsFigure::add()
{
    const int item = freeItem();
    if (item < 0)
        return false;
    const QPoint center(PictureExtent / 2, PictureExtent / 2);
    begin({Qt::CrossCursor, 3, item}, center);
    points_[2 * item] -= QPoint(NewStep, NewStep);
    points_[2 * item + 1] += QPoint(NewStep, NewStep);
    held_ = {Qt::OpenHandCursor, -1, item};
    return true;
}

bool RectsFigure::nudge(QPoint by)
{
    if (!held_)
        return false;
    PointFigure::nudge(by);
    // Settles the step at once: one that makes a side too short is undone, yet still counts as
    // handled.
    release();
    return true;
}

void RectsFigure::removeHeld()
{
    if (held_)
        points_.erase(points_.begin() + 2 * held_.item, points_.begin() + 2 * held_.item + 2);
}

void RectsFigure::removeAll()
{
    points_.clear();
}

MarkerFigure::MarkerFigure(QPoint topLeft, QPoint bottomRight, QString text)
    : PointFigure({topLeft, bottomRight})
    , text_(std::move(text))
{
}

// A box that would lie beyond the edge is shown at the edge.
QRect MarkerFigure::shown() const
{
    const QPoint size = points_[1] - points_[0];
    // The stored points stay as they are. A box 1000 wide at 8000 is shown at 7192. One larger
    // than the picture starts at 0, as std::max keeps the upper bound from falling below the
    // lower.
    const QPoint topLeft(std::clamp(points_[0].x(), 0, std::max(0, PictureExtent - size.x())),
                         std::clamp(points_[0].y(), 0, std::max(0, PictureExtent - size.y())));
    return {topLeft, topLeft + size};
}

Grip MarkerFigure::gripAt(QPoint at, int reach) const
{
    const QRect area = shown().adjusted(-reach / 2, -reach / 2, reach / 2, reach / 2);
    return area.contains(at) ? Grip{Qt::OpenHandCursor} : Grip{};
}

bool MarkerFigure::hold(int part)
{
    held_ = {Qt::OpenHandCursor};
    return part == 0;
}

void MarkerFigure::shift(QPoint by)
{
    move(points_.data(), points_.data() + 2, by);
}

GridFigure::GridFigure(int rows, int columns, const MotionCells& cells)
    : rows_(std::clamp(rows, 0, MotionCells::Most))
    , columns_(std::clamp(columns, 0, MotionCells::Most))
    , cells_(cells)
{
}

QPoint GridFigure::cellAt(QPoint at) const
{
    // Needs at least one row and column, or the upper bound would be -1; gripAt() and hold() offer
    // nothing on an empty grid. With 20 columns, x 4096 gives 10, and 8192 gives 20, cut to 19.
    return {std::clamp(at.x() * columns_ / PictureExtent, 0, columns_ - 1),
            std::clamp(at.y() * rows_ / PictureExtent, 0, rows_ - 1)};
}

Grip GridFigure::gripAt(QPoint, int) const
{
    return rows_ > 0 && columns_ > 0 ? Grip{Qt::PointingHandCursor} : Grip{};
}

void GridFigure::press(QPoint at, int)
{
    current_ = cellAt(at);
    toggle();
}

void GridFigure::drag(QPoint to)
{
    current_ = cellAt(to);
    mark();
}

bool GridFigure::nudge(QPoint by)
{
    const auto step = [](int distance) { return (distance > 0) - (distance < 0); };
    current_ = {std::clamp(current_.x() + step(by.x()), 0, columns_ - 1),
                std::clamp(current_.y() + step(by.y()), 0, rows_ - 1)};
    if (marking_)
        mark();
    return true;
}

bool GridFigure::toggle()
{
    before_ = cells_;
    first_ = current_;
    turnOn_ = cells_.values[current_.y()][current_.x()] == 0;
    marking_ = true;
    mark();
    return true;
}

void GridFigure::mark()
{
    // Starting from the copy gives cells that the rectangle no longer covers their old values
    // back.
    cells_ = before_;
    // The braces matter: this form of std::minmax returns values, while the one with two arguments
    // would return references to temporaries already gone.
    const auto [left, right] = std::minmax({first_.x(), current_.x()});
    const auto [top, bottom] = std::minmax({first_.y(), current_.y()});
    for (int row = top; row <= bottom; ++row) {
        for (int column = left; column <= right; ++column) {
            quint8& cell = cells_.values[row][column];
            // Any value but 0 counts as on, so a cell that already fits keeps its value, such as
            // 5.
            if ((cell != 0) != turnOn_)
                cell = turnOn_;
        }
    }
}

} // namespace DARED
