#include "pages/storage/recordcfg.h"

#include "dialogs/copychannels.h"
#include "page/customini.h"

namespace {

constexpr int FishEyeFunction = 35;
constexpr Range PackMinutes = {1, 120};

using Recording = ChannelRecording;

}

RecordCfg::RecordCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetRecordCfg, parent)
{
    setUp(ui_, ui_.label_note, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.groupBox_recording, ui_.groupBox, ui_.btn_copy, ui_.btn_save});
    fillChannels(ui_.cb_channel);
    connect(ui_.cb_channel, qOverload<int>(&QComboBox::currentIndexChanged), this,
            [this] { showChannel(ui_.cb_channel->currentData().toInt()); });

    modes_.addButton(ui_.rd_setting, RecordBySchedule);
    modes_.addButton(ui_.rd_manual, RecordAlways);
    modes_.addButton(ui_.rd_close, RecordNever);
    connect(ui_.rd_setting, &QRadioButton::toggled, ui_.groupBox, &QWidget::setEnabled);

    fields.bind(ui_.cb_mainstream, &Recording::mainStream);
    fields.bind(ui_.cb_substrream, &Recording::subStream);
    fields.bind(ui_.cb_eventstreamtype, &Recording::eventStream);
    fields.bind(ui_.lineEdit_len, &Recording::packDuration);
    fields.bind(ui_.lineEdit_prerecord, &Recording::preRecord);
    fields.bind(ui_.cb_redundancy, &Recording::redundancy);
    fields.bindValue(ui_.checkBoxANR, [](const Recording& recording) {
        return recording.anrAvailable && recording.anrEnabled;
    }, [](Recording& recording, const QVariant& on) { recording.anrEnabled = on.toBool(); });
    ui_.lineEdit_len->setRange(PackMinutes.min, PackMinutes.max);

    for (QCheckBox* each : {ui_.cb_mainstream, ui_.cb_substrream, ui_.cb_eventstreamtype})
        connect(each, &QCheckBox::clicked, this, [this, each] { chooseStream(each); });
    setUpPeriodTypes();
    connect(ui_.btn_copy, &QPushButton::clicked, this, &RecordCfg::copy);
}

// Leaves this one checked, and no other that is offered.
void RecordCfg::chooseStream(QCheckBox* chosen)
{
    if (common_.streamsIndependent)
        return;
    const std::pair<QCheckBox*, bool> streams[] = {{ui_.cb_mainstream, common_.streamChoiceOffered},
                                                   {ui_.cb_substrream, common_.streamChoiceOffered},
                                                   {ui_.cb_eventstreamtype, common_.eventStreamShown}};
    for (const auto& [stream, isOffered] : streams) {
        if (isOffered)
            stream->setChecked(stream == chosen);
    }
}

void RecordCfg::setUpPeriodTypes()
{
    const struct {
        QCheckBox* box;
        QLabel* swatch;
        int type;
        const char* colorKey;
        const char* color;
    } types[] = {
        {ui_.cb_normal, ui_.label_normal_color, TimerPeriod, "Color/ColorNormal", "#2E8B57"},
        {ui_.cb_detection, ui_.label_detection_color, MotionPeriod, "Color/ColorMD", "#0CBFC2"},
        {ui_.cb_alarm, ui_.label_alarm_color, AlarmPeriod, "Color/ColorAlarm", "#7D0000"},
    };
    for (const auto& each : types) {
        QPixmap color(each.swatch->maximumSize());
        color.fill(customValue(each.colorKey, each.color).toString());
        each.swatch->setPixmap(color);
        periodTypes_.addButton(each.box, each.type);
    }
    connect(&periodTypes_, &QButtonGroup::idToggled, this, [this](int type, bool on) {
        if (on)
            ui_.widget_time->setCurrentType(type);
    });
    ui_.cb_normal->setChecked(true);
    ui_.widget_time->setDayCount(7);
}

int RecordCfg::readRecord(int channel, Recording& recording)
{
    CJTRecordCfg settings;
    settings.channel = channel;
    if (const int result = read(JTDeviceIoCode::GetRecordCfg, settings))
        return result;
    const CJTRecChannelInfo* found = settings.find(channel);
    if (!found)
        return DeviceResult::NoRecord;
    static_cast<CJTRecChannelInfo&>(recording) = *found;
    const auto mode = settings.recordCtrl.types.find(channel);
    recording.mode = mode == settings.recordCtrl.types.end() ? int(NoRecordMode) : mode->second;
    commonOf(channel) = settings;
    return DeviceResult::Ok;
}

