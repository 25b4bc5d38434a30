#include "pages/face/pictureimage.h"

#include <QBuffer>
#include <QFile>
#include <QImageReader>

#include <limits>

QImage smallImage(const QByteArray& bytes, const QSize& most)
{
    QBuffer buffer;
    buffer.setData(bytes);
    QImageReader reader(&buffer);
    reader.setDecideFormatFromContent(true);
    const QSize size = reader.size();
    if (size.width() > most.width() || size.height() > most.height())
        reader.setScaledSize(size.scaled(most, Qt::KeepAspectRatio));
    return reader.read();
}

std::optional<QByteArray> readPicture(const QString& path)
{
    QFile file(path);
    if (path.isEmpty() || !file.open(QFile::ReadOnly) || file.size() >= std::numeric_limits<int>::max())
        return {};
    const QByteArray bytes = file.readAll();
    if (file.error() != QFile::NoError)
        return {};
    return bytes;
}
