/*
 * Exercises the face database and snapshot pages, with their dialogs and file name helpers,
 * against a simulated device. Searches and picture fetches run on another thread, so
 * DatabasePage::click waits for them, while tests about what happens in between press the buttons
 * directly and hold back the device's answers with a semaphore. What a dialog, file chooser or
 * message box is to be answered must be arranged before the click that opens it. Results are then
 * read from the tables, from the texts of the boxes and from the requests the device recorded.
 */
#include "dialogs/linetoolbar.h"
#include "pages/face/exportnames.h"
#include "pages/face/facedatabaseconfig.h"
#include "pages/face/importresult.h"
#include "pages/face/optionaldate.h"
#include "pages/face/person.h"
#include "pages/face/pictureimport.h"
#include "pages/face/picturestorage.h"
#include "platform/kit/forminput.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QListWidget>
#include <QProgressBar>
#include <QPushButton>
#include <QSemaphore>
#include <QTableWidget>
#include <QToolButton>
#include <QTranslator>

namespace {

constexpr int databasePage = 176;
constexpr int snapshotPage = 179;
// One value serves as the row in the list of databases, as the bit in a search's databaseMask
// (Banned gives 1 << 2 = 4) and as the key of an added picture. The order must therefore match the
// simulated camera's databases.
enum { Staff, Visitors, Banned };

// Opens the page with one database chosen and a first search finished, so the result table is
// filled when the constructor returns. Tests that count searches have to start from one, not zero.
struct DatabasePage : OpenPage {
    explicit DatabasePage(int database = Staff)
        : OpenPage(SimulatedDevice::camera(), databasePage)
    {
        choose(database);
        click("pushButton_search");
    }

    // Only moves the selection. The results on show remain those of the last search until the
    // search button is pressed.
    void choose(int database) const { find<QTableWidget>("tableWidget_facedb")->setCurrentCell(database, 0); }
    // A search goes on beside the user interface.
    void click(const char* button) const
    {
        // Looks for the common base class, so push buttons and tool buttons both work. Waiting
        // here lets a caller read the outcome on its next line, but it would hang in a test that
        // still holds back the device's answer.
        find<QAbstractButton>(button)->click();
        settle();
    }
    QTableWidget* table() const { return find<QTableWidget>("tableWidget_faceinformation"); }
    QString pages() const { return find<QLabel>("label_curPageofTotal")->text(); }

    // Needs at least one recorded search, which the constructor provides; clearing the calls
    // before this would leave back() without an element.
    FacePictureCondition lastSearch() const
    {
        return device->calls(CgiItem::FaceDatabasePictureListSearch).back().sent<FacePictureCondition>();
    }
};

// A failed QVERIFY returns from this helper only; the calling test goes on, though it is marked as
// failed. The bytes reach the disk when the QFile is destroyed at the end.
void writeFile(const QString& path, const QByteArray& bytes)
{
    QFile file(path);
    QVERIFY(file.open(QFile::WriteOnly));
    file.write(bytes);
}

// Texts without the separator that keys have in them.
class Words : public QTranslator {
public:
    // A translator that has loaded no file counts as empty, and installTranslator then reports
    // failure.
    bool isEmpty() const override { return false; }
    QString translate(const char*, const char* key, const char*, int) const override
    {
        // A null string means "not translated here", so any other key stays as it is.
        return qstrcmp(key, "K6834_Female") == 0 ? "F" : qstrcmp(key, "K6847_IDCard") == 0 ? "ID" : QString();
    }
};

// A whole picture in binary PPM format: 1 by 1 pixel, a maximum of 255, then one byte each for
// red, green and blue. The tests store it under .jpg names, so an import has to go by the content
// and not by the suffix.
const QByteArray image = "P6 1 1 255\nabc";

}

class TestFaceDatabase : public QObject {
    Q_OBJECT

