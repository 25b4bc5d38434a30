#include "pages/face/exportnames.h"

#include <QRegularExpression>

QString ExportNames::next(const QString& person)
{
    static const QRegularExpression forbidden("[\\x00-\\x1f\\x7f/\\\\:*?\"<>|]");
    QString name = QString(person).replace(forbidden, "_").trimmed();
    // A file that starts with a dot is hidden.
    if (name.isEmpty() || name.startsWith('.'))
        name.prepend('_');
    QString free = name;
    for (int number = 2; used_.contains(free.toLower()); ++number)
        free = QString("%1 (%2)").arg(name).arg(number);
    used_.insert(free.toLower());
    return free;
}
