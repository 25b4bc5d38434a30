#pragma once

#include "platform/base/config.h"
#include "platform/base/values.h"

#include <array>
#include <map>
#include <optional>
#include <vector>

inline namespace brindle {

// JT_CAPTURE_COMP, and the bits of a mask of them.
namespace Compression {
enum { Mjpeg = 5, H264 = 7, H265 = 8, H264Baseline = 23, H264High = 24 };
}

// JT_CAPTURE_BRC.
namespace BitRateControl {
enum { Constant, Variable };
}

// How a channel numbers its streams.
enum StreamNumber { MainStream = 1, SubStream, ThirdStream, AlarmStream };

struct CJTChnAbility {
    Range gopRange;
    Range freeBitrateRange; // 0 to 0 when the device gives none
    bool audioOffered = false;
    std::map<int, int> encodeCtrl; // by compression: 1 only constant bit rate, 2 only variable, else free
};

struct CJTStreamCfg {
    bool exists = false;
    int compression = 0;
    quint32 compressionMask = 0;
    bool compressionEditable = false;
    int profile = 0; // 0 baseline, 1 main, 2 high
    bool profileOffered = false;
    bool profileEditable = false;
    bool videoEnable = false;
    bool videoEditable = false;
    bool audioEnable = false;
    bool audioEditable = false;
    std::optional<CJTResolutionInfo> resolution;
    int fps = 0;
    int brc = BitRateControl::Constant;
    bool brcEditable = false;
    int quality = 0; // 0 lowest to 5 best
    int bitrate = 0; // kbit/s
    int gop = 0;
    bool plusOffered = false; // H.264+ and H.265+
    bool plusEnable = false;
    std::optional<CJTChnAbility> ability;

    CJTSize size() const { return resolution ? resolution->size : CJTSize(); }
};

// What a stream may show while the main stream has a certain size.
struct CJTOtherStreamResolutionType {
    int stream = 0;
    CJTSize mainSize;
    std::vector<CJTResolutionInfo> resolutions;
};

// What a channel's encoder can do at once.
struct EncoderPower {
    qint64 pixelsPerSecond = 0; // of all streams together
    int fps = 0;                // of one stream
    int bitratePercent = 100;   // of what others offer for the same picture
};

struct CJTChnCodeCfg {
    static constexpr int Qualities = 6;

    quint32 audioHideMask = 0;
    bool freeBitrate = false; // any bit rate may be typed
    std::vector<CJTResolutionInfo> mainResolutions;
    std::vector<CJTOtherStreamResolutionType> otherStreamResolutions;
    std::array<CJTStreamCfg, 4> streams;
    EncoderPower power;

    CJTStreamCfg& stream(int number) { return streams.at(std::size_t(number - 1)); }
    const CJTStreamCfg& stream(int number) const { return streams.at(std::size_t(number - 1)); }

    // Null when the device knows nothing about the main stream's size.
    const std::vector<CJTResolutionInfo>* otherResolutions(int stream, const CJTSize& mainSize) const;

    // The highest frame rate for each of three streams that run together, beside the rates of the other two.
    std::array<int, 3> maxFps(const std::array<int, 3>& fps, const std::array<CJTSize, 3>& sizes) const;
    // In kbit/s; -1 for a picture that can't be encoded.
    int bitrate(int stream, const CJTSize& size, int quality, int fps) const;
    // What the quality takes, depending on how much moves in the picture.
    Range bitrateRange(int stream, const CJTSize& size, int quality) const;
};

struct CJTCodeCfg : ChannelRecords<CJTCodeCfg, CJTChnCodeCfg> {};

struct CoaxAudioInfo : ConfigRecord<CoaxAudioInfo> {
    enum Source { Local, Coaxial };

    int source = Local;
    quint32 supportMask = 0;
};

struct CJTChannelZeroCfg : ConfigRecord<CJTChannelZeroCfg> {
    struct BitRate {
        int value = 0;
        QString text;
    };

    bool enable = false;
    Ranged frameRate;
    int maxBitRate = 0;
    std::vector<BitRate> bitRates;
};

struct CJTAAuxoutInfo {
    int outType = 0;
    QString name;
    bool enable = false; // can show channels in turn
    int interval = 0;    // seconds for each
    quint32 selectMask = 0;
    quint32 availableMask = 0;
};

struct CJTCVBSCfg : ConfigRecord<CJTCVBSCfg> {
    int currentOutType = 0;
    std::vector<CJTAAuxoutInfo> outputs;
};

struct ImageStitchingConfig : ConfigRecord<ImageStitchingConfig> {
    bool supported = false;
    Ranged distance; // metres
};

struct CJTAudioEncode {
    enum Ability { Input = 1, Volume = 2, NoiseReduction = 4 };
    enum Source { LineIn, MicIn };

    QString name;
    int index = 0;
    int volume = 0; // 0 to 100
    quint32 abilities = 0;
    int inputSource = LineIn;
    bool noiseReduction = false;
    bool lineIn = false;
    bool micIn = false;
};

struct CJTChannelAudioCfg : ConfigRecord<CJTChannelAudioCfg> {
    int channel = 0;
    int currentEncode = 0;
    std::vector<CJTAudioEncode> encodings;

    qint64 requestKey() const override { return channel; }
};

}
