#pragma once

#include "platform/config/advancednetwork.h"
#include "platform/kit/dialogs.h"
#include "ui_createcert.h"

// Asks for whom the device is to create a certificate, or the request for one, which has no validity.
class createCert : public CustomFrame {
    Q_OBJECT

public:
    createCert(bool createPrivate, QWidget* parent);

    // Once the user has confirmed.
    const CJTHttpsCtfInfo& details() const { return details_; }

private:
    // The key of what is wrong, empty when nothing is. A %s in its text stands for the name of the field.
    struct Fault {
        QString message;
        QString field;
    };
    Fault findFault() const;
    void confirm();

    Ui::createCert ui_;
    const bool createPrivate_;
    CJTHttpsCtfInfo details_;
};
