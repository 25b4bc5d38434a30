#include "pages/alarm/networkinput.h"

#include "page/numberchoices.h"

namespace {

constexpr int NameBytes = 63;

}

netalarmevent::netalarmevent(QWidget* parent)
    : RecordPage(CgiItem::NetAlarmin, parent)
{
    setUp(ui_, ui_.label_Note, ui_.btn_save, ui_.btn_defalt);
    nameLinkage();
    enableWhenRead({ui_.cb_enable, ui_.lineEdit_name, ui_.cb_devtype, ui_.groupBox_2, ui_.groupBox_3, ui_.btn_save});
    setChoices(ui_.cb_devtype, {{"K6328_NormalClose", 0}, {"K6327_NormalOpen", 1}});
    selectWith(ui_.cb_alarmin, countedChoices(deviceContext().deviceInfo.channelCount()));

    fields.bind(ui_.cb_enable, &NetAlarminRecord::enable);
    fields.bindText(ui_.lineEdit_name, &NetAlarminRecord::name, NameBytes);
    fields.bind(ui_.cb_devtype, &NetAlarminRecord::contactType);
    fields.bind(ui_.cb_channel, &NetAlarminRecord::channel);
    fields.bind(ui_.cb_port, &NetAlarminRecord::port);

    connect(ui_.cb_channel, qOverload<int>(&QComboBox::currentIndexChanged), this, [this] {
        if (filling())
            return;
        offerPorts();
        if (ui_.cb_port->currentIndex() < 0)
            ui_.cb_port->setCurrentIndex(0);
    });
}

// The rows of this page are known to clients by names of their own.
void netalarmevent::nameLinkage()
{
    constexpr const char* names[][2] = {{"label_period", "label_disarmingPeriod"},
                                        {"btn_period", "btn_disarmingPeriod"},
                                        {"label_intervalUint", "label_second_interval"},
                                        {"label_intervalRange", "label_range_interval"},
                                        {"widgetAlarmout", "widget_alarmout"},
                                        {"label_outputDelay", "label_outputdelay"},
                                        {"lineEdit_outputDelay", "lineEdit_outputdelay"},
                                        {"label_outputDelayUint", "label_second_outputdelay"},
                                        {"label_outputDelayRange", "label_range_outputdelay"},
                                        {"cb_screenTip", "cb_screentip"},
                                        {"cb_record", "cb_recordchannels"},
                                        {"widget_record", "widget_recordchannels"},
                                        {"label_recordDelay", "label_recorddelay"},
                                        {"lineEdit_recordDelay", "lineEdit_recorddelay"},
                                        {"label_recordDelayUint", "label_second_recorddelay"},
                                        {"label_recordDelayRange", "label_range_recorddelay"},
                                        {"btn_ptz", "btn_linkage"},
                                        {"label_beepLength", "label_beeptime"},
                                        {"lineEdit_beepLength", "lineEdit_beep"},
                                        {"label_beepTime", "label_second_beep"},
                                        {"label_beepRange", "label_range_beep"},
                                        {"labelSnapIntervalTime", "label_snapInterval"},
                                        {"lineEdit_SnapIntervalTime", "lineEdit_snapInterval"},
                                        {"label_second", "label_snapIntervalUint"},
                                        {"label_IntervarTime", "label_snapIntervalRange"}};
    for (const auto& [usual, own] : names)
        ui_.groupBox_3->findChild<QWidget*>(usual)->setObjectName(own);
    setTextKey(ui_.groupBox_3->findChild<QWidget*>("label_interval"), "K6365_Interval");
    setTextKey(ui_.groupBox_3->findChild<QWidget*>("label_snapInterval"), "K6448_SnapInterval");
}

bool netalarmevent::load()
{
    NetAlarminPortNum offered;
    NetAlarminBaseAll bound;
    if (cgi().get(CgiItem::NetAlarminPortNum, -1, offered) || cgi().get(CgiItem::NetAlarminBaseAll, -1, bound)
        || cgi().get(CgiItem::NetAlarminStatus, channel, status_) || !RecordPage::load())
        return false;
    ports_ = buildPortTable(offered, bound, channel);

    // What the device says of its own inputs holds for these as well.
    screenTipOffered_ = !deviceContext().offers(FunctionOption::NoScreenTip);
    if (screenTipOffered_) {
        CJTAlarmCfg inputs(JTEmAlarmType::AlarmInput);
        inputs.channel = channel;
        screenTipOffered_ = read(JTDeviceIoCode::GetAlarmCfg, inputs) || inputs.linkAbility.screenTip;
    }
    return true;
}

void netalarmevent::fill()
{
    setTextKey(ui_.label_statusvalue, status_.open ? "K6411_Open" : "K0070_Close");
    offerChannels();
    setWidgetValue(ui_.cb_channel, record().channel);
    offerPorts();
    RecordPage::fill();
    ui_.groupBox_3->showLinkage(linkage());
}

Linkage netalarmevent::linkage() const
{
    Linkage linkage = record().linkage;
    linkage.ability.schedule = linkage.ability.interval = true;
    linkage.ability.screenTip = screenTipOffered_;
    linkage.schedule = scheduleFromCgi(record().schedule);
    linkage.link.ptzLinks = cgiPtzLinks(linkage.link.ptzLinks);
    return linkage;
}

void netalarmevent::offerChannels()
{
    std::vector<Choice> channels = {{"K6203_Stop", NetAlarminRecord::NoChannel}};
    for (const FreeAlarmPorts& each : ports_)
        channels.push_back({"{K0478_Channel} " + QString::number(qint64(each.channel) + 1), each.channel});
    setChoices(ui_.cb_channel, channels);
}

void netalarmevent::offerPorts()
{
    const QVariant choice = ui_.cb_channel->currentData();
    const int chosen = choice.isValid() ? choice.toInt() : record().channel;
    std::vector<Choice> choices;
    if (const FreeAlarmPorts* free = findBy(ports_, &FreeAlarmPorts::channel, chosen)) {
        for (const int port : free->ports)
            choices.push_back({QString::number(port), port});
    }
    setChoices(ui_.cb_port, choices);
    setWidgetValue(ui_.cb_port, record().port);
    enableAll({ui_.cb_port, ui_.cb_devtype, ui_.cb_enable}, chosen != NetAlarminRecord::NoChannel);
}

bool netalarmevent::check(NetAlarminRecord& edited)
{
    if (edited.channel == NetAlarminRecord::NoChannel)
        edited.port = 0;
    const Linkage linkage = ui_.groupBox_3->linkage();
    edited.linkage.link = linkage.link;
    edited.linkage.link.ptzLinks = cgiPtzLinks(linkage.link.ptzLinks);
    return !refusePeriods(scheduleToCgi(linkage.schedule, edited.schedule));
}
