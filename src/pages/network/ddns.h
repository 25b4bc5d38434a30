#pragma once

#include "page/background.h"
#include "page/settingspage.h"
#include "platform/config/network.h"
#include "ui_ddns.h"

// The accounts at dynamic DNS providers, and a test of the one shown.
class DdnsCfg : public RecordPage<CJTDDNSCfg> {
    Q_OBJECT

public:
    explicit DdnsCfg(QWidget* parent = nullptr);

protected:
    void fill() override;

private:
    void showEntry();

    void startTest();
    bool showTest(const Answer<CJTDDNSTESTInfo>& answer);
    void setTesting(bool on);

    Ui::DdnsCfg ui_;
    PartBindings<CJTDDNSCfg, CJTDDNSInfo> entryFields_{fields};
    Poller poller_{this, 1000};
};
