/*
 * Provides frameless dialogs, message and file boxes, and a veil that covers a widget while a job
 * runs. CustomFrame draws border and title bar itself and sends close box, Escape and window
 * manager to one virtual, closeRequested(); FrameLessDialog adds a form and a button row, and ends
 * in OnConfirm() or OnCancel(). The box and file functions pack their arguments into a request for
 * showBox() or chooseFiles(), where a responder, if one is set, answers in place of a real dialog.
 * BusyLoading hands its job to a worker, and the result comes back through finish() as the signal
 * returned().
 */
#include "platform/kit/dialogs.h"

#include "platform/base/background.h"
#include "platform/base/values.h"

#include <QApplication>
#include <QDialogButtonBox>
#include <QFileDialog>
#include <QHBoxLayout>
#include <QKeyEvent>
#include <QLabel>
#include <QPainter>
#include <QProgressBar>
#include <QPushButton>
#include <QRegularExpression>
#include <QScreen>
#include <QScrollArea>
#include <QStyle>
#include <QTabBar>
#include <QToolButton>
#include <QWindow>

namespace {

// Not the buttons that end a dialog, and nothing that only shows.
bool takesInput(const QWidget* widget)
{
    // In a dialog, a push button is autoDefault unless told otherwise. One that had this switched
    // off counts as a field.
    if (const auto* button = qobject_cast<const QPushButton*>(widget))
        return !button->autoDefault();
    // A widget without a readOnly property yields an invalid variant, which reads as false, so a
    // check box passes.
    return !qobject_cast<const QToolButton*>(widget) && !qobject_cast<const QTabBar*>(widget)
        && !qobject_cast<const QScrollArea*>(widget) && !widget->property("readOnly").toBool();
}

// The focus chain is a ring that leads back to the dialog, which ends the loop. isVisibleTo() asks
// whether a widget shows once the dialog does, so a field on a hidden page is passed over. Null
// when nothing fits.
QWidget* firstField(const QWidget* dialog)
{
    for (QWidget* each = dialog->nextInFocusChain(); each != dialog; each = each->nextInFocusChain()) {
        if ((each->focusPolicy() & Qt::TabFocus) && each->isEnabled() && each->isVisibleTo(dialog) && takesInput(each))
            return each;
    }
    return nullptr;
}

} // namespace

// The title bar is placed by hand and belongs to no layout, which leaves the dialog's own layout
// to the derived class.
CustomFrame::CustomFrame(QWidget* parent, Qt::WindowFlags flags)
    : QDialog(parent, flags | Qt::Dialog | Qt::FramelessWindowHint), titleBar_(new QWidget(this)),
      closeButton_(new QToolButton(titleBar_))
{
    titleBar_->setObjectName("frameTitleBar");
    titleBar_->setAttribute(Qt::WA_StyledBackground);
    auto* title = new QLabel(titleBar_);
    title->setObjectName("frameTitle");
    // Left to itself, QLabel would render a title that looks like markup.
    title->setTextFormat(Qt::PlainText);
    closeButton_->setObjectName("frameClose");
    closeButton_->setIcon(style()->standardIcon(QStyle::SP_TitleBarCloseButton));
    closeButton_->setAutoRaise(true);
    // Tab and clicks leave the focus in the form; on the keyboard, Escape does the work of this
    // button.
    closeButton_->setFocusPolicy(Qt::NoFocus);
    closeButton_->setProperty("nameKey", "{K0421_Cancel}"); // for screen readers

    auto* bar = new QHBoxLayout(titleBar_);
    bar->setContentsMargins(10, 4, 4, 4);
    bar->addWidget(title, 1);
    bar->addWidget(closeButton_);

    connect(this, &QWidget::windowTitleChanged, title, &QLabel::setText);
    // The call is virtual: in a FrameLessDialog, the click ends in OnCancel().
    connect(closeButton_, &QToolButton::clicked, this, [this] { closeRequested(); });
    placeTitleBar();
}

// Whether the box is hidden is also the record of whether the user may close: closeEvent() and
// keyPressEvent() ask for it, so the window manager is refused along with Escape.
void CustomFrame::setCloseBtnVisible(bool visible)
{
    closeButton_->setVisible(visible);
}

void CustomFrame::placeTitleBar()
{
    // One pixel on each side is left for the border. With a bar 30 high in a dialog 400 wide, the
    // bar covers 398 pixels from y = 1, and the top margin of 31 makes the form begin right below
    // it.
    const int height = titleBar_->sizeHint().height();
    setContentsMargins(1, height + 1, 1, 1);
    titleBar_->setGeometry(1, 1, width() - 2, height);
}

