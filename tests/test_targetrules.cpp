/*
 * Opens the detection rule pages on a simulated device, works their controls as a user would and
 * checks what reaches the device. Most tests prepare the device's records, open the page, edit,
 * save, and then compare the stored records or the note that the page shows. Preparation comes
 * before the page is built, since the page reads the records as it opens. Tests that hold for
 * several pages run once for each entry of a shared table, which pairs a page with its two
 * records. The last test needs no page and stores actions straight into a record.
 */
#include "dialogs/copychannels.h"
#include "dialogs/weekschedule.h"
#include "platform/config/plate.h"
#include "platform/config/smart.h"
#include "platform/kit/buttons.h"
#include "platform/kit/drawgraph.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QSlider>

namespace {

// A page and the two records behind it, both kept per channel: base has the enable flag, areas and
// threshold, alarm has the linked actions and their schedule.
struct Page {
    int id;
    CgiItem base;
    CgiItem alarm;
};

constexpr Page pages[] = {{186, CgiItem::BodyDetectBase, CgiItem::BodyDetectAlarm},
                          {188, CgiItem::VehicleDetectBase, CgiItem::VehicleDetectAlarm},
                          {190, CgiItem::LicencePlateBase, CgiItem::LicencePlateAlarm}};
// Taken by position, so the licence plate entry has to stay third in the table.
constexpr Page plates = pages[2];

// An open rule page together with access to its stored records. The device is changed first, then
// the page opens and reads it, and last the call list is emptied, so that a test sees only the
// calls it causes itself.
class OpenRule : public OpenPage {
public:
    explicit OpenRule(const Page& kind, const std::function<void(SimulatedDevice&)>& change = {})
        : OpenPage(changed(change), kind.id)
        , kind(kind)
    {
        device->clearCalls();
    }

    // Static because it runs while the base class is being constructed, before this object's own
    // members exist. An empty function leaves the recorder as it is.
    static std::shared_ptr<SimulatedDevice> changed(const std::function<void(SimulatedDevice&)>& change)
    {
        auto device = SimulatedDevice::recorder();
        if (change)
            change(*device);
        return device;
    }

    // Both read from the device and not from the form, so unsaved edits don't show here.
    AreaRuleBase base(int channel = 0) const { return device->stored<AreaRuleBase>(kind.base, channel); }
    RuleAlarm alarm(int channel = 0) const { return device->stored<RuleAlarm>(kind.alarm, channel); }
    void choose(int area) const { find<QComboBox>("cb_interestarea")->setCurrentIndex(area); }

    const Page kind;
};

}

// Lets Qt Test carry a Page in a data column. It must stand outside the namespace.
Q_DECLARE_METATYPE(Page)

class TestTargetRules : public QObject {
    Q_OBJECT

    static void eachPage()
    {
        // This function isn't a slot, so Qt Test doesn't run it as a test. The page number becomes
        // the row's name, such as 186, and tells which page failed.
        QTest::addColumn<Page>("kind");
        for (const Page& page : pages)
            QTest::addRow("%d", page.id) << page;
    }

private Q_SLOTS:
    void keepsFigureAndSensitivityByArea_data() { eachPage(); }
    void keepsFigureAndSensitivityByArea()
    {
        QFETCH(Page, kind);
        const BoxAnswers boxes;
        const OpenRule open(kind);
        // Area 3 is drawn, area 0 cleared, area 1 only visited and area 2 never opened. One save
        // at the end must store the first two and leave the others alone.
        const AreaRuleBase before = open.base();
        open.choose(3);
        // Area 3 has no figure yet, so the one that is stored later can only come from the draw
        // button.
        QVERIFY(open.page->drawGraph->GetPoints().empty());
        open.find<QPushButton>("btn_draw")->click();
        open.find<QSlider>("hs_sensitive")->setValue(1);
        // Leaves area 3 before saving, so the page has to remember its figure and sensitivity.
        open.choose(0);
        open.find<QPushButton>("btn_clear")->click();
        open.choose(1);
        open.save();
        const AreaRuleBase after = open.base();
        // The new figure is a rectangle in the device's coordinates, from (2032, 938) to (6128,
        // 7253), with the corners in the order in which they are stored.
        const std::vector<QPoint> drawn = {{2032, 938}, {2032, 7253}, {6128, 7253}, {6128, 938}};
        QVERIFY(after.areas[3].valid);
        QCOMPARE(after.areas[3].points, drawn);
        QCOMPARE(after.areas[3].sensitivity, 1);
        QVERIFY(!after.areas[0].valid);
        // Clearing only marks the area as not valid. Its old corners stay in the record.
        QCOMPARE(after.areas[0].points, before.areas[0].points);
        QVERIFY(after.areas[1] == before.areas[1]);
        QVERIFY(after.areas[2] == before.areas[2]);
    }

