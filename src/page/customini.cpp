#include "page/customini.h"

#include <QDir>
#include <QSettings>

QVariant customValue(const QString& key, const QVariant& fallback)
{
    QSettings settings(QDir::current().filePath("custom.ini"), QSettings::IniFormat);
    settings.setIniCodec("UTF-8");
    return settings.value(key, fallback);
}
