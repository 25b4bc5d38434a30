#pragma once

#include "platform/base/schedule.h"
#include "ui_uploadschedule.h"

#include <QCheckBox>

#include <array>
#include <functional>
#include <map>

// When a device may send something: the first two periods of a day, for each channel and day of the week. Edits stay
// when the user chooses another channel or day.
class UploadSchedule : public QWidget {
    Q_OBJECT

public:
    using Schedules = std::map<int, CJTAlarmScheduleCfg>; // by channel
    static constexpr int All = -1;

    explicit UploadSchedule(QWidget* parent = nullptr);

    // A column of switches for a type of period, one for each row. The text stands on them, or above in a label of this
    // name.
    void addType(int type, const QString& text, const std::array<const char*, 2>& names, const char* label = nullptr);
    // The user may choose all channels or days, and gives a schedule to channels that have none.
    void offerAll();

    // Shows what the function finds, and again with each choice; null for no schedules.
    void edit(const std::function<Schedules*()>& find);
    // Begins with the single channel and day that were last in view, so that nothing goes to all of them unseen.
    void showSingle();
    // Takes the edits over before others are found.
    void keepEdits();
    // What is shown goes to all that are chosen.
    void storeInto(Schedules& schedules) const;
    // What goes to all of them begins before it ends.
    bool isInOrder() const;
    // Turns to an edit of another channel or day that doesn't, if there is one.
    bool showDisorder(const Schedules& edited, const Schedules& before);

    int channel() const { return ui_.comboBox_Channel->currentData().toInt(); }

private:
    struct Row {
        QTimeEdit* begin;
        QTimeEdit* end;
        std::map<int, QCheckBox*> types;
    };

    void choose();
    void showChosen();
    bool standsForAll() const { return channel_ == All || day_ == All; }
    QVariantList values() const;
    bool isEdited() const { return values() != shown_; }
    void showRow(const Row& row, const CJTTimePeriod* period);
    // The day in view may have fewer periods.
    bool isShown(const Row& row) const { return row.begin->isEnabledTo(this); }
    bool storeInto(CJTAlarmScheduleCfg& week) const;

    Ui::UploadSchedule ui_;
    std::array<Row, 2> rows_;
    std::function<Schedules*()> find_;
    bool offersAll_ = false;
    QVariantList shown_; // as the rows were before the user's edits
    int channel_ = 0; // chosen for what the rows show
    int day_ = 0;
    int singleChannel_ = 0; // chosen last
    int singleDay_ = 0;
};
