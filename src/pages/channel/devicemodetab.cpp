/*
 * Lets the user choose whether playback or recording comes first. load() keeps the device's
 * setting in stored_, prepare() lets a save go on only for a changed and confirmed mode, and
 * send() writes it and updates stored_. send() reads stored_ unchecked, so it must run only after
 * prepare() has agreed.
 */
#include "pages/channel/modetabs.h"

#include "page/widgetvalue.h"

static constexpr int UnknownMode = -1; // differs from what the user may choose

ChannelModeCfgEx::DeviceModeTab::DeviceModeTab(ChannelModeCfgEx& page)
    : Tab(page)
{
    modes_.addButton(ui_.chkPlaybackFirst, CJTDeviceModeCfg::PlaybackFirst);
    modes_.addButton(ui_.chkRecordFirst, CJTDeviceModeCfg::RecordingFirst);
}

void ChannelModeCfgEx::DeviceModeTab::load()
{
    CJTDeviceModeCfg fresh;
    if (!deviceContext().offers(FunctionOption::DeviceMode)
        || page_.read(JTDeviceIoCode::GetDeviceModeCfg, fresh) != DeviceResult::Ok)
        return;
    stored_ = fresh;
    // A button's id is also its bit in supportedModes.
    for (QAbstractButton* mode : modes_.buttons())
        mode->setVisible(testBit(fresh.supportedModes, modes_.id(mode)));
    checkButton(modes_, fresh.deviceMode);
}

bool ChannelModeCfgEx::DeviceModeTab::prepare()
{
    if (!stored_ || modes_.checkedId() < 0) {
        page_.noteError("K0645_SaveFailed");
        return false;
    }
    return modes_.checkedId() != stored_->deviceMode
        && page_.confirm("", "K6815_changeDevModeTip");
}

int ChannelModeCfgEx::DeviceModeTab::send()
{
    CJTDeviceModeCfg edited = *stored_;
    edited.deviceMode = modes_.checkedId();
    const int result = page_.write(JTDeviceIoCode::SetDeviceModeCfg, edited);
    restarts_ = result == DeviceResult::Ok;
    // After a timeout the device may or may not have taken the mode. UnknownMode equals no
    // button's id, so the next save counts as a change whatever is chosen.
    if (restarts_)
        stored_ = edited;
    else if (result == DeviceResult::TimedOut)
        stored_->deviceMode = UnknownMode;
    return result;
}
