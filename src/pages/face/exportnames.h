#pragma once

#include <QSet>
#include <QString>

// Names for the files of an export, after people whom the device names. Each stays in the folder and comes only once.
class ExportNames {
public:
    QString next(const QString& person);

private:
    QSet<QString> used_; // in small letters, since some file systems don't tell them apart
};
