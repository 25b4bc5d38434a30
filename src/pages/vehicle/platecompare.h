#pragma once

#include "page/settingspage.h"
#include "platform/config/plate.h"
#include "ui_platecompare.h"

class QCheckBox;

// With which lists of plates the device compares, and what a plate of each list sets off.
class licenceplateCompare : public RecordPage<PlateCompareBase> {
    Q_OBJECT

public:
    explicit licenceplateCompare(QWidget* parent = nullptr);

    int writeRecord(int channel, PlateCompareBase& compare) override;

protected:
    void fill() override;
    bool check(PlateCompareBase& edited) override;

private:
    void loadAlarm();
    int sendBase(PlateCompareBase compare);

    Ui::licenceplateCompare ui_;
    std::vector<QCheckBox*> libraries_;
    std::optional<RuleAlarm> alarm_; // of the list chosen
};
