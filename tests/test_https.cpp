// Certificates, and the ways to them.

#include "pages/network/certificatetexts.h"
#include "pages/network/createcert.h"
#include "platform/config/advancednetwork.h"
#include "tests/support.h"

#include <QLabel>
#include <QLineEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QTcpServer>
#include <QTcpSocket>
#include <QTemporaryDir>
#include <QTextEdit>

namespace {

constexpr int httpsPage = 154;
using Info = CJTHttpsCtfInfo;

// Looks for any QAbstractButton, so push buttons, radio buttons and check boxes all go through
// here. Qt ignores a click on a disabled button, so a button that is wrongly locked shows up only
// in the checks after it.
void click(const OpenPage& open, const char* button)
{
    open.find<QAbstractButton>(button)->click();
}

// Reads what the simulated device holds and not what the page shows, so a check with it proves
// that a change has arrived there.
Info stored(const OpenPage& open)
{
    return open.device->stored<CJTHttpsCfg>(JTDeviceIoCode::GetHttpsCfg).certificate;
}

// Lists the operation codes of the certificate calls in the order the device got them. These
// operations share one io code and differ in a field of the out structure. The cast to a reference
// throws if a call carries another type.
std::vector<int> operations(const OpenPage& open)
{
    std::vector<int> found;
    for (const DeviceCall& call : open.device->calls(JTDeviceIoCode::HttpsCertificateOp))
        found.push_back(dynamic_cast<const Info&>(*call.out).operation);
    return found;
}

// setText is not held back by a validator, so tests can enter what a user could not type. The edit
// must exist under this name, since findChild gives null otherwise.
void type(const QDialog* dialog, const char* edit, const QString& text)
{
    dialog->findChild<QLineEdit*>(edit)->setText(text);
}

// Fills the next dialog as far as it has to be, and confirms it.
void fillNextDialog()
{
    // Has to be set up before the click that opens the dialog. The three fields filled here are
    // those that detailsAreChecked finds refused when empty, and the 30 comes back as validDays in
    // privateCertificateReportsItsOutcome.
    whenOpen<createCert>([](createCert* dialog) {
        type(dialog, "lineEdit_country", "GB");
        type(dialog, "lineEdit__ip", "camera.example");
        type(dialog, "lineEdit_time", "30");
        dialog->findChild<QPushButton*>("btn_ok")->click();
    });
}

// Answers all file dialogs with one path.
class ChosenFile {
public:
    explicit ChosenFile(const QString& path)
    {
        setFileResponder([path](const FileRequest&) { return QStringList(path); });
    }
    // Clears the responder whoever has set it, so an object that ends after a newer one was made
    // would take that one's answer away too. Two of them may follow each other but must not
    // overlap.
    ~ChosenFile() { setFileResponder(nullptr); }
};

// A file that can't be opened gives the text "no file", which the download rows use as an expected
// value like any other content.
QByteArray contents(const QString& path)
{
    QFile file(path);
    return file.open(QFile::ReadOnly) ? file.readAll() : "no file";
}

// Says the same to everybody who connects, and nothing when there is nothing to say.
class WebServer : public QTcpServer {
public:
    explicit WebServer(const QByteArray& answer)
    {
        // The server lives in the thread of the test, so it answers only while the event loop
        // runs, for example inside the QTRY macros. The request is recorded before the answer is
        // looked at, so even a silent server shows that it was asked.
        connect(this, &QTcpServer::newConnection, this, [this, answer] {
            QTcpSocket* client = nextPendingConnection();
            connect(client, &QTcpSocket::readyRead, this, [this, client, answer] {
                request += client->readAll();
                // With an empty answer the connection stays open, and the client goes on waiting.
                if (answer.isEmpty())
                    return;
                client->write(answer);
                client->disconnectFromHost();
            });
        });
        listen(QHostAddress::LocalHost);
    }

    QByteArray request;
};

// The page must be open already, because the address goes into its login record. A second call
// sends the next download to another server. The port is known only once the server listens, which
// its constructor sees to.
void connectTo(const OpenPage& open, const WebServer& server)
{
    const QByteArray address = "127.0.0.1:" + QByteArray::number(server.serverPort());
    qstrncpy(open.page->loginRecord.cgiConnection, address.constData(), sizeof open.page->loginRecord.cgiConnection);
    deviceContext().ability.functions.set(FunctionOption::HttpsByHttp);
}

}

