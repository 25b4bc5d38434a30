/*
 * Lets the user switch HTTPS on or off and manage the device's certificate. load() reads the
 * record and, when a certificate is installed, its owner and issuer; fill() then picks one of
 * three layouts through showWay(). The buttons run certificate operations through perform(), or
 * performOnFile() where a local file takes part. Afterwards the held record is read anew or
 * amended where the operation changed it, because isInstalled() and changesService() answer from
 * that record. A change that switches the service is confirmed first and ends in a restart.
 */
#include "pages/network/https.h"

#include "pages/network/certificatetexts.h"
#include "pages/network/createcert.h"

#include <QDir>
#include <QEvent>

httpCfg::httpCfg(QWidget* parent)
    : RecordPage({JTDeviceIoCode::GetHttpsCfg}, parent)
{
    setUp(ui_, ui_.labelNote, ui_.btn_save, ui_.btn_refresh);
    enableWhenRead({ui_.groupBox, ui_.cb_enable, ui_.label_installway, ui_.rbtn_createpricet, ui_.rbtn_firstcreate,
                    ui_.btn_save});
    // The accessor is generic so that it serves a const record for reading and a mutable one for
    // writing.
    fields.bind(ui_.cb_enable, [](auto& https) -> auto& { return https.certificate.httpsEnable; });

    connect(ui_.cb_enable, &QCheckBox::toggled, this, [this](bool on) { ui_.btn_delete->setEnabled(!on); });
    // Both ways react to clicked and not to toggled, so setChecked() in fill() can't start a
    // request to the device.
    connect(ui_.rbtn_createpricet, &QRadioButton::clicked, this, [this] { showWay(Way::CreatePrivate); });
    connect(ui_.rbtn_firstcreate, &QRadioButton::clicked, this, &httpCfg::chooseRequest);
    const std::pair<QPushButton*, void (httpCfg::*)()> actions[] = {
        {ui_.btn_createqreq, &httpCfg::create},        {ui_.btn_downreq, &httpCfg::saveRequest},
        {ui_.btn_delreq, &httpCfg::deleteRequest},     {ui_.btn_cetpath, &httpCfg::browse},
        {ui_.btn_install, &httpCfg::install},          {ui_.btn_download, &httpCfg::saveCertificate},
        {ui_.btn_delete, &httpCfg::deleteCertificate},
    };
    for (const auto& [button, action] : actions)
        connect(button, &QPushButton::clicked, this, action);
    // Gives the page a definite layout until fill() chooses one from a record.
    showWay(Way::CreatePrivate);
}

// Runs one operation on the device. The certificate is both input and answer: callers look at
// opResult, certState or the names in it afterwards.
int httpCfg::perform(Certificate::Operation operation, Certificate& certificate)
{
    certificate.operation = operation;
    // After a timeout, operations with values up to DeleteRequest, and Install, lead to a new
    // read. The test depends on the order of the enum's values, so mind it when adding one.
    const int result = read(JTDeviceIoCode::HttpsCertificateOp, certificate);
    // A device that says nothing may have changed its certificates.
    if (result == DeviceResult::TimedOut && (operation <= Certificate::DeleteRequest || operation == Certificate::Install))
        readAnew();
    return result;
}

bool httpCfg::load()
{
    if (!RecordPage::load())
        return false;
    // Starting from the record's certificate drops what an earlier load left here. The two reads
    // fill in the details only if a certificate is installed, and if either fails the whole load
    // fails.
    owner_ = issuer_ = record().certificate;
    return !isInstalled()
        || (perform(Certificate::ReadOwner, owner_) == DeviceResult::Ok
            && perform(Certificate::ReadIssuer, issuer_) == DeviceResult::Ok);
}

void httpCfg::fill()
{
    RecordPage::fill();
    ui_.rbtn_createpricet->setChecked(true);
    showWay(isInstalled() ? Way::Installed : Way::CreatePrivate);
    // The toggled signal comes only when the box changes, so the button has to be set here as
    // well.
    ui_.btn_delete->setEnabled(!record().certificate.httpsEnable);
    showCertificate();
}

// Shows the widgets of one way and hides those of the others. Only the installed way lets the user
// touch the HTTPS switch, as the service can't run without a certificate.
void httpCfg::showWay(Way way)
{
    const bool installed = way == Way::Installed;
    const bool request = way == Way::Request;
    ui_.cb_enable->setEnabled(installed);
    showAll({ui_.label_installway, ui_.rbtn_createpricet, ui_.label_creatcetreq, ui_.btn_createqreq, ui_.label_tip},
            !installed);
    // The way by request is left out on devices that offer HttpsByHttp.
    ui_.rbtn_firstcreate->setVisible(!installed && !deviceContext().offers(FunctionOption::HttpsByHttp));
    showAll({ui_.label_downcerreq, ui_.btn_downreq, ui_.label_delreq, ui_.btn_delreq, ui_.label_installcet,
             ui_.lineEdit_cetpath, ui_.btn_cetpath, ui_.btn_install}, request);
    showAll({ui_.label_installedcet, ui_.lineEdit_cetinfo, ui_.btn_download, ui_.btn_delete, ui_.label_cettinfo,
             ui_.lineEdit_info}, installed);
    setTextKey(ui_.label_creatcetreq, request ? "{K6579_Create} {K6574_CertificateRequest}"
                                              : "{K6579_Create} {K6573_PrivateCertificate}");
    setTextKey(ui_.label_tip, {});
    // enableRequest() may have disabled the button because a request existed; that must not carry
    // over to another way.
    ui_.btn_createqreq->setEnabled(true);
}

