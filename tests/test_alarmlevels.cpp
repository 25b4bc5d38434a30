/*
 * Drives the settings pages for people counting and for gatherings, which share three alarm
 * levels, against a simulated recorder. A page test usually opens a page, works its widgets by
 * object name, saves, and then compares what the device stored or which calls it received.
 * Failures and settings prepared before the page opens shape its first reading, while those
 * prepared afterwards act only on later calls, so their place in a test matters. The rule for
 * correcting thresholds is also tested alone, without a page.
 */
#include "pages/heatmap/alarmlevels.h"
#include "pages/heatmap/triggerdialog.h"
#include "platform/kit/drawgraph.h"
#include "platform/kit/edits.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QDialogButtonBox>
#include <QPushButton>
#include <QTimeEdit>

// Data columns hold their values as QVariant, so the type must be known to the meta-type system,
// and the macro has to stand outside any namespace.
Q_DECLARE_METATYPE(Thresholds)

namespace {

constexpr int People = 135;
constexpr int Crowd = 136;

// Sends real key events and ends with Return, because setText() would emit neither textEdited nor
// returnPressed and a page reacting to them would correct nothing.
void type(QLineEdit* edit, const char* text)
{
    edit->setFocus();
    edit->selectAll();
    QTest::keyClicks(edit, text);
    QTest::keyClick(edit, Qt::Key_Return);
}

// Relies on the accepting button being the first that buttons() returns, and on the dialog having
// a button box at all.
void confirm(TriggerDlg* dialog)
{
    dialog->findChild<QDialogButtonBox*>()->buttons().front()->click();
}

}

