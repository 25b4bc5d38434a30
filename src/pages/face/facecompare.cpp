#include "pages/face/facecompare.h"

#include "dialogs/copychannels.h"
#include "pages/face/choosedatabase.h"

namespace {

Linkage shownLinkage(const FaceCompareRecord& record)
{
    Linkage linkage = record.actions;
    linkage.schedule = scheduleFromCgi(record.schedule);
    LinkageAbility& ability = linkage.ability;
    ability.schedule = ability.interval = true;
    // A comparison has no such actions, whatever else the device can do.
    for (const auto action : {&LinkageAbility::tour, &LinkageAbility::snap, &LinkageAbility::smartFill,
                              &LinkageAbility::warningLight, &LinkageAbility::whistle, &LinkageAbility::whistleSchedule,
                              &LinkageAbility::whiteLightDeterrence, &LinkageAbility::autoTrack})
        ability.*action = false;
    ability.snapIntervalRange = {};
    return linkage;
}

}

smarteventfacecompare::smarteventfacecompare(QWidget* parent)
    : PicturePage(CgiItem::FaceCompare, AnyChannel, parent)
{
    using Compare = FaceCompareRecord;
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.groupBox, ui_.groupBox_link, ui_.btn_save});
    const std::pair<const char*, const char*> texts[] = {
        {"label_period", "K7039_ArmDisarmPeriod"}, {"cb_alarmout", "K7040_AlarmOutput"},
        {"cb_record", "K7041_RecordChannel"},      {"label_intervalUint", "K7042_Second"},
        {"label_outputDelayUint", "K7042_Second"}, {"label_recordDelayUint", "K7042_Second"},
        {"label_smartLighttime", "K7042_Second"},  {"label_beepTime", "K7042_Second"}};
    for (const auto& [name, text] : texts)
        setTextKey(ui_.groupBox_link->findChild<QWidget*>(name), text);
    ui_.groupBox_link->setScheduleText("{K6458_TimePeriods}");
    setChoices(ui_.cb_modeselection,
               {{"K7032_RegularMode", Compare::Known}, {"K7033_StrangerMode", Compare::Stranger}});
    setChoices(ui_.cb_subtype, {{"K0019_All", 0}, {"K6350_BlockedSites", 1}, {"K6351_TrustedSites", 2}});
    ui_.lineEdit_similarity->setRange(0, 100);
    createVideoPanel(ui_.labelPreview);

    fields.bind(ui_.lineEdit_similarity, &Compare::similarity);
    fields.bind(ui_.cb_modeselection, &Compare::mode);
    fields.bind(ui_.cb_subtype, &Compare::subtype);
    fields.showWhen(&Compare::compareOptionsOffered,
                    {ui_.label_similarity, ui_.lineEdit_similarity, ui_.label_modeselection, ui_.cb_modeselection,
                     ui_.label_subtype, ui_.cb_subtype});
    connect(ui_.cb_modeselection, qOverload<int>(&QComboBox::currentIndexChanged), this,
            &smarteventfacecompare::updateSubtype);
    connect(ui_.pushButton, &QPushButton::clicked, this, &smarteventfacecompare::chooseDatabases);
}

void smarteventfacecompare::fill()
{
    PicturePage::fill();
    ui_.groupBox_link->showLinkage(shownLinkage(record()));
}

// Strangers are on no list.
void smarteventfacecompare::updateSubtype()
{
    const bool strangers = ui_.cb_modeselection->currentData() == FaceCompareRecord::Stranger;
    if (strangers && !filling())
        ui_.cb_subtype->setCurrentIndex(0);
    ui_.cb_subtype->setEnabled(!strangers);
}

void smarteventfacecompare::chooseDatabases()
{
    std::vector<FaceCompareDatabase> offered = draft().databases;
    offered.resize(std::min(offered.size(), std::size_t(FaceCompareRecord::MostDatabases)));
    choosedatabase dialog(offered, this);
    if (run(dialog))
        draft().databases = dialog.databases();
}

bool smarteventfacecompare::check(FaceCompareRecord& edited)
{
    const Linkage actions = ui_.groupBox_link->linkage();
    edited.actions.link = actions.link;
    edited.actions.link.ptzLinks = cgiPtzLinks(actions.link.ptzLinks);
    return !refusePeriods(scheduleToCgi(actions.schedule, edited.schedule));
}

void smarteventfacecompare::copy()
{
    FaceCompareRecord source = draft();
    fields.store(source);
    if (check(source))
        copyToChannels(this, channel, sameKindAs(channel),
                       copyRecord(*this, [&](FaceCompareRecord& target, int) { target = source; }));
}