    // Chooses the files, and does something with the progress when it shows.
    static void import(const DatabasePage& open, const QStringList& files,
                       const std::function<void(importResult*)>& follow)
    {
        // The lambdas copy what they use because they run later, from inside the dialogs that the
        // click below opens.
        setFileResponder([=](const FileRequest&) { return files; });
        whenOpen<pictureimport>([=](pictureimport* dialog) {
            dialog->findChild<QPushButton*>("pushButton_browse")->click();
            // Has to be registered before accept, which starts the import and brings up the
            // progress dialog.
            whenOpen<importResult>(follow);
            dialog->accept();
        });
        open.click("pushButton_import");
        // Takes the answer away again, so that a later file dialog is not given these files.
        setFileResponder(nullptr);
    }

private Q_SLOTS:
    void readsPeopleFromFileNames_data()
    {
        QTest::addColumn<QString>("file");
        QTest::addColumn<QString>("person");
        // The parts are name, sex, birthday, province, city, kind of certificate, its number and
        // contact. The underscore in the folder must not split anything, and the ninth part, x, is
        // ignored.
        QTest::newRow("all") << "/a_b/Ann_F_1990-5-17_P_C_ID_12_555_x.jpg" << "Ann|2|1990-05-17|P|C|2|12|555";
        // The values for missing parts: sex 1, certificate type 0 and empty texts.
        QTest::newRow("name only") << "/a/Ann Lee.jpg" << "Ann Lee|1||||0||";
        QTest::newRow("up to the first dot") << "/a/a.b.jpg" << "a|1||||0||";
        QTest::newRow("no name") << "/a/.jpg" << "|1||||0||";
        // An impossible date stays empty without shifting the parts after it: P is still the
        // province. The empty second part gives sex 1, and a name without a suffix is read as
        // well.
        QTest::newRow("no such day") << "/a/Ann__1990-5-x_P" << "Ann|1||P||0||";
        const QChar accented(0xe9); // two bytes
        // The limit is in bytes, but the cut falls between characters: 31 of them take 62 bytes in
        // UTF-8 and are kept, while 32 would take 64.
        QTest::newRow("too long") << "/a/" + QString(40, accented) + ".jpg" << QString(31, accented) + "|1||||0||";
    }
    void readsPeopleFromFileNames()
    {
        QFETCH(QString, file);
        QFETCH(QString, person);
        Words words;
        // Lasts for this row only, because a QTranslator removes itself from the application when
        // it is destroyed.
        QCoreApplication::installTranslator(&words);
        const FacePictureInfo read = personFromFile(file);
        // Joined into one text, so a failure shows all the fields at once. An invalid date turns
        // into an empty string.
        QCOMPARE(QStringList({read.name, QString::number(read.sex), read.birthday.toString(Qt::ISODate), read.province,
                              read.city, QString::number(read.certificateType), read.certificateNumber, read.contact})
                     .join('|'),
                 person);
    }

    // Names that would meet in one folder get the picture's number added, here 1 to 6 in the order
    // of the list.
    void exportsStayApartInTheirFolder()
    {
        std::vector<FacePictureInfo> result;
        for (const char* name : {"Ann", "Bo", "ann", "Ann (3)", "../../etc/x", " "}) {
            result.emplace_back();
            result.back().pictureId = quint32(result.size());
            result.back().name = name;
        }
        const ExportNames names(result);
        QStringList files;
        for (const FacePictureInfo& person : result)
            files << names.of(person);
        // "Ann" and "ann" are equal on file systems that ignore case, so both get their number.
        // "ann (3)" would then meet the person really called "Ann (3)", so the number is added
        // once more. Slashes become underscores, a leading dot gets one in front and a blank name
        // turns into one, so no name can leave the folder or be empty.
        QCOMPARE(files, QStringList({"Ann (1)", "Bo", "ann (3) (3)", "Ann (3)", "_.._.._etc_x", "_"}));
    }

