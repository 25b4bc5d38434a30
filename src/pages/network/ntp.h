#pragma once

#include "page/settingspage.h"
#include "platform/config/advancednetwork.h"
#include "ui_ntp.h"

// The time server: one of those that the device offers, or the user's own. Some devices have only one.
class NtpCfg : public RecordPage<CJTNtpCfg> {
    Q_OBJECT

public:
    explicit NtpCfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTNtpCfg& edited) override;
    void changeEvent(QEvent* event) override;

private:
    void nameCustomServer();
    void updateEnabled();
    void restoreDefaults();

    Ui::NtpCfg ui_;
};
