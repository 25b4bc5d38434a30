// A client that loads the panel at run time, and lets go of it before it ends.

#include <QLibrary>
#include <QtTest>
#include <QWidget>

class TestUnloading : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // The end of this program is part of the test.
    void programOutlivesThePanel()
    {
        QLibrary library(PANEL_LIBRARY);
        const auto create = reinterpret_cast<QWidget* (*)()>(library.resolve("CreateRemoteConfigWidget"));
        const auto logIn = reinterpret_cast<bool (*)(const void*)>(library.resolve("initRemoteConfig"));
        QVERIFY2(create && logIn, qPrintable(library.errorString()));
        QWidget* panel = create();
        panel->show();
        QVERIFY(logIn(nullptr));
        QTest::qWait(50);
        delete panel;
        QVERIFY(library.unload());
    }
};

QTEST_MAIN(TestUnloading)
#include "test_unloading.moc"
