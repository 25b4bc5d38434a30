#include "pages/channel/encodingoptions.h"

#include "page/resolutions.h"

#include <cmath>
#include <limits>

namespace {

constexpr int allStreams[] = {MainStream, AlarmStream, SubStream, ThirdStream};
constexpr int secondStreams[] = {SubStream, ThirdStream};

bool isSecond(int stream)
{
    return stream == SubStream || stream == ThirdStream;
}

int tableStream(int stream)
{
    return stream == AlarmStream ? int(MainStream) : stream;
}

double area(const CJTSize& size)
{
    return double(size.width) * size.height;
}

bool isSameName(const CJTSize& a, const CJTSize& b)
{
    return a.isValid() && b.isValid()
        && resolutionLabel(a.width, a.height, 0, false) == resolutionLabel(b.width, b.height, 0, false);
}

bool offersValue(const std::vector<Choice>& choices, int value)
{
    return std::any_of(choices.begin(), choices.end(), [value](const Choice& each) { return each.value == value; });
}

bool hasOtherPicture(const CJTChnCodeCfg& a, const CJTChnCodeCfg& b, int stream)
{
    return !(a.stream(stream).size() == b.stream(stream).size()) || a.stream(stream).fps != b.stream(stream).fps;
}

// The sub and the third stream keep their resolution where it still fits beside the others.
template <class Choose>
void fitSecondStreams(CJTChnCodeCfg& channel, Choose instead)
{
    for (int stream : secondStreams) {
        CJTStreamCfg& second = channel.stream(stream);
        const std::vector<CJTResolutionInfo> options = resolutionOptions(channel, stream);
        if (!second.exists || options.empty())
            continue;
        const CJTResolutionInfo* kept = findResolution(options, second.size());
        second.resolution = kept ? *kept : *instead(options, second.size());
    }
}

// After a change: the stream runs no faster than it can, and keeps its quality.
void settleStream(const CJTChnCodeCfg& before, CJTChnCodeCfg& channel, int stream)
{
    if (!channel.stream(stream).exists)
        return;
    channel.stream(stream).fps = frameRate(channel, stream);
    if (hasOtherPicture(before, channel, stream) && !isTypedBitrate(before, stream))
        chooseQuality(channel, stream, currentQuality(before, stream));
}

// The changed stream gives way first.
void settle(const CJTChnCodeCfg& before, CJTChnCodeCfg& channel, int changed)
{
    for (int stream : {changed, int(MainStream), int(AlarmStream), int(SubStream), int(ThirdStream)})
        settleStream(before, channel, stream);
}

}

std::vector<Choice> compressionChoices(const CJTChnCodeCfg& channel, int stream)
{
    return offered({{"H.264", Compression::H264}, {"H.265", Compression::H265}, {"MJPEG", Compression::Mjpeg}},
                   channel.stream(tableStream(stream)).compressionMask);
}

int offeredCompression(int compression)
{
    const bool isProfile = compression == Compression::H264Baseline || compression == Compression::H264High;
    return isProfile ? int(Compression::H264) : compression;
}

std::vector<Choice> profileChoices(const CJTChnCodeCfg& channel, int stream)
{
    const struct {
        int compression;
        int code;
        Choice choice;
    } profiles[] = {
        {Compression::H264, Compression::H264Baseline, {"K6652_Baseline", 0}},
        {Compression::H264, Compression::H264, {"K6653_MainProfile", 1}},
        {Compression::H264, Compression::H264High, {"K6654_HighProfile", 2}},
        {Compression::H265, Compression::H265, {"K6653_MainProfile", 1}},
    };
    std::vector<Choice> choices;
    const int compression = offeredCompression(channel.stream(stream).compression);
    const quint32 mask = channel.stream(tableStream(stream)).compressionMask;
    for (const auto& profile : profiles) {
        if (channel.stream(stream).profileOffered && profile.compression == compression && testBit(mask, profile.code))
            choices.push_back(profile.choice);
    }
    return choices;
}

