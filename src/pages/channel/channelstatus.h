#pragma once

#include "page/commonwidget.h"
#include "ui_channelstatus.h"

// What each channel receives and detects.
class channelStatus : public CommonWidget {
    Q_OBJECT

public:
    explicit channelStatus(QWidget* parent = nullptr);

    void refreshData() override;

private:
    Ui::channelStatus ui_;
};
