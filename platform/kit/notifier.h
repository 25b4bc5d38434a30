#pragma once

#include <QString>

#include <vector>

namespace DARED {

enum class NotifyType { Information, Warning };

struct Notification {
    NotifyType type;
    QString title;
    QString text;
};

// Notices in the corner of the window that the user works in. They go by themselves, or when clicked.
class NotifierManager {
public:
    static NotifierManager& instance();

    void setDisplayTime(int ms) { displayTime_ = ms; }
    void notify(const QString& title, const QString& text, NotifyType type, const QString& = {});
    // Those that can be seen now, the oldest first.
    std::vector<Notification> shown() const;

private:
    int displayTime_ = 3000;
};

} // namespace DARED
