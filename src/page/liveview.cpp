/*
 * Draws figures over a channel's live picture, reads them back and starts the stream beneath them.
 * The type of a figure is looked up in one table, whose rows hold the functions to draw, read and
 * change it; a type without a row is passed over. DrawRegion carries the data both ways: drawing
 * takes points and settings from it, and reading replaces its points or the cells of its grid. The
 * stream's address comes from the device or is put together from the login's URL.
 */
#include "page/liveview.h"

#include "api/remoteconfig.h"
#include "page/fieldnames.h"
#include "platform/device/context.h"
#include "platform/device/device.h"

#include <climits>

using DARED::DrawGraph;

CJTPosition counterBox(const QPoint& corner)
{
    // A broken device may place it anywhere.
    const auto end = [](int begin, int size) { return std::min(begin, INT_MAX - size) + size; };
    // A corner at (1000, 500) gives a box that ends at (3048, 1524). Where the sum would pass
    // INT_MAX, the begin is lowered first, so that the end is INT_MAX itself.
    return {corner.x(), corner.y(), end(corner.x(), 2048), end(corner.y(), 1024)};
}

namespace {

constexpr int PanelSize = 262; // leaves 256 x 256 for the picture and its overlay
constexpr std::size_t MostPoints = 32;
constexpr std::size_t MostCovers = 16;

void readPoints(const DrawGraph& overlay, DrawRegion& region)
{
    region.points = overlay.GetPoints();
    // The smaller of both numbers, since resize would fill up a shorter list with points at the
    // origin.
    region.points.resize(std::min(region.points.size(), MostPoints));
}

int drawLine(DrawGraph& overlay, const DrawRegion& region)
{
    // Checked before the overlay is touched. Points after the second are ignored.
    if (region.points.size() < 2)
        return -2;
    overlay.DrawLine(region.points[0], region.points[1], region.regionIndex + 1, region.direction);
    return 0;
}

int drawCovers(DrawGraph& overlay, const DrawRegion& region)
{
    std::vector<CJTPosition> covers = toRects(region.points);
    // Only the list handed to the overlay is cut; the region keeps its points.
    covers.resize(std::min(covers.size(), MostCovers));
    overlay.DrawCover(covers, region.maxCovers);
    return 0;
}

int drawCountingLine(DrawGraph& overlay, const DrawRegion& region)
{
    // Checked before both calls, so that a box never appears without its line.
    if (region.points.size() != 3)
        return -1;
    overlay.DrawRect(counterBox(region.points[0]), "#OSD#", true);
    overlay.DrawLine(region.points[1], region.points[2], region.regionIndex + 1, region.direction);
    return 0;
}

void readCountingLine(const DrawGraph& overlay, DrawRegion& region)
{
    const CJTPosition box = overlay.GetRect();
    const std::vector<QPoint> line = overlay.GetPoints();
    // Only the corner is kept, as counterBox gives the size again. Without a whole line the region
    // ends up with this one point, and drawCountingLine would refuse it with -1.
    region.points = {{box.left, box.top}};
    if (line.size() == 2)
        region.points.insert(region.points.end(), line.begin(), line.end());
}

// Drawing and reading are there for each type; change stays null where a figure has nothing to
// hide or delete.
struct FigureType {
    int type;
    int (*draw)(DrawGraph&, const DrawRegion&);
    void (*read)(const DrawGraph&, DrawRegion&);
    void (*change)(DrawGraph&, int part, int value) = nullptr;
};

// Searched by type and not by position, since the type numbers have gaps.
const FigureType figureTypes[] = {
    {DrawRegion::Line, drawLine, readPoints},
    {DrawRegion::Polygon,
     [](DrawGraph& overlay, const DrawRegion& region) {
         overlay.DrawPolygon(region.points, region.regionIndex + 1);
         return 0;
     },
     readPoints},
    {DrawRegion::MotionGrid,
     [](DrawGraph& overlay, const DrawRegion& region) {
         overlay.DrawMotion(region.motionGrid.rows, region.motionGrid.columns, region.motionGrid.cells);
         return 0;
     },
     [](const DrawGraph& overlay, DrawRegion& region) { region.motionGrid.cells = overlay.GetMotion(); }},
    {DrawRegion::Covers, drawCovers,
     [](const DrawGraph& overlay, DrawRegion& region) { region.points = toCorners(overlay.GetCover()); },
     [](DrawGraph& overlay, int, int value) {
         // The value is no index: zero and above all mean the selected cover. Values below -1 do
         // nothing.
         if (value >= 0)
             overlay.DeleteSelectCover();
         else if (value == -1)
             overlay.DeleteAllCover();
     }},
    {DrawRegion::TimePosition,
     [](DrawGraph& overlay, const DrawRegion& region) {
         // Without a point the overlay stays as it was, and this still counts as drawn.
         if (!region.points.empty())
             overlay.DrawTime(region.points[0]);
         return 0;
     },
     [](const DrawGraph& overlay, DrawRegion& region) { region.points = {overlay.GetTimePosition()}; },
     [](DrawGraph& overlay, int, int) { overlay.ShowTime(false); }},
    {DrawRegion::TextPosition,
     [](DrawGraph& overlay, const DrawRegion& region) {
         if (!region.points.empty())
             overlay.DrawCharacter(region.text, region.points[0]);
         return 0;
     },
     [](const DrawGraph& overlay, DrawRegion& region) { region.points = {overlay.GetCharacterPosition()}; },
     [](DrawGraph& overlay, int, int) { overlay.ShowCharacter(false); }},
    {DrawRegion::CountingLine, drawCountingLine, readCountingLine,
     [](DrawGraph& overlay, int part, int value) {
         // Any part but 0 means the box.
         if (part == 0)
             overlay.ShowLine(value != 0);
         else
             overlay.ShowRect(value != 0);
     }},
    {DrawRegion::Rectangle,
     [](DrawGraph& overlay, const DrawRegion& region) {
         // Without extent, the user draws it.
         const bool given = region.points.size() >= 2;
         overlay.DrawRect(given ? toRects({region.points[0], region.points[1]})[0] : CJTPosition(), {}, false);
         return 0;
     },
     [](const DrawGraph& overlay, DrawRegion& region) { region.points = toCorners({overlay.GetRect()}); }},
    {DrawRegion::MultiLine,
     [](DrawGraph& overlay, const DrawRegion& region) {
         overlay.DrawMultiLine(region.points, region.multiLineValue, region.regionIndex + 1, region.direction);
         return 0;
     },
     readPoints},
};

}

