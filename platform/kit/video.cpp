#include "platform/kit/video.h"

#include "platform/device/cameraview.h"

#include <QPainter>
#include <QPainterPath>
#include <QRegularExpression>
#include <QTimerEvent>
#include <QVBoxLayout>

#include <cmath>

namespace DARED {

namespace {

constexpr int FrameMilliseconds = 80;
constexpr int FrameWidth = 3;

struct Ridge {
    double height; // of its middle, from the top
    double swing;
    double waves;
    double drift;
    QRgb color;
};

constexpr Ridge Ridges[] = {
    {0.52, 0.060, 1.3, 0.02, 0xff8f9fbd},
    {0.61, 0.045, 1.9, 0.04, 0xff62789c},
    {0.70, 0.030, 2.6, 0.07, 0xff3d5676},
};
constexpr double Shore = 0.74;
constexpr double Overlap = 0.01; // of scenes side by side, so that no seam shows

void paintCloud(QPainter& painter, double x, double y, double size)
{
    QPainterPath cloud;
    cloud.setFillRule(Qt::WindingFill);
    cloud.addEllipse(QPointF(x, y), 0.10 * size, 0.022 * size);
    cloud.addEllipse(QPointF(x - 0.03 * size, y - 0.015 * size), 0.05 * size, 0.028 * size);
    cloud.addEllipse(QPointF(x + 0.035 * size, y - 0.010 * size), 0.04 * size, 0.022 * size);
    painter.drawPath(cloud);
}

// An evening at a lake, in a square of side 1 and a little beyond.
void paintScene(QPainter& painter, double seconds)
{
    painter.setPen(Qt::NoPen);
    QLinearGradient sky(0, 0, 0, Shore);
    sky.setColorAt(0, QColor(0x4f, 0x7c, 0xac));
    sky.setColorAt(0.6, QColor(0xf2, 0xc6, 0xa0));
    sky.setColorAt(1, QColor(0xf7, 0xdd, 0xb5));
    painter.fillRect(QRectF(-Overlap, -Overlap, 1 + 2 * Overlap, 1 + 2 * Overlap), sky);

    painter.setBrush(QColor(0xff, 0xf3, 0xd0));
    painter.drawEllipse(QPointF(0.7, 0.34), 0.055, 0.055);
    painter.setBrush(QColor(255, 255, 255, 150));
    for (int i = 0; i < 3; ++i) {
        const double x = std::fmod(0.45 * i + seconds * (0.010 + 0.004 * i), 1.4) - 0.2;
        paintCloud(painter, x, 0.14 + 0.09 * i, 1.2 - 0.2 * i);
    }

    for (const Ridge& ridge : Ridges) {
        QPainterPath hills(QPointF(-0.02, 1));
        for (double x = -0.02; x <= 1.021; x += 0.02) {
            const double at = 2 * M_PI * ridge.waves * x + 40 * ridge.drift;
            hills.lineTo(x, ridge.height + ridge.swing * (std::sin(at) + 0.4 * std::sin(2.3 * at)));
        }
        hills.lineTo(1.02, 1);
        painter.fillPath(hills, QColor(ridge.color));
    }

    QLinearGradient water(0, Shore, 0, 1);
    water.setColorAt(0, QColor(0xd9, 0xb8, 0x9e));
    water.setColorAt(1, QColor(0x2f, 0x4a, 0x68));
    painter.fillRect(QRectF(-Overlap, Shore, 1 + 2 * Overlap, 1 - Shore + Overlap), water);
    for (int i = 0; i < 14; ++i) {
        const double depth = (i + 0.5) / 14;
        const double x = 0.7 + 0.05 * std::sin(seconds * 0.7 + 2.1 * i) * (0.5 + depth);
        const double half = 0.03 + 0.03 * depth + 0.012 * std::sin(seconds * 1.1 + i);
        painter.fillRect(QRectF(x - half, Shore + (1 - Shore) * depth, 2 * half, 0.004), QColor(255, 240, 205, 150));
    }

    const double boat = std::fmod(0.25 + seconds * 0.02, 1.3) - 0.15;
    const double level = 0.84 + 0.003 * std::sin(seconds * 1.6);
    painter.setBrush(QColor(0xfa, 0xfa, 0xf5));
    painter.drawPolygon(QPolygonF({{boat, level - 0.13}, {boat, level - 0.015}, {boat + 0.07, level - 0.015}}));
    painter.setBrush(QColor(0x7a, 0x2e, 0x2a));
    painter.drawPolygon(QPolygonF({{boat - 0.05, level - 0.01},
                                   {boat + 0.08, level - 0.01},
                                   {boat + 0.055, level + 0.018},
                                   {boat - 0.03, level + 0.018}}));
}

// The camera can turn all the way round: beyond its sides the scene goes on as in a mirror. Above it is sky, and water
// below.
void paintView(QPainter& painter, const CameraView& view, double seconds)
{
    const double width = 1 / view.zoom;
    const double left = view.pan + (1 - width) / 2;
    const double top = (1 - width) / 2 - view.tilt;
    painter.scale(view.zoom, view.zoom);
    painter.translate(-left, -top);
    for (int turn = int(std::floor(left)); turn < left + width; ++turn) {
        painter.save();
        const bool mirrored = turn % 2 != 0;
        painter.translate(mirrored ? turn + 1 : turn, 0);
        painter.scale(mirrored ? -1 : 1, 1);
        painter.setClipRect(QRectF(-Overlap / 2, -Overlap / 2, 1 + Overlap, 1 + Overlap));
        paintScene(painter, seconds);
        painter.restore();
    }
    painter.fillRect(QRectF(left, top, width, std::max(-top, 0.0)), QColor(0x4f, 0x7c, 0xac));
    painter.fillRect(QRectF(left, 1, width, std::max(top + width - 1, 0.0)), QColor(0x2f, 0x4a, 0x68));
}

QRgb adjusted(QRgb pixel, const CameraLook& look)
{
    const double gray = qGray(pixel);
    const auto part = [&](int value) {
        const double colored = gray + (value - gray) * look.saturation / 50.0;
        return qBound(0, int((colored - 128) * look.contrast / 50.0 + 128 + (look.brightness - 50) * 2.0), 255);
    };
    return qRgb(part(qRed(pixel)), part(qGreen(pixel)), part(qBlue(pixel)));
}

QImage applyLook(QImage picture, const CameraLook& look)
{
    for (int y = 0; y < picture.height(); ++y) {
        auto* line = reinterpret_cast<QRgb*>(picture.scanLine(y));
        std::transform(line, line + picture.width(), line, [&](QRgb pixel) { return adjusted(pixel, look); });
    }
    const QTransform turned = QTransform().rotate(90 * look.quarterTurns);
    return picture.mirrored(look.isMirrored, look.isUpsideDown).transformed(turned);
}

int streamChannel(const QString& url)
{
    static const QRegularExpression channel(QStringLiteral(R"([/?&]mode=real&idc=(\d+))"));
    const auto match = channel.match(url);
    return match.hasMatch() ? match.captured(1).toInt() : 0;
}

} // namespace

QString streamCaption(const QString& url)
{
    // An @ further on could mean that what looks like the host is part of a password.
    static const QRegularExpression address(
        QStringLiteral(R"(^\w+://(?:[^/?#]*@)?((?:[\w.-]+|\[[\da-fA-F:.]+\])(?::\d+)?)(?:[/?#][^@]*)?$)"));
    QStringList parts;
    if (const auto match = address.match(url); match.hasMatch())
        parts << match.captured(1);
    if (const int channel = streamChannel(url))
        parts << QStringLiteral("CH %1").arg(channel);
    return parts.join(QStringLiteral("  "));
}

VideoGrid::VideoGrid(QWidget* parent)
    : QWidget(parent)
    , overlay_(new DrawGraph(this))
{
    setAttribute(Qt::WA_OpaquePaintEvent);
}

void VideoGrid::PlayLive(const LiveStream& stream)
{
    caption_ = streamCaption(stream.url);
    channel_ = streamChannel(stream.url) - 1;
    playing_ = !stream.url.isEmpty();
    updateTimer();
}

void VideoGrid::StopPlay()
{
    playing_ = false;
    updateTimer();
}

void VideoGrid::updateTimer()
{
    if (playing_ && isVisible())
        timer_.start(FrameMilliseconds, this);
    else
        timer_.stop();
    update();
}

void VideoGrid::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (!playing_) {
        painter.fillRect(rect(), Qt::black);
        return;
    }
    const auto paint = [this](QPainter& target) {
        target.setRenderHint(QPainter::Antialiasing);
        target.save();
        target.scale(width(), height());
        paintView(target, cameraView(channel_), frame_ * FrameMilliseconds / 1000.0);
        target.restore();
    };
    const CameraLook look = cameraLook(channel_);
    if (look == CameraLook()) {
        paint(painter);
    } else {
        QImage picture(size(), QImage::Format_RGB32);
        QPainter scene(&picture);
        paint(scene);
        scene.end();
        painter.drawImage(rect(), applyLook(picture, look));
    }

