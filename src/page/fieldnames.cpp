#include "page/fieldnames.h"

#include "page/texts.h"

#include <QComboBox>
#include <QGroupBox>
#include <QHash>
#include <QLabel>
#include <QPushButton>
#include <QScrollBar>
#include <QStyle>
#include <QTabBar>
#include <QTableWidget>
#include <QVariant>

#include <algorithm>
#include <set>
#include <vector>

namespace {

const char* const keyProperty = "nameKey";
const char* const givenProperty = "givenName";

struct Part {
    QWidget* widget;
    const QWidget* group;
    QRect place;
    QString text;
};
using Parts = std::vector<Part>;

QString textOf(const QWidget* widget)
{
    if (const auto* label = qobject_cast<const QLabel*>(widget))
        return label->text();
    if (const auto* button = qobject_cast<const QAbstractButton*>(widget))
        return button->text();
    return {};
}

// Signs between fields, and ranges of numbers, name nothing.
bool hasWords(const QString& text)
{
    return std::any_of(text.begin(), text.end(), [](QChar character) { return character.isLetter(); });
}

// As channels have above their column.
bool isNumber(const QString& text)
{
    return !text.isEmpty() && std::all_of(text.begin(), text.end(), [](QChar character) { return character.isDigit(); });
}

bool isField(const QWidget* widget)
{
    if (qobject_cast<const QAbstractButton*>(widget))
        return true;
    // Parts that hand the focus on, such as the line of a spin box, are read with their whole.
    const bool readsItself = widget->focusProxy() || qobject_cast<const QScrollBar*>(widget);
    return (widget->focusPolicy() & Qt::TabFocus) && !readsItself;
}

// Texts name nothing outside the group with a title, the table or the form that is nearest around them.
const QWidget* groupOf(const QWidget* widget, const QWidget* form)
{
    for (widget = widget->parentWidget(); widget != form; widget = widget->parentWidget()) {
        const auto* box = qobject_cast<const QGroupBox*>(widget);
        if ((box && !box->title().isEmpty()) || qobject_cast<const QAbstractItemView*>(widget))
            break;
    }
    return widget;
}

bool shareRow(const Part& text, const Part& field)
{
    // Beside a table there may be rows of other fields.
    const int middle = text.place.center().y();
    return text.group == field.group && middle >= field.place.top() && middle <= field.place.bottom()
        && field.place.height() < 3 * text.place.height();
}

bool shareColumn(const Part& text, const Part& field)
{
    return text.group == field.group && text.place.left() <= field.place.right()
        && text.place.right() >= field.place.left();
}

const Part* textBeside(const Parts& texts, const Part& field)
{
    const Part* nearest = nullptr;
    for (const Part& text : texts) {
        if (shareRow(text, field) && text.place.left() < field.place.left() && !isNumber(text.text)
            && (!nearest || nearest->place.left() < text.place.left()))
            nearest = &text;
    }
    return nearest;
}

// A text that names a row is no heading.
const Part* headingAbove(const Parts& texts, const std::set<const Part*>& ofRows, const Part& field)
{
    const Part* nearest = nullptr;
    for (const Part& text : texts) {
        const bool isHeading = qobject_cast<QLabel*>(text.widget) && !ofRows.count(&text);
        if (isHeading && shareColumn(text, field) && text.place.bottom() <= field.place.top()
            && (!nearest || nearest->place.bottom() < text.place.bottom()))
            nearest = &text;
    }
    return nearest;
}

// What a table says of the cell that a button lies on.
QString cellBelow(const Part& button)
{
    const auto* table = qobject_cast<const QTableWidget*>(button.group);
    const auto* cell = table ? table->itemAt(table->viewport()->mapFromGlobal(button.widget->mapToGlobal(QPoint()))) : nullptr;
    return cell ? cell->data(Qt::AccessibleTextRole).toString() : QString();
}

// When the form says nothing.
QString ownName(const Part& field)
{
    if (const auto* box = qobject_cast<const QGroupBox*>(field.group))
        return box->title();
    QStringList titles;
    const auto titleOf = [](const QTableWidget* table, int column) {
        const QTableWidgetItem* header = table->horizontalHeaderItem(column);
        return header ? header->text() : QString();
    };
    if (const auto* around = qobject_cast<const QTableWidget*>(field.group)) {
        const QPoint place = around->viewport()->mapFromGlobal(field.widget->mapToGlobal(QPoint()));
        return titleOf(around, around->columnAt(place.x()));
    }
    const auto* table = qobject_cast<const QTableWidget*>(field.widget);
    for (int column = 0; table && column < table->columnCount(); ++column)
        titles << titleOf(table, column);
    titles.removeAll(QString());
    return titles.isEmpty() ? field.group->windowTitle() : titles.join(", ");
}

void giveName(QWidget* field, const QString& name)
{
    // One that the page has set itself stays.
    const QString before = field->accessibleName();
    if (before == name || before != field->property(givenProperty).toString())
        return;
    field->setProperty(givenProperty, name);
    field->setAccessibleName(name);
    // On some systems the choice of a list is read out in place of its name.
    if (qobject_cast<QComboBox*>(field))
        field->setAccessibleDescription(name);
    // A tab bar is always read out as its current tab, after what lies around it.
    if (qobject_cast<QTabBar*>(field))
        field->parentWidget()->setAccessibleName(name);
}

}

