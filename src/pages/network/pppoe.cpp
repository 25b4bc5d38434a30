/*
 * Binds the PPPoE switch, user name, password and address to the record, and leaves loading,
 * checking and saving to RecordPage.
 */
#include "pages/network/pppoe.h"

PPPOECfg::PPPOECfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetPPPoECfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.PushButton_Save, ui_.PushButton_Refresh);
    fields.bind(ui_.CheckBox_Enable, &CJTPPPoECfg::pppoeEnable);
    fields.bind(ui_.LineEdit_UserName, &CJTPPPoECfg::userName);
    fields.bind(ui_.LineEdit_Password, &CJTPPPoECfg::password);
    fields.bindAddress(ui_.MyIpAddr_IP, &CJTPPPoECfg::ipAddress);
}
