#pragma once

#include "page/channels.h"
#include "page/settingspage.h"
#include "platform/device/context.h"
#include "platform/kit/dialogs.h"

class channelsPanel;

// Copies to each of the channels that the user chooses among those offered. `copy` writes one channel; when it returns
// false the rest are left out, and telling the user is up to it. True when everything chosen has been copied.
bool copyToChannels(QWidget* parent, int source, const ChannelTest& offered, const std::function<bool(int)>& copy);

// The same for pages that copy what the device has: once the user has chosen, the page is saved, so that the edits in
// view go along. When that is refused, nothing is copied.
void copySaved(SettingsPage& page, int source, const ChannelTest& offered, const std::function<bool(int)>& copy);

// The note for a channel that could not be written.
QString copyFailure(int channel);

// Copies a page's record. `take` changes what a target takes over, out of the target's own record.
template <class Record, class Take>
std::function<bool(int)> copyRecord(RecordPage<Record>& page, Take take)
{
    return [&page, take](int channel) {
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
    };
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
