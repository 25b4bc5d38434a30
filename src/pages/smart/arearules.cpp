#include "pages/smart/arearules.h"

namespace {

using namespace JTDeviceIoCode;
using K = RuleKind;
using Area = CJTSmartEventSub;

const K::Row sensitivity = {"sensitive", "K6249_Sensitivity", &Area::sensitivity};
const K::Row threshold = {"threshold", "K6494_TimeThreshold", &Area::timeThreshold};

}

smartEventAreaIntrusion::smartEventAreaIntrusion(QWidget* parent)
    : RulePage({GetSmartAreaIntrusion, 3, 2, 0, K::Listed,
                K::WarningLightSchedule | K::Targets | K::FilterLimits | K::OutputsFirst,
                {threshold, sensitivity, {"proportion", "K6495_Percent", &Area::percent}}},
               parent)
{
}

smartEventAreaIn::smartEventAreaIn(QWidget* parent)
    : RulePage({GetSmartAreaIn, 4, 3, 0, K::Never,
                K::WarningLightSchedule | K::Targets | K::OutputsFirst | K::NamesAreas, {sensitivity}},
               parent)
{
}

smartEventAreaOut::smartEventAreaOut(QWidget* parent)
    : RulePage({GetSmartAreaOut, 5, 4, 0, K::Never,
                K::WarningLightSchedule | K::Targets | K::OutputsFirst | K::NamesAreas, {sensitivity}},
               parent)
{
}

smartEventAreaMove::smartEventAreaMove(QWidget* parent)
    : RulePage({GetSmartAreaMove, 6, 5, 0, K::Never, K::NamesAreas, {sensitivity}}, parent)
{
}

smartEventAreaLeft::smartEventAreaLeft(QWidget* parent)
    : RulePage({GetSmartAreaLeft, 7, 6, 1, K::Never, K::WarningLightSchedule | K::NamesAreas, {threshold, sensitivity}},
               parent)
{
    // Style sheets know this page's widgets by longer names.
    for (const char* name : {"cb_enable", "groupBox", "groupBox_link", "label_warnning", "cb_warnning",
                             "label_threshold", "hs_threshold", "lineEdit_threshold", "label_sensitive", "hs_sensitive",
                             "lineEdit_sensitive", "btn_copy", "btn_save", "btn_refresh"})
        findChild<QWidget*>(name)->setObjectName(QString(name) + "_Left");
}

smartEventAreaLose::smartEventAreaLose(QWidget* parent)
    : RulePage({GetSmartAreaLose, 8, 7, 1, K::Never, K::NamesAreas, {threshold, sensitivity}}, parent)
{
}

smartEventWanderDetect::smartEventWanderDetect(QWidget* parent)
    : RulePage({GetSmartWanderDetect, 10, 9, 0, K::Never, K::NamesAreas,
                {threshold, sensitivity,
                 {"cb_journey", "K6564_Journey", &Area::journey},
                 {"cb_weight", "K6566_Weight", &Area::weight},
                 {"cb_offsets", "K6565_Offset", &Area::offsets}}},
               parent)
{
}

smartEventPersonGether::smartEventPersonGether(QWidget* parent)
    : RulePage({GetSmartPersonGether, 12, 11, 0, K::Never, K::NamesAreas,
                {{"percent", "K6495_Percent", &Area::percent}, sensitivity}},
               parent)
{
}

smartEventParkingDetect::smartEventParkingDetect(QWidget* parent)
    : RulePage({GetSmartParkingDetect, 11, 10, 1, K::Never, K::NamesAreas, {threshold, sensitivity}}, parent)
{
}
