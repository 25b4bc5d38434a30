/*
 * Checks how a page refuses or confirms switching on a smart function while others run on the
 * channel. The pure functions faceConflicts and mutexConflicts are called directly with tables of
 * running functions, while Page drives the checks that read the device and open boxes. A simulated
 * device supplies the answers, and the boxes' texts are recorded and compared. The backend and the
 * device context are shared by the whole program, so cleanup resets both after each test. A test
 * sets its backend before it builds a Page.
 */
#include "page/smartchecks.h"
#include "platform/cgi/session.h"
#include "tests/support.h"

#include <QTranslator>

namespace {

using R = SmartReject;

// Makes the inherited checks callable from the tests and counts how often a refusal makes the page
// read its data again.
class Page : public CommonWidget {
public:
    Page()
    {
        deviceHandle = 1; // without a device nothing is asked
        loginRecord = ::loginRecord();
    }
    // Reads nothing, it just counts, so a test can tell whether a refusal would have thrown away
    // what the user had entered.
    void refreshData() override { ++refreshes; }

    using CommonWidget::checkFaceSmartReject;
    using CommonWidget::checkSmartMutex;
    using CommonWidget::checkSmartPlan;

    int refreshes = 0;
};

// Shows how texts are put together.
class Texts : public QTranslator {
public:
    // Installed for as long as the object lives, because QTranslator takes itself out of the
    // application when it is destroyed. A test keeps it as a local variable for this reason.
    Texts() { QCoreApplication::installTranslator(this); }
    // A QTranslator that has loaded no file counts as empty. This one makes its texts up in
    // translate(), so it has to say that it holds some.
    bool isEmpty() const override { return false; }
    QString translate(const char*, const char* key, const char*, int) const override
    {
        // Drops the number before the first underscore, so a key such as "K8540_SmartMutex"
        // becomes "SmartMutex".
        const QString name = QString(key).section('_', 1);
        // Plain names are shown as they are. Of the plan texts, number 3 takes one argument and
        // ends with "!", the others take two, as in "title: functions". The different patterns let
        // a test see which text was chosen and in what order its arguments were put in.
        return !name.startsWith("SmartPlanTips") ? name : name == "SmartPlanTips3" ? "%1!" : "%1: %2";
    }
};

}

