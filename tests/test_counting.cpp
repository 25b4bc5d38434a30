// Rules that count people, their report, and the sounds of a channel.

#include "page/settingspage.h"
#include "pages/smart/countchart.h"
#include "platform/config/smart.h"
#include "platform/kit/edits.h"
#include "platform/kit/video.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QPushButton>
#include <QTableWidget>

using namespace JTDeviceIoCode;

namespace {

// Page numbers that the tests hand to OpenPage and hostPage.
enum Page { Sounds = 131, PassLine = 170, Report = 172 };

// Looks the rule up in what the device holds now, so after a save it shows what arrived there and
// not what the page displays. It is returned by value and doesn't change with later saves. The
// channel has to have a record, because the result of find() is dereferenced at once.
CJTSmartEventBase stored(const OpenPage& open, quint32 code, int channel)
{
    return *open.device->stored<CJTSmartEvent>(code).find(channel);
}

// A camera that listens, and does nothing else that its sounds would exclude.
std::shared_ptr<SimulatedDevice> listeningCamera()
{
    // The rules are changed in a copy, which takes effect with put(). Sudden rise is on from the
    // start, so a test that needs a change can switch on the sudden drop.
    const auto device = SimulatedDevice::camera();
    auto rules = device->stored<CJTSmartEvent>(GetSmartAudioException);
    rules.records[0].suddenRise = true;
    device->put(GetSmartAudioException, rules);
    device->put(CgiItem::SmartReject, 0, SmartReject());
    return device;
}

// Gives the label and the count of a row; both cells must have been filled.
QStringList rowTexts(const QTableWidget* table, int row)
{
    return {table->item(row, 0)->text(), table->item(row, 1)->text()};
}

}

