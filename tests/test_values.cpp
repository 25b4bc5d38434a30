#include "platform/base/values.h"
#include "platform/config/alarm.h"

#include <QtTest>

class TestValues : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void fitsTextBetweenCharacters_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<int>("limit");
        QTest::addColumn<QString>("fitted");
        QTest::newRow("short") << "abc" << 3 << "abc";
        QTest::newRow("two-byte characters") << QString(40, QChar(0x00e9)) << 63 << QString(31, QChar(0x00e9));
        QTest::newRow("surrogate pair") << QString::fromUtf8("a\xf0\x9f\x93\xb7") << 4 << "a";
    }
    void fitsTextBetweenCharacters()
    {
        QFETCH(QString, text);
        QFETCH(int, limit);
        QTEST(fitUtf8(text, limit), "fitted");
    }

    void readsFieldsWithoutEnd()
    {
        const char full[4] = {'a', 'b', 'c', 'd'};
        const char ended[4] = {'a', 0, 'c', 'd'};
        QCOMPARE(boundedText(full), QString("abcd"));
        QCOMPARE(boundedText(ended), QString("a"));
    }

    void ignoresBitsBeyondTheMask()
    {
        quint32 mask = 0;
        setBit(mask, 31, true);
        setBit(mask, 32, true);
        setBit(mask, -1, true);
        QCOMPARE(mask, 0x80000000u);
        QVERIFY(testBit(mask, 31) && !testBit(mask, 32) && !testBit(mask, -1));
    }

    void ignoresCellsBeyondTheGrid()
    {
        CJTAlarmRegionCfg region;
        region.rows = 40;
        region.columns = 22;
        region.ResetValue(true);
        region.SetRegionValue(40, 0, 5);
        region.SetRegionValue(31, 21, 5);
        QCOMPARE(int(region.GetRegionValue(31, 21)), 5);
        QCOMPARE(int(region.GetRegionValue(32, 0)), 0);
        QCOMPARE(int(region.GetRegionValue(0, 22)), 0);
        QCOMPARE(int(region.GetRegionValue(-1, 0)), 0);
    }
};

QTEST_GUILESS_MAIN(TestValues)
#include "test_values.moc"
