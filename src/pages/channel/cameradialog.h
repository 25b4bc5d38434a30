#pragma once

#include "pages/channel/foundcameras.h"
#include "platform/kit/dialogs.h"
#include "ui_cameradialog.h"

// The login of a camera that was found and, for one with several streams, the channels that are to show them.
class NetSettingDlg : public CustomFrame {
    Q_OBJECT

public:
    NetSettingDlg(const CJTIPCInfo& camera, const CameraLogin& login, QWidget* parent);

    // The numbers say which channels of the device these are, counted from 0.
    void offerChannels(const StreamChannels& channels, const std::vector<int>& numbers);

    CameraLogin login() const { return {ui_.lineEdit_UserName->text(), ui_.lineEdit_Password->text()}; }
    // Without those that the camera had before.
    ChannelMask newChannels() const { return chosen_ & ~channels_.own; }

private:
    void showChannels(int lastClicked);

    Ui::NetSettingDlg ui_;
    StreamChannels channels_;
    ChannelMask chosen_ = 0;
};
