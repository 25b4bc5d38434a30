#pragma once

#include "pages/channel/channelmodeex.h"
#include "pages/channel/channeltypes.h"
#include "pages/channel/smartsets.h"

#include <QButtonGroup>

class ChannelModeCfgEx::Tab {
public:
    explicit Tab(ChannelModeCfgEx& page)
        : page_(page)
        , ui_(page.ui_)
    {
    }
    virtual ~Tab() = default;

    // Reads the settings and shows them. What can't be read is not saved either.
    virtual void load() = 0;
    // Asks what the edits make necessary. False ends the save with nothing written.
    virtual bool prepare() = 0;
    virtual int send() = 0;
    virtual void saved() {}

    // The device never answered what the page can't do without.
    bool isSilent() const { return isSilent_; }
    // The device restarts for what was sent last.
    bool restarts() const { return restarts_; }

protected:
    ChannelModeCfgEx& page_;
    Ui::ChannelModeCfgEx& ui_;
    bool isSilent_ = false;
    bool restarts_ = false;
};

// Whether recording or playback comes first.
class ChannelModeCfgEx::DeviceModeTab : public Tab {
public:
    explicit DeviceModeTab(ChannelModeCfgEx& page);

    void load() override;
    bool prepare() override;
    int send() override;

private:
    QButtonGroup modes_;
    std::optional<CJTDeviceModeCfg> stored_;
};

// What signal each channel takes: its resolution or the network, and its protocol.
class ChannelModeCfgEx::TypesTab : public Tab {
public:
    explicit TypesTab(ChannelModeCfgEx& page);

    void load() override;
    bool prepare() override;
    int send() override;
    void saved() override;

    bool hasNetworkOn() const { return types_ && types_->hasNetworkOn(); }

private:
    void showColumns();
    void showChoices();

    std::optional<ChannelTypes> types_;
    std::vector<int> protocols_; // by channel, as an index of those offered
};

// Which channels run smart rules, face detection and human body detection.
class ChannelModeCfgEx::SmartTab : public Tab {
public:
    SmartTab(ChannelModeCfgEx& page, const TypesTab& types);

    void load() override;
    bool prepare() override;
    int send() override;

private:
    struct Row {
        SmartSets::Kind kind;
        quint32 code;
        QLabel* label;
        QAbstractButton* all;
        channelsPanel* panel;
    };

    void showSets();
    bool needsRestart(SmartSets::Kind kind) const;

    const TypesTab& types_;
    SmartSets sets_;
    const std::vector<Row> rows_; // by kind
};
