#include "pages/heatmap/alarmlevels.h"

Thresholds corrected(Thresholds thresholds, LevelRule::Level edited)
{
    // A device may say any number.
    for (std::size_t i = 0; i < thresholds.size(); ++i)
        thresholds[i] = std::clamp(thresholds[i], 1, HighestThresholds[i]);
    auto& [minor, major, critical] = thresholds;
    switch (edited) {
    case LevelRule::Minor:
        minor = std::min(minor, major - 1);
        break;
    case LevelRule::Major:
        major = std::min(std::max(major, minor + 1), critical - 1);
        break;
    case LevelRule::Critical:
        critical = std::max(critical, major + 1);
        break;
    }
    const auto level = std::size_t(edited);
    thresholds[level] = std::clamp(thresholds[level], 1, HighestThresholds[level]);
    return thresholds;
}
