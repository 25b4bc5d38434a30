#pragma once

#include "platform/base/schedule.h"
#include "platform/kit/dialogs.h"

#include <array>
#include <map>

class QAbstractButton;
class QGridLayout;
class TimeTableView;

// Lets the user edit a week schedule, for periods of the motion type. True when confirmed; the schedule is then
// the edited one.
bool editSchedule(QWidget* parent, CJTAlarmScheduleCfg& schedule);

class ShowTimePeriod : public CustomFrame {
    Q_OBJECT

public:
    explicit ShowTimePeriod(const CJTAlarmScheduleCfg& schedule, QWidget* parent = nullptr);

    CJTAlarmScheduleCfg schedule;

private:
    void editDay(int day);

    TimeTableView* view_;
};

// The week editor inside a page. The page copies its schedule in and out; showSchedule() draws it.
class ShowTimePeriodWidget : public QWidget {
    Q_OBJECT

public:
    explicit ShowTimePeriodWidget(QWidget* parent = nullptr);

    CJTAlarmScheduleCfg schedule;

    void setTypeEnabled(bool on, int type) { setBit(typeMask_, type, on); }
    // The type that clicks on the time line and the clear buttons change.
    void setCurrentType(int type);
    void setDayCount(int count);
    void setTypeText(int type, const QString& key) { typeTexts_[type] = key; }
    // A name that is no colour brings back the usual one.
    void setTypeColor(int type, const QString& color) { typeColors_[type] = color; }
    void showSchedule();

protected:
    void changeEvent(QEvent* event) override;

private:
    void setTips();
    void toggle(int day, int type, int hour, int minute);
    void clearDay(int day);
    void editDay(int day);

    TimeTableView* view_;
    QGridLayout* grid_;
    std::array<QAbstractButton*, 7> clearButtons_;
    std::array<QAbstractButton*, 7> setButtons_;
    std::map<int, QString> typeTexts_;
    std::map<int, QString> typeColors_;
    int typeMask_ = 0;
    int currentType_ = TimerPeriod;
    int dayCount_ = 0;
};