void httpCfg::showCertificate()
{
    const QString owner = subjectText(owner_, true);
    ui_.lineEdit_cetinfo->setText(owner);
    // Setting the text leaves the cursor at its end, which would show the tail of a long subject.
    ui_.lineEdit_cetinfo->setCursorPosition(0);
    // The period of validity comes from issuer_, not from owner_.
    ui_.lineEdit_info->setPlainText(translated("K6581_Owner") + ':' + owner + '\n'
                                    + translated("K6582_Issuer") + ':' + subjectText(issuer_, true) + '\n'
                                    + translated("K6585_ValidityPeriod") + ':' + certificateTime(issuer_.validFrom)
                                    + " ~ " + certificateTime(issuer_.validTo));
}

// The certificate's text is put together from translated words, so it has to be built again when
// the language changes.
void httpCfg::changeEvent(QEvent* event)
{
    RecordPage::changeEvent(event);
    if (event->type() == QEvent::LanguageChange)
        showCertificate();
}

// Switches to the request layout and asks the device for a request made earlier. If that can't be
// read, the whole group is disabled, since it's unknown which buttons would apply.
void httpCfg::chooseRequest()
{
    showWay(Way::Request);
    Certificate request;
    if (perform(Certificate::ReadRequest, request) != DeviceResult::Ok) {
        ui_.groupBox->setEnabled(false);
        return;
    }
    // An empty subject stands for no request: then only creating is possible, otherwise only
    // saving, deleting and installing.
    const QString subject = subjectText(request, false);
    showRequest(subject);
    enableRequest(!subject.isEmpty());
}

void httpCfg::showRequest(const QString& subject)
{
    // The subject is plain text and not a key, so the key is emptied before the text is set.
    setTextKey(ui_.label_tip, subject.isEmpty() ? "K3514_NoFile" : "");
    if (!subject.isEmpty())
        ui_.label_tip->setText(subject);
}

// Creating excludes the other actions: a request that exists must be deleted before the next one
// can be made.
void httpCfg::enableRequest(bool exists)
{
    ui_.btn_createqreq->setEnabled(!exists);
    enableAll({ui_.btn_downreq, ui_.btn_delreq, ui_.lineEdit_cetpath, ui_.btn_cetpath, ui_.btn_install}, exists);
}

void httpCfg::create()
{
    // Taken once, so that the dialog and the operation after it agree on the way.
    const bool isPrivate = ui_.rbtn_createpricet->isChecked();
    createCert dialog(isPrivate, this);
    if (!run(dialog))
        return;
    Certificate details = dialog.details();
    if (isPrivate)
        createPrivate(details);
    else
        createRequest(details);
}

// Reports success only if the call succeeds, the record read afterwards shows an installed
// certificate and opResult is 0. An opResult of -1 or -2 counts as failure at once, without a new
// read.
void httpCfg::createPrivate(Certificate& details)
{
    const auto noteCreated = [this](bool done) { noteStep("K6573_PrivateCertificate", "K6579_Create", done); };
    if (perform(Certificate::CreatePrivate, details) != DeviceResult::Ok || details.opResult == -1
        || details.opResult == -2)
        return noteCreated(false);
    // The record still has the state from before the creation, so isInstalled() means nothing
    // until it's read again.
    readAnew();
    if (!isLoaded())
        return noteError("{K6208_Status}{K2356_Fail}");
    if (!isInstalled())
        return noteCreated(false);
    if (details.opResult == 0)
        noteCreated(true);
}

// Takes three steps: create the request, read the record to see that its state is Requested, then
// read the request for its subject. A failure of the first step or a wrong state is noted as a
// failed creation, a failed read as a failed status.
void httpCfg::createRequest(Certificate& details)
{
    const auto noteCreated = [this](bool done) { noteStep("K6574_CertificateRequest", "K6579_Create", done); };
    if (perform(Certificate::CreateRequest, details) != DeviceResult::Ok)
        return noteCreated(false);
    CJTHttpsCfg now;
    if (readRecord(channel, now) != DeviceResult::Ok) {
        readAnew();
        return noteError("{K6208_Status}{K2356_Fail}");
    }
    setRecord(now);
    if (now.certificate.certState != Certificate::Requested)
        return noteCreated(false);
    Certificate request;
    if (perform(Certificate::ReadRequest, request) != DeviceResult::Ok)
        return noteError("{K6208_Status}{K2356_Fail}");
    const QString subject = subjectText(request, false);
    showRequest(subject);
    // With an empty subject the buttons stay as they were, so the user can try to create again.
    if (!subject.isEmpty())
        enableRequest(true);
    noteCreated(!subject.isEmpty());
}

