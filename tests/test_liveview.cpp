/*
 * Tests the live view of a page: the addresses built for streams, the start and stop of the
 * picture, and figures drawn on the overlay and read back. Page opens functions of CommonWidget to
 * the tests and brings its own host for the video panel. From there notePreview drives the
 * picture, drawRegion and readRegion carry points to the overlay and back, and synthetic mouse
 * events edit what is drawn. Points count 8192 units to the overlay's width, so one of its 256
 * pixels is 32 units.
 */
#include "page/commonwidget.h"
#include "page/liveview.h"
#include "tests/support.h"

namespace {

using Points = std::vector<QPoint>;

class Page : public CommonWidget {
    Q_OBJECT

public:
    explicit Page(bool withView = true)
    {
        if (withView)
            createVideoPanel(&host);
        loginRecord = ::loginRecord();
        show();
    }
    void refreshData() override {}

    using CommonWidget::createVideoPanel;
    using CommonWidget::drawRegion;
    using CommonWidget::readRegion;
    using CommonWidget::setDrawSlotObj;
    using CommonWidget::showDrawItem;

    // Child and member at once: members are destroyed before QWidget deletes its children, so host
    // has left the page's list by then and is not deleted twice.
    QWidget host{this};
    int edits = 0;

private Q_SLOTS:
    void slotLButtonUp() { ++edits; }
};

Points line(int count)
{
    // Points step 100 to the right and 50 up, so line(2) is (1, 8191), (101, 8141) and no two are
    // alike. 1 and 8191 lie between whole pixels, so a trip through pixel positions would not
    // bring them back.
    Points points;
    for (int i = 0; i < count; ++i)
        points.emplace_back(100 * i + 1, 8191 - 50 * i);
    return points;
}

void drag(QWidget* overlay, QPoint from, QPoint to)
{
    QTest::mousePress(overlay, Qt::LeftButton, {}, from);
    // The left button is given as held and none as changed, as in a real drag, so a handler that
    // asks for held buttons sees it.
    QMouseEvent move(QEvent::MouseMove, to, Qt::NoButton, Qt::LeftButton, {});
    QCoreApplication::sendEvent(overlay, &move);
    QTest::mouseRelease(overlay, Qt::LeftButton, {}, to);
}

}

Q_DECLARE_METATYPE(Points)

