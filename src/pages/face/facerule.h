#pragma once

#include "rules/rulepage.h"

// What a channel does when it sees a face in one of its areas.
class smartEventFaceDetect : public RulePage {
    Q_OBJECT

public:
    explicit smartEventFaceDetect(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool isUsable(const CJTSmartEventBase& rule) const override { return !rule.subs.empty(); }
    bool confirmConflicts(const CJTSmartEventBase& rule) override;
    Linkage linkage() const override;
    void drawDefaultRegion(int index) override;

private:
    bool hasInterval_ = true;
};
