#include "platform/device/device.h"

#include <atomic>
#include <mutex>

inline namespace brindle {

namespace {
std::atomic<int> loginNumber;
std::mutex mutex;
std::shared_ptr<DeviceBackend> current;
}

DeviceLogin::DeviceLogin()
    : number_(loginNumber)
{
}

void DeviceLogin::end()
{
    ++loginNumber;
}

bool DeviceLogin::hasEnded() const
{
    return number_ != loginNumber;
}

void setDeviceBackend(std::shared_ptr<DeviceBackend> backend)
{
    const std::lock_guard<std::mutex> lock(mutex);
    current.swap(backend);
}

std::shared_ptr<DeviceBackend> deviceBackend()
{
    const std::lock_guard<std::mutex> lock(mutex);
    return current;
}

int JTDeviceOpen(quint64* handle, const CJTUrl& url, const QByteArray& openParam, const QString& accessKey)
{
    const auto backend = deviceBackend();
    return backend ? backend->open(url, openParam, accessKey, handle) : DeviceResult::NotSupported;
}

void JTDeviceClose(quint64 handle)
{
    if (const auto backend = deviceBackend())
        backend->close(handle);
}

int JTDeviceIoControl(DeviceHandle handle, quint32 code, IJTConfig* in, IJTConfig* out, int timeoutMs)
{
    const auto backend = deviceBackend();
    const quint64 number = handle.number();
    return backend && number ? backend->control(number, code, in, out, timeoutMs) : DeviceResult::NoHandle;
}

static bool usesSlot(quint32 code, DeviceOperation::Slot slot)
{
    const DeviceOperation* operation = deviceOperation(code);
    return operation && operation->slot == slot;
}

int readConfig(DeviceHandle handle, quint32 code, IJTConfig& object, int timeoutMs)
{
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
    return backend && number ? backend->ptz(number, command, channel, p1, p2, stop) : DeviceResult::NoHandle;
}

}
