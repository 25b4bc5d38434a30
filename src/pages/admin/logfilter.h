#pragma once

#include "platform/config/log.h"
#include "platform/kit/dialogs.h"
#include "ui_logfilter.h"

// What the device keeps in its log.
class LogFilterCfg : public CustomFrame {
    Q_OBJECT

public:
    LogFilterCfg(const CJTLogCfg& settings, QWidget* parent);

    CJTLogCfg settings() const;

private:
    struct TypeBox {
        JTEmLogType type;
        QCheckBox* box;
    };

    Ui::LogFilterCfg ui_;
    const CJTLogCfg settings_;
    std::vector<TypeBox> types_;
};
