#pragma once

#include "platform/config/storage.h"
#include "platform/kit/dialogs.h"
#include "ui_createraid.h"

// Lets the user choose the type and the disks of a new array. Which go together is the device's to judge.
class CreateRAID : public CustomFrame {
    Q_OBJECT

public:
    // Bit n of the mask for the disk at position n.
    CreateRAID(int diskCount, quint32 selectableMask, QWidget* parent);

    RaidCreateRequest request() const;

private:
    Ui::CreateRAID ui_;
};
