#pragma once

#include "platform/base/config.h"

#include <array>

// The device's numbers for its smart functions.
enum class SmartFunction {
    LineCrossing, AreaIntrusion, RegionEntrance, RegionExiting, SmartMotionDetection, FaceDetection,
    PeopleFlowCounting, CrowdDensity, FastMoving, UnattendedObject, ObjectMissing, Loitering, Parking, Blurred,
    SceneChange, HeatMap, PeopleGathering, AudioException,
};

template <class Entry>
class BySmartFunction {
public:
    Entry& operator[](SmartFunction function) { return entries_[std::size_t(function)]; }
    const Entry& operator[](SmartFunction function) const { return entries_[std::size_t(function)]; }

private:
    std::array<Entry, 18> entries_{};
};

// What runs on a channel, and which checks it calls for before something else is enabled.
struct SmartReject : ConfigRecord<SmartReject> {
    enum Class : quint32 { FaceClass = 1, ClassA = 2, ClassB = 4 };
    enum Function : quint32 { Face = 1, Body = 2, Vehicle = 4, PassLine = 8, SmartRules = 16 };
    enum Linkage : quint32 { SmartFill = 1, WarningLight = 2, Whistle = 4, WhiteLightDeterrence = 8 };

    quint32 rejectClasses = 0; // cameras have function options instead
    quint32 activeFunctions = 0;
    quint32 linkageSupport = 0;
    // Bit n: offered for the alarm kind n.
    quint32 smartFillKinds = 0;
    quint32 warningLightKinds = 0;
    quint32 whistleKinds = 0;
};

struct SmartPlan : ConfigRecord<SmartPlan> {
    struct Entry {
        bool supported = false;
        bool enable = false;
    };
    BySmartFunction<Entry> functions;
};

// What a channel gives up when a function is switched on.
struct SmartExclude : ConfigRecord<SmartExclude> {
    static constexpr int Group = 19;

    struct Entry {
        int conflictKind = 0; // 0: nothing; of a group 1 perimeter, 2 objects, 3 people, 4 exceptions
        int conflictFunction = 0; // a smart function, or Group
        bool needsRestart = false;
    };
    BySmartFunction<Entry> functions;
};
