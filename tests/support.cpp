/*
 * Lets tests work a page on a simulated device and read what came of it. OpenPage does without the
 * panel and its login: it fills the shared device context itself and empties it again at the end.
 * shownValues turns a page into lines of text, and the changes functions compare such lines, or
 * the stores of a device, from before and after an action. Since work may still be under way on
 * other threads, endClick and settle handle events until it is done.
 */
#include "tests/support.h"

#include "page/settingspage.h"
#include "platform/base/background.h"
#include "platform/kit/forminput.h"
#include "platform/kit/labels.h"
#include "shell/pagetable.h"
#include "tests/recorddifference.h"

#include <QAbstractSpinBox>
#include <QComboBox>
#include <QHeaderView>
#include <QLineEdit>
#include <QPushButton>
#include <QRegularExpression>
#include <QSlider>

BoxAnswers::BoxAnswers(QMessageBox::StandardButton answer)
    : answer(answer)
{
    setBoxResponder([this](const BoxRequest& request) {
        texts << request.text;
        // The member is read anew for each box, so a test can change the answer in between. The
        // bare name would mean the constructor's parameter, which is not captured.
        return this->answer;
    });
}

LoginRecord loginRecord(const char* url)
{
    LoginRecord record{};
    // Cuts a text that is too long and still ends it with a null byte.
    qstrncpy(record.url, url, sizeof record.url);
    qstrncpy(record.cgiConnection, "192.168.1.108:80", sizeof record.cgiConnection);
    return record;
}

OpenPage::OpenPage(std::shared_ptr<SimulatedDevice> simulated, int id, const char* url)
    : device(std::move(simulated))
{
    setDeviceBackend(device);
    // Takes the place of adoptLogin: the context is filled from what the device has stored, before
    // the page is made.
    DeviceContext& context = deviceContext();
    context.ability = device->stored<CJTAbilityFunctionOption>(JTDeviceIoCode::GetAbilityFunctionOption);
    context.deviceInfo = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
    context.userAuth = device->stored<CJTUserAuth>(JTDeviceIoCode::GetUserAuth);
    context.abilityValid = context.deviceInfoValid = context.userAuthValid = true;

    page = createPage(id);
    page->loginRecord = loginRecord(url);
    quint64 handle = 0;
    JTDeviceOpen(&handle, CJTUrl(url), {}, {});
    page->deviceHandle = handle;
    new FormInput(page); // as in the panel
    page->refreshData();
    page->setUpdatesEnabled(false); // painting would take half the time
    page->show();
    endClick();
}

OpenPage::~OpenPage()
{
    // The page is retired while backend and context still stand. Both are shared by the whole
    // program, so they are reset for the next test.
    if (page)
        page->retire();
    setDeviceBackend(nullptr);
    deviceContext() = {};
}

QAbstractButton* OpenPage::saveButton() const
{
    const auto* settings = qobject_cast<SettingsPage*>(page);
    return settings ? settings->saveButton() : nullptr;
}

void OpenPage::save() const
{
    // Only for pages that have a save button; saveButton() is null for a page that is not a
    // SettingsPage.
    saveButton()->click();
    endClick();
}

QString OpenPage::note() const
{
    // Needs an open page with a note label, whereas notesError below takes the lack of either as
    // no error.
    return page->findChild<autoHideLabel*>()->lastText();
}

bool OpenPage::notesError() const
{
    const auto* note = page ? page->findChild<autoHideLabel*>() : nullptr;
    return note && note->property("error").toBool();
}

void OpenPage::settle() const
{
    // Handling events can start new jobs, so it goes round again while a worker is active.
    do {
        workers().waitForDone();
        QApplication::processEvents();
    } while (workers().activeThreadCount() > 0);
}

void endClick()
{
    // The order itself returns Ok at once, so TimedOut can only come from askDevice. Events are
    // handled until it no longer does.
    while (askDevice([] { return int(DeviceResult::Ok); }) == DeviceResult::TimedOut)
        QApplication::processEvents();
}

InsideDialogs::InsideDialogs(std::function<void(QDialog*)> action)
    : action_(std::move(action))
{
    // On the application object the filter sees the events of all its widgets, including dialogs
    // that are made later.
    qApp->installEventFilter(this);
}

bool InsideDialogs::eventFilter(QObject* object, QEvent* event)
{
    auto* dialog = qobject_cast<QDialog*>(object);
    if (dialog && dialog->isModal() && event->type() == QEvent::Show) {
        // The timer lets the Show event finish first, so the action runs from the event loop. It
        // is dropped if the dialog is destroyed before that, and the QPointer notices if the
        // action itself destroys it.
        QTimer::singleShot(0, dialog, [this, dialog = QPointer<QDialog>(dialog)] {
            action_(dialog);
            if (dialog && dialog->isVisible()) // else the action has confirmed it
                dialog->reject();
        });
    }
    // The event is only watched and goes on to the dialog.
    return false;
}

