#include "pages/face/faceadvance.h"

#include "page/channels.h"

namespace {

enum Mode { Custom, AfterLeaving, Quick, EverySeconds, EveryFrames, Entering, EnteringAndLeaving };

const std::vector<Choice> modes = {{"K6316_Custom", Custom},
                                   {"K6816_SnapshotAfterLeaving", AfterLeaving},
                                   {"K6817_QuickSnap", Quick},
                                   {"K6744_SnapshotInterval(s)", EverySeconds},
                                   {"K6818_IntervalSnapFrame", EveryFrames},
                                   {"K6819_EnteringSnapshot", Entering},
                                   {"K6745_EnteringLeavingSnapshot", EnteringAndLeaving}};

constexpr int SmallestDifference = 31; // of the sizes of faces

}

FaceDetectAdvance::FaceDetectAdvance(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetFaceDetectAdvance, parent)
{
    using Advance = CJTFaceDetectAdvance;
    setUp(ui_, ui_.label_Note, ui_.pushButton_save, ui_.pushButton_refresh);
    const struct {
        JTSliderWithEdit* slider;
        LineEditByLimit* edit;
        Advance::Parameter parameter;
    } rows[] = {
        {ui_.horizontalSlider_snapNum, ui_.lineEdit_snapNum, Advance::CaptureTimes},
        {ui_.horizontalSlider_snapInterval, ui_.lineEdit_snapInterval, Advance::IntervalFrames},
        {ui_.horizontalSlider_snapThr, ui_.lineEdit_snapThr, Advance::SnapshotThreshold},
        {ui_.horizontalSlider_referenceBrightness, ui_.lineEdit_referenceBrightness, Advance::ReferenceBrightness},
        {ui_.horizontalSlider_minimumLastTime, ui_.lineEdit_minimumLastTime, Advance::MinDuration},
        {ui_.horizontalSlider_faceAppearTime, ui_.lineEdit_faceAppearTime, Advance::FilterTime},
        {ui_.horizontalSliderMinPixel, ui_.lineEdit_snapMinPixel, Advance::MinFacePixels},
        {ui_.horizontalSliderMaxPixel, ui_.lineEdit_snapMaxPixel, Advance::MaxFacePixels},
        {ui_.horizontalSliderAreaExten, ui_.lineEdit_snapAreaExten, Advance::ExtendedArea},
        {ui_.horizontalSlider_snapIntervalSec, ui_.lineEdit_snapIntervalSec, Advance::IntervalSeconds},
    };
    std::vector<QWidget*> needReading = {ui_.comboBoxSnapMode, ui_.checkBox_faceExposure, ui_.pushButton_save};
    for (const auto& row : rows) {
        row.slider->setBoundEdit(row.edit);
        fields.bind(row.slider, [i = row.parameter](auto& advance) -> auto& { return advance.params[i]; });
        needReading.insert(needReading.end(), {row.slider, row.edit});
    }
    enableWhenRead(needReading);
    fields.bind(ui_.comboBoxSnapMode, &Advance::snapMode);
    fields.bind(ui_.checkBox_faceExposure, &Advance::faceExposure);
    fields.showWhen(&Advance::faceExposureOffered,
                    {ui_.checkBox_faceExposure, ui_.label_referenceBrightness, ui_.horizontalSlider_referenceBrightness,
                     ui_.lineEdit_referenceBrightness, ui_.label_minimumLastTime, ui_.horizontalSlider_minimumLastTime,
                     ui_.lineEdit_minimumLastTime, ui_.label_mimute, ui_.label_faceAppearTime,
                     ui_.horizontalSlider_faceAppearTime, ui_.lineEdit_faceAppearTime, ui_.label_second});
    connect(ui_.comboBoxSnapMode, qOverload<int>(&QComboBox::currentIndexChanged), this,
            &FaceDetectAdvance::showModeRows);
    selectWith(ui_.cb_channels, channelChoices());
}

bool FaceDetectAdvance::load()
{
    const DeviceContext& device = deviceContext();
    if (!isFishEyeChannelShown(deviceHandle, channel, 17)
        || (device.deviceInfoValid && !device.deviceInfo.isCamera() && !device.deviceInfo.IsDigitChannel(channel)))
        return false;
    CJTFaceDetectAdvance fresh;
    if (readRecord(channel, fresh) != DeviceResult::Ok)
        return false;
    const Ranged& threshold = fresh.params[CJTFaceDetectAdvance::SnapshotThreshold];
    if (threshold.min == 0 && threshold.max == 0)
        return false; // the channel takes no snapshots
    setRecord(fresh);
    return true;
}

void FaceDetectAdvance::fill()
{
    ui_.labelfaceSnapAlgorithm->setText(record().snapAlgorithmVersion);
    ui_.labelfaceCompareAlgorithm->setText(record().compareAlgorithmVersion);
    setChoices(ui_.comboBoxSnapMode, offered(modes, record().snapModeMask));
    RecordPage::fill();
}

void FaceDetectAdvance::showModeRows()
{
    const QVariant chosen = ui_.comboBoxSnapMode->currentData();
    if (!chosen.isValid())
        return;
    const int mode = chosen.toInt();
    showAll({ui_.label_snapNum, ui_.horizontalSlider_snapNum, ui_.lineEdit_snapNum}, mode == Custom || mode == Quick);
    showAll({ui_.label_snapIntervalSec, ui_.horizontalSlider_snapIntervalSec, ui_.lineEdit_snapIntervalSec,
             ui_.label_second_2},
            mode == EverySeconds);
    showAll({ui_.label_snapInterval, ui_.horizontalSlider_snapInterval, ui_.lineEdit_snapInterval, ui_.label_Frame},
            mode == Custom || mode == EveryFrames);
}

bool FaceDetectAdvance::check(CJTFaceDetectAdvance& edited)
{
    const auto isAsStored = [&](CJTFaceDetectAdvance::Parameter size) {
        return edited.params[size] == record().params[size];
    };
    if (ui_.horizontalSliderMaxPixel->value() - ui_.horizontalSliderMinPixel->value() >= SmallestDifference
        || (isAsStored(CJTFaceDetectAdvance::MinFacePixels) && isAsStored(CJTFaceDetectAdvance::MaxFacePixels)))
        return true;
    inform("K4705_Message", "K6753_MaximumPixelLeast30Tip");
    return false;
}
