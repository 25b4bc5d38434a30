#pragma once

#include "dialogs/linkageblock.h"
#include "page/settingspage.h"
#include "platform/config/alarm.h"

class LineEditByLimit;
class QLabel;

// One alarm record at a time: of a channel, a port or an exception, which `channel` names.
class AlarmPage : public SettingsPage {
protected:
    AlarmPage(JTEmAlarmType kind, QWidget* parent);

    const CJTAlarmCfg& alarms() const { return alarms_; }
    // As the device has it; the page shows nothing before there is one.
    const CJTAlarmChannelInfo& record() const { return *alarms_.find(channel); }

    // The name of a port, where the device lets users name them.
    void bindPortName(QLabel* label, LineEditByLimit* edit);

    // The record's linkage as the page offers it.
    virtual Linkage linkage() const;
    // What a page checks and changes beyond the bindings before the edits are sent.
    virtual bool check(CJTAlarmChannelInfo&) { return true; }
    // Asked between the refusals for alarm outputs and for channels.
    virtual bool confirmConflicts() { return true; }

    bool load() override;
    void fill() override;
    bool prepare() override;
    int send() override;
    int writeRecord(const CJTAlarmChannelInfo& alarm);

    Bindings<CJTAlarmChannelInfo> fields;
    LinkageBlock* linkageBlock = nullptr; // of pages that have one

private:
    CJTAlarmCfg alarms_;
    CJTAlarmChannelInfo edited_;
};
