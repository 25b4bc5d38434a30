#pragma once

#include "page/background.h"
#include "page/settingspage.h"
#include "pages/channel/foundcameras.h"
#include "ui_remotechannels.h"

// Which camera each network channel shows, and the cameras that the device finds.
class ChannelSetting : public ChannelRecordPage<CJTChannelSetting> {
    Q_OBJECT

public:
    explicit ChannelSetting(QWidget* parent = nullptr);

    void refreshData() override;

protected:
    void fill() override;
    bool check(Record& edited) override;

private:
    enum CameraColumn { FishEyeColumn = 5, ConnectionColumn };

    void bindFields();
    bool offersUpnp(int channel) const { return channel < common().typeChannelCount; }
    bool isCustomRtsp() const;
    void showType();
    void showStreams();
    void showState(const Answer<CJTChannelsState>& answer);
    void showBandwidth(const Answer<BandwidthInfo>& answer);

    int readAll(CJTChannelSetting& table) const;
    int writeAll(CJTChannelSetting& table);
    void deleteCamera();
    void clearAll();
    void copy();

    void search();
    void listCameras();
    QString protocolName(int number) const;
    // From the top of the list.
    std::vector<CJTIPCInfo> selectedCameras() const;
    // Tells a user who has not selected any.
    std::vector<CJTIPCInfo> askForCameras();
    void addCamera();
    void assignAddresses();
    void quickAdd();
    void openCamera(int row);
    void assignStreams(const CJTIPCInfo& camera, ChannelMask channels);

    Ui::ChannelSetting ui_;
    std::vector<int> channels_; // the network channels
    FoundCameras cameras_;
    Poller statePoller_{this, 1000};
    Poller bandwidthPoller_{this, 1000};
};