class TestHttps : public QObject {
    Q_OBJECT

private Q_SLOTS:
    // Takes one certificate all the way from the request to the installation. Both file dialogs
    // get the same path, so the file that btn_downreq writes is the one that btn_cetpath picks
    // later.
    void requestIsSignedAndInstalled()
    {
        const QTemporaryDir folder;
        const ChosenFile chosen(folder.filePath("a request.csr"));
        const OpenPage open(SimulatedDevice::camera(), httpsPage);
        click(open, "rbtn_firstcreate");
        QCOMPARE(open.find<QLabel>("label_tip")->text(), QString("K3514_NoFile"));
        QVERIFY(!open.find<QWidget>("btn_install")->isEnabled());
        fillNextDialog();
        click(open, "btn_createqreq");
        QCOMPARE(open.find<QLabel>("label_tip")->text(), QString("C=GB,H/IP=camera.example"));
        QVERIFY(!open.find<QWidget>("btn_createqreq")->isEnabled());
        open.save();
        QCOMPARE(stored(open).certState, int(Info::Requested));

        // It is still there when the page is opened again.
        open.page->refreshData();
        QVERIFY(open.find<QWidget>("btn_install")->isHidden());
        click(open, "rbtn_firstcreate");
        QCOMPARE(open.find<QLabel>("label_tip")->text(), QString("C=GB,H/IP=camera.example"));

        click(open, "btn_downreq");
        QCOMPARE(open.note(), QString("K6403_OperationSuccess"));
        QVERIFY(contents(folder.filePath("a request.csr")).startsWith("The certificate request"));
        // No certificate file has been picked yet, so this fails; the same click succeeds right
        // after btn_cetpath.
        click(open, "btn_install");
        QCOMPARE(open.note(), QString("K6404_OperationFail"));
        click(open, "btn_cetpath");
        click(open, "btn_install");
        QCOMPARE(open.note(), QString("K6572_CertificateK6580_InstallK2354_Success"));
        QVERIFY(open.find<QWidget>("cb_enable")->isEnabled());
        QCOMPARE(open.find<QLineEdit>("lineEdit_cetinfo")->text(), QString("C=GB,H/IP=camera.example"));
        QVERIFY(open.find<QTextEdit>("lineEdit_info")->toPlainText().contains("K6582_Issuer:C=GB,O=Example"));
        // Compares the whole sequence of the test, so a call that is missing, added or out of
        // order anywhere above fails here.
        QCOMPARE(operations(open), (std::vector<int>{7, 2, 7, 7, 9, 10, 5, 6}));
    }

    void longSubjectsLeaveThePageItsWidth()
    {
        const OpenPage open(SimulatedDevice::camera(), httpsPage);
        click(open, "rbtn_firstcreate");
        // Taken after the radio button was clicked, so that both measurements are made with the
        // same part of the page showing.
        const int width = open.page->minimumSizeHint().width();
        open.device->handle(JTDeviceIoCode::HttpsCertificateOp, [](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            dynamic_cast<Info&>(*out).domainName = QString(600, 'w');
            return 0;
        });
        click(open, "rbtn_firstcreate");
        // A subject with nothing but a name starts with its separator: ",H/IP=" has 6 characters,
        // and 600 letters follow. The label keeps the full text and still must not widen the page.
        QCOMPARE(open.find<QLabel>("label_tip")->text().size(), 606);
        QCOMPARE(open.page->minimumSizeHint().width(), width);
    }

    void requestCanBeDeleted()
    {
        const OpenPage open(SimulatedDevice::camera(), httpsPage);
        click(open, "rbtn_firstcreate");
        fillNextDialog();
        click(open, "btn_createqreq");
        click(open, "btn_delreq");
        open.save();
        QCOMPARE(stored(open).certState, 0);
        QCOMPARE(open.find<QLabel>("label_tip")->text(), QString("K3514_NoFile"));
        QVERIFY(open.find<QWidget>("btn_createqreq")->isEnabled());
    }

