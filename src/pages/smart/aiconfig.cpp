#include "pages/smart/aiconfig.h"

#include "dialogs/formparts.h"
#include "page/channels.h"
#include "page/fieldnames.h"
#include "page/form.h"
#include "platform/config/face.h"
#include "platform/config/heatmap.h"

#include <QGroupBox>
#include <QScrollArea>
#include <QTabBar>
#include <QToolButton>

using namespace JTDeviceIoCode;

namespace {

constexpr int CellsInRow = 4;

template <auto option>
bool offers(const DeviceContext& device)
{
    return device.offers(option);
}

}

struct aiConfig::Function {
    const char* widget; // what its widgets are named after
    const char* name;
    const char* tabText;
    Heading heading;
    int page;
    std::optional<SmartFunction> number; // in the device's plan
    // Without a plan: its place under the heading, whether the device has it, and its record.
    int place;
    bool (*offered)(const DeviceContext& device);
    int (aiConfig::*use)(const UseSwitch& use);
};

const std::array<aiConfig::Function, 19>& aiConfig::functions()
{
    using F = SmartFunction;
    using S = SmartOption;
    using A = aiConfig;
    constexpr auto counts = offers<FunctionOption::PeopleCounting>;
    static const std::array<Function, 19> table = {{
        {"lineCrossing", "K3565_LineCrossing", "K3565_LineCrossing", Perimeter, 120, F::LineCrossing, 0,
         offers<S::LineCrossing>, &A::useRule<GetSmartCrossLine, 2>},
        {"areaIntrus", "K4749_AreaSmartEvent", "K4749_AreaSmartEvent", Perimeter, 121, F::AreaIntrusion, 1,
         offers<S::AreaIntrusion>, &A::useRule<GetSmartAreaIntrusion, 3>},
        {"regionEntrance", "K6069_RegionEntrance", "K6069_RegionEntrance", Perimeter, 122, F::RegionEntrance, 2,
         offers<S::RegionEntrance>, &A::useRule<GetSmartAreaIn, 4>},
        {"regionExit", "K6070_RegionExiting", "K6070_RegionExiting", Perimeter, 123, F::RegionExiting, 3,
         offers<S::RegionExiting>, &A::useRule<GetSmartAreaOut, 5>},
        {"smartMD", "K8662_SmartMotionDetection", "K8662_SmartMotionDetection", Motion, HostedMotionPage,
         F::SmartMotionDetection, 0, offers<S::SmartMotionDetection>, &A::useMotion},
        {"faceDetect", "K6999_FaceDetection", "K6072_FaceRecognition", Objects, 174, F::FaceDetection, 0,
         offers<S::FaceDetection>, &A::useRule<GetSmartFaceDetect, 9>},
        {"peopleFlowCounting", "K8622_PeopleFlowCounting", "K8622_PeopleFlowCounting", People, 135,
         F::PeopleFlowCounting, 0, counts, &A::useCgi<PeopleCountingConfig, CgiItem::PeopleCountingConfig>},
        {"densityMonitoring", "K8623_CrowdDensityMonitoring", "K8623_CrowdDensityMonitoring", People, 136,
         F::CrowdDensity, 1, counts, &A::useCgi<GatheringDetectConfig, CgiItem::GatheringDetectConfig>},
        {"areamove", "K6071_FastMoving", "K6071_FastMoving", Exceptions, 124, F::FastMoving, 2,
         offers<S::FastMoving>, &A::useRule<GetSmartAreaMove, 6>},
        {"arealeft", "K6067_UnattendedObject", "K6067_UnattendedObject", Exceptions, 125, F::UnattendedObject, 0,
         offers<S::UnattendedObject>, &A::useRule<GetSmartAreaLeft, 7>},
        {"arealose", "K6068_ObjectMissing", "K6068_ObjectMissing", Exceptions, 126, F::ObjectMissing, 1,
         offers<S::ObjectMissing>, &A::useRule<GetSmartAreaLose, 8>},
        {"wanderdetect", "K6073_LoiteringDetection", "K6073_LoiteringDetection", Exceptions, 127, F::Loitering, 4,
         offers<S::Loitering>, &A::useRule<GetSmartWanderDetect, 10>},
        {"parkingdetect", "K6075_ParkingDetection", "K6075_ParkingDetection", Exceptions, 129, F::Parking, 6,
         offers<S::Parking>, &A::useRule<GetSmartParkingDetect, 11>},
        {"virtualfocal", "K6078_BlurredDetection", "K6078_BlurredDetection", Exceptions, 130, F::Blurred, 3,
         offers<S::Blurred>, &A::useRule<GetSmartVirtualFocal, 14>},
        {"scenechange", "K6076_SceneChangeDetection", "K6076_SceneChangeDetection", Exceptions, 171, F::SceneChange, 5,
         offers<S::SceneChange>, &A::useRule<GetSmartSceneChange, 15>},
        {"heatMap", "K8569_Heatmap", "K8569_Heatmap", Exceptions, 195, F::HeatMap, 9, offers<S::HeatMap>,
         &A::useCgi<HeatmapConfig, CgiItem::Heatmap>},
        {"persongether", "K6074_PeopleGatheringDetection", "K6074_PeopleGatheringDetection", Exceptions, 128,
         F::PeopleGathering, 7, offers<S::PeopleGathering>, &A::useRule<GetSmartPersonGether, 12>},
        // Only the plan switches it.
        {"audioexception", "K6079_AudioExceptionDetection", "K6079_AudioExceptionDetection", Exceptions, 131,
         F::AudioException, 8, offers<S::AudioException>, nullptr},
        {"faceCompare", "K7000_FaceCompare", "K7000_FaceCompare", Exceptions, 180, {}, 10, offers<S::FaceCompare>,
         &A::useCgi<FaceCompareRecord, CgiItem::FaceCompare>},
    }};
    return table;
}