void CustomFrame::closeEvent(QCloseEvent* event)
{
    // A close() from the program isn't spontaneous and takes Qt's usual way. One from the window
    // system is ignored first, so that the dialog stays open unless closeRequested() ends it.
    if (!event->spontaneous())
        return QDialog::closeEvent(event);
    event->ignore();
    if (!closeButton_->isHidden())
        closeRequested();
}

void CustomFrame::keyPressEvent(QKeyEvent* event)
{
    // QDialog would call reject() for Escape and pass by closeRequested(). Without close box the
    // key is swallowed.
    if (!event->matches(QKeySequence::Cancel))
        return QDialog::keyPressEvent(event);
    if (!closeButton_->isHidden())
        closeRequested();
}

void CustomFrame::mousePressEvent(QMouseEvent* event)
{
    if (event->button() != Qt::LeftButton || !titleBar_->geometry().contains(event->pos()))
        return;
    // Where the platform can't move the window itself, this returns false and the dialog follows
    // the mouse on its own.
    if (windowHandle() && windowHandle()->startSystemMove())
        return;
    dragging_ = true;
    // Pressed at (500, 300) with the window at (400, 280), the offset is (100, 20); a move to
    // (520, 310) then puts the window at (420, 290).
    dragOffset_ = event->globalPos() - pos();
}

void CustomFrame::mouseMoveEvent(QMouseEvent* event)
{
    if (dragging_)
        move(event->globalPos() - dragOffset_);
}

void CustomFrame::mouseReleaseEvent(QMouseEvent*)
{
    dragging_ = false;
}

void CustomFrame::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.setPen(palette().color(QPalette::Mid));
    // A rectangle drawn with a one pixel pen covers one column and one row more than its size,
    // which would fall outside the widget.
    painter.drawRect(rect().adjusted(0, 0, -1, -1));
}

void CustomFrame::resizeEvent(QResizeEvent* event)
{
    QDialog::resizeEvent(event);
    placeTitleBar();
}

void CustomFrame::showEvent(QShowEvent* event)
{
    // Font or style may have changed the height of the bar since the constructor, and the height
    // computed below includes the margins set here.
    placeTitleBar();
    // Qt leaves a third of the screen free, and cuts forms for it.
    if (!testAttribute(Qt::WA_Resized) && hasHeightForWidth())
        resize(width(), std::min(heightForWidth(width()), screen()->availableGeometry().height()));
    // The form's layout doesn't know the bar, so a narrow form would cut off the title. The 2 is
    // the border on both sides.
    resize(size().expandedTo({titleBar_->sizeHint().width() + 2, 0}));
    // Unless the form has put the cursor into another.
    QWidget* field = focusWidget() ? nullptr : firstField(this);
    if (field)
        field->setFocus(Qt::TabFocusReason); // typing replaces what is in it
    // Comes after the resizing, since QDialog uses the size to place a dialog that hasn't been
    // moved.
    QDialog::showEvent(event);
}

