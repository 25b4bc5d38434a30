#pragma once

#include "page/background.h"
#include "platform/config/channels.h"
#include "ui_fisheye.h"

// The fish-eye cameras of the device. They are read while the page stays usable.
class FishEye : public CommonWidget {
    Q_OBJECT

public:
    explicit FishEye(QWidget* parent = nullptr);

    void refreshData() override;

private:
    void stop();
    void showCameras(const Answer<CJTFishEye>& answer);
    void openCamera(int row);

    Ui::FishEye ui_;
    CJTFishEye list_;
    int run_ = 0; // answers to earlier ones are dropped
    bool reading_ = false;
};
