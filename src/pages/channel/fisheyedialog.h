#pragma once

#include "platform/config/channels.h"
#include "platform/kit/dialogs.h"
#include "ui_fisheyedialog.h"

// How one fish-eye camera hangs and what the device shows of its picture.
class FishEyeCfgDialog : public CustomFrame {
    Q_OBJECT

public:
    FishEyeCfgDialog(const CJTFishEyeSingle& camera, QWidget* parent);

    CJTFishEyeSingle edited() const;

private:
    void offerModes(quint32 mask);
    void showViews();

    Ui::FishEyeCfgDialog ui_;
    const CJTFishEyeSingle camera_;
    const std::vector<QCheckBox*> views_;
};
