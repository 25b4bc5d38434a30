#pragma once

#include "page/settingspage.h"
#include "platform/config/network.h"
#include "ui_ddns.h"

#include <QTimer>

// The accounts at dynamic DNS providers, and a test of the one shown.
class DdnsCfg : public RecordPage<CJTDDNSCfg> {
    Q_OBJECT

public:
    explicit DdnsCfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTDDNSCfg& edited) override;

private:
    void showEntry();
    void storeEntry();

    void startTest();
    void pollTest();
    void setTesting(bool on);

    Ui::DdnsCfg ui_;
    Bindings<CJTDDNSInfo> entryFields_;
    std::vector<CJTDDNSInfo> entries_; // with the edits made so far
    CJTDDNSInfo* shownEntry_ = nullptr;
    QTimer pollTimer_;
};
