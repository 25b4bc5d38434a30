/*
 * Edits whether channel zero is on, its frame rate and its highest bit rate, and can have the
 * device restore the defaults. fill() builds both lists from what the record offers, and after a
 * successful restore the page reads the record again.
 */
#include "pages/channel/channelzero.h"

#include "page/numberchoices.h"

ZeroChannelCodeCfg::ZeroChannelCodeCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetChannelZeroCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_save, ui_.pushButton_refresh);
    enableWhenRead({ui_.groupBox, ui_.pushButton_default, ui_.pushButton_save});
    fields.bind(ui_.checkBox_enable, &CJTChannelZeroCfg::enable);
    fields.bind(ui_.comboBox_fps, [](auto& zero) -> auto& { return zero.frameRate.value; });
    fields.bind(ui_.comboBox_kbps, &CJTChannelZeroCfg::maxBitRate);
    connect(ui_.pushButton_default, &QPushButton::clicked, this, &ZeroChannelCodeCfg::restoreDefaults);
}

void ZeroChannelCodeCfg::fill()
{
    setChoices(ui_.comboBox_fps, numberChoices(record().frameRate.range()));
    ui_.comboBox_kbps->clear();
    for (const CJTChannelZeroCfg::BitRate& each : record().bitRates)
        ui_.comboBox_kbps->addItem(each.text, each.value);
    // Comes last, since the bound boxes can select the stored values only once their lists hold
    // them.
    RecordPage::fill();
}

void ZeroChannelCodeCfg::sendFailed(int)
{
    noteError("K2357_SaveFailed");
}

void ZeroChannelCodeCfg::restoreDefaults()
{
    if (noteDone(JTDeviceIoControl(deviceHandle, JTDeviceIoCode::RestoreChannelZeroDefault, nullptr, nullptr)))
        refreshData();
}
