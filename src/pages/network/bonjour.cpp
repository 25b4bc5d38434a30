#include "pages/network/bonjour.h"

BonjourCfg::BonjourCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetBonjourCfg, parent)
{
    setUp(ui_, ui_.label_note, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.btn_save});
    fields.bind(ui_.checkBox_enable, &CJTBonjourCfg::enable);
    fields.bind(ui_.lineEdit_servername, &CJTBonjourCfg::serverName);
}

bool BonjourCfg::check(CJTBonjourCfg& edited)
{
    if (edited.serverName.isEmpty())
        noteError("K6638_CannotBeNull");
    return !edited.serverName.isEmpty();
}

void BonjourCfg::sendFailed(int)
{
    refreshData();
}
