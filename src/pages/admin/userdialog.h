#pragma once

#include "page/bindings.h"
#include "pages/admin/rightstable.h"
#include "platform/device/device.h"
#include "platform/kit/dialogs.h"
#include "ui_userdialog.h"

// Adds a user to the account, or changes one that it holds.
class userDlg : public CustomFrame {
    Q_OBJECT

public:
    userDlg(const CJTUserAccount& account, const CJTUserInfo& user, const DeviceHandle& device, QWidget* parent);

    // The group chosen, with this one user.
    const CJTGroupInfo& edited() const { return edited_; }

protected:
    void changeEvent(QEvent* event) override;

private:
    void showGroups();
    void showRights();
    void save();
    QString objection(const CJTUserInfo& user) const;

    Ui::userDlg ui_;
    const CJTUserAccount account_;
    const CJTUserInfo user_;
    const DeviceHandle device_;
    const CJTGroupInfo* const groupBefore_; // null for a new user
    Bindings<CJTUserInfo> fields_;
    RightsTable* rights_;
    CJTGroupInfo edited_;
};
