#include "pages/system/dstcfg.h"

#include "dialogs/formparts.h"
#include "page/form.h"

namespace {

constexpr int lastWeek = -1;

const std::vector<Choice> months = {
    {"K6118_Jan", 1}, {"K6119_Feb", 2}, {"K6120_Mar", 3}, {"K6121_Apr", 4},  {"K6122_May", 5},  {"K6123_Jun", 6},
    {"K6124_Jul", 7}, {"K6125_Aug", 8}, {"K6126_Sep", 9}, {"K6127_Oct", 10}, {"K6128_Nov", 11}, {"K6129_Dec", 12},
};
const std::vector<Choice> weeks = {
    {"K6130_Week1st", 1}, {"K6131_Week2st", 2}, {"K6132_Week3st", 3}, {"K6133_Week4st", 4}, {"K6134_Week5st", lastWeek}};

std::vector<Choice> numbers(int count)
{
    std::vector<Choice> choices;
    for (int i = 0; i < count; ++i)
        choices.push_back({QString::number(i), i});
    return choices;
}

// Something is always selected, since the user confirms what the dialog shows.
void select(QComboBox* box, int value)
{
    box->setCurrentIndex(std::max(0, box->findData(value)));
}

}

DSTCfg::DSTCfg(CJTDSTCfg& rule, QWidget* parent)
    : CustomFrame(parent)
    , rule_(rule)
{
    ui_.setupUi(this);
    setWindowTitle("K6094_DST");
    finishForm(this);
    rows_ = {{{ui_.cb_beginMonth, ui_.cb_beginWeek, ui_.cb_beginDay, ui_.de_beginDate, ui_.cb_beginHour,
               ui_.cb_beginMin, &CJTDSTCfg::begin, &CJTDSTCfg::beginWeek, &CJTDSTCfg::beginWeekday},
              {ui_.cb_endMonth, ui_.cb_endWeek, ui_.cb_endDay, ui_.de_endDate, ui_.cb_endHour, ui_.cb_endMin,
               &CJTDSTCfg::end, &CJTDSTCfg::endWeek, &CJTDSTCfg::endWeekday}}};

    ui_.rb_week->setChecked(rule.mode == CJTDSTCfg::ByWeek);
    ui_.rb_date->setChecked(rule.mode == CJTDSTCfg::ByDate);
    for (const Row& row : rows_) {
        setChoices(row.month, months);
        setChoices(row.week, weeks);
        setChoices(row.weekday, weekdayChoices());
        setChoices(row.hour, numbers(24));
        setChoices(row.minute, numbers(60));
        const CJTTime& moment = rule.*row.momentOf;
        // A rule by date says nothing about weeks.
        const bool byWeek = rule.mode == CJTDSTCfg::ByWeek;
        select(row.month, byWeek ? moment.month : 0);
        select(row.week, byWeek ? rule.*row.weekOf : 0);
        select(row.weekday, byWeek ? rule.*row.weekdayOf : 0);
        row.date->setDate({moment.year, moment.month, moment.day});
        select(row.hour, moment.hour);
        select(row.minute, moment.minute);
    }
    showFieldsOfMode();

    connect(ui_.rb_date, &QRadioButton::toggled, this, &DSTCfg::showFieldsOfMode);
    connect(ui_.btn_save, &QPushButton::clicked, this, &DSTCfg::confirm);
    connect(ui_.btn_cancel, &QPushButton::clicked, this, &QDialog::reject);
}

void DSTCfg::showFieldsOfMode()
{
    for (QStackedWidget* day : {ui_.beginDay, ui_.endDay})
        day->setCurrentIndex(ui_.rb_date->isChecked());
}

CJTDSTCfg DSTCfg::shownRule() const
{
    CJTDSTCfg rule = rule_;
    if (ui_.rb_week->isChecked())
        rule.mode = CJTDSTCfg::ByWeek;
    else if (ui_.rb_date->isChecked())
        rule.mode = CJTDSTCfg::ByDate;
    for (const Row& row : rows_) {
        CJTTime& moment = rule.*row.momentOf;
        if (rule.mode == CJTDSTCfg::ByDate) {
            row.date->date().getDate(&moment.year, &moment.month, &moment.day);
        } else {
            moment.month = row.month->currentData().toInt();
            rule.*row.weekOf = row.week->currentData().toInt();
            rule.*row.weekdayOf = row.weekday->currentData().toInt();
        }
        moment.hour = row.hour->currentData().toInt();
        moment.minute = row.minute->currentData().toInt();
    }
    return rule;
}

void DSTCfg::confirm()
{
    const CJTDSTCfg rule = shownRule();
    if (!isPossible(rule)) {
        DARED::MessageBox::Warning(this, translated("K4705_Message", this),
                                   translated("K4754_ErrMsgAboutTime", this));
        return;
    }
    rule_ = rule;
    accept();
}

bool isPossible(const CJTDSTCfg& rule)
{
    const auto inYear = [](const CJTTime& moment, int week, int weekday) {
        return std::tuple(moment.month, week == lastWeek ? 5 : week, weekday, moment.minutesOfDay());
    };
    const auto onDate = [](const CJTTime& moment) {
        return std::tuple(moment.year, moment.month, moment.day, moment.minutesOfDay());
    };
    switch (rule.mode) {
    case CJTDSTCfg::ByWeek:
        return inYear(rule.begin, rule.beginWeek, rule.beginWeekday) != inYear(rule.end, rule.endWeek, rule.endWeekday);
    case CJTDSTCfg::ByDate:
        return onDate(rule.begin) < onDate(rule.end);
    default:
        return false;
    }
}
