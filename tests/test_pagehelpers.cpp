/*
 * Tests the helpers that pages share, for enabling, translating and filling widgets, for tables,
 * channel lists and images, and some rules that hold across pages. Some tests call a helper on a
 * few bare widgets. Others open whole pages by number on a SimulatedDevice, make its calls fail
 * where needed and compare its records or the calls it received. The device backend and
 * deviceContext() are shared by the whole process, so cleanup() resets them after each test.
 */
#include "dialogs/ptzlinkage.h"
#include "page/channels.h"
#include "page/form.h"
#include "page/images.h"
#include "page/itemtable.h"
#include "page/widgetvalue.h"
#include "platform/config/system.h"
#include "tests/support.h"

#include <QAccessible>
#include <QBuffer>
#include <QComboBox>
#include <QFormLayout>
#include <QGroupBox>
#include <QProxyStyle>
#include <QPushButton>
#include <QScrollArea>
#include <QSpinBox>
#include <QTabWidget>
#include <QTableWidget>
#include <QTranslator>

namespace {

// The parent owns the new widget, so no test has to delete it. The object name is what
// setChildrenEnabled() goes by when it leaves widgets out.
template <class Widget>
Widget* add(QWidget* parent, const char* name)
{
    auto* widget = new Widget(parent);
    widget->setObjectName(name);
    return widget;
}

// Fixes the one hint that decides whether a single click activates an item and leaves all others
// to the base style. Platforms differ in this hint, so a test can try both answers on any of them.
class ClickStyle : public QProxyStyle {
public:
    explicit ClickStyle(bool activates)
        : activates_(activates)
    {
    }
    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
                  QStyleHintReturn* data) const override
    {
        return hint == SH_ItemView_ActivateItemOnSingleClick ? activates_
                                                             : QProxyStyle::styleHint(hint, option, widget, data);
    }

private:
    const bool activates_;
};

}