    // The device made the request, and its answer got lost.
    void savingKeepsARequestThatNobodyHeardOf()
    {
        const OpenPage open(SimulatedDevice::camera(), httpsPage);
        click(open, "rbtn_firstcreate");
        // Puts the request into the device's settings but reports a timeout, so the page sees a
        // failure while the device has moved on.
        open.device->handle(JTDeviceIoCode::HttpsCertificateOp, [&](const DeviceCall&, IJTConfig*, IJTConfig*) {
            CJTHttpsCfg https;
            https.certificate.certState = Info::Requested;
            open.device->put(JTDeviceIoCode::GetHttpsCfg, https);
            return int(DeviceResult::TimedOut);
        });
        fillNextDialog();
        click(open, "btn_createqreq");
        QCOMPARE(open.note(), QString("K6574_CertificateRequestK6579_CreateK2356_Fail"));
        // The page may still believe that there is no request. Saving must not write that old
        // state over the one in the device.
        open.save();
        QCOMPARE(stored(open).certState, int(Info::Requested));
    }

    // The columns are what the call returns, what the device writes into opResult, and the
    // certState it reports afterwards. Success is noted only for 0, 0 and 1; "not installed" has
    // two good results and still fails, because the state stays 0.
    void privateCertificateReportsItsOutcome_data()
    {
        QTest::addColumn<int>("result");
        QTest::addColumn<int>("opResult");
        QTest::addColumn<int>("state");
        QTest::addColumn<QString>("note");
        const QString created = "K6573_PrivateCertificateK6579_Create";
        QTest::newRow("created") << 0 << 0 << 1 << created + "K2354_Success";
        QTest::newRow("refused") << -1 << 0 << 0 << created + "K2356_Fail";
        QTest::newRow("failed") << 0 << -2 << 0 << created + "K2356_Fail";
        QTest::newRow("not installed") << 0 << 0 << 0 << created + "K2356_Fail";
        // Neither zero nor negative: the page says nothing about it, but still offers btn_delete
        // because the certificate is there.
        QTest::newRow("unknown, but installed") << 0 << 5 << 1 << "";
    }
    void privateCertificateReportsItsOutcome()
    {
        QFETCH(int, result);
        QFETCH(int, opResult);
        QFETCH(int, state);
        const OpenPage open(SimulatedDevice::camera(), httpsPage);
        Info sent;
        open.device->handle(JTDeviceIoCode::HttpsCertificateOp, [&](const DeviceCall&, IJTConfig*, IJTConfig* out) {
            auto& info = dynamic_cast<Info&>(*out);
            // The page also sends other operations through this io code. They succeed unchanged,
            // so that sent holds the creation and nothing else.
            if (info.operation != Info::CreatePrivate)
                return 0;
            sent = info;
            info.opResult = opResult;
            CJTHttpsCfg https;
            https.certificate.certState = state;
            open.device->put(JTDeviceIoCode::GetHttpsCfg, https);
            return result;
        });
        fillNextDialog();
        click(open, "btn_createqreq");
        QTEST(open.note(), "note");
        QCOMPARE(sent.validDays, 30);
        QCOMPARE(open.find<QWidget>("btn_delete")->isVisible(), state == 1);
    }

