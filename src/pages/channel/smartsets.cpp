/*
 * Keeps, for each kind of set, the record of the device, the channels stored there and the
 * channels now chosen. take() starts a set from its record, choose() and chooseAll() move its
 * chosen channels within limits() and empty the sets that exclude it, and edited() gives the
 * record to write back.
 */
#include "pages/channel/smartsets.h"

SmartSets::SmartSets(const CJTDeviceInfo& device)
    : analog_(firstChannels(device.analogChannelCount))
    , digital_(firstChannels(device.channelCount()) & ~analog_)
{
}

void SmartSets::take(Kind kind, const CJTSmartChannel* set)
{
    sets_[kind] = {};
    if (!set)
        return;
    ChannelMask channels = set->channels & (analog_ | digital_);
    // Network channels are always part of these sets: their cameras do the work.
    if (kind == Smart || (kind == Body && !set->classMask))
        channels |= digital_;
    sets_[kind] = {true, *set, channels, channels};
}

std::vector<ChannelLimit> SmartSets::limits(Kind kind) const
{
    const CJTSmartChannel& set = sets_[kind].record;
    if (kind == Smart || !set.classMask)
        return {{analog_, set.maxAnalog}};
    return {{analog_ & ~set.classMask, kind == Face ? set.faceUnmaskedLimit : set.bodyUnmaskedLimit},
            {(analog_ | digital_) & set.classMask, kind == Face ? set.faceMaskedLimit : set.bodyMaskedLimit}};
}

bool SmartSets::exclude(Kind a, Kind b) const
{
    // The kinds are 0, 1 and 2, so the sums 1, 2 and 3 tell the pairs apart in either order. Face
    // with itself also makes 2, hence the test for equal kinds below.
    const int pair = a + b == Smart + Face ? CJTSmartChannel::SmartOrFace
        : a + b == Smart + Body            ? CJTSmartChannel::SmartOrBody
                                           : CJTSmartChannel::FaceOrBody;
    return a != b && testBit(sets_[Face].record.exclusionFlags, pair);
}

void SmartSets::choose(Kind kind, ChannelMask channels)
{
    const ChannelMask open = changeable(kind);
    // Channels that can't change keep their state. With 0011 chosen, 0110 open and 0100 asked for,
    // 0001 stays and 0100 joins it: 0101.
    sets_[kind].chosen = (chosen(kind) & ~open) | (channels & open);
    for (const Kind other : all) {
        if (exclude(kind, other))
            sets_[other].chosen &= ~changeable(other);
    }
}

void SmartSets::chooseAll(Kind kind, bool on)
{
    choose(kind, on ? chosen(kind) : 0);
    if (on)
        sets_[kind].chosen = filledUp(limits(kind), chosen(kind));
}

CJTSmartChannel SmartSets::edited(Kind kind) const
{
    CJTSmartChannel set = sets_[kind].record;
    set.channels = chosen(kind);
    return set;
}
