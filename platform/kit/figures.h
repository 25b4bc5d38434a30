#pragma once

#include "platform/base/cells.h"

#include <QColor>
#include <QPoint>
#include <QRect>
#include <QString>

#include <vector>

class QPainter;

namespace DARED {

// Figures are measured in units of the picture, whatever its size on screen.
constexpr int PictureExtent = 8192;

// What a press takes hold of.
struct Grip {
    Qt::CursorShape cursor = Qt::ArrowCursor;
    int corner = -1; // -1: moved whole
    int item = 0;

    explicit operator bool() const { return cursor != Qt::ArrowCursor; }
};

struct Canvas {
    QPainter& painter;
    QSize size;
    bool selected = false; // the figure was taken hold of last
    bool byKeys = false;   // and is edited with the keyboard
    QPoint mouse;

    QPointF place(QPoint point) const;
};

class Figure {
public:
    virtual ~Figure() = default;

    virtual std::vector<QPoint> points() const { return {}; }
    // Corners are caught from as far away as reach.
    virtual Grip gripAt(QPoint at, int reach) const = 0;
    virtual void press(QPoint at, int reach) = 0;
    virtual void drag(QPoint to) = 0;
    virtual void release() {}
    // Ends the drawing of a figure that takes any number of points; false when none is going on.
    virtual bool finish() { return false; }

    // For the keyboard. Takes hold of the figure as a whole (0) or of one of its corners; false when it has no more.
    virtual bool hold(int part) = 0;
    // Moves what was taken hold of last; false when that can't be moved.
    virtual bool nudge(QPoint by) = 0;
    // Adds what the user may draw, and takes hold of it.
    virtual bool add() { return false; }
    // Changes what the cursor of the figure is on; false when it has none.
    virtual bool toggle() { return false; }

    virtual void paint(const Canvas& canvas) const = 0;
};

// A figure made of points. A drag always starts from the points as they were at the press, so that
// going back restores them and those not held are never recalculated.
class PointFigure : public Figure {
public:
    std::vector<QPoint> points() const override { return points_; }
    void press(QPoint at, int reach) override;
    void drag(QPoint to) override;
    bool nudge(QPoint by) override;

protected:
    explicit PointFigure(std::vector<QPoint> points)
        : points_(std::move(points))
    {
    }
    // Adds what the grip stands for where the figure has nothing yet.
    virtual void begin(const Grip&, QPoint) {}
    virtual void shift(QPoint by) = 0;

    std::vector<QPoint> points_;
    std::vector<QPoint> before_;
    Grip held_;

private:
    std::vector<QPoint> start_;
    QPoint pressedAt_;
};

struct PathKind {
    std::size_t least;
    std::size_t most;
    bool closed;
};

constexpr PathKind Line{2, 2, false};
constexpr PathKind MultiLine{2, 32, false};
constexpr PathKind Polygon{3, 32, true};

// Lines and polygons. One without extent is drawn by clicking its points.
class PathFigure : public PointFigure {
public:
    // Directions: 0 both ways, 1 from side A to side B, 2 from B to A.
    PathFigure(const PathKind& kind, std::vector<QPoint> points, int label, int direction = 0);

    // Goes on with the drawing of the path before when it is the same one, shown anew.
    void goOnWith(const PathFigure& before);

    std::vector<QPoint> points() const override;
    Grip gripAt(QPoint at, int reach) const override;
    bool finish() override;
    bool hold(int part) override;
    bool add() override;
    void paint(const Canvas& canvas) const override;

private:
    void begin(const Grip& grip, QPoint at) override;
    void shift(QPoint by) override;

    PathKind kind_;
    std::vector<QPoint> given_;
    int label_;
    int direction_;
    bool drawing_;
};

// Rectangles, each by its top left and bottom right point. New ones are drawn up to the limit.
class RectsFigure : public PointFigure {
public:
    RectsFigure(std::vector<QPoint> corners, int limit, QString label, QColor fill);

    Grip gripAt(QPoint at, int reach) const override;
    void release() override;
    bool hold(int part) override;
    bool nudge(QPoint by) override;
    bool add() override;
    void paint(const Canvas& canvas) const override;
    void removeHeld();
    void removeAll();

private:
    void begin(const Grip& grip, QPoint at) override;
    void shift(QPoint by) override;
    bool hasExtent(int item) const;
    int freeItem() const;

    int limit_;
    QString label_;
    QColor fill_;
};

// A text in a box that is moved, but keeps its size.
class MarkerFigure : public PointFigure {
public:
    MarkerFigure(QPoint topLeft, QString text);
    MarkerFigure(QPoint topLeft, QPoint bottomRight, QString text);

    Grip gripAt(QPoint at, int reach) const override;
    bool hold(int part) override;
    void paint(const Canvas& canvas) const override;

private:
    void shift(QPoint by) override;
    QRect shown() const;

    QString text_;
};

// A click turns a cell, a drag marks a rectangle like the cell where it began.
class GridFigure : public Figure {
public:
    GridFigure(int rows, int columns, const MotionCells& cells);

    const MotionCells& cells() const { return cells_; }
    Grip gripAt(QPoint at, int reach) const override;
    void press(QPoint at, int reach) override;
    void drag(QPoint to) override;
    void release() override { marking_ = false; }
    bool hold(int part) override { return part == 0 && rows_ > 0 && columns_ > 0; }
    // By one cell. Marks a rectangle until the key that turned a cell is released.
    bool nudge(QPoint by) override;
    bool toggle() override;
    void paint(const Canvas& canvas) const override;

private:
    // The nearest one, by column and row.
    QPoint cellAt(QPoint at) const;
    void mark();

    int rows_;
    int columns_;
    MotionCells cells_;
    MotionCells before_;
    QPoint first_;
    QPoint current_;
    bool turnOn_ = false;
    bool marking_ = false;
};

} // namespace DARED
