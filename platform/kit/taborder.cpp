#include "platform/kit/taborder.h"

#include <QStyle>
#include <QVariant>
#include <QWidget>

#include <algorithm>
#include <vector>

namespace {

using Widgets = std::vector<QWidget*>;

QRect placeOf(const QWidget* widget)
{
    const auto* own = widget->property("place").value<QWidget*>();
    return QStyle::visualRect(widget->layoutDirection(), widget->parentWidget()->rect(),
                              own ? own->geometry() : widget->geometry());
}

// Apart wherever a line across touches none of them.
std::vector<Widgets> rowsOf(Widgets widgets, int (QRect::*begin)() const, int (QRect::*end)() const)
{
    const auto start = [begin](const QWidget* widget) { return (placeOf(widget).*begin)(); };
    std::stable_sort(widgets.begin(), widgets.end(),
                     [&](const QWidget* left, const QWidget* right) { return start(left) < start(right); });
    std::vector<Widgets> rows;
    int reached = INT_MIN;
    for (QWidget* widget : widgets) {
        if (start(widget) > reached)
            rows.emplace_back();
        rows.back().push_back(widget);
        reached = std::max(reached, (placeOf(widget).*end)());
    }
    return rows;
}

void addAsRead(const Widgets& widgets, Widgets& read)
{
    std::vector<Widgets> parts = rowsOf(widgets, &QRect::top, &QRect::bottom);
    if (parts.size() < 2)
        parts = rowsOf(widgets, &QRect::left, &QRect::right);
    if (parts.size() < 2)
        read.insert(read.end(), widgets.begin(), widgets.end());
    else
        for (const Widgets& part : parts)
            addAsRead(part, read);
}

void addTabStops(const QWidget* parent, Widgets& stops)
{
    Widgets children;
    for (QObject* child : parent->children()) {
        auto* widget = qobject_cast<QWidget*>(child);
        if (widget && !widget->isHidden() && !widget->isWindow())
            children.push_back(widget);
    }
    Widgets read;
    addAsRead(children, read);
    for (QWidget* widget : read) {
        // The line of a spin box hands the focus to its whole, and moves with it.
        const bool isPart = widget->focusProxy() && widget->focusProxy()->isAncestorOf(widget);
        if ((widget->focusPolicy() & Qt::TabFocus) && !isPart)
            stops.push_back(widget);
        addTabStops(widget, stops);
    }
}

}

void orderTabsAsLaidOut(QWidget* form)
{
    Widgets stops;
    addTabStops(form, stops);
    for (std::size_t i = 1; i < stops.size(); ++i)
        QWidget::setTabOrder(stops[i - 1], stops[i]);
}
