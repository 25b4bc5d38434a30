#include "pages/admin/markers.h"

#include <QRegularExpression>

QString filled(QString text, const char* marker, const QString& value)
{
    static const QRegularExpression anyPlace("%L?\\d");
    text.replace(marker, "%1");
    return text.contains(anyPlace) ? text.arg(value) : text;
}
