/*
 * Shows the account of one provider at a time and lets the device test it. Each choice in the box
 * carries the type of its entry, and showEntry uses that type to find the entry in the draft and
 * put the fields on it. A test goes from startTest, which sends the fields as they are, to the
 * poller, which hands each answer to showTest until that returns false. Between the two calls of
 * setTesting the page is locked.
 */
#include "pages/network/ddns.h"

#include <map>

// For entries that the device sends without a name. Others are not offered.
static const std::map<int, QString> providerNames = {
    {0, "Oray DDNS"},   {2, "CN99 DDNS"},       {3, "DynDNS DDNS"},
    {5, "NO-IP DDNS"}, {6, "Quillomark DDNS"}, {7, "Farvel DDNS"},
};

DdnsCfg::DdnsCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetDDNSCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, ui_.pushButton_Refresh);
    for (LineEditByLimit* edit : {ui_.lineEdit_DomainName, ui_.lineEdit_UserName, ui_.lineEdit_Password})
        edit->setCharLength(63);
    ui_.btn_ddnstest->setVisible(deviceContext().offers(FunctionOption::DdnsTest));

    entryFields_.bind(ui_.checkBox_DDNS, &CJTDDNSInfo::enable);
    entryFields_.bind(ui_.lineEdit_DomainName, &CJTDDNSInfo::domainName);
    entryFields_.bind(ui_.lineEdit_UserName, &CJTDDNSInfo::userName);
    entryFields_.bind(ui_.lineEdit_Password, &CJTDDNSInfo::password);

    connect(ui_.comboBox_Type, qOverload<int>(&QComboBox::currentIndexChanged), this, &DdnsCfg::showEntry);
    connect(ui_.btn_ddnstest, &QPushButton::clicked, this, &DdnsCfg::startTest);
}

void DdnsCfg::fill()
{
    RecordPage::fill();
    QComboBox* types = ui_.comboBox_Type;
    // The choice is remembered by type and not by position, which may change when the list is
    // built anew.
    const QVariant before = types->currentData();
    {
        // Clearing and adding change the current index, and each change would call showEntry on a
        // half-built list. It is called once below instead.
        const QSignalBlocker quiet(types);
        types->clear();
        for (const CJTDDNSInfo& entry : record().entries) {
            const auto known = providerNames.find(entry.type);
            if (!entry.name.isEmpty())
                types->addItem(entry.name, entry.type);
            else if (known != providerNames.end())
                types->addItem(known->second, entry.type);
        }
        // On the first load nothing was chosen before, and the box stays on its first entry.
        if (before.isValid())
            setWidgetValue(types, before);
    }
    showEntry();
}

void DdnsCfg::showEntry()
{
    const QVariant type = ui_.comboBox_Type->currentData();
    const bool shown = entryFields_.showPart(draft(), [type](CJTDDNSCfg& ddns) {
        // An empty box has no valid type. Then there is no entry to show, and the fields are
        // disabled.
        return type.isValid() ? findBy(ddns.entries, &CJTDDNSInfo::type, type.toInt()) : nullptr;
    });
    enableAll({ui_.checkBox_DDNS, ui_.lineEdit_DomainName, ui_.lineEdit_UserName, ui_.lineEdit_Password}, shown);
}

void DdnsCfg::startTest()
{
    if (!deviceHandle)
        return noteError("K6488_TestFailed");
    const std::pair<QLineEdit*, const char*> needed[] = {{ui_.lineEdit_DomainName, "K6434_DomainNameInvalid"},
                                                         {ui_.lineEdit_UserName, "K1003_DevUserEmpty"},
                                                         {ui_.lineEdit_Password, "K6457_PasswordIsNotEmpty"}};
    for (const auto& [edit, message] : needed) {
        if (edit->text().isEmpty())
            return noteError(message);
    }

    CJTDDNSTESTInfo test;
    // Starts from the entry in the draft, so that members without a field, such as the type, go
    // along. The fields are then laid over this copy, and the draft stays as it is.
    if (const CJTDDNSInfo* entry = entryFields_.part(draft()))
        static_cast<CJTDDNSInfo&>(test) = *entry;
    entryFields_.storeInto(test);
    if (write(JTDeviceIoCode::StartDDNSTest, test) != DeviceResult::Ok)
        return noteError("K6488_TestFailed");
    noteProgress("K6268_TestPleaseWait");
    setTesting(true);
    poller_.start(reading<CJTDDNSTESTInfo>(this, JTDeviceIoCode::PollDDNSTest),
                  [this](const auto& answer) { return showTest(answer); });
}

// True while the test goes on.
bool DdnsCfg::showTest(const Answer<CJTDDNSTESTInfo>& answer)
{
    enum State { Waiting, Running, Succeeded, Failed };
    // An answer that could not be read counts as a failed test, so that the page is unlocked again
    // when the device is gone.
    const int state = answer.isOk() ? answer.record.state : Failed;
    if (state == Waiting || state == Running)
        return true;
    setTesting(false);
    if (state == Failed)
        noteError("K6488_TestFailed");
    else
        noteSuccess(state == Succeeded ? "K6487_TestOK" : "");
    return false;
}

void DdnsCfg::setTesting(bool on)
{
    enableAll({ui_.groupBox_DDNS, ui_.btn_ddnstest, ui_.pushButton_Save, ui_.pushButton_Refresh}, !on);
}
