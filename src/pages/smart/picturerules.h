#pragma once

#include "rules/rulepage.h"

// Rules about the whole picture.

// One whose schedule the device may keep to itself.
class ScheduledRule : public RulePage {
protected:
    using RulePage::RulePage;
    Linkage linkage() const override;
};

class SmartEventVirtualFocal : public ScheduledRule {
    Q_OBJECT

public:
    explicit SmartEventVirtualFocal(QWidget* parent = nullptr);
};

class SmartEventSceneChange : public RulePage {
    Q_OBJECT

public:
    explicit SmartEventSceneChange(QWidget* parent = nullptr);

protected:
    bool isUsable(const CJTSmartEventBase& rule) const override;
};
