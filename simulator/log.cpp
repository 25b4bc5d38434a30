/*
 * Gives a simulated device an event log that can be searched and cleared. putLog stores a long
 * made-up list under the query code, and the handler for the same code filters a copy of it by
 * time and type. Clearing replaces the stored list, so later queries see what is left.
 */
#include "simulator/contents.h"

#include "platform/config/log.h"

#include <QDateTime>

namespace {

constexpr int RecordCount = 3000;

// The memo is optional, so a record without one can be told apart from a record whose memo is
// empty.
CJTLogInfo record(quint32 type, const QString& text = {}, std::optional<QByteArray> memo = {},
                  const QString& description = {})
{
    CJTLogInfo record;
    record.type = type;
    record.text = text;
    record.memo = std::move(memo);
    record.description = description;
    return record;
}

// What happens on such a device, again and again. The numbers of channels and disks come later.
std::vector<CJTLogInfo> events()
{
    // One byte with the value 2, not two bytes.
    const QByteArray area(1, 2);
    return {
        record(0x40005), record(0x40006), record(0x60000, {}, "admin", "192.168.1.20"),
        record(0x4000f, {}, area), record(0x40010, {}, area), record(0x50000),
        record(0x40003), record(0x40004), record(0x60000, {}, "guard", "192.168.1.34"),
        record(0x70002), record(0x60001, {}, "guard"), record(0x40001, "192.168.1.70"),
        record(0x20005), record(0x28003), record(0x28010), record(0x40011, {}, area), record(0x40012, {}, area),
        record(0x30001), record(0x3000c), record(0x30005), record(0x70001), record(0x6000a, {}, "root"),
        record(0x280f0), record(0x28002), record(0x20001, "office.coi"), record(0x60008, {}, "lisa"),
        record(0x10000), record(0x10004), record(0x50001), record(0x80001), record(0x60001, {}, "admin"),
    };
}

// The newest first.
CJTLog fullLog()
{
    const std::vector<CJTLogInfo> all = events();
    const qint64 now = startTime().toSecsSinceEpoch();
    CJTLog log;
    for (int i = 0; i < RecordCount; ++i) {
        CJTLogInfo next = all[std::size_t(i) % all.size()];
        // Runs 1, 8, 7, 6 and so on through the numbers 1 to 8. The list of events has 31 entries,
        // so the same event meets another number on its next round.
        next.number = next.data = quint32(1 + i * 7 % 8);
        // The uneven part makes the gaps irregular without breaking the order: a step back is
        // either 190 + 37 = 227 or 190 - 113 = 77 seconds, so each record is older than the one
        // before. The 3000 records reach back about six and a half days.
        next.time = CJTTime::fromUnix(now - i * 190 - i * 37 % 150);
        log.records.push_back(next);
    }
    return log;
}

}

void putLog(SimulatedDevice& device, bool)
{
    CJTLogCfg settings;
    settings.overwrite = 1;
    settings.savedMask = 0x1ff;
    settings.clearAllowed = true;
    device.put(JTDeviceIoCode::GetLogCfg, settings);
    device.put(JTDeviceIoCode::QueryLog, fullLog());

    device.handle(JTDeviceIoCode::QueryLog, [&device](const DeviceCall&, IJTConfig* in, IJTConfig* out) {
        const auto& wanted = dynamic_cast<const CJTLogQueryConditions&>(*in);
        auto& found = dynamic_cast<CJTLog&>(*out);
        found = device.stored<CJTLog>(JTDeviceIoCode::QueryLog);
        const auto isOther = [&](const CJTLogInfo& each) {
            // Both ends of the time span are included. The group is in the bits above the lowest
            // 16, so 0x20005 and 0x28003 both belong to type 2.
            return each.time < wanted.beginTime || wanted.endTime < each.time
                || (wanted.type != JTEmLogType::All && each.type >> 16 != quint32(wanted.type));
        };
        found.records.erase(std::remove_if(found.records.begin(), found.records.end(), isOther), found.records.end());
        return int(DeviceResult::Ok);
    });
    device.handle(JTDeviceIoCode::ClearLog, [&device](const DeviceCall&, IJTConfig*, IJTConfig*) {
        CJTLog left;
        // The log is not left empty: one record of the clearing itself remains, stamped with the
        // current time.
        left.records = {record(0x80000)};
        left.records.front().time = CJTTime::now();
        device.put(JTDeviceIoCode::QueryLog, left);
        return int(DeviceResult::Ok);
    });
}
