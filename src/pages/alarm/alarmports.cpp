#include "pages/alarm/alarmports.h"

#include "page/numberchoices.h"
#include "platform/config/smart.h"

namespace {

enum OutputMode { Stopped, ByHand, BySchedule };

}

alarmInEvent::alarmInEvent(QWidget* parent)
    : AlarmPage(JTEmAlarmType::AlarmInput, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    linkageBlock = ui_.groupBox_link;
    enableWhenRead({ui_.cb_enable, ui_.cb_type, ui_.lineEdit_name, ui_.groupBox_link, ui_.btn_save});
    setChoices(ui_.cb_eventtype, {{"K6393_LocalInput", 0}});
    ui_.cb_eventtype->setCurrentIndex(0);
    setChoices(ui_.cb_type, {{"K6328_NormalClose", 0}, {"K6327_NormalOpen", 1}});
    selectWith(ui_.cb_alarmin, countedChoices(deviceContext().deviceInfo.alarmInCount));

    fields.bind(ui_.cb_enable, &CJTAlarmChannelInfo::enable);
    fields.bind(ui_.cb_type, [](auto& alarm) -> auto& { return alarm.general.contactType; });
    bindPortName(ui_.label_name, ui_.lineEdit_name);
}

Linkage alarmInEvent::linkage() const
{
    Linkage linkage = AlarmPage::linkage();
    LinkageAbility& ability = linkage.ability;
    ability.schedule = ability.interval = true;
    ability.smartFill = ability.warningLight = ability.whistle = false;
    // An input belongs to no video channel: the first one speaks for the device.
    if (!deviceContext().deviceInfo.isCamera())
        ability.whiteLightDeterrence = getSmartReject(0).linkageSupport & SmartReject::WhiteLightDeterrence;
    return linkage;
}

alarmOutEvent::alarmOutEvent(QWidget* parent)
    : AlarmPage(JTEmAlarmType::AlarmOutput, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.lineEdit_name, ui_.cb_type, ui_.btn_save});
    setChoices(ui_.cb_type, {{"K6203_Stop", Stopped}, {"K6233_Manual", ByHand}, {"K6199_Schedule", BySchedule}});
    selectWith(ui_.cb_alarmout, countedChoices(deviceContext().deviceInfo.alarmOutCount));

    fields.bind(ui_.cb_type, [](auto& alarm) -> auto& { return alarm.general.outputMode; });
    bindPortName(ui_.label_name, ui_.lineEdit_name);
}

void alarmOutEvent::fill()
{
    AlarmPage::fill();
    const bool active = record().general.outputActive == 1;
    ui_.label_stateenable->setStyleSheet(active ? "QLabel{background:#ff0000;}" : "QLabel{background:#ffffff;}");
    setTextKey(ui_.label_statetext, active ? "K4523_BtnStartServer" : "K6556_OFF");
}

bool alarmOutEvent::check(CJTAlarmChannelInfo& edited)
{
    // A mode that the page doesn't know switches nothing.
    if (ui_.cb_type->currentIndex() >= 0)
        edited.general.outputActive = edited.general.outputMode == ByHand;
    return true;
}
