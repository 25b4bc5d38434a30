#include "pages/network/accesscontrol.h"

#include "page/readonlytable.h"

namespace {

constexpr int AddressesPerList = 64;
constexpr int EntryRole = Qt::UserRole;

using Entry = CJTIpAccessInfo;

QString addressText(const Entry& entry)
{
    switch (entry.kind) {
    case Entry::IPv4:
        return ipToString(entry.ipv4);
    case Entry::IPv6:
        return ipv6ToString(entry.ipv6);
    }
    return {};
}

// Zeros alone stand for a field that is not filled in; "::" is typed on purpose.
bool isBlank(QString address)
{
    bool isNumber = false;
    return address.remove('.').remove(':').toInt(&isNumber) == 0 && isNumber;
}

bool isSameAddress(const Entry& a, const Entry& b)
{
    return a.kind == b.kind && (a.kind == Entry::IPv4 ? a.ipv4 == b.ipv4 : a.ipv6 == b.ipv6);
}

}

AccessControlCfg::AccessControlCfg(QWidget* parent)
    : RecordPage(JTDeviceIoCode::GetAccessControlCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.pushButton_Save, ui_.pushButton_Refresh);
    enableWhenRead({ui_.comboBox_Type, ui_.lineEdit_Ip, ui_.IP, ui_.tableView_Ip, ui_.pushButton_Add,
                    ui_.pushButton_Save});
    enableWithRow(ui_.tableView_Ip, {ui_.pushButton_Delete});
    ui_.lineEdit_Ip->setCharLength(40);
    ui_.lineEdit_Ip->hide();
    setChoices(ui_.comboBox_Type, {{"K6350_BlockedSites", Entry::Blocked}, {"K6351_TrustedSites", Entry::Allowed}});
    ui_.comboBox_Type->setCurrentIndex(0);

    connect(ui_.comboBox_Type, qOverload<int>(&QComboBox::currentIndexChanged), this, [this] { refreshData(); });
    connect(ui_.pushButton_Add, &QPushButton::clicked, this, &AccessControlCfg::addAddress);
    connect(ui_.pushButton_Delete, &QPushButton::clicked, this, &AccessControlCfg::deleteAddresses);
}

bool AccessControlCfg::load()
{
    ui_.tableView_Ip->clearSelection(); // nothing of a list that can't be read is deleted
    return RecordPage::load();
}

void AccessControlCfg::fill()
{
    lists_ = record();
    ui_.lineEdit_Ip->setVisible(lists_.ipv6Offered);
    ui_.IP->setVisible(!lists_.ipv6Offered);
    ui_.lineEdit_Ip->clear();
    ui_.IP->clear();
    showAddresses();
}

void AccessControlCfg::showAddresses()
{
    const int type = ui_.comboBox_Type->currentIndex();
    QTableWidget* table = ui_.tableView_Ip;
    setTextKey(table->horizontalHeaderItem(0), type == Entry::Blocked ? "K6251_IPBlocked" : "K6354_IPAllowed");
    table->setRowCount(0);
    for (std::size_t i = 0; i < lists_.entries.size(); ++i) {
        if (lists_.entries[i].listType != type)
            continue;
        auto* item = new QTableWidgetItem(addressText(lists_.entries[i]));
        item->setData(EntryRole, int(i));
        table->insertRow(table->rowCount());
        table->setItem(table->rowCount() - 1, 0, item);
    }
}

QLineEdit* AccessControlCfg::addressField() const
{
    return lists_.ipv6Offered ? static_cast<QLineEdit*>(ui_.lineEdit_Ip) : ui_.IP;
}

// False, with the reason shown, when what was typed is no address for this list.
bool AccessControlCfg::addAddress()
{
    const QString text = addressField()->text();
    Entry added;
    added.listType = ui_.comboBox_Type->currentIndex();
    if (isValidIpv4(text)) {
        added.ipv4 = stringToIp(text);
    } else if (lists_.ipv6Offered && isValidIpv6(text)) {
        added.kind = Entry::IPv6;
        added.ipv6 = ipv6FromString(text);
    } else {
        noteError("K6424_IPAddressIllegal");
        return false;
    }
    if (isBlank(text))
        return true;

    const auto& entries = lists_.entries;
    const auto known = std::find_if(entries.begin(), entries.end(),
                                    [&](const Entry& each) { return isSameAddress(each, added); });
    if (known != entries.end()) {
        const bool isHere = known->listType == added.listType;
        noteError(isHere                              ? "this"
                  : known->listType == Entry::Allowed ? "K6355_IPAllowllowableList"
                                                      : "K6356_IPProhibitiveList");
        if (isHere)
            addressField()->clear();
        return isHere;
    }
    if (lists_.count(added.kind, added.listType) >= AddressesPerList) {
        noteError("K6353_IPIsFull");
        return false;
    }
    lists_.entries.push_back(added);
    addressField()->clear();
    showAddresses();
    ui_.tableView_Ip->scrollToBottom();
    return true;
}

void AccessControlCfg::deleteAddresses()
{
    std::vector<int> chosen;
    for (const QTableWidgetItem* item : ui_.tableView_Ip->selectedItems())
        chosen.push_back(item->data(EntryRole).toInt());
    std::sort(chosen.rbegin(), chosen.rend());
    for (const int entry : chosen)
        lists_.entries.erase(lists_.entries.begin() + entry);
    showAddresses();
}

bool AccessControlCfg::check(CJTAccessControlCfg& edited)
{
    // An address that was typed and not added is meant as well.
    if (!addressField()->text().isEmpty() && !addAddress())
        return false;
    edited = lists_;
    return true;
}
