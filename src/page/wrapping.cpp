#include "page/wrapping.h"

#include <QComboBox>
#include <QCoreApplication>
#include <QEvent>
#include <QGridLayout>
#include <QLabel>
#include <QLineEdit>
#include <QScrollArea>
#include <QScrollBar>
#include <QSlider>

static const QScrollArea* areaAround(const QWidget* form)
{
    for (const QWidget* widget = form; !widget->isWindow();) {
        widget = widget->parentWidget();
        if (const auto* area = qobject_cast<const QScrollArea*>(widget))
            return area;
    }
    return nullptr;
}

QWidget* Wrapping::view() const
{
    const QScrollArea* area = areaAround(form_);
    return area ? area->viewport() : nullptr;
}

std::vector<Wrapping::Change> Wrapping::wrapLabels() const
{
    std::vector<Change> changes;
    for (auto* label : form_->findChildren<QLabel*>()) {
        const bool hasOneLine = label->minimumHeight() == label->maximumHeight();
        if (label->wordWrap() || hasOneLine || !label->text().contains(' '))
            continue;
        label->setWordWrap(true);
        changes.push_back({label, [label] { label->setWordWrap(false); }});
    }
    return changes;
}

// Columns that are as wide in each form give that up.
std::vector<Wrapping::Change> Wrapping::narrowColumns() const
{
    std::vector<Change> changes;
    for (auto* grid : form_->findChildren<QGridLayout*>()) {
        for (int column = 0; column < grid->columnCount(); ++column) {
            const int width = grid->columnMinimumWidth(column);
            if (width == 0)
                continue;
            grid->setColumnMinimumWidth(column, 0);
            changes.push_back({grid, [grid, column, width] { grid->setColumnMinimumWidth(column, width); }});
        }
    }
    return changes;
}

std::vector<Wrapping::Change> Wrapping::narrowFields() const
{
    std::vector<Change> changes;
    for (auto* field : form_->findChildren<QWidget*>()) {
        const int width = field->minimumWidth();
        const int least = 8 * field->fontMetrics().averageCharWidth();
        const bool isField = qobject_cast<QComboBox*>(field) || qobject_cast<QLineEdit*>(field)
            || qobject_cast<QSlider*>(field);
        if (width <= least || !isField)
            continue;
        field->setMinimumWidth(least);
        changes.push_back({field, [field, width] { field->setMinimumWidth(width); }});
    }
    return changes;
}

// Parts of a form tell it only in a later turn that their texts have changed. Until then, it asks for the room that they
// needed before.
int Wrapping::neededWidth() const
{
    const QList<QWidget*> parts = form_->findChildren<QWidget*>();
    for (auto part = parts.rbegin(); part != parts.rend(); ++part) { // the innermost first
        if (QLayout* layout = (*part)->layout())
            layout->activate();
    }
    return form_->minimumSizeHint().width();
}

bool Wrapping::undoFor(int width)
{
    bool undoes = false;
    for (; !steps_.empty() && steps_.back().neededWidth <= width; steps_.pop_back()) {
        for (const Change& change : steps_.back().changes) {
            if (change.object)
                change.undo();
        }
        undoes = true;
    }
    return undoes;
}

void Wrapping::fitToView()
{
    const QScrollArea* area = areaAround(form_);
    if (!area)
        return;
    // A step is taken back only where the form fits beside a scroll bar as well. Else the form might get longer by it,
    // so that the bar comes, the step is taken again, the bar goes, and so on.
    bool changes = undoFor(area->maximumViewportSize().width() - area->verticalScrollBar()->sizeHint().width());
    const int needed = neededWidth();
    if (!changes && needed > area->viewport()->width()) {
        for (const auto step : {&Wrapping::wrapLabels, &Wrapping::narrowColumns, &Wrapping::narrowFields}) {
            std::vector<Change> done = (this->*step)();
            if (done.empty())
                continue;
            steps_.push_back({needed, std::move(done)});
            changes = true;
            break;
        }
    }
    if (changes)
        QCoreApplication::postEvent(form_, new QEvent(QEvent::LayoutRequest)); // the view measures the form again
}