static void addItems(QStringList& shown, const QAbstractItemModel& model, const QModelIndex& parent)
{
    for (int row = 0; row < model.rowCount(parent); ++row) {
        QStringList cells;
        for (int column = 0; column < model.columnCount(parent); ++column) {
            const QModelIndex index = model.index(row, column, parent);
            // Unchecked is 0, and so is a cell without a check state; a partial tick counts as
            // checked.
            cells << index.data().toString() + (index.data(Qt::CheckStateRole).toInt() ? " (checked)" : "");
        }
        shown << "  " + cells.join(" | ");
        // Children hang on the first column of a row, and are listed directly below it.
        addItems(shown, model, model.index(row, 0, parent));
    }
}

static QString shownText(const QWidget* widget)
{
    if (const auto* label = qobject_cast<const QLabel*>(widget))
        return label->text();
    // The text of a spin box includes its prefix and suffix, which the bare value would lack.
    if (const auto* spin = qobject_cast<const QAbstractSpinBox*>(widget))
        return spin->text();
    const bool edits = qobject_cast<const QLineEdit*>(widget) || qobject_cast<const QComboBox*>(widget)
        || qobject_cast<const QSlider*>(widget) || qobject_cast<const QAbstractButton*>(widget);
    return edits ? widgetValue(widget).toString() : QString();
}

QStringList shownValues(const QWidget* page)
{
    QStringList shown;
    for (const QWidget* widget : page->findChildren<QWidget*>()) {
        // The parts that Qt makes say nothing by themselves; notes and notices tell of the last action.
        // What a button acts on may be chosen or not.
        const auto* push = qobject_cast<const QPushButton*>(widget);
        if (!widget->isVisibleTo(page) || qobject_cast<const autoHideLabel*>(widget) || (push && !push->isCheckable())
            || widget->objectName().startsWith("qt_") || widget->objectName().startsWith("notification"))
            continue;
        const QString name = widget->objectName().isEmpty() ? widget->metaObject()->className() : widget->objectName();
        const QString text = shownText(widget);
        const auto* items = qobject_cast<const QAbstractItemView*>(widget);
        // An item view has no text of its own, but is kept for its rows.
        if (text.isEmpty() && !items)
            continue;
        // A disabled field reads, for example, lineEdit_name (disabled): Gate, so a change of
        // state shows up as a changed line too.
        shown << name + (widget->isEnabledTo(page) ? ": " : " (disabled): ") + text;
        // A header is an item view on the same model as its table, so without this check the cells
        // would be listed again.
        if (items && items->model() && !qobject_cast<const QHeaderView*>(items))
            addItems(shown, *items->model(), items->rootIndex());
    }
    return shown;
}

std::shared_ptr<SimulatedDevice> recorderOrCamera(bool camera)
{
    return camera ? SimulatedDevice::camera() : SimulatedDevice::recorder();
}

void eachPageAndDevice()
{
    QTest::addColumn<bool>("camera");
    QTest::addColumn<int>("id");
    // PAGES is a pattern that narrows the run. Unset, it is empty and matches each tag; ^camera
    // keeps the camera's rows, and recorder 19 also lets recorder 192 through.
    const QRegularExpression wanted(qEnvironmentVariable("PAGES"));
    for (const PageRow& row : pageTable()) {
        for (const bool camera : {false, true}) {
            const QString tag = QString(camera ? "camera %1" : "recorder %1").arg(row.id);
            // Groups have no creator, so they get no row.
            if (row.create && wanted.match(tag).hasMatch())
                QTest::newRow(qPrintable(tag)) << camera << row.id;
        }
    }
}

// Widgets whose values change by themselves.
static const QRegularExpression runsOn("^(dateEdit|timeEdit):"); // the device's clock

// The lines by which the page shows something else than before.
QString changes(QStringList before, QStringList after)
{
    // The lists are copies, so the lines that run on can be dropped from them without touching the
    // caller's.
    for (QStringList* lines : {&before, &after})
        lines->erase(std::remove_if(lines->begin(), lines->end(),
                                    [](const QString& line) { return runsOn.match(line).hasMatch(); }),
                     lines->end());
    QStringList found;
    // Order and repetition do not count, only whether a line occurs at all. A value that goes from
    // 1 to 2 gives two lines, - name: 1 and + name: 2.
    for (const QString& line : before) {
        if (!after.contains(line))
            found << "- " + line;
    }
    for (const QString& line : after) {
        if (!before.contains(line))
            found << "+ " + line;
    }
    return found.join('\n');
}

// What is no longer on the device as it was.
QString changes(const SimulatedDevice::Store& before, const SimulatedDevice::Store& after)
{
    QStringList found;
    for (const auto& [key, object] : after) {
        const auto old = before.find(key);
        // The same pointer in both stores means the same object, so its members need no
        // comparison.
        const QString difference = old == before.end() ? ": new"
            : old->second == object                    ? ""
                                                       : recordDifference(*old->second, *object);
        if (!difference.isEmpty())
            found << QString("%1(%2)").arg(std::get<0>(key)).arg(std::get<1>(key)) + difference;
    }
    return found.join('\n');
}

void hurryPolls(const QWidget* page)
{
    // Timers that are running go on with the new interval of one millisecond; those that stand
    // still are not started by it.
    for (QTimer* timer : page->findChildren<QTimer*>())
        timer->setInterval(1);
}
