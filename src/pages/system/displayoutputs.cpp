#include "pages/system/displayoutputs.h"

#include "platform/base/values.h"

namespace {

const std::vector<Choice> resolutions = {
    {"800*600", 4},  {"1024*768", 3},  {"1280*720", 2},  {"1280*1024", 1},
    {"1440*900", 5}, {"1920*1080", 0}, {"2560*1440", 7}, {"3840*2160", 6},
};
const std::vector<Choice> resolutionsOfScreens = {
    {"3840*2160", 6}, {"1920*1080", 0}, {"1440*900", 5}, {"1280*1024", 1},
    {"1280*720", 2},  {"1024*768", 3},  {"800*600", 4},
};

constexpr int sameSource = 0;

struct ScreenMode {
    int arrangement;
    int mode;
    const char* outputs[2];
};
constexpr ScreenMode twoScreens[] = {
    {1, 1, {"VGA", "HDMI"}},
    {1, 2, {"HDMI", "VGA"}},
    {2, 1, {"VGA/HDMI1", "HDMI2"}},
    {2, 2, {"HDMI1", "VGA/HDMI2"}},
};

}

std::vector<Choice> outputResolutions(const std::vector<int>& codes)
{
    quint32 mask = 0;
    for (const int code : codes)
        setBit(mask, code, true);
    return offered(resolutions, mask);
}

std::vector<Choice> screenResolutions(quint32 mask)
{
    return offered(resolutionsOfScreens, mask);
}

std::vector<Choice> screenModes(const CJTDisplayMode& display)
{
    // Only devices with a plain VGA output use the older mask, which has a bit for each mode. The extended one has none
    // for the same picture everywhere, and goes before the older one. An empty mask excludes nothing.
    const quint32 mask = display.arrangement == 1 ? display.modeMask : 0;
    const auto allows = [](quint32 modes, int bit) { return modes == 0 || testBit(modes, bit); };

    std::vector<Choice> choices;
    if (allows(mask, sameSource))
        choices.push_back({"K6741_SameSource", sameSource});
    for (const ScreenMode& each : twoScreens) {
        const bool allowed = display.extendedModeMask ? allows(display.extendedModeMask, each.mode - 1)
                                                      : allows(mask, each.mode);
        if (each.arrangement == display.arrangement && allowed)
            choices.push_back({QString("%1, %2").arg(each.outputs[0], each.outputs[1]), each.mode});
    }
    return choices;
}

std::vector<Choice> screenOutputs(const CJTDisplayMode& display)
{
    for (const ScreenMode& each : twoScreens) {
        if (each.arrangement == display.arrangement && each.mode == display.screenMode)
            return {{each.outputs[0], 0}, {each.outputs[1], 1}};
    }
    return {};
}

bool needsRestart(const CJTDisplayMode& before, const CJTDisplayMode& after)
{
    return before.screenMode != after.screenMode
        || !std::equal(before.screens.begin(), before.screens.end(), after.screens.begin(), after.screens.end(),
                       [](const CJTScreenSetting& a, const CJTScreenSetting& b) { return a.resolution == b.resolution; });
}
