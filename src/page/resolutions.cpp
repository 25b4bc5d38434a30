/*
 * Turns a video size or a numeric code into the text shown for it. bareName() searches the list
 * from sizeNames(), and sized() puts the measures in front of what it found. resolutionText()
 * first turns its code into a size through codeSizes and then goes the way of resolutionLabel(),
 * while resolutionCodeName() reads a separate list directly. The two code tables number
 * differently: code 1 is 704x288, hence BCIF, in the first and HD1 in the second.
 */
#include "page/resolutions.h"

#include "page/customini.h"
#include "platform/base/values.h"

#include <iterator>
#include <optional>
#include <vector>

namespace {

// Lets an entry match whatever variant is asked for. It works only on the entry's side: a caller
// that passes -1 for 2560x1440 finds no name, because those entries want 0, 1 or 2.
constexpr int AnyVariant = -1;

struct SizeName {
    const char* name;
    std::vector<CJTSize> sizes;
    int variant = AnyVariant;
};

const char* const lite1080 = "1080P Lite";

const std::vector<SizeName>& sizeNames()
{
    // The search takes the first match, so entries that share a size must differ in their variant,
    // as the three for 2560x1440 do.
    static const std::vector<SizeName> names = {
        {"1080P", {{1920, 1080}}},
        {"WUXGA", {{1920, 1200}}},
        {"8M Lite", {{1920, 2160}, {1760, 2160}}},
        {lite1080, {{960, 1080}, {960, 1088}}},
        {"960H", {{960, 480}, {960, 576}, {928, 480}, {928, 576}}},
        {"720P", {{1280, 720}}},
        {"WXGA", {{1280, 800}}},
        {"SXGA", {{1280, 1024}}},
        {"960P", {{1280, 960}}},
        {"4M Lite", {{1280, 1440}}},
        {"5M Lite", {{1280, 1944}}},
        {"D1", {{704, 576}, {704, 480}, {720, 576}, {720, 480}}},
        {"BCIF", {{704, 288}, {704, 240}, {720, 288}, {720, 240}}},
        {"HD1", {{352, 576}, {352, 480}}},
        {"CIF", {{352, 240}, {352, 256}, {352, 288}}},
        {"QCIF", {{176, 144}, {176, 120}}},
        {"VGA", {{640, 480}}},
        {"4MP LiteS", {{640, 1440}}},
        {"5MP LiteS", {{640, 1944}}},
        {"QVGA", {{320, 240}}},
        {"", {{480, 480}}},
        {"QQVGA", {{160, 128}}},
        {"SVGA", {{800, 592}}},
        {"XVGA", {{1024, 768}}},
        {"WSXGA", {{1600, 1024}}},
        {"UXGA", {{1600, 1200}}},
        {"3M", {{2048, 1536}}},
        {"4M(4:3)", {{2304, 1728}, {2592, 1520}}},
        {"5M(4:3)", {{2592, 2048}, {2592, 1944}}},
        {"4M(16:9)", {{2560, 1440}, {2688, 1520}}, 0},
        {"4M(NRT)", {{2560, 1440}, {2688, 1520}}, 1},
        {"4M(RT)", {{2560, 1440}, {2688, 1520}}, 2},
        {"5M(16:9)", {{2880, 1620}}},
        {"5M", {{3072, 1728}}},
        {"6M", {{3200, 1800}}},
        {"8M", {{3840, 2160}, {3520, 2160}}},
        {"4K", {{4096, 2160}}},
        {"12M", {{4000, 3000}}},
        {"5M Lite(16:9)", {{1472, 1656}}},
    };
    return names;
}

// The variant chooses between names of one size: codes 22, 30 and 31 are all 2560x1440 and become
// 4M(16:9), 4M(NRT) and 4M(RT).
struct CodeSize {
    int width;
    int height;
    int variant = 0;
};

// By code.
const CodeSize codeSizes[] = {
    {704, 576}, {704, 288}, {352, 576}, {352, 288}, {176, 144},
    {640, 480}, {1280, 1944}, {480, 480}, {640, 1440}, {1280, 720},
    {1920, 1080}, {640, 1944}, {1024, 768}, {1280, 800}, {1280, 1024},
    {1600, 1024}, {1600, 1200}, {1920, 1200}, {1280, 960}, {960, 576},
    {960, 1080}, {2048, 1536}, {2560, 1440}, {2592, 2048}, {2304, 1728},
    {2592, 1944}, {3840, 2160}, {2592, 1520}, {2592, 1520}, {4096, 2160},
    {2560, 1440, 1}, {2560, 1440, 2}, {0, 0}, {1280, 1440}, {0, 0},
    {0, 0}, {1920, 2160}, {3520, 2160}, {1760, 2160},
};

// By code.
const char* const codeNames[] = {
    "D1", "HD1", "BCIF", "CIF", "QCIF", "VGA", "QVGA", "SVCD", "QQVGA", "720P",
    "1080P", "SVGA", "XVGA", "WXGA", "SXGA", "WSXGA", "UXGA", "WUXGA", "960P", "960H",
    "1080P Lite", "3M", "4M(16:9)", "5M", "4M(4:3)", "5M(4:3)", "8M", "4M(2592x1520)", "D1_PAL", "4K",
    "3M", "720P",
};

// No value means that the size isn't listed. An empty string means that it is listed without a
// name, as 480x480 is, and callers treat the two differently.
std::optional<QString> bareName(int width, int height, int variant)
{
    for (const SizeName& each : sizeNames()) {
        const bool matches = std::count(each.sizes.begin(), each.sizes.end(), CJTSize{width, height}) != 0;
        if (!matches || (each.variant != AnyVariant && each.variant != variant))
            continue;
        const QString name = each.name;
        return name == lite1080 ? customValue("Resolution/1080PLite", name).toString() : name;
    }
    return {};
}

QString sized(int width, int height, const QString& name)
{
    const QString size = QString("%1x%2").arg(width).arg(height);
    return name.isEmpty() ? size : size + '(' + name + ')';
}

}

QString resolutionName(int width, int height, int variant)
{
    const auto name = bareName(width, height, variant);
    return name ? sized(width, height, *name) : QString();
}

QString resolutionLabel(int width, int height, int variant, bool withSize)
{
    auto name = bareName(width, height, variant);
    if (!name) {
        // 1080x1920 isn't listed but 1920x1080 is, so the label becomes "1920x1080(1080P)". The
        // sides are swapped only when the turned size is found; otherwise the size is shown as it
        // came in.
        name = bareName(height, width, variant);
        if (name)
            std::swap(width, height);
    }
    // Unlisted and nameless sizes both end up empty here, and then the size is shown even if the
    // caller asked for the name alone.
    const QString known = name.value_or(QString());
    return withSize || known.isEmpty() ? sized(width, height, known) : known;
}

QString resolutionText(int code)
{
    // The entries of 0 by 0 keep the later codes at their index. They give "0x0", as does a code
    // outside the table.
    const bool known = code >= 0 && code < int(std::size(codeSizes));
    const CodeSize size = known ? codeSizes[code] : CodeSize{0, 0};
    return resolutionLabel(size.width, size.height, size.variant, false);
}

QString resolutionCodeName(int code)
{
    return code >= 0 && code < int(std::size(codeNames)) ? codeNames[code] : QString();
}
