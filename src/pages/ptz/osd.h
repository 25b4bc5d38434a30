#pragma once

#include "page/settingspage.h"
#include "platform/config/ptz.h"
#include "ui_osd.h"

// How long the picture shows what a camera's lens and drive do.
class PtzOSDCfg : public RecordPage<CJTPTZOSDCfg> {
    Q_OBJECT

public:
    explicit PtzOSDCfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    void saved() override {}

private:
    Ui::PtzOSDCfg ui_;
};
