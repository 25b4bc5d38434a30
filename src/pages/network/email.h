#pragma once

#include "page/background.h"
#include "page/settingspage.h"
#include "platform/config/advancednetwork.h"
#include "ui_email.h"

// The mail server and account, who gets mail and when, and a test with what is shown.
class EmailCfg : public RecordPage<CJTEmailCfg> {
    Q_OBJECT

public:
    explicit EmailCfg(QWidget* parent = nullptr);

    int writeRecord(int channel, CJTEmailCfg& email) override;

protected:
    void fill() override;
    bool check(CJTEmailCfg& edited) override;

private:
    std::vector<LineEditByLimit*> addressFields() const;
    bool isOff() const;
    void updateEnabled();

    void startTest();
    bool showTest(const Answer<CJTEmailCfg>& answer);
    void setTesting(bool on);

    Ui::EmailCfg ui_;
    const bool hasSchedule_;
    bool mayDiffer_ = false; // the schedules on the device, after a save without an answer
    Poller poller_{this, 1000};
    int failedPolls_ = 0;
};
