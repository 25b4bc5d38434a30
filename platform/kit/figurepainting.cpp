/*
 * Paints the figures that lie over a picture: paths, rectangles, text markers and a grid of cells.
 * Points are held in units of the picture and turned into pixels by Canvas::place() while
 * painting, so they don't depend on the size of the canvas. Lines, handles and badges keep their
 * size in pixels, while markers and grid cells grow with the picture. The helpers leave their pen
 * and brush behind in the shared painter, so each step sets what it needs before it draws.
 */
#include "platform/kit/figures.h"

#include <QFontMetricsF>
#include <QLineF>
#include <QPainter>
#include <QPolygonF>

#include <algorithm>
#include <climits>

namespace DARED {

namespace {

const QColor Ink(0xff, 0xd2, 0x3c);
const QColor Chosen(0xff, 0x6a, 0x2b);
const QColor Shade(0, 0, 0, 170);

// The width of the picture for which sizes in pixels are chosen.
constexpr int UsualWidth = 256;
constexpr int MarkerWidth = 150;

QFont textFont(double pixels)
{
    QFont font;
    // QFont takes no pixel size of 0 or less, which a very narrow picture would otherwise lead to.
    font.setPixelSize(std::max(6, qRound(pixels)));
    return font;
}

// Everything is drawn on a darker, wider copy of itself, to stand out from bright and dark pictures.
template <class Draw>
void stroke(QPainter& painter, const QColor& color, const Draw& draw)
{
    // draw runs twice, so it must leave the pen alone, and callers clear the brush first, or a
    // closed shape would be filled twice.
    for (const QPen& pen : {QPen(Shade, 4), QPen(color, 2)}) {
        painter.setPen(QPen(pen.color(), pen.widthF(), Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
        draw();
    }
}

void paintHandle(QPainter& painter, QPointF at, bool chosen)
{
    painter.setPen(QPen(Qt::black, 1));
    painter.setBrush(chosen ? Chosen : QColor(Qt::white));
    painter.drawRect(QRectF(at.x() - 3.5, at.y() - 3.5, 7, 7));
}

// A short text on a dark plate, kept within the picture.
void paintBadge(const Canvas& canvas, QPointF center, const QString& text)
{
    const QFont font = textFont(11);
    QRectF plate(0, 0, std::max(14.0, QFontMetricsF(font).horizontalAdvance(text) + 6), 14);
    plate.moveCenter(center);
    // The inner max keeps the bounds in order, as std::clamp requires, when the plate is wider
    // than the picture; it then starts at the left edge.
    plate.moveLeft(std::clamp(plate.left(), 0.0, std::max(0.0, canvas.size.width() - plate.width())));
    plate.moveTop(std::clamp(plate.top(), 0.0, std::max(0.0, canvas.size.height() - plate.height())));
    canvas.painter.setPen(Qt::NoPen);
    canvas.painter.setBrush(Shade);
    canvas.painter.drawRoundedRect(plate, 3, 3);
    canvas.painter.setPen(Qt::white);
    canvas.painter.setFont(font);
    canvas.painter.drawText(plate, Qt::AlignCenter, text);
}

// along must have length 1: the arms end 6 pixels behind the tip and 4 to either side.
void paintArrowHead(QPainter& painter, QPointF tip, QPointF along)
{
    const QPointF across(-along.y(), along.x());
    painter.drawPolyline(QPolygonF({tip - 6 * along + 4 * across, tip, tip - 6 * along - 4 * across}));
}

// Side A lies left of a line drawn downwards.
QPointF towardsB(const QLineF& line)
{
    // Straight down, dx is 0 and dy positive, which gives (1, 0), to the right. The minimum of 1
    // prevents a division by zero when both ends fall on the same place.
    return QPointF(line.dy(), -line.dx()) / std::max(1.0, line.length());
}

void paintDirection(const Canvas& canvas, const QLineF& line, int direction)
{
    const QPointF toB = towardsB(line);
    const QPointF a = line.center() - 20 * toB;
    const QPointF b = line.center() + 20 * toB;
    canvas.painter.setBrush(Qt::NoBrush);
    stroke(canvas.painter, Ink, [&] {
        canvas.painter.drawLine(a, b);
        // Direction 1 leaves the head at B only, 2 the one at A only, and 0 draws both.
        if (direction != 2)
            paintArrowHead(canvas.painter, b, toB);
        if (direction != 1)
            paintArrowHead(canvas.painter, a, -toB);
    });
    paintBadge(canvas, a - 11 * toB, QStringLiteral("A"));
    paintBadge(canvas, b + 11 * toB, QStringLiteral("B"));
}

} // namespace

QPointF Canvas::place(QPoint point) const
{
    // Half of PictureExtent on a width of 640 gives 320. The clamp keeps points at least one pixel
    // inside the edge, where their lines and handles stay visible; the conversion to double comes
    // before the product, which could overflow an int.
    const auto scaled = [](int value, int extent) {
        return std::clamp(double(value) * extent / PictureExtent, 1.0, extent - 1.0);
    };
    return {scaled(point.x(), size.width()), scaled(point.y(), size.height())};
}

void PathFigure::paint(const Canvas& canvas) const
{
    QPolygonF shape;
    for (const QPoint point : points_)
        shape << canvas.place(point);
    if (shape.isEmpty())
        return;

    QPainter& painter = canvas.painter;
    // While it is being drawn, a polygon is painted as an open line, with a dashed one from its
    // last point to the mouse.
    const bool closed = kind_.closed && !drawing_;
    painter.setBrush(Qt::NoBrush);
    if (closed) {
        painter.setPen(Qt::NoPen);
        painter.setBrush(QColor(Ink.red(), Ink.green(), Ink.blue(), 40));
        painter.drawPolygon(shape);
        painter.setBrush(Qt::NoBrush);
    }
    // A negative corner means that the figure is held as a whole, which is shown in colour only
    // when it is held by key.
    const bool heldWhole = canvas.selected && canvas.byKeys && held_.corner < 0;
    stroke(painter, heldWhole ? Chosen : Ink,
           [&] { closed ? painter.drawPolygon(shape) : painter.drawPolyline(shape); });
    if (drawing_) {
        for (const QPen& pen : {QPen(Shade, 3), QPen(Ink, 1, Qt::DashLine)}) {
            painter.setPen(pen);
            painter.drawLine(shape.last(), canvas.place(canvas.mouse));
        }
    }

    if (!kind_.closed && shape.size() > 1) {
        // The arrow sits on the middle segment: with 5 points, middle is 2 and the segment runs
        // from point 1 to point 2.
        const int middle = shape.size() / 2;
        paintDirection(canvas, {shape[middle - 1], shape[middle]}, direction_);
    }
    for (int i = 0; i < shape.size(); ++i)
        paintHandle(painter, shape[i], canvas.selected && held_.corner == i);
    // A single point has no direction yet, so its label goes to the right; an open line has it
    // beside its first point, on side B.
    QPointF labelAt = shape.first() + QPointF(15, 0);
    if (closed)
        labelAt = shape.boundingRect().center();
    else if (shape.size() > 1)
        labelAt = shape.first() + 15 * towardsB({shape[0], shape[1]});
    paintBadge(canvas, labelAt, QString::number(label_));
}

void RectsFigure::paint(const Canvas& canvas) const
{
    for (int item = 0; item < int(points_.size() / 2); ++item) {
        if (!hasExtent(item))
            continue;
        const bool chosen = canvas.selected && held_ && held_.item == item;
        // Two points in a row are opposite corners of one rectangle. They may come in any order,
        // so the area is normalized before its corners are named.
        const QRectF area = QRectF(canvas.place(points_[2 * item]), canvas.place(points_[2 * item + 1])).normalized();
        canvas.painter.fillRect(area, fill_);
        canvas.painter.setBrush(Qt::NoBrush);
        stroke(canvas.painter, chosen ? Chosen : Ink, [&] { canvas.painter.drawRect(area); });
        // held_.corner counts in this order; a negative one marks all four handles.
        const QPointF corners[] = {area.topLeft(), area.topRight(), area.bottomLeft(), area.bottomRight()};
        for (int corner = 0; corner < 4; ++corner)
            paintHandle(canvas.painter, corners[corner], chosen && (held_.corner < 0 || held_.corner == corner));
        if (!label_.isEmpty())
            paintBadge(canvas, area.center(), label_);
    }
}

MarkerFigure::MarkerFigure(QPoint topLeft, QString text)
    : PointFigure({topLeft, topLeft})
{
    const QFontMetricsF metrics(textFont(12));
    text_ = metrics.elidedText(text, Qt::ElideRight, MarkerWidth);
    const QPointF size(metrics.horizontalAdvance(text_) + 8, metrics.height() + 4);
    // The text is measured in pixels at UsualWidth and converted to units of the picture, so the
    // box scales with the picture.
    const QPoint extent = (size * PictureExtent / UsualWidth).toPoint();
    // A broken device may place it anywhere.
    points_[1] = {std::min(topLeft.x(), INT_MAX - extent.x()) + extent.x(),
                  std::min(topLeft.y(), INT_MAX - extent.y()) + extent.y()};
}

void MarkerFigure::paint(const Canvas& canvas) const
{
    const QRectF box(canvas.place(shown().topLeft()), canvas.place(shown().bottomRight()));
    canvas.painter.setPen(QPen(canvas.selected ? Chosen : Ink, 1));
    canvas.painter.setBrush(Shade);
    canvas.painter.drawRect(box);
    canvas.painter.setPen(Qt::white);
    // Grows as the box does: on a picture 512 wide, the font has 24 pixels.
    canvas.painter.setFont(textFont(12.0 * canvas.size.width() / UsualWidth));
    canvas.painter.drawText(box, Qt::AlignCenter, text_);
}

void GridFigure::paint(const Canvas& canvas) const
{
    // x and y below divide by these counts.
    if (rows_ == 0 || columns_ == 0)
        return;
    // Neighbouring cells share their rounded borders, so no gaps or overlaps arise: a width of 100
    // with 3 columns has borders at 0, 33, 67 and 100, and cells 33, 34 and 33 wide.
    const auto x = [&](int column) { return qRound(double(canvas.size.width()) * column / columns_); };
    const auto y = [&](int row) { return qRound(double(canvas.size.height()) * row / rows_); };
    for (int row = 0; row < rows_; ++row) {
        for (int column = 0; column < columns_; ++column) {
            const QRect cell(QPoint(x(column), y(row)), QPoint(x(column + 1) - 1, y(row + 1) - 1));
            if (cells_.values[row][column])
                canvas.painter.fillRect(cell, QColor(0x7d, 0, 0, 160));
            canvas.painter.fillRect(QRect(cell.topLeft(), QSize(cell.width(), 1)), QColor(255, 255, 255, 90));
            canvas.painter.fillRect(QRect(cell.topLeft(), QSize(1, cell.height())), QColor(255, 255, 255, 90));
            canvas.painter.fillRect(QRect(cell.bottomLeft(), QSize(cell.width(), 1)), QColor(0, 0, 0, 90));
            canvas.painter.fillRect(QRect(cell.topRight(), QSize(1, cell.height())), QColor(0, 0, 0, 90));
        }
    }
    // Painted after all cells, or the neighbours to the right and below would cover parts of the
    // frame.
    if (canvas.selected && canvas.byKeys) {
        canvas.painter.setBrush(Qt::NoBrush);
        const QPoint from(x(current_.x()), y(current_.y()));
        const QPoint to(x(current_.x() + 1), y(current_.y() + 1));
        stroke(canvas.painter, Chosen, [&] { canvas.painter.drawRect(QRect(from, to)); });
    }
}

} // namespace DARED
