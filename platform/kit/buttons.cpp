#include "platform/kit/buttons.h"

#include <QAccessibleWidget>
#include <QKeyEvent>
#include <QMap>
#include <QPainter>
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
    return style()->sizeFromContents(QStyle::CT_PushButton, &option, content, this).expandedTo({25, 28});
}

// Without a style sheet, a dark style hardly tells which buttons are down.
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
    return made;
}

void ChannelsButton::draw(QPainter& painter, const QRect& place, const QString& text, int state) const
{
    QStyleOptionButton option;
    initStyleOption(&option);
    option.rect = place;
    option.text = text;
    option.state = QStyle::State(state);
    if (state & QStyle::State_On)
        option.palette = highlighted(option.palette);
    option.palette.setCurrentColorGroup(!(state & QStyle::State_Enabled)  ? QPalette::Disabled
                                        : (state & QStyle::State_Active) ? QPalette::Active
                                                                         : QPalette::Inactive);
    painter.setFont(font());
    style()->drawControl(QStyle::CE_PushButton, &option, &painter, this);
}

namespace {

constexpr int Gap = 2;
constexpr int LeastInRow = 8;

// A screen reader finds check boxes in a group.
class ButtonForReaders : public QAccessibleInterface, public QAccessibleActionInterface {
public:
    ButtonForReaders(channelsPanel* panel, int index)
        : panel_(panel)
        , index_(index)
    {
    }

    bool isValid() const override { return index_ < panel_->showChannels(); }
    QObject* object() const override { return nullptr; }
    QWindow* window() const override { return parent()->window(); }
    QAccessibleInterface* parent() const override { return QAccessible::queryAccessibleInterface(panel_); }
    QAccessibleInterface* child(int) const override { return nullptr; }
    QAccessibleInterface* childAt(int, int) const override { return nullptr; }
    int childCount() const override { return 0; }
    int indexOfChild(const QAccessibleInterface*) const override { return -1; }

    QAccessible::Role role() const override { return QAccessible::CheckBox; }
    QString text(QAccessible::Text text) const override
    {
        return text == QAccessible::Name ? panel_->btnText(index_) : QString();
    }
    void setText(QAccessible::Text, const QString&) override {}
    QRect rect() const override
    {
        const QRect place = panel_->btnRect(index_);
        return {panel_->mapToGlobal(place.topLeft()), place.size()};
    }
    QAccessible::State state() const override
    {
        QAccessible::State state;
        const bool isEnabled = panel_->isEnabled() && panel_->getBtnEnable(index_);
        state.checkable = true;
        state.checked = panel_->getBtnCheck(index_);
        state.disabled = !isEnabled;
        state.focusable = isEnabled;
        state.focused = panel_->hasFocus() && panel_->currentBtn() == index_;
        state.invisible = !panel_->isVisible() || !panel_->isBtnVisible(index_);
        return state;
    }

    void* interface_cast(QAccessible::InterfaceType type) override
    {
        return type == QAccessible::ActionInterface ? static_cast<QAccessibleActionInterface*>(this) : nullptr;
    }
    QStringList actionNames() const override { return {toggleAction()}; }
    void doAction(const QString& name) override
    {
        if (name == toggleAction())
            panel_->clickBtn(index_);
    }
    QStringList keyBindingsForAction(const QString&) const override { return {}; }

private:
    channelsPanel* panel_;
    int index_;
};

class PanelForReaders : public QAccessibleWidget {
public:
    explicit PanelForReaders(channelsPanel* panel)
        : QAccessibleWidget(panel, QAccessible::Grouping)
        , panel_(panel)
    {
    }
    ~PanelForReaders() override
    {
        for (const QAccessible::Id id : buttons_)
            QAccessible::deleteAccessibleInterface(id);
    }

    int childCount() const override { return panel_->showChannels(); }
    QAccessibleInterface* child(int index) const override
    {
        if (index < 0 || index >= childCount())
            return nullptr;
        while (int(buttons_.size()) <= index) {
            const int next = int(buttons_.size());
            buttons_.push_back(QAccessible::registerAccessibleInterface(new ButtonForReaders(panel_, next)));
        }
        return QAccessible::accessibleInterface(buttons_[std::size_t(index)]);
    }
    int indexOfChild(const QAccessibleInterface* child) const override
    {
        const auto id = QAccessible::uniqueId(const_cast<QAccessibleInterface*>(child));
        const auto found = std::find(buttons_.begin(), buttons_.end(), id);
        return found == buttons_.end() ? -1 : int(found - buttons_.begin());
    }
    QAccessibleInterface* childAt(int x, int y) const override
    {
        for (int i = 0; i < childCount(); ++i) {
            if (panel_->isBtnVisible(i) && child(i)->rect().contains(x, y))
                return child(i);
        }
        return nullptr;
    }
    QAccessibleInterface* focusChild() const override
    {
        return panel_->hasFocus() ? child(panel_->currentBtn()) : nullptr;
    }

private:
    channelsPanel* panel_;
    mutable std::vector<QAccessible::Id> buttons_;
};

QAccessibleInterface* forReaders(const QString&, QObject* object)
{
    auto* panel = qobject_cast<channelsPanel*>(object);
    return panel ? new PanelForReaders(panel) : nullptr;
}

void tellFocus(channelsPanel* panel)
{
    QAccessibleEvent event(panel, QAccessible::Focus);
    event.setChild(panel->currentBtn());
    QAccessible::updateAccessibility(&event);
}

}