std::vector<CJTResolutionInfo> resolutionOptions(const CJTChnCodeCfg& channel, int stream)
{
    std::vector<CJTResolutionInfo> options = channel.mainResolutions;
    if (isSecond(stream)) {
        const CJTSize mainSize = channel.stream(MainStream).size();
        const CJTSize alarmSize = channel.stream(AlarmStream).size();
        const auto* besideMain = channel.otherResolutions(stream, mainSize);
        const auto* besideAlarm = channel.otherResolutions(stream, alarmSize.isValid() ? alarmSize : mainSize);
        if (!besideMain || !besideAlarm)
            return {};
        options.clear();
        for (const CJTResolutionInfo& each : *besideMain) {
            if (findBy(*besideAlarm, &CJTResolutionInfo::size, each.size))
                options.push_back(each);
        }
    }
    std::stable_sort(options.begin(), options.end(),
                     [](const auto& a, const auto& b) { return area(a.size) < area(b.size); });
    return options;
}

const CJTResolutionInfo* findResolution(const std::vector<CJTResolutionInfo>& options, const CJTSize& size)
{
    // Two sizes on offer may share a name.
    if (const CJTResolutionInfo* same = findBy(options, &CJTResolutionInfo::size, size))
        return same;
    const auto found = std::find_if(options.begin(), options.end(),
                                    [&](const CJTResolutionInfo& each) { return isSameName(each.size, size); });
    return found == options.end() ? nullptr : &*found;
}

const CJTResolutionInfo* nearestResolution(const std::vector<CJTResolutionInfo>& options, const CJTSize& size)
{
    const auto nearest = std::min_element(options.begin(), options.end(), [&](const auto& a, const auto& b) {
        return std::abs(area(a.size) - area(size)) < std::abs(area(b.size) - area(size));
    });
    return nearest == options.end() ? nullptr : &*nearest;
}

int frameRateLimit(const CJTChnCodeCfg& channel, int stream)
{
    const auto limitWith = [&](int first) {
        std::array<int, 3> fps{};
        std::array<CJTSize, 3> sizes;
        std::size_t i = 0;
        for (int each : {first, int(SubStream), int(ThirdStream)}) {
            fps[i] = channel.stream(each).fps;
            sizes[i++] = channel.stream(each).size();
        }
        return channel.maxFps(fps, sizes)[isSecond(stream) ? std::size_t(stream - 1) : 0];
    };
    if (!isSecond(stream))
        return limitWith(stream);
    const int limit = limitWith(MainStream);
    return channel.stream(AlarmStream).exists ? std::min(limit, limitWith(AlarmStream)) : limit;
}

int frameRate(const CJTChnCodeCfg& channel, int stream)
{
    const int fps = channel.stream(stream).fps;
    const int limit = frameRateLimit(channel, stream);
    return limit > 0 && (fps < 1 || fps > limit) ? limit : fps;
}

std::optional<int> forcedControl(const CJTStreamCfg& stream)
{
    if (stream.plusEnable)
        return BitRateControl::Variable;
    const auto controls = stream.ability ? stream.ability->encodeCtrl : std::map<int, int>();
    const auto control = controls.find(offeredCompression(stream.compression));
    if (control == controls.end() || control->second < 1 || control->second > 2)
        return {};
    return control->second == 1 ? BitRateControl::Constant : BitRateControl::Variable;
}

Range gopRange(const CJTStreamCfg& stream)
{
    const Range range = stream.ability ? stream.ability->gopRange : Range();
    return range.min < range.max ? range : Range{10, 100};
}

Bitrates bitrates(const CJTChnCodeCfg& channel, int stream)
{
    Bitrates offered;
    for (int quality = 0; quality < int(offered.size()); ++quality)
        offered[std::size_t(quality)] = channel.bitrate(tableStream(stream), channel.stream(stream).size(), quality,
                                                        frameRate(channel, stream));
    return offered;
}

int nearestQuality(const Bitrates& offered, int bitrate)
{
    const auto distance = [bitrate](int each) {
        return each > 0 ? std::abs(qint64(each) - bitrate) : std::numeric_limits<qint64>::max();
    };
    const auto nearest = std::min_element(offered.begin(), offered.end(),
                                          [&](int a, int b) { return distance(a) < distance(b); });
    return int(nearest - offered.begin());
}

int currentQuality(const CJTChnCodeCfg& channel, int stream)
{
    const CJTStreamCfg& current = channel.stream(stream);
    const Bitrates offered = bitrates(channel, stream);
    const int* named = elementAt(offered, current.quality);
    return named && *named == current.bitrate ? current.quality : nearestQuality(offered, current.bitrate);
}

Range qualityRange(const CJTChnCodeCfg& channel, int stream, int quality)
{
    return channel.bitrateRange(tableStream(stream), channel.stream(stream).size(), quality);
}

