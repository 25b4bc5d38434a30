#include "pages/smart/arearules.h"

namespace {

using namespace JTDeviceIoCode;
using K = RuleKind;
using Area = CJTSmartEventSub;

const K::Value sensitivity = {"sensitive", "K6249_Sensitivity", &Area::sensitivity};
const K::Value threshold = {"threshold", "K6494_TimeThreshold", &Area::timeThreshold};

}

smartEventAreaIntrusion::smartEventAreaIntrusion(QWidget* parent)
    : RulePage({GetSmartAreaIntrusion, 3, 0, K::WarningLightSchedule | K::Targets | K::FilterLimits | K::AnalogChannels,
                {threshold, sensitivity, {"proportion", "K6495_Percent", &Area::percent}}},
               parent)
{
}

smartEventAreaIn::smartEventAreaIn(QWidget* parent)
    : RulePage({GetSmartAreaIn, 4, 0, K::WarningLightSchedule | K::Targets, {sensitivity}}, parent)
{
}

smartEventAreaOut::smartEventAreaOut(QWidget* parent)
    : RulePage({GetSmartAreaOut, 5, 0, K::WarningLightSchedule | K::Targets, {sensitivity}}, parent)
{
}

smartEventAreaMove::smartEventAreaMove(QWidget* parent)
    : RulePage({GetSmartAreaMove, 6, 0, 0, {sensitivity}}, parent)
{
}

smartEventAreaLeft::smartEventAreaLeft(QWidget* parent)
    : RulePage({GetSmartAreaLeft, 7, 1, K::WarningLightSchedule, {threshold, sensitivity}}, parent)
{
    // Style sheets know this page's widgets by longer names.
    for (const char* name : {"cb_enable", "groupBox", "groupBox_link", "label_warnning", "cb_warnning",
                             "label_threshold", "hs_threshold", "lineEdit_threshold", "label_sensitive", "hs_sensitive",
                             "lineEdit_sensitive", "btn_copy", "btn_save", "btn_refresh"})
        findChild<QWidget*>(name)->setObjectName(QString(name) + "_Left");
}

smartEventAreaLose::smartEventAreaLose(QWidget* parent)
    : RulePage({GetSmartAreaLose, 8, 1, 0, {threshold, sensitivity}}, parent)
{
}

smartEventWanderDetect::smartEventWanderDetect(QWidget* parent)
    : RulePage({GetSmartWanderDetect, 10, 0, 0, {threshold, sensitivity},
                {{"cb_journey", "K6564_Journey", &Area::journey},
                 {"cb_weight", "K6566_Weight", &Area::weight},
                 {"cb_offsets", "K6565_Offset", &Area::offsets}}},
               parent)
{
}

smartEventPersonGether::smartEventPersonGether(QWidget* parent)
    : RulePage({GetSmartPersonGether, 12, 0, 0, {{"percent", "K6495_Percent", &Area::percent}, sensitivity}}, parent)
{
}

smartEventParkingDetect::smartEventParkingDetect(QWidget* parent)
    : RulePage({GetSmartParkingDetect, 11, 1, 0, {threshold, sensitivity}}, parent)
{
}
