#include "platform/cgi/session.h"

inline namespace brindle {

CgiSession::~CgiSession()
{
    close();
}

void CgiSession::close()
{
    const quint64 session = std::exchange(session_, 0);
    if (const auto backend = session ? backend_.lock() : nullptr)
        backend->closeSession(session);
}

int CgiSession::ensureOpen(const char (&connection)[512])
{
    if (login_.hasEnded())
        return DeviceResult::NoHandle;
    if (session_)
        return DeviceResult::Ok;
    const auto backend = deviceBackend();
    if (!connection[0] || !backend)
        return DeviceResult::NotSupported;
    backend_ = backend;
    const auto open = [&] { return backend->openSession(kind_, QByteArray(connection, sizeof connection), &session_); };
    return askDevice(open, DevicePort::Web);
}

int CgiSession::get(CgiItem item, int key, IJTConfig& out, int subKey)
{
    return call({CgiVerb::Get, item, key, subKey}, nullptr, &out);
}

int CgiSession::set(CgiItem item, int key, const IJTConfig& in, int subKey)
{
    return call({CgiVerb::Set, item, key, subKey}, &in, nullptr);
}

int CgiSession::run(CgiItem item, int key, const IJTConfig* in, IJTConfig* out)
{
    return call({CgiVerb::Run, item, key, -1}, in, out);
}

int CgiSession::call(const CgiCall& call, const IJTConfig* in, IJTConfig* out)
{
    const auto backend = backend_.lock();
    return backend && isOpen() ? askDevice([&] { return backend->call(session_, call, in, out); })
                               : DeviceResult::NoHandle;
}

}
