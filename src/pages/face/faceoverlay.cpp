#include "pages/face/faceoverlay.h"

#include "page/resolutions.h"

#include <QScopedValueRollback>

namespace {

using Overlay = FaceDetectionOverlay;

const std::vector<Choice> uploadModes = {{"K6986_UploadOrgPicture", 0},   {"K6987_UploadFace", 1},
                                         {"K6988_UploadOrgFace", 2},      {"K6989_UploadShoulder", 3},
                                         {"K6990_UploadFaceShoulder", 4}, {"K6991_UploadOrgShoulder", 5},
                                         {"K6992_UploadFaceOrgShoudler", 6}};
const std::vector<Choice> qualities = {{"K6315_Lowest", 0}, {"K6367_Low", 1},    {"K6240_Standard", 2},
                                       {"K6314_Good", 3},   {"K6368_Better", 4}, {"K6313_Best", 5}};
constexpr int CustomPrefix = 1;
const std::vector<Choice> prefixes = {{"K6321_Default", 0}, {"K6979_CustomPrefix", CustomPrefix}};

std::vector<Choice> resolutions(quint64 mask)
{
    std::vector<Choice> choices;
    for (int code = 0; code < 64; ++code) {
        if (testBit(mask, code))
            choices.push_back({resolutionText(code), code});
    }
    return choices;
}

}

faceosd::faceosd(QWidget* parent)
    : PicturePage(CgiItem::FaceDetectionOverlay, AnyChannel, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btnSave, ui_.btnFresh);
    enableWhenRead({ui_.groupBoxImagOSDInfo, ui_.groupBoxAlarmSnapInfo, ui_.groupBoxSnapInfo, ui_.groupBoxMonitorInfo,
                    ui_.groupBoxImgCharOSD, ui_.groupBoxOSDStatistics, ui_.btnSave});
    setChoices(ui_.comboBoxFTP, {{"K4523_BtnStartServer", true}, {"K6556_OFF", false}});
    ui_.lineEditCustomPrefix->setOnlyNumChar();

    fields.showWhen(&Overlay::extendedOptions,
                    {ui_.labelUploadMode, ui_.comboBoxUploadMode, ui_.labelResolution, ui_.comboBoxResolution,
                     ui_.labelQuality, ui_.comboBoxQuality, ui_.groupBoxImgCharOSD});
    fields.showWhen(&Overlay::imageOsdGroupShown, {ui_.groupBoxImagOSDInfo});
    fields.showWhen(&Overlay::alarmSnapGroupShown, {ui_.groupBoxAlarmSnapInfo});
    fields.showWhen(&Overlay::ftpShown, {ui_.labelFTP, ui_.comboBoxFTP});
    fields.bind(ui_.checkBoxStreamOSDInfo, &Overlay::streamOsdInfo);
    fields.bind(ui_.checkBoxAlarmSnapInfo, &Overlay::alarmSnapObjInfo);
    fields.bind(ui_.comboBoxUploadMode, &Overlay::uploadMode);
    fields.bind(ui_.comboBoxFTP, &Overlay::ftpUpload);
    fields.bind(ui_.comboBoxPicturePrefix, &Overlay::prefix);
    fields.bindText(ui_.lineEditCustomPrefix, &Overlay::customPrefix, 15);
    fields.bind(ui_.comboBoxResolution, &Overlay::resolution);
    fields.bind(ui_.comboBoxQuality, &Overlay::quality);
    fields.bindText(ui_.lineEditDeviceNo, &Overlay::deviceNumber, 31);
    fields.bindText(ui_.lineEditMonitorStation, &Overlay::monitorInfo, 38);
    fields.bindValue(ui_.radioButtonOff, [](const Overlay& overlay) { return !overlay.statisticsOn; },
                     [](Overlay&, const QVariant&) {});
    fields.bind(ui_.radioButtonOn, &Overlay::statisticsOn);
    fields.bind(ui_.checkBoxFaceDetection, &Overlay::faceDetectionCount);
    fields.bind(ui_.checkBoxFaceCompare, &Overlay::faceCompareCount);
    ui_.checkBoxFaceCompare->setVisible(deviceContext().offers(SmartOption::FaceCompare));

    items_ = {{ui_.checkBoxDeviceNo, ui_.lineEditSort0},
              {ui_.checkBoxMonitor, ui_.lineEditSort1},
              {ui_.checkBoxSnapTime, ui_.lineEditSort2}};
    for (int i = 0; i < int(items_.size()); ++i) {
        const Item& item = items_[std::size_t(i)];
        item.place->setRange(1, 3);
        item.place->hide();
        fields.showWhen([i](const Overlay& overlay) { return testBit(overlay.itemMask, i); }, {item.box});
        fields.bindValue(item.box, [i](const Overlay& overlay) { return testBit(overlay.itemsOn, i); },
                         [i](Overlay& overlay, const QVariant& on) { setBit(overlay.itemsOn, i, on.toBool()); });
        connect(item.box, &QCheckBox::toggled, item.place, &QWidget::setVisible);
        // Without a place, the device would leave it out.
        connect(item.box, &QCheckBox::clicked, item.place, [this, place = item.place] {
            if (place->text().isEmpty())
                place->setText(QString::number(items_.size()));
        });
    }
    connect(ui_.comboBoxPicturePrefix, qOverload<int>(&QComboBox::currentIndexChanged), this, [this](int row) {
        if (row >= 0)
            showAll({ui_.labelCustomPrefix, ui_.lineEditCustomPrefix, ui_.labelCustomPrefixTip},
                    ui_.comboBoxPicturePrefix->currentData() == CustomPrefix);
    });
    connect(ui_.btnZero, &QPushButton::clicked, this, &faceosd::clearCounters);
    showPicture(ui_.labelPreview, ui_.comboBoxChannel);
}

