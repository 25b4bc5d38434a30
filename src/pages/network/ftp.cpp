/*
 * Edits the FTP servers for recordings and pictures, one at a time, each with its upload schedule.
 * The type box holds positions in the record's entries, and showEntry puts both the fields and the
 * schedule on the chosen entry of the draft. For a save, check takes the schedule over and looks
 * for disorder in all entries, not just the one shown. Copying a schedule to other channels starts
 * from the record, while a test takes what is in the fields.
 */
#include "pages/network/ftp.h"

#include "dialogs/copychannels.h"

namespace {

const QString forbidden = "\\/:*?\"<>|";

// What an edit has put in, in whatever way.
QString inserted(const QString& before, const QString& after)
{
    const auto common = [](auto a, auto aEnd, auto b, auto bEnd) {
        return int(std::mismatch(a, aEnd, b, bEnd).first - a);
    };
    const int start = common(after.begin(), after.end(), before.begin(), before.end());
    // Leaves out the shared start, so that no character is counted on both sides. From "aa" to
    // "aaa" the start is 2, the end 0 and the result "a".
    const int end = common(after.rbegin(), after.rend() - start, before.rbegin(), before.rend() - start);
    return after.mid(start, after.size() - start - end);
}

}

FTPcfg::FTPcfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetFtpCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, ui_.pushButton_Refresh);
    for (LineEditByLimit* edit : {ui_.lineEdit_Host, ui_.lineEdit_UserName, ui_.lineEdit_Dir})
        edit->setCharLength(63);
    ui_.lineEdit_Port->setRange(21, 65535);
    ui_.lineEdit_Size->setRange(0, 65535);
    ui_.pushButton_Copy->setVisible(deviceContext().deviceInfo.channelCount() > 1);

    const bool hasAlarm = !deviceContext().offers(FunctionOption::FtpWithoutAlarm);
    ui_.schedule->offerAll();
    ui_.schedule->addType(TimerPeriod, "K6240_Standard", {"checkBox_Normal1", "checkBox_Normal2"}, "label_Normal");
    ui_.schedule->addType(MotionPeriod, hasAlarm ? "K6202_MD" : "K3504_Event", {"checkBox_Event1", "checkBox_Event2"},
                          "label_Event");
    if (hasAlarm)
        ui_.schedule->addType(AlarmPeriod, "K0631_Alarm", {"checkBox_Alarm1", "checkBox_Alarm2"}, "label_Alarm");
    // Asks for the entry at each call, as it changes with the type box. Without an entry there is
    // no schedule to edit.
    ui_.schedule->edit([this] {
        CJTFtpInfo* entry = entryFields_.part(draft());
        return entry ? &entry->guards : nullptr;
    });

    entryFields_.bind(ui_.checkBox_FTP, &CJTFtpInfo::enable);
    entryFields_.bind(ui_.lineEdit_Host, &CJTFtpInfo::serverName);
    entryFields_.bind(ui_.lineEdit_Port, &CJTFtpInfo::port);
    entryFields_.bind(ui_.checkBox_Anonymity, &CJTFtpInfo::anonymous);
    entryFields_.bind(ui_.lineEdit_UserName, &CJTFtpInfo::userName);
    entryFields_.bind(ui_.lineEdit_Password, &CJTFtpInfo::password);
    entryFields_.bind(ui_.lineEdit_Dir, &CJTFtpInfo::directory);
    entryFields_.bind(ui_.lineEdit_Size, &CJTFtpInfo::fileLength);

    connect(ui_.comboBox_Type, qOverload<int>(&QComboBox::currentIndexChanged), this, &FTPcfg::showEntry);
    for (QCheckBox* box : {ui_.checkBox_FTP, ui_.checkBox_Anonymity})
        connect(box, &QCheckBox::toggled, this, &FTPcfg::updateEnabled);
    // textEdited comes only from the user and before textChanged, so directory_ still holds the
    // old text when filterDirectory runs.
    connect(ui_.lineEdit_Dir, &QLineEdit::textEdited, this, &FTPcfg::filterDirectory);
    // Reads the field and not the signal's argument, which would still be the refused text after
    // filterDirectory has put the old one back.
    connect(ui_.lineEdit_Dir, &QLineEdit::textChanged, this,
            [this] { directory_ = ui_.lineEdit_Dir->text(); });
    connect(ui_.pushButton_Copy, &QPushButton::clicked, this, qOverload<>(&FTPcfg::copySchedule));
    connect(ui_.pushButton_Test, &QPushButton::clicked, this, &FTPcfg::test);
    updateEnabled();
}

void FTPcfg::fill()
{
    RecordPage::fill();
    std::vector<Choice> types;
    for (const CJTFtpInfo& entry : record().entries) {
        // The position in the record, not in the box: when entry 0 is of another type and is left
        // out, the first choice carries 1.
        const int position = int(&entry - record().entries.data());
        if (entry.type == CJTFtpInfo::Records)
            types.push_back({"K6377_RecordFTP", position});
        else if (entry.type == CJTFtpInfo::Pictures)
            types.push_back({"K6378_PictureFTP", position});
    }
    // An empty box has index -1, which becomes the first entry.
    const int before = std::max(0, ui_.comboBox_Type->currentIndex());
    setChoices(ui_.comboBox_Type, types);
    const QSignalBlocker quiet(ui_.comboBox_Type);
    // Falls back to the first choice when the list has become shorter. The signal is blocked
    // because showEntry is called below in any case, also when the index stays the same.
    ui_.comboBox_Type->setCurrentIndex(before < int(types.size()) ? before : 0);
    showEntry();
}

int FTPcfg::shownEntry() const
{
    const QVariant position = ui_.comboBox_Type->currentData();
    return position.isValid() ? position.toInt() : -1;
}

