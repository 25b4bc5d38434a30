/*
 * Gives a simulated device its heatmap, people counting and gathering detection data, and answers
 * heatmap searches. putHeatmap builds one sample of the counting and gathering settings and stores
 * it for every channel, with the schedule and action taken from a single rule alarm. Two things
 * are worked out on request: findHeat makes up search results by formula, and putLevels keeps an
 * editable table of actions by channel and level.
 */
#include "simulator/contents.h"

#include "platform/config/heatmap.h"
#include "platform/device/context.h"

#include <mutex>

namespace {

LevelRule levelRule()
{
    LevelRule rule;
    rule.enable = true;
    // Two levels are on and the third is off, so both states occur.
    rule.levels = {{{true, 10}, {true, 20}, {false, 30}}};
    rule.reportInterval = 15;
    return rule;
}

HeatmapConfig heatmapConfig(const CgiWeekSchedule& schedule)
{
    HeatmapConfig config;
    config.enable = true;
    config.trackSensitivity = {6, 1, 10};
    config.backgroundSpeed = {40, 0, 100};
    config.objectMinSize = {20, 1, 50};
    config.sceneChange = {3, 1, 5};
    config.objectTracking = 1;
    // Sets up the first region alone; the others keep their default state.
    config.regions[0] = {{{{900, 3000}, {700, 7400}, {7500, 7300}, {7000, 3300}}}, true};
    config.schedule = schedule;
    return config;
}

// The picture of an empty hall, in a form that needs no library.
QByteArray hall()
{
    constexpr int width = 88;
    constexpr int height = 72;
    // A binary PPM header: format, width, height and highest sample value. The pixels must follow
    // straight after the newline, three bytes each, here 88 * 72 * 3 = 19008 bytes.
    QByteArray picture = "P6 " + QByteArray::number(width) + ' ' + QByteArray::number(height) + " 255\n";
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // The top third (y below 24) is a wall that darkens from 205 to 182. Below it the
            // floor brightens with y, and each pixel where x + y divides by 16 is 25 darker, which
            // draws slanting lines. At y = 24, x = 0 gives 144 and x = 8 gives 119.
            const int shade = y < height / 3 ? 205 - y : 120 + y - ((x + y) % 16 == 0 ? 25 : 0);
            picture += char(shade);
            picture += char(shade);
            picture += char(std::min(shade + 8, 255));
        }
    }
    return picture;
}

int findHeat(const DeviceCall&, IJTConfig* in, IJTConfig* out)
{
    using Search = HeatmapSearchCondition;
    const auto& condition = dynamic_cast<Search&>(*in);
    auto& result = dynamic_cast<HeatmapSearchResult&>(*out);
    // Clears whatever the caller's object held, since values are appended below and a reused
    // result would otherwise grow.
    result = {};
    result.reportType = condition.reportType;
    if (condition.kind == Search::Time) {
        // The number of values for report types 0 to 3, used directly as an index. Type 2 takes
        // the day of the month from the end date, which must be at least 1 because the maximum is
        // read from the list afterwards.
        const int counts[] = {24, 7, condition.end.day, 12};
        // A repeatable zigzag on a rise that stops at i = 12. For i = 3 it gives 900 + 80 * 10 +
        // 60 * 3 = 1880.
        for (int i = 0; i < counts[condition.reportType]; ++i)
            result.values.push_back(quint32(900 + 80 * ((i * 7) % 11) + 60 * std::min(i, 12)));
        result.maxValue = *std::max_element(result.values.begin(), result.values.end());
        return DeviceResult::Ok;
    }
    // Eight colours, as many as the grid has levels from 0 to 7.
    result.colors = {0,          0x608B00FF, 0x700000FF, 0x8000FFFF, 0x9000FF00,
                     0xA0FFFF00, 0xB0FF7F00, 0xC0FF0000};
    result.maxValue = 5025;
    result.picture = hall();
    const std::pair<QPoint, int> places[] = {{{50, 80}, 34}, {{120, 60}, 26}, {{105, 112}, 20}};
    for (int row = 0; row < HeatmapSearchResult::Rows; ++row) {
        for (int column = 0; column < HeatmapSearchResult::Columns; ++column) {
            int level = 0;
            for (const auto& [middle, radius] : places) {
                const QPoint away = QPoint(column, row) - middle;
                // Heat falls with the square of the distance and reaches 0 at the radius; where
                // places overlap, the hotter one wins. For radius 34, a cell 17 away gets 8 - 8 *
                // 289 / 1156 = 6. The centre gives 8, which is cut to 7 when the cell is written.
                level = std::max(level, 8 - 8 * QPoint::dotProduct(away, away) / (radius * radius));
            }
            result.grid += char(std::min(level, 7));
        }
    }
    return DeviceResult::Ok;
}

