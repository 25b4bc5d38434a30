#pragma once

#include "platform/config/triggeraction.h"

#include <QByteArray>
#include <QPoint>

#include <array>

inline namespace brindle {

// Heat maps, and rules that count people. Points are in picture units, 0 to 8192 on both axes.

struct HeatmapRegion {
    std::array<QPoint, 4> points;
    bool exists = false;
};

struct HeatmapConfig : ConfigRecord<HeatmapConfig> {
    bool enable = false;
    Ranged trackSensitivity;
    Ranged backgroundSpeed;
    Ranged objectMinSize;
    Ranged sceneChange;
    int objectTracking = 0; // 0 off, 1 on
    std::array<HeatmapRegion, 8> regions;
    CgiWeekSchedule schedule;
};

struct HeatmapSearchCondition : ConfigRecord<HeatmapSearchCondition> {
    enum Kind { Space, Time };
    enum Report { Daily, Weekly, Monthly, Annual };

    int kind = Space;
    int reportType = Daily;
    CJTTime begin;
    CJTTime end;
};

struct HeatmapSearchResult : ConfigRecord<HeatmapSearchResult> {
    static constexpr int Columns = 176;
    static constexpr int Rows = 144;
    static constexpr int MostValues = 32;

    int reportType = 0;
    quint32 maxValue = 0; // in seconds, as the values
    std::vector<quint32> values;
    std::vector<quint32> colors; // ARGB, by level
    QByteArray grid;             // a level for each cell, row by row
    QByteArray picture;          // of the scene
};

struct AlarmLevel {
    bool enable = false;
    int threshold = 0; // of people
};

// Each alarm level includes those below it.
struct LevelRule {
    enum Level { Minor, Major, Critical };

    bool enable = false;
    std::array<AlarmLevel, 3> levels;
    int reportInterval = 0; // seconds
};

struct PeopleCountingConfig : ConfigRecord<PeopleCountingConfig>, LevelRule {
    enum CountingType { Entered, Exited, Total };

    int countingType = Entered;
    QPoint lineHead;
    QPoint lineTail;
    bool lineExists = false;
    int direction = 1; // 1 from side A to side B, 2 from B to A
};

struct PeopleCountingOsd : ConfigRecord<PeopleCountingOsd> {
    bool osdEnable = false;
    QPoint osdPosition;
    bool resetEnable = false;
    int resetTime = 0; // seconds after midnight
    bool clearCounters = false; // a write with this clears them at once
};

struct GatheringDetectConfig : ConfigRecord<GatheringDetectConfig>, LevelRule {
    bool areaExists = false;
    int pointCount = 4;
    std::array<QPoint, 4> areaPoints;
};

// Which actions the device's newer interface offers at all.
struct CgiAbility : ConfigRecord<CgiAbility> {
    bool ptz = false;
    bool screenTip = false;
    bool alarmOut = false;
    bool buzzer = false;
    bool tour = false;
    bool email = false;
};

}
