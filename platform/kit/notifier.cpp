/*
 * Shows short notes stacked at the top right of a window, each a child widget that closes on a
 * click or when its time is up. notify() picks the window, places the new notice below those still
 * showing there and starts its timer; shown() reads the same list. The list doesn't own the
 * notices: Qt deletes them after closing or with their window, and their QPointer entries then
 * turn null.
 */
#include "platform/kit/notifier.h"

#include <QApplication>
#include <QFrame>
#include <QLabel>
#include <QPointer>
#include <QTimer>
#include <QVBoxLayout>

namespace DARED {

namespace {

constexpr int Width = 320;
constexpr int Margin = 16;

class Notice : public QFrame {
public:
    Notice(const Notification& content, QWidget* window)
        : QFrame(window)
        , content(content)
    {
        setAttribute(Qt::WA_DeleteOnClose);
        setObjectName("notification");
        setProperty("warning", content.type == NotifyType::Warning);
        setFrameShape(QFrame::StyledPanel);
        setAutoFillBackground(true);
        setLayout(new QVBoxLayout);
        addText("notificationTitle", content.title);
        addText("notificationText", content.text);
    }

    const Notification content;

protected:
    void mousePressEvent(QMouseEvent*) override { close(); }

private:
    void addText(const char* name, const QString& text)
    {
        auto* label = new QLabel(text, this);
        label->setObjectName(name);
        label->setTextFormat(Qt::PlainText);
        label->setWordWrap(true);
        layout()->addWidget(label);
    }
};

std::vector<QPointer<Notice>> notices;

// Dialogs may close sooner than their notices.
QWidget* windowInUse()
{
    QWidget* window = QApplication::activeWindow();
    for (QWidget* each : QApplication::topLevelWidgets()) {
        if (!window && each->isVisible() && each->windowType() != Qt::Popup && each->windowType() != Qt::ToolTip)
            window = each;
    }
    while (window && window->parentWidget())
        window = window->parentWidget()->window();
    return window;
}

} // namespace

NotifierManager& NotifierManager::instance()
{
    static NotifierManager manager;
    return manager;
}

void NotifierManager::notify(const QString& title, const QString& text, NotifyType type, const QString&)
{
    QWidget* window = windowInUse();
    if (!window)
        return;
    int top = Margin;
    notices.erase(std::remove(notices.begin(), notices.end(), nullptr), notices.end());
    for (const Notice* other : notices) {
        // A closed notice may stay in the list until Qt deletes it, hence the test for visibility.
        // One from 16 to 75 puts the next at 83; a gap above a remaining notice isn't filled.
        if (other->isVisible() && other->parentWidget() == window)
            top = std::max(top, other->geometry().bottom() + Margin / 2);
    }
    auto* notice = new Notice({type, title, text}, window);
    // Shown first, so that its style is applied before the height of the wrapped text is asked
    // for.
    notice->show();
    notice->resize(Width, notice->heightForWidth(Width));
    notice->move(window->width() - Width - Margin, top);
    notice->raise();
    notices.push_back(notice);
    // With the notice as context, the timer lapses if a click has deleted it sooner.
    QTimer::singleShot(displayTime_, notice, &QWidget::close);
}

std::vector<Notification> NotifierManager::shown() const
{
    std::vector<Notification> contents;
    for (const Notice* notice : notices) {
        if (notice && !notice->isHidden())
            contents.push_back(notice->content);
    }
    return contents;
}

} // namespace DARED
