/*
 * Tests the configuration panel through the functions that a client calls: create, log in, show,
 * close. A login runs in the background and reports its end through a callback on another thread,
 * so the tests count the outcomes and wait for them with the event loop running. Each test gets
 * its own simulated recorder and panel, and the recorder's list of calls shows what was really
 * sent. Many tests let the client act at an awkward moment, such as during a start-up or while a
 * page asks a question.
 */
#include "api/remoteconfig.h"
#include "shell/login.h"
#include "platform/base/background.h"
#include "platform/face/search.h"
#include "tests/support.h"

#include <QAbstractButton>
#include <QApplication>
#include <QLineEdit>
#include <QTreeWidget>

#include <atomic>
#include <limits>

namespace {

constexpr int faceDatabasePage = 176;

// Atomic because the callback adds to them on its own thread while the test reads them.
std::atomic<int> successes;
std::atomic<int> failures;

void countOutcome(quint64 user, int message, int result, qint64, qint64)
{
    // The user value is the one given at registration, so an outcome meant for another callback
    // isn't counted. Any result but 0 is a success.
    if (user == 42 && message == RemoteConfigInitFinished)
        ++(result ? successes : failures);
}

int outcomes()
{
    return successes + failures;
}

QStringList names(const std::vector<DeviceCall>& calls)
{
    QStringList list;
    for (const DeviceCall& call : calls)
        list << call.name;
    return list;
}

CommonWidget* currentPage(const QWidget* panel)
{
    // Null when no page is open. A page that hosts another is met before its guest, so this gives
    // the outer one.
    return panel->findChild<CommonWidget*>();
}

}

class TestShell : public QObject {
    Q_OBJECT

    std::shared_ptr<SimulatedDevice> device;
    // Tests delete the panel in the middle of their work; the pointer then becomes null, and
    // cleanup can delete it again without harm.
    QPointer<remoteConfigWidget> panel;

    void logIn(const LoginRecord& record)
    {
        // Compares with the count before, so a test can log in several times. A refused login is
        // an outcome too, which is why this also serves the tests of failures; they check for
        // themselves which of the two it was.
        const int before = outcomes();
        QVERIFY(initRemoteConfig(&record));
        QTRY_COMPARE(outcomes(), before + 1);
        QCOMPARE(RemoteConfigShow(), 0);
    }

    bool openPage(int id)
    {
        bool opened = false;
        // Called by name through the meta object. If the call can't be made, the result stays
        // false, the same as a page that doesn't open.
        QMetaObject::invokeMethod(panel, "showPage", Q_RETURN_ARG(bool, opened), Q_ARG(int, id));
        return opened;
    }

    // Edits the open TCP/IP page so that saving it asks a question and ends with a notice.
    static void saveNewPort(const CommonWidget* page)
    {
        page->findChild<QLineEdit*>("LineEdit_HttpPort")->setText("8080");
        page->findChild<QAbstractButton*>("Button_Save")->click();
    }

    // The TCP/IP page, by itself or inside another page.
    CommonWidget* openTcpIp(bool hosted)
    {
        // Page 168 only serves as the host. Its guest isn't ready by itself: it has to be given a
        // channel and shown.
        openPage(hosted ? 168 : 150);
        if (!hosted)
            return currentPage(panel);
        CommonWidget* guest = currentPage(panel)->hostPage(150, 0);
        guest->showChannel(0);
        guest->show();
        return guest;
    }

private Q_SLOTS:
    void init()
    {
        successes = failures = 0;
        device = SimulatedDevice::recorder();
        // The backend has to be in place before the panel exists, and the callback can be
        // registered only afterwards, since without a panel that call returns -1.
        setDeviceBackend(device);
        panel = CreateRemoteConfigWidget();
        RemoteConfigSetCallback(countOutcome, 42);
        panel->show();
    }

    void cleanup()
    {
        delete panel;
        setBoxResponder(nullptr);
    }

