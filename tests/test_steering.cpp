// Steering a camera beside its live picture, and letting it follow what moves.

#include "pages/ptz/steering.h"
#include "platform/base/background.h"
#include "platform/config/ptz.h"
#include "platform/device/cameraview.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QSlider>
#include <QToolButton>

namespace {

constexpr int Tracking = 30;

// "command channel speed", and "." for a stop.
QStringList orders(const SimulatedDevice& device)
{
    // One line for each order in the sequence in which the device got them. With command 2 on
    // channel 0 at speed 5, a press gives "2 0 5" and the release "2 0 5.".
    QStringList orders;
    for (const DeviceCall& call : device.calls("PTZ")) {
        const auto& order = call.sent<PtzOrder>();
        orders << QString("%1 %2 %3%4").arg(int(order.command)).arg(order.channel).arg(order.p2).arg(order.stop ? "." : "");
    }
    return orders;
}

}

class TestSteering : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void moveWhileHeld()
    {
        const OpenPage open(SimulatedDevice::recorder(), Tracking);
        auto* slider = open.find<QSlider>("hsPtzStepAdjust");
        slider->setValue(3);
        auto* left = open.find<QToolButton>("btnPtzLeft");
        // The slider shows 3 by now, but setValue alone does not count as the user's choice, so
        // this click still moves at 5.
        QTest::mouseClick(left, Qt::LeftButton);
        // Pressing and letting go of the handle in code makes QSlider send the same signals as a
        // drag, and the page takes over the 3.
        slider->setSliderDown(true);
        slider->setSliderDown(false);
        // The right button goes down first and up last, and must add no orders to the one pair
        // that the left button gives.
        QTest::mousePress(left, Qt::RightButton);
        QTest::mousePress(left, Qt::LeftButton);
        QTest::mouseRelease(left, Qt::LeftButton);
        QTest::mouseRelease(left, Qt::RightButton);
        // The centre button is not a direction and sends nothing.
        QTest::mouseClick(open.find<QToolButton>("btnPtzCenter"), Qt::LeftButton);
        // Only a slider that was let go of sets the speed.
        QCOMPARE(orders(*open.device), QStringList({"2 0 5", "2 0 5.", "2 0 3", "2 0 3."}));

        // A click beside the handle sets the speed that it shows.
        QTest::mouseClick(slider, Qt::LeftButton, {}, {slider->width() - 2, slider->height() / 2});
        // Where the click puts the handle depends on the style, so the new speed is compared with
        // the slider and not with a fixed number.
        QVERIFY(slider->value() > 3);
        open.device->clearCalls();
        QTest::mouseClick(left, Qt::LeftButton);
        QCOMPARE(orders(*open.device).value(0), QString("2 0 %1").arg(slider->value()));
    }

    void stopWhereTheMovementBegan_data()
    {
        QTest::addColumn<int>("interruption");
        const char* const names[] = {"another channel", "disabled", "hidden", "failed reading", "page ends",
                                     "login ends"};
        // The number is the case in the switch below, so names and cases have to keep the same
        // order.
        for (int i = 0; i < 6; ++i)
            QTest::newRow(names[i]) << i;
    }
    void stopWhereTheMovementBegan()
    {
        QFETCH(int, interruption);
        const OpenPage open(SimulatedDevice::recorder(), Tracking);
        auto* zoom = open.find<QToolButton>("btnPtzZoomIn");
        QTest::mousePress(zoom, Qt::LeftButton);
        switch (interruption) {
        // The page already shows channel 4 when the stop is due, yet the stop must go to channel
        // 0, where the movement began.
        case 0: open.find<QComboBox>("comboBoxChannel")->setCurrentIndex(4); break;
        case 1: open.page->setEnabled(false); break;
        case 2: open.page->hide(); break;
        case 3:
            // The reading fails during the refresh, with the button still held down.
            open.device->fail(JTDeviceIoCode::GetPtzSmartObjectTrack);
            open.page->refreshData();
            break;
        case 4: open.page->retire(); break;
        case 5: open.page->loseDevice(); break;
        }
        QCOMPARE(orders(*open.device), QStringList({"5 0 5", "5 0 5."}));
        // A page that ended may be deleted together with its button, so there is nothing left to
        // release.
        if (!open.page)
            return;
        // The movement has been stopped already; letting go of the button now must not send a
        // second stop.
        QTest::mouseRelease(zoom, Qt::LeftButton);
        QCOMPARE(orders(*open.device).size(), 2);
    }

    // The handle must not go before the order to stop has arrived.
    void stopBeforeASilentDeviceIsClosed()
    {
        const OpenPage open(SimulatedDevice::recorder(), Tracking);
        // Kept before the page loses the device, as the number is needed afterwards to close it.
        const quint64 handle = open.page->deviceHandle.number();
        QTest::mousePress(open.find<QToolButton>("btnPtzLeft"), Qt::LeftButton);
        // One timeout during the refresh makes the page treat the device as silent, so the stop is
        // left to the background orders.
        open.device->fail({}, DeviceResult::TimedOut);
        open.page->refreshData();
        // Slows the stop down enough for the close to overtake it if nothing held the close back.
        // The last order must still end with Ok.
        open.device->delay("PTZ", 50);
        open.page->loseDevice();
        JTDeviceClose(handle);
        // The background orders have to be finished before the calls are counted.
        QVERIFY(lateOrders().waitForDone());
        const auto calls = open.device->calls("PTZ");
        QCOMPARE(calls.size(), std::size_t(2));
        QCOMPARE(calls.back().result, int(DeviceResult::Ok));
    }

    // Each order to stop may take seconds, and closing waits for them.
    void impatientClicksOnASilentDevice()
    {
        const OpenPage open(SimulatedDevice::recorder(), Tracking);
        // INT_MAX keeps the device silent for the whole test. Of the ten clicks just the first
        // press and its stop may reach it; otherwise the waits for the timeouts would add up.
        open.device->fail({}, DeviceResult::TimedOut, INT_MAX);
        for (int i = 0; i < 10; ++i)
            QTest::mouseClick(open.find<QToolButton>("btnPtzLeft"), Qt::LeftButton);
        QVERIFY(lateOrders().waitForDone());
        QCOMPARE(orders(*open.device), QStringList({"2 0 5", "2 0 5."}));
    }

    void pictureFollows()
    {
        const OpenPage open(SimulatedDevice::camera(), Tracking);
        const auto hold = [&](const char* button) {
            QTest::mousePress(open.find<QToolButton>(button), Qt::LeftButton);
            // The event loop has to run while the button is held, as the picture moves during that
            // time.
            QTest::qWait(30);
            QTest::mouseRelease(open.find<QToolButton>(button), Qt::LeftButton);
        };
        hold("btnPtzZoomIn");
        hold("btnPtzRight");
        hold("btnPtzUp");
        const CameraView view = cameraView(0);
        QVERIFY(view.zoom > 1 && view.pan > 0 && view.tilt > 0);
        // After the release the picture must stand still, so the pan is read again after a while.
        // Channel 1 must not have moved with it.
        QTest::qWait(20);
        QCOMPARE(cameraView(0).pan, view.pan);
        QCOMPARE(cameraView(1).zoom, 1.0);
    }

    void channelsThatCannotTrackKeepTheirValues()
    {
        const auto device = SimulatedDevice::recorder();
        CJTPtzSmartObjectTrack fixed;
        fixed.channel = 1;
        fixed.enable = true;
        // A track time of 20 with both other numbers at 0 leaves the field no range to offer.
        // Saving must write back the 20 and the enabled state although the page shows both
        // controls disabled.
        fixed.trackTime = {20, 0, 0};
        device->put(JTDeviceIoCode::GetPtzSmartObjectTrack, fixed);
        const OpenPage open(device, Tracking);
        QVERIFY(open.find<QWidget>("checkBoxSmartTrack")->isEnabled());
        open.find<QComboBox>("comboBoxChannel")->setCurrentIndex(1);
        QVERIFY(!open.find<QWidget>("checkBoxSmartTrack")->isEnabled());
        QVERIFY(!open.find<QWidget>("lineEditTrackTime")->isEnabled());
        // Not being able to track says nothing about steering, which stays possible on this
        // channel.
        QVERIFY(open.find<QWidget>("btnPtzLeft")->isEnabled());
        open.save();
        const auto saved = device->stored<CJTPtzSmartObjectTrack>(JTDeviceIoCode::GetPtzSmartObjectTrack, 1);
        QVERIFY(saved.enable);
        QCOMPARE(saved.trackTime.value, 20);
    }
};

QTEST_MAIN(TestSteering)
#include "test_steering.moc"
