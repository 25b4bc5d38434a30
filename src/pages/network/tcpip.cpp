#include "pages/network/tcpip.h"

#include "platform/kit/dialogs.h"

#include <set>

namespace {

constexpr int AutoDnsOff = 1;
constexpr int AutoDnsOn = 2;

const std::vector<Choice> connectionTypes = {
    {"K6609_10MHalfDuplex", 0},   {"K6610_10MFullDuplex", 1},    {"K6611_100MHalfDuplex", 2},
    {"K6612_100MFullDuplex", 3},  {"K6613_1000MHalfDuplex", 4},  {"K6614_1000MFullDuplex", 5},
    {"K6608_AutoNegotiation", 6}, {"K6615_10000MFullDuplex", 12},
};
const std::vector<Choice> poeModes = {{"K6785_VLAN", 0}, {"K6786_SWITCH", 1}, {"K6787_HUB", 2}};
const std::vector<Choice> transferModes = {
    {"K6401_QualityPreferred", 0}, {"K6402_FluencyPreferred", 1}, {"K6344_Adaptive", 2}};

QString firstThreeOctets(const QString& address)
{
    return address.section('.', 0, 2);
}

// Where the user says which DNS servers the device asks.
bool namesServers(const LanEntry& lan)
{
    return lan.autoDns != AutoDnsOn;
}

// Null when there is none. What has not changed can't be the user's fault.
const char* addressFault(const LanEntry& lan, const LanEntry& before)
{
    // An address that DHCP left unused comes into force without it.
    const auto isWrong = [&](QString LanEntry::*address) {
        return (lan.*address != before.*address || before.dhcpEnable) && !isValidIpv4(lan.*address);
    };
    if (!lan.dhcpEnable
        && (isWrong(&LanEntry::ip) || isWrong(&LanEntry::mask)
            || (!lan.gateway.isEmpty() && isWrong(&LanEntry::gateway))))
        return "K6424_IPAddressIllegal";

    const bool isChanged = lan.ip != before.ip || lan.innerIp != before.innerIp || lan.dhcpEnable != before.dhcpEnable;
    if (lan.innerIpOffered && isChanged
        && firstThreeOctets(lan.ip) == firstThreeOctets(ipToString(lan.innerIp)))
        return "K6182_IPConfilict";
    return nullptr;
}

}

