#include "page/fieldsizes.h"

#include <QAbstractButton>
#include <QAbstractSpinBox>
#include <QComboBox>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QTableView>
#include <QVariant>

namespace {

constexpr int UsualFont = 14; // pixels
const char* const fontProperty = "madeForFont"; // where it is another; a form may lie in another form
constexpr double MostGrowth = 1.6; // a name without end must not widen the page

template <class... Kinds>
bool isAnyOf(const QWidget* widget)
{
    return (qobject_cast<const Kinds*>(widget) || ...);
}

int scaled(int length, double factor)
{
    return length == 0 || length == QWIDGETSIZE_MAX ? length : qRound(length * factor);
}

QSize scaled(const QSize& size, double factor)
{
    return {scaled(size.width(), factor), scaled(size.height(), factor)};
}

void scaleRows(QHeaderView* rows, double factor)
{
    rows->setDefaultSectionSize(scaled(rows->defaultSectionSize(), factor));
}

// Pictures stay as large as they are. The live one lies on a label.
bool showsText(const QWidget* widget)
{
    if (qobject_cast<const QLabel*>(widget))
        return widget->children().isEmpty();
    return widget->metaObject() == &QWidget::staticMetaObject
        || isAnyOf<QLineEdit, QComboBox, QAbstractSpinBox, QAbstractButton, QTableView>(widget);
}

}

void fitFieldsToFont(QWidget* form)
{
    const int font = QFontInfo(form->font()).pixelSize();
    for (auto* widget : form->findChildren<QWidget*>()) {
        const QVariant before = widget->property(fontProperty);
        const int madeFor = before.isValid() ? before.toInt() : UsualFont;
        if (font == madeFor || !showsText(widget))
            continue;
        widget->setProperty(fontProperty, font);
        const double factor = double(font) / madeFor;
        if (const auto* table = qobject_cast<QTableView*>(widget))
            scaleRows(table->verticalHeader(), factor);
        const QSize least = scaled(widget->minimumSize(), factor);
        widget->setMaximumSize(scaled(widget->maximumSize(), factor));
        widget->setMinimumSize(least);
    }
}

void letFieldsGrow(QWidget* form)
{
    for (auto* field : form->findChildren<QWidget*>()) {
        const int width = field->minimumWidth();
        if (width == 0 || width != field->maximumWidth() || !isAnyOf<QComboBox, QAbstractSpinBox>(field))
            continue;
        field->setMaximumWidth(int(width * MostGrowth));
        QSizePolicy policy = field->sizePolicy();
        policy.setHorizontalPolicy(QSizePolicy::Maximum);
        field->setSizePolicy(policy);
    }
}
