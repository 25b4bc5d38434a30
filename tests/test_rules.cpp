/*
 * Drives the rule pages through their widgets and compares the outcome with what a simulated
 * device has stored, which calls it received and which note the page gives. A test first gives the
 * device its records, then OpenRule opens the page on it and empties the call log, then clicks and
 * saves follow, and stored() reads the result from the device rather than from the page. Tests
 * that run over several pages take their rows from one table, where a page's code reads its rules
 * and the code plus one writes them. The camera tests add presets: a turn takes time, so they wait
 * until the save button is enabled again before they go on.
 */
#include "dialogs/copychannels.h"
#include "platform/kit/edits.h"
#include "rules/rulefigure.h"
#include "rules/rulepage.h"
#include "tests/support.h"

#include <QCheckBox>

using Points = std::vector<QPoint>;
using Change = std::function<void(CJTSmartEvent&, CJTSmartEventBase&)>;

namespace {

constexpr int network = 8; // the recorder's first network channel, where all rules run

// One row of facts about a page. Tests use them to build device answers and to work out what to
// expect, so a wrong number here shows up as a failing page.
struct Page {
    int id;
    quint32 code;
    int function;   // as channels count them
    int deterrence; // as their lights and sounds count them
    // Which running function excludes the rule: 1 means SmartReject::PassLine does, 0 means
    // SmartReject::SmartRules does. asksBeforeItArms spells this out.
    int conflict;
    // False for the two pages that work on the whole picture and have no regions to draw.
    bool hasFigures = true;
};

// The order matters, because many tests pick a page by its index, such as pages[0] for id 120 or
// pages[7] for id 127. Add new pages at the end.
constexpr Page pages[] = {
    {120, 59, 2, 1, 0},          {121, 77, 3, 2, 0},          {122, 65, 4, 3, 0},   {123, 67, 5, 4, 0},
    {124, 69, 6, 5, 0},          {125, 61, 7, 6, 1},          {126, 63, 8, 7, 1},   {127, 71, 10, 9, 0},
    {128, 73, 12, 11, 0},        {129, 75, 11, 10, 1},        {130, 154, 14, 14, 1, false},
    {171, 159, 15, 15, 1, false},
};

// Fills the table of a data-driven test with one row per page, named after the page's id. Passing
// false leaves out the pages without figures, for tests that draw or choose a region.
void eachPage(bool withoutFigures = true)
{
    QTest::addColumn<Page>("kind");
    for (const Page& page : pages) {
        if (page.hasFigures || withoutFigures)
            QTest::addRow("%d", page.id) << page;
    }
}

Points figure(const Page& kind, const CJTSmartEventBase& rule, int index)
{
    // Page 120 is the one whose regions are lines. The others store polygons, so the type has to
    // be chosen before the points can be read.
    return figureOf(rule, kind.id == 120 ? DrawRegion::Line : DrawRegion::Polygon, index).points;
}

// A page on a device whose rule has been changed before.
class OpenRule : public OpenPage {
public:
    // The change is made while the base class's argument is worked out, so the device already
    // holds the altered rule when the page reads it for the first time.
    OpenRule(std::shared_ptr<SimulatedDevice> device, const Page& kind, int channel, const Change& change = {})
        : OpenPage(changed(device, kind.code, channel, change), kind.id)
        , code(kind.code)
    {
        // Skipped when the page already shows the channel, which saves a second read.
        if (channel != page->channel)
            page->showChannel(channel);
        // What opening the page asked for is forgotten here, so writes() and calls() count from
        // the first step of the test itself.
        device->clearCalls();
    }

    // Static because it runs before the object exists; tests also call it later to alter a rule
    // behind an open page's back, which then needs refreshData() to notice. The channel must have
    // a record, as the result of find() is used without a check.
    static std::shared_ptr<SimulatedDevice> changed(std::shared_ptr<SimulatedDevice> device, quint32 code, int channel,
                                                    const Change& change)
    {
        auto rules = device->stored<CJTSmartEvent>(code);
        // The default change is an empty std::function, and calling that would throw.
        if (change)
            change(rules, *rules.find(channel));
        device->put(code, rules);
        return device;
    }

    // One page has longer names.
    template <class Widget>
    Widget* find(const char* name) const
    {
        // Tries the plain name first and falls back to the longer one, so that a test can use one
        // name for all pages.
        auto* widget = page->findChild<Widget*>(name);
        return widget ? widget : OpenPage::find<Widget>((QByteArray(name) + "_Left").constData());
    }
    // Asks whether the widget itself was hidden. isVisible() would also depend on whether its
    // parents are on the screen.
    bool shows(const char* name) const { return !find<QWidget>(name)->isHidden(); }
    void choose(int region) const { find<QComboBox>("cb_warnning")->setCurrentIndex(region); }

    // Reads the device's record, so edits that the page has not written yet don't appear in it.
    CJTSmartEventBase stored(int channel) const { return *device->stored<CJTSmartEvent>(code).find(channel); }
    // Follows the page: after showChannel() this is the rule of the new channel.
    CJTSmartEventBase stored() const { return stored(page->channel); }
    // Counts the calls that write, in the log since it was last cleared. Tests use it to prove
    // that a refused save sent nothing.
    int writes() const
    {
        const std::vector<DeviceCall> calls = device->calls();
        return int(std::count_if(calls.begin(), calls.end(), [](const DeviceCall& call) { return call.writes; }));
    }

    // Moves the first point of the figure shown.
    void drag() const
    {
        DARED::DrawGraph* view = page->drawGraph;
        // Figures are kept in units of which 32 make one pixel of the view, while the mouse works
        // in pixels. The view must show at least one point, or front() has nothing to return.
        const QPoint from = view->GetPoints().front() / 32;
        // In the units of the figure this moves the point by 480 and 640.
        const QPoint to = from + QPoint(15, 20);
        QTest::mousePress(view, Qt::LeftButton, {}, from);
        // Built by hand so that the left button counts as held during the move; without it the
        // view would see a plain hover instead of a drag.
        QMouseEvent move(QEvent::MouseMove, to, Qt::NoButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(view, &move);
        QTest::mouseRelease(view, Qt::LeftButton, {}, to);
    }

    // Takes the position in the list, which starts at 0, and not the preset's number.
    void turnTo(int preset) const { find<QComboBox>("cb_preset")->setCurrentIndex(preset); }
    // A page that waits for its camera to turn keeps its save button disabled, so this is how
    // tests tell when the turn is over.
    bool waits() const { return !find<QWidget>("btn_save")->isEnabled(); }

    const quint32 code;
};

// Stands alone, and keeps its rules in a place of its own.
class PlainRules : public RulePage {
public:
    // Describes a page with no codes to read or write by and with a single slider, bound to the
    // rule's threshold. The slider's object name gets the prefix hs_, as standsAlone looks for
    // hs_threshold.
    PlainRules()
        : RulePage({0, RuleKind::None, RuleKind::None, RuleKind::None, RuleKind::Always, RuleKind::Standalone,
                    {{"threshold", "", &CJTSmartEventBase::threshold}}},
                   nullptr)
    {
        for (int channel = 0; channel < 16; ++channel) {
            rules[channel].subs.resize(1);
            // The value comes first, then the lowest and the highest allowed. Each channel gets a
            // different value, so channel 5 holds 6 and a mix-up of channels is noticed.
            rules[channel].threshold = {channel + 1, 1, 20};
        }
    }

