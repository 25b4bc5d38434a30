/*
 * Lets the user switch a channel's smart functions one by one. A table ties each function to its
 * widgets and image; fill() shows the record's state through it, and a click goes through
 * switchFunction() to the plan check and the device. Success reads the page anew, while a refusal
 * turns the box back.
 */
#include "pages/smart/smartplan.h"

#include "page/channels.h"
#include "page/fieldnames.h"
#include "page/form.h"
#include "platform/kit/style.h"

smartplan::smartplan(QWidget* parent)
    : PlanPage(CgiItem::SmartPlan, parent)
{
    using F = SmartFunction;
    ui_.setupUi(this);
    finishForm(this);
    // The last entry is the stem of the image name, which fill() completes.
    rows_ = {
        {F::LineCrossing, "K3565_LineCrossing", ui_.m_ckLineCrossing, ui_.m_labLineCrossingIcon,
         ui_.m_widgetLineCrossing, "cross"},
        {F::AreaIntrusion, "K4749_AreaSmartEvent", ui_.m_ckAreaInstrusion, ui_.m_labAreaInstrusionIcon,
         ui_.m_widgetAreaInstrusion, "invade"},
        {F::RegionEntrance, "K6069_RegionEntrance", ui_.m_ckRegionEntrace, ui_.m_labRegionEntraceIcon,
         ui_.m_widgetRegionEntrace, "in"},
        {F::RegionExiting, "K6070_RegionExiting", ui_.m_ckRegionExiting, ui_.m_labRegionExitingIcon,
         ui_.m_widgetRegionExiting, "out"},
        {F::SmartMotionDetection, "K6062_MotionDetection", ui_.m_ckMotionDetection, ui_.m_labMotionDetectionIcon,
         ui_.m_widgetMotionDetection, "md"},
        {F::FaceDetection, "K6072_FaceRecognition", ui_.m_ckFaceDetection, ui_.m_labFaceDetectionIcon,
         ui_.m_widgetFaceDetection, "face"},
        {F::PeopleFlowCounting, "K8622_PeopleFlowCounting", ui_.m_ckPeopleFlowCounting,
         ui_.m_labPeopleFlowCountingIcon, ui_.m_widgetPeopleFlowCounting, "crosscnt"},
        {F::CrowdDensity, "K8623_CrowdDensityMonitoring", ui_.m_ckCrowdDensityMonitoring,
         ui_.m_labCrowdDensityMonitoringIcon, ui_.m_widgetCrowdDensityMonitoring, "crowd"},
    };
    std::vector<QWidget*> switches;
    for (const Row& row : rows_) {
        switches.push_back(row.box);
        setNameKey(row.box, row.name);
        // The handler keeps a reference to its row, so rows_ must not be changed once these
        // connections exist. It listens to clicked, which setChecked() in fill() doesn't emit.
        connect(row.box, &QCheckBox::clicked, this, [this, &row](bool on) { switchFunction(row, on); });
    }
    enableWhenRead(switches);
    selectWith(ui_.m_cbChannels, channelChoices());
}

void smartplan::fill()
{
    for (const Row& row : rows_) {
        // An unsupported function loses its box, while its group stays visible but disabled.
        const SmartPlan::Entry& entry = record().functions[row.function];
        row.box->setVisible(entry.supported);
        row.group->setEnabled(entry.supported);
        row.box->setChecked(entry.enable);
        // For the stem cross this loads crossa.png when the function is on and crossd.png when it
        // is off.
        row.icon->setPixmap(QPixmap(KELPUtility::GetStyleFolder() + "image/smartplan/" + row.image
                                    + (entry.enable ? "a.png" : "d.png")));
        markOn(row.group, entry.enable);
    }
}

void smartplan::switchFunction(const Row& row, bool on)
{
    const Busy busy(this);
    bool needsRestart = false;
    const std::optional<int> result = switchByPlan(row.function, row.name, on, needsRestart);
    // No result means that the plan check stopped the switching, which happens only when turning
    // on, so the box goes back to off. A refusal by the device is undone in showOutcome().
    if (result)
        showOutcome(row.box, on, *result, needsRestart);
    else
        row.box->setChecked(false);
}
