#include "pages/admin/useraccounts.h"

#include "pages/admin/groupdialog.h"
#include "pages/admin/passworddialog.h"
#include "pages/admin/userdialog.h"

namespace {

constexpr int IdRole = Qt::UserRole;
constexpr int KindRole = Qt::UserRole + 1;
enum Kind { Group, User };
constexpr int HighestId = 199;

// Nothing when all are taken.
template <class IsTaken>
std::optional<int> freeId(IsTaken isTaken)
{
    for (int id = 1; id <= HighestId; ++id) {
        if (!isTaken(id))
            return id;
    }
    return {};
}

QTreeWidgetItem* makeItem(const QString& text, int id, Kind kind)
{
    auto* item = new QTreeWidgetItem({text});
    item->setData(0, IdRole, id);
    item->setData(0, KindRole, kind);
    return item;
}

}

AccountActions groupActions(const QString& group)
{
    if (group == "default")
        return {};
    const AccountActions actions = AccountAction::AddUser | AccountAction::ModifyGroup;
    return group == "admin" || group == "user" ? actions : actions | AccountAction::DeleteGroup;
}

AccountActions userActions(const QString& user, bool isLoggedIn)
{
    if (user == "admin" || user == "guest" || isLoggedIn)
        return AccountAction::ModifyPassword;
    if (user == "default")
        return AccountAction::ModifyUser;
    return AccountAction::ModifyUser | AccountAction::DeleteUser | AccountAction::ModifyPassword;
}

QString accountOfUrl(const QString& url)
{
    const CJTUrl parts(url);
    const QString marker = "authen=";
    const int start = url.indexOf(marker);
    const bool namesUser = start >= 0 && (parts.protocol() == "hilp" || parts.protocol() == "roxa");
    const QString name = namesUser
        ? url.mid(start + marker.size()).section('/', 0, 0).section('&', 0, 0)
        : parts.user();
    return name == "adminapp" ? "admin" : name;
}

UserAccount::UserAccount(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetUserAccount, parent)
{
    setUp(ui_, ui_.labelNote);
    addButton(ui_.btnAddGroup, AccountAction::AddGroup, &UserAccount::addGroup);
    addButton(ui_.btnAddUser, AccountAction::AddUser, &UserAccount::addUser);
    addButton(ui_.btnModifyGourp, AccountAction::ModifyGroup, &UserAccount::modifyGroup);
    addButton(ui_.btnModifyUser, AccountAction::ModifyUser, &UserAccount::modifyUser);
    addButton(ui_.btnModifyPassword, AccountAction::ModifyPassword, &UserAccount::modifyPassword);
    addButton(ui_.btnDelGroup, AccountAction::DeleteGroup, &UserAccount::deleteGroup);
    addButton(ui_.btnDelUser, AccountAction::DeleteUser, &UserAccount::deleteUser);
    showAllowed();
    connect(ui_.btnRefresh, &QPushButton::clicked, this, [this] { refreshData(); });
    // The keyboard can make an item current without selecting it.
    connect(ui_.treeWidgetAccount, &QTreeWidget::currentItemChanged, this, [](QTreeWidgetItem* current) {
        if (current)
            current->setSelected(true);
    });
    connect(ui_.treeWidgetAccount, &QTreeWidget::itemSelectionChanged, this, &UserAccount::selectionChanged);
}

void UserAccount::addButton(QPushButton* button, AccountAction action, void (UserAccount::*act)())
{
    buttons_.emplace_back(button, action);
    connect(button, &QPushButton::clicked, this, [=] { perform(action, act); });
}

void UserAccount::perform(AccountAction action, void (UserAccount::*act)())
{
    if (!deviceHandle)
        return;
    if (!isLoaded())
        return noteError("K0645_SaveFailed");
    // The password dialog says by itself what it can't do.
    if (!mayManage_ && action != AccountAction::ModifyPassword)
        return noteError("K6151_NoAccountPri");
    if (allowed().testFlag(action))
        (this->*act)();
}

void UserAccount::fill()
{
    const std::vector<CJTUserInfo> users = record().users();
    const CJTUserInfo* own = findBy(users, &CJTUserInfo::name, accountOfUrl(boundedText(loginRecord.url)));
    mayManage_ = own && findBy(own->rights, &CJTRightInfo::name, QString("Account"));

    ui_.treeWidgetAccount->ensurePolished(); // the rows keep the height that they are first given
    ui_.treeWidgetAccount->clear();
    for (const CJTGroupInfo& group : record().groups) {
        QTreeWidgetItem* groupItem = makeItem(group.name, group.id, Group);
        for (const CJTUserInfo& user : group.users)
            groupItem->addChild(makeItem(user.name, user.id, User));
        ui_.treeWidgetAccount->addTopLevelItem(groupItem);
    }
    ui_.treeWidgetAccount->expandAll();
    markReusable();
    showAllowed();
}

void UserAccount::changeEvent(QEvent* event)
{
    RecordPage::changeEvent(event);
    if (event->type() == QEvent::LanguageChange)
        markReusable();
}

void UserAccount::markReusable()
{
    int groupRow = 0;
    for (const CJTGroupInfo& group : record().groups) {
        const QTreeWidgetItem* groupItem = ui_.treeWidgetAccount->topLevelItem(groupRow++);
        int row = 0;
        for (const CJTUserInfo& user : group.users) {
            QTreeWidgetItem* item = groupItem->child(row++);
            if (user.reusable)
                item->setText(0, user.name + '(' + translated("K6142_Reuseable") + ')');
        }
    }
}

