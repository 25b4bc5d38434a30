#include "platform/kit/buttons.h"

#include <QKeyEvent>
#include <QLayout>
#include <QMap>
#include <QStyleOptionButton>
#include <QStylePainter>

#include <algorithm>

QSize ChannelsButton::sizeHint() const
{
    ensurePolished();
    QStyleOptionButton option;
    initStyleOption(&option);
    // Styles give buttons with text a minimum width, far too much for a number.
    option.text.clear();
    const QSize content = fontMetrics().size(Qt::TextShowMnemonic, text());
    return style()->sizeFromContents(QStyle::CT_PushButton, &option, content, this).expandedTo({25, 28});
}

namespace {

// Without a style sheet, a dark style hardly tells which buttons are down.
class HighlightedButton : public ChannelsButton {
public:
    using ChannelsButton::ChannelsButton;

protected:
    void paintEvent(QPaintEvent*) override
    {
        QStyleOptionButton option;
        initStyleOption(&option);
        if (isChecked())
            option.palette = highlighted(option.palette);
        QStylePainter(this).drawControl(QStyle::CE_PushButton, option);
    }

private:
    // Styles keep what they have drawn by palette: a new one for each time would fill their cache.
    static QPalette highlighted(const QPalette& usual)
    {
        static QPalette last;
        static QPalette made;
        if (last.cacheKey() != usual.cacheKey()) {
            last = made = usual;
            for (const auto group : {QPalette::Active, QPalette::Inactive, QPalette::Disabled}) {
                made.setBrush(group, QPalette::Button, usual.brush(group, QPalette::Highlight));
                made.setBrush(group, QPalette::ButtonText, usual.brush(group, QPalette::HighlightedText));
            }
        }
        made.setCurrentColorGroup(usual.currentColorGroup());
        return made;
    }
};

}

// Places of one size, filled row by row.
class channelsPanel::Rows : public QLayout {
public:
    Rows(QWidget* parent, int mostInRow)
        : QLayout(parent)
        , mostInRow_(mostInRow)
    {
    }
    ~Rows() override { qDeleteAll(items_); }

    int inRow() const { return inRow_; }

    void invalidate() override
    {
        place_ = {};
        QLayout::invalidate();
    }

    void addItem(QLayoutItem* item) override { items_.push_back(item); }
    int count() const override { return int(items_.size()); }
    QLayoutItem* itemAt(int index) const override { return items_.value(index); }
    QLayoutItem* takeAt(int index) override { return index >= 0 && index < count() ? items_.takeAt(index) : nullptr; }

    Qt::Orientations expandingDirections() const override { return {}; }
    QSize sizeHint() const override { return sizeOf(mostInRow_); }
    QSize minimumSize() const override { return {sizeOf(LeastInRow).width(), place().height()}; }
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override { return sizeOf(inRow(width)).height(); }

    void setGeometry(const QRect& area) override
    {
        QLayout::setGeometry(area);
        const QSize size = place();
        inRow_ = inRow(area.width());
        int next = 0;
        for (QLayoutItem* item : shown()) {
            const QPoint offset((size.width() + Gap) * (next % inRow_), (size.height() + Gap) * (next / inRow_));
            item->setGeometry({area.topLeft() + offset, size});
            ++next;
        }
    }

private:
    static constexpr int Gap = 2;
    static constexpr int LeastInRow = 8;

    QList<QLayoutItem*> shown() const
    {
        QList<QLayoutItem*> items = items_;
        items.erase(std::remove_if(items.begin(), items.end(), [](QLayoutItem* item) { return item->isEmpty(); }),
                    items.end());
        return items;
    }
    QSize place() const
    {
        if (place_.isValid())
            return place_;
        place_ = {0, 0};
        for (const QLayoutItem* item : shown())
            place_ = place_.expandedTo(item->sizeHint());
        return place_;
    }
    int inRow(int width) const { return std::clamp((width + Gap) / (place().width() + Gap), 1, mostInRow_); }
    QSize sizeOf(int columns) const
    {
        const int count = shown().size();
        const int rows = (count + columns - 1) / columns;
        const QSize size = place() + QSize(Gap, Gap);
        return count == 0 ? QSize(0, 0)
                          : QSize(size.width() * std::min(count, columns) - Gap, size.height() * rows - Gap);
    }

    int mostInRow_;
    int inRow_ = 1;
    QList<QLayoutItem*> items_;
    mutable QSize place_; // invalid until it is asked for
};

channelsPanel::channelsPanel(QWidget* parent, int capacity, int mostInRow)
    : QWidget(parent)
    , rows_(new Rows(this, mostInRow))
    , checked_(std::size_t(std::max(capacity, 0)))
    , fixed_(checked_.size())
{
    rows_->setContentsMargins(0, 0, 0, 0);
}

void channelsPanel::makeButton()
{
    const int index = int(buttons_.size());
    auto* button = new HighlightedButton; // below a disabled panel it would be one without a text to read out
    button->setParent(this);
    button->setText(QString::number(index + 1));
    button->setAutoDefault(false);
    button->setChecked(checked_[std::size_t(index)]);
    button->installEventFilter(this);
    rows_->addWidget(button);
    connect(button, &QPushButton::clicked, this, [this, index](bool checked) { clicked(index, checked); });
    buttons_.push_back(button);
}

ChannelsButton* channelsPanel::button(int index) const
{
    return index >= 0 && index < int(buttons_.size()) ? buttons_[index] : nullptr;
}

void channelsPanel::setShowChannels(int count)
{
    shown_ = std::clamp(count, 0, int(checked_.size()));
    while (int(buttons_.size()) < shown_)
        makeButton();
    for (int i = 0; i < int(buttons_.size()); ++i)
        buttons_[i]->setVisible(i < shown_);
}

void channelsPanel::setBtnCheck(int index, bool checked)
{
    if (auto* b = button(index))
        b->setChecked(checked);
    else if (index >= 0 && index < int(checked_.size()))
        checked_[std::size_t(index)] = checked;
}

bool channelsPanel::getBtnCheck(int index) const
{
    const auto* b = button(index);
    return b ? b->isChecked() : index >= 0 && index < int(checked_.size()) && checked_[std::size_t(index)];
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
    if (index >= 0 && index < int(fixed_.size()))
        fixed_[std::size_t(index)] = fixed;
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
    if (event->type() == QEvent::KeyPress) {
        const QMap<int, int> steps{{Qt::Key_Left, -1},
                                   {Qt::Key_Right, 1},
                                   {Qt::Key_Up, -rows_->inRow()},
                                   {Qt::Key_Down, rows_->inRow()}};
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
