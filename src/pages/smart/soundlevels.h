#pragma once

#include "page/background.h"

#include <array>

// The sound levels of the page's channel, second by second, and the threshold that they are measured by.
class SurveillanceWidget : public QWidget {
    Q_OBJECT

public:
    explicit SurveillanceWidget(CommonWidget* page);

    void setThreshold(int level);
    // Begins with an empty chart.
    void startPolling();
    // Leaves the chart as it is.
    void stopPolling();
    void clear();

protected:
    void changeEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    static constexpr int Seconds = 82;

    void ask();

    CommonWidget* page_;
    QTimer timer_{this};
    std::array<int, Seconds> levels_{}; // 0 where the device gave none
    int newest_ = 0;
    int threshold_ = 0;
    int run_ = 0;
    bool isAsking_ = false;
};
