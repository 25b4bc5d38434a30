// What cameras do at which time of the week.

#include "pages/ptz/taskday.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QRadioButton>
#include <QTableWidget>
#include <QTimeEdit>

namespace {

constexpr int TimedTasks = 182;

using Task = PtzTimingTask;
using Day = PtzTimingTaskDay;

// from and to are clock times written as one number, hours times 100 plus minutes: 1830 gives
// 18:30, 959 gives 9:59 and 5 gives 0:05.
Task task(int row, int from, int to, int mode = Task::AutoScan, int number = 0)
{
    return {row, mode, number, CJTTime::ofDay(from / 100, from % 100), CJTTime::ofDay(to / 100, to % 100)};
}

// The columns hold begin, end, mode and number, counted from 0. Widget has to fit the class that
// sits in the cell, or the cast gives a null pointer.
template <class Widget>
Widget* cell(const OpenPage& open, int row, int column)
{
    return qobject_cast<Widget*>(open.find<QTableWidget>("tableWidget")->cellWidget(row, column));
}

PtzTimingTaskRecord stored(const OpenPage& open, int channel = 0)
{
    return open.device->stored<PtzTimingTaskRecord>(CgiItem::TimingTask, channel);
}

std::shared_ptr<SimulatedDevice> withMonday(const Day& day)
{
    const auto device = SimulatedDevice::recorder();
    auto tasks = device->stored<PtzTimingTaskRecord>(CgiItem::TimingTask, 0);
    tasks.days[Monday] = day;
    device->put(CgiItem::TimingTask, 0, tasks);
    return device;
}

void click(const OpenPage& open, const char* button)
{
    open.find<QAbstractButton>(button)->click();
}

}

Q_DECLARE_METATYPE(PtzTimingTaskDay)

