/*
 * Keeps what the HTTPS page needs between calls: the names read at load, whether the save ends in
 * a restart, and the download. The overrides take their turns in RecordPage's cycle of loading,
 * filling, checking and saving, while the other methods mostly answer buttons.
 */
#pragma once

#include "page/settingspage.h"
#include "pages/network/filedownload.h"
#include "platform/config/advancednetwork.h"
#include "ui_https.h"

// HTTPS needs a certificate. The device makes one itself, or a request that somebody signs; the signed one is then
// installed from its file.
class httpCfg : public RecordPage<CJTHttpsCfg> {
    Q_OBJECT

public:
    explicit httpCfg(QWidget* parent = nullptr);

protected:
    bool load() override;
    void fill() override;
    bool check(CJTHttpsCfg& edited) override;
    void saved() override;
    void changeEvent(QEvent* event) override;

private:
    using Certificate = CJTHttpsCtfInfo;
    // The layouts of showWay(). Installed follows from the record; the other two are the user's
    // choice while nothing is installed.
    enum class Way { CreatePrivate, Request, Installed };

    bool isInstalled() const { return record().certificate.certState == Certificate::Installed; }
    // True if the box differs from the record while a certificate is installed. Without one it's
    // false, even with the box ticked.
    bool changesService() const
    {
        return isInstalled() && ui_.cb_enable->isChecked() != record().certificate.httpsEnable;
    }
    int perform(Certificate::Operation operation, Certificate& certificate);
    bool performOnFile(Certificate::Operation operation, const QString& path);

    void showWay(Way way);
    void showCertificate();
    void chooseRequest();
    void showRequest(const QString& subject);
    void enableRequest(bool exists);

    void create();
    void createPrivate(Certificate& details);
    void createRequest(Certificate& details);
    void saveRequest();
    void deleteRequest();
    void browse();
    void install();
    void saveCertificate();
    void download(const QString& path);
    void deleteCertificate();
    void restartDevice();

    QString chooseTarget(const QString& name, const QString& suffix);
    void noteStep(const QString& what, const QString& action, bool done);
    void noteDone(bool done);

    Ui::httpCfg ui_;
    Certificate owner_;
    Certificate issuer_;
    bool restarts_ = false; // the save that is under way needs it
    // A member, because the download outlasts the method that starts it.
    std::unique_ptr<FileDownload> download_;
};