aiConfig::aiConfig(QWidget* parent)
    : PlanPage(CgiItem::SmartPlan, parent)
    , goesByPlan_(deviceContext().offers(FunctionOption::SmartPlan))
{
    ui_.setupUi(this);
    headings_ = {ui_.label_smartMD_2, ui_.label_Perimeter, ui_.label_ObjectDetection, ui_.label_PeopleCounting,
                 ui_.label_exceptDetection};
    cells_ = {ui_.grid_smartMD, ui_.grid_Perimeter, ui_.grid_objectDetection, ui_.grid_peopleCounting,
              ui_.gridLayout_exceptDetection};
    for (QGridLayout* cells : cells_) {
        for (int column = 0; column < CellsInRow; ++column)
            cells->setColumnStretch(column, 1);
    }
    for (const Function& function : functions())
        addRow(function);
    finishForm(this);

    std::vector<QWidget*> switches;
    for (Row& row : rows_) {
        switches.push_back(row.box);
        connect(row.box, &QCheckBox::toggled, this, [this, &row] { markRow(row); });
        connect(row.box, &QCheckBox::clicked, this, [this, &row](bool on) { switchFunction(row, on); });
        connect(row.settings, &QToolButton::clicked, this, [this, &row] { openPage(row); });
    }
    enableWhenRead(switches);

    setNameKey(ui_.tabWidget->tabBar(), "K8680_AiConfig");
    ui_.tabWidget->tabBar()->setTabButton(0, QTabBar::RightSide, nullptr);
    connect(ui_.tabWidget, &QTabWidget::tabCloseRequested, this, &aiConfig::closePage);
    connect(ui_.tabWidget, &QTabWidget::currentChanged, this, [this](int tab) {
        if (CommonWidget* page = guest(tab))
            page->showChannel(channel);
    });
    showAll({ui_.label_channels, ui_.cb_channels}, !deviceContext().deviceInfo.isCamera());
    selectWith(ui_.cb_channels, channelChoices());
}

void aiConfig::addRow(const Function& function)
{
    const QString name = function.widget;
    auto* group = makeWidget<QGroupBox>(ui_.aiconfig, "gb_" + name);
    auto* label = makeWidget<QLabel>(group, "label_" + name, function.name);
    label->setWordWrap(true);
    auto* box = makeWidget<QCheckBox>(group, "cb_" + name);
    auto* settings = makeWidget<QToolButton>(group, "btn_" + name);
    setNameKey(box, function.name);
    setNameKey(settings, function.name);
    settings->setIcon(QIcon(":res/default/image/smart/aiConfigSet.png"));

    auto* cells = new QGridLayout(group);
    cells->addWidget(label, 0, 0, 1, 2);
    cells->addWidget(box, 1, 0);
    cells->addWidget(settings, 1, 1, Qt::AlignRight);
    cells->setRowStretch(0, 1);
    rows_.push_back({&function, group, box, settings, {}});
}

