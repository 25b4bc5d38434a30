#include "platform/kit/labels.h"

#include <QTextDocument>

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
    connect(&hideTimer_, &QTimer::timeout, this, [this] {
        clear();
        setToolTip({});
    });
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
    ensurePolished();
    const QString shown =
        maxPixelWidth_ > 0 ? fontMetrics().elidedText(text, Qt::ElideRight, maxPixelWidth_) : text;
    setText(shown);
    setToolTip(shown == text ? QString() : Qt::convertFromPlainText(text));
}