class TestTimedTasks : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void refusesTimes_data()
    {
        QTest::addColumn<Day>("day");
        QTest::addColumn<QString>("refusal");
        const QString order = "K4754_ErrMsgAboutTime";
        const QString overlap = "K3337_TimeIntervalCrossing";
        QTest::newRow("nothing") << Day() << "";
        // An end at 10:00 and a begin at 10:00 don't overlap, while in the next row 9:59 does.
        QTest::newRow("touching") << Day{task(0, 800, 1000), task(1, 1000, 1200)} << "";
        QTest::newRow("overlapping") << Day{task(0, 800, 1000), task(1, 959, 1200)} << overlap;
        QTest::newRow("inside") << Day{task(0, 900, 1000), task(1, 800, 1200)} << overlap;
        QTest::newRow("no length") << Day{task(0, 1000, 1000)} << order;
        // The third task ends before it begins, but the crossing of the first two is reported,
        // since it comes first.
        QTest::newRow("first fault") << Day{task(0, 800, 1000), task(1, 900, 1100), task(2, 5, 4)} << overlap;
    }
    void refusesTimes()
    {
        QFETCH(Day, day);
        QTEST(refusedTimes(day), "refusal");
        // Times that are on the device already are not refused, even when the same day fails as a
        // new one.
        QCOMPARE(refusedTimes(day, day), QString());
    }

    // Made elsewhere: over midnight, and two at once.
    void badTimesOfTheDeviceKeepNobodyFromOtherEdits()
    {
        const Day odd{task(0, 2200, 600), task(1, 800, 1000), task(2, 900, 1100)};
        Day edited = odd;
        // The added task is clear of the others, and the second one changes only its mode. With
        // its times as they were, its crossing with the third remains tolerated.
        edited.push_back(task(3, 1200, 1300));
        edited[1].mode = PtzTimingTask::FrameScan;
        QCOMPARE(refusedTimes(edited, odd), QString());
        // Now the added task begins at 10:30 and runs into the third, which lasts until 11:00. An
        // old fault excuses no new one.
        edited[3] = task(3, 1030, 1300);
        QCOMPARE(refusedTimes(edited, odd), QString("K3337_TimeIntervalCrossing"));
        edited[3] = task(3, 1300, 1200);
        QCOMPARE(refusedTimes(edited, odd), QString("K4754_ErrMsgAboutTime"));
    }

    void tellsDaysWithOneTask()
    {
        // No task at all counts as an all-day task with mode None. Otherwise it takes exactly one
        // task from 0:00 to 23:59, whatever its row: one minute less gives nothing.
        QCOMPARE(allDayTask({})->mode, int(Task::None));
        QCOMPARE(allDayTask({task(3, 0, 2359, Task::Tour, 4)})->number, 4);
        QVERIFY(!allDayTask({task(0, 1, 2359)}));
        QVERIFY(!allDayTask({task(0, 0, 2359), task(1, 0, 2359)}));
        QCOMPARE(allDay(task(3, 1, 2, Task::Tour, 4)), Day{task(0, 0, 2359, Task::Tour, 4)});
    }

    void givesEachTaskARow()
    {
        const Day odd = {task(4, 100, 200), task(4, 300, 400), task(-1, 500, 600), task(99, 700, 800)};
        const Day placed = tasksIn(taskRows(odd));
        // The first task to claim row 4 keeps it. The second one there and those in rows -1 and 99
        // move to the free rows 0, 1 and 2 in their order.
        QCOMPARE(placed, (Day{task(0, 300, 400), task(1, 500, 600), task(2, 700, 800), task(4, 100, 200)}));
        // Thirty tasks are more than there are rows, so the surplus is dropped.
        QCOMPARE(tasksIn(taskRows(Day(30, task(0, 100, 200)))).size(), std::size_t(Task().row + 10));
    }

    void savesAllDays()
    {
        const OpenPage open(SimulatedDevice::recorder(), TimedTasks);
        const PtzTimingTaskRecord before = stored(open);
        // radioButton_2 stands for tasks with times, radioButton for one task over the whole day.
        // The page picks between them by the day it shows.
        QVERIFY(open.find<QRadioButton>("radioButton_2")->isChecked());
        QCOMPARE(cell<QTimeEdit>(open, 0, 1)->time(), QTime(18, 30));
        cell<QTimeEdit>(open, 0, 0)->setTime(QTime(6, 15));
        click(open, "sunday");
        QVERIFY(open.find<QRadioButton>("radioButton")->isChecked());
        open.find<QComboBox>("cb_taskmode")->setCurrentIndex(Task::Pattern);
        // The numbers in the list start at 1, so index 2 stores 3.
        open.find<QComboBox>("cb_tasknum")->setCurrentIndex(2);
        open.save();
        QVERIFY(!open.notesError());
        const PtzTimingTaskRecord after = stored(open);
        QCOMPARE(after.days[Sunday], Day{task(0, 0, 2359, Task::Pattern, 3)});
        QCOMPARE(after.days[Monday][0].begin, CJTTime::ofDay(6, 15));
        QCOMPARE(after.days[Monday][1], before.days[Monday][1]);
        QCOMPARE(after.days[Tuesday], before.days[Tuesday]);
    }

    void keepsADayWithWrongTimesOpen()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), TimedTasks);
        cell<QTimeEdit>(open, 0, 1)->setTime(QTime(20, 0));
        click(open, "cb_friday");
        open.device->clearCalls();
        // Changing the day, copying and saving would each carry Monday's crossing further, so each
        // is refused and leaves Monday open with the wrong time.
        for (const char* button : {"tuesday", "ptn_copy", "ptn_save"}) {
            click(open, button);
            QVERIFY(open.find<QAbstractButton>("monday")->isChecked());
            QCOMPARE(cell<QTimeEdit>(open, 0, 1)->time(), QTime(20, 0));
        }
        QCOMPARE(boxes.texts, QStringList({"K3337_TimeIntervalCrossing", "K3337_TimeIntervalCrossing",
                                           "K3337_TimeIntervalCrossing"}));
        QCOMPARE(open.note(), QString("时间无效"));
        QVERIFY(open.device->calls().empty());

        cell<QTimeEdit>(open, 0, 1)->setTime(QTime(18, 0));
        open.save();
        QCOMPARE(stored(open).days[Monday][0].end, CJTTime::ofDay(18));
        // Friday was checked as a target, but the copy was refused, so it keeps its 18:30.
        QCOMPARE(stored(open).days[Friday][0].end, CJTTime::ofDay(18, 30));
    }

    void copiesADay()
    {
        const OpenPage open(SimulatedDevice::recorder(), TimedTasks);
        click(open, "wednesday");
        // A task set to None is dropped, so the first task is all that gets copied.
        cell<QComboBox>(open, 1, 2)->setCurrentIndex(Task::None);
        QVERIFY(!open.find<QWidget>("cb_wednesday")->isEnabled());
        click(open, "cb_selectall");
        QVERIFY(open.find<QCheckBox>("cb_sunday")->isChecked());
        click(open, "ptn_copy");
        open.save();
        for (const Day& day : stored(open).days)
            QCOMPARE(day, Day{task(0, 700, 1830, Task::Tour, 1)});
    }

    void copiesNoBadDayOfTheDevice()
    {
        const BoxAnswers boxes;
        const Day bad = {task(0, 800, 1000), task(1, 900, 1100)};
        const OpenPage open(withMonday(bad), TimedTasks);
        const Day before = stored(open).days[Friday];
        click(open, "cb_friday");
        click(open, "ptn_copy");
        QCOMPARE(boxes.texts, QStringList("K3337_TimeIntervalCrossing"));
        // Saving is allowed, as Monday is still as the device had it. Just the copy was refused,
        // which would have brought a new fault to Friday.
        open.save();
        QCOMPARE(stored(open).days[Friday], before);
        QCOMPARE(stored(open).days[Monday], bad);
    }

    void takesBackAnEditAfterCopyingIt()
    {
        const OpenPage open(SimulatedDevice::recorder(), TimedTasks);
        const Day before = stored(open).days[Monday];
        auto* end = cell<QTimeEdit>(open, 0, 1);
        const QTime usual = end->time();
        end->setTime(QTime(17, 0));
        click(open, "cb_friday");
        click(open, "ptn_copy");
        // Friday already has the 17:00. Monday has to return to what the device stored, so copying
        // must not make the edit permanent.
        end->setTime(usual);
        open.save();
        QCOMPARE(stored(open).days[Monday], before);
        QCOMPARE(stored(open).days[Friday][0].end, CJTTime::ofDay(17));
    }

    void eachChannelShowsItsDay()
    {
        const OpenPage open(SimulatedDevice::recorder(), TimedTasks);
        auto* channels = open.find<QComboBox>("cb_channel");
        click(open, "saturday");
        channels->setCurrentIndex(1);
        QVERIFY(open.find<QAbstractButton>("monday")->isChecked());
        // Switches Monday to one task for the whole day without choosing a mode, which stores a
        // day without tasks.
        open.find<QRadioButton>("radioButton")->click();
        open.save();
        QCOMPARE(stored(open, 1).days[Monday], Day());
        QCOMPARE(stored(open, 1).days[Saturday].size(), std::size_t(1));
        channels->setCurrentIndex(0);
        QVERIFY(open.find<QAbstractButton>("saturday")->isChecked());
    }

    void keepsWhatIsNotListed()
    {
        // The preset number 254 lies above the limit of 10 set below, so its box can select
        // nothing. An edit in row 4 must still write this task and the one with mode 15 back
        // unchanged.
        const Day odd = {task(2, 100, 200, Task::Preset, 254), task(3, 300, 400, 15, 9), task(4, 500, 600)};
        const OpenPage open(withMonday(odd), TimedTasks);
        auto tasks = stored(open);
        tasks.presetRange.max = 10;
        open.device->put(CgiItem::TimingTask, 0, tasks);
        open.page->refreshData();
        QCOMPARE(cell<QComboBox>(open, 2, 3)->currentIndex(), -1);
        cell<QTimeEdit>(open, 4, 1)->setTime(QTime(7, 0));
        open.save();
        QCOMPARE(stored(open).days[Monday], (Day{odd[0], odd[1], task(4, 500, 700)}));
    }

    void saysWhenSavingFailed()
    {
        const OpenPage open(SimulatedDevice::recorder(), TimedTasks);
        open.device->fail(CgiItem::TimingTask);
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed"));
        QVERIFY(open.notesError());
    }
};

QTEST_MAIN(TestTimedTasks)
#include "test_timedtasks.moc"
