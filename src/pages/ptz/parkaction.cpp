/*
 * Edits what a camera does by itself after a time without steering: the wait, the action and, for
 * some actions, a number. The record brings the channel count, the actions on offer and the
 * highest number of each, so fill() builds the lists from it before the base class selects the
 * values. Choosing another action rebuilds the number list, and check() settles the number when
 * the list can't give one.
 */
#include "pages/ptz/parkaction.h"

#include "page/numberchoices.h"

namespace {

using Info = CJTPTZWatchInfo;

constexpr int MostChannels = 64;

const std::vector<Choice> parkActions = {
    {"K0822_PTZHorRotation", Info::HorizontalRotation}, {"K6702_frameScan", Info::FrameScan},
    {"K6703_RandomScan", Info::RandomScan},             {"K6704_PatrolScan", Info::Tour},
    {"K0824_PTZPattern_Pattern", Info::Pattern},        {"K6447_Preset", Info::Preset},
    {"K6706_PanoramaScan", Info::PanoramaScan},         {"K6707_VerticalScan", Info::VerticalScan},
    {"K0823_PTZLineScan", Info::LineScan}};

// The actions that need to be told which tour, pattern or preset to run.
bool takesNumber(int action)
{
    return action == Info::Tour || action == Info::Pattern || action == Info::Preset;
}

// The bound fields lie one level down, in the record's info. The generic lambda takes the record
// as const or not and returns a reference of the same kind, so one accessor serves reading and
// writing.
template <class Value>
auto in(Value Info::*field)
{
    return [field](auto& park) -> auto& { return park.info.*field; };
}

}

PtzWatch::PtzWatch(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetPTZWatchCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_save, ui_.pushButton_refreshData);
    enableWhenRead({ui_.checkBox_beginWatch, ui_.lineEdit_watchWaitTime, ui_.comboBox_watchMode,
                    ui_.comboBox_watchModeNum, ui_.pushButton_save});
    selectWith(ui_.comboBox_channel, {});

    fields.bind(ui_.checkBox_beginWatch, in(&Info::enable));
    fields.bind(ui_.lineEdit_watchWaitTime, in(&Info::waitTime));
    fields.bind(ui_.comboBox_watchMode, in(&Info::action));
    fields.bind(ui_.comboBox_watchModeNum, in(&Info::number));

    connect(ui_.checkBox_beginWatch, &QCheckBox::clicked, this, &PtzWatch::updateEnabled);
    // Another action chosen by the user starts at the first of its numbers. During a fill this
    // would disturb the number from the record, for which fill() has made the list itself.
    connect(ui_.comboBox_watchMode, qOverload<int>(&QComboBox::currentIndexChanged), this, [this] {
        if (filling())
            return;
        offerNumbers(ui_.comboBox_watchMode->currentData().toInt());
        ui_.comboBox_watchModeNum->setCurrentIndex(0);
    });
}

void PtzWatch::fill()
{
    {
        // The device says how many of its channels can move.
        const QSignalBlocker quiet(ui_.comboBox_channel);
        // At most 64 channels are listed, even if the device reports more. The signals are blocked
        // so that rebuilding the list isn't taken for a choice of channel.
        setChoices(ui_.comboBox_channel, countedChoices(std::min(record().channelCount, MostChannels)));
        setWidgetValue(ui_.comboBox_channel, channel);
    }
    setChoices(ui_.comboBox_watchMode, offered(parkActions, record().info.actionMask));
    // Must come before the base fill, which selects the number in this list.
    offerNumbers(record().info.action);
    RecordPage::fill();
    updateEnabled();
}

void PtzWatch::offerNumbers(int action)
{
    // A highest number of 0 gives the range 1 to 0, which holds nothing.
    setChoices(ui_.comboBox_watchModeNum, numberChoices({1, record().info.highestNumber(action)}));
    showAll({ui_.label_watchModeNum, ui_.comboBox_watchModeNum}, takesNumber(action));
}

void PtzWatch::updateEnabled()
{
    enableAll({ui_.lineEdit_watchWaitTime, ui_.comboBox_watchMode, ui_.comboBox_watchModeNum},
              ui_.checkBox_beginWatch->isChecked());
}

bool PtzWatch::check(CJTPTZWatchCfg& edited)
{
    Info& info = edited.info;
    const Info& before = record().info;
    // An action without numbers keeps the record's number, as its list is hidden. After a change
    // from preset 12 to a tour, with no tours to choose from, the number becomes 0 instead of 12.
    if (!takesNumber(info.action))
        info.number = before.number;
    else if (info.action != before.action && info.highestNumber(info.action) == 0)
        info.number = 0; // the number was that of another action
    return true;
}
