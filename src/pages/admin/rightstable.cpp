#include "pages/admin/rightstable.h"

#include "pages/admin/markers.h"
#include "platform/base/values.h"
#include "texttable/trtext.h"

#include <QCheckBox>
#include <QEvent>
#include <QHeaderView>
#include <QSignalBlocker>
#include <QTableWidget>

static constexpr int NameRole = Qt::UserRole + 1;

QString rightDisplayName(const QString& right)
{
    // These are named by their channel.
    const std::pair<QString, const char*> numbered[] = {
        {"Backup_", "ugm_authdisp.Backup_key"},
        {"LocalReplay_", "ugm_authdisp.LocalReplay_key"},
    };
    for (const auto& [start, format] : numbered) {
        if (right.startsWith(start) && right.size() == start.size() + 2)
            return filled(QObject::tr(format), "%d", QString::number(right.rightRef(2).toInt()));
    }
    return TRTEXT::instance()->text(("ugm_authdisp." + right.toLatin1()).constData());
}

RightsTable::RightsTable(QCheckBox* all, QTableWidget* table)
    : QObject(table)
    , all_(all)
    , table_(table)
{
    table_->setColumnCount(1);
    table_->horizontalHeader()->hide();
    table_->horizontalHeader()->setStretchLastSection(true);
    table_->verticalHeader()->hide();
    table_->setShowGrid(false);
    table_->setEditTriggers(QAbstractItemView::NoEditTriggers);
    table_->setSelectionMode(QAbstractItemView::SingleSelection);

    table_->installEventFilter(this);

    connect(all_, &QCheckBox::clicked, this, [this](bool on) {
        const QSignalBlocker quiet(table_);
        for (int row = 0; row < table_->rowCount(); ++row)
            table_->item(row, 0)->setCheckState(on ? Qt::Checked : Qt::Unchecked);
        table_->viewport()->update();
    });
    connect(table_, &QTableWidget::itemChanged, this, [this](QTableWidgetItem* item) {
        if (item->checkState() == Qt::Unchecked && keeps_ && keeps_(item->data(Qt::UserRole).toInt()))
            item->setCheckState(Qt::Checked);
        showWhetherAll();
    });
}

void RightsTable::offer(const std::vector<CJTRightInfo>& rights, const IsRight& isTicked)
{
    const QSignalBlocker quiet(table_);
    table_->setRowCount(int(rights.size()));
    for (int row = 0; row < table_->rowCount(); ++row) {
        const CJTRightInfo& right = rights[std::size_t(row)];
        auto* item = new QTableWidgetItem;
        item->setData(Qt::UserRole, right.id);
        item->setData(NameRole, right.name);
        item->setCheckState(!isTicked || isTicked(right.id) ? Qt::Checked : Qt::Unchecked);
        table_->setItem(row, 0, item);
    }
    showNames();
    showWhetherAll();
}

bool RightsTable::eventFilter(QObject*, QEvent* event)
{
    if (event->type() == QEvent::LanguageChange)
        showNames();
    return false;
}

void RightsTable::showNames()
{
    const QSignalBlocker quiet(table_);
    for (int row = 0; row < table_->rowCount(); ++row) {
        QTableWidgetItem* item = table_->item(row, 0);
        item->setText(rightDisplayName(item->data(NameRole).toString()));
    }
    table_->viewport()->update();
}

void RightsTable::showWhetherAll()
{
    all_->setChecked(unticked().empty());
}

std::vector<int> RightsTable::unticked() const
{
    std::vector<int> ids;
    for (int row = 0; row < table_->rowCount(); ++row) {
        if (table_->item(row, 0)->checkState() != Qt::Checked)
            ids.push_back(table_->item(row, 0)->data(Qt::UserRole).toInt());
    }
    return ids;
}

void RightsTable::store(std::vector<CJTRightInfo>& held, const std::vector<CJTRightInfo>& known) const
{
    for (int row = 0; row < table_->rowCount(); ++row) {
        const int id = table_->item(row, 0)->data(Qt::UserRole).toInt();
        const bool holds = findBy(held, &CJTRightInfo::id, id) != nullptr;
        const CJTRightInfo* right = findBy(known, &CJTRightInfo::id, id);
        if (table_->item(row, 0)->checkState() != Qt::Checked)
            held.erase(std::remove_if(held.begin(), held.end(), [id](const auto& each) { return each.id == id; }),
                       held.end());
        else if (!holds && right)
            held.push_back(*right);
    }
}
