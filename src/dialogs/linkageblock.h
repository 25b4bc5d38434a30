#pragma once

#include "page/bindings.h"
#include "page/texts.h"
#include "platform/base/linkage.h"

#include <QGroupBox>

class LineEditByLimit;
class QCheckBox;
class QComboBox;
class QGridLayout;
class QHBoxLayout;
class QLabel;
class QPushButton;
class channelsPanel;

// The rows that tell what an alarm sets off. A row is there while the linkage offers it; what is
// not there, or was not touched, goes back as it was shown. What belongs to an action can be edited while that is on.
class LinkageBlock : public QGroupBox {
    Q_OBJECT

public:
    explicit LinkageBlock(QWidget* parent = nullptr);

    void showLinkage(const Linkage& linkage);
    // As the user has edited it.
    Linkage linkage() const;
    // As shown, with what dialogs have changed since and nothing else.
    const Linkage& shownLinkage() const { return shown_; }

    // An action that is switched on without a target refuses the linkage, unless it was stored so and left alone: the
    // key that says so, or nothing. Pages judge the alarm outputs first, then ask their questions, then judge the rest.
    QString refusedOutputs() const { return firstRefusal(0, 1); }
    QString refusedChannels() const { return firstRefusal(1, targets_.size()); }

    void setScheduleText(const char* key);
    // Smart fill light may depend on what else the page has switched on.
    void setSmartFillEnabled(bool enabled);
    // While the white light is on, alarms keep this distance at least; 0 for none.
    void setWhiteLightMinInterval(int seconds);

private:
    using Link = CJTAlarmLinkCfg;
    using Ability = LinkageAbility;
    using Offered = std::function<bool(const Linkage&)>;
    struct NumberNames {
        const char* label;
        const char* edit;
        const char* unit; // null for a number of times
        const char* range;
    };
    struct Number {
        LineEditByLimit* edit;
        QLabel* rangeLabel;
        Range Ability::*range;
    };
    struct Detail {
        QCheckBox* action;
        QWidget* widget;
    };
    struct Target {
        QWidget* action;
        channelsPanel* panel;
        const char* refusal;
        QVariantList shown; // of both

        QVariantList values() const;
    };

    void buildRows();
    void startRow(QWidget* title, const Offered& offered);
    template <class Widget>
    Widget* add(const char* name, const char* text, const Offered& offered);
    void addTitle(const char* label, const char* text, const Offered& offered);
    QCheckBox* addSwitch(const char* box, const char* text, const Offered& offered);
    QCheckBox* addSwitch(const char* box, const char* text, bool Link::*enable, const Offered& offered);
    template <class Mask>
    channelsPanel* addTargets(const char* panel, Mask Link::*mask, const char* refusal, const Offered& offered);
    void addNumber(const NumberNames& names, const char* text, int Link::*number, Range Ability::*range,
                   const Offered& action);
    void addChoice(const char* label, const char* text, const char* box, const std::vector<Choice>& choices,
                   int Link::*choice, const Offered& offered);
    QPushButton* addButton(const char* button, const char* text, const Offered& offered,
                           const std::function<void()>& edit);

    void showAudioFiles();
    void showTargets();
    void showRange(const Number& number, const Range& range);
    int leastUnderWhiteLight() const;
    void updateIntervalRange();
    void updateDetails();
    QString firstRefusal(std::size_t from, std::size_t to) const;

    QGridLayout* grid_;
    int row_ = -1;
    QHBoxLayout* line_ = nullptr; // of the row, beside its title
    QCheckBox* action_ = nullptr; // whose rows are being built
    Bindings<Linkage> fields_;
    std::vector<Number> numbers_; // the alarm interval first
    std::vector<Detail> details_;
    std::vector<Target> targets_; // the alarm outputs first
    channelsPanel* recorded_ = nullptr;
    channelsPanel* snapped_ = nullptr;
    QCheckBox* whiteLight_ = nullptr;
    QCheckBox* smartFill_ = nullptr;
    QPushButton* schedule_ = nullptr;
    QComboBox* audioFiles_ = nullptr;
    Linkage shown_;
    int whiteLightMinInterval_ = 0;
};
