/*
 * Drives the page for network cameras against a simulated recorder and checks what the recorder
 * holds afterwards. A test usually prepares the device, opens the page on it, works the widgets by
 * their object names and then compares notes, message boxes, recorded calls and stored settings.
 * Page and test share one device, so a script added after opening hits the page's next matching
 * call. Settings read from the device are copies and must be read again after each action. The
 * passwords that belong to found cameras are also tested on FoundCameras directly, without a page.
 */
#include "dialogs/copychannels.h"
#include "pages/channel/cameradialog.h"
#include "platform/kit/buttons.h"
#include "tests/support.h"

#include <QComboBox>
#include <QLabel>
#include <QLineEdit>
#include <QTableWidget>
#include <QTranslator>

namespace {

constexpr int remotePage = 112;
// A click in this column opens the dialog for a found camera's login and, for a camera with
// several streams, its channels.
constexpr int editColumn = 6;

using Setting = CJTSingleChnSetting;

// Returns a copy of the settings of all channels. Changes to it reach the device through put(),
// and a copy taken before an action does not show its effect.
CJTChannelSetting stored(const SimulatedDevice& device)
{
    return device.stored<CJTChannelSetting>(JTDeviceIoCode::GetChannelSetting);
}

// Eight network channels behind eight analog ones, without cameras but for those given.
std::shared_ptr<SimulatedDevice> recorder(const std::map<int, QString>& cameras = {})
{
    auto device = SimulatedDevice::recorder();
    CJTChannelSetting settings = stored(*device);
    // Addresses that the simulated recorder brings along are wiped first, so a test knows exactly
    // which channels are taken. Other fields, such as user names, keep their values.
    for (auto& [channel, setting] : settings.records)
        setting.ip.clear();
    for (const auto& [channel, ip] : cameras)
        settings.records[channel].ip = ip;
    device->put(JTDeviceIoCode::GetChannelSetting, settings);
    return device;
}

// Gives every search the same result. The list is captured by value, because the handler stays
// with the device after the caller's list is gone. The cast relies on a search being called with a
// CJTSearchIPCInfo as output.
void answerSearch(SimulatedDevice& device, const std::vector<CJTIPCInfo>& cameras)
{
    device.handle(JTDeviceIoCode::SearchIPC, [cameras](const DeviceCall&, IJTConfig*, IJTConfig* out) {
        static_cast<CJTSearchIPCInfo*>(out)->ipcList = cameras;
        return int(DeviceResult::Ok);
    });
}

QTableWidget* search(const OpenPage& open)
{
    auto* table = open.find<QTableWidget>("tableView_DeviceList");
    open.find<QPushButton>("pushButton_Search")->click();
    // The result arrives later, so the row count is polled. QTRY_VERIFY leaves its function with a
    // plain return, which does not compile in one that returns a pointer; the lambda gives it a
    // void function to leave. On a timeout the failure is recorded and the table is still
    // returned.
    [&] { QTRY_VERIFY(table->rowCount() > 0); }();
    return table;
}

// Builds the selection row by row through the model, adding to what is selected, since choosing
// rows one at a time on the table could replace the earlier ones. Naming column 0 is enough, as
// the Rows flag extends it to the whole row.
void select(QTableWidget* table, const std::vector<int>& rows)
{
    table->clearSelection();
    for (const int row : rows)
        table->selectionModel()->select(table->model()->index(row, 0),
                                        QItemSelectionModel::Select | QItemSelectionModel::Rows);
}

void type(const OpenPage& open, const char* name, const QString& text)
{
    open.find<QLineEdit>(name)->setText(text);
}

// Enters a login the way a user does: row selected, cell clicked, dialog filled in and accepted.
// The answer to the dialog has to be arranged before the signal, because the dialog opens while
// the signal is being handled.
void giveLogin(QTableWidget* table, int row, const QString& user, const QString& password)
{
    select(table, {row});
    whenOpen<NetSettingDlg>([=](NetSettingDlg* dialog) {
        dialog->findChild<QLineEdit*>("lineEdit_UserName")->setText(user);
        dialog->findChild<QLineEdit*>("lineEdit_Password")->setText(password);
        dialog->accept();
    });
    Q_EMIT table->cellClicked(row, editColumn);
}

}