std::optional<int> UserAccount::chosenId(int kind) const
{
    const QList<QTreeWidgetItem*> chosen = ui_.treeWidgetAccount->selectedItems();
    if (chosen.isEmpty() || chosen.front()->data(0, KindRole).toInt() != kind)
        return {};
    return chosen.front()->data(0, IdRole).toInt();
}

const CJTGroupInfo* UserAccount::chosenGroup() const
{
    const std::optional<int> id = chosenId(Group);
    return id ? findBy(record().groups, &CJTGroupInfo::id, *id) : nullptr;
}

std::optional<CJTGroupInfo> UserAccount::chosenUser() const
{
    const std::optional<int> id = chosenId(User);
    const CJTGroupInfo* group = id ? record().groupOf(*id) : nullptr;
    if (!group)
        return {};
    CJTGroupInfo user;
    user.id = group->id;
    user.users = {*findBy(group->users, &CJTUserInfo::id, *id)};
    return user;
}

bool UserAccount::isLoggedIn(const QString& user) const
{
    const QString url = boundedText(loginRecord.url);
    return user == CJTUrl(url).user() || user == accountOfUrl(url);
}

AccountActions UserAccount::allowed() const
{
    if (const CJTGroupInfo* group = chosenGroup())
        return AccountAction::AddGroup | groupActions(group->name);
    if (const auto user = chosenUser())
        return AccountAction::AddGroup | userActions(user->users.front().name, isLoggedIn(user->users.front().name));
    return AccountAction::AddGroup | AccountAction::AddUser;
}

void UserAccount::showAllowed()
{
    for (const auto& [button, action] : buttons_)
        button->setEnabled(allowed().testFlag(action));
}

void UserAccount::selectionChanged()
{
    showAllowed();
    const auto user = chosenUser();
    if (!user)
        return;
    if (isLoggedIn(user->users.front().name))
        noteSuccess("K6150_NoModifyCurUser");
    else
        ui_.labelNote->showText({});
}

void UserAccount::addGroup()
{
    const auto id = freeId([this](int id) { return findBy(record().groups, &CJTGroupInfo::id, id); });
    if (!id)
        return noteError("K6296_UserGroupExceeds");
    CJTGroupInfo group;
    group.id = *id;
    groupDlg dialog(record(), group, this);
    if (!run(dialog))
        return;
    change(JTDeviceIoCode::AddGroup, dialog.edited(), nullptr, "K6161_AddGroupSuccess", "K3745_Error");
}

void UserAccount::addUser()
{
    const auto id = freeId([this](int id) { return record().groupOf(id); });
    if (!id)
        return noteError("K6169_UserTooMany");
    CJTUserInfo user;
    user.id = *id;
    user.reusable = true;
    userDlg dialog(record(), user, deviceHandle, this);
    if (!run(dialog))
        return;
    change(JTDeviceIoCode::AddUser, dialog.edited(), nullptr, "K6152_AddUserSuccess", "K6153_AddUserFailed");
}

void UserAccount::modifyGroup()
{
    CJTGroupInfo before = *chosenGroup();
    groupDlg dialog(record(), before, this);
    if (!run(dialog))
        return;
    change(JTDeviceIoCode::ModifyGroup, dialog.edited(), &before, "K6162_ModifyGroupSuccess", "K3745_Error");
}

void UserAccount::modifyUser()
{
    CJTGroupInfo before = *chosenUser();
    userDlg dialog(record(), before.users.front(), deviceHandle, this);
    if (!run(dialog))
        return;
    change(JTDeviceIoCode::ModifyUser, dialog.edited(), &before, "K6154_ModifyUserSuccess", "K6155_ModifyUserFailed");
}

void UserAccount::modifyPassword()
{
    CJTGroupInfo before = *chosenUser();
    const CJTUserInfo user = before.users.front();
    modifyUserPwdDlg dialog(*record().groupOf(user.id), user, loginRecord, deviceHandle, this);
    dialog.setSavingEnabled(mayManage_);
    if (!run(dialog))
        return;
    CJTGroupInfo changed = before;
    changed.users.front().password = dialog.newPassword();
    before.users.front().password = dialog.oldPassword();
    change(JTDeviceIoCode::ModifyUserPassword, changed, &before, "K6159_ModifyPasswordSuccess",
           "K6160_ModifyPasswordFailed");
}

void UserAccount::deleteGroup()
{
    const CJTGroupInfo group = *chosenGroup();
    if (!group.users.empty())
        return noteError("K6163_GroupContainingUsers");
    if (confirm("K6148_DeleteGroup", "K6156_ConfirmDelete", group.name))
        change(JTDeviceIoCode::DeleteGroup, group, nullptr, "K6164_DeleteGroupSuccess", "K3745_Error");
}

void UserAccount::deleteUser()
{
    const CJTGroupInfo user = *chosenUser();
    if (confirm("K6145_DeleteUser", "K6156_ConfirmDelete", user.users.front().name))
        change(JTDeviceIoCode::DeleteUser, user, nullptr, "K6157_DeleteUserSuccess", "K6158_DeleteUserFailed");
}

// Each change sends a whole group or user, so the next one has to start from what this one has left: also after a
// failure, since a device that says nothing may have done it.
void UserAccount::change(quint32 code, CJTGroupInfo changed, CJTGroupInfo* before, const QString& success,
                         const QString& failure)
{
    noteOutcome(JTDeviceIoControl(deviceHandle, code, &changed, before), failure, success);
    readAnew();
}