    // All databases go into the same folder, where people of the same name must not overwrite each
    // other. The number of files is therefore compared with the number of rows ticked.
    void nobodyIsLostFromAnExportOfAllDatabases()
    {
        const QTemporaryDir folder;
        const DatabasePage open;
        const BoxAnswers boxes;
        setFileResponder([&](const FileRequest&) { return QStringList(folder.path()); });
        int people = 0;
        for (const int database : {Staff, Visitors, Banned}) {
            open.choose(database);
            open.click("pushButton_search");
            // The click on "next" runs after more has been read. On the last page that button is
            // disabled, and clicking a disabled button does nothing.
            for (bool more = true; more; open.click("pushButton_nextPage")) {
                for (int row = 0; row < open.table()->rowCount(); ++row, ++people)
                    open.table()->item(row, 0)->setCheckState(Qt::Checked);
                open.click("pushButton_export");
                open.click("pushButton_export"); // makes no second files
                more = open.find<QPushButton>("pushButton_nextPage")->isEnabled();
            }
        }
        // The responder refers to the local folder, so it is removed before the test returns.
        setFileResponder(nullptr);
        QCOMPARE(QDir(folder.path()).entryList(QDir::Files).size(), people);
    }

    void tellsWhenAPictureIsMissingFromAnExport()
    {
        const QTemporaryDir folder;
        const DatabasePage open(Banned);
        const BoxAnswers boxes;
        setFileResponder([&](const FileRequest&) { return QStringList(folder.path()); });
        for (const int row : {0, 1})
            open.table()->item(row, 0)->setCheckState(Qt::Checked);
        // Hits the first of the two pictures. The second is still fetched, so an ordinary failure
        // does not end the export as a time-out does.
        open.device->fail(CgiItem::FaceDatabaseGetPicture);
        open.click("pushButton_export");
        QCOMPARE(QDir(folder.path()).count(), uint(2 + 1));
        // The failure is used up, so the missing picture arrives now. The one exported before is
        // not written a second time.
        open.click("pushButton_export");
        setFileResponder(nullptr);
        QCOMPARE(boxes.texts, QStringList({"K2356_Fail", "K4715_ExportComplete"}));
        QCOMPARE(QDir(folder.path()).count(), uint(2 + 2)); // with "." and ".."
    }

    // Each further person would block the client as long.
    void aTimeOutEndsWhatIsDoneForEachPerson_data()
    {
        QTest::addColumn<QByteArray>("button");
        QTest::addColumn<int>("item");
        QTest::newRow("delete") << QByteArray("pushButton_delete") << int(CgiItem::FacePictureDelete);
        QTest::newRow("export") << QByteArray("pushButton_export") << int(CgiItem::FaceDatabaseGetPicture);
    }
    void aTimeOutEndsWhatIsDoneForEachPerson()
    {
        QFETCH(QByteArray, button);
        QFETCH(int, item);
        const QTemporaryDir folder;
        const DatabasePage open(Banned);
        const BoxAnswers boxes;
        setFileResponder([&](const FileRequest&) { return QStringList(folder.path()); });
        for (int row = 0; row < 5; ++row)
            open.table()->item(row, 0)->setCheckState(Qt::Checked);
        // Lets one call through and has the next one time out. Of five ticked people two are
        // therefore asked for, and the remaining three are not tried.
        open.device->fail(CgiItem(item), DeviceResult::TimedOut, 1, 1);
        open.click(button.constData());
        setFileResponder(nullptr);
        QCOMPARE(open.device->calls(CgiItem(item)).size(), std::size_t(2));
        // Only the last box is compared, since others may come before it, such as a question
        // before deleting.
        QCOMPARE(boxes.texts.last(), QString("K2356_Fail"));
    }

    void refreshingDoesNotWaitForASearch()
    {
        const DatabasePage open(Banned);
        QSemaphore answer;
        // Written on the thread that answers the search and read here, hence atomic.
        std::atomic<bool> hasWaited{false};
        open.device->handle(CgiItem::FaceDatabasePictureListSearch, [&](const DeviceCall&, IJTConfig*, IJTConfig*) {
            // Waits up to two seconds for the release below. If refreshData waited for the search,
            // the release would come too late, tryAcquire would give up and return false, and
            // hasWaited would become true.
            hasWaited = !answer.tryAcquire(1, 2000);
            return DeviceResult::Ok;
        });
        // Pressed directly, because DatabasePage::click would wait for the very answer that is
        // being held back.
        open.find<QAbstractButton>("pushButton_search")->click();
        // The constructor's search was the first call. The second shows that the device is now
        // inside the handler, so the refresh really falls into a running search.
        while (open.device->calls(CgiItem::FaceDatabasePictureListSearch).size() < 2)
            QThread::msleep(1);
        open.page->refreshData();
        answer.release();
        // The handler refers to locals of this test, so it must have finished before they are read
        // and destroyed.
        open.settle();
        QVERIFY(!hasWaited);
    }

