/*
 * Shows and saves how a channel's streams are encoded, in two editors side by side. Each edit runs
 * takeChoices(), which makes the draft anew from the record as read and the choices so far, and
 * showStreams() then shows the result. The audio source travels by a separate request: load()
 * reads it after the record, and writeRecord() sends it ahead of the encoding. After a save the
 * page either announces a restart or reads the channel again.
 */
#include "pages/channel/encoding.h"

#include "dialogs/copychannels.h"
#include "pages/channel/encodingoptions.h"
#include "platform/config/channels.h"
#include "platform/config/system.h"

namespace {

// Matches no source in the list, so after a write that timed out the next save sends the source
// again.
constexpr int UnknownSource = -1;
constexpr int EncodingFunction = 32; // as devices with fisheye cameras number it

// Some channels have no sound at all. Cameras with several lenses mark them differently.
bool showsAudio(const CJTChnCodeCfg& encoding, int channel, int stream)
{
    constexpr quint32 lenses = 0b111111;
    const DeviceContext& device = deviceContext();
    const bool isMarked = testBit(encoding.audioHideMask, channel & 31);
    // On such a camera, a mask of 0b000011 still leaves the audio box on every channel. With
    // 0b111111 a marked channel shows it only if the stream's ability offers audio.
    const bool hasLenses = device.deviceInfo.isCamera() && device.offers(FunctionOption::FishEye)
        && (encoding.audioHideMask & lenses) != lenses;
    const auto& ability = encoding.stream(stream).ability;
    return !isMarked || hasLenses || (ability && ability->audioOffered);
}

}

codeCfg::codeCfg(QWidget* parent)
    : ChannelRecordPage(JTDeviceIoCode::GetCodeCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, ui_.pushButton_Refresh);
    enableWhenRead({ui_.groupBox_CodeCfg, ui_.pushButton_Copy, ui_.pushButton_Save});
    ui_.pushButton_Copy->setHidden(deviceContext().deviceInfo.isCamera());
    ui_.pushButton_Default->setVisible(deviceContext().deviceInfo.bIsUvr());

    // Both editors share this callback, the fields and choices_, because a choice for one stream
    // may change what the other can have.
    const auto edited = [this] { takeChoices(); };
    first_.setUp({ui_.comboBox_StreamType, ui_.comboBox_EncodeMode, ui_.comboBox_complexity, ui_.checkBox_Video,
                  ui_.checkBox_Audio, ui_.comboBox_Resolution, ui_.comboBox_FrameRate, ui_.comboBox_BitRateControl,
                  ui_.comboBox_ImageQual, ui_.label_Rc_Value, ui_.comboBox_RateUpMode, ui_.stackedWidget,
                  ui_.comboBox_BitRateValue, ui_.lineEdit, ui_.label_Rate_Range, ui_.lineEdit_IFramGap, ui_.label_Gap,
                  ui_.cb_h264plus},
                 fields, choices_, edited);
    second_.setUp({ui_.comboBox_StreamType_2, ui_.comboBox_EncodeMode_2, ui_.comboBox_complexity2, ui_.checkBox_Video_2,
                   ui_.checkBox_Audio_2, ui_.comboBox_Resolution_2, ui_.comboBox_FrameRate_2,
                   ui_.comboBox_BitRateControl_2, ui_.comboBox_ImageQual_2, ui_.label_Rc_Value_2,
                   ui_.comboBox_RateUpMode_2, ui_.stackedWidget_2, ui_.comboBox_BitRateValue_2, ui_.lineEdit_2,
                   ui_.label_Rate_Range_2, ui_.lineEdit_IFramGap_2, ui_.label_Gap_2, ui_.cb_h264plus_2},
                  fields, choices_, edited);

    connect(ui_.pushButton_Copy, &QPushButton::clicked, this, &codeCfg::copy);
    connect(ui_.pushButton_Default, &QPushButton::clicked, this, &codeCfg::restoreDefaults);
    selectWith(ui_.comboBox_Channel, channelChoices());
}

bool codeCfg::isNetwork() const
{
    return deviceContext().deviceInfo.IsDigitChannel(channel);
}

bool codeCfg::load()
{
    // Set ahead of the checks below, so that the button also fits a channel that then fails to
    // load.
    ui_.pushButton_Default->setEnabled(!isNetwork());
    // The order matters: record() belongs to this channel only once the base class has loaded it.
    // A channel without any compression to choose from counts as not loaded.
    if (!isFishEyeChannelShown(deviceHandle, channel, EncodingFunction) || !ChannelRecordPage::load()
        || compressionChoices(record(), MainStream).empty())
        return false;
    // Cleared first, or a network channel would go on showing the source of the channel before it.
    audioSource_ = {};
    // A channel that doesn't answer has no choice.
    if (!isNetwork())
        cgi().get(CgiItem::CoaxAudio, channel, audioSource_);
    return true;
}

void codeCfg::fill()
{
    const CJTChnCodeCfg& encoding = record();
    std::vector<Choice> first = {{"K0435_MainStream", MainStream}};
    if (encoding.stream(AlarmStream).exists)
        first.push_back({"K6436_AlarmStream", AlarmStream});
    std::vector<Choice> second;
    if (encoding.stream(SubStream).exists)
        second.push_back({"K6459_SubStream", SubStream});
    if (encoding.stream(ThirdStream).exists && !deviceContext().deviceInfo.bIsUvr())
        second.push_back({"K0642_ThirdStream", ThirdStream});
    first_.setStreams(first);
    second_.setStreams(second);
    // The choices were made for the encoding shown before. If they stayed, the next takeChoices()
    // would apply them to this one.
    choices_.forget();
    showStreams();

    setChoices(ui_.comboBox_audiosource, offered({{"K3511_Local", CoaxAudioInfo::Local},
                                                  {"K6656_Coaxial", CoaxAudioInfo::Coaxial}},
                                                 audioSource_.supportMask));
    setWidgetValue(ui_.comboBox_audiosource, audioSource_.source);
    showAll({ui_.label_audiosource, ui_.comboBox_audiosource}, audioSource_.supportMask != 0);
    // A network channel can be copied from only while it is connected.
    ui_.pushButton_Copy->setEnabled(!isNetwork() || connectedChannels()(channel));
}

