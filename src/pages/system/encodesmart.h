#pragma once

#include "page/settingspage.h"
#include "platform/cgi/session.h"
#include "platform/config/system.h"
#include "ui_encodesmart.h"

#include <QButtonGroup>

// Chooses what the device's encoder gives priority to, for each channel.
class EncodeSmart : public SettingsPage {
    Q_OBJECT

public:
    explicit EncodeSmart(QWidget* parent = nullptr);

private:
    bool load() override;
    void fill() override;
    bool prepare() override;
    int send() override;

    void showChoice(const SmartChoice& choice);

    Ui::EncodeSmart ui_;
    QButtonGroup modes_;
    CgiSession session_;
    SmartChoice choice_;
    SmartChoice edited_;
    int refused_ = 0; // the mode for which the user didn't want the device to restart
};