    void addsAndDeletesDatabases()
    {
        const DatabasePage open(Banned);
        // Yes also confirms the question that comes before a database is deleted.
        const BoxAnswers boxes(QMessageBox::Yes);
        const auto* table = open.find<QTableWidget>("tableWidget_facedb");
        const auto add = [&](const QString& name) {
            whenOpen<FaceDatabaseConfig>([name](FaceDatabaseConfig* dialog) {
                dialog->findChild<QLineEdit*>("lineEdit_facedb")->setText(name);
                QTest::keyClick(dialog, Qt::Key_Return);
            });
            open.click("toolButton_addfaceDB");
        };
        // Three databases exist already. "Staff" is taken, "staff" differs in case and becomes the
        // fourth, and "Fifth" is refused because four is the limit.
        add("Staff");
        add("staff");
        add("Fifth");
        // Compared before the deletion, whose own question would be added to these texts.
        QCOMPARE(boxes.texts,
                 QStringList({"K6969_NameAlreadyExist", "K0646_SaveSuccess", "K6968_FaceDatabaseLimited"}));
        QCOMPARE(table->rowCount(), 4);

        // What was found in a database goes with it.
        Q_EMIT static_cast<LineToolbar*>(table->cellWidget(Banned, 0))->signalClickDel(Banned);
        // Keeps the event loop running until the row is gone, since the deletion need not be
        // complete when the signal returns.
        QTRY_COMPARE(table->rowCount(), 3);
        QCOMPARE(open.table()->rowCount(), 0);
        QVERIFY(!open.find<QPushButton>("pushButton_search")->isEnabled());
    }

    void turnsPages()
    {
        const DatabasePage open(Visitors);
        QCOMPARE(open.pages(), QString("1/4"));
        open.find<QLineEdit>("lineEdit_jumpPage")->setText("9");
        // A number beyond the last page is corrected in the field at once, before the jump.
        QCOMPARE(open.find<QLineEdit>("lineEdit_jumpPage")->text(), QString("4"));
        open.click("pushButton_jumpOK");
        QCOMPARE(open.table()->rowCount(), 30);
        // The first column is a number that runs on over the pages. With 50 people on a page the
        // fourth starts at 3 * 50 + 1 = 151, and its 30 rows make 180 visitors in all.
        QCOMPARE(open.table()->item(0, 0)->text(), QString("151"));
        QVERIFY(!open.find<QPushButton>("pushButton_nextPage")->isEnabled());
        open.find<QLineEdit>("lineEdit_jumpPage")->setText("-3");
        open.click("pushButton_jumpOK");
        // A number below the first page leads to page 1.
        QCOMPARE(open.pages(), QString("1/4"));

        const BoxAnswers boxes;
        // A failed search must not leave the earlier people on show, because ticks and page turns
        // would then refer to results that no longer hold. The table is emptied and paging is
        // switched off.
        open.device->fail(CgiItem::FaceDatabasePictureListSearch);
        open.click("pushButton_search");
        QCOMPARE(boxes.texts, QStringList("K6404_OperationFail"));
        QCOMPARE(open.table()->findChild<QLabel*>("emptyText")->text(), QString("K3916_Search ..."));
        QCOMPARE(open.table()->rowCount(), 0);
        QVERIFY(!open.find<QPushButton>("pushButton_nextPage")->isEnabled());
    }

