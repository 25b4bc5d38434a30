#include "pages/channel/audio.h"

#include "page/channels.h"

audioConfig::audioConfig(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetChannelAudioCfg, parent)
{
    setUp(ui_, ui_.labelNote);
    ui_.hs_audioinvolume->setRange(0, 100);
    ui_.hs_audioinvolume->setBoundEdit(ui_.lineEdit_audioinvolume);
    enableWhenRead({ui_.label_audioencode, ui_.cb_audioencode, ui_.label_audioinput, ui_.cb_audioinput,
                    ui_.label_audioinvolume, ui_.hs_audioinvolume, ui_.lineEdit_audioinvolume, ui_.cb_decreasenoise});

    encodingFields_.bind(ui_.cb_audioinput, &CJTAudioEncode::inputSource);
    encodingFields_.bind(ui_.hs_audioinvolume, &CJTAudioEncode::volume);
    encodingFields_.bind(ui_.cb_decreasenoise, &CJTAudioEncode::noiseReduction);

    connect(ui_.btn_refresh, &QPushButton::clicked, this, &audioConfig::refreshData);
    connect(ui_.cb_audioencode, qOverload<int>(&QComboBox::currentIndexChanged), this, &audioConfig::showEncoding);
    for (QWidget* each : std::initializer_list<QWidget*>{ui_.cb_audioencode, ui_.cb_audioinput, ui_.hs_audioinvolume,
                                                         ui_.cb_decreasenoise})
        onUserEdit(each, [this] { save(); });

    const DeviceContext& device = deviceContext();
    const bool hasOneSound = device.deviceInfo.isCamera() && device.offers(FunctionOption::FishEye);
    showAll({ui_.labelChannel, ui_.comboBoxChannel}, !hasOneSound);
    selectWith(ui_.comboBoxChannel, channelChoices());
}

bool audioConfig::load()
{
    return RecordPage::load() && !record().encodings.empty();
}

void audioConfig::fill()
{
    RecordPage::fill();
    {
        const QSignalBlocker quiet(ui_.cb_audioencode);
        ui_.cb_audioencode->clear();
        for (const CJTAudioEncode& each : record().encodings)
            ui_.cb_audioencode->addItem(each.name, ui_.cb_audioencode->count());
        setWidgetValue(ui_.cb_audioencode, record().currentEncode);
    }
    showEncoding();
}

void audioConfig::showEncoding()
{
    const int index = ui_.cb_audioencode->currentIndex();
    encodingFields_.showPart(
        draft(), [index](CJTChannelAudioCfg& audio) { return elementAt(audio.encodings, index); },
        [this](const CJTAudioEncode& encoding) {
            std::vector<Choice> inputs;
            if (encoding.lineIn)
                inputs.push_back({"LINEIN", CJTAudioEncode::LineIn});
            if (encoding.micIn)
                inputs.push_back({"MICIN", CJTAudioEncode::MicIn});
            setChoices(ui_.cb_audioinput, inputs);

            const auto enable = [&](quint32 ability, std::initializer_list<QWidget*> widgets) {
                for (QWidget* each : widgets)
                    each->setEnabled(encoding.abilities & ability);
            };
            enable(CJTAudioEncode::Input, {ui_.label_audioinput, ui_.cb_audioinput});
            enable(CJTAudioEncode::Volume,
                   {ui_.label_audioinvolume, ui_.hs_audioinvolume, ui_.lineEdit_audioinvolume});
            enable(CJTAudioEncode::NoiseReduction, {ui_.cb_decreasenoise});
        });
}

bool audioConfig::check(CJTChannelAudioCfg& edited)
{
    const int index = ui_.cb_audioencode->currentIndex();
    CJTAudioEncode* encoding = elementAt(edited.encodings, index);
    if (!encoding)
        return false;
    encoding->index = edited.currentEncode = index;
    return true;
}
