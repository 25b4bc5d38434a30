#include "pages/channel/privacymasks.h"

#include <QKeyEvent>

static constexpr int mostMasks = 4;

static bool hasExtent(const CJTPosition& rect)
{
    return rect.left != rect.right && rect.top != rect.bottom;
}

static bool isMask(const CJTOSDWidget& slot)
{
    return slot.valid && hasExtent(slot.position);
}

areaCover::areaCover(QWidget* parent)
    : PicturePage(JTDeviceIoCode::GetChannelAreaCover, 33, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.cb_enable, ui_.btn_delete, ui_.btn_clearall, ui_.btn_save});
    fields.bind(ui_.cb_enable, &CJTChannelAreaCover::enable);
    showPicture(ui_.labelPreview, ui_.cb_channels);

    connect(ui_.btn_delete, &QPushButton::clicked, this, &areaCover::deleteSelected);
    connect(ui_.btn_clearall, &QPushButton::clicked, this, [this] { showDrawItem(DrawRegion::Covers, 0, -1, false); });
}

void areaCover::fill()
{
    PicturePage::fill();
    std::vector<CJTPosition> rects;
    for (const CJTOSDWidget& slot : record().slots) {
        if (isMask(slot))
            rects.push_back(slot.position);
    }
    masks_.region.points = toCorners(rects);
    // No more than the device has room for.
    masks_.region.maxCovers = std::min(mostMasks, int(record().slots.size()));
    draw(masks_);
}

bool areaCover::check(CJTChannelAreaCover& edited)
{
    if (!isEdited(masks_))
        return true;
    std::vector<CJTPosition> rects = toRects(masks_.region.points);
    // A mask that is where it was stays as it is, also one that the device holds switched off.
    std::vector<CJTOSDWidget*> free;
    for (CJTOSDWidget& slot : edited.slots) {
        const auto same = std::find(rects.begin(), rects.end(), slot.position);
        if (isMask(slot) && same != rects.end())
            rects.erase(same);
        else
            free.push_back(&slot);
    }
    // What the device holds and nobody could see makes room last.
    std::stable_partition(free.begin(), free.end(),
                          [](const CJTOSDWidget* slot) { return slot->valid || !hasExtent(slot->position); });
    for (std::size_t i = 0; i < free.size(); ++i) {
        const bool shown = i < rects.size() && hasExtent(rects[i]);
        if (i < rects.size() || isMask(*free[i]))
            *free[i] = {shown ? rects[i] : CJTPosition(), true, shown};
    }
    edited.coverCount = int(std::count_if(edited.slots.begin(), edited.slots.end(), isMask));
    return true;
}

void areaCover::keyPressEvent(QKeyEvent* event)
{
    if (event->key() == Qt::Key_Delete && isLoaded())
        deleteSelected();
    else
        PicturePage::keyPressEvent(event);
}
