/*
 * Checks the schedule editing functions by writing each day as a short text and comparing the text
 * of the result. Rows go through dayOf into a list of periods, the function under test changes
 * that list, and textOf or cgiTextOf turns it back into text. Data functions fill tables for the
 * insert, merge, cut and CGI tests, while the toggle tests build their days themselves. Since
 * comparisons are of text, expected values must be spelled exactly as the printing helpers spell
 * them, including the order of places.
 */
#include "dialogs/scheduleedit.h"

#include <QtTest>

namespace {

CJTTime timeOf(const QString& text)
{
    // QTime has no hour 24, so the end of the day has to be built directly. Parsing it would give
    // an invalid time whose hour is -1.
    if (text == "24:00")
        return CJTTime::ofDay(24);
    const QTime time = QTime::fromString(text, text.size() > 5 ? "HH:mm:ss" : "HH:mm");
    return CJTTime::ofDay(time.hour(), time.minute(), time.second());
}

// "08:00-10:00 14, free" is a period for the types 1 and 4, then a free place.
DayPeriods dayOf(const QString& text)
{
    // An empty text gives a day without any places, which is different from "free", a day with one
    // empty place.
    DayPeriods day;
    for (const QString& part : text.split(", ", Qt::SkipEmptyParts)) {
        CJTTimePeriod period;
        // A free place stays as its constructor made it, with no times or types set here.
        if (part != "free") {
            period.begin = timeOf(part.section(' ', 0, 0).section('-', 0, 0));
            period.end = timeOf(part.section(' ', 0, 0).section('-', 1));
            // Each digit after the space is a type of its own, so "124" enables 1, 2 and 4. With
            // no space the section is empty and the period has times but no type.
            for (const QChar type : part.section(' ', 1))
                period.SetEnable(type.digitValue(), true);
        }
        day.push_back(period);
    }
    return day;
}

QString textOf(const CJTTime& time)
{
    // Seconds appear only when they aren't zero, so expected texts must say "09:30" and not
    // "09:30:00".
    return QTime(time.hour, time.minute, time.second).toString(time.second ? "HH:mm:ss" : "HH:mm");
}

QString textOf(const DayPeriods& day)
{
    QStringList parts;
    for (const CJTTimePeriod& period : day) {
        QString types;
        // Types come out in this fixed order, so a row must say "12" and never "21".
        for (const int type : {1, 2, 4})
            types += period.IsEnabled(type) ? QString::number(type) : QString();
        // Times are ignored when none of the three types is enabled, so a cleared period reads as
        // free even if it still holds its old times.
        parts << (types.isEmpty() ? "free" : textOf(period.begin) + '-' + textOf(period.end) + ' ' + types);
    }
    return parts.join(", ");
}

// Here a period without a type is off, and only one without length is free.
QString cgiTextOf(const DayPeriods& day)
{
    QStringList parts;
    for (const CJTTimePeriod& period : day) {
        const QString span = textOf(period.begin) + '-' + textOf(period.end);
        // The 1 stands for any enabled type here. Equal times are tested first, so a period
        // without length reads as free even with a type enabled.
        parts << (period.begin == period.end ? "free" : period.IsHaveAnyEnable() ? span + " 1" : span);
    }
    return parts.join(", ");
}

} // namespace

