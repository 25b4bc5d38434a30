#include "platform/kit/drawgraph.h"

#include "platform/kit/figures.h"

#include <QKeyEvent>
#include <QMouseEvent>
#include <QPainter>

#include <algorithm>
#include <utility>

namespace DARED {

namespace {

constexpr int ReachPixels = 12;

QPoint firstOf(const std::vector<QPoint>& points)
{
    return points.empty() ? QPoint() : points.front();
}

} // namespace

DrawGraph::DrawGraph(QWidget* parent)
    : QWidget(parent)
{
    setMouseTracking(true);
    setFocusPolicy(Qt::ClickFocus);
}

DrawGraph::~DrawGraph() = default;

void DrawGraph::set(Layer layer, std::unique_ptr<Figure> figure)
{
    if (selected_ == layers_[layer].figure.get())
        selected_ = nullptr;
    layers_[layer] = {std::move(figure), true};
    update();
}

void DrawGraph::show(Layer layer, bool on)
{
    layers_[layer].shown = on;
    if (!on && selected_ == layers_[layer].figure.get())
        selected_ = nullptr;
    update();
}

std::vector<QPoint> DrawGraph::points(Layer layer) const
{
    const Figure* figure = layers_[layer].figure.get();
    return figure ? figure->points() : std::vector<QPoint>();
}

void DrawGraph::DrawLine(QPoint start, QPoint end, int label, int direction)
{
    set(Path, std::make_unique<PathFigure>(Line, std::vector{start, end}, label, direction));
}

void DrawGraph::DrawPolygon(const std::vector<QPoint>& points, int label)
{
    set(Path, std::make_unique<PathFigure>(Polygon, points, label));
}

void DrawGraph::DrawMultiLine(const std::vector<QPoint>& points, int, int label, int direction)
{
    set(Path, std::make_unique<PathFigure>(MultiLine, points, label, direction));
}

std::vector<QPoint> DrawGraph::GetPoints() const
{
    return points(Path);
}

void DrawGraph::ShowLine(bool on)
{
    show(Path, on);
}

void DrawGraph::DrawMotion(int rows, int columns, const MotionCells& cells)
{
    set(Motion, std::make_unique<GridFigure>(rows, columns, cells));
}

MotionCells DrawGraph::GetMotion() const
{
    const auto* grid = static_cast<const GridFigure*>(layers_[Motion].figure.get());
    return grid ? grid->cells() : MotionCells();
}

void DrawGraph::DrawCover(const std::vector<CJTPosition>& covers, int maxCovers)
{
    set(Covers, std::make_unique<RectsFigure>(toCorners(covers), maxCovers, QString(), QColor(0, 0, 0, 200)));
}

std::vector<CJTPosition> DrawGraph::GetCover() const
{
    return toRects(points(Covers));
}

void DrawGraph::DeleteSelectCover()
{
    if (selected_ && selected_ == layers_[Covers].figure.get())
        static_cast<RectsFigure*>(selected_)->removeHeld();
    selected_ = nullptr;
    update();
}

void DrawGraph::DeleteAllCover()
{
    if (auto* covers = static_cast<RectsFigure*>(layers_[Covers].figure.get()))
        covers->removeAll();
    selected_ = nullptr;
    update();
}

void DrawGraph::DrawRect(const CJTPosition& rect, const QString& label, bool fixedSize)
{
    const std::vector<QPoint> corners = toCorners({rect});
    if (fixedSize)
        set(Box, std::make_unique<MarkerFigure>(corners[0], corners[1], label));
    else
        set(Box, std::make_unique<RectsFigure>(corners, 1, label, QColor(255, 210, 60, 40)));
}

CJTPosition DrawGraph::GetRect() const
{
    const std::vector<CJTPosition> rects = toRects(points(Box));
    return rects.empty() ? CJTPosition() : rects.front();
}

void DrawGraph::ShowRect(bool on)
{
    show(Box, on);
}

void DrawGraph::DrawTime(QPoint topLeft)
{
    set(Time, std::make_unique<MarkerFigure>(topLeft, QStringLiteral("YYYY-MM-DD hh:mm:ss")));
}

QPoint DrawGraph::GetTimePosition() const
{
    return firstOf(points(Time));
}

void DrawGraph::ShowTime(bool on)
{
    show(Time, on);
}

void DrawGraph::DrawCharacter(const QString& text, QPoint topLeft)
{
    set(Character, std::make_unique<MarkerFigure>(topLeft, text));
}

QPoint DrawGraph::GetCharacterPosition() const
{
    return firstOf(points(Character));
}

void DrawGraph::ShowCharacter(bool on)
{
    show(Character, on);
}

void DrawGraph::Clear()
{
    layers_ = {};
    selected_ = nullptr;
    update();
}

QPoint DrawGraph::toPicture(QPoint pixel) const
{
    return {pixel.x() * PictureExtent / std::max(1, width()), pixel.y() * PictureExtent / std::max(1, height())};
}

int DrawGraph::reach() const
{
    return toPicture({ReachPixels, 0}).x();
}

Figure* DrawGraph::figureAt(QPoint at) const
{
    for (auto layer = layers_.rbegin(); layer != layers_.rend(); ++layer) {
        if (layer->figure && layer->shown && layer->figure->gripAt(at, reach()))
            return layer->figure.get();
    }
    return nullptr;
}

void DrawGraph::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    for (const Slot& layer : layers_) {
        if (layer.figure && layer.shown)
            layer.figure->paint({painter, size(), layer.figure.get() == selected_, mouse_});
    }
}

