#include "platform/config/advancednetwork.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QSemaphore>
#include <QTableWidget>

namespace {

constexpr int wifiPage = 108;

CJTWifiCfg stored(const SimulatedDevice& device)
{
    return device.stored<CJTWifiCfg>(JTDeviceIoCode::GetWifiCfg);
}

// What the device has stored now, told only when the test says so.
class SlowAnswer {
public:
    explicit SlowAnswer(SimulatedDevice& device)
    {
        device.handle(JTDeviceIoCode::GetWifiCfg, [this, now = stored(device)](const DeviceCall&, IJTConfig*,
                                                                               IJTConfig* out) {
            mayCome_.tryAcquire(1, 20000); // so that a page that waits for it fails instead of hanging
            dynamic_cast<CJTWifiCfg&>(*out) = now;
            given_ = true;
            return 0;
        });
    }
    void give() { mayCome_.release(); }
    bool wasGiven() const { return given_; }

private:
    QSemaphore mayCome_;
    std::atomic<bool> given_{false};
};

bool isEnabled(const OpenPage& open, const char* name)
{
    return open.find<QWidget>(name)->isEnabled();
}

QString ssid(const OpenPage& open)
{
    return open.find<QLineEdit>("LineEdit_SSID")->text();
}

}

class TestWifi : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void waitsForTheDeviceBeside()
    {
        const auto device = SimulatedDevice::recorder();
        SlowAnswer answer(*device);
        const OpenPage open(device, wifiPage);
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed"));
        open.page->refreshData();
        QVERIFY(!answer.wasGiven());
        answer.give();
        open.settle();
        QCOMPARE(ssid(open), QString("Warehouse"));
        QCOMPARE(device->calls(JTDeviceIoCode::GetWifiCfg).size(), std::size_t(1));
    }

    void savingOvertakesAReading()
    {
        const OpenPage open(SimulatedDevice::recorder(), wifiPage);
        QTRY_COMPARE(ssid(open), QString("Warehouse"));
        auto* password = open.find<QLineEdit>("LineEdit_Password");
        SlowAnswer old(*open.device);
        open.page->refreshData();
        QTRY_COMPARE(open.device->calls(JTDeviceIoCode::GetWifiCfg).size(), std::size_t(2));
        open.device->handle(JTDeviceIoCode::GetWifiCfg, nullptr);
        password->setText("after");
        open.save();
        QTRY_COMPARE(open.device->calls(JTDeviceIoCode::GetWifiCfg).size(), std::size_t(3));
        old.give();
        open.settle();
        QCOMPARE(password->text(), QString("after"));
    }

    void networkIsChosenFromTheList()
    {
        const auto device = SimulatedDevice::recorder();
        CJTWifiCfg wifi = stored(*device);
        wifi.networks = {{QString::fromUtf8("Café"), 1, 4}, {"Odd", 9, 0}};
        wifi.state = AdapterState(5);
        device->put(JTDeviceIoCode::GetWifiCfg, wifi);
        const OpenPage open(device, wifiPage);
        auto* table = open.find<QTableWidget>("TableView_WIFI");
        open.find<QPushButton>("PushButton_Search")->click();
        QTRY_COMPARE(ssid(open), QString("Warehouse"));
        QCOMPARE(open.find<QLabel>("Label_CurState")->text(), QString());
        open.find<QPushButton>("PushButton_Search")->click();
        QStringList cells;
        for (int i = 0; i < 6; ++i)
            cells << table->item(i / 3, i % 3)->text();
        QCOMPARE(cells, QStringList({QString::fromUtf8("Café"), "open", "K6315_Lowest", "Odd", "", ""}));
        Q_EMIT table->cellClicked(0, 2);
        open.find<QLineEdit>("LineEdit_Password")->setText(QString::fromUtf8("crème"));
        open.save();
        QCOMPARE(stored(*device).ssid, QString::fromUtf8("Café"));
        QCOMPARE(stored(*device).password, QString::fromUtf8("crème"));
    }

    void noNetworksAreKnownWithoutAnAnswer()
    {
        const auto device = SimulatedDevice::recorder();
        device->fail(JTDeviceIoCode::GetWifiCfg);
        const OpenPage open(device, wifiPage);
        open.settle();
        open.find<QPushButton>("PushButton_Search")->click();
        QCOMPARE(open.note(), QString("K6404_OperationFail"));
    }

    void addressesFollowTheSwitches()
    {
        const auto device = SimulatedDevice::recorder();
        CJTWifiCfg wifi = stored(*device);
        wifi.dhcp = true;
        device->put(JTDeviceIoCode::GetWifiCfg, wifi);
        const OpenPage open(device, wifiPage);
        QTRY_COMPARE(ssid(open), QString("Warehouse"));
        auto* enable = open.find<QCheckBox>("CheckBox_Enable");
        auto* dhcp = open.find<QCheckBox>("CheckBox_DHCP");
        QVERIFY(!isEnabled(open, "MyIpAddr_IP") && isEnabled(open, "LineEdit_Password"));
        dhcp->click();
        QVERIFY(isEnabled(open, "MyIpAddr_IP"));
        enable->click();
        QVERIFY(!dhcp->isChecked() && !dhcp->isEnabled() && !isEnabled(open, "MyIpAddr_Gateway"));
        enable->click();
        QVERIFY(!dhcp->isChecked() && dhcp->isEnabled() && isEnabled(open, "MyIpAddr_Gateway"));
    }

    void wifiThatIsOffKeepsItsSettings()
    {
        const auto device = SimulatedDevice::recorder();
        CJTWifiCfg wifi = stored(*device);
        wifi.enable = false;
        wifi.dhcp = true;
        device->put(JTDeviceIoCode::GetWifiCfg, wifi);
        const OpenPage open(device, wifiPage);
        QTRY_COMPARE(ssid(open), QString("Warehouse"));
        QVERIFY(!isEnabled(open, "CheckBox_DHCP"));
        open.save();
        QVERIFY(stored(*device).dhcp);
    }

    void halfAnAddressIsRefused()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::recorder(), wifiPage);
        QTRY_COMPARE(ssid(open), QString("Warehouse"));
        open.find<QLineEdit>("MyIpAddr_Gateway")->setText("192.168.");
        open.save();
        QCOMPARE(boxes.texts, QStringList("K6424_IPAddressIllegal"));
        QVERIFY(open.device->calls(JTDeviceIoCode::SetWifiCfg).empty());
    }
};

QTEST_MAIN(TestWifi)
#include "test_wifi.moc"
