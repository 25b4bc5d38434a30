/*
 * Shows a button for each disk, enables those in the mask, and packs the chosen type and disks
 * into a request for the caller to send.
 */
#include "pages/storage/createraid.h"

#include "page/form.h"
#include "page/widgetvalue.h"

CreateRAID::CreateRAID(int diskCount, quint32 selectableMask, QWidget* parent)
    : CustomFrame(parent)
{
    ui_.setupUi(this);
    finishForm(this);
    // Their positions are the device's numbers for them.
    ui_.cb_RAIDtype->addItems({"RAID_0", "RAID_1", "RAID_10", "JBOD", "RAID_3", "RAID_5"});
    ui_.widget->setShowChannels(diskCount);
    for (int disk = 0; disk < diskCount; ++disk)
        ui_.widget->setBtnEnable(disk, testBit(selectableMask, disk));
    connect(ui_.btn_ok, &QPushButton::clicked, this, &QDialog::accept);
    connect(ui_.btn_canncel, &QPushButton::clicked, this, &QDialog::reject);
}

RaidCreateRequest CreateRAID::request() const
{
    RaidCreateRequest request;
    // The index itself is sent: RAID_10 is third in the list and goes out as 2.
    request.type = ui_.cb_RAIDtype->currentIndex();
    request.diskMask = quint32(widgetValue(ui_.widget).toULongLong());
    return request;
}
