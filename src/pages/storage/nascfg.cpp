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
    const CJTNasInfo edited = dialog.disk();
    // The page may have been read anew meanwhile.
    if (CJTNasInfo* shown = findBy(draft().entries, &CJTNasInfo::nasNo, edited.nasNo))
        *shown = edited;
    showDisks();
}

void NasCfg::emptyDisks()
{
    std::set<int> chosen;
    for (const QModelIndex& index : ui_.twNasInfo->selectionModel()->selectedRows())
        chosen.insert(draft().entries[std::size_t(index.row())].nasNo);
    if (chosen.empty()) {
        inform("K4705_Message", "K6533_SelectNASTip.");
        return;
    }
    if (!confirm("K4705_Message", "K6534_DeleteNASDisksTip", QMessageBox::Ok | QMessageBox::Cancel,
                 QMessageBox::Cancel))
        return;
    CJTNasCfg edited = draft();
    for (CJTNasInfo& disk : edited.entries) {
        if (!chosen.count(disk.nasNo))
            continue;
        disk.serverAddr = disk.filePath = disk.userName = disk.password = QString();
        disk.mountType = CJTNasInfo::Nfs;
        disk.capacity.value = 2;
    }
    if (write(JTDeviceIoCode::SetNasCfg, edited) != DeviceResult::Ok)
        return noteError("K6404_OperationFail");
    noteSuccess("K6403_OperationSuccess");
    refreshData();
}
