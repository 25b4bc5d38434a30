#pragma once

#include "page/settingspage.h"
#include "platform/config/system.h"
#include "ui_displaycfg.h"

// The recorder's own screens: what they show beside the picture, and how the picture fits them.
class DisplayCfg : public RecordPage<CJTDisplayCfg> {
    Q_OBJECT

public:
    explicit DisplayCfg(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool prepare() override;
    bool check(CJTDisplayCfg& edited) override;
    int send() override;
    void saved() override;
    void sendFailed(int result) override;

private:
    void showScreen(int index);

    Ui::DisplayCfg ui_;
    const bool hasScreens_; // set up one by one
    bool screensRead_ = false;
    CJTDisplayMode mode_;
    CJTDisplayMode editedMode_;
    CJTDisplayMode followed_; // whose margins the general settings have taken over
    Bindings<CJTDisplayMode> modeFields_;
    PartBindings<CJTDisplayMode, CJTScreenSetting> screenFields_{modeFields_};
    int shownScreen_ = 0;
    // Of the save that is under way.
    bool restarts_ = false;
    int modeResult_ = 0;
};
