/*
 * Turns the flags of a disk into the one use that users choose from, and back, and into texts for
 * tables and lists. Most texts are translation keys, some inside braces; names and numbers are put
 * in as they are.
 */
#include "pages/storage/diskwords.h"

static const char* const nothing = "--";

// The flags can overlap, and the first match wins: redundancy, then usable, then backup. A disk
// that is both usable and backup counts as read-write or read-only.
DiskAttribute diskAttribute(const CJTHDDInfo& disk)
{
    if (disk.redundancy)
        return DiskAttribute::Redundancy;
    if (disk.usable)
        return disk.writable ? DiskAttribute::ReadWrite : DiskAttribute::ReadOnly;
    return disk.backup ? DiskAttribute::Backup : DiskAttribute::None;
}

void setDiskAttribute(CJTHDDInfo& disk, DiskAttribute attribute)
{
    switch (attribute) {
    case DiskAttribute::None:
        break;
    case DiskAttribute::Redundancy:
        disk.redundancy = true;
        break;
    case DiskAttribute::ReadOnly:
    case DiskAttribute::ReadWrite:
        // The backup flag may stay, since usable is looked at first.
        disk.redundancy = false;
        disk.usable = true;
        disk.writable = attribute == DiskAttribute::ReadWrite;
        break;
    case DiskAttribute::Backup:
        // Both must go, or diskAttribute would find them before the backup flag.
        disk.redundancy = disk.usable = false;
        disk.backup = true;
        break;
    }
}

QString diskName(const CJTHDDInfo& disk)
{
    // Widened before adding, so that the sum can't overflow. Disk 1 is shown as "[2]".
    const QString number = "[" + QString::number(qint64(disk.hddNo) + 1) + "]";
    return disk.isPresent() ? number + " " + disk.model : number;
}

// The order decides when several apply: an unformatted disk with an error is called unformatted.
QString diskState(const CJTHDDInfo& disk)
{
    if (!disk.isPresent())
        return "info_log.no_disk";
    if (!disk.formatted)
        return "K3710_UnFormat";
    if (disk.error)
        return "K0804_Error";
    if (disk.sleeping)
        return "K3782_Sleep";
    if (disk.backupInUse && disk.backupFlag && disk.hddType == DiskKind::eSata)
        return "K6178_Backup";
    if (disk.prepared)
        return "Prepared";
    return disk.versionTooLow ? "K6665_VersionTooLow" : "K3503_Normal";
}

QString attributeText(const CJTHDDInfo& disk)
{
    if (!disk.isPresent())
        return nothing;
    switch (diskAttribute(disk)) {
    case DiskAttribute::Redundancy:
        return "K6372_Redundance";
    case DiskAttribute::ReadWrite:
        return "K6370_RW";
    case DiskAttribute::ReadOnly:
        return "K6371_R";
    case DiskAttribute::Backup:
        return "K6570_BackupDisk";
    case DiskAttribute::None:
        break;
    }
    return nothing;
}

QString diskKind(const CJTHDDInfo& disk)
{
    if (!disk.isPresent())
        return nothing;
    switch (disk.hddType) {
    case DiskKind::Local:
        return "({K3511_Local})";
    case DiskKind::Network:
        return "({K6033_Network})";
    case DiskKind::eSata:
        return "({K6513_eSATA})";
    case DiskKind::Other:
        return "({other})";
    }
    return "({K3564_Unknown})";
}

QString capacityText(qint64 megabytes)
{
    const char* const units[] = {"MB", "GB", "TB"};
    const int unit = megabytes < 1024 ? 0 : megabytes < 1024 * 1024 ? 1 : 2;
    // The multiplication binds before the shift: 1536 MB is unit 1, divided by 1 << 10, which
    // gives "1.50GB".
    return QString::number(double(megabytes) / double(1 << 10 * unit), 'f', 2) + units[unit];
}

quint32 freeSpace(const CJTHDDInfo& disk)
{
    // The numbers are unsigned. More used than there is gives 0 instead of wrapping round to a
    // huge value.
    return disk.capacity - std::min(disk.usedSpace, disk.capacity);
}

QString recordDaysText(int days)
{
    if (days == CJTHDDCfg::UnknownDays)
        return "N/A";
    return days < 30000 ? QString::number(days) : ">30000";
}
