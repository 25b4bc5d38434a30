#pragma once

#include "platform/kit/tables.h"

#include <QSignalBlocker>

#include <functional>

// Tables of check boxes that depend on each other: the user asks for a tick, and the page shows what came of it.

inline void showTick(QTableWidget* table, int row, int column, bool on, bool changeable = true)
{
    const QSignalBlocker quiet(table);
    QTableWidgetItem* cell = table->item(row, column);
    if (!cell)
        table->setItem(row, column, cell = new TickItem);
    // Each change makes the table measure its columns.
    const Qt::ItemFlags flags =
        changeable ? Qt::ItemIsEnabled | Qt::ItemIsSelectable | Qt::ItemIsUserCheckable : Qt::NoItemFlags;
    if (cell->flags() != flags)
        cell->setFlags(flags);
    cell->setCheckState(on ? Qt::Checked : Qt::Unchecked);
}

inline void onTick(QTableWidget* table, const std::function<void(int row, int column, bool on)>& ticked)
{
    QObject::connect(table, &QTableWidget::itemChanged, table, [ticked](const QTableWidgetItem* cell) {
        if (cell->data(Qt::CheckStateRole).isValid())
            ticked(cell->row(), cell->column(), cell->checkState() == Qt::Checked);
    });
}
