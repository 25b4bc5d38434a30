#pragma once

#include "page/settingspage.h"
#include "platform/config/encode.h"
#include "ui_audio.h"

// How a channel's sound is encoded and taken in. Every edit applies at once.
class audioConfig : public RecordPage<CJTChannelAudioCfg> {
    Q_OBJECT

public:
    explicit audioConfig(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool check(CJTChannelAudioCfg& edited) override;
    void saved() override {}

private:
    void showEncoding();

    Ui::audioConfig ui_;
    PartBindings<CJTChannelAudioCfg, CJTAudioEncode> encodingFields_{fields};
};
