#include "platform/device/device.h"

#include <mutex>

inline namespace brindle {

namespace {
std::mutex mutex;
std::shared_ptr<DeviceBackend> current;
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

int JTDeviceIoControl(quint64 handle, quint32 code, IJTConfig* in, IJTConfig* out, int timeoutMs)
{
    const auto backend = deviceBackend();
    return backend && handle ? backend->control(handle, code, in, out, timeoutMs) : DeviceResult::NoHandle;
}

static bool usesSlot(quint32 code, DeviceOperation::Slot slot)
{
    const DeviceOperation* operation = deviceOperation(code);
    return operation && operation->slot == slot;
}

int readConfig(quint64 handle, quint32 code, IJTConfig& object, int timeoutMs)
{
    if (usesSlot(code, DeviceOperation::ReadIn))
        return JTDeviceIoControl(handle, code, &object, nullptr, timeoutMs);
    return JTDeviceIoControl(handle, code, nullptr, &object, timeoutMs);
}

int writeConfig(quint64 handle, quint32 code, IJTConfig& object, int timeoutMs)
{
    if (usesSlot(code, DeviceOperation::WriteOut))
        return JTDeviceIoControl(handle, code, nullptr, &object, timeoutMs);
    return JTDeviceIoControl(handle, code, &object, nullptr, timeoutMs);
}

int JTDevicePTZControl(quint64 handle, JTPtzCommand command, int channel, qint64 p1, qint64 p2, bool stop)
{
    const auto backend = deviceBackend();
    return backend && handle ? backend->ptz(handle, command, channel, p1, p2, stop) : DeviceResult::NoHandle;
}

}
