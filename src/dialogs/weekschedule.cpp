#include "dialogs/weekschedule.h"

#include "dialogs/dayperiods.h"
#include "dialogs/formparts.h"
#include "dialogs/scheduleedit.h"
#include "dialogs/timetableview.h"
#include "page/commonwidget.h"
#include "page/customini.h"
#include "page/fieldnames.h"
#include "page/form.h"
#include "page/texts.h"
#include "platform/kit/buttons.h"

#include <QEvent>
#include <QGridLayout>
#include <QStyle>
#include <QToolButton>

namespace {

constexpr int weekDays = 7;

// For buttons beside the rows of the time line.
QGridLayout* gridBesideRows()
{
    auto* grid = new QGridLayout;
    grid->setContentsMargins(0, TimeTableView::headerHeight, 0, TimeTableView::footerHeight);
    grid->setVerticalSpacing(5);
    for (int day = 0; day < weekDays; ++day)
        grid->setRowStretch(day, 1);
    return grid;
}

} // namespace

bool editSchedule(QWidget* parent, CJTAlarmScheduleCfg& schedule)
{
    ShowTimePeriod dialog(schedule, parent);
    if (!CommonWidget::runDialog(dialog))
        return false;
    schedule = dialog.schedule;
    return true;
}

ShowTimePeriod::ShowTimePeriod(const CJTAlarmScheduleCfg& edited, QWidget* parent)
    : CustomFrame(parent)
    , schedule(edited)
    , view_(new TimeTableView(this))
{
    view_->setObjectName("widget");
    view_->setMinimumSize(511, 340);
    view_->setLayers({{MotionPeriod, "#8ED463", {}}});
    view_->showDays(schedule, weekDays);

    auto* grid = gridBesideRows();
    for (int day = 0; day < weekDays; ++day) {
        auto* set = makeWidget<autoFitPushButton>(this, "btn_set_" + QString::number(day + 1), "K3551_Set");
        setNameKey(set, QString("{K3551_Set} {%1}").arg(dayKeys[day]));
        grid->addWidget(set, day, 0, Qt::AlignVCenter);
        connect(set, &QPushButton::clicked, this, [this, day] { editDay(day); });
    }
    auto* week = new QHBoxLayout;
    week->addWidget(view_, 1);
    week->addLayout(grid);
    auto* column = new QVBoxLayout(this);
    column->addLayout(week, 1);
    column->addLayout(makeConfirmRow(this, [this] { accept(); }));
    setWindowTitle("K6458_TimePeriods");
    finishForm(this);
}

void ShowTimePeriod::editDay(int day)
{
    setTimePeriod2 dialog(schedule, day, 1 << MotionPeriod, this);
    if (CommonWidget::runDialog(dialog))
        view_->showDays(schedule, weekDays);
}

ShowTimePeriodWidget::ShowTimePeriodWidget(QWidget* parent)
    : QWidget(parent)
    , view_(new TimeTableView(this))
{
    view_->setObjectName("widget_time");
    view_->setMinimumSize(400, 300);
    view_->setEditedType(currentType_);
    connect(view_, &TimeTableView::clickedTimePanel, this, &ShowTimePeriodWidget::toggle);

    // Style sheets know the buttons by these names.
    const char* const names[] = {"sunday", "monday", "tuesday", "wednesday", "thurday", "friday", "saturday"};
    grid_ = gridBesideRows();
    for (int day = 0; day < weekDays; ++day) {
        auto* clear = makeWidget<QToolButton>(this, QString("btn_%1clear").arg(names[day]));
        setNameKey(clear, QString("{K6561_Erase} {%1}").arg(dayKeys[day]));
        clear->setMinimumSize(32, 32);
        clear->setIcon(style()->standardIcon(QStyle::SP_LineEditClearButton));
        auto* set = makeWidget<QPushButton>(this, QString("btn_%1period").arg(names[day]), "K4513_Set");
        setNameKey(set, QString("{K4513_Set} {%1}").arg(dayKeys[day]));
        set->setMinimumSize(98, 22);
        grid_->addWidget(clear, day, 0, Qt::AlignVCenter);
        grid_->addWidget(set, day, 1, Qt::AlignVCenter);
        connect(clear, &QToolButton::clicked, this, [this, day] { clearDay(day); });
        connect(set, &QPushButton::clicked, this, [this, day] { editDay(day); });
        clearButtons_[std::size_t(day)] = clear;
        setButtons_[std::size_t(day)] = set;
    }
    auto* row = new QHBoxLayout(this);
    row->setContentsMargins(0, 0, 0, 0);
    row->addWidget(view_, 1);
    row->addLayout(grid_);
    finishForm(this);
    setTips();
    showSchedule();
}

void ShowTimePeriodWidget::setCurrentType(int type)
{
    currentType_ = type;
    view_->setEditedType(type);
}

void ShowTimePeriodWidget::setDayCount(int count)
{
    dayCount_ = count < 0 ? weekDays : std::min(count, weekDays);
}

void ShowTimePeriodWidget::showSchedule()
{
    std::vector<TimeTableView::Layer> layers;
    for (const PeriodType& each : periodTypes) {
        if (!testBit(typeMask_, each.type))
            continue;
        QColor color = typeColors_[each.type];
        if (!color.isValid())
            color = customValue(each.colorKey, each.color).toString();
        const auto text = typeTexts_.find(each.type);
        layers.push_back({each.type, color, text == typeTexts_.end() ? each.text : text->second});
    }
    view_->setLayers(layers);
    view_->showDays(schedule, dayCount_);
    for (int day = 0; day < weekDays; ++day) {
        clearButtons_[std::size_t(day)]->setVisible(day < dayCount_);
        setButtons_[std::size_t(day)]->setVisible(day < dayCount_);
        grid_->setRowStretch(day, day < dayCount_);
    }
}

void ShowTimePeriodWidget::toggle(int day, int type, int hour, int minute)
{
    if (type != currentType_)
        return;
    const int places = deviceContext().offers(FunctionOption::TwoPeriodsADay) ? 2 : INT_MAX;
    toggleHour(schedule.days[std::size_t(day)], type, hour, minute, places);
    showSchedule();
}

void ShowTimePeriodWidget::clearDay(int day)
{
    for (CJTTimePeriod& period : schedule.days[std::size_t(day)])
        period.SetEnable(currentType_, false);
    showSchedule();
}

void ShowTimePeriodWidget::editDay(int day)
{
    setTimePeriodWidget dialog(schedule, day, typeMask_, this);
    for (const auto& [type, text] : typeTexts_)
        dialog.setTypeText(type, text);
    if (!CommonWidget::runDialog(dialog))
        return;
    // The day may have been copied to days that were not shown.
    dayCount_ = weekDays;
    showSchedule();
}

void ShowTimePeriodWidget::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::LanguageChange)
        setTips();
    QWidget::changeEvent(event);
}

void ShowTimePeriodWidget::setTips()
{
    for (QAbstractButton* button : clearButtons_)
        button->setToolTip(translated("K6561_Erase", this));
    view_->update();
}
