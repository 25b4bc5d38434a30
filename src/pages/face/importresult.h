#pragma once

#include "page/background.h"
#include "platform/face/search.h"
#include "platform/kit/dialogs.h"
#include "ui_importresult.h"

#include <atomic>

struct RunCounts {
    int total = 0;
    int done = 0; // or in hand
    int succeeded = 0;
    int failed = 0;
};

// Shows how a long job on a face database gets on. It closes only after the job has ended, so that the next one
// never meets it.
class importResult : public CustomFrame {
    Q_OBJECT

public:
    // What the job sees of the dialog, from its own thread.
    class Watch {
    public:
        explicit Watch(importResult* dialog)
            : dialog_(dialog)
        {
        }
        bool stopRequested() const { return *stopped_; }
        void report(const RunCounts& counts) const;

    private:
        friend importResult;
        QPointer<importResult> dialog_;
        std::shared_ptr<std::atomic<bool>> stopped_ = std::make_shared<std::atomic<bool>>(false);
    };
    // Returns the key that says why it broke off, or nothing.
    using Job = std::function<QString(const Watch&)>;

    // The title is a key.
    importResult(const QString& title, const Job& job, CommonWidget* page);
    ~importResult() override { *watch_.stopped_ = true; }

protected:
    void closeRequested() override;

private:
    void showCounts(const RunCounts& counts);
    void jobEnded(const QString& failure);

    Ui::importResult ui_;
    const Watch watch_{this};
    bool ended_ = false;
};

// The jobs.
importResult::Job importing(std::shared_ptr<FaceSearch> search, quint32 databaseId, const QStringList& files);
importResult::Job watchingModeling(std::shared_ptr<FaceSearch> search);
