#pragma once

#include "platform/kit/drawgraph.h"

#include <QBasicTimer>
#include <QString>
#include <QWidget>

namespace DARED {

struct LiveStream {
    QString url;
    int stream = 0;
    QString accessKey;
};

// What may be shown of a stream's address: the host and the channel, and nothing in doubt.
QString streamCaption(const QString& url);

// Plays a moving test picture in place of the stream.
class VideoGrid : public QWidget {
    Q_OBJECT

public:
    explicit VideoGrid(QWidget* parent = nullptr);

    void PlayLive(const LiveStream& stream);
    void StopPlay();
    bool playing() const { return playing_; }
    DrawGraph* overlay() const { return overlay_; }
    QSize sizeHint() const override { return {256, 256}; }

protected:
    void paintEvent(QPaintEvent*) override;
    void resizeEvent(QResizeEvent*) override;
    void showEvent(QShowEvent*) override;
    void hideEvent(QHideEvent*) override;
    void timerEvent(QTimerEvent* event) override;

private:
    void updateTimer();

    DrawGraph* overlay_;
    QString caption_;
    int channel_ = -1;
    QBasicTimer timer_;
    int frame_ = 0;
    bool playing_ = false;
};

// A frame around one grid, three pixels wide.
class VideoDisplayPanel : public QWidget {
    Q_OBJECT

public:
    explicit VideoDisplayPanel(QWidget* parent = nullptr);

    VideoGrid* grid(int index) const { return index == 0 ? grid_ : nullptr; }

private:
    VideoGrid* grid_;
};

} // namespace DARED
