// Alarm inputs that come in over the network, and the white light that deters.

#include "dialogs/copychannels.h"
#include "dialogs/ptzlinkage.h"
#include "page/settingspage.h"
#include "pages/alarm/freeports.h"
#include "platform/kit/buttons.h"
#include "tests/support.h"

#include <QComboBox>
#include <QLabel>
#include <QLineEdit>

namespace {

constexpr int NetworkInputs = 183;
constexpr int LightDeterrence = 193;

using Device = std::shared_ptr<SimulatedDevice>;

// The key tells apart the records of one item, such as the channels of the white light.
template <class Record>
Record stored(const Device& device, CgiItem item, int key = 0)
{
    return device->stored<Record>(item, key);
}

// Changes the stored record before a page can read it. Record can't be deduced from the arguments
// and has to be named by the caller, and the change must take it by reference to have an effect.
template <class Record, class Change>
Device recorderWith(CgiItem item, Change change)
{
    const Device device = SimulatedDevice::recorder();
    auto record = stored<Record>(device, item);
    change(record);
    device->put(item, 0, record);
    return device;
}

// The data behind the entries in list order, which is what gets saved, as opposed to the visible
// text.
QList<int> values(const QComboBox* box)
{
    QList<int> values;
    for (int i = 0; i < box->count(); ++i)
        values << box->itemData(i).toInt();
    return values;
}

}

