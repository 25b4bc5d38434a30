/*
 * Fits the sizes fixed in a form to its font and to what its fields show. fitFieldsToFont scales
 * each widget by the ratio between the form's font and the font it was last sized for, which it
 * notes on the widget, so that repeated calls don't add up. letFieldsGrow turns a fixed width into
 * a range and marks the field by its size policy. alignFields relies on that mark and can run
 * after each layout, as it touches only what differs.
 */
#include "page/fieldsizes.h"

#include <QAbstractButton>
#include <QAbstractSpinBox>
#include <QComboBox>
#include <QGridLayout>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QSlider>
#include <QTableView>
#include <QVariant>

#include <set>

namespace {

constexpr int UsualFont = 14; // pixels
const char* const fontProperty = "madeForFont"; // where it is another; a form may lie in another form
constexpr double MostGrowth = 1.6; // a name without end must not widen the page

template <class... Kinds>
bool isAnyOf(const QWidget* widget)
{
    return (qobject_cast<const Kinds*>(widget) || ...);
}

// Zero and QWIDGETSIZE_MAX stand for no limit in Qt and stay as they are. Other lengths are
// rounded: 25 at a factor of 1.5 becomes 38.
int scaled(int length, double factor)
{
    return length == 0 || length == QWIDGETSIZE_MAX ? length : qRound(length * factor);
}

// Sizes of a style sheet are right for the font already. Qt notes on the widget which these are.
double factorOf(const QWidget* widget, const char* styled, double factor)
{
    return widget->property(styled).toBool() ? 1 : factor;
}

void scaleRows(QHeaderView* rows, double factor)
{
    rows->setDefaultSectionSize(scaled(rows->defaultSectionSize(), factor));
}

void scaleColumns(QHeaderView* columns, double factor)
{
    for (int column = 0; column < columns->count(); ++column) {
        if (columns->sectionResizeMode(column) == QHeaderView::Interactive) // the others find their width
            columns->resizeSection(column, scaled(columns->sectionSize(column), factor));
    }
}

// Pictures stay as large as they are. The live one lies on a label.
bool followsFont(const QWidget* widget)
{
    if (qobject_cast<const QLabel*>(widget))
        return widget->children().isEmpty();
    // qobject_cast would take any widget for a QWidget, so plain containers are told by their
    // exact meta-object.
    return widget->metaObject() == &QWidget::staticMetaObject
        || isAnyOf<QLineEdit, QComboBox, QAbstractSpinBox, QAbstractButton, QTableView, QSlider>(widget);
}

// The policy is the mark that letFieldsGrow leaves. The field is null for grid items that hold a
// layout or a spacer.
bool mayGrow(const QWidget* field)
{
    return field && isAnyOf<QComboBox, QAbstractSpinBox>(field)
        && field->sizePolicy().horizontalPolicy() == QSizePolicy::Maximum;
}

}

void fitFieldsToFont(QWidget* form)
{
    // QFontInfo knows the pixels even of a font set in points, where QFont::pixelSize() gives -1.
    const int font = QFontInfo(form->font()).pixelSize();
    for (auto* widget : form->findChildren<QWidget*>()) {
        const QVariant before = widget->property(fontProperty);
        // From 14 to 21 pixels the factor is 1.5, and back to 14 it is 14/21, so sizes return to
        // where they began, but for rounding.
        const int madeFor = before.isValid() ? before.toInt() : UsualFont;
        if (font == madeFor || !followsFont(widget))
            continue;
        widget->setProperty(fontProperty, font);
        const double factor = double(font) / madeFor;
        if (const auto* table = qobject_cast<QTableView*>(widget)) {
            scaleRows(table->verticalHeader(), factor);
            scaleColumns(table->horizontalHeader(), factor);
        }
        // Each limit is scaled by itself, since a style sheet may have set just some of the four.
        const QSize least(scaled(widget->minimumWidth(), factorOf(widget, "_q_stylesheet_minw", factor)),
                          scaled(widget->minimumHeight(), factorOf(widget, "_q_stylesheet_minh", factor)));
        widget->setMaximumSize(scaled(widget->maximumWidth(), factorOf(widget, "_q_stylesheet_maxw", factor)),
                               scaled(widget->maximumHeight(), factorOf(widget, "_q_stylesheet_maxh", factor)));
        widget->setMinimumSize(least);
    }
}

void letFieldsGrow(QWidget* form)
{
    for (auto* field : form->findChildren<QWidget*>()) {
        const int width = field->minimumWidth();
        // After one call the two widths differ, so a second call passes the field over and its
        // maximum doesn't grow again.
        if (width == 0 || width != field->maximumWidth() || !isAnyOf<QComboBox, QAbstractSpinBox>(field))
            continue;
        // A field fixed at 100 keeps that as its minimum and may reach 160.
        field->setMaximumWidth(int(width * MostGrowth));
        QSizePolicy policy = field->sizePolicy();
        policy.setHorizontalPolicy(QSizePolicy::Maximum);
        field->setSizePolicy(policy);
    }
    for (auto* grid : form->findChildren<QGridLayout*>()) {
        for (int i = 0; i < grid->count(); ++i) {
            if (mayGrow(grid->itemAt(i)->widget()))
                grid->itemAt(i)->setAlignment(Qt::AlignLeft); // else they would fill whatever room there is
        }
    }
}

// An item aligned left gets no more than its size hint, one without alignment fills its cell up to
// its maximum. With minimums of 100 and hints of 90 and 130 in one column, the second field makes
// the column count as grown, and both fill it. With hints of 90 and 95, both stay on the left.
void alignFields(QWidget* form)
{
    for (auto* grid : form->findChildren<QGridLayout*>()) {
        std::set<int> grown; // columns
        std::vector<std::pair<QLayoutItem*, int>> fields;
        for (int i = 0; i < grid->count(); ++i) {
            QLayoutItem* item = grid->itemAt(i);
            // Items of hidden widgets are empty; they must not widen the fields that are seen.
            if (!mayGrow(item->widget()) || item->isEmpty())
                continue;
            int row, column, rows, columns;
            grid->getItemPosition(i, &row, &column, &rows, &columns);
            // A field across several columns can make them count as grown, but its own alignment
            // stays.
            if (columns == 1)
                fields.emplace_back(item, column);
            if (item->widget()->sizeHint().width() <= item->widget()->minimumWidth())
                continue;
            for (int each = column; each < column + columns; ++each)
                grown.insert(each);
        }
        for (const auto& [item, column] : fields) {
            const Qt::Alignment alignment = grown.count(column) ? Qt::Alignment() : Qt::AlignLeft;
            // An update asks for another layout, and the form calls this function on such
            // requests: without this check they would never end.
            if (item->alignment() == alignment)
                continue;
            item->setAlignment(alignment);
            grid->update();
        }
    }
}