void codeCfg::showStreams()
{
    // The lists are offered before the values are shown, since a box can select only what its list
    // holds.
    first_.offer(draft(), isNetwork());
    second_.offer(draft(), isNetwork());
    fields.show(draft(), record());

    ui_.checkBox_Audio->setVisible(showsAudio(draft(), channel, MainStream));
    ui_.checkBox_Audio_2->setVisible(showsAudio(draft(), channel, std::max(int(SubStream), second_.stream())));
    // The two streams share the names of their rows.
    const std::tuple<QLabel*, QWidget*, QWidget*> rows[] = {
        {ui_.label_complexity, ui_.comboBox_complexity, ui_.comboBox_complexity2},
        {ui_.label_RateUpMode, ui_.comboBox_RateUpMode, ui_.comboBox_RateUpMode_2},
        {ui_.label_Rc, ui_.label_Rc_Value, ui_.label_Rc_Value_2},
        {ui_.label_h264plus, ui_.cb_h264plus, ui_.cb_h264plus_2},
    };
    // isHidden() tells whether the widget itself was hidden. isVisible() would also be false while
    // the whole page isn't on screen, and the names would vanish with it.
    for (const auto& [name, one, other] : rows)
        name->setHidden(one->isHidden() && other->isHidden());
}

void codeCfg::takeChoices()
{
    fields.store(draft());
    // Starts from the record and not from the former draft, so what an earlier try changed in
    // dependent values goes back once that choice is replaced.
    draft() = choices_.madeOn(record(), isNetwork());
    showStreams();
}

bool codeCfg::prepare()
{
    // Takes in what the widgets hold at the moment of saving, before the base class goes on.
    takeChoices();
    return ChannelRecordPage::prepare();
}

bool codeCfg::check(CJTChnCodeCfg& edited)
{
    // Kept for saved(), which acts on it after the write. If the user declines the restart, the
    // save ends here.
    restarts_ = needsRestart(record(), edited);
    return !restarts_ || confirm("", "K8546_ResRestart");
}

int codeCfg::writeRecord(int target, CJTChnCodeCfg& encoding)
{
    // First, since the device may restart for the encoding.
    const int result = writeAudioSource(target);
    // Any result but 0 ends the write here, so the encoding isn't sent after the audio source has
    // failed.
    return result ? result : ChannelRecordPage::writeRecord(target, encoding);
}

int codeCfg::writeAudioSource(int target)
{
    const QVariant chosen = ui_.comboBox_audiosource->currentData();
    // An empty list has no current data, which is the case where the channel offers no source.
    if (!chosen.isValid())
        return DeviceResult::Ok;
    CoaxAudioInfo current = audioSource_;
    // When copying to another channel, its own source and mask are read, since those in
    // audioSource_ belong to the channel shown.
    if (target != channel && cgi().get(CgiItem::CoaxAudio, target, current) != DeviceResult::Ok)
        return DeviceResult::Ok; // has no choice
    // Leaves out a write that would change nothing or that the target doesn't support.
    if (chosen == current.source || !testBit(current.supportMask, chosen.toInt()))
        return DeviceResult::Ok;
    CoaxAudioInfo audio;
    audio.source = chosen.toInt();
    const int result = cgi().set(CgiItem::CoaxAudio, target, audio);
    // The encoding may still be refused, and the next save compares with what the device has.
    if (target == channel && result == DeviceResult::Ok)
        audioSource_.source = audio.source;
    else if (target == channel && result == DeviceResult::TimedOut)
        audioSource_.source = UnknownSource;
    return result;
}

void codeCfg::saved()
{
    choices_.forget();
    // A restarting device can't be read at once, so the page announces the restart instead of
    // refreshing.
    if (restarts_)
        Q_EMIT noteReboot();
    else
        refreshData();
}

ChannelTest codeCfg::connectedChannels() const
{
    CJTChannelsState states;
    states.channel = -1;
    // If the read fails, states stays empty and no channel counts as connected.
    read(JTDeviceIoCode::GetChannelsState, states);
    // Captured by value, since the returned test outlives this function.
    return [states](int channel) {
        const CJTChannelState* state = states.find(channel);
        return state && state->state == CJTChannelState::Connected;
    };
}

void codeCfg::copy()
{
    const ChannelTest isSameKind = sameKindAs(channel);
    // Only network targets have to be connected; analog ones are always ready.
    const ChannelTest isReady = isNetwork() ? connectedChannels() : [](int) { return true; };
    // Copies record(), the encoding as the device has it, and not the draft with its unsaved
    // edits.
    copySaved(*this, channel, [&](int target) { return isSameKind(target) && isReady(target); },
              copyRecord(*this, [this](CJTChnCodeCfg& target, int) { takeEncoding(target, record(), !isNetwork()); }));
}

// The device restores all channels. One that says nothing may have done it, too.
void codeCfg::restoreDefaults()
{
    CJTSystemMaintain request;
    request.restoreMask = quint32(RestoreGroup::Encode);
    const int result = write(JTDeviceIoCode::RestoreDefaults, request);
    noteDone(result);
    if (result == DeviceResult::Ok || result == DeviceResult::TimedOut)
        readAnew();
}