    void detailsAreChecked_data()
    {
        QTest::addColumn<QByteArray>("edit");
        QTest::addColumn<QString>("text");
        QTest::addColumn<QString>("message");
        QTest::newRow("no country") << QByteArray("lineEdit_country") << "" << "K6592_CannotBeEmpty";
        QTest::newRow("half a country") << QByteArray("lineEdit_country") << "G" << "K6593_IllegalCountryTip";
        QTest::newRow("no name") << QByteArray("lineEdit__ip") << "" << "K6592_CannotBeEmpty";
        QTest::newRow("backquote") << QByteArray("lineEdit__ip") << "a`b" << "K6591_MayNotContainChinese";
        QTest::newRow("no validity") << QByteArray("lineEdit_time") << "" << "K6592_CannotBeEmpty";
        // Larger than a 32-bit int can hold, so this also covers a number that can't be converted.
        QTest::newRow("endless") << QByteArray("lineEdit_time") << "99999999999" << "K6595_ValidityReriodRange";
        QTest::newRow("other letters") << QByteArray("lineEdit_orign") << QString::fromUtf8("Müller")
                                       << "K6591_MayNotContainChinese";
        // Blanks are allowed. An empty message stands for a dialog that is accepted without a box.
        QTest::newRow("blank") << QByteArray("lineEdit_orign") << "Example Storage" << "";
    }
    void detailsAreChecked()
    {
        QFETCH(QByteArray, edit);
        QFETCH(QString, text);
        QFETCH(QString, message);
        const BoxAnswers boxes;
        createCert dialog(true, nullptr);
        type(&dialog, "lineEdit_country", "GB");
        type(&dialog, "lineEdit__ip", "10.0.0.5");
        type(&dialog, "lineEdit_time", "365");
        // Overwrites one of the valid values above, or fills an optional field, so a message can
        // only come from the edit of the row.
        type(&dialog, edit.constData(), text);
        dialog.findChild<QPushButton*>("btn_ok")->click();
        QCOMPARE(boxes.texts, message.isEmpty() ? QStringList() : QStringList(message));
        // The dialog is never executed, and its result is Accepted only if btn_ok got as far as
        // accepting it.
        QCOMPARE(dialog.result() == QDialog::Accepted, message.isEmpty());
    }

    // The recorder starts with HTTPS on. Saving without a change asks nothing; saving the switched
    // box asks first, and after No neither the setting nor the device is touched.
    void switchingHttpsRestartsTheDevice()
    {
        BoxAnswers boxes(QMessageBox::No);
        const OpenPage open(SimulatedDevice::recorder(), httpsPage);
        QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        open.save();
        QCOMPARE(boxes.texts.size(), 0);
        QVERIFY(!open.find<QWidget>("btn_delete")->isEnabled());
        click(open, "cb_enable");
        open.save();
        QVERIFY(stored(open).httpsEnable);
        QCOMPARE(reboots.size(), 0);
        // The box is still switched after the No, so saving again is enough to be asked again.
        boxes.answer = QMessageBox::Yes;
        open.save();
        QVERIFY(!stored(open).httpsEnable);
        QCOMPARE(reboots.size(), 1);
        QCOMPARE(open.device->calls(JTDeviceIoCode::RebootDevice).size(), std::size_t(1));
    }

    void deletingRestartsTheDeviceWhileHttpsChanges()
    {
        BoxAnswers boxes(QMessageBox::Cancel);
        const OpenPage open(SimulatedDevice::recorder(), httpsPage);
        QSignalSpy reboots(open.page, &CommonWidget::noteReboot);
        // btn_delete is locked while HTTPS is on, as the test above shows. Switching the box
        // unlocks it even before anything is saved.
        click(open, "cb_enable");
        click(open, "btn_delete");
        QCOMPARE(stored(open).certState, int(Info::Installed));
        boxes.answer = QMessageBox::Yes;
        click(open, "btn_delete");
        QCOMPARE(stored(open).certState, 0);
        QCOMPARE(reboots.size(), 1);
    }

    void failedReadingCanBeRepeated()
    {
        const auto device = SimulatedDevice::recorder();
        // Set before the page opens, since opening it already reads from the device.
        device->fail(JTDeviceIoCode::HttpsCertificateOp, -1, 1, 1);
        const OpenPage open(device, httpsPage);
        QVERIFY(!open.find<QWidget>("groupBox")->isEnabled() && !open.find<QWidget>("btn_save")->isEnabled());
        click(open, "btn_refresh");
        QVERIFY(open.find<QWidget>("groupBox")->isEnabled() && open.find<QWidget>("btn_save")->isEnabled());
    }

