/*
 * Shows the sets of SmartSets as rows of channel buttons, each with a button for all. load() reads
 * the records and hands them to sets_, a click changes sets_ and redraws every row, prepare() asks
 * the user about the consequences, and send() writes the sets that are offered. The rows, the
 * questions and the writing all work from sets_, so nothing is read back from the buttons except
 * the click itself.
 */
#include "pages/channel/modetabs.h"

#include "page/widgetvalue.h"

ChannelModeCfgEx::SmartTab::SmartTab(ChannelModeCfgEx& page, const TypesTab& types)
    : Tab(page)
    , types_(types)
    , sets_(deviceContext().deviceInfo)
    , rows_{{SmartSets::Smart, JTDeviceIoCode::GetSmartChannel, ui_.label_channels, ui_.btn_selectall,
             ui_.widget_channels},
            {SmartSets::Face, JTDeviceIoCode::GetFaceSmartChannel, ui_.label_channels_Face, ui_.btn_selectall_Face,
             ui_.widget_channels_Face},
            {SmartSets::Body, JTDeviceIoCode::GetBodySmartChannel, ui_.label_channels_HumanShape,
             ui_.btn_selectall_HumanShape, ui_.widget_channels_HumanShape}}
{
    for (const Row& row : rows_) {
        row.panel->setShowChannels(deviceContext().deviceInfo.channelCount());
        connect(row.panel, &channelsPanel::btnClicked, &page_, [this, row] {
            sets_.choose(row.kind, widgetValue(row.panel).toULongLong());
            // All rows are drawn again, as a choice here may have emptied another set.
            showSets();
        });
        // clicked comes from the user alone, so setChecked() in showSets() doesn't end up in
        // chooseAll().
        connect(row.all, &QAbstractButton::clicked, &page_, [this, row](bool on) {
            sets_.chooseAll(row.kind, on);
            showSets();
        });
    }
}

void ChannelModeCfgEx::SmartTab::load()
{
    // Collected before sets_ is touched, so a timeout at the second or third question leaves all
    // sets as they were.
    std::array<std::optional<CJTSmartChannel>, 3> fresh; // by kind
    for (const Row& row : rows_) {
        CJTSmartChannel set;
        const int result = page_.read(row.code, set);
        // Each further question would block the client. The tab keeps what it shows.
        isSilent_ = result == DeviceResult::TimedOut;
        if (isSilent_)
            return;
        if (result == DeviceResult::Ok)
            fresh[row.kind] = set;
    }
    bool offered = false;
    for (const Row& row : rows_) {
        // Any failure other than a timeout arrives here as null, which empties the set and hides
        // its row.
        sets_.take(row.kind, fresh[row.kind] ? &*fresh[row.kind] : nullptr);
        showAll({row.label, row.all, row.panel}, sets_.isOffered(row.kind));
        offered |= sets_.isOffered(row.kind);
    }
    ui_.tabWidget->setTabVisible(SmartPlace, offered);
    showSets();
}

void ChannelModeCfgEx::SmartTab::showSets()
{
    for (const Row& row : rows_) {
        setWidgetValue(row.panel, sets_.chosen(row.kind));
        for (int channel = 0; channel < row.panel->showChannels(); ++channel)
            row.panel->setBtnEnable(channel, testBit(sets_.changeable(row.kind), channel));
        row.all->setChecked(sets_.isFull(row.kind));
    }
}

// Face detection and extra network channels share what some devices can do.
static bool sharesFaces()
{
    return deviceContext().offers(FunctionOption::DigitalSwitchable);
}

bool ChannelModeCfgEx::SmartTab::needsRestart(SmartSets::Kind kind) const
{
    return sets_.isOffered(kind) && sets_.isChanged(kind)
        && (kind == SmartSets::Smart || (kind == SmartSets::Face && sharesFaces()));
}

bool ChannelModeCfgEx::SmartTab::prepare()
{
    const bool addsFaces = sets_.isOffered(SmartSets::Face) && sets_.hasNew(SmartSets::Face);
    if (sharesFaces() && addsFaces && types_.hasNetworkOn() && !page_.inform("", "K8610_EnableFaceChnTip"))
        return false;
    return !(needsRestart(SmartSets::Smart) || needsRestart(SmartSets::Face))
        || page_.confirm("", "K6113_NeedRestartDevice");
}

int ChannelModeCfgEx::SmartTab::send()
{
    int outcome = DeviceResult::Ok;
    restarts_ = false;
    // A failed set doesn't stop the others, but a timeout does. The last failure is the outcome.
    for (const SmartSets::Kind kind : {SmartSets::Face, SmartSets::Body, SmartSets::Smart}) {
        if (!sets_.isOffered(kind))
            continue;
        CJTSmartChannel edited = sets_.edited(kind);
        // rows_ is indexed by kind, so its entries have to stay in the order of the enum. The code
        // for writing is the one for reading plus one.
        if (const int result = page_.write(rows_[kind].code + 1, edited)) {
            outcome = result;
            if (result == DeviceResult::TimedOut)
                break;
            continue;
        }
        // Has to come before setStored(), after which the set no longer counts as changed.
        restarts_ |= needsRestart(kind);
        sets_.setStored(kind);
    }
    return outcome;
}
