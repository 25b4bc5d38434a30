#include "pages/heatmap/levelpage.h"

#include "page/customini.h"
#include "page/readonlytable.h"
#include "pages/heatmap/triggerdialog.h"

#include <QButtonGroup>

namespace {

constexpr int longestInterval = 60;
constexpr int mostTyped = 999; // more than a field takes is brought down, not kept from being typed

}

LevelPage::LevelPage(const Kind& kind, QWidget* parent)
    : smartEventBase(0, kind.figure, parent)
    , kind_(kind)
{
    setUp(ui_, ui_.m_labNote, ui_.m_btnSave, ui_.m_btnRefresh);
    enableWhenRead({ui_.stackedWidget, ui_.m_btnSave});
    createVideoPanel(ui_.m_labRegulationPreview);

    auto* tabs = new QButtonGroup(this);
    tabs->addButton(ui_.m_btnSmartRegulation, 0);
    tabs->addButton(ui_.m_btnTriggerActions, 1);
    tabs->addButton(ui_.m_btnArmingTime, 2);
    ui_.m_btnSmartRegulation->setChecked(true);
    connect(tabs, &QButtonGroup::idClicked, ui_.stackedWidget, &QStackedWidget::setCurrentIndex);

    addLevels();
    ui_.m_edReportInterval->setRange(1, mostTyped);
    levelFields_.bind(ui_.m_edReportInterval, &LevelRule::reportInterval);
    connect(ui_.m_edReportInterval, &QLineEdit::textEdited, this, [this](const QString& text) {
        if (text.toInt() > longestInterval)
            ui_.m_edReportInterval->setText(QString::number(longestInterval));
    });

    ShowTimePeriodWidget* week = ui_.widget_time;
    week->setTypeEnabled(true, MotionPeriod);
    week->setCurrentType(MotionPeriod);
    week->setDayCount(7);
    week->setTypeColor(MotionPeriod, customValue("Color/ColorPatrol", "#8ed463").toString());
    week->setTypeText(MotionPeriod, "K6235_Enable");

    connect(ui_.m_btnDraw, &QPushButton::clicked, this, [this] {
        drawFigure();
        noteSuccess("{K6491_PlotArea}"); // says what to do with it
    });
    connect(ui_.m_btnClean, &QPushButton::clicked, this, [this] { clearFigure(); });
    connect(ui_.m_btnTriggerProcess, &QPushButton::clicked, this, [this] { editActions(TriggerDlg::Process); });
    const CJTDeviceInfo& device = deviceContext().deviceInfo;
    showAll({ui_.m_labTriggerProcess, ui_.m_btnTriggerProcess}, !device.isCamera() && !device.bIsUvr());
}

void LevelPage::addLevels()
{
    static const char* const names[] = {"minorAlarm", "majorAlarm", "criticalAlarm"};
    const std::pair<QCheckBox*, LineEditByLimit*> fields[] = {{ui_.m_ckMinorAlarm, ui_.m_edMinorAlarm},
                                                              {ui_.m_ckMajorAlarm, ui_.m_edMajorAlarm},
                                                              {ui_.m_ckCriticalAlarm, ui_.m_edCriticalAlarm}};
    QTableWidget* table = ui_.m_tableViewTrigger;
    setUpReadOnlyTable(table, {"K4738_No", "K8627_TriggerActions", ""});
    for (int level = 0; level < 3; ++level) {
        const auto [box, edit] = fields[level];
        showRow(table, level, {level + 1, TableCell::key(names[level]), QString()});
        QPushButton* actions = addButton(table, level, "K4528_BtnEditPort");
        actions->setObjectName(QString("editButton_%1").arg(level));
        levelWidgets_[std::size_t(level)] = {box, edit, actions};
        edit->setRange(1, mostTyped);
        levelFields_.bind(box, [level](auto& rule) -> auto& { return rule.levels[std::size_t(level)].enable; });
        levelFields_.bind(edit, [level](auto& rule) -> auto& { return rule.levels[std::size_t(level)].threshold; });
        connect(box, &QCheckBox::toggled, this, [this, level](bool on) { levelSwitched(level, on); });
        onUserEdit(edit, [this, level] { thresholdEdited(level); });
        connect(actions, &QPushButton::clicked, this, [this, level] { editActions(level); });
    }
}

// A level includes those below it.
void LevelPage::levelSwitched(int level, bool on)
{
    for (int other = 0; other < 3; ++other) {
        if (on ? other < level : other > level)
            levelWidgets_[std::size_t(other)].box->setChecked(on);
    }
}

void LevelPage::thresholdEdited(int level)
{
    Thresholds thresholds;
    for (std::size_t i = 0; i < thresholds.size(); ++i) {
        bool isNumber = false;
        thresholds[i] = levelWidgets_[i].edit->text().toInt(&isNumber);
        if (!isNumber && int(i) == level)
            return;
        if (!isNumber)
            thresholds[i] = levels_.levels[i].threshold;
    }
    const int right = corrected(thresholds, LevelRule::Level(level))[std::size_t(level)];
    levelWidgets_[std::size_t(level)].edit->setText(QString::number(right));
}

void LevelPage::editActions(int level)
{
    TriggerDlg dialog(level, loginRecord, channel, kind_.event, this);
    run(dialog);
}

bool LevelPage::load()
{
    forgetRegion();
    return smartEventBase::load();
}

int LevelPage::readRecord(int channel, CJTSmartEventBase& rule)
{
    LevelRule levels;
    CgiWeekSchedule schedule;
    if (const int result = readRule(channel, levels, rule))
        return result;
    if (const int result = cgi().get(kind_.schedule, channel, schedule))
        return result;
    std::array<bool, 3> hasActions;
    for (int level = 0; level < 3; ++level) {
        TriggerAction action;
        if (const int result = cgi().get(kind_.link, channel, action, level))
            return result;
        hasActions[std::size_t(level)] = action.levelEnabled;
    }
    levels_ = levels;
    schedule_ = schedule;
    hasActions_ = hasActions;
    return DeviceResult::Ok;
}

void LevelPage::fill()
{
    levelFields_.show(levels_);
    for (std::size_t level = 0; level < hasActions_.size(); ++level)
        levelWidgets_[level].actions->setEnabled(hasActions_[level] || deviceContext().deviceInfo.isCamera());
    ui_.widget_time->schedule = scheduleFromCgi(schedule_);
    ui_.widget_time->showSchedule();
}

bool LevelPage::check(CJTSmartEventBase&)
{
    edited_ = schedule_;
    return !refusePeriods(scheduleToCgi(ui_.widget_time->schedule, edited_));
}

int LevelPage::writeRecord(int channel, CJTSmartEventBase& rule)
{
    LevelRule levels = levels_;
    levelFields_.store(levels);
    if (const int result = writeRule(channel, levels, rule))
        return result;
    return cgi().set(kind_.schedule, channel, edited_);
}
