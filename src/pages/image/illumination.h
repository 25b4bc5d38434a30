#pragma once

#include "page/settingspage.h"
#include "platform/config/image.h"
#include "ui_illumination.h"

// Which light a recorder's channel uses at which time of the week.
class Illumination : public RecordPage<IlluminationScheduleBlock> {
    Q_OBJECT

public:
    explicit Illumination(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(IlluminationScheduleBlock& edited) override;

private:
    void restoreDefaults();

    Ui::Illumination ui_;
};
