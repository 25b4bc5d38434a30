#include "page/actionrow.h"

#include <QBoxLayout>
#include <QCoreApplication>
#include <QEvent>
#include <QScrollArea>
#include <QScrollBar>
#include <QStyle>
#include <QVariant>

constexpr int Edge = 8;

void ActionRow::keepInView(QWidget* page, const QWidget* button)
{
    auto* column = qobject_cast<QBoxLayout*>(page->layout());
    for (int i = 0; column && i < column->count(); ++i) {
        const QLayout* row = column->itemAt(i)->layout();
        if (row && row->indexOf(const_cast<QWidget*>(button)) >= 0) {
            new ActionRow(page, column, i);
            return;
        }
    }
}

ActionRow::ActionRow(QWidget* page, QBoxLayout* column, int index)
    : QFrame(page)
    , place_(new QWidget(page))
{
    setObjectName("actionRow");
    QLayout* row = column->takeAt(index)->layout();
    column->insertWidget(index, place_);
    row->setParent(nullptr);
    setProperty("place", QVariant::fromValue(place_)); // by which Tab comes here, wherever the row floats
    setLayout(row);
    page->installEventFilter(this);
}

bool ActionRow::eventFilter(QObject* object, QEvent* event)
{
    if (event->type() == QEvent::Show) {
        followScrolling();
        raise(); // above what the page got since, but not above what covers it later
    }
    // The page's layout has heard of the event before.
    if (event->type() == QEvent::Show || event->type() == QEvent::Resize || event->type() == QEvent::LayoutRequest)
        place();
    return QFrame::eventFilter(object, event);
}

void ActionRow::followScrolling()
{
    for (QWidget* each = parentWidget(); each && !view_; each = each->parentWidget()) {
        if (auto* area = qobject_cast<QScrollArea*>(each)) {
            view_ = area->viewport();
            for (const QScrollBar* bar : {area->verticalScrollBar(), area->horizontalScrollBar()}) {
                connect(bar, &QScrollBar::valueChanged, this, &ActionRow::place);
                connect(bar, &QScrollBar::rangeChanged, this, &ActionRow::place);
            }
        }
    }
}

void ActionRow::place()
{
    const QWidget* page = parentWidget();
    // A page that has ended may outlive its place in the view.
    const bool scrolls = view_ && view_->isAncestorOf(page);
    const QRect view = scrolls ? QRect(page->mapFrom(view_, QPoint()), view_->size()) : page->rect();
    const QRect seen = view & QRect(0, view.top(), page->width(), view.height()); // a page may be wider than the view
    const QRect own = place_->geometry().adjusted(seen.left(), 0, seen.right() + 1 - page->width(), 0);

    const QMargins margins = layout()->contentsMargins();
    const int needed = layout()->heightForWidth(own.width() + margins.left() + margins.right());
    place_->setFixedHeight(needed - margins.top() - margins.bottom());
    const bool floats = view.bottom() < own.bottom();
    if (floats != property("floats").toBool()) {
        setProperty("floats", floats);
        style()->unpolish(this);
        style()->polish(this);
        setAutoFillBackground(floats); // only now, since a style sheet puts back what was before
        QEvent change(QEvent::StyleChange); // makes room for the border, or takes it back
        QCoreApplication::sendEvent(this, &change);
    }
    if (floats) {
        // Over what scrolls beneath, from edge to edge.
        layout()->setContentsMargins(own.left() - seen.left(), Edge, seen.right() - own.right(), Edge);
        const int height = own.height() + 2 * Edge;
        setGeometry(seen.left(), view.bottom() + 1 - height, seen.width(), height);
    } else {
        layout()->setContentsMargins(0, 0, 0, 0);
        setGeometry(own);
    }
}