void DrawGraph::mousePressEvent(QMouseEvent* event)
{
    const bool editable = std::any_of(layers_.begin(), layers_.end(),
                                      [](const Slot& layer) { return layer.figure && layer.shown; });
    if (event->button() != Qt::LeftButton || !editable) {
        event->ignore();
        return;
    }
    mouse_ = toPicture(event->pos());
    selected_ = figureAt(mouse_);
    if (selected_)
        selected_->press(mouse_, reach());
    dragging_ = true;
    update();
}

void DrawGraph::mouseDoubleClickEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton && selected_ && selected_->finish())
        update();
    else
        mousePressEvent(event);
}

void DrawGraph::mouseMoveEvent(QMouseEvent* event)
{
    mouse_ = toPicture(event->pos());
    if (!(event->buttons() & Qt::LeftButton)) {
        const Figure* figure = figureAt(mouse_);
        setCursor(figure ? figure->gripAt(mouse_, reach()).cursor : Qt::ArrowCursor);
    } else if (dragging_ && selected_) {
        selected_->drag(mouse_);
    }
    update();
}

void DrawGraph::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton)
        return;
    if (std::exchange(dragging_, false) && selected_)
        selected_->release();
    update();
    reportEdit();
}

void DrawGraph::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Delete && selected_ && selected_ == layers_[Covers].figure.get()) {
        DeleteSelectCover();
        return;
    }
    const QPoint pixel = toPicture({1, 1});
    QPoint by;
    switch (event->key()) {
    case Qt::Key_Left: by.setX(-pixel.x()); break;
    case Qt::Key_Right: by.setX(pixel.x()); break;
    case Qt::Key_Up: by.setY(-pixel.y()); break;
    case Qt::Key_Down: by.setY(pixel.y()); break;
    }
    if (by.isNull() || !selected_ || !selected_->nudge(by)) {
        event->ignore();
        return;
    }
    keyEdited_ = true;
    update();
}

// A key that is held down repeats; the page hears of the edit once.
void DrawGraph::keyReleaseEvent(QKeyEvent* event)
{
    if (!event->isAutoRepeat() && std::exchange(keyEdited_, false))
        reportEdit();
    else
        event->ignore();
}

// The page may delete this widget meanwhile: nothing may follow the call.
void DrawGraph::reportEdit()
{
    if (page_ && page_->metaObject()->indexOfMethod("slotLButtonUp()") >= 0)
        QMetaObject::invokeMethod(page_, "slotLButtonUp", Qt::DirectConnection);
}

} // namespace DARED
