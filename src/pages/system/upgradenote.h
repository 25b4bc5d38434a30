#pragma once

#include "platform/kit/dialogs.h"
#include "ui_upgradenote.h"

// Shows which firmware the device would install, and asks whether it shall.
class UpgradeNote : public CustomFrame {
    Q_OBJECT

public:
    explicit UpgradeNote(QWidget* parent = nullptr);

    void showInfo(const QString& version, const QString& releaseTime);

private:
    Ui::UpgradeNote ui_;
};
