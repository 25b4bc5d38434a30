#pragma once

#include "page/commonwidget.h"
#include "platform/config/account.h"
#include "ui_onlineusers.h"

// Who is logged in to the device. Anyone can be disconnected, or kept out for a while.
class OnlineUserCfg : public CommonWidget {
    Q_OBJECT

public:
    explicit OnlineUserCfg(QWidget* parent = nullptr);

    void refreshData() override;

private:
    void act(CJTSingleOnlineUser::Action action);

    Ui::OnlineUserCfg ui_;
    CJTOnlineUserCfg online_;
};
