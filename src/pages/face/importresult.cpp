#include "pages/face/importresult.h"

#include "page/form.h"
#include "page/texts.h"
#include "page/widgetvalue.h"
#include "pages/face/person.h"
#include "pages/face/pictureimage.h"

#include <QThread>

importResult::importResult(const QString& title, const Job& job, CommonWidget* page)
    : CustomFrame(page)
{
    ui_.setupUi(this);
    setWindowTitle(title);
    finishForm(this);
    setMinimumWidth(400);
    ui_.pushButton->hide();
    connect(ui_.pushButton, &QPushButton::clicked, this, &QDialog::accept);
    connect(ui_.pushButton_Cancel, &QPushButton::clicked, this, &importResult::closeRequested);
    runBeside(page, [job, watch = watch_] { return job(watch); },
              [self = QPointer<importResult>(this)](const QString& failure) {
                  if (self)
                      self->jobEnded(failure);
              });
}

void importResult::Watch::report(const RunCounts& counts) const
{
    runLater(dialog_, [counts](importResult* dialog) { dialog->showCounts(counts); });
}

void importResult::showCounts(const RunCounts& counts)
{
    ui_.progressBar->setMaximum(std::max({counts.total, counts.done, 1}));
    ui_.progressBar->setValue(counts.done);
    ui_.label_success_2->setText(QString::number(counts.succeeded));
    ui_.label_fail_2->setText(QString::number(counts.failed));
}

void importResult::closeRequested()
{
    if (ended_) {
        accept();
        return;
    }
    *watch_.stopped_ = true;
    ui_.pushButton_Cancel->setEnabled(false);
}

void importResult::jobEnded(const QString& failure)
{
    ended_ = true;
    if (*watch_.stopped_) {
        reject();
        return;
    }
    ui_.pushButton_Cancel->hide();
    ui_.pushButton->show();
    if (!failure.isEmpty())
        DARED::MessageBox::Information(this, translated("K4602_LbTitle", this), translated(failure, this));
}

importResult::Job importing(std::shared_ptr<FaceSearch> search, quint32 databaseId, const QStringList& files)
{
    // Words in the names are compared in the language that the user has chosen, which only this thread may ask for.
    std::vector<FacePictureInfo> people;
    for (const QString& file : files)
        people.push_back(personFromFile(file));
    return [=](const importResult::Watch& watch) -> QString {
        RunCounts counts{files.size()};
        QString failure;
        for (const QString& file : files) {
            if (watch.stopRequested())
                break;
            ++counts.done;
            watch.report(counts);
            const std::optional<QByteArray> bytes = readPicture(file);
            if (!bytes) {
                failure = "K2356_Fail";
                break;
            }
            FacePictureData picture;
            picture.bytes = *bytes;
            picture.info = people[std::size_t(counts.done - 1)];
            const bool added = search->FacePictureAdd(databaseId, picture) == DeviceResult::Ok;
            ++(added ? counts.succeeded : counts.failed);
        }
        watch.report(counts);
        return failure;
    };
}

importResult::Job watchingModeling(std::shared_ptr<FaceSearch> search)
{
    return [search](const importResult::Watch& watch) -> QString {
        constexpr int mostSilences = 20;
        int silences = 0;
        while (!watch.stopRequested()) {
            FaceModelingStatus status;
            if (search->DatabaseModelingStatus(status) != DeviceResult::Ok) {
                if (++silences == mostSilences)
                    return "K6966_ModelingFail";
            } else {
                silences = 0;
                watch.report({status.total, status.succeeded + status.failed, status.succeeded, status.failed});
                if (status.done)
                    return {};
            }
            QThread::msleep(100);
        }
        search->DatabaseModelingStop();
        return {};
    };
}
