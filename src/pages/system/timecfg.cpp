/*
 * Shows the device's clock running between reads, and lets the user set it, change its zone or
 * take over the PC's time. shownAt_ holds the moment at which the fields were right: the timer
 * adds the seconds gone by since then, and check adds those still missing before a save. While the
 * cursor is in the date or time field, the timer leaves both alone.
 */
#include "pages/system/timecfg.h"

#include <ctime>

namespace {

// Goes on while the computer sleeps, and whatever its own clock is set to.
qint64 millisecondsPassed()
{
    timespec passed{};
    clock_gettime(CLOCK_BOOTTIME, &passed);
    return qint64(passed.tv_sec) * 1000 + passed.tv_nsec / 1000000;
}

QString placesKey(const CJTTimeZone& zone)
{
    // The sign is written apart, so the rest works on the absolute value: -12600 seconds are 210
    // minutes, which gives "-03:30". Whole hours get no minutes, as in "+08".
    const int minutes = std::abs(zone.utcOffsetSeconds) / 60;
    QString key = QString::asprintf("conf_net.gmt%c%02d", zone.utcOffsetSeconds < 0 ? '-' : '+', minutes / 60);
    if (minutes % 60)
        key += QString::asprintf(":%02d", minutes % 60);
    return key;
}

std::vector<Choice> zoneChoices()
{
    std::vector<Choice> choices;
    // The order must stay that of timeZones(), because the page uses the box's index as an index
    // into it.
    for (const CJTTimeZone& zone : timeZones())
        choices.push_back({zone.name + '{' + placesKey(zone) + '}', zone.id});
    return choices;
}

}

timeCfg::timeCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetTimeCfg, parent)
    , clock_(this)
{
    setUp(ui_, ui_.labelNote, ui_.btnSave, ui_.btnRefresh);
    setChoices(ui_.cb_TimeZone, zoneChoices());
    fields.bind(ui_.cb_TimeZone, &CJTTimeCfg::zoneCode);
    fields.bind(ui_.cb_autoSyncPc, &CJTTimeCfg::pcSyncEnable);
    fields.showWhen(&CJTTimeCfg::pcSyncOffered, {ui_.cb_autoSyncPc});

    connect(ui_.cb_TimeZone, &JTComboBox::currentIndexChangedIncludeOldIndex, this, [this](int before, int now) {
        // While the page is being filled the time already belongs to the zone selected. Later,
        // going from +1 to +3 hours moves the clock by 10800 - 3600 = 7200 seconds.
        if (!filling() && before >= 0 && now >= 0)
            moveClock(timeZones()[std::size_t(now)].utcOffsetSeconds
                      - timeZones()[std::size_t(before)].utcOffsetSeconds);
    });
    connect(ui_.btnSyncPCTime, &QPushButton::clicked, this, &timeCfg::syncWithPc);
    connect(&clock_, &QTimer::timeout, this, [this] {
        if (!isClockInHand()) {
            const int behind = secondsBehind();
            moveClock(behind);
            // Advances by the whole seconds shown and not to the present, so the rest isn't lost:
            // after 1400 ms the clock moves by 1 second and 400 ms stay due.
            shownAt_ += qint64(behind) * 1000;
            isSet_ = false;
        } else if (isSet_) {
            shownAt_ = millisecondsPassed();
        }
    });
    connect(ui_.timeEdit, &QTimeEdit::timeChanged, this, [this] {
        isSet_ = isClockInHand();
        shownAt_ = millisecondsPassed();
    });
}

void timeCfg::fill()
{
    RecordPage::fill();
    const CJTTime& time = record().deviceTime;
    ui_.dateEdit->setDate({time.year, time.month, time.day});
    ui_.timeEdit->setTime({time.hour, time.minute, time.second});
    shownAt_ = millisecondsPassed();
    // Comes after setTime, whose signal may have set it.
    isSet_ = false;
    clock_.start(1000);
}

bool timeCfg::isClockInHand() const
{
    return focusWidget() == ui_.dateEdit || focusWidget() == ui_.timeEdit;
}

// A clock that the user has set begins to run when the cursor leaves it.
int timeCfg::secondsBehind() const
{
    return isSet_ && isClockInHand() ? 0 : qRound((millisecondsPassed() - shownAt_) / 1000.);
}

// In UTC, so that the PC's own daylight saving doesn't interfere.
QDateTime timeCfg::shownClock() const
{
    return QDateTime(ui_.dateEdit->date(), ui_.timeEdit->time(), Qt::UTC);
}

void timeCfg::moveClock(int seconds)
{
    // Without this, a move would count as a new setting of the clock and put shownAt_ to the
    // present.
    const QSignalBlocker quiet(ui_.timeEdit);
    const QDateTime moment = shownClock().addSecs(seconds);
    ui_.dateEdit->setDate(moment.date());
    ui_.timeEdit->setTime(moment.time());
}

bool timeCfg::check(CJTTimeCfg& edited)
{
    const QDateTime moment = shownClock().addSecs(secondsBehind());
    edited.deviceTime = CJTTime::at(moment.date(), moment.time());
    return true;
}

void timeCfg::syncWithPc()
{
    // Starts from the record and not from the fields, so unsaved edits aren't sent. readAnew then
    // drops them, whether or not the write succeeded.
    CJTTimeCfg synced = record();
    const int offset = QDateTime::currentDateTime().offsetFromUtc();
    // If no zone has the PC's offset, the one on record stays.
    if (const CJTTimeZone* zone = findBy(timeZones(), &CJTTimeZone::utcOffsetSeconds, offset))
        synced.zoneCode = zone->id;
    synced.deviceTime = CJTTime::now();
    if (isLoaded() && write(JTDeviceIoCode::SetTimeCfg, synced) == DeviceResult::Ok)
        noteSuccess("K6140_SynSuccess");
    else
        noteError("K6141_SynFailed");
    readAnew();
}
