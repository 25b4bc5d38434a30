#pragma once

#include <QLabel>

class autoFitLabel : public QLabel {
    Q_OBJECT

public:
    using QLabel::QLabel;
};
