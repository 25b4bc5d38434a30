#include "page/readonlytable.h"

#include "page/fieldnames.h"
#include "page/texts.h"
#include "platform/kit/tables.h"

#include <QHBoxLayout>
#include <QHeaderView>
#include <QPushButton>
#include <QSignalBlocker>
#include <QStyledItemDelegate>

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

QTableWidgetItem* makeItem(const TableCell& cell)
{
    auto* item = new TickItem(cell.text);
    if (cell.isKey)
        setTextKey(item, cell.text);
    return item;
}

}

void setUpReadOnlyTable(QTableWidget* table, const std::vector<QString>& titles)
{
    table->setItemDelegate(new CellDelegate(table));
    table->setColumnCount(int(titles.size()));
    for (int column = 0; column < table->columnCount(); ++column)
        table->setHorizontalHeaderItem(column, makeItem(TableCell::key(titles[column])));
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
        table->setItem(row, column, makeItem(cells[column]));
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
    table->setCellWidget(row, table->columnCount() - 1, cell);
    setTextKey(button, text);
    return button;
}

int selectedRow(const QTableWidget* table)
{
    const QModelIndexList rows = table->selectionModel()->selectedRows();
    return rows.isEmpty() ? -1 : rows.first().row();
}

std::set<int> selectedNumbers(const QTableWidget* table)
{
    std::set<int> numbers;
    for (const QModelIndex& first : table->selectionModel()->selectedRows())
        numbers.insert(first.data(Qt::UserRole).toInt());
    return numbers;
}
