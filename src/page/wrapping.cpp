#include "page/wrapping.h"

#include <QComboBox>
#include <QCoreApplication>
#include <QEvent>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QScrollArea>

static const QScrollArea* viewOf(const QWidget* form)
{
    const QWidget* widget = form->parentWidget();
    while (widget && !qobject_cast<const QScrollArea*>(widget))
        widget = widget->parentWidget();
    return static_cast<const QScrollArea*>(widget);
}

static bool wrapLabels(const QWidget* form)
{
    bool wraps = false;
    for (auto* label : form->findChildren<QLabel*>()) {
        if (label->wordWrap() || !label->text().contains(' '))
            continue;
        label->setWordWrap(true);
        wraps = true;
    }
    return wraps;
}

// Columns that are as wide in each form give that up.
static bool narrowColumns(const QWidget* form)
{
    bool narrows = false;
    for (auto* grid : form->findChildren<QGridLayout*>()) {
        for (int column = 0; column < grid->columnCount(); ++column) {
            narrows = narrows || grid->columnMinimumWidth(column) > 0;
            grid->setColumnMinimumWidth(column, 0);
        }
    }
    return narrows;
}

static bool narrowFields(const QWidget* form)
{
    bool narrows = false;
    for (auto* field : form->findChildren<QWidget*>()) {
        const int least = 8 * field->fontMetrics().averageCharWidth();
        if (field->minimumWidth() <= least || !(qobject_cast<QComboBox*>(field) || qobject_cast<QLineEdit*>(field)))
            continue;
        field->setMinimumWidth(least);
        narrows = true;
    }
    return narrows;
}

void wrapToView(QWidget* form)
{
    const QScrollArea* view = viewOf(form);
    if (!view || form->minimumSizeHint().width() <= view->viewport()->width())
        return;
    if (wrapLabels(form) || narrowColumns(form) || narrowFields(form))
        QCoreApplication::postEvent(form, new QEvent(QEvent::LayoutRequest)); // the view measures the form again
}
