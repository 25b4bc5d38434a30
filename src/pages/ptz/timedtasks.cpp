/*
 * Edits a week of timed camera tasks, one day at a time, in the record's draft. showDay() puts a
 * day into the controls, either as one task for the whole day or as a table of periods, and keeps
 * in shown_ what the controls then say. storeDay() compares them with shown_, checks changed times
 * and writes the day into the draft. Changing the day, copying it and saving all go through
 * storeDay() first, so an edit is neither lost nor taken over with refused times.
 */
#include "pages/ptz/timedtasks.h"

#include "dialogs/scheduleedit.h"
#include "page/channels.h"
#include "page/fieldnames.h"
#include "page/numberchoices.h"

#include <QHeaderView>
#include <QTimeEdit>

namespace {

using Task = PtzTimingTask;

const std::vector<Choice> modes = {{"K6203_Stop", Task::None},
                                   {"K6701_AutoScan", Task::AutoScan},
                                   {"K6702_frameScan", Task::FrameScan},
                                   {"K6703_RandomScan", Task::RandomScan},
                                   {"K6704_PatrolScan", Task::Tour},
                                   {"K6705_PatternScan", Task::Pattern},
                                   {"K4770_Preset", Task::Preset},
                                   {"K6706_PanoramaScan", Task::PanoramaScan},
                                   {"K6707_VerticalScan", Task::VerticalScan},
                                   {"K6760_BallMachineRestart", Task::Restart},
                                   {"K6761_BallMachineSelf-test", Task::SelfTest}};

}

ptztimingtask::ptztimingtask(QWidget* parent)
    : RecordPage(CgiItem::TimingTask, parent)
{
    setUp(ui_, ui_.labelNote, ui_.ptn_save, ui_.ptn_refresh);
    enableWhenRead({ui_.cb_enable, ui_.lineEdit, ui_.groupBox_tasks, ui_.ptn_save});
    ui_.lineEdit->setRange(5, 720);
    selectWith(ui_.cb_channel, channelChoices());

    fields.bind(ui_.cb_enable, &PtzTimingTaskRecord::enable);
    fields.bind(ui_.lineEdit, &PtzTimingTaskRecord::waitTime);

    // The place in this array is the day's index in the draft, so the order must stay Sunday to
    // Saturday, as for the tabs.
    targets_ = {ui_.cb_sunday,   ui_.cb_monday, ui_.cb_tuesday, ui_.cb_wednesday,
                ui_.cb_thursday, ui_.cb_friday, ui_.cb_saturday};
    QAbstractButton* const tabs[] = {ui_.sunday,   ui_.monday, ui_.tuesday, ui_.wednesday,
                                     ui_.thursday, ui_.friday, ui_.saturday};
    for (int day = Sunday; day <= Saturday; ++day)
        tabs_.addButton(tabs[day], day);
    // Comes with the user's click, with the day as the button's id.
    connect(&tabs_, &QButtonGroup::idClicked, this, &ptztimingtask::chooseDay);

    // The whole-day form has no time fields. The methods that take TaskFields test begin for null
    // before they touch either of them.
    allDay_ = {ui_.cb_taskmode, ui_.cb_tasknum, nullptr, nullptr, {}};
    // Filled before the signal is connected, so that this doesn't call offerNumbers() yet.
    setChoices(ui_.cb_taskmode, modes);
    connect(ui_.cb_taskmode, qOverload<int>(&QComboBox::currentIndexChanged), this, [this] { offerNumbers(allDay_); });
    buildTable();
    for (QRadioButton* form : {ui_.radioButton, ui_.radioButton_2})
        connect(form, &QRadioButton::toggled, this, &ptztimingtask::updateEnabled);

    connect(ui_.cb_selectall, &QCheckBox::clicked, this, [this](bool checked) {
        // The one disabled box is that of the day shown, which stays checked even when the others
        // are cleared.
        for (QCheckBox* target : targets_)
            target->setChecked(checked || !target->isEnabled());
    });
    for (QCheckBox* target : targets_) {
        connect(target, &QCheckBox::toggled, this, [this] {
            const auto chosen = std::count_if(targets_.begin(), targets_.end(),
                                              [](const QCheckBox* each) { return each->isChecked(); });
            ui_.cb_selectall->setChecked(chosen == int(targets_.size()));
            ui_.ptn_copy->setEnabled(chosen > 1); // the day itself always is
        });
    }
    connect(ui_.ptn_copy, &QPushButton::clicked, this, &ptztimingtask::copyDay);
}

