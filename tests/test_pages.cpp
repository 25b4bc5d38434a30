// What holds for every page, over the page table: a new page is covered by being in it.
// For a quick look at one page, give its tags as a pattern:
//     PAGES='150$' build/test/tests/test_pages
//     PAGES='recorder 150$' build/test/tests/test_pages survivesEveryFailure

#include "page/settingspage.h"
#include "platform/base/background.h"
#include "platform/kit/labels.h"
#include "platform/kit/notifier.h"
#include "shell/pagetable.h"
#include "tests/support.h"

#include <QAbstractItemView>
#include <QAccessible>
#include <QCheckBox>
#include <QComboBox>
#include <QFileDialog>
#include <QLineEdit>
#include <QPushButton>
#include <QRegularExpression>
#include <QScrollBar>
#include <QSlider>
#include <QTableWidget>
#include <QTranslator>

namespace {

// survivesEveryFailure has one device call return this and later finds that call by comparing
// results with it, so no other result of the simulated device may have the same value.
constexpr int refusal = -7;
constexpr int maintenancePage = 147;
constexpr int channelModePage = 111;

// Copies the calls in the order they were made, so a result taken earlier does not grow with the
// device's log. Tests compare sizes taken before and after an event.
std::vector<DeviceCall> writes(const SimulatedDevice& device)
{
    std::vector<DeviceCall> found;
    for (const DeviceCall& call : device.calls()) {
        if (call.writes)
            found.push_back(call);
    }
    return found;
}

// Qt announces a language change when a translator is removed, even one without any texts. The
// event reaches the windows by way of the event queue, so it has to be processed before the caller
// looks at the page. As the translator knows no text, each text must come out as it was.
void changeLanguage()
{
    QTranslator none;
    QCoreApplication::installTranslator(&none);
    QCoreApplication::processEvents();
    QCoreApplication::removeTranslator(&none);
    QCoreApplication::processEvents();
}

// Shows in every text of which language it is.
class Language : public QTranslator {
public:
    // The translator that was installed last is asked first, so a second Language hides the first
    // while it lives. The destructor of QTranslator takes it out again, which is a further change
    // of language for open windows.
    explicit Language(const QString& name)
        : name_(name)
    {
        QCoreApplication::installTranslator(this);
        QCoreApplication::processEvents();
    }
    // Qt sends no language change for a translator that calls itself empty when it is installed.
    // As this one loads no file, it has to say otherwise, or open pages would keep their texts.
    bool isEmpty() const override { return false; }
    // Puts the name before the key, so with "<1>" the key K6033_Network reads "<1>K6033_Network".
    // The null string for other contexts makes Qt go on to the next translator and at last to the
    // source text.
    QString translate(const char* context, const char* key, const char*, int) const override
    {
        const bool isOurs = !qstrcmp(context, "QObject") || !qstrcmp(context, "TRTEXT"); // not Qt's
        return isOurs ? name_ + key : QString();
    }

private:
    const QString name_;
};

// The widgets with a text that holds this one, whatever it is for.
QStringList placesOf(const QString& text, const QWidget* form)
{
    QStringList found;
    for (const QWidget* widget : form->findChildren<QWidget*>()) {
        if (qobject_cast<const autoHideLabel*>(widget) || qobject_cast<const QFileDialog*>(widget->window()))
            continue; // a note goes by itself, a file's name stays
        // Going through the properties finds titles, tool tips and placeholders alike without
        // naming them. Properties that cannot be turned into a string add an empty text, which
        // matches nothing.
        QStringList texts;
        for (int i = 0; i < widget->metaObject()->propertyCount(); ++i)
            texts << widget->metaObject()->property(i).read(widget).toString();
        const auto* view = qobject_cast<const QAbstractItemView*>(widget);
        if (const QAbstractItemModel* model = view ? view->model() : nullptr) {
            // The recursive search also reaches the children in a tree, and the -1 below asks for
            // all matches instead of the first.
            const auto anywhere = Qt::MatchContains | Qt::MatchRecursive;
            for (int column = 0; column < model->columnCount(); ++column) {
                for (const QModelIndex& each : model->match(model->index(0, column), Qt::DisplayRole, text, -1, anywhere))
                    texts << each.data().toString();
            }
        }
        // Only the chosen item's text is a property of the box, so the others have to be read one
        // by one.
        if (const auto* box = qobject_cast<const QComboBox*>(widget)) {
            for (int i = 0; i < box->count(); ++i)
                texts << box->itemText(i);
        }
        for (const QString& each : texts) {
            if (each.contains(text))
                found << widget->metaObject()->className() + (' ' + widget->objectName()) + ": " + each;
        }
    }
    return found;
}

// The first of its kind that the user can reach, or null.
template <class Widget>
Widget* usable(const QPointer<CommonWidget>& page, bool (*suits)(const Widget&))
{
    // The pointer is null once the page has ended, and then there is nothing to find. This lets
    // the steps below run on after one of them has ended the page.
    for (Widget* widget : page ? page->findChildren<Widget*>() : QList<Widget*>()) {
        if (widget->isVisible() && widget->isEnabled() && suits(*widget))
            return widget;
    }
    return nullptr;
}

// The first choice often says whose settings the page shows.
QComboBox* firstChoice(const QPointer<CommonWidget>& page)
{
    // More than one entry is required so that the first step can move to a different one.
    return usable<QComboBox>(page, [](const QComboBox& each) { return each.count() > 1; });
}

// Qt emits activated only when a user picks an entry, so it is emitted by hand here. Pages that
// listen to either signal react, and activated comes even if the index stays the same.
void choose(QComboBox* box, int index)
{
    box->setCurrentIndex(index);
    Q_EMIT box->activated(index);
}

// A user's visit, step by step. Pages that apply at once write with each edit, the others when saving.
// Any of the steps may end the page.
constexpr void (*steps[])(const QPointer<CommonWidget>&) = {
    [](const QPointer<CommonWidget>& page) {
        // Takes the next entry and wraps at the end: of three entries, index 2 leads to (2 + 1) %
        // 3 = 0.
        if (QComboBox* box = firstChoice(page))
            choose(box, (box->currentIndex() + 1) % box->count());
    },
    [](const QPointer<CommonWidget>& page) {
        // A slider at its maximum goes left, since a key to the right would change nothing there.
        // The range must not be empty, or neither key could move it.
        if (auto* slider = usable<QSlider>(page, [](const QSlider& each) { return each.minimum() < each.maximum(); }))
            QTest::keyClick(slider, slider->value() < slider->maximum() ? Qt::Key_Right : Qt::Key_Left);
    },
    [](const QPointer<CommonWidget>& page) {
        if (auto* box = usable<QCheckBox>(page, [](const QCheckBox&) { return true; }))
            box->click();
    },
    [](const QPointer<CommonWidget>& page) {
        // The cast gives null for a page that has ended as well as for one that is no
        // SettingsPage, and such a page is not saved.
        auto* settings = qobject_cast<SettingsPage*>(page);
        if (settings && settings->saveButton())
            settings->save();
    },
};

// Whether a note, a notice or a box has told the user of a failure.
bool isTold(const OpenPage& open, const BoxAnswers& boxes)
{
    // Any box counts as told, but a notice counts only if it is a warning, so that a message of
    // success cannot pass for one of failure.
    const std::vector<DARED::Notification> notices = DARED::NotifierManager::instance().shown();
    return open.notesError() || !boxes.texts.isEmpty()
        || std::any_of(notices.begin(), notices.end(),
                       [](const auto& notice) { return notice.type == DARED::NotifyType::Warning; });
}

// Their places among the buttons of the page.
std::vector<int> usableButtons(const OpenPage& open)
{
    // Positions rather than pointers, since a click may end the page and several tests open a new
    // one for each button. A position is only good for the unfiltered list of push buttons in the
    // same page, which is why callers index findChildren again. The page must still exist here.
    std::vector<int> places;
    const auto buttons = open.page->findChildren<QPushButton*>();
    for (int i = 0; i < buttons.size(); ++i) {
        if (buttons[i]->isVisible() && buttons[i]->isEnabled() && !buttons[i]->isCheckable())
            places.push_back(i);
    }
    return places;
}

// What a screen reader has no words for.
QStringList nameless(const QWidget* form)
{
    QStringList found;
    for (QWidget* widget : form->findChildren<QWidget*>()) {
        // Whatever the Tab key reaches counts as a field, and so does a button that it skips.
        const bool isField = (widget->focusPolicy() & Qt::TabFocus) || qobject_cast<QAbstractButton*>(widget);
        // A widget with a focus proxy hands the focus on, so the proxy is the one to have a name.
        // Scroll bars and the corner button of a table belong to the view around them.
        const bool isPart = widget->focusProxy() || qobject_cast<QScrollBar*>(widget)
            || widget->inherits("QTableCornerButton");
        if (!isField || isPart || !widget->isVisible())
            continue;
        const QAccessibleInterface* read = QAccessible::queryAccessibleInterface(widget);
        // A list is often read by what is chosen.
        const bool isList = qobject_cast<QComboBox*>(widget);
        if (read->text(isList ? QAccessible::Description : QAccessible::Name).isEmpty())
            found << widget->metaObject()->className() + (' ' + widget->objectName());
        const auto* table = qobject_cast<const QTableWidget*>(widget);
        // One counter runs over all cells row by row: with 3 columns, cell 7 is row 2, column 1.
        // Without a table the loop ends before its first turn.
        for (int cell = 0; table && cell < table->rowCount() * table->columnCount(); ++cell) {
            const QModelIndex index = table->model()->index(cell / table->columnCount(), cell % table->columnCount());
            // A cell with a check state but neither text nor accessible text would be read as a
            // tick without saying for what.
            if (index.data(Qt::CheckStateRole).isValid() && index.data().toString().isEmpty()
                && index.data(Qt::AccessibleTextRole).toString().isEmpty())
                found << "a tick of " + table->objectName();
        }
    }
    found.removeDuplicates();
    return found;
}

}

