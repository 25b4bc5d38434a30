#pragma once

#include "pages/smart/smarteventbase.h"
#include "platform/config/ptz.h"
#include "ui_rulepage.h"

// What tells the rules about lines and areas apart.
struct RuleKind {
    enum Feature {
        WarningLightSchedule = 1, // beside the rule's own
        Targets = 2,              // tells people from vehicles, goes by camera presets and can track
        FilterLimits = 4,         // filters suit a certain sensitivity, and a device has only so many
        AnalogChannels = 8,       // recorders run it on analog channels too
    };
    // What each line or area has for itself. The widgets get the name.
    struct Value {
        const char* name;
        const char* text;
        Ranged CJTSmartEventSub::*value;
    };
    struct Switch {
        const char* name;
        const char* text;
        bool CJTSmartEventSub::*on;
    };

    quint32 readCode;
    int function; // where channels say which functions they have
    int conflict; // of checkSmartMutex()
    int features;
    std::vector<Value> values;
    std::vector<Switch> switches = {};
    int figure = DrawRegion::Polygon;

    bool has(Feature feature) const { return (features & feature) != 0; }
};

// A smart rule of one channel: its lines or areas, and what it sets off. Whether the rule is on is decided elsewhere.
class RulePage : public smartEventBase {
    Q_OBJECT

public:
    // To channels that the user chooses.
    void copy();

protected:
    RulePage(const RuleKind& kind, QWidget* parent);

    CJTSmartEventBase& rule() { return rule_; }
    virtual void showRegion(int index);

    bool load() override;
    void fill() override;
    bool prepare() override;
    int send() override;
    void sendFailed(int result) override;

    Ui::RulePage ui_;

private:
    void addRegionRows();
    bool runsOnChannel();
    bool loadPresets(const CJTSmartEventBase& rule);
    void showPresets();
    void showRegions();
    void storeShownRegion(CJTSmartEventBase& rule);
    void filterChanged(bool on);
    void updateFilters();
    bool lacksTarget();
    bool hasConflicts();
    Linkage linkage() const;

    const RuleKind kind_;
    Bindings<CJTSmartEventBase> fields_;
    Bindings<CJTSmartEventSub> regionFields_;

    CJTSmartEvent rules_;
    CJTSmartEventBase rule_;                 // with the user's edits of regions that are no longer shown
    CJTSmartEventBase edited_;               // with all edits
    TargetFilter filter_;                    // what is offered
    std::optional<SmartReject> running_;     // of devices that say with it what may deter
    std::vector<CJTPtzPresetPoint> presets_; // none when presets don't count
    std::optional<int> preset_;              // where the camera looks
};
