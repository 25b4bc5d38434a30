#pragma once

#include "platform/base/schedule.h"
#include "platform/kit/dialogs.h"

#include <array>
#include <map>

class QCheckBox;
class QLabel;
class QTimeEdit;

// Edits the periods of one day as a table of times, and copies them to other days.
class DayPeriodForm : public QWidget {
    Q_OBJECT

public:
    // A column for each type in the mask: bit n for the type n.
    DayPeriodForm(const CJTAlarmScheduleCfg& schedule, int day, int typeMask, QWidget* parent);

    void setTypeText(int type, const QString& key);
    // False, with nothing written, while a period that was edited begins after its end.
    bool store(CJTAlarmScheduleCfg& schedule);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    struct Row {
        QTimeEdit* begin;
        QTimeEdit* end;
        std::map<int, QCheckBox*> types;
        CJTTimePeriod shown;
    };

    void build();
    void load(const std::vector<CJTTimePeriod>& periods);
    void storeRow(const Row& row, CJTTimePeriod& period) const;

    std::array<Row, 6> rows_;
    std::map<int, QLabel*> headers_;
    std::array<QCheckBox*, 7> days_;
    QTimeEdit* edit_ = nullptr; // the last one with the focus
    int typeMask_;
};

// The form with buttons of its own, for the week dialog. Confirming writes to the schedule.
class setTimePeriod2 : public CustomFrame {
    Q_OBJECT

public:
    setTimePeriod2(CJTAlarmScheduleCfg& schedule, int day, int typeMask, QWidget* parent);
};

// The form with the buttons of the frame, for the editor inside a page.
class setTimePeriodWidget : public DARED::FrameLessDialog {
    Q_OBJECT

public:
    setTimePeriodWidget(CJTAlarmScheduleCfg& schedule, int day, int typeMask, QWidget* parent);

    void setTypeText(int type, const QString& key) { form_->setTypeText(type, key); }

protected:
    void OnConfirm() override;

private:
    CJTAlarmScheduleCfg& schedule_;
    DayPeriodForm* form_;
};
