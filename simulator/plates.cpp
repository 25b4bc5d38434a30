/*
 * Sets up detection rules for bodies, vehicles and plates on each channel, and plays a store of
 * plate libraries that requests can search and change. putPlates stores fixed records for the
 * rules and their alarms, then putLibraries registers handlers that share one Libraries object.
 * That object outlives the setup, since each handler holds a shared pointer to it. Requests
 * address a library by a key that is one less than its libraryId. The device info must be stored
 * before putPlates runs.
 */
#include "simulator/contents.h"

#include "platform/config/plate.h"
#include "platform/device/context.h"

#include <memory>
#include <mutex>

namespace {

// Adding stops at this number. As a new library takes the lowest free number, the keys stay within
// 0 to 5, for which putPlates stores the compare alarms.
constexpr int MostLibraries = 6;

CgiWeekSchedule officeHours()
{
    CgiWeekSchedule schedule;
    schedule.periodsPerDay = 6;
    for (int day = Sunday; day <= Saturday; ++day) {
        schedule.week.AddPeriod(day, {CJTTime::ofDay(6), CJTTime::ofDay(20), 1 << MotionPeriod});
        // Fills the day with empty periods up to 6. The loop relies on AddPeriod counting an empty
        // period too; otherwise it would not end.
        while (schedule.week.GetPeriodCount(day) < schedule.periodsPerDay)
            schedule.week.AddPeriod(day, {});
    }
    return schedule;
}

AreaRuleBase areas(int channel, int threshold)
{
    // Channels step to the right by 300 and start again after 8, so the largest x is 2900 + 3900 =
    // 6800, on channel 7.
    const int left = 800 + 300 * (channel % 8);
    AreaRuleBase rule;
    rule.enable = channel % 2 == 0;
    rule.threshold = threshold;
    rule.areas.resize(4);
    for (int i = 0; i < int(rule.areas.size()); ++i) {
        DetectArea& area = rule.areas[std::size_t(i)];
        const int top = 1000 + 1300 * i;
        area.points = {{left, top}, {left, top + 2200}, {left + 3600, top + 2500}, {left + 3900, top + 300}};
        // Channel 0 has one valid area and channel 2 has three; the fourth is never valid.
        area.valid = i <= channel % 3;
        area.sensitivity = 3 + i % 3;
    }
    return rule;
}

// The lists of plates, which change with each request.
struct Libraries {
    PlateLibraryList list;
    std::map<int, std::vector<QString>> plates; // by request key
    bool compares = true;
    std::mutex mutex;
};

void putLibraries(SimulatedDevice& device)
{
    const auto libraries = std::make_shared<Libraries>();
    const QString names[] = {"Allowed", "Blocked", "Visitors", "Deliveries"};
    for (int i = 0; i < int(std::size(names)); ++i) {
        PlateLibrary library;
        library.libraryId = i + 1;
        library.libraryName = names[i];
        library.selected = i < 2;
        libraries->list.libraries.push_back(library);
        // Gives 12, 17, 22 and 27 plates. The first library gets AL-1207, AL-1290 and so on, with
        // the prefix taken from its name.
        for (int plate = 0; plate < 12 + 5 * i; ++plate)
            libraries->plates[i].push_back(QString("%1-%2").arg(QString(names[i]).left(2).toUpper()).arg(1207 + 83 * plate));
    }

    // Wraps an answer in the lock, so that requests take turns on the lists. The mutex is not
    // recursive: an answer must not make a request that comes back through here.
    const auto handle = [&device, libraries](CgiItem item, SimulatedDevice::Handler answer) {
        device.handle(item, [=](const DeviceCall& call, IJTConfig* in, IJTConfig* out) {
            const std::lock_guard<std::mutex> lock(libraries->mutex);
            return answer(call, in, out);
        });
    };
    // Gives a pointer into the vector, good only until a library is added or removed, or null for
    // an unknown key.
    const auto find = [libraries](int key) { return findBy(libraries->list.libraries, &PlateLibrary::libraryId, key + 1); };
    handle(CgiItem::LicencePlateDatabase, [=](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        dynamic_cast<PlateLibraryList&>(*out) = libraries->list;
        return DeviceResult::Ok;
    });
    handle(CgiItem::LicencePlateDatabaseAdd, [=](const DeviceCall&, IJTConfig* in, IJTConfig*) {
        if (int(libraries->list.libraries.size()) >= MostLibraries)
            return PlateLibraryList::Full;
        PlateLibrary library = dynamic_cast<PlateLibrary&>(*in);
        // Whatever number was sent is replaced by the lowest free one: with 1, 2 and 4 in use the
        // new library becomes 3.
        library.libraryId = 1;
        while (find(library.key()))
            ++library.libraryId;
        libraries->list.libraries.push_back(library);
        return int(DeviceResult::Ok);
    });
    handle(CgiItem::LicencePlateDatabaseModify, [=](const DeviceCall& call, IJTConfig* in, IJTConfig*) {
        PlateLibrary* library = find(call.cgi->key);
        if (!library)
            return DeviceResult::NoRecord;
        // Only the name is taken over; number and selection stay.
        library->libraryName = dynamic_cast<PlateLibrary&>(*in).libraryName;
        return DeviceResult::Ok;
    });
    handle(CgiItem::LicencePlateDatabaseDelete, [=](const DeviceCall& call, IJTConfig*, IJTConfig*) {
        const PlateLibrary* library = find(call.cgi->key);
        if (!library)
            return DeviceResult::NoRecord;
        auto& all = libraries->list.libraries;
        // The distance from the start of the vector is the index to erase. The library pointer
        // must not be used after this.
        all.erase(all.begin() + (library - all.data()));
        // The number can be given out again, and the next library to get it must not inherit these
        // plates.
        libraries->plates.erase(call.cgi->key);
        return DeviceResult::Ok;
    });
    handle(CgiItem::LicencePlateDatabaseLPSearch, [=](const DeviceCall& call, IJTConfig* in, IJTConfig* out) {
        const QString keyword = dynamic_cast<PlateSearch&>(*in).keyword;
        auto& found = dynamic_cast<PlateList&>(*out).plates;
        found.clear();
        for (const QString& plate : libraries->plates[call.cgi->key]) {
            // An empty keyword is contained in any plate, so it returns the whole library.
            if (plate.contains(keyword, Qt::CaseInsensitive))
                found.push_back(plate);
        }
        return DeviceResult::Ok;
    });
    handle(CgiItem::LicencePlateDatabaseLPAdd, [=](const DeviceCall& call, IJTConfig* in, IJTConfig*) {
        for (const QString& plate : dynamic_cast<PlateList&>(*in).plates) {
            // Empty entries are dropped, while duplicates are kept as sent.
            if (!plate.isEmpty())
                libraries->plates[call.cgi->key].push_back(plate);
        }
        return DeviceResult::Ok;
    });
    handle(CgiItem::LicencePlateDatabaseLPDelete, [=](const DeviceCall& call, IJTConfig* in, IJTConfig*) {
        const std::vector<QString>& gone = dynamic_cast<PlateList&>(*in).plates;
        auto& plates = libraries->plates[call.cgi->key];
        const std::set<QString> names(gone.begin(), gone.end());
        // Unlike the search this needs an exact match, and it removes all copies of a plate.
        plates.erase(std::remove_if(plates.begin(), plates.end(), [&](const QString& plate) { return names.count(plate); }),
                     plates.end());
        return DeviceResult::Ok;
    });

    device.put(CgiItem::LicencePlateCompareBase, -1, PlateCompareBase());
    // Writes name the libraries by their number only.
    handle(CgiItem::LicencePlateCompareBase, [=](const DeviceCall&, IJTConfig* in, IJTConfig* out) {
        // One item serves both ways: with an in object it is a write, without one a read. A write
        // skips numbers that have no library and leaves the libraries it does not name as they
        // were.
        if (in) {
            const auto& edited = dynamic_cast<PlateCompareBase&>(*in);
            libraries->compares = edited.compareEnable;
            for (const PlateLibrary& each : edited.libraries) {
                if (PlateLibrary* library = find(each.key()))
                    library->selected = each.selected;
            }
        } else {
            auto& compare = dynamic_cast<PlateCompareBase&>(*out);
            compare.compareEnable = libraries->compares;
            // Taken from the live list, so libraries added, renamed or deleted meanwhile show up
            // here at once.
            compare.libraries = libraries->list.libraries;
        }
        return DeviceResult::Ok;
    });
}

}