int RecordCfg::writeRecord(int channel, Recording& recording)
{
    CJTRecordCfg settings = commonOf(channel);
    settings.channel = channel;
    settings.records = {{channel, recording}};
    if (recording.mode != NoRecordMode)
        settings.recordCtrl.types[channel] = recording.mode;
    const int result = write(JTDeviceIoCode::SetRecordCfg, settings);
    // The modes of all channels go along with each of them.
    if (result == DeviceResult::Ok)
        common_.recordCtrl = settings.recordCtrl;
    return result;
}

bool RecordCfg::load()
{
    const bool isOffered = !deviceContext().deviceInfo.isCamera()
        || isFishEyeChannelShown(deviceHandle, channel, FishEyeFunction);
    return isOffered && RecordPage::load();
}

void RecordCfg::fill()
{
    showAll({ui_.label_stream, ui_.cb_mainstream, ui_.cb_substrream}, common_.streamChoiceOffered);
    ui_.cb_eventstreamtype->setVisible(common_.eventStreamShown);
    ui_.cb_mainstream->setEnabled(!common_.streamsIndependent);
    showAll({ui_.label_len, ui_.lineEdit_len, ui_.label_lenunit}, common_.packDurationOffered);
    ui_.lineEdit_len->setEnabled(common_.packDurationEditable);
    showAll({ui_.label_prerecord, ui_.lineEdit_prerecord, ui_.label_prerecorduint, ui_.label_prerecordRange},
            common_.preRecordOffered);
    ui_.lineEdit_prerecord->setRange(0, common_.maxPreRecord);
    ui_.label_prerecordRange->setText(QString("0~%1").arg(common_.maxPreRecord));
    ui_.cb_redundancy->setVisible(common_.redundancyOffered);
    ui_.btn_copy->setVisible(common_.copyShown);
    const DeviceContext& device = deviceContext();
    ui_.checkBoxANR->setVisible(device.offers(FunctionOption::Anr) && !device.deviceInfo.isCamera());
    ui_.checkBoxANR->setEnabled(record().anrAvailable);
    RecordPage::fill();
    checkButton(modes_, record().mode);
    ui_.groupBox->setEnabled(record().mode == RecordBySchedule);

    const std::pair<int, std::vector<QWidget*>> types[] = {
        {TimerPeriod, {ui_.label_normal_color, ui_.cb_normal}},
        {MotionPeriod, {ui_.label_detection_color, ui_.cb_detection}},
        {AlarmPeriod, {ui_.label_alarm_color, ui_.cb_alarm}},
    };
    for (const auto& [type, widgets] : types) {
        const bool isOffered = testBit(common_.guardMask, type);
        for (QWidget* widget : widgets)
            widget->setVisible(isOffered);
        ui_.widget_time->setTypeEnabled(isOffered, type);
        // What can't be seen must not be edited.
        if (isOffered && !testBit(common_.guardMask, periodTypes_.checkedId()))
            periodTypes_.button(type)->setChecked(true);
    }
    ui_.widget_time->schedule = record().schedule;
    ui_.widget_time->showSchedule();
}

bool RecordCfg::check(Recording& edited)
{
    if (modes_.checkedId() >= 0)
        edited.mode = modes_.checkedId();
    if (!PackMinutes.contains(edited.packDuration))
        edited.packDuration = record().packDuration;
    if (!Range{0, common_.maxPreRecord}.contains(edited.preRecord))
        edited.preRecord = record().preRecord;
    if (!deviceContext().offers(FunctionOption::Anr)) {
        edited.anrAbility = 0;
        edited.anrEnabled = false;
    }
    edited.schedule = ui_.widget_time->schedule;
    return true;
}

void RecordCfg::copy()
{
    copySaved(*this, channel, {}, copyRecord(*this, [this](Recording& target, int) {
        const Recording& source = record();
        target.mode = source.mode;
        target.schedule = source.schedule;
        target.anrAbility = source.anrAbility;
        target.anrEnabled = source.anrEnabled;
        target.anrAvailable = source.anrAvailable;
        if (common_.streamChoiceOffered) {
            target.mainStream = source.mainStream;
            target.subStream = source.subStream;
            target.eventStream = source.eventStream;
        }
        if (common_.packDurationOffered)
            target.packDuration = source.packDuration;
        if (common_.preRecordOffered)
            target.preRecord = source.preRecord;
        if (common_.redundancyOffered)
            target.redundancy = source.redundancy;
    }));
}
