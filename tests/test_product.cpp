// What no single class can promise: the library's outside, and the texts.

#include "client/keytranslator.h"

#include <QDirIterator>
#include <QProcess>
#include <QtTest>

// Names that the library defines for others to link with, one line each: the readable name, then
// type, value and size. The list is empty when nm can't be run, so the callers also check that
// something was found.
static QStringList symbolsOf(const QString& library)
{
    QProcess nm;
    nm.start("nm", {"-DC", "--defined-only", "--format=posix", library});
    nm.waitForFinished();
    return QString::fromUtf8(nm.readAllStandardOutput()).split('\n', Qt::SkipEmptyParts);
}

class TestProduct : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void libraryShowsOnlyItsExports()
    {
        const QStringList functions = {"CreateRemoteConfigWidget", "RemoteConfigSetCallback", "initRemoteConfig",
                                       "RemoteConfigShow", "RemoteConfigDeviceClose"};
        QSet<QString> missing(functions.begin(), functions.end());
        const QStringList symbols = symbolsOf(PANEL_LIBRARY);
        for (const QString& symbol : symbols) {
            const QString name = symbol.section(' ', 0, 0);
            // remove() is true just once for each expected function and crosses it off at the same
            // time. Any other symbol has to mention the widget class.
            QVERIFY2(missing.remove(name) || symbol.contains("remoteConfigWidget"), qPrintable(symbol));
        }
        QVERIFY2(missing.isEmpty(), qPrintable(missing.values().join(' ')));
    }

    void simulatorShowsOneFunction()
    {
        const QStringList symbols = symbolsOf(SIMULATOR_LIBRARY);
        QCOMPARE(symbols.size(), 1);
        QCOMPARE(symbols.first().section(' ', 0, 0), QString("RemoteConfigSimulate"));
    }

    // The linker would give the panel a client's own class of the same name.
    void deviceLibraryKeepsItsNamesApart()
    {
        const QRegularExpression apart("brindle|std::|__gnu_cxx::|operator (new|delete)|\\b[Qq]\\w");
        const QStringList symbols = symbolsOf(DEVICE_LIBRARY);
        // Without this, an empty list would pass, as the loop would have nothing to object to.
        QVERIFY(symbols.size() > 100);
        for (const QString& symbol : symbols)
            QVERIFY2(symbol.contains(apart), qPrintable(symbol));
    }

    void everyKeyHasAnEnglishText()
    {
        const KeyTranslator english(SOURCE_FOLDER "/client/texts/english");
        // A key counts after a quote, a brace or a ">", so it is found in C++ strings and in the
        // XML of .ui files: both "K0622_NoData" in quotes and the same between tags give
        // K0622_NoData.
        const QRegularExpression key("[\"{>]((?:[Kk]\\d{4}_|ugm_authdisp\\.|info_log\\.|titles\\.)[^\"<{}=]+)");
        QStringList missing;
        QDirIterator files(SOURCE_FOLDER "/src", {"*.cpp", "*.h", "*.ui"}, QDir::Files, QDirIterator::Subdirectories);
        int found = 0;
        while (files.hasNext()) {
            QFile file(files.next());
            QVERIFY(file.open(QFile::ReadOnly));
            for (auto keys = key.globalMatch(QString::fromUtf8(file.readAll())); keys.hasNext(); ++found) {
                const QString each = keys.next().captured(1);
                if (!english.contains(each))
                    missing << each;
            }
        }
        // Guards against a wrong folder or pattern, with which no key could be missing.
        QVERIFY(found > 100);
        QCOMPARE(missing, QStringList());
    }

    void everyKeyStandsOnceAndInOrder()
    {
        QHash<QString, QString> places;
        const QDir folder(SOURCE_FOLDER "/client/texts/english");
        for (const QString& name : folder.entryList({"*.txt"})) {
            QFile file(folder.filePath(name));
            QVERIFY(file.open(QFile::ReadOnly));
            // Order is checked within a file, so each starts anew; `places` lasts over all files
            // and finds a key that stands in two of them.
            QByteArray last;
            while (!file.atEnd()) {
                const QByteArray line = file.readLine();
                const QByteArray key = line.left(line.indexOf(" = "));
                // Strictly ascending by bytes, so a key repeated in the next line fails here too.
                // K0622_NoData may follow K0518_AddSuccess, but not the other way round.
                QVERIFY2(last < key, qPrintable(name + ": " + key));
                QVERIFY2(!places.contains(key), qPrintable(places[key] + ", " + name + ": " + key));
                places.insert(key, name);
                last = key;
            }
        }
    }
};

QTEST_GUILESS_MAIN(TestProduct)
#include "test_product.moc"
