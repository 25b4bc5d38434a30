#pragma once

#include "page/settingspage.h"
#include "platform/config/network.h"
#include "ui_accesscontrol.h"

// The addresses that the device refuses, and those that it lets in.
class AccessControlCfg : public RecordPage<CJTAccessControlCfg> {
    Q_OBJECT

public:
    explicit AccessControlCfg(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool check(CJTAccessControlCfg& edited) override;

private:
    void showAddresses();
    QLineEdit* addressField() const;
    bool addAddress();
    void deleteAddresses();

    Ui::AccessControlCfg ui_;
    CJTAccessControlCfg lists_; // with the edits made so far
};
