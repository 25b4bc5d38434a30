/*
 * Lets the user switch a channel's name and the time on or off in the picture and move them to
 * another place. fill() turns each stored position into a marker, showMarker() puts the marker on
 * the picture or takes it off, and check() writes moved markers back into the edited record. Each
 * entry of titles_ ties a checkbox to the record members it stands for, so both titles run through
 * the same loops.
 */
#include "pages/channel/channelosd.h"

constexpr CJTSize titleSize{127, 30};

ChannelOSDCfg::ChannelOSDCfg(QWidget* parent)
    : PicturePage(JTDeviceIoCode::GetChnOSDCfg, 34, parent)
{
    using Osd = CJTChnOSDCfg;
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, ui_.pushButton_Refresh);
    enableWhenRead({ui_.lineEdit_ChannelName, ui_.checkBox_ChannelTitle, ui_.checkBox_TimeTitle, ui_.pushButton_Save});
    ui_.lineEdit_ChannelName->setCharLength(32);
    titles_ = {{ui_.checkBox_ChannelTitle, &Osd::channelTitle, &Osd::channelTitleOffered, &Osd::channelTitleMovable,
                Figure(DrawRegion::TextPosition)},
               {ui_.checkBox_TimeTitle, &Osd::timeTitle, &Osd::timeTitleOffered, &Osd::timeTitleMovable,
                Figure(DrawRegion::TimePosition)}};
    fields.bind(ui_.lineEdit_ChannelName, &Osd::channelName);
    // The click handlers keep references into titles_, so the vector must not grow or be assigned
    // again after this loop.
    for (Title& title : titles_) {
        fields.bind(title.box, [widget = title.widget](auto& osd) -> auto& { return (osd.*widget).shown; });
        connect(title.box, &QCheckBox::clicked, this, [this, &title] { showMarker(title); });
    }
    showPicture(ui_.labelPreview, ui_.comboBox_Channel);
}

void ChannelOSDCfg::fill()
{
    PicturePage::fill();
    ui_.lineEdit_ChannelName->setEnabled(record().channelNameOffered);
    bool offersAny = record().channelNameOffered;
    for (Title& title : titles_) {
        const CJTPosition& place = (record().*title.widget).position;
        title.marker.region.points = {{place.left, place.top}};
        title.marker.region.text = record().channelName;
        title.marker.drawn = title.marker.region.points;
        title.box->setEnabled(record().*title.offered);
        offersAny |= record().*title.offered;
        showMarker(title);
    }
    ui_.pushButton_Save->setEnabled(offersAny);
}

// A title that is switched off and on again stands where the user left it.
void ChannelOSDCfg::showMarker(Title& title)
{
    if (isMarked(title)) {
        drawRegion(&title.marker.region);
        return;
    }
    // During fill() the marker has just been set from the record, so it is not read back from the
    // picture. On a user's click the place is read before the marker goes.
    if (!filling() && record().*title.movable)
        readRegion(&title.marker.region);
    showDrawItem(title.marker.region.type, 0, 0, false);
}

bool ChannelOSDCfg::check(CJTChnOSDCfg& edited)
{
    for (Title& title : titles_) {
        // A title that is off, fixed or unmoved keeps the position it has in the record.
        if (!isMarked(title) || !isEdited(title.marker))
            continue;
        // The marker gives only the top left corner, and the rest follows from titleSize: a title
        // at 100, 50 ends at 227, 80.
        const QPoint place = title.marker.region.points.at(0);
        (edited.*title.widget).position = {place.x(), place.y(), place.x() + titleSize.width,
                                           place.y() + titleSize.height};
    }
    return true;
}
