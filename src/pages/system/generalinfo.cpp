/*
 * Edits the device's general settings as one record. load reads that record and the disks, fill
 * first lists the languages, video standards and compressions that the record offers and then sets
 * the bound fields, and check puts the daylight saving settings back and asks before some of the
 * changes are sent. The flag restarts_ carries what check found over to saved, which either
 * announces the reboot or reads the page anew.
 */
#include "pages/system/generalinfo.h"

#include "pages/system/dstcfg.h"

namespace {

constexpr int hostNameBytes = 63;

// By the device's number of the language.
const char* const languageNames[] = {
    "English",  "简体中文",  "繁體中文", "Italiano",   "Spanish",     "Japanese",    "Русский",   "Francais",
    "Deutscher", "Português", "Türkçe",   "Polski",     "Romanian",    "Hungarian",   "Finnish",   "Estonian",
    "Korean",   "فارسی",     "Dansk",    "Bulgaria",   "Arabic",      "Hebrew",      "Ελλάδα",    "ภาษาไทย",
    "Česky",    "Croatian",  "Serbian",  "Albanian",   "Macedonian",  "Montenegrin", "Slovenian", "Dutch",
};

const std::vector<Choice> dateFormats = {{"K6099_Format1", 0}, {"K6100_Format2", 1}, {"K6101_Format3", 2}};
const std::vector<Choice> separators = {{"K6102_Separator1", 0}, {"K6103_Separator2", 1}, {"K6104_Separator3", 2}};
const std::vector<Choice> timeFormats = {{"K6105_Hour24", 0}, {"K6106_Hour12", 1}};
const std::vector<Choice> fullDiskActions = {{"K3534_Stop", 0}, {"K6107_Overwrite", 1}};
const std::vector<Choice> videoStandards = {{"PAL", 0}, {"NTSC", 1}, {"SECAM", 2}};
const std::vector<Choice> compressions = {{"H.264", 0}, {"H.265", 1}};
const std::vector<Choice> previewStrategies = {{"K6110_RealPriority", 0}, {"K6111_SmoothPriority", 1}};

// Each names itself, whatever language the client speaks.
void listLanguages(QComboBox* box, const std::vector<int>& languages)
{
    constexpr int portuguese = 9; // has variants, of which the client names one
    box->clear();
    for (const int language : languages) {
        // The numbers come from the device, and one outside the table would index past its end.
        // With 32 names, 0 to 31 pass and 32 is left out of the box.
        if (language < 0 || language >= int(std::size(languageNames)))
            continue;
        box->addItem(languageNames[language], language);
        if (language == portuguese)
            setTextKey(box, box->count() - 1, languageNames[language]);
    }
}

}

