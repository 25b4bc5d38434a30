#pragma once

#include "page/background.h"
#include "platform/kit/dialogs.h"
#include "ui_formatprogress.h"

// Waits for the end of a format. The device says nothing of its disks meanwhile: its first answer is the end.
// Confirmed when it came.
class DialogWithProgressBar : public CustomFrame {
    Q_OBJECT

public:
    // The code reads the device's disks.
    DialogWithProgressBar(CommonWidget* page, quint32 code, int intervalMs = 3000);

    // The device has been silent for too long.
    bool hasFailed() const { return silences_ == MostSilences; }

private:
    static constexpr int MostSilences = 10;

    bool showProgress(bool isAnswered);

    Ui::DialogWithProgressBar ui_;
    Poller poller_;
    int silences_ = 0;
};
