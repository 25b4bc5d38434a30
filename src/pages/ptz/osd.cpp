/*
 * Sets how long the picture shows lens, azimuth and preset texts. The device tells by a mask for
 * each of them which durations it offers, so the choices are rebuilt at each fill. The lens and
 * azimuth rows are hidden on devices without them.
 */
#include "pages/ptz/osd.h"

namespace {

const std::vector<Choice> durations = {{"2s", 0}, {"5s", 1}, {"10s", 2}, {"K0070_Close", 3}, {"K6411_Open", 4}};

}

PtzOSDCfg::PtzOSDCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetPTZOSDCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_save, ui_.pushButton_refresh);
    enableWhenRead({ui_.groupBox, ui_.pushButton_save});
    fields.bind(ui_.comboBox_shot, &CJTPTZOSDCfg::lensTime);
    fields.bind(ui_.comboBox_azimuth, &CJTPTZOSDCfg::azimuthTime);
    fields.bind(ui_.comboBox_presetCaption, &CJTPTZOSDCfg::presetTitleTime);
    showAll({ui_.label_shot, ui_.comboBox_shot, ui_.label_azimuth, ui_.comboBox_azimuth},
            !deviceContext().offers(FunctionOption::NoLensAzimuthOsd));
}

void PtzOSDCfg::fill()
{
    // The choices come before the base fill, because a value can only be selected once its entry
    // is there.
    setChoices(ui_.comboBox_shot, offered(durations, record().lensTimeMask));
    setChoices(ui_.comboBox_azimuth, offered(durations, record().azimuthTimeMask));
    setChoices(ui_.comboBox_presetCaption, offered(durations, record().presetTitleTimeMask));
    RecordPage::fill();
}
