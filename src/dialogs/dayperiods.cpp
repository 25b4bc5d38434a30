#include "dialogs/dayperiods.h"

#include "dialogs/formparts.h"
#include "dialogs/scheduleedit.h"
#include "page/form.h"
#include "page/texts.h"
#include "platform/device/context.h"
#include "platform/kit/buttons.h"

#include <QEvent>
#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QTimeEdit>

namespace {

const QTime lastSecond(23, 59, 59);

} // namespace

DayPeriodForm::DayPeriodForm(const CJTAlarmScheduleCfg& schedule, int day, int typeMask, QWidget* parent)
    : QWidget(parent)
    , typeMask_(typeMask)
{
    build();
    finishForm(this);
    load(schedule.days[std::size_t(day)]);
    days_[std::size_t(day)]->setChecked(true);
    days_[std::size_t(day)]->setEnabled(false);
}

void DayPeriodForm::build()
{
    auto* grid = new QGridLayout(this);
    auto* defaultTime = makeWidget<autoFitPushButton>(this, "btn_defaultTime", "K3763_DefaulTime");
    auto* currentTime = makeWidget<autoFitPushButton>(this, "btn_curTime", "K3764_CurTime");
    grid->addWidget(defaultTime, 0, 1);
    grid->addWidget(currentTime, 0, 3);

    const std::pair<const char*, const char*> columnNames[] = {
        {"label_normal", "checkBox_timer"}, {"label_detection", "checkBox_detect"}, {"label_alarm", "checkBox_alarm"}};
    for (int i = 0; i < 3; ++i) {
        QLabel* header = makeWidget<QLabel>(this, columnNames[i].first, periodTypes[i].text);
        header->setVisible(testBit(typeMask_, periodTypes[i].type));
        headers_[periodTypes[i].type] = header;
        grid->addWidget(header, 0, 4 + i, Qt::AlignCenter);
    }

    const std::size_t shownRows = deviceContext().offers(FunctionOption::TwoPeriodsADay) ? 2 : rows_.size();
    for (std::size_t r = 0; r < rows_.size(); ++r) {
        const int line = int(r) + 1;
        const QString number = QString::number(line);
        Row& row = rows_[r];
        row.begin = makeWidget<QTimeEdit>(this, "timeEdit_begin" + number);
        row.end = makeWidget<QTimeEdit>(this, "timeEdit_end" + number);
        for (QTimeEdit* edit : {row.begin, row.end}) {
            edit->setDisplayFormat("HH:mm:ss");
            edit->installEventFilter(this);
        }
        grid->addWidget(makeWidget<QLabel>(this, "label_period" + number, "{K3762_Time}" + number), line, 0);
        grid->addWidget(row.begin, line, 1);
        grid->addWidget(new QLabel("~", this), line, 2, Qt::AlignCenter);
        grid->addWidget(row.end, line, 3);
        for (int i = 0; i < 3; ++i) {
            auto* box = makeWidget<autoFitCheckBox>(this, columnNames[i].second + number);
            box->setVisible(testBit(typeMask_, periodTypes[i].type));
            row.types[periodTypes[i].type] = box;
            grid->addWidget(box, line, 4 + i, Qt::AlignCenter);
        }
        for (int column = 0; r >= shownRows && column < grid->columnCount(); ++column)
            grid->itemAtPosition(line, column)->widget()->hide();
    }

    auto* copies = makeWidget<QGroupBox>(this, "groupBox", "K6322_CopyToOtherWeek");
    auto* copyGrid = new QGridLayout(copies);
    auto* allDays = makeWidget<autoFitCheckBox>(copies, "checkBox_all", "K0019_All");
    copyGrid->addWidget(allDays, 0, 0);
    const char* const dayNames[] = {"sunday", "monday", "tuesday", "wednesday", "thursday", "friday", "sathurday"};
    for (int day = 0; day < 7; ++day) {
        auto* box = makeWidget<autoFitCheckBox>(copies, QString("checkBox_") + dayNames[day], dayKeys[day]);
        days_[std::size_t(day)] = box;
        copyGrid->addWidget(box, 1 + day / 4, day % 4);
    }
    grid->addWidget(copies, grid->rowCount(), 0, 1, grid->columnCount());
    grid->setRowStretch(grid->rowCount(), 1);

    // A click on these leaves the focus with the edit that they fill.
    defaultTime->setFocusPolicy(Qt::TabFocus);
    currentTime->setFocusPolicy(Qt::TabFocus);
    connect(defaultTime, &QPushButton::clicked, this, [this] {
        const bool isBegin = edit_->objectName().startsWith("timeEdit_begin");
        edit_->setTime(isBegin ? QTime(0, 0) : lastSecond);
    });
    connect(currentTime, &QPushButton::clicked, this, [this] { edit_->setTime(shownBegin({CJTTime::now(), {}, 0})); });
    connect(allDays, &QCheckBox::clicked, this, [this](bool checked) {
        for (QCheckBox* day : days_)
            day->setChecked(checked || !day->isEnabled());
    });
    edit_ = rows_[0].begin;
    edit_->setFocus();
}

