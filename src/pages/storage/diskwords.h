#pragma once

#include "platform/config/storage.h"

// How disks are named and described. Texts are keys.

// What a disk is used for, as users choose it.
enum class DiskAttribute { None = -1, ReadOnly = 0, ReadWrite = 1, Redundancy = 3, Backup = 4 };

DiskAttribute diskAttribute(const CJTHDDInfo& disk);
void setDiskAttribute(CJTHDDInfo& disk, DiskAttribute attribute);

// "[2] WD40", or "[2]" for an empty place.
QString diskName(const CJTHDDInfo& disk);
QString diskState(const CJTHDDInfo& disk);
QString attributeText(const CJTHDDInfo& disk);
QString diskKind(const CJTHDDInfo& disk);

// "1.50GB"
QString capacityText(qint64 megabytes);
quint32 freeSpace(const CJTHDDInfo& disk);
QString recordDaysText(int days);
