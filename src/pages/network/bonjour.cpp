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
    const bool isNew = edited.serverName != record().serverName || (edited.enable && !record().enable);
    const bool isMissing = isNew && edited.serverName.isEmpty();
    if (isMissing)
        noteError("K6638_CannotBeNull");
    return !isMissing;
}