class TestLiveView : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void cleanup() { setDeviceBackend(nullptr); }

    void namesStreams_data()
    {
        QTest::addColumn<QString>("url");
        QTest::addColumn<int>("channel");
        QTest::addColumn<QString>("address");
        // Channels count from 0, but idc from 1: channel 15 gives idc=16. The bavo address without
        // an access point gets /ap=3, the one that has it gets no second.
        QTest::newRow("access point") << "bavo://a:b@10.0.0.5:9000" << 0
                                      << "bavo://a:b@10.0.0.5:9000/mode=real&idc=1&ids=2/ap=3";
        QTest::newRow("has one") << "bavo://10.0.0.5/ap=3" << 2 << "bavo://10.0.0.5/ap=3/mode=real&idc=3&ids=2";
        QTest::newRow("other protocol") << "roxa://x" << 15 << "roxa://x/mode=real&idc=16&ids=2";
        // %23 would be a place for QString::arg, so the address must not serve as its pattern.
        QTest::newRow("percent signs") << "roxa://a:%231@x" << 0 << "roxa://a:%231@x/mode=real&idc=1&ids=2";
    }
    void namesStreams()
    {
        QFETCH(QString, url);
        QFETCH(int, channel);
        QTEST(streamAddress(url, channel), "address");
    }

    void playsTheChannelAskedFor()
    {
        Page page;
        auto* grid = page.videoPanel->grid(0);
        QCOMPARE(page.host.size(), QSize(262, 262));
        QCOMPARE(page.drawGraph->size(), QSize(256, 256));
        Q_EMIT page.notePreview(2, false);
        QVERIFY(!grid->playing());

        // No event has passed that could move the picture on: only the caption differs.
        Q_EMIT page.notePreview(2, true);
        QVERIFY(grid->playing());
        const QImage third = grid->grab().toImage();
        Q_EMIT page.notePreview(3, true);
        QVERIFY(grid->grab().toImage() != third);
        Q_EMIT page.notePreview(2, true);
        Q_EMIT page.notePreview(3, false);
        QCOMPARE(grid->grab().toImage(), third);

        page.createVideoPanel(&page.host);
        QCOMPARE(page.findChildren<DARED::VideoDisplayPanel*>().size(), 1);
    }

    void asksWebDevicesForTheAddress()
    {
        const auto device = SimulatedDevice::camera();
        setDeviceBackend(device);
        Page page;
        quint64 handle = 0;
        JTDeviceOpen(&handle, {}, {}, {});
        page.deviceHandle = handle;
        page.loginRecord = ::loginRecord("http://192.168.1.110");
        Q_EMIT page.notePreview(0, true);
        QVERIFY(page.videoPanel->grid(0)->playing());
        // A second start whose query fails must also end the picture that is already playing.
        device->fail(JTDeviceIoCode::GetUrlInfo);
        Q_EMIT page.notePreview(0, true);
        QVERIFY(!page.videoPanel->grid(0)->playing());
    }

    void drawsAndReadsBack_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<Points>("given");
        QTest::addColumn<int>("result");
        QTest::addColumn<Points>("read");
        const auto row = [](const char* name, int type, const Points& given, int result, const Points& read) {
            QTest::newRow(name) << type << given << result << read;
        };
        const Points old = {{7, 7}, {9, 9}}; // what the overlay showed before
        row("line", DrawRegion::Line, line(2), 0, line(2));
        row("line of one point", DrawRegion::Line, line(1), -2, old);
        row("polygon", DrawRegion::Polygon, line(5), 0, line(5));
        row("no polygon yet", DrawRegion::Polygon, {}, 0, {});
        // More than 32 points are cut to the first 32, without an error. For covers two points
        // make one, so of five the last is dropped.
        row("too many corners", DrawRegion::Polygon, line(40), 0, line(32));
        row("covers", DrawRegion::Covers, line(5), 0, line(4));
        row("too many covers", DrawRegion::Covers, line(40), 0, line(32));
        row("time", DrawRegion::TimePosition, line(1), 0, line(1));
        row("text", DrawRegion::TextPosition, line(1), 0, line(1));
        row("counting line", DrawRegion::CountingLine, line(3), 0, line(3));
        row("counting line without box", DrawRegion::CountingLine, line(2), -1, {{0, 0}, {7, 7}, {9, 9}});
        row("rectangle", DrawRegion::Rectangle, line(2), 0, line(2));
        row("no rectangle yet", DrawRegion::Rectangle, line(1), 0, {{0, 0}, {0, 0}});
        row("multi-point line", DrawRegion::MultiLine, line(7), 0, line(7));
        row("no figure", 4, line(2), 0, line(2));
        row("no figure either", -1, line(2), 0, line(2));
    }
    void drawsAndReadsBack()
    {
        QFETCH(int, type);
        QFETCH(Points, given);
        Page page;
        // Drawn first so that a refused figure can be told from a cleared overlay: after the
        // refused line these two points are still read back.
        page.drawGraph->DrawLine({7, 7}, {9, 9}, 1, 0);
        DrawRegion region(type);
        region.points = given;
        QTEST(page.drawRegion(&region), "result");
        QCOMPARE(page.readRegion(&region), 0);
        QTEST(region.points, "read");
    }

    void editsFigures()
    {
        Page page;
        page.setDrawSlotObj();
        DrawRegion grid(DrawRegion::MotionGrid);
        grid.motionGrid.rows = 16;
        grid.motionGrid.columns = 16;
        grid.motionGrid.SetRegionValue(15, 15, 7);
        page.drawRegion(&grid);
        // 16 columns on 256 pixels are 16 pixels each, so x 40 is column 2 and y 8 is row 0. The 7
        // in the last cell must outlast the edit.
        QTest::mouseClick(page.drawGraph, Qt::LeftButton, {}, {40, 8});
        page.readRegion(&grid);
        QCOMPARE(int(grid.motionGrid.cells.values[0][2]), 1);
        QCOMPARE(int(grid.motionGrid.cells.values[15][15]), 7);
        QCOMPARE(page.edits, 1);

        page.drawRegion(nullptr);
        DrawRegion covers(DrawRegion::Covers);
        covers.points = {{0, 0}, {2048, 2048}, {4096, 4096}, {8192, 8192}};
        page.drawRegion(&covers);
        // The first cover reaches from pixel 0 to 64, so the press at 32 takes hold of it. Ten
        // pixels to the right are 320 units, added to both corners.
        drag(page.drawGraph, {32, 32}, {42, 32});
        page.readRegion(&covers);
        QCOMPARE(covers.points, (Points{{320, 0}, {2368, 2048}, {4096, 4096}, {8192, 8192}}));
        page.showDrawItem(DrawRegion::Covers, 0, 0, false);
        page.readRegion(&covers);
        QCOMPARE(covers.points, (Points{{4096, 4096}, {8192, 8192}}));
        // -1 in the third argument takes away whatever covers are left, where 0 took the first
        // alone.
        page.showDrawItem(DrawRegion::Covers, 0, -1, false);
        page.readRegion(&covers);
        QCOMPARE(covers.points, Points());
    }

    void failsWithoutView()
    {
        Page page(false);
        DrawRegion region(DrawRegion::Line);
        region.points = line(2);
        Q_EMIT page.notePreview(0, true);
        page.setDrawSlotObj();
        QCOMPARE(page.drawRegion(&region), -1);
        QCOMPARE(page.drawRegion(nullptr), 0);
        QCOMPARE(page.readRegion(&region), 0);
        QCOMPARE(region.points, line(2));
        QCOMPARE(page.showDrawItem(DrawRegion::Line, 0, 0, true), -1);
    }

    void setsPoints()
    {
        DrawRegion region(DrawRegion::Polygon);
        QCOMPARE(region.setPoint(-1, {1, 1}), -1);
        // An index past the end appends, so 9 on an empty list becomes 0; the return value is the
        // index really used. A negative one is refused.
        QCOMPARE(region.setPoint(9, {1, 1}), 0);
        QCOMPARE(region.setPoint(1, {2, 2}), 1);
        QCOMPARE(region.setPoint(0, {3, 3}), 0);
        QCOMPARE(region.points, (Points{{3, 3}, {2, 2}}));
        QVERIFY(!region.point(2) && !region.point(-1) && *region.point(1) == QPoint(2, 2));
    }
};

QTEST_MAIN(TestLiveView)
#include "test_liveview.moc"
