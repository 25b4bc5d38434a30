#include "pages/alarm/alarmpage.h"

AlarmPage::AlarmPage(JTEmAlarmType kind, QWidget* parent)
    : SettingsPage(parent)
    , alarms_(kind)
{
}

Linkage AlarmPage::linkage() const
{
    return {record(), alarms_.linkAbility, deviceContext().deviceInfo.isCamera()};
}

bool AlarmPage::load()
{
    alarms_.channel = channel;
    return read(JTDeviceIoCode::GetAlarmCfg, alarms_) == DeviceResult::Ok && alarms_.find(channel);
}

void AlarmPage::fill()
{
    fields.show(record());
    if (linkageBlock)
        linkageBlock->showLinkage(linkage());
}

bool AlarmPage::prepare()
{
    edited_ = record();
    fields.store(edited_);
    if (!check(edited_))
        return false;
    if (!linkageBlock)
        return true;
    if (refuse(linkageBlock->refusedOutputs()) || !confirmConflicts() || refuse(linkageBlock->refusedChannels()))
        return false;
    static_cast<AlarmActions&>(edited_) = linkageBlock->linkage();
    return true;
}

int AlarmPage::send()
{
    return writeRecord(edited_);
}

int AlarmPage::writeRecord(const CJTAlarmChannelInfo& alarm)
{
    CJTAlarmCfg sent = alarms_;
    *sent.find(channel) = alarm;
    const int result = write(JTDeviceIoCode::SetAlarmCfg, sent);
    if (result == DeviceResult::Ok)
        alarms_ = sent;
    return result;
}
