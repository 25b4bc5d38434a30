#pragma once

#include "api/remoteconfig.h"
#include "platform/cgi/session.h"
#include "platform/config/network.h"
#include "platform/kit/dialogs.h"
#include "ui_cloudaccount.h"

// The cloud accounts that can reach the device, to unlink those that the user checks.
class DialogCloudAccount : public CustomFrame {
    Q_OBJECT

public:
    DialogCloudAccount(QWidget* parent, const LoginRecord& login);

private:
    void loadAccounts();
    void unbind();
    void inform(const QString& text);

    Ui::DialogCloudAccount ui_;
    const LoginRecord login_;
    CgiSession session_;
    CloudAccountList list_;
};
