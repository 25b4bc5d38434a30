#include "page/widgetvalue.h"
#include "tests/support.h"

#include <QGroupBox>
#include <QTabWidget>

namespace {

template <class Widget>
Widget* add(QWidget* parent, const char* name)
{
    auto* widget = new Widget(parent);
    widget->setObjectName(name);
    return widget;
}

}

class TestPageHelpers : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void cleanup()
    {
        setDeviceBackend(nullptr);
        deviceContext() = {};
    }

    void enablesAllButTheNamed()
    {
        QWidget form;
        auto* group = add<QGroupBox>(&form, "group");
        auto* save = add<QWidget>(group, "save");
        auto* refresh = add<QWidget>(group, "refresh");
        auto* tabs = add<QTabWidget>(&form, "tabs");
        auto* channel = add<QWidget>(tabs, "channel");
        auto* port = add<QWidget>(tabs, "port");
        auto* frame = add<QFrame>(&form, "frame");
        add<QWidget>(frame, "inside");

        const std::vector<QWidget*> widgets = {group, save, refresh, tabs, channel, port, frame};
        const auto enabled = [&] {
            QStringList names;
            for (const QWidget* widget : widgets) {
                if (widget->isEnabled())
                    names << widget->objectName();
            }
            return names.join(' ');
        };
        const QString all = enabled();
        setChildrenEnabled(form.children(), false, {""}, true);
        QCOMPARE(enabled(), all);
        setChildrenEnabled(form.children(), false, {"refresh", "channel"}, true);
        QCOMPARE(enabled(), QString("group refresh tabs channel"));
        setChildrenEnabled(form.children(), true, {"refresh", "channel"}, true);
        QCOMPARE(enabled(), all);
    }

    void offersFunctionsByChannel_data()
    {
        QTest::addColumn<bool>("option");
        QTest::addColumn<int>("channel");
        QTest::addColumn<int>("failing");
        QTest::addColumn<bool>("shown");
        QTest::addColumn<int>("calls");
        QTest::newRow("no fisheye") << false << 9 << 0 << true << 0;
        QTest::newRow("analog") << true << 0 << 0 << true << 1;
        QTest::newRow("network") << true << 9 << 0 << true << 2;
        QTest::newRow("refused") << true << 10 << 0 << false << 2;
        QTest::newRow("no information") << true << 0 << int(JTDeviceIoCode::GetDeviceInfo) << false << 1;
        QTest::newRow("no answer") << true << 9 << int(JTDeviceIoCode::GetFishEyeChnShow) << false << 2;
    }
    void offersFunctionsByChannel()
    {
        QFETCH(bool, option);
        QFETCH(int, channel);
        QFETCH(int, failing);
        const auto device = SimulatedDevice::recorder();
        setDeviceBackend(device);
        deviceContext().abilityValid = true;
        deviceContext().ability.functions.set(FunctionOption::FishEye, option);
        device->handle(JTDeviceIoCode::GetFishEyeChnShow, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            auto& answer = dynamic_cast<CJTFishEyeChnShow&>(*out);
            answer.show = answer.channel == 9 && answer.function == 31;
            return DeviceResult::Ok;
        });
        if (failing)
            device->fail(quint32(failing));
        quint64 handle = 0;
        JTDeviceOpen(&handle, {}, {}, {});
        device->clearCalls();
        QTEST(isFishEyeChannelShown(handle, channel, 31), "shown");
        QTEST(int(device->calls().size()), "calls");
        QVERIFY(!isFishEyeChannelShown(0, channel, 31));
    }
};

QTEST_MAIN(TestPageHelpers)
#include "test_pagehelpers.moc"
