#pragma once

#include "platform/base/schedule.h"

#include <QString>

#include <array>
#include <optional>
#include <vector>

inline namespace brindle {

struct CJTPtzTourCfg {
    int selector = 0;
};

struct CJTPtzAdvCfg : ConfigRecord<CJTPtzAdvCfg> {
    int channel = 0;
    CJTPtzTourCfg tour;

    qint64 requestKey() const override { return channel; }
};

struct CJTPtzPresetPoint {
    int number = 0;
    QString name;
};

struct CJTPtzPresetPointCfg : ConfigRecord<CJTPtzPresetPointCfg> {
    int channel = 0;
    int tourSelector = 0; // as the channel's tours have it
    std::vector<CJTPtzPresetPoint> presets;

    qint64 requestKey() const override { return channel; }
};

// Where the camera looks, as far as smart rules go by it.
struct CJTPTZSmartCurrentPreset : ConfigRecord<CJTPTZSmartCurrentPreset> {
    static constexpr int None = 35;
    static constexpr int Most = 0xffff;

    int channel = 0;
    int preset = None; // one less than its number, which is 0 for none

    int number() const { return preset == None || preset < 0 || preset > Most ? 0 : preset + 1; }
    qint64 requestKey() const override { return channel; }
};

// Bit n of these masks: presets, tours, patterns, privacy masks, limits, scheduled tasks, park action.
struct CJTPTZCfgClearAbility : ConfigRecord<CJTPTZCfgClearAbility> {
    quint32 itemMask = 0;
};

struct CJTPTZCfgClear : ConfigRecord<CJTPTZCfgClear> {
    int channel = 0;
    quint32 itemMask = 0;

    qint64 requestScope() const override { return channel; }
};

// What a camera does when nobody has steered it for a while.
struct CJTPTZWatchInfo {
    enum Action { HorizontalRotation, FrameScan, RandomScan, Tour, Pattern, Preset, PanoramaScan, VerticalScan, LineScan };

    bool enable = false;
    int action = HorizontalRotation;
    quint32 actionMask = 0; // bit n: the action n is offered
    int number = 0;         // of the tour, pattern or preset
    Ranged waitTime;        // in seconds
    std::array<quint16, 9> maxNumber{}; // by action

    int highestNumber(int ofAction) const
    {
        const quint16* highest = elementAt(maxNumber, ofAction);
        return highest ? *highest : 0;
    }
};

struct CJTPTZWatchCfg : ConfigRecord<CJTPTZWatchCfg> {
    int channelCount = 0;
    int channel = 0;
    CJTPTZWatchInfo info;

    qint64 requestKey() const override { return channel; }
};

// How long the picture shows these: 0 two seconds, 1 five, 2 ten, 3 never, 4 always. Bit n of a mask: n is offered.
struct CJTPTZOSDCfg : ConfigRecord<CJTPTZOSDCfg> {
    int lensTime = 0;
    quint32 lensTimeMask = 0;
    int azimuthTime = 0;
    quint32 azimuthTimeMask = 0;
    int presetTitleTime = 0;
    quint32 presetTitleTimeMask = 0;
};

struct CJTPtzSmartObjectTrack : ConfigRecord<CJTPtzSmartObjectTrack> {
    int channel = 0;
    bool enable = false;
    Ranged trackTime; // in seconds

    bool canTrack() const { return trackTime.max >= 1; }
    qint64 requestKey() const override { return channel; }
};

struct CJTPTZProtocol {
    QString name;
};

// How the device speaks to the camera's drive.
struct CJTChannelPTZCfg : ConfigRecord<CJTChannelPTZCfg> {
    enum Type { Local, Network, Rs485, Coaxial, SecondRs485 };

    int channel = 0;
    std::vector<CJTPTZProtocol> protocols;
    int protocol = 0;
    quint32 typeMask = 0; // bit n: the type n is offered
    int type = Local;
    int dataBits = 8;
    int stopBits = 1;
    int parity = 0; // 0 none, 1 odd, 2 even, 3 mark, 4 space
    int baudRate = 9600;
    int address = 0;

    qint64 requestKey() const override { return channel; }
};

// After how many seconds in one place a camera comes back to it when the power has failed.
struct PtzPowerLostMemory : ConfigRecord<PtzPowerLostMemory> {
    std::vector<int> values; // offered
    int current = 0;
};

struct PtzTimingTask {
    enum Mode { None, AutoScan, FrameScan, RandomScan, Tour, Pattern, Preset, PanoramaScan, VerticalScan, Restart, SelfTest };

    int row = 0; // where an editor shows it, 0 to 9
    int mode = None;
    int number = 0; // of the tour, pattern or preset, up to 255
    CJTTime begin;
    CJTTime end;

    auto tie() const { return std::tie(row, mode, number, begin, end); }
};

using PtzTimingTaskDay = std::vector<PtzTimingTask>;

struct PtzTimingTaskRecord : ConfigRecord<PtzTimingTaskRecord> {
    static constexpr int MostTasks = 10; // a day

    bool enable = false;
    int waitTime = 0; // in seconds
    Range presetRange;
    Range patrolRange;
    Range patternRange;
    std::array<PtzTimingTaskDay, 7> days; // by JTEmWeekday
};

}