// An index beyond the end isn't kept: with two points, index 7 appends the new one as index 2.
// Callers have to go on with the index returned.
int DrawRegion::setPoint(int index, QPoint point)
{
    if (index < 0)
        return -1;
    if (index < int(points.size())) {
        points[std::size_t(index)] = point;
        return index;
    }
    points.push_back(point);
    return int(points.size()) - 1;
}

// The pointer holds only until points are added or the list is replaced.
const QPoint* DrawRegion::point(int index) const
{
    return index >= 0 && index < int(points.size()) ? &points[std::size_t(index)] : nullptr;
}

bool hasExtent(const std::vector<QPoint>& points)
{
    // Looks for two neighbours that differ. Points that are all the same have no extent, nor has a
    // single point or an empty list.
    return std::adjacent_find(points.begin(), points.end(), std::not_equal_to<>()) != points.end();
}

DARED::VideoDisplayPanel* makeVideoPanel(QWidget* host)
{
    auto* panel = new DARED::VideoDisplayPanel(host);
    host->setFixedSize(PanelSize, PanelSize);
    panel->resize(PanelSize, PanelSize);
    // A child added to a parent that is visible already stays hidden until it is shown.
    panel->show();
    setNameKey(panel->grid(0)->overlay(), "K6332_Video");
    return panel;
}

QString streamAddress(const QString& url, int channel)
{
    // Put together, not filled in: a URL may hold percent signs.
    const QString address = url + "/mode=real&idc=" + QString::number(channel + 1) + "&ids=2";
    // Channel 0 becomes idc=1. The ending is added for one scheme only, and not twice.
    return address.contains("bavo://") && !address.contains("/ap=3") ? address + "/ap=3" : address;
}

void playChannel(DARED::VideoDisplayPanel& panel, const DeviceHandle& device, const LoginRecord& login, int channel)
{
    const QString url = boundedText(login.url);
    // Without a URL, whatever is playing goes on.
    if (url.isEmpty())
        return;
    QString address;
    // Here the URL only tells that the device has to be asked for the stream's address.
    if (url.startsWith("http")) {
        CJTUrlInfo info;
        info.request1 = 1;
        JTDeviceIoControl(device, JTDeviceIoCode::GetUrlInfo, nullptr, &info, 3000);
        address = info.address;
    } else {
        address = streamAddress(url, channel);
    }
    // Stopped only now, so that the old picture stays while the device is asked.
    panel.grid(0)->StopPlay();
    panel.grid(0)->PlayLive({address, 0, boundedText(login.accessKey)});
}

int drawFigure(DrawGraph& overlay, const DrawRegion& region)
{
    const FigureType* figure = findBy(figureTypes, &FigureType::type, region.type);
    return figure ? figure->draw(overlay, region) : 0;
}

void readFigure(const DrawGraph& overlay, DrawRegion& region)
{
    if (const FigureType* figure = findBy(figureTypes, &FigureType::type, region.type))
        figure->read(overlay, region);
}

void changeFigure(DrawGraph& overlay, int type, int part, int value)
{
    const FigureType* figure = findBy(figureTypes, &FigureType::type, type);
    // Lines, polygons, grids and rectangles have a row but no change function, so both are
    // checked.
    if (figure && figure->change)
        figure->change(overlay, part, value);
}
