#include "page/actionrow.h"

#include <QBoxLayout>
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
            connect(area->verticalScrollBar(), &QScrollBar::valueChanged, this, &ActionRow::place);
            connect(area->verticalScrollBar(), &QScrollBar::rangeChanged, this, &ActionRow::place);
        }
    }
}

void ActionRow::place()
{
    const QMargins margins = layout()->contentsMargins();
    place_->setFixedHeight(layout()->sizeHint().height() - margins.top() - margins.bottom());
    const QWidget* page = parentWidget();
    const QRect own = place_->geometry();
    // A page that has ended may outlive its place in the view.
    const bool scrolls = view_ && view_->isAncestorOf(page);
    const int viewEnd = scrolls ? page->mapFrom(view_, QPoint(0, view_->height())).y() : own.bottom() + 1;
    const bool floats = viewEnd <= own.bottom();
    if (floats != property("floats").toBool()) {
        setProperty("floats", floats);
        style()->unpolish(this);
        style()->polish(this);
        setAutoFillBackground(floats); // only now, since a style sheet puts back what was before
    }
    if (floats) {
        // Over what scrolls beneath, from edge to edge.
        layout()->setContentsMargins(own.left(), Edge, page->width() - own.right() - 1, Edge);
        setGeometry(0, viewEnd - own.height() - 2 * Edge, page->width(), own.height() + 2 * Edge);
    } else {
        layout()->setContentsMargins(0, 0, 0, 0);
        setGeometry(own);
    }
}
