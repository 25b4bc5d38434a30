#pragma once

#include "platform/base/config.h"
#include "platform/base/values.h"

#include <array>
#include <optional>

inline namespace brindle {

// What a profile lets the user set: bits of CJTImageInfo::abilityMask.
enum class ImageAbility {
    Exposure = 8, Backlight = 11, WideDynamicRange = 12, Iris = 13, DayNight = 15, Mirror = 16, NoiseReduction = 17,
    Defog = 18, SmartLight = 22, InfraredLamp = 23, Rotation = 25, CameraDelay = 26, WhiteBalance = 27,
    ColorByPeriod = 30,
};

// Bits of CJTImageInfo::abilityMask2.
enum class ImageAbility2 {
    InputMode = 0, NoiseList = 1, InfraredBeams = 2, CameraDelay = 3, CgiSchedule = 6, WarmLimit = 7, Delay = 8,
    WarmBeams = 9, WarmSides = 10, Schedule = 11,
};

namespace ImageMode {
enum : int { Auto, Regular, General };
}

namespace DayPart {
enum : int { General, Day, Night };
}

namespace ExposureMode {
enum : int { Auto, Manual, Range, Ans, Plates };
}

namespace IrisMode {
enum : int { Auto, Manual, Fixed };
}

namespace BacklightMode {
enum : int { Off, Area, Highlights };
}

namespace WdrMode {
enum : int { Off, On, Hdr, Highlights, Digital, Wide };
}

// How many pictures the sensor takes.
namespace InputMode {
enum : int { Off, Normal, Fast };
}

namespace LampMode {
enum : int { Off, Manual, Auto };
}

namespace FillLight {
enum : int { Infrared, Warm, Smart, Scheduled };
}

// A week in which lights take turns, with up to six periods a day. Periods end with the second before the next.
struct IllumWeek {
    static constexpr std::size_t PeriodsPerDay = 6;

    struct Period {
        int light = 0;
        CJTTime begin;
        CJTTime end;
        bool enable = false;

        auto tie() const { return std::tie(light, begin, end, enable); }
    };
    std::array<std::vector<Period>, 7> days; // from Sunday

    auto tie() const { return std::tie(days); }
};

// The schedule in an image profile has numbers of its own for the lights.
struct CJTCameraIllScheduleCfg : IllumWeek {
    enum Light { Smart, Infrared, Warm };
};

struct CJTCameraEffectCfg {
    int brightness = 50;
    int contrast = 50;
    int saturation = 50;
    int sharpness = 50;
    int hue = 50;

    auto tie() const { return std::tie(brightness, contrast, saturation, sharpness, hue); }
};

// One profile of a channel: what the picture is like in one mode, by day or by night. A mask says which values its
// mode can have.
struct CJTImageInfo : CJTCameraEffectCfg {
    quint32 abilityMask = 0;
    quint32 abilityMask2 = 0;

    int noiseSetting = 0;
    int noiseSettingMax = 0;
    std::array<CJTCameraEffectCfg, 2> color; // by time period
    int colorSection = 0;
    CJTTime periodStart; // of the first period; the second is the rest of the day
    CJTTime periodEnd;

    int exposureMode = 0;
    quint32 exposureModeMask = 0;
    int lprMode = 0; // 0 day, 1 night
    bool perModeValues = false;
    std::vector<int> expTimes; // parts of a second; the fields below are places in this list
    int expTimeFirst = 0;      // that is offered
    int expTimeManual = 0;
    int expTimeAuto = 0;
    int expTimeLprDay = 0;
    int expTimeLprNight = 0;
    Ranged gain;
    int gainLprDay = 0;
    int gainLprNight = 0;
    int antiFlicker = 0; // 0 50 Hz, 1 60 Hz, 2 outdoors
    quint32 antiFlickerMask = 0;
    int exposureCompensation = 0;
    int irisMode = 0;
    quint32 irisMask = 0;
    Ranged iris;
    bool irisLevelInAuto = false;

    int backlightMode = 0;
    quint32 backlightMask = 0;
    Ranged backlightLevel;
    bool customBacklightArea = false;
    CJTPosition backlightArea;
    bool backlightActive = false;
    int wdrMode = 0;
    quint32 wdrMask = 0;
    Ranged wdrLevel;
    int wdrLevelD = 0; // of digital wide dynamic range
    bool wdrConfirm = false;
    int wbMode = 0; // 0 automatic, 1 manual, 2 locked
    quint32 wbMask = 0;
    Ranged wbRedGain;
    Ranged wbBlueGain;

    int dayNightMode = 0; // 0 automatic, 1 colour, 2 black and white
    quint32 dayNightModeMask = 0;
    int switchingMode = 0;
    quint32 switchingModeMask = 0;
    Ranged sensitivity;
    bool sensitivityAltUsed = false;
    int sensitivityAlt = 0;
    Ranged filterTime;

    bool fillLightTypeSelectable = false;
    int fillLightType = 0;
    quint32 fillLightTypeMask = 0;
    int preventExposure = 0;
    int fillLightMode = 0;
    quint32 fillLightModeMask = 0;
    quint32 fillLightLevelMask = 0; // modes with a level
    Range fillLightLevelRange;
    int fillLightHighBeam = 0;
    int fillLightShortBeam = 0;
    int fillLightBeamTotal = 0;
    int warmLightMode = 0;
    quint32 warmLightModeMask = 0;
    Range warmLevelRange;
    int warmLevelLeft = 0; // or the high beam
    int warmLevelRight = 0; // or the low beam
    Range warmLimitRange;
    int warmLimitLeft = 0;
    int warmLimitRight = 0;
    int warmBeamTotal = 0;
    Ranged warmDelay;
    int smartIllumMode = 0;
    quint32 smartIllumModeMask = 0;
    Ranged smartIllumLevel;
    Ranged illumDelay;
    CJTCameraIllScheduleCfg illumSchedule;

    int mirrorMode = 0; // 0 off, 1 upside down, 2 left to right, 3 both
    quint32 mirrorMask = 0;
    int rotateMode = 0; // in quarter turns
    quint32 rotateMask = 0;
    int inputMode = 0;
    quint32 inputModeMask = 0;
    bool inputIs30 = false; // or 60 pictures a second, else 25 or 50
    std::vector<int> nrLevels;
    int nrLevel = 0; // one of them
    int defogMode = 0;
    quint32 defogMask = 0;
    int defogLevel = 0;
    int smartLightMode = 0;
    quint32 smartLightMask = 0;
    Ranged smartLightLevel;
    bool smartLightModeHidden = false;
    bool smartLightLevelHidden = false;
    int eis = 0;

    bool offers(ImageAbility ability) const { return testBit(abilityMask, int(ability)); }
    bool offers(ImageAbility2 ability) const { return testBit(abilityMask2, int(ability)); }
};

struct CJTCameraImageChnCfg : ConfigRecord<CJTCameraImageChnCfg> {
    int channel = 0;
    int imageMode = ImageMode::Auto;
    quint32 modeMask = 0;
    bool generalProfileOffered = false;
    bool eisOffered = false;
    bool antiFlickerOffered = false;
    CJTTime dayStart;
    CJTTime dayEnd;
    bool dayNightFollowsMode = false;
    std::map<std::pair<int, int>, CJTImageInfo> profiles; // by image mode and part of the day

    // Null when the channel has no such profile.
    CJTImageInfo* GetImageInfo(int mode, int dayPart)
    {
        const auto found = profiles.find({mode, dayPart});
        return found == profiles.end() ? nullptr : &found->second;
    }
    const CJTImageInfo* GetImageInfo(int mode, int dayPart) const
    {
        return const_cast<CJTCameraImageChnCfg*>(this)->GetImageInfo(mode, dayPart);
    }

    qint64 requestScope() const override { return channel; }
};

struct CJTCameraImageCfg : ChannelRecords<CJTCameraImageCfg, CJTCameraImageChnCfg> {};

// The same week as the newer interface keeps it for a recorder's channel.
struct IlluminationScheduleBlock : ConfigRecord<IlluminationScheduleBlock> {
    enum Light { Smart, Warm, Infrared };

    struct FillLight {
        int mode = 0;
        quint32 modeMask = 0;
        std::vector<Ranged> lights;
        int total = 0;

        auto tie() const { return std::tie(mode, modeMask, lights, total); }
    };
    IllumWeek week;
    std::array<FillLight, 2> fillLights;
    bool preventExposureOffered = false;
};

}
