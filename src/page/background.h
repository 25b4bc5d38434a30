#pragma once

#include "page/commonwidget.h"
#include "platform/base/background.h"

#include <QTimer>

// A device may take seconds to answer. What the user has not asked for runs beside the user interface.

template <class Record>
struct Answer {
    int result = 0;
    Record record;

    bool isOk() const { return result == DeviceResult::Ok; }
};

// A job that reads a record; the request says which.
template <class Record>
auto reading(const CommonWidget* page, quint32 code, const Record& request = {}, int timeoutMs = 5000)
{
    return [device = page->deviceHandle, code, request, timeoutMs] {
        Answer<Record> answer{0, request};
        answer.result = readConfig(device, code, answer.record, timeoutMs);
        return answer;
    };
}

// The same over a connection of its own, since calls on one connection wait for each other.
template <class Record>
auto reading(const CommonWidget* page, CgiItem item, int key)
{
    const auto session = std::make_shared<CgiSession>();
    return [session, login = page->loginRecord, item, key] {
        Answer<Record> answer;
        session->ensureOpen(login.cgiConnection);
        answer.result = session->get(item, key, answer.record);
        return answer;
    };
}

// Runs the job on another thread, then `done` with what it returns on this one, unless the page has ended. The job
// may outlive the page, so it has to own what it uses.
template <class Job, class Done>
void runBeside(CommonWidget* page, Job job, Done done)
{
    workers().start([page = QPointer<CommonWidget>(page), job, done]() mutable {
        runLater(page, [done, answer = job()](CommonWidget* page) mutable {
            if (page->hasEnded())
                return;
            const CommonWidget::Busy busy(page);
            done(answer);
        });
    });
}

// Asks again and again beside the user interface, each time a while after the answer before. It ends without a word
// when the page loses the device.
class Poller : public QObject {
public:
    Poller(CommonWidget* page, int intervalMs)
        : QObject(page)
        , page_(page)
    {
        timer_.setSingleShot(true);
        timer_.setInterval(intervalMs);
        connect(&timer_, &QTimer::timeout, this, [this] { std::exchange(ask_, nullptr)(); });
    }

    // `take` gets each answer and says whether to go on.
    template <class Ask, class Take>
    void start(Ask ask, Take take)
    {
        waitAndAsk(++run_, ask, take);
    }

    // The same, without waiting before the first time.
    template <class Ask, class Take>
    void startNow(Ask ask, Take take)
    {
        start(ask, take);
        timer_.stop();
        std::exchange(ask_, nullptr)();
    }

    // An answer that is still to come is dropped.
    void stop()
    {
        ++run_;
        timer_.stop();
        running_ = false;
    }
    bool isRunning() const { return running_; }

private:
    template <class Ask, class Take>
    void waitAndAsk(int run, Ask ask, Take take)
    {
        running_ = true;
        ask_ = [=] {
            if (!page_->deviceHandle)
                return stop();
            runBeside(page_, ask, [=, self = QPointer<Poller>(this)](const auto& answer) {
                if (!self || run != run_)
                    return;
                if (!page_->deviceHandle)
                    return stop();
                running_ = false;
                if (take(answer) && self && run == run_)
                    waitAndAsk(run, ask, take);
            });
        };
        timer_.start();
    }

    CommonWidget* page_;
    QTimer timer_{this};
    std::function<void()> ask_;
    int run_ = 0;
    bool running_ = false;
};