// Empty when the user cancels.
QString httpCfg::chooseTarget(const QString& name, const QString& suffix)
{
    const Busy busy(this);
    const QString path = chooseSaveFile(this, "Save as", translated(name) + suffix, '*' + suffix);
    // The page may end while the dialog is open. The path is then dropped, and callers treat it
    // like a cancelled choice.
    return hasEnded() ? QString() : path;
}

// Passes the path in the platform's own separators. For Install a good result isn't enough: the
// answer must also say that the certificate is installed.
bool httpCfg::performOnFile(Certificate::Operation operation, const QString& path)
{
    Certificate certificate;
    certificate.filePath = QDir::toNativeSeparators(path);
    return perform(operation, certificate) == DeviceResult::Ok
        && (operation != Certificate::Install || certificate.certState == Certificate::Installed);
}

void httpCfg::saveRequest()
{
    const QString path = chooseTarget("K6574_CertificateRequest", ".csr");
    if (!path.isEmpty())
        noteDone(performOnFile(Certificate::SaveRequest, path));
}

void httpCfg::deleteRequest()
{
    Certificate request;
    const bool done = perform(Certificate::DeleteRequest, request) == DeviceResult::Ok;
    noteDone(done);
    if (done) {
        // Changes the held record to match the device without reading it. The request layout
        // stays, and enableRequest(false) makes it ready for a new request.
        amend([](CJTHttpsCfg& https) { https.certificate.certState = 0; });
        enableRequest(false);
        showRequest({});
    }
}

void httpCfg::browse()
{
    const Busy busy(this);
    const QString path = chooseOpenFile(this, "Open", ".", "*.crt");
    if (!path.isEmpty())
        ui_.lineEdit_cetpath->setText(path);
}

void httpCfg::install()
{
    const QString path = ui_.lineEdit_cetpath->text();
    // An empty path is noted as a failure and nothing is sent to the device.
    if (path.isEmpty())
        return noteDone(false);
    const bool done = performOnFile(Certificate::Install, path);
    noteStep("K6572_Certificate", "K6580_Install", done);
    if (done)
        refreshData();
}

void httpCfg::saveCertificate()
{
    const QString path = chooseTarget("K6577_InstalledCertificates", ".crt");
    if (path.isEmpty())
        return;
    // With HttpsByHttp the certificate is fetched by URL and the note follows when the download
    // finishes; otherwise the operation's result is noted at once.
    if (deviceContext().offers(FunctionOption::HttpsByHttp))
        download(path);
    else
        noteDone(performOnFile(Certificate::SaveCertificate, path));
}

void httpCfg::download(const QString& path)
{
    // fromUserInput() also takes an address without a scheme, and resolved() then replaces its
    // path with the download's.
    const QUrl device = QUrl::fromUserInput(boundedText(loginRecord.cgiConnection));
    // The page owns the download, which goes on after this method returns. A second one replaces,
    // and so destroys, the first.
    download_ = std::make_unique<FileDownload>(device.resolved(QUrl("private?download=root")), path);
    connect(download_.get(), &FileDownload::finished, this, &httpCfg::noteDone);
}

void httpCfg::deleteCertificate()
{
    // Has to be asked before the deletion, because the new read replaces the record that the box
    // is compared with.
    const bool restarts = changesService();
    if (restarts && !confirm("", "K6812_ModifyCertificateTip"))
        return;
    Certificate certificate;
    const bool done = perform(Certificate::DeleteCertificate, certificate) == DeviceResult::Ok;
    noteDone(done);
    if (done)
        readAnew();
    if (done && restarts)
        restartDevice();
}

bool httpCfg::check(CJTHttpsCfg& edited)
{
    // Kept for saved(), as the comparison only works while the record still has the state from
    // before the save. With a certificate installed, HTTPS off in the record and the box ticked,
    // this is true; the user must then confirm, or nothing is saved.
    restarts_ = changesService();
    // Without an installed certificate HTTPS is sent as off, whatever the box says.
    if (!isInstalled())
        edited.certificate.httpsEnable = false;
    return !restarts_ || confirm("", "K6812_ModifyCertificateTip");
}

void httpCfg::saved()
{
    if (restarts_)
        restartDevice();
}

void httpCfg::restartDevice()
{
    JTDeviceIoControl(deviceHandle, JTDeviceIoCode::RebootDevice, nullptr, nullptr);
    Q_EMIT noteReboot();
}

// Builds one key out of three: "K6572_Certificate" and "K6580_Install" with done true give
// "{K6572_Certificate}{K6580_Install}{K2354_Success}".
void httpCfg::noteStep(const QString& what, const QString& action, bool done)
{
    const QString key = "{" + what + "}{" + action + "}{" + (done ? "K2354_Success" : "K2356_Fail") + "}";
    if (done)
        noteSuccess(key);
    else
        noteError(key);
}

void httpCfg::noteDone(bool done)
{
    if (done)
        noteSuccess("K6403_OperationSuccess");
    else
        noteError("K6404_OperationFail");
}
