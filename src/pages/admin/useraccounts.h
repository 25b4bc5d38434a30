#pragma once

#include "page/settingspage.h"
#include "platform/config/account.h"
#include "ui_useraccounts.h"

// What the chosen user or group lets an operator do.
enum class AccountAction {
    AddUser = 1,
    ModifyUser = 2,
    DeleteUser = 4,
    ModifyPassword = 8,
    AddGroup = 16,
    ModifyGroup = 32,
    DeleteGroup = 64,
};
Q_DECLARE_FLAGS(AccountActions, AccountAction)
Q_DECLARE_OPERATORS_FOR_FLAGS(AccountActions)

AccountActions groupActions(const QString& group);
AccountActions userActions(const QString& user, bool isLoggedIn);

// Under which name the panel is logged in, by the rules for the device's account list.
QString accountOfUrl(const QString& url);

// The groups with their users. Each change goes to the device at once.
class UserAccount : public RecordPage<CJTUserAccount> {
    Q_OBJECT

public:
    explicit UserAccount(QWidget* parent = nullptr);

protected:
    void fill() override;
    void changeEvent(QEvent* event) override;
    bool prepare() override { return false; }

private:
    void addButton(QPushButton* button, AccountAction action, void (UserAccount::*act)());
    void perform(AccountAction action, void (UserAccount::*act)());

    std::optional<int> chosenId(int kind) const;
    const CJTGroupInfo* chosenGroup() const;
    // The user in a group that says no more than which one it is.
    std::optional<CJTGroupInfo> chosenUser() const;
    bool isLoggedIn(const QString& user) const;
    AccountActions allowed() const;
    void showAllowed();
    void markReusable();
    void selectionChanged();

    void addGroup();
    void addUser();
    void modifyGroup();
    void modifyUser();
    void modifyPassword();
    void deleteGroup();
    void deleteUser();
    void change(quint32 code, CJTGroupInfo changed, CJTGroupInfo* before, const QString& success, const QString& failure);

    Ui::UserAccount ui_;
    std::vector<std::pair<QPushButton*, AccountAction>> buttons_;
    bool mayManage_ = false;
};
