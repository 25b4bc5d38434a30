#include "platform/kit/tables.h"

#include <QKeyEvent>
#include <QPainter>
#include <QStyleOptionButton>

namespace DARED {

namespace {
constexpr int boxMargin = 8; // on both sides
}

TableHeaderView::TableHeaderView(int column, Qt::Orientation orientation, QWidget* parent)
    : QHeaderView(orientation, parent)
{
    setSectionsClickable(true);
    setProperty("nameKey", "K0872_SelectAll"); // for screen readers
    if (column >= 0)
        boxes_.insert(column);
    setFocusPolicy(boxes_.isEmpty() ? Qt::NoFocus : Qt::TabFocus);
    connect(this, &QHeaderView::sectionClicked, this, &TableHeaderView::clickBox);
}

void TableHeaderView::clickBox(int column)
{
    if (!boxes_.contains(column))
        return;
    const auto wanted = checkState(column) == Qt::Checked ? Qt::Unchecked : Qt::Checked;
    Q_EMIT columnCheckChanged(column, wanted);
}

int TableHeaderView::boxFrom(int place, int step) const
{
    for (; place >= 0 && place < count(); place += step) {
        const int column = logicalIndex(place);
        if (boxes_.contains(column) && !isSectionHidden(column))
            return column;
    }
    return -1;
}

void TableHeaderView::keyPressEvent(QKeyEvent* event)
{
    const int step = event->key() == Qt::Key_Right ? 1 : event->key() == Qt::Key_Left ? -1 : 0;
    if (event->key() == Qt::Key_Space) {
        clickBox(focused_);
    } else if (step != 0) {
        const int next = boxFrom(visualIndex(focused_) + step, step);
        focused_ = next >= 0 ? next : focused_;
        viewport()->update();
    } else {
        event->ignore(); // the table's own keys would go to the header's invisible cells
    }
}

void TableHeaderView::focusInEvent(QFocusEvent*)
{
    if (boxFrom(visualIndex(focused_), 1) != focused_ || focused_ < 0)
        focused_ = boxFrom(0, 1);
    viewport()->update();
}

void TableHeaderView::focusOutEvent(QFocusEvent*)
{
    viewport()->update();
}

void TableHeaderView::setCheckBoxShown(int column, bool shown)
{
    if (shown)
        boxes_.insert(column);
    else
        boxes_.remove(column);
    setFocusPolicy(boxes_.isEmpty() ? Qt::NoFocus : Qt::TabFocus);
    viewport()->update();
}

Qt::CheckState TableHeaderView::checkState(int column) const
{
    bool checked = false;
    bool unchecked = false;
    for (int row = 0; model() && row < model()->rowCount() && !(checked && unchecked); ++row) {
        const QVariant state = model()->index(row, column).data(Qt::CheckStateRole);
        checked |= state.isValid() && state.toInt() != Qt::Unchecked;
        unchecked |= state.isValid() && state.toInt() != Qt::Checked;
    }
    return !checked ? Qt::Unchecked : unchecked ? Qt::PartiallyChecked : Qt::Checked;
}

void TableHeaderView::setModel(QAbstractItemModel* model)
{
    if (this->model())
        disconnect(this->model(), nullptr, viewport(), nullptr);
    QHeaderView::setModel(model);
    if (!model)
        return;
    const auto refresh = [this] { viewport()->update(); };
    connect(model, &QAbstractItemModel::dataChanged, viewport(), refresh);
    connect(model, &QAbstractItemModel::rowsInserted, viewport(), refresh);
    connect(model, &QAbstractItemModel::rowsRemoved, viewport(), refresh);
    connect(model, &QAbstractItemModel::modelReset, viewport(), refresh);
}

void TableHeaderView::paintSection(QPainter* painter, const QRect& rect, int column) const
{
    if (!boxes_.contains(column))
        return QHeaderView::paintSection(painter, rect, column);

    QStyleOptionHeader section;
    initStyleOption(&section);
    section.rect = rect;
    section.section = column;
    section.text = model()->headerData(column, orientation()).toString();
    section.textAlignment = defaultAlignment();
    style()->drawControl(QStyle::CE_HeaderSection, &section, painter, this);

    QStyleOptionButton box;
    box.initFrom(this);
    box.rect = QStyle::alignedRect(layoutDirection(), Qt::AlignVCenter | Qt::AlignLeft, boxSize(),
                                   rect.adjusted(boxMargin, 0, -boxMargin, 0));
    box.state.setFlag(QStyle::State_HasFocus, hasFocus() && column == focused_);
    const auto state = checkState(column);
    box.state |= state == Qt::Checked     ? QStyle::State_On
                 : state == Qt::Unchecked ? QStyle::State_Off
                                          : QStyle::State_NoChange;
    style()->drawPrimitive(QStyle::PE_IndicatorCheckBox, &box, painter, this);

    const int taken = boxSize().width() + 2 * boxMargin;
    section.rect.adjust(isRightToLeft() ? 0 : taken, 0, isRightToLeft() ? -taken : 0, 0);
    style()->drawControl(QStyle::CE_HeaderLabel, &section, painter, this);
}

QSize TableHeaderView::boxSize() const
{
    return {style()->pixelMetric(QStyle::PM_IndicatorWidth, nullptr, this),
            style()->pixelMetric(QStyle::PM_IndicatorHeight, nullptr, this)};
}

QSize TableHeaderView::sectionSizeFromContents(int column) const
{
    QSize size = QHeaderView::sectionSizeFromContents(column);
    if (boxes_.contains(column))
        size.rwidth() += boxSize().width() + 2 * boxMargin;
    return size;
}

} // namespace DARED

QVariant TickItem::data(int role) const
{
    if (role != Qt::AccessibleTextRole || !text().isEmpty() || !tableWidget())
        return QTableWidgetItem::data(role);
    const QTableWidgetItem* header = tableWidget()->horizontalHeaderItem(column());
    QStringList names(header ? header->text() : QString());
    for (int other = 0; other < tableWidget()->columnCount(); ++other) {
        if (const QTableWidgetItem* cell = tableWidget()->item(row(), other))
            names << cell->text();
    }
    names.removeAll(QString());
    return names.join(' ');
}

CheckBoxHeaderTableWidget::CheckBoxHeaderTableWidget(QWidget* parent)
    : QTableWidget(parent), header_(new DARED::TableHeaderView(-1, Qt::Horizontal, this))
{
    setHorizontalHeader(header_);
    connect(header_, &DARED::TableHeaderView::columnCheckChanged, this,
            &CheckBoxHeaderTableWidget::headerViewCheckboxChangetSignal);
}

TableWidget::TableWidget(QWidget* parent) : CheckBoxHeaderTableWidget(parent)
{
    setShowHeaderCheckbox(0, true);
    connect(this, &CheckBoxHeaderTableWidget::headerViewCheckboxChangetSignal, this,
            [this](int column, Qt::CheckState state) {
                for (int row = 0; row < rowCount(); ++row) {
                    if (auto* cell = item(row, column))
                        cell->setCheckState(state);
                }
            });
}
