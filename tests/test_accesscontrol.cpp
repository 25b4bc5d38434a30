#include "platform/base/address.h"
#include "platform/config/network.h"
#include "tests/support.h"

#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>
#include <QTableWidget>

namespace {

using Entry = CJTIpAccessInfo;

class AccessPage : public OpenPage {
public:
    explicit AccessPage(const std::vector<Entry>& entries, bool ipv6 = true)
        : OpenPage(deviceWith(entries, ipv6), 44)
    {
    }

    void showAllowed(bool allowed) const { find<QComboBox>("comboBox_Type")->setCurrentIndex(allowed); }

    // What the page says to it.
    QString add(const QString& address) const
    {
        const auto* edit = find<QLineEdit>("lineEdit_Ip");
        (edit->isHidden() ? find<QLineEdit>("IP") : find<QLineEdit>("lineEdit_Ip"))->setText(address);
        find<QPushButton>("pushButton_Add")->click();
        return note();
    }

    QStringList shown() const
    {
        QStringList texts;
        const auto* table = find<QTableWidget>("tableView_Ip");
        for (int row = 0; row < table->rowCount(); ++row)
            texts << table->item(row, 0)->text();
        return texts;
    }

private:
    static std::shared_ptr<SimulatedDevice> deviceWith(const std::vector<Entry>& entries, bool ipv6)
    {
        const auto device = SimulatedDevice::recorder();
        CJTAccessControlCfg access;
        access.entries = entries;
        access.ipv6Offered = ipv6;
        device->put(JTDeviceIoCode::GetAccessControlCfg, access);
        return device;
    }
};

Entry ipv4(const QString& address, int list)
{
    return {stringToIp(address), {}, Entry::IPv4, list};
}

}

