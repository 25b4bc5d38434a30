/*
 * Drives the page for licence plate libraries against a simulated device, and tests the reading
 * and writing of workbooks on files. OpenLibraries opens the page and shortens the ways to its
 * library rows and its table of plates. What a dialog will return is settled by answer() or
 * chooseFile(), which have to come before the click that opens it. Rows are numbered from 1 but
 * the device gets keys from 0, so library 2 is key 1 in the calls that are checked. Searches are
 * answered later, so the tests wait for rows or call settle() before they look at the table.
 */
#include "dialogs/linetoolbar.h"
#include "pages/vehicle/platelibraries.h"
#include "pages/vehicle/workbook.h"
#include "tests/support.h"

#include <KZip>
#include <QHeaderView>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QSemaphore>
#include <QTableWidget>

namespace {

constexpr auto Search = CgiItem::LicencePlateDatabaseLPSearch;

class OpenLibraries : public OpenPage {
public:
    // The base class opens the page before `table` is set, which find() relies on.
    OpenLibraries()
        : OpenPage(SimulatedDevice::recorder(), 192)
        , table(find<QTableWidget>("tableWidget"))
    {
    }

    // Looks through the page at each call, because rows come and go as libraries are added and
    // deleted. It gives null when there is no such row, which some tests wait for or expect;
    // choose() needs a row that exists.
    LineToolbar* row(int libraryId) const
    {
        for (auto* row : page->findChildren<LineToolbar*>()) {
            if (row->row == libraryId)
                return row;
        }
        return nullptr;
    }
    void choose(int libraryId) const { QTest::mouseClick(row(libraryId), Qt::LeftButton); }
    void click(const char* button) const { find<QPushButton>(button)->click(); }
    // Waits for at least one row, so it suits searches that find something. Where none is
    // expected, the tests press Return or the button themselves and call settle().
    void search() const
    {
        click("btn_search");
        QTRY_VERIFY(table->rowCount() > 0);
    }
    void check(int row) const { table->item(row, 0)->setCheckState(Qt::Checked); }
    QString plate(int row) const { return table->item(row, 2)->text(); }

    QTableWidget* const table;
};

// Fills in and accepts the next LPDatabase dialog, which asks for names of libraries and for
// plates alike. The text is captured by value, since the dialog opens after this function has
// returned.
void answer(const QString& text)
{
    whenOpen<LPDatabase>([text](LPDatabase* dialog) {
        dialog->findChild<QLineEdit*>()->setText(text);
        dialog->accept();
    });
}

// Stays in force for later file dialogs too, so one call serves both exports and the import.
// cleanup() ends it.
void chooseFile(const QString& file)
{
    setFileResponder([file](const FileRequest&) { return QStringList(file); });
}

}

