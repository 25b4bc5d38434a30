#include "pages/face/exportnames.h"

#include "platform/base/values.h"

QString ExportNames::next(const QString& person)
{
    const QString name = toFileName(person.trimmed());
    QString free = name;
    for (int number = 2; used_.contains(free.toLower()); ++number)
        free = QString("%1 (%2)").arg(name).arg(number);
    used_.insert(free.toLower());
    return free;
}
