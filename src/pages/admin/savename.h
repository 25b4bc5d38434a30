#pragma once

#include <QString>

// Names a file after the device's version, up to the mark of its build, and the time.
QString proposedFileName(const QString& buildMark, const QString& suffix);