    void keepsAreasOfOtherShapes()
    {
        const OpenRule open(plates, [](SimulatedDevice& device) {
            AreaRuleBase base = device.stored<AreaRuleBase>(plates.base, 0);
            // Six corners, some of them as near to the edge as 1 and 5. If the page stored them
            // again from its drawing, rounding or a forced rectangle would show.
            base.areas[0].points = {{1, 1}, {1, 900}, {500, 1100}, {900, 900}, {900, 1}, {500, 5}};
            base.areas[0].pointCount = 6;
            device.put(plates.base, 0, base);
        });
        const AreaRuleBase before = open.base();
        // Going away and back makes the page put the figure aside and show it again, which mustn't
        // count as an edit.
        open.choose(1);
        open.choose(0);
        open.save();
        QVERIFY(open.base() == before);
    }

    void areasGetTheCornersThatTheDeviceWants_data()
    {
        QTest::addColumn<int>("wanted");
        QTest::addColumn<int>("stored");
        for (const int corners : {3, 4, 5, 6, 10})
            QTest::addRow("%d", corners) << corners << corners;
        // A device that gives 0 as the number of corners gets four.
        QTest::newRow("not said") << 0 << 4;
    }
    void areasGetTheCornersThatTheDeviceWants()
    {
        QFETCH(int, wanted);
        QFETCH(int, stored);
        const OpenRule open(plates, [&](SimulatedDevice& device) {
            AreaRuleBase base = device.stored<AreaRuleBase>(plates.base, 0);
            // Changes only the number of corners wanted. Area 0 keeps its four points, which may
            // be more or fewer than that.
            for (DetectArea& area : base.areas)
                area.pointCount = wanted;
            base.areas[1].points = {{-1, -1}, {-1, INT_MIN}, {0, 0}, {0, 1}}; // nonsense may be anywhere
            device.put(plates.base, 0, base);
        });
        open.choose(3);
        open.find<QPushButton>("btn_draw")->click();
        // Must be taken before area 0 is chosen, because the graph then shows that area's figure
        // instead.
        const std::vector<QPoint> drawn = open.page->drawGraph->GetPoints();
        open.choose(0); // has four
        // The keys edit area 0. Only an edited figure is brought to the wanted number of corners:
        // with 6 wanted, its four become six.
        QTest::keyClick(open.page->drawGraph, Qt::Key_Space);
        QTest::keyClick(open.page->drawGraph, Qt::Key_Right);
        open.save();
        const std::vector<DetectArea> areas = open.base().areas;
        QVERIFY(areas[3].valid && areas[0].valid);
        QCOMPARE(int(areas[3].points.size()), stored);
        QCOMPARE(areas[3].points, drawn);
        QCOMPARE(int(areas[0].points.size()), stored);
    }

