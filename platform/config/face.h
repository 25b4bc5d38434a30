#pragma once

#include "platform/base/linkage.h"

#include <QByteArray>

#include <array>

inline namespace brindle {

// Advanced settings of one channel's face snapshots.
struct CJTFaceDetectAdvance : ConfigRecord<CJTFaceDetectAdvance> {
    enum Parameter {
        CaptureTimes = 1, IntervalFrames, SnapshotThreshold = 4, ReferenceBrightness, MinDuration, FilterTime,
        MinFacePixels, MaxFacePixels, ExtendedArea, IntervalSeconds, ParameterCount,
    };

    int channel = 0;
    std::array<Ranged, ParameterCount> params;
    QString snapAlgorithmVersion;
    QString compareAlgorithmVersion;
    quint32 snapModeMask = 0;
    int snapMode = 0;
    bool faceExposureOffered = false;
    bool faceExposure = false;

    qint64 requestKey() const override { return channel; }
};

struct FaceCompareDatabase {
    QString name;
    int faceCount = 0;
    int sizeMB = 0;
    bool selected = false;

    auto tie() const { return std::tie(name, faceCount, sizeMB, selected); }
};

// What happens when a face is, or is not, in one of the databases.
struct FaceCompareRecord : ConfigRecord<FaceCompareRecord> {
    static constexpr int MostDatabases = 4;
    enum Mode { Known, Stranger };

    bool enable = false;
    int similarity = 0; // per cent
    bool compareOptionsOffered = false;
    int mode = Known;
    int subtype = 0; // of known people: 0 all, 1 the blocked, 2 the trusted
    std::vector<FaceCompareDatabase> databases;
    Linkage actions; // without its schedule
    CgiWeekSchedule schedule;
};

struct FaceBaseInterval : ConfigRecord<FaceBaseInterval> {
    static constexpr int NoInterval = 1;

    int value = 0;
};

// Which channels send videos or pictures of faces. Bit n stands for channel n.
struct FaceDetectionStream : ConfigRecord<FaceDetectionStream> {
    int channelCount = 0;
    int maxStreams = 0; // each video is one, all pictures together are one
    quint64 videoMask = 0;
    quint64 pictureMask = 0;
};

struct FaceDetectionStreamState : ConfigRecord<FaceDetectionStreamState> {
    float useRatio = 0; // per cent
    quint64 videoOk = 0;
    quint64 videoFail = 0;
    quint64 pictureOk = 0;
    quint64 pictureFail = 0;
};

// A face taken out of the live video. What is beside the picture goes with it into a database.
struct FaceSnapshotResult : ConfigRecord<FaceSnapshotResult> {
    QByteArray picture;
    int extraValue1 = 0;
    int extraValue2 = 0;
    QByteArray extraData;
};

// What a channel's face snapshots carry, and where they go.
struct FaceDetectionOverlay : ConfigRecord<FaceDetectionOverlay> {
    enum Item { DeviceNumber = 1, MonitorInfo, SnapshotTime }; // item n has the bit n - 1 in the masks

    bool extendedOptions = false;
    quint32 qualityMask = 0;
    int quality = 0;
    quint32 uploadModeMask = 0;
    int uploadMode = 0;
    quint32 prefixMask = 0;
    int prefix = 0; // 0 the device's, 1 the custom one
    QString customPrefix;
    quint64 resolutionMask = 0;
    int resolution = 0;
    bool imageOsdGroupShown = false;
    bool streamOsdInfo = false;
    bool alarmSnapGroupShown = false;
    bool alarmSnapObjInfo = false;
    bool ftpShown = false;
    bool ftpUpload = false;
    QString deviceNumber;
    QString monitorInfo;
    quint32 itemMask = 0;
    quint32 itemsOn = 0;
    std::array<int, 3> itemOrder{}; // the items from the first place to the last, 0 for none
    QPoint osdPosition;             // top left, in picture units
    bool statisticsOn = false;
    bool faceDetectionCount = false;
    bool faceCompareCount = false;
    bool clearCounters = false; // an order that goes with a write
};

}
