#pragma once

#include <QImage>

#include <optional>

// For any thread.

// The image in these bytes, no larger than the size; null when they hold none.
QImage smallImage(const QByteArray& bytes, const QSize& most);
// The whole file, or nothing when it can't be read.
std::optional<QByteArray> readPicture(const QString& path);