    void restrictsByWhatIsShownAndGiven()
    {
        const DatabasePage open;
        open.click("pushButton_more");
        open.find<QLineEdit>("lineEdit_city")->setText("Lund");
        open.find<OptionalDate>("dateTimeEdit_birthdayend")->setDate({1980, 1, 1});
        open.click("pushButton_search");
        QCOMPARE(open.lastSearch().city, QString("Lund"));
        // Either end of the range may be given alone; the other is sent as a null date.
        QCOMPARE(open.lastSearch().birthdayFrom, QDate());
        QCOMPARE(open.lastSearch().birthdayTo, QDate(1980, 1, 1));
        // The second press hides the additional fields. What was entered in them no longer
        // restricts the search, since the user cannot see it.
        open.click("pushButton_more");
        open.click("pushButton_search");
        QCOMPARE(open.lastSearch().city, QString());
        QCOMPARE(open.lastSearch().birthdayTo, QDate());

        // The fields are shown again before the reset. Otherwise the search would be unrestricted
        // just because they are hidden, and the reset would not be tested.
        open.click("pushButton_more");
        open.click("pushButton_reset");
        open.click("pushButton_search");
        QCOMPARE(open.lastSearch().city, QString());
        QCOMPARE(open.lastSearch().birthdayTo, QDate());
    }

    void typesADate()
    {
        OptionalDate date;
        new FormInput(&date);
        // A date field shows this text in place of its minimum date, which is how "no date" is
        // displayed.
        date.setSpecialValueText("Any");
        date.show();
        QCOMPARE(date.text(), QString("Any"));
        // Typing has to replace the special text as a whole, although it is not a date itself.
        date.selectAll();
        QTest::keyClicks(&date, "1984/05/06");
        QCOMPARE(date.given(), QDate(1984, 5, 6));
        QTest::keyClick(&date, Qt::Key_A, Qt::ControlModifier);
        QTest::keyClick(&date, Qt::Key_Delete);
        // Emptying the field leads back to "no date" instead of restoring the date typed before.
        QCOMPARE(date.text(), QString("Any"));
    }

    // The person is ticked among the results from Banned, and then Staff is chosen without a new
    // search. Deleting must still act on Banned: the last search carries the mask 1 << 2 = 4 and
    // one row fewer is shown.
    void resultsBelongToTheDatabaseSearched()
    {
        const DatabasePage open(Banned);
        const BoxAnswers boxes;
        const int before = open.table()->rowCount();
        open.table()->item(2, 0)->setCheckState(Qt::Checked);
        open.choose(Staff);
        open.click("pushButton_delete");
        QCOMPARE(open.device->calls(CgiItem::FacePictureDelete).size(), std::size_t(1));
        QCOMPARE(open.lastSearch().databaseMask, quint32(1 << Banned));
        QCOMPARE(open.table()->rowCount(), before - 1);
    }

    void whatTheUserLeavesAloneStays_data()
    {
        QTest::addColumn<QDate>("birthday");
        QTest::newRow("not given") << QDate();
        // A date field moves a value below its minimum up to that minimum, so passing the date
        // through the widget would change it unnoticed.
        QTest::newRow("before the dates offered") << QDate(1850, 2, 3);
    }
    void whatTheUserLeavesAloneStays()
    {
        QFETCH(QDate, birthday);
        const DatabasePage open(Banned);
        const BoxAnswers boxes;
        FacePictureData picture;
        picture.bytes = image;
        picture.info.name = "Zed";
        picture.info.birthday = birthday;
        FaceSearch faces;
        // Adds the person directly over the page's connection, as the dialog could not enter such
        // values. The sex is left at 0 too.
        QCOMPARE(faces.ensureOpen(loginRecord().cgiConnection), 0);
        QCOMPARE(faces.FacePictureAdd(Banned, picture), 0);
        // Narrows the search, so that the new person is in row 0.
        open.find<QLineEdit>("lineEdit_name")->setText("Zed");
        open.click("pushButton_search");
        open.table()->setCurrentCell(0, 0);
        whenOpen<PictureStorage>([](PictureStorage* dialog) {
            dialog->findChild<QLineEdit*>("lineEdit_city")->setText("Rome");
            QTest::keyClick(dialog, Qt::Key_Return);
        });
        open.click("pushButton_modify");
        const auto sent = open.device->calls(CgiItem::FacePictureModify).back().sent<FacePictureInfo>();
        QCOMPARE(sent.city, QString("Rome"));
        // Only the city was edited. The unset sex and the birthday must be sent back as they were
        // loaded, not as the dialog's widgets would show them.
        QCOMPARE(sent.sex, 0);
        QCOMPARE(sent.birthday, birthday);
    }

