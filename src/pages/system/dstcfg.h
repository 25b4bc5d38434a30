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

// Whether summer time lasts at all. By week it comes every year, and may go on over New Year, as in the south.
bool isPossible(const CJTDSTCfg& rule);
