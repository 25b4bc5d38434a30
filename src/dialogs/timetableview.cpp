#include "dialogs/timetableview.h"

#include "dialogs/scheduleedit.h"
#include "page/fieldnames.h"
#include "page/texts.h"

#include <QKeyEvent>
#include <QPainter>
#include <QToolTip>

namespace {

constexpr int margin = 10;
constexpr int gap = 5;
constexpr int secondsPerDay = 24 * 60 * 60;

QString spanText(const CJTTime& begin, const CJTTime& end)
{
    const auto text = [](const CJTTime& time) {
        return QString::asprintf(time.second ? "%02d:%02d:%02d" : "%02d:%02d", time.hour, time.minute, time.second);
    };
    return text(begin) + " - " + text(end);
}

} // namespace

TimeTableView::TimeTableView(QWidget* parent)
    : QWidget(parent)
{
    setMouseTracking(true);
    setNameKey(this, "K3762_Time");
}

void TimeTableView::setLayers(const std::vector<Layer>& layers)
{
    layers_ = layers;
    update();
}

void TimeTableView::showDays(const CJTAlarmScheduleCfg& schedule, int dayCount)
{
    schedule_ = schedule;
    dayCount_ = dayCount;
    update();
}

void TimeTableView::setEditedType(int type)
{
    editedType_ = type;
    pointed_.reset();
    setFocusPolicy(Qt::StrongFocus);
    update();
}

QRectF TimeTableView::rowRect(int day) const
{
    const double height = double(this->height() - headerHeight - footerHeight + gap) / dayCount_ - gap;
    return QRectF(margin, headerHeight + day * (height + gap), width() - 2 * margin, height);
}

QRectF TimeTableView::spanRect(const QRectF& row, std::size_t layer, int begin, int end) const
{
    const double scale = row.width() / secondsPerDay;
    const double height = row.height() / double(layers_.size());
    return QRectF(row.left() + begin * scale, row.top() + double(layer) * height, (end - begin) * scale, height);
}

QRectF TimeTableView::hourRect(const Cell& cell) const
{
    for (std::size_t i = 0; i < layers_.size(); ++i) {
        if (layers_[i].type == cell.type && cell.day < dayCount_)
            return spanRect(rowRect(cell.day), i, cell.hour * 3600, (cell.hour + 1) * 3600);
    }
    return QRectF();
}

std::optional<TimeTableView::Cell> TimeTableView::hitTest(const QPoint& point) const
{
    for (int day = 0; day < dayCount_ && !layers_.empty(); ++day) {
        const QRectF row = rowRect(day);
        if (point.x() < row.left() || point.x() >= row.right() || point.y() < row.top() || point.y() >= row.bottom())
            continue;
        const int minutes = int((point.x() - row.left()) * 24 * 60 / row.width());
        const auto layer = std::size_t((point.y() - row.top()) * double(layers_.size()) / row.height());
        return Cell{day, layers_[layer].type, minutes / 60, minutes % 60};
    }
    return std::nullopt;
}

void TimeTableView::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    const QColor ink = palette().color(QPalette::Text);
    const QColor paper = palette().color(QPalette::Base);
    QColor faint = ink;
    faint.setAlphaF(0.2);
    QColor haze = paper;
    haze.setAlphaF(0.8);

    const double twoHours = (width() - 2 * margin) / 12.0;
    for (int i = 0; i <= 12; ++i) {
        const QString hour = QString::number(2 * i);
        painter.drawText(QPointF(margin + i * twoHours - fontMetrics().horizontalAdvance(hour) / 2.0,
                                 headerHeight - fontMetrics().descent() - 1), hour);
    }
    for (int day = 0; day < dayCount_; ++day) {
        const QRectF row = rowRect(day);
        painter.fillRect(row, paper);
        for (std::size_t i = 0; i < layers_.size(); ++i) {
            for (const CJTTimePeriod& period : schedule_.days[std::size_t(day)]) {
                if (!period.IsEnabled(layers_[i].type))
                    continue;
                // The colour may be as light as the paper.
                painter.setPen(layers_[i].color.darker());
                painter.setBrush(layers_[i].color);
                painter.drawRect(spanRect(row, i, period.begin.secondsOfDay(), period.end.secondsOfDay()));
            }
        }
        painter.setPen(faint);
        for (int i = 1; i < 12; ++i)
            painter.drawLine(QPointF(row.left() + i * twoHours, row.top()),
                             QPointF(row.left() + i * twoHours, row.bottom()));
        for (std::size_t i = 1; i < layers_.size(); ++i) {
            const double top = spanRect(row, i, 0, secondsPerDay).top();
            painter.drawLine(QPointF(row.left(), top), QPointF(row.right(), top));
        }
        painter.setPen(ink);
        painter.setBrush(Qt::NoBrush);
        painter.drawRect(row);

        // Readable on every colour of the periods below it.
        const QString name = translated(dayKeys[day], this);
        QRectF place(0, 0, fontMetrics().horizontalAdvance(name) + 2 * gap, fontMetrics().height());
        place.moveCenter(row.center());
        painter.fillRect(place & row, haze);
        painter.drawText(place, Qt::AlignCenter, name);
    }
    if (pointed_) {
        painter.setPen(QPen(palette().color(QPalette::Highlight), 3));
        painter.drawRect(hourRect(*pointed_));
    }
    drawLegend(painter);
}