    void onlyANewPictureNeedsAName_data()
    {
        QTest::addColumn<quint32>("number");
        QTest::addColumn<QString>("name");
        QTest::addColumn<bool>("taken");
        // A pictureId of 0 marks a picture that is not stored yet, which must have a name. A
        // stored person may not lose an existing name, but one who never had any can be changed
        // without giving one.
        QTest::newRow("new") << 0u << "" << false;
        QTest::newRow("name deleted") << 7u << "Zed" << false;
        QTest::newRow("imported without") << 7u << "" << true;
    }
    void onlyANewPictureNeedsAName()
    {
        QFETCH(quint32, number);
        QFETCH(QString, name);
        const BoxAnswers boxes;
        FacePictureInfo person;
        person.pictureId = number;
        person.name = name;
        PictureStorage dialog({}, person, nullptr);
        dialog.show();
        dialog.findChild<QLineEdit*>("lineEdit_name")->clear();
        dialog.findChild<QLineEdit*>("lineEdit_city")->setText("Rome");
        QTest::keyClick(&dialog, Qt::Key_Return);
        // The dialog is shown, not executed, and its result is Rejected from the start. Accepted
        // can therefore only come from the Return key.
        QTEST(dialog.result() == QDialog::Accepted, "taken");
    }

    // Whether a picture could be analysed is the device's to say.
    void aModifiedPersonCarriesNoState()
    {
        const DatabasePage open(Visitors);
        const BoxAnswers boxes;
        const int failed = 3;
        // Makes sure the person starts with a failed state; with any other, the 0 checked at the
        // end might merely be the value that was loaded.
        QCOMPARE(open.table()->item(failed, 8)->text(), QString("K6966_ModelingFail"));
        open.table()->setCurrentCell(failed, 0);
        whenOpen<PictureStorage>([](PictureStorage* dialog) { QTest::keyClick(dialog, Qt::Key_Return); });
        open.click("pushButton_modify");
        QCOMPARE(open.device->calls(CgiItem::FacePictureModify).back().sent<FacePictureInfo>().modelingState, 0);
    }

    void importsFileByFile()
    {
        const QTemporaryDir folder;
        QStringList files;
        for (const char* name : {"One.jpg", "Two.jpg", "Three.jpg"}) {
            files << folder.filePath(name);
            // The size is taken after the append, so 2 stands for Two.jpg, which gets content that
            // is no image.
            writeFile(files.back(), files.size() == 2 ? "no image" : image);
        }
        const DatabasePage open(Banned);
        const int before = open.table()->rowCount();
        const BoxAnswers boxes;
        // The second run imports the same files again. They are added once more instead of being
        // recognised, so the table grows by two in each run.
        for (const int run : {1, 2}) {
            import(open, files, [](importResult* dialog) {
                auto* ok = dialog->findChild<QPushButton*>("pushButton");
                // The button appears when the import has ended; before that the two counts could
                // still change.
                QTRY_VERIFY(ok->isVisible());
                QCOMPARE(dialog->findChild<QLabel*>("label_success_2")->text(), QString("2"));
                QCOMPARE(dialog->findChild<QLabel*>("label_fail_2")->text(), QString("1"));
                ok->click();
            });
            QCOMPARE(open.table()->rowCount(), before + 2 * run);
        }
        // A file that is no image is counted in the result dialog and raises no message box.
        QCOMPARE(boxes.texts, QStringList());

        // A file that cannot be opened is treated differently from one that holds no image: it
        // ends the import with a message. It is put first to show that the good files after it are
        // not added.
        files.prepend(folder.filePath("gone.jpg"));
        import(open, files, [](importResult* dialog) {
            auto* ok = dialog->findChild<QPushButton*>("pushButton");
            QTRY_VERIFY(ok->isVisible());
            ok->click();
        });
        QCOMPARE(boxes.texts, QStringList("K2356_Fail"));
        // Still the four from the two runs above.
        QCOMPARE(open.table()->rowCount(), before + 4);
    }

