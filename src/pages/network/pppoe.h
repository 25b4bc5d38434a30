/*
 * Declares a page that adds only its widgets to RecordPage's behaviour.
 */
#pragma once

#include "page/settingspage.h"
#include "platform/config/advancednetwork.h"
#include "ui_pppoe.h"

class PPPOECfg : public RecordPage<CJTPPPoECfg> {
    Q_OBJECT

public:
    explicit PPPOECfg(QWidget* parent = nullptr);

private:
    Ui::PPPOECfg ui_;
};
