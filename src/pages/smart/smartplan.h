#pragma once

#include "pages/smart/planpage.h"
#include "ui_smartplan.h"

// The first functions of a channel's plan, each with its switch.
class smartplan : public PlanPage<SmartPlan> {
    Q_OBJECT

public:
    explicit smartplan(QWidget* parent = nullptr);

protected:
    void fill() override;
    void sayDone(const char* title, const char* text) override { inform(title, text); }

private:
    struct Row {
        SmartFunction function;
        const char* name;
        QCheckBox* box;
        QLabel* icon;
        QGroupBox* group;
        const char* image; // without the letter for its state
    };

    void switchFunction(const Row& row, bool on);

    Ui::smartplan ui_;
    std::vector<Row> rows_;
};
