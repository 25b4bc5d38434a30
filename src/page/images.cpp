/*
 * Decodes picture bytes through one routine that checks the reported size before it reads the
 * pixels; its two callers differ only in the size they ask for.
 */
#include "page/images.h"

#include <QBuffer>
#include <QImageReader>

// `fit` gets the size and gives the one to read it in.
template <class Fit>
static QImage read(const QByteArray& bytes, Fit fit)
{
    constexpr qint64 mostPixels = 64'000'000;
    QBuffer buffer;
    buffer.setData(bytes);
    QImageReader reader(&buffer);
    reader.setDecideFormatFromContent(true);
    const QSize size = reader.size();
    // The product is taken in 64 bits, as two large sides would overflow an int.
    if (size.isEmpty() || qint64(size.width()) * size.height() > mostPixels)
        return {};
    // Scaling 5000 x 1 into 100 x 100 gives a height of 0, which is raised to 1.
    if (const QSize fitting = fit(size); fitting != size)
        reader.setScaledSize(fitting.expandedTo({1, 1}));
    return reader.read();
}

QImage readImage(const QByteArray& bytes)
{
    return read(bytes, [](const QSize& size) { return size; });
}

QImage smallImage(const QByteArray& bytes, const QSize& most, Qt::AspectRatioMode mode)
{
    return read(bytes, [&](const QSize& size) {
        return size.width() > most.width() || size.height() > most.height() ? size.scaled(most, mode) : size;
    });
}
