#include "pages/network/upnp.h"

UpnpCfg::UpnpCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetUpnpCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, ui_.pushButton_Refresh);
    showAll({ui_.label_Rtsp, ui_.lineEdit_Rtsp}, deviceContext().offers(FunctionOption::RtspPort));
    showAll({ui_.label_Https, ui_.lineEdit_Https}, deviceContext().offers(FunctionOption::Https));
    showAll({ui_.label_Snmp, ui_.lineEdit_Snmp}, deviceContext().offers(FunctionOption::Snmp));

    fields.bind(ui_.checkBox_Upnp, &CJTUpnpCfg::enable);
    fields.bind(ui_.lineEdit_Tcp, &CJTUpnpCfg::tcpPort);
    fields.bind(ui_.lineEdit_Http, &CJTUpnpCfg::httpPort);
    fields.bind(ui_.lineEdit_Mobile, &CJTUpnpCfg::mobilePort);
    fields.bind(ui_.lineEdit_Rtsp, &CJTUpnpCfg::rtspPort);
    fields.bind(ui_.lineEdit_Https, &CJTUpnpCfg::httpsPort);
    fields.bind(ui_.lineEdit_Snmp, &CJTUpnpCfg::snmpPort);
}
