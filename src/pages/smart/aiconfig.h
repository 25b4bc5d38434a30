#pragma once

#include "pages/smart/planpage.h"
#include "ui_aiconfig.h"

#include <array>

class QGridLayout;
class QGroupBox;
class QScrollArea;
class QToolButton;

struct AiFunctionState {
    bool offered = false;
    bool enable = false;
    bool switchable = false;
};
using AiFunctionStates = std::array<AiFunctionState, 19>;

// What a channel can find in its picture and sound. Each function is switched here at once, and has a page of its own
// that opens in a tab.
class aiConfig : public PlanPage<AiFunctionStates> {
    Q_OBJECT

public:
    explicit aiConfig(QWidget* parent = nullptr);

    int readRecord(int channel, AiFunctionStates& states) override;

protected:
    void fill() override;

private:
    enum Heading { Motion, Perimeter, Objects, People, Exceptions, HeadingCount };
    // Gets a function's switch as the device has it, and says whether to write it back.
    using UseSwitch = std::function<bool(bool& enable)>;
    struct Function;
    struct Row {
        const Function* function;
        QGroupBox* group;
        QCheckBox* box;
        QToolButton* settings;
        QPointer<QScrollArea> tab; // while its page is open
    };

    static const std::array<Function, 19>& functions();
    void addRow(const Function& function);
    void markRow(const Row& row);

    template <quint32 readCode, int number>
    int useRule(const UseSwitch& use);
    template <class Record, CgiItem item>
    int useCgi(const UseSwitch& use);
    int useMotion(const UseSwitch& use);
    int readMotion(CJTAlarmCfg& alarms, CAlarmBase& motion);
    bool runsPlainMotion();
    bool hasSmartAnalogChannel();

    void switchFunction(const Row& row, bool on);
    void openPage(Row& row);
    CommonWidget* guest(int tab) const;
    void closePage(int tab);

    const bool goesByPlan_;
    Ui::aiConfig ui_;
    std::array<QLabel*, HeadingCount> headings_;
    std::array<QGridLayout*, HeadingCount> cells_;
    std::vector<Row> rows_;
};
