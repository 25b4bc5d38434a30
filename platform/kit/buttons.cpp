#include "platform/kit/buttons.h"

#include <QGridLayout>
#include <QKeyEvent>
#include <QMap>
#include <QStyleOptionButton>

#include <algorithm>

QSize ChannelsButton::sizeHint() const
{
    ensurePolished();
    QStyleOptionButton option;
    initStyleOption(&option);
    // Styles give buttons with text a minimum width, far too much for a number.
    option.text.clear();
    const QSize content = fontMetrics().size(Qt::TextShowMnemonic, text());
    return style()->sizeFromContents(QStyle::CT_PushButton, &option, content, this).expandedTo({26, 28});
}

channelsPanel::channelsPanel(QWidget* parent, int capacity, int buttonsInRow)
    : QWidget(parent), buttonsInRow_(buttonsInRow), fixed_(std::max(capacity, 0))
{
    auto* grid = new QGridLayout(this);
    grid->setContentsMargins(0, 0, 0, 0);
    grid->setSpacing(2);
    grid->setColumnStretch(buttonsInRow, 1);
    for (int i = 0; i < capacity; ++i) {
        auto* button = new ChannelsButton(this);
        button->setText(QString::number(i + 1));
        button->setAutoDefault(false);
        button->hide();
        button->installEventFilter(this);
        grid->addWidget(button, i / buttonsInRow, i % buttonsInRow);
        connect(button, &QPushButton::clicked, this, [this, i](bool checked) { clicked(i, checked); });
        buttons_.push_back(button);
    }
}

ChannelsButton* channelsPanel::button(int index) const
{
    return index >= 0 && index < int(buttons_.size()) ? buttons_[index] : nullptr;
}

void channelsPanel::setShowChannels(int count)
{
    shown_ = std::clamp(count, 0, int(buttons_.size()));
    for (int i = 0; i < int(buttons_.size()); ++i)
        buttons_[i]->setVisible(i < shown_);
}

void channelsPanel::setBtnCheck(int index, bool checked)
{
    if (auto* b = button(index))
        b->setChecked(checked);
}

bool channelsPanel::getBtnCheck(int index) const
{
    const auto* b = button(index);
    return b && b->isChecked();
}

void channelsPanel::setBtnEnable(int index, bool enabled)
{
    if (auto* b = button(index))
        b->setEnabled(enabled);
}

bool channelsPanel::getBtnEnable(int index) const
{
    const auto* b = button(index);
    return b && b->isEnabledTo(this);
}

void channelsPanel::setBtnVisible(int index, bool visible)
{
    if (auto* b = button(index))
        b->setVisible(visible);
}

bool channelsPanel::isBtnVisible(int index) const
{
    const auto* b = button(index);
    return b && !b->isHidden();
}

void channelsPanel::setBtnFixed(int index, bool fixed)
{
    if (button(index))
        fixed_[index] = fixed;
}

void channelsPanel::clicked(int index, bool checked)
{
    const auto inUse = std::count_if(buttons_.begin(), buttons_.begin() + shown_,
                                     [](const QPushButton* b) { return b->isChecked(); });
    if (fixed_[index] || (checked && maxChecked_ >= 0 && inUse > maxChecked_)) {
        buttons_[index]->setChecked(!checked);
        return;
    }
    Q_EMIT btnClicked();
}

void channelsPanel::focusFrom(int index, int step)
{
    for (; button(index); index += step) {
        if (isBtnVisible(index) && getBtnEnable(index)) {
            buttons_[index]->setFocus();
            return;
        }
    }
}

bool channelsPanel::eventFilter(QObject* watched, QEvent* event)
{
    const QMap<int, int> steps{
        {Qt::Key_Left, -1}, {Qt::Key_Right, 1}, {Qt::Key_Up, -buttonsInRow_}, {Qt::Key_Down, buttonsInRow_}};
    if (event->type() == QEvent::KeyPress) {
        if (const int step = steps.value(static_cast<QKeyEvent*>(event)->key())) {
            const auto from = std::find(buttons_.begin(), buttons_.end(), watched);
            focusFrom(int(from - buttons_.begin()) + step, step);
            return true;
        }
    }
    return QWidget::eventFilter(watched, event);
}

bool channelsPanel::focusNextPrevChild(bool next)
{
    // Leave from the button at the end, so that Tab does not stop at each of them.
    focusFrom(next ? int(buttons_.size()) - 1 : 0, next ? -1 : 1);
    return QWidget::focusNextPrevChild(next);
}
