#pragma once

#include "page/commonwidget.h"
#include "ui_systeminfo.h"

// What the device is, as a table.
class systemInfo : public CommonWidget {
    Q_OBJECT

public:
    explicit systemInfo(QWidget* parent = nullptr);

    void refreshData() override;

private:
    QTableWidgetItem* addRow(const QString& key, const QString& value);

    Ui::systemInfo ui_;
};
