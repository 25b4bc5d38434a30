#pragma once

#include "pages/channel/channellimits.h"
#include "platform/config/smart.h"
#include "platform/device/context.h"

#include <array>

// Which channels run smart rules, face detection and human body detection. Each set has its limits, and some can't
// be used together.
class SmartSets {
public:
    enum Kind { Smart, Face, Body };
    static constexpr std::array<Kind, 3> all{Smart, Face, Body};

    explicit SmartSets(const CJTDeviceInfo& device);

    // A set that the device doesn't give is not offered.
    void take(Kind kind, const CJTSmartChannel* set);
    bool isOffered(Kind kind) const { return sets_[kind].read && sets_[kind].record.maxAnalog > 0; }

    ChannelMask chosen(Kind kind) const { return sets_[kind].chosen; }
    ChannelMask changeable(Kind kind) const { return ::changeable(limits(kind), chosen(kind)); }
    // Nothing can be added.
    bool isFull(Kind kind) const { return filledUp(limits(kind), chosen(kind)) == chosen(kind); }

    // These empty the sets that exclude this one.
    void choose(Kind kind, ChannelMask channels);
    void chooseAll(Kind kind, bool on);

    bool isChanged(Kind kind) const { return sets_[kind].chosen != sets_[kind].stored; }
    bool hasNew(Kind kind) const { return (sets_[kind].chosen & ~sets_[kind].stored) != 0; }
    CJTSmartChannel edited(Kind kind) const;
    void setStored(Kind kind) { sets_[kind].stored = sets_[kind].chosen; }

private:
    struct Set {
        bool read = false;
        CJTSmartChannel record;
        ChannelMask stored = 0;
        ChannelMask chosen = 0;
    };

    std::vector<ChannelLimit> limits(Kind kind) const;
    bool exclude(Kind a, Kind b) const;

    ChannelMask analog_ = 0;
    ChannelMask digital_ = 0;
    std::array<Set, 3> sets_;
};
