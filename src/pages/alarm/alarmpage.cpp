#include "pages/alarm/alarmpage.h"

#include "page/smartchecks.h"
#include "platform/kit/edits.h"

#include <QLabel>

constexpr int AllRecords = -1;

AlarmPage::AlarmPage(JTEmAlarmType kind, QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetAlarmCfg, parent)
    , alarms_(kind)
{
}

void AlarmPage::bindPortName(QLabel* label, LineEditByLimit* edit)
{
    edit->setCharLength(63);
    fields.bind(edit, &CJTAlarmChannelInfo::portName);
    fields.showWhen([this](const CJTAlarmChannelInfo&) { return alarms_.linkAbility.portName; }, {label, edit});
}

Linkage AlarmPage::linkage() const
{
    return offeredLinkage(record(), alarms_.linkAbility, deviceContext());
}

int AlarmPage::readRecord(int channel, CJTAlarmChannelInfo& alarm)
{
    const bool allAtOnce = alarms_.kind == JTEmAlarmType::AlarmOutput || alarms_.kind == JTEmAlarmType::Exception;
    // Into the records known so far, a reading would leave what the device no longer has.
    CJTAlarmCfg alarms(alarms_.kind);
    alarms.channel = allAtOnce ? AllRecords : channel;
    if (const int result = read(JTDeviceIoCode::GetAlarmCfg, alarms))
        return result;
    const CJTAlarmChannelInfo* found = alarms.find(channel);
    if (!found)
        return DeviceResult::NoRecord;
    alarm = *found;
    alarms.kind = alarms_.kind; // not the device's to say
    alarms_ = alarms;
    return DeviceResult::Ok;
}

int AlarmPage::writeRecord(int channel, CJTAlarmChannelInfo& alarm)
{
    CJTAlarmCfg sent = alarms_;
    sent.channel = alarms_.kind == JTEmAlarmType::AlarmOutput ? AllRecords : channel;
    sent.records[channel] = alarm;
    const int result = write(JTDeviceIoCode::SetAlarmCfg, sent);
    if (result == DeviceResult::Ok)
        alarms_ = sent;
    return result;
}

void AlarmPage::fill()
{
    RecordPage::fill();
    if (linkageBlock)
        linkageBlock->showLinkage(linkage());
}

bool AlarmPage::check(CJTAlarmChannelInfo& edited)
{
    if (!linkageBlock)
        return true;
    if (refuse(linkageBlock->refusedOutputs()) || !confirmConflicts() || refuse(linkageBlock->refusedChannels()))
        return false;
    static_cast<AlarmActions&>(edited) = linkageBlock->linkage();
    return true;
}
