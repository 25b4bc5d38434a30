#include "pages/alarm/lightdeterrence.h"

#include "dialogs/copychannels.h"
#include "dialogs/weekschedule.h"

lightdeter::lightdeter(QWidget* parent)
    : RecordPage(CgiItem::LightDeter, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.cb_enable, ui_.groupBox, ui_.btn_copy, ui_.btn_save});
    createVideoPanel(ui_.labelPreview);
    ui_.lineEdit_interval->setRange(5, 30);
    setChoices(ui_.comboBox, {{"K7060_NormallyOn", 0}, {"K7061_LowFlicker", 1}, {"K7062_MidFlicker", 2},
                              {"K7063_HighFlicker", 3}});
    ui_.btn_copy->setVisible(deviceContext().deviceInfo.channelCount() >= 2);
    selectWith(ui_.cb_channels, channelChoices());

    fields.bind(ui_.cb_enable, &LightDeterRecord::enable);
    fields.bind(ui_.lineEdit_interval, &LightDeterRecord::interval);
    fields.bind(ui_.comboBox, &LightDeterRecord::lightType);

    connect(ui_.btn_period, &QPushButton::clicked, this, [this] { editSchedule(this, schedule_); });
    connect(ui_.btn_copy, &QPushButton::clicked, this, &lightdeter::copy);
}

void lightdeter::fill()
{
    RecordPage::fill();
    schedule_ = scheduleFromCgi(record().schedule);
}

bool lightdeter::check(LightDeterRecord& edited)
{
    return !refusePeriods(scheduleToCgi(schedule_, edited.schedule));
}

// With the edits that are not saved yet.
void lightdeter::copy()
{
    LightDeterRecord edited = record();
    fields.store(edited);
    if (!check(edited))
        return;
    const bool copied = copyToChannels(this, channel, sameKindAs(channel),
                                       [&](int target) { return noteOutcome(writeRecord(target, edited)); });
    if (copied)
        noteSuccess("K0646_SaveSuccess");
}