class TestNetworkInputs : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void offersFreePorts()
    {
        NetAlarminPortNum offered;
        offered.channels = {{2, 4}, {5, 1}, {6, 9}};
        NetAlarminBaseAll bound;
        // Each entry is an input counted from 1, its channel and its port. Input 4 is unbound, and
        // port 77 of input 5 lies beyond those offered, so it takes none away.
        bound.inputs = {{1, 2, 1}, {2, 2, 3}, {3, 5, 1}, {4, -1, 0}, {5, 6, 77}};
        const auto ports = [&](int input) {
            QStringList text;
            for (const FreeAlarmPorts& each : buildPortTable(offered, bound, input)) {
                text << QString::number(each.channel) + ":";
                for (const int port : each.ports)
                    text.last() += QString::number(port);
            }
            return text.join(' ');
        };
        // Input 7 has no binding here. Channel 2 has lost ports 1 and 3, channel 5 its only one
        // and so drops out, and the nine ports of channel 6 are cut to four.
        QCOMPARE(ports(7), QString("2:24 6:1234"));
        // The argument counts from 0, so 1 is the second entry, bound to port 3 of channel 2. An
        // input's own port counts as free for it, or it couldn't keep its binding.
        QCOMPARE(ports(1), QString("2:234 6:1234"));
        QCOMPARE(ports(2), QString("2:24 5:1 6:1234"));
    }

    void bindsAnInput()
    {
        const OpenPage open(SimulatedDevice::recorder(), NetworkInputs);
        auto* channels = open.find<QComboBox>("cb_channel");
        auto* ports = open.find<QComboBox>("cb_port");
        QCOMPARE(values(ports), QList<int>({1, 4}));
        QCOMPARE(ports->currentData().toInt(), 1);
        QCOMPARE(open.find<QLabel>("label_statusvalue")->text(), QString("K6411_Open"));
        ports->setCurrentIndex(1);
        open.save();
        QCOMPARE(stored<NetAlarminRecord>(open.device, CgiItem::NetAlarmin).port, 4);

        // The first entry means no channel. It is saved as channel -1 with port 0, and the input
        // itself stays enabled.
        channels->setCurrentIndex(0);
        QVERIFY(!ports->isEnabled() && !open.find<QWidget>("cb_devtype")->isEnabled());
        open.save();
        const auto unbound = stored<NetAlarminRecord>(open.device, CgiItem::NetAlarmin);
        QCOMPARE(unbound.channel, -1);
        QCOMPARE(unbound.port, 0);
        QVERIFY(unbound.enable);

        // Another channel brings its own ports, and the first is selected, so a port left from the
        // previous channel can't be saved with this one.
        channels->setCurrentIndex(2);
        QCOMPARE(ports->currentIndex(), 0);
        open.save();
        QCOMPARE(stored<NetAlarminRecord>(open.device, CgiItem::NetAlarmin).channel, 9);
        QCOMPARE(stored<NetAlarminRecord>(open.device, CgiItem::NetAlarmin).port, 1);
    }

    // Channel 3 isn't among those offered, so the port list is empty. Saving must still write back
    // the binding that was read and not the blank state of the boxes.
    void keepsABindingThatIsNotOffered()
    {
        const OpenPage open(recorderWith<NetAlarminRecord>(CgiItem::NetAlarmin, [](NetAlarminRecord& input) {
            input.channel = 3;
            input.port = 2;
        }), NetworkInputs);
        QCOMPARE(open.find<QComboBox>("cb_port")->count(), 0);
        auto* name = open.find<QLineEdit>("lineEdit_name");
        name->clear();
        // In UTF-8 each of these letters takes two bytes: 31 make 62, and a 32nd would reach 64.
        // Cutting by bytes alone could split a letter.
        name->insert(QString(40, u'ü'));
        open.save();
        const auto saved = stored<NetAlarminRecord>(open.device, CgiItem::NetAlarmin);
        QCOMPARE(saved.channel, 3);
        QCOMPARE(saved.port, 2);
        QCOMPARE(saved.name, QString(31, u'ü')); // as fits, and whole characters only
    }

    void linkageSurvivesTheRoundTrip()
    {
        const OpenPage open(recorderWith<NetAlarminRecord>(CgiItem::NetAlarmin, [](NetAlarminRecord& input) {
            input.linkage.link.ptzLinks = {{CJTPTZLink::Preset, 7, 4}};
            // QTime ends at 23:59:59.999 and can't hold 24:00, so an end of day passed through a
            // time widget would come back changed.
            input.schedule.week.days[Monday][0].end = CJTTime::ofDay(24);
            input.linkage.ability.buzzer = false;
            input.linkage.ability.screenTip = false; // the device's own inputs say whether there is one
        }), NetworkInputs);
        QVERIFY(!open.find<QWidget>("cb_beep")->isVisible());
        QVERIFY(open.find<QWidget>("cb_screentip")->isVisible());
        open.find<QAbstractButton>("cb_ptz")->click();
        // Accepting the dialog untouched must hand back the same link, preset 7 on channel entry
        // 4, in the order it was read.
        whenOpen<ptzLinkDlg>([](ptzLinkDlg* dialog) { dialog->accept(); });
        open.find<QAbstractButton>("btn_linkage")->click();
        open.find<QAbstractButton>("cb_alarmout")->click();
        open.find<QLineEdit>("lineEdit_interval")->setText("77");
        open.save(); // an output without a target is no reason to refuse here
        QVERIFY(!open.notesError());
        const auto saved = stored<NetAlarminRecord>(open.device, CgiItem::NetAlarmin);
        QVERIFY(saved.linkage.link.ptzLinks == std::vector<CJTPTZLink>({{CJTPTZLink::Preset, 7, 4}}));
        QVERIFY(saved.linkage.link.alarmOutEnable && !saved.linkage.ability.screenTip);
        QCOMPARE(saved.linkage.link.alarmInterval, 77);
        // The buzzer box is hidden, but its time still has to survive the save.
        QCOMPARE(saved.linkage.link.buzzerTime, 10);
        QCOMPARE(saved.schedule.week.days[Monday][0].end, CJTTime::ofDay(24)); // nobody has edited it
        QCOMPARE(saved.schedule.periodsPerDay, 4);
    }

    void copiesTheLightToChannelsOfItsKind()
    {
        const OpenPage open(SimulatedDevice::recorder(), LightDeterrence);
        open.find<QComboBox>("comboBox")->setCurrentIndex(3);
        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) {
            // Every channel on offer is ticked, yet of the three looked at below only channel 5
            // takes type 3.
            dialog->findChild<QAbstractButton*>("btn_all")->click();
            dialog->accept();
        });
        open.find<QAbstractButton>("btn_copy")->click();
        QVERIFY(!open.notesError());
        const auto type = [&](int channel) {
            return stored<LightDeterRecord>(open.device, CgiItem::LightDeter, channel).lightType;
        };
        QCOMPARE(type(0), 0);
        QCOMPARE(type(5), 3);
        QCOMPARE(type(8), 0);

        whenOpen<selectCopyChannelDlg>([](selectCopyChannelDlg* dialog) { dialog->reject(); });
        // Forgets the calls of the first copy, so that any call left afterwards comes from the
        // cancelled one.
        open.device->clearCalls();
        open.find<QAbstractButton>("btn_copy")->click();
        QVERIFY(open.device->calls().empty());
    }

    void failedReadingsDisableEditing_data()
    {
        QTest::addColumn<int>("page");
        QTest::addColumn<int>("item");
        // Each of the four readings of the input page fails in a row of its own, since one alone
        // must be enough to block saving.
        for (const CgiItem item : {CgiItem::NetAlarminPortNum, CgiItem::NetAlarminBaseAll, CgiItem::NetAlarminStatus,
                                   CgiItem::NetAlarmin})
            QTest::addRow("network input %d", int(item)) << NetworkInputs << int(item);
        QTest::newRow("white light") << LightDeterrence << int(CgiItem::LightDeter);
    }
    void failedReadingsDisableEditing()
    {
        QFETCH(int, page);
        QFETCH(int, item);
        const Device device = SimulatedDevice::recorder();
        // Must be set before the page opens, because the opening does the reading. Saving after it
        // would write values that never came from the device.
        device->fail(CgiItem(item));
        const OpenPage open(device, page);
        QVERIFY(!open.find<QWidget>("btn_save")->isEnabled());
        // The failure is used up by the first reading, so this one succeeds and must enable saving
        // again.
        open.page->refreshData();
        QVERIFY(open.find<QWidget>("btn_save")->isEnabled());
    }
};

QTEST_MAIN(TestNetworkInputs)
#include "test_networkinputs.moc"
