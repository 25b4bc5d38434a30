/*
 * Lays figures over a picture and lets the user edit them by mouse and keys. Each layer holds at
 * most one figure; the Draw functions replace it, and the Get functions read back its present
 * state. Events are converted to picture coordinates and passed to the selected figure, and when
 * the button or key is let go, reportEdit() tells the page. selected_ points into layers_ without
 * owning anything, so whatever replaces, hides or clears a figure has to correct it as well.
 */
#include "platform/kit/drawgraph.h"

#include "platform/kit/figures.h"

#include <QKeyEvent>
#include <QMouseEvent>
#include <QPainter>

#include <algorithm>
#include <utility>

namespace DARED {

namespace {

// How near the mouse must come to catch a figure, in screen pixels; reach() converts it.
constexpr int ReachPixels = 12;

QPoint firstOf(const std::vector<QPoint>& points)
{
    return points.empty() ? QPoint() : points.front();
}

} // namespace

DrawGraph::DrawGraph(QWidget* parent)
    : QWidget(parent)
{
    // Moves without a pressed button are needed too, for the cursor shape over a figure.
    setMouseTracking(true);
    updateFocusPolicy();
}

DrawGraph::~DrawGraph() = default;

void DrawGraph::set(Layer layer, std::unique_ptr<Figure> figure)
{
    // Compared before the next line destroys the old figure. The new one stays selected only if
    // the keys held a part, say part 2, and it can hold part 2 as well; after a mouse press part_
    // is -1 and the selection ends. Replacing a figure also shows a layer that was hidden.
    const bool wasSelected = selected_ && selected_ == layers_[layer].figure.get();
    layers_[layer] = {std::move(figure), true};
    // A page may draw anew after each key.
    if (wasSelected)
        selected_ = byKeys_ && part_ >= 0 && layers_[layer].figure->hold(part_) ? layers_[layer].figure.get() : nullptr;
    updateFocusPolicy();
    update();
}

// A page draws anew with each setting of the figure, also while the user is in the middle of drawing it.
void DrawGraph::setPath(std::unique_ptr<PathFigure> path)
{
    // Must come before set(), which destroys the figure that is read here.
    if (const auto* before = static_cast<const PathFigure*>(layers_[Path].figure.get()))
        path->goOnWith(*before);
    set(Path, std::move(path));
}

// A hidden figure keeps its points, and the Get functions still return them. It loses the
// selection, or the arrow keys would move something out of sight.
void DrawGraph::show(Layer layer, bool on)
{
    layers_[layer].shown = on;
    if (!on && selected_ == layers_[layer].figure.get())
        selected_ = nullptr;
    updateFocusPolicy();
    update();
}

// StrongFocus also serves as the sign that there is something to edit: mousePressEvent() refuses
// the mouse without it. So this has to run after each change to a figure's presence or visibility.
// With nothing to edit, Tab passes the widget by.
void DrawGraph::updateFocusPolicy()
{
    const bool editable = std::any_of(layers_.begin(), layers_.end(),
                                      [](const Slot& layer) { return layer.figure && layer.shown; });
    setFocusPolicy(editable ? Qt::StrongFocus : Qt::ClickFocus);
}

std::vector<QPoint> DrawGraph::points(Layer layer) const
{
    const Figure* figure = layers_[layer].figure.get();
    return figure ? figure->points() : std::vector<QPoint>();
}

void DrawGraph::DrawLine(QPoint start, QPoint end, int label, int direction)
{
    setPath(std::make_unique<PathFigure>(Line, std::vector{start, end}, label, direction));
}

void DrawGraph::DrawPolygon(const std::vector<QPoint>& points, int label)
{
    setPath(std::make_unique<PathFigure>(Polygon, points, label));
}

void DrawGraph::DrawMultiLine(const std::vector<QPoint>& points, int, int label, int direction)
{
    setPath(std::make_unique<PathFigure>(MultiLine, points, label, direction));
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
    // The layer vouches for the type: DrawMotion() puts a GridFigure here, as DrawCover() puts a
    // RectsFigure into its layer.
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

// Removes a cover only if the covers are selected, but ends the selection in either case.
void DrawGraph::DeleteSelectCover()
{
    if (selected_ && selected_ == layers_[Covers].figure.get())
        static_cast<RectsFigure*>(selected_)->removeHeld();
    selected_ = nullptr;
    update();
}

void DrawGraph::DeleteAllCover()
{
    // The emptied figure stays in its layer, so the widget still accepts mouse and keys.
    if (auto* covers = static_cast<RectsFigure*>(layers_[Covers].figure.get()))
        covers->removeAll();
    selected_ = nullptr;
    update();
}

void DrawGraph::DrawRect(const CJTPosition& rect, const QString& label, bool fixedSize)
{
    // One rectangle becomes two points. GetRect() reads both kinds of figure the same way, through
    // their points.
    const std::vector<QPoint> corners = toCorners({rect});
    if (fixedSize)
        set(Box, std::make_unique<MarkerFigure>(corners[0], corners[1], label));
    else
        set(Box, std::make_unique<RectsFigure>(corners, 1, label, QColor(255, 210, 60, 40)));
}

CJTPosition DrawGraph::GetRect() const
{
    const std::vector<CJTPosition> rects = toRects(points(Box));
    // Without a box, the page gets a default position.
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
    updateFocusPolicy();
    update();
}

QPoint DrawGraph::toPicture(QPoint pixel) const
{
    // Scales each axis by itself: in a widget 400 wide, x = 200 gives half of PictureExtent. A
    // width or height of 0 counts as 1, to avoid a division by zero.
    return {pixel.x() * PictureExtent / std::max(1, width()), pixel.y() * PictureExtent / std::max(1, height())};
}

int DrawGraph::reach() const
{
    // At a width of 400, the 12 pixels are 3 percent of PictureExtent; at 800, half of that.
    return toPicture({ReachPixels, 0}).x();
}

Figure* DrawGraph::figureAt(QPoint at) const
{
    // Runs against the order of painting, so that the figure on top is caught first.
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
            layer.figure->paint({painter, size(), layer.figure.get() == selected_, byKeys_, mouse_});
    }
    // Shows the keyboard focus; a mouse press takes the frame away. Half of the pen's width falls
    // outside the widget.
    if (byKeys_) {
        painter.setPen(QPen(palette().color(QPalette::Highlight), 4));
        painter.setBrush(Qt::NoBrush);
        painter.drawRect(rect());
    }
}

void DrawGraph::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || focusPolicy() != Qt::StrongFocus) {
        event->ignore();
        return;
    }
    mouse_ = toPicture(event->pos());
    // The mouse takes over from the keys, and no part counts as held by them. A press that catches
    // nothing clears the selection; dragging_ is set even so, which is why move and release test
    // selected_ too.
    byKeys_ = false;
    part_ = -1;
    selected_ = figureAt(mouse_);
    if (selected_)
        selected_->press(mouse_, reach());
    dragging_ = true;
    update();
}

