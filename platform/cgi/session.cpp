#include "platform/cgi/session.h"

CgiSession::~CgiSession()
{
    if (const auto backend = session_ ? deviceBackend() : nullptr)
        backend->closeSession(session_);
}

int CgiSession::ensureOpen(const LoginRecord& record)
{
    if (session_)
        return DeviceResult::Ok;
    const QByteArray connection(record.cgiConnection, sizeof record.cgiConnection);
    const auto backend = deviceBackend();
    if (!record.cgiConnection[0] || !backend)
        return DeviceResult::NotSupported;
    return backend->openSession(SessionKind::Cgi, connection, &session_);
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
    const auto backend = deviceBackend();
    return backend && session_ ? backend->call(session_, call, in, out) : DeviceResult::NoHandle;
}
