/*
 * Drives the cloud page of a simulated recorder: what it shows of the cloud ID and the connection
 * state, which addresses a client's settings hide, and how accounts are unlinked in the dialog
 * opened from it. Codes are scanned back from the rendered labels, and message boxes are answered
 * by the test, which records their texts. The dialog holds up the click that opens it, so work in
 * it is queued beforehand.
 */
#include "platform/config/network.h"
#include "tests/support.h"

#include <QLabel>
#include <QPushButton>
#include <QTableWidget>

#include <ZXing/ReadBarcode.h>

namespace {

constexpr int cloudPage = 109;

CJTCloudCfg cloudOf(const SimulatedDevice& device)
{
    return device.stored<CJTCloudCfg>(JTDeviceIoCode::GetCloudCfg);
}

// Reads the code from the pixels the widget paints, so scaling and styling count too. The view
// refers to the memory of seen, which has to stay alive, and bytesPerLine is passed because QImage
// pads its rows to 4 bytes: a width of 101 takes 104.
QString scan(QWidget* widget)
{
    const QImage seen = widget->grab().toImage().convertToFormat(QImage::Format_Grayscale8);
    const ZXing::ImageView view(seen.constBits(), seen.width(), seen.height(), ZXing::ImageFormat::Lum,
                                seen.bytesPerLine());
    return QString::fromStdWString(ZXing::ReadBarcode(view).text());
}

// Opens the dialog with the accounts, has the user do something there, and closes it.
void withAccounts(const OpenPage& open, const std::function<void(QDialog&)>& use)
{
    // Armed before the click, which returns only after the dialog is closed; that is also why the
    // captured references are still valid when the timer fires. The dialog must exist by then, 50
    // ms later.
    QTimer::singleShot(50, open.page, [&] {
        auto* dialog = open.page->findChild<QDialog*>("DialogCloudAccount");
        use(*dialog);
        dialog->reject();
    });
    open.find<QPushButton>("pushButton")->click();
}

}