    void callsWithoutPanelDoNothing()
    {
        delete panel;
        const LoginRecord record = loginRecord();
        QCOMPARE(RemoteConfigSetCallback(countOutcome, 42), -1);
        QCOMPARE(initRemoteConfig(&record), false);
        QCOMPARE(RemoteConfigShow(), -1);
        // Closing without a panel counts as done and returns 0, unlike the calls above, which
        // report that they had no effect.
        QCOMPARE(RemoteConfigDeviceClose(), 0);

        panel = CreateRemoteConfigWidget();
        // There is one panel at a time: a second creation returns the existing one.
        QCOMPARE(CreateRemoteConfigWidget(), panel.data());
    }

    void startsWithTheSpecifiedCallsOnly()
    {
        logIn(loginRecord());
        const QStringList startUp = {"Open", "GetUserAccount", "GetAbilityFunctionOption", "GetDeviceInfo",
                                     "GetUserAuth"};
        // The first five calls must come in exactly this order; whatever follows belongs to the
        // page that opens by itself.
        QCOMPARE(names(device->calls()).mid(0, 5), startUp);
        QCOMPARE(names(device->calls()).mid(5), QStringList({"GetDeviceInfo", "GetNetCfg"})); // the first page
        QCOMPARE(successes.load(), 1);
        QVERIFY(deviceContext().userAuthValid);
        QCOMPARE(currentPage(panel)->metaObject()->className(), "systemInfo");
    }

    void reportsRefusedQueries_data()
    {
        QTest::addColumn<QString>("refused");
        // The queries run in the order of the rows and stop at the first refusal. Refused
        // information therefore leaves 1, the abilities alone, and refused rights leave 2.
        QTest::addColumn<int>("known"); // of abilities, information and rights
        QTest::newRow("connection") << "Open" << 0;
        QTest::newRow("abilities") << "GetAbilityFunctionOption" << 0;
        QTest::newRow("information") << "GetDeviceInfo" << 1;
        QTest::newRow("rights") << "GetUserAuth" << 2;
    }
    void reportsRefusedQueries()
    {
        QFETCH(QString, refused);
        // The refusal is used up by one call, so the repeated start-up further down succeeds.
        device->fail(refused.toLatin1().constData());
        logIn(loginRecord());
        QCOMPARE(failures.load(), 1);
        const DeviceContext& context = deviceContext();
        QTEST(context.abilityValid + context.deviceInfoValid + context.userAuthValid, "known");

        // The next start-up repeats the record and begins anew.
        initRemoteConfig(nullptr);
        // No event has run since the call, so the old answers must be dropped within it and not
        // when the new ones arrive.
        QVERIFY(!deviceContext().abilityValid);
        QTRY_COMPARE(successes.load(), 1);
    }

    void countsOfABrokenDeviceAreBounded()
    {
        auto info = device->stored<CJTDeviceInfo>(JTDeviceIoCode::GetDeviceInfo);
        // A negative count becomes 0, and the largest int is cut so that the total is 1024. Code
        // that loops over the channels or reserves room for them relies on such a limit.
        info.analogChannelCount = -1;
        info.digitalChannelCount = std::numeric_limits<int>::max();
        device->put(JTDeviceIoCode::GetDeviceInfo, info);
        logIn(loginRecord());
        QCOMPARE(deviceContext().deviceInfo.analogChannelCount, 0);
        QCOMPARE(deviceContext().deviceInfo.channelCount(), 1024);
    }

    void reportsOnlyTheLastOfOverlappingStartUps()
    {
        // The answer takes 150 ms and the next login follows after 20, so each of the first three
        // start-ups is overtaken while it runs.
        device->delay(JTDeviceIoCode::GetDeviceInfo, 150);
        const LoginRecord record = loginRecord();
        for (int i = 0; i < 4; ++i) {
            QVERIFY(initRemoteConfig(&record));
            QTest::qWait(20);
        }
        QTRY_COMPARE(successes.load(), 1);
        // One that was replaced at once has opened nothing.
        QTRY_COMPARE(device->calls("Close").size(), device->calls("Open").size() - 1);
        // Longer than the delay of the query, so an outcome that an overtaken start-up still
        // wanted to report would have arrived by now.
        QTest::qWait(200);
        QCOMPARE(outcomes(), 1);
    }

