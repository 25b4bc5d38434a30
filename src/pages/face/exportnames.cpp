#include "pages/face/exportnames.h"

#include <QRegularExpression>

static QString fileName(const FacePictureInfo& person)
{
    static const QRegularExpression forbidden("[\\x00-\\x1f\\x7f/\\\\:*?\"<>|]");
    const QString name = QString(person.name).replace(forbidden, "_").trimmed();
    // A file that starts with a dot is hidden.
    return name.isEmpty() || name.startsWith('.') ? '_' + name : name;
}

ExportNames::ExportNames(const std::vector<FacePictureInfo>& result)
{
    for (const FacePictureInfo& person : result)
        ++people_[fileName(person).toLower()];
}

QString ExportNames::of(const FacePictureInfo& person) const
{
    QString name = fileName(person);
    const QString number = QString(" (%1)").arg(person.pictureId);
    // With the number, it may be somebody else's name as it stands.
    for (int owners = 1; people_.value(name.toLower()) > owners; owners = 0)
        name += number;
    return name;
}
