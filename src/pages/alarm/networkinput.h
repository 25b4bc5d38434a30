#pragma once

#include "page/settingspage.h"
#include "pages/alarm/freeports.h"
#include "ui_networkinput.h"

// An alarm contact that comes in over the network; `channel` counts the inputs.
class netalarmevent : public RecordPage<NetAlarminRecord> {
    Q_OBJECT

public:
    explicit netalarmevent(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool check(NetAlarminRecord& edited) override;

private:
    void nameLinkage();
    Linkage linkage() const;
    void offerChannels();
    void offerPorts();

    Ui::netalarmevent ui_;
    NetAlarmPortTable ports_;
    NetAlarminStatus status_;
    bool screenTipOffered_ = false;
};
