#pragma once

#include "pages/smart/rulepage.h"

// Lines that count in one direction or both.
class smartEventCrossLine : public RulePage {
    Q_OBJECT

public:
    explicit smartEventCrossLine(QWidget* parent = nullptr);

protected:
    void showRegion(int index) override;

private:
    void setDirection();

    QComboBox* directions_;
};
