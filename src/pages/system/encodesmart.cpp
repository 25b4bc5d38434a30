#include "pages/system/encodesmart.h"

#include "page/channels.h"

EncodeSmart::EncodeSmart(QWidget* parent)
    : SettingsPage(parent)
{
    setUp(ui_, ui_.labelNote, ui_.btnSave, ui_.btnFresh);
    enableWhenRead({ui_.btnSave});
    int mode = 0;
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

bool EncodeSmart::load()
{
    session_.ensureOpen(loginRecord.cgiConnection);
    return session_.get(CgiItem::SmartChoice, channel, choice_) == DeviceResult::Ok;
}

void EncodeSmart::fill()
{
    showChoice(choice_);
}

void EncodeSmart::showChoice(const SmartChoice& choice)
{
    refused_ = 0;
    // An exclusive group would keep its last button checked.
    modes_.setExclusive(false);
    for (QAbstractButton* button : modes_.buttons()) {
        const int mode = modes_.id(button);
        button->setEnabled(testBit(choice.choiceMask, mode));
        button->setChecked(choice.choice == mode);
    }
    modes_.setExclusive(true);
}

bool EncodeSmart::prepare()
{
    edited_ = choice_;
    if (modes_.checkedId() > 0)
        edited_.choice = modes_.checkedId();
    if (edited_.choice == choice_.choice)
        return true;
    // Saving what was just refused takes the edit back.
    if (edited_.choice == refused_) {
        refreshData();
        return false;
    }
    if (confirm({}, "K6113_NeedRestartDevice", QMessageBox::Yes | QMessageBox::No))
        return true;
    refused_ = edited_.choice;
    return false;
}

int EncodeSmart::send()
{
    // Any write makes the device restart.
    if (edited_.choice == choice_.choice)
        return DeviceResult::Ok;
    const int result = session_.set(CgiItem::SmartChoice, channel, edited_);
    if (result == DeviceResult::Ok)
        choice_ = edited_;
    return result;
}
