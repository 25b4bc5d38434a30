#pragma once

#include <QImage>
#include <QWidget>

// A scene with the map over it.
class RectWidght : public QWidget {
    Q_OBJECT

public:
    using QWidget::QWidget;

    void showMap(const QImage& scene, const QImage& density);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QImage scene_;
    QImage density_;
};
