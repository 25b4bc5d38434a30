#include "pages/alarm/exceptionhandle.h"

namespace {

constexpr int DiskSpaceLow = 2;

std::vector<Choice> exceptionChoices()
{
    static const char* const names[] = {"K6221_NoWritableDisk",       "titles.hdderror",   "K4739_DiskNoSpace",
                                        "K3562_NetworkDisconnection", "K6182_IPConfilict", "K6082_HardDiskSmart"};
    std::vector<Choice> choices;
    for (int kind = 0; kind < int(std::size(names)); ++kind) {
        if (deviceContext().offers(AlarmOption(int(AlarmOption::FirstException) + kind)))
            choices.push_back({names[kind], kind});
    }
    return choices;
}

}

exceptionHandle::exceptionHandle(QWidget* parent)
    : AlarmPage(JTEmAlarmType::Exception, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    linkageBlock = ui_.groupBox_link;
    enableWhenRead({ui_.cb_enable, ui_.lineEdit_limit, ui_.groupBox_link, ui_.btn_save});
    ui_.lineEdit_limit->setRange(0, 99);
    selectWith(ui_.cb_eventtype, exceptionChoices());

    fields.bind(ui_.cb_enable, &CJTAlarmChannelInfo::enable);
    fields.bind(ui_.lineEdit_limit, [](auto& alarm) -> auto& { return alarm.general.diskThreshold; });
    fields.showWhen([this](const CJTAlarmChannelInfo&) { return channel == DiskSpaceLow; },
                    {ui_.label_limit, ui_.lineEdit_limit, ui_.label_min});
}

void exceptionHandle::fill()
{
    AlarmPage::fill();
    ui_.cb_enable->setEnabled(record().enableEditable);
}

Linkage exceptionHandle::linkage() const
{
    Linkage linkage = AlarmPage::linkage();
    LinkageAbility ability;
    ability.alarmOut = deviceContext().deviceInfo.alarmOutCount > 0;
    ability.screenTip = linkage.ability.screenTip;
    ability.email = record().emailOffered;
    ability.buzzer = linkage.ability.buzzer;
    ability.buzzerTimeRange = {};
    ability.record = record().recordOffered;
    ability.maxRecordChannels = linkage.ability.maxRecordChannels;
    ability.digitalRecord = false;
    if (!record().recordDelayOffered)
        ability.recordDelayRange = {};
    ability.snapIntervalRange = {};
    linkage.ability = ability;
    return linkage;
}
