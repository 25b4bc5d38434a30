#include "pages/channel/fisheye.h"

#include "page/form.h"
#include "page/notes.h"
#include "page/readonlytable.h"
#include "pages/channel/fisheyedialog.h"
#include "pages/channel/fisheyetexts.h"

constexpr int AddressColumn = 0;

// Empty for a number without a name.
static TableCell nameCell(const std::vector<Choice>& names, int number)
{
    const Choice* found = findBy(names, &Choice::value, QVariant(number));
    return found ? TableCell::key(found->text) : TableCell(QString());
}

FishEye::FishEye(QWidget* parent)
    : CommonWidget(parent)
{
    ui_.setupUi(this);
    setUpReadOnlyTable(ui_.tableWidget_fishEyeCfg, {"K4552_HvIP", "K6732_Mount", "K6734_Mode"});
    finishForm(this);
    setLinkColumn(ui_.tableWidget_fishEyeCfg, AddressColumn, [this](int row) { openCamera(row); });
    connect(ui_.tableWidget_fishEyeCfg, &QTableWidget::cellDoubleClicked, this, [this](int row, int column) {
        if (column != AddressColumn)
            openCamera(row);
    });
    connect(ui_.pushButton_refresh, &QPushButton::clicked, this, [this] { reading_ ? stop() : refreshData(); });
}

void FishEye::stop()
{
    ++run_;
    reading_ = false;
    setTextKey(ui_.pushButton_refresh, "K0414_Refresh");
}

void FishEye::refreshData()
{
    if (!deviceHandle)
        return;
    stop();
    reading_ = true;
    setTextKey(ui_.pushButton_refresh, "K3534_Stop");
    list_.cameras.clear();
    ui_.tableWidget_fishEyeCfg->setRowCount(0);
    CJTFishEye request;
    request.deviceKind = deviceContext().deviceInfo.isCamera() ? CJTFishEye::CameraItself : CJTFishEye::OtherDevice;
    runBeside(this, reading(this, JTDeviceIoCode::GetFishEye, request),
              [this, run = run_, kind = request.deviceKind](Answer<CJTFishEye> answer) {
                  if (run != run_)
                      return;
                  stop();
                  answer.record.deviceKind = kind;
                  showCameras(answer);
              });
}

void FishEye::showCameras(const Answer<CJTFishEye>& answer)
{
    if (!answer.isOk()) {
        showNote(ui_.label_note, "K6404_OperationFail", true);
        return;
    }
    list_ = answer.record;
    std::vector<std::vector<TableCell>> rows;
    for (CJTFishEyeSingle& camera : list_.cameras) {
        camera.deviceKind = list_.deviceKind;
        rows.push_back({camera.ipAddress, nameCell(fishEyeMounts(), camera.mountMode),
                        nameCell(fishEyeModes(), camera.displayMode)});
    }
    showRows(ui_.tableWidget_fishEyeCfg, rows);
}

void FishEye::openCamera(int row)
{
    const CJTFishEyeSingle* found = elementAt(list_.cameras, row);
    if (!found)
        return;
    const CJTFishEyeSingle camera = *found;
    FishEyeCfgDialog dialog(camera, this);
    if (!run(dialog))
        return;
    CJTFishEyeSingle edited = dialog.edited();
    const bool restarts = camera.restartOnModeChange && edited.displayMode != camera.displayMode;
    if (restarts && !confirm("", "K6113_NeedRestartDevice"))
        return;
    if (write(JTDeviceIoCode::SetFishEyeSingle, edited) != DeviceResult::Ok) {
        showNote(ui_.label_note, "K0645_SaveFailed", true);
        return;
    }
    showNote(ui_.label_note, "K0646_SaveSuccess", false);
    if (!restarts) {
        refreshData();
        return;
    }
    // The device may go on for a while, and the next edit starts from what it has now.
    if (CJTFishEyeSingle* listed = elementAt(list_.cameras, row))
        *listed = edited;
    Q_EMIT noteReboot();
}
