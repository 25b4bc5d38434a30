#pragma once

#include "page/background.h"
#include "platform/config/system.h"
#include "ui_recordstatus.h"

// Which channels the device records, and how. Keeps itself up to date.
class RecordStatus : public CommonWidget {
    Q_OBJECT

public:
    explicit RecordStatus(QWidget* parent = nullptr);

    void refreshData() override;

private:
    void showStatus(const CJTRecordStatusCfg& status);

    Ui::RecordStatus ui_;
    Poller poller_{this, 3000};
};
