/*
 * Keeps the choice of each channel as an index: the analog resolutions first, then network, and -1
 * for none. The constructor derives the choices from the stored configuration, tick() and
 * tickAll() change them as far as locks and groups allow, and store() writes back the channels
 * that differ. Changes are found by comparing with storedChoice(), so setStored() has to follow a
 * successful save, or the saved choices still count as changed.
 */
#include "pages/channel/channeltypes.h"

ChannelTypes::ChannelTypes(const CJTChnModeCfgEx& cfg, const Rules& rules)
    : cfg_(cfg)
    , rules_(rules)
{
    // The clamps keep later indexes into modes and choices_ in range: 16 channels with 8 modes
    // count as 8, and no more than 8 of them can be analog.
    const int count = std::clamp(rules.channelCount, 0, int(cfg.modes.size()));
    analogCount_ = std::clamp(cfg.analogChannelCount, 0, count);
    for (int channel = 0; channel < count; ++channel)
        choices_.push_back(storedChoice(channel));
}

int ChannelTypes::storedChoice(int channel) const
{
    const CJTResolutionInfo& resolution = cfg_.modes[std::size_t(channel)].resolution;
    // A network channel that can't be switched off counts as network whatever type is stored for
    // it.
    if (!isAnalog(channel) && !rules_.networkSwitchable)
        return network();
    if (resolution.type == CJTChannelMode::Network)
        return network();
    const auto& offered = cfg_.analogResolutions;
    const auto found = std::find(offered.begin(), offered.end(), resolution);
    // With three analog resolutions and network offered, 0 to 2 are the resolutions and 3 is
    // network. A resolution that isn't in the list gives -1.
    return isAnalog(channel) && found != offered.end() ? int(found - offered.begin()) : -1;
}

bool ChannelTypes::isChangeable(int channel, int choice) const
{
    if (!isAnalog(channel))
        return rules_.networkSwitchable && choice == network();
    if (!testBit(cfg_.lockedChannelMask, channel % 32))
        return true;
    // A locked channel neither becomes a network channel nor stops being one.
    return choice != network() && this->choice(channel) != network() && cfg_.analogResolutions.size() > 1;
}

// The channels that take the choice together with this one.
Range ChannelTypes::group(int channel, int choice) const
{
    int size = cfg_.resolutionGroupSize;
    if (choice == network())
        size = cfg_.ipGroupSize ? cfg_.ipGroupSize : rules_.groupsOfFour ? 4 : 1;
    const bool exempt = choice == choiceCount() - 1 && !rules_.groupsOfFour;
    if (size < 1 || exempt)
        return {channel, channel};
    // Integer division finds the start of the group: with size 4, channel 6 belongs to 4 to 7. If
    // only channels 0 to 5 are analog, that group is incomplete and channel 6 or its neighbours
    // change alone.
    const int first = channel / size * size;
    const int last = first + size - 1;
    return isAnalog(last) ? Range{first, last} : Range{channel, channel};
}

void ChannelTypes::set(int channel, int choice)
{
    // Checked for each channel, so a locked member of a group is passed over while the others
    // change.
    if (channel < channelCount() && isChangeable(channel, choice))
        choices_[std::size_t(channel)] = choice;
}

void ChannelTypes::tick(int channel, int choice, bool on)
{
    if (!isChangeable(channel, choice))
        return;
    // Network channels are switched on or off all together, whichever of them was ticked.
    if (!isAnalog(channel)) {
        for (int other = analogCount_; other < channelCount(); ++other)
            choices_[std::size_t(other)] = on ? network() : -1;
    } else if (on) {
        const Range together = group(channel, choice);
        for (int other = together.min; other <= together.max; ++other)
            set(other, choice);
    }
    // An analog channel always keeps one.
}

void ChannelTypes::tickAll(int choice)
{
    for (int channel = 0; channel < channelCount(); ++channel) {
        if (isOffered(channel, choice))
            set(channel, choice);
    }
}

bool ChannelTypes::isChanged() const
{
    for (int channel = 0; channel < channelCount(); ++channel) {
        if (choice(channel) != storedChoice(channel))
            return true;
    }
    return false;
}

bool ChannelTypes::enablesNetwork() const
{
    for (int channel = analogCount_; channel < channelCount(); ++channel) {
        if (choice(channel) != storedChoice(channel) && choice(channel) == network())
            return true;
    }
    return false;
}

bool ChannelTypes::hasNetworkOn() const
{
    // Looks at the stored configuration, not at choices_, so ticks that aren't saved yet make no
    // difference.
    for (int channel = analogCount_; channel < channelCount(); ++channel) {
        if (cfg_.modes[std::size_t(channel)].resolution.type == CJTChannelMode::Network)
            return true;
    }
    return false;
}

void ChannelTypes::store(CJTChnModeCfgEx& cfg) const
{
    for (int channel = 0; channel < channelCount(); ++channel) {
        const int chosen = choice(channel);
        // An unchanged channel keeps its resolution, even one that isn't offered. Its choice is
        // -1, which could not index analogResolutions below.
        if (chosen == storedChoice(channel))
            continue;
        CJTResolutionInfo& resolution = cfg.modes[std::size_t(channel)].resolution;
        if (!isAnalog(channel)) {
            resolution.type = chosen == network() ? CJTChannelMode::Network : CJTChannelMode::Off;
            resolution.videoFormat = 0;
        } else {
            resolution = chosen == network() ? cfg.digitResolutions.front()
                                             : cfg.analogResolutions[std::size_t(chosen)];
        }
    }
}
