#pragma once

#include "platform/base/config.h"
#include "platform/base/values.h"
#include "platform/device/cgiitems.h"
#include "platform/device/iocodes.h"

#include <functional>

inline namespace brindle {

// Results of our own; a device's stay as it gave them. 0 is success.
namespace DeviceResult {
enum : int {
    Ok = 0,
    NoHandle = -1001,
    TimedOut = -1002,
    WrongSlot = -1003,
    WrongObject = -1004,
    NotSupported = -1005,
    NoRecord = -1006, // the answer lacks the channel that was asked for
};
}

enum class SessionKind { Cgi, Face };

enum class JTPtzCommand {
    Up, Down, Left, Right, ZoomOut, ZoomIn, FocusOut, FocusIn, ApertureOut, ApertureIn, GotoPreset
};

// The login that something belongs to. Once it has ended, the device is asked and told nothing for it any more. The
// number of a connection doesn't say so: a client's own stays open, and comes back with the next login.
class DeviceLogin {
public:
    DeviceLogin();
    // Ends it for all that has been made so far.
    static void end();
    bool hasEnded() const;

private:
    int number_;
};

// A connection as pages, dialogs and their workers keep it.
class DeviceHandle {
public:
    DeviceHandle(quint64 number = 0)
        : number_(number)
    {
    }
    // 0 as well once the login has ended.
    quint64 number() const { return login_.hasEnded() ? 0 : number_; }
    explicit operator bool() const { return number() != 0; }

private:
    quint64 number_;
    DeviceLogin login_;
};

// The seam behind which the device libraries stand. Its operations may be called from any
// thread. Closing never waits: calls that still run end with NoHandle. A failed call leaves
// the out object as it was handed in.
class DeviceBackend {
public:
    virtual ~DeviceBackend() = default;
    virtual int open(const CJTUrl& url, const QByteArray& openParam, const QString& accessKey, quint64* handle) = 0;
    virtual void close(quint64 handle) = 0;
    virtual int control(quint64 handle, quint32 code, IJTConfig* in, IJTConfig* out, int timeoutMs) = 0;
    // A preset's number goes into p2, and so does the speed of a movement.
    virtual int ptz(quint64 handle, JTPtzCommand command, int channel, qint64 p1, qint64 p2, bool stop) = 0;
    virtual int openSession(SessionKind kind, const QByteArray& connection, quint64* session) = 0;
    virtual void closeSession(quint64 session) = 0;
    virtual int call(quint64 session, const CgiCall& call, const IJTConfig* in, IJTConfig* out) = 0;
};

// Without a backend every call fails.
void setDeviceBackend(std::shared_ptr<DeviceBackend> backend);
std::shared_ptr<DeviceBackend> deviceBackend();

// A router may let only one of them through, so silence on the web port says nothing about the device's own.
enum class DevicePort { Own, Web };

// Asks the device. The user waits once for one that is silent: after a time-out on the user-interface thread, whatever
// else it asks ends as TimedOut at once, until it has dealt with all that the user did meanwhile.
int askDevice(const std::function<int()>& question, DevicePort port = DevicePort::Own);
// For what ends something that the device may have begun, such as a movement: a silent one is told, too, on another
// thread. The order has to own what it uses.
int tellDevice(const std::function<int()>& order);

int JTDeviceOpen(quint64* handle, const CJTUrl& url, const QByteArray& openParam, const QString& accessKey);
void JTDeviceClose(quint64 handle);
int JTDeviceIoControl(DeviceHandle handle, quint32 code, IJTConfig* in, IJTConfig* out, int timeoutMs = 5000);
// Reads or writes a whole object, in the slot that the code wants.
int readConfig(DeviceHandle handle, quint32 code, IJTConfig& object, int timeoutMs = 5000);
int writeConfig(DeviceHandle handle, quint32 code, IJTConfig& object, int timeoutMs = 5000);
int JTDevicePTZControl(DeviceHandle handle, JTPtzCommand command, int channel, qint64 p1, qint64 p2, bool stop = false);

}
