#pragma once

#include "page/settingspage.h"
#include "platform/config/encode.h"
#include "ui_channelzero.h"

// The encoding of channel zero, which shows several channels in one picture.
class ZeroChannelCodeCfg : public RecordPage<CJTChannelZeroCfg> {
    Q_OBJECT

public:
    explicit ZeroChannelCodeCfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    void sendFailed(int result) override;

private:
    void restoreDefaults();

    Ui::ZeroChannelCodeCfg ui_;
};