void ptztimingtask::buildTable()
{
    QWidget* place = ui_.tableWidget->viewport();
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        // The slot below keeps a reference to this element, so rows_ must not move its elements
        // while the page lives.
        TaskFields& row = rows_[i];
        row = {makeReadable<QComboBox>(place), makeReadable<QComboBox>(place), makeReadable<QTimeEdit>(place),
               makeReadable<QTimeEdit>(place), {}};
        int column = 0;
        // This order gives the columns: begin 0, end 1, mode 2, number 3. The stretched column
        // below relies on it.
        for (QWidget* cell : std::initializer_list<QWidget*>{row.begin, row.end, row.mode, row.number})
            ui_.tableWidget->setCellWidget(int(i), column++, cell);
        for (QTimeEdit* time : {row.begin, row.end})
            time->setDisplayFormat("HH:mm");
        setChoices(row.mode, modes);
        connect(row.mode, qOverload<int>(&QComboBox::currentIndexChanged), this, [this, &row] { offerNumbers(row); });
    }
    QHeaderView* columns = ui_.tableWidget->horizontalHeader();
    columns->setMinimumSectionSize(6 * fontMetrics().height());
    columns->setSectionResizeMode(QHeaderView::ResizeToContents);
    columns->setSectionResizeMode(2, QHeaderView::Stretch); // tasks have the longest names
}

void ptztimingtask::fill()
{
    RecordPage::fill();
    showDay();
}

void ptztimingtask::showDay()
{
    // The day shown is the source of a copy, so its own box is checked and locked.
    checkButton(tabs_, day());
    for (QCheckBox* target : targets_) {
        const bool isSource = target == targets_[std::size_t(day())];
        target->setChecked(isSource);
        target->setEnabled(!isSource);
    }

    const PtzTimingTaskDay& tasks = draft().days[std::size_t(day())];
    // An empty day counts as a whole day too, with a task that has no mode. The table then gets
    // empty rows, so nothing of the day shown before stays in it.
    const auto whole = allDayTask(tasks);
    showTask(allDay_, whole.value_or(Task()));
    const TaskRows rows = taskRows(whole ? PtzTimingTaskDay() : tasks);
    for (std::size_t i = 0; i < rows.size(); ++i)
        showTask(rows_[i], rows[i]);
    (whole ? ui_.radioButton : ui_.radioButton_2)->setChecked(true);
    // Needed even if the radio button was already checked and sent no signal, because
    // offerNumbers() has just enabled the number box without regard to the form.
    updateEnabled();
    // Taken from the controls and not from the draft, because the way through them can alter a
    // day, for instance by renumbering its rows. Compared with the draft, an untouched day could
    // look edited. So it must come after everything is shown.
    shown_ = editedDay();
}

void ptztimingtask::showTask(TaskFields& fields, const PtzTimingTask& task)
{
    // Kept for editedTask(), which falls back on it for a mode or number that the lists don't
    // have.
    fields.shown = task;
    setWidgetValue(fields.mode, task.mode);
    // Called here because an unchanged mode sends no signal, and before the number is set because
    // it goes back to the first entry.
    offerNumbers(fields);
    setWidgetValue(fields.number, task.number);
    if (fields.begin) {
        fields.begin->setTime(shownBegin({task.begin, task.end}));
        fields.end->setTime(shownEnd({task.begin, task.end}));
    }
}