class TestAlarmLevels : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void correctsThresholds_data()
    {
        QTest::addColumn<Thresholds>("typed");
        QTest::addColumn<int>("edited");
        QTest::addColumn<int>("right");
        const auto row = [](Thresholds typed, int edited, int right) {
            QTest::addRow("%d %d %d, %d", typed[0], typed[1], typed[2], edited) << typed << edited << right;
        };
        row({10, 20, 30}, 0, 10);
        // Levels must rise strictly, so 20 below a neighbour of 20 becomes 20 - 1 = 19.
        row({20, 20, 30}, 0, 19);
        // The lower limit of 1 wins over the strict order: 1 - 1 would be 0, so the two levels
        // stay equal.
        row({1, 1, 30}, 0, 1);
        row({10, 5, 30}, 1, 11);
        row({10, 35, 30}, 1, 29);
        // Nothing fits between 29 and 30. The upper neighbour decides, giving 30 - 1 = 29, equal
        // to the lower one.
        row({29, 5, 30}, 1, 29);
        row({10, 39, 30}, 2, 40);
        row({10, 20, 55}, 2, 40);
        row({10, 20, 15}, 2, 21);
        // The neighbours may hold extreme values. Adding 1 to INT_MAX, or taking 1 from INT_MIN in
        // the next row, would overflow, yet the result has to stay in range.
        row({INT_MAX, 5, 30}, 1, 29);
        row({5, INT_MIN, 30}, 0, 1);
    }
    void correctsThresholds()
    {
        QFETCH(Thresholds, typed);
        QFETCH(int, edited);
        QFETCH(int, right);
        const Thresholds result = corrected(typed, LevelRule::Level(edited));
        QCOMPARE(result[std::size_t(edited)], right);
    }

    void correctsWhatIsTyped_data()
    {
        QTest::addColumn<int>("id");
        QTest::newRow("people") << People;
        QTest::newRow("crowd") << Crowd;
    }
    // Runs the same edits on both pages. 55 is cut to the highest threshold of 40, 25 drops to 19
    // because the major level holds 20, and an interval of 75 is cut to 60.
    void correctsWhatIsTyped()
    {
        QFETCH(int, id);
        const OpenPage open(SimulatedDevice::recorder(), id);
        auto* critical = open.find<QLineEdit>("m_edCriticalAlarm");
        type(critical, "55");
        QCOMPARE(critical->text(), QString("40"));
        auto* minor = open.find<QLineEdit>("m_edMinorAlarm");
        type(minor, "25");
        QCOMPARE(minor->text(), QString("19"));
        auto* interval = open.find<QLineEdit>("m_edReportInterval");
        type(interval, "75");
        QCOMPARE(interval->text(), QString("60"));
        // Emptied without a Return, so the save itself meets a field that holds no number.
        open.find<QLineEdit>("m_edMajorAlarm")->clear();
        open.save();
        // Takes over the levels and the interval that both configurations have, so one set of
        // checks serves both pages.
        LevelRule stored;
        if (id == People)
            stored = open.device->stored<PeopleCountingConfig>(CgiItem::PeopleCountingConfig, 0);
        else
            stored = open.device->stored<GatheringDetectConfig>(CgiItem::GatheringDetectConfig, 0);
        QCOMPARE(stored.levels[0].threshold, 19);
        QCOMPARE(stored.levels[1].threshold, 20); // an emptied one stays
        QCOMPARE(stored.levels[2].threshold, 40);
        QCOMPARE(stored.reportInterval, 60);
    }

    // A level needs those below it: ticking critical also ticks minor and major, and unticking
    // major takes critical away but leaves minor. With the levels on, the counting type is forced
    // to index 2 and locked.
    void buildsLevelsOnEachOther()
    {
        const OpenPage open(SimulatedDevice::recorder(), People);
        auto* minor = open.find<QCheckBox>("m_ckMinorAlarm");
        auto* major = open.find<QCheckBox>("m_ckMajorAlarm");
        auto* critical = open.find<QCheckBox>("m_ckCriticalAlarm");
        auto* counted = open.find<QComboBox>("m_cbCountingType");
        minor->click();
        QVERIFY(!major->isChecked());
        QVERIFY(counted->isEnabled());
        // Moves the choice away from index 2 first, so that the check below can only pass if
        // ticking critical changed it.
        counted->setCurrentIndex(0);
        critical->click();
        QVERIFY(minor->isChecked() && major->isChecked());
        QVERIFY(!counted->isEnabled());
        QCOMPARE(counted->currentIndex(), 2);
        major->click();
        QVERIFY(minor->isChecked() && !critical->isChecked());
        open.save();
        const auto stored = open.device->stored<PeopleCountingConfig>(CgiItem::PeopleCountingConfig, 0);
        QCOMPARE(stored.countingType, int(PeopleCountingConfig::Total));
        QVERIFY(stored.levels[0].enable && !stored.levels[1].enable && !stored.levels[2].enable);
    }

    // A device may count further than a user can type.
    void aLookAtAThresholdKeepsIt()
    {
        const auto device = SimulatedDevice::recorder();
        auto config = device->stored<PeopleCountingConfig>(CgiItem::PeopleCountingConfig, 0);
        // These lie above the 40 that a typed threshold is cut to, so a correction run by mistake
        // would show in the stored values.
        config.levels = {{{true, 50}, {true, 60}, {true, 70}}};
        device->put(CgiItem::PeopleCountingConfig, 0, config);
        const OpenPage open(device, People);
        // Return without a change of text must not start the correction.
        for (const char* field : {"m_edMinorAlarm", "m_edMajorAlarm", "m_edCriticalAlarm"})
            QTest::keyClick(open.find<QLineEdit>(field), Qt::Key_Return);
        open.save();
        const auto stored = device->stored<PeopleCountingConfig>(CgiItem::PeopleCountingConfig, 0);
        for (std::size_t level = 0; level < 3; ++level)
            QCOMPARE(stored.levels[level].threshold, config.levels[level].threshold);
    }

    // A save writes configuration, overlay and schedule in this order and ends at the first error.
    // If the overlay fails (failing = 1), two calls are seen, the good one and the failed one, and
    // the schedule is not attempted.
    void stopsAtTheFirstFailure()
    {
        const CgiItem order[] = {CgiItem::PeopleCountingConfig, CgiItem::PeopleCountingOsd,
                                 CgiItem::PeopleCountingSchedule};
        for (int failing = 0; failing < 3; ++failing) {
            const OpenPage open(SimulatedDevice::recorder(), People);
            // Drops the calls made while the page was opening, which would spoil the count.
            open.device->clearCalls();
            open.device->fail(order[failing]);
            open.save();
            QVERIFY(open.notesError());
            QCOMPARE(int(open.device->calls().size()), failing + 1);
        }
    }

    // The button for clearing counters sends the overlay settings at once, with the position taken
    // from the picture and the time from its field, but only after a Yes. A later ordinary save
    // must not repeat the order to clear.
    void takesTheCounterFromThePicture()
    {
        const OpenPage open(SimulatedDevice::recorder(), People);
        open.find<QPushButton>("m_btnClean")->click();
        DARED::DrawGraph* view = open.page->drawGraph;
        const CJTPosition box = view->GetRect();
        // Moves the box to another corner and keeps its width and height.
        view->DrawRect({3000, 4000, 3000 + box.right - box.left, 4000 + box.bottom - box.top}, "#OSD#", true);
        // The stored position is compared with what the view reports after the move, not with the
        // numbers asked for.
        const CJTPosition moved = view->GetRect();
        open.find<QTimeEdit>("m_tedResetCounter")->setTime(QTime(1, 2, 3));
        const auto stored = [&] { return open.device->stored<PeopleCountingOsd>(CgiItem::PeopleCountingOsd, 0); };
        auto* clear = open.find<QPushButton>("m_btnClearData");
        BoxAnswers boxes(QMessageBox::No);
        clear->click();
        QVERIFY(!stored().clearCounters);
        boxes.answer = QMessageBox::Yes;
        clear->click();
        QVERIFY(stored().clearCounters);
        QCOMPARE(stored().osdPosition, QPoint(moved.left, moved.top));
        // 1 * 3600 + 2 * 60 + 3 = 3723 seconds since midnight.
        QCOMPARE(stored().resetTime, 3723);
        open.save();
        QVERIFY(!stored().clearCounters);
        const auto config = open.device->stored<PeopleCountingConfig>(CgiItem::PeopleCountingConfig, 0);
        QVERIFY(!config.lineExists);
    }

    // One failed part makes the whole reading of channel 3 incomplete. Saving or clearing would
    // then send values belonging to another channel, so neither may make a single call.
    void writesNothingOfAChannelThatWasNotRead()
    {
        const OpenPage open(SimulatedDevice::recorder(), People);
        open.device->fail(CgiItem::PeopleCountingSchedule, -1, 1);
        open.page->showChannel(3);
        open.device->clearCalls();
        open.save();
        open.find<QPushButton>("m_btnClearData")->click();
        QVERIFY(open.device->calls().empty());
    }

    void clearsTheArea()
    {
        const OpenPage open(SimulatedDevice::recorder(), Crowd);
        const auto stored = [&] {
            return open.device->stored<GatheringDetectConfig>(CgiItem::GatheringDetectConfig, 0);
        };
        open.find<QPushButton>("m_btnClean")->click();
        open.save();
        QVERIFY(!stored().areaExists);
        QCOMPARE(stored().areaPoints[0], QPoint());
        // One click is enough for an area to exist again, with no strokes in the picture.
        open.find<QPushButton>("m_btnDraw")->click();
        open.save();
        QVERIFY(stored().areaExists);
        QCOMPARE(stored().areaPoints[2], QPoint(6128, 7253));
    }

    void editsActionsByLevel_data()
    {
        QTest::addColumn<int>("id");
        QTest::addColumn<int>("level");
        QTest::addColumn<CgiItem>("item");
        QTest::newRow("people, major") << People << 1 << CgiItem::PeopleCountingLink;
        // Level 3 is the process button, which has its own item and is written with sub key -1
        // instead of a level.
        QTest::newRow("people, process") << People << 3 << CgiItem::PeopleCountingEventHandler;
        QTest::newRow("crowd, critical") << Crowd << 2 << CgiItem::GatheringDetectLink;
        QTest::newRow("crowd, process") << Crowd << 3 << CgiItem::GatheringDetectEventHandler;
    }
    void editsActionsByLevel()
    {
        QFETCH(int, id);
        QFETCH(int, level);
        QFETCH(CgiItem, item);
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), id);
        CgiAbility ability = open.device->stored<CgiAbility>(CgiItem::Ability, -1);
        ability.buzzer = false;
        // Changed after the page was opened, so the dialog has to ask for the ability itself to
        // hide the buzzer.
        open.device->put(CgiItem::Ability, -1, ability);
        open.device->clearCalls();
        // Prepared before the click, since the dialog is worked while it is open.
        whenOpen<TriggerDlg>([](TriggerDlg* dialog) {
            QVERIFY(dialog->findChild<QWidget*>("cb_beep")->isHidden());
            auto* outputs = dialog->findChild<QCheckBox*>("cb_alarmout");
            // Alarm output is ticked with no output selected, so the first confirmation is refused
            // with a tip and the dialog stays. Unticking it again lets the second one through.
            outputs->click();
            confirm(dialog);
            QVERIFY(dialog->isVisible());
            outputs->click();
            dialog->findChild<QCheckBox*>("cb_email")->click();
            confirm(dialog);
        });
        const QString button = level == TriggerDlg::Process ? "m_btnTriggerProcess" : QString("editButton_%1").arg(level);
        open.find<QPushButton>(button.toUtf8().constData())->click();
        QCOMPARE(boxes.texts, (QStringList{"K6392_ActionAlarmTip", "K0646_SaveSuccess"}));
        const std::vector<DeviceCall> calls = open.device->calls(item);
        const auto written =
            std::find_if(calls.begin(), calls.end(), [](const DeviceCall& call) { return call.writes; });
        QVERIFY(written != calls.end());
        QCOMPARE(written->cgi->subKey, level == TriggerDlg::Process ? -1 : level);
        QVERIFY(written->sent<TriggerAction>().linkage.link.emailEnable);
        // Hiding the buzzer on screen must not change the ability carried inside the action that
        // is sent back.
        QVERIFY(written->sent<TriggerAction>().linkage.ability.buzzer);
        QVERIFY(!calls.back().writes); // read again
    }

    void offersTheProcessWhereThereIsOne()
    {
        for (const bool uvr : {true, false}) {
            const auto device = SimulatedDevice::recorder();
            auto info = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
            info.uvr = uvr;
            device->put(JTDeviceIoCode::GetDeviceInfo, info);
            const OpenPage open(device, People);
            QCOMPARE(open.find<QPushButton>("m_btnTriggerProcess")->isHidden(), uvr);
        }
    }

    // The page itself was read well, and only the reading of the dialog fails. Confirming must
    // report an error instead of writing defaults over the stored actions, and the dialog is then
    // closed by hand.
    void confirmsNoActionsThatWereNotRead()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), People);
        open.device->fail(CgiItem::PeopleCountingLink);
        open.device->clearCalls();
        whenOpen<TriggerDlg>([](TriggerDlg* dialog) {
            confirm(dialog);
            dialog->reject();
        });
        open.find<QPushButton>("editButton_0")->click();
        QCOMPARE(boxes.texts, QStringList("K0645_SaveFailed"));
        for (const DeviceCall& call : open.device->calls())
            QVERIFY(!call.writes);
    }
};

QTEST_MAIN(TestAlarmLevels)
#include "test_alarmlevels.moc"
