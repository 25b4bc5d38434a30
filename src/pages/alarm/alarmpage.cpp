#include "pages/alarm/alarmpage.h"

#include "page/smartchecks.h"
#include "platform/kit/edits.h"

#include <QLabel>

constexpr int AllRecords = -1;

AlarmPage::AlarmPage(JTEmAlarmType kind, QWidget* parent)
    : SettingsPage(parent)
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

bool AlarmPage::load()
{
    const bool allAtOnce = alarms_.kind == JTEmAlarmType::AlarmOutput || alarms_.kind == JTEmAlarmType::Exception;
    // Into the record shown, a reading would leave what the device no longer has.
    CJTAlarmCfg alarms(alarms_.kind);
    alarms.channel = allAtOnce ? AllRecords : channel;
    if (read(JTDeviceIoCode::GetAlarmCfg, alarms) != DeviceResult::Ok || !alarms.find(channel))
        return false;
    alarms.kind = alarms_.kind; // not the device's to say
    alarms_ = alarms;
    return true;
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
    sent.channel = alarms_.kind == JTEmAlarmType::AlarmOutput ? AllRecords : channel;
    *sent.find(channel) = alarm;
    const int result = write(JTDeviceIoCode::SetAlarmCfg, sent);
    if (result == DeviceResult::Ok)
        alarms_ = sent;
    return result;
}