class TestSchedule : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void inserts_data()
    {
        QTest::addColumn<QString>("before");
        QTest::addColumn<QString>("span");
        QTest::addColumn<int>("places");
        QTest::addColumn<QString>("after"); // empty: refused
        // The default of 6 exceeds the length of every day in this table, so only rows that pass
        // their own number test the limit.
        const auto add = [](const char* name, const char* before, const char* span, const char* after, int places = 6) {
            QTest::newRow(name) << before << span << places << after;
        };
        add("day without places", "", "10:00-11:00 1", "");
        add("free place", "08:00-09:00 1, free", "10:00-11:00 1", "08:00-09:00 1, 10:00-11:00 1");
        add("touches the end", "08:00-10:00 1, free", "10:00-11:00 1", "08:00-11:00 1, free");
        add("touches the begin", "08:00-10:00 1, free", "07:00-08:00 1", "07:00-10:00 1, free");
        add("whole end of the day", "22:00-23:00 1", "23:00-23:59:59 1", "22:00-23:59:59 1");
        // The new period takes the free first place although a later one overlaps it. Inserting
        // doesn't merge the two.
        add("free place before the one it overlaps", "free, 12:00-13:00 2, 10:00-12:00 1", "11:00-13:00 1",
            "11:00-13:00 1, 12:00-13:00 2, 10:00-12:00 1");
        add("same span of another type", "10:00-11:00 2, free", "10:00-11:00 1", "10:00-11:00 12, free");
        add("other span of another type", "10:00-12:00 2, free", "10:00-11:00 1", "10:00-12:00 2, 10:00-11:00 1");
        // Type 4 must keep its old span, so type 1 is taken out and its widened 08:00-11:00 needs
        // a place of its own. The next row has none and is refused.
        add("taken from a shared period", "08:00-10:00 14, free", "10:00-11:00 1", "08:00-10:00 4, 08:00-11:00 1");
        add("shared period, no place left", "08:00-10:00 14", "10:00-11:00 1", "");
        add("no place", "08:00-09:00 1, 12:00-13:00 1", "10:00-11:00 1", "");
        add("free place beyond those in use", "08:00-09:00 1, 12:00-13:00 1, free", "10:00-11:00 1", "", 2);
        add("two places, later ones kept", "08:00-09:00 1, free, 15:00-16:00 1", "10:00-11:00 1",
            "08:00-09:00 1, 10:00-11:00 1, 15:00-16:00 1", 2);
    }
    void inserts()
    {
        QFETCH(QString, before);
        QFETCH(QString, span);
        QFETCH(int, places);
        QFETCH(QString, after);
        DayPeriods day = dayOf(before);
        QCOMPARE(insertPeriod(day, MotionPeriod, dayOf(span).front(), places), !after.isEmpty());
        // A refused insert must leave the day as it was, so the expected text is then the one it
        // started from.
        QCOMPARE(textOf(day), after.isEmpty() ? before : after);
    }

    void merges_data()
    {
        QTest::addColumn<QString>("before");
        QTest::addColumn<QString>("after");
        // One second between end and begin is enough to keep periods apart.
        QTest::newRow("apart") << "08:00-09:00 1, 09:00:01-10:00 1" << "08:00-09:00 1, 09:00:01-10:00 1";
        QTest::newRow("touching, later first") << "10:00-12:00 1, free, 08:00-10:00 1" << "08:00-12:00 1, free, free";
        QTest::newRow("inside") << "10:00-11:00 1, 08:00-12:00 1" << "08:00-12:00 1, free";
        // Overlapping periods join only if their types match. The next row shows the other way to
        // join: equal spans unite their types, 1 and 24 giving 124.
        QTest::newRow("other types") << "08:00-10:00 1, 09:00-11:00 12" << "08:00-10:00 1, 09:00-11:00 12";
        QTest::newRow("same span") << "08:00-10:00 1, 08:00-10:00 24" << "08:00-10:00 124, free";
        // The third period stays separate although it touches the widened 08:00-12:00, so one call
        // doesn't promise a fully merged day.
        QTest::newRow("chain") << "08:00-10:00 1, 10:00-12:00 1, 12:00-14:00 1"
                               << "08:00-12:00 1, free, 12:00-14:00 1";
        // The joined period keeps the latest end: 14:00 from the second must not shrink to 12:00
        // from the third.
        QTest::newRow("shorter one last") << "08:00-10:00 1, 09:00-14:00 1, 09:30-12:00 1"
                                          << "08:00-14:00 1, free, free";
        // Once the first period has grown to 08:00-14:00, its former span no longer counts as
        // equal to the third's, so type 2 must not be added to it.
        QTest::newRow("widened, then the old span of another type") << "08:00-10:00 1, 09:00-14:00 1, 08:00-10:00 2"
                                                                    << "08:00-14:00 1, free, 08:00-10:00 2";
    }
    void merges()
    {
        QFETCH(QString, before);
        DayPeriods day = dayOf(before);
        mergePeriods(day);
        QTEST(textOf(day), "after");
    }

    void cuts_data()
    {
        QTest::addColumn<QString>("before");
        QTest::addColumn<int>("hour");
        QTest::addColumn<QString>("after"); // empty: refused
        QTest::addColumn<int>("places");
        const auto add = [](const char* name, const char* before, int hour, const char* after, int places = 6) {
            // Values must be streamed in the order of the addColumn calls, which here puts the
            // number of places last.
            QTest::newRow(name) << before << hour << after << places;
        };
        add("inside", "08:00-12:00 1, free", 10, "08:00-10:00 1, 11:00-12:00 1");
        add("inside, no place", "08:00-12:00 1", 10, "");
        // The first period is cut to 11:00-11:30 and the second leaves 08:00-10:00 and
        // 11:00-12:00. That remainder absorbs 11:00-11:30, so no free place is needed.
        add("remainder joins another", "10:30-11:30 1, 08:00-12:00 1", 10, "11:00-12:00 1, 08:00-10:00 1");
        // The second period would lose type 1 before the third turns out to need a place. The
        // refusal must undo that earlier change too.
        add("no place, after another was cut", "14:00-15:00 2, 10:15-10:30 12, 08:00-12:00 1", 10, "");
        add("end", "08:00-10:30 1", 10, "08:00-10:00 1");
        add("begin", "10:30-12:00 1", 10, "11:00-12:00 1");
        // A period cut away completely frees its place, and later ones don't move up.
        add("whole", "10:00-11:00 1, 14:00-15:00 1", 10, "free, 14:00-15:00 1");
        // Nothing to cut still counts as success, with the day unchanged.
        add("touching only", "08:00-10:00 1, 11:00-12:00 1", 10, "08:00-10:00 1, 11:00-12:00 1");
        add("other type", "08:00-12:00 2", 10, "08:00-12:00 2");
        add("last hour", "08:00-23:59:59 1", 23, "08:00-23:00:59 1");
        add("shared, whole", "10:15-10:45 12", 10, "10:15-10:45 2");
        add("shared, begin", "09:30-12:00 14, free", 9, "09:30-12:00 4, 10:00-12:00 1");
        add("shared, end", "08:00-10:30 14, free", 10, "08:00-10:30 4, 08:00-10:00 1");
        // Type 2 keeps the whole span, so both remainders of type 1 need new places, two instead
        // of the usual one.
        add("shared, inside", "08:00-12:00 12, free, free", 10, "08:00-12:00 2, 08:00-10:00 1, 11:00-12:00 1");
        add("shared, inside, one place", "08:00-12:00 12, free", 10, "");
        add("shared, then the same hour in another", "10:30-12:00 12, 08:00-10:30 1, free", 10,
            "10:30-12:00 2, 08:00-10:00 1, 11:00-12:00 1");
        // No place is free at first. Joining 14:00-15:00 with 15:00-16:00 frees the third, which
        // then takes 11:00-12:00.
        add("merging makes the place", "08:00-12:00 1, 14:00-15:00 1, 15:00-16:00 1", 10,
            "08:00-10:00 1, 14:00-16:00 1, 11:00-12:00 1");
        add("free place beyond those in use", "08:00-12:00 1, 14:00-15:00 1, free", 10, "", 2);
        add("two places, later ones kept", "08:00-12:00 1, free, 15:00-16:00 1", 10,
            "08:00-10:00 1, 11:00-12:00 1, 15:00-16:00 1", 2);
    }
    void cuts()
    {
        QFETCH(QString, before);
        QFETCH(int, hour);
        QFETCH(QString, after);
        DayPeriods day = dayOf(before);
        QFETCH(int, places);
        QCOMPARE(cutHour(day, MotionPeriod, hour, 0, places), !after.isEmpty());
        QCOMPARE(textOf(day), after.isEmpty() ? before : after);
    }

    // As a record that speaks CGI keeps them: off without a type, empty places without times.
    void readsCgiSchedules_data()
    {
        QTest::addColumn<QString>("stored");
        QTest::addColumn<int>("places");
        QTest::addColumn<QString>("edited");
        QTest::addColumn<QString>("written");
        const auto add = [](const char* name, int places, const char* stored, const char* edited, const char* written) {
            QTest::newRow(name) << stored << places << edited << written;
        };
        add("whole day", 1, "00:00-24:00 1", "00:00-23:59:59 1", "00:00-23:59:59 1");
        add("begins at its end", 1, "24:00-24:00 1", "free", "free");
        // The period without length is dropped and the used one moves to the front, with free
        // places after it.
        add("moves up", 3, "free, 10:00-10:00 1, 08:00-09:00 1", "08:00-09:00 1, free, free",
            "08:00-09:00 1, free, free");
        add("off", 2, "08:00-09:00, 10:00-11:00 1", "08:00-09:00, 10:00-11:00 1", "08:00-09:00, 10:00-11:00 1");
        // Only type 1 survives reading, so a period with just 2 and 4 becomes one that is off.
        add("other types", 1, "08:00-09:00 24", "08:00-09:00", "08:00-09:00");
        add("only the device's places", 1, "08:00-09:00 1, 10:00-11:00 1", "08:00-09:00 1", "08:00-09:00 1");
        add("no places", 0, "08:00-09:00 1", "", "");
        // Editing gets at most six places, however many the record claims.
        add("impossible number", 900, "08:00-09:00 1", "08:00-09:00 1, free, free, free, free, free",
            "08:00-09:00 1, free, free, free, free, free");
    }
    void readsCgiSchedules()
    {
        QFETCH(QString, stored);
        CgiWeekSchedule week;
        QFETCH(int, places);
        week.periodsPerDay = places;
        week.week.days[Saturday] = dayOf(stored);
        const CJTAlarmScheduleCfg edited = scheduleFromCgi(week);
        QTEST(cgiTextOf(edited.days[Saturday]), "edited");
        QCOMPARE(scheduleToCgi(edited, week), 0);
        // Writing back an unedited schedule must not rewrite the record, for instance turning a
        // stored 24:00 into 23:59:59. Both sides are printed by cgiTextOf because stored types
        // such as "24" come out as 1.
        QCOMPARE(cgiTextOf(week.week.days[Saturday]), cgiTextOf(dayOf(stored))); // left alone

        // A different day in the record forces a real write. Its second period also shows whether
        // leftovers are removed.
        week.week.days[Saturday] = dayOf("05:00-06:00 1, 06:30-07:00 1");
        QCOMPARE(scheduleToCgi(edited, week), 0);
        // A record with no places has nothing to write into, so its "written" text isn't compared.
        if (places > 0)
            QTEST(cgiTextOf(week.week.days[Saturday]), "written");
        QCOMPARE(week.periodsPerDay, places);
    }

    void reportsWhatCgiSchedulesCantHold_data()
    {
        QTest::addColumn<QString>("edited");
        QTest::addColumn<QString>("written");
        QTest::addColumn<int>("lost"); // on each of two days
        QTest::newRow("fits, after a free place") << "free, 08:00-09:00 1, 10:00-11:00 1"
                                                  << "08:00-09:00 1, 10:00-11:00 1" << 0;
        QTest::newRow("one too many") << "08:00-09:00 1, 10:00-11:00 1, 12:00-13:00 1"
                                      << "08:00-09:00 1, 10:00-11:00 1" << 1;
        // The period that is off is dropped to make room and isn't counted as lost.
        QTest::newRow("one that is off gives way") << "08:00-09:00, 10:00-11:00 1, 12:00-13:00 1"
                                                   << "10:00-11:00 1, 12:00-13:00 1" << 0;
    }
    void reportsWhatCgiSchedulesCantHold()
    {
        QFETCH(QString, edited);
        QFETCH(int, lost);
        CgiWeekSchedule week;
        week.periodsPerDay = 2;
        CJTAlarmScheduleCfg schedule;
        schedule.days[Sunday] = schedule.days[Monday] = dayOf(edited);
        // The result is the number of periods lost over the whole week, so two equal days give
        // twice the loss of one.
        QCOMPARE(scheduleToCgi(schedule, week), 2 * lost);
        QTEST(cgiTextOf(week.week.days[Monday]), "written");
    }

    void togglesOnlyWithinThePlacesInUse()
    {
        const QString full = "08:00-12:00 1, 14:00-15:00 1, free";
        DayPeriods day = dayOf(full);
        // Hour 10 is set, so clearing it splits a period and needs a place for the remainder. Hour
        // 18 is clear and needs a place for a new period. Both must ignore the free third place
        // when only two are in use.
        for (const int hour : {10, 18}) {
            QVERIFY(!toggleHour(day, MotionPeriod, hour, 0, 2));
            QCOMPARE(textOf(day), full);
            // The copy keeps the day unchanged for the next hour.
            DayPeriods more = day;
            QVERIFY(toggleHour(more, MotionPeriod, hour, 0, 3));
        }
    }

    void togglesEveryHourBack()
    {
        const QString whole = "00:00-23:59:59 1, free, free";
        DayPeriods day = dayOf(whole);
        for (int hour = 0; hour < 24; ++hour) {
            QVERIFY(toggleHour(day, MotionPeriod, hour, 30));
            // Without this check, a toggle that does nothing would pass, since the day would also
            // match at the end.
            QVERIFY(textOf(day) != whole);
            QVERIFY(toggleHour(day, MotionPeriod, hour, 30));
            // Filling the gap may leave two periods that touch, so they are merged before
            // comparing with the single whole period. The day carries over to the next hour, so
            // each round must restore it fully.
            mergePeriods(day);
            QCOMPARE(textOf(day), whole);
        }
    }
};

// No window system is needed, as this main runs the tests with a QCoreApplication. The moc output
// has to come after the class, which is defined in this source file.
QTEST_GUILESS_MAIN(TestSchedule)
#include "test_schedule.moc"