// The actions of three levels under one item.
void putLevels(SimulatedDevice& device, CgiItem item, int channelCount, const TriggerAction& action)
{
    struct Actions {
        std::map<std::pair<int, int>, TriggerAction> byLevel;
        std::mutex mutex;
    };
    // Shared, because the handler outlives this function and a mutex cannot be copied along with a
    // lambda. Each call makes its own table, so the two items do not see each other's edits.
    const auto actions = std::make_shared<Actions>();
    for (int channel = 0; channel < channelCount; ++channel) {
        for (int level = 0; level < 3; ++level)
            actions->byLevel[{channel, level}] = action;
    }
    device.handle(item, [actions](const DeviceCall& call, IJTConfig* in, IJTConfig* out) {
        const std::lock_guard<std::mutex> lock(actions->mutex);
        // The key is the channel and the subkey the level from 0 to 2; any other pair ends in
        // NoRecord.
        const auto found = actions->byLevel.find({call.cgi->key, call.cgi->subKey});
        if (found == actions->byLevel.end())
            return DeviceResult::NoRecord;
        if (in)
            found->second = dynamic_cast<TriggerAction&>(*in);
        else
            dynamic_cast<TriggerAction&>(*out) = found->second;
        return DeviceResult::Ok;
    });
}

}

void putHeatmap(SimulatedDevice& device, bool camera)
{
    CgiAbility ability;
    ability.ptz = ability.alarmOut = ability.email = true;
    ability.screenTip = ability.buzzer = ability.tour = !camera;
    device.put(CgiItem::Ability, -1, ability);

    // The count comes from the stored device info, which therefore has to be put before this
    // function runs.
    const int channelCount = device.stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo).channelCount();
    const RuleAlarm alarm = ruleAlarm(0, camera, channelCount);
    TriggerAction action = alarm.action;
    action.levelEnabled = true;
    for (const CgiItem item : {CgiItem::PeopleCountingLink, CgiItem::GatheringDetectLink})
        putLevels(device, item, channelCount, action);

    PeopleCountingConfig counting;
    // Assigns the base part alone, so the fields that belong to counting itself are left as they
    // are.
    static_cast<LevelRule&>(counting) = levelRule();
    counting.countingType = PeopleCountingConfig::Total;
    counting.lineHead = {1500, 5200};
    counting.lineTail = {6900, 4300};
    counting.lineExists = true;
    PeopleCountingOsd osd;
    osd.osdEnable = osd.resetEnable = true;
    osd.osdPosition = {400, 600};
    GatheringDetectConfig gathering;
    static_cast<LevelRule&>(gathering) = levelRule();
    gathering.areaExists = true;
    gathering.areaPoints = {{{1200, 2400}, {900, 6800}, {7100, 7000}, {6600, 2600}}};
    device.handle(CgiItem::HeatmapSearch, findHeat);
    for (int channel = 0; channel < channelCount; ++channel) {
        device.put(CgiItem::Heatmap, channel, heatmapConfig(alarm.schedule));
        device.put(CgiItem::PeopleCountingConfig, channel, counting);
        device.put(CgiItem::PeopleCountingOsd, channel, osd);
        device.put(CgiItem::GatheringDetectConfig, channel, gathering);
        for (const CgiItem item : {CgiItem::PeopleCountingSchedule, CgiItem::GatheringDetectSchedule})
            device.put(item, channel, alarm.schedule);
        for (const CgiItem item : {CgiItem::PeopleCountingEventHandler, CgiItem::GatheringDetectEventHandler})
            device.put(item, channel, action);
    }
}
