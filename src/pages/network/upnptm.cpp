#include "pages/network/upnptm.h"

UpnpTm::UpnpTm(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetUpnpTmCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, ui_.pushButton_Refresh);
    fields.bind(ui_.checkBox_UpnpTm, &CJTUpnpTmCfg::enable);
    fields.bind(ui_.lineEdit_Name, &CJTUpnpTmCfg::name);
}
