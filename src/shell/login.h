#pragma once

#include "api/remoteconfig.h"
#include "platform/base/thread.h"
#include "platform/config/account.h"
#include "platform/device/context.h"

#include <atomic>
#include <functional>
#include <future>
#include <vector>

// A connection to a device, closed with its owner unless it is the client's.
class DeviceConnection {
public:
    explicit DeviceConnection(quint64 clientsHandle)
        : handle_(clientsHandle)
    {
    }
    ~DeviceConnection() { close(); }

    quint64 handle() const { return handle_; }
    int open(const LoginRecord& record);
    // From now on the connection is the panel's to close, whoever opened it.
    void own() { owned_ = true; }
    void close();

private:
    std::atomic<quint64> handle_;
    std::atomic<bool> owned_{false};
};

// What a start-up has learnt of the device and its user.
struct LoginResult {
    bool succeeded = false;
    bool webDevice = false;
    QString userName;
    CJTUserAccount accounts;
    DeviceContext context;
};

// One start-up, on its own thread. It prepares its result and then reports itself. One that is cancelled ends its
// connection at once, or as soon as it has one, and reports nothing.
class LoginRun : public CJTThread {
public:
    using Report = std::function<void(LoginRun& run)>;
    using Opening = std::shared_future<void>;

    // A device may allow an account one login only: the run waits until the openings before it are over.
    LoginRun(const LoginRecord& record, std::vector<Opening> before, Report report);
    ~LoginRun() override { ThreadStop(); }

    DeviceConnection& connection() { return connection_; }
    const Opening& opening() const { return opening_; }
    bool isTo(const LoginRecord& device) const;

    void cancel();
    // False when the run was cancelled before.
    bool finish();
    bool isFinished() const { return state_ == Finished; }
    // To be read once the run has finished.
    const LoginResult& result() const { return result_; }

private:
    enum State { Running, Finished, Cancelled };

    void run() override;
    bool connectDevice();
    bool queryDevice();

    const LoginRecord record_;
    const std::vector<Opening> before_;
    const Report report_;
    std::atomic<State> state_{Running};
    DeviceConnection connection_;
    std::promise<void> opened_;
    const Opening opening_ = opened_.get_future().share();
    LoginResult result_;
};

// The user's name as the device URL gives it.
QString userOfUrl(const QString& url);
