#include "pages/face/pictureimage.h"

#include <QFile>

#include <limits>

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
