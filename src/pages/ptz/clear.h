#pragma once

#include "page/settingspage.h"
#include "platform/config/ptz.h"
#include "ui_clear.h"

#include <array>

// Erases what a camera has stored about its movements.
class PtzConfigClear : public SettingsPage {
    Q_OBJECT

public:
    explicit PtzConfigClear(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool prepare() override;
    int send() override;
    void saved() override {}

private:
    // Checked, and there to be cleared.
    quint32 chosenItems() const;
    void updateButton();

    Ui::PtzConfigClear ui_;
    std::array<QCheckBox*, 7> items_; // by their bit in the masks
    CJTPTZCfgClearAbility ability_;
    CJTPTZCfgClear clear_;
};
