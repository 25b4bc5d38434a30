#pragma once

#include "pages/image/lightweek.h"
#include "platform/kit/dialogs.h"

class CustomSchedule;

// Edits a week of lights. Storing it is up to the caller.
class LightScheduleDialog : public CustomFrame {
    Q_OBJECT

public:
    explicit LightScheduleDialog(const LightWeek& week, QWidget* parent = nullptr);

    LightWeek week() const;

private:
    CustomSchedule* editor_;
};
