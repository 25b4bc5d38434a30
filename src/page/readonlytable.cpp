#include "page/readonlytable.h"

#include "page/fieldnames.h"
#include "page/texts.h"
#include "platform/kit/tables.h"

#include <QHBoxLayout>
#include <QHeaderView>
#include <QPushButton>
#include <QSignalBlocker>
#include <QStyledItemDelegate>
#include <QTimer>

namespace {

// Columns fit their contents, and Qt measures all of these several times before a table is seen. Most cells say the
// same as others.
class CellDelegate : public QStyledItemDelegate {
public:
    using QStyledItemDelegate::QStyledItemDelegate;

    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override
    {
        if (index.data(Qt::CheckStateRole).isValid() || index.data(Qt::DecorationRole).isValid())
            return QStyledItemDelegate::sizeHint(option, index);
        if (font_ != option.font) {
            font_ = option.font;
            sizes_.clear();
        }
        QSize& size = sizes_[index.data().toString()];
        if (!size.isValid())
            size = QStyledItemDelegate::sizeHint(option, index);
        return size;
    }

    // Buttons have the whole cell, as they are measured, and not only the room for its text.
    void updateEditorGeometry(QWidget* button, const QStyleOptionViewItem& option, const QModelIndex&) const override
    {
        button->setGeometry(option.rect);
    }

private:
    mutable QFont font_;
    mutable QHash<QString, QSize> sizes_; // by text
};

class LinkDelegate : public CellDelegate {
public:
    using CellDelegate::CellDelegate;

protected:
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override
    {
        QStyledItemDelegate::initStyleOption(option, index);
        option->font.setUnderline(true);
    }
};

// Only in its table does a cell know whose words it speaks.
void setItem(QTableWidget* table, int row, int column, const TableCell& cell)
{
    auto* item = new TickItem(cell.text);
    table->setItem(row, column, item);
    if (cell.isKey)
        setTextKey(item, cell.text);
}

// Qt stretches the last column without asking what it holds, but never below the width that it was given last.
void keepLastColumnReadable(QTableWidget* table)
{
    auto* soon = new QTimer(table); // once for many changes
    soon->setSingleShot(true);
    const auto lastColumn = [table] { return table->columnCount() - 1; };
    QObject::connect(soon, &QTimer::timeout, table, [=] { table->resizeColumnToContents(lastColumn()); });
    QObject::connect(table->model(), &QAbstractItemModel::dataChanged, soon, [soon] { soon->start(); });
    // With the font and the language, the others change as well.
    QObject::connect(table->horizontalHeader(), &QHeaderView::sectionResized, soon, [=](int column) {
        if (column != lastColumn())
            soon->start();
    });
}

}

void setUpReadOnlyTable(QTableWidget* table, const std::vector<QString>& titles)
{
    table->setItemDelegate(new CellDelegate(table));
    keepLastColumnReadable(table);
    table->setColumnCount(int(titles.size()));
    for (int column = 0; column < table->columnCount(); ++column) {
        auto* title = new QTableWidgetItem;
        table->setHorizontalHeaderItem(column, title);
        setTextKey(title, titles[std::size_t(column)]);
    }
    table->horizontalHeader()->setMinimumSectionSize(60);
    table->horizontalHeader()->setMaximumSectionSize(480); // a text without end leaves room for the others
    table->horizontalHeader()->setSectionResizeMode(QHeaderView::ResizeToContents);
    table->horizontalHeader()->setStretchLastSection(true);
    table->horizontalHeader()->setSectionsClickable(false);
    table->verticalHeader()->setDefaultSectionSize(31);
    table->verticalHeader()->hide();
    table->setShowGrid(false);
    table->setHorizontalScrollMode(QAbstractItemView::ScrollPerPixel);
    table->setWordWrap(false); // so that a long text shows as much as fits
    table->setEditTriggers(QAbstractItemView::NoEditTriggers);
    table->setSelectionBehavior(QAbstractItemView::SelectRows);
    table->setSelectionMode(QAbstractItemView::SingleSelection);
}

