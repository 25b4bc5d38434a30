#include "pages/heatmap/timechart.h"

#include "dialogs/scheduleedit.h"
#include "page/texts.h"
#include "pages/heatmap/plotlibrary.h"

#include <QEvent>
#include <QVBoxLayout>

namespace {

using Report = HeatmapSearchCondition::Report;

const char* unitKey(int reportType)
{
    switch (reportType) {
    case Report::Daily: return "K3552_Hour";
    case Report::Monthly: return "K6590_Day";
    case Report::Annual: return "K8570_Month";
    }
    return "";
}

// Hours, days and months are counted from 1, weeks begin on Monday.
QString tickText(int reportType, int number, const QWidget* place)
{
    if (reportType != Report::Weekly)
        return QString::number(number);
    return number <= 7 ? translated(dayKeys[number % 7], place) : QString();
}

}

TimeChart::TimeChart(QWidget* parent)
    : QWidget(parent)
    , plot_(new QCustomPlot(this))
{
    auto* column = new QVBoxLayout(this);
    column->setContentsMargins({});
    column->addWidget(plot_);
}

void TimeChart::showTimes(const HeatmapSearchResult& result)
{
    times_ = result;
    times_.values.resize(std::min<std::size_t>(result.values.size(), HeatmapSearchResult::MostValues));
    draw();
}

void TimeChart::draw()
{
    const QColor blue(31, 157, 242);
    const int count = int(times_.values.size());
    plot_->clearPlottables();
    auto* curve = new QCPCurve(plot_->xAxis, plot_->yAxis);
    curve->setPen(QPen(blue, 2));
    curve->setScatterStyle(QCPScatterStyle(QCPScatterStyle::ssCircle, blue, Qt::white, 6));
    const int step = count > 12 ? 2 : count + 1; // there is no room for more numbers
    const QSharedPointer<QCPAxisTickerText> ticks(new QCPAxisTickerText);
    for (int number = 1; number <= count; ++number) {
        curve->addData(number, times_.values[std::size_t(number - 1)]);
        ticks->addTick(number, number % step == 0 ? QString() : tickText(times_.reportType, number, this));
    }

    for (QCPAxis* axis : {plot_->xAxis, plot_->yAxis}) {
        axis->setTickLabelFont(font());
        axis->setLabelFont(font());
    }
    const QCPLineEnding arrow(QCPLineEnding::esSpikeArrow, 8, 10);
    plot_->xAxis->setTicker(ticks);
    plot_->xAxis->setSubTicks(false);
    plot_->xAxis->setTickLength(0, 4);
    plot_->xAxis->setTickLabelRotation(times_.reportType == Report::Weekly ? 30 : 0); // names are long
    plot_->xAxis->setRange(0, count + 1);
    plot_->xAxis->setLabel(translated(unitKey(times_.reportType), this));
    plot_->xAxis->setUpperEnding(arrow);
    plot_->yAxis->setRange(0, double(times_.maxValue) + 100);
    plot_->yAxis->setPadding(35);
    plot_->yAxis->setLabel(translated("K8567_Theheatvalue", this) + "(s)");
    plot_->yAxis->setUpperEnding(arrow);
    plot_->replot();
}

void TimeChart::changeEvent(QEvent* event)
{
    QWidget::changeEvent(event);
    if (event->type() == QEvent::LanguageChange)
        draw();
}
