// Every page, with the sample client's texts and style, in a window of 900 x 600.

#include "client/keytranslator.h"
#include "client/look.h"
#include "dialogs/namedrows.h"
#include "dialogs/ptzlinkage.h"
#include "page/settingspage.h"
#include "platform/kit/forminput.h"
#include "shell/pagetree.h"
#include "tests/support.h"

#include <QCalendarWidget>
#include <QComboBox>
#include <QDateTimeEdit>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRegularExpression>
#include <QScrollArea>
#include <QScrollBar>
#include <QTableWidget>
#include <QToolButton>

#include <cmath>
#include <set>

namespace {

constexpr QSize besideTheTree(696, 497); // with the client's own lines above and below

bool scrolls(const QAbstractScrollArea* area)
{
    return area->isVisible() && (area->verticalScrollBar()->maximum() > 0 || area->horizontalScrollBar()->maximum() > 0);
}

// Beside the tree, and with all that it has to read.
struct ShownPage : OpenPage {
    // Puts the page into a frameless scroll area, so that the view has the size asked for, and
    // lets the page follow its width. The area takes the page over; as a member it is destroyed
    // before the base OpenPage, and the page with it.
    ShownPage(const std::shared_ptr<SimulatedDevice>& device, int id, const QSize& size = besideTheTree)
        : OpenPage(device, id)
    {
        window.setFrameShape(QFrame::NoFrame);
        window.setWidgetResizable(true);
        window.setWidget(page);
        window.resize(size);
        window.show();
        settle();
        // A form takes several turns to fit its view: labels wrap first, then columns get narrower.
        for (int turn = 0; turn < 5; ++turn)
            QCoreApplication::processEvents();
    }

    QScrollArea window;
};

// Counts layout requests that reach the object it is installed on. The filter returns false, so
// the events still take effect and counting does not change what is measured.
class LayoutCount : public QObject {
public:
    int layouts = 0;

