#include "pages/storage/snapcfg.h"

#include "dialogs/copychannels.h"
#include "dialogs/weekschedule.h"
#include "page/resolutions.h"

namespace {

constexpr int FishEyeFunction = 37;
constexpr int WideResolution = 47; // has no place in the table of resolutions

const std::vector<Choice> qualities = {{"K6315_Lowest", 0}, {"K6367_Low", 1},    {"K6240_Standard", 2},
                                       {"K6314_Good", 3},   {"K6368_Better", 4}, {"K6313_Best", 5}};
const std::vector<Choice> timeUnits = {
    {"K6446_MS", 0}, {"K3554_Second", 1}, {"K6262_Min", 2}, {"K6799_Hour", 3}, {"K6590_Day", 4}};
const std::vector<Choice> modeNames = {{"Initizeing", SnapInitializing},
                                       {"K6409_TimePicture", SnapTimed},
                                       {"K6479_AlarmSnapshot", SnapOnAlarm},
                                       {"K6478_EventTriggeredSnapshot", SnapOnEvent},
                                       {"snapTriggerPeriod", SnapPeriodically},
                                       {"snapTriggerManual", SnapManually}};

std::vector<Choice> resolutions(const CJTSnapChannelInfo& channel)
{
    std::vector<Choice> choices;
    for (int code = 0; code < 32; ++code) {
        const QString name = resolutionCodeName(code);
        if (testBit(channel.resolutionMask, code) && !name.isEmpty())
            choices.push_back({name, code});
    }
    if (channel.resolution == WideResolution)
        choices.push_back({"5120x1440", WideResolution});
    return choices;
}

QString rangeText(const Ranged& number)
{
    return QString("%1~%2").arg(number.min).arg(number.max);
}

// Of the intervals only the one in the unit that the device has stored for the source; another choice counts when
// it is saved. The target keeps its own unit.
void takeOver(CJTSnapChannelInfo& target, const CJTSnapChannelInfo& source, const CJTSnapChannelInfo& stored)
{
    target.picFormat = source.picFormat;
    target.resolution = source.resolution;
    target.quality = source.quality;
    for (std::size_t i = 0; i < source.modes.size(); ++i) {
        const CJTSnapMode& from = source.modes[i];
        CJTSnapMode* to = findBy(target.modes, &CJTSnapMode::type, from.type);
        if (!to)
            continue;
        const int unit = stored.modes[i].timeUnit;
        if (Ranged* interval = elementAt(to->intervals, unit))
            interval->value = from.intervals[std::size_t(unit)].value;
        to->enabled = from.enabled;
        to->snapCount.value = from.snapCount.value;
        to->schedule = from.schedule;
    }
}

}

SnapCfg::SnapCfg(QWidget* parent)
    : ChannelRecordPage(JTDeviceIoCode::GetSnapCfg, parent)
{
    setUp(ui_, ui_.label_note, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.btn_copy, ui_.btn_save});
    fillChannels(ui_.cb_channel);
    ui_.btn_copy->setVisible(ui_.cb_channel->count() > 1);

    fields.bind(ui_.cb_picfmt, &CJTSnapChannelInfo::picFormat);
    fields.bind(ui_.cb_res, &CJTSnapChannelInfo::resolution);
    fields.bind(ui_.cb_picqty, &CJTSnapChannelInfo::quality);
    modeFields_.bind(ui_.cb_enable, &CJTSnapMode::enabled);
    modeFields_.bind(ui_.lineEdit_snapcount, &CJTSnapMode::snapCount);
    // The unit before the interval, which is that of the unit shown.
    modeFields_.bindValue(ui_.cb_timeIntervalUnit, [this](const CJTSnapMode& mode) {
        const bool isOffered = testBit(mode.timeUnitMask, mode.timeUnit);
        return isOffered ? QVariant(mode.timeUnit) : ui_.cb_timeIntervalUnit->itemData(0);
    }, [](CJTSnapMode& mode, const QVariant& unit) { mode.timeUnit = unit.toInt(); });
    modeFields_.bindValue(ui_.lineEdit_timeInterval, [this](const CJTSnapMode& mode) {
        const Ranged* interval = elementAt(mode.intervals, shownUnit(mode));
        return interval ? QVariant(interval->value) : QVariant();
    }, [this](CJTSnapMode& mode, const QVariant& value) {
        mode.timeUnit = shownUnit(mode);
        Ranged* interval = elementAt(mode.intervals, mode.timeUnit);
        if (interval && !value.toString().isEmpty())
            interval->value = value.toInt();
    });

    const auto chosen = qOverload<int>(&QComboBox::currentIndexChanged);
    connect(ui_.cb_channel, chosen, this, [this] { showChannel(ui_.cb_channel->currentData().toInt()); });
    connect(ui_.cb_snapmode, chosen, this, &SnapCfg::showMode);
    connect(ui_.cb_timeIntervalUnit, chosen, this, &SnapCfg::showInterval);
    connect(ui_.btn_defencePeriod, &QPushButton::clicked, this, &SnapCfg::editSchedule);
    connect(ui_.btn_copy, &QPushButton::clicked, this, &SnapCfg::copy);
}