    void callbackMayWaitForThePanel()
    {
        RemoteConfigSetCallback([](quint64 user, int, int, qint64, qint64) {
            auto* test = reinterpret_cast<TestShell*>(user);
            // Blocks the callback's thread until the panel's thread has run the call. This works
            // only if the panel's thread isn't itself waiting for the callback; otherwise both
            // would stand still.
            QMetaObject::invokeMethod(test, [] { RemoteConfigShow(); }, Qt::BlockingQueuedConnection);
            ++successes;
        }, quint64(this));
        const LoginRecord record = loginRecord();
        initRemoteConfig(&record);
        QTRY_COMPARE(successes.load(), 1);
        QVERIFY(currentPage(panel));
    }

    // The callback waits for the user interface, which is about to do something else.
    void clientActsWhileTheCallbackWaits_data()
    {
        QTest::addColumn<bool>("closes");
        QTest::newRow("starts anew") << false;
        QTest::newRow("closes the device") << true;
    }
    void clientActsWhileTheCallbackWaits()
    {
        QFETCH(bool, closes);
        // Static, so the lambda can use it without a capture; it therefore keeps its value between
        // the rows and is set back for each.
        static std::atomic<int> called;
        called = 0;
        RemoteConfigSetCallback([](quint64 user, int, int, qint64, qint64) {
            ++called;
            QMetaObject::invokeMethod(reinterpret_cast<QObject*>(user), [] { RemoteConfigShow(); },
                                      Qt::BlockingQueuedConnection);
            ++successes;
        }, quint64(this));
        const LoginRecord record = loginRecord();
        initRemoteConfig(&record);
        // Sleeps on purpose without running events: the call queued by the callback stays pending,
        // and the client acts while the other thread is still blocked.
        while (called == 0)
            QThread::msleep(1);
        if (closes)
            RemoteConfigDeviceClose();
        else
            initRemoteConfig(&record);
        // The callback that was waiting finishes in both cases. A new start brings a second one,
        // whereas after closing the late RemoteConfigShow must not open a page.
        QTRY_COMPARE(successes.load(), closes ? 1 : 2);
        QTRY_COMPARE(bool(currentPage(panel)), !closes);
    }

    void devicesThatAllowOneLoginMeetOne_data()
    {
        QTest::addColumn<bool>("connected");
        QTest::addColumn<bool>("closes");
        QTest::addColumn<int>("lateOrderMs"); // which the closing waits for
        for (const bool connected : {false, true}) {
            const char* state = connected ? "connected" : "connecting";
            QTest::addRow("starts anew while %s", state) << connected << false << 0;
            QTest::addRow("closes while %s", state) << connected << true << 0;
        }
        QTest::newRow("starts anew while a camera is stopped") << true << false << 100;
        QTest::newRow("closes while a camera is stopped") << true << true << 100;
    }
    void devicesThatAllowOneLoginMeetOne()
    {
        QFETCH(bool, connected);
        QFETCH(bool, closes);
        std::atomic<int> opened{0};
        device->handle("Open", [&](const DeviceCall&, IJTConfig*, IJTConfig*) {
            // Plays a device with a single login. The old value of opened is the number of earlier
            // attempts, so the first Open needs no Close, the second needs one, and a login that
            // comes before the other's end gets -5.
            const bool isFree = opened++ == int(device->calls("Close").size());
            // Makes connecting last long enough for the client to act in the middle of it.
            QThread::msleep(100);
            return isFree ? DeviceResult::Ok : -5;
        });
        device->delay(JTDeviceIoCode::GetUserAccount, 200);
        const LoginRecord record = loginRecord();
        initRemoteConfig(&record);
        // Waits for the state that the row names: either the connection stands and the first query
        // is running, or Open has merely begun.
        QTRY_VERIFY(connected ? !device->calls(JTDeviceIoCode::GetUserAccount).empty() : opened > 0);
        QFETCH(int, lateOrderMs);
        if (lateOrderMs)
            lateOrders().start([=] { QThread::msleep(lateOrderMs); });
        if (closes)
            RemoteConfigDeviceClose();
        initRemoteConfig(&record);
        // The start-up that was replaced or closed reports nothing; the single outcome is that of
        // the last login, and it succeeds only if its Open came after the Close.
        QTRY_COMPARE(outcomes(), 1);
        QCOMPARE(successes.load(), 1);
    }

