#pragma once

#include "page/settingspage.h"
#include "platform/config/encode.h"
#include "ui_stitching.h"

// The distance at which the pictures of a camera's lenses meet best.
class ChannelImageStitching : public RecordPage<ImageStitchingConfig> {
    Q_OBJECT

public:
    explicit ChannelImageStitching(QWidget* parent = nullptr);

    int writeRecord(int channel, ImageStitchingConfig& stitching) override;

protected:
    bool load() override;
    void fill() override;
    bool check(ImageStitchingConfig& edited) override;
    void saved() override {}

private:
    Ui::ChannelImageStitching ui_;
};