class TestRemoteChannels : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void editsOneChannel()
    {
        const BoxAnswers boxes;
        const auto device = recorder({{8, "10.0.0.8"}, {9, "10.0.0.9"}});
        CJTChannelSetting settings = stored(*device);
        // The page has no field for this value, and the stream address belongs to a protocol that
        // is not chosen. Saving a new user name must bring both back unchanged, which fails if the
        // record is built from the fields alone.
        settings.records[8].timeSync = 77; // not offered
        settings.records[8].rtspMain = "rtsp://kept";
        device->put(JTDeviceIoCode::GetChannelSetting, settings);
        const OpenPage open(device, remotePage);
        type(open, "lineEdit_UserName", QString::fromUtf8("Jürgen"));
        open.save();
        QCOMPARE(stored(*device).records[8].userName, QString::fromUtf8("Jürgen"));
        QCOMPARE(stored(*device).records[8].timeSync, 77);
        QCOMPARE(stored(*device).records[8].rtspMain, QString("rtsp://kept"));
        QVERIFY(stored(*device).records[9].userName != QString::fromUtf8("Jürgen"));

        // From here on nothing may be written. Half an address is reported in a message box and an
        // empty port in the page's note. The address is made valid again in between, so that the
        // port alone stops the second save.
        device->clearCalls();
        type(open, "MyIpAddr_Ip", "10.0.");
        open.save();
        QCOMPARE(boxes.texts, QStringList("K6424_IPAddressIllegal"));
        type(open, "MyIpAddr_Ip", "10.0.0.8");
        type(open, "lineEdit_Port", "");
        open.save();
        QVERIFY(open.notesError());
        QVERIFY(device->calls(JTDeviceIoCode::SetChannelSetting).empty());
    }

    void streamAddressesBelongToOneProtocol()
    {
        const OpenPage open(recorder({{8, "10.0.0.8"}}), remotePage);
        auto* protocol = open.find<QComboBox>("comboBox_Protocol");
        auto* main = open.find<QLineEdit>("lineEdit_MainStream");
        QVERIFY(!main->isEnabled());
        protocol->setCurrentIndex(protocol->findData(Setting::CustomRtsp));
        QVERIFY(main->isEnabled());
        main->setText("rtsp://10.0.0.8/1");
        open.save();
        QCOMPARE(main->text(), QString("rtsp://10.0.0.8/1"));
        // Leaving the protocol empties the field but must not empty the stored address: the save
        // writes protocol 0 and keeps the address, which is shown again on return.
        protocol->setCurrentIndex(0);
        QCOMPARE(main->text(), QString());
        open.save();
        QCOMPARE(stored(*open.device).records[8].rtspMain, QString("rtsp://10.0.0.8/1"));
        QCOMPARE(stored(*open.device).records[8].protocol, 0);

        protocol->setCurrentIndex(protocol->findData(Setting::CustomRtsp));
        QCOMPARE(main->text(), QString("rtsp://10.0.0.8/1"));
        main->clear();
        // The write succeeds and the reading that follows it fails, so the page has to remember by
        // itself that the address is now empty. If it went on with the older one, switching the
        // protocol away and back would show that again and the next save would store it.
        open.device->fail(JTDeviceIoCode::GetChannelSetting); // after the save
        open.save();
        QCOMPARE(stored(*open.device).records[8].rtspMain, QString());
        protocol->setCurrentIndex(0);
        protocol->setCurrentIndex(protocol->findData(Setting::CustomRtsp));
        open.save();
        QCOMPARE(stored(*open.device).records[8].rtspMain, QString());
    }

    // What was saved is what a later edit is compared with, though the page could not be read again.
    void streamAddressOutlivesARefusedSave()
    {
        const auto device = recorder();
        const OpenPage open(device, remotePage);
        auto* protocol = open.find<QComboBox>("comboBox_Protocol");
        auto* address = open.find<QLineEdit>("lineEdit_MainStream");
        const int rtsp = protocol->findData(Setting::CustomRtsp);
        protocol->setCurrentIndex(rtsp);
        address->setText("rtsp://a");
        device->fail(JTDeviceIoCode::GetChannelSetting);
        open.save();
        // Selects some other entry, whatever the order of the list: index 1 if the wanted protocol
        // is at 0, otherwise index 0.
        protocol->setCurrentIndex(rtsp == 0);
        protocol->setCurrentIndex(rtsp);
        address->setText("rtsp://b");
        device->fail(JTDeviceIoCode::SetChannelSetting);
        open.save();
        QVERIFY(open.notesError());
        address->setText("rtsp://a");
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QCOMPARE(stored(*device).records[8].rtspMain, QString("rtsp://a"));
    }

    void upnpNeedsNoAddress()
    {
        const auto device = recorder();
        const OpenPage open(device, remotePage);
        auto* type = open.find<QComboBox>("comboBox_Type");
        type->setCurrentIndex(type->findData(Setting::Upnp));
        QVERIFY(!open.find<QWidget>("MyIpAddr_Ip")->isEnabled());
        // The choice made on the first channel must not leak into this one: the type falls back to
        // manual and is locked, and the address can be edited again.
        open.page->showChannel(15); // beyond those that can do it
        QVERIFY(!type->isEnabled());
        QCOMPARE(type->currentText(), QString("K6233_Manual"));
        QVERIFY(open.find<QWidget>("MyIpAddr_Ip")->isEnabled());
    }

    void stateAndBandwidthFollowTheDevice()
    {
        const auto device = recorder();
        // The arguments after the call's name are the channel, with -1 for any, and the number of
        // failures. A million stands for "until clearScripts()", so that no quick poll gets
        // through early and shows the label.
        device->fail(CgiItem::Bandwidth, -1, 1000000);
        const OpenPage open(device, remotePage);
        hurryPolls(open.page);
        auto* bandwidth = open.find<QLabel>("label_bandwidth_Proportion_in");
        QTRY_VERIFY(bandwidth->isHidden());
        device->clearScripts();
        QTRY_VERIFY(!bandwidth->isHidden());
        QCOMPARE(bandwidth->text(), QString("24Mbps / 80Mbps"));

        auto* state = open.find<QLabel>("label_StatusInfo");
        QTRY_COMPARE(state->text(), QString("K6217_Connected(1080P/D1)"));
        // The poll has to follow the channel shown: the text of the first channel must give way to
        // that of channel 10.
        open.page->showChannel(10);
        hurryPolls(open.page);
        QTRY_COMPARE(state->text(), QString("K3564_Unknown")); // that is what 6 means here
        // Tests run on the GUI thread. Asking for the state there would freeze the window while a
        // device is slow to answer.
        for (const DeviceCall& call : device->calls(JTDeviceIoCode::GetChannelsState))
            QVERIFY(call.thread != std::this_thread::get_id());
    }

    void oneSessionIsOpenedHoweverLongItTakes()
    {
        const auto device = recorder();
        // Keeps the session opening while the hurried polls come in. Each of them could find no
        // session yet and open its own, so more than two bandwidth calls must still add up to one
        // session.
        device->delay("OpenSession", 200);
        const OpenPage open(device, remotePage);
        hurryPolls(open.page);
        QTRY_VERIFY(device->calls(CgiItem::Bandwidth).size() > 2);
        QCOMPARE(device->calls("OpenSession").size(), std::size_t(1));
    }

    void freesChannels()
    {
        // Deleting one channel goes ahead despite this answer, while clearing all obeys it:
        // channel 9 stays until the answer is Yes. The user name typed before the deletion must
        // not be written along with it.
        BoxAnswers boxes(QMessageBox::Cancel);
        const auto device = recorder({{8, "10.0.0.8"}, {9, "10.0.0.9"}, {10, "10.0.0.10"}});
        const OpenPage open(device, remotePage);
        type(open, "lineEdit_UserName", "not saved");
        open.find<QPushButton>("pushButton_Delete")->click();
        QVERIFY(stored(*device).records[8].isFree());
        QVERIFY(stored(*device).records[8].userName != "not saved");
        QVERIFY(!stored(*device).records[9].isFree());
        open.find<QPushButton>("pushButton_ClearAll")->click();
        QVERIFY(!stored(*device).records[9].isFree());
        boxes.answer = QMessageBox::Yes;
        open.find<QPushButton>("pushButton_ClearAll")->click();
        QVERIFY(stored(*device).records[9].isFree() && stored(*device).records[10].isFree());
    }

    void savingUndoesNothingThatCouldNotBeReadBack_data()
    {
        QTest::addColumn<QByteArray>("button");
        QTest::newRow("delete") << QByteArray("pushButton_Delete");
        QTest::newRow("clear all") << QByteArray("pushButton_ClearAll");
    }
    void savingUndoesNothingThatCouldNotBeReadBack()
    {
        QFETCH(QByteArray, button);
        const BoxAnswers boxes;
        const auto device = recorder({{8, "10.0.0.8"}});
        const OpenPage open(device, remotePage);
        // Clearing all reads them first.
        device->fail(JTDeviceIoCode::GetChannelSetting, -1, 1, button == "pushButton_ClearAll");
        open.find<QPushButton>(button.constData())->click();
        open.save();
        QVERIFY(!open.notesError());
        QVERIFY(stored(*device).records[8].isFree());
    }

    void copyNamesTheChannelThatFails()
    {
        const auto device = recorder({{8, "10.0.0.8"}});
        // Fails the reading of one target, which shows that a target is read before it is written.
        // Channel 9 has its copy by then, channel 10 stays free, and the note counts from 1 and
        // says 11.
        device->fail({JTDeviceIoCode::GetChannelSetting, 10});
        const OpenPage open(device, remotePage);
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            // Button 0 stands for channel 8, the source, which can't be its own target.
            QVERIFY(!dialog->findChild<channelsPanel*>()->getBtnEnable(0));
            dialog->findChild<QPushButton*>("btn_all")->click();
            dialog->accept();
        });
        open.find<QPushButton>("pushButton_Copy")->click();
        QCOMPARE(stored(*device).records[9].ip, QString("10.0.0.8"));
        QVERIFY(stored(*device).records[10].isFree());
        QCOMPARE(open.note(), QString("K0478_Channel:11 K0645_SaveFailed"));
    }

    void sameAddressIsListedOnce()
    {
        const auto device = recorder();
        // Cameras "a" and "b" share an address. With all protocols they make one row, so four
        // cameras give three rows. With protocol 1, "c" drops out but "a" and "b" are both listed,
        // which makes three again.
        answerSearch(*device, {{"a", "10.0.0.1", 80, 1, 0, 0}, {"b", "10.0.0.1", 81, 1, 0, 0},
                               {"c", "10.0.0.2", 9000, 0, 0, 0}, {"d", "10.0.0.3", 80, 1, 5, 0}});
        const OpenPage open(device, remotePage);
        QTableWidget* table = search(open);
        QCOMPARE(table->rowCount(), 3);
        QCOMPARE(table->item(2, 4)->text(), QString("WLAN1"));
        auto* filter = open.find<QComboBox>("comboBox_Protocol_2");
        filter->setCurrentIndex(filter->findData(1));
        QCOMPARE(table->rowCount(), 3);
        QCOMPARE(table->item(1, 0)->text(), QString("b"));

        // Row 2 is another camera than before.
        giveLogin(table, 2, "guard", "secret");
        filter->setCurrentIndex(filter->findData(FoundCameras::AllProtocols));
        select(table, {2});
        open.find<QPushButton>("pushButton_Add")->click();
        QCOMPARE(open.find<QLineEdit>("MyIpAddr_Ip")->text(), QString("10.0.0.3"));
        QCOMPARE(open.find<QLineEdit>("lineEdit_UserName")->text(), QString("guard"));
        QCOMPARE(open.find<QLineEdit>("lineEdit_Password")->text(), QString("secret"));
        // Adding a single camera just fills in the fields of the current channel. It is the save
        // that writes them, together with the camera's protocol.
        QVERIFY(device->calls(JTDeviceIoCode::SetChannelSetting).empty());
        open.save();
        QCOMPARE(stored(*device).records[8].ip, QString("10.0.0.3"));
        QCOMPARE(stored(*device).records[8].protocol, 1);

        // It stays selected while the user looks for a channel.
        auto* channels = open.find<QComboBox>("comboBox_Channel");
        channels->setCurrentIndex(channels->findData(9));
        open.find<QPushButton>("pushButton_Add")->click();
        QCOMPARE(open.find<QLineEdit>("MyIpAddr_Ip")->text(), QString("10.0.0.3"));
        QCOMPARE(open.note(), channels->currentText().prepend("K0478_Channel ") + ": K0009_Save");

        // Without a password, the user is led to its field.
        select(table, {1});
        open.find<QPushButton>("pushButton_Add")->click();
        QVERIFY(open.note().endsWith(": K6457_PasswordIsNotEmpty"));
        // Asks the page for the child that was last given the focus. Unlike hasFocus(), this holds
        // even if the test's window is not the active one.
        QCOMPARE(open.page->focusWidget(), open.find<QWidget>("lineEdit_Password"));
    }

    void foundCamerasFollowTheLanguage()
    {
        class Words : public QTranslator {
        public:
            // Qt announces a language change only for a translator that is not empty, and this one
            // has no file behind it. Without the override the page would not be told.
            bool isEmpty() const override { return false; }
            QString translate(const char*, const char* key, const char*, int) const override
            {
                // A null string means "not translated here", so Qt goes on to other translators
                // and at last to the key itself. An empty but non-null string would blank every
                // other text.
                return qstrcmp(key, "Private") ? QString() : "Eigenes";
            }
        };
        const OpenPage open(recorder(), remotePage);
        const auto* cameras = search(open);
        QCOMPARE(cameras->item(0, 1)->text(), QString("Private"));
        // Declared after the page, so it is destroyed first and uninstalls itself then. Later
        // tests see the plain keys again.
        Words words;
        QCoreApplication::installTranslator(&words);
        // The application posts the change to its windows rather than sending it at once, so the
        // events have to be processed before the table is checked.
        QCoreApplication::processEvents();
        QCOMPARE(cameras->item(0, 1)->text(), QString("Eigenes"));
    }

    void quickAddTakesFreeChannelsInOrder()
    {
        // Channel 8 already has the address of "a", and channel 9 counts as free because of
        // 0.0.0.0. With 10 and 12 to 15 taken, 9 and 11 are the free ones.
        const auto device = recorder({{8, "10.0.0.1"}, {9, "0.0.0.0"}, {10, "10.0.0.9"}});
        CJTChannelSetting settings = stored(*device);
        for (int channel = 12; channel < 16; ++channel)
            settings.records[channel].ip = "10.9.9.9";
        device->put(JTDeviceIoCode::GetChannelSetting, settings);
        answerSearch(*device, {{"a", "10.0.0.1", 80, 1, 0, 0}, {"b", "10.0.0.2", 81, 1, 0, 0},
                               {"c", "10.0.0.3", 9000, 0, 0, 0}, {"d", "10.0.0.4", 9000, 0, 0, 0}});
        const OpenPage open(device, remotePage);
        QTableWidget* table = search(open);
        auto* quickAdd = open.find<QPushButton>("pushButton_QuickSet");
        {
            // Lives just for this block, so the box for an empty selection is the one text it
            // collects.
            const BoxAnswers boxes;
            table->clearSelection();
            quickAdd->click();
            QCOMPARE(boxes.texts, QStringList("K6602_PleaseSelectADevice"));
        }
        giveLogin(table, 1, "guard", "secret");
        QVERIFY(open.note().isEmpty());
        select(table, {0, 1, 2, 3});
        QVERIFY(!open.find<QWidget>("pushButton_Add")->isEnabled());
        quickAdd->click();
        // "a" is already on a channel, "b" goes to 9, "c" to 11, and "d" finds no place. This
        // still counts as success, and both channels are written with a single call. "c" was given
        // no login and gets the user name "admin".
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QVERIFY(open.find<QWidget>("pushButton_Delete")->isEnabled());
        QCOMPARE(device->calls(JTDeviceIoCode::SetChannelSetting).size(), std::size_t(1));
        settings = stored(*device);
        QCOMPARE(settings.records[9].ip, QString("10.0.0.2"));
        QCOMPARE(settings.records[9].userName, QString("guard"));
        QCOMPARE(settings.records[9].password, QString("secret"));
        QCOMPARE(settings.records[11].ip, QString("10.0.0.3"));
        QCOMPARE(settings.records[11].userName, QString("admin"));

        select(table, {3}); // nowhere left to go
        // With nothing to place, the attempt fails without a call to the device: the count of
        // writes stays at 1.
        quickAdd->click();
        QCOMPARE(open.note(), QString("K0645_SaveFailed"));
        QCOMPARE(device->calls(JTDeviceIoCode::SetChannelSetting).size(), std::size_t(1));
    }

    void camerasAreFoundWithoutTheChannelsSettings()
    {
        const auto device = recorder();
        answerSearch(*device, {{"a", "10.0.0.1", 80, 0, 0, 0}, {"b", "10.0.0.2", 80, 1, 0, 0}});
        // Hits the reading done when the page opens. The search must work regardless, and adding
        // has to read the settings afresh instead of relying on what the page failed to load.
        device->fail(JTDeviceIoCode::GetChannelSetting);
        const OpenPage open(device, remotePage);
        QTableWidget* table = search(open);
        QCOMPARE(table->rowCount(), 2);
        select(table, {1});
        open.find<QPushButton>("pushButton_QuickSet")->click();
        QCOMPARE(stored(*device).records[8].ip, QString("10.0.0.2"));
        QCOMPARE(stored(*device).records[8].protocol, 1);
    }

    void addressesAreAssignedToTheSelectedCameras()
    {
        const BoxAnswers boxes;
        const auto device = recorder();
        const OpenPage open(device, remotePage);
        QTableWidget* table = search(open);
        // Waits until the last row lies within the visible part of the table, so the whole result
        // can be seen without scrolling.
        QTRY_VERIFY(table->viewport()->rect().contains(table->visualItemRect(table->item(table->rowCount() - 1, 0))));
        auto* filter = open.find<QComboBox>("comboBox_Protocol_2");
        filter->setCurrentIndex(filter->findData(1));
        select(table, {0, 2});
        // Noted before the click, because the table is filled anew afterwards. The request is
        // expected to list row 2 before row 0.
        const QStringList chosen{table->item(2, 2)->text(), table->item(0, 2)->text()};
        open.find<QPushButton>("pushButton_AutoIp")->click();
        const auto calls = device->calls(JTDeviceIoCode::AutoAssignIPCAddress);
        QCOMPARE(calls.size(), std::size_t(1));
        QStringList sent;
        // What is sent are the addresses the cameras had before, which is how the device is told
        // which ones to change.
        for (const CJTIPCInfo& camera : dynamic_cast<const CJTSearchIPCInfo&>(*calls[0].in).ipcList)
            sent << camera.ip;
        QCOMPARE(sent, chosen);
        QCOMPARE(boxes.texts, QStringList("K6403_OperationSuccess"));

        // The cameras are added where they are now.
        QTRY_VERIFY(table->rowCount() > 0);
        QVERIFY(!chosen.contains(table->item(0, 2)->text()));
        select(table, {0});
        open.find<QPushButton>("pushButton_Add")->click();
        QCOMPARE(open.find<QLineEdit>("MyIpAddr_Ip")->text(), table->item(0, 2)->text());
    }

    // Which camera gets the password at the addresses that they have afterwards.
    void passwordsMoveWithTheirCameras_data()
    {
        QTest::addColumn<QString>("other");
        QTest::addColumn<QString>("otherPassword");
        QTest::addColumn<QStringList>("after");
        // The first camera is always "Gate" with "secret". Different names tell the two apart.
        // With the same name and the same password it doesn't matter which is which. With the same
        // name and different passwords neither gets one, since a guess could give a camera the
        // wrong password.
        QTest::newRow("by name") << "Yard" << "" << QStringList{"secret", ""};
        QTest::newRow("same for both") << "Gate" << "secret" << QStringList{"secret", "secret"};
        QTest::newRow("cannot be told apart") << "Gate" << "other" << QStringList{"", ""};
    }
    void passwordsMoveWithTheirCameras()
    {
        QFETCH(QString, other);
        QFETCH(QString, otherPassword);
        std::vector<CJTIPCInfo> found = {{"Gate", "10.0.0.1", 80, 1, 0, 0}, {other, "10.0.0.2", 80, 1, 0, 0}};
        FoundCameras cameras;
        cameras.replace(found);
        cameras.setLogin(found[0], {"guard", "secret"});
        cameras.setLogin(found[1], {"guard", otherPassword});
        cameras.readdress(found);
        cameras.replace({}); // they may need a while
        found[0].ip = "10.0.0.2"; // where the other one was
        found[1].ip = "10.0.0.3";
        cameras.replace(found);
        QTEST(QStringList({cameras.login(found[0]).password, cameras.login(found[1]).password}), "after");
    }

    void passwordsStayAfterRefusedAddresses()
    {
        const BoxAnswers boxes;
        const auto device = recorder();
        answerSearch(*device, {{"Gate", "10.0.0.1", 80, 1, 0, 0}, {"Gate", "10.0.0.2", 80, 1, 0, 0}});
        // The two cameras share a name and have different passwords, so after a real move neither
        // could be matched. As the device refused, they are still at their old addresses, and each
        // must keep its own password.
        device->fail(JTDeviceIoCode::AutoAssignIPCAddress);
        const OpenPage open(device, remotePage);
        QTableWidget* table = search(open);
        giveLogin(table, 0, "guard", "one");
        giveLogin(table, 1, "guard", "two");
        table->selectAll();
        open.find<QPushButton>("pushButton_AutoIp")->click();
        QCOMPARE(boxes.texts, QStringList("K6404_OperationFail"));
        QTRY_COMPARE(table->rowCount(), 2);
        for (const int row : {0, 1}) {
            select(table, {row});
            open.find<QPushButton>("pushButton_Add")->click();
            QCOMPARE(open.find<QLineEdit>("lineEdit_Password")->text(), QString(row ? "two" : "one"));
        }
    }

    void quickAddKnowsThePasswordAfterAutomaticAddresses()
    {
        const BoxAnswers boxes;
        const OpenPage open(recorder(), remotePage);
        QTableWidget* table = search(open);
        giveLogin(table, 0, "guard", "secret");
        // The row is still selected from giving the login, so this camera is the one that moves.
        // Its old address is kept to prove that the channel gets the new one, together with the
        // login entered before the move.
        const QString before = table->item(0, 2)->text();
        open.find<QPushButton>("pushButton_AutoIp")->click();
        QTRY_VERIFY(table->rowCount() > 0);
        select(table, {0});
        open.find<QPushButton>("pushButton_QuickSet")->click();
        QVERIFY(stored(*open.device).records[8].ip != before);
        QCOMPARE(stored(*open.device).records[8].userName, QString("guard"));
        QCOMPARE(stored(*open.device).records[8].password, QString("secret"));
    }

    void fishEyeSpreadsOverChannels()
    {
        const auto device = recorder({{8, "10.0.0.5"}, {9, "10.0.0.9"}, {10, "0.0.0.0"}});
        CJTChannelSetting settings = stored(*device);
        settings.records[8].channelId = 1;
        device->put(JTDeviceIoCode::GetChannelSetting, settings);
        // Another one, with more streams, comes last.
        answerSearch(*device, {{"eye", "10.0.0.5", 9000, 0, 0, 3}, {"eye 2", "10.0.0.6", 9000, 0, 0, 6}});
        const OpenPage open(device, remotePage);
        QTableWidget* table = search(open);
        select(table, {0});

        // Comes after the page has opened, so it hits the reading that the click causes. The
        // dialog needs to know which channels are free, so the click ends in an error note
        // instead.
        device->fail(JTDeviceIoCode::GetChannelSetting);
        Q_EMIT table->cellClicked(0, editColumn);
        QVERIFY(open.notesError());

        whenOpen<NetSettingDlg>([](NetSettingDlg* dialog) {
            auto* panel = dialog->findChild<channelsPanel*>();
            const auto open = [&] {
                QString text;
                for (int i = 0; i < panel->showChannels(); ++i)
                    text += panel->getBtnEnable(i) ? 'x' : '-';
                return text;
            };
            QVERIFY(panel->getBtnCheck(0));
            QCOMPARE(panel->btnText(0), QString("9"));
            QCOMPARE(open(), QString("--xxxxxx"));
            panel->clickBtn(2);
            panel->clickBtn(7);
            // Channel 8 and the two clicks use up all three streams, so no further channel can be
            // picked. Of the picked ones, just the latest can be taken back, which opens the
            // others again.
            QCOMPARE(open(), QString("-------x"));
            panel->clickBtn(7);
            QCOMPARE(open(), QString("--xxxxxx"));
            panel->clickBtn(4);
            dialog->findChild<QLineEdit*>("lineEdit_Password")->setText("pw");
            dialog->accept();
        });
        Q_EMIT table->cellClicked(0, editColumn);
        settings = stored(*device);
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        // Buttons 2 and 4 are picked in the end, that is channels 10 and 12. They get the unused
        // streams in order: 0, then 2, as stream 1 is on channel 8.
        for (const auto& [channel, stream] : {std::pair(10, 0), std::pair(12, 2)}) {
            QCOMPARE(settings.records[channel].ip, QString("10.0.0.5"));
            QCOMPARE(settings.records[channel].password, QString("pw"));
            QCOMPARE(settings.records[channel].channelId, stream);
        }
        // Guards against taking the number of a button for a channel: button 2 means channel 10,
        // and channel 2 must stay untouched.
        QVERIFY(settings.records[2].isFree());
    }

    void firstFailureEndsTheAssignment()
    {
        const auto device = recorder();
        answerSearch(*device, {{"eye", "10.0.0.5", 9000, 0, 0, 4}});
        const OpenPage open(device, remotePage);
        QTableWidget* table = search(open);
        // Lets one write through and fails the next. Of three picked channels the first is
        // written, the second is refused and the third is not tried, hence two calls.
        device->fail(JTDeviceIoCode::SetChannelSetting, -1, 1, 1);
        whenOpen<NetSettingDlg>([](NetSettingDlg* dialog) {
            auto* panel = dialog->findChild<channelsPanel*>();
            for (int i = 0; i < 3; ++i)
                panel->clickBtn(i);
            dialog->accept();
        });
        Q_EMIT table->cellClicked(0, editColumn);
        QVERIFY(open.notesError());
        QCOMPARE(device->calls(JTDeviceIoCode::SetChannelSetting).size(), std::size_t(2));
        // The page showed channel 8 as free when it was opened. Saving after the failure must not
        // write that older state over the camera that was assigned in the meantime.
        open.save(); // does not undo what was written
        QCOMPARE(stored(*device).records[8].ip, QString("10.0.0.5"));
    }
};

QTEST_MAIN(TestRemoteChannels)
#include "test_remotechannels.moc"