    QFont font;
    font.setPixelSize(11);
    painter.setFont(font);
    const QRect line(0, height() - 18, width(), 18);
    painter.fillRect(line, QColor(0, 0, 0, 110));
    painter.setPen(Qt::white);
    painter.drawText(line.adjusted(6, 0, -6, 0), Qt::AlignVCenter | Qt::AlignLeft,
                     painter.fontMetrics().elidedText(caption_, Qt::ElideMiddle, line.width() - 12));
}

void VideoGrid::resizeEvent(QResizeEvent*)
{
    overlay_->setGeometry(rect());
}

void VideoGrid::showEvent(QShowEvent*)
{
    updateTimer();
}

void VideoGrid::hideEvent(QHideEvent*)
{
    updateTimer();
}

void VideoGrid::timerEvent(QTimerEvent* event)
{
    if (event->timerId() != timer_.timerId())
        return;
    ++frame_;
    update();
}

VideoDisplayPanel::VideoDisplayPanel(QWidget* parent)
    : QWidget(parent)
    , grid_(new VideoGrid(this))
{
    auto* layout = new QVBoxLayout(this);
    layout->setContentsMargins(FrameWidth, FrameWidth, FrameWidth, FrameWidth);
    layout->addWidget(grid_);
}

} // namespace DARED
