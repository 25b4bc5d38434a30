#pragma once

#include <QAccessible>
#include <QString>
#include <QWidget>

// Names for screen readers: each field of a form is named after the text beside it, else above it, and a button that
// shows only a picture after its tool tip. Called again whenever the form is laid out anew, since texts change.
void nameFields(QWidget* form);

// For a field that nothing on the form names. The key is that of a text, as in page/texts.h; a form can hold it as the
// property "nameKey".
void setNameKey(QWidget* field, const QString& key);

// Below a disabled parent, Qt takes note of a new widget for screen readers while it is still a bare one: it would be
// read out without its text.
template <class Widget>
Widget* makeReadable(QWidget* parent)
{
    auto* widget = new Widget(parent);
    if (!parent->isEnabled())
        QAccessible::deleteAccessibleInterface(QAccessible::uniqueId(QAccessible::queryAccessibleInterface(widget)));
    return widget;
}
