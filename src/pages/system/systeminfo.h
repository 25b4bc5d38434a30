#pragma once

#include "page/commonwidget.h"
#include "pages/system/cloudupgrade.h"
#include "ui_systeminfo.h"

class QTimer;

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
    CloudUpgrade upgrade_;
    QTimer* upgradeTimer_;
    int updateRow_ = -1;
};
