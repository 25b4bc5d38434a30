#pragma once

#include "platform/base/schedule.h"

#include <QColor>
#include <QWidget>

#include <optional>

// The time line of a week: a row for each day, in it a band for each type of period.
class TimeTableView : public QWidget {
    Q_OBJECT

public:
    struct Layer {
        int type;
        QColor color;
        QString text; // key for the legend; not listed there when empty
    };
    struct Cell {
        int day;
        int type;
        int hour;
        int minute;
    };

    // The space above the first row, for the hours, and below the last, for the legend.
    static constexpr int headerHeight = 22;
    static constexpr int footerHeight = 24;

    explicit TimeTableView(QWidget* parent = nullptr);

    void setLayers(const std::vector<Layer>& layers);
    void showDays(const CJTAlarmScheduleCfg& schedule, int dayCount);
    // The type that clicks and keys change; without one the view is only looked at.
    void setEditedType(int type);

    std::optional<Cell> hitTest(const QPoint& point) const;

Q_SIGNALS:
    void clickedTimePanel(int day, int type, int hour, int minute);

protected:
    void paintEvent(QPaintEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    QRectF rowRect(int day) const;
    QRectF spanRect(const QRectF& row, std::size_t layer, int begin, int end) const;
    QRectF hourRect(const Cell& cell) const;
    QString tipFor(const Cell& cell) const;
    void pointAt(const std::optional<Cell>& cell, const QPoint& position);
    void click(const Cell& cell);
    void dragTo(const Cell& cell);
    void drawLegend(QPainter& painter) const;

    std::vector<Layer> layers_;
    CJTAlarmScheduleCfg schedule_;
    int dayCount_ = 0;
    int editedType_ = -1;
    std::optional<Cell> pointed_; // what a click or the space bar changes
    std::optional<Cell> clicked_;
};