class TestCounting : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void theCountersBoxIsSavedWhereItStands()
    {
        const OpenPage open(SimulatedDevice::recorder(), PassLine);
        DARED::DrawGraph* picture = open.page->drawGraph;
        // The second line isn't there; the box belongs to all of them.
        open.find<QComboBox>("comboBoxNumber")->setCurrentIndex(1);
        // Read after the second line was chosen, which must not take the box away.
        const CJTPosition box = picture->GetRect();
        QCOMPARE(box.left, 400);
        // Does the work of a drag: right and bottom come from the old width and height, so just
        // the position changes.
        picture->DrawRect({900, 800, 900 + box.right - box.left, 800 + box.bottom - box.top}, "#OSD#", true);
        open.save();
        QVERIFY(!open.notesError());
        const CJTSmartEventBase saved = stored(open, GetSmartPassLine, 0);
        QCOMPARE(saved.osdPosition, QPoint(900, 800));
        // Choosing the missing line and saving must not create it, and its stored start point has
        // to come through the save unchanged.
        QVERIFY(!saved.subs[1].exist);
        QCOMPARE(saved.subs[1].startPoint, QPoint(2700, 7000));
    }

    void countsHaveAScheduleAndSetNothingOff()
    {
        const OpenPage open(SimulatedDevice::recorder(), PassLine);
        QVERIFY(open.find<QPushButton>("pushButtonTimePeriod")->isVisible());
        // The children are searched at any depth. isVisible() is also false under a hidden parent,
        // so the page may hide the single actions or the whole group.
        const auto* actions = open.find<QWidget>("groupBox_link");
        for (const auto* number : actions->findChildren<LineEditByLimit*>())
            QVERIFY2(!number->isVisible(), qPrintable(number->objectName()));
        for (const auto* action : actions->findChildren<QCheckBox*>())
            QVERIFY2(!action->isVisible(), qPrintable(action->objectName()));
    }

    void linesAreDrawnClearedAndTurned()
    {
        const OpenPage open(SimulatedDevice::recorder(), PassLine);
        auto* numbers = open.find<QComboBox>("comboBoxNumber");
        // Clears the line that is chosen at the time, the first, so it has to come before the
        // third is selected.
        open.find<QPushButton>("pushButtonClean")->click();
        numbers->setCurrentIndex(2);
        open.find<QComboBox>("comboBoxDirection")->setCurrentIndex(1);
        // No mouse follows: the button alone has to yield a line, and the equal x values below
        // show that it stands upright.
        open.find<QPushButton>("pushButtonDraw")->click();
        // A click toggles, so this expects a recorder whose overlay is on to begin with.
        open.find<QCheckBox>("checkBoxStatistics")->click();
        open.save();
        const CJTSmartEventBase saved = stored(open, GetSmartPassLine, 0);
        QVERIFY(!saved.subs[0].exist);
        QVERIFY(saved.subs[2].exist);
        QCOMPARE(saved.subs[2].direction, 1);
        QCOMPARE(saved.subs[2].startPoint.x(), saved.subs[2].endPoint.x());
        QVERIFY(!saved.osdOverlay);
    }

    // The columns are the index in the type box, the number of table rows, and the first and last
    // labels. The day's last hour wraps to 00:00, the week starts on Sunday, and the year has
    // plain month numbers. Index 2 has no row here.
    void reportsByHourToMonth_data()
    {
        QTest::addColumn<int>("type");
        QTest::addColumn<int>("entries");
        QTest::addColumn<QString>("first");
        QTest::addColumn<QString>("last");
        QTest::newRow("day") << 0 << 24 << "00:00-01:00" << "23:00-00:00";
        QTest::newRow("week") << 1 << 7 << "K3748_Sunday" << "K3754_Saturday";
        QTest::newRow("year") << 3 << 12 << "1" << "12";
    }
    void reportsByHourToMonth()
    {
        QFETCH(int, type);
        QFETCH(int, entries);
        const OpenPage open(SimulatedDevice::recorder(), Report);
        const auto* table = open.find<QTableWidget>("tableWidget");
        auto* ask = open.find<QPushButton>("statisticsPushButton");
        open.find<QComboBox>("reportTypeCombox")->setCurrentIndex(type);
        ask->click();
        QCOMPARE(table->rowCount(), entries);
        QTEST(rowTexts(table, 0)[0], "first");
        QTEST(rowTexts(table, entries - 1)[0], "last");

        // Created after the first report, so it holds just the box of the failed one. When no new
        // report arrives, the old table has to stay.
        const BoxAnswers boxes;
        open.device->fail(GetPassLineReportCfg);
        ask->click();
        QCOMPARE(boxes.texts, QStringList("K6404_OperationFail"));
        QCOMPARE(table->rowCount(), entries);
        // More entries than counts.
        open.device->handle(GetPassLineReportCfg, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            auto& report = dynamic_cast<CJTPassLineReportCfg&>(*out);
            // The claimed million must not become a million rows: the two counts given, 7 and 8,
            // limit the table, whichever type is chosen.
            report.entryCount = 1000000;
            report.data[0] = {7, 8};
            return DeviceResult::Ok;
        });
        ask->click();
        QCOMPARE(table->rowCount(), 2);
        QCOMPARE(rowTexts(table, 1)[1], QString("8"));
    }

    void marksStandAtRoundCounts()
    {
        // Pairs of the highest count and the distance between marks. The distance grows before
        // twenty steps are reached: 99 / 5 is 19.8, 399 / 20 is 19.95 and 999 / 50 is 19.98. Above
        // that the marks are much coarser, such as 12345 / 5000, which is under 3.
        const std::pair<int, int> distances[] = {{0, 5},    {99, 5},    {100, 20},   {399, 20},
                                                 {400, 50}, {999, 50}, {1001, 500}, {12345, 5000}};
        for (const auto& [highest, distance] : distances)
            QCOMPARE(markDistance(highest), distance);
    }

    void soundRuleSavesItsNumbers()
    {
        const OpenPage open(listeningCamera(), Sounds);
        open.find<QSlider>("hs_sensitive_thr")->setValue(80);
        open.find<QCheckBox>("checkBox_audioDown")->click();
        open.save();
        const CJTSmartEventBase saved = stored(open, GetSmartAudioException, 0);
        QCOMPARE(saved.threshold.value, 80);
        // The rise comes from listeningCamera() and the drop from the click, so setting one sound
        // must not reset the other.
        QVERIFY(saved.suddenDrop && saved.suddenRise && !saved.abnormalInput);
    }

    // Its first question would go to the web port, whose silence says nothing about the device.
    void silenceIsWaitedForOnce()
    {
        const OpenPage open(listeningCamera(), Sounds);
        open.find<QCheckBox>("checkBox_audioDown")->click();
        // Opening the page has made calls of its own. They are dropped so that the count below
        // covers the save alone, where a second attempt would show up as a second call.
        open.device->clearCalls();
        open.device->fail({}, DeviceResult::TimedOut, INT_MAX);
        open.save();
        QVERIFY(open.notesError());
        QCOMPARE(open.device->calls().size(), std::size_t(1));
    }

    void onlyASoundThatIsSwitchedOnConflicts()
    {
        BoxAnswers boxes;
        const auto device = listeningCamera();
        SmartReject running;
        // With all bits set, whatever function is asked about counts as running. This takes the
        // place of the empty SmartReject from listeningCamera().
        running.activeFunctions = ~0u;
        device->put(CgiItem::SmartReject, 0, running);
        const OpenPage open(device, Sounds);
        open.find<QSlider>("hs_sensitive_thr")->setValue(80);
        // The rise was on before this save, so a new threshold alone brings up no box and is
        // stored.
        open.save();
        QCOMPARE(boxes.texts, QStringList());
        QCOMPARE(stored(open, GetSmartAudioException, 0).threshold.value, 80);
        // Switching on the drop does conflict: a box appears, and the device keeps its rule
        // without the drop.
        open.find<QCheckBox>("checkBox_audioDown")->click();
        open.save();
        QVERIFY(!boxes.texts.isEmpty());
        QVERIFY(!stored(open, GetSmartAudioException, 0).suddenDrop);
    }

    void analogChannelsListenForAHost()
    {
        const OpenPage open(SimulatedDevice::recorder(), Sounds);
        // An enabled save button serves as the sign that the channel has been read.
        const auto isRead = [](const CommonWidget* page) {
            return page->findChild<QPushButton*>("btn_save")->isEnabled();
        };
        QVERIFY(!isRead(open.page));
        // Opened by itself, the page leaves the recorder's channel unread. The one obtained for a
        // host is told its channel, and then reads it.
        CommonWidget* guest = open.page->hostPage(Sounds, 0);
        guest->showChannel(0);
        QVERIFY(isRead(guest));
    }

    void soundLevelsAreAskedOnceASecond()
    {
        const auto device = listeningCamera();
        // The polls fail and still have to go on, as the count must pass 2 further down.
        device->fail(GetSmartAudioSurveillance, -1, 1000);
        const OpenPage open(device, Sounds);
        const auto asked = [&] { return device->calls(GetSmartAudioSurveillance).size(); };
        auto* second = open.find<QWidget>("widget_surveillance")->findChild<QTimer*>();
        QCOMPARE(second->interval(), 1000);
        // Stopped so that the timer can't add polls while pending work settles; the one call
        // counted is the first question.
        second->stop();
        open.settle();
        QCOMPARE(asked(), std::size_t(1)); // a failure doesn't hurry it
        // Replaces the interval of 1000 ms, which spares the test seconds of waiting.
        second->start(1);
        QTRY_VERIFY(asked() > 2);

        // Without a rule there is nothing to watch.
        device->fail(GetSmartAudioException);
        // Still visible here, so it is the refresh, with its failed read of the rule, that hides
        // the widget and stops its timer.
        QVERIFY(open.find<QWidget>("widget_surveillance")->isVisible());
        open.page->refreshData();
        QVERIFY(open.find<QWidget>("widget_surveillance")->isHidden());
        QVERIFY(!second->isActive());
    }

    void soundLevelsGoWithTheirChannel()
    {
        const auto device = SimulatedDevice::recorder();
        auto rules = device->stored<CJTSmartEvent>(GetSmartAudioException);
        for (const int channel : {8, 9}) {
            // Both channels want their level shown, but just channel 8 has a sound to detect.
            rules.find(channel)->levelDisplay = true;
            rules.find(channel)->suddenRise = channel == 8;
            rules.find(channel)->suddenDrop = false;
        }
        device->put(GetSmartAudioException, rules);
        // Answers 90 for whatever channel is asked, so a difference between the pictures comes
        // from the page.
        device->handle(GetSmartAudioSurveillance, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            dynamic_cast<CJTSmartAudioSurveillance&>(*out).level = 90;
            return DeviceResult::Ok;
        });
        const OpenPage open(device, Sounds);
        open.page->setUpdatesEnabled(true);
        const auto shown = [&] { return open.find<QWidget>("widget_surveillance")->grab().toImage(); };
        open.page->showChannel(9);
        const QImage silence = shown();
        open.page->showChannel(8);
        // The level arrives by polling, hence the wait.
        QTRY_VERIFY(shown() != silence);
        open.page->showChannel(9);
        // Compared at once: the level of channel 8 must be gone without waiting for another
        // answer.
        QCOMPARE(shown(), silence);
    }
};

QTEST_MAIN(TestCounting)
#include "test_counting.moc"
