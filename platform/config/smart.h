#pragma once

#include "platform/config/alarm.h"

#include <QPoint>

#include <array>

inline namespace brindle {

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

struct SmartExcludeRequest : ConfigRecord<SmartExcludeRequest> {
    SmartFunction function{};
    bool on = false; // with it, the device switches off what the function excludes
};

// One line or area of a rule. Points are in picture units, 0 to 8192 on both axes.
struct CJTSmartEventSub {
    bool exist = false;
    std::vector<QPoint> areaPoints;
    QPoint startPoint;
    QPoint endPoint;
    std::vector<QPoint> lineExPoints; // of a line with any number of points
    int multiLineValue = 0;
    int direction = 0; // 0 both ways, 1 from side A to side B, 2 from B to A
    quint32 directionMask = 0;

    Ranged sensitivity;
    Ranged timeThreshold;
    Ranged percent;
    bool journey = false;
    bool weight = false;
    bool offsets = false;

    auto tie() const
    {
        return std::tie(exist, areaPoints, startPoint, endPoint, lineExPoints, multiLineValue, direction, directionMask,
                        sensitivity, timeThreshold, percent, journey, weight, offsets);
    }
};

// A smart rule of one channel, of whatever kind.
struct CJTSmartEventBase : AlarmActions {
    static constexpr int AreaRule = 4;

    bool enable = false;
    bool ruleSupport = false; // otherwise the channel has no use for the rule
    bool scheduleOffered = true; // for rules about the whole picture
    int ruleKind = 0;
    std::vector<CJTSmartEventSub> subs; // rules about the whole picture have one without a figure

    TargetFilter filter;
    int filterSensitivity = 0; // that suits a filter; 0: none in particular
    bool smartPresetSupport = false;
    int smartPreset = 0; // the camera preset that the figures are drawn for
    bool autoTrackSupport = false;
    bool multiPointLine = false;
    Ranged threshold; // of a sound's intensity, or of how sure the device is of a face or plate
    bool osdOverlay = false;
    QPoint osdPosition; // of a counter's box

    // Of a sound.
    bool abnormalInput = false;
    bool suddenRise = false;
    bool suddenDrop = false;
    Ranged riseSensitivity;
    Ranged dropSensitivity;
    bool levelDisplay = false; // the device reports the sound's level

    CJTSmartEventSub* sub(int index)
    {
        return index >= 0 && index < int(subs.size()) ? &subs[std::size_t(index)] : nullptr;
    }
    const CJTSmartEventSub* sub(int index) const { return const_cast<CJTSmartEventBase*>(this)->sub(index); }

    auto tie() const
    {
        return std::tie(link, schedule, warningLightSchedule, whistleSchedule, audioFiles, audioFileId, enable,
                        ruleSupport, scheduleOffered, ruleKind, subs, filter, filterSensitivity, smartPresetSupport,
                        smartPreset, autoTrackSupport, multiPointLine, threshold, osdOverlay, osdPosition, abnormalInput,
                        suddenRise, suddenDrop, riseSensitivity, dropSensitivity, levelDisplay);
    }
};

struct CJTSmartEvent : ChannelRecords<CJTSmartEvent, CJTSmartEventBase> {
    LinkageAbility linkAbility;
};

struct CJTSmartAudioSurveillance : ConfigRecord<CJTSmartAudioSurveillance> {
    int channel = 0;
    int level = 0;

    qint64 requestScope() const override { return channel; }
};

enum class JTEmPassLineType { Entering, Leaving };

// How many people passed the lines of a channel, hour by hour, day by day and so on.
struct CJTPassLineReportCfg : ConfigRecord<CJTPassLineReportCfg> {
    enum ReportType { Day, Week, Month, Year };

    int channel = 0;
    int reportType = Day;
    CJTTime date;
    int entryCount = 0;
    std::array<std::vector<int>, 2> data; // by JTEmPassLineType

    qint64 requestScope() const override { return channel; }
};

// The channels of a recorder that run smart functions of one kind.
struct CJTSmartChannel : ConfigRecord<CJTSmartChannel> {
    enum Exclusion { SmartOrFace, SmartOrBody, FaceOrBody }; // bits of the face set's flags

    int maxAnalog = 0;
    quint64 channels = 0;
    // When the mask is set, its channels have a limit of their own, and so have the others.
    quint64 classMask = 0;
    int faceUnmaskedLimit = 0;
    int faceMaskedLimit = 0;
    int bodyUnmaskedLimit = 0;
    int bodyMaskedLimit = 0;
    quint8 exclusionFlags = 0;

    bool IsSmartChannel(int channel) const { return maxAnalog > 0 && testBit(channels, channel); }
};

}
