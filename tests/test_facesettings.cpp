/*
 * Tests the face settings pages against a simulated device. A test opens a page by its number,
 * edits widgets found by object name, saves, and compares what the device then stores with what it
 * should hold. Records or failures set on the device before opening shape the first reading, while
 * those set later show at the next refresh, channel change, poll or save. Dialogs and message
 * boxes are answered by handlers put in place before the step that raises them.
 */
#include "dialogs/copychannels.h"
#include "dialogs/weekschedule.h"
#include "page/liveview.h"
#include "page/settingspage.h"
#include "pages/face/choosedatabase.h"
#include "pages/face/facecompare.h"
#include "platform/config/face.h"
#include "platform/config/smart.h"
#include "platform/kit/buttons.h"
#include "tests/recorddifference.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>
#include <QSlider>
#include <QTableWidget>

namespace {

// Page numbers as OpenPage takes them; they choose which page a test gets.
constexpr int comparePage = 180;
constexpr int rulePage = 174;
constexpr int streamPage = 178;
constexpr int advancedPage = 175;
constexpr int overlayPage = 181;

// The cell must already hold an item, since item() gives null for an empty one. The state is set
// without asking the item's flags, so even a box that a user could not tick would change; usable()
// tells the two apart.
void tick(QTableWidget* table, int row, int column, bool on)
{
    table->item(row, column)->setCheckState(on ? Qt::Checked : Qt::Unchecked);
}

// The rows of a column that can be ticked.
QList<int> usable(const QTableWidget* table, int column)
{
    // Rows are gathered from the top down, so callers can compare the result with an ascending
    // list.
    QList<int> rows;
    for (int row = 0; row < table->rowCount(); ++row) {
        if (table->item(row, column)->flags() & Qt::ItemIsUserCheckable)
            rows << row;
    }
    return rows;
}

}

