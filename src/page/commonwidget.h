#pragma once

#include "api/remoteconfig.h"
#include "platform/cgi/session.h"
#include "platform/device/context.h"
#include "platform/device/device.h"

#include <QPointer>
#include <QWidget>

struct DrawRegion;
inline namespace brindle {
struct SmartReject;
enum class SmartFunction;
}
namespace DARED {
class DrawGraph;
class VideoDisplayPanel;
enum class NotifyType;
}

// The motion detection page as a guest of another page; no tree item leads to it.
constexpr int HostedMotionPage = 198;

// The base of every page: what the container hands it, and how it speaks to the container.
class CommonWidget : public QWidget {
    Q_OBJECT

public:
    explicit CommonWidget(QWidget* parent = nullptr);

    int channel = 0;
    DeviceHandle deviceHandle;
    LoginRecord loginRecord{};
    // Null until the page has a live view.
    QPointer<DARED::VideoDisplayPanel> videoPanel;
    QPointer<DARED::DrawGraph> drawGraph;
    // Makes a page by its identifier, null when there is none.
    CommonWidget* (*createPage)(int id, QWidget* parent) = nullptr;

    // Reads the page's settings from the device and shows them.
    virtual void refreshData() = 0;
    // Turns the page to a channel: its picture and its settings.
    void showChannel(int number);

    // A new page inside this one, on the same device, to be put into a layout or tab and opened with
    // showChannel(). It ends with its host, or before by retire(). Null when there is no such page,
    // or no device.
    CommonWidget* hostPage(int id, int channel);
    // Hands the page's notices on as signals of the receiver. Whoever hears them may end the page.
    template <class Receiver>
    void passNotices(Receiver* receiver, void (Receiver::*reboot)(), void (Receiver::*rebootDevice)());

    // The page and those that it hosts go on without the device.
    void loseDevice();
    // Ends the page and those that it hosts: they lose the device, their dialogs close, and they
    // are deleted as soon as none of their code runs any more.
    void retire();
    bool hasEnded() const { return retired_; }

    // Keeps a page and its hosts from being deleted while other code runs in the middle of its own.
    class Busy {
    public:
        explicit Busy(CommonWidget* page);
        Busy(const Busy&) = delete;
        Busy& operator=(const Busy&) = delete;
        ~Busy();

    private:
        CommonWidget* page_;
    };

    // Runs a dialog for any widget: the page that it is part of, if any, outlives the dialog. True when confirmed.
    static bool runDialog(QDialog& dialog);

Q_SIGNALS:
    // The settings saved make the device restart, or the client connect again.
    void noteReboot();
    void noteRebootDevice();
    // Plays the channel in the live view, if the page has one. A picture that runs is never stopped.
    void notePreview(int channel, bool play);

protected:
    // What translated() in page/texts.h gives for this page.
    QString translated(const QString& text) const;

    // The live view, in place of what the page had before. The host takes its size.
    void createVideoPanel(QWidget* host);
    void doPreview(int channel, bool play);
    // Figures on the live view, see page/liveview.h. Without a live view, drawing gives -1 and
    // reading leaves the region as it is. Drawing no region clears the view.
    int drawRegion(const DrawRegion* region);
    int readRegion(DrawRegion* region);
    int showDrawItem(int type, int part, int value, bool clearAll);
    // The page's slot slotLButtonUp() hears of each edit of a figure.
    void setDrawSlotObj();

    // A device that is addressed by its web URL and asked for less.
    bool isWebDevice() const { return boundedText(loginRecord.url).startsWith("http"); }

    int read(quint32 code, IJTConfig& out, int timeoutMs = 5000) const
    {
        return readConfig(deviceHandle, code, out, timeoutMs);
    }
    int write(quint32 code, IJTConfig& in, int timeoutMs = 5000) const
    {
        return writeConfig(deviceHandle, code, in, timeoutMs);
    }
    // The page's connection to the newer configuration interface. Without a device, or on a device without the
    // interface, its calls fail.
    CgiSession& cgi() const;

    // Ask before a smart function is enabled that the channel may have to refuse. The kinds say what
    // gets enabled, a negative one nothing. When false, the user knows why.
    // 0 face, 1 vehicle, 2 human body detection.
    bool checkFaceSmartReject(int kind, int channel);
    // 0 pass-line counting and rules about targets that move, 1 other smart rules, 2 human body detection.
    bool checkSmartMutex(int kind, int channel);
    // What a channel runs; nothing when the device does not say.
    SmartReject getSmartReject(int channel) const;
    // Tells the user what the device switches off for a function: 0 to go on, -3 when the user does
    // not want that, -1 when it is refused.
    int checkSmartPlan(CgiSession& session, const QString& functionName, int channel, SmartFunction function,
                       bool& needsRestart, bool withMotionDetection);

    // Message boxes and dialogs of a page go through these, so that the page outlives them.
    // Titles and texts are keys.
    // False when the page ended meanwhile.
    bool inform(const QString& title, const QString& text);
    bool warn(const QString& title, const QString& text);
    // False when the user refuses, or the page ended meanwhile. What the question is about is named as it is.
    bool confirm(const QString& title, const QString& text, const QString& subject = {});
    // True when the user confirmed the dialog.
    bool run(QDialog& dialog);
    // For outcomes of what a widget does at once: a notice that goes by itself. Title and text are keys.
    void notify(const QString& title, const QString& text, DARED::NotifyType type);

private:
    bool isAllowed(const QStringList& conflicts);
    QList<CommonWidget*> withGuests();

    QPointer<CommonWidget> host_;
    mutable CgiSession cgi_;
    int busy_ = 0;
    bool retired_ = false;
};

template <class Receiver>
void CommonWidget::passNotices(Receiver* receiver, void (Receiver::*reboot)(), void (Receiver::*rebootDevice)())
{
    const auto pass = [&](auto notice, auto signal) {
        connect(this, notice, receiver, [this, receiver, signal] {
            const Busy busy(this);
            Q_EMIT (receiver->*signal)();
        });
    };
    pass(&CommonWidget::noteReboot, reboot);
    pass(&CommonWidget::noteRebootDevice, rebootDevice);
}
