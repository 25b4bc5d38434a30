#include "platform/base/thread.h"

inline namespace brindle {

CJTThread::~CJTThread()
{
    ThreadStop();
}

void CJTThread::ThreadStart()
{
    ThreadStop();
    stopping_ = false;
    running_ = true;
    thread_ = std::thread([this] {
        run();
        running_ = false;
    });
}

void CJTThread::ThreadStop()
{
    requestStop();
    if (thread_.joinable() && thread_.get_id() != std::this_thread::get_id())
        thread_.join();
}

void CJTThread::requestStop()
{
    {
        const std::lock_guard<std::mutex> lock(mutex_);
        stopping_ = true;
    }
    wake_.notify_all();
}

bool CJTThread::sleep(int ms)
{
    std::unique_lock<std::mutex> lock(mutex_);
    return !wake_.wait_for(lock, std::chrono::milliseconds(ms), [this] { return stopping_.load(); });
}

}