Range freeBitrates(const CJTChnCodeCfg& channel, int stream)
{
    const auto& ability = channel.stream(tableStream(stream)).ability;
    if (ability && !(ability->freeBitrateRange == Range()))
        return ability->freeBitrateRange;
    const std::vector<CJTResolutionInfo> sizes = resolutionOptions(channel, stream);
    if (sizes.empty())
        return {};
    return {channel.bitrate(tableStream(stream), sizes.front().size, 0, 1),
            channel.bitrate(tableStream(stream), sizes.back().size, CJTChnCodeCfg::Qualities - 1,
                            frameRateLimit(channel, stream))};
}

bool isTypedBitrate(const CJTChnCodeCfg& channel, int stream)
{
    const Bitrates offered = bitrates(channel, stream);
    const int bitrate = channel.stream(stream).bitrate;
    return channel.freeBitrate && bitrate > 0
        && std::find(offered.begin(), offered.end(), bitrate) == offered.end();
}

void chooseCompression(CJTChnCodeCfg& channel, int stream, int compression)
{
    CJTStreamCfg& changed = channel.stream(stream);
    changed.compression = compression;
    const std::vector<Choice> profiles = profileChoices(channel, stream);
    if (!profiles.empty() && !offersValue(profiles, changed.profile))
        changed.profile = profiles.front().value.toInt();
    changed.brc = forcedControl(changed).value_or(changed.brc);
}

void chooseProfile(CJTStreamCfg& stream, int profile)
{
    stream.profile = profile;
    stream.compression = offeredCompression(stream.compression);
}

void chooseResolution(CJTChnCodeCfg& channel, int stream, const CJTSize& size)
{
    const std::vector<CJTResolutionInfo> options = resolutionOptions(channel, stream);
    const CJTResolutionInfo* chosen = findBy(options, &CJTResolutionInfo::size, size);
    if (!chosen)
        return;
    const CJTChnCodeCfg before = channel;
    channel.stream(stream).resolution = *chosen;
    if (!isSecond(stream))
        fitSecondStreams(channel, [](const auto& left, const CJTSize&) { return &left.front(); });
    settle(before, channel, stream);
}

void chooseFrameRate(CJTChnCodeCfg& channel, int stream, int fps)
{
    const CJTChnCodeCfg before = channel;
    channel.stream(stream).fps = fps;
    settle(before, channel, stream);
}

void chooseQuality(CJTChnCodeCfg& channel, int stream, int quality)
{
    channel.stream(stream).quality = quality;
    const Bitrates offered = bitrates(channel, stream);
    const int* bitrate = elementAt(offered, quality);
    if (bitrate && *bitrate > 0)
        channel.stream(stream).bitrate = *bitrate;
}

void chooseBitrate(CJTChnCodeCfg& channel, int stream, int bitrate)
{
    const Bitrates offered = bitrates(channel, stream);
    channel.stream(stream).bitrate = bitrate;
    const int quality = nearestQuality(offered, bitrate);
    if (offered[std::size_t(quality)] == bitrate)
        channel.stream(stream).quality = quality;
}

void switchPlus(CJTStreamCfg& stream, bool on)
{
    stream.plusEnable = on;
    stream.brc = forcedControl(stream).value_or(stream.brc);
}

void alarmFollowsMain(CJTChnCodeCfg& channel, const CJTChnCodeCfg& before)
{
    const CJTStreamCfg& main = channel.stream(MainStream);
    CJTStreamCfg& alarm = channel.stream(AlarmStream);
    if (!alarm.exists)
        return;
    const auto follow = [&](auto... fields) {
        const bool isEdited = (!(main.*fields == before.stream(MainStream).*fields) || ...);
        const bool isOther = (!(alarm.*fields == main.*fields) || ...);
        if (isEdited)
            ((alarm.*fields = main.*fields), ...);
        return isEdited && isOther;
    };
    const CJTChnCodeCfg unsettled = channel;
    follow(&CJTStreamCfg::audioEnable);
    if (follow(&CJTStreamCfg::compression, &CJTStreamCfg::profile))
        alarm.brc = forcedControl(alarm).value_or(alarm.brc);
    if (follow(&CJTStreamCfg::resolution)) {
        fitSecondStreams(channel, nearestResolution);
        settleStream(unsettled, channel, AlarmStream);
    }
}