    void keepsTheThresholdWithoutAreas()
    {
        const OpenRule open(plates, [](SimulatedDevice& device) {
            AreaRuleBase base = device.stored<AreaRuleBase>(plates.base, 0);
            // Without areas there is nothing to draw or to give a sensitivity, but the threshold
            // belongs to the whole rule and must stay editable.
            base.areas.clear();
            device.put(plates.base, 0, base);
        });
        QVERIFY(!open.find<QSlider>("hs_sensitive")->isEnabled());
        QVERIFY(!open.find<QPushButton>("btn_draw")->isEnabled());
        QVERIFY(open.find<QSlider>("hs_sensitive_threshold")->isEnabled());
        open.find<QSlider>("hs_sensitive_threshold")->setValue(17);
        open.save();
        QCOMPARE(open.base().threshold, 17);
        // Saving mustn't invent areas that the device doesn't have.
        QVERIFY(open.base().areas.empty());
    }

    // A camera can do more than these records tell.
    void offersOnlyItsOwnActions()
    {
        for (const int id : {186, 191}) {
            const OpenPage open(SimulatedDevice::camera(), id);
            // isHidden() tells whether the box itself was hidden. isVisible() would also be false
            // because of a hidden parent.
            QVERIFY(!open.find<QCheckBox>("cb_smartLight")->isHidden());
            for (const char* other : {"cb_SmartFill", "cb_WarningLight", "cb_Whistle"})
                QVERIFY2(open.find<QCheckBox>(other)->isHidden(), other);
        }
    }

    void storesNothingOfAnotherChannel()
    {
        const OpenRule open(plates);
        const AreaRuleBase next = open.base(1);
        // This figure is drawn on channel 0 and never saved. Changing the channel must drop it, or
        // the save would write it to channel 1.
        open.find<QPushButton>("btn_draw")->click();
        open.find<QComboBox>("cb_channels")->setCurrentIndex(1);
        open.save();
        QVERIFY(open.base(1) == next);
    }

    void storesNoAreasWhenItRefusesActions_data() { eachPage(); }
    void storesNoAreasWhenItRefusesActions()
    {
        QFETCH(Page, kind);
        const BoxAnswers boxes;
        const OpenRule open(kind);
        const AreaRuleBase before = open.base();
        // A valid edit that goes along with a refused one. The actions must be checked before
        // anything is written, or the new sensitivity would be stored although the page reports a
        // failure.
        open.find<QSlider>("hs_sensitive")->setValue(5);
        open.find<QCheckBox>("cb_alarmout")->setChecked(true);
        open.save();
        QVERIFY(open.base() == before);
        QVERIFY(!open.alarm().action.linkage.link.alarmOutEnable);
        // The reason for the refusal follows the general failure text.
        QCOMPARE(open.note(), QString("K0645_SaveFailed, K6392_ActionAlarmTip"));
    }

    void leavesActionsThatWereNotRead()
    {
        // The alarm record can't be read, so the form has no true actions to show and locks their
        // group.
        const OpenRule open(plates, [](SimulatedDevice& device) { device.fail(plates.alarm, -1, 9); });
        QVERIFY(!open.find<QWidget>("groupBox_link")->isEnabled());
        open.find<QSlider>("hs_sensitive_threshold")->setValue(17);
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QCOMPARE(open.base().threshold, 17);
        // Writing the actions now would replace the device's unknown ones with whatever the form
        // holds. Reads are allowed, and the base record is still saved.
        for (const DeviceCall& call : open.device->calls(plates.alarm))
            QVERIFY(!call.writes);
    }