void showRow(QTableWidget* table, int row, const std::vector<TableCell>& cells)
{
    table->setRowCount(std::max(table->rowCount(), row + 1));
    for (int column = 0; column < int(cells.size()); ++column)
        setItem(table, row, column, cells[column]);
}

void showRows(QTableWidget* table, const std::vector<std::vector<TableCell>>& rows)
{
    table->setRowCount(int(rows.size()));
    if (rows.empty())
        return;
    // The columns are measured once for all cells, not for each of them.
    QAbstractItemModel* model = table->model();
    {
        const QSignalBlocker quiet(model);
        for (int row = 0; row < table->rowCount(); ++row)
            showRow(table, row, rows[row]);
    }
    Q_EMIT model->dataChanged(model->index(0, 0), model->index(table->rowCount() - 1, table->columnCount() - 1));
}

// Of two rows with the same number it is the first.
static void selectNumbers(QTableWidget* table, std::set<int> numbers)
{
    table->clearSelection();
    for (int row = 0; row < table->rowCount(); ++row) {
        const QModelIndex first = table->model()->index(row, 0);
        if (numbers.erase(first.data(Qt::UserRole).toInt()))
            table->selectionModel()->select(first, QItemSelectionModel::Select | QItemSelectionModel::Rows);
    }
}

void showRows(QTableWidget* table, const std::vector<std::vector<TableCell>>& rows, const std::vector<int>& numbers)
{
    const std::set<int> before = selectedNumbers(table);
    {
        // Nothing is chosen or given up on the way.
        const QSignalBlocker quiet(table);
        showRows(table, rows);
        for (int row = 0; row < table->rowCount(); ++row)
            table->item(row, 0)->setData(Qt::UserRole, numbers[std::size_t(row)]);
        if (selectedNumbers(table) == before)
            return;
        selectNumbers(table, before);
    }
    if (selectedNumbers(table) != before)
        Q_EMIT table->itemSelectionChanged();
}

void setLinkColumn(QTableWidget* table, int column, const std::function<void(int row)>& open)
{
    table->setItemDelegateForColumn(column, new LinkDelegate(table));
    const auto follow = [column, open](int row, int chosen) {
        if (chosen == column)
            open(row);
    };
    QObject::connect(table, &QTableWidget::cellActivated, table, follow);
    // In some styles a click activates as well.
    if (!table->style()->styleHint(QStyle::SH_ItemView_ActivateItemOnSingleClick, nullptr, table))
        QObject::connect(table, &QTableWidget::cellClicked, table, follow);
}

QPushButton* addButton(QTableWidget* table, int row, const QString& text)
{
    auto* cell = makeReadable<QWidget>(table->viewport());
    auto* line = new QHBoxLayout(cell);
    line->setContentsMargins(6, 2, 6, 2);
    auto* button = makeReadable<QPushButton>(cell);
    line->addWidget(button);
    line->addStretch();
    setTextKey(button, text);
    table->setCellWidget(row, table->columnCount() - 1, cell);
    return button;
}

int selectedRow(const QTableWidget* table)
{
    const QModelIndexList rows = table->selectionModel()->selectedRows();
    return rows.isEmpty() ? -1 : rows.first().row();
}

void enableWithRow(const QTableWidget* table, const std::vector<QWidget*>& widgets)
{
    const auto update = [table, widgets] {
        for (QWidget* widget : widgets)
            widget->setEnabled(selectedRow(table) >= 0);
    };
    QObject::connect(table->selectionModel(), &QItemSelectionModel::selectionChanged, widgets.front(), update);
    update();
}

std::set<int> selectedNumbers(const QTableWidget* table)
{
    std::set<int> numbers;
    for (const QModelIndex& first : table->selectionModel()->selectedRows())
        numbers.insert(first.data(Qt::UserRole).toInt());
    return numbers;
}
