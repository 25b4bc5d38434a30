// The older text keys and where their texts come from.

#include "texttable/trtext.h"

#include <QCoreApplication>
#include <QTranslator>
#include <QtTest>

namespace {

class Shout : public QTranslator {
public:
    // Upper case and "!" show which source was looked up. The null string means no translation,
    // while the empty one for ugm_authdisp.Account is a translation without text. In both cases
    // the tests expect the key itself.
    QString translate(const char* context, const char* source, const char*, int) const override
    {
        const QString text = QString::fromUtf8(source);
        if (text == "ugm_authdisp.Account")
            return QString("");
        return qstrcmp(context, "TRTEXT") == 0 && !text.startsWith("C_") ? text.toUpper() + "!" : QString();
    }
    // No file is loaded, so the base class would call itself empty.
    bool isEmpty() const override { return false; }
};

}

class TestTextTable : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void initTestCase()
    {
        QCoreApplication::installTranslator(&shout_);
        TRTEXT::instance();
    }

    void givesTheTextOfAKey_data()
    {
        QTest::addColumn<QByteArray>("key");
        QTest::addColumn<QString>("text");
        const auto row = [](const char* key, const char* text) { QTest::newRow(key) << QByteArray(key) << text; };
        row("ugm_authdisp.SysInfo", "UGM_AUTHDISP.SYSINFO!");
        row("ugm_authdisp.Download_64", "UGM_AUTHDISP.DOWNLOAD_64!");
        row("Window %d", "WINDOW %D!");
        // The text comes from another source than the key: this entry looks up
        // K3336_BallMachineSelf, which is no key itself.
        row("K3336_BallMachineSelf-test", "K3336_BALLMACHINESELF!");
        row("Loging successful ", "LOGING SUCCESSFUL !");
        // Without a text of their own, or without an entry.
        row("C_Overwrite", "C_Overwrite");
        row("ugm_authdisp.Account", "ugm_authdisp.Account");
        row("K3336_BallMachineSelf", "K3336_BallMachineSelf");
        row("ugm_authdisp.Download_65", "ugm_authdisp.Download_65");
        row("ugm_authdisp.sysinfo", "ugm_authdisp.sysinfo");
        row("Loging successful", "Loging successful");
    }
    void givesTheTextOfAKey()
    {
        QFETCH(QByteArray, key);
        QFETCH(QString, text);
        QCOMPARE(TRTEXT::instance()->text(key.constData()), text);
    }

    // Runs last, as Qt Test takes slots in the order of their declaration: it removes the
    // translator that the other test needs. The text then changes back at once, so it can't be
    // kept from the first lookup.
    void followsTheLanguage()
    {
        QCoreApplication::removeTranslator(&shout_);
        QCOMPARE(TRTEXT::instance()->text("ugm_authdisp.SysInfo"), QString("ugm_authdisp.SysInfo"));
        QCOMPARE(TRTEXT::instance()->text(nullptr), QString());
    }

private:
    Shout shout_;
};

QTEST_GUILESS_MAIN(TestTextTable)
#include "test_texttable.moc"
