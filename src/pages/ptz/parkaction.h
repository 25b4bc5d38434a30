#pragma once

#include "page/settingspage.h"
#include "platform/config/ptz.h"
#include "ui_parkaction.h"

// What a camera does when nobody has steered it for a while.
class PtzWatch : public RecordPage<CJTPTZWatchCfg> {
    Q_OBJECT

public:
    explicit PtzWatch(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTPTZWatchCfg& edited) override;

private:
    void offerNumbers(int action);
    void updateEnabled();

    Ui::PtzWatch ui_;
};
