#include "pages/face/exportnames.h"

#include "platform/base/values.h"

static QString fileName(const FacePictureInfo& person)
{
    return toFileName(person.name.trimmed());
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