class TestSmartChecks : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void cleanup()
    {
        // Both are global, so without this the next test would start with the device and abilities
        // of the last one.
        setDeviceBackend(nullptr);
        deviceContext() = {};
    }

    void findsConflicts_data()
    {
        QTest::addColumn<int>("kind");
        QTest::addColumn<int>("running");
        QTest::addColumn<QString>("face");   // what the face check says
        QTest::addColumn<QString>("classA"); // what the exclusion check says where only one class counts
        QTest::addColumn<QString>("classB");
        // One row gives the function to enable, the bits of those already running, and the
        // expected text for each of the three checks. An empty text means that no conflict is
        // reported.
        const auto row = [](const char* name, int kind, int running, const char* face, const char* a, const char* b) {
            QTest::newRow(name) << kind << running << face << a << b;
        };
        const char* const checkFace = "K8555_CheckFace";
        const char* const checkBody = "K8556_CheckPedsVehi";
        const char* const mutex = "K8540_SmartMutex";
        const char* const second = "K8557_SmartReject2";
        // Kind -1 stands for no function being enabled, so even with all bits of the running
        // functions set there is no conflict.
        row("nothing enabled", -1, ~0, "", "", "");
        row("nothing running", 0, 0, "", "", "");
        row("0 beside face", 0, R::Face, "", "", "");
        // The classes can differ: body running beside kind 0 is a conflict for class A and none
        // for class B, while rules beside kind 0 are a conflict for both.
        row("0 beside body", 0, R::Body, checkFace, mutex, "");
        row("0 beside vehicle", 0, R::Vehicle, checkFace, "", "");
        row("0 beside pass line", 0, R::PassLine, "", "", "");
        row("0 beside rules", 0, R::SmartRules, "", mutex, second);
        row("1 beside face", 1, R::Face, checkBody, "", "");
        row("1 beside body", 1, R::Body, "", mutex, "");
        row("1 beside pass line", 1, R::PassLine, "", mutex, second);
        row("1 beside rules", 1, R::SmartRules, "", "", "");
        row("2 beside face", 2, R::Face, checkBody, "", "");
        row("2 beside pass line", 2, R::PassLine, "", mutex, "");
        row("2 beside rules", 2, R::SmartRules, "", mutex, "");
    }
    void findsConflicts()
    {
        QFETCH(int, kind);
        QFETCH(int, running);
        QFETCH(QString, classA);
        QFETCH(QString, classB);
        // Runs one conflict function in three situations: for a default context with just the
        // given classes, for a camera without the option, and for the same camera with it. The
        // first and the last must agree, and the middle one must report nothing. A broken
        // expectation comes back as a text that no row expects, so the comparison at the caller
        // fails and says why.
        const auto texts = [&](auto conflicts, quint32 classes, FunctionOption option) {
            SmartReject channel;
            channel.activeFunctions = quint32(running);
            channel.rejectClasses = classes;
            const QString recorder = conflicts(kind, channel, DeviceContext()).join(' ');
            DeviceContext camera;
            camera.deviceInfo.deviceType = CJTDeviceInfo::Camera;
            camera.abilityValid = true;
            // With all class bits set, a camera judged by these bits would report conflicts here.
            // An empty result shows that it goes by its own ability option instead.
            channel.rejectClasses = ~quint32(0);
            if (!conflicts(kind, channel, camera).isEmpty())
                return QString("without the option");
            camera.ability.functions.set(option);
            // All class bits are still set, yet the camera has one option, so it must find exactly
            // what the recorder found with one class.
            return conflicts(kind, channel, camera).join(' ') == recorder ? recorder : QString("differs on cameras");
        };
        QTEST(texts(faceConflicts, R::FaceClass, FunctionOption::CameraFaceCheck), "face");
        QCOMPARE(texts(mutexConflicts, R::ClassA, FunctionOption::CameraExclusionA), classA);
        QCOMPARE(texts(mutexConflicts, R::ClassB, FunctionOption::CameraExclusionB), classB);

        SmartReject both;
        both.activeFunctions = quint32(running);
        both.rejectClasses = R::ClassA | R::ClassB;
        // With both classes set, a conflict in one of them is enough to give both texts. In the
        // row "0 beside body" class B alone reports nothing, and still both are expected.
        const bool any = !classA.isEmpty() || !classB.isEmpty();
        QCOMPARE(mutexConflicts(kind, both, {}),
                 any ? QStringList({"K8540_SmartMutex", "K8557_SmartReject2"}) : QStringList());
    }

    void refusesAndLeavesTheEdits()
    {
        const auto device = SimulatedDevice::recorder();
        setDeviceBackend(device);
        SmartReject running;
        running.rejectClasses = ~quint32(0);
        // Vehicle makes the face check refuse kind 0, and pass line makes the exclusion check
        // refuse kind 1. The face check lets kind 1 through.
        running.activeFunctions = R::Vehicle | R::PassLine;
        device->put(CgiItem::SmartReject, 3, running);

        const BoxAnswers boxes;
        Page page;
        QVERIFY(page.checkFaceSmartReject(-1, 3) && page.checkSmartMutex(-1, 3));
        // For kind -1 the answer is known beforehand, so the page must not ask the device at all.
        QCOMPARE(device->calls().size(), std::size_t(0));
        QVERIFY(page.checkFaceSmartReject(1, 3));
        QVERIFY(!page.checkFaceSmartReject(0, 3));
        // The exclusion refusal opens two boxes, one for each text, which together with the face
        // check makes three.
        QVERIFY(!page.checkSmartMutex(1, 3));
        QVERIFY2(page.refreshes == 0, "the user's edits wait for what he does about it");
        QCOMPARE(boxes.texts, QStringList({"K8555_CheckFace", "K8540_SmartMutex", "K8557_SmartReject2"}));
        // A device that cannot tell what is running does not block the user: the check passes
        // although the last reading showed a conflict.
        device->fail(CgiItem::SmartReject);
        QVERIFY(page.checkSmartMutex(1, 3));
    }

    void endsInsideARefusal()
    {
        const auto device = SimulatedDevice::recorder();
        setDeviceBackend(device);
        // With all bits set both exclusion texts are due, so a second box would follow if the page
        // did not notice its end during the first.
        SmartReject running;
        running.rejectClasses = running.activeFunctions = ~quint32(0);
        device->put(CgiItem::SmartReject, 0, running);
        // A guarded pointer, because the page is deleted by its own retirement and the last line
        // waits to see it gone.
        QPointer<Page> page = new Page;
        int asked = 0;
        setBoxResponder([&](const BoxRequest&) {
            ++asked;
            // Ends the page while its box is still open, in the middle of checkSmartMutex. The
            // page must still refuse, ask no second time and not refresh. The object itself has to
            // outlive the call, as its counter is read afterwards.
            page->retire();
            return QMessageBox::Yes;
        });
        QVERIFY(!page->checkSmartMutex(1, 0));
        QCOMPARE(page->refreshes, 0);
        QCOMPARE(asked, 1);
        // The responder holds references to local variables, so it goes before they do.
        setBoxResponder(nullptr);
        // Deletion needs the event loop, which the waiting macro keeps running.
        QTRY_VERIFY(!page);
    }

    void asksBeforeItSwitchesOff_data()
    {
        QTest::addColumn<int>("kind");
        QTest::addColumn<int>("conflict");
        QTest::addColumn<bool>("restart");
        QTest::addColumn<bool>("motion");
        QTest::addColumn<QString>("question");
        const auto row = [](const char* name, int kind, int conflict, bool restart, bool motion, const char* question) {
            QTest::newRow(name) << kind << conflict << restart << motion << question;
        };
        row("nothing", 0, 0, false, false, "");
        // The title contains "%1" on purpose. If title and names were put in one after the other,
        // the second would land inside the title, giving "Heat Heatmap map: %2" instead of "Heat
        // %1 map: Heatmap".
        row("function", 1, 15, false, false, "Heat %1 map: Heatmap");
        // A restart is needed here as well, but the text that names the functions goes before the
        // one that only mentions the restart.
        row("group", 3, 19, true, false, "Heat %1 map: PeopleCounting");
        // One conflict number can stand for two names, which are joined by a comma.
        row("perimeter", 1, 19, false, false, "Heat %1 map: Perimeter,SmartMotionDetection");
        row("function and motion", 1, 15, false, true, "Heat %1 map: Heatmap,MotionDetection");
        row("motion", 0, 0, false, true, "Heat %1 map: MotionDetection");
        // Conflict 4 already is motion detection, and the motion flag adds the same name again; it
        // must be listed once.
        row("motion twice", 1, 4, false, true, "Heat %1 map: MotionDetection");
        row("restart", 0, 0, true, false, "Heat %1 map!");
        // A number or group that has no name of its own falls back to SmartEvent, so the user is
        // still asked.
        row("unknown function", 1, 18, false, false, "Heat %1 map: SmartEvent");
        row("unknown group", 7, 19, false, false, "Heat %1 map: SmartEvent");
    }
    void asksBeforeItSwitchesOff()
    {
        QFETCH(int, kind);
        QFETCH(int, conflict);
        QFETCH(bool, restart);
        QFETCH(bool, motion);
        QFETCH(QString, question);
        const Texts texts;
        const auto device = SimulatedDevice::recorder();
        setDeviceBackend(device);
        SmartExclude exclude;
        exclude.functions[SmartFunction::Parking] = {kind, conflict, restart};
        device->put(CgiItem::SmartExclude, 2, exclude);
        CgiSession session;
        session.ensureOpen(loginRecord().cgiConnection);

        Page page;
        BoxAnswers boxes;
        const auto check = [&] {
            // Starts as the opposite of what is expected. If the check forgets to set it, the
            // values differ and the result becomes 100, which no comparison accepts.
            bool needsRestart = !restart;
            const int result =
                page.checkSmartPlan(session, "Heat %1 map", 2, SmartFunction::Parking, needsRestart, motion);
            return needsRestart == restart ? result : 100;
        };
        QCOMPARE(check(), 0);
        // Joining with "|" would make a second question visible, as no expected text contains that
        // sign.
        QCOMPARE(boxes.texts.join('|'), question);
        boxes.answer = QMessageBox::Cancel;
        // Cancelling gives -3, but where there was nothing to ask the check still passes with 0.
        QCOMPARE(check(), question.isEmpty() ? 0 : -3);
    }

    void refusesWithoutTables_data()
    {
        QTest::addColumn<int>("result");
        QTest::addColumn<QString>("text");
        QTest::newRow("no reason") << -1 << "";
        QTest::newRow("face") << -2 << "K8555_CheckFace";
        QTest::newRow("body or vehicle") << -3 << "K8556_CheckPedsVehi";
        QTest::newRow("exclusion") << -4 << "K8540_SmartMutex";
        QTest::newRow("second exclusion") << -5 << "K8557_SmartReject2";
        QTest::newRow("another code") << 17 << "";
    }
    void refusesWithoutTables()
    {
        QFETCH(int, result);
        const auto device = SimulatedDevice::recorder();
        setDeviceBackend(device);
        Page page;
        const BoxAnswers boxes;
        const auto check = [&page](CgiSession& session) {
            bool needsRestart = true;
            return page.checkSmartPlan(session, "", 0, SmartFunction::FaceDetection, needsRestart, false);
        };
        CgiSession session;
        // The session is not open yet, so the check must refuse without a text and without reading
        // a table.
        QCOMPARE(check(session), -1);
        session.ensureOpen(loginRecord().cgiConnection);
        // Failing to read the plan refuses silently, whatever the code, as the empty list of boxes
        // shows.
        device->fail(CgiItem::SmartPlan, result);
        QCOMPARE(check(session), -1);
        QCOMPARE(boxes.texts, QStringList());
        // The same code now comes from the exclusion table, and there it chooses the text: -2
        // gives the face text, -5 the second exclusion, and -1 or 17 none. The page's own result
        // stays -1 in each row.
        device->fail(CgiItem::SmartExclude, result);
        QCOMPARE(check(session), -1);
        QTEST(boxes.texts.join('|'), "text");
    }
};

QTEST_MAIN(TestSmartChecks)
#include "test_smartchecks.moc"
