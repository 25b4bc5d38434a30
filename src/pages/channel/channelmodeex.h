#pragma once

#include "page/settingspage.h"
#include "ui_channelmodeex.h"

#include <array>
#include <memory>

// How a hybrid recorder uses its channels. Each tab is read and saved by itself.
class ChannelModeCfgEx : public SettingsPage {
    Q_OBJECT

public:
    explicit ChannelModeCfgEx(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool prepare() override;
    int send() override;
    void saved() override;
    void sendFailed(int) override;

private:
    enum Place { DeviceModePlace, ChannelPlace, ProtocolPlace, SmartPlace };

    // See pages/channel/modetabs.h.
    class Tab;
    class DeviceModeTab;
    class TypesTab;
    class SmartTab;

    Tab& tabInFront() const;

    Ui::ChannelModeCfgEx ui_;
    // By place. Channels and protocols are saved together.
    std::array<std::shared_ptr<Tab>, 4> tabs_;
};
