#include "pages/face/choosedatabase.h"

#include "page/form.h"
#include "page/readonlytable.h"

#include <QHeaderView>

choosedatabase::choosedatabase(const std::vector<FaceCompareDatabase>& databases, QWidget* parent)
    : CustomFrame(parent)
    , databases_(databases)
{
    ui_.setupUi(this);
    resize(480, 300);
    setUpReadOnlyTable(ui_.database_tableWidget,
                       {"", "K6950_DatabaseName", "K6951_FaceNumber", "K6952_SpaceOccupied"});
    ui_.database_tableWidget->horizontalHeader()->setSectionsClickable(true); // for its check box
    finishForm(this);
    std::vector<std::vector<TableCell>> rows;
    for (const FaceCompareDatabase& database : databases_)
        rows.push_back({QString(), database.name, database.faceCount, QString("%1MB").arg(database.sizeMB)});
    showRows(ui_.database_tableWidget, rows);
    for (int row = 0; row < int(rows.size()); ++row)
        ui_.database_tableWidget->item(row, 0)->setCheckState(databases_[std::size_t(row)].selected ? Qt::Checked
                                                                                                    : Qt::Unchecked);
    connect(ui_.btn_save, &QPushButton::clicked, this, &choosedatabase::save);
}

void choosedatabase::save()
{
    for (int row = 0; row < int(databases_.size()); ++row)
        databases_[std::size_t(row)].selected = ui_.database_tableWidget->item(row, 0)->checkState() == Qt::Checked;
    accept();
}