class TestPageHelpers : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Qt Test calls this after every test and every data row, also after a failed one. Without it
    // the channel counts or the backend set by one test would still be there for the next.
    void cleanup()
    {
        setDeviceBackend(nullptr);
        deviceContext() = {};
    }

    // An action may change what a page has read, and the reading after it may fail.
    void actionsAreNotUndoneBySaving_data()
    {
        // Each row names a page, the record whose reading is made to fail, and the button whose
        // action changes that record on the device.
        QTest::addColumn<int>("page");
        QTest::addColumn<quint32>("record");
        QTest::addColumn<QByteArray>("button");
        using namespace JTDeviceIoCode;
        QTest::newRow("time of the PC") << 3 << quint32(GetTimeCfg) << QByteArray("btnSyncPCTime");
        QTest::newRow("time servers") << 20 << quint32(GetNtpCfg) << QByteArray("pushButton_Default");
        QTest::newRow("defaults") << 147 << quint32(GetSystemMaintain) << QByteArray("pushButton_Execute");
    }
    void actionsAreNotUndoneBySaving()
    {
        QFETCH(int, page);
        QFETCH(quint32, record);
        QFETCH(QByteArray, button);
        const BoxAnswers boxes;
        const auto device = SimulatedDevice::recorder();
        auto maintenance = device->stored<CJTSystemMaintain>(JTDeviceIoCode::GetSystemMaintain);
        // Gives the row for the defaults something to reset. An action that changed nothing would
        // fail the check that the device differs after the click.
        maintenance.rebootHour = 17;
        device->put(JTDeviceIoCode::GetSystemMaintain, maintenance);
        const OpenPage open(device, page);
        // Only looked up with findChild(), which gives null on a page without this box. The other
        // rows then go on without it.
        if (auto* general = open.page->findChild<QAbstractButton*>("checkBox_General"))
            general->setChecked(true);
        const SimulatedDevice::Store before = device->contents();
        // The action itself succeeds, but the reading that follows it fails. The page is left with
        // values from before the action, and saving those would undo it.
        device->fail(record);
        open.find<QAbstractButton>(button.constData())->click();
        const SimulatedDevice::Store after = device->contents();
        QVERIFY(!changes(before, after).isEmpty());
        open.save();
        // Compared with the contents after the click, not before it: the save must leave the
        // device as the action left it, and say so with an error.
        QCOMPARE(changes(after, device->contents()), QString());
        QVERIFY(open.notesError());
        // A reading that succeeds makes the page fit for saving again, so the refusal must not
        // outlast its cause.
        open.page->refreshData();
        open.save();
        QVERIFY(!open.notesError());
    }

    // Its figures and choices are no longer what was read.
    void channelThatWasLeftIsReadBeforeItIsSaved()
    {
        const OpenPage open(SimulatedDevice::recorder(), 112);
        const int shown = open.page->channel;
        // The readings for both changes of channel fail. The page ends on the channel it began
        // with, yet what its fields hold can no longer be taken for that channel's values.
        open.device->fail({}, -1, INT_MAX);
        open.page->showChannel(shown + 1);
        open.page->showChannel(shown);
        open.device->clearScripts();
        // Forgets the calls made so far, so that the last check sees only those of the save. The
        // failures were lifted just before, so a refusal now comes from the page and not from the
        // device.
        open.device->clearCalls();
        open.save();
        QVERIFY(open.notesError());
        QVERIFY(open.device->calls(JTDeviceIoCode::SetChannelSetting).empty());
    }

    void enablesAllButTheNamed()
    {
        QWidget form;
        auto* group = add<QGroupBox>(&form, "group");
        auto* save = add<QWidget>(group, "save");
        auto* refresh = add<QWidget>(group, "refresh");
        auto* tabs = add<QTabWidget>(&form, "tabs");
        auto* channel = add<QWidget>(tabs, "channel");
        auto* port = add<QWidget>(tabs, "port");
        auto* frame = add<QFrame>(&form, "frame");
        add<QWidget>(frame, "inside");

        const std::vector<QWidget*> widgets = {group, save, refresh, tabs, channel, port, frame};
        // isEnabled() is also false for a widget inside a disabled parent. The list of names thus
        // shows what a user could really operate, whichever widget was switched off.
        const auto enabled = [&] {
            QStringList names;
            for (const QWidget* widget : widgets) {
                if (widget->isEnabled())
                    names << widget->objectName();
            }
            return names.join(' ');
        };
        const QString all = enabled();
        setChildrenEnabled(form.children(), false, {""}, true);
        QCOMPARE(enabled(), all);
        // The group and the tabs have to stay enabled although they aren't named, because Qt
        // disables everything inside a disabled parent. Only save, port and the frame, which holds
        // no named widget, are switched off.
        setChildrenEnabled(form.children(), false, {"refresh", "channel"}, true);
        QCOMPARE(enabled(), QString("group refresh tabs channel"));
        // Enabling with the same names must bring back the full list, so the two calls work as a
        // pair.
        setChildrenEnabled(form.children(), true, {"refresh", "channel"}, true);
        QCOMPARE(enabled(), all);
    }

    void keepsKeysOfChoicesInAFormTranslatedLater()
    {
        QWidget form;
        auto* box = add<QComboBox>(&form, "box");
        struct Texts : QTranslator {
            // A QTranslator that has loaded no file reports itself as empty, and Qt then treats
            // installing it as failed. The translator removes itself from the application when it
            // is destroyed, so it doesn't reach the next test.
            bool isEmpty() const override { return false; }
            QString translate(const char*, const char* key, const char*, int) const override { return text + key; }
            QString text = "A";
        } texts;
        QCoreApplication::installTranslator(&texts);
        // The box is filled while the translator answers with A, before the form is translated.
        // The key has to be kept beside the shown text: a new translation made from that text
        // would give BAKey instead of BKey.
        setChoices(box, {{"Key", 1}});
        translateForm(&form);
        texts.text = "B";
        // Changing the translator's text notifies nobody, so the event that Qt sends on a change
        // of language is sent by hand.
        QEvent change(QEvent::LanguageChange);
        QCoreApplication::sendEvent(&form, &change);
        QCOMPARE(box->itemText(0), QString("BKey"));
    }

    void joinsTextsUnlessTheClientWordsThemTogether()
    {
        struct Texts : QTranslator {
            bool isEmpty() const override { return false; }
            QString translate(const char*, const char* key, const char*, int) const override { return texts.value(key); }
            // A key that isn't in the table gives a null string, which stands for a missing
            // translation.
            QHash<QString, QString> texts{{"Time", "Schedule"}, {"{Time}1", "Time 1"}, {"LAN%1", "Port %1"}};
        } texts;
        QCoreApplication::installTranslator(&texts);
        // The whole text is looked up before its parts. Put together from the parts it would read
        // Schedule1.
        QCOMPARE(translated("{Time}1"), QString("Time 1"));
        // This text has no entry as a whole, so each pair of braces is looked up by itself: Time
        // gives Schedule, LAN%1 gives Port %1 with 3 put in, and Other, which has no entry, shows
        // its key.
        QCOMPARE(translated("{Time}2 {LAN%1=3} {Other}"), QString("Schedule2 Port 3 Other"));
    }

    void wordsOfOnePageOrDialogComeFirst()
    {
        struct Texts : QTranslator {
            bool isEmpty() const override { return false; }
            QString translate(const char* context, const char* key, const char*, int) const override
            {
                // Context and key are joined by a space to make one key, so the same word can have
                // a different text for each class.
                return texts.value(QByteArray(context) + ' ' + key);
            }
            QHash<QByteArray, QString> texts{{"smartEventAreaIn K0009_Save", "Store"}, {"QObject K0009_Save", "Save"},
                                             {"QObject K0414_Refresh", "Again"}, {"ptzLinkDlg K0420_Confirm", "Link"},
                                             {"smartEventAreaIn K0420_Confirm", "Agree"}};
        } texts;
        QCoreApplication::installTranslator(&texts);
        // Pages of a family share the form, which is made before the page has its own class.
        const OpenPage open(SimulatedDevice::recorder(), 122);
        open.page->show();
        QCOMPARE(open.find<QAbstractButton>("btn_save")->text(), QString("Store"));
        // The page has no word of its own for this key, so the general one under QObject is used.
        QCOMPARE(open.find<QAbstractButton>("btn_refresh")->text(), QString("Again"));
        // The dialog is a child of the page, and both have a word for this key. The dialog's own
        // class has to win, or the button would read Agree.
        const ptzLinkDlg dialog({}, 1, 1, open.page);
        QCOMPARE(dialog.findChild<QAbstractButton*>("btn_ok")->text(), QString("Link"));

        // A table made by hand has no context of its own. Through its parent it has to find the
        // words of the page, for the header as well as for the cells.
        QTableWidget table(open.page);
        setUpReadOnlyTable(&table, {"K0009_Save"});
        showRow(&table, 0, {TableCell::key("K0420_Confirm")});
        QCOMPARE(table.horizontalHeaderItem(0)->text(), QString("Store"));
        QCOMPARE(table.item(0, 0)->text(), QString("Agree"));
    }

    void givesSpinBoxesTheirRange()
    {
        QSpinBox box;
        // A new spin box allows 0 to 99. Without the range set first, the value 250 would be cut
        // to 99.
        setWidgetRange(&box, {200, 300});
        setWidgetValue(&box, 250);
        QCOMPARE(widgetValue(&box).toInt(), 250);
    }

    void linksOpenOnceInEveryStyle_data()
    {
        QTest::addColumn<bool>("clickActivates");
        QTest::newRow("click selects") << false;
        QTest::newRow("click activates") << true;
    }
    void linksOpenOnceInEveryStyle()
    {
        QFETCH(bool, clickActivates);
        // Declared before the table so that it is destroyed after it: setStyle() doesn't take
        // ownership, and the table uses the style until its end.
        ClickStyle style(clickActivates);
        QTableWidget table;
        table.setStyle(&style);
        setUpReadOnlyTable(&table, {"Name", "Edit"});
        showRows(&table, {{{"a"}, {"edit"}}, {{"b"}, {"edit"}}});
        std::vector<int> opened;
        // The action has to run once for a click on column 1, whether the style reports that as a
        // click alone or as an activation too. The click on column 0 of the same row must not run
        // it.
        setLinkColumn(&table, 1, [&](int row) { opened.push_back(row); });
        table.show();
        for (int column : {0, 1}) {
            // visualItemRect() gives viewport coordinates, so the click has to go to the viewport
            // and not to the table.
            const QPoint place = table.visualItemRect(table.item(1, column)).center();
            QTest::mouseClick(table.viewport(), Qt::LeftButton, {}, place);
        }
        QCOMPARE(opened, std::vector<int>{1});
        // The last click left the link cell current, so the Return key opens the same row a second
        // time. Links must work without a mouse in both styles.
        QTest::keyClick(&table, Qt::Key_Return);
        QCOMPARE(opened, (std::vector<int>{1, 1}));
    }

    void fieldsThatAppearInAScrollAreaAreReadOut()
    {
        QWidget form;
        auto* area = add<QScrollArea>(&form, "area");
        area->setWidget(new QWidget);
        area->setWidgetResizable(true);
        area->resize(300, 200);
        auto* rows = new QFormLayout(area->widget());
        auto* field = new QSpinBox;
        rows->addRow("K0478_Channel", field);
        // The row is hidden while finishForm() runs and shown only later. Its accessible name,
        // taken from the label, must be there then, though the form was finished long before.
        showAll({rows->labelForField(field), field}, false);
        finishForm(&form);
        form.show();
        QCoreApplication::processEvents();
        showAll({rows->labelForField(field), field}, true);
        // Lets the events that follow from showing the row be handled before the name is checked.
        QCoreApplication::processEvents();
        QCOMPARE(field->accessibleName(), QString("K0478_Channel"));
    }

    void screenReadersTellButtonsApart_data()
    {
        QTest::addColumn<int>("page");
        QTest::newRow("recording modes of all channels") << 37;
        QTest::newRow("days of recording") << 11;
        QTest::newRow("days of the patrol") << 7;
        QTest::newRow("schedule and PTZ action of an alarm") << 161;
        QTest::newRow("spare disks") << 184;
    }
    void screenReadersTellButtonsApart()
    {
        QFETCH(int, page);
        const ReadPage open(SimulatedDevice::recorder(), page);
        QCoreApplication::processEvents();
        QStringList names;
        for (auto* button : open.page->findChildren<QAbstractButton*>()) {
            // Hidden buttons are left out: a screen reader doesn't reach them, so they may share a
            // name or have none.
            if (button->isVisible())
                names << QAccessible::queryAccessibleInterface(button)->text(QAccessible::Name);
        }
        QVERIFY(!names.contains(QString()));
        // removeDuplicates() returns how many names it took out, so zero means that no two visible
        // buttons sound alike.
        QCOMPARE(names.removeDuplicates(), 0);
    }

    void tabBarsHaveNames()
    {
        for (const int page : {133, 145, 172, 196}) {
            const ReadPage open(SimulatedDevice::recorder(), page);
            QVERIFY(!open.find<QTabWidget>("tabWidget")->accessibleName().isEmpty());
        }
    }

    void buttonsWaitForTheirRow_data()
    {
        QTest::addColumn<int>("page");
        QTest::addColumn<QString>("button");
        QTest::newRow("online users") << 165 << "btn_disconnect";
        QTest::newRow("access control") << 44 << "pushButton_Delete";
        QTest::newRow("tour") << 47 << "btn_del";
    }
    void buttonsWaitForTheirRow()
    {
        QFETCH(int, page);
        QFETCH(QString, button);
        const OpenPage open(SimulatedDevice::recorder(), page);
        const auto* acts = open.find<QPushButton>(qPrintable(button));
        auto* table = open.page->findChild<QTableWidget*>();
        QVERIFY(!acts->isEnabled());
        table->selectRow(0);
        QVERIFY(acts->isEnabled());
        open.page->refreshData();
        // The new reading may keep the selected row or lose it. Either is accepted, as long as the
        // button agrees with the selection.
        QCOMPARE(acts->isEnabled(), table->selectionModel()->hasSelection());
    }

    void tablesFollowTheirItems()
    {
        struct Disk {
            int number;
            QString name;
        };
        QTableWidget widget;
        QPushButton rename;
        ItemTable<Disk> table;
        QStringList pressed;
        // Disk::number identifies an item across calls of show(). A column takes its text from a
        // member or a function; one with an action gets a button in each cell, except where the
        // text is empty.
        table.bind(&widget, &Disk::number, {
            {"Name", &Disk::name},
            {"Remove", [](const Disk& disk) { return QString(disk.name.isEmpty() ? "" : "Remove"); },
             [&](const Disk& disk) { pressed << disk.name; }},
        });
        table.bindButton(&rename, [](const Disk& disk) { return !disk.name.isEmpty(); });
        // In this mode selecting a row adds to the selection. With the usual one, row 3 would
        // replace row 1.
        widget.setSelectionMode(QAbstractItemView::MultiSelection);
        table.show({{1, "a"}, {2, "b"}, {3, ""}, {4, "d"}});
        QVERIFY(!rename.isEnabled());
        for (const int row : {1, 3})
            widget.selectRow(row);
        QVERIFY(rename.isEnabled());

        const QSignalSpy choices(&widget, &QTableWidget::itemSelectionChanged);
        // Disks 2 and 4 are chosen and now trade places, at rows 1 and 0. The selection has to
        // follow the numbers and not the rows. As the chosen set stays the same, no change is
        // signalled.
        table.show({{4, "d"}, {2, ""}, {5, "e"}});
        QCOMPARE(table.chosenNumbers(), (std::set<int>{2, 4}));
        QCOMPARE(choices.size(), 0);
        // Disk 2 has lost its name, so its text for this column is empty and its cell must hold no
        // button.
        QVERIFY(!widget.cellWidget(1, 1));
        // Row 2 showed disk 3 before and shows disk 5 now. The action has to get the item of the
        // latest show(), hence e.
        widget.cellWidget(2, 1)->findChild<QPushButton*>()->click();
        QCOMPARE(pressed, QStringList("e"));
        // Disk 4 disappears, so the selection shrinks and is signalled once. Disk 2 is still
        // chosen but has no name, which no longer meets the button's condition.
        table.show({{2, ""}});
        QCOMPARE(choices.size(), 1);
        QVERIFY(!rename.isEnabled());
    }

    void listsChannels()
    {
        deviceContext().deviceInfo.analogChannelCount = 2;
        deviceContext().deviceInfo.digitalChannelCount = 2;
        QComboBox selector;
        QSignalSpy changes(&selector, qOverload<int>(&QComboBox::currentIndexChanged));
        const auto listed = [&] {
            QStringList texts;
            for (int i = 0; i < selector.count(); ++i)
                texts << selector.itemText(i) + "=" + selector.itemData(i).toString();
            return texts.join(' ');
        };
        fillChannels(&selector);
        // The data counts channels from 0 and the text from 1. The two analog channels come first,
        // so the network ones have the data 2 and 3 and show 3 and 4.
        QCOMPARE(listed(), QString("1=0 2=1 3-K6033_Network=2 4-K6033_Network=3"));
        // Channel 3 is a network channel, so the two analog ones drop out. The numbers shown don't
        // start again at 1.
        fillChannels(&selector, sameKindAs(3));
        QCOMPARE(listed(), QString("3-K6033_Network=2 4-K6033_Network=3"));
        QCOMPARE(selector.currentIndex(), 0);
        // The index went from -1 to 0 without a signal. Code that fills the box must load the
        // first channel itself and can't wait for a change.
        QCOMPARE(changes.size(), 0);
    }

    void offersFunctionsByChannel_data()
    {
        QTest::addColumn<bool>("option");
        QTest::addColumn<int>("channel");
        QTest::addColumn<int>("failing");
        QTest::addColumn<bool>("shown");
        QTest::addColumn<int>("calls");
        // A device without the option has nothing to ask, so the answer is yes without a call.
        // Otherwise an analog channel costs one call, for the device information, and a network
        // channel a second one. When either call fails the answer is no.
        QTest::newRow("no fisheye") << false << 9 << 0 << true << 0;
        QTest::newRow("analog") << true << 0 << 0 << true << 1;
        QTest::newRow("network") << true << 9 << 0 << true << 2;
        QTest::newRow("refused") << true << 10 << 0 << false << 2;
        QTest::newRow("no information") << true << 0 << int(JTDeviceIoCode::GetDeviceInfo) << false << 1;
        QTest::newRow("no answer") << true << 9 << int(JTDeviceIoCode::GetFishEyeChnShow) << false << 2;
    }
    void offersFunctionsByChannel()
    {
        QFETCH(bool, option);
        QFETCH(int, channel);
        QFETCH(int, failing);
        const auto device = SimulatedDevice::recorder();
        setDeviceBackend(device);
        deviceContext().abilityValid = true;
        deviceContext().ability.functions.set(FunctionOption::FishEye, option);
        // The query arrives in the output object, with channel and function already filled in, and
        // the answer goes into the same object. Only channel 9 with function 31 is shown, so
        // channel 10 gets a valid answer that says no.
        device->handle(JTDeviceIoCode::GetFishEyeChnShow, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            auto& answer = dynamic_cast<CJTFishEyeChnShow&>(*out);
            answer.show = answer.channel == 9 && answer.function == 31;
            return DeviceResult::Ok;
        });
        if (failing)
            device->fail(quint32(failing));
        quint64 handle = 0;
        JTDeviceOpen(&handle, {}, {}, {});
        // Opening the device may make calls of its own. They are dropped so that the count covers
        // only the function under test.
        device->clearCalls();
        QTEST(isFishEyeChannelShown(handle, channel, 31), "shown");
        QTEST(int(device->calls().size()), "calls");
        // Without a handle the answer is no in every row, even in the first, where a valid handle
        // gives yes without a call.
        QVERIFY(!isFishEyeChannelShown(0, channel, 31));
    }

    void imagesAreReadNoLargerThanNeeded_data()
    {
        QTest::addColumn<QSize>("size");
        QTest::addColumn<QSize>("whole");
        QTest::addColumn<QSize>("small");
        // The small image keeps its proportions: 1000 by 500 within 100 by 100 gives 100 by 50.
        // The next row is not enlarged. The strip would come to a height of 0.02, and at least one
        // pixel has to remain. The last is refused for its 81 million pixels, and a null image has
        // the size 0 by 0.
        QTest::newRow("snapshot") << QSize(1000, 500) << QSize(1000, 500) << QSize(100, 50);
        QTest::newRow("small") << QSize(20, 10) << QSize(20, 10) << QSize(20, 10);
        QTest::newRow("strip") << QSize(5000, 1) << QSize(5000, 1) << QSize(100, 1);
        QTest::newRow("bomb") << QSize(9000, 9000) << QSize(0, 0) << QSize(0, 0);
    }
    void imagesAreReadNoLargerThanNeeded()
    {
        QFETCH(QSize, size);
        // One bit for each pixel keeps the largest case to about 10 MB, where 32 bits would take
        // over 300. The fill is needed because a new QImage has undefined contents.
        QImage image(size, QImage::Format_Mono);
        image.fill(0);
        QBuffer file;
        image.save(&file, "PNG");
        QTEST(readImage(file.data()).size(), "whole");
        QTEST(smallImage(file.data(), {100, 100}).size(), "small");
        // Five bytes are less than the signature a PNG begins with. Data that breaks off has to
        // give a null image.
        QVERIFY(readImage(file.data().left(5)).isNull());
    }
};

QTEST_MAIN(TestPageHelpers)
#include "test_pagehelpers.moc"
