#pragma once

#include "page/channels.h"
#include "page/settingspage.h"
#include "pages/channel/streameditor.h"
#include "platform/config/encode.h"
#include "ui_encoding.h"

// How a channel's streams are encoded: the main or the alarm stream beside one of the others.
class codeCfg : public ChannelRecordPage<CJTCodeCfg> {
    Q_OBJECT

public:
    explicit codeCfg(QWidget* parent = nullptr);

    int writeRecord(int channel, CJTChnCodeCfg& encoding) override;

protected:
    bool load() override;
    void fill() override;
    bool prepare() override;
    bool check(CJTChnCodeCfg& edited) override;
    void saved() override;

private:
    bool isNetwork() const;
    void showStreams();
    void takeChoices();
    int writeAudioSource(int target);
    ChannelTest connectedChannels() const;
    void copy();
    void restoreDefaults();

    Ui::codeCfg ui_;
    EncodingChoices choices_;
    StreamEditor first_;
    StreamEditor second_;
    CoaxAudioInfo audioSource_; // offers none where there is no choice
    bool restarts_ = false;
};