void DrawGraph::mouseDoubleClickEvent(QMouseEvent* event)
{
    // The second click of a pair arrives here instead of as a press. Unless it finishes a figure,
    // it is treated as a press, so quick clicks aren't lost.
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
    // The figure hears of a release only after a press that began here. The page is told after
    // each left release, whether or not something changed.
    if (std::exchange(dragging_, false) && selected_)
        selected_->release();
    update();
    reportEdit();
}

// Goes through the parts of all figures, and begins again after the last.
bool DrawGraph::holdNext()
{
    // Begins with the part after the held one, or with part 0 of the first layer. The loop makes
    // one try more than there are layers: from part 2 of layer 1 it tries part 3, then part 0 of
    // each other layer, and at last part 0 of layer 1. So a lone figure starts over.
    int layer = 0;
    while (selected_ && layers_[layer].figure.get() != selected_)
        ++layer;
    int part = selected_ ? part_ + 1 : 0;
    for (int tries = 0; tries <= LayerCount; ++tries) {
        const Slot& slot = layers_[layer];
        if (slot.figure && slot.shown && slot.figure->hold(part)) {
            selected_ = slot.figure.get();
            part_ = part;
            return true;
        }
        layer = (layer + 1) % LayerCount;
        part = 0;
    }
    return false;
}

