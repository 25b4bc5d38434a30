#include "pages/face/exportnames.h"

#include "platform/base/values.h"

#include <QFile>

static QString fileName(const FacePictureInfo& person)
{
    return toFileName(person.name.trimmed());
}

static QString numberOf(const FacePictureInfo& person)
{
    return QString(" (%1)").arg(person.pictureId);
}

static bool holdsAnother(const QString& path, const QByteArray& picture)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) && (file.size() != picture.size() || file.readAll() != picture);
}

ExportNames::ExportNames(const std::vector<FacePictureInfo>& result)
{
    for (const FacePictureInfo& person : result)
        ++people_[fileName(person).toLower()];
}

QString ExportNames::of(const FacePictureInfo& person) const
{
    QString name = fileName(person);
    // With the number, it may be somebody else's name as it stands.
    for (int owners = 1; people_.value(name.toLower()) > owners; owners = 0)
        name += numberOf(person);
    return name;
}

QString ExportNames::pathIn(const QDir& folder, const FacePictureInfo& person, const QByteArray& picture) const
{
    QString name = of(person);
    while (holdsAnother(folder.filePath(name + ".jpg"), picture))
        name += numberOf(person);
    return folder.filePath(name + ".jpg");
}
