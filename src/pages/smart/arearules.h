#pragma once

#include "rules/rulepage.h"

class smartEventAreaIntrusion : public RulePage {
    Q_OBJECT

public:
    explicit smartEventAreaIntrusion(QWidget* parent = nullptr);
};

class smartEventAreaIn : public RulePage {
    Q_OBJECT

public:
    explicit smartEventAreaIn(QWidget* parent = nullptr);
};

class smartEventAreaOut : public RulePage {
    Q_OBJECT

public:
    explicit smartEventAreaOut(QWidget* parent = nullptr);
};

class smartEventAreaMove : public RulePage {
    Q_OBJECT

public:
    explicit smartEventAreaMove(QWidget* parent = nullptr);
};

class smartEventAreaLeft : public RulePage {
    Q_OBJECT

public:
    explicit smartEventAreaLeft(QWidget* parent = nullptr);
};

class smartEventAreaLose : public RulePage {
    Q_OBJECT

public:
    explicit smartEventAreaLose(QWidget* parent = nullptr);
};

class smartEventWanderDetect : public RulePage {
    Q_OBJECT

public:
    explicit smartEventWanderDetect(QWidget* parent = nullptr);
};

class smartEventPersonGether : public RulePage {
    Q_OBJECT

public:
    explicit smartEventPersonGether(QWidget* parent = nullptr);
};

class smartEventParkingDetect : public RulePage {
    Q_OBJECT

public:
    explicit smartEventParkingDetect(QWidget* parent = nullptr);
};
