#pragma once

#include "api/remoteconfig.h"
#include "platform/base/thread.h"
#include "platform/config/account.h"
#include "platform/device/context.h"

#include <atomic>
#include <functional>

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

// One start-up, on its own thread. It prepares its result and then reports itself. One that is
// cancelled finishes the device call it is in, closes its connection and reports nothing.
class LoginRun : public CJTThread {
public:
    // False when nobody wants the run any more.
    using Report = std::function<bool(LoginRun& run)>;

    LoginRun(const LoginRecord& record, Report report);
    ~LoginRun() override { ThreadStop(); }

    DeviceConnection& connection() { return connection_; }
    void cancel() { requestStop(); }
    // To be read once the run has reported.
    const LoginResult& result() const { return result_; }

private:
    void run() override;
    bool connectDevice();
    bool queryDevice();

    const LoginRecord record_;
    const Report report_;
    DeviceConnection connection_;
    LoginResult result_;
};

// The user's name as the device URL gives it.
QString userOfUrl(const QString& url);