    // Takes the place of the device. Both overrides use at(), so a channel outside 0 to 15 throws
    // instead of quietly creating a rule.
    std::map<int, CJTSmartEventBase> rules;

    int readRecord(int channel, CJTSmartEventBase& rule) override
    {
        rule = rules.at(channel);
        return DeviceResult::Ok;
    }
    int writeRecord(int channel, CJTSmartEventBase& rule) override
    {
        rules.at(channel) = rule;
        return DeviceResult::Ok;
    }

protected:
    // Every record counts as usable here, so no ability of a device can disable the page.
    bool isUsable(const CJTSmartEventBase&) const override { return true; }
};

// Changes the device's record of what is running on a channel. It starts from the stored record,
// so fields that the change leaves alone keep their values.
void putRunning(SimulatedDevice& device, int channel, const std::function<void(SmartReject&)>& change)
{
    auto running = device.stored<SmartReject>(CgiItem::SmartReject, channel);
    change(running);
    device.put(CgiItem::SmartReject, channel, running);
}

}

// These let QTest carry the types in its columns. The macro has to stand at global scope, outside
// the unnamed namespace that holds Page.
Q_DECLARE_METATYPE(Page)
Q_DECLARE_METATYPE(Points)
Q_DECLARE_METATYPE(Change)

class TestRules : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // The counts differ from the seven points each region starts with, so a store that overwrites
    // points without shortening the list would fail.
    void keepsFigures_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<int>("count");
        QTest::newRow("line") << int(DrawRegion::Line) << 2;
        QTest::newRow("area") << int(DrawRegion::Polygon) << 5;
        QTest::newRow("counting line") << int(DrawRegion::CountingLine) << 3;
        QTest::newRow("line of many points") << int(DrawRegion::MultiLine) << 4;
    }
    void keepsFigures()
    {
        QFETCH(int, type);
        QFETCH(int, count);
        CJTSmartEventBase rule;
        rule.subs.resize(2);
        for (CJTSmartEventSub& sub : rule.subs)
            sub.areaPoints = sub.lineExPoints = Points(7, QPoint(1, 1));
        // Kept to show that storing region 1 leaves region 0 as it was.
        const Points other = figureOf(rule, type, 0).points;

        DrawRegion drawn(type);
        drawn.regionIndex = 1;
        for (int i = 0; i < count; ++i)
            drawn.points.emplace_back(100 * i + 5, 200 * i);
        storeFigure(rule, drawn);
        QCOMPARE(figureOf(rule, type, 1).points, drawn.points);
        if (type != DrawRegion::CountingLine) // all of these share one box
            QCOMPARE(figureOf(rule, type, 0).points, other);
        // The rule has regions 0 and 1. A figure for region 2 must be dropped and must not make
        // the list longer.
        drawn.regionIndex = 2;
        storeFigure(rule, drawn);
        QCOMPARE(rule.subs.size(), std::size_t(2));
    }

    void storesAFigureOnlyWhereItWasDrawn_data() { eachPage(false); }
    void storesAFigureOnlyWhereItWasDrawn()
    {
        QFETCH(Page, kind);
        const BoxAnswers boxes;
        const OpenRule open(SimulatedDevice::recorder(), kind, network);
        const CJTSmartEventBase before = open.stored();
        const CJTSmartEventBase beforeNext = open.stored(network + 1);
        open.drag();
        // Another region is shown when the save comes, so the dragged figure of region 0 has to be
        // remembered by region rather than taken from the view.
        open.choose(1);
        open.save();
        QVERIFY(figure(kind, open.stored(), 0) != figure(kind, before, 0));
        // Regions that were not dragged must come back exactly as the device had them, including
        // region 1, which was only looked at.
        for (int i = 1; i < 4; ++i)
            QCOMPARE(figure(kind, open.stored(), i), figure(kind, before, i));

        // What is read anew replaces the figure.
        open.choose(0);
        open.drag();
        // Leaves the channel without saving. The pending drag belongs to the old channel and must
        // not reach the rule of the next one.
        open.page->showChannel(network + 1);
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        // stored() now means the next channel, so this compares it with that channel's own figures
        // from before.
        for (int i = 0; i < 4; ++i)
            QCOMPARE(figure(kind, open.stored(), i), figure(kind, beforeNext, i));
    }

    void drawsAndClears_data() { eachPage(false); }
    void drawsAndClears()
    {
        QFETCH(Page, kind);
        const OpenRule open(SimulatedDevice::recorder(), kind, network);
        // Region 3 starts without a figure, which makes it the place to see what drawing creates.
        open.choose(3);
        QVERIFY(open.page->drawGraph->GetPoints().empty());
        open.find<QPushButton>("btn_draw")->click();
        open.save();
        // Clicking the draw button alone gives a figure of a set size. The line stands at 4096
        // from 938 to 7253; the area spans the same height and is 4096 wide, from 2032 to 6128.
        const Points line = {{4096, 938}, {4096, 7253}};
        const Points area = {{2032, 938}, {2032, 7253}, {6128, 7253}, {6128, 938}};
        QVERIFY(open.stored().subs[3].exist);
        QCOMPARE(figure(kind, open.stored(), 3), kind.id == 120 ? line : area);
        open.find<QPushButton>("btn_clear")->click();
        QVERIFY(open.page->drawGraph->GetPoints().empty());
        // The cleared region is left before the save, so the clearing too must be kept by region.
        open.choose(0);
        open.save();
        // Clearing marks the region as not existing, and region 0 beside it must stay.
        QVERIFY(!open.stored().subs[3].exist);
        QVERIFY(open.stored().subs[0].exist);
    }

    // Six rows: three controls, each used after one point and after two. Touching a control in the
    // middle of drawing must neither end the line nor drop its points.
    void aLineIsDrawnToItsEnd_data()
    {
        QTest::addColumn<int>("before"); // points
        QTest::addColumn<QString>("meanwhile");
        for (const int before : {1, 2}) {
            for (const char* control : {"cb_direct", "cb_vehc", "btn_draw"})
                QTest::addRow("%s after %d", control, before) << before << control;
        }
    }
    void aLineIsDrawnToItsEnd()
    {
        QFETCH(int, before);
        QFETCH(QString, meanwhile);
        const OpenRule open(SimulatedDevice::recorder(), pages[0], network + 3); // takes lines of many points
        open.find<QPushButton>("btn_clear")->click();
        open.find<QPushButton>("btn_draw")->click();
        // In pixels of the view; the stored figure is 32 times as large, so 40,40 becomes
        // 1280,1280.
        const QPoint line[] = {{40, 40}, {120, 60}, {200, 40}, {220, 200}};
        Points expected;
        for (const QPoint at : line) {
            // The number of points placed so far decides when to interfere. With 2, the control is
            // used after 120,60 and before 200,40.
            if (int(expected.size()) == before) {
                auto* control = open.page->findChild<QWidget*>(meanwhile);
                // A combo box is not a button, so it is changed by its index and the other two
                // controls by a click.
                if (auto* directions = qobject_cast<QComboBox*>(control))
                    directions->setCurrentIndex(1);
                else
                    qobject_cast<QAbstractButton*>(control)->click();
            }
            QTest::mouseClick(open.page->drawGraph, Qt::LeftButton, {}, at);
            expected.push_back(at * 32);
        }
        // The double click ends the line at its last point and must not add a fifth one.
        QTest::mouseDClick(open.page->drawGraph, Qt::LeftButton, {}, line[3]);
        open.save();
        QCOMPARE(open.stored().subs[0].lineExPoints, expected);
    }

    void showsRegionsThatTheRuleHas()
    {
        const OpenRule open(SimulatedDevice::recorder(), pages[1], network);
        // Cuts the regions of the rule on the device and lets the page read it again, as if
        // somebody else had changed it.
        const auto shrink = [&](std::size_t count) {
            OpenRule::changed(open.device, open.code, network,
                              [=](CJTSmartEvent&, CJTSmartEventBase& rule) { rule.subs.resize(count); });
            open.page->refreshData();
        };
        open.choose(2);
        // A refresh keeps the chosen region as long as the rule still has it.
        open.page->refreshData();
        QCOMPARE(open.find<QComboBox>("cb_warnning")->currentIndex(), 2);
        shrink(2);
        // Region 2 is gone once two are left, so the choice falls back to the first.
        QCOMPARE(open.find<QComboBox>("cb_warnning")->currentIndex(), 0);
        shrink(0);
        QVERIFY(!open.find<QSlider>("hs_sensitive")->isEnabled());
        QVERIFY(!open.find<QPushButton>("btn_draw")->isEnabled());
        // With no regions there is nothing to draw or to slide, but the rest of the rule can still
        // be saved.
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
    }

    void keepsValuesByRegion_data() { eachPage(false); }
    void keepsValuesByRegion()
    {
        QFETCH(Page, kind);
        // Region 1 gets a range of its own, 20 to 40, so the slider's limits must change along
        // with the region.
        const OpenRule open(SimulatedDevice::recorder(), kind, network,
                            [](CJTSmartEvent&, CJTSmartEventBase& rule) { rule.subs[1].sensitivity = {30, 20, 40}; });
        auto* slider = open.find<QSlider>("hs_sensitive");
        auto* edit = open.find<QLineEdit>("lineEdit_sensitive");
        // Selected first so that the typed 9 replaces the old number instead of being added to it.
        // The Return key completes the entry.
        edit->selectAll();
        QTest::keyClicks(edit, "9");
        QTest::keyClick(edit, Qt::Key_Return);
        open.choose(1);
        QCOMPARE(slider->minimum(), 20);
        QCOMPARE(slider->maximum(), 40);
        // One step to the right turns 30 into 31.
        QTest::keyClick(slider, Qt::Key_Right);
        open.save();
        QCOMPARE(open.stored().subs[0].sensitivity.value, 9);
        QCOMPARE(open.stored().subs[1].sensitivity.value, 31);
        // Region 2 was not opened and keeps the 7 that the device had.
        QCOMPARE(open.stored().subs[2].sensitivity.value, 7);
    }

    void showsAnyRange()
    {
        // From -1 to INT_MAX is one step more than an int can hold, and from INT_MIN it is about
        // twice that. Such a range must not break the slider or change its value of 5.
        const OpenRule open(SimulatedDevice::recorder(), pages[1], network, [](CJTSmartEvent&, CJTSmartEventBase& rule) {
            rule.subs[0].sensitivity = {5, -1, INT_MAX};
            rule.subs[1].sensitivity = {5, INT_MIN, INT_MAX};
        });
        auto* slider = open.find<QSlider>("hs_sensitive");
        for (const int region : {0, 1}) {
            open.choose(region);
            // Makes the slider paint itself, so that its drawing arithmetic runs on the range as
            // well.
            slider->grab();
            QCOMPARE(slider->value(), 5);
        }
    }

    void worksOnTheWholePicture()
    {
        for (const Page& kind : pages) {
            if (kind.hasFigures)
                continue;
            const OpenRule open(SimulatedDevice::recorder(), kind, network);
            // These belong to regions, to a choice of channel, or to arming and copying, none of
            // which such a page offers.
            for (const char* name : {"cb_warnning", "btn_draw", "btn_clear", "cb_channels", "cb_enable", "btn_copy"})
                QVERIFY(!open.shows(name));
            open.find<QSlider>("hs_sensitive")->setValue(8);
            open.save();
            QCOMPARE(open.stored().subs[0].sensitivity.value, 8);
            // The page has no box to enable the rule, so saving a sensitivity must not switch it
            // on.
            QVERIFY(!open.stored().enable);
            // Once the device no longer supports the rule, the page must not offer to save it.
            OpenRule::changed(open.device, kind.code, network, [](CJTSmartEvent&, CJTSmartEventBase& rule) {
                rule.ruleSupport = false;
                rule.subs[0].sensitivity.value = 0;
            });
            open.page->refreshData();
            QVERIFY(!open.find<QPushButton>("btn_save")->isEnabled());
        }
    }

    // Runs the base page on a source of rules that is not the device, to show that reading, saving
    // and copying go through readRecord and writeRecord.
    void standsAlone()
    {
        const OpenPage login(SimulatedDevice::recorder(), 120);
        PlainRules page;
        page.refreshData();
        const auto* threshold = page.findChild<QSlider*>("hs_threshold");
        QVERIFY(!page.findChild<QWidget*>("btn_copy")->isHidden());
        // Channel 5 was filled with 5 + 1, hence the 6 below.
        page.findChild<QComboBox*>("cb_channels")->setCurrentIndex(5);
        QCOMPARE(threshold->value(), 6);
        page.findChild<QCheckBox*>("cb_enable")->click();
        page.findChild<QSlider*>("hs_threshold")->setValue(17);
        page.save();
        QVERIFY(page.rules[5].enable);
        QCOMPARE(page.rules[5].threshold.value, 17);
        // Set up before the click, because the copy is checked directly after it and the dialog
        // has to be answered meanwhile.
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            dialog->findChild<channelsPanel*>()->setBtnCheck(7, true);
            dialog->accept();
        });
        page.findChild<QPushButton*>("btn_copy")->click();
        QCOMPARE(page.rules[7].threshold.value, 17);
        // Channel 6 was not picked and keeps its 6 + 1.
        QCOMPARE(page.rules[6].threshold.value, 7);
    }

    // An edit that is taken back after a save was refused is no edit.
    void forgetsEditsTakenBack()
    {
        const OpenRule open(SimulatedDevice::recorder(), pages[7], network);
        auto* journey = open.find<QCheckBox>("cb_journey");
        auto* outputs = open.find<QCheckBox>("cb_alarmout");
        journey->click();
        outputs->click();
        // Refused, as the count of writes shows. Both edits therefore stay pending when the boxes
        // are clicked back.
        open.save();
        QCOMPARE(open.writes(), 0);
        journey->click();
        outputs->click();
        open.choose(1);
        // Region 1 has its own value. If the edits taken back still counted, they could show up
        // here.
        QVERIFY(!journey->isChecked());
        journey->click();
        open.choose(0);
        QVERIFY(journey->isChecked());
        open.save();
        // Region 0 is back at its old value, region 1 has the new one and region 2 was not
        // touched.
        QVERIFY(open.stored().subs[0].journey && open.stored().subs[1].journey && !open.stored().subs[2].journey);
    }

    void turnsLines()
    {
        const OpenRule open(SimulatedDevice::recorder(), pages[0], network);
        // What this list offers depends on the region, so it is filled anew when another one is
        // chosen.
        auto* direction = open.find<QComboBox>("cb_direct");
        const Points before = figure(pages[0], open.stored(), 0);
        open.drag();
        direction->setCurrentIndex(2);
        QVERIFY(open.page->drawGraph->GetPoints() != before);
        open.choose(3);
        QCOMPARE(direction->count(), 1); // this one counts both ways only
        open.choose(1);
        // Coming from a region with a single choice, region 1 must show its own direction again
        // and not the position left over.
        QCOMPARE(direction->currentText(), QString("A->B"));
        open.save();
        // The direction chosen for region 0 has to survive the visits to regions 3 and 1, along
        // with the dragged line.
        QCOMPARE(open.stored().subs[0].direction, 2);
        QCOMPARE(open.stored().subs[1].direction, 1);
        QVERIFY(figure(pages[0], open.stored(), 0) != before);
    }

    void drawsLinesOfManyPoints()
    {
        // On this channel the line is kept in lineExPoints, which may hold more than two points.
        const OpenRule open(SimulatedDevice::recorder(), pages[0], 3);
        QCOMPARE(open.page->drawGraph->GetPoints(), open.stored().subs[0].lineExPoints);
        open.drag();
        open.save();
        QCOMPARE(open.page->drawGraph->GetPoints(), open.stored().subs[0].lineExPoints);
        // Dragging moves one of the three points and adds none.
        QCOMPARE(open.stored().subs[0].lineExPoints.size(), std::size_t(3));
        open.find<QPushButton>("btn_clear")->click();
        open.save();
        // A cleared line is stored as an empty list, not as its old points.
        QVERIFY(open.stored().subs[0].lineExPoints.empty());
    }

    void runsOnChannelsThatAllowIt_data()
    {
        QTest::addColumn<int>("page");
        QTest::addColumn<int>("channel");
        QTest::addColumn<QString>("calls");
        // The questions come in a fixed order: whether the channel is shown, then for an analog
        // channel whether it can run rules, then the rule itself. The first answer that says no
        // ends the chain, so the shorter rows are the beginnings of this one.
        QTest::newRow("smart analog") << 0 << 3 << "GetFishEyeChnShow GetSmartChannel GetSmartCrossLine";
        QTest::newRow("plain analog") << 0 << 4 << "GetFishEyeChnShow GetSmartChannel";
        // A network channel is not asked for GetSmartChannel.
        QTest::newRow("network") << 1 << 9 << "GetFishEyeChnShow GetSmartAreaIntrusion";
        // Page 123 does not run on analog channels at all, so channel 3 gets no further question.
        QTest::newRow("no analog") << 3 << 3 << "GetFishEyeChnShow";
        QTest::newRow("not shown") << 0 << 12 << "GetFishEyeChnShow";
    }
    void runsOnChannelsThatAllowIt()
    {
        QFETCH(int, page);
        QFETCH(int, channel);
        QFETCH(QString, calls);
        const auto device = SimulatedDevice::recorder();
        auto info = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
        // Sets the kind of recorder, so the expected calls don't depend on how the simulated one
        // is set up.
        info.uvr = false;
        device->put(JTDeviceIoCode::GetDeviceInfo, info);
        device->handle(JTDeviceIoCode::GetFishEyeChnShow, [&](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            auto& answer = dynamic_cast<CJTFishEyeChnShow&>(*out);
            // Answers yes only to the page's own function number. A page that asks with another
            // number would be told that its channel isn't shown, and the list of calls would come
            // out too short.
            answer.show = answer.channel != 12 && answer.function == pages[page].function;
            return DeviceResult::Ok;
        });
        const OpenRule open(device, pages[page], 0);
        // Opening on channel 0 makes calls of its own, and the test is about those for the new
        // channel.
        device->clearCalls();
        open.page->showChannel(channel);
        QStringList made;
        for (const DeviceCall& call : device->calls()) {
            // Keeps the reads that go through the device's own port and skips the device info,
            // which says nothing about the channel.
            if (!call.cgi && call.name.startsWith("Get") && call.name != "GetDeviceInfo")
                made << call.name;
        }
        QCOMPARE(made.join(' '), calls);
        // The rule was read if one of the two rule calls is expected, and only then may there be
        // something to save.
        const bool isRead = calls.contains(QRegularExpression("CrossLine|Area"));
        QCOMPARE(open.find<QPushButton>("btn_save")->isEnabled(), isRead);
    }

    // Each page has its own bit where the device says what may deter. What is not offered goes back as it came.
    void sendsBackWhatItHides_data() { eachPage(); }
    void sendsBackWhatItHides()
    {
        QFETCH(Page, kind);
        for (const bool camera : {true, false}) {
            for (const bool offered : {true, false}) {
                const auto device = camera ? SimulatedDevice::camera() : SimulatedDevice::recorder();
                const int channel = camera ? 0 : network;
                // For page 120 the number is 1, so its bit is 2.
                const quint32 own = 1u << kind.deterrence;
                const auto limit = [&](auto& record) {
                    // When the control is not offered, all the other bits are set. A page that
                    // looks at the wrong bit would then show the control and fail.
                    record.smartFillKinds = record.warningLightKinds = record.whistleKinds = offered ? own : ~own;
                };
                // The limit goes into the running record here and into the rule's own abilities
                // below, so both places say the same, whichever one the page reads for this
                // device.
                putRunning(*device, channel, limit);
                const OpenRule open(device, kind, channel, [&](CJTSmartEvent& rules, CJTSmartEventBase& rule) {
                    limit(rules.linkAbility);
                    rules.linkAbility.record = false;
                    rule.enable = false;
                    // Values that the page would hardly choose itself, so it is plain afterwards
                    // whether they were sent back or replaced.
                    rule.ruleKind = 7;
                    rule.link.recordEnable = true;
                    rule.link.recordMask = 0;
                    rule.link.whistleTimes = 77;
                    rule.link.snapInterval = 0;
                });
                for (const char* name : {"cb_SmartFill", "cb_WarningLight", "cb_Whistle"})
                    QCOMPARE(open.shows(name), offered);
                QVERIFY(!open.shows("lineEdit_SnapIntervalTime"));
                open.save();
                QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
                const CJTSmartEventBase saved = open.stored();
                // Pages 120 and 121 and the two without figures return the kind they were given;
                // the others write 4.
                QCOMPARE(saved.ruleKind, kind.id < 122 || !kind.hasFigures ? 7 : 4);
                QCOMPARE(saved.link.recordEnable, true);
                // Recording is on without any channel. That is refused where the user can see the
                // box, as refusesInOrder shows, but not where recording is not offered.
                QCOMPARE(saved.link.recordMask, quint64(0));
                QCOMPARE(saved.link.whistleTimes, 77);
                QCOMPARE(saved.link.snapInterval, 0);
            }
        }
    }

    void asksBeforeItArms_data() { eachPage(); }
    void asksBeforeItArms()
    {
        QFETCH(Page, kind);
        // Each page is tried with the function that excludes it and with the one that doesn't.
        for (const SmartReject::Function running : {SmartReject::PassLine, SmartReject::SmartRules}) {
            const BoxAnswers boxes;
            const auto device = SimulatedDevice::recorder();
            putRunning(*device, network, [=](SmartReject& channel) { channel.activeFunctions = running; });
            const OpenRule open(device, kind, network,
                                [](CJTSmartEvent&, CJTSmartEventBase& rule) { rule.enable = true; });
            open.save();
            // True when the running function is the one this page conflicts with. Page 120 has
            // conflict 0: with PassLine it is true == false, so the save goes through, and with
            // SmartRules it is false == false, so the question comes.
            const bool excluded = (running == SmartReject::PassLine) == (kind.conflict == 1);
            QCOMPARE(boxes.texts, excluded ? QStringList("K8540_SmartMutex") : QStringList());
            // When the question was asked, nothing may have been written.
            QCOMPARE(open.writes(), excluded ? 0 : 1);
        }
    }

    // Several things are wrong at once in most rows, and the first complaint shows which check
    // comes first. Page 120 checks outputs, then the conflict, then channels; page 124 checks the
    // conflict before the outputs.
    void refusesInOrder_data()
    {
        QTest::addColumn<int>("page");
        QTest::addColumn<bool>("conflict");
        QTest::addColumn<bool>("outputs");
        QTest::addColumn<QString>("said");
        const QString failed = "K0645_SaveFailed, ";
        QTest::newRow("outputs before the question") << 0 << true << true << failed + "K6392_ActionAlarmTip";
        QTest::newRow("question before channels") << 0 << true << false << "K8540_SmartMutex";
        QTest::newRow("question before outputs") << 4 << true << true << "K8540_SmartMutex";
        QTest::newRow("outputs before channels") << 4 << false << true << failed + "K6392_ActionAlarmTip";
        QTest::newRow("channels") << 0 << false << false << failed + "K6389_ActionRecordTip";
    }
    void refusesInOrder()
    {
        QFETCH(int, page);
        QFETCH(bool, conflict);
        QFETCH(bool, outputs);
        const BoxAnswers boxes;
        const auto device = SimulatedDevice::recorder();
        if (conflict)
            putRunning(*device, network, [](SmartReject& now) { now.activeFunctions = SmartReject::SmartRules; });
        // Both actions start switched off and without targets, so switching one on below makes it
        // incomplete.
        const OpenRule open(device, pages[page], network, [=](CJTSmartEvent&, CJTSmartEventBase& rule) {
            rule.link.alarmOutEnable = rule.link.recordEnable = false;
            rule.link.alarmOutMask = 0;
            rule.link.recordMask = 0;
        });
        open.find<QCheckBox>("cb_alarmout")->setChecked(outputs);
        // Recording is switched on in every row, so the complaint about channels appears whenever
        // nothing else comes before it.
        open.find<QCheckBox>("cb_record")->click();
        open.save();
        // A question appears in a box and a failure in the page's note, so the box is looked at
        // first.
        QTEST(boxes.texts.isEmpty() ? open.note() : boxes.texts.join(' '), "said");
        QCOMPARE(open.writes(), 0);
    }

    void writesTheChosenChannel()
    {
        const auto device = SimulatedDevice::recorder();
        // The device answers with channel 3 whatever it was asked for. The page has to write to
        // the channel it asked about, not to the one in the answer.
        device->handle(pages[0].code, [&](const DeviceCall& call, IJTConfig*, IJTConfig* out) {
            auto& answer = dynamic_cast<CJTSmartEvent&>(*out);
            answer = device->stored<CJTSmartEvent>(pages[0].code);
            answer.channel = 3;
            // Only channel 11 claims this ability, so the records sent later show whose abilities
            // they carry.
            answer.linkAbility.portName = call.scope() == 11;
            return DeviceResult::Ok;
        });
        const OpenRule open(device, pages[0], network);
        open.save();
        // Index 0 is the first write after the page was opened.
        QCOMPARE(device->calls(pages[0].code + 1).at(0).scope(), qint64(network));
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            dialog->findChild<channelsPanel*>()->setBtnCheck(11, true);
            dialog->accept();
        });
        qobject_cast<RulePage*>(open.page)->copy();
        // The copy writes the page's own rule first, at index 1, so the target comes at index 2.
        QCOMPARE(device->calls(pages[0].code + 1).at(2).scope(), qint64(11));

        // What the target can do is not the source's.
        open.save();
        const auto sent = device->calls(pages[0].code + 1);
        QVERIFY(sent.at(2).sent<CJTSmartEvent>().linkAbility.portName);
        QVERIFY(!sent.at(3).sent<CJTSmartEvent>().linkAbility.portName);
    }

    void tellsWhyAWriteFailed_data()
    {
        QTest::addColumn<int>("page");
        QTest::addColumn<int>("result");
        QTest::addColumn<QString>("note");
        // The same -48 is explained on page 120 and is a plain failure on page 122, so the meaning
        // of a result depends on the page.
        QTest::newRow("filters") << 0 << -48 << "K8607_ExceedSmartFilterAbility";
        QTest::newRow("other") << 1 << -3 << "K0645_SaveFailed";
        QTest::newRow("entrance") << 2 << -48 << "K0645_SaveFailed";
    }
    void tellsWhyAWriteFailed()
    {
        QFETCH(int, page);
        QFETCH(int, result);
        const OpenRule open(SimulatedDevice::recorder(), pages[page], network);
        // Lets the read succeed and the write fail.
        open.device->fail(pages[page].code + 1, result);
        open.find<QSlider>("hs_sensitive")->setValue(8);
        open.save();
        QTEST(open.note(), "note");
        // A failed save must leave the edit on the page, so the user can try again.
        QCOMPARE(open.find<QSlider>("hs_sensitive")->value(), 8);
    }

    void filtersByDevice_data()
    {
        QTest::addColumn<bool>("camera");
        QTest::addColumn<bool>("uvr");
        QTest::addColumn<bool>("recordOffers"); // vehicles too
        QTest::addColumn<bool>("armed");
        QTest::addColumn<bool>("vehicles");
        QTest::addColumn<bool>("saved"); // without a target where one is required
        // The camera row shows vehicles although its record doesn't offer them: the record's offer
        // counts on a recorder, not on a camera.
        QTest::newRow("camera") << true << false << false << true << true << false;
        QTest::newRow("camera, off") << true << false << false << false << true << true;
        QTest::newRow("recorder") << false << false << true << true << true << false;
        // With people as the only kind offered, a rule without a target is saved. With vehicles
        // offered as well, as in the row above, it is refused.
        QTest::newRow("recorder, people only") << false << false << false << true << false << true;
        QTest::newRow("uvr") << false << true << true << true << true << true;
    }
    void filtersByDevice()
    {
        QFETCH(bool, camera);
        QFETCH(bool, uvr);
        QFETCH(bool, recordOffers);
        QFETCH(bool, armed);
        QFETCH(bool, vehicles);
        QFETCH(bool, saved);
        const auto device = camera ? SimulatedDevice::camera() : SimulatedDevice::recorder();
        auto info = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
        info.uvr = uvr;
        device->put(JTDeviceIoCode::GetDeviceInfo, info);
        auto ability = device->stored<CJTAbilityFunctionOption>(JTDeviceIoCode::GetAbilityFunctionOption);
        // The device says that a target is required, and so does the rule below. Without this the
        // refusal would not be tested.
        ability.functions.set(FunctionOption::FilterRequired);
        device->put(JTDeviceIoCode::GetAbilityFunctionOption, ability);

        const OpenRule open(device, pages[3], camera ? 0 : network, [=](CJTSmartEvent&, CJTSmartEventBase& rule) {
            rule.enable = armed;
            rule.filter.human = true;
            rule.filter.humanOffered = !camera;
            rule.filter.vehicleOffered = recordOffers;
            rule.filter.required = true;
        });
        QVERIFY(open.shows("cb_peds"));
        QCOMPARE(open.shows("cb_vehc"), vehicles);
        // People were chosen, so this click leaves an armed rule without a target.
        if (armed)
            open.find<QCheckBox>("cb_peds")->click();
        // What hangs on a target is disabled without one. The unarmed row keeps its target, as the
        // box was not clicked there.
        QCOMPARE(open.find<QWidget>("cb_SmartFill")->isEnabled(), !armed);
        open.save();
        QCOMPARE(open.writes(), saved ? 1 : 0);
        QVERIFY(saved || open.note() == "K8627_PedsVehiAtLeastOnce");
        if (armed) {
            // Clicked once more the target is back, and with it the disabled control and the
            // permission to save.
            open.find<QCheckBox>("cb_peds")->click();
            QVERIFY(open.find<QWidget>("cb_SmartFill")->isEnabled());
            open.save();
            QVERIFY(open.stored().filter.human);
        }
    }

    // A rule without a target where one is needed, and one that face detection excludes.
    void whatIsStoredKeepsNobodyFromOtherEdits_data()
    {
        // Both rows store something that a save would refuse if the user had just set it. Since it
        // was there before, an unrelated edit must go through without a question.
        QTest::addColumn<bool>("human");
        QTest::newRow("no target") << false;
        QTest::newRow("excluded") << true;
    }
    void whatIsStoredKeepsNobodyFromOtherEdits()
    {
        QFETCH(bool, human);
        const BoxAnswers boxes;
        const auto device = SimulatedDevice::recorder();
        auto info = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
        // On the other kind of device a missing target is accepted anyway, as filtersByDevice
        // shows, and the first row would prove nothing.
        info.uvr = false;
        device->put(JTDeviceIoCode::GetDeviceInfo, info);
        putRunning(*device, network, [](SmartReject& now) {
            // Face detection runs and is named as excluding, which sets up the conflict for the
            // second row.
            now.rejectClasses |= SmartReject::FaceClass;
            now.activeFunctions = SmartReject::Face;
        });
        const OpenRule open(device, pages[3], network, [=](CJTSmartEvent&, CJTSmartEventBase& rule) {
            rule.enable = rule.filter.required = rule.filter.humanOffered = rule.filter.vehicleOffered = true;
            rule.filter.human = human;
            rule.filter.vehicle = false;
        });
        // Touches neither the targets nor the arming.
        open.find<QCheckBox>("cb_email")->click();
        open.save();
        QCOMPARE(boxes.texts, QStringList());
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QCOMPARE(open.writes(), 1);
    }

    void filtersSuitASensitivity_data()
    {
        QTest::addColumn<int>("page");
        QTest::addColumn<QVector<int>>("values");
        // Changing the targets gives line crossing a sensitivity of 6 in each region that allows
        // it. Region 1 goes from 1 to 3 and keeps its 2.
        QTest::newRow("line crossing") << 0 << QVector<int>{6, 2, 6, 6};
        // The entrance page leaves the sensitivities alone.
        QTest::newRow("entrance") << 2 << QVector<int>{5, 2, 7, 8};
    }
    void filtersSuitASensitivity()
    {
        QFETCH(int, page);
        const OpenRule open(SimulatedDevice::recorder(), pages[page], network,
                            [](CJTSmartEvent&, CJTSmartEventBase& rule) { rule.subs[1].sensitivity = {2, 1, 3}; });
        // Reads the stored rule, so it shows a change only after a save.
        const auto values = [&] {
            QVector<int> values;
            for (const CJTSmartEventSub& sub : open.stored().subs)
                values << sub.sensitivity.value;
            return values;
        };
        // A target that is changed and changed back must also bring back the sensitivities it
        // altered: 5, 2, 7 and 8, not a row of sixes.
        for (const char* changedAndBack : {"cb_vehc", "cb_peds"}) {
            open.find<QCheckBox>(changedAndBack)->click();
            open.find<QCheckBox>(changedAndBack)->click();
        }
        open.save();
        QCOMPARE(values(), QVector<int>({5, 2, 7, 8}));
        open.find<QCheckBox>("cb_vehc")->click();
        open.save();
        QTEST(values(), "values");
    }

    void goesByPresets_data()
    {
        // The device counts presets from 0 and rules count from 1, so a current 1 is saved as 2.
        QTest::addColumn<int>("current"); // as the device counts; -1: no answer
        QTest::addColumn<QString>("shown");
        // The number of the preset the camera is sent to on opening; 0 means that it isn't moved.
        QTest::addColumn<int>("movedTo");
        QTest::addColumn<int>("saved");
        QTest::newRow("second") << 1 << "Parking lot" << 0 << 2;
        QTest::newRow("without name") << 4 << "Preset5" << 0 << 5;
        // When the camera stands at no listed preset, the page sends it to the first one, so the
        // rule gets a view it belongs to.
        QTest::newRow("none") << 35 << "Gate" << 1 << 1;
        QTest::newRow("not in the list") << 7 << "Gate" << 1 << 1;
        // Without an answer the page can't know the view. It moves nothing and keeps the preset
        // the rule already had.
        QTest::newRow("no answer") << -1 << "" << 0 << 9;
    }
    void goesByPresets()
    {
        QFETCH(int, current);
        QFETCH(QString, shown);
        QFETCH(int, movedTo);
        const auto device = SimulatedDevice::camera();
        CJTPTZSmartCurrentPreset place;
        place.preset = current;
        device->put(JTDeviceIoCode::GetPTZSmartCurrentPreset, place);
        if (current < 0)
            device->fail(JTDeviceIoCode::GetPTZSmartCurrentPreset, -1, 9);
        // A 9 that none of the other rows expects, so it can only be saved if the page left it
        // alone.
        OpenRule::changed(device, 59, 0, [](CJTSmartEvent&, CJTSmartEventBase& rule) { rule.smartPreset = 9; });
        const OpenPage open(device, 120);
        QCOMPARE(open.find<QComboBox>("cb_preset")->currentText(), shown);
        const std::vector<DeviceCall> moves = device->calls("PTZ");
        QCOMPARE(int(moves.size()), movedTo ? 1 : 0);
        if (movedTo)
            QCOMPARE(int(moves[0].sent<PtzOrder>().p2), movedTo);
        // If the camera was moved, saving has to wait until it has arrived.
        QTRY_VERIFY(open.find<QWidget>("btn_save")->isEnabled());
        open.save();
        QTEST(device->stored<CJTSmartEvent>(59).find(0)->smartPreset, "saved");
    }

    void presetsThatNoRuleCanName()
    {
        const auto device = SimulatedDevice::camera();
        auto points = device->stored<CJTPtzPresetPointCfg>(JTDeviceIoCode::GetPtzPresetPointCfg);
        // The camera can go to this preset, but a rule can't hold its number.
        points.presets.push_back({256, "Roof"});
        device->put(JTDeviceIoCode::GetPtzPresetPointCfg, points);
        const OpenRule open(device, pages[0], 0);
        // The added preset is the fourth in the list.
        open.turnTo(3);
        QCOMPARE(int(device->calls("PTZ").back().sent<PtzOrder>().p2), 256);
        QTRY_VERIFY(!open.waits());
        open.save();
        // The turn itself works and the page becomes ready, yet the save must send nothing.
        QCOMPARE(open.writes(), 0);

        points.presets.clear();
        device->put(JTDeviceIoCode::GetPtzPresetPointCfg, points);
        open.page->refreshData();
        QCOMPARE(open.find<QComboBox>("cb_preset")->currentText(), QString("K8634_SmartPresetEmpty"));
        // Without a preset there is no view to save for, so the page stays locked.
        QVERIFY(open.waits());
    }

    void showsTheRuleOfTheNewView()
    {
        const OpenRule open(SimulatedDevice::camera(), pages[0], 0);
        const CJTSmartEventBase before = open.stored();
        const auto* sensitivity = open.find<QSlider>("hs_sensitive");
        // An edit made for the old view. It is dropped once the new view's rule arrives, as that
        // is a different rule.
        open.find<QSlider>("hs_sensitive")->setValue(9);
        open.turnTo(0);
        QCOMPARE(sensitivity->value(), 9); // the camera still has the old rule
        // The turn takes a while. Until it is over the page keeps showing the edited 9, and then
        // the new rule's own 5.
        QTRY_COMPARE(sensitivity->value(), 5);
        QCOMPARE(open.page->drawGraph->GetPoints(), figure(pages[0], open.stored(), 0));
        QVERIFY(figure(pages[0], open.stored(), 0) != figure(pages[0], before, 0));
        open.drag();
        open.save();
        // The first entry in the list is preset 1.
        QCOMPARE(open.stored().smartPreset, 1);
        // Turning back proves that the save went to the new view only: the old view's figure is
        // what it was before the test.
        open.turnTo(1);
        QTRY_COMPARE(open.page->drawGraph->GetPoints(), figure(pages[0], before, 0));
    }

    void keepsEditsWhereOneRuleServesAllViews()
    {
        const auto device = SimulatedDevice::camera();
        // Replaces the simulated turn. The camera reports the new preset at once but keeps its one
        // rule, so nothing the user has edited is replaced by another rule.
        device->handle("PTZ", [&](const DeviceCall&, IJTConfig*, IJTConfig*) {
            CJTPTZSmartCurrentPreset gate;
            gate.preset = 0;
            device->put(JTDeviceIoCode::GetPTZSmartCurrentPreset, gate);
            return DeviceResult::Ok;
        });
        const OpenRule open(device, pages[0], 0);
        open.find<QSlider>("hs_sensitive")->setValue(9);
        open.drag();
        const Points drawn = open.page->drawGraph->GetPoints();
        open.turnTo(0);
        QTRY_VERIFY(!open.waits());
        // The page sends the order once and then only waits for it.
        QCOMPARE(device->calls("PTZ").size(), std::size_t(1));
        open.save();
        // The edits are kept, but the rule now names the preset the camera turned to.
        QCOMPARE(open.stored().smartPreset, 1);
        QCOMPARE(open.stored().subs[0].sensitivity.value, 9);
        QCOMPARE(figure(pages[0], open.stored(), 0), drawn);
    }

    void cameraThatRefusesToTurnCostsNoEdits()
    {
        const OpenRule open(SimulatedDevice::camera(), pages[0], 0);
        open.find<QSlider>("hs_sensitive")->setValue(9);
        open.device->fail("PTZ");
        open.turnTo(0);
        // The list returns to where the camera still stands, so that what it shows agrees with the
        // rule on the page.
        QCOMPARE(open.find<QComboBox>("cb_preset")->currentText(), QString("Parking lot"));
        QCOMPARE(open.find<QSlider>("hs_sensitive")->value(), 9);
        open.save();
        QCOMPARE(open.stored().subs[0].sensitivity.value, 9);
    }

    void waitsWhileTheCameraTurns()
    {
        const OpenRule open(SimulatedDevice::camera(), pages[0], 0);
        const auto* preset = open.find<QComboBox>("cb_preset");
        open.device->handle("PTZ", [](const DeviceCall&, IJTConfig*, IJTConfig*) { return DeviceResult::Ok; }); // stuck
        open.turnTo(0);
        // A refresh during the wait must not end it, nor put the old preset back into the list.
        open.page->refreshData();
        QCOMPARE(preset->currentText(), QString("Gate"));
        for (const char* name : {"btn_save", "btn_draw", "btn_clear"})
            QVERIFY2(!open.find<QWidget>(name)->isEnabled(), name);
        QVERIFY(!open.page->drawGraph->isEnabled());
        // Calls save() directly, past the disabled button, to show that the page itself refuses
        // during a turn.
        qobject_cast<SettingsPage*>(open.page)->save();
        QCOMPARE(open.writes(), 0);

        // Runs the time limit out at once instead of waiting for it.
        deviceContext().cameraTurns.at(0).patience = QDeadlineTimer(0);
        QTRY_VERIFY(!open.waits());
        // After giving up, the page shows where the camera really is and can be used again. The
        // order isn't sent a second time.
        QCOMPARE(preset->currentText(), QString("Parking lot"));
        QVERIFY(open.page->drawGraph->isEnabled());
        QCOMPARE(open.device->calls("PTZ").size(), std::size_t(1));
    }

    // A camera may keep a rule for each preset. That of one view must not take the place of another's.
    void savesTheRuleOfTheNewView_data()
    {
        QTest::addColumn<QString>("meanwhile");
        QTest::newRow("another tab") << "tab";
        QTest::newRow("refreshed") << "refresh";
        QTest::newRow("turned by somebody else") << "other";
    }
    void savesTheRuleOfTheNewView()
    {
        QFETCH(QString, meanwhile);
        const BoxAnswers boxes;
        const auto device = SimulatedDevice::camera();
        // This page holds the rules in tabs, so two rule pages can share one camera and one turn.
        const OpenPage open(device, 133);
        open.find<QAbstractButton>("btn_lineCrossing")->click();
        auto* line = open.page->findChild<RulePage*>();
        const auto turnTo = [&](int index) { line->findChild<QComboBox*>("cb_preset")->setCurrentIndex(index); };
        const auto isReady = [&] { return line->saveButton()->isEnabled(); };
        const auto stored = [&](const Page& kind) {
            return figure(kind, *device->stored<CJTSmartEvent>(kind.code).find(0), 0);
        };
        turnTo(0);
        QTRY_VERIFY(isReady());
        // Both rules of the first view are remembered, because the second tab saves a different
        // one.
        const Points lineOfGate = stored(pages[0]);
        const Points areaOfGate = stored(pages[2]);
        turnTo(1);
        QTRY_VERIFY(isReady());
        QVERIFY(stored(pages[0]) != lineOfGate);

        RulePage* saved = line;
        if (meanwhile == "other") {
            // Turns the camera past the page, which still believes in the view it chose itself.
            JTDevicePTZControl(line->deviceHandle, JTPtzCommand::GotoPreset, 0, 0, 1);
            QTRY_COMPARE(stored(pages[0]), lineOfGate);
            // The page holds the rule of the old view while the camera has that of the new one, so
            // writing would overwrite the wrong rule.
            line->save(); // refused
            QCOMPARE(stored(pages[0]), lineOfGate);
        } else {
            // Not waited for: the tab is changed or the page refreshed while the camera is still
            // turning.
            turnTo(0);
        }
        if (meanwhile == "tab") {
            open.find<QAbstractButton>("btn_regionEntrance")->click();
            // The tab just opened adds its rule page behind the earlier ones.
            saved = open.page->findChildren<RulePage*>().back();
            QVERIFY(saved != line);
        } else {
            line->refreshData();
        }
        // Ready means that the turn is over and the rule of the new view has been read.
        QTRY_VERIFY(saved->saveButton()->isEnabled());
        saved->save();
        // Nothing was edited since, so a correct save sends back what was read and changes neither
        // rule.
        QCOMPARE(stored(pages[0]), lineOfGate);
        QCOMPARE(stored(pages[2]), areaOfGate);
    }

    void areasNotTouchedKeepAllPoints()
    {
        Points points;
        // Forty points on a curve, from 0,0 to 3900,1521, far more than a user would draw.
        for (int i = 0; i < 40; ++i)
            points.emplace_back(100 * i, i * i);
        const OpenRule open(SimulatedDevice::recorder(), pages[5], network,
                            [&](CJTSmartEvent&, CJTSmartEventBase& rule) { rule.subs[0].areaPoints = points; });
        // Showing an area and leaving it again is no edit, so its points must go back as they were
        // read and not as the view holds them.
        open.choose(1);
        open.choose(0);
        open.save();
        QCOMPARE(open.stored().subs[0].areaPoints, points);
    }

    void copiesToChannels_data() { eachPage(); }
    void copiesToChannels()
    {
        QFETCH(Page, kind);
        // Adds channel 0 to the tour, to see later whether copying changes foreign bits.
        const OpenRule open(SimulatedDevice::recorder(), kind, network,
                            [](CJTSmartEvent&, CJTSmartEventBase& rule) { setBit(rule.link.tourMask, 0, true); });
        const CJTSmartEventBase untouched = open.stored(12);
        // The second of the three targets refuses its write.
        open.device->fail({kind.code + 1, 11});
        open.find<QSlider>("hs_sensitive")->setValue(9);
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            auto* channels = dialog->findChild<channelsPanel*>();
            QVERIFY(!channels->getBtnEnable(network - 1));
            for (const int channel : {10, 11, 12})
                channels->setBtnCheck(channel, true);
            dialog->accept();
        });
        qobject_cast<RulePage*>(open.page)->copy();
        // The note counts channels from 1, so the refused channel 11 appears as 12.
        QCOMPARE(open.note(), QString("K0478_Channel:12 K0645_SaveFailed"));
        QVERIFY(open.notesError());
        QCOMPARE(open.writes(), 3); // its own edits first

        const CJTSmartEventBase copied = open.stored(10);
        QCOMPARE(copied.subs[0].sensitivity.value, 9);
        if (kind.hasFigures)
            QCOMPARE(figure(kind, copied, 1), figure(kind, open.stored(), 1));
        // A rule that records its own channel does the same on the target: bit 8 becomes bit 10.
        QCOMPARE(copied.link.recordMask, quint64(1) << 10);
        // The tour is copied as it is, with bits 0 and 8, which makes 257.
        QCOMPARE(copied.link.tourMask, quint64(1) << network | 1);
        // The copy stops at the first channel that fails, so channel 12 after it is not written.
        QCOMPARE(open.stored(12).subs[0].sensitivity.value, untouched.subs[0].sensitivity.value);
        QCOMPARE(open.stored().subs[0].sensitivity.value, 9);
    }

    void editsOutliveASilentDevice_data()
    {
        QTest::addColumn<bool>("camera");
        QTest::newRow("recorder") << false;
        QTest::newRow("camera") << true;
    }
    void editsOutliveASilentDevice()
    {
        QFETCH(bool, camera);
        const auto device = recorderOrCamera(camera);
        const ReadPage open(device, pages[0].id);
        auto* email = open.find<QCheckBox>("cb_email");
        email->click();
        const auto drawn = open.page->drawGraph->GetPoints();
        // From here on no call is answered, whatever it asks for.
        device->fail({}, DeviceResult::TimedOut, INT_MAX);
        open.save();
        QVERIFY(open.notesError());
        // Neither the failed save nor a failed read after it may empty the view.
        QCOMPARE(open.page->drawGraph->GetPoints(), drawn);
        device->clearScripts();
        // The edit is still pending, so the same save works as soon as the device answers again.
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        const auto rules = device->stored<CJTSmartEvent>(pages[0].code);
        QCOMPARE(rules.records.at(0).link.emailEnable, email->isChecked());
    }

    // A router may let only the device's own port through.
    void savedWithoutTheWebPort()
    {
        const auto device = SimulatedDevice::recorder();
        // The session on the web port can't be opened for the whole test, and the save has to do
        // without it.
        device->fail("OpenSession", DeviceResult::TimedOut, INT_MAX);
        const ReadPage open(device, pages[0].id);
        open.find<QCheckBox>("cb_email")->click();
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
    }

    // What can't be saved isn't copied.
    void refusedEditsAreNotCopied()
    {
        const OpenRule open(SimulatedDevice::recorder(), pages[0], network);
        open.device->fail({pages[0].code + 1, network});
        open.find<QCheckBox>("cb_email")->click();
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            dialog->findChild<channelsPanel*>()->setBtnCheck(10, true);
            dialog->accept();
        });
        qobject_cast<RulePage*>(open.page)->copy();
        QVERIFY(open.notesError());
        // The single write is the refused one for the page's own channel; channel 10 is not tried.
        QCOMPARE(open.writes(), 1);
    }
};

// Widgets need a full QApplication, which this macro creates.
QTEST_MAIN(TestRules)
#include "test_rules.moc"