    void asksAboutConflicts_data()
    {
        eachPage();
    }
    void asksAboutConflicts()
    {
        QFETCH(Page, kind);
        BoxAnswers boxes;
        const OpenRule open(kind, [&](SimulatedDevice& device) {
            auto running = device.stored<SmartReject>(CgiItem::SmartReject, 0);
            // Face detection already runs on the channel, and the rule itself starts disabled, so
            // ticking its box is a real change.
            running.activeFunctions = SmartReject::Face;
            device.put(CgiItem::SmartReject, 0, running);
            auto base = device.stored<AreaRuleBase>(kind.base, 0);
            base.enable = false;
            device.put(kind.base, 0, base);
        });
        open.find<QCheckBox>("cb_enable")->setChecked(true);
        open.save();
        // Only the plate rule can run beside face detection. The other two pages show the message
        // and leave the rule off.
        const bool refused = kind.id != plates.id;
        QCOMPARE(boxes.texts, refused ? QStringList("K8556_CheckPedsVehi") : QStringList());
        QCOMPARE(open.base().enable, !refused);

        // One that runs already is none of the user's making.
        AreaRuleBase running = open.base();
        running.enable = true;
        open.device->put(kind.base, 0, running);
        // The form must first show the rule as running. Otherwise the save below would count as
        // switching it on.
        open.page->refreshData();
        // Forgets the first message, so that the comparison below covers only the second save.
        boxes.texts.clear();
        open.find<QCheckBox>("cb_email")->click();
        open.save();
        QCOMPARE(boxes.texts, QStringList());
        QVERIFY(!open.notesError());
    }