class TestPlates : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Qt Test runs this after each test function, even a failed one, so no file choice carries
    // over into the next.
    void cleanup() { setFileResponder(nullptr); }

    void managesLibraries()
    {
        BoxAnswers boxes;
        const OpenLibraries open;
        // The first button in a row is taken for the whole set: library 3 can't be edited, library
        // 4 can.
        const auto canEdit = [&](int id) { return !open.row(id)->findChildren<QPushButton*>()[0]->isHidden(); };
        open.choose(3);
        QVERIFY(!canEdit(3));
        open.choose(4);
        QVERIFY(canEdit(4));

        answer("Neighbours");
        open.click("btn_Add");
        // The row appears once the device has answered, not with the click.
        QTRY_VERIFY(open.row(5));
        answer("Friends");
        Q_EMIT open.row(5)->signalClickEdit(5);
        const DeviceCall renamed = open.device->calls(CgiItem::LicencePlateDatabaseModify).back();
        // Row 5 is key 4 on the device.
        QCOMPARE(renamed.cgi->key, 4);
        QCOMPARE(renamed.sent<PlateLibrary>().libraryName, QString("Friends"));
        // An empty name is turned down with a message. The next one becomes the sixth library, and
        // the one after that is refused.
        answer("");
        open.click("btn_Add");
        answer("One more");
        open.click("btn_Add");
        answer("Too many");
        open.click("btn_Add");
        QCOMPARE(boxes.texts, (QStringList{"K0518_AddSuccess", "K6403_OperationSuccess", "K0648_NameCanNotBeEmpty",
                                           "K0518_AddSuccess", "K8043_LPAddError"}));
        Q_EMIT open.row(5)->signalClickDel(5);
        QCOMPARE(open.device->calls(CgiItem::LicencePlateDatabaseDelete).back().cgi->key, 4);
        // The row may still await its deferred deletion, and row() would find it. This carries the
        // deletion out at once.
        QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
        QVERIFY(!open.row(5));
    }

    void choosesLibrariesByKeyboard()
    {
        // Cancel is the answer to the question at the end, so the library isn't deleted.
        BoxAnswers boxes(QMessageBox::Cancel);
        const OpenLibraries open;
        // Keyboard focus needs an active window; without one, focusWidget() would be null further
        // down.
        QVERIFY(QTest::qWaitForWindowActive(open.page));
        auto* libraries = open.find<QTableWidget>("tableWidget_DB");
        libraries->setFocus(Qt::TabFocusReason);
        QVERIFY(!open.find<QPushButton>("btn_LPAdd")->isEnabled()); // passing by chooses nothing
        QTest::keyClick(libraries, Qt::Key_Space);
        open.search();
        QCOMPARE(open.device->calls(Search).back().cgi->key, 0);
        // From the first library, three steps down lead to the fourth, which is key 3.
        for (int i = 0; i < 3; ++i)
            QTest::keyClick(libraries, Qt::Key_Down);
        open.search();
        QCOMPARE(open.device->calls(Search).back().cgi->key, 3);

        libraries->setFocus();
        // Two steps with Tab lead from the list to the delete button of the chosen library. The
        // keys go to whichever widget has the focus, so the order of the fields is tested as well.
        for (const int press : {1, 2}) {
            Q_UNUSED(press)
            QTest::keyClick(QApplication::focusWidget(), Qt::Key_Tab);
        }
        QTest::keyClick(QApplication::focusWidget(), Qt::Key_Space);
        QCOMPARE(boxes.texts, QStringList("Deliveries\nK6156_ConfirmDelete"));
    }

    void tellsWhyNoPlatesAreListed()
    {
        const OpenLibraries open;
        const auto* text = open.table->findChild<QLabel*>("emptyText");
        open.choose(2);
        QCOMPARE(text->text(), QString("K3916_Search ..."));
        auto* wanted = open.find<QLineEdit>("textEdit");
        QTest::keyClick(wanted, Qt::Key_Return);
        QTRY_VERIFY(open.table->rowCount() > 0);
        QVERIFY(text->isHidden());
        wanted->setText("no such plate");
        QTest::keyClick(wanted, Qt::Key_Return);
        // No row will come, so there is nothing to wait for but the end of the search.
        open.settle();
        QVERIFY(text->isVisible());
        QCOMPARE(text->text(), QString("K0622_NoData"));

        const BoxAnswers boxes;
        open.device->fail(Search);
        QTest::keyClick(wanted, Qt::Key_Return);
        open.settle();
        QCOMPARE(boxes.texts, QStringList("K6404_OperationFail"));
        // A failed search says nothing about what the library holds, so the invitation to search
        // returns instead of "no data".
        QCOMPARE(text->text(), QString("K3916_Search ..."));
    }

    void changesPlatesOfTheLibraryShown()
    {
        BoxAnswers boxes;
        const OpenLibraries open;
        open.choose(2);
        open.search();
        // Noted as texts, because row numbers mean nothing once the table has been emptied and
        // filled again.
        const QStringList gone = {open.plate(1), open.plate(4)};
        open.check(1);
        open.check(4);
        open.choose(3); // nothing of the other library is left to be deleted
        QCOMPARE(open.table->rowCount(), 0);
        QVERIFY(!open.find<QWidget>("btn_LPDel")->isEnabled());

        open.choose(2);
        open.search();
        const int before = open.table->rowCount();
        open.check(1);
        open.check(4);
        open.click("btn_LPDel");
        const DeviceCall call = open.device->calls(CgiItem::LicencePlateDatabaseLPDelete).back();
        QCOMPARE(call.cgi->key, 1);
        QVERIFY(call.sent<PlateList>().plates == std::vector<QString>(gone.begin(), gone.end()));
        // The table follows when the device has answered. With 20 plates before, 18 are left now,
        // and 19 after the addition below.
        QTRY_COMPARE(open.table->rowCount(), before - 2);

        answer(QString(20, QChar(0x4eac)));
        open.click("btn_LPAdd");
        QTRY_COMPARE(open.table->rowCount(), before - 1);
        // The new plate is in the last row, at index before - 2. Each character takes three bytes
        // in UTF-8: ten make 30, and an eleventh would need 33.
        QCOMPARE(open.plate(before - 2), QString(10, QChar(0x4eac))); // what 31 bytes hold
    }

    void dropsLateAnswers()
    {
        const OpenLibraries open;
        // Starts at zero, so a handler that acquires it waits until the test releases it. The
        // handler refers to this local object, so each slow search needs its release before the
        // test ends.
        QSemaphore answers;
        const auto searchSlowly = [&] {
            open.device->handle(Search, [&answers](const DeviceCall&, IJTConfig*, IJTConfig* out) {
                answers.acquire();
                dynamic_cast<PlateList&>(*out).plates = {"late", "later"};
                return DeviceResult::Ok;
            });
            // Forgets earlier searches, or the loop below would end at once. It ends when the
            // device has received the new one, so whatever the test does next happens during that
            // search.
            open.device->clearCalls();
            open.click("btn_search");
            while (open.device->calls(Search).empty())
                QThread::msleep(1);
        };
        open.choose(1);
        searchSlowly();
        open.choose(2);
        // The two plates belong to library 1 and must not turn up under library 2, which was
        // chosen meanwhile.
        answers.release();
        open.settle();
        QCOMPARE(open.table->rowCount(), 0);

        open.choose(1);
        searchSlowly();
        // The next search is answered normally and overtakes the one that still waits. That one
        // would bring two rows, "1207" finds one.
        open.device->clearScripts();
        open.find<QLineEdit>("textEdit")->setText("1207");
        open.search();
        answers.release();
        open.settle();
        QCOMPARE(open.table->rowCount(), 1); // not what was asked for before

        searchSlowly();
        // Nothing is compared after this; the test passes if the late answer does no harm.
        delete open.page; // the search goes on without it
        answers.release();
        open.settle();
    }

    void exchangesWorkbooks()
    {
        BoxAnswers boxes;
        const QTemporaryDir folder;
        const QString file = folder.filePath("plates.xls");
        const OpenLibraries open;
        open.choose(1);
        open.search();
        open.check(1);
        open.check(4);
        const QStringList chosen = {open.plate(1), open.plate(4)};
        chooseFile(file);
        // Exports the two checked plates. The second export writes all rows to the same file and
        // has to replace these.
        open.click("btn_Export");
        QCOMPARE(readPlates(file).value(), chosen);
        open.click("btn_ExportAll");
        QCOMPARE(readPlates(file)->size(), open.table->rowCount());

        open.choose(2);
        open.click("btn_Import");
        const DeviceCall call = open.device->calls(CgiItem::LicencePlateDatabaseLPAdd).back();
        QCOMPARE(call.cgi->key, 1);
        QCOMPARE(int(call.sent<PlateList>().plates.size()), readPlates(file)->size());
        // The import lists the plates by itself, without a click on search.
        QTRY_VERIFY(open.table->rowCount() > 0);
        QCOMPARE(boxes.texts, QStringList(QVector<QString>(3, "K6403_OperationSuccess").toList()));
    }

    // Files that other programs have written.
    void readsWorkbooks_data()
    {
        QTest::addColumn<QString>("file");
        QTest::addColumn<QStringList>("plates");
        // Empty cells between plates are kept as empty texts, and a number is read as its digits.
        QTest::newRow("texts, numbers, gaps") << "plates.xlsx" << QStringList{"M-AB 123", "12345", "", "", "Ω-7"};
        QTest::newRow("late start") << "latestart.xlsx" << QStringList{"", "late", "", "", ""};
        QTest::newRow("header only") << "headeronly.xlsx" << QStringList();
        QTest::newRow("no workbook") << "../test_plates.cpp" << QStringList();
    }
    void readsWorkbooks()
    {
        QFETCH(QString, file);
        QFETCH(QStringList, plates);
        const auto read = readPlates(QFINDTESTDATA("workbooks/" + file));
        // In this table an empty list stands for a file that gives no result at all, not for one
        // that is read and has no plates.
        QCOMPARE(read.has_value(), !plates.isEmpty());
        QCOMPARE(read.value_or(QStringList()), plates);
    }

    void readsWhatAWorkbookHolds_data()
    {
        QTest::addColumn<QString>("part");
        QTest::addColumn<QByteArray>("end");
        QTest::addColumn<QByteArray>("addition");
        QTest::addColumn<bool>("isRead");
        const char* const sheet = "xl/worksheets/sheet1.xml";
        // The added cell has a style but no value, so it must not add a plate.
        QTest::newRow("formatted cells below") << sheet << QByteArray("</sheetData>")
                                               << QByteArray("<row r=\"9\"><c r=\"B9\" s=\"1\"/></row>") << true;
        // A small file may unpack to more than the memory holds.
        const QByteArray bloat(20 << 20, ' ');
        QTest::newRow("bloated sheet") << sheet << QByteArray("</sheetData>") << bloat << false;
        // The texts are a part of their own in the workbook, so the limit has to hold for them
        // too. Spaces before the closing tag are valid XML; it is the 20 MiB that get the file
        // refused.
        QTest::newRow("bloated texts") << "xl/sharedStrings.xml" << QByteArray("</sst>") << bloat << false;
    }
    void readsWhatAWorkbookHolds()
    {
        QFETCH(QString, part);
        QFETCH(QByteArray, end);
        QFETCH(QByteArray, addition);
        QFETCH(bool, isRead);
        const QTemporaryDir folder;
        const QString file = folder.filePath("changed.xlsx");
        QVERIFY(writePlates(folder.filePath("plates.xlsx"), {"a", "b"}, {"AB-1"}));
        KZip plates(folder.filePath("plates.xlsx"));
        KZip changed(file);
        QVERIFY(plates.open(QIODevice::ReadOnly) && changed.open(QIODevice::WriteOnly));
        // Copies the workbook part by part, with the addition put before the closing tag of the
        // part under test. writePlates() has to produce each of these, since file() gives null for
        // a name it doesn't find.
        for (const QString each : {"xl/workbook.xml", "xl/_rels/workbook.xml.rels", "xl/worksheets/sheet1.xml",
                                   "xl/sharedStrings.xml"}) {
            QByteArray text = plates.directory()->file(each)->data();
            if (each == part)
                text.replace(end, addition + end);
            QVERIFY(changed.writeFile(each, text));
        }
        // A zip file gets its directory on closing, so it can't be read before.
        QVERIFY(changed.close());
        QCOMPARE(readPlates(file).value_or(QStringList()), isRead ? QStringList("AB-1") : QStringList());
    }

    void keepsTheOldFileWhenItCannotWrite()
    {
        const QTemporaryDir folder;
        const QString file = folder.filePath("plates.xlsx");
        // These characters have to be escaped in XML or lie outside ASCII, and must come back
        // unchanged.
        QVERIFY(writePlates(file, {"a", "b"}, {"<Ü & 1>"}));
        QCOMPARE(readPlates(file).value(), QStringList("<Ü & 1>"));
        QVERIFY(!writePlates(file, {"a", "b"}, {QString(40000, 'x')})); // more than a cell takes
        QCOMPARE(readPlates(file).value(), QStringList("<Ü & 1>"));
        // A folder that doesn't exist makes writing fail; it isn't created.
        QVERIFY(!writePlates(folder.filePath("missing/plates.xlsx"), {}, {}));
    }
};

QTEST_MAIN(TestPlates)
#include "test_plates.moc"
