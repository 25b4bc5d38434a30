#pragma once

#include "page/bindings.h"
#include "pages/admin/rightstable.h"
#include "platform/kit/dialogs.h"
#include "ui_groupdialog.h"

// Adds a group to the account, or changes one that it holds.
class groupDlg : public CustomFrame {
    Q_OBJECT

public:
    groupDlg(const CJTUserAccount& account, const CJTGroupInfo& group, QWidget* parent);

    const CJTGroupInfo& edited() const { return group_; }

private:
    void save();
    QString objection(const CJTGroupInfo& edited) const;
    bool isHeldByUser(int right) const;

    Ui::groupDlg ui_;
    const CJTUserAccount account_;
    CJTGroupInfo group_;
    const bool isNew_;
    Bindings<CJTGroupInfo> fields_;
    RightsTable* rights_;
};
