#pragma once

#include "rules/rulepage.h"

// Lines that count in one direction or both.
class LineRule : public RulePage {
    Q_OBJECT

protected:
    LineRule(const RuleKind& kind, QWidget* parent);

    void showRegion(int index) override;

private:
    void setDirection();

    QComboBox* directions_;
};

class smartEventCrossLine : public LineRule {
    Q_OBJECT

public:
    explicit smartEventCrossLine(QWidget* parent = nullptr);

protected:
    void showRegion(int index) override;
};

// Counts who passes, and may show the count on the picture.
class smartEventPassLine : public LineRule {
    Q_OBJECT

public:
    explicit smartEventPassLine(QWidget* parent = nullptr);
};