    bool eventFilter(QObject*, QEvent* event) override
    {
        layouts += event->type() == QEvent::LayoutRequest;
        return false;
    }
};

// Lists, dates and columns that show less than they hold, or than their titles.
QStringList cutTexts(const QWidget* page)
{
    QStringList cut;
    // Measures a text with the font of its field and lets it be 2 pixels wider than its room: 102
    // pixels fit into 100, 103 are reported. Hidden fields are skipped.
    const auto check = [&](const QWidget* field, const QString& text, const QRect& room) {
        if (field->isVisible() && field->fontMetrics().horizontalAdvance(text) > room.width() + 2)
            cut << field->objectName() + ": " + text;
    };
    for (const auto* list : page->findChildren<QComboBox*>()) {
        // The style says how much of the list is left for text beside its arrow. Each entry is
        // measured, not just the chosen one, since another may be chosen later.
        QStyleOptionComboBox option;
        option.initFrom(list);
        for (int i = 0; i < list->count(); ++i)
            check(list, list->itemText(i),
                  list->style()->subControlRect(QStyle::CC_ComboBox, &option, QStyle::SC_ComboBoxEditField, list));
    }
    for (const auto* time : page->findChildren<QDateTimeEdit*>())
        check(time, time->text(), time->findChild<QLineEdit*>()->contentsRect());
    for (const auto* table : page->findChildren<QTableWidget*>()) {
        const QHeaderView* titles = table->horizontalHeader();
        for (int column = 0; column < titles->count() && titles->isVisible(); ++column) {
            const QTableWidgetItem* title = table->horizontalHeaderItem(column);
            // A title has room when its section is at least as wide as its size hint. Hidden and
            // untitled columns are left out, and with a hidden header the loop does not run at
            // all.
            if (!titles->isSectionHidden(column) && title && !title->text().isEmpty()
                && titles->sectionSize(column) < titles->sectionSizeHint(column))
                cut << table->objectName() + ": " + title->text();
        }
    }
    return cut;
}

// Fields that lie partly outside of what holds them.
QStringList cutFields(const QWidget* page)
{
    QStringList cut;
    for (const auto* field : page->findChildren<QWidget*>()) {
        const bool isField = qobject_cast<const QComboBox*>(field) || qobject_cast<const QLineEdit*>(field)
            || qobject_cast<const QAbstractSpinBox*>(field) || qobject_cast<const QAbstractButton*>(field);
        // Compares with the direct parent alone, whose coordinates geometry() uses. A field cut
        // off by a widget further up is not found here.
        if (isField && field->isVisible() && !field->parentWidget()->rect().contains(field->geometry()))
            cut << field->objectName();
    }
    return cut;
}

// Between 1 and 21; texts need 4.5.
double contrast(const QWidget* widget, const QRect& place)
{
    const auto channel = [](double value) { return value <= 0.03928 ? value / 12.92 : std::pow((value + 0.055) / 1.055, 2.4); };
    const QImage picture = const_cast<QWidget*>(widget)->grab(place).toImage();
    // The darkest and the lightest pixel stand for text and background, so a frame inside the
    // place would count as well. One colour alone gives 1; black and white give 1.05 / 0.05 = 21.
    // An empty picture keeps these starting values and gives 0.05 / 1.05, which fails the callers'
    // checks.
    double darkest = 1;
    double lightest = 0;
    for (int x = 0; x < picture.width(); ++x) {
        for (int y = 0; y < picture.height(); ++y) {
            const QColor colour = picture.pixelColor(x, y);
            const double light = 0.2126 * channel(colour.redF()) + 0.7152 * channel(colour.greenF())
                + 0.0722 * channel(colour.blueF());
            darkest = std::min(darkest, light);
            lightest = std::max(lightest, light);
        }
    }
    return (lightest + 0.05) / (darkest + 0.05);
}

// Of 150 %.
class LargeFont {
public:
    LargeFont()
    {
        // 10 points become 15. The usual font has to be set in points, since pointSizeF() is -1
        // for one set in pixels. The destructor puts it back, so a failed check that leaves the
        // test early changes nothing for the next.
        QFont large = usual_;
        large.setPointSizeF(1.5 * usual_.pointSizeF());
        QApplication::setFont(large);
    }
    ~LargeFont() { QApplication::setFont(usual_); }

private:
    const QFont usual_ = QApplication::font();
};

// Chooses a database, where there are some, and searches.
void fillLists(const OpenPage& open)
{
    for (auto* databases : open.page->findChildren<NamedRows*>())
        databases->setCurrentCell(0, 0);
    for (const char* name :
         {"btn_search", "pushButton_search", "btnQuery", "statisticsPushButton", "pushButton_Search"}) {
        if (auto* search = open.page->findChild<QPushButton*>(name)) {
            search->click();
            open.settle();
        }
    }
    QCoreApplication::processEvents();
}

// English with words 40 % longer, as German ones are, but for the days of the week.
class LongTexts : public KeyTranslator {
public:
    using KeyTranslator::KeyTranslator;

    QString translate(const char* context, const char* key, const char* comment, int number) const override
    {
        // Matches words of three letters or more. Those right after a % are left alone, as are
        // those ending in day with something before it: Monday stays, day itself does not.
        static const QRegularExpression word("(?<!%)\\b(?!\\w+day\\b)[A-Za-z]{3,}");
        const QString text = KeyTranslator::translate(context, key, comment, number);
        // A null text means that the key is not known; it has to stay null for Qt to ask the next
        // translator.
        if (text.isNull())
            return text;
        QString longer;
        int end = 0;
        for (auto words = word.globalMatch(text); words.hasNext();) {
            const QRegularExpressionMatch match = words.next();
            longer += text.midRef(end, match.capturedEnd() - end);
            // Repeats the first two fifths of the word, rounded up: of 3 letters (6 + 4) / 5 = 2,
            // so Add becomes AddAd; of 10 letters (20 + 4) / 5 = 4.
            longer += match.capturedRef().left((match.capturedLength() * 2 + 4) / 5);
            end = match.capturedEnd();
        }
        return longer + text.midRef(end);
    }
};

// However far anything in between is scrolled, and the buttons float.
QRect placeOn(const QWidget* page, const QWidget* widget)
{
    QRect place(widget->mapTo(page, QPoint()), widget->size());
    for (const QWidget* each = widget; each != page; each = each->parentWidget()) {
        if (const auto* area = qobject_cast<const QScrollArea*>(each))
            place.translate(0, area->verticalScrollBar()->value());
        // A floating widget keeps in its property the widget that marks its own place. Floating at
        // y 400 with the mark at y 900, it is moved down by 500, to where it belongs in the form.
        if (const auto* own = each->property("place").value<QWidget*>())
            place.translate(0, own->y() - each->y());
    }
    return place;
}

// Above in the same column, or before in the same row.
bool isBack(const QRect& from, const QRect& to)
{
    // Ranges that share a pixel count as the same column or row. From x 0 to 99, y 100 to 119, a
    // step to the same x at y 0 to 19 goes back. One to x 200 to 299 at that height shares neither
    // and is fine, as at the top of the next column.
    const bool sharesColumn = to.left() <= from.right() && to.right() >= from.left();
    const bool sharesRow = to.top() <= from.bottom() && to.bottom() >= from.top();
    return (sharesColumn && to.bottom() < from.top()) || (sharesRow && to.right() < from.left());
}

}

