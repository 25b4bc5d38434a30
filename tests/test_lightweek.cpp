/*
 * Tests the rules for painting, dragging and converting a week of camera lights. In the painting
 * test a day goes in as compact text, dayOf turns it into periods in seconds, paint edits them,
 * and textOf turns the outcome back into text for comparison. Data rows feed the painting and
 * dragging tests. The last two tests fill device structures instead, read them with fromDevice and
 * write them back with toDevice.
 */
#include "pages/image/lightweek.h"
#include "platform/base/schedule.h"

#include <QtTest>

namespace {

// Range counts minutes while LightPeriod counts seconds, hence 60 here beside the 3600 in the
// helpers below.
constexpr int Hour = 60;

// "0-8:0 8-24:2" for smart light until 8:00 and infrared light after that.
QString textOf(const LightDay& day)
{
    QStringList periods;
    for (const LightPeriod& period : day)
        periods << QString("%1-%2:%3").arg(period.begin / 3600.0).arg(period.end / 3600.0).arg(period.light);
    return periods.join(' ');
}

// Reverses textOf. Each period needs all three parts, since they are read by index: 8-12.5:2 gives
// 28800, 45000 and light 2. An empty text gives an empty day.
LightDay dayOf(const QString& text)
{
    LightDay day;
    for (const QString& period : text.split(' ', Qt::SkipEmptyParts)) {
        const QStringList parts = period.split(QRegularExpression("[-:]"));
        day.push_back({int(parts[0].toDouble() * 3600), int(parts[1].toDouble() * 3600), parts[2].toInt()});
    }
    return day;
}

}

// QTest looks up the types of its columns in Qt's meta-type system, so Range has to be declared
// there, and the macro must stand outside any namespace.
Q_DECLARE_METATYPE(Range)

