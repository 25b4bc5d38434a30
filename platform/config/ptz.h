#pragma once

#include "platform/base/config.h"

#include <QString>

#include <optional>
#include <vector>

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
    int preset = None; // one less than its number

    std::optional<int> number() const
    {
        return preset == None || preset < 0 || preset > Most ? std::nullopt : std::optional(preset + 1);
    }
    qint64 requestKey() const override { return channel; }
};
