#include "platform/base/linkage.h"
#include "platform/base/values.h"
#include "platform/config/alarm.h"

#include <QtTest>

#include <climits>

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

    void knowsLettersAndDigits_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<bool>("known");
        QTest::newRow("empty") << "" << true;
        QTest::newRow("all kinds") << "azAZ09" << true;
        QTest::newRow("underscore") << "a_b" << false;
        QTest::newRow("space") << "a b" << false;
        QTest::newRow("accent") << QString(QChar(0x00e9)) << false;
        QTest::newRow("other digits") << QString(QChar(0x0663)) << false;
    }
    void knowsLettersAndDigits()
    {
        QFETCH(QString, text);
        QTEST(isAlphaNumeric(text), "known");
    }

    void namesFilesAfterAnyText()
    {
        QCOMPARE(toFileName("V1.2"), QString("V1.2"));
        QCOMPARE(toFileName("/tmp/V1\n"), QString("_tmp_V1_"));
        QCOMPARE(toFileName(".."), QString("_.."));
        QCOMPARE(toFileName(""), QString("_"));
        QCOMPARE(toFileName(QString(300, 'a')).size(), 200);
    }

    void clocksStayWithinTheDay()
    {
        QCOMPARE(CJTTime::ofDay(24).secondsOfDay(), 86400);
        QCOMPARE(CJTTime::ofDay(INT_MAX, INT_MAX, INT_MAX).secondsOfDay(), 86400);
        QCOMPARE(CJTTime::ofDay(INT_MIN).minutesOfDay(), 0);
    }

    void digestsPasswords() { QCOMPARE(passwordDigest("abc"), QString("LkM7s2Ht")); }

    void readsFieldsWithoutEnd()
    {
        const char full[4] = {'a', 'b', 'c', 'd'};
        const char ended[4] = {'a', 0, 'c', 'd'};
        QCOMPARE(boundedText(full), QString("abcd"));
        QCOMPARE(boundedText(ended), QString("a"));
    }

    void findsTheHostOfAUrl_data()
    {
        QTest::addColumn<QString>("url");
        QTest::addColumn<QString>("host");
        QTest::newRow("IPv4") << "bavo://ab:cd:ef@10.0.0.1:9000/x" << "10.0.0.1";
        QTest::newRow("IPv6") << "bavo://admin:pw@[fe80::1]:9000" << "fe80::1";
        QTest::newRow("IPv6 without brackets") << "bavo://admin:pw@fe80::1/x" << "fe80::1";
    }
    void findsTheHostOfAUrl()
    {
        QFETCH(QString, url);
        QTEST(CJTUrl(url).host(), "host");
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
        region.SetRegionValue(31, 21, 5);
        QCOMPARE(int(region.cells.values[31][21]), 5);
        const MotionCells before = region.cells;
        for (const auto& [row, column] : {std::pair(32, 0), std::pair(40, 0), std::pair(0, 22), std::pair(-1, 0)})
            region.SetRegionValue(row, column, 7);
        QVERIFY(region.cells == before);
    }

    void movesLinkageToAnotherChannel_data()
    {
        QTest::addColumn<quint64>("mask");
        QTest::addColumn<int>("from");
        QTest::addColumn<int>("to");
        QTest::addColumn<int>("count");
        QTest::addColumn<quint64>("moved");
        const auto row = [](const char* name, quint64 mask, int from, int to, int count, quint64 moved) {
            QTest::newRow(name) << mask << from << to << count << moved;
        };
        const quint64 last = quint64(1) << 63;
        row("itself", 1 << 2, 2, 5, 8, 1 << 5);
        row("itself and another", 0b1100, 2, 5, 8, 0b1100);
        row("another", 1 << 4, 2, 5, 8, 1 << 4);
        row("none", 0, 2, 5, 8, 0);
        row("no channels", 1 << 2, 2, 5, 0, 1 << 2);
        row("channels that the device lacks", last | 1 << 2, 2, 5, 8, last | 1 << 5);
        row("whole mask", 1, 0, 63, 64, last);
        row("to beyond the mask", 1, 0, 64, 80, 0);
        row("from beyond the mask", 1, 64, 0, 80, 1);
    }
    void movesLinkageToAnotherChannel()
    {
        QFETCH(quint64, mask);
        QFETCH(int, from);
        QFETCH(int, to);
        QFETCH(int, count);
        quint64 CJTAlarmLinkCfg::*const masks[] = {&CJTAlarmLinkCfg::recordMask, &CJTAlarmLinkCfg::tourMask,
                                                   &CJTAlarmLinkCfg::snapMask};
        for (const auto judged : masks) {
            CJTAlarmLinkCfg source;
            source.recordMask = source.tourMask = source.snapMask = 0b11;
            source.*judged = mask;
            source.alarmOutMask = 1 << 2;
            CJTAlarmLinkCfg target;
            copyAlarmLinkToChannel(source, target, from, to, count);
            for (const auto each : masks) {
                if (each != judged)
                    QCOMPARE(target.*each, quint64(0b11));
            }
            QTEST(target.*judged, "moved");
            QCOMPARE(target.alarmOutMask, source.alarmOutMask);
        }
    }
};

QTEST_GUILESS_MAIN(TestValues)
#include "test_values.moc"
