/*
 * Edits the mail settings, saves them and has the device send a test mail. On a save, check puts
 * the schedules into the edited record and validates it, and writeRecord then sends it, once for
 * each channel whose schedule has to go. isOff decides which fields are enabled, whether addresses
 * are judged and whether the edits are kept. The test works on its own copy of the draft, which
 * the poller sends again and again until showTest returns false.
 */
#include "pages/network/email.h"

#include <QRegularExpression>

namespace {

// addressFields must return the sender and at least this many receivers, since the loop in the
// constructor indexes it by this number.
constexpr std::size_t shownReceivers = 3;

const QString atom = "[\\w!#$%&'*+/=?^`{|}~-]+";
// Dots may only stand between atoms, so "a..b" fails before the @. The domain needs at least one
// dot and two characters after the last. \z, unlike $, does not accept a line break at the end.
// atom has to be defined above, as constants of a file are initialised in order.
const QRegularExpression addressForm("\\A" + atom + "(\\." + atom + ")*@([A-Za-z0-9-]+\\.)+[A-Za-z0-9-]{2,}\\z");

// A list that is too short gives an empty text, the same as an empty field, so the two compare as
// equal.
QString receiver(const CJTEmailCfg& email, std::size_t index)
{
    const QString* receiver = elementAt(email.receivers, int(index));
    return receiver ? *receiver : QString();
}

// Judges only addresses that differ from before, so that one already stored in an unusual form
// doesn't block a save. Empty ones are allowed.
bool hasWrongAddress(const CJTEmailCfg& edited, const CJTEmailCfg& before)
{
    const auto isWrong = [](const QString& address, const QString& old) {
        return address != old && !address.isEmpty() && !addressForm.match(address).hasMatch();
    };
    bool found = isWrong(edited.sender, before.sender);
    for (std::size_t i = 0; i < shownReceivers; ++i)
        found |= isWrong(receiver(edited, i), receiver(before, i));
    return found;
}

// The page's own record keeps empty receivers, so that each stays with its field.
void dropEmptyReceivers(CJTEmailCfg& email)
{
    auto& all = email.receivers;
    all.erase(std::remove(all.begin(), all.end(), QString()), all.end());
}

const char* outcome(int testState)
{
    switch (testState) {
    case CJTEmailCfg::Sent:
        return "K6306_TestMessageSentSuccessfully";
    case CJTEmailCfg::NoConnection:
        return "K6258_MailConnectFailed";
    case CJTEmailCfg::MailError:
        return "K6308_E-mailError!";
    case CJTEmailCfg::OtherUserTesting:
        return "K6554_OtherUserTesting";
    }
    return "K6307_FailedToSendTestMessage";
}

}

EmailCfg::EmailCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetEmailCfg, parent)
    , hasSchedule_(deviceContext().offers(FunctionOption::EmailSchedule))
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, ui_.pushButton_Refresh);
    ui_.label_TestEmail->hide();
    // isOff takes a hidden switch to mean that mail is on.
    ui_.checkBox_SMTP->setHidden(deviceContext().deviceInfo.isCamera());
    showAll({ui_.line, ui_.widget_2}, hasSchedule_);
    ui_.widget_2->addType(TimerPeriod, "K6235_Enable", {"checkBox_enable_0", "checkBox_enable_1"});
    ui_.widget_2->edit([this] { return &draft().schedules; });

    ui_.lineEdit_Port->setRange(0, 65500);
    for (LineEditByLimit* edit : {ui_.lineEdit_SMTP, ui_.lineEdit_UserName, ui_.lineEdit_Password, ui_.lineEdit_Theme})
        edit->setCharLength(63);
    for (LineEditByLimit* edit : addressFields())
        edit->setCharLength(deviceContext().offers(FunctionOption::LongEmail) ? 63 : 31);

    using Email = CJTEmailCfg;
    fields.bind(ui_.checkBox_SMTP, &Email::smtpEnable);
    fields.bind(ui_.lineEdit_SMTP, &Email::serverName);
    fields.bind(ui_.lineEdit_Port, &Email::port);
    fields.bind(ui_.checkBox_SSL, &Email::sslEnable);
    fields.bind(ui_.lineEdit_UserName, &Email::userName);
    fields.bind(ui_.lineEdit_Password, &Email::password);
    fields.bind(ui_.lineEdit_Sender, &Email::sender);
    fields.bind(ui_.lineEdit_Theme, &Email::title);
    fields.bind(ui_.cb_snapinterval, &Email::snapInterval);
    for (std::size_t i = 0; i < shownReceivers; ++i) {
        // Field 0 is the sender, hence the + 1. A receiver is an element of a list that may be too
        // short, so storing makes room first: the third field (i = 2) grows an empty list to 3,
        // with two empty receivers before it. The maximum keeps receivers beyond those shown.
        fields.bindValue(addressFields()[i + 1],
                         [i](const Email& email) { return receiver(email, i); },
                         [i](Email& email, const QVariant& address) {
                             email.receivers.resize(std::max(email.receivers.size(), i + 1));
                             email.receivers[i] = address.toString();
                         });
    }
    fields.showWhen(&Email::snapIntervalOffered, {ui_.label_snapinterval, ui_.cb_snapinterval});

    connect(ui_.checkBox_SMTP, &QCheckBox::toggled, this, &EmailCfg::updateEnabled);
    connect(ui_.pushButton_EmailTest, &QPushButton::clicked, this, &EmailCfg::startTest);
}

std::vector<LineEditByLimit*> EmailCfg::addressFields() const
{
    return {ui_.lineEdit_Sender, ui_.lineEdit_Receiver1, ui_.lineEdit_Receiver2, ui_.lineEdit_Receiver3};
}

