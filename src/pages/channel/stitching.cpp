/*
 * Shows and saves the stitching distance of a channel. load() turns a failed read into a record
 * that isn't supported, check() refuses to save such a record, and writeRecord() sends the
 * distance alone.
 */
#include "pages/channel/stitching.h"

#include "page/channels.h"

ChannelImageStitching::ChannelImageStitching(QWidget* parent)
    : RecordPage(CgiItem::ImageStitchingConfig, parent)
{
    setUp(ui_, ui_.label_Note, ui_.btnSave, ui_.btnRefresh);
    enableWhenRead({ui_.groupBox});
    ui_.labelPicture->setPixmap(QPixmap(":res/default/image/stitching_distance.png"));
    fields.bind(ui_.lineEdit, &ImageStitchingConfig::distance);
    selectWith(ui_.comboBox_Channel, channelChoices());
}

// A channel without lenses to join has nothing to show or to save.
bool ChannelImageStitching::load()
{
    ImageStitchingConfig fresh;
    // The read fills the record before its own flag is looked at.
    fresh.supported = readRecord(channel, fresh) == DeviceResult::Ok && fresh.supported;
    setRecord(fresh);
    return fresh.supported;
}

bool ChannelImageStitching::check(ImageStitchingConfig& edited)
{
    if (!edited.supported)
        noteError("K0645_SaveFailed");
    return edited.supported;
}

void ChannelImageStitching::fill()
{
    RecordPage::fill();
    // The range comes with the record, so the hint is made anew at each fill: 5 and 50 read as
    // 5~50.
    const Range range = record().distance.range();
    setTextKey(ui_.label_3, QString("%1~%2").arg(range.min).arg(range.max));
}

int ChannelImageStitching::writeRecord(int channel, ImageStitchingConfig& stitching)
{
    // The other fields go out with their defaults, not with what was read.
    ImageStitchingConfig distanceOnly;
    distanceOnly.distance.value = stitching.distance.value;
    return RecordPage::writeRecord(channel, distanceOnly);
}