class TestFaceSettings : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Edits one field and two ticks, then compares the whole record, so a field the page drops or
    // rewrites on saving shows up as a difference.
    void comparingKeepsWhatTheUserLeavesAlone()
    {
        const OpenPage open(SimulatedDevice::recorder(), comparePage);
        auto expected = open.device->stored<FaceCompareRecord>(CgiItem::FaceCompare, 0);
        // Links that name their channel, as a device sends them.
        expected.actions.link.ptzLinks = {{CJTPTZLink::Preset, 7, 3}, {CJTPTZLink::Tour, 1, 9}};
        // The page has already read the older record, so the changed one must be followed by a
        // refresh; otherwise saving would work from links the page never saw.
        open.device->put(CgiItem::FaceCompare, 0, expected);
        open.page->refreshData();

        open.find<QLineEdit>("lineEdit_similarity")->setText("91");
        // The handler is registered before the click that opens the dialog, so it is there to
        // answer when the dialog appears.
        whenOpen<choosedatabase>([](choosedatabase* dialog) {
            auto* table = dialog->findChild<QTableWidget*>("database_tableWidget");
            tick(table, 0, 0, false);
            tick(table, 1, 0, true);
            dialog->findChild<QPushButton*>("btn_save")->click();
        });
        open.find<QPushButton>("pushButton")->click();
        open.save();
        // Only these three values may differ from the record put on the device. An empty string
        // from recordDifference means that nothing else moved.
        expected.similarity = 91;
        expected.databases[0].selected = false;
        expected.databases[1].selected = true;
        const auto saved = open.device->stored<FaceCompareRecord>(CgiItem::FaceCompare, 0);
        QCOMPARE(recordDifference(expected, saved), QString());
    }

    // Copying takes the values on screen, not the stored ones: 91 is typed but not saved, reaches
    // channel 1, and channel 0 still stores 80 afterwards.
    void copiesWhatIsShown()
    {
        const OpenPage open(SimulatedDevice::recorder(), comparePage);
        open.find<QLineEdit>("lineEdit_similarity")->setText("91");
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            dialog->findChild<channelsPanel*>()->setBtnCheck(1, true);
            dialog->accept();
        });
        qobject_cast<smarteventfacecompare*>(open.page)->copy();
        QCOMPARE(open.device->stored<FaceCompareRecord>(CgiItem::FaceCompare, 1).similarity, 91);
        QCOMPARE(open.device->stored<FaceCompareRecord>(CgiItem::FaceCompare, 0).similarity, 80);
    }

    // The device takes one period a day and the user enters two for Monday. Saving must report an
    // error and leave the stored record as it was, not quietly drop the second period.
    void periodsWithoutAPlaceAreRefused()
    {
        const auto device = SimulatedDevice::recorder();
        auto record = device->stored<FaceCompareRecord>(CgiItem::FaceCompare, 0);
        // The limit is put on the device before the page opens, so it is part of what the page
        // reads first.
        record.schedule.periodsPerDay = 1;
        device->put(CgiItem::FaceCompare, 0, record);
        const OpenPage open(device, comparePage);
        whenOpen<ShowTimePeriod>([](ShowTimePeriod* week) {
            week->schedule.days[Monday] = {{CJTTime::ofDay(8), CJTTime::ofDay(9), ~0u},
                                           {CJTTime::ofDay(18), CJTTime::ofDay(19), ~0u}};
            week->accept();
        });
        open.find<QPushButton>("btn_period")->click();
        open.save();
        QVERIFY(open.notesError());
        QCOMPARE(recordDifference(record, device->stored<FaceCompareRecord>(CgiItem::FaceCompare, 0)), QString());
    }

    // Choosing mode 1 disables the list and puts it back to its first entry; mode 0 enables it
    // again.
    void strangersAreOnNoList()
    {
        const OpenPage open(SimulatedDevice::recorder(), comparePage);
        auto* mode = open.find<QComboBox>("cb_modeselection");
        auto* list = open.find<QComboBox>("cb_subtype");
        // Starting from entry 2 makes the reset visible. From entry 0 the check below would pass
        // even if nothing had been reset.
        list->setCurrentIndex(2);
        mode->setCurrentIndex(1);
        QVERIFY(!list->isEnabled());
        QCOMPARE(list->currentIndex(), 0);
        mode->setCurrentIndex(0);
        QVERIFY(list->isEnabled());
    }

    void comparingOffersOnlyItsOwnActions()
    {
        const OpenPage open(SimulatedDevice::camera(), comparePage);
        // isHidden() asks about the widget's own state, whereas isVisible() would also be false
        // because of a hidden parent.
        QVERIFY(!open.find<QCheckBox>("cb_smartLight")->isHidden());
        for (const char* name : {"cb_SmartFill", "cb_WarningLight", "cb_Whistle", "cb_autoTrack", "cb_patrol",
                                 "cb_captrue"})
            QVERIFY2(open.find<QCheckBox>(name)->isHidden(), name);
        QVERIFY(open.find<QComboBox>("cb_whiteLightDeterrence")->isHidden());
    }

    // Two areas are edited in one visit and saved once, so the page has to keep the figure of an
    // area after another one is selected.
    void eachAreaKeepsItsFigure()
    {
        const OpenPage open(SimulatedDevice::recorder(), rulePage);
        const auto rule = [&] {
            return *open.device->stored<CJTSmartEvent>(JTDeviceIoCode::GetSmartFaceDetect).find(0);
        };
        auto expected = rule();
        auto* area = open.find<QComboBox>("cb_warnning");
        area->setCurrentIndex(2);
        open.find<QPushButton>("btn_draw")->click();
        area->setCurrentIndex(0);
        open.find<QPushButton>("btn_clear")->click();
        open.find<QSlider>("hs_sensitive")->setValue(75);
        open.save();
        // Area 2 gains a rectangle, its corners running down the left side and up the right. Area
        // 0 only loses its exist flag; its points are expected unchanged. Comparing the whole rule
        // also covers the areas that were not touched.
        expected.subs[2].exist = true;
        expected.subs[2].areaPoints = {{2048, 960}, {2048, 7232}, {6144, 7232}, {6144, 960}};
        expected.subs[0].exist = false;
        expected.threshold.value = 75;
        QVERIFY(rule() == expected);
    }

    void theIntervalFollowsTheChannel()
    {
        const OpenPage open(SimulatedDevice::recorder(), rulePage);
        const auto* interval = open.find<QLineEdit>("lineEdit_interval");
        FaceBaseInterval base;
        // Zero is a real interval and has to be shown; only NoInterval hides the field. With
        // NoInterval first, the second round also proves that a hidden field comes back.
        for (const int value : {FaceBaseInterval::NoInterval, 0}) {
            base.value = value;
            open.device->put(CgiItem::FaceBaseInterval, 0, base);
            open.page->refreshData();
            QCOMPARE(interval->isHidden(), value == FaceBaseInterval::NoInterval);
        }
    }

    // Column 2 holds the video ticks and column 3 the picture ticks. With two streams to give,
    // each video tick takes one, while the picture ticks share a single one however many there
    // are.
    void allPicturesTakeOneStream()
    {
        const auto device = SimulatedDevice::recorder();
        FaceDetectionStream streams;
        streams.channelCount = 4;
        streams.maxStreams = 2;
        device->put(CgiItem::FaceDetectionStream, -1, streams);
        device->put(CgiItem::FaceDetectionStreamState, -1, FaceDetectionStreamState());
        const OpenPage open(device, streamPage);
        auto* table = open.find<QTableWidget>("tableWidget_streamsetting");
        const QList<int> all = {0, 1, 2, 3};
        tick(table, 1, 2, true);
        // One video tick leaves a stream free, so any row may still take it.
        QCOMPARE(usable(table, 2), all);
        tick(table, 3, 2, true);
        // Channels 1 and 3 now use both streams. Their own boxes stay usable so that they can be
        // unticked, and no picture box can be ticked.
        QCOMPARE(usable(table, 2), QList<int>({1, 3}));
        QCOMPARE(usable(table, 3), QList<int>());
        tick(table, 3, 2, false);
        tick(table, 2, 3, true);
        // One stream goes to the video of channel 1 and the other to pictures. No further video
        // fits, but more pictures cost nothing, so column 3 stays open in full.
        QCOMPARE(usable(table, 2), QList<int>({1}));
        QCOMPARE(usable(table, 3), all);
        tick(table, 0, 3, true);

        // What the device reports changes the words, and no tick.
        FaceDetectionStreamState state;
        state.useRatio = 12.5f;
        // Bit n stands for channel n: 0b10 marks the video of row 1 as failed, and 0b1000 the
        // pictures of row 3 as fine, although that box is not ticked.
        state.videoFail = 0b10;
        state.pictureOk = 0b1000;
        device->put(CgiItem::FaceDetectionStreamState, -1, state);
        hurryPolls(open.page);
        // The report arrives with a later poll, so this comparison is retried until it holds. The
        // next two look at the same report and need no waiting.
        QTRY_COMPARE(table->item(1, 2)->text(), QString("K2356_Fail"));
        QCOMPARE(table->item(3, 3)->text(), QString("K2354_Success"));
        QCOMPARE(table->item(3, 3)->checkState(), Qt::Unchecked);

        open.save();
        QCOMPARE(open.note(), QString("K2355_SaveSuccessfully"));
        const auto saved = device->stored<FaceDetectionStream>(CgiItem::FaceDetectionStream, -1);
        // Video was left ticked in row 1 only, which gives 0b10; pictures in rows 0 and 2, which
        // gives 0b101.
        QCOMPARE(saved.videoMask, quint64(0b10));
        QCOMPARE(saved.pictureMask, quint64(0b101));
        QCOMPARE(saved.channelCount, 4);
    }

    void aFailedReadingIsSaid()
    {
        const auto device = SimulatedDevice::recorder();
        device->fail(CgiItem::FaceDetectionStream);
        // The failure is set before the page opens, so it is the very first reading that fails.
        QVERIFY(OpenPage(device, streamPage).notesError());

        const OpenPage open(device, overlayPage);
        const auto* text = open.find<QLineEdit>("lineEditDeviceNo");
        const QString own = text->text();
        QVERIFY(!own.isEmpty() && !open.notesError());
        // Set only after a good reading, so there is a text on screen to keep. A failed refresh of
        // the same channel leaves it there, but a failed change of channel must empty the field.
        device->fail(CgiItem::FaceDetectionOverlay, -1, 2);
        open.page->refreshData();
        QVERIFY(open.notesError());
        QCOMPARE(text->text(), own);
        open.page->showChannel(1);
        QCOMPARE(text->text(), QString()); // not the other channel's
    }

    // A largest size of 70 is refused with a message and the device keeps 480; 71 is accepted. The
    // pair pins down the exact limit.
    void facesDifferEnoughInSize()
    {
        const BoxAnswers boxes;
        const OpenPage open(SimulatedDevice::camera(), advancedPage);
        const auto largest = [&] {
            return open.device->stored<CJTFaceDetectAdvance>(JTDeviceIoCode::GetFaceDetectAdvance)
                .params[CJTFaceDetectAdvance::MaxFacePixels]
                .value;
        };
        open.find<QSlider>("horizontalSliderMaxPixel")->setValue(70);
        open.save();
        QCOMPARE(boxes.texts, QStringList("K6753_MaximumPixelLeast30Tip"));
        QCOMPARE(largest(), 480);
        open.find<QSlider>("horizontalSliderMaxPixel")->setValue(71);
        open.save();
        QCOMPARE(largest(), 71);
    }

    void sizesOfTheDeviceKeepNobodyFromOtherEdits()
    {
        const BoxAnswers boxes;
        const auto device = SimulatedDevice::camera();
        auto advance = device->stored<CJTFaceDetectAdvance>(JTDeviceIoCode::GetFaceDetectAdvance);
        // The device itself holds sizes only 10 apart. Since the user edits another slider, saving
        // must not raise the message about sizes.
        advance.params[CJTFaceDetectAdvance::MaxFacePixels].value =
            advance.params[CJTFaceDetectAdvance::MinFacePixels].value + 10;
        device->put(JTDeviceIoCode::GetFaceDetectAdvance, advance);
        const OpenPage open(device, advancedPage);
        open.find<QSlider>("horizontalSlider_snapThr")->setValue(77);
        open.save();
        QCOMPARE(boxes.texts, QStringList());
        QVERIFY(!open.notesError());
    }

    void aRefusedSaveKeepsTheEdit()
    {
        const OpenPage open(SimulatedDevice::camera(), advancedPage);
        auto* threshold = open.find<QSlider>("horizontalSlider_snapThr");
        threshold->setValue(77);
        // Only the Set call fails. The slider has to keep 77 instead of falling back to the stored
        // value, so the user can save again.
        open.device->fail(JTDeviceIoCode::SetFaceDetectAdvance);
        open.save();
        QVERIFY(open.notesError());
        QCOMPARE(threshold->value(), 77);
    }

    void textsComeInTheOrderChosen()
    {
        const OpenPage open(SimulatedDevice::recorder(), overlayPage);
        const auto saved = [&] { return open.device->stored<FaceDetectionOverlay>(CgiItem::FaceDetectionOverlay, 0); };
        open.find<QCheckBox>("checkBoxMonitor")->click();
        // An item that is switched on takes the next free number, here 3.
        QCOMPARE(open.find<QLineEdit>("lineEditSort1")->text(), QString("3"));
        open.find<QLineEdit>("lineEditSort0")->setText("3");
        open.find<QLineEdit>("lineEditSort1")->setText("1");
        // This takes the 3 that Sort0 held, so Sort0 ends up with the 2 left over and no number
        // occurs twice.
        open.find<QLineEdit>("lineEditSort2")->setText("3");
        auto* clear = open.find<QPushButton>("btnZero");
        BoxAnswers boxes(QMessageBox::No);
        // Answering No must send nothing. Answering Yes writes at once, without a save, and takes
        // the pending order along.
        clear->click();
        QVERIFY(!saved().clearCounters);
        boxes.answer = QMessageBox::Yes;
        clear->click();
        QCOMPARE(saved().itemOrder, (std::array<int, 3>{2, 1, 3}));
        QVERIFY(saved().clearCounters);
        open.find<QCheckBox>("checkBoxDeviceNo")->click();
        open.save();
        // The array lists items by place, not places by item. Before, {2, 1, 3} meant item 2
        // first, item 1 second, item 3 third; without item 1 the others move up and a 0 fills the
        // end.
        QCOMPARE(saved().itemOrder, (std::array<int, 3>{2, 3, 0}));
        // The request to clear belongs to that one write; an ordinary save must not repeat it.
        QVERIFY(!saved().clearCounters);
        QCOMPARE(saved().osdPosition, QPoint(512, 512));

        // A number that was never stored is not shown as if it were.
        auto* device = open.find<QLineEdit>("lineEditSort0");
        device->setText("2");
        open.page->refreshData();
        QCOMPARE(device->text(), QString());
    }
};

// Supplies main() and runs the private slots as tests. The moc file is included below because the
// Q_OBJECT class is defined in this source file and not in a header.
QTEST_MAIN(TestFaceSettings)
#include "test_facesettings.moc"
