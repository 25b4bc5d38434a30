// The pages for the addresses and names under which the device is found.

#include "page/widgetvalue.h"
#include "platform/base/address.h"
#include "platform/config/network.h"
#include "tests/support.h"

#include <QAbstractButton>
#include <QLineEdit>

namespace {

// Page numbers, which OpenPage takes as its second argument.
constexpr int ipv6 = 151;
constexpr int multicast = 167;
constexpr int bonjour = 168;

using Edits = QMap<QString, QVariant>;

// Sets the widgets named by the keys to their values. QMap runs through its keys in sorted order,
// not as they are written, so a map that lists lied_IPv6Address before ch_DHCP still switches DHCP
// first and fills in the address after it.
void edit(const OpenPage& open, const Edits& edits)
{
    for (auto each = edits.begin(); each != edits.end(); ++each)
        setWidgetValue(open.find<QWidget>(each.key().toLatin1().constData()), each.value());
}

}

class TestAddresses : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Each row holds the URL of the connection, the edits, and the questions expected when the
    // user agrees. A new address or DHCP asks when the device was reached by IPv6; over IPv4 the
    // same edits ask nothing.
    void warnsBeforeItCutsTheConnection_data()
    {
        QTest::addColumn<QString>("url");
        QTest::addColumn<Edits>("edits");
        QTest::addColumn<QStringList>("questions");
        const QString byIpv4 = "bavo://admin@192.168.1.108:9000";
        const QString byIpv6 = "bavo://admin@[2001:db8:1::108]:9000";
        const Edits gateway = {{"lied_strWangguan", "2001:db8:1::9"}};
        const Edits address = {{"lied_IPv6Address", "2001:db8:1::9"}};
        const Edits both = {{"lied_IPv6Address", "2001:db8:1::9"}, {"ch_DHCP", true}};
        QTest::newRow("gateway") << byIpv6 << gateway << QStringList();
        QTest::newRow("address") << byIpv6 << address << QStringList("K6346_ChangeIPTip");
        QTest::newRow("DHCP in place of a new address") << byIpv6 << both << QStringList("K6347_EnableDHCPTip");
        QTest::newRow("connected by IPv4") << byIpv4 << both << QStringList();
    }
    // Saves first with Cancel, which must write nothing, and then with Yes, which must write
    // exactly once.
    void warnsBeforeItCutsTheConnection()
    {
        QFETCH(QString, url);
        QFETCH(Edits, edits);
        QFETCH(QStringList, questions);
        BoxAnswers boxes(QMessageBox::Cancel);
        const OpenPage open(SimulatedDevice::recorder(), ipv6, url.toLatin1().constData());
        const QSignalSpy notices(open.page, &CommonWidget::noteReboot);
        edit(open, edits);
        // Rows without questions skip the cancelled save: it would write at once, and the count of
        // writes below would be 2 instead of 1.
        if (!questions.isEmpty()) {
            open.save();
            QCOMPARE(boxes.texts, questions.mid(0, 1));
            QVERIFY(open.device->calls(JTDeviceIoCode::SetIPv6Cfg).empty());
        }
        // Without this the question of the cancelled save would be counted again after the second
        // one.
        boxes.texts.clear();
        boxes.answer = QMessageBox::Yes;
        open.save();
        QCOMPARE(boxes.texts, questions);
        QCOMPARE(open.device->calls(JTDeviceIoCode::SetIPv6Cfg).size(), std::size_t(1));
        // A reboot is announced exactly in the rows that ask a question.
        QCOMPARE(notices.isEmpty(), questions.isEmpty());
    }

    void checksIpv6Addresses_data()
    {
        QTest::addColumn<bool>("dhcpBefore");
        QTest::addColumn<Edits>("edits");
        QTest::addColumn<QStringList>("complaint");
        // The parameter types let the rows use braced lists, from which the templated operator<<
        // could deduce nothing. A row without a complaint is one whose save must go through.
        const auto row = [](const char* name, bool dhcpBefore, const Edits& edits, const QStringList& complaint = {}) {
            QTest::newRow(name) << dhcpBefore << edits << complaint;
        };
        row("address", false, {{"lied_IPv6Address", "192.168.1.9"}}, {"K6424_IPAddressIllegal"});
        // Two groups without "::" are no complete address. An empty gateway, by contrast, is
        // accepted, and so is an empty DNS server.
        row("gateway", false, {{"lied_strWangguan", "2001:db8"}}, {"K6425_GatewayAddressIllegal"});
        row("no gateway", false, {{"lied_strWangguan", ""}});
        row("DNS with a zone", false, {{"lied_DNS", "fe80::1%3"}}, {"K6426_DNSAddressIllegal"});
        row("secondary DNS", false, {{"lied_StandbyDNS", "::g"}}, {"K6427_StandbyDNSAddressIllegal"});
        row("no DNS", false, {{"lied_DNS", ""}});
        row("DHCP switched on", false, {{"ch_DHCP", true}, {"lied_IPv6Address", ""}, {"lied_strWangguan", ""}});
        row("DHCP left on", true, {{"lied_IPv6Address", ""}, {"lied_strWangguan", ""}});
        // The empty address that passes under DHCP is refused once DHCP is switched off.
        row("DHCP switched off", true, {{"ch_DHCP", false}, {"lied_IPv6Address", ""}}, {"K6424_IPAddressIllegal"});
    }
    void checksIpv6Addresses()
    {
        QFETCH(bool, dhcpBefore);
        QFETCH(Edits, edits);
        QFETCH(QStringList, complaint);
        const auto device = SimulatedDevice::camera();
        auto net = device->stored<CJTNetCfg>(JTDeviceIoCode::GetIPv6Cfg);
        // Just the DHCP flag of the last LAN changes. The copy in net keeps the address for the
        // comparison at the end.
        net.lans.back().dhcpEnable = dhcpBefore;
        device->put(JTDeviceIoCode::GetIPv6Cfg, net);

        const BoxAnswers boxes;
        const OpenPage open(device, ipv6);
        edit(open, edits);
        open.save();
        QCOMPARE(boxes.texts, complaint);
        // Either there is a complaint or the record is written, never both. The address comparison
        // that follows holds in every row: a refused save writes nothing, and the accepted rows
        // touch the address only to clear it under DHCP.
        QCOMPARE(device->calls(JTDeviceIoCode::SetIPv6Cfg).empty(), !complaint.isEmpty());
        // What DHCP assigns stays as read.
        QCOMPARE(device->stored<CJTNetCfg>(JTDeviceIoCode::GetIPv6Cfg).lans.back().ip, net.lans.back().ip);
    }

    // Stores values that are no addresses and then edits the DNS server alone. The check must look
    // at what was edited, not at what was read, or such a record could not be changed on this page
    // at all.
    void storedIpv6AddressesBlockNoOtherEdit()
    {
        const BoxAnswers boxes;
        const auto device = SimulatedDevice::recorder();
        auto net = device->stored<CJTNetCfg>(JTDeviceIoCode::GetIPv6Cfg);
        net.lans.back().ip.clear();
        net.lans.back().gateway = net.ipv6SecondaryDns = "none";
        device->put(JTDeviceIoCode::GetIPv6Cfg, net);
        const OpenPage open(device, ipv6);
        edit(open, {{"lied_DNS", "2001:db8::53"}});
        open.save();
        QCOMPARE(boxes.texts, QStringList());
        QCOMPARE(device->stored<CJTNetCfg>(JTDeviceIoCode::GetIPv6Cfg).ipv6Dns, QString("2001:db8::53"));
    }

    void onlyRefreshWorksWithoutIpv6()
    {
        const auto device = SimulatedDevice::camera();
        const auto net = device->stored<CJTNetCfg>(JTDeviceIoCode::GetIPv6Cfg);
        const OpenPage open(device, ipv6);
        // Lists those of the five widgets that are enabled, in the order written here, so that the
        // result can be compared as a list.
        const auto usable = [&] {
            QStringList names;
            for (const char* name : {"ch_DHCP", "lied_IPv6Address", "lied_DNS", "btn_save", "btn_refresh"}) {
                if (open.find<QWidget>(name)->isEnabled())
                    names << name;
            }
            return names;
        };
        CJTNetCfg unavailable = net;
        unavailable.ipv6Available = false;
        CJTNetCfg withoutLan = net;
        withoutLan.lans.clear();
        // IPv6 can be missing in two ways: the record says so, or it has no LAN. The good record
        // is put back before the click, so the page has to recover through its own refresh button.
        for (const CJTNetCfg& none : {unavailable, withoutLan}) {
            device->put(JTDeviceIoCode::GetIPv6Cfg, none);
            open.page->refreshData();
            QCOMPARE(usable(), QStringList("btn_refresh"));
            device->put(JTDeviceIoCode::GetIPv6Cfg, net);
            open.find<QAbstractButton>("btn_refresh")->click();
            QCOMPARE(usable().size(), 5);
        }
    }

    // The port is what the device holds after the save, shownPort what the field still shows. They
    // differ when nothing was written: the taken port leaves 6000 stored and 9000 in the field.
    void leavesMulticastValuesToTheDevice_data()
    {
        QTest::addColumn<Edits>("edits");
        QTest::addColumn<int>("refusal");
        QTest::addColumn<QString>("address");
        QTest::addColumn<int>("port");
        QTest::addColumn<QString>("shownPort");
        QTest::addColumn<QStringList>("boxes");
        const auto row = [](const char* name, const Edits& edits, int refusal, const char* address, int port,
                            const char* shownPort, const QStringList& boxes = {}) {
            QTest::newRow(name) << edits << refusal << address << port << shownPort << boxes;
        };
        row("other port", {{"lineEdit_port", 7000}}, 0, "239.1.2.3", 7000, "7000");
        // An empty port or address counts as no new value. The stored one stays, and no box
        // appears.
        row("no port", {{"lineEdit_port", ""}}, 0, "239.1.2.3", 6000, "");
        row("no address", {{"MyIpAddr_IP_Addr", ""}}, 0, "239.1.2.3", 6000, "6000");
        row("half an address", {{"MyIpAddr_IP_Addr", "239.1."}}, 0, "239.1.2.3", 6000, "6000",
            {"K6424_IPAddressIllegal"});
        // This is no multicast address, yet it is written without a box: the page checks the form
        // and leaves the range to the device.
        row("address outside the range", {{"MyIpAddr_IP_Addr", "10.0.0.1"}}, 0, "10.0.0.1", 6000, "6000");
        row("taken port", {{"lineEdit_port", 9000}}, 0, "239.1.2.3", 6000, "9000", {"K6555_PortConflicts"});
        row("refused", {{"lineEdit_port", 7000}}, -1, "239.1.2.3", 6000, "7000");
    }
    void leavesMulticastValuesToTheDevice()
    {
        QFETCH(Edits, edits);
        QFETCH(int, refusal);
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), multicast);
        // Set after the page has opened, so that it hits the write of the save below.
        if (refusal)
            open.device->fail(JTDeviceIoCode::SetMulticastCfg, refusal);
        edit(open, edits);
        open.save();
        const auto stored = open.device->stored<CJTMulticastCfg>(JTDeviceIoCode::GetMulticastCfg);
        QTEST(ipToString(stored.address), "address");
        QTEST(stored.port, "port");
        QTEST(boxes.texts, "boxes");
        QTEST(open.find<QLineEdit>("lineEdit_port")->text(), "shownPort");
    }

    // Covers three steps in a row: an empty name is refused before anything is sent, a failed
    // write keeps the edit, and a failed read blocks saving.
    void bonjourNeedsANameAndARead()
    {
        const OpenPage open(SimulatedDevice::recorder(), bonjour);
        auto* name = open.find<QLineEdit>("lineEdit_servername");
        name->clear();
        open.save();
        QCOMPARE(open.note(), QString("K6638_CannotBeNull"));
        QVERIFY(open.device->calls(JTDeviceIoCode::SetBonjourCfg).empty());

        // A single blank is enough of a name to be sent.
        name->setText(" ");
        open.device->fail(JTDeviceIoCode::SetBonjourCfg);
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed"));
        open.save(); // the edit is still there
        QCOMPARE(open.device->stored<CJTBonjourCfg>(JTDeviceIoCode::GetBonjourCfg).serverName, QString(" "));

        // One failed read disables the save button, since there is no record to build on, and the
        // next good read enables it again.
        open.device->fail(JTDeviceIoCode::GetBonjourCfg);
        open.page->refreshData();
        QVERIFY(!open.find<QWidget>("btn_save")->isEnabled());
        open.page->refreshData();
        QVERIFY(open.find<QWidget>("btn_save")->isEnabled());
    }

    // A record stored without a name must not be stuck in the enabled state. Switching off is
    // saved as it is; the name is demanded only for switching on.
    void bonjourWithoutANameCanBeSwitchedOff()
    {
        const auto device = SimulatedDevice::recorder();
        auto stored = device->stored<CJTBonjourCfg>(JTDeviceIoCode::GetBonjourCfg);
        stored.serverName.clear();
        device->put(JTDeviceIoCode::GetBonjourCfg, stored);
        const OpenPage open(device, bonjour);
        const auto isOn = [&] { return device->stored<CJTBonjourCfg>(JTDeviceIoCode::GetBonjourCfg).enable; };
        edit(open, {{"checkBox_enable", false}});
        open.save();
        QVERIFY(!isOn());
        edit(open, {{"checkBox_enable", true}});
        open.save();
        QCOMPARE(open.note(), QString("K6638_CannotBeNull"));
        QVERIFY(!isOn());
    }
};

// The moc output is included here because the class with Q_OBJECT is defined in this source and
// not in a header.
QTEST_MAIN(TestAddresses)
#include "test_addresses.moc"
