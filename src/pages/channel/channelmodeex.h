#pragma once

#include "page/settingspage.h"
#include "pages/channel/channeltypes.h"
#include "pages/channel/smartsets.h"
#include "ui_channelmodeex.h"

#include <QButtonGroup>

// How a hybrid recorder uses its channels. Each tab is read and saved by itself.
class ChannelModeCfgEx : public SettingsPage {
    Q_OBJECT

public:
    explicit ChannelModeCfgEx(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool prepare() override;
    int send() override { return send_(); }
    void saved() override;
    void sendFailed(int) override;

private:
    enum Tab { DeviceModeTab, ChannelTab, ProtocolTab, SmartTab };

    struct SmartRow {
        SmartSets::Kind kind;
        quint32 code;
        QLabel* label;
        QAbstractButton* all;
        channelsPanel* panel;
    };

    void refreshTab();

    void refreshDeviceMode();
    bool prepareDeviceMode();

    int refreshTypes(); // the device's result
    void showTypeColumns();
    void showTypes();
    bool prepareTypes();

    void refreshSmartSets();
    void showSmartSets();
    bool prepareSmartSets();

    Ui::ChannelModeCfgEx ui_;
    QButtonGroup modes_;
    std::optional<CJTDeviceModeCfg> deviceMode_;
    std::optional<ChannelTypes> types_;
    std::vector<int> protocols_; // by channel, as an index of those offered
    SmartSets smartSets_;
    std::vector<SmartRow> smartRows_;

    // What the tab in front saves.
    std::function<int()> send_;
    bool restarts_ = false;
};
