#pragma once

#include <QStringList>

#include <optional>

// Lists of plates in workbooks (xlsx) that office programs open: a header, then a row for each plate, with its number
// in column A and its text in column B.

// Replaces the file only when the new one is whole.
bool writePlates(const QString& file, const QStringList& headers, const QStringList& plates);

// Column B of the first sheet, from the second row to the last one with a value. Nothing when there is no such row.
std::optional<QStringList> readPlates(const QString& file);
