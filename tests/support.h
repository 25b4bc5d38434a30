#pragma once

#include "page/commonwidget.h"
#include "platform/kit/dialogs.h"
#include "simulator/simulateddevice.h"

#include <QAbstractButton>
#include <QApplication>
#include <QPointer>
#include <QTimer>
#include <QtTest>

// Answers message boxes instead of a user, and remembers what they said.
class BoxAnswers {
public:
    explicit BoxAnswers(QMessageBox::StandardButton answer = QMessageBox::Yes);
    ~BoxAnswers() { setBoxResponder(nullptr); }

    QMessageBox::StandardButton answer;
    QStringList texts;
};

// A login as a client would give it for the device; fields may be changed before it is used.
LoginRecord loginRecord(const char* url = "bavo://admin:admin@192.168.1.108:9000");

// One page of the panel, opened on a device as the container opens it.
class OpenPage {
public:
    OpenPage(std::shared_ptr<SimulatedDevice> device, int id, const char* url = "bavo://admin@192.168.1.108:9000");
    ~OpenPage();

    // The page's widget with this object name. It must exist.
    template <class Widget>
    Widget* find(const char* name) const
    {
        auto* widget = page->findChild<Widget*>(name);
        if (!widget)
            qFatal("no widget %s", name);
        return widget;
    }
    // Lets the page show what it reads beside the user interface.
    void settle() const;
    // Null when the page saves nothing.
    QAbstractButton* saveButton() const;
    void save() const;
    QString note() const;
    bool notesError() const;

    const std::shared_ptr<SimulatedDevice> device;
    QPointer<CommonWidget> page;
};

// After a time-out, the device is asked again once the user interface has caught up.
void endClick();

std::shared_ptr<SimulatedDevice> recorderOrCamera(bool camera);

// Open, and with all that it has to read.
struct ReadPage : OpenPage {
    ReadPage(const std::shared_ptr<SimulatedDevice>& device, int id)
        : OpenPage(device, id)
    {
        settle();
    }
};

// Rows for all pages, or for those that PAGES names, on a recorder and on a camera: `camera` and `id`.
void eachPageAndDevice();

// What the page's widgets show, line by line, to compare with what they show later.
QStringList shownValues(const QWidget* page);
// The lines by which the page shows something else than before.
QString changes(QStringList before, QStringList after);
// What is no longer on the device as it was.
QString changes(const SimulatedDevice::Store& before, const SimulatedDevice::Store& after);

// Acts inside every modal dialog that opens, and closes it then. Message boxes may have answers of their own.
class InsideDialogs : public QObject {
public:
    explicit InsideDialogs(std::function<void(QDialog*)> action = [](QDialog*) {});

    bool eventFilter(QObject* object, QEvent* event) override;

private:
    std::function<void(QDialog*)> action_;
};

// Lets a page that asks the device every few seconds do so at once.
void hurryPolls(const QWidget* page);

// Acts on the modal dialog that opens next.
template <class Dialog, class Action>
void whenOpen(Action action)
{
    QTimer::singleShot(0, qApp, [action] {
        auto* dialog = qobject_cast<Dialog*>(QApplication::activeModalWidget());
        QVERIFY(dialog);
        action(dialog);
    });
}
