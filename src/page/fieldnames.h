#pragma once

#include <QString>

class QWidget;

// Names for screen readers: each field of a form is named after the text beside it, else above it, and a button that
// shows only a picture after its tool tip. Called again whenever the form is laid out anew, since texts change.
void nameFields(QWidget* form);

// For a field that nothing on the form names. The key is that of a text, as in page/texts.h; a form can hold it as the
// property "nameKey".
void setNameKey(QWidget* field, const QString& key);