TcpIp::TcpIp(QWidget* parent)
    : AddressPage(JTDeviceIoCode::GetNetCfg, parent)
{
    setUp(ui_, ui_.labelNote, ui_.Button_Save, ui_.Button_Refresh);
    setChoices(ui_.ComboBox_Fluency, transferModes);
    for (LineEditByLimit* port : {ui_.LineEdit_HttpPort, ui_.LineEdit_TcpPort, ui_.lineEdit_httpsPort,
                                  ui_.LineEdit_RTSP_Port})
        port->setRange(0, 65535); // 0 is refused; correcting it would restart the device with a port nobody chose
    showAll({ui_.btn_checked}, deviceContext().offers(FunctionOption::IpConflictTest));
    showAll({ui_.label_ethType, ui_.cb_ethType}, deviceContext().offers(FunctionOption::EthernetType));
    showAll({ui_.label_httpsPort, ui_.lineEdit_httpsPort}, deviceContext().offers(FunctionOption::Https));
    showAll({ui_.labelPOEMode, ui_.comboBoxPOEMode}, deviceContext().offers(FunctionOption::PoeMode));

    using Net = CJTNetCfg;
    fields.bind(ui_.ComboBox_LanDefault, &Net::defaultRouteLan);
    fields.bind(ui_.MyIpAddr_DNS, &Net::dns);
    fields.bind(ui_.MyIpAddr_Secondary_DNS, &Net::secondaryDns);
    fields.bind(ui_.CheckBox_Qos, &Net::qosEnable);
    fields.bind(ui_.ComboBox_Fluency, &Net::qosMode);
    fields.bind(ui_.LineEdit_MaxUser, &Net::maxUsers);
    fields.bind(ui_.LineEdit_RTSP_URL, &Net::rtspUrl);
    for (const Port& port : ports())
        fields.bind(port.edit, port.number);
    fields.showWhen([](const Net& net) { return net.lans.size() > 1; },
                    {ui_.Label_Lan, ui_.ComboBox_Lan, ui_.Label_DefaultRoute, ui_.ComboBox_LanDefault});
    fields.showWhen(&Net::dnsOffered, {ui_.Label_DNS, ui_.MyIpAddr_DNS});
    fields.showWhen(&Net::secondaryDnsOffered, {ui_.Label_Secondary_DNS, ui_.MyIpAddr_Secondary_DNS});
    fields.showWhen(&Net::qosOffered, {ui_.CheckBox_Qos, ui_.ComboBox_Fluency});
    fields.showWhen(&Net::httpPortOffered, {ui_.Label_HttpPort, ui_.LineEdit_HttpPort});
    fields.showWhen(&Net::tcpPortOffered, {ui_.Label_TcpPort, ui_.LineEdit_TcpPort});
    fields.showWhen(&Net::maxUsersOffered, {ui_.Label_MaxUser, ui_.LineEdit_MaxUser});
    fields.showWhen(&Net::rtspOffered, {ui_.GroupBox_RTSP});
    fields.showWhen([](const Net& net) {
        return net.qosOffered || net.httpPortOffered || net.tcpPortOffered || net.maxUsersOffered;
    }, {ui_.GroupBox_Tcp});

    lanFields_.bind(ui_.LineEdit_MAC, &LanEntry::mac);
    lanFields_.bind(ui_.MyIpAddr_IP_Addr, &LanEntry::ip);
    lanFields_.bind(ui_.MyIpAddr_Sub_Net_Mask, &LanEntry::mask);
    lanFields_.bind(ui_.MyIpAddr_Gateway, &LanEntry::gateway);
    lanFields_.bind(ui_.CheckBox_DCHP, &LanEntry::dhcpEnable);
    lanFields_.bind(ui_.cb_ethType, &LanEntry::ethType);
    lanFields_.bind(ui_.comboBoxPOEMode, &LanEntry::poeMode);
    lanFields_.bindValue(ui_.MyIpAddr_InnerIp, [](const LanEntry& lan) { return ipToString(lan.innerIp); },
                         [](LanEntry& lan, const QVariant& address) {
                             if (isValidIpv4(address.toString()))
                                 lan.innerIp = stringToIp(address.toString());
                         });
    lanFields_.bindValue(ui_.CheckBox_AutoDNS, [](const LanEntry& lan) { return lan.autoDns == AutoDnsOn; },
                         [](LanEntry& lan, const QVariant& on) {
                             if (lan.autoDns)
                                 lan.autoDns = on.toBool() ? AutoDnsOn : AutoDnsOff;
                         });
    lanFields_.showWhen(&LanEntry::dhcpOffered, {ui_.CheckBox_DCHP});
    lanFields_.showWhen(&LanEntry::innerIpOffered, {ui_.Label_InnerIP, ui_.MyIpAddr_InnerIp});
    lanFields_.showWhen(&LanEntry::autoDns, {ui_.labelAutoDNS, ui_.CheckBox_AutoDNS});

    connect(ui_.ComboBox_Lan, qOverload<int>(&QComboBox::currentIndexChanged), this, [this](int index) {
        keepInnerIp();
        const CJTNetCfg before = draft();
        fields.store(draft());
        shareCommon(draft(), before);
        showLan(index);
    });
    connect(ui_.CheckBox_DCHP, &QCheckBox::toggled, this, [this](bool on) {
        if (!on)
            ui_.CheckBox_AutoDNS->setChecked(false);
        updateEnabled();
    });
    connect(ui_.CheckBox_AutoDNS, &QCheckBox::toggled, this, &TcpIp::updateEnabled);
    connect(ui_.CheckBox_Qos, &QCheckBox::toggled, this, &TcpIp::updateEnabled);
    connect(ui_.btn_checked, &QPushButton::clicked, this, &TcpIp::testForConflict);
}

std::vector<TcpIp::Port> TcpIp::ports() const
{
    return {{ui_.LineEdit_HttpPort, &CJTNetCfg::httpPort},
            {ui_.LineEdit_TcpPort, &CJTNetCfg::tcpPort},
            {ui_.lineEdit_httpsPort, &CJTNetCfg::httpsPort},
            {ui_.LineEdit_RTSP_Port, &CJTNetCfg::rtspPort}};
}

bool TcpIp::load()
{
    ui_.Button_Save->setHidden(isWebDevice());
    return AddressPage::load();
}