    void aCancelledImportEndsFirst()
    {
        const QTemporaryDir folder;
        QStringList files;
        for (int i = 0; i < 30; ++i) {
            files << folder.filePath(QString("%1.jpg").arg(i));
            writeFile(files.back(), image);
        }
        const DatabasePage open(Banned);
        const int before = open.table()->rowCount();
        // Without the delay all thirty files could be added before the cancel takes effect.
        open.device->delay(CgiItem::FacePictureAdd, 50);
        import(open, files, [](importResult* dialog) {
            dialog->findChild<QPushButton*>("pushButton_Cancel")->click();
            QVERIFY(dialog->isVisible()); // until the file in hand has been added
        });
        const int added = int(open.device->calls(CgiItem::FacePictureAdd).size());
        // A loose bound: a few additions may be under way when the button is pressed, but far from
        // all thirty.
        QVERIFY(added < 5);
        // What was added before the cancel is kept and shown, so the page has to search again
        // after a cancelled import too.
        QCOMPARE(open.table()->rowCount(), before + added);
    }

    void modelsWhatIsTicked()
    {
        const DatabasePage open(Visitors);
        const BoxAnswers boxes;
        // Nothing is ticked yet, so no request may be sent.
        open.click("pushButton_Modeling");
        QVERIFY(open.device->calls(CgiItem::FaceDatabaseModeling).empty());
        open.click("pushButton_nextPage");
        for (const int row : {0, 3})
            open.table()->item(row, 0)->setCheckState(Qt::Checked);
        whenOpen<importResult>([](importResult* dialog) {
            QTRY_VERIFY(dialog->findChild<QPushButton*>("pushButton")->isVisible());
            dialog->findChild<QPushButton*>("pushButton")->click();
        });
        open.click("pushButton_Modeling");
        const auto sent = open.device->calls(CgiItem::FaceDatabaseModeling).back().sent<FaceModelingRequest>();
        // Rows 0 and 3 of the second page are visitors 51 and 54, after 50 on the first page.
        // Picture numbers run on through the databases, and the 64 staff come first.
        QCOMPARE(sent.pictureIds, (std::vector<quint32>{64 + 51, 64 + 54}));
        // Modeling that ends by itself must not be followed by a stop.
        QVERIFY(open.device->calls(CgiItem::FaceDatabaseModelingStop).empty());
    }

    void modelingGoesOnWhenTheDeviceMissesAnAnswer()
    {
        const DatabasePage open(Staff);
        const BoxAnswers boxes;
        // One status request fails. The dialog has to ask again and still reach 64 of 64, the
        // whole staff, rather than take the gap for the end.
        open.device->fail(CgiItem::FaceDatabaseModelingStatus);
        whenOpen<importResult>([](importResult* dialog) {
            QTRY_VERIFY(dialog->findChild<QPushButton*>("pushButton")->isVisible());
            const auto* bar = dialog->findChild<QProgressBar*>();
            QCOMPARE(bar->maximum(), 64);
            QCOMPARE(bar->value(), 64);
            dialog->findChild<QPushButton*>("pushButton")->click();
        });
        open.click("pushButton_batchModeling");
    }

    void aTickChoosesThePicture()
    {
        const DatabasePage open(Banned);
        open.click("toolButton_picture");
        auto* list = open.find<QListWidget>("listWidget_facepictureinformation");
        // The check box belongs to a widget lying over the list item, so the list does not select
        // the row by itself; the page has to do so.
        list->itemWidget(list->item(4))->findChild<QCheckBox*>()->click();
        QCOMPARE(list->currentRow(), 4);
    }

    void thumbnailsComeInOnce()
    {
        const DatabasePage open(Banned);
        open.click("toolButton_picture");
        QCOMPARE(open.find<QListWidget>("listWidget_facepictureinformation")->count(), 9);
        open.settle();
        // Taken after settling, when the nine pictures have been fetched once. Changing to the
        // table and back must reuse them, so the count stays the same.
        const std::size_t fetched = open.device->calls(CgiItem::FaceDatabaseGetPicture).size();
        QCOMPARE(fetched, std::size_t(9));
        open.click("toolButton_table");
        open.click("toolButton_picture");
        open.settle();
        QCOMPARE(open.device->calls(CgiItem::FaceDatabaseGetPicture).size(), fetched);
    }

