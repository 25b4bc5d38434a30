#include "pages/admin/userdialog.h"

#include "page/form.h"
#include "page/texts.h"
#include "pages/admin/passwordrule.h"

#include <QRegularExpressionValidator>

namespace {

constexpr int MostUsers = 200;

bool isDefault(const QString& name)
{
    return name.compare("default", Qt::CaseInsensitive) == 0;
}

}

userDlg::userDlg(const CJTUserAccount& account, const CJTUserInfo& user, const DeviceHandle& device, QWidget* parent)
    : CustomFrame(parent)
    , account_(account)
    , user_(user)
    , device_(device)
    , groupBefore_(account_.groupOf(user.id))
{
    ui_.setupUi(this);
    setWindowTitle(groupBefore_ ? "K6146_ModifyUser" : "K6143_AddUser");
    finishForm(this);
    ui_.lineEditUserName->setValidator(new QRegularExpressionValidator(QRegularExpression("^[0-9a-zA-Z]+$"), this));
    for (QLineEdit* edit : {ui_.lineEditPwd, ui_.lineEditPwd2}) {
        edit->setValidator(new QRegularExpressionValidator(QRegularExpression(passwordCharacters), this));
        edit->setAttribute(Qt::WA_InputMethodEnabled, false);
    }
    rights_ = new RightsTable(ui_.cb_all, ui_.tableWidgetPower);

    showPasswordRule(ui_.labelNote, device_);

    fields_.bind(ui_.lineEditUserName, &CJTUserInfo::name);
    fields_.bind(ui_.lineEditPwd, &CJTUserInfo::password);
    fields_.bindValue(ui_.lineEditMemo, [](const CJTUserInfo& user) { return memoText(user.memo); },
                      [](CJTUserInfo& user, const QVariant& text) { user.memo = memoBytes(text.toString()); });
    fields_.bind(ui_.cb_share, &CJTUserInfo::reusable);
    fields_.show(user_);
    ui_.lineEditPwd2->setText(ui_.lineEditPwd->text());
    if (groupBefore_ && isDefault(user_.name)) {
        for (QWidget* fixed : std::initializer_list<QWidget*>{ui_.lineEditUserName, ui_.lineEditPwd, ui_.lineEditPwd2,
                                                              ui_.lineEditMemo, ui_.cb_share, ui_.comboBoxGroup})
            fixed->setEnabled(false);
    }
    showGroups();

    connect(ui_.comboBoxGroup, qOverload<int>(&QComboBox::currentIndexChanged), this, &userDlg::showRights);
    connect(ui_.btnSave, &QPushButton::clicked, this, &userDlg::save);
    connect(ui_.btnCancel, &QPushButton::clicked, this, &QDialog::reject);
}

void userDlg::changeEvent(QEvent* event)
{
    CustomFrame::changeEvent(event);
    if (event->type() == QEvent::LanguageChange)
        showPasswordRule(ui_.labelNote, device_);
}

void userDlg::showGroups()
{
    for (const CJTGroupInfo& group : account_.groups) {
        if (!isDefault(group.name) || isDefault(user_.name))
            ui_.comboBoxGroup->addItem(group.name, group.id);
    }
    if (!groupBefore_)
        return showRights();
    // A user whose group is not on offer stays in it until the person who edits it chooses another.
    ui_.comboBoxGroup->setCurrentIndex(ui_.comboBoxGroup->findData(groupBefore_->id));
    rights_->offer(groupBefore_->rights,
                   [this](int id) { return findBy(user_.rights, &CJTRightInfo::id, id) != nullptr; });
}

void userDlg::showRights()
{
    const QVariant id = ui_.comboBoxGroup->currentData();
    const CJTGroupInfo* group = id.isValid() ? findBy(account_.groups, &CJTGroupInfo::id, id.toInt()) : nullptr;
    rights_->offer(group ? group->rights : std::vector<CJTRightInfo>());
}

// Why the user can't be stored like this; empty when it can.
QString userDlg::objection(const CJTUserInfo& user) const
{
    const std::vector<CJTUserInfo> users = account_.users();
    const bool isNewName = !groupBefore_ || user.name != user_.name;
    if (isNewName && (user.name.isEmpty() || !isAlphaNumeric(user.name)))
        return translated("K6168_OperationFailed", this);
    if (!groupBefore_ && int(users.size()) >= MostUsers)
        return translated("K6169_UserTooMany", this);
    if (isNewName && findBy(users, &CJTUserInfo::name, user.name))
        return translated("K6170_UserNameExists", this);
    if (!groupBefore_) {
        if (ui_.comboBoxGroup->currentIndex() < 0)
            return translated("K6171_SelectGroup", this);
        const CJTPasswordRule rule = passwordRule(device_);
        if (user.name.size() < rule.minUserNameLength)
            return translated("K6172_UsernameRule", this) + ' ' + QString::number(rule.minUserNameLength);
        if (isTooWeak(user.password, rule))
            return passwordRuleText(rule);
    }
    if (ui_.lineEditPwd->text() != ui_.lineEditPwd2->text())
        return translated("K6173_PasswordNotEqual", this);
    return {};
}

void userDlg::save()
{
    CJTUserInfo user = user_;
    fields_.store(user);
    const QString problem = objection(user);
    if (!problem.isEmpty()) {
        DARED::MessageBox::Warning(this, translated("K4705_Message", this), problem);
        return;
    }
    const QVariant group = ui_.comboBoxGroup->currentData();
    edited_.id = group.isValid() ? group.toInt() : groupBefore_->id;
    // Another group's rights don't come along.
    if (groupBefore_ && groupBefore_->id != edited_.id)
        user.rights.clear();
    rights_->store(user.rights, account_.rights);
    edited_.users = {user};
    accept();
}
