/*
 * Lets the user pick a type and a signal protocol for the channels in two tables of ticks. load()
 * reads the record into types_, which holds the rules for types, and into protocols_, a plain list
 * by channel. showColumns() then builds titles and rows, and showChoices() draws the ticks. A tick
 * changes types_ or protocols_ first and is then drawn again from them, so the tables show the
 * outcome and not the click. send() puts both into a copy of the stored record.
 */
#include "pages/channel/modetabs.h"

#include "page/readonlytable.h"
#include "page/resolutions.h"
#include "pages/channel/ticks.h"

namespace {

constexpr int TypeColumns = 2; // before the choices
constexpr int ProtocolColumns = 1;

constexpr const char* signalNames[] = {"",        "AHD",     "CVI",     "TVI",         "SDI",  "TVI/AHD",
                                       "TVI/CVI", "CVI/AHD", "TVI/CVI/AHD", "CVBS", "AHD/CVBS", "AUTO(AHD/TVI)"};
constexpr int AutoSignal = 11;
constexpr int AutoProtocol = 15;

QString signalName(int signal)
{
    const auto* name = elementAt(signalNames, signal);
    return name ? *name : "";
}

QString protocolName(int protocol)
{
    // Protocols share the names of signals up to 10. 15 stands for the automatic one and takes
    // name 11, so 5 reads TVI/AHD, 15 reads AUTO(AHD/TVI), and 11 to 14 stay empty.
    return protocol == AutoProtocol ? signalName(AutoSignal) : protocol < AutoSignal ? signalName(protocol) : "";
}

QString resolutionTitle(const CJTResolutionInfo& resolution)
{
    const CJTSize& size = resolution.size;
    // A resolution without a size is named by its type instead.
    return size == CJTSize() ? resolutionText(resolution.type) : resolutionLabel(size.width, size.height, 0, false);
}

QString channelName(int channel, bool analog)
{
    // Channels count from 0 but are named from 1: analog channel 0 is A1, and network channel 4 is
    // D5.
    return (analog ? "A" : "D") + QString::number(channel + 1);
}

void setUpTickTable(CheckBoxHeaderTableWidget* table, const std::vector<QString>& titles, int firstTick)
{
    table->setRowCount(0);
    setUpReadOnlyTable(table, titles);
    for (int column = 0; column < table->columnCount(); ++column)
        table->setShowHeaderCheckbox(column, column >= firstTick);
}

}

ChannelModeCfgEx::TypesTab::TypesTab(ChannelModeCfgEx& page)
    : Tab(page)
{
    onTick(ui_.tableWidget_Channel, [this](int row, int column, bool on) {
        // Column 2 is choice 0. The result goes to types_ alone, which may also change the choices
        // of other channels.
        types_->tick(row, column - TypeColumns, on);
        showChoices();
    });
    onTick(ui_.tableWidget_Protocol, [this](int row, int column, bool on) {
        // Taking a tick away changes nothing, and showChoices() puts it back. A channel so keeps
        // one protocol until another is ticked.
        if (on)
            protocols_[std::size_t(row)] = column - ProtocolColumns;
        showChoices();
    });

    const auto onHeaderTick = [this](CheckBoxHeaderTableWidget* table, const std::function<void(int column)>& ticked) {
        connect(table, &CheckBoxHeaderTableWidget::headerViewCheckboxChangetSignal, &page_,
                [this, ticked](int column, Qt::CheckState state) {
                    // A header can be clicked while the tables are empty and types_ has no value.
                    // Clearing a header tick is ignored, as it names no new choice.
                    if (state != Qt::Checked || !types_)
                        return;
                    ticked(column);
                    showChoices();
                });
    };
    onHeaderTick(ui_.tableWidget_Channel, [this](int column) { types_->tickAll(column - TypeColumns); });
    onHeaderTick(ui_.tableWidget_Protocol, [this](int column) {
        std::fill(protocols_.begin(), protocols_.end(), column - ProtocolColumns);
    });
}

