#pragma once

#include "pages/image/lightweek.h"

#include <QWidget>

class QButtonGroup;

// One day as a bar from midnight to midnight. The user drags over it, or marks half hours with the keyboard, to give
// them the light chosen.
class SingleSchedule : public QWidget {
    Q_OBJECT

public:
    explicit SingleSchedule(QWidget* parent = nullptr);

    void setPeriods(const LightDay& periods);
    const LightDay& periods() const { return periods_; }
    void setCurrentType(int light) { light_ = light; }

    QSize sizeHint() const override { return {480, 26}; }

protected:
    void paintEvent(QPaintEvent*) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    void paintMinutes(const Range& minutes);
    void showPeriodTip(QPoint at, int minute);
    int xAt(int seconds) const;

    LightDay periods_;
    int light_ = 0;
    int pressedAt_ = 0;
    int cursor_ = 0; // the half hour that keys change
};

// Edits a week of lights: a bar for each day, and the lights to choose from above.
class CustomSchedule : public QWidget {
    Q_OBJECT

public:
    explicit CustomSchedule(QWidget* parent = nullptr);

    void setWeek(const LightWeek& week);
    LightWeek week() const;

private:
    QButtonGroup* lights_;
    std::array<SingleSchedule*, 7> rows_;
};
