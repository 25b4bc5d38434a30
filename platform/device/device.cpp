/*
 * Passes calls to the current backend and keeps the user-interface thread from waiting for a
 * silent device again and again. On that thread askDevice() marks a port as silent after a
 * timeout, and further calls on it return TimedOut at once until a zero-delay timer clears the
 * mark. Other threads ask the device each time. Orders that must still go out, such as stopping a
 * camera, take the way through tellDevice().
 */
#include "platform/device/device.h"

#include "platform/base/background.h"

#include <QThread>
#include <QTimer>

#include <atomic>
#include <mutex>

inline namespace brindle {

namespace {
std::atomic<int> loginNumber;
std::mutex mutex;
std::shared_ptr<DeviceBackend> current;
std::atomic<bool> isSilent[2]; // by port, for the user-interface thread

bool isUserInterface()
{
    return qApp && qApp->thread() == QThread::currentThread();
}
}

DeviceLogin::DeviceLogin()
    : number_(loginNumber)
{
}

void DeviceLogin::end()
{
    // Every DeviceLogin made before this now reports that it has ended, as its copy of the number
    // no longer matches.
    ++loginNumber;
}

bool DeviceLogin::hasEnded() const
{
    return number_ != loginNumber;
}

void setDeviceBackend(std::shared_ptr<DeviceBackend> backend)
{
    const std::lock_guard<std::mutex> lock(mutex);
    // The old backend moves into the parameter, which outlives the lock, so its destructor doesn't
    // run while the mutex is held.
    current.swap(backend);
    for (auto& port : isSilent)
        port = false;
}

std::shared_ptr<DeviceBackend> deviceBackend()
{
    const std::lock_guard<std::mutex> lock(mutex);
    // The caller gets its own shared pointer, so the backend stays alive during a call even if it
    // is replaced meanwhile.
    return current;
}

int askDevice(const std::function<int()>& question, DevicePort port)
{
    if (!isUserInterface())
        return question();
    // Silence on the Own port blocks the other port too, but not the other way round.
    if (isSilent[int(DevicePort::Own)] || isSilent[int(port)])
        return DeviceResult::TimedOut;
    const int result = question();
    if (result == DeviceResult::TimedOut) {
        isSilent[int(port)] = true;
        QTimer::singleShot(0, qApp, [port] { isSilent[int(port)] = false; }); // comes after the user's clicks
    }
    return result;
}

int tellDevice(const std::function<int()>& order)
{
    // There is no return here: the order runs in the background, and askDevice() below answers
    // TimedOut without running it a second time.
    if (isSilent[int(DevicePort::Own)] && isUserInterface())
        lateOrders().start(order);
    return askDevice(order);
}

int JTDeviceOpen(quint64* handle, const CJTUrl& url, const QByteArray& openParam, const QString& accessKey)
{
    const auto backend = deviceBackend();
    return backend ? askDevice([&] { return backend->open(url, openParam, accessKey, handle); })
                   : DeviceResult::NotSupported;
}

void JTDeviceClose(quint64 handle)
{
    const auto backend = deviceBackend();
    if (!backend)
        return;
    // It would end the orders that are still on their way.
    if (isUserInterface() && lateOrders().activeThreadCount())
        lateOrders().start([=] { backend->close(handle); });
    else
        backend->close(handle);
}

int JTDeviceIoControl(DeviceHandle handle, quint32 code, IJTConfig* in, IJTConfig* out, int timeoutMs)
{
    const auto backend = deviceBackend();
    const quint64 number = handle.number();
    return backend && number ? askDevice([&] { return backend->control(number, code, in, out, timeoutMs); })
                             : DeviceResult::NoHandle;
}

static bool usesSlot(quint32 code, DeviceOperation::Slot slot)
{
    const DeviceOperation* operation = deviceOperation(code);
    return operation && operation->slot == slot;
}

int readConfig(DeviceHandle handle, quint32 code, IJTConfig& object, int timeoutMs)
{
    // Most operations fill the out slot. Those marked ReadIn expect the object as input, and a
    // code without an entry counts as ordinary.
    if (usesSlot(code, DeviceOperation::ReadIn))
        return JTDeviceIoControl(handle, code, &object, nullptr, timeoutMs);
    return JTDeviceIoControl(handle, code, nullptr, &object, timeoutMs);
}

int writeConfig(DeviceHandle handle, quint32 code, IJTConfig& object, int timeoutMs)
{
    if (usesSlot(code, DeviceOperation::WriteOut))
        return JTDeviceIoControl(handle, code, nullptr, &object, timeoutMs);
    return JTDeviceIoControl(handle, code, &object, nullptr, timeoutMs);
}

int JTDevicePTZControl(DeviceHandle handle, JTPtzCommand command, int channel, qint64 p1, qint64 p2, bool stop)
{
    const auto backend = deviceBackend();
    const quint64 number = handle.number();
    if (!backend || !number)
        return DeviceResult::NoHandle;
    // Captures by value because a late order runs after this function has returned; the copied
    // pointer also keeps the backend alive. Only a stop is worth sending late, as a lost one would
    // leave the camera moving.
    const auto order = [=] { return backend->ptz(number, command, channel, p1, p2, stop); };
    return stop ? tellDevice(order) : askDevice(order);
}

}
