#pragma once

#include "platform/base/config.h"
#include "platform/base/values.h"

#include <QString>

#include <array>
#include <vector>

inline namespace brindle {

// What a channel's picture hides, stresses, cuts off and shows beside what the camera sees.

struct CJTChannelAreaCover : ConfigRecord<CJTChannelAreaCover> {
    int channel = 0;
    bool enable = false;
    int coverCount = 0;
    std::vector<CJTOSDWidget> slots;

    qint64 requestKey() const override { return channel; }
};

struct CJTROIAreaCfg {
    bool enable = false;
    int level = 0; // 0 lowest to 5 best
    CJTPosition rect;
    QString name; // at most 63 bytes
};

struct CJTChannelROICfg : ConfigRecord<CJTChannelROICfg> {
    int channel = 0;
    bool thirdStreamOffered = false;
    std::array<std::vector<CJTROIAreaCfg>, 3> streams;

    qint64 requestKey() const override { return channel; }
};

// In per cent.
struct CJTChannelCropCfg {
    int horizontal = 0;
    int vertical = 0;
};

struct CJTCropCfg : ChannelRecords<CJTCropCfg, CJTChannelCropCfg> {};

struct CJTChnOSDCfg : ConfigRecord<CJTChnOSDCfg> {
    int channel = 0;
    QString channelName;
    CJTOSDWidget channelTitle;
    CJTOSDWidget timeTitle;
    bool channelNameOffered = false;
    bool channelTitleOffered = false;
    bool timeTitleOffered = false;
    bool channelTitleMovable = false;
    bool timeTitleMovable = false;

    qint64 requestKey() const override { return channel; }
};

}
