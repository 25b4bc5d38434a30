#pragma once

#include "page/commonwidget.h"
#include "ui_recordstatus.h"

// Which channels the device records, and how. Keeps itself up to date.
class RecordStatus : public CommonWidget {
    Q_OBJECT

public:
    explicit RecordStatus(QWidget* parent = nullptr);

    void refreshData() override;

private:
    Ui::RecordStatus ui_;
};