bool SnapCfg::load()
{
    return isFishEyeChannelShown(deviceHandle, channel, FishEyeFunction) && RecordPage::load();
}

void SnapCfg::fill()
{
    setChoices(ui_.cb_picfmt, offered({{"JPEG", 0}}, record().picFormatMask));
    setChoices(ui_.cb_res, resolutions(record()));
    setChoices(ui_.cb_picqty, offered(qualities, record().qualityMask));
    ChannelRecordPage::fill();

    const QVariant before = ui_.cb_snapmode->currentData();
    quint32 modes = 0;
    for (const CJTSnapMode& mode : record().modes)
        setBit(modes, mode.type, true);
    setChoices(ui_.cb_snapmode, offered(modeNames, modes));
    const QSignalBlocker quiet(ui_.cb_snapmode);
    setWidgetValue(ui_.cb_snapmode, before);
    if (ui_.cb_snapmode->currentIndex() < 0)
        ui_.cb_snapmode->setCurrentIndex(0);
    showMode();
}

void SnapCfg::showMode()
{
    const int type = ui_.cb_snapmode->currentData().toInt();
    modeFields_.showPart(
        draft(), [type](CJTSnapChannelInfo& snapshots) { return findBy(snapshots.modes, &CJTSnapMode::type, type); },
        [this](const CJTSnapMode& mode) {
            setChoices(ui_.cb_timeIntervalUnit, offered(timeUnits, mode.timeUnitMask));
            ui_.label_snapcountrange->setText(rangeText(mode.snapCount));
        });
    showInterval();
    showAll({ui_.label_defencePeriod, ui_.btn_defencePeriod}, type == SnapTimed);
    showAll({ui_.label_snapcount, ui_.lineEdit_snapcount, ui_.label_snapcountrange},
            type == SnapOnAlarm || type == SnapOnEvent);
}

// A mode without units to choose from keeps its own.
int SnapCfg::shownUnit(const CJTSnapMode& mode) const
{
    const QVariant chosen = ui_.cb_timeIntervalUnit->currentData();
    return chosen.isValid() ? chosen.toInt() : mode.timeUnit;
}

void SnapCfg::showInterval()
{
    const CJTSnapMode* mode = modeFields_.part(draft());
    const Ranged* interval = mode ? elementAt(mode->intervals, shownUnit(*mode)) : nullptr;
    if (!interval)
        return;
    ui_.lineEdit_timeInterval->setRange(interval->min, interval->max);
    modeFields_.showOther(ui_.lineEdit_timeInterval, *mode);
    ui_.label_timeIntervalrange->setText(rangeText(*interval));
}

void SnapCfg::editSchedule()
{
    const CJTSnapMode* mode = modeFields_.part(draft());
    if (!mode)
        return;
    CJTAlarmScheduleCfg schedule = mode->schedule;
    if (!::editSchedule(this, schedule))
        return;
    // The page may have been read anew meanwhile.
    if (CJTSnapMode* shown = modeFields_.part(draft()))
        shown->schedule = schedule;
}

bool SnapCfg::check(CJTSnapChannelInfo& edited)
{
    // What the device has stored is good, whatever it offers.
    const auto fits = [](const Ranged& now, const Ranged& before) {
        return now.value == before.value || now.range().contains(now.value);
    };
    for (std::size_t i = 0; i < edited.modes.size(); ++i) {
        const CJTSnapMode& now = edited.modes[i];
        const CJTSnapMode& before = record().modes[i];
        if (fits(now.snapCount, before.snapCount)
            && std::equal(now.intervals.begin(), now.intervals.end(), before.intervals.begin(), fits))
            continue;
        noteError("K0645_SaveFailed");
        return false;
    }
    return true;
}

// Goes on after a channel that fails, unlike other pages. After a time-out, each may block the client as long.
void SnapCfg::copy()
{
    if (!isLoaded())
        return noteError("K0645_SaveFailed");
    CJTSnapChannelInfo source = draft();
    fields.store(source);
    if (!check(source))
        return;
    int copied = 0;
    int failed = 0;
    const bool confirmed = copyToChannels(this, channel, {}, [&](int channel) {
        CJTSnapChannelInfo target;
        int result = readRecord(channel, target);
        if (result == DeviceResult::Ok) {
            takeOver(target, source, record());
            result = writeRecord(channel, target);
        }
        ++(result == DeviceResult::Ok ? copied : failed);
        return result != DeviceResult::TimedOut;
    });
    if (confirmed || failed > 0)
        noteOutcome(copied > 0 && failed == 0 ? DeviceResult::Ok : -1);
}