namespace {

// In the language of the pages, which Qt's own texts need not have.
void translateButtons(const QDialogButtonBox& buttons)
{
    const std::pair<QDialogButtonBox::StandardButton, const char*> texts[] = {
        {QDialogButtonBox::Ok, "K0420_Confirm"},
        {QDialogButtonBox::Cancel, "K0421_Cancel"},
        {QDialogButtonBox::Yes, "K6432_Yes"},
        {QDialogButtonBox::No, "K8318_No"},
    };
    // button() gives null for a button that the box lacks, so one table serves every combination.
    for (const auto& [which, text] : texts) {
        if (QPushButton* button = buttons.button(which))
            button->setText(QObject::tr(text));
    }
}

std::function<QMessageBox::StandardButton(const BoxRequest&)> boxResponder;
std::function<QStringList(const FileRequest&)> fileResponder;

// Taken by value because an empty title is filled in, which a responder gets to see too.
QMessageBox::StandardButton showBox(BoxRequest request)
{
    // Without a title, the window would be named after the client.
    if (request.title.isEmpty())
        request.title = QObject::tr(request.kind == QMessageBox::Warning ? "K4604_LbWarning" : "K4603_LbInfo");
    if (boxResponder)
        return boxResponder(request);

    // The parent may go while the box is open, and takes it along.
    QPointer<QMessageBox> box =
        new QMessageBox(request.kind, request.title, request.text, request.buttons, request.parent);
    box->setTextFormat(Qt::PlainText);
    if (request.buttons & QMessageBox::No)
        box->setDefaultButton(QMessageBox::No);
    translateButtons(*box->findChild<QDialogButtonBox*>());
    box->exec();

    // If the box went with its parent, the answer is NoButton, which Question() takes as a
    // refusal. Deleting the null pointer then does nothing.
    const auto answer = box ? box->standardButton(box->clickedButton()) : QMessageBox::NoButton;
    delete box;
    return answer;
}

QStringList chooseFiles(const FileRequest& request)
{
    if (fileResponder)
        return fileResponder(request);

    QPointer<QFileDialog> dialog = new QFileDialog(request.parent, request.title, QString(), request.filter);
    const QFileInfo start(request.path);
    // Takes the first ending it finds: "Images (*.png *.jpg)" gives "png". A filter such as "*"
    // gives an empty suffix, and names stay as typed. The captured reference holds because the
    // connection ends with the dialog, before this function returns.
    const auto useEnding = [&dialog](const QString& filter) {
        dialog->setDefaultSuffix(QRegularExpression("\\*\\.(\\w+)").match(filter).captured(1));
    };
    // An existing folder is only opened. Any other path is split, whether or not the file exists:
    // "/tmp/a.cfg" opens /tmp and proposes "a.cfg".
    if (start.isDir()) {
        dialog->setDirectory(request.path);
    } else if (!request.path.isEmpty()) {
        dialog->setDirectory(start.absolutePath());
        dialog->selectFile(start.fileName());
    }
    switch (request.kind) {
    case FileRequest::Open:
        dialog->setFileMode(QFileDialog::ExistingFile);
        break;
    case FileRequest::OpenSeveral:
        dialog->setFileMode(QFileDialog::ExistingFiles);
        break;
    case FileRequest::Save:
        dialog->setAcceptMode(QFileDialog::AcceptSave);
        // A name without ending gets that of the chosen filter.
        useEnding(request.filter);
        // The signal comes when the user picks a filter, so the call above has to cover the one
        // shown at first. From a list of several filters it takes the first ending, which belongs
        // to the first filter.
        QObject::connect(dialog, &QFileDialog::filterSelected, dialog, useEnding);
        break;
    case FileRequest::Folder:
        dialog->setFileMode(QFileDialog::Directory);
        dialog->setOption(QFileDialog::ShowDirsOnly);
        break;
    }
    const bool chosen = dialog->exec() == QDialog::Accepted;
    const QStringList files = chosen && dialog ? dialog->selectedFiles() : QStringList();
    delete dialog;
    return files;
}

} // namespace

void setBoxResponder(std::function<QMessageBox::StandardButton(const BoxRequest&)> responder)
{
    boxResponder = std::move(responder);
}

void setFileResponder(std::function<QStringList(const FileRequest&)> responder)
{
    fileResponder = std::move(responder);
}

// A cancelled dialog gives an empty list, from which value(0) makes an empty string.
QString chooseOpenFile(QWidget* parent, const QString& title, const QString& path, const QString& filter)
{
    return chooseFiles({FileRequest::Open, parent, title, path, filter}).value(0);
}

QStringList chooseOpenFiles(QWidget* parent, const QString& title, const QString& path, const QString& filter)
{
    return chooseFiles({FileRequest::OpenSeveral, parent, title, path, filter});
}

QString chooseSaveFile(QWidget* parent, const QString& title, const QString& path, const QString& filter)
{
    return chooseFiles({FileRequest::Save, parent, title, path, filter}).value(0);
}

QString chooseFolder(QWidget* parent, const QString& title, const QString& path)
{
    return chooseFiles({FileRequest::Folder, parent, title, path, {}}).value(0);
}

