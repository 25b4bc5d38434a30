/*
 * Tests DrawGraph by sending it mouse, key and focus events and comparing the figures it then
 * holds. In the table tests, Kinds gives each row the same path: draw the given points, perform
 * the gestures or keys, read the points back. Figures are in units of a picture 8192 wide and high
 * and gestures in pixels, so on a widget of 256 pixels a way of 10 pixels is 320 units. The size
 * therefore has to be set before events are sent.
 */
#include "platform/kit/drawgraph.h"

#include <QtTest>

#include <functional>
#include <limits>
#include <map>
#include <memory>

using namespace DARED;

using Points = QVector<QPoint>;
// Pixels of a mouse that is pressed at the first, moved along, and released at the last.
using Gesture = QVector<QPoint>;
using Gestures = QVector<Gesture>;

namespace {

// DrawGraph takes its points as std::vector, while the test columns hold QVector.
std::vector<QPoint> plain(const Points& points)
{
    return {points.begin(), points.end()};
}

// Setter and getter of one sort of figure, both reduced to plain points so that one test function
// can serve them all.
struct Kind {
    std::function<void(DrawGraph&, const Points&)> draw;
    std::function<Points(const DrawGraph&)> read;
};

Points pathPoints(const DrawGraph& graph)
{
    const auto points = graph.GetPoints();
    return Points(points.begin(), points.end());
}

Points rectPoints(const CJTPosition& rect)
{
    return {{rect.left, rect.top}, {rect.right, rect.bottom}};
}

// Takes the corners at first and first + 1, so both must exist.
CJTPosition toRect(const Points& points, int first = 0)
{
    return {points[first].x(), points[first].y(), points[first + 1].x(), points[first + 1].y()};
}

// Rect and box differ in the last argument of DrawRect: with true, the figure is expected to keep
// its size when dragged. Time and text use the first point alone.
const std::map<QString, Kind> Kinds{
    {"line", {[](DrawGraph& g, const Points& p) { g.DrawLine(p[0], p[1], 1, 0); }, pathPoints}},
    {"polygon", {[](DrawGraph& g, const Points& p) { g.DrawPolygon(plain(p), 1); }, pathPoints}},
    {"multi-line", {[](DrawGraph& g, const Points& p) { g.DrawMultiLine(plain(p), 0, 1, 0); }, pathPoints}},
    {"rect", {[](DrawGraph& g, const Points& p) { g.DrawRect(toRect(p), "", false); },
              [](const DrawGraph& g) { return rectPoints(g.GetRect()); }}},
    {"box", {[](DrawGraph& g, const Points& p) { g.DrawRect(toRect(p), "box", true); },
             [](const DrawGraph& g) { return rectPoints(g.GetRect()); }}},
    {"time", {[](DrawGraph& g, const Points& p) { g.DrawTime(p[0]); },
              [](const DrawGraph& g) { return Points{g.GetTimePosition()}; }}},
    {"text", {[](DrawGraph& g, const Points& p) { g.DrawCharacter("Gate", p[0]); },
              [](const DrawGraph& g) { return Points{g.GetCharacterPosition()}; }}},
    {"two covers", {[](DrawGraph& g, const Points& p) {
                        std::vector<CJTPosition> covers;
                        // Two points make a cover, so their number has to be even.
                        for (int i = 0; i < p.size(); i += 2)
                            covers.push_back(toRect(p, i));
                        // The rows about too many covers rely on this limit of two.
                        g.DrawCover(covers, 2);
                    },
                    [](const DrawGraph& g) {
                        Points points;
                        for (const CJTPosition& cover : g.GetCover())
                            points += rectPoints(cover);
                        return points;
                    }}},
};

// Sends the events straight to the widget, so they have been handled when the call returns. A
// single point is a click, since mid(1) is then empty; the gesture itself must not be empty.
void perform(QWidget& widget, const Gesture& gesture)
{
    const auto send = [&](QEvent::Type type, QPoint at, Qt::MouseButton button, Qt::MouseButtons buttons) {
        QMouseEvent event(type, at, widget.mapToGlobal(at), button, buttons, Qt::NoModifier);
        QApplication::sendEvent(&widget, &event);
    };
    // As in Qt's own events, a move names no button but has the left one among those held, and at
    // the release none is held any more.
    send(QEvent::MouseButtonPress, gesture.first(), Qt::LeftButton, Qt::LeftButton);
    for (const QPoint at : gesture.mid(1))
        send(QEvent::MouseMove, at, Qt::NoButton, Qt::LeftButton);
    send(QEvent::MouseButtonRelease, gesture.last(), Qt::LeftButton, Qt::NoButton);
}

// Receiver for SetSlotObj. It counts the calls of slotLButtonUp, and react lets a test do
// something while DrawGraph is still in that call.
class Page : public QObject {
    Q_OBJECT

public:
    int releases = 0;
    std::function<void()> react;

private Q_SLOTS:
    void slotLButtonUp()
    {
        ++releases;
        // Calling an empty std::function would throw.
        if (react)
            react();
    }
};

} // namespace