channelsPanel::channelsPanel(QWidget* parent, int capacity, int mostInRow)
    : QWidget(parent)
    , buttons_(std::size_t(std::max(capacity, 0)))
    , mostInRow_(mostInRow)
{
    static const bool isKnownToReaders = [] {
        QAccessible::installFactory(forReaders);
        return true;
    }();
    Q_UNUSED(isKnownToReaders)
    for (int i = 0; i < capacity; ++i)
        buttons_[std::size_t(i)].text = QString::number(i + 1);
    QSizePolicy policy(QSizePolicy::Preferred, QSizePolicy::Preferred);
    policy.setHeightForWidth(true);
    setSizePolicy(policy);
    setMouseTracking(true);
}

const channelsPanel::Button* channelsPanel::button(int index) const
{
    return index >= 0 && index < int(buttons_.size()) ? &buttons_[std::size_t(index)] : nullptr;
}

// Tab passes by a panel in which nothing can be chosen.
void channelsPanel::changed()
{
    bool hasUsable = false;
    for (int i = 0; i < shown_ && !hasUsable; ++i)
        hasUsable = isUsable(i);
    setFocusPolicy(hasUsable ? Qt::StrongFocus : Qt::NoFocus);
    update();
}

void channelsPanel::setShowChannels(int count)
{
    shown_ = std::clamp(count, 0, int(buttons_.size()));
    for (int i = 0; i < int(buttons_.size()); ++i)
        buttons_[std::size_t(i)].visible = i < shown_;
    resized();
    changed();
}

void channelsPanel::setBtnText(int index, const QString& text)
{
    if (auto* b = button(index))
        b->text = text;
    resized();
}

QString channelsPanel::btnText(int index) const
{
    const auto* b = button(index);
    return b ? b->text : QString();
}

void channelsPanel::setBtnCheck(int index, bool checked)
{
    if (auto* b = button(index))
        b->checked = checked;
    update();
}

bool channelsPanel::getBtnCheck(int index) const
{
    const auto* b = button(index);
    return b && b->checked;
}

void channelsPanel::setBtnEnable(int index, bool enabled)
{
    if (auto* b = button(index))
        b->enabled = enabled;
    changed();
}

bool channelsPanel::getBtnEnable(int index) const
{
    const auto* b = button(index);
    return b && b->enabled;
}

void channelsPanel::setBtnVisible(int index, bool visible)
{
    if (index >= shown_ || isBtnVisible(index) == visible)
        return;
    if (auto* b = button(index))
        b->visible = visible;
    resized();
    changed();
}

bool channelsPanel::isBtnVisible(int index) const
{
    const auto* b = button(index);
    return b && b->visible;
}

void channelsPanel::clickBtn(int index)
{
    if (!isEnabled() || !isUsable(index))
        return;
    Button& clicked = *button(index);
    const auto inUse = std::count_if(buttons_.begin(), buttons_.begin() + shown_,
                                     [](const Button& b) { return b.checked; });
    if (!clicked.checked && maxChecked_ >= 0 && inUse >= maxChecked_)
        return;
    clicked.checked = !clicked.checked;
    update();
    QAccessible::State change;
    change.checked = true;
    QAccessibleStateChangeEvent event(this, change);
    event.setChild(index);
    QAccessible::updateAccessibility(&event);
    Q_EMIT btnClicked();
}

// What the style says about buttons is asked of one that is never shown.
const ChannelsButton& channelsPanel::model() const
{
    if (!model_) {
        model_ = new ChannelsButton(const_cast<channelsPanel*>(this));
        model_->hide();
    }
    return *model_;
}

QSize channelsPanel::btnSize() const
{
    if (btnSize_.isValid())
        return btnSize_;
    int longest = 0;
    for (const Button& b : buttons_)
        longest = b.visible ? std::max(longest, b.text.size()) : longest;
    model();
    model_->setText(QString(longest, '0'));
    return btnSize_ = model_->sizeHint();
}