class TestAccessControl : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void addsAddresses_data()
    {
        QTest::addColumn<bool>("ipv6");
        QTest::addColumn<bool>("allowed");
        QTest::addColumn<QString>("address");
        QTest::addColumn<QString>("note");
        QTest::addColumn<bool>("added");
        QTest::newRow("IPv4") << true << false << "192.168.1.9" << "" << true;
        QTest::newRow("IPv6") << true << false << "fe80::1" << "" << true;
        QTest::newRow("IPv4 only") << false << true << "192.168.1.9" << "" << true;
        QTest::newRow("incomplete") << false << false << "192.168.1" << "K6424_IPAddressIllegal" << false;
        QTest::newRow("no address") << true << false << "fe80::1/64" << "K6424_IPAddressIllegal" << false;
        QTest::newRow("zero") << true << false << "0.0.0.0" << "" << false;
        QTest::newRow("zero IPv6") << true << false << "0:0:0:0:0:0:0:0" << "" << false;
        QTest::newRow("any IPv6") << true << false << "::" << "" << true;
        QTest::newRow("allowed already") << true << false << "10.0.0.1" << "K6355_IPAllowllowableList" << false;
        QTest::newRow("blocked already") << true << true << "10.0.0.2" << "K6356_IPProhibitiveList" << false;
        QTest::newRow("here already") << true << true << "10.0.0.1" << "this" << false;
    }
    void addsAddresses()
    {
        QFETCH(bool, ipv6);
        QFETCH(bool, allowed);
        QFETCH(QString, address);
        QFETCH(bool, added);
        const AccessPage open({ipv4("10.0.0.1", Entry::Allowed), ipv4("10.0.0.2", Entry::Blocked)}, ipv6);
        open.showAllowed(allowed);
        const QStringList before = open.shown();
        QTEST(open.add(address), "note");
        const QStringList expected = added ? before + QStringList(address) : before;
        QCOMPARE(open.shown(), expected);
        open.save();
        QCOMPARE(open.shown(), expected); // as the device has it
    }

    void savesAnAddressThatWasTypedAndNotAdded_data()
    {
        QTest::addColumn<QString>("typed");
        QTest::addColumn<QString>("note");
        QTest::addColumn<QStringList>("blocked"); // afterwards
        QTest::newRow("new") << "10.0.0.3" << "K0646_SaveSuccess" << QStringList{"10.0.0.2", "10.0.0.3"};
        QTest::newRow("here already") << "10.0.0.2" << "K0646_SaveSuccess" << QStringList("10.0.0.2");
        QTest::newRow("allowed") << "10.0.0.1" << "K6355_IPAllowllowableList" << QStringList("10.0.0.2");
        QTest::newRow("incomplete") << "10.0." << "K6424_IPAddressIllegal" << QStringList("10.0.0.2");
    }
    void savesAnAddressThatWasTypedAndNotAdded()
    {
        QFETCH(QString, typed);
        for (const bool ipv6 : {false, true}) {
            const AccessPage open({ipv4("10.0.0.1", Entry::Allowed), ipv4("10.0.0.2", Entry::Blocked)}, ipv6);
            open.find<QLineEdit>(ipv6 ? "lineEdit_Ip" : "IP")->setText(typed);
            open.save();
            QTEST(open.note(), "note");
            open.page->refreshData();
            QTEST(open.shown(), "blocked");
        }
    }

    void anAddressAddedAndDeletedStaysAway()
    {
        const AccessPage open({});
        open.add("10.0.0.3");
        open.find<QTableWidget>("tableView_Ip")->selectRow(0);
        open.find<QPushButton>("pushButton_Delete")->click();
        open.save();
        QCOMPARE(open.shown(), QStringList());
    }

    void eachListHasItsOwnRoom()
    {
        std::vector<Entry> entries;
        for (int i = 1; i <= 63; ++i)
            entries.push_back(ipv4("10.0.1." + QString::number(i), Entry::Blocked));
        const AccessPage open(entries);
        QCOMPARE(open.add("10.0.2.1"), QString());
        QCOMPARE(open.add("fe80::1"), QString());
        QCOMPARE(open.add("10.0.2.2"), QString("K6353_IPIsFull"));
        QCOMPARE(open.shown().size(), 65);
        open.showAllowed(true);
        open.add("10.0.2.2");
        QCOMPARE(open.shown(), QStringList("10.0.2.2"));
    }

    void deletesTheSelectedAddresses()
    {
        const AccessPage open({ipv4("10.0.0.1", Entry::Blocked), ipv4("10.0.0.9", Entry::Allowed),
                               ipv4("10.0.0.2", Entry::Blocked), ipv4("10.0.0.3", Entry::Blocked),
                               ipv4("10.0.0.4", Entry::Blocked)});
        auto* table = open.find<QTableWidget>("tableView_Ip");
        for (const int row : {2, 0, 3})
            table->item(row, 0)->setSelected(true);
        open.find<QPushButton>("pushButton_Delete")->click();
        QCOMPARE(open.shown(), QStringList("10.0.0.2"));
        open.save();
        QCOMPARE(open.shown(), QStringList("10.0.0.2"));
        open.showAllowed(true);
        QCOMPARE(open.shown(), QStringList("10.0.0.9"));
    }

    void anotherListIsReadAnew()
    {
        const AccessPage open({ipv4("10.0.0.1", Entry::Blocked)});
        open.add("10.0.0.2");
        open.showAllowed(true);
        open.showAllowed(false);
        QCOMPARE(open.shown(), QStringList("10.0.0.1"));

        open.find<QTableWidget>("tableView_Ip")->selectRow(0);
        open.device->fail(JTDeviceIoCode::GetAccessControlCfg);
        open.showAllowed(true);
        QVERIFY(!open.find<QPushButton>("pushButton_Delete")->isEnabled());
        QVERIFY(!open.find<QPushButton>("pushButton_Save")->isEnabled());
        open.find<QPushButton>("pushButton_Refresh")->click();
        QVERIFY(open.find<QPushButton>("pushButton_Save")->isEnabled());
        QCOMPARE(open.shown(), QStringList());
    }

    // Typed and refused as known, then deleted from the list: it is not meant to be added again.
    void aDeletedAddressStaysAway()
    {
        const ReadPage open(SimulatedDevice::recorder(), 44);
        auto* table = open.find<QTableWidget>("tableView_Ip");
        const int count = table->rowCount();
        for (const char* field : {"lineEdit_Ip", "IP"}) {
            if (open.find<QLineEdit>(field)->isVisible())
                QTest::keyClicks(open.find<QLineEdit>(field), table->item(0, 0)->text());
        }
        open.find<QPushButton>("pushButton_Add")->click();
        table->selectRow(0);
        open.find<QPushButton>("pushButton_Delete")->click();
        open.save();
        QCOMPARE(table->rowCount(), count - 1);
    }
};

QTEST_MAIN(TestAccessControl)
#include "test_accesscontrol.moc"