void ptztimingtask::offerNumbers(const TaskFields& fields)
{
    const int mode = fields.mode->currentData().toInt();
    // The ranges come from the device's record. For a mode without numbers the list is empty, no
    // entry is selected and the box is disabled.
    setChoices(fields.number, numberChoices(taskNumbers(record(), mode)));
    fields.number->setCurrentIndex(0);
    fields.number->setEnabled(fields.number->count() > 0);
    // Without a task there are no times to edit in the row.
    if (fields.begin)
        enableAll({fields.begin, fields.end}, mode != Task::None);
}

void ptztimingtask::updateEnabled()
{
    const bool whole = ui_.radioButton->isChecked();
    ui_.cb_taskmode->setEnabled(whole);
    // The form alone isn't enough: a mode without numbers keeps the box disabled.
    ui_.cb_tasknum->setEnabled(whole && ui_.cb_tasknum->count() > 0);
    ui_.tableWidget->setEnabled(!whole);
}

PtzTimingTask ptztimingtask::editedTask(const TaskFields& fields)
{
    // Starts from the task as it was shown, so that what the controls can't express survives an
    // edit of the rest.
    Task task = fields.shown;
    if (fields.mode->currentIndex() >= 0)
        task.mode = fields.mode->currentData().toInt();
    // With no number to select, an unchanged mode keeps its old number, while Preset 12 changed to
    // AutoScan gets 0.
    if (fields.number->currentIndex() >= 0)
        task.number = fields.number->currentData().toInt();
    else if (task.mode != fields.shown.mode)
        task.number = 0;
    if (fields.begin) {
        CJTTimePeriod times{task.begin, task.end};
        storeTimes(times, fields.begin->time(), fields.end->time());
        task.begin = times.begin;
        task.end = times.end;
    }
    return task;
}

PtzTimingTaskDay ptztimingtask::editedDay() const
{
    // Only the form that is chosen counts; what stands in the other is left out.
    if (ui_.radioButton->isChecked())
        return allDay(editedTask(allDay_));
    TaskRows rows;
    std::transform(rows_.begin(), rows_.end(), rows.begin(), editedTask);
    return tasksIn(rows);
}

bool ptztimingtask::accepts(const PtzTimingTaskDay& day, const PtzTimingTaskDay& before)
{
    const QString refusal = refusedTimes(day, before);
    if (!refusal.isEmpty())
        warn("K4705_Message", refusal);
    return refusal.isEmpty();
}

bool ptztimingtask::storeDay()
{
    const PtzTimingTaskDay edited = editedDay();
    // An untouched day is not judged, so bad times from the device don't keep the user from
    // leaving it.
    if (edited == shown_)
        return true;
    // Judged against what was shown, so that old times pass and changed ones must be right.
    if (!accepts(edited, shown_))
        return false;
    draft().days[std::size_t(day())] = edited;
    shown_ = edited; // so that taking the edit back is one too
    return true;
}

void ptztimingtask::chooseDay(int chosen)
{
    if (!storeDay()) {
        // The click has already moved the tab, so it goes back to the day whose times were
        // refused.
        checkButton(tabs_, day());
        return;
    }
    // Must wait until the edit is stored, because storeDay() writes to the day that day() names.
    day() = chosen;
    showDay();
}

void ptztimingtask::copyDay()
{
    if (!storeDay())
        return;
    // A copy, since the loop below also writes to the days of the draft, the shown one included.
    const PtzTimingTaskDay source = draft().days[std::size_t(day())];
    // With no earlier day to compare with, every task counts as new and is judged in full.
    if (!accepts(source)) // a bad day may have come from the device
        return;
    for (std::size_t target = 0; target < targets_.size(); ++target) {
        if (targets_[target]->isChecked())
            draft().days[target] = source;
    }
}

bool ptztimingtask::prepare()
{
    // The day on show may have edits that aren't in the draft yet, and they would be missing from
    // what is saved.
    if (storeDay())
        return RecordPage::prepare();
    noteError("时间无效");
    return false;
}

void ptztimingtask::saved()
{
    noteSuccess("保存成功");
    refreshData();
}
