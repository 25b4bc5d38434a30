// What storage pages say and decide without widgets.

#include "pages/storage/diskwords.h"
#include "pages/storage/quotas.h"
#include "pages/storage/uploadchoices.h"

#include <QtTest>

#include <limits>

namespace {

// Each row starts from this healthy disk and changes only the flags it is about. The change runs
// last, so it overrides what is set here. The number 1 is shown as "[2]", because disks are
// counted from zero but named from one.
CJTHDDInfo disk(const std::function<void(CJTHDDInfo&)>& change = {})
{
    CJTHDDInfo disk;
    disk.hddNo = 1;
    disk.model = "WD40";
    disk.present = disk.formatted = disk.usable = disk.writable = true;
    if (change)
        change(disk);
    return disk;
}

using Upload = bool CJTCloudChannelInfo::*;

}

// Needed outside the unnamed namespace, since the macro specializes a global Qt template; without
// it addColumn and QFETCH can't carry the type.
Q_DECLARE_METATYPE(CJTHDDInfo)

class TestStorageRules : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void describesDisks_data()
    {
        QTest::addColumn<CJTHDDInfo>("disk");
        QTest::addColumn<QStringList>("texts"); // name, state, attribute, kind
        const auto row = [](const char* name, const CJTHDDInfo& disk, const QStringList& texts) {
            QTest::newRow(name) << disk << texts;
        };
        row("healthy", disk(), {"[2] WD40", "K3503_Normal", "K6370_RW", "({K3511_Local})"});
        // Either sign of absence leads here: the number stays, the model is dropped, and attribute
        // and kind become dashes.
        const QStringList missing = {"[2]", "info_log.no_disk", "--", "--"};
        row("out of use", disk([](auto& d) { d.present = false; }), missing);
        row("missing", disk([](auto& d) { d.status = CJTHDDInfo::NoDisk; }), missing);
        // The state names the missing format although the error flag is set too, while the
        // attribute still comes from the redundancy flag.
        row("unformatted comes before all else", disk([](auto& d) {
                d.formatted = false;
                d.error = d.redundancy = true;
            }), {"[2] WD40", "K3710_UnFormat", "K6372_Redundance", "({K3511_Local})"});
        row("read-only", disk([](auto& d) {
                d.writable = false;
                d.sleeping = true;
                d.hddType = DiskKind::Network;
            }), {"[2] WD40", "K3782_Sleep", "K6371_R", "({K6033_Network})"});
        // The disk isn't usable, yet all three backup flags together give it backup words for both
        // state and attribute.
        row("backup", disk([](auto& d) {
                d.usable = false;
                d.backup = d.backupInUse = d.backupFlag = true;
                d.hddType = DiskKind::eSata;
            }), {"[2] WD40", "K6178_Backup", "K6570_BackupDisk", "({K6513_eSATA})"});
        // The same disk without the backup flag reads as normal, but has no attribute to show.
        // Kind 9 takes the word for unknown.
        row("backup on another port, without attribute", disk([](auto& d) {
                d.usable = false;
                d.backupInUse = d.backupFlag = true;
                d.hddType = DiskKind(9);
            }), {"[2] WD40", "K3503_Normal", "--", "({K3564_Unknown})"});
        // The shown number is one more than hddNo, so it has to be computed wider than int:
        // 2147483647 becomes 2147483648 and doesn't wrap to a negative number.
        row("a number that no disk has", disk([](auto& d) { d.hddNo = std::numeric_limits<int>::max(); }),
            {"[2147483648] WD40", "K3503_Normal", "K6370_RW", "({K3511_Local})"});
    }
    void describesDisks()
    {
        QFETCH(CJTHDDInfo, disk);
        QFETCH(QStringList, texts);
        QCOMPARE(QStringList({diskName(disk), diskState(disk), attributeText(disk), diskKind(disk)}), texts);
    }

    void takesAnAttribute()
    {
        // Each attribute is written to a fresh disk and read back from it. Setting None afterwards
        // must change nothing, so it can't be used to clear an attribute.
        for (const auto attribute : {DiskAttribute::Redundancy, DiskAttribute::ReadOnly, DiskAttribute::ReadWrite,
                                     DiskAttribute::Backup, DiskAttribute::Redundancy}) {
            CJTHDDInfo changed = disk();
            setDiskAttribute(changed, attribute);
            QCOMPARE(diskAttribute(changed), attribute);
            setDiskAttribute(changed, DiskAttribute::None);
            QCOMPARE(diskAttribute(changed), attribute);
        }
    }

    void writesNumbers()
    {
        // Capacities come in megabytes and the unit changes at 1024: 1023 stays MB, and 1536 /
        // 1024 gives 1.50GB.
        QCOMPARE(capacityText(1023), QString("1023.00MB"));
        QCOMPARE(capacityText(1536), QString("1.50GB"));
        QCOMPARE(capacityText(2097152), QString("2.00TB"));
        // 2^35 MB divided by 2^20 is 32768 TB, as there is no larger unit. The LL keeps the shift
        // out of 32-bit int, where it would be undefined.
        QCOMPARE(capacityText(8LL << 32), QString("32768.00TB")); // the sum of many disks
        QCOMPARE(recordDaysText(29999), QString("29999"));
        // From 30000 on only the bound is shown, except for 65535, which means no answer and so
        // has to be told apart first.
        QCOMPARE(recordDaysText(30000), QString(">30000"));
        QCOMPARE(recordDaysText(65535), QString("N/A"));
        // The result is unsigned, so 5 - 7 has to stop at 0 or it would wrap to a huge size.
        QCOMPARE(freeSpace(disk([](auto& d) { d.capacity = 5, d.usedSpace = 7; })), 0u);
    }

    void sumsQuotas()
    {
        CJTHDDCfg disks;
        disks.totalCapacity = 2000000000;
        disks.channels.resize(3);
        for (CJTHDDChannelInfo& share : disks.channels)
            share.recQuota = share.picQuota = 1000000000;
        // One channel takes both its quotas: 2000000000 - (1000000000 + 1000000000) = 0.
        QCOMPARE(unassignedSpace(disks, 1), 0);
        // Eight channels are asked for but three have a share, so 2000000000 - 3 * 2000000000 is
        // left. A negative result means too much was given out.
        QCOMPARE(unassignedSpace(disks, 8), -4000000000); // more than 32 bits hold, and channels without a share
    }

    void groupsChannels()
    {
        CJTHDDCfg disks;
        disks.channels.resize(4);
        disks.channels[0].groups = {0, 2};
        disks.channels[3].groups = {2};
        // Bit n stands for channel n, so channels 0 and 3 give 0b1001.
        QCOMPARE(groupChannels(disks, 2), quint64(0b1001));
        // Channel 1 joins and channel 3 leaves. The count of 5 goes past the four stored channels
        // and must not be used as an index unchecked. Group 0 keeps its member.
        setGroupChannels(disks, 2, 0b0011, 5);
        QCOMPARE(groupChannels(disks, 2), quint64(0b0011));
        QCOMPARE(groupChannels(disks, 0), quint64(0b0001));
        disks.channels.resize(65);
        disks.channels[64].groups = {2};
        setGroupChannels(disks, 2, 0, 65);
        QCOMPARE(disks.channels[64].groups, std::set<int>{2}); // beyond the mask

        const quint64 first = 0xffffffff;
        // A group can take at most a block of 32 channels. With 40 channels group 1 gets the eight
        // from 32 to 39, but with just 32 it gets all of them.
        QCOMPARE(allGroupChannels(0, 16), quint64(0xffff));
        QCOMPARE(allGroupChannels(1, 32), first);
        QCOMPARE(allGroupChannels(2, 64), first);
        QCOMPARE(allGroupChannels(1, 40), quint64(0xff) << 32);
    }

    void choosesUploads()
    {
        using Info = CJTCloudChannelInfo;
        // While recordings are uploaded, the last of general and event can't be switched off.
        // Without dual stream, main and sub exclude each other, so clearing one sets the other;
        // with it both may be on, but the last one stays. Pictures have no such rule: the last row
        // ends with neither kind chosen.
        const struct {
            Upload upload;
            bool on;
            bool dualStream;
            Info before;
            Info after;
        } cases[] = {
            {&Info::recGeneral, false, false, {0, 0, 0, 1, 1, 0}, {0, 0, 0, 1, 1, 0}},
            {&Info::recGeneral, false, false, {0, 0, 0, 1, 1, 1}, {0, 0, 0, 1, 0, 1}},
            {&Info::recEvent, false, true, {0, 0, 0, 1, 0, 1}, {0, 0, 0, 1, 0, 1}},
            {&Info::recMain, true, false, {0, 0, 0, 1, 0, 1, 0, 1}, {0, 0, 0, 1, 0, 1, 1, 0}},
            {&Info::recMain, false, false, {0, 0, 0, 1, 0, 1, 1, 0}, {0, 0, 0, 1, 0, 1, 0, 1}},
            {&Info::recSub, true, true, {0, 0, 0, 1, 0, 1, 1, 0}, {0, 0, 0, 1, 0, 1, 1, 1}},
            {&Info::recSub, false, true, {0, 0, 0, 1, 0, 1, 0, 1}, {0, 0, 0, 1, 0, 1, 0, 1}},
            {&Info::picEvent, false, false, {1, 0, 1}, {1, 0, 0}},
        };
        for (const auto& each : cases) {
            Info info = each.before;
            chooseUpload(info, each.upload, each.on, each.dualStream);
            // As a list the flags can be compared by QCOMPARE, which also names the first index
            // that differs.
            const auto choices = [](const Info& i) {
                return QList<bool>{i.picUpload, i.picGeneral, i.picEvent, i.recUpload,
                                   i.recGeneral, i.recEvent, i.recMain, i.recSub};
            };
            QCOMPARE(choices(info), choices(each.after));
        }
    }
};

// No application object is made, which is enough as long as the tested functions need neither
// widgets nor an event loop.
QTEST_APPLESS_MAIN(TestStorageRules)
#include "test_storagerules.moc"
