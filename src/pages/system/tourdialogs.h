#pragma once

#include "page/texts.h"
#include "platform/kit/dialogs.h"

class QTableWidget;

// Lets the user choose one of the groups or channels that a mode can show.
class selectViewGroup : public CustomFrame {
    Q_OBJECT

public:
    // Begins with the value, or the first choice when it isn't offered.
    selectViewGroup(const QString& title, const std::vector<Choice>& choices, const QVariant& value, QWidget* parent);

    // Invalid when nothing is checked.
    QVariant choice() const;

private:
    void checkOnly(int row);

    QTableWidget* table_;
    int chosenRow_ = -1;
};

// Shows a text for reading.
class showMultiViewMode : public CustomFrame {
    Q_OBJECT

public:
    showMultiViewMode(const QString& text, QWidget* parent);
};
