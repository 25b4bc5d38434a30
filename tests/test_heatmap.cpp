/*
 * Tests the heat map code at two levels. Plain functions are checked by their results alone:
 * report spans, duration texts and the density image. The report page and the settings page are
 * opened on a simulated device, worked through their widgets, and judged by the calls the device
 * received, what it stores and what the page shows. Replies and failures set on the device stay in
 * force for the steps after them, so the order within a test matters.
 */
#include "pages/heatmap/heatreport.h"
#include "pages/heatmap/plotlibrary.h"
#include "platform/kit/drawgraph.h"
#include "tests/support.h"

#include <QComboBox>
#include <QDateEdit>
#include <QLabel>
#include <QPushButton>
#include <QSlider>


class TestHeatmap : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // QtTest runs spansReports() once for each row given here, matching the two by the _data
    // suffix.
    void spansReports_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<QDate>("date");
        QTest::addColumn<QDate>("first");
        QTest::addColumn<QDate>("last");
        using Report = HeatmapSearchCondition::Report;
        QTest::newRow("day") << int(Report::Daily) << QDate(2026, 5, 6) << QDate(2026, 5, 6) << QDate(2026, 5, 6);
        // Weeks run from Monday to Sunday: 10 May 2026 is a Sunday and closes the week begun on
        // the 4th.
        QTest::newRow("week") << int(Report::Weekly) << QDate(2026, 5, 10) << QDate(2026, 5, 4) << QDate(2026, 5, 10);
        // A week does not cross the turn of the year. The one from 29 December 2025 to 4 January
        // 2026 is split, so 1 January gives the 1st to the 4th and 29 December gives the 29th to
        // the 31st.
        QTest::newRow("first week") << int(Report::Weekly) << QDate(2026, 1, 1) << QDate(2026, 1, 1) << QDate(2026, 1, 4);
        QTest::newRow("last week") << int(Report::Weekly) << QDate(2025, 12, 29) << QDate(2025, 12, 29)
                                   << QDate(2025, 12, 31);
        // February of a leap year, so the last day has to come from the calendar.
        QTest::newRow("month") << int(Report::Monthly) << QDate(2024, 2, 5) << QDate(2024, 2, 1) << QDate(2024, 2, 29);
        QTest::newRow("year") << int(Report::Annual) << QDate(2026, 5, 6) << QDate(2026, 1, 1) << QDate(2026, 12, 31);
    }
    void spansReports()
    {
        QFETCH(int, type);
        QFETCH(QDate, date);
        QFETCH(QDate, first);
        QFETCH(QDate, last);
        const HeatmapSearchCondition report = heatReport(type, date);
        // Both end days belong to the span, from the first second of one to the last second of the
        // other.
        QCOMPARE(report.begin.text(), first.toString("yyyy-MM-dd") + " 00:00:00");
        QCOMPARE(report.end.text(), last.toString("yyyy-MM-dd") + " 23:59:59");
    }

    void namesDurations()
    {
        // Days are left out when there are none, but hours and minutes are written even as 0.
        // 90061 is 86400 + 3600 + 60 + 1, one of each unit.
        QCOMPARE(durationText(59), QString("0 {K6799_Hour} 0 {K6262_Min} 59 {K3554_Second}"));
        QCOMPARE(durationText(90061), QString("1 {K6590_Day} 1 {K6799_Hour} 1 {K6262_Min} 1 {K3554_Second}"));
    }

    void coloursCells()
    {
        HeatmapSearchResult result;
        result.colors = {0x01020304, 0xff00ff00};
        // Every cell is 1. There is still no image, because maxValue has not been set.
        result.grid = QByteArray(HeatmapSearchResult::Columns * HeatmapSearchResult::Rows, 1);
        QVERIFY(densityImage(result).isNull());
        result.maxValue = 5;
        result.grid[1] = 2;
        // 208 does not fit a signed char and may read back as a negative number, so the lookup has
        // to treat the cell as an unsigned byte or otherwise keep it out of the colour table.
        result.grid[2] = char(208);
        const QImage image = densityImage(result);
        // Cell value 1 picks the second colour. Values 2 and 208 lie beyond the two colours and
        // give 0, which is fully transparent.
        QCOMPARE(image.pixel(0, 0), 0xff00ff00);
        QCOMPARE(image.pixel(1, 0), 0u);
        QCOMPARE(image.pixel(2, 0), 0u);
        // A grid one byte short of Columns * Rows gives no image at all, not a partial one.
        result.grid.chop(1);
        QVERIFY(densityImage(result).isNull());
    }

    void showsReports()
    {
        const OpenPage open(SimulatedDevice::recorder(), 196);
        auto* plot = open.find<QWidget>("widget")->findChild<QCustomPlot*>();
        open.find<QComboBox>("cb_channels")->setCurrentIndex(4);
        open.find<QComboBox>("comboBox")->setCurrentIndex(1);
        // Asking twice must leave one curve on the plot, so the old one is replaced and not added
        // to.
        for (int times = 0; times < 2; ++times)
            open.find<QPushButton>("btn_statis")->click();
        QCOMPARE(open.device->calls(CgiItem::HeatmapSearch).back().cgi->key, 4);
        QCOMPARE(plot->plottableCount(), 1);
        QCOMPARE(qobject_cast<QCPCurve*>(plot->plottable(0))->dataCount(), 7);
        QVERIFY(open.find<QLabel>("label_tip")->text().contains("1 K6799_Hour 23 K6262_Min 45 K3554_Second"));

        // Each kind of report stands for itself, and counts are the device's word only.
        open.device->handle(CgiItem::HeatmapSearch, [](const DeviceCall& call, IJTConfig*, IJTConfig* out) {
            // The space report fails while the other one answers with 1000 values. The curve must
            // still be drawn, cut to MostValues points.
            if (call.sent<HeatmapSearchCondition>().kind == HeatmapSearchCondition::Space)
                return -1;
            dynamic_cast<HeatmapSearchResult&>(*out).values.resize(1000);
            return 0;
        });
        open.find<QPushButton>("btn_statis")->click();
        QCOMPARE(qobject_cast<QCPCurve*>(plot->plottable(0))->dataCount(), HeatmapSearchResult::MostValues);

        // This reply sets no durations, so the tip shows zeros; it neither keeps the earlier times
        // nor works them out from the values.
        QVERIFY(open.find<QLabel>("label_tip")->text().contains("(0 K6799_Hour 0 K6262_Min 0 K3554_Second)"));

        const BoxAnswers boxes;
        open.device->handle(CgiItem::HeatmapSearch, [](const DeviceCall& call, IJTConfig*, IJTConfig*) {
            // Now the time report is the one that fails. Its plot is hidden, but no message
            // appears, since the other report succeeded.
            return call.sent<HeatmapSearchCondition>().kind == HeatmapSearchCondition::Time ? -1 : 0;
        });
        open.find<QPushButton>("btn_statis")->click();
        QVERIFY(!open.find<QWidget>("widget")->isVisible());
        QCOMPARE(boxes.texts, QStringList());

        // Cleared so that the count below covers this click only. After a time-out the second
        // report is not even asked for, and the user gets one message, not two.
        open.device->clearCalls();
        open.device->fail(CgiItem::HeatmapSearch, DeviceResult::TimedOut);
        open.find<QPushButton>("btn_statis")->click();
        QCOMPARE(boxes.texts, QStringList("K6404_OperationFail"));
        QCOMPARE(open.device->calls(CgiItem::HeatmapSearch).size(), std::size_t(1));
    }

    void storesRegionsAndTuning()
    {
        const OpenPage open(SimulatedDevice::recorder(), 195);
        const auto stored = [&](int channel = 0) { return open.device->stored<HeatmapConfig>(CgiItem::Heatmap, channel); };
        auto* region = open.find<QComboBox>("comb_Index");
        QCOMPARE(region->count(), 8);
        auto* sensitivity = open.find<QSlider>("horizontalSlider_ObjTrackSen");
        QCOMPARE(sensitivity->maximum(), 10);
        sensitivity->setValue(9);
        region->setCurrentIndex(7);
        // Region 7 has no figure yet, so the drawing must not still show the one of the region
        // selected before.
        QVERIFY(open.page->drawGraph->GetPoints().empty());
        open.find<QPushButton>("btn_draw")->click();
        region->setCurrentIndex(0);
        open.find<QPushButton>("btn_clear")->click();
        // Cleared right before saving, so that the single call counted is the write itself.
        open.device->clearCalls();
        open.save();
        QCOMPARE(open.device->calls().size(), std::size_t(1)); // not read again
        QCOMPARE(stored().trackSensitivity.value, 9);
        QVERIFY(stored().enable);
        QVERIFY(stored().regions[7].exists && !stored().regions[0].exists && !stored().regions[1].exists);
        QCOMPARE(stored().regions[7].points[2], QPoint(6128, 7253));
        // Channel 1 is saved without any edit. Its own regions and sensitivity must come out, not
        // those just set for channel 0.
        open.page->showChannel(1);
        open.save();
        QVERIFY(stored(1).regions[0].exists && !stored(1).regions[7].exists);
        QCOMPARE(stored(1).trackSensitivity.value, 6);
    }

    // The user would draw it point by point, with more corners than the device keeps.
    void regionWithoutExtentIsNone()
    {
        const auto device = SimulatedDevice::recorder();
        auto config = device->stored<HeatmapConfig>(CgiItem::Heatmap, 0);
        // The points are emptied but the exists flag is left alone, so the page has to judge the
        // region by its extent.
        config.regions[0].points = {};
        device->put(CgiItem::Heatmap, 0, config);
        const OpenPage open(device, 195);
        for (const QPoint at : {QPoint(20, 20), {200, 20}, {220, 120}, {200, 220}, {20, 220}})
            QTest::mouseClick(open.page->drawGraph, Qt::LeftButton, {}, at);
        // Taken after the clicks, so the comparison shows what saving alone changes: nothing, as
        // the five corners are not stored. The draw button then gives a figure that is.
        const auto before = device->contents();
        open.save();
        QCOMPARE(changes(before, device->contents()), QString());
        open.find<QPushButton>("btn_draw")->click();
        open.save();
        QCOMPARE(device->stored<HeatmapConfig>(CgiItem::Heatmap, 0).regions[0].points[2], QPoint(6128, 7253));
    }

    void regionMovedBackIsStored()
    {
        const OpenPage open(SimulatedDevice::recorder(), 195);
        const auto stored = [&] { return open.device->stored<HeatmapConfig>(CgiItem::Heatmap, 0).regions[0].points; };
        const auto before = stored();
        QTest::keyClick(open.page->drawGraph, Qt::Key_Space);
        QTest::keyClick(open.page->drawGraph, Qt::Key_Right);
        open.save();
        QVERIFY(stored() != before);
        // Saving again must compare with what was stored last, not with what was first read;
        // otherwise the figure moved back would look unchanged and the device would keep the
        // shifted one.
        QTest::keyClick(open.page->drawGraph, Qt::Key_Left);
        open.save();
        QVERIFY(stored() == before);
    }
};

QTEST_MAIN(TestHeatmap)
#include "test_heatmap.moc"