void EmailCfg::fill()
{
    std::vector<Choice> intervals;
    for (int interval : record().snapIntervals)
        intervals.push_back({QString::number(interval) + " {K3554_Second}", interval});
    // The choices must be there before the base class fills the fields, or the stored interval
    // would have no entry to select.
    setChoices(ui_.cb_snapinterval, intervals);
    RecordPage::fill();
    // The record has just been read, so it agrees with the device again.
    mayDiffer_ = false;
    ui_.widget_2->showSingle();
    updateEnabled();
}

// A camera sends mail without a switch for it.
bool EmailCfg::isOff() const
{
    // isHidden tells whether the switch itself was hidden. isVisible would also be false while the
    // page is not on screen.
    return !ui_.checkBox_SMTP->isHidden() && !ui_.checkBox_SMTP->isChecked();
}

void EmailCfg::updateEnabled()
{
    enableAll({ui_.lineEdit_SMTP, ui_.lineEdit_Port, ui_.checkBox_SSL, ui_.lineEdit_UserName, ui_.lineEdit_Password,
               ui_.lineEdit_Sender, ui_.lineEdit_Theme, ui_.lineEdit_Receiver1, ui_.lineEdit_Receiver2,
               ui_.lineEdit_Receiver3, ui_.cb_snapinterval}, !isOff());
}

bool EmailCfg::check(CJTEmailCfg& edited)
{
    // Comes before the test for mail being off, because changed schedules are saved in that case
    // too.
    if (hasSchedule_) {
        ui_.widget_2->storeInto(edited.schedules);
        if (ui_.widget_2->showDisorder(edited.schedules, record().schedules)) {
            warn("K4705_Message", "K4754_ErrMsgAboutTime");
            return false;
        }
    }
    if (!isOff()) {
        // Those that were wrong while mail was off come into force.
        const bool wasOn = ui_.checkBox_SMTP->isHidden() || record().smtpEnable;
        // Compared with an empty record, every address that is filled in counts as changed and is
        // judged.
        if (hasWrongAddress(edited, wasOn ? record() : CJTEmailCfg())) {
            inform("K4705_Message", "K8542_EmailAddressInvalid");
            return false;
        }
    } else {
        // With mail off, only the switch and the schedules are saved, and other edits give way to
        // the stored values. The schedules are set aside first because the next line overwrites
        // them.
        const auto schedules = edited.schedules;
        edited = record();
        edited.smtpEnable = false;
        edited.schedules = schedules;
    }
    return true;
}

int EmailCfg::writeRecord(int channel, CJTEmailCfg& email)
{
    // Empty receivers are dropped from a copy, so that the caller's record keeps each receiver at
    // the position of its field.
    CJTEmailCfg sent = email;
    if (!isOff())
        dropEmptyReceivers(sent);
    if (!hasSchedule_)
        return RecordPage::writeRecord(channel, sent);

    // The device takes one channel's schedule at a time. That of the channel shown comes last.
    const auto send = [&](int each) {
        sent.editChannel = each;
        const int result = RecordPage::writeRecord(channel, sent);
        // After a timeout nobody knows whether the device took the schedule. The flag then makes
        // the next save send all channels, until one gets through or the page is read again.
        mayDiffer_ |= result == DeviceResult::TimedOut;
        return result;
    };
    const int shown = ui_.widget_2->channel();
    for (const auto& [each, week] : record().schedules) {
        // With channel 0 shown and only channel 2 of 0 to 3 changed, 2 is sent and then 0. When
        // the device may differ, 1, 2 and 3 all go before 0.
        if (each == shown || (sent.schedules[each] == week && !mayDiffer_))
            continue;
        // The first failure ends the save. Channels sent before it are already in the page's
        // record, so a second attempt can skip them.
        if (const int result = send(each))
            return result;
        // The next may be refused, and a later save compares with what the device has.
        amend([&, number = each](CJTEmailCfg& stored) { stored.schedules[number] = sent.schedules[number]; });
    }
    const int result = send(shown);
    // Only success clears the flag, and by then every channel in doubt has been sent. Any other
    // result leaves it as it was.
    mayDiffer_ &= result != DeviceResult::Ok;
    return result;
}

void EmailCfg::startTest()
{
    if (!isLoaded()) {
        inform("K4705_Message", outcome(0));
        return;
    }
    // The fields are stored in a copy, so a test neither needs a save nor changes the draft.
    CJTEmailCfg shown = draft();
    fields.store(shown);
    dropEmptyReceivers(shown);
    failedPolls_ = 0;
    setTesting(true);
    // The function holds copies of the handle and the settings and so needs nothing from the page.
    // Each poll sends the same request with the full settings, and the answer comes back in the
    // same record.
    poller_.start([device = deviceHandle, shown] {
        Answer<CJTEmailCfg> answer{0, shown};
        answer.result = JTDeviceIoControl(device, JTDeviceIoCode::TestEmail, &answer.record, &answer.record);
        return answer;
    }, [this](const auto& answer) { return showTest(answer); });
}

// True while the test goes on.
bool EmailCfg::showTest(const Answer<CJTEmailCfg>& answer)
{
    constexpr int mostFailures = 3; // in a row
    failedPolls_ = answer.isOk() ? 0 : failedPolls_ + 1;
    // One good answer sets the count back to 0, so two failures, a good answer and another failure
    // still go on. The third failure in a row ends the test.
    if (answer.isOk() ? answer.record.testState == CJTEmailCfg::Testing : failedPolls_ < mostFailures)
        return true;
    setTesting(false);
    inform("K4705_Message", outcome(answer.isOk() ? answer.record.testState : 0));
    return false;
}

void EmailCfg::setTesting(bool on)
{
    ui_.groupBox_Email->setEnabled(!on);
    ui_.label_TestEmail->setVisible(on);
}
