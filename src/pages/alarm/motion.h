#pragma once

#include "pages/alarm/motionrules.h"
#include "pages/alarm/videoalarm.h"

#include <optional>

// Embedded, the page shows the channel that its host gives it, and the host switches the detection.
class motionDetectEvent : public VideoAlarmPage {
    Q_OBJECT

public:
    explicit motionDetectEvent(QWidget* parent = nullptr, bool embedded = false);

protected:
    Linkage linkage() const override;
    bool load() override;
    void fill() override;
    bool check(CJTAlarmChannelInfo& edited) override;
    bool confirmConflicts() override;
    int send() override;
    void saved() override {}
    void sendFailed(int result) override;

private:
    // What the plan says of smart motion detection. NoAnswer comes from an open connection.
    enum class Plan { None, Offers, Runs, NoConnection, NoAnswer };

    Plan readPlan();
    void enableClicked(bool on);
    bool switchMotion(bool on);
    void filterClicked(QCheckBox* box);
    void updateFilters();
    bool isOn() const { return embedded_ || ui_.cb_enable->isChecked(); }
    bool choosesTargets() const { return embedded_ || plan_ == Plan::None || plan_ == Plan::NoConnection; }
    bool tellsTargetsApart() const { return ui_.checkBoxPeds->isChecked() || ui_.checkBoxVehc->isChecked(); }
    // What was stored so is neither refused nor asked about.
    void rememberChoice() { stored_ = isOn() ? std::optional(tellsTargetsApart()) : std::nullopt; }

    const bool embedded_;
    Plan plan_ = Plan::None;
    std::optional<CAlarmBase> motion_;
    TargetFilter filter_; // what is offered
    std::optional<bool> stored_; // whether the device tells targets apart; nothing while the detection is off
    bool enableEdited_ = false;
};
