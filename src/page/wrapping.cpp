#include "page/wrapping.h"

#include <QCoreApplication>
#include <QEvent>
#include <QLabel>
#include <QScrollArea>

static const QScrollArea* viewOf(const QWidget* form)
{
    const QWidget* widget = form->parentWidget();
    while (widget && !qobject_cast<const QScrollArea*>(widget))
        widget = widget->parentWidget();
    return static_cast<const QScrollArea*>(widget);
}

void wrapToView(QWidget* form)
{
    const QScrollArea* view = viewOf(form);
    if (!view || form->minimumSizeHint().width() <= view->viewport()->width())
        return;
    bool wraps = false;
    for (auto* label : form->findChildren<QLabel*>()) {
        if (label->wordWrap() || !label->text().contains(' '))
            continue;
        label->setWordWrap(true);
        wraps = true;
    }
    if (wraps)
        QCoreApplication::postEvent(form, new QEvent(QEvent::LayoutRequest)); // the view measures the form again
}
