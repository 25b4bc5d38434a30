#pragma once

#include "platform/config/plate.h"
#include "rules/rulepage.h"

// A rule about bodies, vehicles or plates in areas of the picture. The device keeps what it sets off in a record of
// its own, which may be missing.
class TargetRulePage : public RulePage {
    Q_OBJECT

public:
    void copy() override;
    int readRecord(int channel, CJTSmartEventBase& rule) override;
    int writeRecord(int channel, CJTSmartEventBase& rule) override;

protected:
    struct Target {
        static constexpr int None = -1;

        CgiItem base;
        CgiItem alarm;
        int face = None;  // of checkFaceSmartReject()
        int smart = None; // of checkSmartMutex()
        bool hasThreshold = false;
    };

    TargetRulePage(const Target& target, QWidget* parent);

    void fill() override;
    void drawDefaultRegion(int index) override;
    bool confirmConflicts(const CJTSmartEventBase& rule) override;
    Linkage linkage() const override;

private:
    AreaRuleBase baseOf(const CJTSmartEventBase& rule) const;

    const Target target_;
    AreaRuleBase base_;
    std::optional<RuleAlarm> alarm_;
};

class bodydetect : public TargetRulePage {
    Q_OBJECT

public:
    explicit bodydetect(QWidget* parent = nullptr);
};

class vehicledetect : public TargetRulePage {
    Q_OBJECT

public:
    explicit vehicledetect(QWidget* parent = nullptr);
};

class licenceplate : public TargetRulePage {
    Q_OBJECT

public:
    explicit licenceplate(QWidget* parent = nullptr);
};
