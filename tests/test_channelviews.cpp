/*
 * Opens the channel status page and the fisheye page on a simulated recorder, and the fisheye
 * dialog on a hand-made camera. A test changes the stored answers, or makes a call slow or
 * failing, then drives the widgets as a user would and checks what is shown and which calls the
 * device received. The tests share no state.
 */
#include "pages/channel/fisheyedialog.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QPushButton>
#include <QTableWidget>

namespace {

constexpr int statusPage = 113;
constexpr int fishEyePage = 115;

// Reads one row as the user sees it. QTableWidget returns null for a cell that was never given an
// item, so every column of the row must have been filled first.
QStringList texts(const QTableWidget* table, int row)
{
    QStringList cells;
    for (int column = 0; column < table->columnCount(); ++column)
        cells << table->item(row, column)->text();
    return cells;
}

// Picks the entry by its stored data and not by its position. A value the box does not offer makes
// findData return -1, which clears the selection.
void choose(QDialog* dialog, const char* name, int value)
{
    auto* box = dialog->findChild<QComboBox*>(name);
    box->setCurrentIndex(box->findData(value));
}

}

class TestChannelViews : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void statusOfChannels()
    {
        const auto device = SimulatedDevice::recorder();
        auto states = device->stored<CJTChannelsState>(JTDeviceIoCode::GetChannelsState);
        states.records[0].channelName = QString::fromUtf8("Läden");
        states.records[0].resolutions[1].valid = false;
        // The cells follow from these flags: all three set shows K6526_Occur, the second unset
        // K6284_Disable, none set dashes, and just the third unset K4523_BtnStartServer, as in the
        // second record.
        states.records[0].motion = {true, true, true};
        states.records[0].occlusion = {true, false, true};
        states.records[0].videoLoss = {};
        states.records[1].channelName.clear();
        states.records[1].state = CJTChannelState::NotConnected;
        states.records[1].motion = {true, true, false};
        device->put(JTDeviceIoCode::GetChannelsState, states);
        const OpenPage open(device, statusPage);
        auto* table = open.find<QTableWidget>("tableWidgetStatus");
        QCOMPARE(texts(table, 0), QStringList({"1", QString::fromUtf8("Läden"), "1080P/--", "K6217_Connected",
                                               "K6526_Occur", "K6284_Disable", "--  --"}));
        QCOMPARE(texts(table, 1).mid(0, 5),
                 QStringList({"2", "--", "--/--", "K6303_NotConnected", "K4523_BtnStartServer"}));

        auto* refresh = open.find<QPushButton>("btnRefresh");
        device->fail(JTDeviceIoCode::GetChannelsState);
        refresh->click();
        QCOMPARE(table->rowCount(), 16);
        QVERIFY(refresh->isEnabled());
    }

    void listIsReadBeside()
    {
        const auto device = SimulatedDevice::recorder();
        // Set before the page opens, because opening starts the read; the first click then comes
        // while it is still running and stops it.
        device->delay(JTDeviceIoCode::GetFishEye, 300);
        const OpenPage open(device, fishEyePage);
        auto* table = open.find<QTableWidget>("tableWidget_fishEyeCfg");
        auto* refresh = open.find<QPushButton>("pushButton_refresh");
        QCOMPARE(refresh->text(), QString("K3534_Stop"));
        refresh->click();
        QCOMPARE(refresh->text(), QString("K0414_Refresh"));
        // 500 ms outlasts the delay of 300 ms, so a late answer would have arrived by now.
        QTest::qWait(500);
        QCOMPARE(table->rowCount(), 0); // the list of the earlier run is dropped
        refresh->click();
        QTRY_COMPARE(table->rowCount(), 2);
        QCOMPARE(texts(table, 0), QStringList({"192.168.1.130", "K6728_Ceiling", "K6730_FishEye"}));
        QCOMPARE(refresh->text(), QString("K0414_Refresh"));
    }

    void newViewMayRestart()
    {
        BoxAnswers boxes(QMessageBox::No);
        const auto device = SimulatedDevice::recorder();
        const OpenPage open(device, fishEyePage);
        QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        auto* table = open.find<QTableWidget>("tableWidget_fishEyeCfg");
        QTRY_COMPARE(table->rowCount(), 2);
        const auto saveMode = [table](int mode) {
            whenOpen<FishEyeCfgDialog>([mode](FishEyeCfgDialog* dialog) {
                choose(dialog, "comboBox_mode", mode);
                dialog->accept();
            });
            Q_EMIT table->cellActivated(0, 0);
        };
        saveMode(0); // unchanged
        QCOMPARE(boxes.texts.size(), 0);
        QCOMPARE(device->calls(JTDeviceIoCode::SetFishEyeSingle).size(), std::size_t(1));
        QTRY_COMPARE(table->rowCount(), 2);
        saveMode(3);
        QCOMPARE(boxes.texts, QStringList("K6113_NeedRestartDevice"));
        QCOMPARE(device->calls(JTDeviceIoCode::SetFishEyeSingle).size(), std::size_t(1));
        boxes.answer = QMessageBox::Yes;
        // The failure holds for one call: this save gets Yes but reports an error without a
        // reboot, and the same save after it succeeds.
        device->fail(JTDeviceIoCode::SetFishEyeSingle);
        saveMode(3);
        QVERIFY(open.notesError());
        QCOMPARE(reboots.size(), 0);
        saveMode(3);
        QCOMPARE(boxes.texts.size(), 3);
        QCOMPARE(reboots.size(), 1);
        QCOMPARE(device->stored<CJTFishEye>(JTDeviceIoCode::GetFishEye).cameras[0].displayMode, 3);
        saveMode(3); // nothing new
        QCOMPARE(boxes.texts.size(), 3);
    }

    void dialogShowsTheViews()
    {
        CJTFishEyeSingle camera;
        camera.channel = 6;
        // The bits are the offered values: 0b101 offers mounts 0 and 2. The current mount 1 is
        // still returned by edited() until another is chosen.
        camera.mountMask = 0b101;
        camera.mountMode = 1; // not offered
        camera.displayMask = 0b1001;
        // One mask per mount: mount 0 offers views 0 and 3, mount 2 offers 1 and 5. View 3 is
        // chosen under mount 0, so changing to mount 2 falls back to 1.
        camera.displayMaskByMount = {0b001001, 0b111111, 0b100010};
        FishEyeCfgDialog dialog(camera, nullptr);
        QCOMPARE(dialog.edited().mountMode, 1);
        QCOMPARE(dialog.findChild<QCheckBox*>("checkBox_fisheye")->text(), QString("07[D]K6730_FishEye"));
        choose(&dialog, "comboBox_mount", 0);
        choose(&dialog, "comboBox_mode", 3);
        QVERIFY(dialog.findChild<QCheckBox*>("checkBox_ptz_3")->isChecked());
        QVERIFY(!dialog.findChild<QCheckBox*>("checkBox_ptz_4")->isChecked());
        // The mount brings its own views, and the first when the camera's is not among them.
        choose(&dialog, "comboBox_mount", 2);
        QCOMPARE(dialog.edited().mountMode, 2);
        QCOMPARE(dialog.edited().displayMode, 1);
    }
};

QTEST_MAIN(TestChannelViews)
#include "test_channelviews.moc"
