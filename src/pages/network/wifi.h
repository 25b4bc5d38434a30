#pragma once

#include "page/background.h"
#include "page/settingspage.h"
#include "platform/config/advancednetwork.h"
#include "platform/kit/dialogs.h"
#include "ui_wifi.h"

// The wireless network that the device joins, chosen among those in its reach.
class WIFI : public RecordPage<CJTWifiCfg> {
    Q_OBJECT

public:
    explicit WIFI(QWidget* parent = nullptr);

    // Returns at once: the device looks for networks first, which takes it up to 20 seconds.
    void refreshData() override;

protected:
    bool load() override;
    void fill() override;
    void saved() override;

private:
    void showNetworks();
    void takeNetwork(int row);
    void enableFields(bool on);

    Ui::WIFI ui_;
    Answer<CJTWifiCfg> answer_;
    QPointer<DARED::BusyLoading> reading_;
};