    // The rows give the raw answer of the server, the file to save to, and what that file holds in
    // the end. "before" means that a failed download has left the old file alone.
    void certificateIsDownloaded_data()
    {
        QTest::addColumn<QByteArray>("answer");
        QTest::addColumn<QString>("file");
        QTest::addColumn<QByteArray>("saved");
        const QByteArray whole = "HTTP/1.1 200 OK\r\nContent-Length: 11\r\n\r\ncertificate";
        QTest::newRow("whole") << whole << "a.crt" << QByteArray("certificate");
        // Content-Length announces 11 bytes but only 7 come, so the end of the connection must not
        // pass for the end of the file.
        QTest::newRow("broken off") << whole.chopped(4) << "a.crt" << QByteArray("before");
        QTest::newRow("missing") << QByteArray("HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\n\r\nnone") << "a.crt"
                                 << QByteArray("before");
        // Sends 5 MiB without saying how much will come, and nothing of it may be kept.
        QTest::newRow("without end") << "HTTP/1.1 200 OK\r\n\r\n" + QByteArray(5 << 20, 'x') << "a.crt"
                                     << QByteArray("before");
        QTest::newRow("no place") << whole << "none/a.crt" << QByteArray("no file");
    }
    void certificateIsDownloaded()
    {
        QFETCH(QByteArray, answer);
        QFETCH(QString, file);
        QFETCH(QByteArray, saved);
        const QTemporaryDir folder;
        QFile before(folder.filePath("a.crt"));
        QVERIFY(before.open(QFile::WriteOnly));
        before.write("before");
        before.close();
        const ChosenFile chosen(folder.filePath(file));
        WebServer server(answer);
        const OpenPage open(SimulatedDevice::recorder(), httpsPage);
        connectTo(open, server);
        click(open, "btn_download");
        // The click only starts the download. Its outcome can't be noted before the event loop
        // runs, which the next line lets it do.
        QCOMPARE(open.note(), QString());
        QTRY_VERIFY(!open.note().isEmpty());
        QCOMPARE(open.notesError(), saved != "certificate");
        QCOMPARE(contents(folder.filePath(file)), saved);
        // Catches partial or temporary files that a download might leave beside the target.
        QCOMPARE(QDir(folder.path()).entryList(QDir::Files), QStringList("a.crt"));
        // Skips the row whose target folder doesn't exist, so nothing is claimed there about a
        // request reaching the server.
        if (!saved.startsWith("no"))
            QVERIFY(server.request.startsWith("GET /private?download=root "));
    }

    void secondDownloadEndsTheFirst()
    {
        const QTemporaryDir folder;
        const OpenPage open(SimulatedDevice::recorder(), httpsPage);
        WebServer silent("");
        WebServer server("HTTP/1.1 200 OK\r\nContent-Length: 6\r\n\r\nsecond");
        connectTo(open, silent);
        {
            const ChosenFile first(folder.filePath("first.crt"));
            click(open, "btn_download");
            // Waits until the first download has really reached its server; otherwise the second
            // click might find nothing to end.
            QTRY_VERIFY(!silent.request.isEmpty());
        }
        connectTo(open, server);
        const ChosenFile second(folder.filePath("second.crt"));
        click(open, "btn_download");
        QTRY_COMPARE(open.note(), QString("K6403_OperationSuccess"));
        QCOMPARE(QDir(folder.path()).entryList(QDir::Files), QStringList("second.crt"));
    }

    void subjectsAreWrittenInOrder()
    {
        Info subject;
        QCOMPARE(subjectText(subject, true), QString());
        subject.province = "Bavaria";
        // Each part but the country brings its own comma in front, so a subject without a country
        // begins with one.
        QCOMPARE(subjectText(subject, true), QString(",ST=Bavaria"));
        subject.countryAbbr = "DE";
        subject.region = "Munich";
        subject.organization = "Example";
        subject.company = "Video";
        subject.domainName = "10.0.0.5";
        subject.email = "a@x.org";
        QCOMPARE(subjectText(subject, false), QString("C=DE,ST=Bavaria,L=Munich,O=Example,OU=Video,H/IP=10.0.0.5"));
        QVERIFY(subjectText(subject, true).endsWith(",EM=a@x.org"));
        QCOMPARE(certificateTime("20260131080910"), QString("2026-01-31 08:09:10"));
        // Text that is not a date comes back as it is.
        QCOMPARE(certificateTime("soon"), QString("soon"));
    }
};

// The moc output is included because the class with Q_OBJECT is declared in a source file and not
// in a header.
QTEST_MAIN(TestHttps)
#include "test_https.moc"
