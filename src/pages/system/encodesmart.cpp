/*
 * Shows the smart modes of one channel as radio buttons and writes the one picked. Choosing
 * another channel blanks the buttons and reads that channel's record. A save goes through check,
 * which asks before a new mode is sent, and then through writeRecord, which reports success
 * without a write if the mode is the one on record.
 */
#include "pages/system/encodesmart.h"

#include "page/channels.h"

EncodeSmart::EncodeSmart(QWidget* parent)
    : RecordPage(CgiItem::SmartChoice, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btnSave, ui_.btnFresh);
    enableWhenRead({ui_.btnSave});
    int mode = 0;
    // The ids run from 1 to 6 in this order, which leaves 0 free to mean that no mode is chosen.
    for (QAbstractButton* button : {ui_.radioFace, ui_.radioPeds, ui_.radioStorage, ui_.radioRotate, ui_.radioIntel,
                                    ui_.radioWDR})
        modes_.addButton(button, ++mode);
    fillChannels(ui_.cbChannel);
    showChoice({});
    connect(ui_.cbChannel, QOverload<int>::of(&QComboBox::currentIndexChanged), this, [this](int index) {
        channel = index;
        showChoice({});
        refreshData();
    });
}

void EncodeSmart::showChoice(const SmartChoice& choice)
{
    refused_ = 0;
    for (QAbstractButton* button : modes_.buttons())
        button->setEnabled(testBit(choice.choiceMask, modes_.id(button)));
    checkButton(modes_, choice.choice);
}

bool EncodeSmart::check(SmartChoice& edited)
{
    // Without a checked button checkedId() is -1, and the mode already in edited stays.
    if (modes_.checkedId() > 0)
        edited.choice = modes_.checkedId();
    if (edited.choice == record().choice)
        return true;
    // Saving what was just refused takes the edit back.
    if (edited.choice == refused_) {
        refreshData();
        return false;
    }
    if (confirm({}, "K6113_NeedRestartDevice"))
        return true;
    refused_ = edited.choice;
    return false;
}

int EncodeSmart::writeRecord(int channel, SmartChoice& choice)
{
    // Any write makes the device restart.
    return choice.choice == record().choice ? int(DeviceResult::Ok) : RecordPage::writeRecord(channel, choice);
}

void EncodeSmart::sendFailed(int result)
{
    // The device may have taken it. The next choice is written, whichever it is.
    if (result == DeviceResult::TimedOut)
        amend([](SmartChoice& choice) { choice.choice = 0; });
}
