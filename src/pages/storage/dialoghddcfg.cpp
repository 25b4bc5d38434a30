/*
 * Edits a private copy of the disk settings, one disk at a time. Choosing a disk loads its values
 * into the boxes, and apply writes them back into the copy. Nothing is sent from here: the caller
 * fetches the disks afterwards.
 */
#include "pages/storage/dialoghddcfg.h"

#include "page/form.h"
#include "page/numberchoices.h"
#include "page/widgetvalue.h"

DialogHddCfg::DialogHddCfg(const CJTHDDCfg& disks, QWidget* parent)
    : CustomFrame(parent)
    , settings_(disks)
{
    ui_.setupUi(this);
    finishForm(this);
    for (const CJTHDDInfo& disk : settings_.disks) {
        // Empty places are left out, so a position in the list is not a disk number. The number
        // goes along as the item's data.
        if (disk.isPresent())
            ui_.coBox_hddList->addItem(diskName(disk), disk.hddNo);
    }
    setChoices(ui_.coBox_diskGroupList, countedChoices(settings_.diskGrpCount));
    showAll({ui_.label_diskGroup, ui_.coBox_diskGroupList}, settings_.groupsOffered);
    showDisk();

    // This signal comes from the user's choices alone. Values set by showDisk therefore don't
    // raise the question about formatting.
    const auto activated = qOverload<int>(&QComboBox::activated);
    connect(ui_.coBox_hddList, activated, this, &DialogHddCfg::showDisk);
    connect(ui_.coBox_property, activated, this, &DialogHddCfg::attributeChosen);
    connect(ui_.pushButton_apply, &QPushButton::clicked, this, &DialogHddCfg::apply);
    connect(ui_.pushButton_ok, &QPushButton::clicked, this, [this] {
        apply();
        accept();
    });
    connect(ui_.btn_cancel, &QPushButton::clicked, this, &QDialog::reject);
}

CJTHDDInfo* DialogHddCfg::shownDisk()
{
    const QVariant number = ui_.coBox_hddList->currentData();
    return number.isValid() ? settings_.FindHDD(number.toInt()) : nullptr;
}

// Loads from the copy, so whatever was chosen for the former disk without being applied is lost.
void DialogHddCfg::showDisk()
{
    const CJTHDDInfo* disk = shownDisk();
    if (!disk)
        return;
    const struct {
        bool offered;
        const char* text;
        DiskAttribute attribute;
    } attributes[] = {
        {settings_.readWriteOffered, "K6370_RW", DiskAttribute::ReadWrite},
        {settings_.readOnlyOffered, "K6371_R", DiskAttribute::ReadOnly},
        {settings_.redundancyOffered, "K6372_Redundance", DiskAttribute::Redundancy},
        {settings_.backupOffered && disk->hddType == DiskKind::eSata, "K6178_Backup", DiskAttribute::Backup},
    };
    // Built anew for each disk, because backup is offered for eSATA disks only.
    std::vector<Choice> choices;
    for (const auto& each : attributes) {
        if (each.offered)
            choices.push_back({each.text, int(each.attribute)});
    }
    setChoices(ui_.coBox_property, choices);
    setWidgetValue(ui_.coBox_property, int(diskAttribute(*disk)));
    setWidgetValue(ui_.coBox_diskGroupList, disk->group);
}

void DialogHddCfg::attributeChosen()
{
    const CJTHDDInfo* disk = shownDisk();
    if (!disk)
        return;
    const auto chosen = DiskAttribute(ui_.coBox_property->currentData().toInt());
    const DiskAttribute current = diskAttribute(*disk);
    // Only a change to or from backup needs the question: read-only to redundancy passes silently,
    // read-write to backup asks.
    if (chosen == current || (chosen != DiskAttribute::Backup && current != DiskAttribute::Backup))
        return;
    // Refusing puts the disk's values back into both boxes, the group included.
    if (!DARED::MessageBox::Question(this, translated("K4705_Message", this),
                                     translated("K6569_FormatHardDiskTip", this)))
        showDisk();
}

void DialogHddCfg::apply()
{
    CJTHDDInfo* disk = shownDisk();
    if (!disk)
        return;
    // Without a selection the disk has something that the device doesn't offer, and keeps it.
    const QVariant attribute = ui_.coBox_property->currentData();
    if (attribute.isValid() && DiskAttribute(attribute.toInt()) != diskAttribute(*disk))
        setDiskAttribute(*disk, DiskAttribute(attribute.toInt()));
    const QVariant group = ui_.coBox_diskGroupList->currentData();
    if (group.isValid())
        disk->group = group.toInt();
}
