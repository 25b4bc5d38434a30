#pragma once

#include "page/settingspage.h"
#include "platform/config/channels.h"
#include "ui_channelmode.h"

// The combination of local and network channels that the recorder works with.
class ChannelMode : public RecordPage<CJTChnModeCfg> {
    Q_OBJECT

public:
    explicit ChannelMode(QWidget* parent = nullptr);

protected:
    void fill() override;
    bool check(CJTChnModeCfg& edited) override;
    void saved() override { Q_EMIT noteReboot(); }

private:
    void showColumns();
    void showCounts(const std::vector<CJTChnModeCfg::Count>& counts, int row, const std::vector<int>& resolutions,
                    int firstColumn);
    void showTicks();
    void showSums(int row);

    Ui::ChannelMode ui_;
    int chosen_ = 0; // the mode's identifier
};
