#include "pages/network/uploadschedule.h"

#include "dialogs/formparts.h"
#include "dialogs/scheduleedit.h"
#include "page/channels.h"
#include "page/widgetvalue.h"
#include "platform/device/context.h"
#include "platform/kit/buttons.h"

#include <QDate>

namespace {

// For a channel that has no schedule yet: the whole of each day, switched off.
CJTAlarmScheduleCfg unusedWeek()
{
    CJTAlarmScheduleCfg week;
    for (auto& day : week.days)
        day.assign(2, {CJTTime::ofDay(0), CJTTime::ofDay(23, 59, 59), 0});
    return week;
}

}

UploadSchedule::UploadSchedule(QWidget* parent)
    : QWidget(parent)
{
    ui_.setupUi(this);
    rows_ = {{{ui_.timeEdit_Start1, ui_.timeEdit_End1, {}}, {ui_.timeEdit_Start2, ui_.timeEdit_End2, {}}}};
    fillChannels(ui_.comboBox_Channel);
    setChoices(ui_.comboBox_Week, weekdayChoices());
    singleDay_ = QDate::currentDate().dayOfWeek() % 7;
    ui_.comboBox_Week->setCurrentIndex(singleDay_);
    for (QComboBox* box : {ui_.comboBox_Channel, ui_.comboBox_Week})
        connect(box, qOverload<int>(&QComboBox::currentIndexChanged), this, &UploadSchedule::choose);
    setEnabled(false);
}

void UploadSchedule::addType(int type, const QString& text, const std::array<const char*, 2>& names,
                             const char* label)
{
    constexpr int titleRow = 2;
    ui_.grid->setColumnStretch(ui_.grid->columnCount() - 1, 0);
    const int column = ui_.grid->columnCount();
    if (label)
        ui_.grid->addWidget(makeWidget<QLabel>(this, label, text), titleRow, column, Qt::AlignCenter);
    for (std::size_t i = 0; i < rows_.size(); ++i) {
        auto* box = makeWidget<autoFitCheckBox>(this, names[i], label ? QString() : text);
        ui_.grid->addWidget(box, titleRow + 1 + int(i), column, Qt::AlignCenter);
        rows_[i].types[type] = box;
    }
    ui_.grid->setColumnStretch(column + 1, 1);
}

void UploadSchedule::offerAll()
{
    offersAll_ = true;
    std::vector<Choice> channels = channelChoices();
    channels.push_back({"K0019_All", All});
    std::vector<Choice> days = weekdayChoices();
    days.push_back({"K0019_All", All});
    for (const auto& [box, choices] : {std::pair(ui_.comboBox_Channel, channels), std::pair(ui_.comboBox_Week, days)}) {
        const int chosen = box->currentIndex();
        setChoices(box, choices);
        const QSignalBlocker quiet(box);
        box->setCurrentIndex(chosen);
    }
}

void UploadSchedule::edit(const std::function<Schedules*()>& find)
{
    find_ = find;
}

void UploadSchedule::choose()
{
    // Whoever goes on from all of them without an edit has only looked.
    if (!standsForAll() || isEdited())
        keepEdits();
    showChosen();
}

void UploadSchedule::keepEdits()
{
    if (Schedules* schedules = find_())
        storeInto(*schedules);
}

void UploadSchedule::showSingle()
{
    for (const auto& [box, single] : {std::pair(ui_.comboBox_Channel, singleChannel_),
                                      std::pair(ui_.comboBox_Week, singleDay_)}) {
        const QSignalBlocker quiet(box);
        setWidgetValue(box, single);
    }
    showChosen();
}

void UploadSchedule::showChosen()
{
    channel_ = channel();
    day_ = ui_.comboBox_Week->currentData().toInt();
    if (channel_ != All)
        singleChannel_ = channel_;
    if (day_ != All)
        singleDay_ = day_;

    const Schedules* schedules = find_();
    setEnabled(schedules);
    CJTAlarmScheduleCfg week;
    if (schedules) {
        const auto found = schedules->find(singleChannel_);
        week = found != schedules->end() ? found->second : offersAll_ ? unusedWeek() : week;
    }
    for (std::size_t i = 0; i < rows_.size(); ++i)
        showRow(rows_[i], week.GetPeriod(singleDay_, int(i)));
    shown_ = values();
}

QVariantList UploadSchedule::values() const
{
    QVariantList values;
    for (const Row& row : rows_) {
        values << row.begin->time() << row.end->time();
        for (const auto& [type, box] : row.types)
            values << box->isChecked();
    }
    return values;
}

void UploadSchedule::showRow(const Row& row, const CJTTimePeriod* period)
{
    const CJTTimePeriod shown = period ? *period : CJTTimePeriod();
    row.begin->setTime(shownBegin(shown));
    row.end->setTime(shownEnd(shown));
    row.begin->setEnabled(period);
    row.end->setEnabled(period);
    for (const auto& [type, box] : row.types) {
        box->setChecked(shown.IsEnabled(type));
        box->setEnabled(period);
    }
}

void UploadSchedule::storeInto(Schedules& schedules) const
{
    for (int channel = 0; channel < deviceContext().deviceInfo.channelCount(); ++channel) {
        if (channel_ != All && channel_ != channel)
            continue;
        const auto found = schedules.find(channel);
        if (found != schedules.end()) {
            storeInto(found->second);
        } else if (offersAll_) {
            CJTAlarmScheduleCfg week = unusedWeek();
            if (storeInto(week))
                schedules[channel] = week;
        }
    }
}

// False when that changes nothing.
bool UploadSchedule::storeInto(CJTAlarmScheduleCfg& week) const
{
    bool changes = false;
    for (int day = Sunday; day <= Saturday; ++day) {
        for (std::size_t i = 0; i < rows_.size(); ++i) {
            CJTTimePeriod* period = day_ == All || day_ == day ? week.GetPeriod(day, int(i)) : nullptr;
            if (!period || !isShown(rows_[i]))
                continue;
            CJTTimePeriod edited = *period;
            storeTimes(edited, rows_[i].begin->time(), rows_[i].end->time());
            for (const auto& [type, box] : rows_[i].types)
                edited.SetEnable(type, box->isChecked());
            changes |= edited.begin != period->begin || edited.end != period->end || !edited.IsEnableEqual(*period);
            *period = edited;
        }
    }
    return changes;
}

bool UploadSchedule::isInOrder() const
{
    return !standsForAll() || std::all_of(rows_.begin(), rows_.end(), [this](const Row& row) {
        return !isShown(row) || row.begin->time() <= row.end->time();
    });
}

bool UploadSchedule::showDisorder(const Schedules& edited, const Schedules& before)
{
    for (const auto& [channel, week] : edited) {
        const auto stored = before.find(channel);
        for (int day = Sunday; day <= Saturday; ++day) {
            for (int i = 0; i < int(rows_.size()); ++i) {
                const CJTTimePeriod* period = week.GetPeriod(day, i);
                if (!period || shownBegin(*period) <= shownEnd(*period))
                    continue;
                const CJTTimePeriod* same = stored != before.end() ? stored->second.GetPeriod(day, i) : nullptr;
                if (same && *same == *period)
                    continue;
                keepEdits();
                singleChannel_ = channel;
                singleDay_ = day;
                showSingle();
                return true;
            }
        }
    }
    return false;
}