generalInfo::generalInfo(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetGeneralCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btnSave, ui_.btnRefresh);
    setChoices(ui_.cbDateFormat, dateFormats);
    setChoices(ui_.cbSeparator, separators);
    setChoices(ui_.cbTimeFormat, timeFormats);
    setChoices(ui_.cbFullDisk, fullDiskActions);
    setChoices(ui_.comboxPreviewStrategy, previewStrategies);
    ui_.lineEditLoackNum->setRange(0, 998);
    ui_.lineEditWaitTime->setRange(0, 60);
    ui_.btnDaylightSetting->setEnabled(false);

    const CJTDeviceInfo& device = deviceContext().deviceInfo;
    if (device.isCamera() || device.deviceType == 104)
        setTextKey(ui_.labelFullDisk, "K6089_OnStorageFull");
    ui_.lineEditLoackNum->setEnabled(!device.isCamera());
    showAll({ui_.labelWaitTime, ui_.lineEditWaitTime, ui_.labelTimeUnit}, !device.isCamera());
    showAll({ui_.labelVideoFormat, ui_.cbVideoFormat}, device.analogChannelCount > 0);
    showAll({ui_.labelPreviewStrategy, ui_.comboxPreviewStrategy},
            deviceContext().offers(FunctionOption::PreviewStrategy));

    using General = CJTGeneralCfg;
    fields.bindText(ui_.lineEditHostName, &General::hostName, hostNameBytes);
    fields.bind(ui_.lineEditLoackNum, &General::deviceNumber);
    fields.bind(ui_.cbLanguage, &General::language);
    fields.bind(ui_.cbVideoFormat, &General::videoStandard);
    fields.bind(ui_.cbDateFormat, &General::dateFormat);
    fields.bind(ui_.cbSeparator, &General::dateSeparator);
    fields.bind(ui_.cbTimeFormat, &General::timeFormat);
    // The flag lies one level deeper, inside dst, where a plain member pointer can't reach it.
    fields.bind(ui_.checkBoxDaylight, [](auto& general) -> auto& { return general.dst.enable; });
    fields.bind(ui_.lineEditWaitTime, &General::autoLogoutMinutes);
    fields.bind(ui_.cbFullDisk, &General::overwriteWhenFull);
    fields.bind(ui_.m_cbEncode, &General::compression);
    fields.bind(ui_.comboxPreviewStrategy, &General::previewStrategy);
    fields.bind(ui_.checkBoxShowSmartDetection, &General::smartDisplayEnable);
    fields.bind(ui_.checkBoxShowSmartTrack, &General::smartTrackEnable);
    fields.showWhen(&General::hostNameOffered, {ui_.labelHostName, ui_.lineEditHostName});
    fields.showWhen(&General::smartDisplayOffered, {ui_.checkBoxShowSmartDetection});
    fields.showWhen(&General::smartTrackOffered, {ui_.checkBoxShowSmartTrack});
    fields.showWhen([](const General& general) { return general.h264Offered || general.h265Offered; },
                    {ui_.m_encodeLabel, ui_.m_cbEncode});

    // Drops a leading zero as soon as another character follows: "07" becomes "7", while a lone
    // "0" stays. textEdited isn't sent for setText, so the handler doesn't call itself.
    connect(ui_.lineEditLoackNum, &QLineEdit::textEdited, this, [this](const QString& text) {
        if (text.size() > 1 && text.startsWith('0'))
            ui_.lineEditLoackNum->setText(text.mid(1));
    });
    connect(ui_.btnDaylightSetting, &QPushButton::clicked, this, [this] {
        DSTCfg dialog(dst_, this);
        run(dialog);
    });
}

bool generalInfo::load()
{
    CJTGeneralCfg general;
    // The record is replaced only after both reads have succeeded. If the disks can't be read, the
    // former record stays.
    if (read(JTDeviceIoCode::GetGeneralCfg, general) || read(JTDeviceIoCode::GetHDDCfg, disks_))
        return false;
    setRecord(general);
    return true;
}

void generalInfo::fill()
{
    const CJTGeneralCfg& general = record();
    // The boxes get their entries before RecordPage::fill, because a value can be selected only
    // once it is listed.
    listLanguages(ui_.cbLanguage, general.languages);
    setChoices(ui_.cbVideoFormat, offered(videoStandards, general.videoStandardMask));
    // Builds a mask whose bit numbers are the values in compressions. The shift binds before the
    // "or": H.265 alone gives 2, both together give 1 | 2 = 3.
    setChoices(ui_.m_cbEncode, offered(compressions, quint32(general.h264Offered | general.h265Offered << 1)));
    RecordPage::fill();
    // A newly read record replaces daylight saving edits that weren't saved.
    dst_ = general.dst;
    // Off since the constructor, because dst_ holds nothing from the device before the first fill.
    ui_.btnDaylightSetting->setEnabled(true);
    // With no disk present, or an empty list, there is nothing to fill up and the box is disabled.
    ui_.cbFullDisk->setEnabled(std::any_of(disks_.disks.begin(), disks_.disks.end(),
                                           [](const CJTHDDInfo& disk) { return disk.isPresent(); }));
}

bool generalInfo::check(CJTGeneralCfg& edited)
{
    // An empty name is never sent. The one on record takes its place.
    if (edited.hostName.isEmpty())
        edited.hostName = record().hostName;
    // The check box on the page decides about enable, and dst_ holds the rest. Copying dst_ into
    // edited first would overwrite what the user has just ticked.
    dst_.enable = edited.dst.enable;
    edited.dst = dst_;

    // Kept in a member because saved needs it later and is passed nothing. If the compression
    // changes as well, the user is asked twice, and either refusal stops the save.
    restarts_ = edited.language != record().language || edited.videoStandard != record().videoStandard;
    if (restarts_ && !confirm("", "K6112_ChangeVideoFormatTip"))
        return false;
    return edited.compression == record().compression || confirm("", "K6113_NeedRestartDevice");
}

void generalInfo::saved()
{
    // A device that is restarting can't answer, so the page is read again only when no restart is
    // expected.
    if (restarts_)
        Q_EMIT noteReboot();
    else
        refreshData();
}
