#include "pages/ptz/tracking.h"

#include "page/channels.h"
#include "pages/ptz/steering.h"

#include <QHBoxLayout>

PtzSmartTrack::PtzSmartTrack(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetPtzSmartObjectTrack, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButtonSave, ui_.pushButtonRefresh);
    panel_ = new PTZCommon;
    auto* row = new QHBoxLayout(ui_.widgetPTZ);
    row->setContentsMargins({});
    row->addWidget(panel_);
    enableWhenRead({panel_, ui_.checkBoxSmartTrack, ui_.labelTrackTime, ui_.lineEditTrackTime, ui_.labelSecond,
                    ui_.pushButtonSave});
    selectWith(ui_.comboBoxChannel, channelChoices());

    fields.bind(ui_.checkBoxSmartTrack, &CJTPtzSmartObjectTrack::enable);
    fields.bind(ui_.lineEditTrackTime, &CJTPtzSmartObjectTrack::trackTime);
}

bool PtzSmartTrack::load()
{
    const bool isNew = !panel_->deviceHandle || panel_->channel != channel;
    panel_->deviceHandle = deviceHandle;
    panel_->loginRecord = loginRecord;
    if (isNew)
        panel_->setChannel(channel);
    return RecordPage::load();
}

void PtzSmartTrack::fill()
{
    RecordPage::fill();
    enableAll({ui_.checkBoxSmartTrack, ui_.lineEditTrackTime}, record().canTrack());
}
