#include "pages/admin/savename.h"

#include "platform/device/context.h"

#include <QDateTime>

QString proposedFileName(const QString& buildMark, const QString& suffix)
{
    const QString version = deviceContext().deviceInfo.systemVersion;
    return toFileName(version.left(version.indexOf(buildMark))) + QDateTime::currentDateTime().toString(".yyyyMMddHHmmss.")
        + suffix;
}
