#include "pages/storage/nascfg.h"

#include "pages/storage/nasinfodlg.h"

NasCfg::NasCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetNasCfg, parent)
{
    setUp(ui_, ui_.label_note, ui_.btnSave, ui_.btnRefresh);
    enableWhenRead({ui_.btnSave, ui_.btnDelete});
    disks_.bind(ui_.twNasInfo, &CJTNasInfo::nasNo, {
        {"K3711_DiskNo", [](const CJTNasInfo& disk) { return QString::number(qint64(disk.nasNo) + 1); }},
        {"K2211_HvType", [](const CJTNasInfo&) { return QString("NAS"); }},
        {"K4786_ServerIP", &CJTNasInfo::serverAddr},
        {"K6485_Filepath", &CJTNasInfo::filePath},
        {"K6490_Space(GB)", [](const CJTNasInfo& disk) { return disk.capacity.value; }},
    });
    ui_.twNasInfo->setSelectionMode(QAbstractItemView::ExtendedSelection);
    connect(ui_.twNasInfo, &QTableWidget::cellActivated, this, [this](int row) { editDisk(disks_.at(row)); });
    connect(ui_.btnEdit, &QPushButton::clicked, this, [this] { editDisk(disks_.chosen()); });
    connect(ui_.btnDelete, &QPushButton::clicked, this, &NasCfg::emptyDisks);
}

void NasCfg::editDisk(const CJTNasInfo* disk)
{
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
    disks_.show(draft().entries);
}

void NasCfg::emptyDisks()
{
    const std::set<int> chosen = disks_.chosenNumbers();
    if (chosen.empty()) {
        inform("K4705_Message", "K6533_SelectNASTip.");
        return;
    }
    if (!confirm("K4705_Message", "K6534_DeleteNASDisksTip"))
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
