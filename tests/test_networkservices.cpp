// Time server, mobile network and SNMP.

#include "platform/base/address.h"
#include "platform/config/advancednetwork.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>

namespace {

// OpenPage takes these numbers to pick the page under test, so they have to follow any change in
// how the pages are numbered.
constexpr int ntpPage = 20;
constexpr int mobilePage = 93;
constexpr int snmpPage = 153;

QString text(const OpenPage& open, const char* edit)
{
    return open.find<QLineEdit>(edit)->text();
}

void type(const OpenPage& open, const char* edit, const QString& text)
{
    // setText() works on a disabled field as well and isn't held to a validator. A test can
    // therefore enter text that a user could not type, and the check that stops it has to be the
    // one made on saving.
    open.find<QLineEdit>(edit)->setText(text);
}

// Entries are found by their data, so a test depends neither on the order of the list nor on the
// language. A value the box doesn't offer gives -1 from findData(), which leaves the box with no
// choice at all.
void choose(const OpenPage& open, const char* box, const QVariant& value)
{
    auto* choices = open.find<QComboBox>(box);
    choices->setCurrentIndex(choices->findData(value));
}

// Reads the record back from the simulated device rather than from the widgets, so a comparison
// shows what a save really stored. The two functions below do the same for their records.
CJTNtpCfg ntp(const OpenPage& open)
{
    return open.device->stored<CJTNtpCfg>(JTDeviceIoCode::GetNtpCfg);
}

CJTMobileNetCfg mobile(const OpenPage& open)
{
    return open.device->stored<CJTMobileNetCfg>(JTDeviceIoCode::GetMobileNetCfg);
}

CJTSNMPCfg snmp(const OpenPage& open)
{
    return open.device->stored<CJTSNMPCfg>(JTDeviceIoCode::GetSNMPCfg);
}

}

