#pragma once

#include "page/settingspage.h"
#include "pages/ptz/taskday.h"
#include "ui_timedtasks.h"

#include <QButtonGroup>

class QTimeEdit;

// What a camera does at which time of the week. One day is shown, and edited, at a time.
class ptztimingtask : public RecordPage<PtzTimingTaskRecord> {
    Q_OBJECT

public:
    explicit ptztimingtask(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool prepare() override;
    void saved() override;

private:
    struct TaskFields {
        QComboBox* mode;
        QComboBox* number;
        QTimeEdit* begin; // null where the task lasts all day
        QTimeEdit* end;
        PtzTimingTask shown;
    };

    void buildTable();
    void showDay();
    // False when the times are refused; the user knows why then.
    bool accepts(const PtzTimingTaskDay& day, const PtzTimingTaskDay& before = {});
    // False, with the day as it was, when its times are refused. The user knows why then.
    bool storeDay();
    PtzTimingTaskDay editedDay() const;
    void chooseDay(int day);
    void copyDay();
    void updateEnabled();

    void showTask(TaskFields& fields, const PtzTimingTask& task);
    void offerNumbers(const TaskFields& fields);
    static PtzTimingTask editedTask(const TaskFields& fields);

    // Each channel keeps the day at which the user looked last.
    int& day() { return days_.try_emplace(channel, Monday).first->second; }

    Ui::ptztimingtask ui_;
    QButtonGroup tabs_;                 // by day, like the boxes
    std::array<QCheckBox*, 7> targets_; // of copying
    TaskFields allDay_;
    std::array<TaskFields, PtzTimingTaskRecord::MostTasks> rows_;
    PtzTimingTaskDay shown_; // as the form has it without an edit that is not stored yet
    std::map<int, int> days_;
};
