#include "dialogs/copychannels.h"

#include "dialogs/formparts.h"
#include "page/commonwidget.h"
#include "page/form.h"
#include "platform/kit/buttons.h"

namespace {

// Nothing when the user doesn't want to copy.
std::optional<std::vector<int>> chooseChannels(QWidget* parent, int source, const ChannelTest& offered)
{
    const int channelCount = deviceContext().deviceInfo.channelCount();
    selectCopyChannelDlg dialog(channelCount, parent);
    for (int channel = 0; offered && channel < channelCount; ++channel) {
        if (!offered(channel))
            dialog.disableChannel(channel);
    }
    dialog.setCurrentChannel(source);
    if (!CommonWidget::runDialog(dialog))
        return {};
    std::vector<int> chosen;
    for (int channel = 0; channel < channelCount; ++channel) {
        if (channel != source && dialog.isChecked(channel))
            chosen.push_back(channel);
    }
    return chosen;
}

}

bool copyToChannels(QWidget* parent, int source, const ChannelTest& offered, const std::function<bool(int)>& copy)
{
    const auto chosen = chooseChannels(parent, source, offered);
    return chosen && std::all_of(chosen->begin(), chosen->end(), copy);
}

void copySaved(SettingsPage& page, int source, const ChannelTest& offered, const std::function<bool(int)>& copy)
{
    if (!page.isLoaded())
        return page.noteError("K0645_SaveFailed");
    if (const auto chosen = chooseChannels(&page, source, offered))
        page.save([&] { (void)std::all_of(chosen->begin(), chosen->end(), copy); });
}

QString copyFailure(int channel)
{
    return "{K0478_Channel}:" + QString::number(channel + 1) + " {K0645_SaveFailed}";
}

selectCopyChannelDlg::selectCopyChannelDlg(int channelCount, QWidget* parent)
    : CustomFrame(parent)
{
    auto* all = makeWidget<autoFitPushButton>(this, "btn_all", "K6338_ALL");
    all->setCheckable(true);
    all->setAutoDefault(false);
    channels_ = new channelsPanel(this, channelCount, 8);
    channels_->setShowChannels(channelCount);
    connect(all, &QPushButton::toggled, this, [this, channelCount](bool on) {
        for (int channel = 0; channel < channelCount; ++channel) {
            if (channels_->getBtnEnable(channel))
                channels_->setBtnCheck(channel, on);
        }
    });

    auto* column = new QVBoxLayout(this);
    column->addWidget(all, 0, Qt::AlignHCenter);
    column->addWidget(channels_);
    column->addLayout(makeConfirmRow(this, [this] { accept(); }));
    setWindowTitle("K6323_CopyToOtherChannel");
    finishForm(this);
}

void selectCopyChannelDlg::setCurrentChannel(int channel)
{
    channels_->setBtnCheck(channel, true);
    channels_->setBtnEnable(channel, false);
}

void selectCopyChannelDlg::disableChannel(int channel)
{
    channels_->setBtnCheck(channel, false);
    channels_->setBtnEnable(channel, false);
}

bool selectCopyChannelDlg::isChecked(int channel) const
{
    return channels_->getBtnCheck(channel);
}
