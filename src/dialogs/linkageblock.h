#pragma once

#include "page/bindings.h"
#include "page/texts.h"
#include "platform/base/linkage.h"

#include <QGroupBox>

class LineEditByLimit;
class QCheckBox;
class QComboBox;
class QGridLayout;
class QLabel;
class channelsPanel;

// The rows that tell what an alarm sets off. A row is there while the linkage offers it; what is
// not there, or was not touched, goes back as it was shown.
class LinkageBlock : public QGroupBox {
    Q_OBJECT

public:
    explicit LinkageBlock(QWidget* parent = nullptr);

    void showLinkage(const Linkage& linkage);
    // As the user has edited it.
    Linkage linkage() const;
    // As shown, with what dialogs have changed since and nothing else.
    const Linkage& shownLinkage() const { return shown_; }

    // An action that is switched on without a target refuses the linkage: the key that says so, or
    // nothing. Pages judge the alarm outputs first, then ask their questions, then judge the rest.
    QString refusedOutputs() const { return firstRefusal(0, 1); }
    QString refusedChannels() const { return firstRefusal(1, targets_.size()); }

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
    struct Target {
        QWidget* box;
        channelsPanel* panel;
        const char* refusal;
    };

    void buildRows();
    QCheckBox* addSwitch(const char* box, const char* text, bool Link::*enable, const Offered& offered);
    template <class Mask>
    channelsPanel* addTargets(const char* panel, Mask Link::*mask, const char* refusal, const Offered& offered);
    QWidget* addNumber(const NumberNames& names, const char* text, int Link::*number, Range Ability::*range,
                       const Offered& action);
    QWidget* addChoice(const char* label, const char* text, const char* box, const std::vector<Choice>& choices,
                       int Link::*choice, const Offered& offered);
    void addButton(const char* button, const char* text, const Offered& offered, const std::function<void()>& edit);
    template <class Widget>
    Widget* place(int column, const char* name, const char* text, const Offered& offered);

    void showAudioFiles();
    void showRange(const Number& number, const Range& range);
    void updateIntervalRange();
    QString firstRefusal(std::size_t from, std::size_t to) const;

    QGridLayout* grid_;
    int row_ = -1;
    Bindings<Linkage> fields_;
    std::vector<Number> numbers_; // the alarm interval first
    std::vector<Target> targets_; // the alarm outputs first
    channelsPanel* recorded_ = nullptr;
    channelsPanel* snapped_ = nullptr;
    QCheckBox* whiteLight_ = nullptr;
    std::vector<QWidget*> smartFill_;
    QComboBox* audioFiles_ = nullptr;
    Linkage shown_;
    int whiteLightMinInterval_ = 0;
};
