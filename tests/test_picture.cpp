// What users draw on a channel's picture, and what they leave alone.

#include "page/settingspage.h"
#include "platform/config/picture.h"
#include "platform/kit/video.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>
#include <QSlider>

using namespace JTDeviceIoCode;

namespace {

enum Page { ChannelOsd = 114, InterestAreas = 116, PrivacyMasks = 158, Crop = 159 };

// Left, top, right and bottom. It has an extent both ways, so it counts as a real area, unlike
// `flat` further down.
const CJTPosition drawn{1000, 2000, 3000, 4000};

// One text per slot: the valid flag, the shown flag, a blank and the left edge. A slot that is
// valid, shown and starts at 1000 reads "11 1000"; one that is valid but off and has no rectangle
// reads "10 0". The other three edges are not compared.
QStringList rects(const std::vector<CJTOSDWidget>& slots)
{
    QStringList texts;
    for (const CJTOSDWidget& slot : slots)
        texts << QString("%1%2 %3").arg(slot.valid).arg(slot.shown).arg(slot.position.left);
    return texts;
}

}

// The tests act through the page's own widgets or its drawGraph. What a save has done is read back
// from the simulated device, not from the page, so a value that is merely displayed doesn't pass
// for a stored one.
class TestPicture : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void savesMasks()
    {
        const OpenPage open(SimulatedDevice::recorder(), PrivacyMasks);
        // Asks the device anew at each call, so the same line gives different results before and
        // after a save.
        const auto saved = [&](int channel) { return open.device->stored<CJTChannelAreaCover>(GetChannelAreaCover, channel); };
        open.find<QComboBox>("cb_channels")->setCurrentIndex(2);
        QCOMPARE(open.page->drawGraph->GetCover().size(), std::size_t(2));
        // A channel without masks doesn't get those of the one before.
        open.find<QComboBox>("cb_channels")->setCurrentIndex(3);
        QCOMPARE(open.page->drawGraph->GetCover().size(), std::size_t(0));

        // Left and right are both 500, so this one has no width.
        const CJTPosition flat{500, 600, 500, 900};
        open.page->drawGraph->DrawCover({drawn, flat, drawn, drawn, drawn}, 8);
        open.save();
        // Five rectangles meet four slots. The flat one uses up the second slot but is stored
        // there as an empty one that is off, and the fifth finds no slot left. That makes three
        // masks to count.
        QCOMPARE(rects(saved(3).slots), QStringList({"11 1000", "10 0", "11 1000", "11 1000"}));
        QCOMPARE(saved(3).coverCount, 3);

        open.find<QPushButton>("btn_clearall")->click();
        open.save();
        QCOMPARE(saved(3).coverCount, 0);
        // Clearing and saving on channel 3 must not reach the masks of channel 2.
        QCOMPARE(saved(2).coverCount, 2);
    }

    void deletesTheMaskThatWasClicked()
    {
        const OpenPage open(SimulatedDevice::recorder(), PrivacyMasks);
        open.find<QComboBox>("cb_channels")->setCurrentIndex(2);
        DARED::DrawGraph* picture = open.page->drawGraph;
        // A copy from before the click, to compare with what remains after the deletion.
        const std::vector<CJTPosition> masks = picture->GetCover();
        const QPoint middle((masks[0].left + masks[0].right) / 2, (masks[0].top + masks[0].bottom) / 2);
        // Masks are measured in units of 8192 to the picture's width, the mouse in pixels. On a
        // picture 1024 pixels wide, a middle at 4096 is clicked at pixel 512.
        const QPoint clicked = middle * picture->width() / 8192;
        QTest::mouseClick(picture, Qt::LeftButton, {}, clicked);
        // The key also works where the focus went since.
        QTest::keyClick(open.find<QWidget>("cb_enable"), Qt::Key_Delete);
        QCOMPARE(picture->GetCover().size(), std::size_t(1));
        // The first mask was clicked, so the one that remains has to be the former second.
        QCOMPARE(picture->GetCover()[0].left, masks[1].left);
        QTest::keyClick(picture, Qt::Key_Delete); // none is selected
        open.save();
        QCOMPARE(open.device->stored<CJTChannelAreaCover>(GetChannelAreaCover, 2).coverCount, 1);
    }

    void keepsMasksThatItDoesNotShow()
    {
        const auto device = SimulatedDevice::recorder();
        CJTChannelAreaCover masks;
        // The first slot isn't valid though its shown flag is set, the second is valid but off.
        // Neither combination may be tidied up by a save that was about something else.
        masks.slots = {{{10, 20, 30, 40}, false, true}, {drawn, true, false}};
        device->put(GetChannelAreaCover, masks);
        const OpenPage open(device, PrivacyMasks);
        // Changes a setting beside the masks, so that the save has something to write.
        open.find<QCheckBox>("cb_enable")->click();
        open.save();
        const auto saved = device->stored<CJTChannelAreaCover>(GetChannelAreaCover);
        QVERIFY(saved.enable);
        QCOMPARE(rects(saved.slots), rects(masks.slots));

        // There is room for one more.
        QTest::keyClick(open.page->drawGraph, Qt::Key_Insert);
        QTest::keyClick(open.page->drawGraph, Qt::Key_Insert);
        QCOMPARE(open.page->drawGraph->GetCover().size(), std::size_t(2));
    }

    void masksThatNobodyTouchedStay()
    {
        const auto device = SimulatedDevice::recorder();
        const CJTPosition other{5000, 5000, 6000, 6000};
        CJTChannelAreaCover masks;
        // One slot of each kind: valid and shown, shown without being valid, valid but off, and
        // unused. The texts below follow this order.
        masks.slots = {{drawn, true, true}, {{10, 20, 30, 40}, false, true}, {other, true, false}, {}};
        device->put(GetChannelAreaCover, masks);
        const OpenPage open(device, PrivacyMasks);
        const auto saved = [&] { return rects(device->stored<CJTChannelAreaCover>(GetChannelAreaCover).slots); };
        // `drawn` is missing from the new list, so the first slot loses its rectangle and is
        // turned off but stays valid. `other` is already stored in the third slot and stays there,
        // still off, although it comes first in the list.
        open.page->drawGraph->DrawCover({other}, 4);
        open.save();
        QCOMPARE(saved(), QStringList({"10 0", "01 10", "10 5000", "00 0"}));
        // `drawn` returns to the first slot although it is second in the list: a rectangle that
        // has its slot keeps it, and a new one takes a free slot, whatever the order of drawing.
        open.page->drawGraph->DrawCover({other, drawn}, 4);
        open.save();
        QCOMPARE(saved(), QStringList({"11 1000", "01 10", "10 5000", "00 0"}));
        // The new rectangle goes into the unused fourth slot, which becomes valid and shown by
        // that. The second slot isn't valid either, but it holds a rectangle and so doesn't count
        // as free.
        open.page->drawGraph->DrawCover({drawn, other, {70, 70, 90, 90}}, 4);
        open.save();
        QCOMPARE(saved(), QStringList({"11 1000", "01 10", "10 5000", "11 70"}));
        QCOMPARE(device->stored<CJTChannelAreaCover>(GetChannelAreaCover).coverCount, 3);
    }

    // The page keeps edits per stream and area while the user moves between them, and a single
    // save writes them together. The test edits two areas of different streams, then looks for
    // what may have leaked from one into another.
    void eachAreaOfInterestKeepsItsEdits()
    {
        const OpenPage open(SimulatedDevice::recorder(), InterestAreas);
        auto* streams = open.find<QComboBox>("cb_streamtype");
        auto* areas = open.find<QComboBox>("cb_areanum");
        auto* name = open.find<QLineEdit>("lineEdit_areaname");
        QCOMPARE(streams->count(), 3);

        name->selectAll();
        // Unlike setText(), insert() passes through the checks of the line edit, as typing does.
        // The 40 characters would need 120 bytes; the 63 that are allowed below hold 21 of them.
        name->insert(QString(40, QChar(0x540d))); // three bytes each
        open.page->drawGraph->DrawRect(drawn, {}, false);
        areas->setCurrentIndex(1);
        QCOMPARE(name->text(), QString("Clock"));
        streams->setCurrentIndex(1);
        open.find<QComboBox>("cb_upgrade")->setCurrentIndex(4);
        streams->setCurrentIndex(0);
        // The choice of area outlasts the change of stream, so the level above was set for the
        // second area of the second stream.
        QCOMPARE(areas->currentIndex(), 1);
        open.save();

        const auto roi = open.device->stored<CJTChannelROICfg>(GetChannelROICfg);
        QCOMPARE(roi.streams[0][0].rect.tie(), drawn.tie());
        QVERIFY(roi.streams[0][0].name.toUtf8().size() <= 63);
        // The second area still has its own left edge and not the 1000 that was drawn for the
        // first.
        QCOMPARE(roi.streams[0][1].rect.left, 600);
        QCOMPARE(roi.streams[1][1].level, 4);
        // Changing the level alone must not give this area a rectangle.
        QCOMPARE(roi.streams[1][1].rect.right, 0);

        // An area of one channel never gets into another.
        open.page->drawGraph->DrawRect(drawn, {}, false);
        // The drawing on the first channel was not saved. After the change of channel it has to be
        // gone, or the save would store 1000 here instead of 600.
        open.find<QComboBox>("cb_channels")->setCurrentIndex(1);
        open.save();
        QCOMPARE(open.device->stored<CJTChannelROICfg>(GetChannelROICfg, 1).streams[0][1].rect.left, 600);
    }

    void anotherChannelsAreasStayAway()
    {
        const auto device = SimulatedDevice::recorder();
        const OpenPage open(device, InterestAreas);
        // This fails one read, the one that the change of channel causes. The refresh at the end
        // succeeds without a reset.
        device->fail(GetChannelROICfg);
        open.find<QComboBox>("cb_channels")->setCurrentIndex(1);
        // Choosing one would draw it on this channel's picture.
        for (const char* name : {"cb_streamtype", "cb_areanum", "cb_enable", "btn_save"})
            QVERIFY2(!open.find<QWidget>(name)->isEnabled(), name);
        open.find<QPushButton>("btn_refresh")->click();
        QVERIFY(open.find<QWidget>("cb_areanum")->isEnabled());
    }

    void titlesMoveWhileTheyAreOn()
    {
        const OpenPage open(SimulatedDevice::recorder(), ChannelOsd);
        const auto saved = [&] { return open.device->stored<CJTChnOSDCfg>(GetChnOSDCfg); };
        const CJTPosition before = saved().timeTitle.position;
        // Moves the channel title. Its size is kept along with the new corner: from 400, 500 it
        // reaches to 527, 530.
        open.page->drawGraph->DrawCharacter("moved", {400, 500});
        auto* time = open.find<QCheckBox>("checkBox_TimeTitle");
        time->click();
        open.save();
        QCOMPARE(saved().channelTitle.position.tie(), (CJTPosition{400, 500, 527, 530}.tie()));
        QVERIFY(!saved().timeTitle.shown);
        // Turning a title off changes its flag and leaves its place alone, so that it can return
        // there.
        QCOMPARE(saved().timeTitle.position.tie(), before.tie());

        time->click();
        // The time title is moved while it is on, then turned off and on again before the save.
        // The new place has to survive that.
        open.page->drawGraph->DrawTime({100, 100});
        time->click();
        time->click();
        open.save();
        QCOMPARE(saved().timeTitle.position.left, 100);
    }

    void titlesFollowTheChannelShown()
    {
        const auto device = SimulatedDevice::recorder();
        CJTChnOSDCfg bare;
        // Otherwise the config is as constructed, and the page finds no title in it to edit. It is
        // stored for channel 1, so channel 2 still has the recorder's own.
        bare.channel = 1;
        device->put(GetChnOSDCfg, bare);
        const OpenPage open(device, ChannelOsd);
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(1);
        for (const char* name : {"lineEdit_ChannelName", "checkBox_ChannelTitle", "checkBox_TimeTitle", "pushButton_Save"})
            QVERIFY2(!open.find<QWidget>(name)->isEnabled(), name);
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(2);
        QVERIFY(open.find<QWidget>("pushButton_Save")->isEnabled());
    }

    void cropsOneChannelOrAll()
    {
        const OpenPage open(SimulatedDevice::recorder(), Crop);
        // The first four channels as "horizontal/vertical", read from the device at each call.
        const auto crops = [&] {
            QStringList texts;
            for (const auto& [channel, crop] : open.device->stored<CJTCropCfg>(GetCropCfg).records)
                texts << QString("%1/%2").arg(crop.horizontal).arg(crop.vertical);
            return texts.mid(0, 4).join(' ');
        };
        auto* channels = open.find<QComboBox>("cb_channels");
        channels->setCurrentIndex(2);
        open.find<QSlider>("hs_horizontal")->setValue(50);
        open.save();
        QCOMPARE(crops(), QString("0/0 1/2 50/4 3/6"));

        // The last entry of the box stands for all channels.
        channels->setCurrentIndex(channels->count() - 1);
        open.find<QSlider>("hs_vertical")->setValue(9);
        open.save();
        // Both values are written to all channels, not just the slider that was moved: the 50 from
        // before is replaced by 0 too.
        QCOMPARE(crops(), QString("0/9 0/9 0/9 0/9"));

        open.device->fail(GetCropCfg);
        channels->setCurrentIndex(1);
        QVERIFY(!open.find<QWidget>("btn_save")->isEnabled());
        // The box has to stay usable, since choosing another channel is a way out of the failed
        // read.
        QVERIFY(channels->isEnabled());
    }
};

QTEST_MAIN(TestPicture)
#include "test_picture.moc"
