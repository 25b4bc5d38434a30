#pragma once

#include "platform/config/channels.h"

// What each channel of a hybrid recorder takes: one resolution of analog signals, or a network camera. Neighbours
// may only change together.
class ChannelTypes {
public:
    struct Rules {
        int channelCount = 0;
        bool groupsOfFour = false;
        bool networkSwitchable = false;
    };

    ChannelTypes(const CJTChnModeCfgEx& cfg, const Rules& rules);

    // As the device has it.
    const CJTChnModeCfgEx& stored() const { return cfg_; }
    int channelCount() const { return int(choices_.size()); }
    bool isAnalog(int channel) const { return channel < analogCount_; }

    // One choice for each analog resolution, then network if the device has it; -1 without.
    int choiceCount() const { return int(cfg_.analogResolutions.size()) + (cfg_.digitResolutions.empty() ? 0 : 1); }
    int network() const { return cfg_.digitResolutions.empty() ? -1 : choiceCount() - 1; }

    // -1 when the device has set something that it doesn't offer, or a network channel is off.
    int choice(int channel) const { return choices_[std::size_t(channel)]; }
    bool isOffered(int channel, int choice) const { return isAnalog(channel) || choice == network(); }
    bool isChangeable(int channel, int choice) const;

    // The user ticks a choice, or unticks it.
    void tick(int channel, int choice, bool on);
    void tickAll(int choice);

    bool isChanged() const;
    // A network channel is switched on that was off.
    bool enablesNetwork() const;
    // The device has a network channel on that could be off.
    bool hasNetworkOn() const;
    void store(CJTChnModeCfgEx& cfg) const;
    // The device has taken these.
    void setStored(const CJTChnModeCfgEx& cfg) { *this = ChannelTypes(cfg, rules_); }

private:
    int storedChoice(int channel) const;
    Range group(int channel, int choice) const;
    void set(int channel, int choice);

    CJTChnModeCfgEx cfg_;
    Rules rules_;
    int analogCount_ = 0;
    std::vector<int> choices_;
};