// The overlay is 256 pixels wide: one pixel is 32 units.
class TestDrawGraph : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void editsWithTheMouse_data()
    {
        QTest::addColumn<QString>("kind");
        QTest::addColumn<Points>("given");
        QTest::addColumn<Gestures>("gestures");
        QTest::addColumn<Points>("expected");
        const auto row = [](const char* name, const char* kind, Points given, Gestures gestures, Points expected) {
            QTest::newRow(name) << kind << given << gestures << expected;
        };

        // The middle corner is at pixel (125, 31), as 4000 / 32 is 125 and 1001 / 32 is 31.3. The
        // values -500 and 9000 lie outside the picture and must survive edits to other corners.
        const Points area{{-500, 1001}, {4000, 1001}, {4000, 9000}};
        row("click changes nothing", "polygon", area, {{{125, 31}}}, area);
        // Caught 5 and 6 pixels off, the corner moves as far as the mouse does, 320 units each
        // way, and doesn't jump to it.
        row("corner caught beside it", "polygon", area, {{{130, 25}, {140, 35}}}, {area[0], {4320, 1321}, area[2]});
        row("corner stays in the picture", "polygon", area, {{{125, 31}, {400, -50}}}, {area[0], {8192, 0}, area[2]});
        // The result is exactly 1001 and not 31 * 32 = 992, so positions must not be rounded to
        // pixels.
        row("back where it began", "polygon", area, {{{125, 31}, {200, 90}, {125, 31}}}, area);
        // The corner at 9000 is caught at the edge and counts from there: 8192 - 10 * 32 = 7872.
        row("corner from outside", "polygon", area, {{{125, 250}, {125, 240}}}, {area[0], area[1], {4000, 7872}});
        // 200 pixels would be 6400 units, but the lowest corner at 5000 has just 3192 left. All
        // corners move by that much, which keeps the shape.
        row("whole polygon stops at the edge", "polygon", {{1000, 1000}, {5000, 1000}, {5000, 5000}},
            {{{110, 50}, {110, 250}}}, {{1000, 4192}, {5000, 4192}, {5000, 8192}});
        row("line moved by its middle", "line", {{4096, 938}, {4096, 7253}}, {{{130, 128}, {140, 128}}},
            {{4416, 938}, {4416, 7253}});
        row("beside the line", "line", {{4096, 938}, {4096, 7253}}, {{{160, 128}, {200, 128}}},
            {{4096, 938}, {4096, 7253}});

        // A line whose ends coincide counts as none, so two clicks set new ends. The third is
        // beside the finished line and does nothing.
        row("line by two clicks", "line", {{7, 7}, {7, 7}}, {{{10, 10}}, {{100, 50}}, {{200, 200}}},
            {{320, 320}, {3200, 1600}});
        // Until the second click, the old points are read back.
        row("unfinished line", "line", {{7, 7}, {7, 7}}, {{{10, 10}}}, {{7, 7}, {7, 7}});
        // The click at (14, 8) is near enough to the first point to close the polygon instead of
        // adding a corner.
        row("polygon closed at its first point", "polygon", {},
            {{{10, 10}}, {{100, 10}}, {{100, 100}}, {{14, 8}}, {{200, 200}}}, {{320, 320}, {3200, 320}, {3200, 3200}});
        row("unfinished polygon", "polygon", {}, {{{10, 10}}, {{100, 10}}}, {});

        const Points cover{{1000, 1000}, {3000, 3000}};
        // The drag runs from bottom right to top left, yet the corners come back in order.
        row("cover drawn upwards", "two covers", cover, {{{200, 200}, {150, 160}}},
            cover + Points{{4800, 5120}, {6400, 6400}});
        row("no more covers than allowed", "two covers", cover + Points{{3500, 1000}, {4500, 3000}},
            {{{200, 200}, {150, 160}}}, cover + Points{{3500, 1000}, {4500, 3000}});
        row("click draws no cover", "two covers", cover, {{{200, 200}, {201, 201}}}, cover);
        row("cover moved", "two covers", cover, {{{62, 62}, {72, 52}}}, {{1320, 680}, {3320, 2680}});
        // The right edge goes to 3000 - 80 * 32 = 440, past the left one at 1000, so the two
        // change places.
        row("corner past the opposite one", "two covers", cover, {{{94, 94}, {14, 94}}}, {{440, 1000}, {1000, 3000}});
        // Caught at the top right, so left and bottom keep their values outside the picture.
        row("only the dragged edges change", "two covers", {{-900, 1000}, {3000, 9000}}, {{{94, 31}, {104, 41}}},
            {{-900, 1320}, {3320, 9000}});

        row("empty rectangle drawn", "rect", {{0, 0}, {0, 0}}, {{{10, 20}, {110, 120}}}, {{320, 640}, {3520, 3840}});
        row("empty rectangle clicked", "rect", {{5, 5}, {5, 5}}, {{{10, 20}}}, {{5, 5}, {5, 5}});
        // The box is 2048 wide, so its left edge stops at 8192 - 2048 = 6144; downwards it moves
        // the full 320.
        row("box keeps its size", "box", {{500, 500}, {2548, 1524}}, {{{18, 18}, {250, 28}}},
            {{6144, 820}, {8192, 1844}});
        row("time", "time", {{320, 320}}, {{{20, 15}, {30, 35}}}, {{640, 960}});
        // A click isn't an edit, so it must not pull the text into the picture.
        row("text beyond the edge", "text", {{9000, 9000}}, {{{250, 250}}}, {{9000, 9000}});
        row("text moved", "text", {{3200, 3200}}, {{{105, 105}, {5, 125}}}, {{0, 3840}});
    }
    void editsWithTheMouse()
    {
        QFETCH(QString, kind);
        QFETCH(Points, given);
        QFETCH(Gestures, gestures);
        DrawGraph graph;
        graph.resize(256, 256);
        Kinds.at(kind).draw(graph, given);
        for (const Gesture& gesture : gestures)
            perform(graph, gesture);
        QTEST(Kinds.at(kind).read(graph), "expected");
    }

    void endsAMultiLineByDoubleClick()
    {
        DrawGraph graph;
        graph.resize(256, 256);
        graph.DrawMultiLine({}, 0, 1, 0);
        for (const QPoint at : {QPoint(10, 10), QPoint(60, 60), QPoint(200, 20)})
            perform(graph, {at});
        // Lands where the last click has already set a point: it ends the drawing and adds no
        // second point there. The click after it must not extend the path.
        QTest::mouseDClick(&graph, Qt::LeftButton, {}, {200, 20});
        perform(graph, {{100, 200}});
        QCOMPARE(pathPoints(graph), (Points{{320, 320}, {1920, 1920}, {6400, 640}}));
    }

    void marksCells()
    {
        MotionCells cells;
        // Values other than 0 count as marked. The 9 lies outside the 8 rows of 16 cells in use
        // and has to come back untouched.
        cells.values[0][1] = 7;
        cells.values[20][20] = 9;
        DrawGraph graph;
        graph.resize(256, 256);
        graph.DrawMotion(8, 16, cells);

        // From cell (0, 0) past the edge and back to (3, 2).
        perform(graph, {{8, 16}, {900, 900}, {56, 80}});
        // Cells are 16 pixels wide and 32 high, so this is column 2 of row 0, which the drag has
        // marked: the click clears it.
        perform(graph, {{40, 16}});
        for (int row = 0; row < 3; ++row) {
            for (int column = 0; column < 4; ++column)
                cells.values[row][column] = 1;
        }
        // This cell was marked before the drag, so it keeps its 7 instead of getting a 1.
        cells.values[0][1] = 7;
        cells.values[0][2] = 0;
        QVERIFY(graph.GetMotion() == cells);

        // The keys go on from the clicked cell: Down reaches column 2 of row 1, Space clears it,
        // and Left with Space held clears column 1. After the release, Left changes nothing.
        QTest::keyClick(&graph, Qt::Key_Down);
        QTest::keyPress(&graph, Qt::Key_Space);
        QTest::keyClick(&graph, Qt::Key_Left);
        QTest::keyRelease(&graph, Qt::Key_Space);
        QTest::keyClick(&graph, Qt::Key_Left);
        cells.values[1][2] = cells.values[1][1] = 0;
        QVERIFY(graph.GetMotion() == cells);
    }

    // "s" takes hold of the next part, "+" adds one, "." ends a drawing; arrows move by ten pixels.
    void editsWithoutAMouse_data()
    {
        QTest::addColumn<QString>("kind");
        QTest::addColumn<Points>("given");
        QTest::addColumn<QString>("keys");
        QTest::addColumn<Points>("expected");
        const auto row = [](const char* name, const char* kind, Points given, const char* keys, Points expected) {
            QTest::newRow(name) << kind << given << keys << expected;
        };
        const Points line{{1000, 1000}, {3000, 3000}};
        row("looking changes nothing", "line", line, "sssssss", line);
        row("whole line", "line", line, ">", {{1320, 1000}, {3320, 3000}});
        row("end of a line", "line", line, "ssv", {{1000, 1000}, {3000, 3320}});
        // The third Space is back at the whole line, so both ends move by 320.
        row("and round again", "line", line, "sssv", {{1000, 1320}, {3000, 3320}});
        // The first point stands in the middle, at 4096, and the second 1024 to its right; Up then
        // takes 320 from the second alone.
        row("new line", "line", {{0, 0}, {0, 0}}, "s+^", {{4096, 4096}, {5120, 3776}});
        row("new path of three", "multi-line", {}, "s+v+.+", {{4096, 4096}, {5120, 4416}, {6144, 4416}});
        // The Spaces pass the first cover's corners and the second cover as a whole. The sixth
        // holds a left corner, which goes to 1000 - 320 = 680.
        row("corner of the second cover", "two covers", line + line, "ssssss<", line + Points{{680, 1000}, {3000, 3000}});
        // The cover is less than two pixels wide, and going through its parts must not enlarge it.
        row("small cover", "two covers", {{1000, 1000}, {1050, 1050}}, "sss", {{1000, 1000}, {1050, 1050}});
        // A new cover is 2048 wide and high around the middle, from 3072 to 5120, before Right
        // moves it by 320.
        row("new cover", "two covers", line, "+>", line + Points{{3392, 3072}, {5440, 5120}});
        row("no more covers than allowed", "two covers", line + line, "+", line + line);
        row("text", "text", {{3200, 3200}}, "v", {{3200, 3520}});
    }
    void editsWithoutAMouse()
    {
        QFETCH(QString, kind);
        QFETCH(Points, given);
        QFETCH(QString, keys);
        static const QMap<QChar, Qt::Key> meanings{{'s', Qt::Key_Space}, {'+', Qt::Key_Insert}, {'.', Qt::Key_Return},
                                                   {'<', Qt::Key_Left},  {'>', Qt::Key_Right},  {'^', Qt::Key_Up},
                                                   {'v', Qt::Key_Down}};
        DrawGraph graph;
        graph.resize(256, 256);
        // Tab passes over an empty graph, and can reach it once there is a figure to edit.
        QCOMPARE(graph.focusPolicy(), Qt::ClickFocus);
        Kinds.at(kind).draw(graph, given);
        QCOMPARE(graph.focusPolicy(), Qt::StrongFocus);
        // The widget is never shown here, so its focus event is sent by hand.
        QFocusEvent byTab(QEvent::FocusIn, Qt::TabFocusReason);
        QApplication::sendEvent(&graph, &byTab);
        // With Shift an arrow moves by ten pixels; without it, as in editsWithTheKeyboard, by one.
        for (const QChar key : keys)
            QTest::keyClick(&graph, meanings[key], Qt::ShiftModifier);
        QTEST(Kinds.at(kind).read(graph), "expected");
    }

    void editsWithTheKeyboard()
    {
        Page page;
        DrawGraph graph;
        graph.resize(256, 256);
        graph.SetSlotObj(&page);
        const CJTPosition first{1000, 1000, 3000, 3000};
        graph.DrawCover({first, {4000, 4000, 6000, 6000}}, 4);

        // No cover is selected yet, so neither key may change one or call the page.
        QTest::keyClick(&graph, Qt::Key_Delete);
        QTest::keyClick(&graph, Qt::Key_Left);
        QCOMPARE(graph.GetCover().size(), std::size_t(2));
        QCOMPARE(page.releases, 0);

        // Pixel 156 is unit 4992, inside the second cover. The click and the arrow key each call
        // the page once, which makes 2.
        perform(graph, {{156, 156}});
        QTest::keyClick(&graph, Qt::Key_Left);
        QCOMPARE(page.releases, 2);
        QVERIFY(graph.GetCover()[1] == (CJTPosition{3968, 4000, 5968, 6000}));
        QTest::keyClick(&graph, Qt::Key_Delete);
        // The first Delete leaves no cover selected, so this one must not take the other.
        QTest::keyClick(&graph, Qt::Key_Delete);
        QCOMPARE(graph.GetCover().size(), std::size_t(1));
        QVERIFY(graph.GetCover()[0] == first);

        // A cover that is deleted in the middle of a drag stays away.
        graph.DrawCover({first, {4000, 4000, 6000, 6000}}, 4);
        QTest::mousePress(&graph, Qt::LeftButton, {}, {156, 156});
        QTest::keyClick(&graph, Qt::Key_Delete);
        QMouseEvent move(QEvent::MouseMove, QPoint(160, 160), Qt::NoButton, Qt::LeftButton, {});
        QApplication::sendEvent(&graph, &move);
        QCOMPARE(graph.GetCover().size(), std::size_t(1));
        QVERIFY(graph.GetCover()[0] == first);
        QTest::mouseRelease(&graph, Qt::LeftButton);

        // Other keys wait for its end.
        QTest::mousePress(&graph, Qt::LeftButton, {}, {60, 60});
        QTest::keyClick(&graph, Qt::Key_Insert);
        QApplication::sendEvent(&graph, &move);
        QCOMPARE(graph.GetCover().size(), std::size_t(1));
        // The ignored Insert didn't end the drag, which runs from pixel 60 to 160. The right edge
        // comes to 6200, so the picture's edge doesn't limit the move.
        QCOMPARE(graph.GetCover()[0].left, 1000 + 100 * 32);
    }

    // A broken device may place a figure anywhere. It is shown as far as it can be, and stays where it is.
    void takesFiguresFromFarOutside()
    {
        // With such a left edge even the width, 256 - Least, is too large for an int.
        constexpr int Least = std::numeric_limits<int>::min();
        DrawGraph graph;
        graph.resize(256, 256);
        const CJTPosition cover{Least, 0, 256, 3500};
        graph.DrawCover({cover}, 4);
        graph.DrawPolygon({{Least, 0}, {3500, 0}, {3500, 3500}}, 1);
        const QPoint text(std::numeric_limits<int>::max(), Least);
        graph.DrawCharacter("Gate", text);
        // Makes the widget paint, which puts these values through the drawing as well.
        graph.grab();
        QFocusEvent byTab(QEvent::FocusIn, Qt::TabFocusReason);
        QApplication::sendEvent(&graph, &byTab);
        QTest::keyClick(&graph, Qt::Key_Right);
        QVERIFY(graph.GetCover()[0] == cover);
        QCOMPARE(graph.GetPoints()[0].x(), Least);
        QCOMPARE(graph.GetCharacterPosition(), text);
    }

    void showsWhatAClickWillDo()
    {
        DrawGraph graph;
        graph.resize(256, 256);
        graph.DrawCover({{1024, 1024, 5120, 5120}}, 1);
        const auto cursorAt = [&](QPoint at) {
            QMouseEvent event(QEvent::MouseMove, at, Qt::NoButton, Qt::NoButton, Qt::NoModifier);
            QApplication::sendEvent(&graph, &event);
            return graph.cursor().shape();
        };
        // The cover spans pixels 32 to 160, so the four points are at its top left, at its top
        // right, inside and outside. Outside there is a plain arrow, as the limit of one cover is
        // reached.
        QCOMPARE(cursorAt({28, 28}), Qt::SizeFDiagCursor);
        QCOMPARE(cursorAt({164, 36}), Qt::SizeBDiagCursor);
        QCOMPARE(cursorAt({90, 90}), Qt::OpenHandCursor);
        QCOMPARE(cursorAt({220, 220}), Qt::ArrowCursor);
        // Now there is room for a cover again, and the cross says that one can be drawn.
        graph.DeleteAllCover();
        QCOMPARE(cursorAt({90, 90}), Qt::CrossCursor);
    }

    void outlivesItsPage()
    {
        auto graph = std::make_unique<DrawGraph>();
        graph->resize(256, 256);
        graph->DrawLine({0, 0}, {8192, 8192}, 1, 0);
        // Three receivers follow each other: one without the slot, one destroyed while it is still
        // set, and one that clears the graph from within the slot.
        QObject withoutSlot;
        graph->SetSlotObj(&withoutSlot);
        perform(*graph, {{128, 128}});

        auto page = std::make_unique<Page>();
        graph->SetSlotObj(page.get());
        page.reset();
        perform(*graph, {{128, 128}});

        Page another;
        graph->SetSlotObj(&another);
        // Clear() runs while the release of the drag is still being handled, and the dragged line
        // must not be put back afterwards.
        another.react = [&] { graph->Clear(); };
        perform(*graph, {{128, 128}, {140, 140}});
        QCOMPARE(another.releases, 1);
        QVERIFY(graph->GetPoints().empty());
    }

    void keepsHiddenFigures()
    {
        DrawGraph graph;
        graph.resize(256, 256);
        graph.DrawRect({500, 500, 2548, 1524}, "box", true);
        graph.DrawLine({4096, 938}, {4096, 7253}, 1, 0);
        graph.ShowRect(false);
        graph.ShowLine(false);
        // Both drags start where a visible figure would be caught: (20, 20) is in the box and
        // (128, 128) on the line.
        perform(graph, {{20, 20}, {60, 60}});
        perform(graph, {{128, 128}, {60, 60}});
        QVERIFY(graph.GetRect() == (CJTPosition{500, 500, 2548, 1524}));
        QCOMPARE(pathPoints(graph), (Points{{4096, 938}, {4096, 7253}}));
    }
};

QTEST_MAIN(TestDrawGraph)
#include "test_drawgraph.moc"