bool needsRestart(const CJTChnCodeCfg& before, const CJTChnCodeCfg& after)
{
    return std::any_of(std::begin(allStreams), std::end(allStreams), [&](int stream) {
        const auto* list = isSecond(stream) ? after.otherResolutions(stream, after.stream(MainStream).size())
                                            : &after.mainResolutions;
        if (!list || !after.stream(stream).exists)
            return false;
        const auto* old = findBy(*list, &CJTResolutionInfo::size, before.stream(stream).size());
        const auto* now = findBy(*list, &CJTResolutionInfo::size, after.stream(stream).size());
        return old && now && old->group != now->group;
    });
}

namespace {

// From one stream of a channel to the same of another.
struct StreamCopy {
    CJTChnCodeCfg& channel;
    CJTStreamCfg& target;
    const CJTStreamCfg& source;
    int stream;

    void takeCompression() const
    {
        const int wanted = source.compression;
        if (wanted == Compression::Mjpeg)
            return; // chosen for single channels only
        const bool isProfile = wanted != offeredCompression(wanted);
        const bool staysH264 = isProfile && offeredCompression(target.compression) == Compression::H264;
        const bool mayChange = staysH264 || target.compressionEditable;
        const bool mayTakeProfile = stream == MainStream && target.profileOffered && target.profileEditable;
        if (testBit(target.compressionMask, wanted) && mayChange && (!isProfile || mayTakeProfile)
            && offersValue(compressionChoices(channel, stream), offeredCompression(wanted)))
            chooseCompression(channel, stream, wanted);
    }

    void takeProfile() const
    {
        if (target.profileEditable && offersValue(profileChoices(channel, stream), source.profile))
            target.profile = source.profile;
    }

    void takeResolution() const
    {
        const std::vector<CJTResolutionInfo> options = resolutionOptions(channel, stream);
        if (const CJTResolutionInfo* same = findBy(options, &CJTResolutionInfo::size, source.size()))
            target.resolution = *same;
    }

    void takeFrameRate() const
    {
        if (source.fps <= frameRateLimit(channel, stream))
            target.fps = source.fps;
    }

    void takeBitrate() const
    {
        if (target.brcEditable)
            target.brc = source.brc;
        target.brc = forcedControl(target).value_or(target.brc);
        const Bitrates offered = bitrates(channel, stream);
        if (channel.freeBitrate && freeBitrates(channel, stream).contains(source.bitrate)) {
            target.bitrate = source.bitrate;
            target.quality = source.quality;
        } else if (target.brc == BitRateControl::Variable) {
            chooseQuality(channel, stream, source.quality);
        } else if (std::count(offered.begin(), offered.end(), source.bitrate)) {
            chooseBitrate(channel, stream, source.bitrate);
        }
    }

    void takeGop() const
    {
        if (gopRange(target).contains(source.gop))
            target.gop = source.gop;
    }
};

}

void takeEncoding(CJTChnCodeCfg& target, const CJTChnCodeCfg& source, bool isAnalog)
{
    const CJTChnCodeCfg before = target;
    std::vector<StreamCopy> copies;
    for (int stream : allStreams) {
        if (target.stream(stream).exists && source.stream(stream).exists)
            copies.push_back({target, target.stream(stream), source.stream(stream), stream});
    }

    for (const StreamCopy& copy : copies) {
        const bool isAlarm = copy.stream == AlarmStream;
        // The alarm stream of a network camera has no settings of its own.
        const bool hasOwnPicture = !isAlarm || isAnalog;
        if (copy.target.audioEditable && hasOwnPicture)
            copy.target.audioEnable = copy.source.audioEnable;
        if (copy.target.videoEditable && isSecond(copy.stream))
            copy.target.videoEnable = copy.source.videoEnable;
        if (!isAlarm)
            copy.takeCompression();
        if (copy.stream == MainStream || copy.stream == SubStream)
            copy.takeProfile();
        if (hasOwnPicture)
            copy.takeResolution();
        if (!isSecond(copy.stream) && target.stream(MainStream).plusOffered)
            copy.target.plusEnable = copy.source.plusEnable;
        if (copy.stream == MainStream && !isAnalog)
            alarmFollowsMain(target, before);
    }
    fitSecondStreams(target, nearestResolution);
    // What a stream can do depends on the resolutions of all.
    for (const StreamCopy& copy : copies)
        copy.takeFrameRate();
    settle(before, target, MainStream);
    for (const StreamCopy& copy : copies) {
        copy.takeBitrate();
        copy.takeGop();
    }
}