namespace DARED {

void MessageBox::Information(QWidget* parent, const QString& title, const QString& text)
{
    showBox({QMessageBox::Information, parent, title, text, QMessageBox::Ok});
}

void MessageBox::Warning(QWidget* parent, const QString& title, const QString& text)
{
    showBox({QMessageBox::Warning, parent, title, text, QMessageBox::Ok});
}

bool MessageBox::Question(QWidget* parent, const QString& title, const QString& text, const QString& subject)
{
    constexpr int MostSubjectBytes = 60; // so that the buttons stay in view
    // The subject gets a line of its own above the text. It alone is shortened, so the question
    // itself stays whole.
    const QString whole = subject.isEmpty() ? text : fitUtf8(subject, MostSubjectBytes) + '\n' + text;
    const auto answer = showBox({QMessageBox::Warning, parent, title, whole, QMessageBox::Yes | QMessageBox::No});
    return answer == QMessageBox::Yes;
}

FrameLessDialog::FrameLessDialog(QWidget* parent, Qt::WindowFlags flags)
    : CustomFrame(parent, flags), mainWidget_(new QWidget(this)), buttons_(new QDialogButtonBox(this))
{
    auto* column = new QVBoxLayout(this);
    // The form brings its own margins.
    buttons_->setContentsMargins(column->contentsMargins());
    // Only now, after the button row has taken over the margins that the style gave the layout.
    column->setContentsMargins(0, 0, 0, 0);
    column->addWidget(mainWidget_, 1);
    column->addWidget(buttons_);
    buttons_->hide();
    connect(buttons_, &QDialogButtonBox::accepted, this, [this] { OnConfirm(); });
    connect(buttons_, &QDialogButtonBox::rejected, this, [this] { OnCancel(); });
}

void FrameLessDialog::SetMainWidget(QWidget* widget, bool)
{
    // Going on would delete the very widget that is to stay.
    if (widget == mainWidget_)
        return;
    // replaceWidget() hands back the layout item of the old widget, which the caller has to
    // delete, and leaves the widget itself alive, hence the second delete. The new one inherits
    // the place and the stretch.
    delete layout()->replaceWidget(mainWidget_, widget);
    delete mainWidget_;
    mainWidget_ = widget;
}

// Bit 1 stands for confirm and bit 2 for cancel; with neither, the whole row hides. Setting the
// standard buttons creates them anew, so texts and the "primary" property have to be given again
// on each call.
void FrameLessDialog::SetDefaultButton(int buttons)
{
    QDialogButtonBox::StandardButtons shown;
    shown.setFlag(QDialogButtonBox::Ok, buttons & 1);
    shown.setFlag(QDialogButtonBox::Cancel, buttons & 2);
    buttons_->setStandardButtons(shown);
    translateButtons(*buttons_);
    if (QWidget* confirm = buttons_->button(QDialogButtonBox::Ok)) {
        confirm->setProperty("primary", true);
        // The box has already given the button its style.
        confirm->style()->unpolish(confirm);
        confirm->style()->polish(confirm);
    }
    buttons_->setVisible(buttons & 3);
}

bool FrameLessDialog::event(QEvent* event)
{
    // Goes first because it passes a language change on to the children and runs showEvent(); the
    // steps below correct what these leave behind.
    const bool handled = CustomFrame::event(event);
    // Only now, since the box has just given its buttons Qt's own texts.
    if (event->type() == QEvent::LanguageChange)
        translateButtons(*buttons_);
    // Tab would go on from here to the first button, past the fields that were made after the box.
    if (event->type() == QEvent::Show)
        buttons_->setFocusProxy(nullptr);
    return handled;
}

BusyLoading::BusyLoading(QWidget* cover) : QWidget(cover)
{
    auto* bar = new QProgressBar(this);
    // An empty range makes the bar move without showing progress.
    bar->setRange(0, 0);
    bar->setTextVisible(false);
    bar->setFixedWidth(160);
    auto* column = new QVBoxLayout(this);
    column->addWidget(bar, 0, Qt::AlignCenter);
    // Without cover the widget stays hidden and just carries the result.
    if (!cover)
        return;

    cover->installEventFilter(this);
    resize(cover->size());
    setFocusPolicy(Qt::StrongFocus);
    // Takes the focus from the cover and what is in it, so that keys don't reach the covered
    // fields. Focus elsewhere is left alone. Since focusNextPrevChild() claims to have moved the
    // focus, Tab doesn't lead back below the veil.
    QWidget* focused = QApplication::focusWidget();
    if (focused && (focused == cover || cover->isAncestorOf(focused))) {
        focusBefore_ = focused;
        setFocus();
    }
    // A child added to a parent that is already visible stays hidden until it is shown.
    show();
}

BusyLoading* BusyLoading::animate(QWidget* cover, QObject* receiver, std::function<int()> job)
{
    // The cover owns the widget and may delete it while the job runs, so the worker holds a
    // guarded pointer.
    QPointer<BusyLoading> busy = new BusyLoading(cover);
    if (receiver)
        connect(receiver, &QObject::destroyed, busy, &QObject::deleteLater);
    // job() runs where the inner capture is made, thus in the worker and before runLater() is
    // called. Just finish() is left for the widget.
    workers().start([busy, job = std::move(job)] {
        runLater(busy, [result = job()](BusyLoading* busy) { busy->finish(result); });
    });
    return busy;
}

void BusyLoading::finish(int result)
{
    // Has to be asked before hide(), which takes the focus away.
    const bool hadFocus = hasFocus();
    hide();
    if (hadFocus && focusBefore_)
        focusBefore_->setFocus();
    // Scheduled before the signal, because a slot may delete the cover and this widget with it;
    // nothing may touch members after the emit.
    deleteLater();
    Q_EMIT returned(result);
}

bool BusyLoading::eventFilter(QObject* watched, QEvent* event)
{
    if (watched == parent() && event->type() == QEvent::Resize)
        resize(parentWidget()->size());
    return QWidget::eventFilter(watched, event);
}

void BusyLoading::paintEvent(QPaintEvent*)
{
    QColor veil = palette().color(QPalette::Window);
    veil.setAlpha(160);
    QPainter(this).fillRect(rect(), veil);
}

} // namespace DARED
