#include "pages/face/databaselist.h"

#include "dialogs/formparts.h"
#include "dialogs/linetoolbar.h"
#include "pages/face/facedatabaseconfig.h"

#include <QHeaderView>
#include <QLabel>
#include <QSignalBlocker>
#include <QTableWidget>
#include <QToolButton>

#include <optional>

DatabaseList::DatabaseList(QWidget* parent)
    : QWidget(parent)
    , add_(makeWidget<QToolButton>(this, "toolButton_addfaceDB"))
    , table_(makeWidget<QTableWidget>(this, "tableWidget_facedb"))
{
    add_->setAutoRaise(true);
    add_->setIcon(QIcon(":res/default/image/icons/dev/title/add_normal.png"));
    add_->setToolTip(translated("K6972_AddFaceDB"));
    table_->setColumnCount(1);
    table_->horizontalHeader()->hide();
    table_->horizontalHeader()->setStretchLastSection(true);
    table_->verticalHeader()->hide();
    table_->verticalHeader()->setDefaultSectionSize(31);
    table_->setShowGrid(false);
    table_->setEditTriggers(QAbstractItemView::NoEditTriggers);
    table_->setSelectionMode(QAbstractItemView::SingleSelection);
    table_->setFixedSize(200, FaceDatabaseList::Most * 31 + 2 * table_->frameWidth());

    auto* title = new QHBoxLayout;
    title->addWidget(makeWidget<QLabel>(this, "label_face_database", "K6842_FaceDatabase"), 1);
    title->addWidget(add_);
    auto* column = new QVBoxLayout(this);
    column->setContentsMargins(0, 0, 0, 0);
    column->addLayout(title);
    column->addWidget(table_);
    column->addStretch();
    connect(add_, &QToolButton::clicked, this, &DatabaseList::add);
    connect(table_, &QTableWidget::currentCellChanged, this, &DatabaseList::updateRows);
}

void DatabaseList::setUp(CommonWidget* page, std::shared_ptr<FaceSearch> faces)
{
    page_ = page;
    faces_ = std::move(faces);
}

const FaceDatabaseEntry* DatabaseList::chosen() const
{
    return elementAt(databases_.entries, table_->currentRow());
}

void DatabaseList::read()
{
    const std::optional<quint32> before = chosen() ? std::optional(chosen()->id) : std::nullopt;
    FaceDatabaseList fresh;
    databases_ = faces_->DatabaseSearch(fresh) == DeviceResult::Ok ? fresh : FaceDatabaseList();
    {
        const QSignalBlocker quiet(table_);
        table_->setRowCount(0);
        for (int row = 0; row < int(databases_.entries.size()); ++row) {
            auto* cell = new LineToolbar;
            cell->row = row;
            cell->setText(databases_.entries[std::size_t(row)].name);
            table_->insertRow(row);
            table_->setCellWidget(row, 0, cell);
            connect(cell, &LineToolbar::signalClicked, this,
                    [this](int clicked) { table_->setCurrentCell(clicked, 0); });
            connect(cell, &LineToolbar::signalClickEdit, this, &DatabaseList::rename);
            connect(cell, &LineToolbar::signalClickDel, this, &DatabaseList::remove);
            if (databases_.entries[std::size_t(row)].id == before)
                table_->setCurrentCell(row, 0);
        }
    }
    updateRows();
}

// Only the chosen row has buttons.
void DatabaseList::updateRows()
{
    for (int row = 0; row < table_->rowCount(); ++row) {
        if (auto* cell = qobject_cast<LineToolbar*>(table_->cellWidget(row, 0))) {
            cell->setButtonsVisible(row == table_->currentRow());
            cell->setSelected(row == table_->currentRow());
        }
    }
    Q_EMIT changed();
}

void DatabaseList::inform(const QString& text)
{
    const CommonWidget::Busy busy(page_);
    DARED::MessageBox::Warning(this, translated("K4602_LbTitle"), translated(text));
}

void DatabaseList::finish(int result)
{
    const CommonWidget::Busy busy(page_);
    inform(result == DeviceResult::Ok ? "K0646_SaveSuccess" : "K0645_SaveFailed");
    if (result == DeviceResult::Ok && !page_->hasEnded())
        read();
}

void DatabaseList::add()
{
    const CommonWidget::Busy busy(page_);
    FaceDatabaseConfig dialog("K6972_AddFaceDB", {}, this);
    if (!CommonWidget::runDialog(dialog))
        return;
    if (databases_.entries.size() >= FaceDatabaseList::Most)
        inform("K6968_FaceDatabaseLimited");
    else if (findBy(databases_.entries, &FaceDatabaseEntry::name, dialog.database().name))
        inform("K6969_NameAlreadyExist");
    else
        finish(faces_->DatabaseAdd(dialog.database()));
}

void DatabaseList::rename(int row)
{
    const FaceDatabaseEntry* entry = elementAt(databases_.entries, row);
    if (!entry)
        return;
    const CommonWidget::Busy busy(page_);
    FaceDatabaseConfig dialog("K6970_ModifyFaceDB", *entry, this);
    if (CommonWidget::runDialog(dialog))
        finish(faces_->DatabaseModify(dialog.database()));
}

void DatabaseList::remove(int row)
{
    const FaceDatabaseEntry* entry = elementAt(databases_.entries, row);
    if (!entry)
        return;
    const quint32 id = entry->id;
    const CommonWidget::Busy busy(page_);
    const auto answer = DARED::MessageBox::Warning(this, translated("K4602_LbTitle"), translated("K6971_SureToDelete"),
                                                   QMessageBox::Yes | QMessageBox::No);
    if (answer == QMessageBox::Yes && !page_->hasEnded())
        finish(faces_->DatabaseDelete(id));
}
