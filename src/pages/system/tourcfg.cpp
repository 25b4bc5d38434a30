/*
 * Edits the tour of the live view: its switch, the time of each step, the view to show now and the
 * channel groups to go through. fill spreads the record over the controls and copies its groups
 * into tourGroups_. The buttons change only that copy and group_, and check puts both into the
 * record to be saved. The split modes on offer come from the record, where chosenSplit finds the
 * one selected in a box.
 */
#include "pages/system/tourcfg.h"

#include "page/channels.h"
#include "page/readonlytable.h"
#include "pages/system/tourdialogs.h"
#include "pages/system/tourgroups.h"

#include <QHeaderView>

TourCfg::TourCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetPatrolCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    ui_.lineEditTourTime->setRange(5, 120);
    const DeviceContext& device = deviceContext();
    // Hidden only if the device's abilities are known and lack this one.
    showAll({ui_.gb_channel, ui_.btn_mutilMode}, !device.abilityValid || device.offers(FunctionOption::TourCombine));

    setChoices(ui_.cb_channel, channelChoices());
    ui_.tableWidgetViewMode->horizontalHeader()->setSectionResizeMode(0, QHeaderView::ResizeToContents);

    fields.bind(ui_.cb_openTour, &CJTPatrolCfg::enable);
    fields.bind(ui_.lineEditTourTime, &CJTPatrolCfg::intervalSeconds);

    connect(ui_.rb_singleView, &QRadioButton::toggled, this, &TourCfg::updateEnabled);
    connect(ui_.rb_mutilView, &QRadioButton::toggled, this, &TourCfg::updateEnabled);
    connect(ui_.cb_sepView, qOverload<int>(&QComboBox::currentIndexChanged), this, &TourCfg::showCurrentGroup);
    connect(ui_.btn_selChannel, &QPushButton::clicked, this, &TourCfg::selectGroup);
    connect(ui_.btn_sepMutilMode, &QPushButton::clicked, this, &TourCfg::showSplits);
    connect(ui_.btn_mutilMode, &QPushButton::clicked, this, &TourCfg::showSplits);
    connect(ui_.btn_add, &QPushButton::clicked, this, &TourCfg::addGroup);
    connect(ui_.btn_del, &QPushButton::clicked, this, &TourCfg::deleteGroup);
    enableWithRow(ui_.tableWidgetViewMode, {ui_.btn_del});
    // Sets the first state, as no button has been toggled yet.
    updateEnabled();
}

void TourCfg::fill()
{
    RecordPage::fill();
    std::vector<Choice> modes;
    for (const CJTSplitInfo& split : record().splits)
        modes.push_back({splitModeText(split.mode), split.mode});
    // This box, from which groups are added to the tour, keeps the single view. The one for the
    // split view loses it below, since there a radio button stands for it.
    setChoices(ui_.cb_singleView, modes);
    ui_.cb_singleView->setCurrentIndex(0);
    modes.erase(std::remove_if(modes.begin(), modes.end(), [](const Choice& each) { return each.value == SingleView; }),
                modes.end());
    setChoices(ui_.cb_sepView, modes);

    setWidgetValue(ui_.cb_channel, record().singleChannel);
    const int mode = record().currentSplit.value_or(SingleView);
    if (mode == SingleView)
        ui_.cb_sepView->setCurrentIndex(0);
    else
        setWidgetValue(ui_.cb_sepView, mode);
    // If the device names no current split, neither radio button is touched, although mode then
    // counts as the single view.
    if (record().currentSplit)
        (mode == SingleView ? ui_.rb_singleView : ui_.rb_mutilView)->setChecked(true);
    // Called directly, because selecting the index that is already current sends no signal, and
    // group_ would keep the id from the former record.
    showCurrentGroup();

    tourGroups_ = record().tourGroups;
    showTourGroups();
}

std::optional<CJTSplitInfo> TourCfg::chosenSplit(const QComboBox* box) const
{
    const QVariant mode = box->currentData();
    // Gives nothing for an empty box or a mode that the record lacks. The result is a copy, so it
    // stays valid while a dialog is open, even if the record is replaced meanwhile.
    const CJTSplitInfo* split = mode.isValid() ? findBy(record().splits, &CJTSplitInfo::mode, mode.toInt()) : nullptr;
    return split ? std::optional(*split) : std::nullopt;
}

void TourCfg::showGroup(const CJTChannelGroup* group)
{
    // Keeps the id and not the pointer, which may lead into a caller's local copy. Null clears
    // both the id and the text.
    group_ = group ? std::optional(group->id) : std::nullopt;
    setTextKey(ui_.textEditViewMode, group ? groupTextWithMode(*group) : QString());
}

