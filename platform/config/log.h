#pragma once

#include "platform/base/config.h"
#include "platform/base/values.h"

#include <optional>
#include <vector>

inline namespace brindle {

enum class JTEmLogType { All, System, Config, Storage, Alarm, Record, Account, Playback, Clear };

struct CJTLogQueryConditions : ConfigRecord<CJTLogQueryConditions> {
    JTEmLogType type = JTEmLogType::All;
    CJTTime beginTime;
    CJTTime endTime;
};

struct CJTLogInfo {
    quint32 type = 0; // the log type in the upper half, what happened in the lower
    CJTTime time;
    QString text;
    quint32 number = 0;
    quint32 data = 0;
    std::optional<QByteArray> memo; // a UTF-8 text, or a number in its first byte
    QString description;
};

struct CJTLog : ConfigRecord<CJTLog> {
    std::vector<CJTLogInfo> records;
};

struct CJTLogCfg : ConfigRecord<CJTLogCfg> {
    int overwrite = 0; // the oldest records, when the log is full
    quint32 savedMask = 0; // the log types that the device keeps
    bool clearAllowed = false;
};

}
