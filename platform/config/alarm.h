#pragma once

#include "platform/base/cells.h"
#include "platform/base/config.h"
#include "platform/base/linkage.h"

#include <algorithm>

inline namespace brindle {

struct CJTAlarmRegionCfg {
    int rows = 0;
    int columns = 0;
    MotionCells cells;

    bool contains(int row, int column) const
    {
        return row >= 0 && row < std::min(rows, MotionCells::Most) && column >= 0
            && column < std::min(columns, MotionCells::Most);
    }
    void SetRegionValue(int row, int column, quint8 value)
    {
        if (contains(row, column))
            cells.values[row][column] = value;
    }
    void ResetValue(bool on)
    {
        for (auto& row : cells.values)
            row.fill(on);
    }
};

enum class JTEmAlarmType { AlarmInput, Motion, VideoLoss, Occlusion, AlarmOutput, Exception };

// Each alarm kind has values of its own.
struct CJTAlarmGeneralCfg {
    int sensitivity = 0;   // 1 to 6
    int contactType = 0;   // of an input: 0 closed, 1 open
    int outputActive = 0;  // of an output
    int outputMode = 0;    // 0 stopped, 1 by hand, 2 by schedule
    int diskThreshold = 0; // of an exception: per cent
};

struct CJTAlarmChannelInfo : AlarmActions {
    bool enable = false;
    CJTAlarmRegionCfg region;
    CJTAlarmGeneralCfg general;
    QString portName;

    bool enableEditable = false;
    bool sensitivityOffered = false;
    bool regionEditable = false;
    bool emailOffered = false; // these three of exceptions
    bool recordOffered = false;
    bool recordDelayOffered = false;
};

// The alarms of one kind. The channel is a video channel, a port, or an exception.
struct CJTAlarmCfg : ChannelRecords<CJTAlarmCfg, CJTAlarmChannelInfo> {
    explicit CJTAlarmCfg(JTEmAlarmType kind)
        : kind(kind)
    {
    }

    JTEmAlarmType kind;
    LinkageAbility linkAbility;

    qint64 requestKey() const override { return int(kind); }
};

// Which targets a detection tells apart.
struct TargetFilter {
    bool human = false;
    bool vehicle = false;
    bool other = false;
    bool humanOffered = false;
    bool vehicleOffered = false;
    bool otherOffered = false;
    bool required = false; // one of human and vehicle must be on
    bool locked = false;

    auto tie() const
    {
        return std::tie(human, vehicle, other, humanOffered, vehicleOffered, otherOffered, required, locked);
    }
};

// Smart motion detection of one channel.
struct CAlarmBase : ConfigRecord<CAlarmBase> {
    // A write's result when no more channels can tell targets apart.
    static constexpr int FiltersExhausted = -48;

    int channel = 0;
    TargetFilter filter;
    int whiteLightMinInterval = 0; // 0: none
    int sensitivity = 0;

    qint64 requestKey() const override { return channel; }
};

// An alarm contact that comes in over the network, on one of the alarm ports of a channel.
struct NetAlarminRecord : ConfigRecord<NetAlarminRecord> {
    static constexpr int NoChannel = -1;

    int channel = NoChannel;
    int port = 0; // 1 to 4, 0 without a channel
    QString name; // up to 63 bytes
    bool enable = false;
    int contactType = 0; // 0 closed, 1 open
    Linkage linkage;
    CgiWeekSchedule schedule;
};

struct NetAlarminStatus : ConfigRecord<NetAlarminStatus> {
    bool open = false;
};

struct NetAlarminPorts {
    int channel = 0;
    int ports = 0; // up to 4
};

// The channels with alarm ports.
struct NetAlarminPortNum : ConfigRecord<NetAlarminPortNum> {
    std::vector<NetAlarminPorts> channels;
};

struct NetAlarminBase {
    int inputNumber = 0; // counted from 1
    int channel = NetAlarminRecord::NoChannel;
    int port = 0;
};

// Where each input comes from.
struct NetAlarminBaseAll : ConfigRecord<NetAlarminBaseAll> {
    std::vector<NetAlarminBase> inputs;
};

// The white light that deters whoever comes near.
struct LightDeterRecord : ConfigRecord<LightDeterRecord> {
    bool enable = false;
    int interval = 5;
    int lightType = 0; // 0 steady, 1 low, 2 middle, 3 high flicker
    CgiWeekSchedule schedule;
};

}
