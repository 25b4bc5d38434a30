/*
 * Tests the patrol page, number 7, against a simulated recorder. It covers how one translated text
 * becomes the entries of the interval box, what a save does to values the page cannot show, and
 * which controls are left when the settings cannot be read. Each test opens a page of its own, and
 * the device's store shows what was saved.
 */
#include "dialogs/weekschedule.h"
#include "platform/config/system.h"
#include "tests/support.h"

#include <QAbstractButton>
#include <QComboBox>
#include <QTranslator>

namespace {

// Translates a single key and returns null for all others, which keep their source text.
class IntervalNames : public QTranslator {
public:
    explicit IntervalNames(const QString& names) : names_(names) {}
    bool isEmpty() const override { return false; }
    QString translate(const char*, const char* key, const char*, int) const override
    {
        return qstrcmp(key, "K6820_PatrolInterval") == 0 ? names_ : QString();
    }

private:
    QString names_;
};

QStringList items(const QComboBox* box)
{
    QStringList texts;
    for (int i = 0; i < box->count(); ++i)
        texts << box->itemText(i);
    return texts;
}

}

class TestPatrol : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void namesIntervals_data()
    {
        QTest::addColumn<QString>("names");
        QTest::addColumn<QStringList>("shown");
        QTest::newRow("all") << "Short|Medium|Long" << QStringList{"Short", "Medium", "Long"};
        // The text is split at the bars and cut to three entries: an empty part keeps its place,
        // and the fourth is dropped. In the next row the places without a part read "error".
        QTest::newRow("gap and surplus") << "Short||Long|Longer" << QStringList{"Short", "", "Long"};
        QTest::newRow("missing") << "Short" << QStringList{"Short", "error", "error"};
    }
    void namesIntervals()
    {
        QFETCH(QString, names);
        const OpenPage open(SimulatedDevice::recorder(), 7);
        auto* box = open.find<QComboBox>("comboBox_interval");
        // Chosen before the language changes, because refilling the box could otherwise lose the
        // choice unnoticed.
        box->setCurrentIndex(2);
        IntervalNames translator(names);
        QCoreApplication::installTranslator(&translator);
        QCoreApplication::processEvents();
        QTEST(items(box), "shown");
        QCOMPARE(box->currentIndex(), 2);
    }

    void savesTheWeek()
    {
        const auto device = SimulatedDevice::recorder();
        auto patrol = device->stored<CJTPatrol>(JTDeviceIoCode::GetPatrol);
        // Saving must keep an interval that the box cannot show instead of replacing it with an
        // entry.
        patrol.interval = 9; // none that the page knows
        device->put(JTDeviceIoCode::GetPatrol, patrol);
        const OpenPage open(device, 7);
        open.find<QAbstractButton>("btn_mondayclear")->click();
        open.save();
        const auto saved = device->stored<CJTPatrol>(JTDeviceIoCode::GetPatrol);
        QCOMPARE(saved.interval, 9);
        QVERIFY(!saved.schedule.GetPeriod(Monday, 0)->IsHaveAnyEnable());
        // Clearing Monday must leave the other days alone.
        QVERIFY(saved.schedule.GetPeriod(Tuesday, 0)->IsEnabled(MotionPeriod));
    }

    void offersOnlyRefreshWithoutSettings()
    {
        const OpenPage open(SimulatedDevice::recorder(), 7);
        const auto isEnabled = [&](const char* name) { return open.find<QWidget>(name)->isEnabled(); };
        open.device->fail("GetPatrol");
        open.page->refreshData();
        for (const char* name : {"checkBox_enable", "btn_mondayclear", "pushButton_save"})
            QVERIFY2(!isEnabled(name), name);
        // A click on a disabled button does nothing, so this also proves that refreshing was still
        // possible. This time the read succeeds and the controls come back.
        open.find<QAbstractButton>("pushButton_refresh")->click();
        for (const char* name : {"checkBox_enable", "btn_mondayclear", "pushButton_save"})
            QVERIFY2(isEnabled(name), name);
    }
};

QTEST_MAIN(TestPatrol)
#include "test_patrol.moc"
