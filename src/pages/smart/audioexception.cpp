#include "pages/smart/audioexception.h"

#include "dialogs/formparts.h"
#include "pages/smart/soundlevels.h"
#include "platform/kit/edits.h"

using Rule = CJTSmartEventBase;

static bool isHosted(const CommonWidget* page)
{
    const QWidget* widget = page->parentWidget();
    while (widget && !qobject_cast<const CommonWidget*>(widget))
        widget = widget->parentWidget();
    return widget != nullptr;
}

smartEventAudioException::smartEventAudioException(QWidget* parent)
    : ScheduledRule({JTDeviceIoCode::GetSmartAudioException, 16, 16, 1, RuleKind::Always, 0,
                     {{"checkBox_audioInException", "K6712_AbnormalAudioInput", &Rule::abnormalInput},
                      {"checkBox_audioUp", "K6713_StrongSoundIntensity", &Rule::suddenRise},
                      {"audioUp_sensitive", "K6249_Sensitivity", &Rule::riseSensitivity},
                      {"sensitive_thr", "K6714_SoundIntensityThreshold", &Rule::threshold},
                      {"checkBox_audioDown", "K6715_SoundIntensityDroppedSharply", &Rule::suddenDrop},
                      {"audioDown_sensitive", "K6249_Sensitivity", &Rule::dropSensitivity}},
                     RuleKind::None},
                    parent)
    , levels_(new SurveillanceWidget(this))
{
    findChild<QWidget*>("hs_audioUp_sensitive")->setObjectName("horizontalSlider_audioUp_sensitive");
    findChild<QWidget*>("label_sensitive_thr")->setObjectName("label_sensitive_2");
    levels_->setObjectName("widget_surveillance");
    levels_->hide();
    ui_.column->insertWidget(ui_.column->indexOf(ui_.groupBox_link) + 1, levels_);
    connect(findChild<JTSliderWithEdit*>("hs_sensitive_thr"), &QSlider::valueChanged, levels_,
            &SurveillanceWidget::setThreshold);
}

bool smartEventAudioException::confirmConflicts(const Rule& rule)
{
    for (const auto detects : {&Rule::abnormalInput, &Rule::suddenRise, &Rule::suddenDrop}) {
        if (!checkSmartMutex(rule.*detects && !(record().*detects) ? 1 : -1, channel))
            return false;
    }
    return true;
}

bool smartEventAudioException::load()
{
    levels_->stopPolling();
    if (!isLoaded())
        levels_->clear(); // they are another channel's
    // A host knows which analog channels of a recorder listen. By itself, the page takes none for one.
    const DeviceContext& device = deviceContext();
    const bool isAnalog = device.deviceInfoValid && !device.deviceInfo.isCamera()
        && !device.deviceInfo.IsDigitChannel(channel);
    const bool isRead = (!isAnalog || isHosted(this)) && ScheduledRule::load();
    if (!isRead)
        levels_->hide();
    return isRead;
}

void smartEventAudioException::fill()
{
    ScheduledRule::fill();
    levels_->setVisible(record().levelDisplay);
    if (record().levelDisplay && (record().suddenRise || record().suddenDrop))
        levels_->startPolling();
}