    void anotherDeviceIsNotWaitedFor()
    {
        device->handle("Open", [](const DeviceCall& call, IJTConfig*, IJTConfig*) {
            // The device at port 9000 needs a second to open, the other one no time at all.
            QThread::msleep(call.sent<LoginOrder>().url.text().endsWith(":9000") ? 1000 : 0);
            return DeviceResult::Ok;
        });
        const LoginRecord slow = loginRecord("bavo://admin@10.0.0.1:9000");
        const LoginRecord quick = loginRecord("bavo://admin@10.0.0.1:9001");
        initRemoteConfig(&slow);
        QTest::qWait(20);
        initRemoteConfig(&quick);
        // The limit of 800 ms lies below the second that the slow device takes, so a login that
        // queued behind it would miss it.
        QTRY_COMPARE_WITH_TIMEOUT(successes.load(), 1, 800);
    }

    void closesOnlyItsOwnConnection()
    {
        LoginRecord record = loginRecord();
        // The client opens this connection itself and passes its handle in the record; the panel
        // has to use it instead of opening another.
        JTDeviceOpen(&record.deviceHandle, CJTUrl(), {}, {});
        device->clearCalls();
        logIn(record);
        logIn(record);
        QVERIFY(device->calls("Open").empty());
        delete panel;
        // Deleting the panel leaves the client's connection open, whereas the explicit
        // RemoteConfigDeviceClose below ends it.
        QVERIFY(device->isOpen(record.deviceHandle));

        panel = CreateRemoteConfigWidget();
        RemoteConfigSetCallback(countOutcome, 42);
        logIn(record);
        RemoteConfigDeviceClose();
        QVERIFY(!device->isOpen(record.deviceHandle));

        // The record still names the connection, which is gone.
        const int before = successes;
        initRemoteConfig(nullptr);
        QTRY_COMPARE(successes.load(), before + 1);
    }

    void closingStopsARunningStartUp()
    {
        LoginRecord record = loginRecord();
        JTDeviceOpen(&record.deviceHandle, CJTUrl(), {}, {});
        // Keeps the query running for 400 ms, so the closing falls in the middle of it.
        device->delay(JTDeviceIoCode::GetUserAccount, 400);
        initRemoteConfig(&record);
        QTRY_VERIFY(!device->calls(JTDeviceIoCode::GetUserAccount).empty());
        RemoteConfigDeviceClose();
        QTRY_VERIFY(!device->isOpen(record.deviceHandle));
        QTest::qWait(100);
        // Close must be the last call: a start-up that went on after its query would have asked
        // the next question on a closed connection. It doesn't report an outcome either.
        QCOMPARE(device->calls().back().name, QString("Close"));
        QCOMPARE(outcomes(), 0);
    }

    void asksAWebDeviceLess()
    {
        logIn(loginRecord("https://admin@192.168.1.110"));
        QCOMPARE(names(device->calls()).mid(0, 2), QStringList({"Open", "GetUserAccount"}));
        QVERIFY(deviceContext().deviceInfo.isCamera());
        openPage(150);
        // isHidden asks for the button's own state; isVisible would also be false if merely a
        // parent were not shown.
        QVERIFY(currentPage(panel)->findChild<QWidget*>("Button_Save")->isHidden());
        openPage(9);
        // No translator is installed, so the tree shows the text keys.
        QCOMPARE(panel->findChild<QTreeWidget*>("treeWidgetCfg")->currentItem()->text(0), QString("ugm_authdisp.EncodeConfig"));
    }

