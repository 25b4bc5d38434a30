#include "pages/admin/groupdialog.h"

#include "page/form.h"
#include "page/notes.h"
#include "platform/base/values.h"

static constexpr int MostGroups = 20; // that leave room for one more

groupDlg::groupDlg(const CJTUserAccount& account, const CJTGroupInfo& group, QWidget* parent)
    : CustomFrame(parent)
    , account_(account)
    , group_(group)
    , isNew_(!findBy(account_.groups, &CJTGroupInfo::id, group.id))
{
    ui_.setupUi(this);
    setWindowTitle(isNew_ ? "K6147_AddGroup" : "K6149_ModifyGroup");
    finishForm(this);
    fields_.bind(ui_.lineEditGroup, &CJTGroupInfo::name);
    fields_.bindValue(ui_.lineEditMemo, [](const CJTGroupInfo& group) { return memoText(group.memo); },
                      [](CJTGroupInfo& group, const QVariant& text) { group.memo = memoBytes(text.toString()); });
    fields_.show(group_);

    rights_ = new RightsTable(ui_.checkBoxAll, ui_.tableWidgetPri);
    rights_->offer(account_.rights,
                   [this](int id) { return isNew_ || findBy(group_.rights, &CJTRightInfo::id, id) != nullptr; });
    rights_->setKeeps([this](int id) {
        const bool keeps = isHeldByUser(id);
        if (keeps)
            showNote(ui_.labelNote, "K6294_OperationFailedUserAuthority", true);
        return keeps;
    });

    connect(ui_.btnSave, &QPushButton::clicked, this, &groupDlg::save);
    connect(ui_.btnCancel, &QPushButton::clicked, this, &QDialog::reject);
}

bool groupDlg::isHeldByUser(int right) const
{
    // What the group lacks already can't be taken from it.
    const auto holds = [right](const auto& owner) { return findBy(owner.rights, &CJTRightInfo::id, right) != nullptr; };
    return holds(group_) && std::any_of(group_.users.begin(), group_.users.end(), holds);
}

// The key of the reason why the group can't be stored like this; empty when it can.
QString groupDlg::objection(const CJTGroupInfo& edited) const
{
    const bool isNewName = isNew_ || edited.name != group_.name;
    if (isNewName && (edited.name.isEmpty() || !isAlphaNumeric(edited.name)))
        return "K6295_OperationFailedInvalidCharacter";
    if (isNew_ && int(account_.groups.size()) > MostGroups)
        return "K6296_UserGroupExceeds";
    if (isNewName && findBy(account_.groups, &CJTGroupInfo::name, edited.name))
        return "K6293_GroupNameExists.";
    if (edited.memo != group_.memo && edited.memo.contains("&&"))
        return "K6601_CharUnavailable";
    const std::vector<int> taken = rights_->unticked();
    if (std::any_of(taken.begin(), taken.end(), [this](int right) { return isHeldByUser(right); }))
        return "K6294_OperationFailedUserAuthority";
    return {};
}

void groupDlg::save()
{
    CJTGroupInfo edited = group_;
    fields_.store(edited);
    const QString problem = objection(edited);
    if (!problem.isEmpty())
        return showNote(ui_.labelNote, problem, true);
    rights_->store(edited.rights, account_.rights);
    group_ = edited;
    accept();
}
