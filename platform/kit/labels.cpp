#include "platform/kit/labels.h"

#include <chrono>

autoHideLabel::autoHideLabel(QWidget* parent) : QLabel(parent)
{
    setTextFormat(Qt::PlainText);
    setWordWrap(true);
    QSizePolicy whole(QSizePolicy::Expanding, QSizePolicy::Preferred);
    whole.setHorizontalStretch(1); // all that the buttons beside it leave
    whole.setHeightForWidth(true);
    setSizePolicy(whole);
    hideTimer_.setSingleShot(true);
    hideTimer_.setInterval(std::chrono::seconds(5));
    // Emptied, not hidden: the widgets around it stay where they are.
    connect(&hideTimer_, &QTimer::timeout, this, &QLabel::clear);
}

void autoHideLabel::showText(const QString& text)
{
    alwayshowText(text);
    hideTimer_.start();
}

void autoHideLabel::alwayshowText(const QString& text)
{
    hideTimer_.stop();
    lastText_ = text;
    setText(text);
}
