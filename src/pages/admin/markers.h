#pragma once

#include <QString>

// Puts a value into a translated text. Translators mark the place of a number with %d, that of a text with %s, or
// either with %1.
QString filled(QString text, const char* marker, const QString& value);
