#pragma once

#include "page/commonwidget.h"
#include "platform/config/log.h"
#include "ui_log.h"

class QFileDevice;

// Searches the device's own log.
class logDlg : public CommonWidget {
    Q_OBJECT

public:
    explicit logDlg(QWidget* parent = nullptr);

    void refreshData() override;

protected:
    void changeEvent(QEvent* event) override;

private:
    void search();
    void turnPage(int records);
    void showPage();
    void backUp();
    bool writeTo(QFileDevice& file) const;
    void clearLog();
    void chooseTypes();
    // The text is shown as it stands.
    void warn(const QString& text);

    const bool hidesClear_; // the client doesn't want the log to be cleared
    Ui::logDlg ui_;
    CJTLog result_;
    int pageStart_ = 0; // the first record shown
};
