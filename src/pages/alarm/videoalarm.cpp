#include "pages/alarm/videoalarm.h"

#include "page/channels.h"
#include "page/smartchecks.h"

namespace {

const std::vector<Choice> sensitivities = {{"K6288_Lowest", 1}, {"K6289_Lower", 2},  {"K0037_Middle", 3},
                                           {"K6290_High", 4},   {"K6291_Higher", 5}, {"K6292_Highest", 6}};

}

VideoAlarmPage::VideoAlarmPage(const VideoAlarmKind& kind, QWidget* parent)
    : AlarmPage(kind.alarm, parent)
    , kind_(kind)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    linkageBlock = ui_.groupBox_link;
    enableWhenRead({ui_.cb_enable, ui_.cb_sensitive, ui_.groupBox_link, ui_.btn_all, ui_.btn_clear, ui_.btn_save,
                    ui_.checkBoxPeds, ui_.checkBoxVehc, ui_.checkBoxMotion});
    showAll({ui_.btn_all, ui_.btn_clear, ui_.label_enable, ui_.label_enableClor, ui_.checkBoxPeds, ui_.checkBoxVehc,
             ui_.checkBoxMotion}, false);
    selectWith(ui_.cb_channel, channelChoices());
    setChoices(ui_.cb_sensitive, sensitivities);
    createVideoPanel(ui_.labelPreview);

    // Motion detection is switched on and off at once.
    if (kind.alarm != JTEmAlarmType::Motion)
        fields.bind(ui_.cb_enable, &CJTAlarmChannelInfo::enable);
    fields.bind(ui_.cb_sensitive, [](auto& alarm) -> auto& { return alarm.general.sensitivity; });
    fields.showWhen(&CJTAlarmChannelInfo::sensitivityOffered, {ui_.label_sensitive, ui_.cb_sensitive});

    connect(ui_.btn_all, &QPushButton::clicked, this, [this] { setAllCells(true); });
    connect(ui_.btn_clear, &QPushButton::clicked, this, [this] { setAllCells(false); });
}

bool VideoAlarmPage::load()
{
    drawRegion(nullptr);
    if (kind_.fishEyeFunction >= 0 && !isFishEyeChannelShown(deviceHandle, channel, kind_.fishEyeFunction))
        return false;
    if (!AlarmPage::load())
        return false;
    if (kind_.deterrence >= 0 && !deviceContext().deviceInfo.isCamera())
        running_ = getSmartReject(channel);
    return true;
}

void VideoAlarmPage::fill()
{
    AlarmPage::fill();
    for (QWidget* widget : std::initializer_list<QWidget*>{ui_.cb_enable, ui_.label_sensitive, ui_.cb_sensitive})
        widget->setEnabled(record().enableEditable);
    for (QWidget* widget : std::initializer_list<QWidget*>{ui_.btn_all, ui_.btn_clear, ui_.label_enable})
        widget->setEnabled(record().regionEditable);
    region_.motionGrid = record().region;
    showRegion();
}

void VideoAlarmPage::showRegion()
{
    if (record().regionEditable)
        drawRegion(&region_);
}

void VideoAlarmPage::setAllCells(bool on)
{
    region_.motionGrid.ResetValue(on);
    showRegion();
}

Linkage VideoAlarmPage::linkage() const
{
    Linkage linkage = AlarmPage::linkage();
    linkage.ability.schedule = true;
    linkage.ability.interval = false;
    limitDeterrence(linkage.ability, kind_.deterrence, running_);
    return linkage;
}

bool VideoAlarmPage::check(CJTAlarmChannelInfo& edited)
{
    if (edited.regionEditable) {
        readRegion(&region_);
        edited.region = region_.motionGrid;
    }
    return AlarmPage::check(edited);
}

bool videoOcclusion::load()
{
    // Network cameras may watch for this themselves.
    return VideoAlarmPage::load()
        && (!deviceContext().deviceInfo.IsDigitChannel(channel) || alarms().linkAbility.digitalOcclusion);
}
