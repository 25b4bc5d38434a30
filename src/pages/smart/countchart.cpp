#include "pages/smart/countchart.h"

#include "page/customini.h"
#include "page/texts.h"

#include <QPainter>

#include <cmath>

int markDistance(int highest)
{
    if (highest < 100)
        return 5;
    if (highest < 400)
        return 20;
    int distance = 50;
    for (int rest = highest / 1000; rest > 0; rest /= 10)
        distance *= 10;
    return distance;
}

void CountChart::show(const std::vector<int>& counts, const std::vector<QString>& names, const QString& countTitle,
                      const QString& nameTitle)
{
    countTitle_ = countTitle;
    nameTitle_ = nameTitle;
    counts_ = counts;
    names_ = names;
    update();
}

void CountChart::changeEvent(QEvent* event)
{
    QWidget::changeEvent(event);
    update(); // the language may be another
}

void CountChart::paintEvent(QPaintEvent*)
{
    if (counts_.empty())
        return;
    const int highest = std::max(0, *std::max_element(counts_.begin(), counts_.end()));
    const int distance = markDistance(highest);
    const qint64 top = (qint64(highest) + distance - 1) / distance * distance;

    QPainter painter(this);
    painter.setRenderHint(QPainter::Antialiasing);
    const int lineHeight = painter.fontMetrics().height();
    const int left = painter.fontMetrics().horizontalAdvance(QString::number(top)) + 20;
    const QRectF area(left, 3 * lineHeight, width() - left - 10, height() - 6 * lineHeight);
    const double step = area.width() / double(counts_.size());
    // Texts that would cover each other are left out.
    const std::size_t every = std::size_t(std::ceil(lineHeight / step));
    const auto heightOf = [&](double count) { return area.bottom() - (top ? area.height() * count / double(top) : 0); };

    painter.setPen(Qt::black);
    painter.drawLine(area.bottomLeft(), area.bottomRight());
    painter.drawLine(area.bottomLeft(), area.topLeft());
    painter.drawText(QRectF(8, 0, width() - 8, lineHeight), Qt::AlignLeft, translated(countTitle_, this));
    painter.drawText(QRectF(area.left(), height() - lineHeight, area.width(), lineHeight), Qt::AlignCenter,
                     translated(nameTitle_, this));
    painter.setPen(QColor(customValue("Color/PassLineNum", "#000000").toString()));
    for (qint64 mark = 0; mark <= top; mark += distance) {
        const double y = heightOf(double(mark));
        painter.drawLine(QPointF(left - 4, y), QPointF(left, y));
        painter.drawText(QRectF(0, y - lineHeight, left - 8, 2 * lineHeight), Qt::AlignRight | Qt::AlignVCenter,
                         QString::number(mark));
    }

    QPolygonF line;
    for (std::size_t i = 0; i < counts_.size(); ++i) {
        const double x = area.left() + step * (double(i) + 0.5);
        painter.drawLine(QPointF(x, area.bottom()), QPointF(x, area.bottom() + 4));
        if (i % every == 0)
            painter.drawText(QRectF(x - step / 2, area.bottom() + 6, step, lineHeight),
                             Qt::AlignCenter | Qt::TextDontClip,
                             painter.fontMetrics().elidedText(translated(names_[i], this), Qt::ElideRight, int(step) + 6));
        line << QPointF(x, heightOf(std::max(0, counts_[i])));
    }
    const QColor blue(135, 206, 250);
    painter.setPen(QPen(blue, 2));
    painter.setBrush(blue);
    painter.drawPolyline(line);
    for (const QPointF& point : line)
        painter.drawEllipse(point, 2, 2);
    painter.setPen(QColor(15, 74, 147));
    for (int i = 0; i < line.size(); i += int(every)) {
        painter.drawText(QRectF(line[i].x() - 40, line[i].y() - lineHeight - 6, 80, lineHeight), Qt::AlignCenter,
                         QString::number(counts_[std::size_t(i)]));
    }
}
