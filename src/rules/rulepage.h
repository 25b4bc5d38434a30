#pragma once

#include "platform/config/ptz.h"
#include "rules/presetturn.h"
#include "rules/smarteventbase.h"
#include "ui_rulepage.h"

#include <variant>

// What tells smart rules apart.
struct RuleKind {
    enum AnalogChannels { Never, Listed, Always }; // of recorders: which of them run the rule
    enum Feature {
        WarningLightSchedule = 1, // beside the rule's own
        Targets = 2,              // tells people from vehicles, goes by camera presets and can track
        FilterLimits = 4,         // filters suit a certain sensitivity, and a device has only so many
        OutputsFirst = 8,         // refuses alarm outputs before it asks about conflicts
        NamesAreas = 16,          // says to the device that its figures are areas
        Standalone = 32,          // no other page hosts it: it has a channel list, an enable box and a copy button
        OnlySchedule = 64,        // sets nothing off
    };
    // What the user sets with a slider or a box, for each area or for the whole rule. The widgets get the name.
    struct Row {
        const char* name;
        const char* text;
        std::variant<Ranged CJTSmartEventSub::*, bool CJTSmartEventSub::*, Ranged CJTSmartEventBase::*,
                     bool CJTSmartEventBase::*>
            field;
    };
    static constexpr int None = -1;

    quint32 readCode; // 0 where the page overrides how the rule is read and written
    int function;     // where channels say which functions they have, or None
    int deterrence;   // where they say which lights and sounds these may use, or None
    int conflict;     // of checkSmartMutex(), or None
    AnalogChannels analog;
    int features;
    std::vector<Row> rows;
    int figure = DrawRegion::Polygon; // None: the rule is about the whole picture

    bool has(Feature feature) const { return (features & feature) != 0; }
};

// A smart rule of one channel: its lines or areas, if any, and what it sets off. A page that another one hosts
// leaves it to that one whether the rule is on.
class RulePage : public smartEventBase {
    Q_OBJECT

public:
    // To channels that the user chooses.
    virtual void copy();
    int writeRecord(int channel, CJTSmartEventBase& rule) override;

protected:
    RulePage(const RuleKind& kind, QWidget* parent);

    virtual void showRegion(int index);
    virtual bool isUsable(const CJTSmartEventBase& rule) const { return rule.ruleSupport; }
    // Asked with all edits but those of the linkage, before that is judged.
    virtual bool confirmConflicts(const CJTSmartEventBase& rule);
    virtual Linkage linkage() const;

    bool load() override;
    void fill() override;
    bool check(CJTSmartEventBase& edited) override;
    void saved() override;
    void sendFailed(int result) override;

    Ui::RulePage ui_;
    std::vector<QWidget*> ofRegion_; // which work while there is one

private:
    void addRows();
    template <class Value, class Owner>
    void addRow(const RuleKind::Row& row, Value Owner::*field, const std::function<void(QWidget*, int)>& place);
    bool runsOnChannel();
    bool loadPresets(const CJTSmartEventBase& rule, const PresetTurn::View& view);
    void readRuleOf(const PresetTurn::View& view);
    bool isOfView();
    void showPresets();
    void choosePreset();
    void updateWaiting();
    void showRegions();
    void filterChanged();
    void updateFilters();
    bool lacksTarget();

    const RuleKind kind_;
    Bindings<CJTSmartEventBase> switches_; // whether the rule is on, and for whom
    PartBindings<CJTSmartEventBase, CJTSmartEventSub> regionFields_{fields};

    TargetFilter filter_;                    // what is offered
    std::optional<SmartReject> running_;     // of devices that say with it what may deter
    std::vector<CJTPtzPresetPoint> presets_; // none when presets don't count
    int preset_ = 0;                         // where the camera looks, or will look; 0 for none of them
    PresetTurn::View view_;                  // that the rule was read for
    std::vector<CJTSmartEventSub> unfiltered_; // before a filter of targets set their sensitivity
    bool keepsPreset_ = false;               // while the page reads by itself
    PresetTurn turn_{this, [this](const PresetTurn::View& view) { readRuleOf(view); }};
};