void TcpIp::fill()
{
    std::vector<Choice> names;
    for (int i = 0; i < int(record().lans.size()); ++i)
        names.push_back({"{LAN%1=" + QString::number(i + 1) + "}", i});
    setChoices(ui_.ComboBox_Lan, names);
    setChoices(ui_.ComboBox_LanDefault, names);
    const QSignalBlocker quiet(ui_.ComboBox_Lan);
    ui_.ComboBox_Lan->setCurrentIndex(0);
    AddressPage::fill();
    unfinishedInnerIp_.reset();
    showLan(0);
}

void TcpIp::showLan(int index)
{
    const auto find = [index](CJTNetCfg& net) {
        return index >= 0 && index < int(net.lans.size()) ? &net.lans[std::size_t(index)] : nullptr;
    };
    lanFields_.showPart(draft(), find, [this](const LanEntry& lan) {
        const std::vector<Choice> types = offered(connectionTypes, lan.ethTypeMask);
        quint32 current = 0;
        setBit(current, lan.ethType, lanFields_.part(draft()));
        setChoices(ui_.cb_ethType, types.empty() ? offered(connectionTypes, current) : types);
        ui_.cb_ethType->setEnabled(!types.empty());
        setChoices(ui_.comboBoxPOEMode, offered(poeModes, lan.poeModeMask));
    });
    const LanEntry* lan = lanFields_.part(draft());
    if (unfinishedInnerIp_ && lan && lan->innerIpOffered)
        ui_.MyIpAddr_InnerIp->setText(*unfinishedInnerIp_);
    updateEnabled();
}

// The device has one of these for all LANs, though it reports them with each.
void TcpIp::shareCommon(CJTNetCfg& net, CJTNetCfg before) const
{
    const LanEntry* shown = lanFields_.part(net);
    if (!shown)
        return;
    const LanEntry lan = *shown;
    const LanEntry old = *lanFields_.part(before);
    for (LanEntry& each : net.lans) {
        if (lan.autoDns != old.autoDns && each.autoDns)
            each.autoDns = lan.autoDns;
        if (lan.innerIp != old.innerIp && each.innerIpOffered)
            each.innerIp = lan.innerIp;
        if (lan.poeMode != old.poeMode && testBit(each.poeModeMask, lan.poeMode))
            each.poeMode = lan.poeMode;
    }
}

// The record has no place for an address that isn't finished.
void TcpIp::keepInnerIp()
{
    const LanEntry* lan = lanFields_.part(draft());
    if (!lan || !lan->innerIpOffered)
        return;
    const QString typed = ui_.MyIpAddr_InnerIp->text();
    unfinishedInnerIp_ = isValidIpv4(typed) ? std::nullopt : std::optional(typed);
}

// Stays with the one shown if it can.
void TcpIp::showLanWith(const std::function<bool(const LanEntry&)>& field)
{
    const auto& lans = draft().lans;
    const LanEntry* shown = lanFields_.part(draft());
    const auto found = std::find_if(lans.begin(), lans.end(), field);
    if (found != lans.end() && !(shown && field(*shown)))
        ui_.ComboBox_Lan->setCurrentIndex(int(found - lans.begin()));
}

void TcpIp::updateEnabled()
{
    const bool dhcp = ui_.CheckBox_DCHP->isChecked();
    enableAll({ui_.MyIpAddr_IP_Addr, ui_.MyIpAddr_Sub_Net_Mask, ui_.MyIpAddr_Gateway}, !dhcp);
    ui_.CheckBox_AutoDNS->setEnabled(dhcp);
    enableAll({ui_.MyIpAddr_DNS, ui_.MyIpAddr_Secondary_DNS}, !ui_.CheckBox_AutoDNS->isChecked());
    ui_.CheckBox_Qos->setEnabled(record().qosEditable);
    ui_.ComboBox_Fluency->setEnabled(record().qosEditable && ui_.CheckBox_Qos->isChecked());
}

void TcpIp::testForConflict()
{
    const QString address = ui_.MyIpAddr_IP_Addr->text();
    if (!isValidIpv4(address)) {
        inform("", "K6424_IPAddressIllegal");
        return;
    }
    const auto* test = DARED::BusyLoading::animate(this, this, [device = deviceHandle, address] {
        CJTTestIPConflict question;
        question.address = stringToIp(address);
        if (JTDeviceIoControl(device, JTDeviceIoCode::TestIPConflict, &question, &question, 3000))
            return -1;
        return int(question.conflict);
    });
    connect(test, &DARED::BusyLoading::returned, this, &TcpIp::showConflict);
}

