// The switchboard of AI functions, with the pages that it opens.

#include "platform/config/face.h"
#include "platform/config/smart.h"
#include "platform/kit/drawgraph.h"
#include "platform/kit/notifier.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QGridLayout>
#include <QGroupBox>
#include <QLabel>
#include <QPushButton>
#include <QScrollArea>
#include <QSignalSpy>
#include <QSlider>
#include <QTabBar>
#include <QTabWidget>
#include <QToolButton>

using F = SmartFunction;

namespace {

// Page number of the switchboard, for OpenPage.
constexpr int Switchboard = 133;

// A recorder that does not claim the smart plan. The ability is read, changed in one bit and put
// back, so the other functions stay as they were. It has to happen before the page opens.
std::shared_ptr<SimulatedDevice> withoutPlan()
{
    const auto device = SimulatedDevice::recorder();
    auto ability = device->stored<CJTAbilityFunctionOption>(JTDeviceIoCode::GetAbilityFunctionOption);
    ability.functions.set(FunctionOption::SmartPlan, false);
    device->put(JTDeviceIoCode::GetAbilityFunctionOption, ability);
    return device;
}

// Names the cells of the grid from left to right and top to bottom. With four columns, cell 5 is
// row 1, column 1. The first three characters, the prefix of the object name, are cut off.
QStringList exceptionsInOrder(const OpenPage& open)
{
    QStringList names;
    const auto* cells = open.find<QGridLayout>("gridLayout_exceptDetection");
    for (int cell = 0; cell < cells->rowCount() * 4; ++cell) {
        // An empty cell yields null, and a cell with a spacer or a layout has no widget. isHidden
        // asks for widgets hidden on purpose, so the result does not depend on whether the window
        // itself is on the screen.
        QLayoutItem* item = cells->itemAtPosition(cell / 4, cell % 4);
        if (item && item->widget() && !item->widget()->isHidden())
            names << item->widget()->objectName().mid(3);
    }
    return names;
}

// Finds the settings page inside the scroll area of the current tab. The result is null when that
// tab holds no scroll area or something other than a CommonWidget.
CommonWidget* shownPage(const OpenPage& open)
{
    const auto* area = qobject_cast<QScrollArea*>(open.find<QTabWidget>("tabWidget")->currentWidget());
    return area ? qobject_cast<CommonWidget*>(area->widget()) : nullptr;
}

// Asks the device, not the page, for the entry in the plan of the channel that the page has now.
SmartPlan::Entry planned(const OpenPage& open, F function)
{
    return open.device->stored<SmartPlan>(CgiItem::SmartPlan, open.page->channel).functions[function];
}

}

