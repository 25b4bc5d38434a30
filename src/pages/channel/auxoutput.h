#pragma once

#include "page/settingspage.h"
#include "platform/config/encode.h"
#include "ui_auxoutput.h"

// The recorder's auxiliary outputs, and the channels that each shows in turn.
class CVBSCfg : public RecordPage<CJTCVBSCfg> {
    Q_OBJECT

public:
    explicit CVBSCfg(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTCVBSCfg& edited) override;

private:
    void showOutput();
    void checkAll(bool on);
    void showWhetherAll();

    Ui::CVBSCfg ui_;
    PartBindings<CJTCVBSCfg, CJTAAuxoutInfo> outputFields_{fields};
};
