#pragma once

#include "platform/config/alarm.h"
#include "platform/kit/video.h"

#include <QPoint>
#include <QString>

#include <vector>

inline namespace brindle { class DeviceHandle; }
struct LoginRecord;

// A figure that a page draws on the live view and reads back. Places are in picture units,
// 0 to 8192 on both axes.
struct DrawRegion {
    enum Type {
        Line = 0,
        Polygon = 1,
        MotionGrid = 2,
        Covers = 3, // two points for each: top left, bottom right
        TimePosition = 5,
        TextPosition = 6,
        CountingLine = 7, // top left of the counter's box, start and end of the line
        Rectangle = 11,
        MultiLine = 12,
    };

    explicit DrawRegion(int type)
        : type(type)
    {
    }

    std::vector<QPoint> points;
    int type;
    int regionIndex = 0; // shown to the user counted from 1
    int direction = 0;
    CJTAlarmRegionCfg motionGrid;
    QString text;
    int multiLineValue = 0;
    int maxCovers = 4;

    // Replaces a point, or appends one for any index beyond. The index used, or -1.
    int setPoint(int index, QPoint point);
    const QPoint* point(int index) const;
};

// A figure without extent is drawn point by point, with any number of them. Where a device keeps only so many, it
// counts as none, and the user begins with a whole one.
bool hasExtent(const std::vector<QPoint>& points);

// Fills the host, which takes the size of the panel.
DARED::VideoDisplayPanel* makeVideoPanel(QWidget* host);
void playChannel(DARED::VideoDisplayPanel& panel, const DeviceHandle& device, const LoginRecord& login, int channel);
// The live stream of a channel, counted from 0, on the device with this URL.
QString streamAddress(const QString& url, int channel);

// The box of a count shown on the picture, at this top left corner.
CJTPosition counterBox(const QPoint& corner);

// 0 when drawn, else nothing has changed: -1 for a counting line without its three points,
// -2 for a line without its two. A type that is no figure draws nothing.
int drawFigure(DARED::DrawGraph& overlay, const DrawRegion& region);
void readFigure(const DARED::DrawGraph& overlay, DrawRegion& region);
// Covers: deletes the selected one, or all for the value -1. Time and text: hides them.
// Counting line: shows or hides the line (part 0) or the box.
void changeFigure(DARED::DrawGraph& overlay, int type, int part, int value);
