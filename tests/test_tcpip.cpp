/*
 * Checks the network settings page against a simulated device: which questions a save asks, when
 * it is refused, and what ends up in the stored configuration. A case is built from functions: a
 * Device alters the configuration before the page is opened, and an Edit then works on the widgets
 * of the open page. After the save, a test reads the configuration back, counts the commands that
 * the device received, or looks at the message boxes and the note on the page. Edits run in the
 * order given, since the LAN fields belong to the LAN chosen at that moment.
 */
#include "platform/base/background.h"
#include "platform/config/network.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>

using Edit = std::function<void(const OpenPage&)>;
using Device = std::function<void(CJTNetCfg&)>;
Q_DECLARE_METATYPE(Edit)
Q_DECLARE_METATYPE(Device)

namespace {

constexpr int page = 150;
constexpr auto GetNetCfg = JTDeviceIoCode::GetNetCfg;

// setText replaces the text in one step and asks no validator, so half an address gets in as well.
// The returned function keeps just the two pointers, so both strings have to outlive it, as
// literals do.
Edit type(const char* field, const char* text)
{
    return [=](const OpenPage& open) { open.find<QLineEdit>(field)->setText(text); };
}

// As a user types, in place of what the field holds.
Edit typeKeys(const char* field, const QString& text)
{
    return [=](const OpenPage& open) {
        auto* edit = open.find<QLineEdit>(field);
        QApplication::setActiveWindow(open.page);
        edit->setFocus();
        edit->selectAll();
        // With everything selected, one Delete empties the field. An empty text then sends no
        // further key and leaves it empty.
        QTest::keyClick(edit, Qt::Key_Delete);
        QTest::keyClicks(edit, text);
    };
}

Edit choose(const char* box, int index)
{
    return [=](const OpenPage& open) { open.find<QComboBox>(box)->setCurrentIndex(index); };
}

Edit click(const char* box)
{
    return [=](const OpenPage& open) { open.find<QCheckBox>(box)->click(); };
}

template <class... Edits>
Edit all(Edits... edits)
{
    // The fold over the comma operator runs the edits from left to right. The order matters: a
    // text typed before choose("ComboBox_Lan", 1) belongs to the first LAN, one typed after it to
    // the second.
    return [=](const OpenPage& open) { (edits(open), ...); };
}

std::shared_ptr<SimulatedDevice> recorderWith(const Device& change)
{
    auto device = SimulatedDevice::recorder();
    auto net = device->stored<CJTNetCfg>(GetNetCfg);
    // Rows that pass {} want the device unchanged, and calling an empty std::function would throw.
    if (change)
        change(net);
    device->put(GetNetCfg, net);
    return device;
}

// The other LAN leaves them to the user.
void assignServersOfFirstLan(CJTNetCfg& net)
{
    // 2 is what a click on CheckBox_AutoDNS stores in writesOnlyToLansThatOfferIt(), and a LAN
    // with 0 keeps its 0 there. The servers themselves are fields of the whole configuration, so
    // one LAN can have them assigned while the other lets the user type them.
    net.lans[0].dhcpEnable = true;
    net.lans[0].autoDns = 2;
    net.lans[1].autoDns = 0;
}

}

