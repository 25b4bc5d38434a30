#include "pages/storage/nascfg.h"

#include "page/readonlytable.h"
#include "pages/storage/nasinfodlg.h"

NasCfg::NasCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetNasCfg, parent)
{
    setUp(ui_, ui_.label_note, ui_.btnSave, ui_.btnRefresh);
    enableWhenRead({ui_.btnSave, ui_.btnDelete});
    setUpReadOnlyTable(ui_.twNasInfo,
                       {"K3711_DiskNo", "K2211_HvType", "K4786_ServerIP", "K6485_Filepath", "K6490_Space(GB)"});
    ui_.twNasInfo->setSelectionMode(QAbstractItemView::ExtendedSelection);
    connect(ui_.twNasInfo, &QTableWidget::cellActivated, this, &NasCfg::editDisk);
    connect(ui_.btnEdit, &QPushButton::clicked, this, [this] { editDisk(selectedRow(ui_.twNasInfo)); });
    connect(ui_.btnDelete, &QPushButton::clicked, this, &NasCfg::emptyDisks);
}

void NasCfg::showDisks()
{
    std::vector<std::vector<TableCell>> rows;
    for (const CJTNasInfo& disk : draft().entries)
        rows.push_back({disk.nasNo + 1, QString("NAS"), disk.serverAddr, disk.filePath, disk.capacity.value});
    showRows(ui_.twNasInfo, rows);
}

void NasCfg::editDisk(int row)
{
    const CJTNasInfo* disk = elementAt(draft().entries, row);
    if (!disk) {
        inform("K4705_Message", "K6533_SelectNASTip.");
        return;
    }
    NasInfoDlg dialog(*disk, this);
    if (!run(dialog))
        return;
    draft().entries[std::size_t(row)] = dialog.disk();
    showDisks();
}

void NasCfg::emptyDisks()
{
    const QModelIndexList rows = ui_.twNasInfo->selectionModel()->selectedRows();
    if (rows.isEmpty()) {
        inform("K4705_Message", "K6533_SelectNASTip.");
        return;
    }
    if (!confirm("K4705_Message", "K6534_DeleteNASDisksTip", QMessageBox::Ok | QMessageBox::Cancel,
                 QMessageBox::Cancel))
        return;
    CJTNasCfg edited = draft();
    for (const QModelIndex& index : rows) {
        CJTNasInfo& disk = edited.entries[std::size_t(index.row())];
        disk.serverAddr = disk.filePath = disk.userName = disk.password = QString();
        disk.mountType = CJTNasInfo::Nfs;
        disk.capacity.value = 2;
    }
    if (write(JTDeviceIoCode::SetNasCfg, edited) != DeviceResult::Ok)
        return noteError("K6404_OperationFail");
    noteSuccess("K6403_OperationSuccess");
    refreshData();
}
