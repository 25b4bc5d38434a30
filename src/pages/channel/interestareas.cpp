#include "pages/channel/interestareas.h"

#include "page/numberchoices.h"

namespace {

const std::vector<Choice> levels = {{"K6315_Lowest", 0}, {"K6367_Low", 1},    {"K6240_Standard", 2},
                                    {"K6314_Good", 3},   {"K6368_Better", 4}, {"K6313_Best", 5}};

// Fills a list whose choice counts from 0, and keeps what is chosen as far as it goes.
void refill(QComboBox* box, const std::vector<Choice>& choices)
{
    const int before = std::max(box->currentIndex(), 0);
    const QSignalBlocker quiet(box);
    setChoices(box, choices);
    box->setCurrentIndex(before < box->count() ? before : 0);
}

}

ROIConfig::ROIConfig(QWidget* parent)
    : PicturePage(JTDeviceIoCode::GetChannelROICfg, 36, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.cb_streamtype, ui_.cb_areanum, ui_.cb_enable, ui_.lineEdit_areaname, ui_.cb_upgrade,
                    ui_.btn_clear, ui_.btn_save});
    setChoices(ui_.cb_upgrade, levels);
    areaFields_.bind(ui_.cb_enable, &CJTROIAreaCfg::enable);
    areaFields_.bindText(ui_.lineEdit_areaname, &CJTROIAreaCfg::name, 63);
    areaFields_.bind(ui_.cb_upgrade, &CJTROIAreaCfg::level);
    showPicture(ui_.labelPreview, ui_.cb_channels);

    connect(ui_.cb_streamtype, qOverload<int>(&QComboBox::currentIndexChanged), this, &ROIConfig::showStream);
    connect(ui_.cb_areanum, qOverload<int>(&QComboBox::currentIndexChanged), this, &ROIConfig::showArea);
    connect(ui_.btn_clear, &QPushButton::clicked, this, [this] { drawRect({}); });
}

void ROIConfig::fill()
{
    PicturePage::fill();
    std::vector<Choice> streams = {{"K0435_MainStream", 0}, {"K6459_SubStream", 1}};
    if (record().thirdStreamOffered)
        streams.push_back({"K0642_ThirdStream", 2});
    refill(ui_.cb_streamtype, streams);
    showStream();
}

void ROIConfig::showStream()
{
    const auto* areas = elementAt(record().streams, ui_.cb_streamtype->currentIndex());
    refill(ui_.cb_areanum, countedChoices(areas ? int(areas->size()) : 0));
    showArea();
}

void ROIConfig::showArea()
{
    storeRect(draft());
    const int stream = ui_.cb_streamtype->currentIndex();
    const int area = ui_.cb_areanum->currentIndex();
    const bool exists = areaFields_.showPart(draft(), [stream, area](CJTChannelROICfg& roi) {
        auto* areas = elementAt(roi.streams, stream);
        return areas ? elementAt(*areas, area) : nullptr;
    });
    for (QWidget* field : std::initializer_list<QWidget*>{ui_.cb_enable, ui_.lineEdit_areaname, ui_.cb_upgrade,
                                                          ui_.btn_clear})
        field->setEnabled(exists);
    if (!exists)
        return void(drawRegion(nullptr));
    drawRect(areaFields_.part(draft())->rect);
    rect_.drawn = rect_.region.points;
}

// One without extent is the user's to draw.
void ROIConfig::drawRect(const CJTPosition& rect)
{
    rect_.region.points = toCorners({rect});
    drawRegion(&rect_.region);
    readRegion(&rect_.region);
}

void ROIConfig::storeRect(CJTChannelROICfg& roi)
{
    CJTROIAreaCfg* area = areaFields_.part(roi);
    if (area && isEdited(rect_))
        area->rect = toRects(rect_.region.points).at(0);
}

bool ROIConfig::check(CJTChannelROICfg& edited)
{
    storeRect(edited);
    return true;
}
