#pragma once

#include "page/settingspage.h"
#include "platform/config/storage.h"
#include "ui_hddadvancecfg.h"

// How the channels share the disks: by groups of disks, or by quotas of space or time.
class HDDAdvanceCfg : public RecordPage<CJTHDDCfg> {
    Q_OBJECT

public:
    explicit HDDAdvanceCfg(QWidget* parent = nullptr);

    int readRecord(int channel, CJTHDDCfg& disks) override;
    int writeRecord(int channel, CJTHDDCfg& disks) override;

protected:
    void fill() override;
    bool check(CJTHDDCfg& edited) override;
    void saved() override;
    void sendFailed(int result) override;

private:
    CJTHDDChannelInfo* chosenShare(const QComboBox* channels);

    void showMode();
    void showGroup();
    void limitGroup(bool isFull = false);
    void storeGroup();
    void showSpaceQuota();
    bool storeSpaceQuota();
    void showTimeQuota();
    void storeTimeQuota();

    Ui::HDDAdvanceCfg ui_;
    const int channelCount_;
    bool restarts_ = false;
};