bool DrawGraph::add()
{
    for (const Slot& layer : layers_) {
        if (layer.figure && layer.shown && layer.figure->add()) {
            selected_ = layer.figure.get();
            return true;
        }
    }
    return false;
}

// False when the key does nothing here.
bool DrawGraph::edit(const QKeyEvent& event)
{
    // One screen pixel in picture units, or ten with Shift.
    const QPoint step = toPicture({1, 1}) * (event.modifiers() & Qt::ShiftModifier ? 10 : 1);
    const auto nudge = [this](int x, int y) { return selected_ && selected_->nudge({x, y}); };
    switch (event.key()) {
    case Qt::Key_Left: return nudge(-step.x(), 0);
    case Qt::Key_Right: return nudge(step.x(), 0);
    case Qt::Key_Up: return nudge(0, -step.y());
    case Qt::Key_Down: return nudge(0, step.y());
    // The first that succeeds ends the chain: toggle what is selected, else hold the next part,
    // else add one. Repeats count as handled, so holding Space down acts once.
    case Qt::Key_Space: return event.isAutoRepeat() || (selected_ && selected_->toggle()) || holdNext() || add();
    case Qt::Key_Insert: return add();
    case Qt::Key_Return:
    case Qt::Key_Enter: return selected_ && selected_->finish();
    case Qt::Key_Delete:
        // Any figure but the covers leaves the key unhandled.
        if (!selected_ || selected_ != layers_[Covers].figure.get())
            return false;
        DeleteSelectCover();
        return true;
    }
    return false;
}

void DrawGraph::keyPressEvent(QKeyEvent* event)
{
    // A drag goes on from the points that it began with.
    if (dragging_ && event->key() != Qt::Key_Delete)
        return;
    // An ignored key goes on to the parent, so Enter can still reach the dialog around when no
    // figure takes it.
    if (!edit(*event)) {
        event->ignore();
        return;
    }
    byKeys_ = true;
    keyEdited_ = true;
    update();
}

// A key that is held down repeats; the page hears of the edit once.
void DrawGraph::keyReleaseEvent(QKeyEvent* event)
{
    // Ends what Space may have begun by toggling, unless the mouse is dragging the figure.
    if (event->key() == Qt::Key_Space && selected_ && !dragging_ && !event->isAutoRepeat())
        selected_->release();
    // The test for a repeat comes first, so that keyEdited_ survives until the key is really let
    // go.
    if (!event->isAutoRepeat() && std::exchange(keyEdited_, false))
        reportEdit();
    else
        event->ignore();
}

void DrawGraph::focusInEvent(QFocusEvent* event)
{
    // A click gives the focus without keyboard mode. Coming by Tab, a part is held at once, so the
    // arrow keys have something to move.
    byKeys_ = event->reason() == Qt::TabFocusReason || event->reason() == Qt::BacktabFocusReason;
    if (byKeys_ && !selected_)
        holdNext();
    update();
}

void DrawGraph::focusOutEvent(QFocusEvent*)
{
    // The selection stays, and Tab later returns to it.
    byKeys_ = false;
    update();
}

// The page may delete this widget meanwhile: nothing may follow the call.
void DrawGraph::reportEdit()
{
    // A page without this slot is passed over; invokeMethod() alone would print a warning. The
    // call is direct, so the page has dealt with the edit when it returns.
    if (page_ && page_->metaObject()->indexOfMethod("slotLButtonUp()") >= 0)
        QMetaObject::invokeMethod(page_, "slotLButtonUp", Qt::DirectConnection);
}

} // namespace DARED
