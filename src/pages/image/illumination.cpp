/*
 * Shows and edits one channel's weekly light schedule: the record read fills the week widget, and
 * check() converts the week back into the record to be saved.
 */
#include "pages/image/illumination.h"

#include "page/channels.h"

Illumination::Illumination(QWidget* parent)
    : RecordPage(CgiItem::IlluminationSchedule, parent)
{
    setUp(ui_, ui_.llabelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.groupBox, ui_.btn_save, ui_.btn_default});
    connect(ui_.btn_default, &QPushButton::clicked, this, &Illumination::restoreDefaults);
    selectWith(ui_.comboBox_Channel, channelChoices());
}

void Illumination::fill()
{
    ui_.widgetSchedule->setWeek(fromDevice(record()));
}

bool Illumination::check(IlluminationScheduleBlock& edited)
{
    toDevice(ui_.widgetSchedule->week(), edited);
    return true;
}

void Illumination::restoreDefaults()
{
    noteDone(cgi().run(CgiItem::IlluminationDefault, channel));
    // The command's effect reaches the widget only by reading the record again.
    refreshData();
}
