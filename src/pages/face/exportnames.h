#pragma once

#include "platform/face/search.h"

#include <QDir>
#include <QHash>

// Names for exported files, after the people whom they show. Each stays in the folder, and is the same whenever
// somebody of the result is exported: who shares a name with others there has the picture's number behind it.
class ExportNames {
public:
    explicit ExportNames(const std::vector<FacePictureInfo>& result);

    QString of(const FacePictureInfo& person) const;
    // Another picture in the file of that name is somebody else's, from another search, and stays.
    QString pathIn(const QDir& folder, const FacePictureInfo& person, const QByteArray& picture) const;

private:
    QHash<QString, int> people_; // by their names in small letters, since some file systems don't tell them apart
};