class TestCloud : public QObject {
    Q_OBJECT

private Q_SLOTS:
    void showsTheCloudId_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<QStringList>("continuations"); // of the ID, and the web, iPhone and Android addresses
        QTest::addColumn<QString>("id");
        QTest::addColumn<QString>("code");
        QTest::addColumn<QString>("scanned");
        const QString x(300, 'x');
        // One single space parts the ID from the code; with three words or two spaces the whole
        // text is the ID. The scanned text keeps its outer spaces although the label drops them.
        QTest::newRow("with code") << "AB12 XY7Z" << QStringList() << "AB12" << "XY7Z" << "AB12 XY7Z";
        QTest::newRow("spaces around") << " AB12 " << QStringList() << "AB12" << "" << " AB12 ";
        QTest::newRow("three words") << "A B C" << QStringList() << "A B C" << "" << "A B C";
        QTest::newRow("two spaces") << "A  B" << QStringList() << "A  B" << "" << "A  B";
        QTest::newRow("markup") << "<b>A</b>" << QStringList() << "<b>A</b>" << "" << "<b>A</b>";
        QTest::newRow("braces") << "A B" << QStringList{"{x}", "y}"} << "A" << "B" << "{x}";
        // An opening brace in the first continuation replaces the text in the code, and the pieces
        // are joined up to the closing brace: {x and y} give {xy}, without z. Unclosed, all four
        // are used, in the next row 1 + 3 * 300 + 1 = 902 characters.
        QTest::newRow("braces over two") << "A B" << QStringList{"{x", "y}", "z"} << "A" << "B" << "{xy}";
        QTest::newRow("braces not closed") << "A" << QStringList{"{" + x, x, x, "z"} << "A" << ""
                                           << "{" + x + x + x + "z";
        QTest::newRow("no braces") << "A B" << QStringList{"x", "y}"} << "A" << "B" << "A B";
    }
    void showsTheCloudId()
    {
        QFETCH(QString, text);
        QFETCH(QStringList, continuations);
        QFETCH(QString, code);
        const auto device = SimulatedDevice::recorder();
        CJTCloudCfg cloud = cloudOf(*device);
        cloud.cloudId = {text, continuations.value(0)};
        cloud.webAddress.continuation = continuations.value(1);
        cloud.iphoneAddress.continuation = continuations.value(2);
        cloud.androidAddress.continuation = continuations.value(3);
        const OpenPage open(device, cloudPage); // which shows a code
        device->put(JTDeviceIoCode::GetCloudCfg, cloud);
        // The page already shows a code by now, so a row without one also checks that the old code
        // goes away.
        open.page->refreshData();

        QTEST(open.find<QLabel>("Label_ID_Value")->text(), "id");
        QCOMPARE(open.find<QLabel>("label_VerifiCodeValue")->text(), code);
        QCOMPARE(open.find<QLabel>("label_VerifiCode")->isHidden(), code.isEmpty());
        // The codes have to stay readable when a style sheet turns every background black.
        open.page->setStyleSheet("* { background: black; color: white; }");
        open.page->adjustSize();
        QTEST(scan(open.find<QLabel>("Image_CloudId")), "scanned");
        QCOMPARE(scan(open.find<QLabel>("Image_Android")), cloud.androidAddress.main);
    }

    void showsTheState_data()
    {
        QTest::addColumn<bool>("enable");
        QTest::addColumn<int>("status");
        QTest::addColumn<int>("reason");
        QTest::addColumn<QString>("shown");
        // A disabled cloud is shown as such even with the status of a connected one. Of the
        // failures, reason 3 adds a second text to the first and reason 7 adds none.
        QTest::newRow("off") << false << 2 << 0 << "K6284_Disable";
        QTest::newRow("connected") << true << 2 << 1 << "K8579_CloudStatus";
        QTest::newRow("refused") << true << 3 << 3 << "K6304_ConnectFailedK6312_LoginAuthenticationFailed";
        QTest::newRow("failed") << true << 3 << 7 << "K6304_ConnectFailed";
        QTest::newRow("unknown") << true << 9 << 1 << "K6284_Disable";
    }
    void showsTheState()
    {
        QFETCH(bool, enable);
        QFETCH(int, status);
        QFETCH(int, reason);
        const auto device = SimulatedDevice::recorder();
        CJTCloudCfg cloud = cloudOf(*device);
        cloud.enable = enable;
        cloud.status = status;
        cloud.failureReason = reason;
        device->put(JTDeviceIoCode::GetCloudCfg, cloud);
        const OpenPage open(device, cloudPage);
        QTEST(open.find<QLabel>("Label_Status_Value")->text(), "shown");
    }

    void clientHidesAddresses()
    {
        const QTemporaryDir folder;
        const QString before = QDir::currentPath();
        // custom.ini is looked up in the current directory while the page is created, so the
        // directory is changed only until then.
        QDir::setCurrent(folder.path());
        QFile file("custom.ini");
        QVERIFY(file.open(QFile::WriteOnly));
        file.write("[UIStyle]\nOnlyShowCloudID=1\nHideIEWebAddr=1\n");
        file.close();
        const OpenPage open(SimulatedDevice::recorder(), cloudPage);
        QDir::setCurrent(before);
        for (const char* name : {"Image_Iphone", "Label_Android", "Label_WebValue"})
            QVERIFY2(open.find<QLabel>(name)->isHidden(), name);
        QVERIFY(!open.find<QLabel>("Image_CloudId")->isHidden());
    }

    void unlinksTheCheckedAccounts_data()
    {
        QTest::addColumn<int>("result");
        QTest::addColumn<QString>("message");
        QTest::addColumn<int>("left");
        // The three rows are one for selecting all and two accounts, so one unlinked account
        // leaves 2.
        QTest::newRow("done") << 0 << "K8586_UnbindSuccess" << 2;
        QTest::newRow("refused") << -5 << "K8587_UnbindFail" << 3;
        QTest::newRow("no answer") << -2 << "K8590_UnbindAccountTimeOut" << 3;
    }
    void unlinksTheCheckedAccounts()
    {
        QFETCH(int, result);
        QFETCH(QString, message);
        const auto device = SimulatedDevice::recorder();
        if (result)
            device->fail(CgiItem::UnbindCloudAccount, result);
        const OpenPage open(device, cloudPage);
        BoxAnswers boxes(QMessageBox::No);
        // A failing check leaves only this function, and withAccounts still closes the dialog.
        withAccounts(open, [&](QDialog& dialog) {
            auto* table = dialog.findChild<QTableWidget*>();
            auto* confirm = dialog.findChild<QPushButton*>("btnOk");
            QCOMPARE(table->rowCount(), 3);
            QCOMPARE(table->item(0, 4)->text(), QString("K0872_SelectAll"));
            QCOMPARE(table->item(1, 4)->text(), QString("3"));

            // Nothing is checked yet, so this asks for a selection. The second click is answered
            // No and sends nothing; only the third, answered Yes, reaches the device.
            confirm->click();
            table->item(1, 0)->setCheckState(Qt::Checked);
            confirm->click();
            QCOMPARE(device->calls(CgiItem::UnbindCloudAccount).size(), std::size_t(0));
            boxes.answer = QMessageBox::Yes;
            confirm->click();
            QTEST(table->rowCount(), "left");
            QCOMPARE(table->item(1, 2)->text(), QString(result ? "night.shift@example.com" : "service@example.com"));
        });
        QCOMPARE(boxes.texts, QStringList({"K8588_SelectOneAccount", "K6552_AreYouSureRemoveTheCloud",
                                           "K6552_AreYouSureRemoveTheCloud", message}));
    }

    void saysThatTheCloudDoesNotAnswer()
    {
        const OpenPage open(SimulatedDevice::recorder(), cloudPage);
        open.device->fail(CgiItem::CloudAccount, -2);
        const BoxAnswers boxes;
        int rows = -1;
        withAccounts(open, [&](QDialog& dialog) { rows = dialog.findChild<QTableWidget*>()->rowCount(); });
        QCOMPARE(rows, 0);
        QCOMPARE(boxes.texts, QStringList("K8589_QueryAccountTimeOut"));
    }

    void accountsCloseWithTheirPage()
    {
        const OpenPage open(SimulatedDevice::recorder(), cloudPage);
        withAccounts(open, [&](QDialog& dialog) {
            // The dialog is a child of the page, so the page may be deleted only later:
            // withAccounts still calls reject on the dialog.
            open.page->retire();
            QVERIFY(!dialog.isVisible());
        });
        QTRY_VERIFY(!open.page);
    }

    void accountsOfAClosedPageAreNotReadAgain()
    {
        const OpenPage open(SimulatedDevice::recorder(), cloudPage);
        open.device->fail(CgiItem::UnbindCloudAccount, -2);
        QStringList boxes;
        setBoxResponder([&](const BoxRequest& request) {
            boxes << request.text;
            // The second box reports the timeout, and the page is closed while it is still up.
            if (boxes.size() == 2)
                open.page->retire();
            return QMessageBox::Yes;
        });
        withAccounts(open, [&](QDialog& dialog) {
            // Set once the accounts are in the table: reading them again would now bring up a
            // third box.
            open.device->fail(CgiItem::CloudAccount, -2);
            dialog.findChild<QTableWidget*>()->item(0, 0)->setCheckState(Qt::Checked);
            dialog.findChild<QPushButton*>("btnOk")->click();
        });
        // The responder refers to the local list and must not outlive it.
        setBoxResponder(nullptr);
        QCOMPARE(boxes, QStringList({"K6552_AreYouSureRemoveTheCloud", "K8590_UnbindAccountTimeOut"}));
    }
};

QTEST_MAIN(TestCloud)
#include "test_cloud.moc"