// Shows pages in the client's style and English texts, and asks whether what they hold can be seen
// and reached. Tests with a _data function run once for each row it adds; id chooses the page and
// camera, where given, the simulated device. The others look at one page or widget in a certain
// state. initTestCase() sets style and texts for the whole run, so a test that changes translator
// or font has to restore it.
class TestLook : public QObject {
    Q_OBJECT

    KeyTranslator english_{SOURCE_FOLDER "/client/texts/english"};

private Q_SLOTS:
    void initTestCase()
    {
        dress();
        QVERIFY(!qApp->styleSheet().isEmpty());
        QCoreApplication::installTranslator(&english_);
    }

    void pageFitsTheWindow_data() { eachPageAndDevice(); }
    void pageFitsTheWindow()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const BoxAnswers boxes;
        const ShownPage open(recorderOrCamera(camera), id);
        fillLists(open);
        QCoreApplication::processEvents(); // the view follows the form

        const int excess = open.window.horizontalScrollBar()->maximum();
        QVERIFY2(excess == 0, qPrintable(QString("%1 pixels too wide").arg(excess)));
        QCOMPARE(cutTexts(open.page).join(", "), QString());
        QCOMPARE(cutFields(open.page).join(", "), QString());
        // The checks below are for pages that scroll: the save button must be whole in view, and
        // nothing inside may scroll as well.
        if (open.window.verticalScrollBar()->maximum() == 0)
            return;
        const auto* page = dynamic_cast<SettingsPage*>(open.page.data());
        if (const QWidget* save = page ? page->saveButton() : nullptr; save && save->isVisible())
            QVERIFY2(save->visibleRegion().boundingRect() == save->rect(), "the button to save is out of view");
        for (const auto* inner : open.page->findChildren<QAbstractScrollArea*>())
            QVERIFY2(!scrolls(inner), qPrintable("scrolls inside a page that scrolls: " + inner->objectName()));
    }

    void longTextsFit_data() { eachPageAndDevice(); }
    void longTextsFit()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        // Installed after english_ and so asked first; its destructor takes it out again at the
        // end of the test.
        LongTexts longTexts(SOURCE_FOLDER "/client/texts/english");
        QCoreApplication::installTranslator(&longTexts);
        const BoxAnswers boxes;
        const ShownPage open(recorderOrCamera(camera), id);
        QCOMPARE(open.window.horizontalScrollBar()->maximum(), 0);
    }

    // In a window that is larger by as much, all of it is as it was.
    void largeFontFits_data() { eachPageAndDevice(); }
    void largeFontFits()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const LargeFont large;
        const BoxAnswers boxes;
        // 1.5 * (696, 497) is rounded to 1044 x 746, so the page has the same room in proportion
        // to its texts.
        const ShownPage open(recorderOrCamera(camera), id, 1.5 * besideTheTree);
        QCOMPARE(open.window.horizontalScrollBar()->maximum(), 0);
        QCOMPARE(cutTexts(open.page).join(", "), QString());
        QCOMPARE(cutFields(open.page).join(", "), QString());
    }

    // Also where the page gets shorter or longer with its scroll bar.
    void layoutComesToRest_data() { eachPageAndDevice(); }
    void layoutComesToRest()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const BoxAnswers boxes;
        ShownPage open(recorderOrCamera(camera), id);
        const auto layOut = [&](const QSize& size) {
            open.window.resize(size);
            for (int turn = 0; turn < 10; ++turn)
                QCoreApplication::processEvents();
            return open.page->height();
        };
        for (const int width : {416, 448, 512, 552, 584}) {
            // The page's height in a low window, where it scrolls, and its least height at that
            // width; the least height in a tall window joins them below. Around these heights the
            // scroll bar comes and goes, and a form could swing between the two.
            const int heights[] = {layOut({width, 100}), open.page->minimumSizeHint().height()};
            layOut({width, 3000});
            const auto [least, most] = std::minmax({heights[0], heights[1], open.page->minimumSizeHint().height()});
            // With 600 and 700 the step is max(8, 25) = 25, so heights 592, 617, 642, 667 and 692
            // are tried. The floor of 8 keeps the loop moving when both are equal.
            for (int height = least - 8; height <= most + 8; height += std::max(8, (most - least) / 4)) {
                layOut({width, height});
                LayoutCount count;
                open.page->installEventFilter(&count);
                // The same size again changes nothing by itself, so a layout request seen now
                // comes from a layout that has not settled. Qt drops count from the page's filters
                // when it is destroyed.
                layOut({width, height});
                QVERIFY2(count.layouts == 0, qPrintable(QString("%1 x %2").arg(width).arg(height)));
            }
        }
    }

    // Beside the picture there is little room in a window of 800 x 600.
    void smallWindowsCutNothing_data()
    {
        QTest::addColumn<int>("id");
        for (const int id : {193, 195})
            QTest::newRow(qPrintable(QString::number(id))) << id;
    }
    void smallWindowsCutNothing()
    {
        QFETCH(int, id);
        const ShownPage open(SimulatedDevice::recorder(), id, {580, 600});
        QCOMPARE(cutTexts(open.page).join(", "), QString());
        QCOMPARE(open.window.horizontalScrollBar()->maximum(), 0);
    }

    void scheduledTasksCanBeReadToTheEnd()
    {
        const ShownPage open(SimulatedDevice::recorder(), 182, {480, 600});
        const auto* table = open.find<QTableWidget>("tableWidget");
        QVERIFY(table->horizontalHeader()->length() <= table->viewport()->width());
    }

    void columnsComeBackWhenTheWindowGrows()
    {
        ShownPage open(SimulatedDevice::recorder(), 9);
        const auto layOut = [&](const QSize& size) {
            open.window.resize(size);
            for (int turn = 0; turn < 10; ++turn)
                QCoreApplication::processEvents();
            QList<QRect> places;
            for (const auto* field : open.page->findChildren<QComboBox*>())
                places << field->geometry();
            return places;
        };
        const QList<QRect> wide = layOut(besideTheTree);
        // The narrow window must really move the fields; otherwise the return below would prove
        // nothing.
        QVERIFY(layOut({520, besideTheTree.height()}) != wide);
        QCOMPARE(open.window.horizontalScrollBar()->maximum(), 0);
        QCOMPARE(layOut(besideTheTree), wide);
    }

    void fieldsComeBackWithShorterTexts()
    {
        const ShownPage open(SimulatedDevice::recorder(), 147);
        const auto* days = open.find<QComboBox>("comboBox_Week");
        const int width = days->width();
        const auto settle = [] {
            for (int turn = 0; turn < 10; ++turn)
                QCoreApplication::processEvents();
        };
        QCoreApplication::removeTranslator(&english_); // the bare keys are longer
        settle();
        // Put back before the comparison, so that a failure does not leave the tests after it
        // without texts.
        QCoreApplication::installTranslator(&english_);
        settle();
        QCOMPARE(days->width(), width);
    }

    void labelsWrapOnlyWhereTheyHaveRoom()
    {
        const ShownPage open(SimulatedDevice::recorder(), 37, {580, besideTheTree.height()});
        for (const auto* label : open.page->findChildren<QLabel*>())
            QVERIFY2(label->heightForWidth(label->width()) <= label->height(), qPrintable(label->text()));
    }

    void openListsAndCalendarsCanBeRead()
    {
        QComboBox list;
        list.addItems({"One", "Two", "Three"});
        list.setCurrentIndex(1);
        list.show();
        list.showPopup();
        QTRY_VERIFY(list.view()->isVisible());
        for (int row = 0; row < list.count(); ++row) {
            const QRect line = list.view()->visualRect(list.model()->index(row, 0));
            QVERIFY(contrast(list.view()->viewport(), line.adjusted(4, 4, -4, -4)) > 4.5); // without a frame
        }
        list.hidePopup();

        QCalendarWidget calendar;
        calendar.setVerticalHeaderFormat(QCalendarWidget::NoVerticalHeader); // as in all dates
        calendar.show();
        for (const char* name : {"qt_calendar_monthbutton", "qt_calendar_yearbutton"}) {
            const auto* button = calendar.findChild<QToolButton*>(name);
            QVERIFY(contrast(&calendar, {button->mapTo(&calendar, QPoint()), button->size()}) > 4.5);
        }
        const auto* weeks = calendar.findChild<QTableView*>();
        // If the last cell lies whole in the view, no week is cut off below.
        const QModelIndex last = weeks->model()->index(weeks->model()->rowCount() - 1, weeks->model()->columnCount() - 1);
        QVERIFY(weeks->viewport()->rect().contains(weeks->visualRect(last)));
    }

    void theTreeShowsItsTextsWhole()
    {
        const OpenPage open(SimulatedDevice::recorder(), 1);
        TreeFacts facts;
        facts.device = deviceContext();
        facts.hasPageRight = [](int) { return true; };
        PageTree tree;
        tree.setObjectName("treeWidgetCfg"); // by which it has its style
        tree.setVerticalScrollBarPolicy(Qt::ScrollBarAlwaysOn);
        buildPageTree(&tree, facts);
        const auto draw = [&](int width) {
            tree.resize(width, 3000);
            tree.show();
            return tree.viewport()->grab().toImage();
        };
        const QImage fitting = draw(tree.sizeHint().width());
        // Where a text is cut to fit, its pixels change with the width. The tree at its hinted
        // width must thus equal the left part of itself at twice that width. tree.width() is read
        // before draw() resizes the tree.
        QCOMPARE(fitting, draw(2 * tree.width()).copy(fitting.rect()));
    }

    void aDialogLeavesThePageWhereItIs()
    {
        const ShownPage open(SimulatedDevice::recorder(), 160);
        const FormInput input(const_cast<QScrollArea*>(&open.window)); // as in the panel
        whenOpen<QDialog>([](QDialog* dialog) {
            QCoreApplication::processEvents();
            dialog->reject();
        });
        open.find<QPushButton>("btn_period")->click();
        QCOMPARE(open.window.verticalScrollBar()->value(), 0);
    }

    void rightsOfUsersAndGroupsAreWhole()
    {
        const ShownPage open(SimulatedDevice::recorder(), 38);
        int lists = 0;
        const InsideDialogs check([&](QDialog* dialog) {
            // The dialog's own height is read once, before the first resize. The comparison below
            // also fails if the dialog cannot be made as low as 600.
            for (const int height : {dialog->height(), 600}) { // of a low screen
                dialog->resize(dialog->width(), height);
                QCoreApplication::processEvents();
                QCOMPARE(dialog->height(), height);
                for (const auto* rights : dialog->findChildren<QTableWidget*>()) {
                    QVERIFY(rights->parentWidget()->rect().contains(rights->geometry()));
                    ++lists;
                }
            }
        });
        for (auto* button : open.page->findChildren<QPushButton*>()) {
            if (button->text().startsWith("Add"))
                button->click();
        }
        // Two tables in all, counted once at each of two heights. A failed check leaves just the
        // lambda, but then the count falls short too.
        QCOMPARE(lists, 4);
    }

    void imageSectionsOpenedLaterFollowTheFont()
    {
        const LargeFont large;
        const ShownPage open(SimulatedDevice::camera(), 75, 1.5 * besideTheTree);
        const auto* first = open.find<QLineEdit>("lineEdit_Brightness");
        const int width = first->width();
        open.find<QAbstractButton>("btn_backlight")->click();
        QCOMPARE(open.find<QLineEdit>("lineEdit_UpperLimit")->minimumWidth(), width);
    }

    void listsGrowOnlyForTheirTexts()
    {
        const ShownPage open(SimulatedDevice::recorder(), 144);
        QCOMPARE(open.find<QComboBox>("cb_channel")->width(), open.find<QComboBox>("cb_cloudType")->width());
    }

    // From the tree on, whatever Tab reaches can be seen, and the way round ends at the tree.
    void tabShowsWhereItGoes_data() { eachPageAndDevice(); }
    void tabShowsWhereItGoes()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const BoxAnswers boxes;
        const OpenPage open(recorderOrCamera(camera), id);
        QWidget window;
        new FormInput(&window);
        auto* tree = new QPushButton(&window);
        auto* area = new QScrollArea(&window);
        area->setFocusPolicy(Qt::NoFocus);
        area->setWidgetResizable(true);
        area->setWidget(open.page);
        area->resize(besideTheTree);
        window.show();
        // Focus needs an active window; without one focusWidget() would be null.
        QApplication::setActiveWindow(&window);
        tree->setFocus();
        open.settle();

        const auto* buttons = open.page->findChild<QWidget*>("actionRow");
        const QRect view = area->viewport()->rect();
        std::set<const QWidget*> reached;
        std::vector<std::pair<QRect, QString>> way; // on the page
        const QWidget* last = tree;
        // Ends when Tab is back at the tree. A circle that leaves the tree out fails at the first
        // widget it comes back to.
        for (;;) {
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
            const QWidget* focus = QApplication::focusWidget();
            if (focus == tree)
                break;
            const QString name = focus->metaObject()->className() + (' ' + focus->objectName());
            // Tab moves through the parts of a date field without leaving it, so the same field
            // twice in a row is not a return.
            const bool isNextPart = focus == last && qobject_cast<const QDateTimeEdit*>(focus);
            last = focus;
            QVERIFY2(isNextPart || reached.insert(focus).second, qPrintable("Tab comes back to " + name));
            // In the view's coordinates, after Tab may have scrolled it. Part of the widget in
            // sight is enough, and below the buttons it fails if it is covered completely.
            const QRect shown(focus->mapTo(area->viewport(), QPoint()), focus->size());
            QVERIFY2(focus->isVisible() && view.intersects(shown), qPrintable("out of view: " + name));
            if (buttons && !buttons->isAncestorOf(focus)) {
                const QRect covered(buttons->mapTo(area->viewport(), QPoint()), buttons->size());
                QVERIFY2(!covered.contains(shown), qPrintable("below the buttons: " + name));
            }
            const QRect place = placeOn(open.page, focus);
            // Compared with the places of the whole way so far, not just the last, so a jump back
            // over several fields is found. They are places on the page and do not shift as it
            // scrolls.
            for (const auto& [before, nameBefore] : way)
                QVERIFY2(!isBack(before, place), qPrintable("Tab goes back from " + nameBefore + " to " + name));
            way.emplace_back(place, name);
        }
    }

    void saveStaysInViewWhileAPageScrolls()
    {
        const ShownPage open(SimulatedDevice::recorder(), 162);
        const QScrollArea& window = open.window;
        auto* row = open.find<QWidget>("actionRow");
        const auto isInView = [&] { return window.rect().contains(row->mapTo(&window, row->rect().center())); };
        QVERIFY(isInView());
        // While floating, the row lies over other fields and needs a background to cover them.
        QVERIFY(row->autoFillBackground());
        // At the end it has its own place, and nothing beneath to cover.
        window.verticalScrollBar()->setValue(window.verticalScrollBar()->maximum());
        QVERIFY(isInView());
        QVERIFY(!row->autoFillBackground());
    }

    void ptzDialogKeepsItsSize()
    {
        KeyTranslator english(SOURCE_FOLDER "/client/texts/english");
        QCoreApplication::installTranslator(&english);
        ptzLinkDlg dialog({}, 16, 16);
        dialog.show();
        QCOMPARE(dialog.size(), QSize(500, 528));
    }
};

// As in clients: QTEST_MAIN sets another resolution.
int main(int argc, char** argv)
{
    QApplication application(argc, argv);
    // Made after the application and so destroyed before it: english_ is taken out while the
    // application still exists.
    TestLook test;
    return QTest::qExec(&test, argc, argv);
}

#include "test_look.moc"
