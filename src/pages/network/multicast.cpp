/*
 * Edits the multicast switch, address and port, refuses to save while address or port is empty,
 * and explains a port conflict that the device reports.
 */
#include "pages/network/multicast.h"

constexpr int portConflict = -4;

MulticatCfg::MulticatCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetMulticastCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    ui_.lineEdit_port->setRange(1025, 65534);
    fields.bind(ui_.cb_enable, &CJTMulticastCfg::enable);
    fields.bindAddress(ui_.MyIpAddr_IP_Addr, &CJTMulticastCfg::address);
    fields.bind(ui_.lineEdit_port, &CJTMulticastCfg::port);
}

// Stops at the first empty field, the address before the port, and moves the focus there.
bool MulticatCfg::check(CJTMulticastCfg&)
{
    // Otherwise the device decides what it takes.
    for (QLineEdit* needed : std::initializer_list<QLineEdit*>{ui_.MyIpAddr_IP_Addr, ui_.lineEdit_port}) {
        if (needed->text().isEmpty()) {
            noteError("K6638_CannotBeNull");
            needed->setFocus();
            return false;
        }
    }
    return true;
}

// Only a port conflict gets a message here.
void MulticatCfg::sendFailed(int result)
{
    if (result == portConflict)
        inform("K4705_Message", "K6555_PortConflicts");
}
