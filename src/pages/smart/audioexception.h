#pragma once

#include "pages/smart/picturerules.h"

class SurveillanceWidget;

// Sounds that should not be: a faulty input, or a level that rises or drops at once.
class smartEventAudioException : public ScheduledRule {
    Q_OBJECT

public:
    explicit smartEventAudioException(QWidget* parent = nullptr);

protected:
    bool confirmConflicts(const CJTSmartEventBase& rule) override;
    bool load() override;
    void fill() override;

private:
    SurveillanceWidget* levels_;
};