bool faceosd::load()
{
    if (PicturePage::load())
        return true;
    noteError("K6404_OperationFail");
    if (!isLoaded())
        fields.show({}); // not another channel's texts
    return false;
}

void faceosd::fill()
{
    setChoices(ui_.comboBoxUploadMode, offered(uploadModes, record().uploadModeMask));
    setChoices(ui_.comboBoxPicturePrefix, offered(prefixes, record().prefixMask));
    setChoices(ui_.comboBoxResolution, resolutions(record().resolutionMask));
    setChoices(ui_.comboBoxQuality, offered(qualities, record().qualityMask));
    PicturePage::fill();
    if (ui_.comboBoxUploadMode->currentIndex() < 0)
        ui_.comboBoxUploadMode->setCurrentIndex(0);
    for (const Item& item : items_)
        item.place->clear();
    for (int place = 0; place < int(record().itemOrder.size()); ++place) {
        if (const Item* item = elementAt(items_, std::max(record().itemOrder[std::size_t(place)], 0) - 1))
            item->place->setText(QString::number(place + 1));
    }
    shownOrder_ = chosenOrder();
    if (drawGraph)
        drawGraph->DrawRect(counterBox(record().osdPosition), "#OSD#", true);
}

// The items that are on, by the numbers that the user gave them.
std::array<int, 3> faceosd::chosenOrder() const
{
    std::vector<std::pair<int, int>> places;
    for (int i = 0; i < int(items_.size()); ++i) {
        const int place = items_[std::size_t(i)].place->text().toInt();
        if (items_[std::size_t(i)].box->isChecked() && place > 0)
            places.emplace_back(place, i + 1);
    }
    std::sort(places.begin(), places.end());
    std::array<int, 3> order{};
    std::transform(places.begin(), places.end(), order.begin(), [](const auto& each) { return each.second; });
    return order;
}

bool faceosd::check(FaceDetectionOverlay& edited)
{
    if (chosenOrder() != shownOrder_)
        edited.itemOrder = chosenOrder();
    if (drawGraph) {
        const CJTPosition block = drawGraph->GetRect();
        edited.osdPosition = {block.left, block.top};
    }
    edited.clearCounters = clearing_;
    return true;
}

void faceosd::clearCounters()
{
    if (!confirm("K4604_LbWarning", "K6156_ConfirmDelete"))
        return;
    const QScopedValueRollback<bool> clearing(clearing_, true);
    save();
}