// Qt Test runs each private slot as a test, and a slot ending in _data supplies the rows for its
// namesake. Every test makes its own SimulatedDevice, so what one saves can't reach the next and
// the order doesn't matter.
class TestNetworkServices : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void ntpTakesTheUsersOwnServer()
    {
        const OpenPage open(SimulatedDevice::recorder(), ntpPage);
        QVERIFY(!open.find<QLineEdit>("lineEdit_Custom")->isEnabled());
        choose(open, "comboBox_Host", CJTNtpInfo::Custom);
        QVERIFY(open.find<QLineEdit>("lineEdit_Custom")->isEnabled());
        type(open, "lineEdit_Custom", "uhr.beispiel");
        // An emptied port must neither stop the save nor be stored as zero: the record has 123
        // afterwards.
        type(open, "lineEdit_Port", "");
        open.save();
        QCOMPARE(ntp(open).curNtpId, int(CJTNtpInfo::Custom));
        // The typed host belongs to the third entry of the list. The first is compared too,
        // because a page that wrote the text to a fixed entry would overwrite it.
        QCOMPARE(ntp(open).servers[2].domainName, QString("uhr.beispiel"));
        QCOMPARE(ntp(open).servers[0].domainName, QString("time.example.com"));
        QCOMPARE(ntp(open).port, 123);
    }

    void ntpRefusesHostsThatNoServerHas()
    {
        const OpenPage open(SimulatedDevice::recorder(), ntpPage);
        // One host has a forbidden ASCII character, the other has letters outside ASCII. Both have
        // to end in the same note.
        for (const char* host : {"zeit`server", "時計.example"}) {
            type(open, "lineEdit_Custom", QString::fromUtf8(host)); // though another server is chosen
            open.save();
            QCOMPARE(open.note(), QString("K6562_EnterNumbersEnglishTip"));
        }
        // Checked after the loop, so it covers both hosts: a refused save must not send the record
        // at all.
        QVERIFY(open.device->calls(JTDeviceIoCode::SetNtpCfg).empty());
    }

    // A host is judged only when it was edited. The stored one has a letter outside ASCII, and
    // changing the port alone must neither be refused because of it nor alter it.
    void ntpKeepsAHostThatWasEnteredElsewhere()
    {
        const auto device = SimulatedDevice::camera();
        auto stored = device->stored<CJTNtpCfg>(JTDeviceIoCode::GetNtpCfg);
        stored.servers[0].domainName = QString::fromUtf8("zeit.müller.example");
        // The altered record has to be on the device before the page is opened, as the page shows
        // what it reads then.
        device->put(JTDeviceIoCode::GetNtpCfg, stored);
        const OpenPage open(device, ntpPage);
        type(open, "lineEdit_Port", "124");
        open.save();
        QCOMPARE(ntp(open).port, 124);
        QCOMPARE(ntp(open).servers[0].domainName, stored.servers[0].domainName);
    }

    void ntpEditsTheOnlyServerInPlace()
    {
        const OpenPage open(SimulatedDevice::camera(), ntpPage);
        // isHidden() tells whether the widget itself was hidden. isVisible() would also be false
        // for a widget whose page is merely not on screen, and would prove nothing here.
        QVERIFY(open.find<QWidget>("comboBox_Host")->isHidden());
        QVERIFY(open.find<QWidget>("pushButton_Default")->isHidden());
        type(open, "lineEdit_Host", "10.0.0.1");
        open.save();
        QCOMPARE(ntp(open).servers.at(0).domainName, QString("10.0.0.1"));
        // With no list to choose from, the save must still leave a valid number for the server in
        // use.
        QCOMPARE(ntp(open).curNtpId, 1);
    }

    void ntpDefaultsLeaveEditsOut()
    {
        const OpenPage open(SimulatedDevice::recorder(), ntpPage);
        // Neither this choice nor the typed host is saved before the button is clicked. Both must
        // be gone afterwards, from the record as well as from the field.
        choose(open, "comboBox_Host", 2);
        type(open, "lineEdit_Custom", "typed");
        open.find<QPushButton>("pushButton_Default")->click();
        QCOMPARE(open.note(), QString("K6403_OperationSuccess"));
        const CJTNtpCfg stored = ntp(open);
        QCOMPARE(std::make_tuple(stored.ntpEnable, stored.port, stored.updateInterval, stored.curNtpId),
                 std::make_tuple(false, 123, 10, 1));
        // The field shows the device's host again, so the page has taken over the record as it is
        // after the reset and no longer holds the typed text.
        QCOMPARE(text(open, "lineEdit_Custom"), QString("192.168.1.1"));
    }

    // The record has the network in use in current and one entry for each type in networks. An
    // edit belongs to the type shown while it is made: the password typed first goes to
    // networks[1], the user name typed after the switch to networks[0]. The type shown last
    // becomes current, with its edits.
    void mobileSavesWhatItShows()
    {
        const OpenPage open(SimulatedDevice::recorder(), mobilePage);
        const CJTMobileNetCfg before = mobile(open);
        QCOMPARE(text(open, "MyAddrIp_IP"), QString("10.64.3.17"));
        type(open, "LineEdit_Password", QString::fromUtf8("schlüssel"));
        choose(open, "ComboBox_Type", 1);
        // Choosing type 1 has to fill the fields from networks[0]. Otherwise the values of the
        // type shown before would be saved under the new one.
        QCOMPARE(text(open, "LineEdit_AP"), before.networks[0].apn);
        type(open, "LineEdit_UserName", "typed");
        open.save();

        const CJTMobileNetCfg after = mobile(open);
        QCOMPARE(after.current->netType, 1);
        QCOMPARE(after.current->userName, QString("typed"));
        QCOMPARE(after.networks[0].userName, QString("typed"));
        QCOMPARE(after.networks[1].password, QString::fromUtf8("schlüssel"));
        // The user name was typed after the switch, so it must not reach the type that was shown
        // first.
        QCOMPARE(after.networks[1].userName, before.networks[1].userName);
    }

    void mobileDialsServiceNumbers()
    {
        const OpenPage open(SimulatedDevice::recorder(), mobilePage);
        auto* number = open.find<QLineEdit>("LineEdit_Number");
        number->clear();
        // Sent as key presses because setText() would pass by a validator. The field takes digits,
        // stars and the hash and drops the x. It is cleared first, or the keys would be added to
        // the number already there.
        QTest::keyClicks(number, "*99***1#x");
        open.save();
        QCOMPARE(mobile(open).current->dialNumber, QString("*99***1#"));
    }

    // Looking at type 1 and returning to type 6 must not read the old user name back into the
    // field. The edit is expected twice, in current and in the entry of its type, which have to
    // stay in step.
    void mobileEditsStayWhileOtherTypesAreLookedAt()
    {
        const OpenPage open(SimulatedDevice::recorder(), mobilePage);
        type(open, "LineEdit_UserName", "typed");
        choose(open, "ComboBox_Type", 1);
        choose(open, "ComboBox_Type", 6);
        open.save();
        QCOMPARE(mobile(open).current->userName, QString("typed"));
        QCOMPARE(mobile(open).networks[1].userName, QString("typed"));
    }

    void mobileKeepsATypeThatIsNotListed()
    {
        const auto device = SimulatedDevice::recorder();
        auto stored = device->stored<CJTMobileNetCfg>(JTDeviceIoCode::GetMobileNetCfg);
        // Type 4 has no entry in the box and state 7 has no text. The page has to show both as
        // blank instead of falling back to the first choice.
        stored.current = CJTMobileNet{4, "wimax", "1", "before", "", 0};
        stored.netState = AdapterState(7);
        device->put(JTDeviceIoCode::GetMobileNetCfg, stored);
        const OpenPage open(device, mobilePage);
        QCOMPARE(open.find<QComboBox>("ComboBox_Type")->currentIndex(), -1);
        QCOMPARE(open.find<QLabel>("Label_CurState")->text(), QString());
        type(open, "LineEdit_UserName", "after");
        open.save();
        QCOMPARE(mobile(open).current->netType, 4);
        QCOMPARE(mobile(open).current->userName, QString("after"));
        // With no choice the index is -1. The edit may go to current only, and a page that took
        // the first entry instead would change this user name.
        QCOMPARE(mobile(open).networks[0].userName, stored.networks[0].userName);
    }

    // The device may hold a longer name than the field.
    void mobileEditsTakenBackCutNothing()
    {
        const auto device = SimulatedDevice::recorder();
        auto before = device->stored<CJTMobileNetCfg>(JTDeviceIoCode::GetMobileNetCfg);
        // The network in use is held twice, in current and in the entry of its type, so both get
        // the long name.
        before.current->apn = before.networks[1].apn = "internet.provider.example";
        device->put(JTDeviceIoCode::GetMobileNetCfg, before);
        const OpenPage open(device, mobilePage);
        auto* name = open.find<QLineEdit>("LineEdit_AP");
        // What the field made of the long name. Putting exactly this text back has to count as no
        // edit, or the shortened name would replace the full one.
        const QString shown = name->text();
        name->setText("other");
        // The save of the other name is made to fail, so the device still has the long name. The
        // page must go on comparing with that, not with the text it tried to send.
        device->fail(JTDeviceIoCode::SetMobileNetCfg);
        open.save();
        name->setText(shown);
        open.save();
        // The same after a look at another type.
        auto* type = open.find<QComboBox>("ComboBox_Type");
        const int current = type->currentIndex();
        name->setText("other");
        // Picks an index that differs from the current one, so that the type really changes: from
        // 0 it goes to 1, from 1 to 0. Setting the same index again would do nothing.
        type->setCurrentIndex(current ? 0 : 1);
        type->setCurrentIndex(current);
        name->setText(shown);
        open.save();
        const auto after = device->stored<CJTMobileNetCfg>(JTDeviceIoCode::GetMobileNetCfg);
        QCOMPARE(after.current->apn, before.current->apn);
    }

    // An empty record has no current network for the edits to go to. The save has to report
    // failure without sending anything.
    void mobileNeedsANetwork()
    {
        const auto device = SimulatedDevice::recorder();
        device->put(JTDeviceIoCode::GetMobileNetCfg, CJTMobileNetCfg());
        const OpenPage open(device, mobilePage);
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed"));
        QVERIFY(device->calls(JTDeviceIoCode::SetMobileNetCfg).empty());
    }

    void snmpOffersWhatVersionsAndLevelsNeed()
    {
        const OpenPage open(SimulatedDevice::recorder(), snmpPage);
        const auto enabled = [&](const char* name) { return open.find<QWidget>(name)->isEnabled(); };
        // On this recorder the reading user authenticates without encrypting, while the writing
        // user also encrypts. That is why one encryption field is open and the other closed.
        QVERIFY(enabled("lineEdit_readcomname") && enabled("lineEdit_authpass") && enabled("lineEdit_pass2"));
        QVERIFY(!enabled("lineEdit_encryptpass"));
        // This box belongs to the writing user. Without security the password and its algorithm
        // are of no use, but the user name still is, so that field stays open.
        choose(open, "cb_safelevel", SnmpUser::NoSecurity);
        QVERIFY(!enabled("lineEdit_pass") && !enabled("rbtn_md5_1") && enabled("lineEdit_writesafename"));
        open.find<QCheckBox>("cb_startsnmpv2")->click();
        open.find<QCheckBox>("cb_startsnmpv3")->click();
        QVERIFY(!enabled("MyIpAddr_IP") && !enabled("lineEdit_authpass") && !enabled("cb_safegrade"));
    }

    void snmpKeepsWhatIsSwitchedOff()
    {
        const auto device = SimulatedDevice::recorder();
        auto before = device->stored<CJTSNMPCfg>(JTDeviceIoCode::GetSNMPCfg);
        // A bit that neither of the two boxes stands for. It must survive the save, so the mask
        // ends as exactly 0x100 once both versions are off.
        before.versionMask |= 0x100;
        device->put(JTDeviceIoCode::GetSNMPCfg, before);
        const OpenPage open(device, snmpPage);
        // All these fields are changed while they are still enabled. Once their version is
        // switched off the edits must be dropped, and the one character in the password must not
        // block the save.
        for (const char* edit : {"lineEdit_readcomname", "lineEdit_trapport", "MyIpAddr_IP", "lineEdit_readsafename",
                                 "lineEdit_authpass"})
            type(open, edit, "1");
        open.find<QCheckBox>("cb_startsnmpv2")->click();
        open.find<QCheckBox>("cb_startsnmpv3")->click();
        type(open, "lineEdit_port", "1161");
        open.save();
        const CJTSNMPCfg after = snmp(open);
        QCOMPARE(after.versionMask, 0x100u);
        QCOMPARE(after.snmpPort, 1161);
        // Two values are joined so that one comparison covers both; a difference in either fails
        // it. The user name and password below are joined likewise.
        QCOMPARE(after.readCommunity + ipToString(after.trapAddress), before.readCommunity + "192.168.1.40");
        QCOMPARE(after.trapPort, before.trapPort);
        QCOMPARE(after.readUser.name + after.readUser.authPassword, QString("monitorlantern-52"));
    }

    void snmpPasswordsHaveEightCharacters_data()
    {
        QTest::addColumn<QByteArray>("edit");
        QTest::addColumn<int>("level");
        QTest::addColumn<bool>("passes");
        // The number is the level of the reading user: 0 uses no password, 1 the one for
        // authentication, 2 both. A short password is refused only where the level uses it. The
        // rows for the writing user rely on the level the recorder already has.
        QTest::newRow("read, authentication") << QByteArray("lineEdit_authpass") << 1 << false;
        QTest::newRow("read, encryption") << QByteArray("lineEdit_encryptpass") << 2 << false;
        QTest::newRow("read, encryption off") << QByteArray("lineEdit_encryptpass") << 1 << true;
        QTest::newRow("read, all off") << QByteArray("lineEdit_authpass") << 0 << true;
        QTest::newRow("write, authentication") << QByteArray("lineEdit_pass") << 1 << false;
        QTest::newRow("write, encryption") << QByteArray("lineEdit_pass2") << 1 << false;
    }
    void snmpPasswordsHaveEightCharacters()
    {
        QFETCH(QByteArray, edit);
        QFETCH(int, level);
        QFETCH(bool, passes);
        const OpenPage open(SimulatedDevice::recorder(), snmpPage);
        choose(open, "cb_safegrade", level);
        // A valid password goes in first, so at level 2 the field under test is the only one that
        // can fail. When that field is this one, the next line replaces the text.
        type(open, "lineEdit_encryptpass", "12345678");
        type(open, edit.constData(), "1234567");
        open.save();
        QCOMPARE(!open.notesError(), passes);
        // The flag doubles as the expected count: one call when the save passes, none when it is
        // refused.
        QCOMPARE(open.device->calls(JTDeviceIoCode::SetSNMPCfg).size(), std::size_t(passes));
        // Seven characters were one too few and eight are enough. The same page has to recover
        // from its refusal without being opened again.
        type(open, edit.constData(), "12345678");
        open.save();
        QVERIFY(!open.notesError());
    }

    // A password that was too short before the page was opened, and was not touched, must not
    // prevent other changes. It is refused only when an edit brings it into use.
    void snmpKeepsAShortPasswordInUse()
    {
        const auto device = SimulatedDevice::recorder();
        auto stored = device->stored<CJTSNMPCfg>(JTDeviceIoCode::GetSNMPCfg);
        stored.writeUser.authPassword = "short";
        device->put(JTDeviceIoCode::GetSNMPCfg, stored);
        const OpenPage open(device, snmpPage);
        type(open, "lineEdit_port", "1161");
        open.save();
        QCOMPARE(snmp(open).snmpPort, 1161);

        // Not one that comes into use.
        stored.versionMask = 0;
        // This puts the whole record back with every version off. A new page is needed to read it,
        // as the first one still shows the old values.
        device->put(JTDeviceIoCode::GetSNMPCfg, stored);
        const OpenPage off(device, snmpPage);
        off.find<QCheckBox>("cb_startsnmpv3")->click();
        off.save();
        QVERIFY(off.notesError());
        QCOMPARE(snmp(off).versionMask, 0u);
    }

    void snmpLeavesAnUnknownLevelAlone()
    {
        const auto device = SimulatedDevice::recorder();
        auto before = device->stored<CJTSNMPCfg>(JTDeviceIoCode::GetSNMPCfg);
        // A level the page doesn't know says nothing about which passwords are in use. The short
        // one must therefore not stop the save, and the level must not be replaced by one from the
        // box.
        before.readUser.level = 3;
        before.readUser.authPassword = "short";
        device->put(JTDeviceIoCode::GetSNMPCfg, before);
        const OpenPage open(device, snmpPage);
        type(open, "lineEdit_port", "1161");
        open.save();
        QCOMPARE(snmp(open).snmpPort, 1161);
        QCOMPARE(snmp(open).readUser.level, 3);
    }

    void snmpChoosesAlgorithms()
    {
        const OpenPage open(SimulatedDevice::recorder(), snmpPage);
        open.find<QRadioButton>("rbtn_md5")->click();
        open.find<QRadioButton>("rbtn_des_1")->click();
        open.save();
        QCOMPARE(snmp(open).readUser.authAlgorithm, 0);
        // The click on the reading user's button must leave the writing user's choice as it was.
        // Both users have their own set of buttons, and one shared group would switch this one
        // too.
        QCOMPARE(snmp(open).writeUser.authAlgorithm, 1);
        QCOMPARE(snmp(open).writeUser.privAlgorithm, 0);
    }

    // Refreshing throws the first choice away. The second click on the same button has to count as
    // a new edit, although the page has already seen that algorithm chosen once.
    void snmpSavesAnAlgorithmChosenAgain()
    {
        const OpenPage open(SimulatedDevice::recorder(), snmpPage);
        auto* md5 = open.find<QRadioButton>("rbtn_md5");
        md5->click();
        open.find<QPushButton>("btn_refresh")->click();
        QVERIFY(!md5->isChecked());
        md5->click();
        open.save();
        QCOMPARE(snmp(open).readUser.authAlgorithm, 0);
    }
};

// Provides main() with an application object, which widgets need. The moc output is included below
// because the class with Q_OBJECT is defined in this source file and not in a header.
QTEST_MAIN(TestNetworkServices)
#include "test_networkservices.moc"
