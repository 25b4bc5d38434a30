#pragma once

#include "page/picturepage.h"
#include "platform/config/picture.h"
#include "ui_interestareas.h"

// The parts of a channel's picture to which the encoder gives more or less quality, for each stream.
class ROIConfig : public PicturePage<CJTChannelROICfg> {
    Q_OBJECT

public:
    explicit ROIConfig(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTChannelROICfg& edited) override;

private:
    void showStream();
    void showArea();
    void drawRect(const CJTPosition& rect);
    void storeRect(CJTChannelROICfg& roi);

    Ui::ROIConfig ui_;
    PartBindings<CJTChannelROICfg, CJTROIAreaCfg> areaFields_{fields};
    Figure rect_{DrawRegion::Rectangle};
};