void ChannelModeCfgEx::TypesTab::load()
{
    // Emptied before the read, so after a failure the tables stay empty and prepare() refuses to
    // save.
    types_.reset();
    protocols_.clear();
    for (QTableWidget* table : {ui_.tableWidget_Channel, ui_.tableWidget_Protocol})
        table->setRowCount(0);
    CJTChnModeCfgEx fresh;
    const int result = page_.read(JTDeviceIoCode::GetChnModeCfgEx, fresh);
    isSilent_ = result == DeviceResult::TimedOut;
    if (result != DeviceResult::Ok)
        return;
    const DeviceContext& device = deviceContext();
    types_.emplace(fresh, ChannelTypes::Rules{device.deviceInfo.channelCount(),
                                              device.offers(FunctionOption::IpGroupOfFour),
                                              device.offers(FunctionOption::DigitalSwitchable)});
    for (const CJTChannelMode& mode : fresh.modes)
        protocols_.push_back(mode.settingIndex);
    ui_.tableWidget_Protocol->setEnabled(fresh.protocolMode != CJTChnModeCfgEx::NoChoice);
    // Sets up the rows that showChoices() then puts ticks into, so it has to come first.
    showColumns();
    showChoices();
}

void ChannelModeCfgEx::TypesTab::showColumns()
{
    const CJTChnModeCfgEx& cfg = types_->stored();
    std::vector<QString> titles = {"K0478_Channel", "K2211_HvType"};
    for (const CJTResolutionInfo& resolution : cfg.analogResolutions)
        titles.push_back(resolutionTitle(resolution));
    // IP comes after the resolutions, as a column less TypeColumns is taken as the number of the
    // choice.
    if (types_->network() >= 0)
        titles.push_back("IP");
    setUpTickTable(ui_.tableWidget_Channel, titles, TypeColumns);

    titles = {"K0478_Channel"};
    for (const int protocol : cfg.protocols)
        titles.push_back(protocolName(protocol));
    setUpTickTable(ui_.tableWidget_Protocol, titles, ProtocolColumns);

    const bool knowsSignal =
        cfg.protocolMode == CJTChnModeCfgEx::NoChoice || cfg.protocolMode == CJTChnModeCfgEx::WithSignal;
    for (int channel = 0; channel < types_->channelCount(); ++channel) {
        const bool analog = types_->isAnalog(channel);
        const QString signal =
            analog && knowsSignal ? signalName(cfg.modes[std::size_t(channel)].hvType) : QString();
        showRow(ui_.tableWidget_Channel, channel, {channelName(channel, analog), signal});
        showRow(ui_.tableWidget_Protocol, channel, {channelName(channel, analog)});
    }
}

void ChannelModeCfgEx::TypesTab::showChoices()
{
    const int protocolCount = int(types_->stored().protocols.size());
    for (int channel = 0; channel < types_->channelCount(); ++channel) {
        for (int choice = 0; choice < types_->choiceCount(); ++choice) {
            // A cell that isn't offered gets no check box, and onTick() passes over cells without
            // one. showTick() quiets the table while it draws, so this doesn't set off the
            // handlers that call it.
            if (types_->isOffered(channel, choice))
                showTick(ui_.tableWidget_Channel, channel, choice + TypeColumns, types_->choice(channel) == choice,
                         types_->isChangeable(channel, choice));
        }
        for (int protocol = 0; types_->isAnalog(channel) && protocol < protocolCount; ++protocol)
            showTick(ui_.tableWidget_Protocol, channel, protocol + ProtocolColumns,
                     protocols_[std::size_t(channel)] == protocol);
    }
}

bool ChannelModeCfgEx::TypesTab::prepare()
{
    if (!types_) {
        page_.noteError("K0645_SaveFailed");
        return false;
    }
    if (types_->enablesNetwork() && !page_.inform("", "K8609_EnableExtraIPChnTip"))
        return false;
    // types_ knows nothing of protocols_, so a change of protocols alone is saved without this
    // question.
    return !types_->isChanged() || page_.confirm("", "K6794_DeviceRebootTip");
}

int ChannelModeCfgEx::TypesTab::send()
{
    CJTChnModeCfgEx edited = types_->stored();
    types_->store(edited);
    // Ends at the first channel that isn't analog, so it counts on the analog ones coming first.
    for (int channel = 0; channel < types_->channelCount() && types_->isAnalog(channel); ++channel)
        edited.modes[std::size_t(channel)].settingIndex = protocols_[std::size_t(channel)];
    const int result = page_.write(JTDeviceIoCode::SetChnModeCfgEx, edited);
    // Asked before setStored() makes the edited record the one to compare with.
    restarts_ = result == DeviceResult::Ok && types_->isChanged();
    if (result == DeviceResult::Ok)
        types_->setStored(edited);
    return result;
}

void ChannelModeCfgEx::TypesTab::saved()
{
    load();
    page_.fill();
}