void TcpIp::showConflict(int result)
{
    if (result < 0)
        inform("K2356_Fail", "K6404_OperationFail");
    else
        inform("", result ? "K6809_Conflict" : "K6810_NoConflict");
}

bool TcpIp::check(CJTNetCfg& edited)
{
    restarts_ = false;
    shareCommon(edited, draft());
    for (std::size_t i = 0; i < edited.lans.size(); ++i) {
        if (edited.lans[i].dhcpEnable)
            keepAssigned(edited.lans[i], record().lans[i]);
    }
    if (!edited.qosEnable)
        edited.qosMode = record().qosMode;
    if (!edited.lans.empty() && std::none_of(edited.lans.begin(), edited.lans.end(), namesServers)) {
        edited.dns = record().dns;
        edited.secondaryDns = record().secondaryDns;
    }
    return portsAreValid() && sharedAddressesAreValid(edited) && addressesAreValid(edited) && confirmPorts(edited)
        && confirmAddresses(edited) && confirmPoeMode(edited);
}

bool TcpIp::portsAreValid()
{
    std::multiset<int> taken;
    for (const Port& port : ports())
        taken.insert(port.edit->text().toInt());
    for (const Port& port : ports()) {
        const int number = port.edit->text().toInt();
        if (number == record().*port.number)
            continue;
        if (number == 0) {
            noteError("K6638_CannotBeNull");
            port.edit->setFocus();
            return false;
        }
        if (taken.count(number) > 1) {
            inform("", "K6555_PortConflicts");
            return false;
        }
    }
    return true;
}

// They may have been typed beside a LAN that is no longer shown.
bool TcpIp::sharedAddressesAreValid(const CJTNetCfg& edited)
{
    keepInnerIp();
    if (unfinishedInnerIp_) {
        showLanWith([](const LanEntry& lan) { return lan.innerIpOffered; });
        return !refuseAddress(ui_.MyIpAddr_InnerIp);
    }
    for (const auto& [field, server] : {std::pair(ui_.MyIpAddr_DNS, &CJTNetCfg::dns),
                                        std::pair(ui_.MyIpAddr_Secondary_DNS, &CJTNetCfg::secondaryDns)}) {
        if (edited.*server == record().*server || (edited.*server).isEmpty() || isValidIpv4(edited.*server))
            continue;
        showLanWith(namesServers);
        return !refuseAddress(field);
    }
    return true;
}

bool TcpIp::addressesAreValid(const CJTNetCfg& edited)
{
    for (int i = 0; i < int(edited.lans.size()); ++i) {
        if (const char* fault = addressFault(edited.lans[std::size_t(i)], record().lans[std::size_t(i)])) {
            ui_.ComboBox_Lan->setCurrentIndex(i);
            inform("", fault);
            return false;
        }
    }
    return true;
}

bool TcpIp::confirmPorts(const CJTNetCfg& edited)
{
    const std::vector<Port> all = ports();
    restarts_ = std::any_of(all.begin(), all.end(),
                            [&](const Port& port) { return edited.*port.number != record().*port.number; });
    return !restarts_ || confirm("K4604_LbWarning", "K6600_ChangePortTip");
}

// A change of address cuts the client off when it came by that address.
bool TcpIp::confirmAddresses(const CJTNetCfg& edited)
{
    if (connectedByIpv6())
        return true;
    for (std::size_t i = 0; i < edited.lans.size(); ++i) {
        const LanEntry& lan = edited.lans[i];
        const LanEntry& before = record().lans[i];
        const bool onDefaultRoute = edited.lans.size() < 2 || record().defaultRouteLan == int(i);
        if (!confirmReconnect("K4604_LbWarning", onDefaultRoute && (lan.ip != before.ip || lan.mask != before.mask),
                              lan.dhcpEnable && !before.dhcpEnable))
            return false;
    }
    return true;
}

bool TcpIp::confirmPoeMode(const CJTNetCfg& edited)
{
    if (std::equal(edited.lans.begin(), edited.lans.end(), record().lans.begin(),
                   [](const LanEntry& a, const LanEntry& b) { return a.poeMode == b.poeMode; }))
        return true;
    return restarts_ = confirm("K4604_LbWarning", "K6784_POETip");
}

void TcpIp::saved()
{
    if (!restarts_)
        return AddressPage::saved();
    JTDeviceIoControl(deviceHandle, JTDeviceIoCode::RebootDevice, nullptr, nullptr);
    Q_EMIT noteReboot();
}
