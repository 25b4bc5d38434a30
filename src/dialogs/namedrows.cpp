#include "dialogs/namedrows.h"

#include "dialogs/linetoolbar.h"
#include "page/fieldnames.h"
#include "page/readonlytable.h"
#include "platform/base/values.h"

#include <QHeaderView>
#include <QSignalBlocker>

constexpr int lineHeight = 31;

NamedRows::NamedRows(QWidget* parent)
    : QTableWidget(parent)
{
    setColumnCount(1);
    horizontalHeader()->hide();
    horizontalHeader()->setStretchLastSection(true);
    verticalHeader()->hide();
    verticalHeader()->setDefaultSectionSize(lineHeight);
    setShowGrid(false);
    setEditTriggers(NoEditTriggers);
    setSelectionMode(SingleSelection);
    setTabKeyNavigation(false);
    connect(this, &QTableWidget::itemSelectionChanged, this, [this] {
        showChosen();
        Q_EMIT chosenChanged();
    });
}

void NamedRows::makeRoom(int rows)
{
    setFixedHeight(rows * lineHeight + 2 * frameWidth());
}

void NamedRows::showRows(const std::vector<Row>& rows, std::optional<int> chosen)
{
    const QSignalBlocker quiet(this);
    rows_ = rows;
    setRowCount(0);
    setRowCount(int(rows.size()));
    for (int row = 0; row < rowCount(); ++row) {
        const Row& each = rows_[std::size_t(row)];
        auto* cell = makeReadable<LineToolbar>(viewport());
        cell->row = each.id;
        cell->setText(each.name);
        setCellWidget(row, 0, cell);
        connect(cell, &LineToolbar::signalClicked, this, [this, row] { setCurrentCell(row, 0); });
        connect(cell, &LineToolbar::signalClickEdit, this, &NamedRows::editClicked);
        connect(cell, &LineToolbar::signalClickDel, this, &NamedRows::deleteClicked);
        if (each.id == chosen)
            setCurrentCell(row, 0);
    }
    showChosen();
}

std::optional<int> NamedRows::chosen() const
{
    const Row* row = elementAt(rows_, selectedRow(this));
    return row ? std::optional(row->id) : std::nullopt;
}

void NamedRows::showChosen()
{
    for (int row = 0; row < rowCount(); ++row) {
        auto* cell = static_cast<LineToolbar*>(cellWidget(row, 0));
        const bool isChosen = row == selectedRow(this);
        cell->setButtonsVisible(isChosen && rows_[std::size_t(row)].isOurs);
        cell->setSelected(isChosen);
    }
}
