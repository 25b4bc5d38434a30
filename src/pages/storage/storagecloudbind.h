#pragma once

#include "page/background.h"
#include "platform/config/storage.h"
#include "platform/kit/dialogs.h"
#include "ui_storagecloudbind.h"

// "Not linked" and the like; empty for a state that we don't know.
QString bindStateText(int state);

// Links an account to one of the device's cloud services, by a key or by a code.
class StorageCloudBind : public CustomFrame {
    Q_OBJECT

public:
    StorageCloudBind(const CJTCloudTypeInfo& service, CommonWidget* page);

    // The page asks the device for it.
    void showState(int bindState);
    // Hands the device what the dialog holds. Whether it is good for anything shows in the state.
    void bind();

private:
    void showKey();
    void showCode(const CJTCodeAuthInfo& code);

    Ui::StorageCloudBind ui_;
    CommonWidget* page_;
    const CJTCloudTypeInfo service_;
    Poller poller_;
};
