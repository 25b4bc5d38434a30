#pragma once

#include "page/settingspage.h"
#include "platform/config/ptz.h"
#include "ui_tracking.h"

class PTZCommon;

// Lets a camera follow what moves, beside the means to steer it.
class PtzSmartTrack : public RecordPage<CJTPtzSmartObjectTrack> {
    Q_OBJECT

public:
    explicit PtzSmartTrack(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;

private:
    Ui::PtzSmartTrack ui_;
    PTZCommon* panel_;
};
