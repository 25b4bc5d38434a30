// System information with its upgrade, recording status and smart encoding.

#include "platform/config/network.h"
#include "platform/config/system.h"
#include "tests/support.h"

#include <QComboBox>
#include <QLabel>
#include <QPushButton>
#include <QRadioButton>
#include <QTableWidget>
#include <QTimer>

namespace {

// Page numbers that OpenPage takes to pick the page a test opens.
constexpr int SystemInfo = 1;
constexpr int RecordStatus = 146;
constexpr int SmartEncoding = 194;

// item() gives null for a cell that was never filled or lies outside the table. Empty text then
// makes the comparison fail readably instead of crashing the test run.
QString cell(const QTableWidget* table, int row, int column)
{
    const QTableWidgetItem* item = table->item(row, column);
    return item ? item->text() : QString();
}

// Takes the row from left to right with one text for each column, so comparing the whole list also
// checks the number and order of the columns.
QStringList rowTexts(const QTableWidget* table, int row)
{
    QStringList texts;
    for (int column = 0; column < table->columnCount(); ++column)
        texts << cell(table, row, column);
    return texts;
}

// Reads only the first column, from top to bottom, so a missing, extra or misplaced row shows up
// as a difference in the list.
QStringList labels(const QTableWidget* table)
{
    QStringList texts;
    for (int row = 0; row < table->rowCount(); ++row)
        texts << cell(table, row, 0);
    return texts;
}

// The smart encoding page, and the modes that it offers and has chosen: "1 [2]" with 2 chosen.
struct SmartPage : OpenPage {
    explicit SmartPage(const std::shared_ptr<SimulatedDevice>& device)
        : OpenPage(device, SmartEncoding)
    {
    }

    // Mode n has its button at index n - 1, so the order here must follow the mode numbers.
    static constexpr const char* buttons[] = {"radioFace",   "radioPeds",  "radioStorage",
                                              "radioRotate", "radioIntel", "radioWDR"};

    // Asks for the checked button first, so a chosen mode is shown in brackets even if its button
    // is disabled. A mode that is neither chosen nor enabled is left out, and the text is empty
    // when that holds for all six.
    QString modes() const
    {
        QStringList texts;
        for (int mode = 1; mode <= 6; ++mode) {
            const auto* button = find<QRadioButton>(buttons[mode - 1]);
            const QString number = QString::number(mode);
            if (button->isChecked())
                texts << '[' + number + ']';
            else if (button->isEnabled())
                texts << number;
        }
        return texts.join(' ');
    }
    // click() does nothing on a disabled button, so a test can choose only what the page offers.
    void choose(int mode) const { find<QRadioButton>(buttons[mode - 1])->click(); }
    void chooseChannel(int index) const { find<QComboBox>("cbChannel")->setCurrentIndex(index); }
    // Reads the device's record and not the form, which may hold a choice that isn't saved yet.
    int stored(int channel) const { return device->stored<SmartChoice>(CgiItem::SmartChoice, channel).choice; }
};

// A recorder whose first three channels differ. Bit n of the mask offers mode n and bit 0 stays
// unused: 0b0000110 offers modes 1 and 2, so channel 1 reads "1 [2]". Channel 2 offers and has
// chosen nothing.
std::shared_ptr<SimulatedDevice> smartDevice()
{
    const auto device = SimulatedDevice::recorder();
    const std::pair<int, quint32> modes[] = {{1, 0b1111110}, {2, 0b0000110}, {0, 0}};
    for (int channel = 0; channel < 3; ++channel) {
        SmartChoice choice;
        std::tie(choice.choice, choice.choiceMask) = modes[channel];
        device->put(CgiItem::SmartChoice, channel, choice);
    }
    return device;
}

}

// Qt Test keeps its data columns in QVariant, which needs the type declared. The macro has to
// stand outside any namespace.
Q_DECLARE_METATYPE(std::function<void(DeviceContext&)>)

