#pragma once

#include "pages/smart/rulepage.h"

// Rules about the whole picture.

class SmartEventVirtualFocal : public RulePage {
    Q_OBJECT

public:
    explicit SmartEventVirtualFocal(QWidget* parent = nullptr);

protected:
    Linkage linkage() const override;
};

class SmartEventSceneChange : public RulePage {
    Q_OBJECT

public:
    explicit SmartEventSceneChange(QWidget* parent = nullptr);

protected:
    bool isUsable(const CJTSmartEventBase& rule) const override;
};
