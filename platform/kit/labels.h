#pragma once

#include <QLabel>
#include <QTimer>

class autoFitLabel : public QLabel {
    Q_OBJECT

public:
    explicit autoFitLabel(QWidget* parent = nullptr) : QLabel(parent) {}
};

// The note of a page: says how the last action went.
class autoHideLabel : public QLabel {
    Q_OBJECT

public:
    explicit autoHideLabel(QWidget* parent = nullptr);

    void showText(const QString& text);
    void alwayshowText(const QString& text);
    // Longer texts are elided and shown whole as tool tip; 0 lifts the limit.
    void setMaxPixelWidth(int width) { maxPixelWidth_ = width; }
    // Still known when the label has hidden it.
    QString lastText() const { return lastText_; }

private:
    QTimer hideTimer_;
    QString lastText_;
    int maxPixelWidth_ = 0;
};
