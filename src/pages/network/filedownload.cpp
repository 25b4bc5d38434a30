/*
 * Writes a web reply to a QSaveFile piece by piece and emits finished with the outcome. take
 * stores what has arrived, and finish, which also runs after an abort, commits the file or
 * discards it.
 */
#include "pages/network/filedownload.h"

#include <QTimer>

constexpr int Most = 4 << 20;

FileDownload::FileDownload(const QUrl& from, const QString& path)
    : file_(path)
{
    if (!file_.open(QIODevice::WriteOnly)) {
        // Emitted later, since nobody can be connected while the constructor runs.
        QTimer::singleShot(0, this, [this] { Q_EMIT finished(false); });
        return;
    }
    QNetworkRequest request(from);
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::NoLessSafeRedirectPolicy);
    request.setTransferTimeout();
    reply_ = network_.get(request);
    reply_->setReadBufferSize(Most);
    connect(reply_, &QNetworkReply::readyRead, this, &FileDownload::take);
    connect(reply_, &QNetworkReply::finished, this, &FileDownload::finish);
}

FileDownload::~FileDownload()
{
    if (reply_) {
        // abort emits finished, which would otherwise call finish on an object that is being
        // destroyed.
        reply_->disconnect(this);
        reply_->abort();
    }
}

void FileDownload::take()
{
    file_.write(reply_->readAll());
    // The abort sets an error, which makes finish discard the file.
    if (file_.size() > Most)
        reply_->abort();
}

void FileDownload::finish()
{
    if (reply_->error() != QNetworkReply::NoError)
        file_.cancelWriting();
    // Leaves nothing behind of a file that was not written whole.
    Q_EMIT finished(file_.commit());
}