    void theTreeMarksThePageInEachLanguage()
    {
        logIn(loginRecord());
        openPage(9);
        // Sent by hand, as Qt would do after a change of translator. The panel sets its texts
        // anew, and the mark on the open page has to survive that.
        QEvent change(QEvent::LanguageChange);
        QCoreApplication::sendEvent(panel, &change);
        const auto* tree = panel->findChild<QTreeWidget*>("treeWidgetCfg");
        QVERIFY(tree->currentItem());
        QCOMPARE(tree->currentItem()->text(0), QString("ugm_authdisp.EncodeConfig"));
    }

    void findsTheUserInTheUrl_data()
    {
        QTest::addColumn<QString>("url");
        QTest::addColumn<QString>("user");
        QTest::newRow("user part") << "bavo://admin:pw@10.0.0.1:9000" << "admin";
        QTest::newRow("none") << "bavo://10.0.0.1" << "";
        // The name in the authentication part takes precedence over the one before the @, and it
        // ends at the next & or, as in the last row, at the slash.
        QTest::newRow("authentication") << "bavo://x@host/authen=guard&key=1/cloudid=7" << "guard";
        QTest::newRow("without parameters") << "bavo://host/authen=guard/cloudid=7" << "guard";
    }
    void findsTheUserInTheUrl()
    {
        QFETCH(QString, url);
        QTEST(userOfUrl(url), "user");
    }

    void pageFollowsTheNewLogin()
    {
        const BoxAnswers boxes;
        logIn(loginRecord());
        openPage(150);
        const QPointer<CommonWidget> page = currentPage(panel);
        const LoginRecord other = loginRecord("bavo://guard@10.0.0.9");
        initRemoteConfig(&other);
        // The old page loses its handle within the call, before the new login has finished, so
        // nothing it does meanwhile can reach a device.
        QVERIFY(!page->deviceHandle);
        QTRY_COMPARE(successes.load(), 2);
        QTRY_VERIFY(panel->findChild<QWidget*>("treeWidgetCfg")->isEnabled());
        // The page opens for the second device but can't read its settings, so it has none of that
        // device's values to save.
        device->fail(JTDeviceIoCode::GetNetCfg);
        openPage(150);
        QVERIFY(device->isOpen(currentPage(panel)->deviceHandle.number()));
        QCOMPARE(boundedText(currentPage(panel)->loginRecord.url), QString("bavo://guard@10.0.0.9"));
        // What the page has read of the first device must not reach the second.
        saveNewPort(currentPage(panel));
        QVERIFY(device->calls(JTDeviceIoCode::SetNetCfg).empty());
    }

    void withoutDeviceNothingIsSent_data()
    {
        QTest::addColumn<QString>("refused");
        QTest::newRow("closed") << "";
        QTest::newRow("new login without connection") << "Open";
        QTest::newRow("new login without rights") << "GetUserAuth";
    }
    void withoutDeviceNothingIsSent()
    {
        QFETCH(QString, refused);
        const BoxAnswers boxes;
        logIn(loginRecord());
        constexpr int encodeSmart = 194; // speaks CGI only
        QVERIFY(openPage(encodeSmart));
        // Closing removes the page at once. After a failed login the old page stays on screen, and
        // the block below then tries what a user could still do with it.
        if (refused.isEmpty()) {
            RemoteConfigDeviceClose();
            QVERIFY(!currentPage(panel));
        } else {
            device->fail(refused.toLatin1().constData());
            initRemoteConfig(nullptr);
            QTRY_COMPARE(failures.load(), 1);
            // The count rises on the callback's thread; the panel may still have events to handle
            // before it knows of the failure.
            QCoreApplication::processEvents();
        }
        device->clearCalls();

        if (CommonWidget* page = currentPage(panel)) {
            page->refreshData();
            page->showChannel(1);
            page->findChild<QAbstractButton*>("btnSave")->click();
            QVERIFY(!page->hostPage(150, 0));
        }
        // Neither the page for CGI nor the others may open, and the attempt itself must not send
        // anything.
        for (const int id : {encodeSmart, 150, 160})
            QVERIFY(!openPage(id));
        QCOMPARE(names(device->calls()), QStringList());
    }