void FTPcfg::showEntry()
{
    // Must come before showPart: the schedule finds its entry through entryFields_, so later its
    // edits would go to the newly chosen one.
    ui_.schedule->keepEdits();
    entryFields_.showPart(draft(), [i = shownEntry()](CJTFtpCfg& ftp) { return elementAt(ftp.entries, i); });
    ui_.schedule->showSingle();
    updateEnabled();
}

void FTPcfg::updateEnabled()
{
    const CJTFtpInfo* entry = entryFields_.part(draft());
    // on implies that there is an entry, and the last line relies on this when it reads the type.
    const bool on = entry && ui_.checkBox_FTP->isChecked();
    ui_.checkBox_FTP->setEnabled(entry);
    enableAll({ui_.lineEdit_Host, ui_.lineEdit_Port, ui_.checkBox_Anonymity, ui_.lineEdit_Dir, ui_.pushButton_Test},
              on);
    // An anonymous login needs neither name nor password.
    enableAll({ui_.lineEdit_UserName, ui_.lineEdit_Password}, on && !ui_.checkBox_Anonymity->isChecked());
    ui_.lineEdit_Size->setEnabled(on && entry->type == CJTFtpInfo::Records);
}

// Refuses what brings in a character that no directory may have. Those that the device has stored may stay.
void FTPcfg::filterDirectory(const QString& text)
{
    const QString added = inserted(directory_, text);
    if (std::none_of(added.begin(), added.end(), [](QChar c) { return forbidden.contains(c); }))
        return;
    // Taken before setText, which moves the cursor to the end. After a ":" typed behind the b of
    // "abc", the cursor is at 3 and goes back to 2.
    const int cursor = ui_.lineEdit_Dir->cursorPosition() - added.size();
    ui_.lineEdit_Dir->setText(directory_);
    ui_.lineEdit_Dir->setCursorPosition(cursor);
    noteError("{K6477_FilenameContainTip}\\ / : * ? \" < > |");
}

bool FTPcfg::check(CJTFtpCfg& edited)
{
    CJTFtpInfo* entry = entryFields_.part(edited);
    if (!entry) {
        noteError("K0645_SaveFailed");
        return false;
    }
    // The schedule is not among the bound fields, so it has to be put into the record here, before
    // the order is checked.
    ui_.schedule->storeInto(entry->guards);
    if (!ui_.schedule->isInOrder() || showDisorder(edited)) {
        warn("K4705_Message", "K4754_ErrMsgAboutTime");
        return false;
    }
    return true;
}

void FTPcfg::saved()
{
    // The next edit is compared with what has been saved, also when the page can't be read again.
    ui_.schedule->showSingle();
    RecordPage::saved();
}

bool FTPcfg::showDisorder(const CJTFtpCfg& edited)
{
    // An entry that is not shown may be in disorder too. The type box then switches to it, so that
    // the user sees what the warning is about.
    for (std::size_t i = 0; i < edited.entries.size(); ++i) {
        if (ui_.schedule->showDisorder(edited.entries[i].guards, record().entries.at(i).guards)) {
            setWidgetValue(ui_.comboBox_Type, int(i));
            return true;
        }
    }
    return false;
}

void FTPcfg::copySchedule()
{
    const int entry = shownEntry();
    const int source = ui_.schedule->channel();
    const CJTFtpInfo* shown = entryFields_.part(draft());
    UploadSchedule::Schedules schedules = shown ? shown->guards : UploadSchedule::Schedules();
    ui_.schedule->storeInto(schedules);
    // Without a schedule for this channel there is nothing to copy, and at(from) in the other
    // copySchedule would throw. The local schedules serve only this check; what is copied comes
    // from the record.
    if (schedules.count(source))
        copySaved(*this, source, {}, [=](int channel) { return copySchedule(entry, source, channel); });
}

bool FTPcfg::copySchedule(int entry, int from, int to)
{
    // Holds the week by value, since it is used again below to change the record that it came
    // from.
    const auto copyIn = [=, week = record().entries.at(std::size_t(entry)).guards.at(from)](CJTFtpCfg& ftp) {
        ftp.entries.at(std::size_t(entry)).guards[to] = week;
    };
    CJTFtpCfg copied = record();
    copyIn(copied);
    // The change goes to a copy first. The page's record gets it only once the device has accepted
    // it, so after a failure the two still agree.
    if (writeRecord(channel, copied) != DeviceResult::Ok) {
        noteError(copyFailure(to));
        return false;
    }
    amend(copyIn);
    noteSuccess("K0646_SaveSuccess");
    return true;
}

// Tests what is shown, saved or not.
void FTPcfg::test()
{
    const CJTFtpInfo* shown = entryFields_.part(draft());
    if (!deviceHandle || !shown)
        return;
    // A copy of the entry with the fields laid over it, so that the test leaves the draft
    // unchanged.
    CJTFtpInfo server = *shown;
    entryFields_.storeInto(server);
    const auto* test = DARED::BusyLoading::animate(this, this, [device = deviceHandle, server]() mutable {
        return writeConfig(device, JTDeviceIoCode::TestFtp, server);
    });
    connect(test, &DARED::BusyLoading::returned, this, &FTPcfg::showTest);
}

void FTPcfg::showTest(int result)
{
    constexpr const char* outcomes[] = {"K6309_FTPServerAvailable", "K6259_ServerConnectionFails",
                                        "K6311_UserPwderror!"};
    // The result is an index into the texts: 0 is success, 1 a failed connection and 2 a wrong
    // user or password. Others, such as 3, get the general message.
    const auto* known = elementAt(outcomes, result);
    inform("K4705_Message", known ? *known : "K6310_FTPServerUnavailable");
}
