/*
 * Fills a simulated device with its encoding, channel state, audio and video output settings.
 * putEncoding takes the number and kind of the channels from the stored device info and builds a
 * record per channel. The variety comes from the channel number, mostly by remainders, so a given
 * channel looks the same in every run. Two of the settings get a handler that accepts only part of
 * what is written; the preview of channel zero gets one that restores it.
 */
#include "simulator/contents.h"

#include "platform/config/channels.h"
#include "platform/config/encode.h"
#include "platform/device/context.h"

namespace {

// One bit per compression, at the position of its enum value; encoding takes single bits out of it
// again.
constexpr quint32 allCompressions = 1 << Compression::Mjpeg | 1 << Compression::H264 | 1 << Compression::H265
    | 1 << Compression::H264Baseline | 1 << Compression::H264High;

CJTResolutionInfo resolution(int width, int height, int group)
{
    CJTResolutionInfo info;
    info.valid = true;
    info.size = {width, height};
    info.group = group;
    return info;
}

CJTChnAbility streamAbility(bool wideRange)
{
    CJTChnAbility ability;
    // An empty range stands for a stream without a choice here; encoding gives it to the sub
    // stream, which still has a gop of 20.
    ability.gopRange = wideRange ? Range{10, 200} : Range{};
    ability.audioOffered = true;
    ability.encodeCtrl = {{Compression::Mjpeg, 1}};
    return ability;
}

CJTStreamCfg stream(const CJTResolutionInfo& resolution, int fps)
{
    CJTStreamCfg stream;
    stream.exists = true;
    stream.compression = Compression::H265;
    stream.compressionMask = allCompressions;
    stream.compressionEditable = true;
    stream.profile = 1;
    stream.profileOffered = stream.profileEditable = true;
    stream.videoEnable = stream.videoEditable = true;
    stream.audioEnable = stream.audioEditable = true;
    stream.resolution = resolution;
    stream.fps = fps;
    stream.brcEditable = true;
    stream.quality = 3;
    stream.gop = 20;
    stream.ability = streamAbility(true);
    return stream;
}

// Analog channels differ in what their inputs take, network channels in their cameras.
CJTChnCodeCfg encoding(int channel, bool network, bool camera)
{
    // Of four neighbouring analog channels, the first two take the large pictures and the second
    // also has a free bitrate. For channels 0 to 3 the bitrate percentages are 100, 120, 100 and
    // 120; a network channel has 80 whatever its number.
    const bool large = camera || channel % 4 < 2;
    CJTChnCodeCfg cfg;
    cfg.freeBitrate = camera || channel % 4 == 1;
    cfg.power.fps = 25;
    cfg.power.pixelsPerSecond = large ? 84'000'000 : 60'000'000;
    cfg.power.bitratePercent = network ? 80 : channel % 2 ? 120 : 100;

    // The larger ones need the encoder to start anew.
    cfg.mainResolutions = {resolution(1920, 1080, 0), resolution(1280, 720, 0), resolution(960, 576, 0),
                           resolution(704, 576, 0)};
    if (large) {
        cfg.mainResolutions.push_back(resolution(2560, 1440, 1));
        cfg.mainResolutions.push_back(resolution(3840, 2160, 1));
    }
    // The choice for the other streams depends on the main one. At 1920 x 1080 the sub stream has
    // four sizes, at 3840 x 2160 only 704 x 576 and 352 x 288, and at the remaining sizes three.
    // The third stream has one size throughout.
    for (const CJTResolutionInfo& main : cfg.mainResolutions) {
        // The largest pictures leave little room for others.
        std::vector<CJTResolutionInfo> others = {resolution(704, 576, 0), resolution(352, 288, 0)};
        if (main.size.width < 3840)
            others.push_back(resolution(640, 480, 0));
        if (main.size.width == 1920)
            others.push_back(resolution(1280, 720, 0));
        cfg.otherStreamResolutions.push_back({SubStream, main.size, others});
        cfg.otherStreamResolutions.push_back({ThirdStream, main.size, {resolution(352, 288, 0)}});
    }

    cfg.stream(MainStream) = stream(cfg.mainResolutions[0], 25);
    cfg.stream(SubStream) = stream(resolution(704, 576, 0), 15);
    cfg.stream(SubStream).compression = Compression::H264;
    cfg.stream(SubStream).ability = streamAbility(false);
    // Every fourth channel has no alarm stream, and analog channels of a recorder have no third
    // one. Such streams are never assigned, so their exists flag keeps its initial value.
    if (channel % 4 != 3)
        cfg.stream(AlarmStream) = stream(cfg.mainResolutions[0], 25);
    if (camera || network)
        cfg.stream(ThirdStream) = stream(resolution(352, 288, 0), 10);
    for (int number : {MainStream, AlarmStream})
        cfg.stream(number).plusOffered = channel % 2 == 0;
    // The mask is narrowed after the stream has been assigned, as the assignment would bring the
    // full mask back.
    if (network)
        cfg.stream(MainStream).compressionMask &= ~quint32(1 << Compression::Mjpeg);
    // Comes last because the bitrate is worked out from the size, quality and frame rate set
    // above, through the record they belong to. A stream that does not exist gets 0.
    for (int number : {MainStream, SubStream, ThirdStream, AlarmStream}) {
        CJTStreamCfg& each = cfg.stream(number);
        each.bitrate = each.exists ? cfg.bitrate(number, each.size(), each.quality, each.fps) : 0;
    }
    return cfg;
}

CJTChannelState channelState(int channel, bool network)
{
    using State = CJTChannelState;
    // Network channels go through these eight states in turn, so channels 2 and 10 are both not
    // connected. Analog channels always count as connected.
    constexpr int ofCameras[] = {State::Connected,    State::Connected,     State::NotConnected, State::Connected,
                                 State::Unauthorised, State::NotConfigured, State::Disabled,     State::Connecting};
    State state;
    state.state = network ? ofCameras[channel % 8] : int(State::Connected);
    // Counts from one with at least two digits: channel 0 becomes "Camera 01".
    state.channelName = QString("Camera %1").arg(channel + 1, 2, 10, QChar('0'));
    state.motion = {true, channel % 3 != 2, channel == 1};
    state.occlusion = {!network, channel % 4 == 0, false};
    state.videoLoss = {!network, true, channel == 3};
    // A channel without a connection reports no resolutions.
    if (state.state == State::Connected)
        state.resolutions = {resolution(1920, 1080, 0), resolution(704, 576, 0)};
    return state;
}

CJTChannelAudioCfg audio(int channel, bool network)
{
    CJTAudioEncode encode;
    encode.name = "G.711A";
    encode.abilities = CJTAudioEncode::Input | CJTAudioEncode::Volume | CJTAudioEncode::NoiseReduction;
    encode.volume = 60;
    encode.lineIn = true;
    encode.micIn = !network;
    CJTChannelAudioCfg cfg;
    cfg.channel = channel;
    // Three copies of the same encoding, of which the second and third are then changed. What is
    // not changed carries over, such as the inputs and, for the third, the volume of 60. The index
    // is set at the end because the copies share it until then.
    cfg.encodings = {encode, encode, encode};
    cfg.encodings[1].name = "AAC";
    cfg.encodings[1].volume = 45;
    cfg.encodings[1].noiseReduction = true;
    cfg.encodings[2].name = "G.726";
    cfg.encodings[2].abilities = CJTAudioEncode::Input;
    for (int i = 0; i < 3; ++i)
        cfg.encodings[std::size_t(i)].index = i;
    return cfg;
}

// Used both for the initial setting and by the restore handler, so the two cannot drift apart.
CJTChannelZeroCfg channelZero()
{
    CJTChannelZeroCfg zero;
    zero.enable = true;
    zero.frameRate = {12, 1, 25};
    zero.maxBitRate = 1024;
    for (int rate : {256, 512, 768, 1024, 1536, 2048})
        zero.bitRates.push_back({rate, QString::number(rate)});
    return zero;
}

CJTCVBSCfg cvbs()
{
    CJTCVBSCfg cfg;
    cfg.outputs = {{0, "CVBS 1", true, 10, 0b1111, 0xffff}, {1, "CVBS 2", true, 20, 0b0101, 0x00ff},
                   {2, "Spot", false, 0, 0, 0}};
    return cfg;
}

// What the newer interface is sent beside the setting itself is not meant.
template <class Record, class Take>
void keepAbilities(SimulatedDevice& device, CgiItem item, Take take)
{
    // One handler serves the item for all channels, with the key of the call choosing the record.
    // A write starts from the stored record and lets take copy only what may be set, so a sender
    // that leaves the abilities blank does not erase them.
    device.handle(item, [&device, item, take](const DeviceCall& call, IJTConfig* in, IJTConfig* out) {
        auto stored = device.stored<Record>(item, call.cgi->key);
        if (!call.writes)
            return out->take(stored, stored) ? int(DeviceResult::Ok) : int(DeviceResult::WrongObject);
        take(stored, dynamic_cast<const Record&>(*in));
        device.put(item, call.cgi->key, stored);
        return int(DeviceResult::Ok);
    });
}

}

