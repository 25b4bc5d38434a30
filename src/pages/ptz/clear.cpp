/*
 * Lets the user tick which stored settings of a camera to erase, and on which channel. load()
 * reads a mask of what the device can clear, fill() enables the boxes by it, prepare() puts the
 * choice into clear_ and asks for confirmation, and send() writes it. A box's place in items_ is
 * its bit in both masks.
 */
#include "pages/ptz/clear.h"

#include "page/numberchoices.h"

PtzConfigClear::PtzConfigClear(QWidget* parent)
    : SettingsPage(parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_save, ui_.pushButton_refresh);
    enableWhenRead({ui_.groupBox, ui_.pushButton_save});
    setChoices(ui_.comboBox_channel, countedChoices(deviceContext().deviceInfo.channelCount()));
    ui_.comboBox_channel->setCurrentIndex(0);
    // The order is the meaning: checkBox_limitSetting at index 4 stands for mask 0x10. Moving a
    // box would erase something else.
    items_ = {ui_.checkBox_clearAllPreSet, ui_.checkBox_clearAllTour, ui_.checkBox_clearPatternScans,
              ui_.checkBox_clearAllPrivacyBlock, ui_.checkBox_limitSetting, ui_.checkBox_clearPositionTasks,
              ui_.checkBox_clearAllLookout};

    // clicked() comes from the user alone, so the setChecked() calls between this box and the
    // items don't set each other off.
    connect(ui_.checkBox_selectAll, &QCheckBox::clicked, this, [this](bool checked) {
        for (std::size_t i = 0; i < items_.size(); ++i)
            items_[i]->setChecked(checked && testBit(ability_.itemMask, int(i)));
    });
    for (QCheckBox* item : items_) {
        connect(item, &QCheckBox::clicked, this, [this] {
            // Bits without a box are cut off, or the comparison could never hold: seven boxes give
            // 0x7F, so an ability of 0xFF counts as 0x7F.
            const quint32 offered = ability_.itemMask & ((1u << items_.size()) - 1);
            ui_.checkBox_selectAll->setChecked(chosenItems() == offered);
        });
        connect(item, &QCheckBox::toggled, this, &PtzConfigClear::updateButton);
    }
}

bool PtzConfigClear::load()
{
    return read(JTDeviceIoCode::GetPTZCfgClearAbility, ability_) == DeviceResult::Ok;
}

void PtzConfigClear::fill()
{
    for (std::size_t i = 0; i < items_.size(); ++i)
        items_[i]->setEnabled(testBit(ability_.itemMask, int(i)));
    updateButton();
}

void PtzConfigClear::updateButton()
{
    ui_.pushButton_save->setEnabled(chosenItems() != 0);
}

quint32 PtzConfigClear::chosenItems() const
{
    quint32 mask = 0;
    for (std::size_t i = 0; i < items_.size(); ++i)
        setBit(mask, int(i), items_[i]->isChecked());
    // A box may still be checked from an earlier read though the device doesn't offer its item
    // now.
    return mask & ability_.itemMask;
}

bool PtzConfigClear::prepare()
{
    clear_.channel = ui_.comboBox_channel->currentData().toInt();
    clear_.itemMask = chosenItems();
    return confirm("K4604_LbWarning", "K6156_ConfirmDelete",
                   translated("K0478_Channel") + ' ' + ui_.comboBox_channel->currentText());
}

int PtzConfigClear::send()
{
    return write(JTDeviceIoCode::ClearPTZCfg, clear_);
}