class TestLightWeek : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void paints_data()
    {
        QTest::addColumn<QString>("day");
        QTest::addColumn<Range>("minutes");
        QTest::addColumn<int>("light");
        QTest::addColumn<QString>("painted");
        const auto hours = [](double from, double to) { return Range{int(from * Hour), int(to * Hour)}; };
        QTest::newRow("cuts") << "0-24:0" << hours(8, 12) << 2 << "0-8:0 8-12:2 12-24:0";
        QTest::newRow("merges") << "0-8:0 8-12:2 12-24:0" << hours(12, 24) << 2 << "0-8:0 8-24:2";
        QTest::newRow("covers several") << "0-4:0 4-8:1 8-12:2 12-24:0" << hours(3, 13) << 1 << "0-3:0 3-13:1 13-24:0";
        QTest::newRow("whole day") << "0-8:0 8-24:2" << hours(0, 24) << 1 << "0-24:1";
        QTest::newRow("same light") << "0-8:0 8-24:2" << hours(9, 10) << 2 << "0-8:0 8-24:2";
        // Painting in the middle of a period splits it in three, so four periods become six, which
        // is still accepted.
        QTest::newRow("sixth period") << "0-1:0 1-2:1 2-3:0 3-24:1" << hours(5, 6) << 0
                                      << "0-1:0 1-2:1 2-3:0 3-5:1 5-6:0 6-24:1";
        // The same split would turn five periods into seven, so the day must stay as it was.
        QTest::newRow("seventh period") << "0-1:0 1-2:1 2-3:0 3-4:1 4-24:0" << hours(5, 6) << 1
                                        << "0-1:0 1-2:1 2-3:0 3-4:1 4-24:0";
        QTest::newRow("empty day") << "" << hours(8, 12) << 1 << "";
        // Only the painted hours are added; the rest of the gap stays uncovered.
        QTest::newRow("in a gap") << "0-4:0 20-24:0" << hours(8, 12) << 1 << "0-4:0 8-12:1 20-24:0";
        QTest::newRow("before the first") << "12-24:0" << hours(1, 2) << 0 << "1-2:0 12-24:0";
        QTest::newRow("no extent") << "0-24:0" << Range{} << 1 << "0-24:0";
    }
    void paints()
    {
        QFETCH(QString, day);
        QFETCH(Range, minutes);
        QFETCH(int, light);
        QFETCH(QString, painted);
        LightDay edited = dayOf(day);
        // paint edits the day in place and reports whether it changed, so a row whose result
        // equals its input, such as "same light", expects false.
        QCOMPARE(paint(edited, minutes, light), painted != day);
        QCOMPARE(textOf(edited), painted);
    }

    // Positions scale to minutes by 1440 / width: at width 480 one step is three minutes, so 10
    // means minute 30. Positions outside the width count as its nearer end.
    void dragsCoverHalfHours_data()
    {
        QTest::addColumn<int>("from");
        QTest::addColumn<int>("to");
        QTest::addColumn<int>("width");
        QTest::addColumn<Range>("minutes");
        QTest::newRow("rounds outwards") << 0 << 45 << 1440 << Range{0, 60};
        QTest::newRow("border belongs to the earlier") << 30 << 31 << 1440 << Range{0, 60};
        // 480 lies on a border and so belongs to 450-480, which moves the start to 450; 720
        // already closes its half hour.
        QTest::newRow("backwards") << 720 << 480 << 1440 << Range{450, 720};
        QTest::newRow("beyond the end") << 0 << 9999 << 480 << Range{0, 1440};
        QTest::newRow("before the start") << 10 << -50 << 480 << Range{0, 30};
        QTest::newRow("click") << 100 << 100 << 480 << Range{};
        QTest::newRow("no width") << 0 << 10 << 0 << Range{};
    }
    void dragsCoverHalfHours()
    {
        QFETCH(int, from);
        QFETCH(int, to);
        QFETCH(int, width);
        QFETCH(Range, minutes);
        QVERIFY(draggedMinutes(from, to, width) == minutes);
    }

    // A device may end a period at its last second: 7:59:59 is read as 8:00, but 12:30 is read as
    // it stands.
    void devicesKeepTheLastSecond()
    {
        IlluminationScheduleBlock block;
        block.week.days[Monday] = {{WeekLight::Warm, CJTTime::ofDay(0), CJTTime::ofDay(7, 59, 59), false},
                                   {WeekLight::Smart, {}, {}, true},
                                   {WeekLight::Infrared, CJTTime::ofDay(8), CJTTime::ofDay(12, 30), true},
                                   {WeekLight::Smart, CJTTime::ofDay(13), CJTTime::ofDay(23, 59, 59), true}};
        const LightWeek week = fromDevice(block);
        // The entry without times is dropped, while the false in the first entry doesn't keep that
        // one out.
        QCOMPARE(textOf(week[Monday]), QString("0-8:1 8-12.5:2 13-24:0"));
        const auto before = block.week.days[Monday];
        // The week still matches the block, so the block keeps what a fresh conversion would lose:
        // the entry without times, the false and the 12:30 end.
        toDevice(week, block);
        QVERIFY2(block.week.days[Monday] == before, "nobody has edited it");
        // An emptied day differs from the week and is written anew, with each end one second
        // earlier and true in each entry.
        block.week.days[Monday].clear();
        toDevice(week, block);
        const std::vector<IllumWeek::Period> expected = {
            {WeekLight::Warm, CJTTime::ofDay(0), CJTTime::ofDay(7, 59, 59), true},
            {WeekLight::Infrared, CJTTime::ofDay(8), CJTTime::ofDay(12, 29, 59), true},
            {WeekLight::Smart, CJTTime::ofDay(13), CJTTime::ofDay(23, 59, 59), true}};
        QVERIFY(block.week.days[Monday] == expected);
        QVERIFY(block.week.days[Sunday].empty());
    }

    // Profiles have light numbers of their own, so both directions must translate them. A 7 is
    // read as Smart and written back as the profile's Smart.
    void profilesNumberLightsTheirOwnWay()
    {
        const CJTTime end = CJTTime::ofDay(23, 59, 59);
        CJTCameraIllScheduleCfg schedule;
        schedule.days[0] = {{CJTCameraIllScheduleCfg::Infrared, {}, end, true}};
        schedule.days[1] = {{CJTCameraIllScheduleCfg::Warm, {}, end, true}};
        schedule.days[2] = {{7, {}, end, true}};
        const LightWeek week = fromDevice(schedule);
        QCOMPARE(week[0][0].light, int(WeekLight::Infrared));
        QCOMPARE(week[1][0].light, int(WeekLight::Warm));
        QCOMPARE(week[2][0].light, int(WeekLight::Smart));
        CJTCameraIllScheduleCfg stored;
        toDevice(week, stored);
        QVERIFY(stored.days[0] == schedule.days[0] && stored.days[1] == schedule.days[1]);
        QCOMPARE(stored.days[2][0].light, int(CJTCameraIllScheduleCfg::Smart));
    }
};

QTEST_MAIN(TestLightWeek)
#include "test_lightweek.moc"