void putEncoding(SimulatedDevice& device, bool camera)
{
    const auto info = device.stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
    CJTCodeCfg encodings;
    CJTChannelsState states;
    // The audio record names its channel itself, the two newer items are stored with the channel
    // as key, and encodings and states are gathered in one object each, which is put only after
    // the loop.
    for (int channel = 0; channel < info.channelCount(); ++channel) {
        const bool network = info.IsDigitChannel(channel);
        encodings.records[channel] = encoding(channel, network, camera);
        states.records[channel] = channelState(channel, network);
        device.put(JTDeviceIoCode::GetChannelAudioCfg, audio(channel, network));

        ImageStitchingConfig stitching;
        stitching.supported = channel % 4 != 2;
        stitching.distance = {12, 2, 200};
        device.put(CgiItem::ImageStitchingConfig, channel, stitching);
        CoaxAudioInfo source;
        source.supportMask = network ? 0 : 0b11;
        device.put(CgiItem::CoaxAudio, channel, source);
    }
    // Only the distance itself is taken over; whether stitching is supported, and the limits of
    // the distance, remain as put above.
    keepAbilities<ImageStitchingConfig>(device, CgiItem::ImageStitchingConfig, [](auto& stored, const auto& sent) {
        stored.distance.value = sent.distance.value;
    });
    keepAbilities<CoaxAudioInfo>(device, CgiItem::CoaxAudio,
                                 [](auto& stored, const auto& sent) { stored.source = sent.source; });
    device.put(JTDeviceIoCode::GetCodeCfg, encodings);
    device.put(JTDeviceIoCode::GetChannelsState, states);

    device.put(JTDeviceIoCode::GetCVBSCfg, cvbs());
    device.put(JTDeviceIoCode::GetChannelZeroCfg, channelZero());
    device.handle(JTDeviceIoCode::RestoreChannelZeroDefault, [&device](const DeviceCall&, IJTConfig*, IJTConfig*) {
        device.put(JTDeviceIoCode::GetChannelZeroCfg, channelZero());
        return int(DeviceResult::Ok);
    });
}
