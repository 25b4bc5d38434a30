#pragma once

#include "page/settingspage.h"
#include "platform/config/picture.h"
#include "ui_crop.h"

// How much is cut off the pictures of analog channels.
class channelCropCfg : public RecordPage<CJTCropCfg> {
    Q_OBJECT

public:
    explicit channelCropCfg(QWidget* parent = nullptr);

protected:
    bool load() override;
    bool check(CJTCropCfg& edited) override;

private:
    void bindCrop(JTSliderWithEdit* slider, LineEditByLimit* edit, int CJTChannelCropCfg::*value);

    Ui::channelCropCfg ui_;
};