    // What the client does in the middle of a page's work, from the slot of its notice or while
    // one of its questions is open. The sanitizers watch the rest.
    void clientActsInsideThePage_data()
    {
        QTest::addColumn<int>("action");
        QTest::addColumn<bool>("hosted");
        for (const bool hosted : {false, true}) {
            const char* page = hosted ? "hosted page" : "page";
            QTest::addRow("closes the device, %s", page) << 0 << hosted;
            QTest::addRow("shows the panel again, %s", page) << 1 << hosted;
            QTest::addRow("starts anew, %s", page) << 2 << hosted;
            QTest::addRow("destroys the panel, %s", page) << 3 << hosted;
            QTest::addRow("ends the page alone, %s", page) << 4 << hosted;
        }
    }
    void clientActsInsideThePage()
    {
        QFETCH(int, action);
        QFETCH(bool, hosted);
        QPointer<CommonWidget> page;
        // Captures by reference, so it acts on the panel and the page of the moment at which it
        // runs; both are replaced halfway through the test.
        const auto act = [&] {
            switch (action) {
            case 0: RemoteConfigDeviceClose(); break;
            case 1: RemoteConfigShow(); break;
            case 2: initRemoteConfig(nullptr); break;
            case 3: delete panel; break;
            case 4: page->retire(); break;
            }
        };

        logIn(loginRecord());
        page = openTcpIp(hosted);
        // Its code may be on the stack below any event loop that the client runs in its slot.
        connect(panel, &remoteConfigWidget::configReboot, this, [&] {
            QTimer::singleShot(0, this, act);
            QTest::qWait(20);
        });
        setBoxResponder([](const BoxRequest&) { return QMessageBox::Yes; });
        bool notified = false;
        // Connected second, so it runs after the slot above. If that one destroys the panel, this
        // one is never reached, which is why a missing panel is accepted below.
        connect(panel, &remoteConfigWidget::configReboot, this, [&] { notified = true; });
        saveNewPort(page);
        QVERIFY(notified || !panel);
        // A new start keeps the open page; the other four actions end it, if not at once then from
        // the event loop.
        if (action != 2)
            QTRY_VERIFY(!page);

        if (!panel) {
            panel = CreateRemoteConfigWidget();
            RemoteConfigSetCallback(countOutcome, 42);
        }
        // Removes both slots, so the second half isn't disturbed by the action of the first.
        panel->disconnect(this);
        logIn(loginRecord());
        page = openTcpIp(hosted);
        const QPointer<CommonWidget> outermost = currentPage(panel);
        setBoxResponder(nullptr); // a real question, open until the page ends it
        device->clearCalls();
        // Fires inside the event loop of the question that the click below opens. Where the page
        // hasn't ended its question by itself, the box is rejected here, as the click could not
        // return otherwise.
        QTimer::singleShot(20, this, [&] {
            QVERIFY(QApplication::activeModalWidget());
            act();
            if (auto* box = qobject_cast<QDialog*>(QApplication::activeModalWidget()))
                box->reject();
        });
        page->findChild<QLineEdit*>("LineEdit_HttpPort")->setText("8081");
        page->findChild<QAbstractButton*>("Button_Save")->click();
        if (action != 2)
            QTRY_VERIFY(!page);
        // The outer page survives in two cases: after a new start, and when only its guest is
        // ended. In the remaining ones it must be gone.
        QCOMPARE(outermost.isNull(), action != 2 && !(hosted && action == 4));
        QVERIFY(device->calls(JTDeviceIoCode::SetNetCfg).empty());
    }