void TimeTableView::drawLegend(QPainter& painter) const
{
    int x = margin;
    const int size = fontMetrics().ascent();
    const int baseline = height() - fontMetrics().descent();
    for (const Layer& layer : layers_) {
        if (layer.text.isEmpty())
            continue;
        painter.setPen(layer.color.darker());
        painter.setBrush(layer.color);
        painter.drawRect(x, baseline - size, size - 1, size - 1);
        painter.setPen(palette().color(QPalette::WindowText));
        x += size + gap;
        painter.drawText(x, baseline, translated(layer.text, this));
        x += fontMetrics().horizontalAdvance(translated(layer.text, this)) + 3 * gap;
    }
}

// What a click changes, with its direction; where a click changes nothing, the period there.
QString TimeTableView::tipFor(const Cell& cell) const
{
    const DayPeriods& day = schedule_.days[std::size_t(cell.day)];
    if (cell.type == editedType_) {
        const CJTTime end = cell.hour == 23 ? CJTTime::ofDay(24) : CJTTime::ofDay(cell.hour + 1);
        return (isOn(day, cell.type, cell.hour, cell.minute) ? QString(QChar(0x2212)) : QString("+")) + ' '
            + translated(dayKeys[cell.day], this) + ' ' + spanText(CJTTime::ofDay(cell.hour), end);
    }
    for (const CJTTimePeriod& period : day) {
        if (isOn({period}, cell.type, cell.hour, cell.minute))
            return translated(dayKeys[cell.day], this) + ' ' + spanText(period.begin, period.end);
    }
    return QString();
}

void TimeTableView::pointAt(const std::optional<Cell>& cell, const QPoint& position)
{
    const bool editable = cell && cell->type == editedType_;
    if (editable || !hasFocus())
        pointed_ = editable ? cell : std::nullopt;
    if (editable)
        setCursor(Qt::PointingHandCursor);
    else
        unsetCursor();
    QToolTip::showText(mapToGlobal(position), cell ? tipFor(*cell) : QString(), this);
    update();
}

void TimeTableView::click(const Cell& cell)
{
    clicked_ = cell;
    Q_EMIT clickedTimePanel(cell.day, cell.type, cell.hour, cell.minute);
}

// A quick mouse leaves hours out.
void TimeTableView::dragTo(const Cell& cell)
{
    const auto isInRow = [&] { return clicked_ && clicked_->day == cell.day && clicked_->type == cell.type; };
    while (isInRow() && std::abs(cell.hour - clicked_->hour) > 1) {
        Cell next = cell;
        next.hour = clicked_->hour + (cell.hour > clicked_->hour ? 1 : -1);
        click(next);
    }
    if (!isInRow() || cell.hour != clicked_->hour)
        click(cell);
}

void TimeTableView::mousePressEvent(QMouseEvent* event)
{
    const std::optional<Cell> cell = hitTest(event->pos());
    clicked_.reset();
    if (event->button() == Qt::LeftButton && cell) {
        click(*cell);
        pointAt(cell, event->pos());
    }
    QWidget::mousePressEvent(event);
}

void TimeTableView::mouseMoveEvent(QMouseEvent* event)
{
    const std::optional<Cell> cell = hitTest(event->pos());
    if (event->buttons() == Qt::LeftButton && cell)
        dragTo(*cell);
    pointAt(cell, event->pos());
    QWidget::mouseMoveEvent(event);
}

void TimeTableView::leaveEvent(QEvent* event)
{
    if (!hasFocus())
        pointed_.reset();
    update();
    QWidget::leaveEvent(event);
}

void TimeTableView::keyPressEvent(QKeyEvent* event)
{
    Cell cell = pointed_.value_or(Cell{0, editedType_, 0, 0});
    cell.minute = 0;
    switch (event->key()) {
    case Qt::Key_Left: --cell.hour; break;
    case Qt::Key_Right: ++cell.hour; break;
    case Qt::Key_Up: --cell.day; break;
    case Qt::Key_Down: ++cell.day; break;
    case Qt::Key_Space: break;
    default: QWidget::keyPressEvent(event); return;
    }
    cell.hour = qBound(0, cell.hour, 23);
    cell.day = qBound(0, cell.day, qMax(0, dayCount_ - 1));
    const QRectF rect = hourRect(cell);
    if (rect.isEmpty())
        return;
    if (event->key() == Qt::Key_Space)
        click(cell);
    pointAt(cell, rect.bottomRight().toPoint());
}

void TimeTableView::focusInEvent(QFocusEvent* event)
{
    if (!pointed_ && event->reason() != Qt::MouseFocusReason)
        pointed_ = Cell{0, editedType_, 0, 0};
    QWidget::focusInEvent(event);
}

void TimeTableView::focusOutEvent(QFocusEvent* event)
{
    pointed_.reset();
    QWidget::focusOutEvent(event);
}
