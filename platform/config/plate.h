#pragma once

#include "platform/config/triggeraction.h"

#include <QPoint>

inline namespace brindle {

// Body, vehicle and plate rules, and the lists of plates that a device keeps.

struct DetectArea {
    static constexpr int MostPoints = 10;

    std::vector<QPoint> points; // in picture units, 0 to 8192 on both axes
    int pointCount = 4;         // that the device wants of a figure
    bool valid = false;         // has a figure
    int sensitivity = 3;        // 1 to 5

    auto tie() const { return std::tie(points, pointCount, valid, sensitivity); }
};

struct AreaRuleBase : ConfigRecord<AreaRuleBase> {
    static constexpr int MostAreas = 10;

    bool enable = false;
    std::vector<DetectArea> areas;
    int threshold = 0; // of plates: 1 to 20

    auto tie() const { return std::tie(enable, areas, threshold); }
};

struct PlateLibrary : ConfigRecord<PlateLibrary> {
    static constexpr int MostLibraries = 8;
    static constexpr int NameBytes = 31;

    int libraryId = 0; // counted from 1; requests that name a library count from 0
    QString libraryName;
    bool selected = false; // plates are compared with it

    int key() const { return std::max(libraryId, 0) - 1; }
    auto tie() const { return std::tie(libraryId, libraryName, selected); }
};

struct PlateCompareBase : ConfigRecord<PlateCompareBase> {
    bool compareEnable = false;
    std::vector<PlateLibrary> libraries;
};

struct PlateLibraryList : ConfigRecord<PlateLibraryList> {
    // Result of adding a library when the device has no room for it.
    static constexpr int Full = -6;

    std::vector<PlateLibrary> libraries;
};

struct PlateSearch : ConfigRecord<PlateSearch> {
    QString keyword;
};

struct PlateList : ConfigRecord<PlateList> {
    static constexpr int PlateBytes = 31;

    std::vector<QString> plates;
};

}