// Each test takes its rows from eachPageAndDevice through the _data slot that Qt Test pairs with
// it by name, and fetches from a row the kind of device and the page's id. Devices and pages are
// made anew inside the tests, so no row depends on what another has written.
class TestPages : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void initTestCase() { QAccessible::setActive(true); }

    void lookingWritesNothing_data() { eachPageAndDevice(); }
    // Opening a page, changing the language and refreshing must not alter a value, write to the
    // device or open a box. The values are compared after each of the two changes, so a failure
    // shows which one caused it.
    void lookingWritesNothing()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const BoxAnswers boxes;
        const ReadPage open(recorderOrCamera(camera), id);
        const QStringList before = shownValues(open.page);
        changeLanguage();
        QCOMPARE(changes(before, shownValues(open.page)), QString());
        open.page->refreshData();
        open.settle();
        QCOMPARE(changes(before, shownValues(open.page)), QString());
        QCOMPARE(writes(*open.device).size(), std::size_t(0));
        QCOMPARE(boxes.texts, QStringList());
    }

    void noTextStaysBehindItsLanguage_data() { eachPageAndDevice(); }
    // The page is built under "<1>" and then switched to "<2>", so a text that still holds "<1>"
    // was set once and not renewed. Each dialog that a button opens goes through the same check.
    void noTextStaysBehindItsLanguage()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const BoxAnswers boxes(QMessageBox::Cancel);
        // When the check returns, its Language is destroyed and the texts go back to "<1>", ready
        // for the next dialog.
        const auto check = [](const QWidget* form) {
            const Language next("<2>");
            QCOMPARE(placesOf("<1>", form).join('\n'), QString());
        };
        // Has to be installed before the page opens, or texts set during construction would lack
        // the mark that the check looks for.
        const Language first("<1>");
        const auto device = recorderOrCamera(camera);
        const ReadPage open(device, id);
        check(open.page);
        const InsideDialogs inside(check);
        for (const int i : usableButtons(open)) {
            // An earlier click may have ended the page, removed buttons or disabled this one. For
            // a place past the end of the list, value gives null instead of failing.
            auto* button = open.page ? open.page->findChildren<QPushButton*>().value(i) : nullptr;
            if (button && button->isEnabled())
                button->click();
        }
    }

    void fieldsAreReadOut_data() { eachPageAndDevice(); }
    void fieldsAreReadOut()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const BoxAnswers boxes;
        const ReadPage open(recorderOrCamera(camera), id);
        QCOMPARE(nameless(open.page).join(", "), QString());
        QStringList inDialogs;
        // Dialogs exist only during the click that opens them, so their findings are gathered here
        // and compared after the last button.
        const InsideDialogs reading([&](QDialog* dialog) { inDialogs << nameless(dialog); });
        for (const int i : usableButtons(open))
            open.page->findChildren<QPushButton*>()[i]->click();
        QCOMPARE(inDialogs.join(", "), QString());
    }

    // Each question blocks the client until its time is out.
    void silentDeviceIsAskedOnce_data() { eachPageAndDevice(); }
    // Once a question has timed out, the page must not ask another on the client's thread while it
    // opens.
    void silentDeviceIsAskedOnce()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const BoxAnswers boxes;
        const auto device = recorderOrCamera(camera);
        // Lets one call through and then has all later ones time out.
        device->fail({}, DeviceResult::TimedOut, INT_MAX, 1); // the first call connects
        const ReadPage open(device, id);
        QStringList asked;
        for (const DeviceCall& call : device->calls()) {
            // Only calls made on the thread of this test hold up the client. Those of the workers
            // may time out as often as they like.
            if (call.result == DeviceResult::TimedOut && call.thread == std::this_thread::get_id())
                asked << call.name;
        }
        QVERIFY2(asked.size() <= 1, qPrintable(asked.join(' ')));
    }

    // Dialogs have clicks of their own.
    void aClickWaitsOnce_data() { eachPageAndDevice(); }
    // With a device that has gone silent, a click may time out at most once on the client's
    // thread. The page opens while the device still answers, so that its buttons are usable.
    void aClickWaitsOnce()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        int waits = 0;
        const auto device = recorderOrCamera(camera);
        const BoxAnswers boxes;
        // An opening dialog sets the count back, so what its own clicks wait for is not added to
        // the click that opened it.
        const InsideDialogs dialogs([&](QDialog*) { waits = 0; });
        const ReadPage open(device, id);
        // Takes the place of every answer from here on. Worker threads come through here too, but
        // only the main thread touches the counter, so it needs no lock.
        device->handle({}, [&](auto&&...) {
            if (QThread::currentThread() == qApp->thread())
                ++waits;
            return int(DeviceResult::TimedOut);
        });
        for (const int i : usableButtons(open)) {
            auto* button = open.page ? open.page->findChildren<QPushButton*>().value(i) : nullptr;
            if (!button || !button->isEnabled())
                continue;
            waits = 0;
            button->click();
            QVERIFY2(waits <= 1, qPrintable(button->objectName()));
            endClick();
        }
    }

    void savingWithoutEditChangesNothing_data() { eachPageAndDevice(); }
    // Saving an untouched page must put back exactly what was read. The device's whole store is
    // compared, so a change to a record that the page does not show is found as well.
    void savingWithoutEditChangesNothing()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const BoxAnswers boxes;
        const ReadPage open(recorderOrCamera(camera), id);
        if (!open.saveButton())
            QSKIP("saves nothing");
        if (id == channelModePage)
            QSKIP("restarts the device, edited or not");
        // Tries the last channel when the page cannot save for the one it opened with. Channels
        // count from zero, so 16 of them give 15.
        if (!open.saveButton()->isEnabled())
            open.page->showChannel(deviceContext().deviceInfo.channelCount() - 1); // has no use for analog ones
        if (!open.saveButton()->isEnabled())
            QSKIP("waits for a choice");
        // Taken after the possible change of channel, since the values on the page may belong to
        // the channel.
        const QStringList shown = shownValues(open.page);
        const SimulatedDevice::Store stored = open.device->contents();
        open.save();
        open.settle();
        // A note without an error shows that the save really ran. Without this, a save that did
        // nothing would pass the comparison.
        QVERIFY(!open.note().isEmpty());
        QVERIFY(!open.notesError());
        QCOMPARE(changes(stored, open.device->contents()), QString());
        open.page->refreshData();
        open.settle();
        QCOMPARE(changes(shown, shownValues(open.page)), QString());
        QCOMPARE(boxes.texts, QStringList());
    }

    // Each device call of opening, editing and saving fails once, in a run of its own.
    void survivesEveryFailure_data() { eachPageAndDevice(); }
    // Run number n refuses the device call that follows the first n, then goes on with the same
    // visit. It checks that nothing is written before it was read, that a refused write is
    // reported, and that a refresh brings back the healthy values.
    void survivesEveryFailure()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        BoxAnswers boxes;
        const InsideDialogs closed;
        // The values of a page that met no failure, as the measure for every run below.
        const QStringList healthy = shownValues(ReadPage(recorderOrCamera(camera), id).page);

        // There is no fixed number of turns. The loop ends with the first run in which no refusal
        // shows up, because by then the turn lies beyond the last call of the visit.
        for (int turn = 1;; ++turn) { // the first call connects
            const auto device = recorderOrCamera(camera);
            device->fail({}, refusal, 1, turn);
            const ReadPage open(device, id);
            // A QPointer, because a step may end the page and the box with it. The choice is noted
            // now so that it can be restored after the steps.
            const QPointer<QComboBox> box = firstChoice(open.page);
            const int chosen = box ? box->currentIndex() : 0;
            std::size_t seen = 0;
            std::set<QString> known;
            bool refused = false;
            // Goes on from where it stopped, so each call is judged once, right after the step
            // that made it.
            const auto checkCalls = [&] {
                const std::vector<DeviceCall> calls = device->calls();
                for (; seen < calls.size(); ++seen) {
                    const DeviceCall& call = calls[seen];
                    // GetPatrol and SetPatrol both become Patrol, which lets a write be matched
                    // with the read before it.
                    const QString record = call.name.mid(3); // without Get or Set
                    if (call.writes) // an action has no record, but is not done blindly either
                        QVERIFY2(call.acts ? !known.empty() : known.count(record),
                                 qPrintable("written without being read: " + call.name));
                    if (call.writes && call.result == refusal)
                        QVERIFY2(isTold(open, boxes), qPrintable("failed without a word: " + call.name));
                    // Only a call that succeeded makes a record known. Opening the connection or
                    // the session says nothing about the settings, so these two do not count as
                    // having read something.
                    if (call.result == DeviceResult::Ok && call.name != "Open" && call.name != "OpenSession")
                        known.insert(record);
                    refused |= call.result == refusal;
                }
            };
            checkCalls();
            for (const auto step : steps) {
                // A box from an earlier step must not stand as the report of a failure in this
                // one.
                boxes.texts.clear();
                step(open.page);
                open.settle();
                checkCalls();
                // A failed QVERIFY2 only leaves the lambda it stands in, so the test has to ask
                // for the failure and stop by itself.
                if (QTest::currentTestFailed())
                    return;
            }
            if (!refused)
                return; // every call has had its turn

            // The first step moved this choice, and the healthy values belong to the original one.
            if (box)
                choose(box, chosen);
            deviceContext().cameraTurns.clear(); // a camera that is sent elsewhere shows that until it is there
            // The single refusal has been used up, so this read succeeds. The comparison below is
            // only made if nothing was written, as an edit that was stored would rightly show.
            open.page->refreshData();
            open.settle();
            // There the boxes choose what to reset, which is not the device's to say.
            if (writes(*device).empty() && id != maintenancePage)
                QCOMPARE(changes(healthy, shownValues(open.page)), QString());
        }
    }

    // The client closes the device while a question or a dialog of the page is open.
    void survivesItsEndInsideADialog_data() { eachPageAndDevice(); }
    // Once the page has been retired from inside a question or dialog, the code that resumes
    // behind it must neither crash nor write.
    void survivesItsEndInsideADialog()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const auto run = [&](const auto& act) {
            const ReadPage open(recorderOrCamera(camera), id);
            // Stays empty if the action opened nothing, and then there is nothing to compare.
            std::optional<std::size_t> written; // before the end
            // May be called several times in a run. The writes are counted at the first call only,
            // so later ones cannot hide what was written in between.
            const auto end = [&] {
                if (!written)
                    written = writes(*open.device).size();
                if (open.page)
                    open.page->retire();
            };
            const InsideDialogs ending([&](QDialog*) { end(); });
            // Answers Yes so that the page's code goes on past the question as if the user had
            // agreed, which is where a late write would come from.
            setBoxResponder([&](const BoxRequest&) {
                end();
                return QMessageBox::Yes;
            });
            act(open);
            // The responder refers to locals of this run and must be gone before they are.
            setBoxResponder(nullptr);
            if (written)
                QCOMPARE(writes(*open.device).size(), *written);
        };
        run([](const OpenPage& open) {
            for (const auto step : steps)
                step(open.page);
        });
        // Each button gets a page of its own, since the one before may have ended its page.
        for (const int i : usableButtons(ReadPage(recorderOrCamera(camera), id)))
            run([i](const OpenPage& open) { open.page->findChildren<QPushButton*>()[i]->click(); });
    }

    void dialogsOpenInAField_data() { eachPageAndDevice(); }
    // A dialog with a line to type in must open with the focus where typing works, not on a button
    // that the Enter key would press.
    void dialogsOpenInAField()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const BoxAnswers boxes(QMessageBox::Cancel);
        const ReadPage open(recorderOrCamera(camera), id);
        QStringList wrong;
        const InsideDialogs looking([&](QDialog* dialog) {
            const QList<QLineEdit*> edits = dialog->findChildren<QLineEdit*>();
            // A dialog without an edit that is visible, enabled and writable is not judged at all.
            const bool hasField = std::any_of(edits.begin(), edits.end(), [](const QLineEdit* edit) {
                return edit->isVisible() && edit->isEnabled() && !edit->isReadOnly();
            });
            const QWidget* focus = dialog->focusWidget();
            const auto* button = qobject_cast<const QPushButton*>(focus);
            // Push buttons in a dialog are autoDefault unless told otherwise, so Qt's own choice
            // of focus is often such a button.
            if (hasField && (!focus || (button && button->autoDefault())))
                wrong << dialog->metaObject()->className();
        });
        for (const int place : usableButtons(open)) {
            if (open.page)
                open.page->findChildren<QPushButton*>()[place]->click();
        }
        QCOMPARE(wrong, QStringList());
    }

    // A connection of the client's own stays open when the panel's login over it ends, at once or inside a dialog.
    void endedLoginIsToldNothing_data() { eachPageAndDevice(); }
    // With 3 buttons there are 4 runs: turns 0 to 2 each click one button, and turn 3 clicks none,
    // so the login ends with no dialog open.
    void endedLoginIsToldNothing()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        const std::size_t buttons = usableButtons(ReadPage(recorderOrCamera(camera), id)).size();
        for (std::size_t turn = 0; turn <= buttons; ++turn) {
            const ReadPage open(recorderOrCamera(camera), id);
            bool ended = false;
            // Takes effect once per run, whichever dialog, question or line below comes first. The
            // calls are cleared last, after the workers are done, so whatever is logged later was
            // made after the end.
            const auto end = [&] {
                if (std::exchange(ended, true))
                    return;
                open.page->loseDevice();
                DeviceLogin::end();
                workers().waitForDone(); // for calls that were under way
                open.device->clearCalls();
            };
            setBoxResponder([&](const BoxRequest&) {
                end();
                return QMessageBox::Yes;
            });
            const InsideDialogs confirming([&](QDialog* dialog) {
                end();
                for (auto* button : dialog->findChildren<QPushButton*>()) {
                    // Confirms the dialog although the login is gone. It returns after the first
                    // click, as the dialog and its buttons may not outlast it.
                    if (button->property("primary").toBool())
                        return button->click();
                }
            });
            const std::vector<int> places = usableButtons(open);
            if (turn < places.size())
                open.page->findChildren<QPushButton*>()[places[turn]]->click();
            // Does nothing if a dialog has already ended the login, and ends it here for a click
            // that opened none.
            end();
            hurryPolls(open.page);
            for (const auto step : steps)
                step(open.page);
            QTest::qWait(5);
            open.settle();
            setBoxResponder(nullptr);
            // Closing is the one call that may still reach the device.
            for (const DeviceCall& call : open.device->calls())
                QVERIFY2(call.name == "Close", qPrintable(call.name));
        }
    }

    // A client logs in again while a page is open, to another device or in vain. The page still offers what it did.
    void aNewLoginLeavesThePageAsItIs_data() { eachPageAndDevice(); }
    // Compares three visits: one after a plain loss of the device, one after a login to the other
    // kind of device, and one after a login without any device. All three must offer the same
    // values, dialogs and boxes.
    void aNewLoginLeavesThePageAsItIs()
    {
        QFETCH(bool, camera);
        QFETCH(int, id);
        // Opens the page through the real panel, takes the device away in one of the two ways,
        // then uses the page and returns all that was shown on it, in dialogs and in boxes.
        const auto offered = [&](bool again, const std::shared_ptr<SimulatedDevice>& next) {
            setDeviceBackend(recorderOrCamera(camera));
            const std::unique_ptr<remoteConfigWidget> panel(CreateRemoteConfigWidget());
            panel->show();
            const auto* tree = panel->findChild<QWidget*>("treeWidgetCfg");
            const LoginRecord record = loginRecord();
            initRemoteConfig(&record);
            // The macro holds a plain return, which a lambda that returns a list cannot contain,
            // so it gets a small lambda of its own.
            [&] { QTRY_VERIFY(tree->isEnabled()); }();
            QMetaObject::invokeMethod(panel.get(), "showPage", Q_ARG(int, id));
            const QPointer<CommonWidget> page = panel->findChild<CommonWidget*>();
            workers().waitForDone();
            QCoreApplication::processEvents();
            if (again) {
                setDeviceBackend(next);
                initRemoteConfig(nullptr);
                // The tree is enabled again only if the second login found a device, so both
                // outcomes can be waited for.
                [&] { QTRY_COMPARE(tree->isEnabled(), bool(next)); }();
            } else {
                page->loseDevice();
                DeviceLogin::end();
            }

            const BoxAnswers boxes;
            QStringList shown;
            const InsideDialogs looking([&](QDialog* dialog) {
                if (!qobject_cast<QFileDialog*>(dialog)) // a file's name has the time in it
                    shown << shownValues(dialog);
            });
            for (const auto step : steps)
                step(page);
            for (auto* button : page->findChildren<QAbstractButton*>()) {
                if (button->isVisible() && button->isEnabled())
                    button->click();
            }
            return shown + shownValues(page) + boxes.texts;
        };
        const QStringList before = offered(false, nullptr);
        QCOMPARE(changes(before, offered(true, recorderOrCamera(!camera))), QString());
        QCOMPARE(changes(before, offered(true, nullptr)), QString());
    }
};

QTEST_MAIN(TestPages)
#include "test_pages.moc"
