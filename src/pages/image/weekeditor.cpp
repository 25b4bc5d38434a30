#include "pages/image/weekeditor.h"

#include "dialogs/formparts.h"

#include <QButtonGroup>
#include <QCheckBox>
#include <QGridLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QPainter>
#include <QToolTip>

namespace {

constexpr int SecondsPerDay = 24 * 60 * 60;
constexpr int HalfHours = 48;

struct Light {
    int type;
    const char* text;
    QRgb color;
};

constexpr Light lights[] = {
    {WeekLight::Smart, "K8606_SmartIllumination", qRgb(60, 151, 80)},
    {WeekLight::Warm, "K8054_WarmLight", qRgb(255, 127, 39)},
    {WeekLight::Infrared, "K8605_IRLight", qRgb(0, 162, 232)},
};

QColor colorOf(int type)
{
    const Light* light = findBy(lights, &Light::type, type);
    return light ? QColor(light->color) : QColor(Qt::green);
}

QString clockText(int seconds)
{
    return QString::asprintf("%02d:%02d:%02d", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

// The hours above the bars.
class HourScale : public QWidget {
public:
    HourScale() { setFixedHeight(fontMetrics().height()); }

protected:
    void paintEvent(QPaintEvent*) override
    {
        QPainter painter(this);
        for (int hour = 0; hour <= 24; hour += 2) {
            const QString text = QString::number(hour);
            const int textWidth = fontMetrics().horizontalAdvance(text);
            const int x = hour * width() / 24 - textWidth / 2;
            painter.drawText(qBound(0, x, width() - textWidth), fontMetrics().ascent(), text);
        }
    }
};

}

SingleSchedule::SingleSchedule(QWidget* parent)
    : QWidget(parent)
    , periods_{{0, SecondsPerDay, WeekLight::Smart}}
{
    setMouseTracking(true);
    setFocusPolicy(Qt::StrongFocus);
    setCursor(Qt::PointingHandCursor);
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
}

void SingleSchedule::setPeriods(const LightDay& periods)
{
    periods_ = periods;
    update();
}

void SingleSchedule::paintMinutes(const Range& minutes)
{
    if (paint(periods_, minutes, light_))
        update();
}

int SingleSchedule::xAt(int seconds) const
{
    return int(double(seconds) * width() / SecondsPerDay);
}

void SingleSchedule::showPeriodTip(QPoint at, int minute)
{
    const LightPeriod* period = periodAt(periods_, minute);
    QToolTip::showText(mapToGlobal(at),
                       period ? clockText(period->begin) + " - " + clockText(period->end - 1) : QString(), this);
}

void SingleSchedule::mousePressEvent(QMouseEvent* event)
{
    pressedAt_ = event->x();
}

void SingleSchedule::mouseMoveEvent(QMouseEvent* event)
{
    if (event->buttons())
        paintMinutes(draggedMinutes(pressedAt_, event->x(), width()));
    else if (width() > 0)
        showPeriodTip(event->pos(), int(event->x() * 24.0 * 60 / width()));
}

void SingleSchedule::keyPressEvent(QKeyEvent* event)
{
    switch (event->key()) {
    case Qt::Key_Left: cursor_ = std::max(cursor_ - 1, 0); break;
    case Qt::Key_Right: cursor_ = std::min(cursor_ + 1, HalfHours - 1); break;
    case Qt::Key_Space: paintMinutes({cursor_ * 30, cursor_ * 30 + 30}); break;
    default: return QWidget::keyPressEvent(event);
    }
    update();
    showPeriodTip({xAt(cursor_ * 1800), height()}, cursor_ * 30 + 1);
}

void SingleSchedule::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.fillRect(rect(), palette().color(QPalette::Base));
    for (const LightPeriod& period : periods_) {
        const int left = xAt(period.begin);
        const QColor color = colorOf(period.light);
        painter.fillRect(left, 0, xAt(period.end) - left, height(), isEnabled() ? color : color.lighter(150));
    }
    painter.setPen(QColor(255, 255, 255, 150));
    for (int hour = 1; hour < 24; ++hour)
        painter.drawLine(xAt(hour * 3600), 0, xAt(hour * 3600), 5);
    painter.setPen(palette().color(QPalette::Mid));
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
    if (hasFocus()) {
        painter.setPen(QPen(palette().color(QPalette::Text), 2));
        const int left = xAt(cursor_ * 1800);
        painter.drawRect(left + 1, 1, xAt(cursor_ * 1800 + 1800) - left - 2, height() - 2);
    }
}

CustomSchedule::CustomSchedule(QWidget* parent)
    : QWidget(parent)
    , lights_(new QButtonGroup(this))
{
    auto* column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    auto* choice = new QHBoxLayout;
    choice->setSpacing(20);
    for (const Light& light : lights) {
        auto* box = makeWidget<QCheckBox>(this, QString("checkBox_light%1").arg(light.type), light.text);
        QPixmap swatch(16, 16);
        swatch.fill(light.color);
        box->setIcon(swatch);
        lights_->addButton(box, light.type);
        choice->addWidget(box);
    }
    choice->addStretch();
    column->addLayout(choice);

    auto* grid = new QGridLayout;
    grid->setColumnStretch(1, 1);
    grid->addWidget(new HourScale, 0, 1);
    for (const Choice& day : weekdayChoices()) {
        const int number = day.value.toInt();
        auto* row = makeWidget<SingleSchedule>(this, QString("schedule_day%1").arg(number));
        rows_[std::size_t(number)] = row;
        grid->addWidget(makeWidget<QLabel>(this, QString("label_day%1").arg(number), day.text), number + 1, 0);
        grid->addWidget(row, number + 1, 1);
    }
    column->addLayout(grid);

    lights_->button(WeekLight::Smart)->setChecked(true);
    connect(lights_, &QButtonGroup::idClicked, this, [this](int light) {
        for (SingleSchedule* row : rows_)
            row->setCurrentType(light);
    });
}

void CustomSchedule::setWeek(const LightWeek& week)
{
    for (std::size_t day = 0; day < week.size(); ++day)
        rows_[day]->setPeriods(week[day]);
}

LightWeek CustomSchedule::week() const
{
    LightWeek week;
    for (std::size_t day = 0; day < week.size(); ++day)
        week[day] = rows_[day]->periods();
    return week;
}
