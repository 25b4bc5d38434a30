#pragma once

#include <QNetworkAccessManager>
#include <QNetworkReply>
#include <QPointer>
#include <QSaveFile>

// Saves what a web address answers. A file comes into being, or changes, only when everything has arrived.
// One that is larger than a few megabytes is no certificate and fails. Deleting the download ends it.
class FileDownload : public QObject {
    Q_OBJECT

public:
    FileDownload(const QUrl& from, const QString& path);
    ~FileDownload() override;

Q_SIGNALS:
    void finished(bool saved);

private:
    void take();
    void finish();

    QNetworkAccessManager network_;
    QSaveFile file_;
    QPointer<QNetworkReply> reply_; // null when the file can't be written
};
