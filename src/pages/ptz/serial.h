#pragma once

#include "page/settingspage.h"
#include "platform/config/ptz.h"
#include "ui_serial.h"

// How the device speaks to the drive of a channel's camera.
class channelPTZConfig : public RecordPage<CJTChannelPTZCfg> {
    Q_OBJECT

public:
    explicit channelPTZConfig(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTChannelPTZCfg& edited) override;

private:
    void offerChoices();
    void updateSerialLine();
    void showPowerOffMemory();
    void copy();

    Ui::channelPTZConfig ui_;
};
