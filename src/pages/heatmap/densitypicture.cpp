#include "pages/heatmap/densitypicture.h"

#include <QPainter>

void RectWidght::showMap(const QImage& scene, const QImage& density)
{
    scene_ = scene;
    density_ = density;
    update();
}

void RectWidght::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (scene_.isNull())
        painter.fillRect(rect(), QColor(0, 0, 0, 20));
    painter.drawImage(rect(), scene_);
    painter.drawImage(rect(), density_);
}
