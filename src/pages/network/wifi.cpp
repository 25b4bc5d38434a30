/*
 * Edits the device's wireless settings and lists the networks that come with the same record.
 * refreshData() reads the record in the background and keeps the result in answer_; only then does
 * it run the base refresh, for which load() hands over that answer instead of asking the device
 * again. fill() shows the record and sets which fields can be edited. The search button asks the
 * device nothing: it lists the networks of the record last read, and a chosen row gives its SSID
 * to the field.
 */
#include "pages/network/wifi.h"

#include "page/emptylist.h"
#include "page/readonlytable.h"
#include "pages/network/adapterstate.h"

#include <QHeaderView>

namespace {

constexpr int readingTimeoutMs = 20000;

// The index is the number in the record: auth 4 is shown as "wpa2". Number 0 has an empty text, so
// it looks the same as an unknown number.
constexpr const char* securities[] = {"", "open", "wep", "wpa1", "wpa2"};
constexpr const char* signalKeys[] = {"", "K6368_Better", "K6314_Good", "K6367_Low", "K6315_Lowest"};

// Numbers that we don't know have no name.
template <class Names>
const char* nameOf(int number, const Names& names)
{
    const auto* name = elementAt(names, number);
    return name ? *name : "";
}

}

WIFI::WIFI(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetWifiCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.PushButton_Save, ui_.PushButton_Refresh);
    ui_.LineEdit_Password->setCharLength(63);
    setUpReadOnlyTable(ui_.TableView_WIFI, {"SSID", "K6305_Auth", "K6416_SignalStrength"});
    sayWhenEmpty(ui_.TableView_WIFI, EmptyList::NotSearched);
    QHeaderView* columns = ui_.TableView_WIFI->horizontalHeader();
    columns->setSectionResizeMode(QHeaderView::Interactive);
    columns->resizeSection(0, 300);
    columns->resizeSection(1, 120);

    fields.bind(ui_.CheckBox_Enable, &CJTWifiCfg::enable);
    fields.bind(ui_.CheckBox_DHCP, &CJTWifiCfg::dhcp);
    fields.bind(ui_.LineEdit_SSID, &CJTWifiCfg::ssid);
    fields.bind(ui_.LineEdit_Password, &CJTWifiCfg::password);
    fields.bindAddress(ui_.MyIpAddr_IP, &CJTWifiCfg::ipAddress);
    fields.bindAddress(ui_.MyIpAddr_SubMask, &CJTWifiCfg::subnetMask);
    fields.bindAddress(ui_.MyIpAddr_Gateway, &CJTWifiCfg::gateway);

    connect(ui_.CheckBox_Enable, &QCheckBox::toggled, this, &WIFI::enableFields);
    // enableFields() expects the state of the enable box, so the new DHCP state that the signal
    // carries is not passed on.
    connect(ui_.CheckBox_DHCP, &QCheckBox::toggled, this, [this] { enableFields(ui_.CheckBox_Enable->isChecked()); });
    connect(ui_.PushButton_Search, &QPushButton::clicked, this, &WIFI::showNetworks);
    for (const auto chosen : {&QTableWidget::cellClicked, &QTableWidget::cellActivated})
        connect(ui_.TableView_WIFI, chosen, this, &WIFI::takeNetwork);
}

void WIFI::refreshData()
{
    // A call during a running read is dropped, so there is one read at a time.
    if (!deviceHandle || reading_)
        return;
    // Shared by the reading task and the slot below, so it lives until the last of them is gone.
    const auto answer = std::make_shared<Answer<CJTWifiCfg>>();
    reading_ = DARED::BusyLoading::animate(
        this, this,
        [answer, read = reading<CJTWifiCfg>(this, JTDeviceIoCode::GetWifiCfg, {}, readingTimeoutMs)] {
            *answer = read();
            return answer->result;
        });
    // reading_ is emptied so that the next refresh isn't turned away, and answer_ is set before
    // the base refresh because load() takes the record from it.
    connect(reading_, &DARED::BusyLoading::returned, this, [this, answer] {
        reading_ = nullptr;
        answer_ = *answer;
        RecordPage::refreshData();
    });
}

bool WIFI::load()
{
    if (answer_.isOk())
        setRecord(answer_.record);
    return answer_.isOk();
}

void WIFI::fill()
{
    // The check boxes must have the record's values first, as enableFields() reads them.
    RecordPage::fill();
    setTextKey(ui_.Label_CurState, adapterStateKey(record().state));
    enableFields(ui_.CheckBox_Enable->isChecked());
}

// What the device was asked for before is out of date.
void WIFI::saved()
{
    // Deleting it empties the QPointer, without which refreshData() would return at once, and cuts
    // the connection that would have brought the old answer.
    delete reading_;
    refreshData();
}

void WIFI::enableFields(bool on)
{
    // Switching wireless off by hand takes DHCP off too, while filling keeps the value from the
    // record. Unchecking the box calls this method once more, which then finds nothing left to
    // uncheck.
    if (!on && !filling())
        ui_.CheckBox_DHCP->setChecked(false);
    enableAll({ui_.CheckBox_DHCP, ui_.LineEdit_Password}, on);
    enableAll({ui_.MyIpAddr_IP, ui_.MyIpAddr_SubMask, ui_.MyIpAddr_Gateway}, on && !ui_.CheckBox_DHCP->isChecked());
}

// Those that the device found when the page was read.
void WIFI::showNetworks()
{
    if (!isLoaded())
        return noteError("K6404_OperationFail");
    std::vector<std::vector<TableCell>> rows;
    for (const CJTWifi& network : record().networks)
        rows.push_back({network.ssid, QString(nameOf(network.auth, securities)),
                        TableCell::key(nameOf(network.signal, signalKeys))});
    showRows(ui_.TableView_WIFI, rows);
    sayWhenEmpty(ui_.TableView_WIFI, EmptyList::NothingFound);
}

void WIFI::takeNetwork(int row)
{
    // Column 0 is where showNetworks() puts the SSID. The password stays as it was typed.
    ui_.LineEdit_SSID->setText(ui_.TableView_WIFI->item(row, 0)->text());
}