template <quint32 readCode, int number>
int aiConfig::useRule(const UseSwitch& use)
{
    if (!isFishEyeChannelShown(deviceHandle, channel, number))
        return DeviceResult::NoRecord;
    CJTSmartEvent rules;
    rules.channel = channel;
    if (const int result = read(readCode, rules))
        return result;
    CJTSmartEventBase* rule = rules.find(channel);
    if (!rule)
        return DeviceResult::NoRecord;
    return use(rule->enable) ? write(readCode + 1, rules) : DeviceResult::Ok;
}

template <class Record, CgiItem item>
int aiConfig::useCgi(const UseSwitch& use)
{
    Record record;
    if (const int result = cgi().get(item, channel, record))
        return result;
    return use(record.enable) ? cgi().set(item, channel, record) : DeviceResult::Ok;
}

int aiConfig::readMotion(CJTAlarmCfg& alarms, CAlarmBase& motion)
{
    alarms.channel = motion.channel = channel;
    if (const int result = read(GetAlarmCfg, alarms))
        return result;
    if (const int result = read(GetSmartMotionCfg, motion))
        return result;
    return alarms.find(channel) && motion.channel == channel ? DeviceResult::Ok : DeviceResult::NoRecord;
}

// Smart motion detection is motion detection that looks for people and vehicles: both go on and off together.
int aiConfig::useMotion(const UseSwitch& use)
{
    CJTAlarmCfg alarms(JTEmAlarmType::Motion);
    CAlarmBase motion;
    if (const int result = readMotion(alarms, motion))
        return result;
    bool enable = motion.filter.human || motion.filter.vehicle;
    if (!use(enable))
        return DeviceResult::Ok;
    alarms.find(channel)->enable = motion.filter.human = motion.filter.vehicle = enable;
    if (const int result = write(SetSmartMotionCfg, motion))
        return result;
    return write(SetAlarmCfg, alarms);
}

int aiConfig::readRecord(int channel, AiFunctionStates& states)
{
    SmartPlan plan;
    if (goesByPlan_) {
        if (const int result = cgi().get(CgiItem::SmartPlan, channel, plan))
            return result;
    }
    for (std::size_t i = 0; i < states.size(); ++i) {
        const Function& function = functions()[i];
        AiFunctionState& state = states[i];
        if (goesByPlan_ && function.number) {
            const SmartPlan::Entry& entry = plan.functions[*function.number];
            state = {entry.supported, entry.enable, true};
            continue;
        }
        state.offered = function.offered && function.offered(deviceContext());
        const auto look = [&](bool enable) {
            state.enable = enable;
            return false;
        };
        state.switchable = state.offered && function.use && (this->*function.use)(look) == DeviceResult::Ok;
    }
    // A device with the newer interface but no plan tells targets apart on the page of motion detection.
    if (!goesByPlan_ && cgi().isOpen())
        states[std::size_t(SmartFunction::SmartMotionDetection)].offered = false;
    if (hasSmartAnalogChannel())
        states[std::size_t(SmartFunction::FaceDetection)].switchable = false;
    return DeviceResult::Ok;
}

// Some recorders look for faces only while no analog channel runs smart rules.
bool aiConfig::hasSmartAnalogChannel()
{
    CJTSmartChannel analog;
    if (!deviceContext().deviceInfo.bIsUvr() || read(GetSmartChannel, analog) != DeviceResult::Ok)
        return false;
    for (int i = 0; i < analog.maxAnalog; ++i) {
        if (analog.IsSmartChannel(i))
            return true;
    }
    return false;
}

