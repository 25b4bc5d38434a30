#include "platform/device/cameraview.h"
#include "platform/kit/video.h"

#include <QtTest>

using namespace DARED;

class TestVideo : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void captionsHideSecrets_data()
    {
        QTest::addColumn<QString>("url");
        QTest::addColumn<QString>("caption");
        const QString tail = "/mode=real&idc=3&ids=2";
        QTest::newRow("plain") << "bavo://10.0.0.5:9000" + tail + "/ap=3" << "10.0.0.5:9000  CH 3";
        QTest::newRow("web device") << "http://cam.local/live?user=joe&password=secret" << "cam.local";
        QTest::newRow("IPv6") << "bavo://joe:secret@[fe80::1]:9000" + tail << "[fe80::1]:9000  CH 3";
        QTest::newRow("@ in the password") << "bavo://joe:se@cret@10.0.0.5" + tail << "10.0.0.5  CH 3";
        QTest::newRow("slash in the password") << "bavo://joe:12/secret@10.0.0.5" + tail << "CH 3";
        QTest::newRow("named user") << "roxa://authen=joe&secret/cloudid=77" + tail << "CH 3";
        QTest::newRow("named user after the host") << "hilp://10.0.0.5/authen=joe&secret" + tail << "10.0.0.5  CH 3";
        QTest::newRow("nothing") << "" << "";
    }
    void captionsHideSecrets()
    {
        QFETCH(QString, url);
        QTEST(streamCaption(url), "caption");
    }

    void playsUntilStopped()
    {
        QWidget host;
        host.resize(262, 262);
        VideoDisplayPanel panel(&host);
        host.show();
        VideoGrid* grid = panel.grid(0);
        QCOMPARE(grid->overlay()->size(), QSize(256, 256));
        const QImage still = grid->grab().toImage();

        grid->PlayLive({"bavo://10.0.0.5/mode=real&idc=1&ids=2", 0, "key"});
        const QImage first = grid->grab().toImage();
        QVERIFY(first != still);
        QTRY_VERIFY(grid->grab().toImage() != first);

        setCameraLooks([](int channel) {
            CameraLook look;
            look.brightness = channel == 0 ? 0 : 50;
            return look;
        });
        const auto brightness = [grid] { return qGray(grid->grab().toImage().pixel(10, 10)); };
        const int dark = brightness();
        grid->PlayLive({"bavo://10.0.0.5/mode=real&idc=2&ids=2", 0, "key"});
        QVERIFY(dark < brightness());
        setCameraLooks({});

        grid->StopPlay();
        QVERIFY(!grid->playing());
        QCOMPARE(grid->grab().toImage(), still);
    }
};

QTEST_MAIN(TestVideo)
#include "test_video.moc"
