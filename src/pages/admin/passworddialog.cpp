#include "pages/admin/passworddialog.h"

#include "page/form.h"
#include "page/texts.h"
#include "pages/admin/passwordrule.h"

#include <QRegularExpressionValidator>

modifyUserPwdDlg::modifyUserPwdDlg(const CJTGroupInfo& group, const CJTUserInfo& user, const LoginRecord& login,
                                   const DeviceHandle& device, QWidget* parent)
    : CustomFrame(parent)
    , user_(user)
    , login_(login)
    , device_(device)
{
    ui_.setupUi(this);
    setWindowTitle("K0006_ModifyPassword");
    finishForm(this);
    for (QLineEdit* edit : {ui_.lineEditPwdNew, ui_.lineEditPwdConfirm})
        edit->setValidator(new QRegularExpressionValidator(QRegularExpression(passwordCharacters), this));
    showPasswordRule(ui_.labelNote, device_);

    ui_.lineEditUserName->setText(user_.name);
    ui_.lineEditUserName->setEnabled(false);
    ui_.comboBoxGroup->addItem(group.name, group.id);
    ui_.comboBoxGroup->setEnabled(false);

    connect(ui_.btnSave, &QPushButton::clicked, this, &modifyUserPwdDlg::save);
    connect(ui_.btnCancel, &QPushButton::clicked, this, &QDialog::reject);
}

void modifyUserPwdDlg::changeEvent(QEvent* event)
{
    CustomFrame::changeEvent(event);
    if (event->type() == QEvent::LanguageChange)
        showPasswordRule(ui_.labelNote, device_);
}

// The device may keep passwords in a form of its own: then only a login tells.
bool modifyUserPwdDlg::isProven(const QString& password) const
{
    if (passwordDigest(password) == user_.password)
        return true;
    if (!device_)
        return false;
    CJTUrl url(boundedText(login_.url));
    url.SetUser(user_.name, password);
    quint64 handle = 0;
    const QByteArray param(login_.openParam, sizeof login_.openParam);
    if (JTDeviceOpen(&handle, url, param, boundedText(login_.accessKey)) != DeviceResult::Ok)
        return false;
    JTDeviceClose(handle);
    return true;
}

// Why the password can't be changed; empty when it can.
QString modifyUserPwdDlg::objection() const
{
    if (newPassword() != ui_.lineEditPwdConfirm->text())
        return translated("K6173_PasswordNotEqual", this);
    if (!isProven(oldPassword()))
        return translated("K6176_InvalidOldpassword", this);
    const CJTPasswordRule rule = passwordRule(device_);
    return isTooWeak(newPassword(), rule) ? passwordRuleText(rule) : QString();
}

void modifyUserPwdDlg::save()
{
    const QString problem = objection();
    if (problem.isEmpty())
        accept();
    else
        DARED::MessageBox::Warning(this, translated("K4705_Message", this), problem);
}
