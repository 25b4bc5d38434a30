#include "pages/heatmap/alarmlevels.h"

Thresholds corrected(Thresholds thresholds, LevelRule::Level edited)
{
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
