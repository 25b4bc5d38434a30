#pragma once

#include "page/commonwidget.h"
#include "platform/config/smart.h"
#include "ui_passlinereport.h"

// How many people a channel's lines have counted: a day by its hours, a year by its months.
class SmartPassLineReport : public CommonWidget {
    Q_OBJECT

public:
    explicit SmartPassLineReport(QWidget* parent = nullptr);

    // The page reads when the user asks for a report.
    void refreshData() override {}

private:
    void showReport();

    Ui::SmartPassLineReport ui_;
};