void TourCfg::showCurrentGroup()
{
    const std::optional<CJTSplitInfo> split = chosenSplit(ui_.cb_sepView);
    showGroup(split ? currentGroup(*split) : nullptr);
}

void TourCfg::showTourGroups()
{
    QTableWidget* table = ui_.tableWidgetViewMode;
    table->setRowCount(0);
    for (const CJTChannelGroup& group : inModeOrder(tourGroups_)) {
        const int row = table->rowCount();
        table->insertRow(row);
        auto* mode = new QTableWidgetItem;
        // The rows are sorted by mode, so a row's number says nothing about its place in
        // tourGroups_. deleteGroup finds the group by this id.
        mode->setData(Qt::UserRole, group.id);
        setTextKey(mode, splitModeText(group.mode));
        table->setItem(row, 0, mode);
        table->setItem(row, 1, new QTableWidgetItem(groupText(group)));
    }
}

void TourCfg::updateEnabled()
{
    ui_.cb_channel->setEnabled(ui_.rb_singleView->isChecked());
    for (QWidget* widget : std::initializer_list<QWidget*>{ui_.cb_sepView, ui_.btn_selChannel, ui_.btn_sepMutilMode,
                                                           ui_.textEditViewMode})
        widget->setEnabled(ui_.rb_mutilView->isChecked());
}

bool TourCfg::check(CJTPatrolCfg& edited)
{
    bool isNumber = false;
    // Only the flag matters here, as the bound field delivers the number. An empty text fails too
    // and stops the save.
    ui_.lineEditTourTime->text().toUInt(&isNumber);
    if (!isNumber || !storeView(edited)) {
        noteError("K0645_SaveFailed");
        return false;
    }
    edited.tourGroups = tourGroups_;
    return true;
}

bool TourCfg::storeView(CJTPatrolCfg& edited) const
{
    // What the device shows now stays, also when it is not on offer.
    const std::optional<int> before = record().currentSplit;
    if (ui_.rb_singleView->isChecked()) {
        // With no channel selected there is nothing to store. The save may go on only if the
        // device already shows the single view, which edited then leaves alone.
        if (ui_.cb_channel->currentIndex() < 0)
            return before == SingleView;
        edited.currentSplit = SingleView;
        edited.singleChannel = ui_.cb_channel->currentData().toInt();
    }
    if (ui_.rb_mutilView->isChecked()) {
        const std::optional<CJTSplitInfo> chosen = chosenSplit(ui_.cb_sepView);
        // Likewise for the split view: without a selection the save passes only if the device has
        // a current split and it isn't the single one.
        if (!chosen)
            return before && before != SingleView;
        edited.currentSplit = chosen->mode;
        if (group_)
            findBy(edited.splits, &CJTSplitInfo::mode, chosen->mode)->currentGroup = *group_;
    }
    // Also reached with neither radio button checked, and then the view is left as it was.
    return true;
}

void TourCfg::selectGroup()
{
    const std::optional<CJTSplitInfo> split = chosenSplit(ui_.cb_sepView);
    if (!split)
        return;
    selectViewGroup dialog(splitModeText(split->mode), viewChoices(*split, 0),
                           group_ ? *group_ : QVariant(), this);
    if (!run(dialog))
        return;
    const QVariant id = dialog.choice();
    // The group found belongs to the local split, which is enough because showGroup keeps only its
    // id. An invalid choice clears the group.
    showGroup(id.isValid() ? findBy(split->groups, &CJTChannelGroup::id, id.toInt()) : nullptr);
}

void TourCfg::showSplits()
{
    showMultiViewMode dialog(splitsText(record().splits), this);
    run(dialog);
}

void TourCfg::addGroup()
{
    const std::optional<CJTSplitInfo> split = chosenSplit(ui_.cb_singleView);
    if (!split)
        return;
    selectViewGroup dialog(splitModeText(split->mode),
                           viewChoices(*split, deviceContext().deviceInfo.channelCount()), {}, this);
    if (!run(dialog) || !dialog.choice().isValid())
        return;
    addToTour(tourGroups_, *split, dialog.choice().toInt());
    showTourGroups();
}

void TourCfg::deleteGroup()
{
    // Needs a selected row, as item() gives null for a missing one. The button is tied to the
    // selection by enableWithRow.
    const int id = ui_.tableWidgetViewMode->item(selectedRow(ui_.tableWidgetViewMode), 0)->data(Qt::UserRole).toInt();
    tourGroups_.erase(std::remove_if(tourGroups_.begin(), tourGroups_.end(),
                                     [id](const CJTChannelGroup& group) { return group.id == id; }),
                      tourGroups_.end());
    showTourGroups();
}
