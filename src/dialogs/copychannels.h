#pragma once

#include "page/channels.h"
#include "page/settingspage.h"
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

// Copies from the page's record to channels that the user chooses. `take` changes what a target takes over, out of
// the target's own record.
template <class Record, class Take>
bool copyRecord(RecordPage<Record>& page, const ChannelTest& offered, Take take)
{
    if (!page.isLoaded()) {
        page.noteError("K0645_SaveFailed");
        return false;
    }
    return copyToChannels(&page, page.channel, offered, [&](int channel) {
        Record target;
        if (page.readRecord(channel, target) == DeviceResult::Ok) {
            take(target, channel);
            if (page.writeRecord(channel, target) == DeviceResult::Ok) {
                page.noteSuccess("K0646_SaveSuccess");
                return true;
            }
        }
        page.noteError(copyFailure(channel));
        return false;
    });
}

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
