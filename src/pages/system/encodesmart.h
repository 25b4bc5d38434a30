#pragma once

#include "page/settingspage.h"
#include "platform/config/system.h"
#include "ui_encodesmart.h"

#include <QButtonGroup>

// Chooses what the device's encoder gives priority to, for each channel.
class EncodeSmart : public RecordPage<SmartChoice> {
    Q_OBJECT

public:
    explicit EncodeSmart(QWidget* parent = nullptr);

    int writeRecord(int channel, SmartChoice& choice) override;

private:
    void fill() override { showChoice(record()); }
    bool check(SmartChoice& edited) override;
    void sendFailed(int result) override;

    void showChoice(const SmartChoice& choice);

    Ui::EncodeSmart ui_;
    QButtonGroup modes_;
    int refused_ = 0; // the mode for which the user didn't want the device to restart
};
