#include "pages/channel/channelmodeex.h"

#include "pages/channel/modetabs.h"

ChannelModeCfgEx::ChannelModeCfgEx(QWidget* parent)
    : SettingsPage(parent)
{
    autoFitPushButton* refreshesAll = nullptr;
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, refreshesAll);
    connect(ui_.pushButton_Refresh, &QPushButton::clicked, this, [this] {
        // Until the page has been read as a whole, nothing is saved.
        if (isLoaded())
            tabInFront().load();
        else
            refreshData();
    });

    const auto types = std::make_shared<TypesTab>(*this);
    tabs_ = {std::make_shared<DeviceModeTab>(*this), types, types, std::make_shared<SmartTab>(*this, *types)};
    ui_.tabWidget->setTabVisible(DeviceModePlace, deviceContext().offers(FunctionOption::DeviceMode));
    ui_.tabWidget->setTabEnabled(ProtocolPlace, !deviceContext().offers(FunctionOption::ProtocolTabLocked));
    ui_.tabWidget->setCurrentIndex(ProtocolPlace);
}

ChannelModeCfgEx::Tab& ChannelModeCfgEx::tabInFront() const
{
    return *tabs_[std::size_t(ui_.tabWidget->currentIndex())];
}

bool ChannelModeCfgEx::load()
{
    if (!deviceHandle)
        return false;
    for (const Place place : {ChannelPlace, DeviceModePlace, SmartPlace}) {
        tabs_[place]->load();
        // Each further question would block the client.
        if (tabs_[place]->isSilent())
            return false;
    }
    return true;
}

void ChannelModeCfgEx::fill()
{
    if (!ui_.tabWidget->isTabVisible(DeviceModePlace))
        ui_.tabWidget->setCurrentIndex(ChannelPlace);
}

bool ChannelModeCfgEx::prepare()
{
    return tabInFront().prepare();
}

int ChannelModeCfgEx::send()
{
    return tabInFront().send();
}

// The other tabs keep what the user has not saved yet.
void ChannelModeCfgEx::saved()
{
    if (tabInFront().restarts())
        Q_EMIT noteReboot();
    else
        tabInFront().saved();
}

// Of several sets, some may have been written.
void ChannelModeCfgEx::sendFailed(int)
{
    if (tabInFront().restarts())
        Q_EMIT noteReboot();
}