void aiConfig::fill()
{
    std::vector<std::size_t> order(rows_.size());
    for (std::size_t i = 0; i < order.size(); ++i)
        order[i] = i;
    if (!goesByPlan_) {
        std::sort(order.begin(), order.end(),
                  [this](auto a, auto b) { return rows_[a].function->place < rows_[b].function->place; });
    }

    std::array<int, HeadingCount> shown{};
    for (const std::size_t i : order) {
        const AiFunctionState& state = record()[i];
        const Row& row = rows_[i];
        row.group->setVisible(state.offered);
        row.box->setChecked(state.enable);
        row.box->setEnabled(state.switchable);
        if (!state.offered)
            continue;
        const Heading heading = row.function->heading;
        const int cell = shown[heading]++;
        cells_[heading]->addWidget(row.group, cell / CellsInRow, cell % CellsInRow);
    }
    for (std::size_t i = 0; i < headings_.size(); ++i) {
        headings_[i]->setVisible(shown[i] > 0);
        // Empty columns have no space between them. All cards are to be as wide.
        const int missing = std::max(CellsInRow - shown[i], 0);
        cells_[i]->setContentsMargins(0, 0, missing * cells_[i]->horizontalSpacing(), 0);
    }
}

void aiConfig::markRow(const Row& row)
{
    const bool on = row.box->isChecked();
    markOn(row.group, on);
    if (row.tab && row.function->page == HostedMotionPage)
        row.tab->widget()->setEnabled(on);
}

// Whether motion detection runs that doesn't tell targets apart. When in doubt, the user is warned.
bool aiConfig::runsPlainMotion()
{
    CJTAlarmCfg alarms(JTEmAlarmType::Motion);
    CAlarmBase motion;
    return readMotion(alarms, motion)
        || (alarms.find(channel)->enable && !motion.filter.human && !motion.filter.vehicle);
}

void aiConfig::switchFunction(const Row& row, bool on)
{
    const Busy busy(this);
    const Function& function = *row.function;
    const bool stopsMotion = on && function.number == SmartFunction::SmartMotionDetection && runsPlainMotion();
    bool needsRestart = false;
    int result = DeviceResult::Ok;
    if (goesByPlan_ && function.number) {
        const auto answer = switchByPlan(*function.number, function.name, on, needsRestart, stopsMotion);
        if (!answer)
            return row.box->setChecked(false);
        result = *answer;
    } else {
        if (stopsMotion
            && !confirm("K4604_LbWarning", translated("K8658_SmartPlanTips")
                                               .arg(translated(function.name), translated("K6062_MotionDetection"))))
            return row.box->setChecked(false);
        result = (this->*function.use)([on](bool& enable) {
            enable = on;
            return true;
        });
    }

    showOutcome(row.box, on, result, needsRestart);
}

void aiConfig::openPage(Row& row)
{
    if (row.function->page == HostedMotionPage && !row.box->isChecked()) {
        inform("Message", "K8661_SmdCheckTip");
        return;
    }
    if (!row.tab) {
        CommonWidget* page = hostPage(row.function->page, channel);
        if (!page)
            return;
        row.tab = new QScrollArea(this);
        row.tab->setFrameShape(QFrame::NoFrame);
        row.tab->setFocusPolicy(Qt::NoFocus);
        row.tab->setWidgetResizable(true);
        row.tab->setWidget(page);
        const int tab = ui_.tabWidget->addTab(row.tab, {});
        setTabKey(ui_.tabWidget->tabBar(), tab, row.function->tabText);
        ui_.tabWidget->setTabToolTip(tab, translated(row.function->tabText));
    }
    ui_.tabWidget->setCurrentWidget(row.tab);
}

// Null for the switchboard itself.
CommonWidget* aiConfig::guest(int tab) const
{
    const auto* area = qobject_cast<QScrollArea*>(ui_.tabWidget->widget(tab));
    return area ? qobject_cast<CommonWidget*>(area->widget()) : nullptr;
}

void aiConfig::closePage(int tab)
{
    CommonWidget* page = guest(tab);
    if (!page)
        return;
    QWidget* area = ui_.tabWidget->widget(tab);
    {
        // Another page that is in view only moves to another place.
        const QSignalBlocker quiet(tab == ui_.tabWidget->currentIndex() ? nullptr : ui_.tabWidget);
        ui_.tabWidget->removeTab(tab);
    }
    page->retire();
    delete area;
}