    void groupsOpenAndCloseByClick()
    {
        logIn(loginRecord());
        auto* tree = panel->findChild<QTreeWidget*>("treeWidgetCfg");
        QTreeWidgetItem* group = tree->topLevelItem(1);
        const QPoint at = tree->visualItemRect(group).center();
        const auto click = [&] { QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, at); };
        click();
        QVERIFY(!group->isExpanded());
        click();
        QVERIFY(group->isExpanded());
        // A double click is one click and its echo.
        click();
        // The click before it has closed the group. The double click at the same place must not
        // open it again, and the next single click must work as usual.
        QTest::mouseDClick(tree->viewport(), Qt::LeftButton, {}, at);
        QVERIFY(!group->isExpanded());
        click();
        QVERIFY(group->isExpanded());

        // No click follows a double click of another button: the next key is not its echo.
        QTest::mouseDClick(tree->viewport(), Qt::RightButton, {}, at);
        // Selects the entry without the mouse, so Return is the first input after the double
        // click; the page has to open from it.
        tree->setCurrentItem(group->child(0));
        QTest::keyClick(tree, Qt::Key_Return);
        QTRY_COMPARE(currentPage(panel)->metaObject()->className(), "TcpIp");
    }

    // The page that the user clicks asks a question, and the client does not wait for the answer.
    void clientActsWhileAClickedPageAsks_data()
    {
        QTest::addColumn<int>("action");
        QTest::addColumn<bool>("byKey");
        for (const bool byKey : {false, true}) {
            const char* way = byKey ? "key" : "click";
            QTest::addRow("closes the device, %s", way) << 0 << byKey;
            QTest::addRow("shows the panel again, %s", way) << 1 << byKey;
            QTest::addRow("destroys the panel, %s", way) << 2 << byKey;
        }
    }
    void clientActsWhileAClickedPageAsks()
    {
        QFETCH(int, action);
        QFETCH(bool, byKey);
        device->handle(CgiItem::FaceDatabaseVersionCheck, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            // With this answer the page asks its question on opening; asked is checked at the end,
            // so the test can't pass without one.
            dynamic_cast<FaceVersionCheck&>(*out).answer = 0;
            return DeviceResult::Ok;
        });
        logIn(loginRecord());
        // Tall enough to give the tree room, as the click needs the entry at a visible place.
        panel->resize(1100, 1600);
        auto* tree = panel->findChild<QTreeWidget*>("treeWidgetCfg");
        // The pattern matches each entry at any depth. The page is then found by the number stored
        // with it, which doesn't depend on the language.
        const auto items = tree->findItems("*", Qt::MatchWildcard | Qt::MatchRecursive);
        const auto item = std::find_if(items.begin(), items.end(), [](const QTreeWidgetItem* each) {
            return each->data(0, Qt::UserRole) == faceDatabasePage;
        });
        QVERIFY(item != items.end());
        tree->scrollToItem(*item);
        if (byKey) {
            tree->setFocus();
            tree->setCurrentItem(*item);
            QTest::keyClick(tree, Qt::Key_Return);
        } else {
            QTest::mouseClick(tree->viewport(), Qt::LeftButton, {}, tree->visualItemRect(*item).center());
        }
        bool asked = false;
        // Started after the click has returned, so the page must open later from the event loop.
        // If it opened within the click, its question would block the test before this timer
        // existed.
        QTimer::singleShot(50, this, [&] {
            asked = QApplication::activeModalWidget();
            switch (action) {
            case 0: RemoteConfigDeviceClose(); break;
            case 1: RemoteConfigShow(); break;
            case 2: delete panel; break;
            }
            if (auto* box = qobject_cast<QDialog*>(QApplication::activeModalWidget()))
                box->reject();
        });
        // Runs the event loop for 100 ms, twice the timer's 50, so the question opens and the
        // action falls into it.
        QTest::qWait(100);
        QVERIFY(asked);
    }
};

QTEST_MAIN(TestShell)
#include "test_shell.moc"
