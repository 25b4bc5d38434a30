/*
 * Checks how picture sizes and numbered resolution codes turn into text: the _data methods supply
 * rows and the test of the same name compares them. The last test puts a file with a client's own
 * name for a size into the current directory and expects that name in the labels. It restores the
 * directory before it compares, so the other tests don't see the file.
 */
#include "page/resolutions.h"

#include <QtTest>

class TestResolutions : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void labels_data()
    {
        QTest::addColumn<int>("width");
        QTest::addColumn<int>("height");
        QTest::addColumn<int>("variant");
        QTest::addColumn<QString>("name");
        QTest::addColumn<QString>("withSize");
        QTest::newRow("named") << 1920 << 1080 << 0 << "1080P" << "1920x1080(1080P)";
        // A known size is found in either orientation and printed in its listed order, so 1080 by
        // 1920 reads 1920x1080.
        QTest::newRow("turned") << 1080 << 1920 << 0 << "1080P" << "1920x1080(1080P)";
        QTest::newRow("unknown keeps its order") << 567 << 1234 << 0 << "567x1234" << "567x1234";
        QTest::newRow("listed without a name") << 480 << 480 << 0 << "480x480" << "480x480";
        QTest::newRow("brackets inside") << 2560 << 1440 << 0 << "4M(16:9)" << "2560x1440(4M(16:9))";
        QTest::newRow("variant") << 2688 << 1520 << 2 << "4M(RT)" << "2688x1520(4M(RT))";
        QTest::newRow("unknown variant") << 2560 << 1440 << 3 << "2560x1440" << "2560x1440";
        QTest::newRow("variant that makes no difference") << 352 << 256 << 3 << "CIF" << "352x256(CIF)";
        // No nearest size is taken: 352 by 256 has a name, but 352 by 272 stays plain numbers.
        QTest::newRow("between two sizes") << 352 << 272 << 0 << "352x272" << "352x272";
    }
    void labels()
    {
        QFETCH(int, width);
        QFETCH(int, height);
        QFETCH(int, variant);
        QTEST(resolutionLabel(width, height, variant, false), "name");
        QTEST(resolutionLabel(width, height, variant, true), "withSize");
    }

    void codes_data()
    {
        QTest::addColumn<int>("code");
        QTest::addColumn<QString>("text");
        QTest::addColumn<QString>("snapshotName");
        QTest::newRow("first") << 0 << "D1" << "D1";
        QTest::newRow("7") << 7 << "480x480" << "SVCD";
        QTest::newRow("10") << 10 << "1080P" << "1080P";
        QTest::newRow("20") << 20 << "1080P Lite" << "1080P Lite";
        QTest::newRow("27") << 27 << "4M(4:3)" << "4M(2592x1520)";
        QTest::newRow("30") << 30 << "4M(NRT)" << "3M";
        QTest::newRow("31") << 31 << "4M(RT)" << "720P";
        // A code inside the range may be unassigned. It gives the same 0x0 and empty name as a
        // code outside.
        QTest::newRow("gap") << 34 << "0x0" << "";
        QTest::newRow("last") << 38 << "8M Lite" << "";
        QTest::newRow("above") << 39 << "0x0" << "";
        QTest::newRow("below") << -1 << "0x0" << "";
    }
    void codes()
    {
        QFETCH(int, code);
        QTEST(resolutionText(code), "text");
        QTEST(resolutionCodeName(code), "snapshotName");
    }

    void clientNamesOneSize()
    {
        const QTemporaryDir folder;
        const QString before = QDir::currentPath();
        QFile file(folder.filePath("custom.ini"));
        QVERIFY(file.open(QFile::WriteOnly));
        // The literal is split after \xa9 because the c that follows is a hex digit and would be
        // read as part of the escape.
        file.write("[Resolution]\n1080PLite=2M \xc3\xa9""co\n");
        file.close();
        QDir::setCurrent(folder.path());
        const QString name = resolutionName(960, 1088, 0);
        const QString text = resolutionText(20);
        // Restored before the comparisons, since a failing QCOMPARE leaves the method at once and
        // the process would stay in the temporary folder.
        QDir::setCurrent(before);
        QCOMPARE(name, QString::fromUtf8("960x1088(2M \xc3\xa9""co)"));
        QCOMPARE(text, QString::fromUtf8("2M \xc3\xa9""co"));
    }
};

QTEST_GUILESS_MAIN(TestResolutions)
#include "test_resolutions.moc"
