#pragma once

#include "page/channels.h"
#include "platform/device/context.h"
#include "platform/kit/dialogs.h"

class channelsPanel;

// Lets the user choose among the channels offered, and copies to each of them in turn. `copy` writes
// one channel; when it returns false the rest are left out, and telling the user is up to it. True
// when everything chosen has been copied.
bool copyToChannels(QWidget* parent, int source, const ChannelTest& offered, const std::function<bool(int)>& copy,
                    int channelCount = deviceContext().deviceInfo.channelCount());

// The note for a channel that could not be written.
QString copyFailure(int channel);

class selectCopyChannelDlg : public CustomFrame {
    Q_OBJECT

public:
    selectCopyChannelDlg(int channelCount, QWidget* parent = nullptr);

    // The channel to copy from.
    void setCurrentChannel(int channel);
    void disableChannel(int channel);
    bool isChecked(int channel) const;

private:
    channelsPanel* channels_;
};
