/*
 * Edits how much is cut off the pictures of analog channels, for one channel or for all at once.
 * The record holds the crops of several channels. The sliders work on the selected channel's crop,
 * or on that of channel 0 when all are selected, and check() then copies this crop to each analog
 * channel.
 */
#include "pages/channel/crop.h"

#include "page/channels.h"

static constexpr int AllChannels = -1;

static bool isAnalog(int channel)
{
    return !deviceContext().deviceInfo.IsDigitChannel(channel);
}

channelCropCfg::channelCropCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetCropCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.hs_horizontal, ui_.lineEdit_horizontal, ui_.hs_vertical, ui_.lineEdit_vertical, ui_.btn_save});
    bindCrop(ui_.hs_horizontal, ui_.lineEdit_horizontal, &CJTChannelCropCfg::horizontal);
    bindCrop(ui_.hs_vertical, ui_.lineEdit_vertical, &CJTChannelCropCfg::vertical);
    std::vector<Choice> channels = channelChoices(isAnalog);
    // Without an analog channel the list stays empty, and load() takes that as nothing to read.
    if (!channels.empty())
        channels.push_back({"K0019_All", AllChannels});
    selectWith(ui_.cb_channels, channels);
}

void channelCropCfg::bindCrop(JTSliderWithEdit* slider, LineEditByLimit* edit, int CJTChannelCropCfg::*value)
{
    slider->setRange(0, 100);
    slider->setBoundEdit(edit);
    // The first channel speaks for all.
    fields.bindValue(slider,
                     [value](const CJTCropCfg& crop) {
                         // AllChannels is -1, so max() makes it channel 0, while channel 5 stays
                         // 5. A channel without a record shows 0.
                         const CJTChannelCropCfg* shown = crop.find(std::max(crop.channel, 0));
                         return shown ? shown->*value : 0;
                     },
                     [value](CJTCropCfg& crop, const QVariant& edited) {
                         if (CJTChannelCropCfg* shown = crop.find(std::max(crop.channel, 0)))
                             shown->*value = edited.toInt();
                     });
}

bool channelCropCfg::load()
{
    return ui_.cb_channels->count() > 0 && RecordPage::load();
}

bool channelCropCfg::check(CJTCropCfg& edited)
{
    const CJTChannelCropCfg* shown = edited.find(std::max(channel, 0));
    if (!shown) {
        noteError("K0645_SaveFailed");
        return false;
    }
    if (channel != AllChannels)
        return true;
    const CJTChannelCropCfg crop = *shown;
    for (int each = 0; each < deviceContext().deviceInfo.channelCount(); ++each) {
        CJTChannelCropCfg* record = edited.find(each);
        // One analog channel without a record stops the whole save, so that a crop for all isn't
        // sent for only some of them.
        if (isAnalog(each) && !record) {
            noteError("K0645_SaveFailed");
            return false;
        }
        if (isAnalog(each))
            *record = crop;
    }
    return true;
}
