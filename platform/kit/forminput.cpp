#include "platform/kit/forminput.h"

#include "platform/kit/taborder.h"

#include <QApplication>
#include <QComboBox>
#include <QKeyEvent>
#include <QLineEdit>
#include <QPushButton>
#include <QScrollArea>
#include <QScrollBar>
#include <QTableView>

#include <algorithm>

namespace {

bool turnsByWheel(const QWidget* widget)
{
    return qobject_cast<const QComboBox*>(widget) || qobject_cast<const QAbstractSpinBox*>(widget)
        || (qobject_cast<const QAbstractSlider*>(widget) && !qobject_cast<const QScrollBar*>(widget));
}

bool isReturn(QEvent* event)
{
    if (event->type() != QEvent::KeyPress)
        return false;
    const int key = static_cast<QKeyEvent*>(event)->key();
    return key == Qt::Key_Return || key == Qt::Key_Enter;
}

} // namespace

// Scroll areas do this by themselves only for a focus that comes from within.
void scrollTo(QWidget* widget)
{
    for (QWidget* each = widget; !each->isWindow();) {
        each = each->parentWidget();
        auto* area = qobject_cast<QScrollArea*>(each);
        if (!area)
            continue;
        area->ensureWidgetVisible(widget);
        // A page's buttons may lie over the end of the view.
        constexpr int room = 50;
        const int top = widget->mapTo(area->viewport(), QPoint()).y();
        const int excess = top + widget->height() + room - area->viewport()->height();
        QScrollBar* bar = area->verticalScrollBar();
        bar->setValue(bar->value() + std::clamp(excess, 0, std::max(top, 0)));
    }
}

FormInput::FormInput(QWidget* form)
    : QObject(form)
{
    // Only the application sees the events of widgets that don't exist yet.
    qApp->installEventFilter(this);
}

// Dialogs belong to the form that opened them.
bool FormInput::holds(const QWidget* widget) const
{
    while (widget && widget != parent())
        widget = widget->parentWidget();
    return widget;
}

// A complete number moves on to the next part by itself. Whoever types the separator all the same, since it is shown,
// doesn't mean to skip that part.
bool FormInput::skipsSeparator(QDateTimeEdit* time, const QKeyEvent* key)
{
    if (key->key() == Qt::Key_Shift) // on the way to some separators
        return false;
    const QString text = key->text();
    if (text.isEmpty() || !text.at(0).isPrint()) {
        typedSection_ = QDateTimeEdit::NoSection;
        return false;
    }
    if (!text.at(0).isLetterOrNumber())
        return typedSection_ != QDateTimeEdit::NoSection && time->currentSection() != typedSection_;

    auto* line = time->findChild<QLineEdit*>();
    const int length = time->sectionText(time->currentSection()).size();
    const int whole = time->currentSection() == QDateTimeEdit::YearSection ? 4 : 2;
    if (line->selectedText().size() > length) {
        line->setCursorPosition(line->selectionStart());
        time->setSelectedSection(time->currentSection());
    } else if (!line->hasSelectedText() && length >= whole) {
        time->setSelectedSection(time->currentSection()); // it would take no more
    }
    typedSection_ = time->currentSection();
    return false;
}

bool FormInput::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == parent() && isReturn(event)) {
        event->accept();
        return true;
    }
    const auto type = event->type();
    if (type != QEvent::Show && type != QEvent::Wheel && type != QEvent::MouseButtonRelease && type != QEvent::FocusIn
        && type != QEvent::KeyPress)
        return false;
    auto* widget = qobject_cast<QWidget*>(watched);
    if (!widget || !holds(widget))
        return false;

    if (type == QEvent::Show) {
        // The wheel would give the field the focus first.
        if (turnsByWheel(widget) && widget->focusPolicy() == Qt::WheelFocus)
            widget->setFocusPolicy(Qt::StrongFocus);
        if (auto* table = qobject_cast<QTableView*>(widget))
            table->setTabKeyNavigation(false);
        // The form's own dialogs have default buttons.
        auto* button = qobject_cast<QPushButton*>(widget);
        if (button && button->window() == static_cast<QWidget*>(parent())->window())
            button->setAutoDefault(false);
    } else if (type == QEvent::FocusIn) {
        const auto reason = static_cast<QFocusEvent*>(event)->reason();
        if (reason == Qt::TabFocusReason || reason == Qt::BacktabFocusReason)
            scrollTo(widget);
        typedSection_ = QDateTimeEdit::NoSection;
    } else if (type == QEvent::KeyPress) {
        const int key = static_cast<QKeyEvent*>(event)->key();
        if (key == Qt::Key_Tab || key == Qt::Key_Backtab) {
            auto* form = static_cast<QWidget*>(parent());
            orderTabsAsLaidOut(widget->window() == form->window() ? form : widget->window());
        }
        auto* time = qobject_cast<QDateTimeEdit*>(widget);
        return time && skipsSeparator(time, static_cast<QKeyEvent*>(event));
    } else if (type == QEvent::Wheel) {
        if (turnsByWheel(widget) && !widget->hasFocus()) {
            event->ignore();
            return true;
        }
    } else if (const auto* edit = qobject_cast<QLineEdit*>(widget)) {
        auto* time = qobject_cast<QDateTimeEdit*>(widget->parentWidget());
        if (time && !edit->hasSelectedText())
            time->setSelectedSection(time->currentSection());
        typedSection_ = QDateTimeEdit::NoSection;
    }
    return false;
}
