/*
 * Drives the DDNS page on a simulated recorder: provider entries are put into the device, widgets
 * are operated as a user would, and the outcome is read from the stored configuration, the
 * recorded calls or the page's note. Editing ends in a save, while testing an account sends what
 * is typed and then polls for a state. Device answers have to be set before the step that reads
 * them, which for the first read means before the page is opened.
 */
#include "platform/config/network.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>

namespace {

constexpr int ddnsPage = 16;

// Makes a configuration that holds just these entries, in this order.
CJTDDNSCfg providers(std::vector<CJTDDNSInfo> entries)
{
    CJTDDNSCfg ddns;
    ddns.entries = std::move(entries);
    return ddns;
}

// Fetches the list anew on each call. Its indexes are those of the device, which can differ from
// the rows of the type box.
std::vector<CJTDDNSInfo> saved(const OpenPage& open)
{
    return open.device->stored<CJTDDNSCfg>(JTDeviceIoCode::GetDDNSCfg).entries;
}

}

// Lets a vector of ints be a column of test data, as QTest passes such values through Qt's meta
// types.
Q_DECLARE_METATYPE(std::vector<int>)

class TestDdns : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void editsTheChosenProvider()
    {
        const auto device = SimulatedDevice::recorder();
        // Type 4 gets no row in the box, so row 1 is entry 2, of type 5. Type 6 is listed under
        // the name in its entry.
        device->put(JTDeviceIoCode::GetDDNSCfg, providers({{3, "", false, "three.example", "", ""},
                                                           {4, "", false, "four.example", "", ""},
                                                           {5, "", false, "five.example", "", ""},
                                                           {6, "{Own}", false, "", "", ""}}));
        const OpenPage open(device, ddnsPage);
        auto* types = open.find<QComboBox>("comboBox_Type");
        QStringList names;
        for (int row = 0; row < types->count(); ++row)
            names << types->itemText(row);
        QCOMPARE(names, QStringList({"DynDNS DDNS", "NO-IP DDNS", "{Own}"}));

        // These edits are still unsaved when the provider changes, and must be kept with the first
        // one.
        open.find<QCheckBox>("checkBox_DDNS")->click();
        open.find<QLineEdit>("lineEdit_UserName")->setText("typed");
        types->setCurrentIndex(1);
        QCOMPARE(open.find<QLineEdit>("lineEdit_DomainName")->text(), QString("five.example"));
        // The check mark belongs to the provider shown: the first was just enabled, this one
        // wasn't.
        QVERIFY(!open.find<QCheckBox>("checkBox_DDNS")->isChecked());
        open.find<QLineEdit>("lineEdit_DomainName")->setText("new.example");
        open.save();
        QCOMPARE(types->currentIndex(), 1);
        const std::vector<CJTDDNSInfo> entries = saved(open);
        // One save writes both edited providers, and the entry without a row goes back unchanged.
        QVERIFY(entries[0].enable && !entries[2].enable);
        QCOMPARE(entries[0].domainName, QString("three.example"));
        QCOMPARE(entries[0].userName, QString("typed"));
        QCOMPARE(entries[1].domainName, QString("four.example"));
        QCOMPARE(entries[2].domainName, QString("new.example"));
    }

    void aProviderThatIsGoneLeavesNoneChosen()
    {
        const OpenPage open(SimulatedDevice::recorder(), ddnsPage);
        open.find<QComboBox>("comboBox_Type")->setCurrentIndex(2);
        // The new list lacks the provider chosen before, so the refresh can't restore the choice;
        // -1 is QComboBox's index for none.
        open.device->put(JTDeviceIoCode::GetDDNSCfg, providers({{0, "", true, "zero.example", "", ""}}));
        open.page->refreshData();
        QCOMPARE(open.find<QComboBox>("comboBox_Type")->currentIndex(), -1);
        QVERIFY(!open.find<QLineEdit>("lineEdit_DomainName")->isEnabled());
        // With none chosen, a save must not write the disabled edits over the remaining entry.
        open.save();
        QCOMPARE(saved(open)[0].domainName, QString("zero.example"));
        QVERIFY(saved(open)[0].enable);
    }

    void testNeedsAnAccount()
    {
        const OpenPage open(SimulatedDevice::recorder(), ddnsPage);
        const std::pair<const char*, const char*> steps[] = {{"lineEdit_DomainName", "K6434_DomainNameInvalid"},
                                                             {"lineEdit_UserName", "K1003_DevUserEmpty"},
                                                             {"lineEdit_Password", "K6457_PasswordIsNotEmpty"}};
        // Each pass clicks first and then fills the field that was complained about, so the next
        // pass meets the next check. The last pass ends with a fill and not a click, so no test
        // has been started.
        for (const auto& [edit, message] : steps) {
            open.find<QPushButton>("btn_ddnstest")->click();
            QCOMPARE(open.note(), QString(message));
            open.find<QLineEdit>(edit)->setText("x");
        }
        QCOMPARE(open.device->calls(JTDeviceIoCode::StartDDNSTest).size(), std::size_t(0));
    }

    void testSendsWhatIsTypedThoughNoProviderWasRead()
    {
        const auto device = SimulatedDevice::recorder();
        device->fail(JTDeviceIoCode::GetDDNSCfg);
        const OpenPage open(device, ddnsPage);
        for (const char* edit : {"lineEdit_DomainName", "lineEdit_UserName", "lineEdit_Password"})
            open.find<QLineEdit>(edit)->setText("typed");
        open.find<QPushButton>("btn_ddnstest")->click();
        const auto sent = device->calls(JTDeviceIoCode::StartDDNSTest).at(0).sent<CJTDDNSTESTInfo>();
        // Joining three equal texts checks all three fields at once; an empty one would shorten
        // the result.
        QCOMPARE(sent.domainName + sent.userName + sent.password, QString("typedtypedtyped"));
    }

    void testReportsItsOutcome_data()
    {
        QTest::addColumn<int>("startResult");
        QTest::addColumn<std::vector<int>>("states"); // as polled; below 0 the poll fails
        QTest::addColumn<QString>("note");
        // States 0 and 1 keep the polling going, 2 is success and 3 is failure. A state such as 5
        // ends it without a note.
        QTest::newRow("succeeds") << 0 << std::vector<int>{0, 1, 2} << "K6487_TestOK";
        QTest::newRow("fails") << 0 << std::vector<int>{3} << "K6488_TestFailed";
        QTest::newRow("unknown") << 0 << std::vector<int>{5} << "";
        QTest::newRow("refused") << -1 << std::vector<int>{} << "K6488_TestFailed";
        QTest::newRow("connection lost") << 0 << std::vector<int>{1, -1} << "K6488_TestFailed";
    }
    void testReportsItsOutcome()
    {
        QFETCH(int, startResult);
        QFETCH(std::vector<int>, states);
        const OpenPage open(SimulatedDevice::recorder(), ddnsPage);
        open.device->handle(JTDeviceIoCode::StartDDNSTest, [=](auto&&...) { return startResult; });
        std::size_t polls = 0;
        open.device->handle(JTDeviceIoCode::PollDDNSTest, [&](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            // at() throws if the page polls beyond the list, and the count at the end catches too
            // few polls. A negative state doubles as the result of the call, so the poll itself
            // fails.
            const int state = states.at(polls++);
            dynamic_cast<CJTDDNSTESTInfo&>(*out).state = state;
            return state < 0 ? state : 0;
        });
        open.find<QComboBox>("comboBox_Type")->setCurrentIndex(1);
        open.find<QLineEdit>("lineEdit_UserName")->setText("typed");
        auto* start = open.find<QPushButton>("btn_ddnstest");
        start->click();
        const auto sent = open.device->calls(JTDeviceIoCode::StartDDNSTest).at(0).sent<CJTDDNSTESTInfo>();
        // Row 1 of the box is sent as type 3, the provider's number and not its row.
        QCOMPARE(sent.type, 3);
        QCOMPARE(sent.userName, QString("typed"));
        // A running test blocks the button. Where no states are listed the start was refused, so
        // the button is usable again at once.
        QCOMPARE(start->isEnabled(), states.empty());
        QTRY_VERIFY(start->isEnabled());
        QVERIFY(open.find<QWidget>("groupBox_DDNS")->isEnabled());
        QTEST(open.note(), "note");
        QCOMPARE(polls, states.size());
    }
};

QTEST_MAIN(TestDdns)
#include "test_ddns.moc"