RuleAlarm ruleAlarm(int channel, bool camera, int channelCount)
{
    RuleAlarm alarm;
    Linkage& linkage = alarm.action.linkage;
    // The cast limits the assignment to the AlarmActions part of the linkage; the other fields are
    // set one by one below.
    static_cast<AlarmActions&>(linkage) = alarmActions(channel, camera);
    linkage.schedule = {};
    linkage.link.whiteLightMode = 0;
    linkage.ability = linkageAbility(camera, channelCount);
    // This and the next line must follow the assignment of ability, which would overwrite them.
    linkage.ability.whiteLight = true;
    linkage.ability.alarmOutCount = 4;
    alarm.schedule = officeHours();
    return alarm;
}

void putPlates(SimulatedDevice& device, bool camera)
{
    const auto info = device.stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
    for (int channel = 0; channel < info.channelCount(); ++channel) {
        AreaRuleBase bodies = areas(channel, 0);
        bodies.enable = false; // does not go with the rules that run
        device.put(CgiItem::BodyDetectBase, channel, bodies);
        // Shifting by one channel reverses even and odd: vehicles run on odd channels and plates
        // on even ones, so the two are not enabled together.
        device.put(CgiItem::VehicleDetectBase, channel, areas(channel + 1, 0));
        device.put(CgiItem::LicencePlateBase, channel, areas(channel, 8));
        for (const CgiItem alarm : {CgiItem::BodyDetectAlarm, CgiItem::VehicleDetectAlarm, CgiItem::LicencePlateAlarm})
            device.put(alarm, channel, ruleAlarm(channel, camera, info.channelCount()));
    }
    putLibraries(device);
    for (int library = 0; library < MostLibraries; ++library)
        device.put(CgiItem::LicencePlateCompareAlarm, library, ruleAlarm(library, camera, info.channelCount()));
}