    void refusedSaveDoesNotSaySaved()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), 186);
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        // The first save left its success note on the page. The refused one has to remove it, or
        // the user would believe that the rule is stored.
        open.find<QCheckBox>("cb_enable")->click(); // conflicts with the rules that run
        open.save();
        QCOMPARE(boxes.texts.size(), 1);
        QCOMPARE(open.note(), QString());
    }

    void copiesWhatTheFormShows()
    {
        const OpenRule open(plates);
        const AreaRuleBase own = open.base();
        open.find<QSlider>("hs_sensitive_threshold")->setValue(3);
        open.find<QCheckBox>("cb_email")->setChecked(true);
        // Prepared before the click, because the dialog is answered while it's open.
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            dialog->findChild<channelsPanel*>()->setBtnCheck(5, true);
            dialog->accept();
        });
        open.find<QPushButton>("btn_copy")->click();
        QCOMPARE(open.base(5).threshold, 3);
        QVERIFY(open.base(5).areas == own.areas);
        QVERIFY(open.alarm(5).action.linkage.link.emailEnable);
        // The mask is copied as the form has it, with bit 0 set. It isn't moved to the target
        // channel, which would give 1 << 5 = 32.
        QCOMPARE(open.alarm(5).action.linkage.link.recordMask, quint64(1));
        // Copying sends the unsaved edits to channel 5 only, and the channel on display keeps its
        // stored record.
        QVERIFY(open.base() == own);
    }

    void periodsWithoutAPlaceAreRefused()
    {
        for (const int id : {186, 191}) {
            const OpenPage open(SimulatedDevice::recorder(), id);
            whenOpen<ShowTimePeriod>([](ShowTimePeriod* week) {
                week->schedule.days[Monday].clear();
                // Gives Monday seven separate periods, 0 to 1, 2 to 3 and so on up to 12 to 13,
                // which is more than the page accepts for saving.
                for (int hour = 0; hour < 14; hour += 2)
                    week->schedule.AddPeriod(Monday, {CJTTime::ofDay(hour), CJTTime::ofDay(hour + 1), ~0u});
                week->accept();
            });
            open.find<QPushButton>("btn_period")->click();
            open.device->clearCalls();
            open.save();
            QVERIFY(open.notesError());
            // Looks at the calls for every record, since a refused schedule mustn't leave the rule
            // half saved.
            for (const DeviceCall& call : open.device->calls())
                QVERIFY2(!call.writes, qPrintable(call.name));
        }
    }

    void comparesWithChosenLibraries()
    {
        const OpenPage open(SimulatedDevice::recorder(), 191);
        const auto boxes = open.find<QWidget>("widgetLPS")->findChildren<QCheckBox*>();
        QCOMPARE(boxes.size(), 4);
        auto* library = open.find<QComboBox>("comboBox_LP");
        library->setCurrentIndex(2);
        boxes[3]->setChecked(true);
        open.find<QCheckBox>("cb_email")->setChecked(true);
        auto* compares = open.find<QCheckBox>("checkBox_Enable");
        compares->click();
        open.device->clearCalls();
        open.save();
        QVERIFY(!compares->isChecked()); // as read again
        // Saving reads the page again, and the user's library must still be the chosen one
        // afterwards.
        QCOMPARE(library->currentIndex(), 2);
        // The actions are kept by the library's position in the list: index 2 in the box is record
        // 2.
        const auto alarm = open.device->stored<RuleAlarm>(CgiItem::LicencePlateCompareAlarm, 2);
        QVERIFY(alarm.action.linkage.link.emailEnable);
        const auto sent = open.device->calls(CgiItem::LicencePlateCompareBase).front().sent<PlateCompareBase>();
        QVERIFY(sent.libraries[3].selected);
        QCOMPARE(sent.libraries[3].libraryId, 4);
        // A library is selected by its number alone, and its name isn't sent back.
        QVERIFY(sent.libraries[3].libraryName.isEmpty());
    }

    void followsLibrariesThatAreGone()
    {
        const OpenPage open(SimulatedDevice::recorder(), 191);
        auto* library = open.find<QComboBox>("comboBox_LP");
        library->setCurrentIndex(3);
        // The handler captures this list by reference, so each change below alters what the next
        // refresh reads.
        std::vector<int> ids = {2, 4};
        open.device->handle(CgiItem::LicencePlateCompareBase, [&](const DeviceCall&, IJTConfig* in, IJTConfig* out) {
            // Without an input record the call is a read and gets the current list. A write is
            // only acknowledged.
            if (!in) {
                auto& compare = dynamic_cast<PlateCompareBase&>(*out);
                compare.libraries.resize(ids.size());
                for (std::size_t i = 0; i < ids.size(); ++i)
                    compare.libraries[i].libraryId = ids[i];
            }
            return DeviceResult::Ok;
        });
        open.page->refreshData();
        // The choice follows the library's number and not its position: number 4 was at index 3
        // and is now at index 1.
        QCOMPARE(library->currentIndex(), 1); // the same one
        ids = {1, 2};
        open.page->refreshData();
        // Number 4 is gone, so the page falls back to the first library.
        QCOMPARE(library->currentIndex(), 0);
        ids.clear();
        open.page->refreshData();
        QVERIFY(!open.find<QWidget>("groupBox_link")->isEnabled());
        open.device->clearCalls();
        open.save();
        // With no library left there is no record for the actions to go to. The page skips them
        // and still reports success.
        QVERIFY(open.device->calls(CgiItem::LicencePlateCompareAlarm).empty());
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
    }

    // Cameras do nothing where PTZ actions aren't offered.
    void storesActionsInTheirOwnForm()
    {
        RuleAlarm alarm;
        alarm.schedule.periodsPerDay = 2;
        const CJTPTZLink preset{CJTPTZLink::Preset, 7, 3};
        AlarmActions edited;
        edited.link.ptzLinks = {preset, {CJTPTZLink::Tour, 1, 99}};
        edited.schedule.AddPeriod(Monday, {CJTTime::ofDay(8), CJTTime::ofDay(9), 1 << MotionPeriod});
        alarm.store(edited);
        // Without the PTZ ability the record doesn't get an empty list but one default link, and
        // both edited ones are left out.
        QVERIFY(alarm.action.linkage.link.ptzLinks == std::vector<CJTPTZLink>(1));
        alarm.action.linkage.ability.ptz = true;
        alarm.store(edited);
        // With the ability the preset is stored unchanged, while the tour is still left out.
        QVERIFY(alarm.action.linkage.link.ptzLinks == std::vector<CJTPTZLink>{preset});
        // Only one period was added. The record fills the day up to periodsPerDay, so there are
        // two.
        QCOMPARE(alarm.schedule.week.GetPeriodCount(Monday), 2);
    }
};

QTEST_MAIN(TestTargetRules)
#include "test_targetrules.moc"
