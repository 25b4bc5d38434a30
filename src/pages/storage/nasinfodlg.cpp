#include "pages/storage/nasinfodlg.h"

#include "page/form.h"
#include "page/texts.h"

constexpr int MostTextBytes = 255;

NasInfoDlg::NasInfoDlg(const CJTNasInfo& disk, CommonWidget* page)
    : CustomFrame(page)
    , page_(page)
    , shown_(disk)
{
    ui_.setupUi(this);
    finishForm(this);
    ui_.LabDiskNo->setText(QString::number(qint64(disk.nasNo) + 1));
    setChoices(ui_.cmbMountType, offered({{"NFS", CJTNasInfo::Nfs},
                                          {"SMB/CIFS", CJTNasInfo::Smb},
                                          {"FTP", CJTNasInfo::Ftp},
                                          {"HTTP", CJTNasInfo::Http}},
                                         disk.mountTypeMask));

    fields_.bind(ui_.ipServerAddr, &CJTNasInfo::serverAddr);
    fields_.bindText(ui_.edtFilePath, &CJTNasInfo::filePath, MostTextBytes);
    fields_.bind(ui_.cmbMountType, &CJTNasInfo::mountType);
    fields_.bind(ui_.edtCap, &CJTNasInfo::capacity);
    fields_.bindText(ui_.edtUserName, &CJTNasInfo::userName, MostTextBytes);
    fields_.bind(ui_.edtPwd, &CJTNasInfo::password);
    // One that is set up anew gets the least space there is.
    if (disk.serverAddr.isEmpty())
        shown_.capacity.value = disk.capacity.range().clamp(disk.capacity.value);
    fields_.show(shown_);
    // A type that is no longer offered gives way to the first there is.
    if (ui_.cmbMountType->currentIndex() < 0)
        ui_.cmbMountType->setCurrentIndex(0);

    // Only these servers know users. What the device has stored for others is shown all the same.
    const auto hasUsers = [this] { return ui_.cmbMountType->currentData().toInt() == CJTNasInfo::Smb; };
    const auto enableLogin = [this, hasUsers] {
        ui_.edtUserName->setEnabled(hasUsers());
        ui_.edtPwd->setEnabled(hasUsers());
    };
    enableLogin();
    connect(ui_.cmbMountType, qOverload<int>(&QComboBox::currentIndexChanged), this, [=] {
        enableLogin();
        if (!hasUsers()) {
            ui_.edtUserName->clear();
            ui_.edtPwd->clear();
        }
    });
    connect(ui_.btnTest, &QPushButton::clicked, this, &NasInfoDlg::test);
    connect(ui_.btnSave, &QPushButton::clicked, this, [this] {
        if (hasAddress())
            accept();
    });
}

CJTNasInfo NasInfoDlg::disk() const
{
    CJTNasInfo disk = shown_;
    fields_.store(disk);
    return disk;
}

// False when the user has begun an address and not finished it. The device may know its server by name.
bool NasInfoDlg::hasAddress()
{
    if (!fields_.halfTypedAddress())
        return true;
    ui_.label_note->showText(translated("K6424_IPAddressIllegal", this));
    ui_.ipServerAddr->setFocus();
    return false;
}

void NasInfoDlg::test()
{
    if (!hasAddress())
        return;
    ui_.btnTest->setEnabled(false);
    ui_.label_note->alwayshowText(translated("K6268_TestPleaseWait", this));
    const auto test = [device = page_->deviceHandle, disk = disk()]() mutable {
        return writeConfig(device, JTDeviceIoCode::TestNas, disk);
    };
    runBeside(page_, test, [this, self = QPointer<NasInfoDlg>(this)](int result) {
        if (!self)
            return;
        ui_.btnTest->setEnabled(true);
        ui_.label_note->showText(translated(result == DeviceResult::Ok ? "K6487_TestOK" : "K6488_TestFailed", this));
    });
}
