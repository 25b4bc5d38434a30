/*
 * Builds the table of time zones on the first call of timeZones() and hands out the same vector
 * from then on, so references to it stay valid.
 */
#include "platform/config/system.h"

inline namespace brindle {

static std::vector<CJTTimeZone> makeTimeZones()
{
    // Hours and minutes from UTC. A zone's id is its place here.
    const int offsets[] = {0,   100, 200,  300,  330,  400,  430,  500,  530,  545,  600,
                           630, 700, 800,  900,  930,  1000, 1100, 1200, 1300, -100, -200,
                           -300, -330, -400, -500, -600, -700, -800, -900, -1000, -1100, -1200};
    std::vector<CJTTimeZone> zones;
    for (const int offset : offsets) {
        // Division and remainder both keep the sign: -330 gives -3 and -30, together -12600
        // seconds. The name therefore takes absolute values and writes the sign itself.
        const int hours = offset / 100;
        const int minutes = offset % 100;
        const QString name =
            QString::asprintf("(UTC%c%02d:%02d) ", offset < 0 ? '-' : '+', std::abs(hours), std::abs(minutes));
        zones.push_back({int(zones.size()), hours * 3600 + minutes * 60, name});
    }
    return zones;
}

const std::vector<CJTTimeZone>& timeZones()
{
    static const std::vector<CJTTimeZone> zones = makeTimeZones();
    return zones;
}

}
