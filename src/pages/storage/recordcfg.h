#pragma once

#include "page/settingspage.h"
#include "platform/config/storage.h"
#include "ui_recordcfg.h"

#include <QButtonGroup>

// A channel's recording with its mode, which the device keeps elsewhere.
struct ChannelRecording : CJTRecChannelInfo {
    int mode = NoRecordMode;
};

// What is recorded of a channel, and when.
class RecordCfg : public RecordPage<ChannelRecording> {
    Q_OBJECT

public:
    explicit RecordCfg(QWidget* parent = nullptr);

    int readRecord(int channel, ChannelRecording& recording) override;
    int writeRecord(int channel, ChannelRecording& recording) override;

protected:
    bool load() override;
    void fill() override;
    bool check(ChannelRecording& edited) override;

private:
    void chooseStream(QCheckBox* chosen);
    void setUpPeriodTypes();
    void copy();

    Ui::RecordCfg ui_;
    QButtonGroup modes_;
    QButtonGroup periodTypes_; // the one that clicks into the schedule edit
    // Copying reads other channels while the page shows its own.
    CJTRecordCfg& commonOf(int channel) { return channel == this->channel ? common_ : copied_; }

    CJTRecordCfg common_; // what the device offers, and the modes
    CJTRecordCfg copied_;
};
