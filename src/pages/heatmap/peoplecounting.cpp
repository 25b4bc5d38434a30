#include "pages/heatmap/peoplecounting.h"

#include "rules/rulefigure.h"

namespace {

QTime timeOf(int secondsOfDay)
{
    return QTime(0, 0).addSecs(secondsOfDay);
}

}

peopleflowcounting::peopleflowcounting(QWidget* parent)
    : LevelPage({135, CgiItem::PeopleCountingSchedule, CgiItem::PeopleCountingLink, DrawRegion::CountingLine}, parent)
{
    setChoices(ui_.cb_direct, {{"A->B", 1}, {"A<-B", 2}});
    setChoices(ui_.m_cbCountingType, {{"K8639_PeopleEntered", PeopleCountingConfig::Entered},
                                      {"K8640_PeopleExited", PeopleCountingConfig::Exited},
                                      {"K3556_TotalFileSize", PeopleCountingConfig::Total}});
    countingFields_.bind(ui_.m_cbCountingType, &PeopleCountingConfig::countingType);
    osdFields_.bind(ui_.m_ckEnableOSD, &PeopleCountingOsd::osdEnable);
    osdFields_.bind(ui_.m_ckResetCounter, &PeopleCountingOsd::resetEnable);

    connect(ui_.cb_direct, qOverload<int>(&QComboBox::currentIndexChanged), this, &peopleflowcounting::setDirection);
    connect(ui_.m_ckMinorAlarm, &QCheckBox::toggled, this, &peopleflowcounting::updateCountingType);
    connect(ui_.m_ckEnableOSD, &QCheckBox::clicked, this, [this](bool on) { clearRegion(0, 1, on); });
    connect(ui_.m_btnClear, &QPushButton::clicked, this, [this] { ui_.m_tedResetCounter->setTime(QTime(0, 0)); });
    connect(ui_.m_btnClearData, &QPushButton::clicked, this, &peopleflowcounting::clearCounters);
}

int peopleflowcounting::readRule(int channel, LevelRule& levels, CJTSmartEventBase& rule)
{
    PeopleCountingConfig config;
    PeopleCountingOsd osd;
    if (const int result = cgi().get(CgiItem::PeopleCountingConfig, channel, config))
        return result;
    if (const int result = cgi().get(CgiItem::PeopleCountingOsd, channel, osd))
        return result;
    config_ = config;
    osd_ = osd;
    levels = config;
    CJTSmartEventSub line;
    line.exist = config.lineExists;
    line.startPoint = config.lineHead;
    line.endPoint = config.lineTail;
    line.direction = config.direction;
    rule.subs = {line};
    rule.osdPosition = osd.osdPosition;
    return DeviceResult::Ok;
}

void peopleflowcounting::fill()
{
    LevelPage::fill();
    countingFields_.show(config_);
    osdFields_.show(osd_);
    ui_.m_tedResetCounter->setTime(timeOf(osd_.resetTime));
    updateCountingType();
    const QSignalBlocker quiet(ui_.cb_direct);
    setWidgetValue(ui_.cb_direct, config_.direction == 2 ? 2 : 1);
    showFigure();
}

// Alarms go by all people that pass.
void peopleflowcounting::updateCountingType()
{
    const bool isTotal = ui_.m_ckMinorAlarm->isChecked();
    if (isTotal)
        setWidgetValue(ui_.m_cbCountingType, int(PeopleCountingConfig::Total));
    ui_.m_cbCountingType->setEnabled(!isTotal);
}

void peopleflowcounting::takeFigure(CJTSmartEventBase& rule)
{
    readRegion(&region);
    storeFigure(rule, region);
}

void peopleflowcounting::showFigure()
{
    region = figureOf(draft(), DrawRegion::CountingLine, 0);
    region.direction = ui_.cb_direct->currentData().toInt();
    drawRegion(&region);
    clearRegion(0, 0, draft().subs[0].exist);
    clearRegion(0, 1, ui_.m_ckEnableOSD->isChecked());
}

void peopleflowcounting::setDirection()
{
    if (!isLoaded())
        return;
    takeFigure(draft());
    draft().subs[0].direction = ui_.cb_direct->currentData().toInt();
    showFigure();
}

void peopleflowcounting::drawFigure()
{
    takeFigure(draft());
    setDefaultFigure(draft(), DrawRegion::CountingLine, 0);
    showFigure();
}

bool peopleflowcounting::check(CJTSmartEventBase& edited)
{
    takeFigure(edited);
    return LevelPage::check(edited);
}

int peopleflowcounting::writeRule(int channel, const LevelRule& levels, const CJTSmartEventBase& rule)
{
    PeopleCountingConfig config = config_;
    static_cast<LevelRule&>(config) = levels;
    countingFields_.store(config);
    const CJTSmartEventSub& line = rule.subs[0];
    config.lineExists = line.exist;
    config.lineHead = line.startPoint;
    config.lineTail = line.endPoint;
    config.direction = line.direction;
    if (const int result = cgi().set(CgiItem::PeopleCountingConfig, channel, config))
        return result;
    return writeOsd(channel, rule, false);
}

int peopleflowcounting::writeOsd(int channel, const CJTSmartEventBase& rule, bool clearCounters)
{
    PeopleCountingOsd osd = osd_;
    osdFields_.store(osd);
    const QTime reset = ui_.m_tedResetCounter->time();
    if (reset != timeOf(osd_.resetTime))
        osd.resetTime = QTime(0, 0).secsTo(reset);
    osd.osdPosition = rule.osdPosition;
    osd.clearCounters = clearCounters;
    return cgi().set(CgiItem::PeopleCountingOsd, channel, osd);
}

void peopleflowcounting::clearCounters()
{
    if (!isLoaded() || !confirm("K4604_LbWarning", "K6156_ConfirmDelete"))
        return;
    takeFigure(draft());
    noteDone(writeOsd(channel, draft(), true));
}
