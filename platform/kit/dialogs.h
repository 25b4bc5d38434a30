#pragma once

#include <QDialog>
#include <QMessageBox>
#include <QPointer>

#include <functional>

class QDialogButtonBox;
class QToolButton;

// A dialog with its own title bar, which shows the window title. Its form is laid out below the bar.
class CustomFrame : public QDialog {
    Q_OBJECT

public:
    explicit CustomFrame(QWidget* parent = nullptr, Qt::WindowFlags flags = {});

    // Without close box, Escape doesn't close the dialog either.
    void setCloseBtnVisible(bool visible);

protected:
    // The user wants the dialog away, by close box, Escape or the window manager.
    virtual void closeRequested() { reject(); }

    void closeEvent(QCloseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;

private:
    void placeTitleBar();

    QWidget* titleBar_;
    QToolButton* closeButton_;
    QPoint dragOffset_;
    bool dragging_ = false;
};

struct BoxRequest {
    QMessageBox::Icon kind;
    QWidget* parent;
    QString title;
    QString text;
    QMessageBox::StandardButtons buttons;
};

// Answers all message boxes instead of the user; null shows them again.
void setBoxResponder(std::function<QMessageBox::StandardButton(const BoxRequest&)> responder);

struct FileRequest {
    enum Kind { Open, OpenSeveral, Save, Folder } kind;
    QWidget* parent;
    QString title;
    QString path;
    QString filter;
};

// The same for file dialogs; no files = cancelled.
void setFileResponder(std::function<QStringList(const FileRequest&)> responder);

// `path` is the folder to start in, the proposed file, or both. Empty when the user cancels.
QString chooseOpenFile(QWidget* parent, const QString& title, const QString& path = {}, const QString& filter = {});
QStringList chooseOpenFiles(QWidget* parent, const QString& title, const QString& path = {},
                            const QString& filter = {});
QString chooseSaveFile(QWidget* parent, const QString& title, const QString& path = {}, const QString& filter = {});
QString chooseFolder(QWidget* parent, const QString& title, const QString& path = {});

namespace DARED {

// Modal boxes with plain text.
struct MessageBox {
    static void Information(QWidget* parent, const QString& title, const QString& text);
    static void Warning(QWidget* parent, const QString& title, const QString& text);
    // True only when the user chooses Yes: Enter refuses, as closing the box does. The subject is what the
    // question is about, such as the name of a user.
    static bool Question(QWidget* parent, const QString& title, const QString& text, const QString& subject = {});
};

// A dialog whose confirm and cancel buttons belong to the frame.
class FrameLessDialog : public CustomFrame {
    Q_OBJECT

public:
    explicit FrameLessDialog(QWidget* parent = nullptr, Qt::WindowFlags flags = {});

    void SetTitle(const QString& title) { setWindowTitle(title); }
    // Takes the widget over and deletes the one before.
    void SetMainWidget(QWidget* widget, bool = true);
    QWidget* GetMainWidget() const { return mainWidget_; }
    // 1 confirm, 2 cancel, 3 both.
    void SetDefaultButton(int buttons);

    using CustomFrame::exec;
    int exec(int) { return exec(); }

protected:
    virtual void OnConfirm() { accept(); }
    virtual void OnCancel() { reject(); }
    void closeRequested() override { OnCancel(); }
    bool event(QEvent* event) override;

private:
    QWidget* mainWidget_;
    QDialogButtonBox* buttons_;
};

// Covers a widget while a job runs beside the user interface.
class BusyLoading : public QWidget {
    Q_OBJECT

public:
    // The job may outlive the receiver, the cover and the widget below, so it has to own what it uses.
    static BusyLoading* animate(QWidget* cover, QObject* receiver, std::function<int()> job);

Q_SIGNALS:
    // Comes after animate() has returned, and not at all when the receiver is gone.
    void returned(int result);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    bool focusNextPrevChild(bool) override { return true; }
    void paintEvent(QPaintEvent* event) override;

private:
    explicit BusyLoading(QWidget* cover);
    void finish(int result);

    QPointer<QWidget> focusBefore_;
};

} // namespace DARED
