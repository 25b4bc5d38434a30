/*
 * Edits the time servers, the port and the update interval. A record with exactly one server gets
 * a single host field; others get a box of servers and a field for the custom one. fill() rebuilds
 * the box before the base class shows the record, and check() accepts changed names only in plain
 * ASCII. restoreDefaults() writes to the device directly, past check().
 */
#include "pages/network/ntp.h"

#include "pages/network/plaintext.h"

#include <QEvent>

NtpCfg::NtpCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetNtpCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, ui_.pushButton_Refresh);
    for (LineEditByLimit* number : {ui_.lineEdit_Port, ui_.lineEdit_Update})
        number->setRange(0, 65535);

    fields.bind(ui_.checkBox_Ntp, &CJTNtpCfg::ntpEnable);
    fields.bind(ui_.comboBox_Host, &CJTNtpCfg::curNtpId);
    fields.bind(ui_.lineEdit_Port, &CJTNtpCfg::port);
    fields.bind(ui_.lineEdit_Update, &CJTNtpCfg::updateInterval);
    fields.bindValue(ui_.lineEdit_Host,
                     [](const CJTNtpCfg& ntp) { return ntp.servers.empty() ? QString() : ntp.servers[0].domainName; },
                     [](CJTNtpCfg& ntp, const QVariant& host) { ntp.servers.at(0).domainName = host.toString(); });
    // Tied to the server whose id is Custom, wherever it is in the list. Without one the field is
    // empty and storing changes nothing.
    fields.bindValue(ui_.lineEdit_Custom,
                     [](const CJTNtpCfg& ntp) {
                         const CJTNtpInfo* custom = findBy(ntp.servers, &CJTNtpInfo::ntpId, CJTNtpInfo::Custom);
                         return custom ? custom->domainName : QString();
                     },
                     [](CJTNtpCfg& ntp, const QVariant& host) {
                         for (CJTNtpInfo& server : ntp.servers) {
                             if (server.ntpId == CJTNtpInfo::Custom)
                                 server.domainName = host.toString();
                         }
                     });
    // An empty list isn't one server either, so it gets the layout with the box.
    const auto hasOne = [](const CJTNtpCfg& ntp) { return ntp.servers.size() == 1; };
    fields.showWhen(hasOne, {ui_.label_Host_2, ui_.lineEdit_Host});
    fields.showWhen([hasOne](const CJTNtpCfg& ntp) { return !hasOne(ntp); },
                    {ui_.label_Host, ui_.comboBox_Host, ui_.label_Custom, ui_.lineEdit_Custom, ui_.pushButton_Default});
    // Both layouts would be visible at once until a record has been read.
    showAll({ui_.label_Host_2, ui_.lineEdit_Host}, false);

    connect(ui_.comboBox_Host, qOverload<int>(&QComboBox::currentIndexChanged), this, &NtpCfg::updateEnabled);
    connect(ui_.pushButton_Default, &QPushButton::clicked, this, &NtpCfg::restoreDefaults);
    updateEnabled();
}

void NtpCfg::fill()
{
    {
        // Clearing and adding items moves the current index, which would call updateEnabled() on a
        // half-filled box.
        const QSignalBlocker quiet(ui_.comboBox_Host);
        ui_.comboBox_Host->clear();
        for (const CJTNtpInfo& server : record().servers)
            ui_.comboBox_Host->addItem(server.domainName, server.ntpId);
        nameCustomServer();
    }
    // The items must be there by now, because the binding selects the current server among them.
    RecordPage::fill();
    updateEnabled();
}

// The names of the others are the device's.
void NtpCfg::nameCustomServer()
{
    const int custom = ui_.comboBox_Host->findData(CJTNtpInfo::Custom);
    if (custom >= 0)
        ui_.comboBox_Host->setItemText(custom, translated("K6316_Custom"));
}

void NtpCfg::changeEvent(QEvent* event)
{
    RecordPage::changeEvent(event);
    if (event->type() == QEvent::LanguageChange)
        nameCustomServer();
}

void NtpCfg::updateEnabled()
{
    // The field can be edited only while the custom server is the one chosen.
    ui_.lineEdit_Custom->setEnabled(ui_.comboBox_Host->currentData() == CJTNtpInfo::Custom);
}

bool NtpCfg::check(CJTNtpCfg& edited)
{
    // Compares the servers pairwise, which needs the record's list to be at least as long; the
    // fields change names but add no servers. A name that the device already had passes whatever
    // it contains, while a new "host`1" is refused.
    const bool isPlain = std::equal(edited.servers.begin(), edited.servers.end(), record().servers.begin(),
                                    [](const CJTNtpInfo& server, const CJTNtpInfo& before) {
                                        return server.domainName == before.domainName || isPlainText(server.domainName);
                                    });
    if (!isPlain)
        noteError("K6562_EnterNumbersEnglishTip");
    return isPlain;
}

void NtpCfg::restoreDefaults()
{
    if (record().servers.empty())
        return;
    // Starts from the record and not from the fields, so unsaved edits are dropped and the server
    // names stay.
    CJTNtpCfg defaults = record();
    defaults.ntpEnable = false;
    // The standard port of NTP.
    defaults.port = 123;
    defaults.updateInterval = 10;
    defaults.curNtpId = defaults.servers[0].ntpId;
    // The new read brings the defaults into the fields; if writing fails they stay as they are.
    if (noteDone(writeRecord(channel, defaults)))
        readAnew();
}
