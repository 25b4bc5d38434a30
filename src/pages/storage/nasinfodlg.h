#pragma once

#include "page/background.h"
#include "page/bindings.h"
#include "platform/config/storage.h"
#include "platform/kit/dialogs.h"
#include "ui_nasinfodlg.h"

// Edits one network disk, and lets the device try whether it can reach it.
class NasInfoDlg : public CustomFrame {
    Q_OBJECT

public:
    NasInfoDlg(const CJTNasInfo& disk, CommonWidget* page);

    // With the user's edits.
    CJTNasInfo disk() const;

private:
    bool hasAddress();
    void test();

    Ui::NasInfoDlg ui_;
    CommonWidget* page_;
    CJTNasInfo shown_;
    Bindings<CJTNasInfo> fields_;
};
