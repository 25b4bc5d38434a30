#pragma once

#include <QImage>

// The image in these bytes, as large as it is; null when they hold none, or more pixels than any camera takes.
// A small file may claim a size that would fill the memory. For any thread.
QImage readImage(const QByteArray& bytes);
// No larger than the size.
QImage smallImage(const QByteArray& bytes, const QSize& most, Qt::AspectRatioMode mode = Qt::KeepAspectRatio);
