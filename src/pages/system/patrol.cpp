/*
 * Edits the patrol's switch, interval and weekly hours. The first two go through the bound fields,
 * but the hours live in the time widget: fill copies them there, and check copies them back into
 * the record to be saved. The interval box keeps its values apart from its texts, so a change of
 * language can rename the entries without touching the selection.
 */
#include "pages/system/patrol.h"

#include "page/customini.h"

#include <QEvent>

Patrol::Patrol(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetPatrol, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_save, ui_.pushButton_refresh);
    enableWhenRead({ui_.box, ui_.widget_time, ui_.pushButton_save});
    for (int interval = 0; interval < 3; ++interval)
        ui_.comboBox_interval->addItem({}, interval);
    nameIntervals();

    // The device marks the times of the patrol as those of motion.
    ui_.widget_time->setTypeEnabled(true, MotionPeriod);
    ui_.widget_time->setCurrentType(MotionPeriod);
    ui_.widget_time->setDayCount(7);
    ui_.widget_time->setTypeColor(MotionPeriod, customValue("Color/ColorPatrol", "#8ed463").toString());
    ui_.widget_time->setTypeText(MotionPeriod, "K6235_Enable");

    fields.bind(ui_.checkBox_enable, &CJTPatrol::enable);
    fields.bind(ui_.comboBox_interval, &CJTPatrol::interval);
}

// One text names them all.
void Patrol::nameIntervals()
{
    const QStringList names = translated("K6820_PatrolInterval").split('|');
    // A translation with too few parts shows "error" for the rest: "a|b" names the first two
    // entries only.
    for (int i = 0; i < ui_.comboBox_interval->count(); ++i)
        ui_.comboBox_interval->setItemText(i, names.value(i, "error"));
}

void Patrol::fill()
{
    RecordPage::fill();
    ui_.widget_time->schedule = record().schedule;
    ui_.widget_time->showSchedule();
}

bool Patrol::check(CJTPatrol& edited)
{
    edited.schedule = ui_.widget_time->schedule;
    return true;
}

void Patrol::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::LanguageChange)
        nameIntervals();
    RecordPage::changeEvent(event);
}