void channelsPanel::resized()
{
    btnSize_ = {};
    updateGeometry();
    update();
}

void channelsPanel::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::StyleChange || event->type() == QEvent::FontChange)
        resized();
    QWidget::changeEvent(event);
}

int channelsPanel::inRow(int width) const
{
    return std::clamp((width + Gap) / (btnSize().width() + Gap), 1, mostInRow_);
}

QSize channelsPanel::sizeOf(int columns) const
{
    const int count = int(std::count_if(buttons_.begin(), buttons_.end(), [](const Button& b) { return b.visible; }));
    if (count == 0)
        return {0, 0};
    const int rows = (count + columns - 1) / columns;
    const QSize size = btnSize() + QSize(Gap, Gap);
    return {size.width() * std::min(count, columns) - Gap, size.height() * rows - Gap};
}

QSize channelsPanel::minimumSizeHint() const
{
    const QSize narrow = sizeOf(LeastInRow);
    return {narrow.width(), std::min(narrow.height(), btnSize().height())};
}

QRect channelsPanel::btnRect(int index) const
{
    if (!isBtnVisible(index))
        return {};
    const int place = int(std::count_if(buttons_.begin(), buttons_.begin() + index,
                                        [](const Button& b) { return b.visible; }));
    const int columns = inRow(width());
    const QSize size = btnSize();
    return {{(size.width() + Gap) * (place % columns), (size.height() + Gap) * (place / columns)}, size};
}

int channelsPanel::buttonAt(const QPoint& point) const
{
    for (int i = 0; i < shown_; ++i) {
        if (btnRect(i).contains(point))
            return i;
    }
    return -1;
}

void channelsPanel::paintEvent(QPaintEvent* event)
{
    QPainter painter(this);
    QStyleOption whole;
    whole.initFrom(this);
    const auto common = whole.state & ~(QStyle::State_HasFocus | QStyle::State_MouseOver);
    for (int i = 0; i < shown_; ++i) {
        const QRect place = btnRect(i);
        if (!place.intersects(event->rect()))
            continue;
        const Button& b = buttons_[std::size_t(i)];
        QStyle::State state = common | (b.checked ? QStyle::State_On : QStyle::State_Off);
        state |= i == pressed_ ? QStyle::State_Sunken : QStyle::State_Raised;
        if (!b.enabled)
            state &= ~QStyle::State_Enabled;
        if (i == hovered_ && b.enabled)
            state |= whole.state & QStyle::State_Enabled ? QStyle::State_MouseOver : QStyle::State_None;
        if (i == current_)
            state |= whole.state & QStyle::State_HasFocus;
        model().draw(painter, place, b.text, int(state));
    }
}

void channelsPanel::press(int index)
{
    if (!isUsable(index))
        return;
    current_ = pressed_ = index;
    update();
}

void channelsPanel::release(bool clicks)
{
    const int index = std::exchange(pressed_, -1);
    update();
    if (clicks && index >= 0)
        clickBtn(index);
}

void channelsPanel::mousePressEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        press(buttonAt(event->pos()));
}

void channelsPanel::mouseMoveEvent(QMouseEvent* event)
{
    const int below = buttonAt(event->pos());
    if (std::exchange(hovered_, below) != below)
        update();
}

void channelsPanel::mouseReleaseEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        release(buttonAt(event->pos()) == pressed_);
}

void channelsPanel::leaveEvent(QEvent*)
{
    hovered_ = -1;
    update();
}

void channelsPanel::moveFrom(int index, int step)
{
    for (index += step; index >= 0 && index < shown_; index += step) {
        if (!isUsable(index))
            continue;
        current_ = index;
        update();
        tellFocus(this);
        return;
    }
}

void channelsPanel::keyPressEvent(QKeyEvent* event)
{
    const int columns = inRow(width());
    const QMap<int, int> steps{
        {Qt::Key_Left, -1}, {Qt::Key_Right, 1}, {Qt::Key_Up, -columns}, {Qt::Key_Down, columns}};
    if (const int step = steps.value(event->key()))
        moveFrom(current_, step);
    else if (event->key() != Qt::Key_Space)
        QWidget::keyPressEvent(event);
    else if (!event->isAutoRepeat())
        press(current_);
}

void channelsPanel::keyReleaseEvent(QKeyEvent* event)
{
    if (event->key() != Qt::Key_Space)
        QWidget::keyReleaseEvent(event);
    else if (!event->isAutoRepeat())
        release(true);
}

void channelsPanel::focusInEvent(QFocusEvent*)
{
    if (isUsable(current_))
        tellFocus(this);
    else
        moveFrom(-1, 1);
    update();
}

void channelsPanel::focusOutEvent(QFocusEvent*)
{
    release(false);
}
