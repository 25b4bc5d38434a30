#pragma once

#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

inline namespace brindle {

using CJTMutex = std::recursive_mutex;
using CJTGuard = std::lock_guard<CJTMutex>;

// One body, run once for each start. A subclass stops the thread in its own destructor,
// before the members that the body uses are gone.
class CJTThread {
public:
    CJTThread() = default;
    CJTThread(const CJTThread&) = delete;
    CJTThread& operator=(const CJTThread&) = delete;
    virtual ~CJTThread();

    void ThreadStart();
    // Asks the body to stop and waits for it; called by the body itself, it only asks.
    void ThreadStop();
    bool IsRunning() const { return running_; }

protected:
    virtual void run() = 0;

    void requestStop();
    bool stopRequested() const { return stopping_; }
    // False when a stop ended the sleep early.
    bool sleep(int ms);

private:
    std::thread thread_;
    std::atomic<bool> running_{false};
    std::atomic<bool> stopping_{false};
    std::mutex mutex_;
    std::condition_variable wake_;
};

}
