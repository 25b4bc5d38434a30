#pragma once

#include "api/remoteconfig.h"
#include "platform/config/account.h"
#include "platform/device/device.h"
#include "platform/kit/dialogs.h"
#include "ui_passworddialog.h"

// Changes the password of a user, for whoever knows the old one.
class modifyUserPwdDlg : public CustomFrame {
    Q_OBJECT

public:
    modifyUserPwdDlg(const CJTGroupInfo& group, const CJTUserInfo& user, const LoginRecord& login,
                     const DeviceHandle& device, QWidget* parent);

    void setSavingEnabled(bool on) { ui_.btnSave->setEnabled(on); }

    QString oldPassword() const { return ui_.lineEditPwdOld->text(); }
    QString newPassword() const { return ui_.lineEditPwdNew->text(); }

protected:
    void changeEvent(QEvent* event) override;

private:
    void save();
    QString objection() const;
    bool isProven(const QString& password) const;

    Ui::modifyUserPwdDlg ui_;
    const CJTUserInfo user_;
    const LoginRecord login_;
    const DeviceHandle device_;
};
