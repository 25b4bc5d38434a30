/*
 * Drives the image page and the light page as a user would and compares three things: what the
 * widgets show, which sections were written, and what the simulated device holds afterwards. A
 * test first shapes the device with changed(), recorder() or camera(), then opens an ImagePage,
 * which builds all sections and forgets the calls made so far. Choices, typed levels and drags
 * then go through small helpers that send the signals of real input, and writes() tells what they
 * caused. The rules for which rows are shown are checked apart from the widgets, by asking the
 * control tables with a view made by hand.
 */
#include "pages/image/imagecontrols.h"
#include "pages/image/scheduledialog.h"
#include "pages/image/weekeditor.h"
#include "platform/device/cameraview.h"
#include "platform/kit/drawgraph.h"
#include "platform/kit/edits.h"
#include "tests/support.h"

#include <QButtonGroup>
#include <QComboBox>
#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QTimeEdit>

namespace {

constexpr int imagePage = 75;
constexpr int lightPage = 197;

using Info = CJTImageInfo;
using Channel = CJTCameraImageChnCfg;
using Change = std::function<void(Info&)>;

// Builds an ability mask from bit positions: an ability with the value 3 sets 0b1000. It takes the
// enumerators of both ability masks, and without arguments it gives 0. Values have to stay below
// 32, the width of the mask.
template <class... Ability>
quint32 bits(Ability... ability)
{
    return ((quint32(1) << int(ability)) | ... | 0);
}

// Reads the image settings, changes them and puts them back, then returns the same device so that
// calls can be nested in a constructor. Only the first channel is changed. A page that is already
// open has to read again before it knows of it.
std::shared_ptr<SimulatedDevice> changed(std::shared_ptr<SimulatedDevice> device, const Change& change,
                                         const std::function<void(Channel&)>& changeChannel = {})
{
    auto images = device->stored<CJTCameraImageCfg>(JTDeviceIoCode::GetCameraImageCfg);
    // Goes over all profiles of the channel, so a test gets its setting whichever mode and part of
    // the day the page shows.
    for (auto& [place, info] : images.records[0].profiles)
        change(info);
    if (changeChannel)
        changeChannel(images.records[0]);
    device->put(JTDeviceIoCode::GetCameraImageCfg, images);
    return device;
}

// A recorder's channel without choice of lights, or a camera.
std::shared_ptr<SimulatedDevice> recorder(const Change& change = [](Info&) {})
{
    return changed(SimulatedDevice::recorder(), change);
}

std::shared_ptr<SimulatedDevice> camera(const Change& change = [](Info&) {})
{
    return changed(SimulatedDevice::camera(), change);
}

// Takes the profile of the first channel for a mode and a part of the day, by default the
// automatic one by day. The profile must exist, since the result of the search is dereferenced
// unchecked.
Info stored(const SimulatedDevice& device, int mode = ImageMode::Auto, int part = DayPart::Day)
{
    const auto images = device.stored<CJTCameraImageCfg>(JTDeviceIoCode::GetCameraImageCfg);
    return *images.find(0)->GetImageInfo(mode, part);
}

// With all sections, which the page makes as the user opens them.
struct ImagePage : OpenPage {
    explicit ImagePage(const std::shared_ptr<SimulatedDevice>& device)
        : OpenPage(device, imagePage)
    {
        // The widgets of a section can't be found before its button was clicked once, so each
        // button gets a click and the first section is opened again at the end.
        const auto* sections = find<QAbstractButton>("btn_image")->group();
        for (QAbstractButton* section : sections->buttons())
            section->click();
        sections->button(0)->click();
        // Opening and clicking have caused calls of their own. Without this, writes() would not be
        // limited to what the test itself does.
        device->clearCalls();
    }
};

// Names the writing calls in order and keeps repeated ones, so a comparison also catches a setting
// that is sent twice.
QStringList writes(const OpenPage& open)
{
    QStringList names;
    for (const DeviceCall& call : open.device->calls()) {
        if (call.writes)
            names << call.name;
    }
    return names;
}

// Chooses by the data of the item and not by its position. A value that the list doesn't offer, or
// a locked box, is reported as a failure, but this leaves only the helper and the test goes on.
void choose(const OpenPage& open, const QByteArray& name, const QVariant& value)
{
    auto* box = open.find<QComboBox>(name.constData());
    const int index = box->findData(value);
    QVERIFY2(index >= 0 && box->isEnabled(), name.constData());
    box->setCurrentIndex(index);
    // Changing the index from code doesn't emit activated, which Qt keeps for the user, so it is
    // sent by hand.
    Q_EMIT box->activated(index);
}

void type(const OpenPage& open, const QByteArray& name, int value)
{
    auto* edit = open.find<QLineEdit>(name.constData());
    QVERIFY2(edit->isEnabled(), name.constData());
    edit->setText(QString::number(value));
    // setText clears the modified flag, so it has to be set afterwards for the text to count as
    // typed by the user.
    edit->setModified(true);
    Q_EMIT edit->editingFinished();
}

// Presses, moves and releases the left button. The move event is built by hand to say that the
// left button is held, which is how a widget tells dragging from hovering.
void drag(QWidget* widget, QPoint from, QPoint to)
{
    QTest::mousePress(widget, Qt::LeftButton, {}, from);
    QMouseEvent move(QEvent::MouseMove, to, Qt::NoButton, Qt::LeftButton, {});
    QCoreApplication::sendEvent(widget, &move);
    QTest::mouseRelease(widget, Qt::LeftButton, {}, to);
}

// Asks each control whether it is shown for the given view and lists its first name. No widget
// takes part, so the result depends on the view and the control table, besides the shared device
// context.
QStringList shownRows(const std::vector<ImageControl>& controls, const ImageView& view)
{
    QStringList names;
    for (const ImageControl& control : controls) {
        if (control.shown(view))
            names << control.names[0];
    }
    return names;
}

// Some cameras have the rest of a lamp's settings in another section.
const QStringList alwaysByDayAndNight = {"comboBox_DayNightMode", "comboBox_SwitchingMode",
                                         "horizontalSlider_FilterTime", "horizontalSlider_Sensitivity"};

}

// Both types are used as columns of test data, which are kept as QVariant and so need a meta type.
Q_DECLARE_METATYPE(Change)
Q_DECLARE_METATYPE(int Info::*)

