#pragma once

#include <QVariant>

// What the client sets for its own look: a value of custom.ini in the current directory.
QVariant customValue(const QString& key, const QVariant& fallback);