void DayPeriodForm::load(const std::vector<CJTTimePeriod>& periods)
{
    for (std::size_t r = 0; r < rows_.size(); ++r) {
        const CJTTimePeriod period = rows_[r].shown = r < periods.size() ? periods[r] : CJTTimePeriod();
        rows_[r].begin->setTime(shownBegin(period));
        rows_[r].end->setTime(shownEnd(period));
        for (const auto& [type, box] : rows_[r].types)
            box->setChecked(period.IsEnabled(type));
    }
}

void DayPeriodForm::storeRow(const Row& row, CJTTimePeriod& period) const
{
    for (const auto& [type, box] : row.types) {
        if (testBit(typeMask_, type))
            period.SetEnable(type, box->isChecked());
    }
    storeTimes(period, row.begin->time(), row.end->time());
}

bool DayPeriodForm::store(CJTAlarmScheduleCfg& schedule)
{
    const bool spreads = std::any_of(days_.begin(), days_.end(),
                                     [](const QCheckBox* day) { return day->isEnabled() && day->isChecked(); });
    for (const Row& row : rows_) {
        // What the device keeps by itself, also in rows that it doesn't use, is not the user's to mend. Other days get
        // it from him.
        CJTTimePeriod edited = row.shown;
        storeRow(row, edited);
        const bool isUsers = spreads || edited != row.shown;
        if (!row.begin->isHidden() && row.begin->time() > row.end->time() && isUsers) {
            DARED::MessageBox::Warning(this, translated("K4705_Message", this),
                                       translated("K4754_ErrMsgAboutTime", this));
            row.begin->setFocus();
            return false;
        }
    }
    for (std::size_t day = 0; day < days_.size(); ++day) {
        std::vector<CJTTimePeriod>& periods = schedule.days[day];
        if (!days_[day]->isChecked())
            continue;
        periods.resize(std::max(periods.size(), rows_.size()));
        for (std::size_t r = 0; r < rows_.size(); ++r)
            storeRow(rows_[r], periods[r]);
    }
    return true;
}

void DayPeriodForm::setTypeText(int type, const QString& key)
{
    const auto header = headers_.find(type);
    if (header != headers_.end())
        setTextKey(header->second, key);
}

bool DayPeriodForm::eventFilter(QObject* watched, QEvent* event)
{
    if (event->type() == QEvent::FocusIn)
        edit_ = static_cast<QTimeEdit*>(watched);
    return QWidget::eventFilter(watched, event);
}

setTimePeriod2::setTimePeriod2(CJTAlarmScheduleCfg& schedule, int day, int typeMask, QWidget* parent)
    : CustomFrame(parent)
{
    auto* form = new DayPeriodForm(schedule, day, typeMask, this);
    form->layout()->setContentsMargins({});
    auto* column = new QVBoxLayout(this);
    column->addWidget(form);
    column->addLayout(makeConfirmRow(this, [this, form, &schedule] {
        if (form->store(schedule))
            accept();
    }));
    setWindowTitle(dayKeys[day]);
    finishForm(this);
}

setTimePeriodWidget::setTimePeriodWidget(CJTAlarmScheduleCfg& schedule, int day, int typeMask, QWidget* parent)
    : DARED::FrameLessDialog(parent)
    , schedule_(schedule)
    , form_(new DayPeriodForm(schedule, day, typeMask, this))
{
    SetMainWidget(form_);
    SetDefaultButton(3);
    SetTitle(dayKeys[day]);
    finishForm(this);
}

void setTimePeriodWidget::OnConfirm()
{
    if (form_->store(schedule_))
        accept();
}
