// What holds for every page, over the page table: a new page is covered by being in it.

#include "page/settingspage.h"
#include "shell/pagetable.h"
#include "tests/support.h"

#include <QCheckBox>
#include <QTranslator>

namespace {

constexpr int refusal = -7;
constexpr int maintenancePage = 147;

using MakeDevice = std::shared_ptr<SimulatedDevice> (*)();

std::vector<DeviceCall> writes(const SimulatedDevice& device)
{
    std::vector<DeviceCall> found;
    for (const DeviceCall& call : device.calls()) {
        if (call.writes)
            found.push_back(call);
    }
    return found;
}

void changeLanguage()
{
    QTranslator none;
    QCoreApplication::installTranslator(&none);
    QCoreApplication::processEvents();
    QCoreApplication::removeTranslator(&none);
    QCoreApplication::processEvents();
}

void editSomething(const QWidget* page)
{
    for (QCheckBox* box : page->findChildren<QCheckBox*>()) {
        if (box->isVisible() && box->isEnabled())
            return box->click();
    }
}

}

Q_DECLARE_METATYPE(MakeDevice)

class TestPages : public QObject {
    Q_OBJECT

    static void eachPage()
    {
        QTest::addColumn<MakeDevice>("makeDevice");
        QTest::addColumn<int>("id");
        for (const PageRow& row : pageTable()) {
            if (!row.create)
                continue;
            QTest::addRow("recorder %d", row.id) << &SimulatedDevice::recorder << row.id;
            QTest::addRow("camera %d", row.id) << &SimulatedDevice::camera << row.id;
        }
    }

private Q_SLOTS:
    void lookingWritesNothing_data() { eachPage(); }
    void lookingWritesNothing()
    {
        QFETCH(MakeDevice, makeDevice);
        QFETCH(int, id);
        const BoxAnswers boxes;
        const OpenPage open(makeDevice(), id);
        const auto before = shownValues(open.page);
        changeLanguage();
        QCOMPARE(shownValues(open.page), before);
        open.page->refreshData();
        QCOMPARE(shownValues(open.page), before);
        QCOMPARE(writes(*open.device).size(), std::size_t(0));
        QCOMPARE(boxes.texts, QStringList());
    }

    void savingWithoutEditChangesNothing_data() { eachPage(); }
    void savingWithoutEditChangesNothing()
    {
        QFETCH(MakeDevice, makeDevice);
        QFETCH(int, id);
        const BoxAnswers boxes;
        const OpenPage open(makeDevice(), id);
        const auto* settings = qobject_cast<SettingsPage*>(open.page);
        if (!settings || !settings->saveButton())
            QSKIP("saves nothing");
        if (!settings->saveButton()->isEnabled())
            open.page->showChannel(deviceContext().deviceInfo.channelCount() - 1); // has no use for analog ones
        const auto before = shownValues(open.page);
        open.save();
        QVERIFY(!open.note().isEmpty());
        QVERIFY(!open.notesError());
        open.page->refreshData();
        QCOMPARE(shownValues(open.page), before);
        QCOMPARE(boxes.texts, QStringList());
    }

    // Each device call of opening, editing and saving fails once, in a run of its own.
    void survivesEveryFailure_data() { eachPage(); }
    void survivesEveryFailure()
    {
        QFETCH(MakeDevice, makeDevice);
        QFETCH(int, id);
        const BoxAnswers boxes;
        const auto healthy = shownValues(OpenPage(makeDevice(), id).page);

        for (int turn = 1;; ++turn) { // the first call connects
            const auto device = makeDevice();
            device->fail({}, refusal, 1, turn);
            const OpenPage open(device, id);
            if (auto* settings = qobject_cast<SettingsPage*>(open.page)) {
                editSomething(settings);
                if (settings->saveButton()) // else the edit was applied at once
                    settings->save();
            }
            const std::vector<DeviceCall> calls = device->calls();
            std::set<QString> known;
            for (const DeviceCall& call : calls) {
                const QString record = call.name.mid(3); // without Get or Set
                if (call.writes)
                    QVERIFY2(known.count(record), qPrintable("written without being read: " + record));
                if (call.writes && call.result == refusal)
                    QVERIFY(open.notesError());
                if (call.result == DeviceResult::Ok)
                    known.insert(record);
            }
            if (std::none_of(calls.begin(), calls.end(), [](const DeviceCall& call) { return call.result == refusal; }))
                return; // every call has had its turn

            open.page->refreshData();
            // There the boxes choose what to reset, which is not the device's to say.
            if (writes(*device).empty() && id != maintenancePage)
                QCOMPARE(shownValues(open.page), healthy);
        }
    }

    // The client closes the device while a question of the page is open.
    void survivesItsEndInsideADialog_data() { eachPage(); }
    void survivesItsEndInsideADialog()
    {
        QFETCH(MakeDevice, makeDevice);
        QFETCH(int, id);
        const OpenPage open(makeDevice(), id);
        bool asked = false;
        setBoxResponder([&](const BoxRequest&) {
            asked = true;
            if (open.page)
                open.page->retire();
            return QMessageBox::Ok;
        });
        if (auto* settings = qobject_cast<SettingsPage*>(open.page)) {
            editSomething(settings);
            settings->save();
            if (asked)
                QCOMPARE(writes(*open.device).size(), std::size_t(0));
        }
        setBoxResponder(nullptr);
    }
};

QTEST_MAIN(TestPages)
#include "test_pages.moc"
