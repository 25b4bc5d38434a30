#pragma once

#include "dialogs/linkageblock.h"
#include "page/settingspage.h"
#include "platform/config/alarm.h"

class LineEditByLimit;
class QLabel;

// One alarm record at a time: of a channel, a port or an exception, which `channel` names.
class AlarmPage : public RecordPage<CJTAlarmChannelInfo> {
public:
    int readRecord(int channel, CJTAlarmChannelInfo& alarm) override;
    int writeRecord(int channel, CJTAlarmChannelInfo& alarm) override;

protected:
    AlarmPage(JTEmAlarmType kind, QWidget* parent);

    const CJTAlarmCfg& alarms() const { return alarms_; }

    // The name of a port, where the device lets users name them.
    void bindPortName(QLabel* label, LineEditByLimit* edit);

    // The record's linkage as the page offers it.
    virtual Linkage linkage() const;
    // Asked between the refusals for alarm outputs and for channels.
    virtual bool confirmConflicts() { return true; }

    void fill() override;
    bool check(CJTAlarmChannelInfo& edited) override;

    LinkageBlock* linkageBlock = nullptr; // of pages that have one

private:
    CJTAlarmCfg alarms_; // some are only written together
};
