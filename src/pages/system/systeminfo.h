#pragma once

#include "page/background.h"
#include "pages/system/cloudupgrade.h"
#include "ui_systeminfo.h"

// What the device is, as a table, and the upgrade of its firmware.
class systemInfo : public CommonWidget {
    Q_OBJECT

public:
    explicit systemInfo(QWidget* parent = nullptr);

    void refreshData() override;

private:
    void addRow(const QString& key, const QString& value);
    void startUpgrade();
    void showUpgrade();

    Ui::systemInfo ui_;
    CloudUpgrade upgrade_{nullptr};
    Poller poller_{this, 1000};
    int updateRow_ = -1;
};
