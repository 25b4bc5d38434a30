#pragma once

#include <QLabel>
#include <QTimer>

// The note of a page: says how the last action went.
class autoHideLabel : public QLabel {
    Q_OBJECT

public:
    explicit autoHideLabel(QWidget* parent = nullptr);

    void showText(const QString& text);
    void alwayshowText(const QString& text);
    // Still known when the label has hidden it.
    QString lastText() const { return lastText_; }

private:
    QTimer hideTimer_;
    QString lastText_;
};
