#pragma once

#include "api/remoteconfig.h"
#include "platform/cgi/session.h"
#include "platform/config/heatmap.h"
#include "platform/kit/dialogs.h"

class LinkageBlock;

// Edits what one alarm level of a counting rule sets off, and writes it to the device when confirmed.
class TriggerDlg : public DARED::FrameLessDialog {
    Q_OBJECT

public:
    static constexpr int Process = 3; // beyond the alarm levels: each report of the rule

    // The event is the identifier of the rule's page.
    TriggerDlg(int level, const LoginRecord& login, int channel, int event, QWidget* parent = nullptr);

protected:
    void OnConfirm() override;

private:
    void load();
    bool refuses();

    const int channel_;
    const CgiItem item_;
    const int level_; // of the item's, -1 for its only one
    const LoginRecord login_;
    CgiSession session_;
    LinkageBlock* actions_;
    TriggerAction record_;
    bool isLoaded_ = false;
};
