#pragma once

#include "platform/config/system.h"
#include "platform/kit/dialogs.h"
#include "ui_dstcfg.h"

#include <array>

// Edits when daylight saving begins and ends. The rule changes only when the user confirms a valid one.
class DSTCfg : public CustomFrame {
    Q_OBJECT

public:
    DSTCfg(CJTDSTCfg& rule, QWidget* parent);

private:
    struct Row {
        QComboBox* month;
        QComboBox* week;
        QComboBox* weekday;
        QDateEdit* date;
        QComboBox* hour;
        QComboBox* minute;
        CJTTime CJTDSTCfg::*momentOf;
        int CJTDSTCfg::*weekOf;
        int CJTDSTCfg::*weekdayOf;
    };

    void showFieldsOfMode();
    CJTDSTCfg shownRule() const;
    void confirm();

    Ui::DSTCfg ui_;
    CJTDSTCfg& rule_;
    std::array<Row, 2> rows_;
};

// False as well for a rule of no known mode.
bool beginsBeforeEnd(const CJTDSTCfg& rule);
