/*
 * Drives the schedule editors the way a user would and compares the schedule they leave behind.
 * The tests find buttons and time fields by object name, act on them, and then turn a day's
 * periods into a short text for comparison. A dialog that opens from a click is served by a
 * handler given to whenOpen, which has to be registered before that click. The box responder and
 * the device context are shared by the whole program, so they are put back after each test.
 */
#include "dialogs/dayperiods.h"
#include "dialogs/timetableview.h"
#include "dialogs/weekschedule.h"
#include "page/commonwidget.h"
#include "page/customini.h"
#include "tests/support.h"

#include <QAbstractButton>
#include <QCheckBox>
#include <QPushButton>
#include <QTimeEdit>
#include <QtTest>

namespace {

// Takes whole hours and type numbers, so period(8, 10, {1, 2}) is 8:00 to 10:00 with types 1 and 2
// on. An empty list together with 0 and 0 makes a free place.
CJTTimePeriod period(int begin, int end, std::initializer_list<int> types)
{
    CJTTimePeriod result;
    result.begin = CJTTime::ofDay(begin);
    result.end = CJTTime::ofDay(end);
    for (const int type : types)
        result.SetEnable(type, true);
    return result;
}

// "8-10 14, 0-0 " for a period of two types and a free place.
QString textOf(const std::vector<CJTTimePeriod>& day)
{
    QStringList parts;
    for (const CJTTimePeriod& each : day) {
        // Only the hours are written, so a difference in minutes or seconds does not show in a
        // comparison.
        QString text = QString("%1-%2 ").arg(each.begin.hour).arg(each.end.hour);
        // Digits follow one another without a separator: "24" means types 2 and 4, not a number. A
        // period with none of the three keeps its trailing blank, which the expected texts must
        // contain.
        for (const int type : {1, 2, 4})
            text += each.IsEnabled(type) ? QString::number(type) : QString();
        parts << text;
    }
    // A day without periods becomes an empty string, while a day of free places does not; the
    // tests tell these two apart.
    return parts.join(", ");
}

// Searches the whole tree below the parent and returns null if neither name nor class fits. The
// callers use the result unchecked, so a renamed widget ends the test run with a crash.
template <class Widget>
Widget* child(QWidget* parent, const char* name)
{
    return parent->findChild<Widget*>(name);
}

void click(QWidget* dialog, const char* button)
{
    // Asking for the base class lets check boxes be clicked as well. A disabled button ignores
    // click(), and no mouse position or focus is involved.
    child<QAbstractButton>(dialog, button)->click();
}

// The smallest page that can be created: its refresh does nothing, so a test can use it as a
// parent without a device.
class Page : public CommonWidget {
public:
    void refreshData() override {}
};

} // namespace

