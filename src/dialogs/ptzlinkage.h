#pragma once

#include "platform/base/linkage.h"
#include "platform/kit/dialogs.h"

class LineEditByLimit;
class QComboBox;
class QStackedWidget;

// Lets the user edit what an alarm does to the cameras. True when confirmed; the linkage is then the
// edited one.
bool editPtzLinkage(QWidget* parent, CJTAlarmLinkCfg& linkage);

class ptzLinkDlg : public CustomFrame {
    Q_OBJECT

public:
    // At most actionLimit channels can be given an action; -1 for any number.
    ptzLinkDlg(const CJTAlarmLinkCfg& linkage, int channelCount, int actionLimit, QWidget* parent = nullptr);

    CJTAlarmLinkCfg linkCfg;

private:
    struct Row {
        QComboBox* action;
        LineEditByLimit* number;
    };

    QWidget* makePage(int firstChannel, int channelCount);
    void showLinkage();
    void actionChanged(const Row& row);
    void enableRows();
    void store();
    bool namesChannels() const { return !linkCfg.ptzLinks.empty() && linkCfg.ptzLinks.front().channelNamed; }

    std::vector<Row> rows_;
    QStackedWidget* pages_;
    int actionLimit_;
};