    // The picture that was on its way during a search belongs to none of the people found since.
    void lateThumbnailsAreDropped()
    {
        const DatabasePage open(Visitors);
        // Sleeps without handling events, so the page's own thread stands still while the device
        // is being waited for.
        const auto asked = [&](CgiItem item, std::size_t times) {
            while (open.device->calls(item).size() < times)
                QThread::msleep(1);
        };
        QSemaphore answers;
        open.device->handle(CgiItem::FaceDatabaseGetPicture, [&](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            // Each picture needs one permit, so the test decides how many fetches can finish.
            answers.acquire();
            dynamic_cast<FacePictureData&>(*out).bytes = image;
            return DeviceResult::Ok;
        });
        const auto* list = open.find<QListWidget>("listWidget_facepictureinformation");
        // This button and the search below are pressed directly, since waiting for the work to
        // settle would never end without permits.
        open.find<QAbstractButton>("toolButton_picture")->click();
        asked(CgiItem::FaceDatabaseGetPicture, 1);
        open.choose(Banned);
        open.find<QAbstractButton>("pushButton_search")->click();
        // Lets only the picture in hand finish. The next fetch blocks again, while the search for
        // Banned goes through.
        answers.release();
        asked(CgiItem::FaceDatabasePictureListSearch, 2);
        QTRY_COMPARE(list->count(), 9);
        asked(CgiItem::FaceDatabaseGetPicture, 2); // still for a visitor
        // More permits than the fetches still to come, so nothing blocks any longer.
        answers.release(100);
        open.settle();
        // Two fetches for visitors and nine for the people found in Banned. The other visitors on
        // the page are no longer asked for.
        QCOMPARE(open.device->calls(CgiItem::FaceDatabaseGetPicture).size(), std::size_t(2 + 9));
    }

    void connectionsEndWithTheirLogin()
    {
        const auto device = SimulatedDevice::recorder();
        setDeviceBackend(device);
        // A copy, so the connection is still known after the login has ended.
        const LoginRecord login = loginRecord();
        FaceSearch open;
        FaceSearch closed;
        FaceDatabaseList found;
        QCOMPARE(open.ensureOpen(login.cgiConnection), 0);
        QCOMPARE(open.DatabaseSearch(found), 0);
        // Clears the search made while logged in, so that any call found at the end must have come
        // after the logout.
        device->clearCalls();
        DeviceLogin::end();
        // Both an object that was already open and one opened too late are turned away before
        // anything reaches the device.
        QCOMPARE(open.DatabaseSearch(found), int(DeviceResult::NoHandle));
        QCOMPARE(closed.ensureOpen(login.cgiConnection), int(DeviceResult::NoHandle));
        QVERIFY(device->calls().empty());
    }

    // The dialog supplies only the name and the database, where entry 1 is Visitors.
    void storesASnapshot()
    {
        const OpenPage open(SimulatedDevice::recorder(), snapshotPage);
        const BoxAnswers boxes;
        whenOpen<PictureStorage>([](PictureStorage* dialog) {
            dialog->findChild<QLineEdit*>("lineEdit_name")->setText("Guest");
            dialog->findChild<QComboBox*>("comboBoxFaceDatabase")->setCurrentIndex(1);
            QTest::keyClick(dialog, Qt::Key_Return);
        });
        open.find<QPushButton>("pushButtonSnapshot")->click();
        QCOMPARE(boxes.texts, QStringList("K6403_OperationSuccess"));
        const DeviceCall call = open.device->calls(CgiItem::FacePictureAdd).back();
        QCOMPARE(call.cgi->key, int(Visitors));
        // Nothing in the dialog sets this value. It comes with the snapshot and has to be passed
        // on unchanged when the picture is stored.
        QCOMPARE(call.sent<FacePictureData>().info.extraData, QByteArray("features"));
    }
};

QTEST_MAIN(TestFaceDatabase)
#include "test_facedatabase.moc"