class TestScheduleEditors : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void cleanup()
    {
        // Responders in these tests capture local variables by reference, so one that outlived its
        // test would write to variables that are gone.
        setBoxResponder(nullptr);
        deviceContext() = {};
    }

    void editsHoursOnTheTimeLine()
    {
        ShowTimePeriodWidget editor;
        editor.setDayCount(7);
        editor.setTypeEnabled(true, MotionPeriod);
        editor.setTypeEnabled(true, AlarmPeriod);
        editor.setCurrentType(AlarmPeriod);
        // Two free places: one for the first run of hours, the second for the part that is split
        // off later.
        editor.schedule.days[Monday] = {period(0, 0, {}), period(0, 0, {})};
        editor.showSchedule();
        editor.resize(800, 400);
        editor.show();

        auto* view = editor.findChild<TimeTableView*>();
        // Asks the view itself which cell lies under a pixel, so the test doesn't repeat the
        // layout. The first hit is the cell's top left corner, and 3 pixels more lead off its
        // edge. A cell that isn't found gives the point 0, 0.
        const auto pointFor = [&](int type, int hour) {
            for (int y = 0; y < view->height(); ++y) {
                for (int x = 0; x < view->width(); ++x) {
                    const auto cell = view->hitTest({x, y});
                    if (cell && cell->day == Monday && cell->type == type && cell->hour == hour)
                        return QPoint(x + 3, y + 3);
                }
            }
            return QPoint();
        };
        const auto& monday = editor.schedule.days[Monday];
        // Neither click may change anything: the first hits the row of a type that isn't the
        // current one, the second uses the wrong button.
        QTest::mouseClick(view, Qt::LeftButton, {}, pointFor(MotionPeriod, 8));
        QTest::mouseClick(view, Qt::RightButton, {}, pointFor(AlarmPeriod, 8));
        QCOMPARE(textOf(monday), QString("0-0 , 0-0 "));

        // Each hour that a drag passes changes once, however few points the mouse reports.
        QTest::mousePress(view, Qt::LeftButton, {}, pointFor(AlarmPeriod, 8));
        // The first point stays within hour 8 and must not switch it back; the second jumps to
        // hour 11, so 9 and 10 get no event of their own. Hours 8 to 11 are then on, which reads
        // as 8-12 because the end is exclusive.
        for (const QPoint& point : {pointFor(AlarmPeriod, 8) + QPoint(5, 0), pointFor(AlarmPeriod, 11)}) {
            QMouseEvent move(QEvent::MouseMove, point, Qt::NoButton, Qt::LeftButton, {});
            QApplication::sendEvent(view, &move);
        }
        QCOMPARE(textOf(monday), QString("8-12 2, 0-0 "));

        // The keys continue from hour 11, where the drag ended: Left goes to hour 10 and Space
        // switches it off. That cuts 8-12 into 8-10 and 11-12, and the second part takes the free
        // place.
        QTest::keyClick(view, Qt::Key_Left);
        QTest::keyClick(view, Qt::Key_Space);
        QCOMPARE(textOf(monday), QString("8-10 2, 11-12 2"));

        click(&editor, "btn_mondayclear");
        // Clearing a day switches the types off but leaves the hours of its places.
        QCOMPARE(textOf(monday), QString("8-10 , 11-12 "));
    }

    void editsADayAndCopiesIt()
    {
        CJTAlarmScheduleCfg schedule;
        schedule.days[Sunday] = {period(1, 2, {1}), period(3, 4, {1}), period(5, 6, {1})};
        schedule.days[Monday] = {period(8, 10, {1, 2})};
        schedule.days[Friday] = std::vector<CJTTimePeriod>(7, period(20, 21, {2, 4}));
        ShowTimePeriod week(schedule);
        // This dialog is confirmed without a change; the handler registered next serves the second
        // one.
        whenOpen<setTimePeriod2>([](QWidget* day) { click(day, "btn_ok"); });
        click(&week, "btn_set_1");
        whenOpen<setTimePeriod2>([](QWidget* day) {
            child<QTimeEdit>(day, "timeEdit_end1")->setTime(QTime(12, 0));
            click(day, "checkBox_friday");
            click(day, "btn_ok");
        });
        click(&week, "btn_set_2");
        QCOMPARE(textOf(week.schedule.days[Monday]), QString("8-12 12, 0-0 , 0-0 , 0-0 , 0-0 , 0-0 "));
        // The copy brings Monday's hours and type 1 to the first six places. Friday's own types 2
        // and 4 stay, and so does its seventh period, which the day dialog has no place for.
        QCOMPARE(textOf(week.schedule.days[Friday]),
                 QString("8-12 124, 0-0 24, 0-0 24, 0-0 24, 0-0 24, 0-0 24, 20-21 24"));
        QCOMPARE(textOf(week.schedule.days[Tuesday]), QString());
    }

    void refusesAPeriodThatEndsBeforeItBegins()
    {
        int warnings = 0;
        setBoxResponder([&](const BoxRequest& box) {
            ++warnings;
            // Any other question is answered with Cancel but still counted, so an unexpected box
            // makes the count below fail.
            return box.text == "K4754_ErrMsgAboutTime" ? QMessageBox::Yes : QMessageBox::Cancel;
        });
        CJTAlarmScheduleCfg schedule;
        setTimePeriod2 dialog(schedule, Monday, 1 << MotionPeriod, nullptr);
        dialog.show();
        // The third place ends at 0:00, so a begin of 1:00 puts it out of order. Nothing ticks its
        // box: an edited time is checked even while the period is off.
        child<QTimeEdit>(&dialog, "timeEdit_begin3")->setTime(QTime(1, 0));
        click(&dialog, "btn_ok");
        QCOMPARE(warnings, 1);
        QVERIFY(dialog.isVisible());
        // The refused dialog must not have written even the free places, or the text would hold
        // "0-0 ".
        QCOMPARE(textOf(schedule.days[Monday]), QString());
    }

    void aPeriodOverMidnightKeepsNobodyFromOtherEdits()
    {
        int warnings = 0;
        setBoxResponder([&](const BoxRequest&) {
            ++warnings;
            return QMessageBox::Yes;
        });
        CJTAlarmScheduleCfg schedule;
        // Two of these have no order: 22-6 is on, 12-11 is off. Both come with the schedule, and
        // as long as the user leaves them alone they must not block the change to the second
        // period.
        schedule.days[Monday] = {period(22, 6, {1}), period(8, 10, {1}), period(12, 11, {})};
        setTimePeriod2 dialog(schedule, Monday, 1 << MotionPeriod, nullptr);
        dialog.show();
        child<QTimeEdit>(&dialog, "timeEdit_end2")->setTime(QTime(9, 0));
        // Switching 12-11 on makes it the user's doing, hence the one warning. The second click
        // takes that back, and the same dialog can then be confirmed.
        click(&dialog, "checkBox_detect3");
        click(&dialog, "btn_ok");
        QVERIFY2(warnings == 1 && dialog.isVisible(), "a period that is switched on must have an order");
        click(&dialog, "checkBox_detect3");
        click(&dialog, "btn_ok");
        QCOMPARE(warnings, 1);
        QCOMPARE(textOf(schedule.days[Monday]), QString("22-6 1, 8-9 1, 12-11 , 0-0 , 0-0 , 0-0 "));
    }

    void fillsTheTimeInFocus()
    {
        CJTAlarmScheduleCfg schedule;
        // Hour 24 is the end of the day, which a time field can't hold; it is shown as 23:59:59.
        schedule.days[Monday] = {period(8, 24, {1})};
        setTimePeriod2 dialog(schedule, Monday, 1 << MotionPeriod, nullptr);
        dialog.show();
        // Keyboard focus needs an active window; without this, setFocus below would not make the
        // field the focused one.
        QApplication::setActiveWindow(&dialog);
        auto* end = child<QTimeEdit>(&dialog, "timeEdit_end1");
        QCOMPARE(end->time(), QTime(23, 59, 59));
        // The end field hasn't been focused yet, so the button fills the first begin time and
        // turns 8:00 into 0:00. Once the end has the focus, the same button gives the end of the
        // day.
        click(&dialog, "btn_defaultTime");
        QCOMPARE(child<QTimeEdit>(&dialog, "timeEdit_begin1")->time(), QTime(0, 0));
        end->setTime(QTime(9, 0));
        end->setFocus();
        click(&dialog, "btn_defaultTime");
        QCOMPARE(end->time(), QTime(23, 59, 59));
        // Only what is shown: the same second, typed, must not count as earlier.
        click(&dialog, "btn_curTime");
        // With milliseconds kept, a begin of 10:00:00.700 would lie after a typed end of
        // 10:00:00.000, although both look equal.
        QCOMPARE(end->time().msec(), 0);
    }

    void keepsPeriodsThatTheDeviceDoesNotUse()
    {
        deviceContext().abilityValid = true;
        deviceContext().ability.functions.set(FunctionOption::TwoPeriodsADay);
        CJTAlarmScheduleCfg schedule;
        // Six periods on a device that uses two: the dialog shows two rows, yet the four hidden
        // periods must come back unchanged when it is confirmed.
        schedule.days[Monday] = std::vector<CJTTimePeriod>(6, period(8, 10, {1}));
        setTimePeriod2 dialog(schedule, Monday, 1 << MotionPeriod, nullptr);
        dialog.show();
        QVERIFY(child<QTimeEdit>(&dialog, "timeEdit_begin2")->isVisible());
        QVERIFY(!child<QTimeEdit>(&dialog, "timeEdit_begin3")->isVisible());
        click(&dialog, "checkBox_detect1");
        click(&dialog, "btn_ok");
        QCOMPARE(textOf(schedule.days[Monday]), QString("8-10 , 8-10 1, 8-10 1, 8-10 1, 8-10 1, 8-10 1"));
    }

    void changesTheCallersScheduleOnlyWhenConfirmed()
    {
        Page page;
        CJTAlarmScheduleCfg schedule;
        // The cancelled round has to come first, while the schedule is still empty; after a
        // confirmed one it would find the period already there.
        for (const bool confirmed : {false, true}) {
            whenOpen<ShowTimePeriod>([=](ShowTimePeriod* week) {
                week->schedule.days[Monday] = {period(8, 10, {1})};
                click(week, confirmed ? "btn_ok" : "btn_cancel");
            });
            QCOMPARE(editSchedule(&page, schedule), confirmed);
            QCOMPARE(textOf(schedule.days[Monday]), QString(confirmed ? "8-10 1" : ""));
        }
    }

    // Rather than dropping some and saying that all is saved.
    void pagesRefuseMorePeriodsThanTheDeviceKeeps_data()
    {
        QTest::addColumn<int>("page");
        QTest::addColumn<bool>("copies");
        QTest::newRow("network input") << 183 << false;
        QTest::newRow("white light") << 193 << false;
        QTest::newRow("white light, copied") << 193 << true;
        QTest::newRow("people counting") << 135 << false;
        QTest::newRow("crowd density") << 136 << false;
        QTest::newRow("heat map") << 195 << false;
        QTest::newRow("face comparison") << 180 << false;
        QTest::newRow("bodies") << 186 << false;
        QTest::newRow("bodies, copied") << 186 << true;
        QTest::newRow("plate comparison") << 191 << false;
    }
    void pagesRefuseMorePeriodsThanTheDeviceKeeps()
    {
        QFETCH(int, page);
        QFETCH(bool, copies);
        const OpenPage open(SimulatedDevice::recorder(), page);
        const auto addPeriods = [](CJTAlarmScheduleCfg& schedule) {
            schedule.days[Tuesday].clear();
            // Hours 0, 2 and so on up to 12 give seven periods, one more than the six places that
            // the day dialog writes.
            for (int hour = 0; hour < 14; hour += 2)
                schedule.AddPeriod(Tuesday, period(hour, hour + 1, {MotionPeriod}));
        };
        // Some pages hold the week editor themselves; the others open it as a dialog from a button
        // with one of two names.
        if (auto* week = open.page->findChild<ShowTimePeriodWidget*>()) {
            addPeriods(week->schedule);
        } else {
            whenOpen<ShowTimePeriod>([&](ShowTimePeriod* dialog) {
                addPeriods(dialog->schedule);
                dialog->accept();
            });
            open.page->findChildren<QAbstractButton*>(QRegularExpression("^btn_(p|disarmingP)eriod$")).first()->click();
        }
        open.device->clearCalls();
        if (copies)
            open.find<QAbstractButton>("btn_copy")->click();
        else
            open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed, errMsgInvalidPeriod"));
        // Reading from the device is allowed here; a single write would mean that part of the
        // schedule was sent before the refusal.
        for (const DeviceCall& call : open.device->calls())
            QVERIFY2(!call.writes, qPrintable(call.name));
    }

    void survivesTheEndOfThePage()
    {
        QPointer<Page> page = new Page;
        auto* editor = new ShowTimePeriodWidget(page);
        editor->setDayCount(7);
        editor->showSchedule();
        // The page retires while the day dialog still runs inside the editor's click handler. It
        // has to outlive that handler, so its deletion is deferred and carried out by the posted
        // events below.
        whenOpen<setTimePeriodWidget>([page](QWidget*) { page->retire(); });
        click(editor, "btn_mondayperiod");
        QVERIFY(page);
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QVERIFY(!page);
    }

    void readsCustomValuesOfTheCurrentDirectory()
    {
        const QString before = QDir::currentPath();
        QTemporaryDir folder;
        QFile file(folder.filePath("custom.ini"));
        QVERIFY(file.open(QIODevice::WriteOnly));
        file.write("[Name]\nCustomType=Caf\xc3\xa9\n");
        file.close();
        QCOMPARE(customValue("Name/CustomType", "usual").toString(), QString("usual"));
        QVERIFY(QDir::setCurrent(folder.path()));
        const QString value = customValue("Name/CustomType", "usual").toString();
        // Set back before the comparison, because a failing QCOMPARE leaves the function at once
        // and later tests would run in the removed folder.
        QDir::setCurrent(before);
        QCOMPARE(value, QString::fromUtf8("Caf\xc3\xa9"));
    }

    // A day may have come with it from the device; other days get it by the user's doing.
    void aPeriodWithoutOrderIsNotCopiedToOtherDays()
    {
        const BoxAnswers boxes;
        CJTAlarmScheduleCfg schedule;
        // The same 22-6 that may stay on Monday in the midnight test is refused here as soon as
        // Tuesday is ticked.
        schedule.days[Monday] = {{CJTTime::ofDay(22), CJTTime::ofDay(6), 1 << MotionPeriod}};
        setTimePeriod2 dialog(schedule, Monday, 1 << MotionPeriod, nullptr);
        dialog.show();
        dialog.findChild<QCheckBox*>("checkBox_tuesday")->click();
        dialog.findChild<QPushButton*>("btn_ok")->click();
        QCOMPARE(boxes.texts, QStringList("K4754_ErrMsgAboutTime"));
        QVERIFY(schedule.days[Tuesday].empty());
    }
};

QTEST_MAIN(TestScheduleEditors)
#include "test_scheduleeditors.moc"