class TestSystemStatus : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Each row names a change to the device context and the labels that must then be left, in
    // table order.
    void systemInfoShowsWhatTheDeviceHas_data()
    {
        QTest::addColumn<std::function<void(DeviceContext&)>>("change");
        QTest::addColumn<QStringList>("rows");
        using Change = std::function<void(DeviceContext&)>;
        const QStringList ports = {"K0509_DevAudio", "K0510_DevAlarm", "K6007_SystemVersion"};
        const QStringList model = {"K6008_ReleaseDate", "K0425_DevMode", "S/N"};
        QTest::newRow("everything")
            << Change([](DeviceContext&) {})
            << QStringList{"K6000_MACAddress", "K6005_AnalogChannels", "K6006_DigitalChannel"} + ports
                + QStringList{"K6022_FaceRecognitionVersion", "K6023_FaceCaptureVersion"} + model
                + QStringList{"K6009_UpdatedVersion"};
        QTest::newRow("information unknown")
            << Change([](DeviceContext& device) { device.deviceInfoValid = false; })
            << QStringList{"K6000_MACAddress", "K6009_UpdatedVersion"};
        // The last row also turns uvr off, yet keeps face capture and the updated version. So it's
        // the missing abilities that cost those rows here, while uvr decides between one channel
        // row and two.
        QTest::newRow("abilities unknown")
            << Change([](DeviceContext& device) {
                   device.abilityValid = false;
                   device.deviceInfo.uvr = false;
               })
            << QStringList{"K6000_MACAddress", "K6001_Channels"} + ports + model;
        // A version of "0" counts as no face recognition, and empty model and serial texts drop
        // their rows. The release date stays.
        QTest::newRow("only face capture, no model texts")
            << Change([](DeviceContext& device) {
                   device.deviceInfo.uvr = false;
                   device.deviceInfo.faceRecognitionVersion = "0";
                   device.deviceInfo.model.clear();
                   device.deviceInfo.serial.clear();
               })
            << QStringList{"K6000_MACAddress", "K6001_Channels"} + ports
                + QStringList{"K6023_FaceCaptureVersion", "K6008_ReleaseDate", "K6009_UpdatedVersion"};
    }
    void systemInfoShowsWhatTheDeviceHas()
    {
        QFETCH(std::function<void(DeviceContext&)>, change);
        const OpenPage open(SimulatedDevice::recorder(), SystemInfo);
        // The page is open by now, so the change shows only once refreshData() has built the table
        // again.
        change(deviceContext());
        open.page->refreshData();
        QTEST(labels(open.find<QTableWidget>("tableWidget_SystemInfo")), "rows");
    }

    void upgradesFromTheCloud()
    {
        const OpenPage open(SimulatedDevice::recorder(), SystemInfo);
        const auto* table = open.find<QTableWidget>("tableWidget_SystemInfo");
        auto* upgrade = open.find<QPushButton>("btn_Upgrade");
        const auto* refresh = open.find<QPushButton>("pushButton_Reflush");
        // The update row is the last one until the upgrade adds a progress row below it. Its index
        // therefore holds through the whole test.
        const int update = table->rowCount() - 1;
        auto* timer = open.page->findChild<QTimer*>();
        // With no interval the timer fires on each turn of the event loop, so the QTRY checks
        // needn't wait for the page's own pace.
        timer->setInterval(0);
        QTRY_VERIFY(upgrade->isVisible());
        QCOMPARE(cell(table, update, 1), QString("K6015_FindNewVersion"));

        // The dialog is modal and click() doesn't return until it closes. Its answer must
        // therefore be queued first, to run inside the dialog's own event loop. The button name is
        // captured by value because the lambda runs later.
        const auto answer = [&](const char* button) {
            QTimer::singleShot(0, open.page, [button] {
                QWidget* dialog = QApplication::activeModalWidget();
                QCOMPARE(dialog->findChild<QLabel*>("label_ver")->text(), QString("V6.2.0"));
                dialog->findChild<QPushButton*>(button)->click();
            });
            upgrade->click();
        };
        // Starts from an empty list, so that the check below proves that cancelling sends nothing
        // to the device.
        open.device->clearCalls();
        answer("btn_cancel");
        QVERIFY(open.device->calls().empty());

        answer("btn_ok");
        QCOMPARE(rowTexts(table, update + 1), QStringList({"K6020_Progress", "0%"}));
        QStringList seen;
        // The texts on the way are soon overwritten and a later look at the table would miss them.
        // The connection must be made before QTRY_COMPARE lets the event loop run.
        connect(table, &QTableWidget::itemChanged, this, [&](const QTableWidgetItem* item) { seen << item->text(); });
        QTRY_COMPARE(cell(table, update, 1), QString("K6018_UpdateSuccess"));
        QVERIFY(seen.contains("95%") && seen.contains("K6019_Upgrading"));
        // After success the progress row is gone and the timer has stopped, but refreshing by hand
        // stays locked.
        QVERIFY(!upgrade->isVisible() && !refresh->isEnabled());
        QCOMPARE(table->rowCount(), update + 1);
        QVERIFY(!timer->isActive());

        open.page->refreshData();
        QTRY_COMPARE(cell(table, update, 1), QString("K6016_CurrentVersionNew"));
    }

    // The user chooses the page again while the device downloads, and the device doesn't answer.
    void failedRefreshEndsTheWatch()
    {
        const OpenPage open(SimulatedDevice::recorder(), SystemInfo);
        // Every query answers with the same state, so the download never ends by itself. The cast
        // to a reference throws if the page passes another type.
        open.device->handle(JTDeviceIoCode::QueryCloudUpgrade, [](const DeviceCall&, IJTConfig* in, IJTConfig*) {
            dynamic_cast<CJTCloudUpgradeInfo&>(*in).state = 2;
            return DeviceResult::Ok;
        });
        auto* timer = open.page->findChild<QTimer*>();
        timer->setInterval(0);
        const auto* refresh = open.find<QPushButton>("pushButton_Reflush");
        // Waits until the page has seen the download and locked the button. Without this the
        // failure could come before there is a watch to end.
        QTRY_VERIFY(!refresh->isEnabled());

        open.device->fail(JTDeviceIoCode::GetNetCfg);
        open.page->refreshData();
        QVERIFY(refresh->isEnabled());
        QVERIFY(!timer->isActive());
        QCOMPARE(open.find<QTableWidget>("tableWidget_SystemInfo")->rowCount(), 0);
    }

    void recordStatusShowsTheChannels()
    {
        CJTRecordStatusCfg status;
        // The first channel keeps its defaults and shows how unknown values are displayed.
        status.channels.resize(2);
        // This reference points into the vector, so status.channels mustn't be resized while it's
        // in use. The later change of state goes through it too.
        CJTChannelRecordStatus& second = status.channels[1];
        second = {1, 2, 25, 4096, true, {}};
        // Only the second resolution is valid: the first shows as "--" and 704 by 576 as D1, which
        // gives "--/D1".
        second.resolutions[1].valid = true;
        second.resolutions[1].size = {704, 576};
        const auto device = SimulatedDevice::recorder();
        device->put(JTDeviceIoCode::GetRecordStatusCfg, status);
        const OpenPage open(device, RecordStatus);
        auto* table = open.find<QTableWidget>("tableWidget");
        QCOMPARE(table->rowCount(), 2);
        QCOMPARE(rowTexts(table, 0), QStringList({"1", "K3564_Unknown", "--", "0", "0", "--/--", "K8318_No"}));
        QCOMPARE(rowTexts(table, 1), QStringList({"2", "K4523_BtnStartServer", "K6461_CompositeFlows", "25", "4096",
                                                  "--/D1", "K6432_Yes"}));

        // It follows the device by itself, under the user's hands.
        table->selectRow(1);
        second.state = 2;
        device->put(JTDeviceIoCode::GetRecordStatusCfg, status);
        // refreshData() isn't called here, so the new state can reach the table only through the
        // timer.
        open.page->findChild<QTimer*>()->setInterval(0);
        QTRY_COMPARE(cell(table, 1, 1), QString("K6556_OFF"));
        QCOMPARE(table->selectionModel()->selectedRows().value(0).row(), 1);

        // The failure must outlast many polls, as the timer runs without a pause. Rows already
        // shown stay until the device answers again.
        device->fail(JTDeviceIoCode::GetRecordStatusCfg, -1, 1000000);
        open.page->refreshData();
        QCOMPARE(table->rowCount(), 2);
        device->clearScripts();
        // An answer with no channels does empty the table, unlike a failed one.
        device->put(JTDeviceIoCode::GetRecordStatusCfg, CJTRecordStatusCfg());
        QTRY_COMPARE(table->rowCount(), 0);
    }

    // Measures the longest time between two turns of the event loop while the device is slow to
    // answer. The limit is half the delay, so a page that waited for the answer in the GUI thread
    // would exceed it.
    void slowRecordStatusLeavesThePanelUsable()
    {
        const OpenPage open(SimulatedDevice::recorder(), RecordStatus);
        open.device->delay(JTDeviceIoCode::GetRecordStatusCfg, 2000);
        open.page->findChild<QTimer*>()->setInterval(0);
        QCoreApplication::processEvents();
        // Drops the calls made so far, so that the loop counts only polls that it has timed.
        open.device->clearCalls();
        qint64 longest = 0;
        QElapsedTimer sinceTurn;
        sinceTurn.start();
        while (open.device->calls().size() < 2) {
            QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
            // restart() returns the time since the last turn and begins the next one.
            longest = std::max(longest, sinceTurn.restart());
        }
        QVERIFY2(longest < 1000, qPrintable(QString::number(longest)));
    }

    void smartEncodingShowsEachChannel()
    {
        const SmartPage open(smartDevice());
        QCOMPARE(open.modes(), QString("[1] 2 3 4 5 6"));
        open.chooseChannel(1);
        QCOMPARE(open.modes(), QString("1 [2]"));
        open.chooseChannel(2);
        QCOMPARE(open.modes(), QString());
        const auto* channels = open.find<QComboBox>("cbChannel");
        // Names count from 1, so index 7 is "8". From index 8 on, the name tells that it's a
        // network channel.
        QCOMPARE(channels->itemText(7), QString("8"));
        QCOMPARE(channels->itemText(8), QString("9-K6033_Network"));
    }

    void smartEncodingAsksBeforeTheRestart()
    {
        // The answer is No, so the device keeps mode 2 while the form keeps the user's choice of
        // 1.
        BoxAnswers boxes(QMessageBox::No);
        const SmartPage open(smartDevice());
        open.chooseChannel(1);
        open.choose(1);
        open.save();
        QCOMPARE(boxes.texts, QStringList("K6113_NeedRestartDevice"));
        QCOMPARE(open.modes(), QString("[1] 2"));
        QCOMPARE(open.stored(1), 2);

        // Saving the same again takes it back without a question.
        open.save();
        QCOMPARE(open.modes(), QString("1 [2]"));
        QCOMPARE(boxes.texts.size(), 1);
        QCOMPARE(open.note(), QString());

        boxes.answer = QMessageBox::Yes;
        open.choose(1);
        open.save();
        QCOMPARE(open.stored(1), 1);
        QCOMPARE(open.stored(0), 1);
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
    }

    void smartEncodingWritesOnlyChanges()
    {
        const SmartPage open(smartDevice());
        open.device->clearCalls();
        open.save();
        // The single call is a read: the page asks the device once and, with nothing changed,
        // writes nothing.
        QCOMPARE(open.device->calls().size(), std::size_t(1));
        QVERIFY(!open.device->calls().front().writes);
    }

    void smartEncodingFailures()
    {
        const BoxAnswers boxes(QMessageBox::Yes);
        const SmartPage open(smartDevice());
        const auto* save = open.find<QPushButton>("btnSave");
        // Only channel 1 fails. The page must offer no modes and no saving there, and recover when
        // channel 0 is chosen.
        open.device->fail({CgiItem::SmartChoice, 1}, -1, 2);
        open.chooseChannel(1);
        QCOMPARE(open.modes(), QString());
        QVERIFY(!save->isEnabled());

        open.chooseChannel(0);
        QCOMPARE(open.modes(), QString("[1] 2 3 4 5 6"));
        QVERIFY(save->isEnabled());

        open.choose(3);
        open.device->fail({CgiItem::SmartChoice, 0});
        open.save();
        QCOMPARE(open.note(), QString("K0645_SaveFailed"));
        // The choice survives the failed save, so that saving once more is enough to store it.
        QCOMPARE(open.modes(), QString("1 2 [3] 4 5 6"));
        open.save();
        QCOMPARE(open.stored(0), 3);
    }

    void encoderModeGoesBackAfterALostAnswer()
    {
        const BoxAnswers boxes;
        const SmartPage open(smartDevice());
        open.choose(3);
        CallMatch write(CgiItem::SmartChoice);
        // Limits the handler to writes, while reads are still answered from the stored record.
        write.writes = true;
        open.device->handle(write, [&](const DeviceCall& call, IJTConfig*, IJTConfig*) {
            // The device takes the new mode and only its answer is lost, so the page hears of a
            // timeout although 3 is stored.
            open.device->put(CgiItem::SmartChoice, 0, call.sent<SmartChoice>());
            return int(DeviceResult::TimedOut);
        });
        open.save();
        QCOMPARE(open.stored(0), 3);
        open.device->clearScripts();
        // Mode 1 is what the page read when it opened. Comparing with that old value would find no
        // change and leave the device at 3, so the save must still write.
        open.choose(1);
        open.save();
        QCOMPARE(open.note(), QString("K0646_SaveSuccess"));
        QCOMPARE(open.stored(0), 1);
    }
};


QTEST_MAIN(TestSystemStatus)
#include "test_systemstatus.moc"