void nameFields(QWidget* form)
{
    Parts texts;
    Parts fields;
    Parts buttons;
    QHash<QString, int> buttonTexts; // how many have each
    for (QWidget* widget : form->findChildren<QWidget*>()) {
        if (!widget->isVisibleTo(form))
            continue;
        const QString text = textOf(widget);
        const QString key = widget->property(keyProperty).toString();
        const bool isPicture = text.isEmpty() && qobject_cast<QAbstractButton*>(widget) && !widget->toolTip().isEmpty();
        if (!key.isEmpty() || isPicture) {
            giveName(widget, key.isEmpty() ? widget->toolTip() : translated(key, widget));
            continue;
        }
        const QRect place(widget->mapTo(form, QPoint()), widget->size());
        const Part part{widget, groupOf(widget, form),
                        QStyle::visualRect(form->layoutDirection(), form->rect(), place), text};
        if ((hasWords(text) && !qobject_cast<QPushButton*>(widget)) || (isNumber(text) && qobject_cast<QLabel*>(widget)))
            texts.push_back(part);
        else if (text.isEmpty() && isField(widget))
            fields.push_back(part);
        if (!text.isEmpty() && qobject_cast<QPushButton*>(widget)) {
            buttons.push_back(part);
            ++buttonTexts[text];
        }
    }

    std::set<const Part*> ofRows;
    for (const Part& field : fields)
        ofRows.insert(textBeside(texts, field));
    for (const Part& field : fields) {
        QStringList names;
        if (const Part* text = textBeside(texts, field))
            names << text->text;
        const bool isTick = qobject_cast<QAbstractButton*>(field.widget); // they come in grids
        const Part* heading = names.isEmpty() || isTick ? headingAbove(texts, ofRows, field) : nullptr;
        if (heading)
            names << heading->text;
        giveName(field.widget, names.isEmpty() ? ownName(field) : names.join(' '));
    }
    // Where several say "Edit", each says of what.
    for (const Part& button : buttons) {
        const Part* text = textBeside(texts, button);
        const QString subject = text ? text->text : cellBelow(button);
        const bool isOneOfMany = buttonTexts[button.text] > 1 && !subject.isEmpty();
        giveName(button.widget, isOneOfMany ? subject + ' ' + button.text : QString());
    }
}

void setNameKey(QWidget* field, const QString& key)
{
    field->setProperty(keyProperty, key);
}
