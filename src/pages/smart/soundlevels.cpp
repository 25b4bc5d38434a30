/*
 * Asks the device once a second for the sound level of the page's channel and draws the answers as
 * bars under a threshold line. The levels lie in a ring: each tick moves newest_ on by one slot
 * and empties it, the answer fills it later, and painting walks back from there. A run number ties
 * each answer to the polling that asked for it.
 */
#include "pages/smart/soundlevels.h"

#include "page/customini.h"
#include "page/texts.h"
#include "platform/config/smart.h"

#include <QPainter>

constexpr int PixelsPerLevel = 2;

static QColor color(const char* name, const char* fallback)
{
    return QColor(customValue(QString("AudioException/") + name, fallback).toString());
}

SurveillanceWidget::SurveillanceWidget(CommonWidget* page)
    : QWidget(page)
    , page_(page)
{
    setMinimumSize(500, 210);
    timer_.setInterval(1000);
    connect(&timer_, &QTimer::timeout, this, &SurveillanceWidget::ask);
}

void SurveillanceWidget::setThreshold(int level)
{
    threshold_ = level;
    update();
}

void SurveillanceWidget::startPolling()
{
    // Answers that were asked for before carry an older number and are dropped. They no longer
    // reset isAsking_ either, so it is reset here, or the new run might wait for them.
    ++run_;
    clear();
    isAsking_ = false;
    timer_.start();
    ask();
}

void SurveillanceWidget::stopPolling()
{
    ++run_;
    timer_.stop();
}

void SurveillanceWidget::clear()
{
    levels_.fill(0);
    newest_ = 0;
    update();
}

// A second without an answer leaves a gap.
void SurveillanceWidget::ask()
{
    if (!page_->deviceHandle)
        return stopPolling();
    newest_ = (newest_ + 1) % Seconds;
    levels_[std::size_t(newest_)] = 0;
    update();
    // The chart has moved on by now even if the last answer is still out, but no second request
    // joins the first.
    if (isAsking_)
        return;
    isAsking_ = true;
    CJTSmartAudioSurveillance request;
    request.channel = page_->channel;
    // The slot is captured when asking, so a late answer still lands in its own second.
    const auto take = [this, self = QPointer<SurveillanceWidget>(this), run = run_, second = newest_](const auto& answer) {
        if (!self || run != run_)
            return;
        isAsking_ = false;
        if (answer.isOk())
            levels_[std::size_t(second)] = answer.record.level;
        update();
    };
    runBeside(page_, reading(page_, JTDeviceIoCode::GetSmartAudioSurveillance, request, 1000), take);
}

void SurveillanceWidget::changeEvent(QEvent* event)
{
    QWidget::changeEvent(event);
    update(); // the language may be another
}

void SurveillanceWidget::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.fillRect(rect(), color("SoundSurveillance", "#cbcdd1"));
    const QColor loud = color("SoundIntensityExceedStandard", "#dc143c");
    const QColor quiet = color("SoundIntensityLowerStandard", "#00ffff");

    // The newest stands at the right edge. The oldest gives its place to the one to come.
    const int step = width() / Seconds + 2;
    for (int age = 0; age < Seconds - 1; ++age) {
        // Adding Seconds keeps the index from going negative: with newest_ 0, age 1 gives slot 81.
        const int level = levels_[std::size_t((newest_ - age + Seconds) % Seconds)];
        const int top = height() - PixelsPerLevel * std::clamp(level, 0, height());
        painter.fillRect(width() - (age + 1) * step, top, step, height() - top, level >= threshold_ ? loud : quiet);
    }
    // At a height of 210, a threshold of 50 gives 107.
    const int line = height() - 3 - PixelsPerLevel * std::clamp(threshold_, 0, height());
    painter.fillRect(0, line - 1, width(), 3, color("SoundIntensityThresold", "#ffd700"));
    painter.setPen(Qt::black);
    const int lineHeight = painter.fontMetrics().height();
    painter.drawText(QRect(8, std::max(0, line - lineHeight - 4), width(), lineHeight), Qt::AlignLeft,
                     translated("K6714_SoundIntensityThreshold", this));
}