class TestTcpIp : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // questions lists the box texts in the order they appear, restarts says whether the device is
    // told to reboot, and notices whether the page emits noteReboot. A new address has to give
    // notice without a restart, a new port needs both.
    void endsOfASave_data()
    {
        QTest::addColumn<Edit>("edit");
        QTest::addColumn<QString>("url");
        QTest::addColumn<QStringList>("questions");
        QTest::addColumn<bool>("restarts");
        QTest::addColumn<bool>("notices");
        // The URL has the client connected by IPv4 unless a row says otherwise, which decides
        // whether a new address leads to a question.
        const auto row = [](const char* name, Edit edit, QStringList questions, bool restarts, bool notices,
                            const char* url = "bavo://admin@192.168.1.108") {
            QTest::newRow(name) << edit << QString(url) << questions << restarts << notices;
        };
        const char* const port = "K6600_ChangePortTip";
        const char* const address = "K6346_ChangeIPTip";
        row("gateway", type("MyIpAddr_Gateway", "192.168.1.254"), {}, false, false);
        row("port", type("LineEdit_HttpPort", "8080"), {port}, true, true);
        row("address", type("MyIpAddr_IP_Addr", "192.168.1.109"), {address}, false, true);
        row("mask", type("MyIpAddr_Sub_Net_Mask", "255.255.0.0"), {address}, false, true);
        row("port and address", all(type("LineEdit_TcpPort", "9100"), type("MyIpAddr_IP_Addr", "192.168.1.109")),
            {port, address}, true, true);
        row("address over IPv6", type("MyIpAddr_IP_Addr", "192.168.1.109"), {}, false, false, "bavo://admin@[fe80::1]");
        row("address off the default route", all(choose("ComboBox_Lan", 1), type("MyIpAddr_IP_Addr", "192.168.2.7")),
            {}, false, false);
        // The address is changed on the first LAN and the second is shown when saving, so the
        // question has to follow from the edited configuration and not from the fields in view.
        row("address on the default route, another LAN shown",
            all(type("MyIpAddr_IP_Addr", "192.168.1.109"), choose("ComboBox_Lan", 1)), {address}, false, true);
        row("DHCP on", click("CheckBox_DCHP"), {"K6347_EnableDHCPTip"}, false, true);
        row("PoE mode", choose("comboBoxPOEMode", 1), {"K6784_POETip"}, true, true);
    }
    void endsOfASave()
    {
        QFETCH(Edit, edit);
        QFETCH(QString, url);
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), page, url.toLatin1().constData());
        const QSignalSpy notices(open.page, &CommonWidget::noteReboot);
        edit(open);
        open.save();
        QTEST(boxes.texts, "questions");
        QTEST(!open.device->calls(JTDeviceIoCode::RebootDevice).empty(), "restarts");
        QTEST(!notices.isEmpty(), "notices");
        QCOMPARE(open.device->calls(JTDeviceIoCode::SetNetCfg).size(), std::size_t(1));
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
    }

    void refusals_data()
    {
        QTest::addColumn<Device>("device");
        QTest::addColumn<Edit>("edit");
        QTest::addColumn<QString>("message");
        const auto row = [](const char* name, Device device, Edit edit, const char* message) {
            QTest::newRow(name) << device << edit << QString(message);
        };
        // Another port of the recorder is already 9000. The next row hides tcpPort and expects the
        // same conflict, so a hidden port still occupies its number.
        row("two equal ports", {}, type("LineEdit_HttpPort", "9000"), "K6555_PortConflicts");
        row("a port hidden on this device counts", [](CJTNetCfg& net) { net.tcpPortOffered = false; },
            type("LineEdit_HttpPort", "9000"), "K6555_PortConflicts");
        row("no port", {}, type("LineEdit_HttpPort", ""), "K6638_CannotBeNull");
        row("port 0", {}, typeKeys("LineEdit_HttpPort", "0"), "K6638_CannotBeNull");
        row("inner network", {}, type("MyIpAddr_InnerIp", "192.168.1.1"), "K6182_IPConfilict");
        row("incomplete inner address", {}, type("MyIpAddr_InnerIp", "10.0"), "K6424_IPAddressIllegal");
        // The half-typed text belongs to the first LAN. It has to be refused even though the LAN
        // in view doesn't offer an inner address.
        row("incomplete inner address, another LAN shown", [](CJTNetCfg& net) { net.lans[1].innerIpOffered = false; },
            all(type("MyIpAddr_InnerIp", "10.0"), choose("ComboBox_Lan", 1)), "K6424_IPAddressIllegal");
        row("incomplete address", {}, type("MyIpAddr_IP_Addr", "192.168.1"), "K6424_IPAddressIllegal");
        row("incomplete mask of a LAN not shown", {},
            all(choose("ComboBox_Lan", 1), type("MyIpAddr_Sub_Net_Mask", "255."), choose("ComboBox_Lan", 0)),
            "K6424_IPAddressIllegal");
        row("incomplete gateway", {}, type("MyIpAddr_Gateway", "192.168.1."), "K6424_IPAddressIllegal");
        row("incomplete gateway of a LAN not shown", {},
            all(type("MyIpAddr_Gateway", "192."), choose("ComboBox_Lan", 1)), "K6424_IPAddressIllegal");
        row("incomplete DNS server", {}, type("MyIpAddr_DNS", "8.8"), "K6424_IPAddressIllegal");
        row("incomplete secondary DNS server", {}, type("MyIpAddr_Secondary_DNS", "8.8.8"), "K6424_IPAddressIllegal");
        // The server is typed while the second LAN is shown, which leaves it to the user. Going
        // back to the first LAN, which has it assigned, must not hide the bad text from the check.
        row("incomplete DNS server, a LAN shown that has it assigned", assignServersOfFirstLan,
            all(choose("ComboBox_Lan", 1), type("MyIpAddr_DNS", "8.8"), choose("ComboBox_Lan", 0)),
            "K6424_IPAddressIllegal");
        // The inner address isn't touched here. The new LAN address moves the LAN into the network
        // of the stored inner one, so the check has to cover this direction too.
        row("inner network, another LAN shown", {}, all(type("MyIpAddr_IP_Addr", "10.0.0.9"), choose("ComboBox_Lan", 1)),
            "K6182_IPConfilict");
        // The click turns DHCP off, so the LAN depends on its own address, which is empty. Unlike
        // the gateway and the servers, it can't stay so.
        row("DHCP off without an address", [](CJTNetCfg& net) {
            net.lans[0].dhcpEnable = true;
            net.lans[0].ip.clear();
        }, click("CheckBox_DCHP"), "K6424_IPAddressIllegal");
    }
    void refusals()
    {
        QFETCH(Device, device);
        QFETCH(Edit, edit);
        const BoxAnswers boxes;
        const OpenPage open(recorderWith(device), page);
        edit(open);
        open.save();
        QTEST(boxes.texts.isEmpty() ? open.note() : boxes.texts.join(", "), "message");
        QVERIFY(open.device->calls(JTDeviceIoCode::SetNetCfg).empty());
    }

    void gatewayAndServersMayBeEmptied()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), page);
        all(type("MyIpAddr_Gateway", ""), type("MyIpAddr_DNS", ""), type("MyIpAddr_Secondary_DNS", ""))(open);
        open.save();
        const auto saved = open.device->stored<CJTNetCfg>(GetNetCfg);
        QCOMPARE(saved.lans[0].gateway + saved.dns + saved.secondaryDns, QString());
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
    }

    void whatIsAssignedStaysAsRead()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), page);
        const auto before = open.device->stored<CJTNetCfg>(GetNetCfg);
        // The half-typed texts first go through a switch of the LAN and back, so they count as
        // edits. Only then are DHCP and automatic DNS turned on, after which these values are
        // assigned and the unfinished texts may neither block the save nor replace what was read.
        all(type("MyIpAddr_IP_Addr", "10."), type("MyIpAddr_Gateway", "192."), type("MyIpAddr_DNS", "8.8"),
            choose("ComboBox_Lan", 1), choose("ComboBox_Lan", 0), click("CheckBox_DCHP"),
            click("CheckBox_AutoDNS"))(open);
        open.save();
        QCOMPARE(boxes.texts, QStringList("K6347_EnableDHCPTip"));
        const auto saved = open.device->stored<CJTNetCfg>(GetNetCfg);
        QVERIFY(saved.lans[0].dhcpEnable);
        QCOMPARE(saved.lans[0].ip, before.lans[0].ip);
        QCOMPARE(saved.lans[0].gateway, before.lans[0].gateway);
        QCOMPARE(saved.dns, before.dns);
    }

    // A shortcut saves while the cursor is still in the field.
    void savingByKeyboardKeepsNumbersInTheirRange_data()
    {
        // With a stored value of 20 and limits of 10 and 32, a 5 is raised to 10, and an empty
        // field falls back to 20.
        QTest::addColumn<QString>("typed");
        QTest::addColumn<int>("saved");
        QTest::newRow("too small") << "5" << 10;
        QTest::newRow("nothing") << "" << 20;
    }
    void savingByKeyboardKeepsNumbersInTheirRange()
    {
        QFETCH(QString, typed);
        const BoxAnswers boxes;
        const OpenPage open(recorderWith([](CJTNetCfg& net) { net.maxUsers = {20, 10, 32}; }), page);
        typeKeys("LineEdit_MaxUser", typed)(open);
        open.save();
        // A line edit reports editingFinished on Return or when it loses the focus. This makes
        // sure that the save didn't take the focus away, so the number was corrected without that
        // signal.
        QVERIFY(open.find<QLineEdit>("LineEdit_MaxUser")->hasFocus());
        QTEST(open.device->stored<CJTNetCfg>(GetNetCfg).maxUsers.value, "saved");
    }

    // Each of these values would be refused if the user entered it: port 0, two equal ports, an
    // inner address inside the LAN's network. Left as the device had them, they must not stop a
    // change of the gateway.
    void storedValuesBlockNoOtherEdit()
    {
        const BoxAnswers boxes;
        const OpenPage open(recorderWith([](CJTNetCfg& net) {
            net.httpPort = 0;
            net.rtspPort = net.tcpPort;
            // One byte for each number, the first one highest: c0, a8, 01, 01 is 192.168.1.1.
            net.lans[0].innerIp = 0xc0a80101; // in the network of the LAN
        }), page);
        type("MyIpAddr_Gateway", "192.168.1.254")(open);
        open.save();
        QCOMPARE(boxes.texts, QStringList());
        QCOMPARE(open.device->stored<CJTNetCfg>(GetNetCfg).lans[0].gateway, QString("192.168.1.254"));
    }

    void unofferedPortsOfZeroDontConflict()
    {
        const BoxAnswers boxes;
        const OpenPage open(recorderWith([](CJTNetCfg& net) {
            // The two ports are equal, but both are hidden and 0, so they count neither as a
            // conflict nor as missing. A hidden port with a real number does count, as
            // refusals_data() shows.
            net.httpPortOffered = net.tcpPortOffered = false;
            net.httpPort = net.tcpPort = 0;
        }), page);
        type("MyIpAddr_Gateway", "192.168.1.254")(open);
        open.save();
        const auto saved = open.device->stored<CJTNetCfg>(GetNetCfg);
        QCOMPARE(saved.lans[0].gateway, QString("192.168.1.254"));
        QCOMPARE(saved.httpPort, 0);
    }

    void editsSurviveSwitchingTheLan()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), page);
        type("MyIpAddr_Gateway", "192.168.1.2")(open);
        choose("ComboBox_Lan", 1)(open);
        type("MyIpAddr_Gateway", "192.168.2.2")(open);
        choose("ComboBox_Lan", 0)(open);
        QCOMPARE(open.find<QLineEdit>("MyIpAddr_Gateway")->text(), QString("192.168.1.2"));
        open.save();
        const auto saved = open.device->stored<CJTNetCfg>(GetNetCfg);
        QCOMPARE(saved.lans[0].gateway, QString("192.168.1.2"));
        QCOMPARE(saved.lans[1].gateway, QString("192.168.2.2"));
    }

    // After a refused question or a failed write the next save still sees the change.
    void asksAgainAfterAnUnfinishedSave()
    {
        BoxAnswers boxes(QMessageBox::Cancel);
        const OpenPage open(SimulatedDevice::recorder(), page);
        type("LineEdit_HttpPort", "8080")(open);
        open.save();
        QVERIFY(open.device->calls(JTDeviceIoCode::SetNetCfg).empty());
        boxes.answer = QMessageBox::Yes;
        // The failure applies to the next write only, since the third save succeeds without a
        // reset.
        open.device->fail(JTDeviceIoCode::SetNetCfg);
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed"));
        open.save();
        QCOMPARE(boxes.texts.size(), 3);
        QCOMPARE(open.device->stored<CJTNetCfg>(GetNetCfg).httpPort, 8080);
    }

    void anEditCanBeTakenBackAfterAnUnfinishedSave()
    {
        BoxAnswers boxes(QMessageBox::Cancel);
        const OpenPage open(SimulatedDevice::recorder(), page);
        type("MyIpAddr_IP_Addr", "192.168.1.109")(open);
        open.save();
        QCOMPARE(boxes.texts, QStringList("K6346_ChangeIPTip"));
        // This is the address the device still has. The comparison has to be with the stored
        // configuration and not with the last attempt, or going back would count as a change and
        // ask again.
        type("MyIpAddr_IP_Addr", "192.168.1.108")(open);
        open.save();
        QCOMPARE(boxes.texts.size(), 1);
        QCOMPARE(open.device->stored<CJTNetCfg>(GetNetCfg).lans[0].ip, QString("192.168.1.108"));
    }

    void savesAServerTypedBesideAnotherLan()
    {
        const BoxAnswers boxes;
        const OpenPage open(recorderWith(assignServersOfFirstLan), page);
        all(choose("ComboBox_Lan", 1), type("MyIpAddr_DNS", "8.8.8.8"), choose("ComboBox_Lan", 0))(open);
        open.save();
        QCOMPARE(open.device->stored<CJTNetCfg>(GetNetCfg).dns, QString("8.8.8.8"));
    }

    void anUnfinishedInnerAddressIsFinishedOrTakenBack()
    {
        const BoxAnswers boxes;
        for (const bool finished : {true, false}) {
            const OpenPage open(SimulatedDevice::recorder(), page);
            const quint32 before = open.device->stored<CJTNetCfg>(GetNetCfg).lans[0].innerIp;
            const QString shown = open.find<QLineEdit>("MyIpAddr_InnerIp")->text();
            // Two numbers don't make an address, so the text itself has to survive the switch, as
            // innerIp is a number and can't hold it.
            all(type("MyIpAddr_InnerIp", "10.7"), choose("ComboBox_Lan", 1), choose("ComboBox_Lan", 0))(open);
            QCOMPARE(open.find<QLineEdit>("MyIpAddr_InnerIp")->text(), QString("10.7"));
            open.save();
            open.find<QLineEdit>("MyIpAddr_InnerIp")->setText(finished ? "10.7.0.1" : shown);
            open.save();
            // Of the two saves only the second writes, so the first was refused over the
            // unfinished text.
            QCOMPARE(open.device->calls(JTDeviceIoCode::SetNetCfg).size(), std::size_t(1));
            QCOMPARE(open.device->stored<CJTNetCfg>(GetNetCfg).lans[0].innerIp, finished ? 0x0a070001u : before);
        }
    }

    void writesOnlyToLansThatOfferIt()
    {
        const BoxAnswers boxes;
        const OpenPage open(recorderWith([](CJTNetCfg& net) {
            net.lans[0].dhcpEnable = true;
            // Copied after DHCP was turned on and before the second LAN is changed, and it becomes
            // the third LAN. So the edits below, made with the first LAN in view, reach the third
            // as well and pass over the second.
            net.lans.push_back(net.lans[0]);
            net.lans[1].autoDns = 0;
            net.lans[1].ethTypeMask = 0;
        }), page);
        click("CheckBox_AutoDNS")(open);
        type("MyIpAddr_InnerIp", "10.1.0.1")(open);
        choose("comboBoxPOEMode", 2)(open);
        open.save();
        const auto saved = open.device->stored<CJTNetCfg>(GetNetCfg).lans;
        QCOMPARE(saved[0].autoDns, 2);
        QCOMPARE(saved[1].autoDns, 0);
        QCOMPARE(saved[1].innerIp, 0u);
        QCOMPARE(saved[1].poeMode, 0);
        QCOMPARE(saved[2].autoDns, 2);
        QCOMPARE(saved[2].innerIp, 0x0a010001u);
        QCOMPARE(saved[2].poeMode, 2);
    }

    void showsNoLanWhenTheDeviceHasNone()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), page);
        auto net = open.device->stored<CJTNetCfg>(GetNetCfg);
        net.lans.clear();
        open.device->put(GetNetCfg, net);
        open.page->refreshData();
        QCOMPARE(open.find<QLineEdit>("MyIpAddr_IP_Addr")->text(), QString());
        QCOMPARE(open.find<QComboBox>("cb_ethType")->count(), 0);
        type("LineEdit_HttpPort", "8080")(open);
        open.save();
        QCOMPARE(open.device->stored<CJTNetCfg>(GetNetCfg).httpPort, 8080);
    }

    void keepsWhatTheFormCannotShow()
    {
        const BoxAnswers boxes;
        const OpenPage open(recorderWith([](CJTNetCfg& net) {
            net.maxUsers = {50, 1, 32};
            net.qosMode = 9;
            net.lans[0].poeMode = 7;
            net.lans[0].ethType = 12;
        }), page);
        QCOMPARE(open.find<QLineEdit>("LineEdit_MaxUser")->text(), QString("50"));
        // Saves without any edit. 50 is above the limit of 32, and still it has to be written back
        // as read, without a question.
        open.save();
        const auto saved = open.device->stored<CJTNetCfg>(GetNetCfg);
        QCOMPARE(saved.maxUsers.value, 50);
        QCOMPARE(saved.qosMode, 9);
        QCOMPARE(saved.lans[0].poeMode, 7);
        QCOMPARE(saved.lans[0].ethType, 12);
        QCOMPARE(boxes.texts, QStringList());
    }

    void testsTheAddressForConflicts_data()
    {
        QTest::addColumn<QString>("address");
        QTest::addColumn<int>("result");
        QTest::addColumn<QString>("answer");
        QTest::newRow("free") << "192.168.1.77" << 0 << "K6810_NoConflict";
        QTest::newRow("the router's") << "192.168.1.1" << 0 << "K6809_Conflict";
        QTest::newRow("no answer") << "192.168.1.77" << int(DeviceResult::TimedOut) << "K6404_OperationFail";
        QTest::newRow("half typed") << "192.168." << 0 << "K6424_IPAddressIllegal";
    }
    void testsTheAddressForConflicts()
    {
        QFETCH(QString, address);
        QFETCH(int, result);
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), page);
        if (result)
            open.device->fail(JTDeviceIoCode::TestIPConflict, result);
        open.find<QLineEdit>("MyIpAddr_IP_Addr")->setText(address);
        open.find<QPushButton>("btn_checked")->click();
        // The device is asked on a worker thread, so the box comes later and the test has to wait
        // for it.
        QTRY_COMPARE(boxes.texts.size(), 1);
        QTEST(boxes.texts[0], "answer");
    }

    void conflictTestOutlivesThePage()
    {
        const BoxAnswers boxes;
        QWidget client;
        const OpenPage open(SimulatedDevice::recorder(), page);
        open.page->setParent(&client);
        open.device->delay(JTDeviceIoCode::TestIPConflict, 100);
        open.find<QPushButton>("btn_checked")->click();
        // The client itself stays usable.
        QCOMPARE(client.children().size(), 1);
        // The busy display hangs below the page and not below the client, whose one child is the
        // page.
        QVERIFY(open.page->findChild<DARED::BusyLoading*>());
        open.page->retire();
        QVERIFY(!open.page);
        QVERIFY(workers().waitForDone(5000));
        // Delivers what the worker may have queued for this thread. Without it a late box would go
        // unnoticed.
        QCoreApplication::processEvents();
        QCOMPARE(open.device->calls(JTDeviceIoCode::TestIPConflict).size(), std::size_t(1));
        QCOMPARE(boxes.texts, QStringList());
    }
};

QTEST_MAIN(TestTcpIp)
#include "test_tcpip.moc"