class TestAiConfig : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void showsWhatTheChannelOffers()
    {
        const auto device = SimulatedDevice::camera();
        auto plan = device->stored<SmartPlan>(CgiItem::SmartPlan, 0);
        // An empty entry takes the function out of the plan. With all five gone, the label of the
        // perimeter group must go too.
        for (const F absent : {F::LineCrossing, F::AreaIntrusion, F::RegionEntrance, F::RegionExiting, F::Loitering})
            plan.functions[absent] = {};
        plan.functions[F::Parking].enable = true;
        device->put(CgiItem::SmartPlan, 0, plan);
        const OpenPage open(device, Switchboard);
        QVERIFY(!open.find<QLabel>("label_Perimeter")->isVisible());
        QVERIFY(open.find<QLabel>("label_smartMD_2")->isVisible());
        QVERIFY(open.find<QCheckBox>("cb_parkingdetect")->isChecked());
        // The grid closes up around the functions that are missing. Parking stands fourth here,
        // while without a plan it stands seventh, so the order depends on the source of the list.
        QCOMPARE(exceptionsInOrder(open).join(' '),
                 "areamove arealeft arealose parkingdetect virtualfocal scenechange heatMap persongether "
                 "audioexception faceCompare");
        // Merely opening the page must not ask what excludes what; that belongs to switching.
        QVERIFY(open.device->calls(CgiItem::SmartExclude).empty());
    }

    // Without a plan the page reads a record for each function. One read fails here: its box is
    // disabled but keeps its place in the grid.
    void withoutAPlanEachFunctionSpeaksForItself()
    {
        const auto device = withoutPlan();
        device->fail(JTDeviceIoCode::GetSmartAreaLeft, -1, 1);
        const OpenPage open(device, Switchboard);
        QVERIFY(!open.find<QGroupBox>("gb_smartMD")->isVisible());
        QVERIFY(!open.find<QCheckBox>("cb_arealeft")->isEnabled());
        QVERIFY(!open.find<QCheckBox>("cb_audioexception")->isEnabled());
        QCOMPARE(exceptionsInOrder(open).join(' '),
                 "arealeft arealose areamove virtualfocal wanderdetect scenechange parkingdetect persongether "
                 "audioexception heatMap faceCompare");

        // The rule keeps all but its switch.
        const auto before = device->stored<CJTSmartEvent>(JTDeviceIoCode::GetSmartAreaIn).records[0];
        // The click flips the switch in the device at once, without a save. The record is read
        // before and after, so that losing the rest of the rule would show.
        open.find<QCheckBox>("cb_regionEntrance")->click();
        const auto after = device->stored<CJTSmartEvent>(JTDeviceIoCode::GetSmartAreaIn).records[0];
        QCOMPARE(after.enable, !before.enable);
        QCOMPARE(after.subs.size(), before.subs.size());
        QCOMPARE(open.find<QCheckBox>("cb_regionEntrance")->isChecked(), after.enable);
    }

    // A device without plan and without the newer interface: motion detection and its filters go together.
    void smartMotionWithoutAPlan_data()
    {
        // The code of the call that fails, or 0 for none. The writes count attempts, also refused
        // ones: the filters go first, so their refusal stops at 1, while a refused alarm makes it
        // 2.
        QTest::addColumn<quint32>("refused");
        QTest::addColumn<int>("writes");
        QTest::newRow("done") << quint32(0) << 2;
        QTest::newRow("alarm not read") << quint32(JTDeviceIoCode::GetAlarmCfg) << 0;
        QTest::newRow("filters not read") << quint32(JTDeviceIoCode::GetSmartMotionCfg) << 0;
        QTest::newRow("filters refused") << quint32(JTDeviceIoCode::SetSmartMotionCfg) << 1;
        QTest::newRow("alarm refused") << quint32(JTDeviceIoCode::SetAlarmCfg) << 2;
    }
    void smartMotionWithoutAPlan()
    {
        QFETCH(quint32, refused);
        QFETCH(int, writes);
        const auto device = withoutPlan();
        const auto filter = [&] { return device->stored<CAlarmBase>(JTDeviceIoCode::GetSmartMotionCfg).filter; };
        CAlarmBase motion = device->stored<CAlarmBase>(JTDeviceIoCode::GetSmartMotionCfg);
        motion.filter.vehicle = true;
        device->put(JTDeviceIoCode::GetSmartMotionCfg, motion);
        // Keeps the newer interface out of reach for as long as the test runs.
        device->fail("OpenSession", -1, 99);
        const OpenPage open(device, Switchboard);
        auto* box = open.find<QCheckBox>("cb_smartMD");
        QVERIFY(box->isVisible());
        QVERIFY(box->isChecked());

        const BoxAnswers answers;
        // Drops the calls made while the page opened, so that only those of the click are counted.
        device->clearCalls();
        // Set only now, because the page must open with good readings and the click alone should
        // meet the failure.
        if (refused)
            device->fail(refused, -1, 9);
        box->click();
        const auto calls = device->calls();
        QCOMPARE(int(std::count_if(calls.begin(), calls.end(), [](const DeviceCall& call) { return call.writes; })), writes);
        // The box was on and is clicked off. Success leaves it off; a refusal puts it back on and
        // shows one message.
        QCOMPARE(box->isChecked(), refused != 0);
        QCOMPARE(answers.texts, refused ? QStringList("K8657_OperateFailed") : QStringList());
        if (refused)
            return;
        QVERIFY(!filter().human && !filter().vehicle);
        // Switching on again sets both filters, whatever was set before.
        box->click();
        QVERIFY(box->isChecked());
        QVERIFY(filter().human && filter().vehicle);
    }

    void switchingOnAsksAndShowsWhatElseChanged()
    {
        const OpenPage open(SimulatedDevice::camera(), Switchboard);
        auto* face = open.find<QCheckBox>("cb_faceDetect");
        {
            // The braces end the life of this Cancel answer before the agreeing one below is made.
            const BoxAnswers no(QMessageBox::Cancel);
            face->click();
            QCOMPARE(no.texts.size(), 1);
            QVERIFY(!face->isChecked());
            QVERIFY(!planned(open, F::FaceDetection).enable);
        }
        const BoxAnswers yes;
        face->click();
        QVERIFY(face->isChecked());
        QVERIFY(planned(open, F::FaceDetection).enable);
        // Face detection excludes line crossing. The box of the other function has to follow,
        // though nobody clicked it.
        QVERIFY(!open.find<QCheckBox>("cb_lineCrossing")->isChecked());
        // Nothing is asked before something is switched off.
        face->click();
        // Still the one text from switching on: the second click, which switches off, added none.
        QCOMPARE(yes.texts.size(), 1);
        QVERIFY(!planned(open, F::FaceDetection).enable);
    }

    void aRestartIsAnnounced()
    {
        const OpenPage open(SimulatedDevice::recorder(), Switchboard);
        const QSignalSpy restarts(open.page, &CommonWidget::noteReboot);
        const BoxAnswers yes;
        // The spy must exist before this click, since the signal comes during it.
        open.find<QCheckBox>("cb_heatMap")->click();
        QCOMPARE(restarts.size(), 1);
    }

    // The first result has a message of its own, the second falls back to the general one.
    void aRefusalPutsTheBoxBack_data()
    {
        QTest::addColumn<int>("result");
        QTest::addColumn<QString>("reason");
        QTest::newRow("other rules run") << -4 << "K8540_SmartMutex";
        QTest::newRow("no reason") << -77 << "K8657_OperateFailed";
    }
    void aRefusalPutsTheBoxBack()
    {
        QFETCH(int, result);
        QFETCH(QString, reason);
        const OpenPage open(SimulatedDevice::recorder(), Switchboard);
        const BoxAnswers answers;
        auto* line = open.find<QCheckBox>("cb_lineCrossing");
        // The exclusion is consulted for switching off as well, so failing it is enough to refuse
        // the click.
        open.device->fail(CgiItem::SmartExclude, result);
        line->click(); // off
        QVERIFY(line->isChecked());
        QCOMPARE(answers.texts, QStringList(reason));
    }

    void anUnknownConflictIsReported()
    {
        const OpenPage open(SimulatedDevice::recorder(), Switchboard);
        // Here the function is being switched on. If the conflicts cannot be learned, nothing is
        // switched, and the failure appears as a notice instead of a message box.
        open.device->fail(CgiItem::SmartExclude);
        auto* area = open.find<QCheckBox>("cb_areaIntrus");
        area->click();
        QVERIFY(!area->isChecked());
        const auto notices = DARED::NotifierManager::instance().shown();
        // Has to come before back(), which needs a list that is not empty.
        QVERIFY(!notices.empty());
        QCOMPARE(notices.back().text, "K8657_OperateFailed");
    }

    void withoutAnAnswerNothingCanBeSwitched()
    {
        const OpenPage open(SimulatedDevice::recorder(), Switchboard);
        // The change of channel reads the plan again and meets this failure once; the refresh
        // below then gets its answer.
        open.device->fail(CgiItem::SmartPlan);
        open.find<QComboBox>("cb_channels")->setCurrentIndex(2);
        QVERIFY(!open.find<QCheckBox>("cb_lineCrossing")->isEnabled());
        open.page->refreshData();
        QVERIFY(open.find<QCheckBox>("cb_lineCrossing")->isEnabled());
    }

    // The switch for face comparison writes the FaceCompare record of the channel, so that record
    // is read here and not the plan.
    void faceComparisonIsARecordOfItsOwn()
    {
        const OpenPage open(SimulatedDevice::recorder(), Switchboard);
        const auto isOn = [&] { return open.device->stored<FaceCompareRecord>(CgiItem::FaceCompare, 0).enable; };
        const bool before = isOn();
        auto* box = open.find<QCheckBox>("cb_faceCompare");
        QCOMPARE(box->isChecked(), before);
        box->click();
        QCOMPARE(isOn(), !before);
    }

    void pagesOpenInTabs()
    {
        const OpenPage open(SimulatedDevice::recorder(), Switchboard);
        auto* tabs = open.find<QTabWidget>("tabWidget");
        auto* channels = open.find<QComboBox>("cb_channels");
        channels->setCurrentIndex(9);
        open.device->clearCalls();
        open.find<QToolButton>("btn_arealose")->click();
        QCOMPARE(tabs->count(), 2);
        QCOMPARE(tabs->currentIndex(), 1);
        // A QPointer turns null when the page is destroyed, which is how the test later sees that
        // closing the tab deleted it.
        const QPointer<CommonWidget> page = shownPage(open);
        QCOMPARE(page->channel, 9);
        // The page must take its channel before its first reading. A second call would mean that
        // it had read twice.
        QCOMPARE(open.device->calls({JTDeviceIoCode::GetSmartAreaLose, 9}).size(), std::size_t(1));

        // It follows the channel when it is shown again.
        tabs->setCurrentIndex(0);
        channels->setCurrentIndex(10);
        // While the switchboard is in front, the page behind it keeps channel 9. Its button brings
        // the same tab forward and moves it to channel 10, without adding a third.
        QCOMPARE(page->channel, 9);
        open.find<QToolButton>("btn_arealose")->click();
        QCOMPARE(tabs->count(), 2);
        QCOMPARE(page->channel, 10);

        Q_EMIT tabs->tabCloseRequested(1);
        QVERIFY(!page);
        // The first tab is the switchboard itself and refuses to close.
        Q_EMIT tabs->tabCloseRequested(0);
        QCOMPARE(tabs->count(), 1);
    }

    // Tab 2 is the one being edited, so 1 and 3 are its neighbours to either side.
    void closingATabKeepsTheEditsOfAnother_data()
    {
        QTest::addColumn<int>("closed");
        QTest::newRow("left") << 1;
        QTest::newRow("right") << 3;
    }
    void closingATabKeepsTheEditsOfAnother()
    {
        QFETCH(int, closed);
        const OpenPage open(SimulatedDevice::recorder(), Switchboard);
        open.find<QComboBox>("cb_channels")->setCurrentIndex(8);
        auto* tabs = open.find<QTabWidget>("tabWidget");
        // Opens tabs 1, 2 and 3 in this order, next to the switchboard at 0.
        for (const char* button : {"btn_lineCrossing", "btn_areaIntrus", "btn_regionEntrance"})
            open.find<QToolButton>(button)->click();
        tabs->setCurrentIndex(2);
        const CommonWidget* page = shownPage(open);
        auto* sensitivity = page->findChild<QSlider*>("hs_sensitive");
        sensitivity->setValue(9);
        page->findChild<QPushButton*>("btn_clear")->click();
        // Clicks the button on the tab itself. When tab 1 goes, the edited page moves from 2 to 1
        // and must still be the current one, with its slider and its cleared drawing untouched.
        QTest::mouseClick(tabs->tabBar()->tabButton(closed, QTabBar::RightSide), Qt::LeftButton);
        QCOMPARE(tabs->count(), 3);
        QCOMPARE(shownPage(open), page);
        QCOMPARE(sensitivity->value(), 9);
        QVERIFY(page->drawGraph->GetPoints().empty());
    }

    void aTabClosesWithItsDialogs()
    {
        const OpenPage open(SimulatedDevice::camera(), Switchboard);
        auto* tabs = open.find<QTabWidget>("tabWidget");
        auto* settings = open.find<QToolButton>("btn_lineCrossing");
        settings->click();
        const QPointer<CommonWidget> page = shownPage(open);
        // Arranged before the dialog is opened, because the click on btn_period returns only after
        // the dialog has ended. Inside, the tab is closed and opened anew while the old page is
        // still in the middle of that click.
        whenOpen<QDialog>([&](QDialog*) {
            Q_EMIT tabs->tabCloseRequested(1);
            settings->click(); // while the old page still runs
        });
        page->findChild<QAbstractButton*>("btn_period")->click();
        QCOMPARE(tabs->count(), 2);
        QVERIFY(shownPage(open) && shownPage(open) != page);
        // Deferred deletions wait for the event loop, which the test does not return to by itself.
        // Sending them here shows that the old page really goes.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QVERIFY(!page);
    }

    // The page with number 132 switches the same plan through its own boxes. It reports success
    // too, and a refusal puts its box back.
    void thePlanHasAPageOfItsOwn()
    {
        const OpenPage open(SimulatedDevice::recorder(), 132);
        auto* area = open.find<QCheckBox>("m_ckAreaInstrusion");
        const BoxAnswers answers;
        area->click();
        QVERIFY(planned(open, F::AreaIntrusion).enable);
        QCOMPARE(answers.texts.last(), "K8656_OperateSucceed");
        open.device->fail(CgiItem::SmartExclude);
        area->click(); // off
        QVERIFY(area->isChecked());
        QCOMPARE(answers.texts.last(), "K8657_OperateFailed");
        // On this channel the box gives way to a plain label.
        open.find<QComboBox>("m_cbChannels")->setCurrentIndex(8);
        QVERIFY(!open.find<QCheckBox>("m_ckMotionDetection")->isVisible());
        QVERIFY(open.find<QLabel>("m_labMotionDetection")->isVisible());
    }

    void everyFunctionHasItsPage()
    {
        const OpenPage open(SimulatedDevice::camera(), Switchboard);
        const BoxAnswers yes;
        auto* tabs = open.find<QTabWidget>("tabWidget");
        // While smart motion detection is off, its settings button only shows a tip, so the
        // function is switched on before the loop.
        open.find<QToolButton>("btn_smartMD")->click();
        QCOMPARE(yes.texts, QStringList("K8661_SmdCheckTip"));
        open.find<QCheckBox>("cb_smartMD")->click();
        int opened = 0;
        // The list is taken once, before the loop, so tool buttons on the pages opened meanwhile
        // are not visited. Of the rest, only those inside a group box whose name starts with gb_
        // count.
        for (auto* button : open.page->findChildren<QToolButton*>()) {
            if (!button->objectName().startsWith("btn_") || !button->parentWidget()->objectName().startsWith("gb_"))
                continue;
            button->click();
            // The switchboard is one tab and each click adds one: after the first click the count
            // must be 2. A button without a page, or two sharing one, would fail here.
            QCOMPARE(tabs->count(), ++opened + 1);
            tabs->setCurrentIndex(0);
        }
        QCOMPARE(opened, 19);
        // Smart motion detection can only be set while it runs.
        open.find<QCheckBox>("cb_smartMD")->click();
        int disabled = 0;
        // Goes through all the open pages. Exactly one may be disabled after the function was
        // switched off.
        for (const auto* page : open.page->findChildren<CommonWidget*>())
            disabled += !page->isEnabled();
        QCOMPARE(disabled, 1);
    }
};

// Supplies main and the moc code, which is included here since the test class has no header.
QTEST_MAIN(TestAiConfig)
#include "test_aiconfig.moc"