class TestImage : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Qt Test calls this after each test and each data row, so an answer to message boxes doesn't
    // reach the next one.
    void cleanup() { setBoxResponder(nullptr); }

    // Each row holds a list, the item data to choose and the one section that has to be written
    // for it. Several lists share a section, as comboBox_Mirror and comboBox_Rotate do.
    void eachChoiceWritesItsSection_data()
    {
        QTest::addColumn<QByteArray>("list");
        QTest::addColumn<int>("value");
        QTest::addColumn<QString>("section");
        const auto row = [](const char* name, int value, const char* section) {
            QTest::newRow(name) << QByteArray(name) << value << section;
        };
        row("m_comboBoxNoise", 4, "SetImageColorByPeriod");
        row("comboBox_AntiFlicker", 2, "SetImageExposure");
        row("comboBox_ExposureMode", ExposureMode::Manual, "SetImageExposure");
        row("comboBox_ExposureTime", 4, "SetImageExposure");
        row("comboBox_IRIS", IrisMode::Manual, "SetImageIris");
        row("comboBox_WideDynamic", WdrMode::Digital, "SetImageWDR");
        row("comboBox_Backlight", BacklightMode::Highlights, "SetImageBacklight");
        row("comboBox_wb", 2, "SetImageWhiteBalance");
        row("comboBox_DayNightMode", 1, "SetImageDayNight");
        row("comboBox_SwitchingMode", 1, "SetImageDayNight");
        row("comboBox_SmartIR", LampMode::Manual, "SetImageFillLight");
        row("comboBox_Mirror", 3, "SetImageMirror");
        row("comboBox_Rotate", 1, "SetImageMirror");
        row("comboBox_inputMode", InputMode::Fast, "SetImageInputMode");
        row("comboBox_NoiseLevel", 5, "SetImageNoiseReduction");
        row("comboBox_AntiFog", 2, "SetImageDefog");
        row("comboBox_SmartLight", LampMode::Manual, "SetImageSmartLight");
        row("comboBox_EIS", 1, "SetImageEIS");
    }
    void eachChoiceWritesItsSection()
    {
        QFETCH(QByteArray, list);
        QFETCH(int, value);
        QFETCH(QString, section);
        const ImagePage open(recorder());
        choose(open, list, value);
        // Choosing the same value again must not write again, which is why a single section is
        // expected below.
        choose(open, list, value);
        QCOMPARE(writes(open), QStringList(section));
        // Reading again replaces what the page has in mind by what the device stored, so the value
        // must have made the round trip.
        open.page->refreshData();
        QCOMPARE(open.find<QComboBox>(list.constData())->currentData().toInt(), value);
    }

    void eachLevelWritesItsSection_data()
    {
        QTest::addColumn<QByteArray>("edit");
        QTest::addColumn<QString>("section");
        const auto row = [](const char* name, const char* section) {
            QTest::newRow(name) << QByteArray(name) << section;
        };
        row("lineEdit_Brightness", "SetImageColor");
        row("lineEdit_Tonality", "SetImageColor");
        row("lineEdit_GAIN", "SetImageExposure");
        row("lineEdit_ExposureCompensation", "SetImageExposure");
        row("lineEdit_IRIS", "SetImageIris");
        row("lineEdit_UpperLimit", "SetImageWDR");
        row("lineEdit_wbr", "SetImageWhiteBalance");
        row("lineEdit_wbb", "SetImageWhiteBalance");
        row("lineEdit_FilterTime", "SetImageDayNight");
        row("lineEdit_Sensitivity", "SetImageDayNight");
        row("lineEdit_SmartIR", "SetImageFillLight");
        row("lineEdit_AntiFog", "SetImageDefog");
        row("lineEdit_SmartLight", "SetImageSmartLight");
    }
    void eachLevelWritesItsSection()
    {
        QFETCH(QByteArray, edit);
        QFETCH(QString, section);
        // Levels are locked unless their mode uses them, and type() fails on a locked edit. These
        // modes unlock the edits of all rows at once.
        const ImagePage open(recorder([](Info& info) {
            info.wdrMode = WdrMode::On;
            info.wdrMask |= 0b10;
            info.wbMode = 1;
            info.defogMode = 2;
            info.smartLightMode = LampMode::Manual;
        }));
        type(open, edit, 77);
        QCOMPARE(writes(open), QStringList(section));
        open.page->refreshData();
        QCOMPARE(open.find<QLineEdit>(edit.constData())->text(), QString("77"));
    }

    // Normally a repeated choice is not sent. After a refusal the box keeps showing the new value,
    // but the page must not count it as stored, or the second attempt would be swallowed.
    void refusedChoiceCanBeMadeAgain()
    {
        const ImagePage open(recorder());
        open.device->fail(JTDeviceIoCode::SetImageMirror);
        choose(open, "comboBox_Mirror", 2);
        QVERIFY(open.notesError());
        QCOMPARE(open.find<QComboBox>("comboBox_Mirror")->currentData().toInt(), 2);
        choose(open, "comboBox_Mirror", 2);
        QVERIFY(!open.notesError());
        QCOMPARE(stored(*open.device).mirrorMode, 2);

        open.device->fail(JTDeviceIoCode::SetImageColor);
        type(open, "lineEdit_Brightness", 77);
        QVERIFY(open.notesError());
        type(open, "lineEdit_Brightness", 77);
        QVERIFY(!open.notesError());
        QCOMPARE(stored(*open.device).brightness, 77);
    }

    // The device has done it, but its answer got lost.
    void aLostAnswerIsMadeUpForByReading()
    {
        const ImagePage open(recorder());
        const int before = stored(*open.device).mirrorMode;
        int result = DeviceResult::TimedOut;
        // Does what the device would do, but reports a timeout for the first call. The sent
        // settings may come in either of the two pointers, so the one that is not null is taken.
        open.device->handle(JTDeviceIoCode::SetImageMirror, [&](const DeviceCall&, IJTConfig* in, IJTConfig* out) {
            const auto& sent = dynamic_cast<const Channel&>(in ? *in : *out);
            changed(open.device, [&](Info& info) {
                info.mirrorMode = sent.GetImageInfo(ImageMode::Auto, DayPart::Day)->mirrorMode;
            });
            // Hands out the timeout once and leaves Ok behind for the calls after it.
            return std::exchange(result, int(DeviceResult::Ok));
        });
        choose(open, "comboBox_Mirror", 2);
        QVERIFY(open.notesError());
        QCOMPARE(stored(*open.device).mirrorMode, 2);
        QCOMPARE(open.find<QComboBox>("comboBox_Mirror")->currentData().toInt(), 2);
        // This is the value the page knew before the lost answer. If it had not read the settings
        // again, the choice would look like no change and would not be sent, leaving 2 in the
        // device.
        choose(open, "comboBox_Mirror", before);
        QVERIFY(!open.notesError());
        QCOMPARE(stored(*open.device).mirrorMode, before);
    }

    // Unlike the mirror mode in refusedChoiceCanBeMadeAgain, these choices decide which other rows
    // or values are shown. If the box kept a refused value, the rows around it would not fit what
    // the device has.
    void refusedChoiceThatOtherRowsBelongToGoesBack_data()
    {
        QTest::addColumn<QByteArray>("list");
        QTest::addColumn<int>("value");
        QTest::addColumn<quint32>("section");
        QTest::newRow("period") << QByteArray("comboBox_TimePeriod") << 1
                                << quint32(JTDeviceIoCode::SetImageColorByPeriod);
        QTest::newRow("light mode") << QByteArray("comboBox_FillLightType_2") << int(FillLight::Warm)
                                    << quint32(JTDeviceIoCode::SetImageDayNight);
        QTest::newRow("exposure mode") << QByteArray("comboBox_ExposureMode") << int(ExposureMode::Manual)
                                       << quint32(JTDeviceIoCode::SetImageExposure);
    }
    void refusedChoiceThatOtherRowsBelongToGoesBack()
    {
        QFETCH(QByteArray, list);
        QFETCH(int, value);
        QFETCH(quint32, section);
        const ImagePage open(camera([](Info& info) { info.abilityMask |= bits(ImageAbility::ColorByPeriod); }));
        const auto* box = open.find<QComboBox>(list.constData());
        const QVariant before = box->currentData();
        open.device->fail(section);
        choose(open, list, value);
        QVERIFY(open.notesError());
        QCOMPARE(box->currentData(), before);
        choose(open, list, value);
        QCOMPARE(box->currentData().toInt(), value);
    }

    // An empty text is no number. The edit goes back to its old text and nothing is sent, although
    // the edit counts as modified; the 40 afterwards shows that it still works.
    void emptiedDelayStays()
    {
        const ImagePage open(camera());
        auto* delay = open.find<QLineEdit>("lineEdit_IlluminatorDelay_2");
        const QString before = delay->text();
        open.find<QPushButton>("btn_Illumination")->click();
        delay->clear();
        delay->setModified(true);
        Q_EMIT delay->editingFinished();
        QCOMPARE(delay->text(), before);
        QCOMPARE(writes(open), QStringList());
        type(open, "lineEdit_IlluminatorDelay_2", 40);
        QCOMPARE(writes(open), QStringList("SetImageFillLight2"));
    }

    // A step with the arrow keys is held back until the box loses the focus, so that going through
    // a list doesn't store each item on the way.
    void choiceByKeyboardIsNotLostByGoingOn()
    {
        const ImagePage open(recorder());
        open.find<QPushButton>("btn_videoadjust")->click();
        auto* mirror = open.find<QComboBox>("comboBox_Mirror");
        QTest::keyClick(mirror, Qt::Key_Down);
        QCOMPARE(writes(open), QStringList()); // more steps may follow
        // The focus event is sent directly, so the test doesn't depend on a window that really has
        // the focus.
        QFocusEvent leave(QEvent::FocusOut);
        QCoreApplication::sendEvent(mirror, &leave);
        QCoreApplication::processEvents();
        open.find<QPushButton>("btn_backlight")->click();
        QCOMPARE(writes(open), QStringList("SetImageMirror"));
    }

    // What the user does while the device works comes in one go afterwards.
    void choicesInARowAreAllStored()
    {
        const ImagePage open(recorder());
        open.find<QPushButton>("btn_videoadjust")->click();
        // Three choices are waiting at the same time here, as no box has been left and no event
        // loop runs between the keys.
        for (const char* list : {"comboBox_Mirror", "comboBox_Rotate", "comboBox_inputMode"})
            QTest::keyClick(open.find<QComboBox>(list), Qt::Key_Down);
        // Going to another channel has to store the waiting choices first, and in the old channel.
        // The two writes of the mirror section come from Mirror and Rotate, and the second must
        // not bring back the old mirror mode.
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(1);
        QCOMPARE(writes(open), QStringList({"SetImageMirror", "SetImageMirror", "SetImageInputMode"}));
        const Info saved = stored(*open.device);
        QCOMPARE(saved.mirrorMode, 1);
        QCOMPARE(saved.rotateMode, 1);
        QCOMPARE(saved.inputMode, int(InputMode::Fast));
    }

    // The choice of wide range is stored first and locks the backlight, so the waiting backlight
    // choice no longer applies. Sending it all the same would give the device two settings that
    // exclude each other.
    void choiceThatTheOneBeforeRulesOutIsDropped()
    {
        const ImagePage open(recorder());
        open.find<QPushButton>("btn_backlight")->click();
        auto* wideRange = open.find<QComboBox>("comboBox_WideDynamic");
        QTest::keyClick(wideRange, Qt::Key_End);
        QTest::keyClick(open.find<QComboBox>("comboBox_Backlight"), Qt::Key_Down);
        open.page->refreshData();
        QCOMPARE(writes(open), QStringList("SetImageWDR"));
    }

    // Colors are kept per period only in the automatic mode. In other modes the general values
    // count, even where the camera knows periods.
    void colorsBelongToTheModeOrPeriod_data()
    {
        QTest::addColumn<int>("mode");
        QTest::addColumn<bool>("byPeriod");
        QTest::newRow("period") << int(ImageMode::Auto) << true;
        QTest::newRow("regular") << int(ImageMode::Regular) << true;
        QTest::newRow("no periods") << int(ImageMode::Auto) << false;
    }
    void colorsBelongToTheModeOrPeriod()
    {
        QFETCH(int, mode);
        QFETCH(bool, byPeriod);
        const ImagePage open(changed(SimulatedDevice::recorder(), [=](Info& info) {
            if (byPeriod)
                info.abilityMask |= bits(ImageAbility::ColorByPeriod);
        }, [=](Channel& channel) { channel.imageMode = mode; }));
        const bool ofPeriod = byPeriod && mode == ImageMode::Auto;
        QCOMPARE(open.find<QWidget>("comboBox_TimePeriod")->isVisibleTo(open.page), ofPeriod);
        if (ofPeriod) {
            choose(open, "comboBox_TimePeriod", 1);
            QCOMPARE(open.find<QLineEdit>("lineEdit_Brightness")->text(), QString("65"));
            QCOMPARE(open.find<QTimeEdit>("timeEdit_Start")->time(), QTime(19, 0));
        }
        // Choosing a period is itself written to the device, so that call is dropped before the
        // brightness is typed.
        open.device->clearCalls();
        type(open, "lineEdit_Brightness", 12);
        // The section follows from the ability alone, while the field that changes also follows
        // from the mode. In the "regular" row the period section is sent, but it carries the
        // general brightness.
        QCOMPARE(writes(open), QStringList(byPeriod ? "SetImageColorByPeriod" : "SetImageColor"));
        const Info saved = stored(*open.device, mode);
        // The device starts with 65 for the second period and 50 as the general value. Typing 12
        // must change one of them and leave the other as it was.
        QCOMPARE(saved.color[1].brightness, ofPeriod ? 12 : 65);
        QCOMPARE(saved.brightness, ofPeriod ? 50 : 12);
    }

    void pictureFollows()
    {
        const ImagePage open(recorder());
        type(open, "lineEdit_Contrast", 80);
        choose(open, "comboBox_Mirror", 2);
        choose(open, "comboBox_Rotate", 1);
        const CameraLook expected{50, 80, 50, false, true, 1};
        // The 80 is the contrast typed above. The second channel still has the look of a fresh
        // CameraLook, so the change has stayed in its own channel.
        QVERIFY(cameraLook(0) == expected);
        QVERIFY(cameraLook(1) == CameraLook());
    }

    // One list serves several fields, and the rows name the field that has to receive the value.
    // With plates the lprMode decides between day and night; without values per mode expTimeManual
    // is used.
    void exposureTimeOfTheMode_data()
    {
        QTest::addColumn<int>("mode");
        QTest::addColumn<int>("lpr");
        QTest::addColumn<bool>("perMode");
        QTest::addColumn<int Info::*>("field");
        QTest::newRow("manual") << int(ExposureMode::Manual) << 0 << true << &Info::expTimeManual;
        QTest::newRow("automatic") << int(ExposureMode::Auto) << 0 << true << &Info::expTimeAuto;
        QTest::newRow("plates by day") << int(ExposureMode::Plates) << 0 << true << &Info::expTimeLprDay;
        QTest::newRow("plates by night") << int(ExposureMode::Plates) << 1 << true << &Info::expTimeLprNight;
        QTest::newRow("one for all") << int(ExposureMode::Manual) << 0 << false << &Info::expTimeManual;
    }
    void exposureTimeOfTheMode()
    {
        QFETCH(int, mode);
        QFETCH(int, lpr);
        QFETCH(bool, perMode);
        QFETCH(int Info::*, field);
        const ImagePage open(recorder([=](Info& info) {
            info.exposureMode = mode;
            info.lprMode = lpr;
            info.perModeValues = perMode;
        }));
        choose(open, "comboBox_ExposureTime", 6);
        QCOMPARE(stored(*open.device).*field, 6);
    }

    // Typing the automatic gain plus 7 makes sure that the two values differ, so a gain stored in
    // the wrong field can't go unnoticed.
    void gainForPlatesIsItsOwn()
    {
        const ImagePage open(recorder([](Info& info) {
            info.exposureMode = ExposureMode::Plates;
            info.perModeValues = true;
        }));
        const int automatic = stored(*open.device).gain.value;
        type(open, "lineEdit_GAIN", automatic + 7);
        QCOMPARE(stored(*open.device).gainLprDay, automatic + 7);
        QCOMPARE(stored(*open.device).gain.value, automatic);
    }

    // With manual exposure the iris shows as fixed and is locked, with a tip beside it. Just the
    // exposure section is written, so the page sends no iris setting of its own for this.
    void manualExposureHoldsTheIris()
    {
        const ImagePage open(recorder());
        choose(open, "comboBox_ExposureMode", ExposureMode::Manual);
        const auto* iris = open.find<QComboBox>("comboBox_IRIS");
        QCOMPARE(iris->currentData().toInt(), int(IrisMode::Fixed));
        QVERIFY(!iris->isEnabled());
        QVERIFY(open.find<QWidget>("labelTip")->isVisibleTo(iris->parentWidget()));
        QCOMPARE(writes(open), QStringList("SetImageExposure"));
    }

    // In the "user" row the box is a question, and Cancel refuses. In the other two rows the
    // answer is Yes and wide range is refused all the same, because another setting stands in its
    // way.
    void wideRangeIsRefused_data()
    {
        QTest::addColumn<Change>("change");
        QTest::addColumn<int>("answer");
        QTest::addColumn<QString>("text");
        QTest::newRow("user") << Change([](Info& info) { info.wdrConfirm = true; }) << int(QMessageBox::Cancel)
                              << "K8594_WDRTip";
        QTest::newRow("backlight") << Change([](Info& info) { info.backlightActive = true; }) << int(QMessageBox::Yes)
                                   << "K8601_ExpTip";
        QTest::newRow("input") << Change([](Info& info) { info.inputMode = InputMode::Fast; }) << int(QMessageBox::Yes)
                               << "K6738_PleaseTrunkDownVideoInputMode";
    }
    void wideRangeIsRefused()
    {
        QFETCH(Change, change);
        QFETCH(int, answer);
        QFETCH(QString, text);
        const BoxAnswers boxes{QMessageBox::StandardButton(answer)};
        const ImagePage open(recorder(change));
        choose(open, "comboBox_WideDynamic", WdrMode::Wide);
        QCOMPARE(boxes.texts, QStringList(text));
        // The list must go back to Off by itself, as nothing was sent and the device still has
        // that mode.
        QCOMPARE(open.find<QComboBox>("comboBox_WideDynamic")->currentData().toInt(), int(WdrMode::Off));
        QCOMPARE(writes(open), QStringList());
    }

    // The same exclusion from the other side: with wide range on, fast input is refused with a
    // message and the list returns to Normal.
    void fastInputNeedsNoWideRange()
    {
        const BoxAnswers boxes;
        const ImagePage open(recorder([](Info& info) { info.wdrMode = WdrMode::Wide; }));
        choose(open, "comboBox_inputMode", InputMode::Fast);
        QCOMPARE(boxes.texts, QStringList("K6737_PleaseTurnOffWideDynamics"));
        QCOMPARE(open.find<QComboBox>("comboBox_inputMode")->currentData().toInt(), int(InputMode::Normal));
        QCOMPARE(writes(open), QStringList());
    }

    // The user could not change a setting that the camera doesn't offer.
    void onlyOfferedSettingsExcludeEachOther()
    {
        const BoxAnswers boxes;
        {
            const ImagePage open(recorder([](Info& info) {
                // Without any ability of the second mask the input mode is not offered, so its
                // Fast must not block wide range. The user would have no way to change it back.
                info.abilityMask2 = 0;
                info.inputMode = InputMode::Fast;
            }));
            choose(open, "comboBox_WideDynamic", WdrMode::Wide);
            QCOMPARE(writes(open), QStringList("SetImageWDR"));
        }
        const ImagePage open(recorder([](Info& info) {
            // Now wide range is the setting that isn't offered, and its stored value must not
            // block fast input.
            info.abilityMask &= ~bits(ImageAbility::WideDynamicRange);
            info.wdrMode = WdrMode::Wide;
        }));
        choose(open, "comboBox_inputMode", InputMode::Fast);
        QCOMPARE(writes(open), QStringList("SetImageInputMode"));
        QCOMPARE(boxes.texts, QStringList());
    }

    void levelNeedsItsLamp()
    {
        // Takes away one ability bit and leaves the others, so what gets locked is due to the
        // missing lamp. The button of the illumination section is locked along with the level.
        const ImagePage open(recorder([](Info& info) { info.abilityMask &= ~bits(ImageAbility::InfraredLamp); }));
        for (const char* name :
             {"comboBox_SmartIR", "horizontalSlider_SmartIR", "lineEdit_SmartIR", "btn_Illumination"})
            QVERIFY2(!open.find<QWidget>(name)->isEnabled(), name);
    }

    // Whichever of the two is on locks the other, so the backlight has to be switched off before
    // wide range can be chosen.
    void wideRangeExcludesBacklight()
    {
        const ImagePage open(recorder([](Info& info) { info.backlightMode = BacklightMode::Area; }));
        const auto* wide = open.find<QComboBox>("comboBox_WideDynamic");
        const auto* backlight = open.find<QComboBox>("comboBox_Backlight");
        QVERIFY(!wide->isEnabled() && backlight->isEnabled());
        choose(open, "comboBox_Backlight", BacklightMode::Off);
        choose(open, "comboBox_WideDynamic", WdrMode::Digital);
        QVERIFY(wide->isEnabled() && !backlight->isEnabled());
        type(open, "lineEdit_UpperLimit", 33);
        // Digital wide range has a level of its own. The 33 goes there, and the ordinary level
        // keeps its 50.
        QCOMPARE(stored(*open.device).wdrLevelD, 33);
        QCOMPARE(stored(*open.device).wdrLevel.value, 50);
    }

    void areaIsDrawnOnThePicture()
    {
        const ImagePage open(recorder([](Info& info) { info.backlightMode = BacklightMode::Area; }));
        auto* picture = open.page->drawGraph.data();
        open.find<QPushButton>("btn_backlight")->click();
        // As long as no area is defined, dragging on the picture must neither draw nor store one.
        drag(picture, {100, 100}, {120, 110});
        QCOMPARE(writes(open), QStringList()); // the whole picture counts

        open.find<QRadioButton>("radioButton_Define")->click();
        const CJTPosition first = stored(*open.device).backlightArea;
        // Defining an area stores one with a width and a height at once, before the user has drawn
        // anything.
        QVERIFY(first.left < first.right && first.top < first.bottom);
        QCOMPARE(picture->GetRect(), first);
        open.device->clearCalls();
        // Starts inside the rectangle and so moves it instead of drawing a new one.
        drag(picture, {128, 128}, {148, 128});
        QCOMPARE(writes(open), QStringList("SetImageBacklight"));
        const CJTPosition moved = stored(*open.device).backlightArea;
        // 20 pixels on this picture are 640 units of the stored area, 32 for each pixel. The drag
        // was level, so the top stays.
        QCOMPARE(moved.left - first.left, 20 * 32);
        QCOMPARE(moved.top, first.top);

        // White balance has a rectangle of its own on the same picture. Dragging there must not
        // change the one of the backlight, which is back as soon as its section is opened.
        open.find<QPushButton>("btn_wb")->click();
        QVERIFY(picture->GetRect() != moved);
        drag(picture, {128, 128}, {100, 100});
        open.find<QPushButton>("btn_backlight")->click();
        QCOMPARE(picture->GetRect(), moved);
        open.find<QRadioButton>("radioButton_Default")->click();
        drag(picture, {128, 128}, {100, 100});
        // One write is from moving the rectangle and one from going back to the default. The drag
        // in the white balance section and the one after the default add none.
        QCOMPARE(writes(open).size(), 2);
        QVERIFY(!stored(*open.device).customBacklightArea);
        // The default only switches the area off. Its position is kept in the device.
        QCOMPARE(stored(*open.device).backlightArea, moved);
    }

    void rowsOfTheLampByDayAndNight_data()
    {
        QTest::addColumn<Change>("change");
        QTest::addColumn<QStringList>("rows");
        // Makes a change that gives all lamps the same mode, so the light type decides which one
        // counts. The second ability mask is replaced and not added to, so a row has exactly the
        // abilities it names.
        const auto lamp = [](int type, int mode, quint32 abilities) {
            return Change([=](Info& info) {
                info.fillLightTypeSelectable = true;
                info.fillLightTypeMask = 0b111;
                info.fillLightType = type;
                info.fillLightMode = info.warmLightMode = info.smartIllumMode = mode;
                info.abilityMask2 = abilities;
            });
        };
        using B = ImageAbility2;
        const QStringList mode = {"comboBox_FillLightType", "comboBox_SmartIR"};
        // Without a choice of light types the list for them is missing, and just the infrared lamp
        // has rows.
        QTest::newRow("only lamp") << Change([](Info&) {})
                                   << QStringList{"comboBox_SmartIR", "horizontalSlider_SmartIR"};
        QTest::newRow("infrared beams") << lamp(FillLight::Infrared, LampMode::Manual, bits(B::InfraredBeams))
                                        << mode + QStringList{"horizontalSlider_SmartIR", "hSlider_Shortbeam",
                                                              "comboBox_PreventExp"};
        // Switching the lamp off hides its levels, but comboBox_PreventExp stays.
        QTest::newRow("infrared off") << lamp(FillLight::Infrared, LampMode::Off, bits(B::InfraredBeams))
                                      << mode + QStringList{"comboBox_PreventExp"};
        // Has both abilities, and the beams win: the buttons for the sides are not shown.
        QTest::newRow("warm beams") << lamp(FillLight::Warm, LampMode::Manual, bits(B::WarmBeams, B::WarmSides))
                                    << mode + QStringList{"horizontalSlider_SmartIR", "horizontalSlider_LowBeam"};
        QTest::newRow("warm sides") << lamp(FillLight::Warm, LampMode::Manual, bits(B::WarmSides))
                                    << mode + QStringList{"radioBtn_Left", "horizontalSlider_SmartIR"};
        // In the automatic mode a warm lamp has a level only if it can be limited. The next row is
        // the same without that ability.
        QTest::newRow("warm limit") << lamp(FillLight::Warm, LampMode::Auto, bits(B::WarmLimit))
                                    << mode + QStringList{"horizontalSlider_SmartIR"};
        QTest::newRow("no warm limit") << lamp(FillLight::Warm, LampMode::Auto, 0) << mode;
        QTest::newRow("smart") << lamp(FillLight::Smart, LampMode::Auto, 0)
                               << mode + QStringList{"horizontalSlider_SmartIR", "hSlider_IlluminatorDelay"};
        QTest::newRow("smart by hand") << lamp(FillLight::Smart, LampMode::Manual, 0) << mode;
        // The lamp has its rows in the illumination section then, so just the four common rows
        // remain here.
        QTest::newRow("in the illumination section")
            << lamp(FillLight::Infrared, LampMode::Manual, bits(B::CgiSchedule)) << QStringList();
    }
    void rowsOfTheLampByDayAndNight()
    {
        QFETCH(Change, change);
        QFETCH(QStringList, rows);
        const ImagePage open(recorder(change));
        // This option lies in the shared device context and not in the channel. It is switched off
        // so that the WarmLimit ability of the rows alone decides about the limit.
        deviceContext().ability.functions.set(FunctionOption::WarmLightLimit, false);
        ImageView view;
        // The view gets the channel from the device and keeps its defaults otherwise. The channel
        // must be there, as find is dereferenced.
        view.channel = *open.device->stored<CJTCameraImageCfg>(JTDeviceIoCode::GetCameraImageCfg).find(0);
        QCOMPARE(shownRows(dayNightControls(), view), alwaysByDayAndNight + rows);
    }

    // Both camera rows have the Schedule ability, but btn_Setting comes only in the first, which
    // also has the type Scheduled. A recorder with CgiSchedule has the button without a list of
    // light types.
    void rowsOfTheIllumination_data()
    {
        QTest::addColumn<bool>("isCamera");
        QTest::addColumn<Change>("change");
        QTest::addColumn<QStringList>("rows");
        const QStringList infrared = {"label_InfraredLamp", "comboBox_FillLightMode", "horizontalSlider_Highbeam"};
        QTest::newRow("scheduled infrared light") << true << Change([](Info& info) {
            info.fillLightTypeMask = 0b1001;
            info.fillLightType = FillLight::Scheduled;
            info.abilityMask2 = bits(ImageAbility2::Schedule);
        }) << QStringList{"comboBox_FillLightType_2", "btn_Setting"} + infrared
                + QStringList{"comboBox_PreventExp_2"};
        QTest::newRow("both by hand") << true << Change([](Info& info) {
            info.fillLightMode = info.warmLightMode = LampMode::Manual;
            info.abilityMask2 = bits(ImageAbility2::Schedule, ImageAbility2::InfraredBeams, ImageAbility2::WarmBeams,
                                     ImageAbility2::CameraDelay);
        }) << QStringList{"comboBox_FillLightType_2"} + infrared
                + QStringList{"horizontalSlider_Shortbeam", "comboBox_PreventExp_2", "label_WarmLight",
                              "comboBox_FillLightMode_2", "horizontalSlider_Highbeam_2",
                              "horizontalSlider_Shortbeam_2", "lineEdit_IlluminatorDelay_2"};
        QTest::newRow("recorder") << false << Change([](Info& info) {
            info.abilityMask2 = bits(ImageAbility2::CgiSchedule);
        }) << QStringList{"btn_Setting", "comboBox_FillLightMode", "horizontalSlider_Highbeam"};
    }
    void rowsOfTheIllumination()
    {
        QFETCH(bool, isCamera);
        QFETCH(Change, change);
        QFETCH(QStringList, rows);
        const ImagePage open(isCamera ? camera(change) : recorder(change));
        ImageView view;
        view.channel = *open.device->stored<CJTCameraImageCfg>(JTDeviceIoCode::GetCameraImageCfg).find(0);
        QCOMPARE(shownRows(illuminationControls(), view), rows);
    }

    // Two beams of one lamp share what they may give together: 95 for one leaves 25 for the other,
    // 120 in all. It must work from either side. lineEdit_SmartIR is the high beam of whichever
    // lamp is chosen, so the section depends on the light type.
    void lampsShareATotal_data()
    {
        QTest::addColumn<int>("light");
        QTest::addColumn<QByteArray>("edit");
        QTest::addColumn<QByteArray>("partner");
        QTest::addColumn<QString>("section");
        QTest::newRow("infrared high") << int(FillLight::Infrared) << QByteArray("lineEdit_SmartIR") << QByteArray("lineEdit_Shortbeam")
                                       << "SetImageFillLight";
        QTest::newRow("infrared short") << int(FillLight::Infrared) << QByteArray("lineEdit_Shortbeam") << QByteArray("lineEdit_SmartIR")
                                        << "SetImageFillLight";
        QTest::newRow("warm high") << int(FillLight::Warm) << QByteArray("lineEdit_SmartIR") << QByteArray("lineEdit_LowBeam")
                                   << "SetImageFillLight2";
        QTest::newRow("warm low") << int(FillLight::Warm) << QByteArray("lineEdit_LowBeam") << QByteArray("lineEdit_SmartIR")
                                  << "SetImageFillLight2";
    }
    void lampsShareATotal()
    {
        QFETCH(int, light);
        QFETCH(QByteArray, edit);
        QFETCH(QByteArray, partner);
        QFETCH(QString, section);
        const ImagePage open(recorder([=](Info& info) {
            info.fillLightTypeSelectable = true;
            info.fillLightTypeMask = 0b111;
            info.fillLightType = light;
            info.fillLightMode = info.warmLightMode = LampMode::Manual;
            info.abilityMask2 = bits(ImageAbility2::InfraredBeams, ImageAbility2::WarmBeams);
        }));
        type(open, edit, 95);
        QCOMPARE(open.find<QLineEdit>(partner.constData())->text(), QString("25"));
        // The beam that was typed and its partner travel in a single write. The partner is still
        // 25 after reading again, so it was stored and not just shown.
        QCOMPARE(writes(open), QStringList(section));
        open.page->refreshData();
        QCOMPARE(open.find<QLineEdit>(partner.constData())->text(), QString("25"));
    }

    // One edit shows the level of the side that is chosen. Changing the side only changes what is
    // shown and writes nothing.
    void lampsOnBothSides()
    {
        const ImagePage open(recorder([](Info& info) {
            info.fillLightTypeSelectable = true;
            info.fillLightTypeMask = 0b111;
            info.fillLightType = FillLight::Warm;
            info.warmLightMode = LampMode::Manual;
            info.abilityMask2 = bits(ImageAbility2::WarmSides);
        }));
        open.find<QRadioButton>("radioBtn_Right")->click();
        QCOMPARE(open.find<QLineEdit>("lineEdit_SmartIR")->text(), QString("40"));
        QCOMPARE(writes(open), QStringList());
        type(open, "lineEdit_SmartIR", 90);
        // With 90 on the right, the left side is at 60. Further down, 80 on the left brings the
        // right side from 90 to 40.
        QCOMPARE(stored(*open.device).warmLevelLeft, 60);
        QCOMPARE(stored(*open.device).warmLevelRight, 90);
        open.find<QPushButton>("pushButton_Refresh")->click();
        // Reading again must keep the chosen side; otherwise the next level typed would go to the
        // wrong lamp.
        QCOMPARE(open.find<QLineEdit>("lineEdit_SmartIR")->text(), QString("90")); // still of the right one
        open.find<QRadioButton>("radioBtn_Left")->click();
        type(open, "lineEdit_SmartIR", 80);
        QCOMPARE(stored(*open.device).warmLevelLeft, 80);
        QCOMPARE(stored(*open.device).warmLevelRight, 40);
    }

    // Two of the four choices bring a note, and yet all four are written, so the note informs and
    // doesn't refuse. Merely reading such settings must not bring it up.
    void lampsThatAreNeeded()
    {
        const BoxAnswers boxes;
        const ImagePage open(camera([](Info& info) { info.warmLightMode = LampMode::Off; }));
        open.page->refreshData();
        QCOMPARE(boxes.texts, QStringList());
        choose(open, "comboBox_FillLightMode", LampMode::Off);
        choose(open, "comboBox_FillLightType_2", FillLight::Infrared);
        choose(open, "comboBox_FillLightMode_2", LampMode::Auto);
        choose(open, "comboBox_FillLightType_2", FillLight::Scheduled);
        QCOMPARE(boxes.texts, QStringList({"K8653_Note", "K8653_Note"}));
        QCOMPARE(writes(open), QStringList({"SetImageFillLight", "SetImageDayNight", "SetImageFillLight2",
                                            "SetImageDayNight"}));
    }

    // Gives two profiles values that occur nowhere else, so the text of the edit tells which
    // profile is shown. The times of the day can be edited in the regular mode only, and the
    // general mode has no night.
    void modesHaveProfiles()
    {
        const ImagePage open(changed(SimulatedDevice::camera(), [](Info&) {}, [](Channel& channel) {
            channel.profiles[{ImageMode::Regular, DayPart::Night}].brightness = 11;
            channel.profiles[{ImageMode::General, DayPart::General}].brightness = 22;
        }));
        const auto* brightness = open.find<QLineEdit>("lineEdit_Brightness");
        const auto* times = open.find<QTimeEdit>("timeEdit_dayStartTime");
        QVERIFY(!times->isEnabled());
        choose(open, "comboBox_DayNight", ImageMode::Regular);
        QVERIFY(times->isEnabled());
        open.find<QPushButton>("btn_night")->click();
        QCOMPARE(brightness->text(), QString("11"));
        type(open, "lineEdit_Brightness", 12);
        QCOMPARE(stored(*open.device, ImageMode::Regular, DayPart::Night).brightness, 12);
        choose(open, "comboBox_DayNight", ImageMode::General);
        QCOMPARE(brightness->text(), QString("22"));
        QVERIFY(!open.find<QPushButton>("btn_night")->isEnabled());
        // Going to the night profile is a matter of the page alone and causes no write.
        QCOMPARE(writes(open), QStringList({"SetImageMode", "SetImageColor", "SetImageMode"}));
    }

    void nightIsNotKeptWhereItIsNotOffered()
    {
        const auto device = recorder();
        // changed() reaches only the first channel, so the second one is set to the regular mode
        // by hand.
        auto images = device->stored<CJTCameraImageCfg>(JTDeviceIoCode::GetCameraImageCfg);
        images.records[1].imageMode = ImageMode::Regular;
        device->put(JTDeviceIoCode::GetCameraImageCfg, images);
        const ImagePage open(device);
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(1);
        open.find<QPushButton>("btn_night")->click();
        // The first channel is in the automatic mode, where the page offers no night. If the page
        // still remembered it, the brightness would go into a profile that the user can't see.
        open.find<QComboBox>("comboBox_Channel")->setCurrentIndex(0);
        QVERIFY(open.find<QWidget>("btn_night")->isHidden());
        type(open, "lineEdit_Brightness", 12);
        QCOMPARE(stored(*device, ImageMode::Auto, DayPart::Day).brightness, 12);
        QVERIFY(stored(*device, ImageMode::Auto, DayPart::Night).brightness != 12);
    }

    void dayTimesAreStoredWhenDone()
    {
        const ImagePage open(changed(SimulatedDevice::camera(), [](Info&) {},
                                    [](Channel& channel) { channel.imageMode = ImageMode::Regular; }));
        auto* begin = open.find<QTimeEdit>("timeEdit_dayStartTime");
        // Leaving the field without a change writes nothing. Neither does a new time before the
        // field is left, nor leaving it a second time, so one write is expected in all.
        Q_EMIT begin->editingFinished();
        begin->setTime({8, 15});
        QCOMPARE(writes(open), QStringList());
        Q_EMIT begin->editingFinished();
        Q_EMIT begin->editingFinished();
        QCOMPARE(writes(open), QStringList("SetImageMode"));
        const auto images = open.device->stored<CJTCameraImageCfg>(JTDeviceIoCode::GetCameraImageCfg);
        QCOMPARE(images.find(0)->dayStart.minutesOfDay(), 8 * 60 + 15);

        // A refused time is not sent again by just leaving the field.
        open.device->fail(JTDeviceIoCode::SetImageMode);
        begin->setTime({9, 30});
        Q_EMIT begin->editingFinished();
        QVERIFY(open.notesError());
        // The field shows the stored time again, so there is no difference left that leaving it
        // could send.
        QCOMPARE(begin->time(), QTime(8, 15));
    }

    // A refused restore must leave the 3 on the page. The failure holds for one call, so the
    // second click gets through and the edit shows the device's 50.
    void defaultsComeBack()
    {
        const ImagePage open(camera());
        type(open, "lineEdit_Brightness", 3);
        auto* restore = open.find<QPushButton>("pushButton_Default");
        open.device->fail(JTDeviceIoCode::RestoreImageDefault);
        restore->click();
        QVERIFY(open.notesError());
        QCOMPARE(open.find<QLineEdit>("lineEdit_Brightness")->text(), QString("3"));
        restore->click();
        QVERIFY(!open.notesError());
        QCOMPARE(open.find<QLineEdit>("lineEdit_Brightness")->text(), QString("50"));
    }

    void unreadableChannelIsNotEdited()
    {
        const ImagePage open(recorder());
        open.device->fail(JTDeviceIoCode::GetCameraImageCfg);
        open.page->refreshData();
        QVERIFY(!open.find<QWidget>("comboBox_Mirror")->isEnabled());
        // The channel can still be changed, so one channel that can't be read doesn't keep the
        // user from the others.
        QVERIFY(open.find<QWidget>("comboBox_Channel")->isEnabled());
        // Sends the signal in spite of the locked slider. The page itself has to refuse values
        // while it has no settings to put them into.
        Q_EMIT open.find<JTSliderWithEdit>("horizontalSlider_Brightness")->committed(1);
        QCOMPARE(writes(open), QStringList());
        open.page->refreshData();
        QVERIFY(open.find<QWidget>("comboBox_Mirror")->isEnabled());
    }

    void scheduleOfACamera_data()
    {
        QTest::addColumn<bool>("confirmed");
        QTest::newRow("ok") << true;
        QTest::newRow("cancel") << false;
    }
    void scheduleOfACamera()
    {
        QFETCH(bool, confirmed);
        const ImagePage open(camera([](Info& info) { info.fillLightType = FillLight::Scheduled; }));
        // Set up before the click on btn_Setting, since the dialog is handled while that click is
        // still running.
        whenOpen<LightScheduleDialog>([=](LightScheduleDialog* dialog) {
            dialog->findChild<QAbstractButton*>("checkBox_light1")->click();
            auto* sunday = dialog->findChild<SingleSchedule*>("schedule_day0");
            // Runs past the right edge on purpose. The period has to end with the day, so the drag
            // covers all of Sunday.
            drag(sunday, {1, 5}, {sunday->width() + 20, 5});
            dialog->findChild<QPushButton*>(confirmed ? "btn_ok" : "btn_cancel")->click();
        });
        open.find<QPushButton>("btn_Setting")->click();
        const auto days = stored(*open.device).illumSchedule.days;
        // One period that fills the day replaces the three from before; after Cancel the three are
        // still there. Monday was not touched and keeps its three either way.
        QCOMPARE(days[0].size(), std::size_t(confirmed ? 1 : 3));
        QCOMPARE(days[0].back().light, int(CJTCameraIllScheduleCfg::Warm));
        QCOMPARE(days[1].size(), std::size_t(3));
        QCOMPARE(writes(open), confirmed ? QStringList("SetImageIllSchedule") : QStringList());
    }

    // A recorder's schedule is fetched and stored as a CGI item and not as an image section, so
    // writes() stays empty when reading it fails.
    void scheduleOfARecorder()
    {
        const ImagePage open(recorder([](Info& info) { info.abilityMask2 = bits(ImageAbility2::CgiSchedule); }));
        auto* edit = open.find<QPushButton>("btn_Setting");
        open.device->fail(CgiItem::IlluminationSchedule, -1);
        edit->click(); // opens no dialog
        QVERIFY(open.notesError());
        QCOMPARE(writes(open), QStringList());
        const auto confirm = [](LightScheduleDialog* dialog) { dialog->accept(); };
        // This time the dialog has to open, and the error comes after it was confirmed.
        open.device->fail(CgiItem::IlluminationSchedule, -1, 1, 1);
        whenOpen<LightScheduleDialog>(confirm);
        edit->click();
        QVERIFY(open.notesError());
        whenOpen<LightScheduleDialog>(confirm);
        edit->click();
        QVERIFY(!open.notesError());
    }

    void lightPageStoresTheWeek()
    {
        const OpenPage open(SimulatedDevice::recorder(), lightPage);
        const auto before = open.device->stored<IlluminationScheduleBlock>(CgiItem::IlluminationSchedule, 0);
        auto* monday = open.find<SingleSchedule>("schedule_day1");
        open.find<QAbstractButton>("checkBox_light1")->click();
        // Starts one pixel right of the middle and goes to the edge, which is the second half of
        // the day. Its period therefore begins at 12 * 60 = 720 minutes.
        drag(monday, {monday->width() / 2 + 1, 5}, {monday->width(), 5});
        open.save();
        QVERIFY(!open.notesError());
        const auto saved = open.device->stored<IlluminationScheduleBlock>(CgiItem::IlluminationSchedule, 0);
        QCOMPARE(saved.week.days[1].size(), std::size_t(3));
        QCOMPARE(saved.week.days[1][2].begin.minutesOfDay(), 12 * 60);
        // The week is stored as part of a larger block. Saving must hand back the other days and
        // the lights as they were read.
        QVERIFY(saved.week.days[0] == before.week.days[0]);
        QVERIFY(saved.fillLights == before.fillLights);

        auto* restore = open.find<QPushButton>("btn_default");
        open.device->fail(CgiItem::IlluminationDefault);
        restore->click();
        QVERIFY(open.notesError());
        restore->click();
        QVERIFY(!open.notesError());
        // The drawn period is gone and Monday has the two periods of the default again.
        QCOMPARE(monday->periods().size(), std::size_t(2));
    }
};

QTEST_MAIN(TestImage)
#include "test_image.moc"
