#include "platform/config/encode.h"

#include <cmath>

inline namespace brindle {

// Not as whole numbers: what a device sends may be too large for them.
static double pixels(const CJTSize& size)
{
    return size.isValid() ? double(size.width) * size.height : 0;
}

const std::vector<CJTResolutionInfo>* CJTChnCodeCfg::otherResolutions(int stream, const CJTSize& mainSize) const
{
    for (const CJTOtherStreamResolutionType& each : otherStreamResolutions) {
        if (each.stream == stream && each.mainSize == mainSize)
            return &each.resolutions;
    }
    return nullptr;
}

std::array<int, 3> CJTChnCodeCfg::maxFps(const std::array<int, 3>& fps, const std::array<CJTSize, 3>& sizes) const
{
    std::array<int, 3> limits{};
    for (std::size_t i = 0; i < limits.size(); ++i) {
        if (!sizes[i].isValid())
            continue;
        double left = power.pixelsPerSecond;
        for (std::size_t other = 0; other < sizes.size(); ++other)
            left -= other == i ? 0 : pixels(sizes[other]) * fps[other];
        limits[i] = int(qBound<double>(1, left / pixels(sizes[i]), std::max(1, power.fps)));
    }
    return limits;
}

int CJTChnCodeCfg::bitrate(int, const CJTSize& size, int quality, int fps) const
{
    constexpr double bitsPerPixel[Qualities] = {0.02, 0.03, 0.045, 0.07, 0.1, 0.14};
    if (!size.isValid() || fps <= 0 || quality < 0 || quality >= Qualities)
        return -1;
    const double exact = pixels(size) * fps * bitsPerPixel[quality] / 1000 * power.bitratePercent / 100;
    const double kbits = qBound(0., exact, 1e6);
    const int step = kbits < 256 ? 16 : 64;
    return std::max(step, int(std::lround(kbits / step)) * step);
}

Range CJTChnCodeCfg::bitrateRange(int stream, const CJTSize& size, int quality) const
{
    const int usual = bitrate(stream, size, quality, power.fps);
    return usual < 0 ? Range{} : Range{usual / 2, usual * 3 / 2};
}

}
